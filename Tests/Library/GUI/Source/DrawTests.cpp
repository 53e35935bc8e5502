/*
 * Checks what nodes leave on the screen by reading single pixels of an off-screen picture. Nodes
 * are plain white textures tinted pure red, green or blue, so one letter tells which of them lies
 * on top at a point. Reading a row first runs a frame, so it also moves time on for running
 * actions.
 */
#include "GuiTest.h"

namespace {

// Shows its children only inside itself.
class Window : public GUI
{
public:
    BOOL showsChildren = TRUE;

    // The bound is set before the node is drawn and lifted in OnAfterRender, so it also holds for
    // the children drawn in between. Left set, it would cut later siblings as well.
    void OnBeforeRender(LONG x, LONG y, LONG w, LONG h) override
    {
        SetClipBound(x, y, w, h);
        GUI::OnBeforeRender(x, y, w, h);
    }
    BOOL OnRender(LONG x, LONG y, LONG w, LONG h) override
    {
        // The base draws the node itself first; a FALSE answer then leaves out the children.
        return GUI::OnRender(x, y, w, h) && showsChildren;
    }
    void OnAfterRender(LONG x, LONG y, LONG w, LONG h) override
    {
        GUI::OnAfterRender(x, y, w, h);
        SetClipBound(nullptr, nullptr);
    }
};

} // namespace

class DrawTest : public GuiTest
{
protected:
    DrawTest() { display = engine::Director::Display::OffScreen; }

    template <class Node = GUI>
    Node* field(GUI* parent, char colour, LONG x, LONG y, LONG w, LONG h)
    {
        const std::vector<uint8_t> white(static_cast<size_t>(w * h) * 4, 255);
        const auto texture = engine::Ref<engine::Texture>::adopt(new engine::Texture(w, h, white));
        auto* node = new Node;
        node->Create("field", w, h, nullptr, nullptr);
        node->GetSprite()->initWithTexture(texture.get(), {0, 0, float(w), float(h)});
        node->SetColor(colour == 'r' ? 0xFF0000 : colour == 'g' ? 0x00FF00 : 0x0000FF);
        parent->AppendChild(node, x, y);
        return node;
    }
    // One letter for each point of the row, "." for nothing.
    std::string row(LONG y, std::initializer_list<int> columns)
    {
        frame();
        const std::vector<uint8_t> picture = engine::Director::instance().picture();
        std::string colours;
        for (const int x : columns) {
            const uint8_t* pixel = &picture[static_cast<size_t>(y * 960 + x) * 4];
            colours += pixel[0] ? 'r' : pixel[1] ? 'g' : pixel[2] ? 'b' : '.';
        }
        return colours;
    }
};

TEST_F(DrawTest, ChildrenCoverTheirParentInTheOrderOfTheList)
{
    GUI* box = field(root, 'r', 10, 10, 100, 101);
    GUI* first = field(box, 'g', 10, 0, 40, 40);
    field(box, 'b', 30, 0, 40, 40);
    // The box covers columns 10 to 109, the green node 20 to 59 and the blue one 40 to 79, so blue
    // wins from column 40 on.
    EXPECT_EQ(row(10, {9, 10, 20, 39, 40, 79, 80, 109, 110}), ".rggbbrr.");
    EXPECT_EQ(row(50, {20, 40}), "rr");
    first->BringToTop();
    EXPECT_EQ(row(10, {20, 40, 59, 60}), "gggb");
    first->SetVisible(FALSE);
    EXPECT_EQ(row(10, {20, 40}), "rb");
    box->SetVisible(FALSE);
    EXPECT_EQ(row(10, {20, 40}), "..");
}

TEST_F(DrawTest, ClippedNodeHidesWhatSticksOut)
{
    auto* window = field<Window>(root, 'r', 20, 30, 51, 41);
    field(window, 'g', -10, 10, 100, 15);
    field(root, 'b', 0, 100, 100, 10);
    // The child reaches from column 10 to 109, but the window cuts it to its own 20 to 70.
    EXPECT_EQ(row(40, {19, 20, 70, 71}), ".gg.");
    EXPECT_EQ(row(39, {20}), "r");
    EXPECT_EQ(row(30, {20}), "r");
    EXPECT_EQ(row(70, {20}), "r");
    EXPECT_EQ(row(71, {20}), ".");
    EXPECT_EQ(row(105, {0, 99}), "bb"); // drawn after it, unclipped
    window->showsChildren = FALSE;
    EXPECT_EQ(row(40, {20}), "r");
}

TEST_F(DrawTest, HiddenNodeDoesNotBlinkBackIntoView)
{
    GUI* box = field(root, 'r', 10, 10, 100, 101);
    const UINT blink = box->AutoBlink(12, 2, 0);
    std::string seen;
    for (int i = 0; i < 6; ++i)
        seen += row(20, {20});
    EXPECT_EQ(seen, "..rrr.");
    // The blink is still running here and is then stopped; neither its steps nor its end may show
    // the hidden box.
    box->SetVisible(FALSE);
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(row(20, {20}), ".");
    box->StopAction(blink);
    EXPECT_EQ(row(20, {20}), ".");
}

TEST_F(DrawTest, NodeMayDieWhileItIsDrawn)
{
    struct Mayfly : GUI
    {
        BOOL OnRender(LONG, LONG, LONG, LONG) override
        {
            // The node was made with new, and nothing of it is used after this. Drawing must still
            // reach the next sibling.
            delete this;
            return TRUE;
        }
    };
    field<Mayfly>(root, 'r', 50, 50, 10, 10);
    GUI* rest = field(root, 'g', 10, 10, 10, 10);
    frame();
    EXPECT_EQ(row(15, {15}), "g");
    EXPECT_EQ(root->GetNextChild(nullptr), rest);
}
