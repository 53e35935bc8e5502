/*
 * Drives a list of melds on offer through touches and checks what it draws and reports. The
 * fixture puts the list at (100, 100) in a Host that is also its owner. offer() adds a chow, and
 * what the finger does on an item comes back as a command that Host writes into the log behind
 * heard(). After adding items the tests run a frame before they read sizes or places.
 */
#include "TileTest.h"

#include "CombMahListUI.h"

#include "MahTypes.h"

namespace {

class Host : public GUI
{
public:
    explicit Host(Log& log) : m_log(log) {}
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override
    {
        if (id != GCMD_COMB_CHOSEN)
            return 0;
        // Who chooses closes the list, before he looks at the meld.
        if (wparam == GCMD_MOUSE_LBUTTON)
            static_cast<CombMahListUI*>(sender)->ClearList();
        // lparam points at the record of the meld. For a choice it is read after ClearList, so the
        // list has to keep that record alive beyond the clearing.
        const auto* comb = reinterpret_cast<const TCOMB_C*>(lparam);
        const char* touch = wparam == GCMD_MOUSE_ENTER     ? "entered "
                            : wparam == GCMD_MOUSE_LEAVE   ? "left "
                            : wparam == GCMD_MOUSE_LBUTTON ? "chosen "
                                                           : "? ";
        m_log.push_back(touch + std::to_string(comb->mahs.front().mah) + " from " +
                        std::to_string(comb->local));
        return 0;
    }

private:
    Log& m_log;
};

} // namespace

class CombMahListTest : public TileTest
{
protected:
    void SetUp() override
    {
        TileTest::SetUp();
        auto* host = new Host(told);
        host->Create("host", 960, 640, nullptr, nullptr);
        root->AppendChild(host, 0, 0);
        list = addView<CombMahListUI>(0, 0, {1, 2});
        host->AppendChild(list, 100, 100);
        list->SetOwner(host);
    }
    // The chows of a 3 that the seat before has played.
    void offer(BYTE first)
    {
        list->AddListItem(
            {mahs({first, BYTE(first + 1), BYTE(first + 2)}), {}, one(19), 0, COMB_CHOW}, 0);
    }

    // Hands over the log and leaves it empty, so each check covers just what came since the last
    // call.
    Log heard() { return std::exchange(told, {}); }

    Log told;
    CombMahListUI* list = nullptr;
};

// Backs of 16 x 16 with the common margins.
TEST_F(CombMahListTest, StandsSideBySide)
{
    list->ClearList();
    frame();
    EXPECT_EQ(list->GetSize(), (tagSIZE{236, 126}));
    for (const BYTE first : {17, 18, 19})
        offer(first);
    list->SetStartXHor(200);
    frame();
    // Each item takes 26, a tile of 16 and 10 more: 200 + 3 * 26 + 10 is 288.
    EXPECT_EQ(list->GetSize(), (tagSIZE{288, 86}));
    for (size_t i = 0; i < 3; ++i)
        EXPECT_EQ(list->GetItemUI(i)->GetStartPos(), (tagPOINT{200 + 26 * LONG(i), 11}));
    list->SetStartXHor(10);
    list->ShowList(900, 500, nullptr);
    // 960 - 216 - 10 gives 734 instead of the 900 asked for. Further down, 640 - 86 - 10 gives 544
    // instead of 700.
    EXPECT_EQ(list->GetWorldPos(), (tagPOINT{960 - 216 - 10, 500})); // not beyond the parent
    list->ShowList(5, 700, root);
    EXPECT_EQ(list->GetWorldPos(), (tagPOINT{5, 640 - 86 - 10}));
    // The corner itself counts as inside, the pixel to its left does not, and a null list is never
    // hit.
    EXPECT_TRUE(CombMahListUI::CompareIntersect({5, 544}, list));
    EXPECT_FALSE(CombMahListUI::CompareIntersect({4, 544}, list));
    EXPECT_FALSE(CombMahListUI::CompareIntersect({5, 544}, nullptr));
    list->SetEnabled(FALSE);
    EXPECT_FALSE(list->IsRender() || list->IsCapture());
    list->SetEnabled(TRUE);
    const GUI* last = list->GetItemUI(2);
    // Clearing hides the items but does not delete them, which is why last can still be asked
    // below. It is not read again once ClearSleepCombMahUIs has run.
    list->ClearList();
    offer(17);
    frame();
    EXPECT_EQ(list->GetItemCount(), 1u);
    EXPECT_FALSE(last->IsVisible());
    list->ClearSleepCombMahUIs();
    offer(18);
    frame();
    EXPECT_TRUE(list->GetItemUI(1)->IsVisible());
}

TEST_F(CombMahListTest, GreysTheTakenTileAndTurnsNone)
{
    offer(18);
    frame();
    auto* view = static_cast<CombMahUI*>(list->GetItemUI(0)->GetNextChild(nullptr));
    EXPECT_TRUE(view->GetOneExist(19)->IsDisable());
    // The list was made with {1, 2}, and the taken 19 keeps that gather 2. CombMahTest shows the
    // same meld from seat 0 with the 19 turned to gather 16.
    EXPECT_EQ(view->GetOneExist(19)->GetGatherID(), 2);
    EXPECT_FALSE(view->GetOneExist(18)->IsDisable());
}

TEST_F(CombMahListTest, TellsWhatTheFingerDoes)
{
    offer(17);
    offer(18);
    frame();
    // List 100, start 10, one item of 26 and half a tile of 8 give 144, which is in the second
    // item, the chow that begins with 18.
    const float x = 100 + 10 + 26 + 8, y = 100 + 11 + 8;
    down(x, y);
    EXPECT_EQ(heard(), (Log{"entered 18 from 0"}));
    move(800, 500);
    EXPECT_EQ(heard(), (Log{"left 18 from 0"}));
    up(800, 500);
    down(x, y);
    up(x, y);
    // Letting go at (800, 500) has added nothing. A choice is told last, after the finger has left
    // the item.
    EXPECT_EQ(heard(), (Log{"entered 18 from 0", "left 18 from 0", "chosen 18 from 0"}));
    EXPECT_EQ(list->GetItemCount(), 0u);
}

// The list opens under the finger that asked for it.
TEST_F(CombMahListTest, ADoubleTapOpensItAndTakesNothing)
{
    list->SetEnabled(FALSE);
    const float x = 100 + 10 + 8, y = 100 + 11 + 8;
    Probe* chow = add(root, "吃", 100, 100, 40, 40);
    chow->on("button1", [&] {
        chow->SetRender(FALSE);
        offer(17);
        list->SetEnabled(TRUE);
    });
    const auto tap = [&] {
        down(x, y);
        frame(10);
        up(x, y);
        return heard();
    };
    // The finger was down before the list opened, so it never entered the item: it is heard to
    // leave, but not to choose.
    EXPECT_EQ(tap(), Log{"left 17 from 0"});
    frame(10);
    // The second tap follows too soon and is swallowed whole. After endDoubleTouch() the same tap
    // counts as a new one and chooses.
    EXPECT_EQ(tap(), Log());
    endDoubleTouch();
    EXPECT_EQ(tap(), (Log{"entered 17 from 0", "left 17 from 0", "chosen 17 from 0"}));
}
