#include "StoreOrders.h"

#include "DataCollect.h"
#include "GameDataCache.h"
#include "HttpInvoke.h"
#include "ILobby.h"
#include "MsgBoxInvoke.h"
#include "SysFunc.h"

void StoreOrders::requestOrder(const char* product)
{
    CDataCollect::sharedData()->pushTimePoint1("显买");
    HttpInvoke::ObtainProductSubmitLog(product);
}

void StoreOrders::reportPurchaseStarted()
{
    CDataCollect::sharedData()->pushTimePoint1("点买");
    m_atShop.push_back(StoreOrder::current());
    // A shell without a shop of its own asks the player with these words.
    const ProductInfoX product = cache().getProductByID(m_atShop.back().product);
    const std::string purchase = "用 " + product.priceText + " 购买“" + product.name + "”";
    SysFunc::SaveStringData("KW_DATA_PURCHASE", purchase.c_str());
}

std::string StoreOrders::currentOrderId()
{
    const char* orderId = cache().get_orderID();
    return orderId ? orderId : "";
}

void StoreOrders::keepPaidOrder()
{
    if (m_atShop.empty())
        return;
    paidorders::add(m_atShop.back());
    m_atShop.pop_back();
}

void StoreOrders::finishPurchase()
{
    ILobby& lobby = *ILobby::CreateLobby();
    lobby.SetCurReceipt("");
    const bool isForUser = paidorders::next().has_value();
    if (isForUser && lobby.ClaimPurchases())
        return;
    if (IStore* store = lobby.GetStore())
        store->OnReqServerTransaction(false, 0, 0);
    MsgBoxInvoke::SysMessageBox("支付成功", isForUser ? "您离开牌桌后，开心豆就会到账。"
                                                      : "用付款的账号再次登录时，开心豆就会到账。");
}

void StoreOrders::cancelPurchase()
{
    if (m_atShop.empty())
        return;
    cache().set_orderID(m_atShop.back().id.c_str());
    HttpInvoke::ObtainProductDelLog(m_atShop.back().product.c_str());
    m_atShop.pop_back();
}

void StoreOrders::OnReqTempSession(bool granted)
{
    if (granted)
        HttpInvoke::ObtainPayProduct();
    else if (paidorders::next())
        MsgBoxInvoke::SysMessageBox("支付成功", "暂时连接不上服务器，开心豆会在下次登录时到账。");
}
