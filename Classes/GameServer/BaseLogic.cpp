/*
 * Runs the games of a table on the server: it keeps the players, starts a game once all of them
 * are ready, and settles who may watch whom. TestStartGame() leads to startGame(), or to a wait
 * for the last player, which is noted in m_awaited and ended by OnTimer(). EndGame() sets
 * m_closing, and until the next OnTimer() a wish to start is only noted in m_startAsked. An
 * onlooker's request is answered from the setting of the player at his seat or passed on to that
 * player, whose reply changes the list of admitted onlookers.
 */
#include "BaseLogic.h"

#include "ServerText.h"
#include "TableClock.h"

#include <algorithm>
#include <cstdio>
#include <utility>

namespace {

// The only thing that onlookers and players ask of each other.
constexpr uint32_t ACTION_WATCH = 1;

} // namespace

CBaseLogic::~CBaseLogic()
{
    // The own players are given up first, so that any who go to sleep by this are cleared as well.
    m_players.clear();
    CLogicPlayer::ClearSleepLogicPlayers();
}

int CBaseLogic::onCreate(ITable* table, const std::string& rule)
{
    CFrameworkLogic::onCreate(table, rule);
    // Static, so the lines appear once in the process, however many tables are created.
    static bool hasBanner = false;
    if (!std::exchange(hasBanner, true)) {
        table->debugString("==基础逻辑版本==================");
        table->debugString("BaseLogicVersion: %s", "1.04.1201.00");
        table->debugString("================================");
    }
    m_waitLastReadyType = toWaitLastReadyType(GetLuaValue(rule, "WaitLastReadyType", 0));
    return 0;
}

CBaseLogic::WaitLastReadyType CBaseLogic::toWaitLastReadyType(int32_t value)
{
    // Only the two known values are cast. Any other number in the rule, such as 7, means that the
    // last player may wait.
    return value == LAST_IS_MADE_READY || value == LAST_IS_REMOVED
               ? static_cast<WaitLastReadyType>(value)
               : LAST_MAY_WAIT;
}

// --- The players

CLogicPlayer* CBaseLogic::GetLogicPlayer(int16_t seat) const
{
    for (const CLogicPlayer::Ptr& player : m_players)
        if (player->getSeat() == seat)
            return player.get();
    return nullptr;
}

bool CBaseLogic::isRobot(int16_t seat) const
{
    const CLogicPlayer* const player = GetLogicPlayer(seat);
    return player && player->isRobot();
}

CLogicPlayer* CBaseLogic::GetLogicPlayer(uint32_t brandID, uint32_t numberID) const
{
    for (const CLogicPlayer::Ptr& player : m_players)
        if (player->ComparePlayer(brandID, numberID))
            return player.get();
    return nullptr;
}

bool CBaseLogic::AppendLogicPlayer(uint32_t brandID, uint32_t numberID)
{
    const RefPtr<IUser> user = GetPlayerUser(brandID, numberID);
    if (!user)
        return false;
    // Somebody who is already in the list counts as a success, but his data isn't refreshed here;
    // UpdateLogicPlayer() does that.
    if (IsLogicPlayer(brandID, numberID))
        return true;
    m_players.push_back(CLogicPlayer::GetOneLogicPlayer());
    m_players.back()->UpdatePlayer(user, falseName());
    return true;
}

bool CBaseLogic::RemoveLogicPlayer(uint32_t brandID, uint32_t numberID)
{
    const auto found = std::find_if(m_players.begin(), m_players.end(), [&](const auto& player) {
        return player->ComparePlayer(brandID, numberID);
    });
    if (found == m_players.end())
        return false;
    m_players.erase(found);
    // The wait ends whoever was removed, even if it wasn't the awaited one: the number of players
    // has changed, and TestStartGame() has to judge the table anew.
    m_awaited.reset();
    return true;
}

bool CBaseLogic::UpdateLogicPlayer(uint32_t brandID, uint32_t numberID)
{
    CLogicPlayer* player = GetLogicPlayer(brandID, numberID);
    const RefPtr<IUser> user = GetPlayerUser(brandID, numberID);
    if (!player || !user)
        return false;
    player->UpdatePlayer(user, falseName());
    return true;
}

bool CBaseLogic::IsLogicPlayer(uint32_t brandID, uint32_t numberID) const
{
    return GetLogicPlayer(brandID, numberID) != nullptr;
}

int CBaseLogic::GetLogicPlayerCountByPlayState(uint8_t state) const
{
    return static_cast<int>(
        std::count_if(m_players.begin(), m_players.end(),
                      [&](const auto& player) { return player->GetPlayState() == state; }));
}

bool CBaseLogic::ExchangeSeat(int16_t seatA, int16_t seatB)
{
    // Users and players are all fetched before the exchange, since afterwards the same seat
    // numbers would lead to the other one. The table is asked last, so a failed check leaves
    // everything as it was.
    const RefPtr<IUser> userA = GetPlayerUser(seatA);
    const RefPtr<IUser> userB = GetPlayerUser(seatB);
    CLogicPlayer* playerA = GetLogicPlayer(seatA);
    CLogicPlayer* playerB = GetLogicPlayer(seatB);
    if (!userA || !userB || !playerA || !playerB || !GetTable()->xChangePlayerSeat(userA, userB))
        return false;
    playerA->UpdatePlayer(userA, falseName());
    playerB->UpdatePlayer(userB, falseName());

    // Everybody has to know his own new seat before he hears of the others'.
    for (const bool toAll : {false, true}) {
        // In the first pass each user gets his own data only; in the second a null receiver sends
        // it to all.
        for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat)
            if (const RefPtr<IUser> user = GetPlayerUser(seat))
                SendPlayerData(user->getBrandID(), user->getNumberID(), toAll ? nullptr : user);
        for (const RefPtr<IUser>& looker : lookers())
            SendLookerData(looker, toAll ? nullptr : looker);
    }
    return true;
}

bool CBaseLogic::EscapePlayer(RefPtr<IUser> user, TALLY& tally)
{
    // The tally has to be that of the same user, or one player's escape would be booked on
    // another.
    if (!user || tally.brandID != user->getBrandID() || tally.numberID != user->getNumberID())
        return false;
    CLogicPlayer* player = GetLogicPlayer(tally.brandID, tally.numberID);
    if (!player)
        return false;
    GetTable()->reportPlayerEnd(user, &tally);
    GetTable()->occupySeat(player->getSeat(), true);
    // The loss is noted as a positive number: a score of -50 and a fee of 2 give 2 - (-50) = 52.
    player->SetEscapePlayTypeScore(tally.fee - tally.score);
    return true;
}

// --- Start and end of a game

bool CBaseLogic::TestStartGame()
{
    // The last game is still being closed. The wish is kept, and OnTimer() takes it up.
    if (m_closing) {
        m_startAsked = true;
        return false;
    }
    if (m_gameStarted || GetLogicPlayerCount() < GetMinPlayers())
        return false;
    const int ready = GetLogicPlayerCountByPlayState(PLAYER_READY);
    if (ready == GetLogicPlayerCount()) {
        startGame();
        return true;
    }
    // With a minimum of four, the third ready player begins the wait. A further call in the same
    // state begins it again, with a new time.
    if (ready == GetMinPlayers() - 1)
        waitForLastPlayer();
    return false;
}

// The game counts as started before it is announced, so a player who leaves at the announcement has
// escaped from it.
void CBaseLogic::startGame()
{
    fputs("TestStartGame(): Start Game\n", stderr);
    m_gameStarted = true;
    // The number of this game is remembered, to recognise it after the announcements.
    const uint32_t game = ++m_gameCount;
    Reset();
    // From here on nobody counts as ready, so each player has to become ready again for the next
    // game.
    for (const CLogicPlayer::Ptr& player : m_players)
        player->SetPlayState(PLAYER_PLAYING);
    long long id = 0;
    GetTable()->reportGameStart(&id);

    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat)
        if (const CLogicPlayer* player = GetLogicPlayer(seat))
            SendPlayerDataEx(player->getBrandID(), player->getNumberID(), {});
    SendStreamPacket_AllPlaying(msgStarted());
    // A player may leave during the announcements and so end the game, and another might even have
    // begun. The flag alone wouldn't tell that one from this, so the number is compared too.
    if (m_gameStarted && m_gameCount == game)
        OnStartGame();
}

bool CBaseLogic::EndGame(TALLY* tallies, int count)
{
    // Set before any of the calls below, so that a start asked for during them is put off.
    m_closing = true;
    ArrangePlayer();
    GetTable()->reportGameEnd(tallies, count);
    UpdatePlayer();
    OnEndGame();
    SendStreamPacket_All(msgEnding());
    return true;
}

void CBaseLogic::OnTimer()
{
    // Has to be cleared before TestStartGame(), which would otherwise only note the wish again.
    // The exchange below makes sure that one wish is taken up once.
    m_closing = false;
    if (std::exchange(m_startAsked, false))
        TestStartGame();
    // A player who has waited exactly the allowed time is still in time.
    if (m_awaited && tableTime() - m_awaited->since > GetWaitLastReadyTime())
        lastPlayerIsLate();
}

// --- The last player who isn't ready

void CBaseLogic::waitForLastPlayer()
{
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat) {
        const CLogicPlayer* player = GetLogicPlayer(seat);
        const RefPtr<IUser> user = GetPlayerUser(seat);
        // The first seat whose player sits there without being ready is the awaited one; the
        // search ends with him.
        if (!player || !user || player->GetPlayState() != PLAYER_SEATED)
            continue;
        // A countdown is shown only if something happens at its end.
        if (m_waitLastReadyType != LAST_MAY_WAIT)
            SetPlayerTimer(user, GetWaitLastReadyTime());
        OnWaitLastReady(user);
        return;
    }
}

void CBaseLogic::OnWaitLastReady(RefPtr<IUser> user)
{
    // Noted for every type. If the last player may wait, lastPlayerIsLate() just clears it without
    // doing anything to him.
    m_awaited = {user->getBrandID(), user->getNumberID(), tableTime()};
    if (m_waitLastReadyType == LAST_IS_MADE_READY)
        SendHintInfo(user, "请在规定时间内开始游戏,否则将自动开始游戏!", NOTICE_MOVING_LINE);
    else if (m_waitLastReadyType == LAST_IS_REMOVED)
        SendHintInfo(user, "请在规定时间内开始游戏,否则将自动退出!", NOTICE_MOVING_LINE);
}

void CBaseLogic::lastPlayerIsLate()
{
    // The caller must have checked that somebody is awaited. The note is taken out first, so he is
    // dealt with once, and a new wait that begins in the calls below isn't lost.
    const Awaited late = *std::exchange(m_awaited, {});
    const RefPtr<IUser> user = GetPlayerUser(late.brandID, late.numberID);
    if (!user)
        return;
    if (m_waitLastReadyType == LAST_IS_MADE_READY) {
        OnPlayerReady(user);
    } else if (m_waitLastReadyType == LAST_IS_REMOVED) {
        // The name is fetched while the user is still at the table, as the message comes after his
        // removal.
        const std::string name = shownName(user);
        GetTable()->reqRemoveUser(user, 1, 0);
        SendHintInfo({}, name + " 在规定时间内未开始游戏，自动退出！", NOTICE_MOVING_LINE);
    }
}

// --- Who may watch whom

bool CBaseLogic::SetWatchAllowType(RefPtr<IUser> user, uint8_t type)
{
    CLogicPlayer* player = user ? GetLogicPlayer(user->getSeat()) : nullptr;
    return player && player->SetWatchAllowType(type);
}

uint8_t CBaseLogic::GetWatchAllowType(RefPtr<IUser> user) const
{
    const CLogicPlayer* player = user ? GetLogicPlayer(user->getSeat()) : nullptr;
    // If there is no player at the seat, the answer is the cautious one: he would have to be
    // asked.
    return player ? player->GetWatchAllowType() : uint8_t{WATCH_ASK};
}

bool CBaseLogic::AppendWatchLooker(RefPtr<IUser> looker)
{
    // An onlooker has the seat number of the player he watches, so his seat leads to that player,
    // who keeps the list. The next two methods find it the same way.
    CLogicPlayer* player = looker ? GetLogicPlayer(looker->getSeat()) : nullptr;
    return player && player->AppendWatchLooker(looker);
}

bool CBaseLogic::RemoveWatchLooker(RefPtr<IUser> looker)
{
    CLogicPlayer* player = looker ? GetLogicPlayer(looker->getSeat()) : nullptr;
    return player && player->RemoveWatchLooker(looker);
}

bool CBaseLogic::IsWatchLooker(RefPtr<IUser> looker) const
{
    const CLogicPlayer* player = looker ? GetLogicPlayer(looker->getSeat()) : nullptr;
    return player && player->IsWatchLooker(looker);
}

RefPtr<IUser> CBaseLogic::GetNextLookerAtSeat(int16_t seat, RefPtr<IUser> from) const
{
    // getNextSeeer() moves from along, which is a copy of the caller's. To go on searching, the
    // caller passes the onlooker he got last.
    while (GetTable()->getNextSeeer(from))
        if (from->getSeat() == seat)
            return from;
    return {};
}

RefPtr<IUser> CBaseLogic::GetNextLookerAtPlayer(uint32_t brandID, uint32_t numberID,
                                                RefPtr<IUser> from) const
{
    const CLogicPlayer* player = GetLogicPlayer(brandID, numberID);
    return player ? GetNextLookerAtSeat(player->getSeat(), from) : RefPtr<IUser>();
}

void CBaseLogic::OnQueryAction(RefPtr<IUser> user, const msgQueryAction& query)
{
    // An onlooker asks for himself only.
    if (query.action != ACTION_WATCH || user->getState() != USER_WATCHER ||
        query.askerBrandID != user->getBrandID() || query.askerNumberID != user->getNumberID())
        return;
    // The user is the onlooker, but by his seat this finds the setting of the player he watches.
    const uint8_t type = GetWatchAllowType(user);
    if (type == WATCH_ASK) {
        SendStreamPacket_OnePlayer(GetPlayerUser(user->getSeat()), query);
        return;
    }
    // The setting already decides, so the player isn't bothered. The answer is 1 for allowed and 0
    // for refused, as in a player's own reply.
    SendStreamPacket_OnePlayer(user, msgReplyAction{.askerBrandID = query.askerBrandID,
                                                    .askerNumberID = query.askerNumberID,
                                                    .playerBrandID = query.playerBrandID,
                                                    .playerNumberID = query.playerNumberID,
                                                    .action = ACTION_WATCH,
                                                    .answer = type == WATCH_ALLOW});
}

void CBaseLogic::OnReplyAction(RefPtr<IUser> user, const msgReplyAction& reply)
{
    if (reply.action != ACTION_WATCH || user->getState() == USER_WATCHER)
        return;
    const RefPtr<IUser> looker = GetLookerUser(reply.askerBrandID, reply.askerNumberID);
    // A player decides only about the onlookers at his own seat.
    if (!looker || looker->getSeat() != user->getSeat())
        return;
    // Only an answer that changes something is acted on and announced, so a repeated one does
    // nothing. Numbers other than 0 and 1 are ignored.
    if (reply.answer == 1 && !IsWatchLooker(looker)) {
        AppendWatchLooker(looker);
        OnLookerWatchAllowTypeChange(looker, true);
    } else if (reply.answer == 0 && IsWatchLooker(looker)) {
        RemoveWatchLooker(looker);
        OnLookerWatchAllowTypeChange(looker, false);
    }
}

void CBaseLogic::OnReplyActionSetup(RefPtr<IUser> user, const msgReplyActionSetup& setup)
{
    if (setup.action != ACTION_WATCH || user->getState() == USER_WATCHER)
        return;
    // 1 allows and 2 refuses. Any other number, such as 0 or 7, means that the player wants to be
    // asked.
    uint8_t type = WATCH_ASK;
    if (setup.setting == 1)
        type = WATCH_ALLOW;
    else if (setup.setting == 2)
        type = WATCH_REFUSE;
    // Setting the same type again is not announced.
    if (type != GetWatchAllowType(user)) {
        SetWatchAllowType(user, type);
        OnPlayerWatchAllowTypeChange(user, type);
    }
}
