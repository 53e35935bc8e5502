#pragma once

#include "IStoreInvoke.h"
#include "PaidOrders.h"

#include <vector>

// Orders of the platform's store: booked by the web services, paid through the phone's shop.
class StoreOrders : public IStoreOrders
{
public:
    void requestOrder(const char* product) override;
    void reportPurchaseStarted() override;
    std::string currentOrderId() override;
    void keepPaidOrder() override;
    void finishPurchase() override;
    void cancelPurchase() override;

    // With every new temporary session the user gets what he has paid.
    static void OnReqTempSession(bool granted);

private:
    // Also those of the last run.
    std::vector<StoreOrder>& atShop();

    // The last one is answered first: its question lies over the others.
    std::vector<StoreOrder> m_atShop;
    std::optional<StoreOrder> m_paid; // by the shop's last answer
};
