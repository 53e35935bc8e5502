#include "LobbyEngine.h"

#include "BaseFunc.h"
#include "GameDataCache.h"
#include "LobbyData.h"
#include "Log.h"
#include "LoginAccount.h"
#include "MsgBoxInvoke.h"
#include "ProtocolNames.h"
#include "StoreOrders.h"
#include "SysFunc.h"
#include "VerNumber.h"

#include <algorithm>
#include <cstring>
#include <utility>

using namespace AGProtocol;
using namespace AGProtocol::V10;
using namespace AGProtocol::V10::LobbyPH;

int LobbyEngine::_userType = -1;

namespace {

constexpr const char* kOldClient = "您的游戏版本太旧，请您升级以继续游戏。谢谢。";
constexpr size_t kLongestName = 50;
constexpr size_t kLongestDeviceText = 100; // twice as long in hexadecimal digits
constexpr int kMostListRequests = 3;
constexpr const char* kRoomListName = "mobilegamelist.zip";

// Guests have an area of their own, but their client's version and files are those of the
// configured area.
uint32_t clientArea()
{
    return cache().get_isAnony() ? loginaccount::configuredArea() : cache().get_brandID();
}

bool isEmpty(const char* text)
{
    return !text || !*text;
}

void showNoNetwork()
{
    MsgBoxInvoke::SysMessageBox("网络异常", "无法连接网络，请检查你的网络是否正常！");
}

void tellLogin(ILobby& lobby, int code, const char* text = "")
{
    if (ILogin* screen = lobby.GetLogin())
        screen->OnRespLogin(code, text);
}

void tellTempSession(ILobby& lobby, bool granted)
{
    StoreOrders::OnReqTempSession(granted);
    if (IStore* screen = lobby.GetStore())
        screen->OnReqTempSession(granted);
    if (IActivity* screen = lobby.GetActivity())
        screen->OnReqTempSession(granted);
    if (ISite* screen = lobby.GetSite())
        screen->OnReqTempSession(granted);
    if (ILogin* screen = lobby.GetLogin())
        screen->OnReqTempSession(granted);
}

} // namespace

LobbyEngine::LobbyEngine(const std::string& name, const std::string& password,
                         ILobby::USERTYPE kind)
{
    if (name.size() <= kLongestName)
        m_name = name;
    if (password.size() <= kLongestName)
        m_password = password;
    _userType = kind;
    loginaccount::select(kind);
}

void LobbyEngine::start(bool renewsSession)
{
    const char* update = cache().get_updatType();
    if (update && *update == '2') {
        ILobby& lobby = *m_lobby;
        if (renewsSession)
            tellTempSession(lobby, false);
        else
            MsgBoxInvoke::SysMessageBox("", kOldClient);
        tellLogin(lobby, ILogin::LOGIN_EXPLAINED);
        return;
    }
    if (isEmpty(cache().get_loginIP()) || isEmpty(cache().get_loginPort())) {
        // This brings the configured area back as well, which need not be the player's.
        const uint32_t areaId = cache().get_brandID();
        cache().readLastLoginData();
        cache().set_brandID(areaId);
    }
    m_renewsSession = renewsSession;
    m_isRefused = false;
    if (!m_socket)
        InitSocket();
    const std::string address = cache().get_loginIP();
    LinkSocket(CBaseFunc::ston(cache().get_loginPort()), address.c_str());
}

void LobbyEngine::end()
{
    CancleRequest();
    m_listEntry = {};
    m_listVersion = 0;
    m_roomList.begin(0);
}

void LobbyEngine::Logout()
{
    ReqLobbyPlayerLeave request;
    request.areaId = cache().get_brandID();
    request.numberId = cache().get_numericID();
    uint32_t length = sizeof request.roomSession;
    cache().getRoomSession(request.roomSession, length);
    Send(request);
}

void LobbyEngine::OnSocketConnect(void* socket, int result)
{
    SmartSocket::OnSocketConnect(socket, result);
    if (IMain* screen = m_lobby->GetMain())
        screen->OnRespConnect(result == 0 ? 0 : 1, "");
    if (result != 0)
        reportLost();
}

void LobbyEngine::OnSocketClose(void* socket, int result)
{
    SmartSocket::OnSocketClose(socket, result);
    reportLost();
}

void LobbyEngine::reportLost()
{
    if (m_isRefused)
        return;
    ILobby& lobby = *m_lobby;
    // A screen that waits for a new session shows the failure itself.
    if (std::exchange(m_renewsSession, false))
        return tellTempSession(lobby, false);
    showNoNetwork();
    tellLogin(lobby, ILogin::LOGIN_EXPLAINED);
}

void LobbyEngine::OnPacketDefault(int16_t id, const char* body, int length)
{
    if (const char* name = protocolName(id))
        OnPrintProtocol(name, id, body, length);
    switch (id) {
    case CMDT_RESPAUTOUPDATELIST:
        return checkVersion();
    case CMDT_RESPCHECKVERSION:
        return on(readRecord<RespCheckVersion>(body, length));
    case CMDT_PLAYERDATA:
        return on(readRecord<PlayerData>(body, length));
    case CMDT_RESPFILEVER:
        return on(readRecord<RespFileVer>(body, length));
    case CMDT_RESPFILE:
        return on(readRecord<RespFile>(body, length));
    case CMDT_RESPTEMPSESSIONID:
        return on(readRecord<RespTempSessionID>(body, length));
    }
}

void LobbyEngine::OnPrintErrorInfo(const char* text, ...)
{
    engine::log(text);
}

void LobbyEngine::OnPrintProtocol(const char* name, int16_t, const char*, int)
{
    engine::log(name);
}

// The base class closes the link when the server wants another kind of encryption.
void LobbyEngine::OnPacketEncryptVer(const char* body, int length)
{
    SmartSocket::OnPacketEncryptVer(body, length);
    if (GetLinkStep() == STEP_NOT_LINKED)
        reportLost();
}

void LobbyEngine::OnPacketRespKey(const char* body, int length)
{
    const auto answer = readRecord<Encrypt::RespKey>(body, length);
    m_cipher.setAesKey(answer.key, answer.length);
    if (m_renewsSession) {
        requestTempSession();
        return;
    }
    ReqAutoUpdateList request;
    request.areaId = cache().get_brandID();
    Send(request);
}

void LobbyEngine::checkVersion()
{
    ReqCheckVersion request;
    request.areaId = clientArea();
    request.areaTypeId = cache().get_areaTypeID();
    request.lobbyVersion = CVerNumber(configured<&LobbyData::GetLobbyVersion>());
    Send(request);
}

void LobbyEngine::on(const RespCheckVersion& answer)
{
    if (answer.result > 1)
        engine::logf("The login server refuses this version: code %u", answer.result);
    switch (answer.result) {
    case 0:
    case 1:
        sendPlayer();
        break;
    case 2:
        refuse(ILogin::LOGIN_OLD_CLIENT, kOldClient);
        break;
    case 3:
    case 100:
        refuse(ILogin::LOGIN_OLD_CLIENT, "请重新下载游戏，或联系客服人员。谢谢。");
        break;
    }
}

void LobbyEngine::sendPlayer()
{
    PlayerConnect request;
    request.kind = 2;
    request.areaId = cache().get_brandID();
    if (cache().get_isAnony()) {
        request.accountKind = loginaccount::isNameless() ? 5 : 3;
        // The names that the server gave to guests itself.
        if (m_name.find("yk") != std::string::npos)
            setText(request.userName, m_name);
    } else {
        request.accountKind = _userType == ILobby::USER_PASS ? 1 : 0;
        setText(request.userName, m_name);
        setText(request.password, m_password);
    }
    const std::string identity = deviceIdentity();
    cache().set_identify(identity.c_str());
    setText(request.identity, identity);
    request.osVersion = cache().getOSVersion();
    request.screenWidth = SysFunc::GetScreenWidth();
    request.screenHeight = SysFunc::GetScreenHeight();
    request.areaTypeId = cache().get_areaTypeID();
    Send(request);
}

// Call it before anything else is encrypted: the server expects the start of the cipher's stream.
std::string LobbyEngine::deviceIdentity()
{
    std::string device, address;
    SysFunc::GetUniqueIdentifier(device);
    SysFunc::MacAddress(address);
    device = (device + address).substr(0, kLongestDeviceText);
    auto* bytes = reinterpret_cast<uint8_t*>(device.data());
    m_cipher.rc4Encrypt(bytes, bytes, device.size());
    return CAgEncrypt::transformStr(bytes, device.size());
}

void LobbyEngine::on(const PlayerData& player)
{
    enum { ACCEPTED = 0, MUST_COMPLETE = 2 };
    if (player.result != ACCEPTED && player.result != MUST_COMPLETE) {
        refusePlayer(player.result);
        return;
    }
    GameDataCache& user = cache();
    user.set_areaTypeID(player.areaTypeId);
    user.set_numericID(player.numberId);
    user.set_ptID(player.platformId);
    user.set_ptNumID(player.platformNumber);
    user.setRoomSession(player.roomSession, sizeof player.roomSession);
    if (player.result == MUST_COMPLETE) {
        refuse(ILogin::LOGIN_INCOMPLETE, "请补填用户信息");
        return;
    }
    std::string nickname = player.nickname;
    GameDataCache::GetRealNickName(nickname);
    user.set_userID(player.userId);
    user.set_nickname(nickname.c_str());
    user.set_vipID(player.vipId);
    user.set_sex(player.sex);
    user.set_head(player.head);
    user.set_right(player.rights);
    user.set_elimited(player.limited);
    user.set_eprotected(player.isProtected);
    user.set_eUsedTime(player.usedTime);
    user.set_eUsedDays(player.usedDays);
    user.set_eLevel(player.level);

    ReqFileVer request;
    request.areaId = clientArea();
    request.areaTypeId = user.get_areaTypeID();
    Send(request);
}

// A player without a name, whom his area has refused, is logged in as a guest instead.
void LobbyEngine::refusePlayer(int result)
{
    engine::logf("The login server refuses the player: code %d", result);
    const bool mayBeGuest = result == 3 || result == 5 || result == 41 || result == 42;
    if (!mayBeGuest || !cache().get_isAnony() || !loginaccount::isNameless()) {
        refuse(ILogin::LOGIN_REFUSED, "请核对您的输入后重试。");
        return;
    }
    loginaccount::becomeGuest();
    m_cipher.setDefaultRc4Key();
    sendPlayer();
    _userType = ILobby::USER_GUEST;
}

// The server may hang up now, or fall silent: nobody waits for it.
void LobbyEngine::refuse(int code, const char* text)
{
    m_isRefused = true;
    tellLogin(*m_lobby, code, text);
}

void LobbyEngine::on(const RespFileVer& files)
{
    const FileEntry* const end = files.files + files.count;
    const FileEntry* const list = std::find_if(files.files, end, [](const FileEntry& file) {
        return std::strcmp(file.name, kRoomListName) == 0;
    });
    m_listEntry = list == end ? FileEntry() : *list;
    m_listVersion = files.version;
    m_listRequests = 0;
    requestRoomList();
}

void LobbyEngine::requestRoomList()
{
    ++m_listRequests;
    m_awaitsFirstChunk = true;
    m_roomList.begin(m_listEntry.size);
    ReqFile request;
    request.version = m_listVersion;
    request.areaId = clientArea();
    request.areaTypeId = cache().get_areaTypeID();
    request.fileId = m_listEntry.fileId;
    Send(request);
}

void LobbyEngine::on(const RespFile& chunk)
{
    if (std::strcmp(chunk.name, m_listEntry.name) != 0)
        return;
    if (m_awaitsFirstChunk && chunk.chunkIndex != 0)
        return; // a late piece of the file that was asked for before
    m_awaitsFirstChunk = false;

    const bool fits = m_roomList.append(chunk.data, chunk.length);
    if (fits && chunk.chunkIndex + 1 != chunk.chunkCount)
        return;
    std::string text;
    if (fits && m_roomList.isWhole() && m_roomList.unpack(text)) {
        cache().setRoomList(reinterpret_cast<const unsigned char*>(text.data()), text.size(),
                            "GBK");
        if (m_lobby->GetLogin())
            requestTempSession();
    } else if (m_listRequests < kMostListRequests) {
        requestRoomList();
    } else {
        engine::logf("%s is not the announced %u bytes, or can't be unpacked", m_listEntry.name,
                     m_listEntry.size);
        CancleRequest();
        reportLost();
    }
}

void LobbyEngine::requestTempSession()
{
    // On a TV box another program has logged the player in, so this is still missing.
    if (isEmpty(cache().get_identify()))
        cache().set_identify(deviceIdentity().c_str());
    ReqTempSessionID request;
    request.areaId = cache().get_brandID();
    setText(request.userId, cache().get_userID() ? cache().get_userID() : "");
    setText(request.identity, cache().get_identify());
    uint32_t length = sizeof request.roomSession;
    cache().getRoomSession(request.roomSession, length);
    request.anonymous = cache().get_isAnony();
    Send(request);
}

// Everything is done: the link is closed first, so that a screen may begin another one at once.
void LobbyEngine::on(const RespTempSessionID& answer)
{
    ILobby& lobby = *m_lobby;
    const bool granted = answer.result == 0;
    const bool wasRenewal = std::exchange(m_renewsSession, false);
    if (granted)
        cache().setTempSession(answer.tempSession, sizeof answer.tempSession);
    CancleRequest();
    tellTempSession(lobby, granted);
    if (!wasRenewal)
        tellLogin(lobby, ILogin::LOGIN_DONE);
}
