#include "LobbyCalls.h"

#include "GameDataCache.h"
#include "LobbyData.h"

// The purchase's reports and its end wait for the collector and the lobby's sessions.
namespace lobbycalls {

bool usesNewDeviceIdentifier()
{
    return LobbyData::sharedLobbyData()->IsNewUniqueIdentifier();
}

void reportPriceShown(const char*) {}

void reportPurchaseStarted() {}

std::string currentOrderId()
{
    const char* orderId = GameDataCache::sharedCache()->get_orderID();
    return orderId ? orderId : "";
}

void finishPurchase() {}

void cancelPurchase() {}

} // namespace lobbycalls
