/*
 * Plays the voices, calls and particles at a seat. OnInit fills m_names from the tables below, and
 * ResetSound loads the voices again when the setting has changed; the play methods then look up
 * names by tile or action and by the player's sex. m_nVoice and m_call hold the latest sound and
 * call so that the next can end them, while m_vParticleGui keeps the particles for reuse. The
 * controls are found by keys that end in the screen position.
 */
#include "CMahEffects.h"

#include "GameSettings.h"
#include "Particle.h"

#include <cstdlib>
#include <utility>

namespace {

// Indexed by suit - 1, so the order has to be that of the suits.
constexpr const char* kSuits[] = {"Wan", "Tiao", "Tong"};

struct HonourName
{
    MahCode mah;
    const char* voice;
};
constexpr HonourName kHonours[] = {
    {MAH_EAST, "DongFeng"}, {MAH_SOUTH, "NanFeng"}, {MAH_WEST, "XiFeng"},  {MAH_NORTH, "BeiFeng"},
    {MAH_RED, "HongZhong"}, {MAH_GREEN, "FaCai"},   {MAH_WHITE, "BaiBan"},
};

struct ActionName
{
    uint8_t action;
    const char* voice;
    const char* animation; // of the control beside the seat
};
// The three kongs share one voice and one animation. For an action without a row the lookups fail,
// and the seat stays silent and still.
constexpr ActionName kActions[] = {
    {ACT_CHOW, "Chow", "ANITYPE_CHOW"},  {ACT_PUNG, "Pung", "ANITYPE_PUNG"},
    {ACT_MKONG, "Kong", "ANITYPE_KONG"}, {ACT_CKONG, "Kong", "ANITYPE_KONG"},
    {ACT_TKONG, "Kong", "ANITYPE_KONG"}, {ACT_HU, "Hu", "ANITYPE_MJJ"},
};

struct ParticleEffect
{
    CCMahEffects::ParticleKind kind;
    const char* host; // key of the control that it plays on, without the position
    const char* texture;
    const char* file;
};
// playActAniParticle uses the row that it finds without checking for a miss, so each ParticleKind
// needs one here.
constexpr ParticleEffect kEffects[] = {
    {CCMahEffects::PARTICLE_CLAIM, "KW_PARTICLE_CPK_", "Particle.Pen", "Pen.plist"},
    {CCMahEffects::PARTICLE_HU, "KW_PARTICLE_HU_", "Particle.Hu2", "Hu2.plist"},
    {CCMahEffects::PARTICLE_ENTER, "PlayerFaceParticle_", "Particle.Pin", "Pin.plist"},
    {CCMahEffects::PARTICLE_LEAVE, "PlayerFaceParticle_", "Particle.Pout", "Pout.plist"},
};

std::string voiceOf(bool male, const std::string& word)
{
    return (male ? "Game.snd_M_" : "Game.snd_W_") + word;
}

} // namespace

bool CCMahEffects::GetLanFlag()
{
    return loadSetting("KW_DATA_LOCAL_LAN") != 0;
}

bool CCMahEffects::IsOpenAniSwitch()
{
    return loadSetting("KW_DATA_ANIMATE") != 0;
}

void CCMahEffects::OnInit()
{
    ResetSound(GetLanFlag());
    m_names.ClearActAni();
    for (const ActionName& action : kActions)
        for (const bool male : {true, false})
            m_names.AppendActAni(action.action, male, action.animation);
}

// The dialect has no voices of its own.
void CCMahEffects::ResetSound(bool dialect)
{
    // Noted for IsLanChange. Otherwise PlayMahSound would load all voices again at every tile
    // after a change.
    m_nLanFlag = dialect;
    // Appending adds to the names that are there, so without the clearing they would pile up with
    // each load.
    m_names.ClearMahSound();
    m_names.ClearActSound();
    for (const bool male : {true, false}) {
        for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_DOTS; ++suit)
            for (uint8_t rank = 1; rank <= 9; ++rank)
                m_names.AppendMahSound(suit << 4 | rank, male,
                                       voiceOf(male, kSuits[suit - 1] + std::to_string(rank)));
        for (const HonourName& honour : kHonours)
            m_names.AppendMahSound(honour.mah, male, voiceOf(male, honour.voice));
        for (const ActionName& action : kActions)
            m_names.AppendActSound(action.action, male, voiceOf(male, action.voice));
    }
}

// A tile that is set aside has the voice of a kong. Of the other tiles, a voice names about half;
// the rest only make the sound of a tile that is put down.
void CCMahEffects::PlayMahSound(int16_t local, MahCode mah)
{
    if (IsLanChange())
        ResetSound(GetLanFlag());
    const GCFW::IPLAYER* const player = m_table.GetPlayerByLocal(local);
    if (!player)
        return;
    std::string name;
    // The joker is asked for first, so a red or green tile that is the joker gets this voice and
    // not one of those below.
    if (m_table.getmd()->isjoker(mah))
        name = voiceOf(player->IsMale(), "LaiZiGang");
    else if (m_table.getmr()->ishua(mah)) {
        // Other tiles of this group leave the name empty, and then nothing is played.
        if (mah == MAH_RED)
            name = voiceOf(player->IsMale(), "HongZhongGang");
        else if (mah == MAH_GREEN)
            name = voiceOf(player->IsMale(), "Kong");
    } else if (lrand48() % 100 < 50)
        name = "Game.snd_Out";
    else
        m_names.GetMahSound(mah, player->IsMale(), name);
    if (!name.empty())
        say(name);
}

void CCMahEffects::PlayActSound(int16_t local, uint8_t action)
{
    const GCFW::IPLAYER* const player = m_table.GetPlayerByLocal(local);
    std::string name;
    if (player && m_names.GetActSound(action, player->IsMale(), name))
        say(name);
}

void CCMahEffects::say(const std::string& name)
{
    // Nothing resets m_nVoice when a sound runs out, so the number may belong to one that is
    // already over.
    if (m_nVoice != 0)
        m_table.getfw()->StopEffect(m_nVoice);
    m_nVoice = m_table.getfw()->PlayEffect(name.c_str(), FALSE);
}

void CCMahEffects::endCall()
{
    // The key is taken out of m_call here, so a second endCall finds no animation to hide.
    if (!m_call.empty())
        m_table.SetRender(std::exchange(m_call, {}), false);
    // Only the claim particles belong to a call; those of the other kinds play on. They are hidden
    // and not removed, so that playActAniParticle can start them again.
    for (const auto& [place, particle] : m_vParticleGui)
        if (place.second == PARTICLE_CLAIM && particle)
            particle->SetRender(FALSE);
}

void CCMahEffects::PlayActAni(int16_t local, uint8_t action)
{
    // The call before ends even when nothing new can be shown for this action.
    endCall();
    if (action == ACT_HU) // its animation starts with the result
        playActAniParticle(local, PARTICLE_HU);
    else if (startActAni(local, action))
        playActAniParticle(local, PARTICLE_CLAIM);
}

bool CCMahEffects::startActAni(int16_t local, uint8_t action)
{
    const GCFW::IPLAYER* const player = m_table.GetPlayerByLocal(local);
    std::string name;
    // A failure here also costs PlayActAni the claim particles, and makes celebrate report that
    // there is nothing to play.
    if (!IsOpenAniSwitch() || !player || !m_names.GetActAni(action, player->IsMale(), name))
        return false;
    // A pung at position 2 gives "ANITYPE_PUNG_2".
    const std::string key = name + "_" + std::to_string(local);
    if (!m_table.ReStartAni(key, 1, 1, false))
        return false;
    m_table.Show(key);
    // Set only after the start has worked, so a failed one leaves m_call alone.
    m_call = key;
    return true;
}

bool CCMahEffects::CloseHuAni(const std::string& key)
{
    // Compares whole keys, so the position must be one at this table. The prefix has to match the
    // animation of ACT_HU in kActions.
    for (const int16_t position : m_table.positions(m_table.get_max_player()))
        if (key == "ANITYPE_MJJ_" + std::to_string(position)) {
            m_table.SetRender(key, false);
            return true;
        }
    return false;
}

void CCMahEffects::playActAniParticle(int16_t local, ParticleKind kind)
{
    if (!IsOpenAniSwitch())
        return;
    // A new pair of position and kind gets an empty link. It stays empty when the host control is
    // missing, and the next call tries again.
    GuiLink& playing = m_vParticleGui[{local, kind}];
    if (!playing) {
        const auto* const effect =
            std::find_if(std::begin(kEffects), std::end(kEffects),
                         [kind](const ParticleEffect& each) { return each.kind == kind; });
        GUI* const host = m_table.GetCfgGui(effect->host + std::to_string(local));
        if (!host)
            return;
        auto* const particle = new uiParticle;
        particle->FromFile("Particles", effect->texture, effect->file);
        host->AppendChild(particle, 0, 0);
        playing = particle;
    }
    // Only uiParticle objects are put into this map, and the static cast relies on that.
    auto* const particle = static_cast<uiParticle*>(static_cast<GUI*>(playing));
    particle->SetRender(TRUE);
    particle->ResetSystem();
}

void CCMahEffects::removeParticles()
{
    // The map is empty before the first particle goes, and the loop works on the old content. The
    // next effect builds its particle anew.
    for (const auto& [place, particle] : std::exchange(m_vParticleGui, {}))
        if (particle)
            particle->RemoveSelf(TRUE);
}
