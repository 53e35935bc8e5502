#include "StoreOrders.h"

#include "DataCollect.h"
#include "GameDataCache.h"
#include "HttpInvoke.h"
#include "ILobby.h"

void StoreOrders::requestOrder(const char* product)
{
    CDataCollect::sharedData()->pushTimePoint1("显买");
    HttpInvoke::ObtainProductSubmitLog(product);
}

void StoreOrders::reportPurchaseStarted()
{
    CDataCollect::sharedData()->pushTimePoint1("点买");
}

std::string StoreOrders::currentOrderId()
{
    const char* orderId = cache().get_orderID();
    return orderId ? orderId : "";
}

void StoreOrders::finishPurchase()
{
    ILobby::CreateLobby()->SessionLogin();
    ILobby::CreateLobby()->SetCurReceipt("");
}

void StoreOrders::cancelPurchase()
{
    HttpInvoke::ObtainProductDelLog(nullptr);
}
