// Who sits at the table, and what the window asks of the table and of the scene.

#include "MainWnd.h"

#include "DataCollect.h"
#include "SysFunc.h"

#include <cstdlib>

using GCFW::IPLAYER;
using GCFW::MAKEUSERID;

namespace {

bool isWatcher(const IPLAYER& player)
{
    return player.getState() == USER_WATCHER;
}

} // namespace

// ---- Questions of the game

PlayerLibrary* MainWnd::findPlayer(uint64_t userId) const
{
    // An unknown id gives null. The record stays the property of m_players, so the pointer must
    // not be kept beyond OnUserLeave(), which erases it.
    const auto found = m_players.find(userId);
    return found == m_players.end() ? nullptr : found->second.get();
}

bool MainWnd::GetPlayerData(uint64_t userId, IPLAYER*& player)
{
    player = findPlayer(userId);
    return player;
}

bool MainWnd::GetSelfUserID(uint64_t& userId)
{
    // An id of 0 means that the own player isn't known yet.
    userId = selfId();
    return userId != 0;
}

bool MainWnd::GetSelfPlayer(IPLAYER*& player)
{
    return GetPlayerData(selfId(), player);
}

bool MainWnd::GetPlayingPlayerBySeat(int16_t seat, IPLAYER*& player)
{
    player = nullptr;
    for (const auto& [userId, record] : m_players) {
        // Onlookers carry the seat number of the player they watch, so the seat alone doesn't tell
        // who is playing there.
        if (record->getSeat() == seat && !isWatcher(*record)) {
            player = record.get();
            return true;
        }
    }
    return false;
}

bool MainWnd::GetPlayingUserIDBySeat(int16_t seat, uint64_t& userId)
{
    IPLAYER* player = nullptr;
    if (!GetPlayingPlayerBySeat(seat, player))
        return false;
    // Put together from the player's two numbers, not taken from the key of the map. If nobody
    // plays at the seat, userId is left as it was.
    userId = MAKEUSERID(player->getBrandID(), player->getNumberID());
    return userId != 0;
}

bool MainWnd::GetPlayerByFilter(uint32_t kind, uint32_t value, uint32_t extra, IPLAYER*& player)
{
    player = nullptr;
    for (const auto& [userId, record] : m_players) {
        // For the game's filter 0 means a match. Without a game there is nothing to ask, and the
        // first record is taken.
        if (!m_game || m_game->OnPlayerFilter(kind, value, extra, record.get()) == 0) {
            player = record.get();
            return true;
        }
    }
    return false;
}

IPLAYER* MainWnd::FindUserByPTNumID(int64_t number) const
{
    // The number is kept as text, so it is parsed as a decimal for each comparison.
    for (const auto& [userId, record] : m_players)
        if (std::strtoll(record->getPTNumberID(), nullptr, 10) == number)
            return record.get();
    return nullptr;
}

int16_t MainWnd::localOf(const IPLAYER& player) const
{
    // Only the game knows how seats are turned to the player's view. Before there is one,
    // everybody is at place 0.
    return m_game ? m_game->GetLocalBySeat(player.getSeat()) : int16_t{0};
}

bool MainWnd::GetTableData(GCFW::TTABLEDATA& data)
{
    data = m_table;
    return true;
}

// This and the next two send nothing.
bool MainWnd::SendQueryAction(uint64_t from, uint64_t to, int32_t, int32_t)
{
    return findPlayer(from) && findPlayer(to);
}

bool MainWnd::SendReplyAction(uint64_t from, uint64_t to, int32_t, int32_t)
{
    return findPlayer(from) && findPlayer(to);
}

bool MainWnd::SendReplyActionSetup(int32_t, int32_t)
{
    return true;
}

// ---- What the table tells of them

// Until the own player's data has come, that of the others is ignored.
void MainWnd::OnUserReset(uint64_t userId, const msgPlayerData* data, const msgPlayerDataEx* dataEx)
{
    const uint64_t self = selfId();
    // The own record is the first to come, and OnUserLeave() drops all the others along with it.
    // So an empty map means that the own one is missing, and only that one may open it.
    if (m_players.empty() && (self == 0 || userId != self))
        return;
    // This makes an empty slot for a new user, which is filled at once so that no null record
    // stays in the map.
    std::unique_ptr<PlayerLibrary>& record = m_players[userId];
    if (!record) {
        record = std::make_unique<PlayerLibrary>();
        record->SetLpGameInterface(m_game);
    }
    // Either half may be null, and then what was known of it stays.
    if (data)
        record->Set(*data);
    if (dataEx)
        record->SetEx(*dataEx);
    if (m_online && userId == self)
        SysFunc::SaveStringData("KW_DATA_CUR_SCORE",
                                std::to_string(record->getPlayTypeScore()).c_str());

    // A game that returns true shows the player itself, and the window leaves face and sign alone.
    if (m_game && m_game->OnPlayerData(userId, 0))
        return;
    // Looked up anew: the game was called in between, and the record may be gone.
    PlayerLibrary* player = findPlayer(userId);
    if (player && !isWatcher(*player)) {
        ShowFaceInfo(*player, true);
        ShowSignMobile(*player, true);
    }
}

void MainWnd::OnUserEnter(uint64_t userId, int8_t continued)
{
    if (const PlayerLibrary* player = findPlayer(userId); player && !isWatcher(*player))
        closeBubble(*player); // it is of whoever sat there before
    if (m_game)
        m_game->OnPlayerEnter(userId, continued);
}

// When the own player leaves, so do all others.
void MainWnd::OnUserLeave(uint64_t userId, const std::string& reason)
{
    if (selfId() == 0)
        return;
    // The ids are copied first, as erasing while walking through m_players would spoil the walk.
    std::vector<uint64_t> leaving;
    if (userId != selfId())
        leaving.push_back(userId);
    else
        for (const auto& [id, record] : m_players)
            leaving.push_back(id);
    // Everybody is hidden before anybody is erased, so the game can still look up all of them
    // while it hears of each one leaving.
    for (const uint64_t id : leaving)
        hideUser(id, reason);
    for (const uint64_t id : leaving)
        m_players.erase(id);
}

// A table whose connection has ended says no farewell.
void MainWnd::clearSeats()
{
    // The own id makes OnUserLeave() take everybody. If it is 0, nothing happens.
    OnUserLeave(selfId(), "");
}

void MainWnd::hideUser(uint64_t userId, const std::string& reason)
{
    // The game hears of it even if the id has no record. If it returns true, it has dealt with the
    // display itself.
    const bool taken = m_game && m_game->OnPlayerLeave(userId, reason);
    PlayerLibrary* player = findPlayer(userId);
    if (!player || taken || isWatcher(*player))
        return;
    ShowFaceInfo(*player, false);
    ShowSignMobile(*player, false);
}

void MainWnd::OnUserStart(uint64_t userId, uint32_t value)
{
    if (m_game)
        m_game->OnPlayerStart(userId, value);
    IPLAYER* self = nullptr;
    // Compares records, not ids. self isn't null here, so an unknown userId, for which
    // findPlayer() gives null, leaves too.
    if (!GetSelfPlayer(self) || self != findPlayer(userId) || isWatcher(*self))
        return;
    ShowBtn("KW_BTN_START_GAME", false, true);
    if (m_online)
        CDataCollect::sharedData()->pushTimePoint2("开始的回应");
}

void MainWnd::OnUserTimer(uint64_t userId, uint32_t value, uint32_t seconds)
{
    if (m_game)
        m_game->OnPlayerTimer(userId, value, seconds);
}

// ---- To the table

int MainWnd::SendPacket(uint16_t id, const char* data, uint16_t length)
{
    // The result is 0 whether something was sent or not, so callers can't learn from it that a
    // packet was dropped.
    if (!data || length == 0)
        return 0;
    if (m_online)
        SendPacketClientToServer(id, data, length);
    else if (m_console) {
        m_tableSecond = {}; // robots answer a second later: what the player did is seen first
        m_console->ReceiveMessage(id, data, length);
    }
    return 0;
}

// Who was late has lost his seat. His next hand begins at another table.
bool MainWnd::SetReadyStart()
{
    // Online, a missing own record means that the seat is gone. Offline this isn't asked, and the
    // start goes on to the console.
    if (IPLAYER* self = nullptr; m_online && !GetSelfPlayer(self)) {
        m_startsElsewhere = true;
        ReqSignup();
        return true;
    }
    CDataCollect& collect = *CDataCollect::sharedData();
    if (m_online) {
        collect.pushTimePoint1("开始");
        collect.pushTimePoint2("开始");
    }
    collect.pushFirstAct(playMode(), "开始");
    // Goes through SendPacket() in the end only if the sender is built on it; the numbers name the
    // own player in either case.
    msgPlayerStart message;
    message.brandID = m_selfBrandId;
    message.numberID = m_selfNumberId;
    SendPacketToServer(message);
    return true;
}

// ---- To the scene

int MainWnd::ReqSignup()
{
    endCountdown(CLOSE_TIMER); // he stays
    if (m_online && GetMainSender())
        GetMainSender()->ChangeSeat();
    return 0;
}

bool MainWnd::EnableAccelerometer()
{
    if (!GetMainScene())
        return false;
    GetMainScene()->EnableAccelerometer();
    return true;
}

int MainWnd::ReqConsoleToOnline()
{
    // Only an offline table can go online; at an online one the request is ignored.
    if (!m_online && GetMainScene())
        GetMainScene()->ReqConsoleToOnline();
    return 0;
}

int MainWnd::ReqConsoleResetGame()
{
    if (!m_online && GetMainScene())
        GetMainScene()->ReqConsoleResetGame();
    return 0;
}
