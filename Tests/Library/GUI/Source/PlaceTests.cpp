/*
 * Checks where GUI nodes land when they are placed, resized, aligned, scaled or centred, and how
 * alpha and colour spread, with a few checks of the rectangle and log helpers at the end. The
 * placing tests hang small trees of Probe nodes under root with add, change a node, and read it
 * back in its parent's coordinates through GetStartPos or in the window's through GetWorldPos.
 * Probes with logsPlace set write down their size hooks, which heard then returns.
 */
#include "GuiTest.h"

#include "GuiSystem.h"

using testing::ElementsAre;

class PlaceTest : public GuiTest
{
};

TEST_F(PlaceTest, CornerAndCentreAgreeForEvenAndOddSizes)
{
    Probe* box = add(root, "box", 20, 30, 500, 400);
    Probe* even = add(box, "even", 10, 20, 100, 50);
    // The sprite's position is its centre, counted upwards from the parent's bottom: 10 + 100 / 2
    // gives 60, and 400 - 20 - 50 / 2 gives 355.
    EXPECT_EQ(even->GetBaseSprite()->getGLNodePos(), (engine::Point{60, 355}));
    Probe* odd = add(box, "odd", 0, 0, 101, 51);
    EXPECT_EQ(odd->GetBaseSprite()->getGLNodePos().x, 50);
    EXPECT_EQ(odd->GetStartPos(), (POINT{0, 0}));
    // No level of odd sizes loses a pixel.
    for (const LONG size : {100, 101}) {
        box->SetSize(size, size);
        for (const LONG inner : {10, 11}) {
            even->SetSize(inner, inner);
            even->SetStartPos(10, 10);
            EXPECT_EQ(even->GetStartPos(), (POINT{10, 10}));
            EXPECT_EQ(even->GetWorldPos(), (POINT{30, 40})) << size << " " << inner;
        }
    }
}

TEST_F(PlaceTest, ResizingKeepsCornersAndAsksWithTheValuesAsGiven)
{
    Probe* box = add(root, "box", 20, 30, 100, 50);
    Probe* child = add(box, "child", 7, 8, 10, 10);
    box->logsPlace = child->logsPlace = true;
    // A zero keeps the old extent, here the width of 100. The sizing hook hears the 0 as given,
    // the sized hook hears the result.
    EXPECT_TRUE(box->SetSize(0, 81));
    EXPECT_THAT(heard(), ElementsAre("box sizing 0,81", "box sized 100,81"));
    EXPECT_EQ(box->GetSize(), (SIZE{100, 81}));
    EXPECT_EQ(box->GetStartPos(), (POINT{20, 30}));
    EXPECT_EQ(child->GetStartPos(), (POINT{7, 8}));
    EXPECT_EQ(child->GetWorldPos(), (POINT{27, 38}));
}

TEST_F(PlaceTest, AlignmentsFollowTheirTable)
{
    Probe* box = add(root, "box", 0, 0, 401, 300);
    Probe* node = add(box, "node", 0, 0, 100, 51);
    // Codes 0 to 2 start at the near edge of the box, 3 to 5 at its middle, 6 to 8 at its far
    // edge, less nothing, half or all of the node. Code 4 halves the difference: (300 - 51) / 2 is
    // cut to 124, where 150 - 25 would give 125.
    const LONG across[] = {0, -50, -100, 200, 150, 100, 401, 351, 301};
    const LONG down[] = {0, -25, -51, 150, 124, 99, 300, 275, 249};
    for (int code = 0; code < 9; ++code) {
        EXPECT_TRUE(node->SetReference(box, HOR_ALIGN(code), VER_ALIGN(code), {1, 2}));
        EXPECT_EQ(node->GetStartPos(), (POINT{across[code] + 1, down[code] + 2})) << code;
    }
    // Codes outside 0 to 8 and a null reference are refused, and the node stays where the last
    // good call put it.
    const POINT before = node->GetStartPos();
    EXPECT_FALSE(node->SetReference(box, HOR_ALIGN(9), VER_TOP_TOP, {}));
    EXPECT_FALSE(node->SetReference(box, HOR_LEFT_LEFT, VER_ALIGN(-1), {}));
    EXPECT_FALSE(node->SetReference(nullptr, HOR_LEFT_LEFT, VER_TOP_TOP, {}));
    EXPECT_EQ(node->GetStartPos(), before);
    EXPECT_FALSE(root->SetReference(box, HOR_LEFT_LEFT, VER_TOP_TOP, {}));
}

// A layout is designed at one size and shown at another: the scale above must not reach the
// positions in it.
TEST_F(PlaceTest, ScaledTreesArePlacedAsUnscaledOnes)
{
    for (const float scale : {1.0f, 2.0f, 1.25f, 0.8f, 1.0f / 3}) {
        Probe* box = add(root, "box", 0, 0, 960, 640);
        box->SetScale(scale);
        Probe* group = add(box, "group", 13, 17, 701, 503);
        Probe* anchor = add(box, "anchor", 690, 730, 90, 60);
        Probe* node = add(box, "node", 0, 0, 45, 31);
        node->SetReference(anchor, HOR_LEFT_RIGHT, VER_TOP_TOP, {0, 0});
        EXPECT_EQ(node->GetStartPos(), (POINT{645, 730})) << scale;
        Probe* deep = add(group, "deep", 0, 0, 10, 10);
        // The anchor lies in box but the answer counts from group, hence the minus 13 and minus
        // 17. The 61 is the anchor's height of 60 plus the offset of 1.
        deep->SetReference(anchor, HOR_LEFT_LEFT, VER_BOTTOM_TOP, {1, 1});
        EXPECT_EQ(deep->GetStartPos(), (POINT{690 - 13 + 1, 730 - 17 + 61})) << scale;
        deep->SetWorldPos(321, 123);
        EXPECT_EQ(deep->GetWorldPos(), (POINT{321, 123})) << scale;

        RECT rect;
        deep->SetWorldRectInScale(100, 200, 340, 310);
        deep->GetWorldRectInScale(rect);
        EXPECT_NEAR(rect.left, 100, 1) << scale;
        EXPECT_NEAR(rect.top, 200, 1) << scale;
        EXPECT_NEAR(rect.right, 340, 2) << scale;
        EXPECT_NEAR(rect.bottom, 310, 2) << scale;
        box->RemoveSelf(TRUE);
    }
}

TEST_F(PlaceTest, CentringActsOnBothAxesWithoutHooks)
{
    Probe* box = add(root, "box", 100, 100, 200, 100);
    Probe* node = add(root, "node", 0, 0, 20, 10);
    node->logsPlace = true;
    // The centre of box is 200,150, which puts a node of 20 by 10 at 190,145. The 10 then moves it
    // sideways only.
    EXPECT_TRUE(node->SetCenterHorz(box, 10));
    EXPECT_EQ(node->GetStartPos(), (POINT{200, 145}));
    EXPECT_TRUE(node->SetCenter(box, 0, 5));
    EXPECT_EQ(node->GetStartPos(), (POINT{190, 150}));
    EXPECT_FALSE(node->SetCenter(nullptr, 0, 0));
    EXPECT_THAT(heard(), testing::IsEmpty());
}

TEST_F(PlaceTest, AlphaReachesTheSubtreeWhenAskedColourNever)
{
    Probe* box = add(root, "box", 0, 0, 10, 10);
    Probe* deep = add(add(box, "child", 0, 0, 5, 5), "deep", 0, 0, 1, 1);
    box->SetAlpha(128, FALSE);
    EXPECT_EQ(deep->GetAlpha(), 255);
    box->SetAlpha(100, TRUE);
    EXPECT_EQ(deep->GetAlpha(), 100);
    box->SetColor(0xFF102030);
    EXPECT_EQ(box->GetColor(), 0x102030u);
    EXPECT_EQ(deep->GetColor(), 0xFFFFFFu);
}

TEST(Rectangles, EmptyEqualAndCommonParts)
{
    RECT line{5, 5, 5, 10};
    RECT backwards{10, 0, 0, 10};
    EXPECT_TRUE(IsRectEmpty(nullptr));
    EXPECT_TRUE(IsRectEmpty(&line));
    // Equal edges make a rectangle empty, reversed ones do not.
    EXPECT_FALSE(IsRectEmpty(&backwards));

    RECT a{0, 0, 10, 10};
    RECT beside{10, 0, 20, 10};
    RECT apart{11, 0, 20, 10};
    RECT common{1, 2, 3, 4};
    EXPECT_FALSE(IntersectRect(&common, &a, &apart));
    EXPECT_EQ(common, (RECT{1, 2, 3, 4}));
    // Rectangles that merely touch do intersect, in a strip of width 0; with a gap of one pixel,
    // as above, the target is left untouched.
    EXPECT_TRUE(IntersectRect(&common, &a, &beside));
    EXPECT_EQ(common, (RECT{10, 0, 10, 10}));
    EXPECT_TRUE(IntersectRect(nullptr, &a, &beside));
    EXPECT_FALSE(IntersectRect(&common, &a, nullptr));

    EXPECT_TRUE(EqualRect(nullptr, nullptr));
    EXPECT_FALSE(EqualRect(&a, nullptr));
    EXPECT_FALSE(CopyRect(&a, nullptr));
    EXPECT_TRUE(CopyRect(&a, &apart));
    EXPECT_TRUE(EqualRect(&a, &apart));
}

TEST(WriteLog, LongLinesStayInTheirBuffer)
{
    EXPECT_STREQ(WriteLog(3, "%d %s", 7, "tiles"), "7 tiles");
    // The text is cut to 1023 characters, which with the closing zero makes 1024 bytes.
    EXPECT_EQ(std::string(WriteLog(0, "%s", std::string(5000, 'x').c_str())).size(), 1023u);
}
