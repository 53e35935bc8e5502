/*
 * Buys goods in the store by touch while the server process is told to stay silent or fail, and
 * checks what the player sees and what is credited. A fault is switched on by its name through
 * peer.order() and off by the same name after "no ", so a test chooses exactly which step of a
 * purchase is held up. The outcome is read from the score on the screen, from the open boxes and
 * from the events that the peer tells.
 */
#include "ScreenTest.h"

#include "StorePanel.h"

#include <random>

namespace {

class PurchaseScreenTest : public ScreenTest
{
protected:
    // The last test takes the absence of this entry as the sign that all orders are settled, so
    // nothing may be left in it by an earlier test.
    PurchaseScreenTest() { SysFunc::RemoveData("KW_DATA_PAID_ORDERS"); }

    void openStore()
    {
        ASSERT_TRUE(touch("KW_BTN_STORE"));
        ASSERT_TRUE(shows("KW_TEXT_STORE_DESCRIPTION", "6000 开心豆"));
        player->wait(0.5);
    }
    // An index without a button is passed over in silence; the caller notices it only by what
    // fails to follow.
    void touchGoods(int index)
    {
        if (const GUI* goods = at<uiStorePanel>("KW_STORE_PANEL").GetButton(index))
            player->tap(*goods);
    }
    // The points come later.
    void buyAndLeave()
    {
        openStore();
        touchGoods(0);
        ASSERT_TRUE(comes("question", [] { return !DialogHost::openBoxes().empty(); }));
        // Silence begins only now that the question is open: the order has come by then, and just
        // what follows the payment is held back.
        peer.order("silence");
        EXPECT_EQ("确定用 ￥6.00 购买“6000”吗？", confirm());
        player->wait(0.5);
        press(engine::KeyBack);
        ASSERT_TRUE(hides("KW_STORE_PANEL"));
    }
};

TEST_F(PurchaseScreenTest, ThePointsReachWhoHasLeftTheStore)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_TEXT_SCORE", "10000"));
    buyAndLeave();
    peer.order("no silence");
    EXPECT_EQ("请查看分值变化!", confirm());
    EXPECT_TRUE(shows("KW_BTN_STORE"));
    // The 10000 seen before the purchase and the 6000 bought.
    EXPECT_TRUE(shows("KW_TEXT_SCORE", "16000"));
}

TEST_F(PurchaseScreenTest, TheMenuAndTheProfileOverItShowPointsThatComeLate)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    buyAndLeave();
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_ONLINE"));
    ASSERT_TRUE(touch("KW_PLAYER_SEX"));
    ASSERT_TRUE(shows("KW_USER_INFO_ID"));
    peer.order("no silence");
    // confirm() gives an empty string when no box opens, so here any message will do.
    EXPECT_NE("", confirm());
    EXPECT_TRUE(shows("KW_TEXT_SCORE", "16000"));
    press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_ONLINE"));
    EXPECT_TRUE(shows("KW_TEXT_SCORE", "16000"));
}

// There are only two.
TEST_F(PurchaseScreenTest, TheGoodsAreAwaitedInSightAndStayInTheMiddle)
{
    ASSERT_TRUE(touch("KW_BTN_ONLINE"));
    ASSERT_TRUE(shows("KW_BTN_STORE"));
    // Ordered before the store is opened, or the goods could arrive before the hint is seen.
    peer.order("silence");
    ASSERT_TRUE(touch("KW_BTN_STORE"));
    EXPECT_TRUE(shows("KW_TEXT_PAY_HINT", "正在获取道具..."));
    peer.order("no silence");
    ASSERT_TRUE(shows("KW_TEXT_STORE_DESCRIPTION", "6000 开心豆"));
    player->wait(player->pause);
    player->touch(engine::Input::TouchPhase::Began, 640, 400);
    player->touch(engine::Input::TouchPhase::Moved, 1000, 400);
    player->wait(1);
    RECT first, last;
    const auto& goods = at<uiStorePanel>("KW_STORE_PANEL");
    goods.GetButton(0)->GetWorldRectInScale(first);
    goods.GetButton(1)->GetWorldRectInScale(last);
    // The view is 1280 wide, so a pair in the middle has equal margins: with edges at 300 and 980
    // the sum is 1280. Both moved by 10 would give 1300.
    EXPECT_NEAR(1280, first.left + last.right, 2) << "a finger took them away";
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
    // Awaited first, since right after the silence an empty list of boxes would prove nothing.
    EXPECT_TRUE(serversTell("web store DelLog"));
    EXPECT_TRUE(DialogHost::openBoxes().empty());
}

// One who never waits, while one service or another fails.
TEST_F(PurchaseScreenTest, WhateverHappensEachPaidOrderIsCreditedOnce)
{
    constexpr const char* kFaults[] = {"silence", "status-500", "no-session"};
    // The fixed seed gives the same row of numbers in each run.
    std::mt19937 random(1);
    int paid = 0, credited = 0;
    const auto act = [&](bool buys) {
        // An open box is answered before anything else, and only a question about paying adds 1 to
        // paid; other messages are just confirmed.
        if (!DialogHost::openBoxes().empty())
            paid += confirm().starts_with("确定用");
        else if (player->find("KW_BTN_ONLINE"))
            player->tap("KW_BTN_ONLINE");
        else if (buys && player->find("KW_STORE_PANEL"))
            touchGoods(0);
        else if (!buys || !player->tap("KW_BTN_STORE"))
            press(engine::KeyBack);
        player->wait(random() % 4 * 0.5);
    };
    for (int step = 0; step < 150; ++step) {
        // Three orders in four lift a fault and one in four sets it.
        peer.order((random() % 4 ? "no " : "") + std::string(kFaults[random() % 3]));
        act(random() % 4);
    }
    for (const char* fault : kFaults)
        peer.order("no " + std::string(fault));
    std::string orders;
    // act(false) starts no new purchase, but a question that is still open gets paid and counted.
    EXPECT_TRUE(comes("end of all orders", [&] {
        act(false);
        return !SysFunc::LoadStringData("KW_DATA_PAID_ORDERS", orders);
    }));
    for (int order = 1; order < 100; ++order) {
        // The leading 1 keeps the zeros: for order 7, "10007" loses its first character and gives
        // ORD20240007.
        const std::string id = "ORD2024" + std::to_string(10000 + order).substr(1);
        const int times = peer.timesTold("web store credited " + id);
        EXPECT_LE(times, 1) << id;
        credited += times;
    }
    EXPECT_EQ(paid, credited);
    // Without this a run that bought nothing would pass, as 0 equals 0.
    EXPECT_GT(paid, 5);
}

} // namespace
