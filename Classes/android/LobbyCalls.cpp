/*
 * Hands purchase steps and the identifier question on to the lobby's shared objects, so that
 * callers deal in plain texts and flags.
 */
#include "LobbyCalls.h"

#include "DataCollect.h"
#include "GameDataCache.h"
#include "HttpInvoke.h"
#include "ILobby.h"
#include "LobbyData.h"
#include "SmartSocket.h"

namespace lobbycalls {

bool usesNewDeviceIdentifier()
{
    return LobbyData::sharedLobbyData()->IsNewUniqueIdentifier();
}

void requestOrder(const char* product)
{
    CDataCollect::sharedData()->pushTimePoint1("显买");
    HttpInvoke::ObtainProductSubmitLog(product);
}

void reportPurchaseStarted()
{
    CDataCollect::sharedData()->pushTimePoint1("点买");
}

std::string currentOrderId()
{
    const char* orderId = cache().get_orderID();
    return orderId ? orderId : "";
}

void finishPurchase()
{
    // Without a lobby neither step happens: the session isn't renewed and the receipt isn't
    // cleared.
    if (!g_ILobby)
        return;
    g_ILobby->SessionLogin();
    g_ILobby->SetCurReceipt("");
}

void cancelPurchase()
{
    HttpInvoke::ObtainProductDelLog(nullptr);
}

} // namespace lobbycalls
