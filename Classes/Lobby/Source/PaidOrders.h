#pragma once

#include <cstdint>
#include <optional>
#include <string>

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

    // The last one that was booked, with the user who is logged in.
    static StoreOrder current();
    bool hasBuyerOf(const StoreOrder& other) const
    {
        return userId == other.userId && accountKind == other.accountKind;
    }
};

// Orders that are paid and on which the service hasn't given its verdict. They outlive the program.
namespace paidorders {

void add(const StoreOrder& order);
void remove(const std::string& orderId);
// The oldest one of the user who is logged in.
std::optional<StoreOrder> next();

} // namespace paidorders
