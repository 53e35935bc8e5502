/*
 * Keeps the player's copy of the game and the framework behind it, and answers questions about
 * seats, positions and players from the two. oncreate() sets both; until then check() is false and
 * the queries fall back to neutral answers such as -1, null or an empty range. Seats are fixed
 * numbers from 0 while positions go round from the own player, and turnedBy() does the conversion
 * in both directions.
 */
#include "CMahTable.h"

#include "FrameworkPlayer.h"
#include "GuiSystem.h"

#include <algorithm>
#include <utility>

namespace {

void printVersions()
{
    WriteLog(0, "==逻辑库版本======================");
    WriteLog(0, "BaseFuncVersion:%s", "2.00.708.00");
    WriteLog(0, "MahRuleVersion: %s", "1.05.0409.0");
    WriteLog(0, "MahProVersion:\t %s", "1.04.1124.00");
    WriteLog(0, "CMahLogicVersion: %s", "1.05.0103.0");
    WriteLog(0, "================================");
}

// Servers may send a seat that the table doesn't have.
int16_t turnedBy(int seat, int turn, int players)
{
    // In C++ the remainder takes the sign of the dividend: seat 1 turned by -3 among 4 gives -2,
    // which becomes 2.
    const int turned = (seat + turn) % players;
    return static_cast<int16_t>(turned < 0 ? turned + players : turned);
}

} // namespace

void CCMahTable::oncreate(GCFW::uiFrameworkInterface* framework)
{
    // Shared by all tables of a run, so a second one doesn't log the versions again.
    static bool hasPrinted = false;
    if (!std::exchange(hasPrinted, true))
        printVersions();
    m_framework = framework;
    m_judge.reset(CCMahJudge::create_mah_judge());
}

void CCMahTable::renewJudge()
{
    // Read before the old judge goes, because the fresh one doesn't have the number.
    const int16_t players = get_max_player();
    m_judge.reset(CCMahJudge::create_mah_judge());
    set_max_player(players);
}

bool CCMahTable::check() const
{
    return m_framework && getmd() && getmr() && getmf();
}

bool CCMahTable::IsGameing() const
{
    return check() && getmd()->get_game_step_id() != STEP_NONE;
}

bool CCMahTable::HaveActionPower(int32_t mask) const
{
    return check() && getmd()->is_act_power(GetMySeatNo(), mask);
}

void CCMahTable::showBankerBadge(const std::string& key, int32_t most)
{
    // Frames count from 0, hands from 1: with most at 5, a count of 3 shows frame 2 and a count of
    // 7 frame 4. The logic must be ready, and most at least 1.
    SetGUIFrame(key, std::clamp(getmd()->get_lao_zhuang(), 1, most) - 1);
    Show(key);
}

// --- Seats and positions

bool CCMahTable::checkseat(int16_t seat) const
{
    return check() && getmd()->checkseat(seat);
}

void CCMahTable::set_max_player(int16_t count)
{
    if (check())
        m_judge->set_max_player(count);
}

int16_t CCMahTable::get_max_player() const
{
    return check() ? getmd()->get_max_player() : 4;
}

int16_t CCMahTable::GetMySeatNo() const
{
    if (!check())
        return -1;
    const GCFW::IPLAYER* const player = GetSelfPlayer();
    // The cast keeps the seat from being negative, so -1 can only mean that the logic isn't ready.
    return player ? static_cast<uint8_t>(player->getSeat()) : 0;
}

int16_t CCMahTable::GetSeatByLocal(int16_t local) const
{
    const int16_t players = get_max_player();
    if (!check() || local < 0)
        return -1;
    // With the own seat 2 of 4, the positions 0 to 3 are the seats 1, 2, 3 and 0.
    return local < players ? turnedBy(local - 1, GetMySeatNo(), players) : players;
}

int16_t CCMahTable::GetLocalBySeat(int16_t seat, int16_t reference) const
{
    const int16_t players = get_max_player();
    if (!check() || seat < 0)
        return -1;
    if (seat >= players)
        return players;
    // Seat 0 seen from seat 2 of 4 gives 1 - 2 = -1, so position 3.
    return turnedBy(seat + 1, -(reference == -1 ? GetMySeatNo() : reference), players);
}

std::ranges::iota_view<int16_t, int16_t> CCMahTable::positions(int16_t local) const
{
    const int16_t count = get_max_player();
    if (!check() || local < 0 || local > count)
        return {};
    if (local == count)
        return std::views::iota(int16_t{0}, count);
    return std::views::iota(local, static_cast<int16_t>(local + 1));
}

// --- Players

GCFW::IPLAYER* CCMahTable::GetSelfPlayer() const
{
    GCFW::IPLAYER* player = nullptr;
    return m_framework && m_framework->GetSelfPlayer(player) ? player : nullptr;
}

bool CCMahTable::IsSelfLooker() const
{
    const GCFW::IPLAYER* const player = GetSelfPlayer();
    return player && player->getState() == USER_WATCHER;
}

GCFW::IPLAYER* CCMahTable::GetPlayerBySeat(int16_t seat) const
{
    GCFW::IPLAYER* player = nullptr;
    // checkseat() comes first, as it also makes sure that there is a framework to ask.
    return checkseat(seat) && m_framework->GetPlayingPlayerBySeat(seat, player) ? player : nullptr;
}

GCFW::IPLAYER* CCMahTable::GetPlayerByLocal(int16_t local) const
{
    return GetPlayerBySeat(GetSeatByLocal(local));
}

GCFW::IPLAYER* CCMahTable::GetSeatedPlayer(uint64_t userId) const
{
    GCFW::IPLAYER* player = nullptr;
    const bool isSeated = check() && m_framework->GetPlayerData(userId, player) && player &&
                          player->getState() != USER_WATCHER && checkseat(player->getSeat());
    return isSeated ? player : nullptr;
}

void CCMahTable::GetNickName(int16_t seat, std::string& name) const
{
    const GCFW::IPLAYER* const player = GetPlayerBySeat(seat);
    name = player ? player->getNickName() : "";
}
