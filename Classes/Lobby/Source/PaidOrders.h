#pragma once

#include <json/forwards.h>

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class IStoreListener;

// An order as the service has booked it. Whoever claims its points has to name the same values.
struct StoreOrder
{
    std::string id;
    std::string product;
    std::string price;
    // The buyer. His number may change with the next login, that in the order doesn't.
    std::string userId;
    int accountKind = -1; // users of different kinds may have the same id
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    int refusals = 0; // of the service, when the points were claimed

    // The last one that was booked, with the user who is logged in.
    static StoreOrder current();
    bool hasBuyerOf(const StoreOrder& other) const
    {
        return userId == other.userId && accountKind == other.accountKind;
    }
};

// What players have paid and don't have yet. Every login of the buyer claims each order once, until
// it is credited or has been refused three times. The orders outlive the program.
namespace paidorders {

// What the shop hasn't answered yet. It may be a program of its own, for which the phone ends the
// game: then the next run hears the answer.
void keepAtShop(const std::vector<StoreOrder>& orders);
std::vector<StoreOrder> atShop();

void add(const StoreOrder& order);

void onLogin();
// The oldest one of the user who is logged in that this login hasn't claimed.
std::optional<StoreOrder> next();
// One at a time, each with a new temporary session.
std::optional<StoreOrder> claim();
bool isClaiming();
void takeVerdict(const Json::Value& reply, IStoreListener* listener);

} // namespace paidorders
