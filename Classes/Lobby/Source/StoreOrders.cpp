#include "StoreOrders.h"

#include "DataCollect.h"
#include "GameDataCache.h"
#include "HttpInvoke.h"
#include "ILobby.h"
#include "MsgBoxInvoke.h"
#include "SysFunc.h"

std::vector<StoreOrder>& StoreOrders::atShop()
{
    if (m_atShop.empty())
        m_atShop = paidorders::atShop();
    return m_atShop;
}

void StoreOrders::requestOrder(const char* product)
{
    CDataCollect::sharedData()->pushTimePoint1("显买");
    HttpInvoke::ObtainProductSubmitLog(product);
}

void StoreOrders::reportPurchaseStarted()
{
    CDataCollect::sharedData()->pushTimePoint1("点买");
    atShop().push_back(StoreOrder::current());
    paidorders::keepAtShop(m_atShop);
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
    m_paid.reset();
    if (atShop().empty())
        return; // the shop repeats itself
    m_paid = m_atShop.back();
    m_atShop.pop_back();
    paidorders::add(*m_paid);
    paidorders::keepAtShop(m_atShop);
}

void StoreOrders::finishPurchase()
{
    ILobby& lobby = *ILobby::CreateLobby();
    lobby.SetCurReceipt("");
    const bool isForUser = m_paid && m_paid->hasBuyerOf(StoreOrder::current());
    if (isForUser && lobby.ClaimPurchases())
        return;
    if (IStore* store = lobby.GetStore())
        store->OnReqServerTransaction(false, 0, 0);
    const bool isPlaying = lobby.GetGame() || lobby.GetSite(); // or on his way to a table
    if (m_paid)
        MsgBoxInvoke::SysMessageBox("支付成功", isForUser && isPlaying
                                                    ? "您离开牌桌后，开心豆就会到账。"
                                                    : "用付款的账号再次登录时，开心豆就会到账。");
}

void StoreOrders::cancelPurchase()
{
    if (atShop().empty())
        return;
    const StoreOrder& order = m_atShop.back();
    // The answer to the last run may come before the goods are known. Without them the service
    // can't be told, and the player would read of an error.
    if (!cache().getProductByID(order.product).productId.empty()) {
        cache().set_orderID(order.id.c_str());
        HttpInvoke::ObtainProductDelLog(order.product.c_str());
    }
    m_atShop.pop_back();
    paidorders::keepAtShop(m_atShop);
}

// A login without a session says so itself, and the room list tries once more.
void StoreOrders::OnReqTempSession(bool granted)
{
    if (granted)
        HttpInvoke::ObtainPayProduct();
    else if (!ILobby::CreateLobby()->GetLogin() && paidorders::next())
        MsgBoxInvoke::SysMessageBox("支付成功", "暂时连接不上服务器，开心豆会在下次登录时到账。");
}
