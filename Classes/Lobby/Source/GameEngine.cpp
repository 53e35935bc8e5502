#include "GameEngine.h"

#include "BaseFunc.h"
#include "GameDataCache.h"
#include "ILobby.h"
#include "ISceneFlow.h"
#include "LobbyData.h"
#include "Log.h"
#include "LoginAccount.h"
#include "ProtocolNames.h"
#include "ServerText.h"
#include "SysFunc.h"

#include <algorithm>
#include <string_view>
#include <utility>

using namespace AGProtocol;
using namespace AGProtocol::V10;
using namespace AGProtocol::V10::Game::RoomClient;

int GameEngine::_roomIndex = 0;

namespace {

constexpr int16_t kChatMessage = 107; // the table's window reads it
constexpr size_t kLongestAddressText = 49;
constexpr int kLongestLookup = 6; // heartbeats: a minute on each server

// The session asks for two versions on one link. The server echoes the one it has checked, and they
// differ in their first digit.
constexpr char kGameVersionDigit = '1';

enum LostBox { LOST_BOX = 3, RECONNECT = 0 };
enum SeatCode { GAME_BEGINS = 0, SEAT_REFUSED = 2 };

constexpr const char* kSearchAgainKey = "ReLoginFirstRoom";
constexpr const char* kOldClient = "您的游戏版本太旧，请您升级以继续游戏。谢谢。";

void showNotice(const std::string& text)
{
    if (!text.empty())
        MsgBoxInvoke::SysMessageBox("", text.c_str());
}

// In the servers' encoding. Only guests choose it themselves.
std::string displayName(bool isGuest)
{
    std::string newName;
    if (isGuest && SysFunc::LoadStringData("KW_DATA_CUR_RENAME", newName))
        return toServerText(newName);
    const char* nickname = cache().get_nickname();
    return nickname ? nickname : "";
}

bool isUser(uint32_t areaId, uint32_t numberId)
{
    return areaId == cache().get_brandID() && numberId == cache().get_numericID();
}

} // namespace

bool GameEngine::RoomAddress::isUsable() const
{
    return std::ranges::all_of(std::array{&roomId, &host, &port}, [](const std::string* text) {
        return !text->empty() && text->size() <= kLongestAddressText;
    });
}

std::optional<GameEngine::RoomAddress> GameEngine::addressOf(int index)
{
    const auto& rooms = cache().rooms();
    if (index < 0 || index >= static_cast<int>(rooms.size()))
        return std::nullopt;
    const auto attribute = [&room = rooms[index]](const char* name) {
        const auto entry = room.attributes.find(name);
        return entry == room.attributes.end() ? std::string() : entry->second;
    };
    RoomAddress address{attribute("id"), attribute("ip"), attribute("port")};
    return address.isUsable() ? std::optional(std::move(address)) : std::nullopt;
}

GameEngine::GameEngine(RoomAddress room, Purpose purpose)
    : m_room(std::move(room)), m_purpose(purpose)
{
}

// Who has picked a room decides himself whether another one will do.
void GameEngine::start()
{
    m_mayGoElsewhere = m_purpose != ENTER_ROOM;
    search();
}

void GameEngine::relink()
{
    m_purpose = ENTER_ROOM;
    search();
}

void GameEngine::search()
{
    beginSearch();
    connect();
}

// Each wish for a seat is a search of its own: who had no place the last time may have one by now.
void GameEngine::beginSearch()
{
    m_wantedRoom = m_room;
    m_triedServers = {m_room.server()};
    m_refusal.clear();
}

void GameEngine::connect()
{
    end();
    m_stage = ENTERING;
    m_awaitsNotice = false;
    m_lookupBeats = 0;
    cache().dumpFormerRoom();
    if (!m_socket)
        InitSocket();
    LinkSocket(CBaseFunc::ston(m_room.port), m_room.host.c_str());
}

void GameEngine::end()
{
    m_stage = OUTSIDE;
    CancleRequest();
}

void GameEngine::sitDown(uint16_t table, uint8_t seat)
{
    if (isIn())
        m_stage = QUEUING;
    ReqPlayerAct request;
    request.action = ReqPlayerAct::SIT_DOWN;
    request.table = table;
    request.seat = seat;
    Send(request);
}

// The server calls him to the new table as to the first one. A second wish before that would cross
// its call.
void GameEngine::changeSeat()
{
    if (m_stage >= ENTERING && m_stage < AT_TABLE)
        return;
    m_handMayWait = false;
    if (!isIn())
        return start();
    beginSearch();
    askForSeat(roomId());
}

// In room 0 any room of this server will do. When it is full, the next server is asked, and the
// player need not read why.
void GameEngine::askForSeat(uint32_t room)
{
    m_stage = QUEUING;
    m_awaitsNotice = room != 0;
    ReqUserJoinQueue request;
    request.roomId = room;
    Send(request);
}

// The link may be lost by now. Then the player is being asked whether he wants it back.
void GameEngine::StartGame()
{
    if (!isIn())
        return;
    m_stage = JOINING;
    ReqCheckClientVer request;
    LobbyData::sharedLobbyData()->GetGameVersion(request.version);
    Send(request);
}

// Who still waits for a table can't leave it. His place in the queue ends with the connection.
void GameEngine::LeaveGame()
{
    if (!isAtTable())
        return end();
    m_stage = IN_ROOM;
    Send(Game::GameClient::PlayerLeave());
}

uint32_t GameEngine::roomId() const
{
    return CBaseFunc::ston(m_room.roomId);
}

// A lookup keeps no server talking: if nothing comes, its silence ends the wait. But a busy room
// never falls silent.
void GameEngine::OnHeartBeat()
{
    if (m_purpose == LOAD_USER_INFO) {
        if (++m_lookupBeats == kLongestLookup)
            reportLost();
    } else if (isIn()) {
        Send(CheckAct());
    }
}

void GameEngine::OnSocketConnect(void* socket, int result)
{
    SmartSocket::OnSocketConnect(socket, result);
    if (result != 0)
        reportLost();
}

void GameEngine::OnSocketClose(void* socket, int result)
{
    SmartSocket::OnSocketClose(socket, result);
    reportLost();
}

// The base class closes the link when the server wants another kind of encryption.
void GameEngine::OnPacketEncryptVer(const char* body, int length)
{
    SmartSocket::OnPacketEncryptVer(body, length);
    if (GetLinkStep() == STEP_NOT_LINKED)
        reportLost();
}

// A server that has let the player in is worth coming back to. Another one is left for the next,
// but not while his hand may wait: a seat elsewhere would count as his flight. Who has left his
// table is asked, too, but the points that he buys don't wait for his answer.
void GameEngine::reportLost()
{
    const Stage lost = m_stage;
    end();
    if (lost == OUTSIDE)
        return; // he has been told why
    if ((lost == ENTERING || m_purpose == LOAD_USER_INFO) && m_mayGoElsewhere &&
        (tryNextServer(_roomIndex) || tryNextServer(0)))
        return;
    if (m_purpose == LOAD_USER_INFO)
        return endLookup(false);
    if (lost == ENTERING && !m_refusal.empty())
        return refuse(ISite::ROOM_NOTICE, m_refusal); // his network is all right
    m_stage = lost == IN_ROOM && !m_lobby->GetGame() ? OUTSIDE : ASKED;
    m_handMayWait = lost != IN_ROOM && (m_handMayWait || lost >= CALLED);
    m_mayGoElsewhere = lost == ENTERING && !m_handMayWait;
    MsgBoxInvoke::SysMessageBox("网络异常", "与服务器的连接断开，请检查你的网络是否正常！", this,
                                "重连|取消", LOST_BOX);
}

// The way back leads to a table. Who has left his own wants no other: his next wish connects anew.
void GameEngine::OnMessageBoxNotify(int boxId, int button)
{
    if (boxId != LOST_BOX)
        return;
    if (button == RECONNECT && m_stage == ASKED)
        ISceneFlow::goScene(SCENE_RECONNECT, SCENE_SITE, 0);
    else
        refuse(ISite::ROOM_GIVEN_UP, "");
}

void GameEngine::OnPacketDefault(int16_t id, const char* body, int length)
{
    if (const char* name = protocolName(id))
        OnPrintProtocol(name, id, body, length);
    switch (id) {
    case CMDT_POPUPMSGBOX:
        return on(readRecord<PopupMsgBox>(body, length));
    case kChatMessage:
        if (IGame* game = m_lobby->GetGame())
            game->OnPacketChatMsg(const_cast<char*>(body), length);
        return;
    case CMDT_PLAYERDATA:
        return on(readRecord<PlayerData>(body, length));
    case CMDT_RESPROOMINFO:
        return on(readRecord<RespRoomInfo>(body, length));
    case CMDT_RESPJOINROOM:
        return onPlace(readRecord<RespJoinRoom>(body, length), "这个房间坐满了，请选择其他房间。");
    case CMDT_RESPJOINQUEUE:
        return on(readRecord<RespUserJoinQueue>(body, length));
    case CMDT_ENTERROOMFINISH:
        return on(readRecord<EnterRoomFinish>(body, length));
    case CMDT_RESPPLAYERPROPSDATA:
        return on(readRecord<RespPlayerPropsData>(body, length));
    case CMDT_RESPPLAYERACT:
        return on(readRecord<RespPlayerAct>(body, length));
    case CMDT_STARTGAME:
        return onStartGame();
    case CMDT_PLAYERINFO:
        return on(readRecord<PlayerInfo>(body, length));
    case CMDT_PLAYERSTATEINFO:
        return on(readRecord<PlayerStateInfo>(body, length));
    case CMDT_PLAYERNUMINFO:
        return on(readRecord<PlayerNumInfo>(body, length));
    case CMDT_USERLEAVEROOM:
        return on(readRecord<UserLeaveRoom>(body, length));
    case CMDT_TABLEINFO:
        return on(readRecord<TableInfo>(body, length));
    case CMDT_TABLESTATE:
        return on(readRecord<TableState>(body, length));
    case CMDT_ROOMPLAYERCOUNT:
        return cache().updateRoomState(readRecord<RoomPlayerCount>(body, length));
    case CMDT_REPORTSPEED:
        return cache().updatePlayerSpeed(readRecord<ReportSpeed>(body, length));
    case CMDT_RPTATTUPDATE:
        return cache().cachePropsInfo(readRecord<RptAttUpdate>(body, length));
    case CMDT_OTHERTIMEPROPS:
        return cache().cacheTimePropsInfo(readRecord<OtherTimeProps>(body, length));
    }
}

void GameEngine::OnPrintProtocol(const char* name, int16_t, const char*, int)
{
    engine::log(name);
}

void GameEngine::OnPacketBatchProtocol(const char*, int)
{
    m_inBatch = !m_inBatch;
    engine::log(m_inBatch ? "A batch of packets begins" : "The batch of packets ends");
}

void GameEngine::OnClientVersion(uint32_t& version)
{
    LobbyData::sharedLobbyData()->GetClientVersion(version);
}

void GameEngine::OnPacketRespCheckClientVer(const char* body, int length)
{
    const auto answer = readRecord<RespCheckClientVer>(body, length);
    switch (answer.result) {
    case RespCheckClientVer::ACCEPTED:
    case RespCheckClientVer::ACCEPTED_WITH_NOTICE:
        if (std::to_string(answer.version)[0] == kGameVersionDigit)
            GotoLinkStep(STEP_PLAYER);
        else
            loginToRoom();
        break;
    case RespCheckClientVer::MUST_UPDATE:
    case RespCheckClientVer::OLD_SERVER:
        if (m_purpose == LOAD_USER_INFO && m_lobby->GetLogin())
            showNotice(kOldClient); // the login screen gives no reason
        refuse(ISite::ROOM_OLD_CLIENT, kOldClient);
        break;
    }
}

void GameEngine::loginToRoom()
{
    PlayerConnect request;
    const bool isNameless = loginaccount::isNameless();
    request.anonymous = !isNameless && cache().get_isAnony();
    request.areaId = isNameless ? loginaccount::configuredArea() : cache().get_brandID();
    request.numberId = cache().get_numericID();
    if (const char* userId = cache().get_userID())
        setText(request.userId, userId);
    uint32_t length = sizeof request.roomSession;
    cache().getRoomSession(request.roomSession, length);
    setText(request.nickname,
            cutServerText(displayName(request.anonymous), sizeof request.nickname - 1));
    request.kind = 2;
    request.osVersion = cache().getOSVersion();
    Send(request);
}

void GameEngine::on(const PlayerData& answer)
{
    if (m_stage != ENTERING)
        return;
    if (answer.result != 0) {
        // The room list's own lookups say nothing: he hasn't asked, or has just been told.
        if (m_purpose != LOAD_USER_INFO || m_lobby->GetLogin())
            showNotice("[异常代码" + std::to_string(answer.result) + "]" +
                       fromServerText(answer.box.message));
        // Without a reason the server doesn't know him: his login has expired.
        if (answer.result != RESULT_WITH_BOX && m_purpose != LOAD_USER_INFO)
            SysFunc::SaveIntData("KW_NEED_RELINK", 1);
        return refuse(ISite::ROOM_GIVEN_UP, "");
    }
    cache().setGameSession(answer.gameSession, sizeof answer.gameSession);
    cache().set_brandID(answer.areaId);
    cache().set_numericID(answer.numberId);
    SysFunc::SaveStringData("KW_GUI_USER_INFO_PTID",
                            GetFormatString("%d.%d", answer.areaId, answer.numberId));

    ReqRoomInfo room;
    room.roomId = roomId();
    room.flag = 1;
    Send(room);
    askForSeat(m_purpose == ENTER_ROOM ? roomId() : 0);
}

void GameEngine::on(const RespRoomInfo& room)
{
    if (room.result == 0) {
        const std::string gameId = std::to_string(room.gameId);
        cache().set_gameID(gameId.c_str());
        SysFunc::SaveStringData("KW_DATA_GAMEID", gameId.c_str());
        endFinishedLookup();
    } else if (m_purpose == LOAD_USER_INFO && !cache().get_gameID()) {
        reportLost(); // another server may tell which game it is
    }
}

void GameEngine::on(const EnterRoomFinish& room)
{
    m_room.roomId = std::to_string(room.roomId);
    ReqPlayerPropsData request;
    request.value = 1;
    Send(request);
}

void GameEngine::on(const RespPlayerPropsData& props)
{
    if (props.result != 0)
        return;
    cache().set_money(props.money);
    cache().set_charm(props.charm);
    cache().set_contribution(props.contribution);
    cache().setExpandAttribute(props.attributes, props.attributeCount);
    cache().setPropsIDs(props.propIds, props.propValues, props.propCount);
    cache().setTimePropsID(props.timedPropIds, props.timedPropEnds, props.timedPropCount);
}

// The table's screen opens now and registers itself; with that the game server's login begins. Who
// has changed tables has the screen already.
void GameEngine::onStartGame()
{
    if (!isIn() || m_purpose == LOAD_USER_INFO)
        return;
    m_stage = CALLED;
    m_awaitsNotice = false;
    const std::string key =
        GetFormatString("KW_DATA_ROOM_ID_%d_%d", cache().get_brandID(), cache().get_numericID());
    SysFunc::SaveStringData(key.c_str(), m_room.roomId.c_str());
    if (IRoom* screen = m_lobby->GetRoom())
        screen->OnRespSitDown(GAME_BEGINS, "");
    else if (m_lobby->GetGame())
        StartGame();
}

void GameEngine::OnPlayerConnectReady(Game::GameClient::PlayerConnect& player)
{
    player.roomId = roomId();
    player.areaId = cache().get_brandID();
    player.numberId = cache().get_numericID();
    uint32_t length = sizeof player.session;
    cache().getGameSession(player.session, length);
}

void GameEngine::OnPlayerConnectResult(int32_t result)
{
    if (m_stage != JOINING)
        return;
    if (result != 0)
        return refuse(ISite::ROOM_NOTICE, "在进入游戏过程中出现错误。");
    m_stage = AT_TABLE;
    if (ISite* screen = m_lobby->GetSite())
        screen->OnRespRoom(ISite::ROOM_ENTERED, "");
}

// The screen that waits for this session goes on without it. A table that has replaced the room
// list by then closes.
void GameEngine::refuse(int code, const std::string& text)
{
    if (m_purpose == LOAD_USER_INFO)
        return endLookup(false, code != ISite::ROOM_NOTICE);
    m_stage = isIn() ? IN_ROOM : OUTSIDE;
    if (ISite* screen = m_lobby->GetSite())
        screen->OnRespRoom(code, text);
    else
        showNotice(text);
    if (IGame* game = m_lobby->GetGame())
        game->OnPlayerLeaveEx();
}

// The user's record and the game's number come in either order. Later lookups know the number.
void GameEngine::endFinishedLookup()
{
    if (m_purpose == LOAD_USER_INFO && m_hasOwnRecord && cache().get_gameID())
        endLookup(true);
}

// The login screen takes every failure for a busy server. Who has been told why only goes back. Who
// is only too poor for a seat comes in all the same: among the rooms he gets new points.
void GameEngine::endLookup(bool ok, bool isExplained)
{
    end();
    ILogin* screen = m_lobby->GetLogin();
    if (screen && isExplained)
        screen->OnRespLogin(ILogin::LOGIN_EXPLAINED, "");
    else if (screen)
        screen->OnRespPreLoad(ok || m_isPoor);
}

// The table's window reads the message with its header.
void GameEngine::OnPacketServerToClient(const char* body, int length)
{
    if (IGame* game = m_lobby->GetGame())
        game->Recv(Game::GameClient::CMDT_GAME_TOCLIENT, const_cast<char*>(body), length);
}

// The server has taken him from his table. Who waits for another one has given it up himself.
void GameEngine::OnPlayerLeaveEx()
{
    if (m_stage >= CALLED)
        refuse(ISite::ROOM_GIVEN_UP, "");
}

void GameEngine::onQueued()
{
    if (m_stage == QUEUING)
        m_stage = QUEUED;
}

// Only a refusal says why: after any other answer the server may still call him. A lookup gets its
// record all the same.
void GameEngine::on(const RespUserJoinQueue& answer)
{
    if (answer.result == RESULT_WITH_BOX && m_purpose != LOAD_USER_INFO)
        onPlace(answer, "暂时不能入座，请稍后再试。");
    else
        onQueued();
}

void GameEngine::on(const RespPlayerAct& answer)
{
    if (answer.result == 0)
        return onQueued();
    IRoom* screen = m_lobby->GetRoom();
    if (!isQueuing() || !screen)
        return;
    m_stage = IN_ROOM;
    screen->OnRespSitDown(SEAT_REFUSED, fromServerText(answer.box.message));
}

void GameEngine::tellTable(int tableId)
{
    const int index = cache().tableIndexForId(tableId);
    IRoom* screen = m_lobby->GetRoom();
    if (screen && index >= 0)
        screen->OnTableInfo(index);
}

void GameEngine::tellPlayer(int tableId, int seat)
{
    if (IRoom* screen = m_lobby->GetRoom())
        screen->OnPlayerInfo(tableId - 1, seat);
}

void GameEngine::on(const TableInfo& table)
{
    cache().cacheTableInfo(table);
    tellTable(table.table);
}

void GameEngine::on(const TableState& table)
{
    cache().updateTableState(table);
    tellTable(table.table);
}

void GameEngine::on(const PlayerStateInfo& player)
{
    cache().updatePlayerState(player);
    tellPlayer(player.table, player.seat);
}

void GameEngine::on(const PlayerNumInfo& player)
{
    cache().updatePlayerNumeric(player);
    PlayerInfo known;
    if (cache().playerInfoForBrand(player.areaId, player.numberId, known))
        tellPlayer(known.table, known.seat);
}

void GameEngine::on(const UserLeaveRoom& player)
{
    PlayerInfo known;
    const bool wasKnown = cache().playerInfoForBrand(player.areaId, player.numberId, known);
    cache().dumpInfoForBrandID(player.areaId, player.numberId);
    if (wasKnown && isUser(player.areaId, player.numberId))
        tellPlayer(known.table, known.seat);
}

void GameEngine::on(const PlayerInfo& player)
{
    cache().cachePlayer(player);
    tellPlayer(player.table, player.seat);
    if (!isUser(player.areaId, player.numberId) || !m_lobby->GetSite())
        return;
    m_lobby->GetSite()->OnUserInfo();
    cache().keepFigures();
    m_hasOwnRecord = true;
    endFinishedLookup();
}

// Whether the server has a place for him, in the room or in its queue. A notice may have told him
// already, or may still tell him more than an answer without a reason.
template <class Answer> void GameEngine::onPlace(const Answer& answer, const char* refusal)
{
    if (answer.result == 0)
        return onQueued();
    if (!isQueuing())
        return;
    const std::string reason = fromServerText(answer.box.message);
    if (m_purpose != ENTER_ROOM)
        return changeRoom(reason);
    refuse(ISite::ROOM_NOTICE, reason.empty() ? refusal : reason);
}

// Any seat will do there. False when this search has been at all servers of these rooms: the next
// one begins where this one did.
bool GameEngine::tryNextServer(int firstRoom)
{
    const int count = static_cast<int>(cache().rooms().size());
    for (int index = firstRoom; index < count; ++index) {
        const auto room = addressOf(index);
        if (room && m_triedServers.insert(room->server()).second) {
            m_room = *room;
            if (m_purpose == ENTER_ROOM)
                m_purpose = FIND_SEAT;
            connect();
            return true;
        }
    }
    m_room = m_wantedRoom;
    return false;
}

// This server has no place. When none has, the first one's reason is told: it may be the player's
// purse. The others' rooms may only be dearer than those he wanted.
void GameEngine::changeRoom(const std::string& reason)
{
    end();
    m_isPoor |= !reason.empty();
    if (m_refusal.empty())
        m_refusal = reason.empty() ? "所有房间都坐满了，请稍后再试。" : reason;
    if (SysFunc::LoadIntData(kSearchAgainKey) > 0) {
        // The first search after a login may end at the server it began with.
        m_triedServers.erase(m_room.server());
        SysFunc::RemoveData(kSearchAgainKey);
    }
    if (!tryNextServer(_roomIndex))
        refuse(ISite::ROOM_NOTICE, m_refusal);
}

// What the server says about the queue, once for each wish for a seat. Other notices are for other
// clients.
void GameEngine::on(const PopupMsgBox& notice)
{
    if (!m_awaitsNotice || notice.showAs != MsgBox::HINT || !*notice.message)
        return;
    m_awaitsNotice = false;
    onQueued();
    const std::string text = fromServerText(notice.message);
    if (!showHints(text))
        refuse(ISite::ROOM_NOTICE, text);
}

// "kind|message||kind|message". False when a piece has another form; those before it count.
bool GameEngine::showHints(const std::string& text)
{
    static constexpr std::pair<std::string_view, int> kSiteHints[] = {
        {"FULL", ISite::ROOM_HINT_FULL}, {"DOWN", ISite::ROOM_HINT_DOWN},
        {"BYCD", ISite::ROOM_HINT_BYCD}, {"TPUP", ISite::ROOM_HINT_TPUP},
        {"FCGR", ISite::ROOM_HINT_FCGR},
    };
    static constexpr std::string_view kBoxHints[] = {
        "HINT", "RESU", "PROG", "SUGG", "SYST", "FEXG", "ADVE",
    };

    std::vector<std::string> pieces;
    CBaseFunc::stovs(text, "||", pieces);
    for (const std::string& piece : pieces) {
        const size_t bar = piece.find('|');
        if (bar == std::string::npos)
            return false;
        const std::string_view kind = std::string_view(piece).substr(0, bar);
        const std::string message = piece.substr(bar + 1);
        for (const auto& [name, code] : kSiteHints) {
            if (kind == name)
                refuse(code, message);
        }
        if (std::ranges::count(kBoxHints, kind))
            showNotice(message);
    }
    return true;
}
