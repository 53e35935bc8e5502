#pragma once

#include <string>

class IStoreListener
{
public:
    virtual ~IStoreListener() = default;
    virtual void onReqProducts(int result) = 0;
    // 0 the purchase runs, 1 bought, 2 not bought.
    virtual void onReqAppleTransaction(int state) = 0;
    virtual void onReqServerTransaction(bool success, int value, int result) = 0;
};

// Purchases through the platform's shop.
class IStoreInvoke
{
public:
    static void AttachListener(IStoreListener* listener);
    static void RequestProductData(std::string* productIds, unsigned int count);
    // Kind 1 asks the store for an order, kind 2 buys. The text is the product id, "." and the
    // quantity.
    static void PayProduct(int kind, const char* product);
};
