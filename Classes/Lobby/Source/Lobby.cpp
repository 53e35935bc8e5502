#include "Lobby.h"

#include "BaseFunc.h"
#include "DataCollect.h"
#include "GameDataCache.h"
#include "HttpInvoke.h"
#include "LobbyData.h"
#include "MutableHttpWrap.h"
#include "ServerText.h"
#include "SysFunc.h"

#include <algorithm>
#include <utility>

using AGProtocol::V10::Game::GameClient::ClientToServerMessage;

namespace {

// Other kinds of account are not counted.
void countLogin(ILobby::USERTYPE kind)
{
    static constexpr std::pair<ILobby::USERTYPE, const char*> events[] = {
        {ILobby::USER_PASS, "通行登陆"},
        {ILobby::USER_PLATFORM, "Plumhall登陆"},
        {ILobby::USER_MAKER, "Corvane登陆"},
        {ILobby::USER_GUEST, "游客登陆"},
    };
    for (const auto& [counted, event] : events) {
        if (counted == kind)
            CDataCollect::sharedData()->pushTimes(event);
    }
}

// The room in which the player sat last, by its place in the list. 0 when it isn't there any more.
int lastRoomIndex()
{
    std::string roomId;
    SysFunc::LoadStringData(
        GetFormatString("KW_DATA_ROOM_ID_%d_%d", cache().get_brandID(), cache().get_numericID()),
        roomId);
    const auto& rooms = cache().rooms();
    const auto room = std::ranges::find_if(rooms, [&roomId](const RoomInfoX& other) {
        const auto id = other.attributes.find("id");
        return id != other.attributes.end() && id->second == roomId;
    });
    return room == rooms.end() ? 0 : static_cast<int>(room - rooms.begin());
}

// From this one on. A room whose address the list doesn't tell keeps nobody from the others.
std::optional<GameEngine::RoomAddress> firstAddress(int index)
{
    auto room = GameEngine::addressOf(index);
    while (!room && ++index < static_cast<int>(cache().rooms().size()))
        room = GameEngine::addressOf(index);
    return room;
}

} // namespace

// Never destroyed: the shell may still report something while the program ends.
ILobby* ILobby::CreateLobby()
{
    static ILobby* const lobby = new CLobby;
    return lobby;
}

CLobby::CLobby()
{
    IStoreInvoke::AttachListener(this);
    IStoreInvoke::AttachOrders(&m_storeOrders);
    for (const int kind : {EREQ_PRODUCTSLIST, EREQ_PRODUCTSUBMITLOG, EREQ_PAYPRODUCT})
        MutableHttpWrap::instance(kind)->setListener(this);
    ITV::attachListener(this);
    LobbyData::LoadConfigXml();
}

// What it has asked about sign-ups isn't for the screen after it. Its page may have given points.
int CLobby::SetActivity(IActivity* screen)
{
    if (!screen) {
        MutableHttpWrap::Release(EREQ_MATCHINFO);
        m_hasNewPoints = true;
    }
    return put(m_activity, screen);
}

int CLobby::PreLogin(const std::string& address, const std::string& port)
{
    cache().set_loginIP(address.c_str());
    cache().set_loginPort(port.c_str());
    return 1;
}

// The former session ends before the next one writes its area into the cache. An order that is
// answered late isn't for the next user.
int CLobby::Login(const std::string& name, const std::string& password, USERTYPE kind)
{
    m_loginSession.reset();
    cache().set_productKey(nullptr);
    paidorders::onLogin();
    startLogin(std::make_unique<LobbyEngine>(name, password, kind), false);
    countLogin(kind);
    return 1;
}

int CLobby::Login()
{
    if (!m_loginSession)
        return 0;
    m_loginSession->end();
    m_loginSession->start(false);
    return 1;
}

int CLobby::SessionLogin()
{
    m_roomSession.reset();
    startLogin(std::make_unique<LobbyEngine>(), true);
    return 1;
}

void CLobby::startLogin(std::unique_ptr<LobbyEngine> session, bool renewsSession)
{
    m_loginSession = std::move(session);
    m_loginSession->setLobbyListener(this);
    m_loginSession->start(renewsSession);
}

int CLobby::CancelLogin()
{
    return std::exchange(m_loginSession, nullptr) != nullptr;
}

int CLobby::CancelEnterRoom()
{
    return std::exchange(m_roomSession, nullptr) != nullptr;
}

int CLobby::LeaveRoom()
{
    m_roomSession.reset();
    return 1;
}

int CLobby::startRoom(const std::optional<GameEngine::RoomAddress>& room,
                      GameEngine::Purpose purpose)
{
    if (!room || !room->isUsable())
        return 0;
    m_loginSession.reset();
    m_roomSession.reset();
    m_roomSession = std::make_unique<GameEngine>(*room, purpose);
    m_roomSession->setLobbyListener(this);
    m_roomSession->start();
    return 1;
}

// Should another room have to do later, those of the same area come first: they suit his purse.
int CLobby::EnterRoom(int index)
{
    const auto room = GameEngine::addressOf(index);
    if (room)
        GameEngine::SetSearchRoomIndex(cache().getRoomIndex(cache().rooms()[index].area, 0));
    return startRoom(room);
}

// A TV box hands over one room and no list.
int CLobby::QuickSitDown(int area)
{
    const int index = cache().getRoomIndex(area, 0);
    const auto room = firstAddress(index);
    if (!room)
        return startRoom(m_roomOfTV);
    GameEngine::SetSearchRoomIndex(index);
    return startRoom(room, GameEngine::FIND_SEAT);
}

bool CLobby::LoadUserInfo()
{
    m_hasNewPoints = false;
    auto room = GameEngine::addressOf(lastRoomIndex());
    if (!room)
        room = firstAddress(0);
    if (room)
        GameEngine::SetSearchRoomIndex(0);
    else if (m_login)
        m_login->OnRespPreLoad(false);
    return startRoom(room, GameEngine::LOAD_USER_INFO);
}

void CLobby::onRoomData(const TVRoomData& room)
{
    m_roomOfTV = {std::to_string(room.roomId), room.ip, std::to_string(room.port)};
    if (startRoom(m_roomOfTV) && m_site)
        m_site->ShowEnter(true);
}

void CLobby::onLoginData(int area, const char* userName, unsigned char* session)
{
    cache().set_brandID(area);
    cache().setRoomSession(session, 16);
    cache().set_userID(toServerText(userName).c_str());
}

// The hand that he looks for may have ended without him.
int CLobby::RelinkRoom()
{
    m_hasNewPoints = true;
    if (m_roomSession)
        m_roomSession->relink();
    return 1;
}

// A table tells its player's points, too.
int CLobby::SetGame(IGame* screen)
{
    m_game = screen;
    m_hasNewPoints &= !m_game;
    if (m_game && m_roomSession)
        m_roomSession->StartGame();
    return 1;
}

// Who has lost his seat before isn't told what that has cost him.
int CLobby::LeaveGame()
{
    if (!m_roomSession)
        return 0;
    m_hasNewPoints |= !m_roomSession->isAtTable();
    m_roomSession->LeaveGame();
    return 1;
}

int CLobby::SitDown(int table, int seat)
{
    if (!m_roomSession)
        return 0;
    m_roomSession->sitDown(table + 1, seat);
    return 1;
}

int CLobby::ChangeSeat()
{
    if (m_roomSession)
        m_roomSession->changeSeat();
    return 0;
}

int CLobby::SendPacket(int id, const char* data, int length)
{
    ClientToServerMessage message;
    if (!m_roomSession || !m_roomSession->isAtTable() || length < 0 ||
        length > static_cast<int>(sizeof message.data))
        return 0;
    message.type = id;
    message.length = length;
    std::copy_n(data, length, message.data);
    m_roomSession->SmartSocket::Send(message);
    return 1;
}

int CLobby::Send(char* packet, int length)
{
    if (m_roomSession && m_roomSession->isAtTable())
        m_roomSession->SendPacketWithEncrypt(packet, length);
    return 1;
}

// The store shows that it waits before the order can be refused.
int CLobby::PayProduct(int index)
{
    onReqAppleTransaction(ORDERING);
    IStoreInvoke::PayProduct(IStoreInvoke::ORDER, cache().getProduct(index).productId.c_str());
    return 1;
}

// There is one connection. A login and a table keep it, and the menu would take a new one for a
// login.
bool CLobby::isConnectionFree() const
{
    return m_site && !m_login && !m_game && !(m_roomSession && m_roomSession->isEntering());
}

// A new session would spoil what is done with the last one: the claim or the sign-in that is under
// way. Both lead back here, and every session that somebody else waits for begins a claim.
int CLobby::ClaimPurchases()
{
    if (!isConnectionFree())
        return 0;
    if (paidorders::isClaiming() || MutableHttpWrap::isSigningIn() ||
        (m_loginSession && m_loginSession->isRenewing()))
        return 1;
    if (paidorders::next())
        return SessionLogin();
    if (m_hasNewPoints)
        LoadUserInfo();
    return 1;
}

void CLobby::onReqProducts(int count)
{
    if (m_store)
        m_store->OnRespProducts(count);
}

void CLobby::onReqAppleTransaction(int state)
{
    if (m_store)
        m_store->OnReqTransaction(state);
}

// The service need not say how much it was, so the user's record is fetched, too.
void CLobby::onReqServerTransaction(bool success, int value, int type)
{
    m_hasNewPoints |= success;
    if (m_store)
        m_store->OnReqServerTransaction(success, value, type);
    else if (!m_site && m_main)
        m_main->OnReqServerTransaction(success, value, type);
}
