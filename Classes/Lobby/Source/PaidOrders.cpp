#include "PaidOrders.h"

#include "DataCollect.h"
#include "GameDataCache.h"
#include "ILobby.h"
#include "IStoreInvoke.h"
#include "JsonRead.h"
#include "LobbyEngine.h"
#include "MsgBoxInvoke.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <algorithm>
#include <set>
#include <utility>
#include <vector>

namespace {

constexpr char kPaid[] = "KW_DATA_PAID_ORDERS";
constexpr char kAtShop[] = "KW_DATA_ORDERS_AT_SHOP";

std::optional<StoreOrder> claimed; // until the service answers
std::string claimSession;
std::set<std::string> claimedIds; // since the login

uint32_t readNumber(const Json::Value& data, const char* name)
{
    return data[name].isUInt() ? data[name].asUInt() : 0;
}

// Always from the store, where another game may have put an order meanwhile. What has no id can't
// be claimed.
std::vector<StoreOrder> load(const char* key = kPaid)
{
    std::vector<StoreOrder> orders;
    Json::Value stored;
    if (!readJson(web::stored(key), stored))
        return orders;
    for (const Json::Value& data : jsonList(stored, "orders")) {
        if (data.isObject() && !jsonText(data, "id").empty())
            orders.push_back({jsonText(data, "id"), jsonText(data, "product"),
                              jsonText(data, "price"), jsonText(data, "user"),
                              jsonInt(data, "kind"), readNumber(data, "area"),
                              readNumber(data, "number"), jsonInt(data, "refusals")});
    }
    return orders;
}

void save(const std::vector<StoreOrder>& orders, const char* key = kPaid)
{
    if (orders.empty())
        return SysFunc::RemoveData(key);
    Json::Value stored;
    for (const StoreOrder& order : orders) {
        Json::Value data;
        data["id"] = order.id;
        data["product"] = order.product;
        data["price"] = order.price;
        data["user"] = order.userId;
        data["kind"] = order.accountKind;
        data["area"] = order.areaId;
        data["number"] = order.numberId;
        data["refusals"] = order.refusals;
        stored["orders"].append(data);
    }
    SysFunc::SaveStringData(key, web::jsonLine(stored).c_str());
}

void say(const char* title, const std::string& text)
{
    MsgBoxInvoke::SysMessageBox(title, text.c_str());
}

void strikeOff(const std::string& orderId)
{
    std::vector<StoreOrder> orders = load();
    std::erase_if(orders, [&](const StoreOrder& order) { return order.id == orderId; });
    save(orders);
}

// Most reasons pass, so the order stays for a while.
void refuse(const std::string& orderId, const std::string& reason)
{
    constexpr int kMostRefusals = 3;
    std::vector<StoreOrder> orders = load();
    const auto order = std::ranges::find(orders, orderId, &StoreOrder::id);
    const bool isKept = order != orders.end() && ++order->refusals < kMostRefusals;
    if (isKept)
        save(orders);
    else
        strikeOff(orderId);
    say("支付成功",
        reason + "\n如果开心豆没有到账，" +
            (isKept ? "下次登录时会自动再试。" : "请联系客服补发。\n订单号：" + orderId));
}

enum Verdict { NONE, REFUSED, CREDITED };

Verdict verdictOf(const Json::Value& reply)
{
    const int error = jsonResult(reply, "error");
    if (error != jsonInt(reply, "error"))
        return NONE; // it isn't a number
    return error == 0 ? CREDITED : REFUSED;
}

void tellBuyer(const std::string& orderId, const Json::Value& reply, IStoreListener* listener)
{
    const Verdict verdict = verdictOf(reply);
    const Json::Value& data = jsonObject(reply, "data");
    const bool hasGoods = verdict == CREDITED && data.size() > 1;
    if (listener)
        listener->onReqServerTransaction(verdict == CREDITED,
                                         hasGoods ? jsonInt(data, "depValue") : 0,
                                         hasGoods ? jsonInt(data, "depDesType") : 0);
    if (verdict == CREDITED)
        say("购买成功", "请查看分值变化!");
    else if (verdict == REFUSED)
        refuse(orderId, web::refusal(jsonText(reply, "msg")));
    else
        say("支付成功", "服务器没有回应，开心豆会在下次登录时到账。");
}

} // namespace

StoreOrder StoreOrder::current()
{
    const std::string product = web::orEmpty(cache().get_productKey());
    return {.id = web::orEmpty(cache().get_orderID()),
            .product = product,
            .price = web::money(cache().getProductByID(product).price),
            .userId = fromServerText(cache().get_userID()),
            .accountKind = LobbyEngine::getUserType(),
            .areaId = cache().get_brandID(),
            .numberId = cache().get_numericID()};
}

void paidorders::keepAtShop(const std::vector<StoreOrder>& orders)
{
    save(orders, kAtShop);
}

std::vector<StoreOrder> paidorders::atShop()
{
    return load(kAtShop);
}

void paidorders::add(const StoreOrder& order)
{
    std::vector<StoreOrder> orders = load();
    orders.push_back(order);
    save(orders);
}

void paidorders::onLogin()
{
    claimedIds.clear();
}

std::optional<StoreOrder> paidorders::next()
{
    const StoreOrder own = StoreOrder::current();
    for (const StoreOrder& order : load())
        if (order.hasBuyerOf(own) && !claimedIds.contains(order.id))
            return order;
    return std::nullopt;
}

std::optional<StoreOrder> paidorders::claim()
{
    if (isClaiming())
        return std::nullopt;
    claimed = next();
    claimSession = web::tempSession();
    if (claimed)
        claimedIds.insert(claimed->id);
    return claimed;
}

bool paidorders::isClaiming()
{
    return claimed.has_value();
}

void paidorders::takeVerdict(const Json::Value& reply, IStoreListener* listener)
{
    if (!claimed)
        return;
    const StoreOrder order = *std::exchange(claimed, std::nullopt);
    const Verdict verdict = verdictOf(reply);
    if (verdict != NONE)
        CDataCollect::sharedData()->pushTimes(verdict == CREDITED ? "购买成功" : "购买失败");
    if (verdict == CREDITED) {
        CDataCollect::sharedData()->pushTimePoint1("买成");
        strikeOff(order.id);
    }
    // Who signs in or logs in meanwhile gets a newer session, and the claim has to be made again.
    // The screens may also show another user by now: the buyer hears of it at his next login.
    if (verdict != CREDITED && claimSession != web::tempSession())
        claimedIds.erase(order.id);
    else if (order.hasBuyerOf(StoreOrder::current()))
        tellBuyer(order.id, reply, listener);
    ILobby::CreateLobby()->ClaimPurchases(); // the next one
}
