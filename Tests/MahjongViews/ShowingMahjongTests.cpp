/*
 * Follows the tile just played, which ShowingMahjong shows in the middle and then sends to the
 * discards or to a meld. play puts a tile on show and claim gives the seat a new meld. FlyMahjong
 * then hides the goal until the tile has arrived. Tests step through the flight by frames, and the
 * last ones cut it short to check that the goal is seen again.
 */
#include "TileTest.h"

#include "OutMahUI.h"
#include "PlayerMahUI.h"
#include "ShowingMahjong.h"

#include "MahTypes.h"

class ShowingMahTest : public TileTest
{
protected:
    void SetUp() override
    {
        TileTest::SetUp();
        shown = addView<ShowingMahjong>(400, 200, {1, 2});
        back = add(shown, "back", 0, 0, 60, 60);
        shown->SetBlinkBack(back);
        // The back belongs to the shown tile, which makes it blink and hides it when the tile
        // leaves.
        back->SetOwner(shown);
        seat = addView<PlayerMahUI>(100, 500);
        seat->SetParam(1, 1);
        seat->SetCombFromStyle(CombMahUI::FROM_TURNED);
        discards = addView<OutMahUI>(700, 100);
    }
    void play(BYTE mah)
    {
        // A flight that has ended leaves the tile unrendered, so it has to be switched on again
        // for the next one.
        shown->SetRender(TRUE);
        shown->SetMahjong({mah, 0, 0, 0, {}});
        frame();
    }
    void claim()
    {
        std::vector<TCOMB_C> combs{{mahs({18, 18, 18}), {}, one(18), 0, COMB_PUNG}};
        std::vector<TMAH_C> hand = mahs(10), single;
        // No single tile is passed: with this mode the seat takes the last of the ten as one.
        seat->SetMahs(combs, hand, single, PLAYER_MAHS_CLAIM);
    }
    // Goes by the caption of tile 18, so it finds something only after play(18).
    MahUI* tile() { return static_cast<MahUI*>(shown->GetChildByCaption("2万")); }
    // Middles are compared because the flying tile and its goal may differ in size and turn.
    static tagPOINT middle(const GUI* node)
    {
        tagRECT rect;
        node->GetWorldRectInScale(rect);
        return {(rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2};
    }

    ShowingMahjong* shown = nullptr;
    Probe* back = nullptr;
    PlayerMahUI* seat = nullptr;
    OutMahUI* discards = nullptr;
};

TEST_F(ShowingMahTest, LiesOnABackThatBreathes)
{
    play(18);
    EXPECT_EQ(shown->GetNextChild(nullptr), back);
    EXPECT_EQ(shown->GetSize(), (tagSIZE{30, 40}));
    for (const bool bright : {true, false, true, false}) {
        // Samples lie 45 frames apart and must alternate between the brighter and the darker half
        // of the range.
        EXPECT_EQ(back->GetAlpha() > 128, bright);
        frame(45);
    }
}

TEST_F(ShowingMahTest, MayHaveNoTile)
{
    shown->SetGatherID(1);
    EXPECT_FALSE(shown->UpdateMahUI() || shown->UpdateShadow());
    play(18);
    EXPECT_EQ(shown->GetMahjong().mah, 18);
    const GUI* shadow = shown->GetChildByCaption("Shadow");
    EXPECT_TRUE(shadow->IsVisible());
    // The shadow must be directly below the tile, with no other child between them.
    EXPECT_EQ(shown->GetNextChild(const_cast<GUI*>(shadow)), tile());
    play(0);
    EXPECT_FALSE(shadow->IsVisible());
}

TEST_F(ShowingMahTest, JoinsTheDiscards)
{
    for (const int16_t local : {0, 1, 2, 3}) {
        discards->SetGroupID(1);
        discards->SetLocal(local);
        discards->SetMahs(mahs(3), 0);
        play(18);
        shown->FlyMahjong(discards, 2);
        const MahUI* target = discards->GetLastMah();
        EXPECT_FALSE(target->IsVisible());
        // The tile rests before it leaves: after 38 frames its middle is still at 400 + 30 / 2 and
        // 200 + 40 / 2.
        frame(38);
        EXPECT_TRUE(back->IsVisible());
        EXPECT_EQ(middle(tile()), (tagPOINT{415, 220}));
        frame(20);
        EXPECT_FALSE(back->IsVisible());
        constexpr int kTurned[] = {90, 0, 270, 180};
        // The rotation may be negative, so a full turn is added first: -90 counts as 270.
        EXPECT_EQ((static_cast<int>(tile()->GetRotation()) + 360) % 360, kTurned[local]);
        EXPECT_FALSE(target->IsVisible());
        frame(4);
        // Halving whole numbers may lose a pixel, hence the tolerance of 1.
        EXPECT_NEAR(middle(tile()).x, middle(target).x, 1);
        EXPECT_NEAR(middle(tile()).y, middle(target).y, 1);
        EXPECT_TRUE(target->IsVisible());
        EXPECT_FALSE(shown->IsRender());
    }
}

TEST_F(ShowingMahTest, JoinsAMeldThatThenFalls)
{
    play(18);
    claim();
    shown->FlyMahjong(seat, 1);
    const CombMahUI* meld = seat->GetLastCombMah();
    EXPECT_FALSE(meld->IsVisible() || back->IsVisible());
    frame(22);
    EXPECT_TRUE(meld->IsVisible());
    EXPECT_FALSE(shown->IsRender());
    // The meld appears where the tile landed, above its place, and still has to fall.
    EXPECT_LT(seat->GetOneExist(18)->GetStartPosY(), -10);
}

// The next tile may be played, and the table set anew, before the last one has arrived.
TEST_F(ShowingMahTest, AFlightThatIsCutShortHidesNothing)
{
    discards->SetGroupID(1);
    discards->SetLocal(1);
    discards->SetMahs(mahs(3), 0);
    play(18);
    shown->FlyMahjong(discards, 2);
    // The tile is on its way at this point: it still rests after 38 frames and arrives by 62.
    frame(50);
    play(18);
    EXPECT_TRUE(discards->GetLastMah()->IsVisible());
    // Outlasts the flight. A leftover of it would move, shrink or hide the tile that has been
    // played since.
    frame(100);
    EXPECT_TRUE(shown->IsRender());
    EXPECT_EQ(middle(tile()), (tagPOINT{415, 220}));
    EXPECT_EQ(tile()->GetScaleX(), 1);

    claim();
    shown->FlyMahjong(seat, 1);
    // Sets the melds anew during the flight, so the meld that was hidden for it may be gone.
    claim();
    EXPECT_TRUE(seat->GetLastCombMah()->IsVisible());
    shown->FlyMahjong(seat, 1);
    // Mode 0 ends a running flight at once: the meld is seen and the flying tile is not.
    shown->FlyMahjong(seat, 0);
    EXPECT_TRUE(seat->GetLastCombMah()->IsVisible());
    EXPECT_FALSE(shown->IsRender());

    play(18);
    shown->FlyMahjong(discards, 2);
    // The goal is removed with its view during the flight, which must still come to its end
    // without it.
    discards->RemoveSelf(TRUE);
    frame(100);
    EXPECT_FALSE(shown->IsRender());
}
