#include "ScreenTest.h"

#include "StorePanel.h"

namespace {

class PurchaseScreenTest : public ScreenTest
{
protected:
    PurchaseScreenTest() { SysFunc::RemoveData("KW_DATA_PAID_ORDERS"); }

    void openStore()
    {
        ASSERT_TRUE(touch("KW_BTN_STORE"));
        ASSERT_TRUE(shows("KW_TEXT_STORE_DESCRIPTION", "6000 游戏豆"));
        player->wait(0.5);
    }
    void touchGoods(int index)
    {
        RECT place;
        at<uiStorePanel>("KW_STORE_PANEL").GetButton(index)->GetWorldRectInScale(place);
        player->tap((place.left + place.right) / 2, (place.top + place.bottom) / 2);
    }
};

TEST_F(PurchaseScreenTest, ThePointsReachWhoHasLeftTheStore)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "1000"));
    openStore();
    touchGoods(0);
    ASSERT_TRUE(comes("question", [] { return !DialogHost::openBoxes().empty(); }));
    peer.order("silence");
    EXPECT_EQ("确定用 ￥6.00 购买“6000”吗？", confirm());
    press(engine::KeyBack);
    peer.order("no silence");
    EXPECT_EQ("请查看分值变化!", confirm());
    EXPECT_TRUE(shows("KW_BTN_STORE"));
    EXPECT_TRUE(shows("KW_TEXT_SCORE", "7000"));
}

TEST_F(PurchaseScreenTest, TheMenuShowsPointsThatComeLate)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    openStore();
    touchGoods(0);
    ASSERT_TRUE(comes("question", [] { return !DialogHost::openBoxes().empty(); }));
    peer.order("silence");
    confirm();
    player->wait(0.5);
    press(engine::KeyBack);
    ASSERT_TRUE(hides("KW_STORE_PANEL"));
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_ONLINE"));
    peer.order("no silence");
    EXPECT_NE("", confirm());
    EXPECT_TRUE(shows("KW_TEXT_SCORE", "7000"));
}

// The order comes late: nobody is asked to pay then.
TEST_F(PurchaseScreenTest, WhoHasLeftTheStoreIsNotAskedToPay)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    openStore();
    peer.order("silence");
    touchGoods(1);
    player->wait(0.5);
    press(engine::KeyBack);
    peer.order("no silence");
    EXPECT_TRUE(serversTell("web store DelLog"));
    EXPECT_TRUE(DialogHost::openBoxes().empty());
}

} // namespace
