/*
 * Drives single MahUI objects through their setters and judges them by the child pictures that can
 * be seen afterwards. Most tests set a parameter and a tile record, let frames pass and compare a
 * short text of animations, frames and tints. The others follow a tile while it flies or fades,
 * and check what is left when that is interrupted. All views hang below the root of the fixture,
 * except one that is tested without a window.
 */
#include "TileTest.h"

#include "BaseFunc.h"

#include <set>

class MahTest : public TileTest
{
protected:
    // The pictures that are to be seen, from below: animation, frame and, if it isn't white, tint.
    std::string pictures(MahUI* mah)
    {
        // The call itself lets one frame pass. The joker test counts on this to see the mark move
        // from one call to the next.
        frame();
        std::string text;
        for (GUI* child = mah->GetNextChild(nullptr); child; child = mah->GetNextChild(child)) {
            if (!child->IsVisible() || child->GetAlpha() == 0)
                continue;
            // Only the part behind the first dot is kept, so Test.Body2 becomes Body2. A name
            // without a dot stays whole, because npos + 1 is 0.
            const std::string name = child->GetResName();
            text += (text.empty() ? "" : " ") + name.substr(name.find('.') + 1) + " " +
                    std::to_string(child->GetAniFrameFocus());
            if (child->GetColor() != 0xffffff)
                text += GetFormatString("#%06x", child->GetColor());
        }
        return text;
    }
};

TEST_F(MahTest, ShowsItsRecord)
{
    constexpr BYTE kOne = 0x11, kFour = 0x14;
    struct Look
    {
        tagMahParam param;
        TMAH_C mah;
        const char* pictures;
        bool touchable;
    };
    // The rows run on the same object and their order matters: the last two expect the face that
    // the row of kOne left behind. A joker value of 3 shows frame 2 of the mark, and a back shows
    // no mark at all.
    const Look looks[] = {
        {{1, 2}, {kFour, 0, 0, 0, {}}, "Body2 0 Face 3", true},
        {{1, 2}, {kBack, 0, 1, 1, {}}, "Body2 1", false},
        {{1, 1}, {kBack, 0, 0, 0, {}}, "Body1 0 Face 28", true}, // the own hand sees no backs
        {{1, 2}, {kFour, 0, 0, 3, {}}, "Body2 0 Face 3 Joker 2", true},
        {{1, 2}, {kFour, 0, 0, 5, {}}, "Body2 0 Face 3 Joker 0", true},
        {{1, 2}, {kFour, 0, 1, 0, {}}, "Body2 0#c0c0c0 Face 3#c0c0c0", false},
        {{2, 1}, {kFour, 0, 1, 0, {}}, "Body16 2#c0c0c0 Face 43#c0c0c0", false},
        {{2, 4}, {kBack, 0, 1, 0, {}}, "Body16 3", false},
        {{2, 2}, {kFour, 0, 1, 0, {}}, "Body16 0 Face 3 Mark 0", false},
        {{1, 2}, {kOne, 0, 0, 0, {}}, "Body2 0 Face 0", true},
        {{1, 2}, {0x99, 0, 0, 0, {}}, "Body2 0 Face 0", true}, // has no face: still the one before
        {{7, 7}, {kFour, 0, 0, 0, {}}, "Body2 0 Face 0", true},
    };
    auto* mah = addView<MahUI>();
    for (const Look& look : looks) {
        mah->SetMahParam(look.param);
        // SetMah fails only for the group that the tables don't have. The pictures and the
        // touchability then stay as they were.
        EXPECT_EQ(mah->SetMah(look.mah), look.param.group != 7);
        EXPECT_EQ(pictures(mah), look.pictures);
        EXPECT_EQ(mah->IsCapture(), look.touchable) << look.pictures;
    }
    auto* unknown = addView<MahUI>();
    unknown->SetMah({0x99, 0, 0, 0, {}});
    EXPECT_EQ(pictures(unknown), "");
    unknown->SetGroupID(7);
    EXPECT_FALSE(unknown->SetGroupID(7));
    // As each call answers false, the short circuit skips none of them. The answer is about the
    // pictures: the disabled state is kept all the same, as the next check shows.
    EXPECT_FALSE(unknown->UpdateMahUI() || unknown->SetDisable(TRUE) || unknown->SetJoker(1) ||
                 unknown->SetHintExist(TRUE) || unknown->SetHintAlready4(TRUE));
    EXPECT_TRUE(unknown->IsDisable() && !unknown->IsCapture());
    EXPECT_FALSE(unknown->IsJoker());
}

TEST_F(MahTest, AJokerMarkMayPlay)
{
    auto* mah = addView<MahUI>(0, 0, {1, 2});
    // The joker value 100 makes the mark run through its frames, while a small one such as 2 holds
    // it on a single frame.
    mah->SetMah({0x11, 0, 0, 100, {}});
    std::set<std::string> seen;
    for (int i = 0; i < 12; ++i)
        seen.insert(pictures(mah));
    EXPECT_EQ(seen.size(), 3u);
    mah->SetJoker(2);
    EXPECT_EQ(pictures(mah), "Body2 0 Face 0 Joker 1");
    EXPECT_EQ(pictures(mah), "Body2 0 Face 0 Joker 1");
    mah->SetJoker(0);
    EXPECT_EQ(pictures(mah), "Body2 0 Face 0");
}

TEST_F(MahTest, TheStrongestTintCounts)
{
    auto* mah = addView<MahUI>(0, 0, {2, 3});
    mah->SetMah({0x11, 0, 0, 0, {}});
    // The first child is the lowest picture, here the body, and it carries the tint.
    const auto tint = [&] { return mah->GetNextChild(nullptr)->GetColor(); };
    mah->SetHintExist(TRUE);
    EXPECT_EQ(tint(), 0xf0e0d0u);
    mah->SetDisable(TRUE);
    EXPECT_EQ(tint(), 0xc0c0c0u);
    mah->SetHintAlready4(TRUE);
    EXPECT_EQ(tint(), 0xffcacau);
    // Taking away a weaker hint must not touch the colour of the stronger one. The order is
    // already4, then disabled, then exist.
    mah->SetHintExist(FALSE);
    EXPECT_EQ(tint(), 0xffcacau);
    mah->SetHintAlready4(FALSE);
    EXPECT_EQ(tint(), 0xc0c0c0u);
    mah->SetDisable(FALSE);
    EXPECT_EQ(tint(), 0xffffffu);
    mah->SetHintExist(TRUE);
    // A new record clears the hints that were set for the tile before.
    mah->SetMah({0x12, 0, 0, 0, {}});
    EXPECT_EQ(tint(), 0xffffffu);
}

TEST_F(MahTest, FliesToAPointOfTheWindow)
{
    auto* loose = new MahUI;
    loose->Create("", 1, 1, nullptr, nullptr);
    // Without a window there is nothing to fly in, so no flight begins and the answer is 0.
    EXPECT_EQ(loose->FlyMah(10, {5, 5}, 0), 0u);

    // The goal is given in points of the window, so it must be reached also when the parent is
    // scaled to half.
    for (const FLOAT scale : {1.0f, 0.5f}) {
        GuiTest::add(root, "table", 100, 100, 400, 400)->SetScale(scale);
        auto* mah = addView<MahUI>(0, 0, {1, 2});
        root->GetChildByCaption("table")->AppendChild(mah, 0, 0);
        mah->SetMah({0x11, 0, 0, 0, {}});
        frame();
        mah->FlyMah(10, {300, 200}, 0);
        frame(5);
        EXPECT_NE(mah->GetWorldPos(), (POINT{300, 200}));
        frame(5);
        EXPECT_EQ(mah->GetWorldPos(), (POINT{300, 200}));

        mah->FlyMah(10, {500, 200}, 0);
        // The second movement replaces the flight, so stopping jumps to 40,50 and not to the goal
        // of the flight.
        mah->AutoSpeedUpMoveTo(40, 50, 10, 0);
        EXPECT_TRUE(mah->StopMoving());
        EXPECT_EQ(mah->GetStartPos(), (POINT{40, 50}));
        EXPECT_FALSE(mah->StopMoving());
        const POINT end = mah->GetStartPos();
        // Longer than either movement would have lasted, so a leftover of one would show up as a
        // changed position.
        frame(20);
        EXPECT_EQ(mah->GetStartPos(), end);
        // The next round looks for its table by the same caption, so this one has to go first.
        root->RemoveChildByCaption("table", TRUE, TRUE);
    }
}

// It may be shown again while it fades.
TEST_F(MahTest, ANewTileIsThereAtOnce)
{
    auto* mah = addView<MahUI>(0, 0, {1, 2});
    // After 5 of 20 frames the tile is still fading, after 30 it is gone. In both cases the new
    // record must bring it back in full.
    for (const int frames : {5, 30}) {
        mah->SetMah({0x11, 0, 0, 1, {}});
        mah->FadeMah(20, -1, 0);
        frame(frames);
        mah->SetMah({0x12, 0, 0, 1, {}});
        // Gives a fade that was not cancelled the time to run out, which would spoil the alpha
        // checked below.
        frame(30);
        EXPECT_EQ(pictures(mah), "Body2 0 Face 1 Joker 0");
        EXPECT_EQ(mah->GetNextChild(nullptr)->GetAlpha(), 255);
    }
}
