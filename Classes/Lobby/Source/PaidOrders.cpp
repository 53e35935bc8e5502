#include "PaidOrders.h"

#include "GameDataCache.h"
#include "JsonRead.h"
#include "LobbyEngine.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <algorithm>
#include <vector>

namespace {

constexpr char kKey[] = "KW_DATA_PAID_ORDERS";

uint32_t readNumber(const Json::Value& data, const char* name)
{
    return data[name].isUInt() ? data[name].asUInt() : 0;
}

// Always from the store, where another game may have put an order meanwhile. What has no id can't
// be claimed.
std::vector<StoreOrder> load()
{
    std::vector<StoreOrder> orders;
    Json::Value stored;
    if (!readJson(web::stored(kKey), stored))
        return orders;
    for (const Json::Value& data : jsonList(stored, "orders")) {
        if (data.isObject() && !jsonText(data, "id").empty())
            orders.push_back({jsonText(data, "id"), jsonText(data, "product"),
                              jsonText(data, "price"), jsonText(data, "user"),
                              jsonInt(data, "kind"), readNumber(data, "area"),
                              readNumber(data, "number")});
    }
    return orders;
}

void save(const std::vector<StoreOrder>& orders)
{
    if (orders.empty())
        return SysFunc::RemoveData(kKey);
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
        stored["orders"].append(data);
    }
    SysFunc::SaveStringData(kKey, web::jsonLine(stored).c_str());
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

void paidorders::add(const StoreOrder& order)
{
    std::vector<StoreOrder> orders = load();
    orders.push_back(order);
    save(orders);
}

void paidorders::remove(const std::string& orderId)
{
    std::vector<StoreOrder> orders = load();
    if (std::erase_if(orders, [&](const StoreOrder& order) { return order.id == orderId; }))
        save(orders);
}

std::optional<StoreOrder> paidorders::next()
{
    const StoreOrder own = StoreOrder::current();
    for (const StoreOrder& order : load())
        if (order.hasBuyerOf(own))
            return order;
    return std::nullopt;
}
