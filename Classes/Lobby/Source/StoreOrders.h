#pragma once

#include "IStoreInvoke.h"

// Orders of the platform's store: booked by the web services, paid through the phone's shop.
class StoreOrders : public IStoreOrders
{
public:
    void requestOrder(const char* product) override;
    void reportPurchaseStarted() override;
    std::string currentOrderId() override;
    void finishPurchase() override;
    void cancelPurchase() override;
};
