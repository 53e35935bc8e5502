/*
 * Checks containers that place, cut or fade their children: a buffer that lines them up or shows
 * one at a time, a crop that clips at its edges, and a layer that hands its alpha on. The buffer
 * is compared as a text of positions and sizes, the crop by the pixels of a drawn picture, and the
 * layer by its alpha after a frame.
 */
#include "Buffer.h"
#include "Crop.h"
#include "SlowLayer.h"
#include "StyleCtrl.h"

#include "PictureTest.h"

class ContainerTest : public PictureTest
{
protected:
    // Set in the constructor because googletest runs it before SetUp, so the choice stands when
    // the fixture's SetUp begins.
    ContainerTest() { display = engine::Director::Display::OffScreen; }

    template <class Container = GUI> Container* place(GUI* parent, LONG x, LONG y, LONG w, LONG h)
    {
        auto* node = new Container;
        node->Create("", w, h, nullptr, nullptr);
        parent->AppendChild(node, x, y);
        return node;
    }
    // Of the children, then the size of the container.
    std::string line(const uiBuffer& buffer)
    {
        std::string text;
        for (GUI* child = buffer.GetNextChild(nullptr); child; child = buffer.GetNextChild(child))
            text += child->IsRender() ? std::to_string(child->GetStartPosX()) + "," +
                                            std::to_string(child->GetStartPosY()) + " "
                                      : "- ";
        return text + std::to_string(buffer.GetGuiW()) + "x" + std::to_string(buffer.GetGuiH());
    }
};

TEST_F(ContainerTest, ABufferLinesUpWhatItShows)
{
    struct Case
    {
        LONG gapX, gapY;
        const char* all;
        const char* withoutSecond;
    };
    // A gap other than 0, even a negative one, lines the children up along its axis. With a gap of
    // 10 they start at 0, 0 + 40 + 10 = 50 and 50 + 50 + 10 = 110, and the width is 110 + 60 =
    // 170. Along an axis without a gap the size is that of the first child, here 20 and not the
    // greatest height of 30.
    const Case cases[] = {
        {10, 0, "0,0 50,0 110,0 170x20", "0,0 - 50,0 110x20"},
        {0, 5, "0,0 0,25 0,60 40x85", "0,0 - 0,25 40x50"},
        {-5, 2, "0,0 35,22 80,54 140x79", "0,0 - 35,22 95x47"},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(testing::Message() << "gaps " << test.gapX << ", " << test.gapY);
        auto* buffer = place<uiBuffer>(root, 0, 0, 1, 1);
        place(buffer, 7, 7, 40, 20);
        GUI* second = place(buffer, 7, 7, 50, 30);
        place(buffer, 7, 7, 60, 25);
        buffer->SetDistanceX(test.gapX);
        buffer->SetDistanceY(test.gapY);
        EXPECT_TRUE(buffer->Arrange());
        EXPECT_EQ(line(*buffer), test.all);
        // Hiding or showing a child lines the others up again without a call of Arrange.
        second->SetRender(FALSE);
        EXPECT_EQ(line(*buffer), test.withoutSecond);
        second->SetRender(TRUE);
        EXPECT_EQ(line(*buffer), test.all);
    }
    auto* empty = place<uiBuffer>(root, 0, 0, 30, 30);
    // The child has no size, and the buffer shrinks from 30x30 to 1x1, not to zero.
    place<uiStyleCtrl>(empty, 0, 0, 0, 0);
    empty->SetDistanceX(4);
    empty->Arrange();
    EXPECT_EQ(line(*empty), "0,0 1x1");
}

TEST_F(ContainerTest, ABufferWithoutGapsShowsOneChildAtATime)
{
    auto* buffer = place<uiBuffer>(root, 0, 0, 30, 30);
    GUI* first = place(buffer, 1, 2, 5, 5);
    GUI* second = place(buffer, 3, 4, 5, 5);
    // Showing one child hides the other. Their places and the buffer's size stay as they are, and
    // Arrange reports that it did nothing.
    second->SetRender(TRUE);
    EXPECT_EQ(line(*buffer), "- 3,4 30x30");
    first->SetRender(TRUE);
    EXPECT_EQ(line(*buffer), "1,2 - 30x30");
    first->SetRender(FALSE);
    EXPECT_EQ(line(*buffer), "- - 30x30");
    EXPECT_FALSE(buffer->Arrange());
}

// In pixels of the screen, whatever the scales are.
TEST_F(ContainerTest, ACropCutsWhatSticksOut)
{
    animate("Field", R"(size="90,60")", {R"(texrange="0,0,90,60")"});
    const auto columns = [this] {
        frame();
        const std::vector<uint8_t> picture = engine::Director::instance().picture();
        int first = -1, last = -1;
        // Scans row 120 of a picture 960 wide with four bytes a pixel. The first lit column goes
        // to first and later ones to last; -1 in both means that the row is dark.
        for (int x = 0; x < 960; ++x)
            if (picture[static_cast<size_t>(120 * 960 + x) * 4] > 0)
                (first < 0 ? first : last) = x;
        return std::pair(first, last);
    };
    GUI* page = place(root, 0, 0, 400, 400);
    auto* crop = place<uiCrop>(page, 100, 100, 40, 40);
    auto* field = new GUI;
    ASSERT_TRUE(field->FromAnimate("", "Test.Field", 0, 0, nullptr, nullptr));
    // The field covers columns 80 to 169, of which the crop leaves its own 100 to 139.
    crop->AppendChild(field, -20, 0);
    EXPECT_EQ(columns(), std::pair(100, 139));
    // The crop shrinks about its middle at 120, to 20 pixels.
    crop->SetScale(0.5f);
    EXPECT_EQ(columns(), std::pair(110, 129));
    // The crop's middle moves to 200 - 80 * 2 = 40, so it covers 20 to 59 both ways and misses row
    // 120.
    page->SetScale(2); // about its middle, at 200
    EXPECT_EQ(columns(), std::pair(-1, -1));
    page->SetStartPos(100, 90);
    EXPECT_EQ(columns(), std::pair(120, 159));

    crop->SetSize(40, 0);
    EXPECT_EQ(columns(), std::pair(-1, -1));
    EXPECT_EQ(crop->GetGuiH(), 0);
    // A height of 0 is accepted and shows nothing, but a width of 0 leaves the old 40 in place.
    crop->SetSize(0, 0);
    EXPECT_EQ(crop->GetGuiW(), 40);
}

TEST_F(ContainerTest, ALayerFadesInSteps)
{
    auto* layer = new VFX::uiSlowLayer(128);
    layer->Create("", 10, 10, nullptr, nullptr);
    GUI* inside = place(layer, 0, 0, 5, 5);
    root->AppendChild(layer, 0, 0);
    EXPECT_EQ(inside->GetAlpha(), 128);
    layer->SlowShow(FALSE);
    // A step is 30 and stops at the limit: 248 + 30 would be 278 and becomes 255.
    for (const int alpha : {158, 188, 218, 248, 255, 255}) {
        frame();
        EXPECT_EQ(layer->GetAlphaNow(), alpha);
        EXPECT_EQ(inside->GetAlpha(), alpha);
    }
    layer->SetAlphaSlowRange(200, 50);
    layer->SetAlphaNow(60, FALSE);
    // 60 - 30 would be 30, but the range set above ends at 50.
    layer->SlowHide(FALSE);
    frame();
    EXPECT_EQ(inside->GetAlpha(), 50);
    // With TRUE the upper limit is reached in one frame; a step would have given 80.
    layer->SlowShow(TRUE);
    frame();
    EXPECT_EQ(inside->GetAlpha(), 200);

    tagRECT rect;
    // The corners may come in any order, as the rectangle sorts them.
    VFX::RectangleByLineSegment(rect, 30, 10, 5, 40);
    EXPECT_EQ(rect, (tagRECT{5, 10, 30, 40}));
}
