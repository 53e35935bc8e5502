#include "NativeHttpWrap.h"

#include "BaseFunc.h"
#include "DataAcq.h"
#include "GameDataCache.h"
#include "ILobby.h"
#include "LobbyData.h"
#include "LoginAccount.h"
#include "ServerText.h"
#include "ServiceSettings.h"
#include "SysFunc.h"
#include "TextCodes.h"
#include "WebInvoke.h"
#include "WebValues.h"

namespace {

const ServiceSettings& settings()
{
    return ServiceSettings::shared();
}

void fetch(HTTPREQTYPES kind, const std::string& address)
{
    NativeHttpWrap* request = NativeHttpWrap::instance(kind);
    request->set_ReqString(address.c_str());
    request->requestHTTP();
}

void ask(HTTPREQTYPES kind, const std::vector<UrlValue>& values)
{
    fetch(kind, fillUrl(serviceAddress(kind), values));
}

// A line for the usage log. Most are signed over their values in the order of the address.
void askLog(HTTPREQTYPES kind, const char* name, std::vector<UrlValue> values,
            const std::string& signature)
{
    values.insert(values.begin(), name);
    values.push_back(signature);
    ask(kind, values);
}

void askLog(HTTPREQTYPES kind, const char* name, const std::vector<UrlValue>& values)
{
    std::string text;
    for (const UrlValue& value : values)
        text += value.text();
    askLog(kind, name, values, web::signature({text, settings().logSignKey()}));
}

// 0 is no network; the services count the others from 0.
int networkType()
{
    int type = 0, level = 0, levels = 0;
    SysFunc::GetCurNet(type, level, levels);
    return type;
}

int deviceClass()
{
    enum { PHONE = 1, TABLET = 2 };
    constexpr double smallestTablet = 6.0;
    std::string inches;
    SysFunc::GetScreenInch(inches);
    return web::number(inches) >= smallestTablet ? TABLET : PHONE;
}

// Who sends feedback: he needn't have logged in.
std::string authorName()
{
    const std::string nickname = fromServerText(cache().get_nickname());
    if (cache().get_numericID() != 0 || !nickname.empty())
        return fillUrl("%s(%d.%d)", {nickname, cache().get_brandID(), cache().get_numericID()});
    const std::string name = web::stored("KW_DATA_CUR_NAME");
    if (name.empty())
        return "DefaultPlayer(0.0)";
    return name + "(" + web::stored("KW_GUI_USER_INFO_PTID") + ")";
}

// What both match services want to know, in their order. Nothing without a chosen match.
void askMatchSign(HTTPREQTYPES kind, const std::string& pattern, const std::string& text)
{
    ISite* site = ILobby::CreateLobby()->GetSite();
    const int match = site && !pattern.empty() ? site->GetMatchId() : -1;
    if (match == -1)
        return;
    fetch(kind,
          fillUrl(pattern, {cache().get_numericID(), EncodeURL(web::orEmpty(cache().get_userID())),
                            EncodeURL(web::tempSession()), cache().get_brandID(), text,
                            cache().getOSVersion(), match}));
}

// The room list names the places for values in its addresses. fillUrl knows them as "%s".
std::string withPlaces(std::string pattern, std::initializer_list<const char*> names)
{
    for (const char* name : names)
        CBaseFunc::replace(pattern, name, "%s");
    return pattern;
}

} // namespace

NativeHttpWrap* NativeHttpWrap::instance(int kind)
{
    return find<NativeHttpWrap>(kind, WebService::GET);
}

void NativeHttpWrap::Release(int kind)
{
    release<NativeHttpWrap>(kind);
}

void NativeHttpWrap::requestHTTP()
{
    if (BNL::HTTPTransfer* transfer = newTransfer())
        transfer->Get(url().c_str());
}

void NativeHttpWrap::OnMessageBoxNotify(int boxId, int buttonIndex)
{
    if (boxId == kUpdateBox && buttonIndex == 0)
        WebInvoke::openURL(web::orEmpty(cache().get_downURL()).c_str());
}

void NativeHttpWrap::ObtainGameInfo()
{
    // Phones of this distributor are identified by their network address.
    constexpr char addressChannel[] = "70005";
    const std::string channel = SysFunc::GetChannel();
    if (serviceAddress(EREQ_GAMEINFO).empty())
        return;
    std::string counters;
    DataAcq& usage = *DataAcq::sharedDataAcq();
    usage.set_isupping(usage.refresh_behaviorData(counters));
    ask(EREQ_GAMEINFO,
        {channel == addressChannel ? web::macAddress() : web::deviceId(), web::deviceName(),
         web::systemVersion(), channel, web::appVersion(), web::gameType(), counters});
}

void NativeHttpWrap::ObtainRoomInfo()
{
    ask(EREQ_ROOMINFO, {cache().get_treeID(), cache().get_nodeID()});
}

void NativeHttpWrap::ObtainFillUp(const char* name, int sex)
{
    const std::string plainName = web::orEmpty(name);
    const std::string account = web::orEmpty(cache().get_ptID());
    const std::string accountNumber = web::orEmpty(cache().get_ptNumID());
    if (loginaccount::configuredArea() == 1) {
        const std::string signature = web::signature(
            {accountNumber, EncodeURL(account), EncodeURL(plainName), settings().fillUpSalt()});
        ask(EREQ_FILLUP,
            {accountNumber, EncodeURL(account), web::keepWhole(plainName), signature, sex});
        return;
    }
    unsigned char id[16];
    uint32_t length = 0;
    cache().getRoomSession(id, length);
    const std::string session = CAgSessionID(id).StrID();
    ask(EREQ_FILLUP, {cache().get_brandID(), EncodeURL(account), accountNumber,
                      session.substr(1, session.size() - 2), EncodeURL(plainName), sex});
}

void NativeHttpWrap::ObtainAnnouncement()
{
    ask(EREQ_ANNOUNCEMENT, {web::gameType()});
}

void NativeHttpWrap::ObtainLogOpenApp()
{
    const int network = networkType();
    const std::string game = web::lastGameId();
    if (network == 0 || game.empty())
        return;
    uint32_t client = 0;
    LobbyData::sharedLobbyData()->GetClientVersion(client);
    askLog(EREQ_LOGOPENAPP, "L.I.1",
           {game, web::deviceId(), web::macAddress(), SysFunc::GetChannel(), web::deviceName(),
            deviceClass(), client, web::systemVersion(), web::kSystemName, network - 1});
}

void NativeHttpWrap::ObtainLogLogin()
{
    const std::string game = web::gameId();
    if (game.empty() || cache().get_numericID() == 0)
        return;
    askLog(EREQ_LOGLOGIN, "L.U.1",
           {game, cache().get_brandID(), cache().get_numericID(), web::deviceId()});
}

void NativeHttpWrap::ObtainLogAnnounce()
{
    const std::string game = web::lastGameId();
    if (game.empty())
        return;
    askLog(EREQ_LOGANNOUNCE, "C.N.1",
           {CBaseFunc::ston(game), cache().get_brandID(), web::deviceId(),
            CBaseFunc::ston(SysFunc::GetChannel())});
}

void NativeHttpWrap::ObtainLogAppVersion()
{
    const std::string game = web::lastGameId();
    if (game.empty())
        return;
    const int number = CBaseFunc::ston(game);
    const int channel = CBaseFunc::ston(SysFunc::GetChannel());
    const uint32_t area = cache().get_brandID();
    const std::string device = web::deviceId();
    const std::string version = web::appVersion();
    // Signed with the system before the version.
    askLog(EREQ_LOGAPPVERSION, "C.V.1", {number, area, device, channel, version, web::kSystemName},
           web::signature({number, area, device, channel, web::kSystemName, version,
                           settings().logSignKey()}));
}

int NativeHttpWrap::ObtainLogSuggestion(const std::string& text, int kind)
{
    if (text.empty())
        return 1;
    const int network = networkType();
    const std::string game = web::lastGameId();
    if (network == 0 || game.empty())
        return 0;
    const int number = CBaseFunc::ston(game);
    const uint32_t area = cache().get_brandID();
    const std::string author = authorName();
    const std::string device = web::deviceId();
    const std::string deviceName = web::deviceName();
    askLog(EREQ_LOGSUGGESTION, "FB.C.1",
           {number, area, web::keepWhole(author), device, kind, web::keepWhole(text),
            web::kSystemName, deviceName, network - 1},
           web::signature({number, area, author, device, kind, text, web::kSystemName, deviceName,
                           network - 1, settings().logSignKey()}));
    return 0;
}

void NativeHttpWrap::ObtainSendMsg(const char* url)
{
    fetch(EREQ_SENDMSG, web::orEmpty(url));
}

void NativeHttpWrap::ObtainSignCard(short room)
{
    const RoomCatalogue::SignUp signUp = cache().signUp(room);
    fetch(EREQ_SIGNCARD,
          fillUrl(signUp.needSignUrl, {cache().get_numericID(), cache().get_brandID(),
                                       CBaseFunc::ston(signUp.matchId)}));
}

void NativeHttpWrap::ObtainMatchSign(const std::string& text, short room)
{
    askMatchSign(EREQ_MATCHSIGN, cache().signUp(room).matchSignUrl, text);
}

void NativeHttpWrap::ObtainMatchSign2(const std::string& mobile)
{
    askMatchSign(
        EREQ_MATCHSIGN2,
        withPlaces(cache().secondSignUpUrl(), {"{NUMBERID}", "{ENCODEUID}", "{SESSIONID}",
                                               "{AREAID}", "{MOBILE}", "{OSVER}", "{MATCHID}"}),
        mobile);
}

void NativeHttpWrap::ObtainIsSignUp()
{
    fetch(EREQ_ISSIGNUP, fillUrl(withPlaces(cache().signUpCheckUrl(), {"{NUMBERID}", "{AREAID}"}),
                                 {cache().get_brandID(), cache().get_numericID()}));
}

void NativeHttpWrap::ObtainAshgroveIsSigned(short room)
{
    fetch(EREQ_ASHGROVEISSIGNED, cache().mustSignUrl(room));
}

void NativeHttpWrap::ObtainClientUrlEx(const std::string& url)
{
    fetch(EREQ_CLIENTURLEX, url);
}
