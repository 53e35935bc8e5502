/*
 * Checks how a single meld is laid out for each of the four seats and how it behaves when it is
 * changed, marked or set flying. meld() builds the record, show() hands it to a new view and runs
 * a frame, and tiles() turns the result into text that can be compared with a table. Where exact
 * places don't matter, the tests compare picture() before and after, so a view that has been
 * through a flight or a hint must look as it did at rest.
 */
#include "TileTest.h"

#include "CombMahUI.h"

#include "MahTypes.h"

class CombMahTest : public TileTest
{
protected:
    static TCOMB_C meld(CombFlag flag, const std::vector<BYTE>& codes, BYTE taken = 0,
                        int16_t local = -1)
    {
        // A taken code of 0 means that no tile was taken, and the record then gets an empty list
        // in its place.
        return {mahs(codes), {}, taken ? one(taken) : mahs(0), local, flag};
    }
    CombMahUI* show(const TCOMB_C& comb, tagMahParam param)
    {
        auto* view = addView<CombMahUI>(0, 0, param);
        view->SetComb(comb);
        frame();
        return view;
    }
    // Code, gather and place of each tile, from the left or the top.
    static std::string tiles(GUI* view)
    {
        std::string text;
        // Goes by the order of the children. The cast passes over those that are no tiles, such as
        // the mark called From.
        for (GUI* child = view->GetNextChild(nullptr); child; child = view->GetNextChild(child))
            if (const auto* mah = dynamic_cast<MahUI*>(child))
                text += std::to_string(mah->GetMah().mah) + "/" +
                        std::to_string(mah->GetGatherID()) + "@" +
                        std::to_string(mah->GetStartPosX()) + "," +
                        std::to_string(mah->GetStartPosY()) + " ";
        return text;
    }
};

namespace {

// What the four seats draw their melds with.
constexpr tagMahParam kSeats[] = {{1, 6, 1, 0}, {1, 2, 0, 0}, {1, 9, 1, 1}, {1, 12, 0, 1}};

} // namespace

// A chow of 2, 3 and 4, whose 3 was taken from another seat. Gathers are as large as TileTest says.
TEST_F(CombMahTest, TheTakenTileLiesWhereItCameFrom)
{
    // In kSeats the second number is the gather of the upright tiles, a 1 in the third makes a
    // column, and a 1 in the fourth runs the tiles from 20 down to 18. A tile from a neighbouring
    // seat lies turned at the end on that side. One from the seat opposite, (seat + 2) % 4, stays
    // upright in its place. For seat 1 and from 0 the turned 19 takes 40 and the others 30 each,
    // hence 0, 40 and 70.
    const struct
    {
        int seat;
        int16_t from;
        const char* tiles;
    } cases[] = {
        {1, 0, "19/16@0,6 18/2@40,0 20/2@70,0 "}, // from the left, on the same line as the others
        {1, 2, "18/2@0,0 20/2@30,0 19/15@60,6 "},
        {1, 3, "18/2@0,0 19/2@30,0 20/2@60,0 "},
        {0, 3, "19/3@0,0 18/6@0,24 20/6@0,44 "},
        {0, 2, "18/6@0,0 19/6@0,20 20/6@0,40 "},
        {0, 1, "18/6@0,0 20/6@0,20 19/3@0,40 "},
        {2, 1, "20/9@0,0 18/9@0,20 19/3@8,40 "}, // from below, at the outer edge
        {2, 0, "20/9@0,0 19/9@0,20 18/9@0,40 "},
        {2, 3, "19/3@8,0 20/9@0,24 18/9@0,44 "},
        {3, 0, "19/9@0,4 20/12@28,0 18/12@48,0 "},
        {3, 1, "20/12@0,0 19/3@20,0 18/12@40,0 "},
        {3, 2, "20/12@0,0 18/12@20,0 19/6@40,4 "},
    };
    for (const auto& [seat, from, expected] : cases)
        EXPECT_EQ(tiles(show(meld(COMB_CHOW, {18, 19, 20}, 19, from), kSeats[seat])), expected)
            << "seat " << seat << " from " << from;
    // The taken tile trades places with the first one, so 18, 19, 20 becomes 20, 19, 18 and not
    // 20, 18, 19.
    EXPECT_EQ(tiles(show(meld(COMB_CHOW, {18, 19, 20}, 20, 0), kSeats[1])),
              "20/16@0,6 19/2@40,0 18/2@70,0 ");
    // Nothing was taken: 0 is only what an empty record says.
    EXPECT_EQ(tiles(show(meld(COMB_SEP_CHOW, {18, 19, 20}, 0, 0), kSeats[1])),
              "18/2@0,0 19/2@30,0 20/2@60,0 ");
}

TEST_F(CombMahTest, TheFourthTileOfAKongLiesOnTheOthers)
{
    const TCOMB_C kong = meld(COMB_MKONG, {18, 18, 18, 18}, 18, 0);
    CombMahUI* own = show(kong, kSeats[1]);
    // The fourth tile shares its x of 40 with the second and lies 10 higher. It does not count for
    // the size: 40 + 30 + 30 is 100.
    EXPECT_EQ(tiles(own), "18/16@0,6 18/2@40,0 18/2@70,0 18/2@40,-10 ");
    EXPECT_EQ(own->GetSize(), (tagSIZE{100, 40}));
    CombMahUI* right = show(meld(COMB_CKONG, {kBack, kBack, kBack, 18}), kSeats[2]);
    // This seat runs backwards, yet the last record, the open 18, is still the one on top: its 12
    // is 8 above the middle back at 20.
    EXPECT_EQ(tiles(right), "114/9@0,0 114/9@0,20 114/9@0,40 18/9@0,12 ");
    EXPECT_EQ(right->GetSize(), (tagSIZE{28, 64}));
    // A hand that is laid open is one long line.
    EXPECT_EQ(show(meld(COMB_SEP_SPECIAL, std::vector<BYTE>(14, 18)), kSeats[1])->GetSize(),
              (tagSIZE{420, 40}));
}

TEST_F(CombMahTest, AMarkMayPointAtTheSeatInstead)
{
    auto* view = addView<CombMahUI>(0, 0, kSeats[1]);
    // Set before the meld, so that SetComb already lays out the tiles by this style.
    view->SetFromStyle(CombMahUI::FROM_MARKED);
    view->SetComb(meld(COMB_CHOW, {18, 19, 20}, 19, 2));
    frame();
    EXPECT_EQ(tiles(view), "18/2@0,0 19/2@30,0 20/2@60,0 ");
    const GUI* mark = view->GetChildByCaption("From");
    ASSERT_TRUE(mark);
    EXPECT_TRUE(mark->IsVisible());
    // The frame of the mark is the seat that the tile came from, and 30 is where the 19 starts.
    EXPECT_EQ(mark->GetAniFrameFocus(), 2u);
    EXPECT_EQ(mark->GetStartPos(), (tagPOINT{30, 0}));
    view->ShowFrom(FALSE);
    frame();
    EXPECT_FALSE(mark->IsVisible());
    // The record names seat 2 each time, so the kind of meld alone decides. Kinds with and without
    // a mark alternate, so SetComb has to hide it and also bring it back, the first time after
    // ShowFrom(FALSE).
    for (const CombFlag flag : {COMB_PUNG, COMB_CKONG, COMB_TKONG, COMB_SEP_PUNG}) {
        view->SetComb(meld(flag, {18, 18, 18}, 18, 2));
        frame();
        EXPECT_EQ(mark->IsVisible(), flag == COMB_PUNG || flag == COMB_TKONG) << flag;
    }
}

TEST_F(CombMahTest, JokersBecomeKnownLater)
{
    CombMahUI* view = show(meld(COMB_CHOW, {18, 19, 20}, 20, 2), kSeats[2]);
    TCOMB_C comb = view->GetComb();
    // Record 1 is the 19, and no other tile may become a joker by it.
    comb.mahs[1].joker = 1;
    EXPECT_TRUE(view->SetJoker(comb));
    EXPECT_TRUE(view->GetOneExist(19)->IsJoker());
    EXPECT_FALSE(view->GetOneExist(18)->IsJoker() || view->GetOneExist(20)->IsJoker());
    // A record with fewer tiles than the view holds is refused.
    comb.mahs.pop_back();
    EXPECT_FALSE(view->SetJoker(comb));
}

TEST_F(CombMahTest, MayBeEmptied)
{
    CombMahUI* view = show(meld(COMB_PUNG, {18, 18, 18}), {2, 3, 0, 0});
    EXPECT_NE(picture(view), "");
    EXPECT_EQ(view->DeleteAllMahjongs(), 3);
    frame();
    EXPECT_EQ(picture(view), "");
}

// Who counts the tiles of the meld finds them wherever they lie.
TEST_F(CombMahTest, HintsFindTheirTile)
{
    for (const tagMahParam& seat : kSeats)
        for (int16_t from = 0; from < 4; ++from) {
            auto* view = addView<CombMahUI>(0, 0, seat);
            view->SetComb(meld(COMB_CHOW, {18, 19, 20}, 19, from));
            for (int16_t i = 0; i < 3; ++i) {
                const auto code = static_cast<BYTE>(18 + i);
                // The index counts in the order of the record, not of the drawing. For seat 1 and
                // from 0 the 19 is drawn first but is still found at index 1.
                const MahUI* mah = view->GetAlready4(i, code);
                ASSERT_TRUE(mah);
                EXPECT_EQ(mah->GetMah().mah, code);
                EXPECT_EQ(view->GetOneExist(code), mah);
            }
            // The answer is null for a code that does not fit its index, for an index past the end
            // or below 0, and for a code that the meld lacks.
            EXPECT_FALSE(view->GetAlready4(0, 19) || view->GetAlready4(3, 18) ||
                         view->GetAlready4(-1, 18) || view->GetOneExist(21));
        }
}

TEST_F(CombMahTest, FallsOntoItsPlace)
{
    for (const BYTE style : {CombMahUI::FROM_TURNED, CombMahUI::FROM_MARKED}) {
        auto* view = addView<CombMahUI>(0, 200, kSeats[0]);
        view->SetFromStyle(style);
        view->SetComb(meld(COMB_PUNG, {18, 18, 18}, 18, 1));
        frame();
        const std::string still = picture(view);
        view->FlyMahs();
        // The flight starts 100 above the resting place, here 0.
        EXPECT_EQ(view->GetOneExist(18)->GetStartPosY(), -100);
        frame(5);
        // The new flight has to be measured from the resting place. Measured from where the tiles
        // are just now, it would end too high.
        view->FlyMahs(); // once more, from the top
        frame(25);
        EXPECT_EQ(picture(view), still);
        view->FlyMahs();
        frame(5);
        // Setting the meld in mid-flight, even to the record it already has, must leave no offset
        // behind either.
        view->SetComb(view->GetComb());
        frame(25);
        EXPECT_EQ(picture(view), still);
    }
}

TEST_F(CombMahTest, HintsStayUntilTheMeldIsSetAgain)
{
    CombMahUI* view = show(meld(COMB_CHOW, {18, 19, 20}, 19, 2), kSeats[1]);
    const std::string plain = picture(view);
    view->ShowExist(18, TRUE);
    view->SetSubUIDisable(19, TRUE);
    frame();
    const std::string marked = picture(view);
    EXPECT_NE(marked, plain);
    // Neither hiding the origin nor new joker data may wipe the hints, whereas SetComb further
    // down has to.
    view->ShowFrom(FALSE);
    view->SetJoker(view->GetComb());
    frame();
    EXPECT_EQ(picture(view), marked);
    view->SetComb(meld(COMB_CHOW, {18, 19, 20}, 19, 2));
    frame();
    EXPECT_EQ(picture(view), plain);
}
