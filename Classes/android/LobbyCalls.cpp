#include "LobbyCalls.h"

#include "GameDataCache.h"
#include "ILobby.h"
#include "LobbyData.h"
#include "SmartSocket.h"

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

void finishPurchase()
{
    if (!g_ILobby)
        return;
    g_ILobby->SessionLogin();
    g_ILobby->SetCurReceipt("");
}

void cancelPurchase() {}

} // namespace lobbycalls
