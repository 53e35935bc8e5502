#include "MutableHttpWrap.h"

#include "BaseFunc.h"
#include "GameDataCache.h"
#include "IStoreInvoke.h"
#include "LobbyData.h"
#include "LobbyEngine.h"
#include "LoginAccount.h"
#include "MsgBoxInvoke.h"
#include "PaidOrders.h"
#include "ServerText.h"
#include "ServiceSettings.h"
#include "SysFunc.h"
#include "TextCodes.h"
#include "TickCount.h"
#include "WebValues.h"

namespace {

using web::signature;

const ServiceSettings& settings()
{
    return ServiceSettings::shared();
}

void post(HTTPREQTYPES kind, const std::string& body)
{
    MutableHttpWrap* request = MutableHttpWrap::instance(kind);
    request->set_ReqString(serviceAddress(kind).c_str());
    request->set_PostStr(body.c_str());
    request->requestHTTP();
}

void say(const char* title, const char* text)
{
    MsgBoxInvoke::SysMessageBox(title, text);
}

// The purchase can't go on: the store stops waiting.
void refusePurchase(HTTPREQTYPES kind, const char* text)
{
    say("商城支付错误", text);
    if (IStoreListener* listener = MutableHttpWrap::instance(kind)->getListener())
        listener->onReqServerTransaction(false, 0, 0);
}

const char* accountFlag()
{
    return cache().get_isAnony() ? "0" : "1";
}

uint32_t configuredGameId()
{
    return static_cast<uint32_t>(CBaseFunc::ston(configured<&LobbyData::GetGameID>()));
}

std::string encodedFromServer(const char* text)
{
    return EncodeURL(fromServerText(text));
}

} // namespace

MutableHttpWrap* MutableHttpWrap::instance(int kind)
{
    return find<MutableHttpWrap>(kind, WebService::POST);
}

void MutableHttpWrap::Release(int kind)
{
    release<MutableHttpWrap>(kind);
}

void MutableHttpWrap::set_PostStr(const char* body)
{
    if (body)
        m_body = body;
}

std::string MutableHttpWrap::currentUser()
{
    return std::to_string(LobbyEngine::getUserType()) + " " + web::orEmpty(cache().get_userID());
}

bool MutableHttpWrap::isAwaited() const
{
    return isWaiting() && m_user == currentUser();
}

void MutableHttpWrap::requestHTTP()
{
    m_user = currentUser();
    if (BNL::HTTPTransfer* transfer = newTransfer())
        transfer->Post(url().c_str(), m_body.c_str());
}

void MutableHttpWrap::ObtainProductsList()
{
    std::string store;
    SysFunc::GetBundleIdentifierKey(store);
    post(EREQ_PRODUCTSLIST, web::form({{"method", "NewProplist"},
                                       {"storekey", store},
                                       {"remark", signature({store, settings().storeSalt()})}}));
}

void MutableHttpWrap::ObtainProductsLog(const char* productKey, HTTPREQTYPES kind)
{
    const std::string key = web::orEmpty(productKey);
    if (cache().getProductByID(key).productId.empty())
        return refusePurchase(kind, "如果您在支付的时候中断,请联系客服补发分值!");
    const bool begins = kind == EREQ_PRODUCTSUBMITLOG;
    const std::string orderId = web::orEmpty(cache().get_orderID());
    if (!begins && orderId.empty())
        return;
    const uint32_t area = cache().get_brandID();
    const uint32_t number = cache().get_numericID();
    const std::string product = signature({key, settings().storeSalt(), "=|=|=", area});
    std::string data = fillUrl("%d|%d|%s", {area, number, accountFlag()});
    if (!begins)
        data += "|" + orderId;
    post(kind,
         web::form({{"method", begins ? "SubmitLog" : "DelLog"},
                    {"productkey", key},
                    {"remark", signature({product, begins ? std::to_string(number) : orderId})},
                    {"datastr", web::base64(data)}}));
}

void MutableHttpWrap::ObtainPayProduct()
{
    const std::optional<StoreOrder> order = paidorders::claim();
    if (!order)
        return;
    const std::string session = web::tempSession();
    Json::Value proof;
    proof["md5"] = signature({cache().get_userID(), "|", session});
    proof["receipt_data"] = web::orEmpty(cache().get_receipt());
    proof["session"] = session;

    const std::string sold =
        signature({order->product, settings().storeSalt(), "=|=|=", order->areaId,
                   "=|=|=", order->numberId, "=|=|=", order->price});
    const std::string data = fillUrl("%d|%d|%s|%s|%s|%s|%s",
                                     {order->areaId, order->numberId, accountFlag(), order->price,
                                      order->id, web::gameId(), web::appVersion()});
    post(EREQ_PAYPRODUCT, web::form({{"method", "NewCharge"},
                                     {"productkey", order->product},
                                     {"receipt", web::base64(web::jsonLine(proof))},
                                     {"remark", signature({sold, order->id})},
                                     {"datastr", web::base64(data)}}));
}

// Sends nothing: the counters go with the game information.
void MutableHttpWrap::ObtainBehaviorData()
{
    instance(EREQ_BEHAVIORDATA);
}

void MutableHttpWrap::ObtainLogDataCollect() {}

void MutableHttpWrap::ObtainRegisterCheck(const char* userId)
{
    Json::Value user;
    user["areaid"] = loginaccount::configuredArea(); // where the account will be
    user["userid"] = web::orEmpty(userId);
    const std::string info = web::jsonLine(user);
    post(EREQ_REGISTERCHECK, web::form({{"register_info", web::keepWhole(info)},
                                        {"md5key", signature({info, settings().nameCheckSalt()})},
                                        {"method", "CheckUserid"}}));
}

void MutableHttpWrap::ObtainRegisterData(const char* userId, const char* password, int sex)
{
    if (!userId || !password)
        return say("", "游戏数据获取中，注册失败，请稍候再尝试");
    // For the login after it. The shell encrypts what stands under the second key.
    SysFunc::SaveStringData("KW_DATA_TEMP_NAME", userId);
    SysFunc::SaveStringData("KW_DATA_TEMP_KEY", password);
    Json::Value user;
    user["areaid"] = loginaccount::configuredArea();
    user["nickname"] = userId;
    user["pwd"] = password;
    user["sex"] = sex;
    user["userid"] = userId;
    const std::string info = web::jsonLine(user);
    post(EREQ_REGISTERDATA,
         web::form({{"register_info", web::keepWhole(info)},
                    {"md5key", signature({info, settings().registrationSalt()})}}));
}

// Each request may bring a present, and a new one would silence the reply to the last.
void MutableHttpWrap::ObtainPresentRequest()
{
    if (instance(EREQ_DAILYPRESENT)->isAwaited())
        return;
    if (!cache().get_gameID())
        return say("", "游戏正在连接中，获取开心豆失败，请稍候尝试");
    if (!cache().get_userID())
        return say("", "账户异常，获取开心豆失败，请稍候尝试");
    Json::Value user;
    user["areaid"] = cache().get_brandID();
    user["gameid"] = cache().get_gameID();
    user["userid"] = fromServerText(cache().get_userID());
    const std::string info = web::jsonLine(user);
    post(EREQ_DAILYPRESENT,
         web::form({{"request_info", web::keepWhole(info)},
                    {"md5key", signature({info, settings().dailyPresentSalt()})}}));
}

void MutableHttpWrap::ObtainMatchInfo(short type)
{
    constexpr int match = 1;
    const uint32_t area = cache().get_brandID();
    const uint32_t number = cache().get_numericID();
    post(EREQ_MATCHINFO,
         web::form(
             {{"type", type},
              {"matchid", match},
              {"areaid", area},
              {"numid", number},
              {"userid", encodedFromServer(cache().get_userID())},
              {"phone", web::stored("KW_DATA_CUR_PHONE")},
              {"sign", signature({signature({area, number}), match, settings().matchSalt()})}}));
}

int MutableHttpWrap::ObtainSignIn()
{
    if (!cache().get_userID() || !cache().get_nickname() || cache().get_brandID() == 0 ||
        cache().get_numericID() == 0) {
        say("", "账户异常，请稍候尝试");
        return 0;
    }
    const std::string session = EncodeURL(web::tempSession());
    post(EREQ_SIGNIN, web::form({{"session", session},
                                 {"numid", cache().get_numericID()},
                                 {"md5", session}, // the service wants it so
                                 {"userid", EncodeURL(cache().get_userID())},
                                 {"nickname", encodedFromServer(cache().get_nickname())},
                                 {"areaid", cache().get_brandID()},
                                 {"gameid", cache().get_gameID()}}));
    return 1;
}

bool MutableHttpWrap::isSigningIn()
{
    return instance(EREQ_SIGNIN)->isAwaited();
}

void MutableHttpWrap::ObtainTaskReward()
{
    const std::string game = web::gameId();
    if (game.empty() || cache().get_numericID() == 0)
        return say("领取提示", "由于网络原因，本次领取任务奖励失败了，请稍候再试！");
    const std::string device = web::macAddress();
    post(EREQ_TASKREWARD, web::form({{"gameid", game},
                                     {"areaid", cache().get_brandID()},
                                     {"numid", cache().get_numericID()},
                                     {"session", EncodeURL(web::tempSession())},
                                     {"userid", EncodeURL(web::orEmpty(cache().get_userID()))},
                                     {"nickname", EncodeURL(web::orEmpty(cache().get_nickname()))},
                                     {"imei", device},
                                     {"md5", signature({device, settings().taskRewardSalt()})}}));
}

void MutableHttpWrap::ObtainFillUpInfo(short type)
{
    constexpr short kSignsUp = 0;
    instance(EREQ_FILLUPINFO)->m_signsUp = type == kSignsUp;
    const std::string match = configured<&LobbyData::GetMatchID>();
    const std::string game = configured<&LobbyData::GetMatchGameID>();
    const uint32_t area = cache().get_brandID();
    const uint32_t number = cache().get_numericID();
    const std::string player = signature({area, number, game});
    post(EREQ_FILLUPINFO, web::form({{"type", type},
                                     {"matchid", match},
                                     {"areaid", area},
                                     {"numid", number},
                                     {"userid", encodedFromServer(cache().get_userID())},
                                     {"phone", web::stored("KW_DATA_CUR_PHONE")},
                                     {"sign", signature({player, match, settings().matchSalt()})},
                                     {"gameid", game},
                                     {"username", encodedFromServer(cache().get_nickname())}}));
}

void MutableHttpWrap::ObtainQuickRegister(bool withSavedName)
{
    // Many phones report one of these two addresses, so they don't identify a phone.
    std::string device = web::macAddress();
    if (device == "020000000000" || device == "c82a14567c68")
        device.clear();
    Json::Value phone;
    phone["gameid"] = configuredGameId();
    phone["imei"] = device;
    phone["openudid"] = web::deviceId();
    const std::string name = web::stored("KW_DATA_QUICK_REG_NAME");
    if (withSavedName && !name.empty())
        phone["pt_userid"] = name;
    post(EREQ_QUICKREGISTER, quickRegBody(phone));
}

void MutableHttpWrap::ObtainQuickRegisterSMG(const char* userId, const char* password,
                                             const char* mobile)
{
    if (!userId || !password || !mobile ||
        !instance(EREQ_QUICKREGISTERSMG)->m_messages.allow(GetTickCount()))
        return;
    Json::Value account;
    account["gameid"] = configuredGameId();
    account["mobile"] = mobile;
    account["password"] = password;
    account["userid"] = userId;
    post(EREQ_QUICKREGISTERSMG, quickRegBody(account));
}
