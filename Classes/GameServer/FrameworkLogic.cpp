/*
 * Stands between the host's calls and the clients of a table: users come and go, their messages
 * are read and sorted by id, and records go out in answer. The players themselves are kept by the
 * derived class and reached through GetFrameworkPlayer, AppendLogicPlayer and RemoveLogicPlayer,
 * while the code here moves their play state. That state and m_gameStarted together decide what
 * entering, leaving and pressing start mean. A player who enters, gets ready or leaves normally
 * before a game leads to TestStartGame, and ArrangePlayer sorts the seats out once a game is over.
 * onCreate has to run first, because it sets the table pointer that the rest works through.
 */
#include "FrameworkLogic.h"

#include "BaseFunc.h"
#include "NoticeBox.h"
#include "ServerText.h"
#include "TableClock.h"

#include <algorithm>
#include <cstdlib>

namespace {

constexpr uint16_t FIRST_GAME_ID = 257; // below are the framework's messages
// In bytes. A body of exactly 10240 is still read, a longer one is dropped without a log line.
constexpr int LONGEST_BODY = 10240;

// The state decides, not the seat, since an onlooker can carry the seat number of the player he
// watches. The user must not be null.
bool isLooker(const IUser* user)
{
    return user->getState() == USER_WATCHER;
}

} // namespace

int CFrameworkLogic::onCreate(ITable* table, const std::string& rule)
{
    srand48(tableTime() / 2);
    // Has to come before the GetLuaValue calls below: they read through m_table and would give
    // nothing but fallbacks without it.
    m_table = table;
    m_video.OnCreate(rule);

    // Negative values count as 0. Names are hidden when this is exactly 1, so 2 still shows the
    // real ones in shownName.
    m_falseName = std::max(GetLuaValue(rule, "FalseName", 0), 0);
    m_canChat = GetLuaValue(rule, "CanChat", 1);
    // A negative value falls back to 1, while 0 is kept as it is.
    if (m_canChat < 0)
        m_canChat = 1;

    m_adUrl = GetLuaValue(rule, "ADURL", "");
    m_adTop = GetLuaValue(rule, "ADTOP", "");
    m_adGame = GetLuaValue(rule, "ADGAME", "");
    m_adMode = GetLuaValue(rule, "ADMODE", "");
    m_btnToRoom = GetLuaValue(rule, "BtnToRoom", "");
    return 0;
}

int32_t CFrameworkLogic::GetLuaValue(const std::string& rule, const std::string& key,
                                     int32_t fallback) const
{
    // The std::string argument picks the text overload; a number here would call this same
    // function again without end.
    const std::string value = GetLuaValue(rule, key, std::string());
    return value.empty() ? fallback : CBaseFunc::ston(value);
}

// An empty value counts as a missing one, so a rule can't blank out a text whose fallback isn't
// empty. Without a table the fallback is returned as well.
std::string CFrameworkLogic::GetLuaValue(const std::string& rule, const std::string& key,
                                         const std::string& fallback) const
{
    const std::string value = m_table ? m_table->getLuaStrValue(rule, key) : std::string();
    return value.empty() ? fallback : value;
}

// --- What the clients are told

void CFrameworkLogic::SendHintInfo(RefPtr<IUser> to, const std::string& text, NoticeMethod method)
{
    SendTo(to, noticeBox(text, method));
}

// With hidden names all onlookers share one word and a player is named after his seat. The result
// is not in the servers' encoding, so it needs toServerText before it goes into a record.
std::string CFrameworkLogic::shownName(const RefPtr<IUser>& user) const
{
    if (m_falseName != 1)
        return fromServerText(user->getNickName());
    return isLooker(user) ? "旁观者" : hiddenName(user->getSeat());
}

// Sends nothing when the player is unknown or has no name yet. Callers pass an empty receiver when
// everybody is to be told.
void CFrameworkLogic::SendPlayerData(uint32_t brandID, uint32_t numberID, RefPtr<IUser> to)
{
    const CFrameworkPlayer* player = GetFrameworkPlayer(brandID, numberID);
    if (player && player->isNamed())
        SendTo(to, player->record());
}

void CFrameworkLogic::SendPlayerDataEx(uint32_t brandID, uint32_t numberID, RefPtr<IUser> to)
{
    const CFrameworkPlayer* player = GetFrameworkPlayer(brandID, numberID);
    if (player && player->isNamed())
        SendTo(to, player->recordEx());
}

void CFrameworkLogic::sendPlayer(uint32_t brandID, uint32_t numberID, RefPtr<IUser> to)
{
    SendPlayerData(brandID, numberID, to);
    SendPlayerDataEx(brandID, numberID, to);
}

// Looks the player up to see whether clients were ever told of him, so it must be called before
// RemoveLogicPlayer. Afterwards he isn't found and no farewell goes out.
void CFrameworkLogic::SendPlayerLeave(uint32_t brandID, uint32_t numberID,
                                      const std::string& reason, RefPtr<IUser> to)
{
    const CFrameworkPlayer* player = GetFrameworkPlayer(brandID, numberID);
    if (!player || !player->isNamed())
        return;
    msgPlayerLeave record{.brandID = brandID, .numberID = numberID};
    setText(record.reason, toServerText(reason));
    SendTo(to, record);
}

// The list of players doesn't hold onlookers, so the record is filled from the user himself each
// time.
void CFrameworkLogic::SendLookerData(RefPtr<IUser> looker, RefPtr<IUser> to)
{
    if (!looker)
        return;
    msgPlayerData record;
    GetPlayerMsg(record, looker);
    // GetPlayerMsg comes first and the name is replaced after it, or the real nickname would be
    // sent.
    if (m_falseName == 1)
        setText(record.nickName, toServerText(shownName(looker)));
    SendTo(to, record);
}

void CFrameworkLogic::SendLookerLeave(RefPtr<IUser> looker, RefPtr<IUser> to)
{
    if (looker)
        SendTo(to,
               msgPlayerLeave{.brandID = looker->getBrandID(), .numberID = looker->getNumberID()});
}

void CFrameworkLogic::SetPlayerTimer(RefPtr<IUser> user, uint32_t seconds)
{
    if (user)
        SendStreamPacket_AllPlaying(msgPlayerTimer{
            .brandID = user->getBrandID(), .numberID = user->getNumberID(), .seconds = seconds});
}

// --- Coming and going

bool CFrameworkLogic::onTestSeeerEnter(RefPtr<IUser> user, int16_t, std::string&)
{
    if (!user)
        return false;
    // Somebody who still plays here can't watch as well. A player who left early stays listed
    // until the game is over, but he may come back as an onlooker.
    const CFrameworkPlayer* player = GetFrameworkPlayer(user->getBrandID(), user->getNumberID());
    return !player || player->GetPlayState() == PLAYER_LEFT_EARLY;
}

int CFrameworkLogic::onUserEntered(RefPtr<IUser> user, bool isContinue)
{
    if (!user) {
        m_table->debugString("onUserEntered err,pUser is Null");
        return 0;
    }
    const uint32_t brandID = user->getBrandID();
    const uint32_t numberID = user->getNumberID();
    if (!isLooker(user)) {
        // Asked before AppendLogicPlayer, because afterwards the newcomer would be found in any
        // case. If he can't be appended, he is not introduced to anybody.
        const bool isKnown = GetFrameworkPlayer(brandID, numberID) != nullptr;
        if (!isKnown && !AppendLogicPlayer(brandID, numberID))
            return 0;
        // Who comes back to a running game goes on playing it.
        if (!isKnown || !m_gameStarted)
            GetFrameworkPlayer(brandID, numberID)->SetPlayState(PLAYER_SEATED);
    }

    introduceTable(user, isContinue);
    m_video.OnUserEntered(user);
    OnEnterGame(user, isLooker(user));
    sendAdvertisements(user);
    // Comes last, so that the newcomer has the table and its players before a game can start. An
    // onlooker changes nothing about who is ready.
    if (!m_gameStarted && !isLooker(user))
        TestStartGame();
    return 0;
}

// The newcomer learns who is here, and everybody learns of him.
void CFrameworkLogic::introduceTable(RefPtr<IUser> user, bool isContinue)
{
    const uint32_t brandID = user->getBrandID();
    const uint32_t numberID = user->getNumberID();

    msgTableData tableData;
    GetTableMsg(tableData, m_table);
    SendStreamPacket_OnePlayer(user, tableData);
    msgPlayerItem items;
    GetPlayerShowItems(items);
    SendStreamPacket_OnePlayer(user, items);

    if (isLooker(user))
        SendLookerData(user, {});
    else
        sendPlayer(brandID, numberID, {});

    // Gives null for an empty seat and for the newcomer's own. An onlooker is not compared: he may
    // have the ids of a player who left early, and that player is somebody else at the table.
    const auto otherAt = [&](int16_t seat) {
        const CFrameworkPlayer* player = GetFrameworkPlayer(seat);
        const bool isSelf = player && !isLooker(user) && player->ComparePlayer(brandID, numberID);
        return isSelf ? nullptr : player;
    };
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat) {
        const CFrameworkPlayer* player = otherAt(seat);
        if (player && player->GetPlayState() != PLAYER_LEFT_EARLY)
            sendPlayer(player->getBrandID(), player->getNumberID(), user);
    }
    for (const RefPtr<IUser>& looker : lookers())
        if (looker != user)
            SendLookerData(looker, user);

    // Goes out after the records above, so clients know the ids before they hear that the user has
    // entered.
    SendStreamPacket_All(
        msgPlayerEnter{.brandID = brandID, .numberID = numberID, .continued = isContinue});
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat)
        if (const CFrameworkPlayer* player = otherAt(seat))
            SendStreamPacket_OnePlayer(user, msgPlayerEnter{.brandID = player->getBrandID(),
                                                            .numberID = player->getNumberID()});
}

void CFrameworkLogic::sendAdvertisements(RefPtr<IUser> user)
{
    // The query is added when ADMODE is empty, and not for the game's own address at position 2.
    // For brand 3, room 20, game 5 and number 77 it reads
    // ?area=3&room=20&game=5&numberid=77&pos=1.
    const auto send = [&](uint8_t position, const std::string& url, bool withQuery) {
        if (url.empty())
            return;
        msgAdUrl record{.position = position};
        std::string address = url;
        if (withQuery)
            address +=
                GetFormatString("?area=%d&room=%d&game=%d&numberid=%d&pos=1", user->getBrandID(),
                                m_table->getRoomID(), m_table->getGameID(), user->getNumberID());
        setText(record.url, address);
        SendStreamPacket_OnePlayer(user, record);
    };
    send(0, m_adUrl, m_adMode.empty());
    send(1, m_adTop, m_adMode.empty());
    send(2, m_adGame, false);
    if (!m_btnToRoom.empty()) {
        msgBtnToRoom record;
        setText(record.text, m_btnToRoom);
        SendStreamPacket_OnePlayer(user, record);
    }
}

int CFrameworkLogic::onUpdateUserInfo(RefPtr<IUser> user, int)
{
    if (!user)
        return 0;
    if (isLooker(user)) {
        SendLookerData(user, {});
    } else {
        CFrameworkPlayer* player = GetFrameworkPlayer(user->getSeat());
        // Clients have already been told that a player who left early is gone; sending his record
        // again would bring him back.
        if (player && player->GetPlayState() != PLAYER_LEFT_EARLY) {
            player->UpdatePlayer(user, m_falseName);
            sendPlayer(user->getBrandID(), user->getNumberID(), {});
        }
    }
    m_table->debugString("玩家更新状态");
    return 0;
}

int CFrameworkLogic::onUserWillLeave(RefPtr<IUser> user, int, int)
{
    if (!user) {
        m_table->debugString("OnUserWillLeave err,pUser is Null");
        return 0;
    }
    m_table->debugString("OnUserWillLeave:%s|%d", user->getNickName(), user->getState());
    if (isLooker(user)) {
        SendLookerLeave(user, {});
        OnLookerExit(user);
    } else {
        playerLeaves(user);
    }
    return 0;
}

// There are three ways out. Who may exit early is announced as gone but stays listed until
// ArrangePlayer. Who breaks off a game, or isn't allowed to go before one, becomes escaped, and
// his farewell waits for ArrangePlayer too. Anybody else is removed at once.
void CFrameworkLogic::playerLeaves(RefPtr<IUser> user)
{
    const uint32_t brandID = user->getBrandID();
    const uint32_t numberID = user->getNumberID();
    CFrameworkPlayer* player = GetFrameworkPlayer(brandID, numberID);
    // A second call for somebody who has escaped or left early does nothing, so his exit is
    // handled once.
    if (!player || player->GetPlayState() == PLAYER_ESCAPED ||
        player->GetPlayState() == PLAYER_LEFT_EARLY)
        return;
    m_video.ClearUserVideoID(user);

    const bool isPlaying = m_gameStarted && player->GetPlayState() == PLAYER_PLAYING;
    if (isPlaying && CanExitEarly(brandID, numberID)) {
        player->SetPlayState(PLAYER_LEFT_EARLY);
        SendPlayerLeave(brandID, numberID, "战败离开", {});
        // CanPlayerLeave is asked only while no game runs. In a running game, a user who isn't
        // playing goes on to the normal exit.
        OnExitEarly(user);
    } else if (isPlaying || (!m_gameStarted && !CanPlayerLeave(brandID, numberID))) {
        player->SetPlayState(PLAYER_ESCAPED);
        OnExitForc(user);
    } else {
        player->SetPlayState(PLAYER_NONE); // no game starts with him any more
        // The farewell and OnExitNormal come while he is still listed. After RemoveLogicPlayer the
        // player pointer must not be used.
        SendPlayerLeave(brandID, numberID, "正常离开", {});
        OnExitNormal(user);
        RemoveLogicPlayer(brandID, numberID);
        // He may have been the one who hadn't pressed start. If three of four are ready and the
        // fourth leaves, the remaining three are looked at again.
        if (!m_gameStarted)
            TestStartGame();
    }
}

int CFrameworkLogic::onUserTuoGuanLeave(RefPtr<IUser> user)
{
    m_table->reqRemoveUser(user, 1, 0);
    return 0;
}

// The play state isn't touched, so the player keeps his place while the others wait. The division
// drops the rest: 150 seconds are announced as 2 minutes.
int CFrameworkLogic::onUserWireBreak(RefPtr<IUser> user, int seconds)
{
    if (!user)
        return 0;
    const std::string name = shownName(user);
    const std::string text = GetFormatString("%s断线,请等待%d分钟.", name.c_str(), seconds / 60);
    SendStreamPacket_NoSelf(user, noticeBox(text, NOTICE_CHAT));
    return 0;
}

// Goes by seats rather than through the list of players, so removing one on the way doesn't upset
// the loop.
void CFrameworkLogic::ArrangePlayer()
{
    m_gameStarted = false;
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat) {
        CFrameworkPlayer* player = GetFrameworkPlayer(seat);
        if (!player)
            continue;
        // Copied because the player may be gone after RemoveLogicPlayer.
        const uint32_t brandID = player->getBrandID();
        const uint32_t numberID = player->getNumberID();
        switch (player->GetPlayState()) {
        case PLAYER_SEATED:
        case PLAYER_READY:
        case PLAYER_PLAYING:
            // Being ready doesn't carry over: each of them has to press start again for the next
            // game.
            player->SetPlayState(PLAYER_SEATED);
            break;
        case PLAYER_ESCAPED:
            // Escaping was not announced when it happened, so it is done here. A player who left
            // early had his farewell then, and joins below for the removal and the freeing of his
            // seat.
            SendPlayerLeave(brandID, numberID, "逃跑", {});
            [[fallthrough]];
        case PLAYER_LEFT_EARLY:
            RemoveLogicPlayer(brandID, numberID);
            m_table->occupySeat(seat, false);
            break;
        default:
            if (const RefPtr<IUser> user = GetPlayerUser(seat))
                OnExitNormal(user);
        }
    }
}

void CFrameworkLogic::UpdatePlayer()
{
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat) {
        CFrameworkPlayer* player = GetFrameworkPlayer(seat);
        const RefPtr<IUser> user = GetPlayerUser(seat);
        // Without a user there is nothing to refresh from, and the player keeps his last record.
        if (!player || !user)
            continue;
        player->UpdatePlayer(user, m_falseName);
        sendPlayer(user->getBrandID(), user->getNumberID(), {});
    }
}

// --- What the clients and the host ask for

bool CFrameworkLogic::onSocketMessage(RefPtr<IUser> user, int16_t id, const char* data,
                                      uint16_t length)
{
    if (!user || length > LONGEST_BODY)
        return true;
    // Stays 0 when reading throws, so a damaged message ends in the same log line as a refused
    // one.
    int result = 0;
    // A damaged message is dropped, and the table goes on.
    try {
        // The cast keeps large ids from counting as negative: -32768 becomes 32768 and reaches the
        // game.
        result = OnProcessPacket(user, static_cast<uint16_t>(id), data, length);
    } catch (const biosexception&) {
    } catch (const agproexception&) {
    }
    if (!result)
        m_table->debugString("err_code:OnProcessPacket(userid=%d-%d,cmdid=%d,nLen=%d)\n",
                             user->getBrandID(), user->getNumberID(), id, length);
    return true;
}

// Ids from 257 belong to the game, whose own result is returned. Ids 1 to 255 are the framework's,
// and 0 and 256 are refused.
int CFrameworkLogic::OnProcessPacket(RefPtr<IUser> user, uint16_t id, const char* data, int length)
{
    if (id >= FIRST_GAME_ID)
        return OnGamePacket(user, id, data, length);
    if (id == 0 || id == FIRST_GAME_ID - 1) {
        m_table->debugString("Rev error:xyid=%d,nLen=%d", id, length);
        return 0;
    }
    // An id that OnFramePacket has no case for is ignored there and still counts as handled.
    OnFramePacket(user, id, data, length);
    return 1;
}

void CFrameworkLogic::OnFramePacket(RefPtr<IUser> user, uint16_t id, const char* data, int length)
{
    switch (id) {
    case msgPlayerStart::ID:
        // The result is not used, but a body that can't be read throws here, before the user is
        // made ready.
        readRecord<msgPlayerStart>(data, length); // it names nobody but its sender
        return OnPlayerReady(user);
    case msgMessageBox::ID:
        return OnMessageBox(user, readRecord<msgMessageBox>(data, length));
    case msgQueryAction::ID:
        return OnQueryAction(user, readRecord<msgQueryAction>(data, length));
    case msgReplyAction::ID:
        return OnReplyAction(user, readRecord<msgReplyAction>(data, length));
    case msgReplyActionSetup::ID:
        return OnReplyActionSetup(user, readRecord<msgReplyActionSetup>(data, length));
    case msgVideoID::ID:
        return m_video.OnMsgUserVideoID(user, readRecord<msgVideoID>(data, length));
    case msgTalkMsg::ID:
        return OnTalk(user, readRecord<msgTalkMsg>(data, length));
    }
}

// Reached from a client's message and from COMMAND_ROBOT_READY, always with a user.
void CFrameworkLogic::OnPlayerReady(RefPtr<IUser> user)
{
    if (isLooker(user)) {
        m_table->debugString("观战者 %s 发送开始按钮按下消息", user->getNickName());
        return;
    }
    if (user->getSeat() < 0 || user->getSeat() >= GetMaxPlayers()) {
        m_table->debugString("座位号不对(%s:%d)", user->getNickName(), user->getSeat());
        return;
    }
    if (m_gameStarted)
        return;
    const uint32_t brandID = user->getBrandID();
    const uint32_t numberID = user->getNumberID();
    CFrameworkPlayer* player = GetFrameworkPlayer(brandID, numberID);
    // Only a seated player can become ready, so pressing start twice is reported to the host and
    // the clients once.
    if (!player || player->GetPlayState() != PLAYER_SEATED) {
        m_table->debugString("玩家 %s 状态不对:%d", user->getNickName(),
                             player ? player->GetPlayState() : PLAYER_NONE);
        return;
    }
    m_table->reportPlayerStart(user);
    player->UpdatePlayer(user, m_falseName);
    // Set before the record is sent, so that clients get the new state, and before TestStartGame,
    // which has to find him ready.
    player->SetPlayState(PLAYER_READY);
    SendPlayerDataEx(brandID, numberID, {});
    SendStreamPacket_All(msgPlayerStart{.brandID = brandID, .numberID = numberID});
    OnPlayerStart(user);
    TestStartGame();
}

// Whoever a client names, it speaks for its own user only.
void CFrameworkLogic::OnTalk(RefPtr<IUser> user, msgTalkMsg talk)
{
    // The record came by value, so its ids can be overwritten here; kind, colour and phrase pass
    // on as the client sent them.
    talk.brandID = user->getBrandID();
    talk.numberID = user->getNumberID();
    SendStreamPacket_AllPlaying(talk);
}

// The host looks over what a client wants shown and hands it back as COMMAND_MESSAGE. Ids 0 and 0
// and the other methods are the table's own: nobody else speaks for it.
void CFrameworkLogic::OnMessageBox(RefPtr<IUser> user, const msgMessageBox& box)
{
    const bool isFromSystem = box.BrandID == 0 && box.NumberID == 0;
    // The methods are compared whole, not bit by bit: 4 and 32 pass, but 36, which has both bits,
    // is refused.
    if (isFromSystem || (box.Method != NOTICE_CHAT && box.Method != NOTICE_PHRASE))
        return;
    msgMessageBox signedBox = box;
    signedBox.BrandID = user->getBrandID();
    signedBox.NumberID = user->getNumberID();
    // No client gets anything yet. The box travels as text and is turned back into a record by
    // boxOfText when the host returns it.
    std::string text = textOfBox(signedBox);
    m_table->userFilterChatMsg(user, text.data(), 0);
}

int CFrameworkLogic::onReciveServerCommand(RefPtr<IUser> user, int command, const std::string& text)
{
    if (!m_table)
        return 0;
    switch (command) {
    case COMMAND_ROBOT_READY:
        // OnPlayerReady uses the user without a check of its own.
        if (user)
            OnPlayerReady(user);
        break;
    case COMMAND_END_GAME:
        // Ends the game with no results to report. The message follows afterwards, and is left out
        // when the command has none.
        EndGame(nullptr, 0);
        if (const std::string message = GetLuaValue(text, "message", ""); !message.empty())
            SendHintInfo(user, message, NOTICE_CHAT);
        break;
    case COMMAND_SHOW_START: {
        // Starts with no button, and each flag adds its bit: both give 3. A record with 0 is sent
        // too.
        msgShowBtn record;
        if (m_table->getLuaIntValue(text, "startbtn") != 0)
            record.buttons |= BUTTON_START;
        if (m_table->getLuaIntValue(text, "matchbtn") != 0)
            record.buttons |= BUTTON_CHANGE_TABLE;
        // No user means that the buttons are meant for the table and not for one client.
        if (user)
            SendStreamPacket_OnePlayer(user, record);
        else
            SendStreamPacket_AllPlaying(record);
        break;
    }
    case COMMAND_NOTICE:
        if (const std::string message = GetLuaValue(text, "message", ""); !message.empty())
            SendHintInfo(user, message, NOTICE_MOVING_LINE);
        break;
    case COMMAND_MESSAGE:
        SendStreamPacket_All(boxOfText(*this, text));
        break;
    }
    return 0;
}
