#include "LobbyCalls.h"

// There is no lobby and no collector of reports yet: their calls belong here when there are.
namespace lobbycalls {

bool usesNewDeviceIdentifier()
{
    return true;
}

void reportPriceShown(const char*) {}

void reportPurchaseStarted() {}

std::string currentOrderId()
{
    return {};
}

void finishPurchase() {}

void cancelPurchase() {}

} // namespace lobbycalls
