/*
 * Connects the table logic to its window and its judge, and answers questions about seats and
 * players. Two numberings meet here: the table's seats, counted from 0, and local places as the
 * own player sees them, where 1 is the own player and 0 the one before. Most queries pass through
 * check() first and give a neutral answer, such as -1 or null, until oncreate has run. The
 * window's events name a user, who is resolved to a seat and then to a local place before anything
 * is shown.
 */
#include "MahLogic.h"

#include "FrameworkPlayer.h"
#include "GuiSystem.h"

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
    // In C++ the remainder keeps the sign of the dividend: seat -1 with turn 0 and 4 players gives
    // -1, which becomes 3.
    const int turned = (seat + turn) % players;
    return static_cast<int16_t>(turned < 0 ? turned + players : turned);
}

} // namespace

void CCMahLogic::oncreate(GCFW::uiFrameworkInterface* framework)
{
    // Shared by all objects of the class, so a second table doesn't print the list again.
    static bool hasPrinted = false;
    if (!std::exchange(hasPrinted, true))
        printVersions();
    m_framework = framework;
    m_judge.reset(CCMahJudge::create_mah_judge());
}

void CCMahLogic::renewJudge()
{
    // The count must be read before the reset, because it is the one thing carried over to the new
    // judge.
    const int16_t players = get_max_player();
    m_judge.reset(CCMahJudge::create_mah_judge());
    set_max_player(players);
}

bool CCMahLogic::check() const
{
    return m_framework && getmd() && getmr() && getmf();
}

bool CCMahLogic::checkseat(int16_t seat) const
{
    return check() && getmd()->checkseat(seat);
}

void CCMahLogic::set_max_player(int16_t count)
{
    if (check())
        m_judge->set_max_player(count);
}

int16_t CCMahLogic::get_max_player() const
{
    // The fallback of 4 gives callers a usable divisor and loop limit before the table exists.
    return check() ? getmd()->get_max_player() : 4;
}

// --- Seats and players -----------------------------------------------------------------------

int16_t CCMahLogic::GetMySeatNo() const
{
    if (!check())
        return -1;
    // An unknown own player counts as seat 0. The cast keeps the result from being negative, so -1
    // still means that there is no table.
    const GCFW::IPLAYER* const player = GetSelfPlayer();
    return player ? static_cast<uint8_t>(player->getSeat()) : 0;
}

int16_t CCMahLogic::GetSeatByLocal(int16_t local) const
{
    const int16_t players = get_max_player();
    if (!check() || local < 0)
        return -1;
    // With four players and own seat 2, local 0 is seat 1 and local 3 is seat 0. Places past the
    // last all become the player count.
    return local < players ? turnedBy(local - 1, GetMySeatNo(), players) : players;
}

int16_t CCMahLogic::GetLocalBySeat(int16_t seat, int16_t reference) const
{
    const int16_t players = get_max_player();
    if (!check() || seat < 0)
        return -1;
    if (seat >= players)
        return players;
    // The inverse of GetSeatByLocal while the reference is the own seat: from seat 2, seat 0 is
    // local 3. Any other reference gives the view from that seat, and -1 stands for the own one.
    return turnedBy(seat + 1, -(reference == -1 ? GetMySeatNo() : reference), players);
}

GCFW::IPLAYER* CCMahLogic::GetSelfPlayer() const
{
    GCFW::IPLAYER* player = nullptr;
    return m_framework && m_framework->GetSelfPlayer(player) ? player : nullptr;
}

GCFW::IPLAYER* CCMahLogic::GetSeatedPlayer(uint64_t userId) const
{
    GCFW::IPLAYER* player = nullptr;
    // Null for watchers and for seats outside the table, which is how the event handlers below
    // ignore such users.
    const bool isSeated = check() && m_framework->GetPlayerData(userId, player) && player &&
                          player->getState() != USER_WATCHER && checkseat(player->getSeat());
    return isSeated ? player : nullptr;
}

GCFW::IPLAYER* CCMahLogic::GetPlayerBySeat(int16_t seat) const
{
    GCFW::IPLAYER* player = nullptr;
    return checkseat(seat) && m_framework->GetPlayingPlayerBySeat(seat, player) ? player : nullptr;
}

GCFW::IPLAYER* CCMahLogic::GetPlayerByLocal(int16_t local) const
{
    return GetPlayerBySeat(GetSeatByLocal(local));
}

void CCMahLogic::GetNickName(int16_t seat, std::string& name) const
{
    const GCFW::IPLAYER* const player = GetPlayerBySeat(seat);
    name = player ? player->getNickName() : "";
}

bool CCMahLogic::HaveActionPower(int32_t mask) const
{
    return check() && getmd()->is_act_power(GetMySeatNo(), mask);
}

bool CCMahLogic::IsSelfLooker() const
{
    const GCFW::IPLAYER* const player = GetSelfPlayer();
    return player && player->getState() == USER_WATCHER;
}

bool CCMahLogic::IsGameing() const
{
    return check() && getmd()->get_game_step_id() != STEP_NONE;
}

// --- What the window tells -------------------------------------------------------------------

void CCMahLogic::OnPlayerData(uint64_t userId)
{
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    // Only switches the ready mark on; it is taken away when the player leaves.
    if (player && player->GetPlayState() == PLAYER_READY)
        ShowPlayerReady(GetLocalBySeat(player->getSeat()), true);
}

void CCMahLogic::OnPlayerEnter(uint64_t userId, bool)
{
    if (const GCFW::IPLAYER* const player = GetSeatedPlayer(userId))
        ShowPlayerName(GetLocalBySeat(player->getSeat()), true);
}

void CCMahLogic::OnPlayerLeave(uint64_t userId)
{
    // The window must still know the player at this point, or the name and the ready mark stay on
    // the table.
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    if (!player)
        return;
    const int16_t local = GetLocalBySeat(player->getSeat());
    ShowPlayerName(local, false);
    ShowPlayerReady(local, false);
    KillClock();
}

void CCMahLogic::OnPlayerStart(uint64_t userId)
{
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    // Someone else's start leaves the table as it is. Comparing pointers relies on the framework
    // handing out one object per player.
    if (player && player == GetSelfPlayer())
        ClearTable();
}
