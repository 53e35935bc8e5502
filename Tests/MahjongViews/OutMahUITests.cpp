/*
 * Checks how OutMahUI lays out the discards of a seat, in lines of five that grow in a direction
 * set by the seat. The helper discards builds a view and lets a frame pass, and places reads back
 * where each tile stands. One test computes the positions by hand, and another sends random
 * operations to a view and compares it with a fresh one holding the same tiles. The rest cover
 * hints, playing from a line, and empty or odd input.
 */
#include "OutMahUI.h"

#include "TileTest.h"

#include <map>
#include <random>

// Tiles of 20 x 28 in rows and of 28 x 24 in columns.
class OutMahTest : public TileTest
{
protected:
    OutMahUI* discards(int16_t local, int count = 0)
    {
        auto* view = addView<OutMahUI>(400, 300, {1, 0});
        view->SetLocal(local);
        view->SetLineLimit(5);
        view->SetMahs(mahs(count), 0);
        frame();
        return view;
    }
    // Where each tile stands on the screen, in the order of play.
    static std::vector<POINT> places(const OutMahUI* view)
    {
        // The tile code is the key, so this works only for tiles that all differ: two alike would
        // share one place. A tile without a picture makes at() throw and the test fail.
        std::map<BYTE, POINT> found;
        for (const HandMahUI* line : view->GetMahUIs())
            for (const MahUI* mah : line->GetMahUIs())
                found[mah->GetMah().mah] = mah->GetWorldPos();
        std::vector<POINT> places;
        for (const TMAH_C& mah : view->GetMahs())
            places.push_back(found.at(mah.mah));
        return places;
    }
};

// The first tile stays where it is, while the others come beside it and then behind it.
TEST_F(OutMahTest, GrowAwayFromTheirSeat)
{
    struct Side
    {
        POINT step; // to the next tile
        POINT line; // to the next line
        SIZE twoLines;
    };
    // Sizes are for six tiles, one of them in the second line. At seat 0 a column is 4 * 20 + 24 =
    // 104 high and two are 2 * 28 = 56 wide; at seat 1 a row is 5 * 20 = 100 wide and two are 28 +
    // 24 = 52 high.
    const Side sides[] = {
        {{0, 20}, {28, 0}, {56, 104}},
        {{20, 0}, {0, -24}, {100, 52}},
        {{0, -20}, {-28, 0}, {56, 104}},
        {{-20, 0}, {0, 24}, {100, 52}},
    };
    for (int16_t local = 0; local < 4; ++local) {
        const Side& side = sides[local];
        auto* view = discards(local, 1);
        // Taken once, with a single tile, and never again: each later count is measured from here,
        // so a first tile that moved would fail.
        const POINT first = places(view).front();
        for (int count = 1; count <= 12; ++count) {
            // Even counts add one tile and odd ones set them all, so both ways must lead to the
            // same places.
            if (count % 2 == 0)
                view->AddOneMah(mahs(count).back());
            else
                view->SetMahs(mahs(count), 0);
            frame();
            const std::vector<POINT> now = places(view);
            ASSERT_EQ(now.size(), static_cast<size_t>(count));
            for (int i = 0; i < count; ++i) {
                // At seat 1 tile 7 is third in the second line: 2 * 20 to the right and 24 up from
                // the first.
                const POINT place{first.x + i % 5 * side.step.x + i / 5 * side.line.x,
                                  first.y + i % 5 * side.step.y + i / 5 * side.line.y};
                EXPECT_EQ(now[static_cast<size_t>(i)], place)
                    << local << ": " << i << " of " << count;
            }
            EXPECT_EQ(view->GetLastMah()->GetMah(), mahs(count).back());
            if (count == 6) {
                EXPECT_EQ(view->GetSize(), side.twoLines) << local;
            }
        }
        view->RemoveSelf(TRUE);
    }
}

// However its tiles have come, it looks like a new view with the same ones.
TEST_F(OutMahTest, EndsLikeANewOne)
{
    // The seed is fixed, so a failing round comes again with the same number.
    std::mt19937 random(1104);
    const auto below = [&](size_t limit) { return static_cast<int>(random() % limit); };
    for (int round = 0; round < 100; ++round) {
        auto* view = discards(static_cast<int16_t>(below(4)), below(12));
        // Tracks the seat that the view ends with. It may differ from the one the view was made
        // for, until SetLocal is called below.
        auto local = static_cast<int16_t>(below(4));
        const std::function<void()> operations[] = {
            [&] { view->SetMahs(mahs(below(25)), static_cast<BYTE>(below(4))); },
            [&] { view->ReSetMahs(mahs(below(25))); },
            [&] { view->AddMahs(mahs(below(8))); },
            [&] { view->AddOneMah(mahs(9)[static_cast<size_t>(below(9))]); },
            [&] { view->DeleteAllMahjongs(); },
            [&] { view->ClearSleepHandMahUIs(); },
            [&] { view->SetLocal(local = static_cast<int16_t>(below(4))); },
            [&] { view->ShowExist(0x11, TRUE); },
            [&] { view->SetSubUICapture(below(2)); },
            [&] { frame(below(3)); },
        };
        // Runs between 1 and 12 operations, as the count goes down to 0 inclusive.
        for (int step = below(12); step >= 0; --step)
            operations[below(std::size(operations))]();
        // A new view has no hint, takes touches and stands at its own seat. These are set alike
        // here, so that only traces of the operations could make a difference.
        view->SetLocal(local);
        view->SetSubUICapture(TRUE);
        view->ShowExist(0x11, FALSE);
        frame();

        OutMahUI* fresh = discards(local);
        fresh->SetMahs(view->GetMahs(), 0);
        frame();
        ASSERT_EQ(picture(view), picture(fresh)) << "round " << round;
        view->RemoveSelf(TRUE);
        fresh->RemoveSelf(TRUE);
    }
}

TEST_F(OutMahTest, HintsFindTheirTiles)
{
    for (int16_t local = 0; local < 4; ++local) {
        auto* view = discards(local, 13);
        const BYTE twelfth = mahs(13)[11].mah;
        // Position and code must both fit: tile 12 exists but has another code, and -1 and 99 are
        // outside the list.
        EXPECT_EQ(view->GetAlready4(12, twelfth), nullptr);
        EXPECT_EQ(view->GetAlready4(-1, twelfth), nullptr);
        EXPECT_EQ(view->GetAlready4(99, twelfth), nullptr);
        MahUI* mah = view->GetAlready4(11, twelfth);
        ASSERT_TRUE(mah);
        // The same object is found by position and by code alone.
        EXPECT_EQ(mah, view->GetOneExist(twelfth));
        view->ShowAlready4(11, twelfth, TRUE);
        EXPECT_EQ(mah->GetNextChild(nullptr)->GetColor(), 0xffcacau);
        view->ShowExist(0x11, TRUE);
        EXPECT_EQ(view->GetOneExist(0x11)->GetNextChild(nullptr)->GetColor(), 0xb0ffb0u);
        EXPECT_EQ(view->GetOneExist(0x39), nullptr);
    }
}

// He who arranges tiles takes them from here, also from a line that has come since.
TEST_F(OutMahTest, EveryLineMayBePlayedFromOrNone)
{
    auto* view = discards(1, 3);
    for (const BOOL enable : {TRUE, FALSE}) {
        // Set while the view has one line. The 13 tiles need three, and the two new lines must
        // take over the setting.
        view->SetSubUIEnableOut(enable);
        view->SetMahs(mahs(13), 1);
        for (HandMahUI* line : view->GetMahUIs())
            EXPECT_EQ(line->OutMah(line->GetMahUI(0), 0), enable);
    }
}

TEST_F(OutMahTest, MayBeEmpty)
{
    auto* view = discards(1);
    // A view that holds nothing refuses a single tile; the first ones have to come through
    // SetMahs.
    EXPECT_FALSE(view->AddOneMah(mahs(1).front()));
    EXPECT_EQ(view->GetMahCount(), 0u);
    EXPECT_EQ(view->GetLastMah(), nullptr);
    view->SetMahs(mahs(3), 1);
    // Three tiles take the width of a full line, 5 * 20, and no frame has to pass for it.
    EXPECT_EQ(view->GetGuiW(), 100); // at once
    view->SetMahs(mahs(3), 9);
    EXPECT_EQ(view->GetMahCount(), 3u);
    // This mode empties the view, whatever tiles come with it.
    view->SetMahs(mahs(3), 2);
    EXPECT_EQ(view->GetMahCount(), 0u);

    view->SetLineLimit(0); // as a layout with a misspelt number says
    view->SetMahs(mahs(3), 1);
    // A limit of 0 works like 1: each tile gets a line of its own, and nothing is divided by zero.
    EXPECT_EQ(view->GetMahUIs().size(), 3u);
}
