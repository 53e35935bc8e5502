#include "LobbyCalls.h"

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
