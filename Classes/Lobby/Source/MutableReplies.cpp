#include "MutableHttpWrap.h"

#include "DataCollect.h"
#include "GameDataCache.h"
#include "ILobby.h"
#include "IStoreInvoke.h"
#include "JsonRead.h"
#include "Log.h"
#include "MsgBoxInvoke.h"
#include "PaidOrders.h"
#include "SysFunc.h"
#include "TextCodes.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include <algorithm>

namespace {

ILobby& lobby()
{
    return *ILobby::CreateLobby();
}

void say(const char* title, const std::string& text)
{
    MsgBoxInvoke::SysMessageBox(title, text.c_str());
}

// The picture is kept, and its address remembered, under the product's id. An id must not reach
// another file or setting by that: the login's begin with "LOGIN", the lobby's with "ReLogin".
bool canNamePicture(const std::string& id)
{
    if (id.starts_with("LOGIN") || id.starts_with("ReLogin"))
        return false;
    // EncodeURL changes every character but letters, digits, ".", "_" and "-".
    return !id.empty() && !id.starts_with('.') && !id.starts_with("KW_") && EncodeURL(id) == id;
}

void keepPicture(const std::string& productId, const std::string& address)
{
    if (!canNamePicture(productId) || web::stored(productId.c_str()) == address)
        return;
    SysFunc::SaveStringData(productId.c_str(), address.c_str());
    WebInvoke::downLoadURLToPng(address.c_str(), productId.c_str());
}

ProductInfoX readProduct(const Json::Value& data)
{
    ProductInfoX product;
    product.description = jsonText(data, "desc");
    product.name = jsonText(data, "name");
    product.productId = jsonText(data, "propid");
    product.price = web::number(jsonText(data, "parprice"));
    product.priceText = "￥" + web::money(product.price);
    return product;
}

// The purchase goes on in the shell, where the player pays. Who has left the store meanwhile isn't
// asked to.
void takeOrder(const Json::Value& reply)
{
    IStore* store = lobby().GetStore();
    const char* product = cache().get_productKey();
    if (!product)
        return; // another user has logged in
    const std::string orderId = jsonText(reply, "data");
    // Without an order nobody could prove the payment.
    if (jsonResult(reply, "error") != 0 || orderId.empty()) {
        if (store)
            store->OnReqTransaction(IStoreListener::NO_ORDER);
        return;
    }
    cache().set_orderID(orderId.c_str());
    if (store)
        IStoreInvoke::PayProduct(IStoreInvoke::BUY, product);
    else
        HttpInvoke::ObtainProductDelLog(product);
}

// Both sign-ups for matches answer with these numbers.
enum class MatchAnswer { OPEN, SIGNED, SIGNED_BEFORE, NOT_SIGNED, REFUSED };

// Who has only opened a screen hasn't asked: without a reason there is nothing to tell him.
MatchAnswer readMatchAnswer(const Json::Value& reply, bool isAsked)
{
    SysFunc::SaveStringData("KW_DX_USER_PHONE", jsonText(reply, "data").c_str());
    const int number = jsonInt(reply, "errno");
    if (number >= 1 && number <= 9)
        return MatchAnswer::SIGNED;
    switch (number) {
    case 0:
        return MatchAnswer::OPEN;
    case 11:
        return MatchAnswer::SIGNED_BEFORE;
    case 12:
        return MatchAnswer::NOT_SIGNED;
    default:
        if (const std::string reason = jsonText(reply, "msg"); isAsked || !reason.empty())
            say("", web::refusal(reason));
        return MatchAnswer::REFUSED;
    }
}

void takeMatchSignUp(const Json::Value& reply)
{
    const MatchAnswer answer = readMatchAnswer(reply, false);
    ISite* site = lobby().GetSite();
    if (answer == MatchAnswer::OPEN && site)
        site->ShowBaoMingPanel(1);
    else if (answer == MatchAnswer::SIGNED && site)
        lobby().EnterRoom(std::max(cache().get_signCardIndex(), 0));
}

// The site screen asks for the form while the stored number is -1.
void takeMatchContact(const Json::Value& reply, bool signsUp)
{
    constexpr char key[] = "KW_MATCH_FILLUP";
    switch (readMatchAnswer(reply, signsUp)) {
    case MatchAnswer::OPEN:
    case MatchAnswer::NOT_SIGNED:
        SysFunc::SaveIntData(key, -1);
        break;
    case MatchAnswer::SIGNED:
        SysFunc::SaveIntData(key, 1);
        say("报名补填提示", "恭喜您，提交信息成功!");
        break;
    case MatchAnswer::SIGNED_BEFORE:
        SysFunc::SaveIntData(key, 1);
        break;
    case MatchAnswer::REFUSED:
        break;
    }
}

void takeSignIn(const Json::Value& reply)
{
    const Json::Value& data = jsonObject(reply, "data");
    if (ISite* site = lobby().GetSite())
        site->OnRespSignIn(jsonResult(reply, "code"), jsonText(reply, "message"),
                           jsonFlag(data, "today_sign"), jsonInt(data, "times"),
                           jsonInt(data, "today_send"), jsonInt(data, "all_send"),
                           jsonInt(data, "rank_num"), jsonInt(data, "rank_award"));
    lobby().ClaimPurchases(); // had to wait for it
}

void takeQuickRegistration(const Json::Value& reply)
{
    constexpr int kNoAccount = -1;
    const Json::Value& data = jsonObject(reply, "data");
    const Json::Value& account = jsonObject(data, "account");
    const auto firstOf = [&data](const char* name, const char* other) {
        const int32_t amount = jsonInt(data, name);
        return amount != 0 ? amount : jsonInt(data, other);
    };
    const std::string userId = jsonText(account, "pt_userid");
    const int code = jsonResult(reply, "code");
    if (IMain* screen = lobby().GetMain())
        screen->OnRespQuickRegister(code == 0 && userId.empty() ? kNoAccount : code,
                                    jsonText(reply, "message"), userId, jsonText(account, "pt_pwd"),
                                    jsonText(account, "yk_numid") != "0",
                                    firstOf("send_sr", "send_jf"), firstOf("last_sr", "last_jf"));
}

} // namespace

void MutableHttpWrap::takeProducts(const Json::Value& reply)
{
    cache().clrProductIDs();
    if (jsonInt(reply, "error") != 0) {
        say("商城获取错误", web::refusal(jsonText(reply, "msg")));
        return tellStore(0);
    }
    constexpr Json::ArrayIndex kMostProducts = 200; // each leaves a picture on the player's disk
    Json::Value list = jsonList(reply, "data");
    if (list.size() > kMostProducts)
        list.resize(kMostProducts);
    for (const Json::Value& data : list) {
        cache().addProductID(jsonText(data, "propid"));
        keepPicture(jsonText(data, "propid"), jsonText(data, "pic"));
    }
    CDataCollect::sharedData()->pushTimePoint1("显道");
    if (list.empty())
        return tellStore(0);
    cache().clrStoreList();
    for (const Json::Value& data : list)
        cache().addStoreList(readProduct(data));
    tellStore(static_cast<int>(list.size()));
}

void MutableHttpWrap::tellStore(int products)
{
    if (m_listener)
        m_listener->onReqProducts(products);
}

void MutableHttpWrap::parseReadyData(int kind, const std::string& text)
{
    Json::Value reply;
    if (readJson(text, reply))
        take(kind, reply);
    else
        reportUnreadable(kind);
}

void MutableHttpWrap::reportNoReply(int kind)
{
    Json::Value refusal;
    switch (kind) {
    case EREQ_PRODUCTSLIST:
        return tellStore(0);
    case EREQ_SIGNIN:
        refusal["code"] = 1;
        refusal["message"] = "签到信息异常,请稍后再试";
        return take(kind, refusal);
    case EREQ_FILLUPINFO:
        if (m_signsUp)
            say("报名失败", kNoReply);
        return;
    case EREQ_MATCHINFO:
        return; // nobody waits for it
    }
    // The others take a reply without a result for a refusal.
    refusal["message"] = kNoReply;
    take(kind, refusal);
}

void MutableHttpWrap::take(int kind, const Json::Value& reply)
{
    const int code = jsonResult(reply, "code");
    const std::string message = jsonText(reply, "message");
    const bool isPresent =
        kind == EREQ_SIGNIN || kind == EREQ_DAILYPRESENT || kind == EREQ_TASKREWARD;
    if (isPresent && m_user != currentUser())
        return;
    switch (kind) {
    case EREQ_PRODUCTSLIST:
        return takeProducts(reply);
    case EREQ_PRODUCTSUBMITLOG:
        return takeOrder(reply);
    case EREQ_PAYPRODUCT:
        return paidorders::takeVerdict(reply, m_listener);
    case EREQ_REGISTERCHECK:
        if (IRegister* screen = lobby().GetRegister())
            screen->OnRespCheckName(code, message);
        break;
    case EREQ_REGISTERDATA:
        if (IRegister* screen = lobby().GetRegister())
            screen->OnRespRegister(code, message);
        break;
    case EREQ_DAILYPRESENT:
        if (ISite* site = lobby().GetSite())
            site->OnDailyPresent(code, jsonInt(jsonObject(reply, "data"), "data"), message);
        break;
    case EREQ_MATCHINFO:
        return takeMatchSignUp(reply);
    case EREQ_SIGNIN:
        return takeSignIn(reply);
    case EREQ_TASKREWARD:
        engine::logf("EREQ_TASKREWARD: code=%d", code);
        if (ISite* site = lobby().GetSite())
            site->OnTaskReward(code, jsonInt(jsonObject(reply, "data"), "send"), message);
        break;
    case EREQ_FILLUPINFO:
        return takeMatchContact(reply, m_signsUp);
    case EREQ_QUICKREGISTER:
        return takeQuickRegistration(reply);
    case EREQ_QUICKREGISTERSMG:
        if (IMain* screen = lobby().GetMain())
            screen->OnRespShoartMsg(code, message);
        break;
    }
}
