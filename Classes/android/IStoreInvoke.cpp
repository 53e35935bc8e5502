#include "IStoreInvoke.h"

#include "ShellCall.h"
#include "ShellNatives.h"

#include <cstdlib>

namespace {

IStoreListener* _callStoreListern = nullptr;
IStoreOrders* storeOrders = nullptr;

void android_PayProduct(const std::string& productId, int quantity, const std::string& orderId)
{
    callShell("PayProduct", "(Ljava/lang/String;IILjava/lang/String;)V", productId.c_str(),
              quantity, 1, orderId.c_str());
}

// "1001.6" is six of product 1001. Without a "." the text is both: the services name the goods
// that are sold by amount so.
void buy(const std::string& product)
{
    if (storeOrders)
        storeOrders->reportPurchaseStarted();
    const std::size_t dot = product.find('.');
    const std::string quantity = dot == std::string::npos ? product : product.substr(dot + 1);
    android_PayProduct(product.substr(0, dot), std::atoi(quantity.c_str()),
                       storeOrders ? storeOrders->currentOrderId() : "");
    if (_callStoreListern)
        _callStoreListern->onReqAppleTransaction(IStoreListener::RUNNING);
}

} // namespace

void IStoreInvoke::AttachListener(IStoreListener* listener)
{
    _callStoreListern = listener;
}

void IStoreInvoke::AttachOrders(IStoreOrders* orders)
{
    storeOrders = orders;
}

void IStoreInvoke::RequestProductData(std::string*, unsigned int) {}

void IStoreInvoke::PayProduct(int step, const char* product)
{
    if (!product)
        return;
    if (step == ORDER && storeOrders)
        storeOrders->requestOrder(product);
    else if (step == BUY)
        buy(product);
}

void Java_com_cv_vodariro_SysFunc_onPayResult(JNIEnv*, jobject, jboolean success)
{
    if (success && storeOrders)
        storeOrders->keepPaidOrder();
    if (!_callStoreListern)
        return;
    // Report the purchase first. The new session may fail at once, and the store must show that
    // failure last.
    _callStoreListern->onReqAppleTransaction(success ? IStoreListener::BOUGHT
                                                     : IStoreListener::NOT_BOUGHT);
    if (!storeOrders)
        return;
    if (success)
        storeOrders->finishPurchase();
    else
        storeOrders->cancelPurchase();
}
