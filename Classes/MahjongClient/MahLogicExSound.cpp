/*
 * Chooses and plays the sounds, animations and particle effects of tiles and actions at a seat.
 * OnInit fills the name tables behind getgld(): ResetSound enters the sounds, and OnInit itself
 * the animations. The Play methods then take a position, find its player and look up a name by
 * tile or action and by the player's sex. Particles are made on first use and kept in
 * m_vParticleGui by position and kind, so later calls only restart them.
 */
#include "MahLogicEx.h"

#include "Particle.h"

#include <cstdlib>

namespace {

// Indexed by suit - 1, so the order here has to follow the suit numbers, which start at 1.
constexpr const char* kSuits[] = {"Wan", "Tiao", "Tong"};

struct HonourName
{
    MahCode mah;
    const char* voice;
};
// Honours have no rank to build a word from, so each code is paired with its word.
constexpr HonourName kHonours[] = {
    {MAH_EAST, "DongFeng"}, {MAH_SOUTH, "NanFeng"}, {MAH_WEST, "XiFeng"},  {MAH_NORTH, "BeiFeng"},
    {MAH_RED, "HongZhong"}, {MAH_GREEN, "FaCai"},   {MAH_WHITE, "BaiBan"},
};

struct ActionName
{
    uint8_t action;
    // Without the prefix for the sex, which voiceOf adds.
    const char* voice;
    const char* animation; // of the control beside the seat
};
// The three kongs share a voice and an animation, but each needs its own row because the lookups
// go by action.
constexpr ActionName kActions[] = {
    {ACT_CHOW, "Chow", "ANITYPE_CHOW"},  {ACT_PUNG, "Pung", "ANITYPE_PUNG"},
    {ACT_MKONG, "Kong", "ANITYPE_KONG"}, {ACT_CKONG, "Kong", "ANITYPE_KONG"},
    {ACT_TKONG, "Kong", "ANITYPE_KONG"}, {ACT_HU, "Hu", "ANITYPE_MJJ"},
};

struct ParticleEffect
{
    CCMahLogicEx::ParticleKind kind;
    const char* host; // key of the control that it plays on, without the position
    const char* texture;
    const char* file;
};
// Each kind that is passed to playActAniParticle needs a row here.
constexpr ParticleEffect kEffects[] = {
    {CCMahLogicEx::PARTICLE_CLAIM, "KW_PARTICLE_CPK_", "Particle.Pen", "Pen.plist"},
    {CCMahLogicEx::PARTICLE_HU, "KW_PARTICLE_HU_", "Particle.Hu2", "Hu2.plist"},
    {CCMahLogicEx::PARTICLE_ENTER, "PlayerFaceParticle_", "Particle.Pin", "Pin.plist"},
    {CCMahLogicEx::PARTICLE_LEAVE, "PlayerFaceParticle_", "Particle.Pout", "Pout.plist"},
};

// A male voice and "Wan3" give "Game.snd_M_Wan3".
std::string voiceOf(bool male, const std::string& word)
{
    return (male ? "Game.snd_M_" : "Game.snd_W_") + word;
}

} // namespace

void CCMahLogicEx::OnInit()
{
    ResetSound(GetLanFlag());
    // ResetSound empties only the two sound tables, so the animations are cleared here.
    getgld().ClearActAni();
    // The lookup asks for the sex as well, so the same animation is entered for both.
    for (const ActionName& action : kActions)
        for (const bool male : {true, false})
            getgld().AppendActAni(action.action, male, action.animation);
}

// There is one set of voices so far. It speaks for both.
void CCMahLogicEx::ResetSound(bool dialect)
{
    m_nLanFlag = dialect;
    CCLML& names = getgld();
    // PlayMahSound can call this again during a game, so the old names go before the new ones are
    // entered.
    names.ClearMahSound();
    names.ClearActSound();
    for (const bool male : {true, false}) {
        // A code holds the suit in its upper four bits and the rank in the lower four: suit 2 and
        // rank 5 give 0x25, with the word "Tiao5".
        for (uint8_t suit = SUIT_CHARACTERS; suit <= SUIT_DOTS; ++suit)
            for (uint8_t rank = 1; rank <= 9; ++rank)
                names.AppendMahSound(suit << 4 | rank, male,
                                     voiceOf(male, kSuits[suit - 1] + std::to_string(rank)));
        for (const HonourName& honour : kHonours)
            names.AppendMahSound(honour.mah, male, voiceOf(male, honour.voice));
        for (const ActionName& action : kActions)
            names.AppendActSound(action.action, male, voiceOf(male, action.voice));
    }
}

// A tile that is set aside has the voice of a kong. Of the other tiles, a voice names every second
// one; the rest only make the sound of a tile that is put down.
void CCMahLogicEx::PlayMahSound(int16_t local, MahCode mah)
{
    // Comes before the lookup, so that this tile already uses the refilled tables.
    if (IsLanChange())
        ResetSound(GetLanFlag());
    const GCFW::IPLAYER* const player = GetPlayerByLocal(local);
    if (!player)
        return;
    std::string name;
    // The joker test comes first, so a joker that ishua accepts too gets the joker's word. For
    // ordinary tiles the choice is random and not in turn: lrand48() % 100 gives 0 to 99, and 0 to
    // 49 picks the plain sound.
    if (getmd()->isjoker(mah))
        name = voiceOf(player->IsMale(), "LaiZiGang");
    else if (getmr()->ishua(mah)) {
        // Other tiles that ishua accepts leave the name empty and stay silent.
        if (mah == MAH_RED)
            name = voiceOf(player->IsMale(), "HongZhongGang");
        else if (mah == MAH_GREEN)
            name = voiceOf(player->IsMale(), "Kong");
    } else if (lrand48() % 100 < 50)
        name = "Game.snd_Out";
    else
        getgld().GetMahSound(mah, player->IsMale(), name);
    if (!name.empty())
        getfw()->PlayEffect(name.c_str(), FALSE);
}

void CCMahLogicEx::PlayActSound(int16_t local, uint8_t action)
{
    const GCFW::IPLAYER* const player = GetPlayerByLocal(local);
    std::string name;
    if (player && getgld().GetActSound(action, player->IsMale(), name))
        getfw()->PlayEffect(name.c_str(), FALSE);
}

// A claim gets its particles only if its animation has started; a win doesn't depend on that.
void CCMahLogicEx::PlayActAni(int16_t local, uint8_t action)
{
    if (action == ACT_HU) // its animation starts with the result
        playActAniParticle(local, PARTICLE_HU);
    else if (startActAni(local, action))
        playActAniParticle(local, PARTICLE_CLAIM);
}

bool CCMahLogicEx::startActAni(int16_t local, uint8_t action)
{
    const GCFW::IPLAYER* const player = GetPlayerByLocal(local);
    std::string name;
    // The order matters: the player is tested before his sex is read.
    if (!IsOpenAniSwitch() || !player || !getgld().GetActAni(action, player->IsMale(), name))
        return false;
    // A pung at position 2 gives "ANITYPE_PUNG_2".
    const std::string key = name + "_" + std::to_string(local);
    if (!ReStartAni(key, 1, 1, false))
        return false;
    Show(key);
    return true;
}

// Hides the control only if the key belongs to a win animation at one of the positions, and tells
// whether it did. Other keys are left alone.
bool CCMahLogicEx::CloseHuAni(const std::string& key)
{
    for (const int16_t position : positions(get_max_player()))
        if (key == "ANITYPE_MJJ_" + std::to_string(position)) {
            SetRender(key, false);
            return true;
        }
    return false;
}

void CCMahLogicEx::playActAniParticle(int16_t local, ParticleKind kind)
{
    if (!IsOpenAniSwitch())
        return;
    // A reference, so the assignment below is kept for the next call. If the host is missing the
    // link stays empty, and a later call tries again.
    GuiLink& playing = m_vParticleGui[{local, kind}];
    if (!playing) {
        const auto* const effect =
            std::find_if(std::begin(kEffects), std::end(kEffects),
                         [kind](const ParticleEffect& each) { return each.kind == kind; });
        // Looked up before the particle is made, so that nothing is allocated without a control to
        // hold it.
        GUI* const host = GetCfgGui(effect->host + std::to_string(local));
        if (!host)
            return;
        auto* const particle = new uiParticle;
        particle->FromFile("Particles", effect->texture, effect->file);
        host->AppendChild(particle, 0, 0);
        playing = particle;
    }
    // The link gives a plain GUI*. The cast down holds because this method stores only a
    // uiParticle in it.
    auto* const particle = static_cast<uiParticle*>(static_cast<GUI*>(playing));
    particle->SetRender(TRUE, FALSE, FALSE);
    // Runs for a kept particle too, so the effect starts over on each call.
    particle->ResetSystem();
}
