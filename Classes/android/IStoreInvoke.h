#pragma once

#include <string>

class IStoreListener
{
public:
    enum TransactionState { RUNNING, BOUGHT, NOT_BOUGHT, RESUMED, ORDERING, NO_ORDER };

    virtual ~IStoreListener() = default;
    virtual void onReqProducts(int result) = 0;
    virtual void onReqAppleTransaction(int state) = 0;
    // How much of which type of goods the player has got.
    virtual void onReqServerTransaction(bool success, int value, int type) = 0;
};

// The class that gets orders from the store and keeps them until they are paid.
class IStoreOrders
{
public:
    virtual ~IStoreOrders() = default;
    // The answer is the order's id; then the player can pay.
    virtual void requestOrder(const char* product) = 0;
    virtual void reportPurchaseStarted() = 0;
    virtual std::string currentOrderId() = 0;
    // The player has paid. Called before anything else happens.
    virtual void keepPaidOrder() = 0;
    // Has the server credit what was paid.
    virtual void finishPurchase() = 0;
    virtual void cancelPurchase() = 0;
};

// Purchases through the platform's shop.
class IStoreInvoke
{
public:
    enum Step { ORDER = 1, BUY = 2 };

    static void AttachListener(IStoreListener* listener);
    static void AttachOrders(IStoreOrders* orders);
    static void RequestProductData(std::string* productIds, unsigned int count);
    // The text is the product id, "." and the quantity.
    static void PayProduct(int step, const char* product);
};
