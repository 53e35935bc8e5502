/*
 * Checks the text controls: counting and cutting UTF-8, limits and ellipsis, the bitmap font, the
 * sharpness of drawn characters, and outlines made of several text layers. Each test makes a node
 * under root at 100,50, sets its text, and reads back what the control kept. Most settings take
 * effect only with the next SetText, so the tests often set a node's own text again. Expected
 * widths are measured with the same font rather than written down. The drawing tests compare
 * pixels of the finished picture instead.
 */
#include "BMText.h"
#include "BorderFont.h"
#include "CalledFrom.h"
#include "GuiTest.h"
#include "TextCtrl.h"

#include "Files.h"

#include <cstring>

using testing::ElementsAre;

class TextTest : public GuiTest
{
protected:
    void SetUp() override
    {
        // The resource path comes first, so that the base class already sets up with it.
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        GuiTest::SetUp();
    }
    template <class Text = uiTextCtrl> Text* text(LONG w, LONG h, const char* content = "")
    {
        auto* node = new Text;
        node->Create("text", w, h, nullptr, nullptr);
        root->AppendChild(node, 100, 50);
        // The text is set after the node has been attached, so its corner must stay at 100,50
        // while the text changes its size.
        node->SetText(content, 0);
        return node;
    }
    static float width(const std::string& text, float size = 16)
    {
        // 16 is the size a text control has until SetFontSize is called, so the default fits fresh
        // nodes.
        return CTextSprite::getStringSize(text, "Thonburi", size).width;
    }
    static std::string repeated(const char* text, int times)
    {
        std::string all;
        for (; times > 0; --times)
            all += text;
        return all;
    }
};

TEST_F(TextTest, CharactersAreCountedInUtf8)
{
    struct
    {
        // The numbers are the count of characters, the bytes of the first and of the last
        // character, and the bytes of the first two together. In "a中b" these are 3, 1, 1 and 1 + 3
        // = 4. Two continuation bytes without a lead count as no character but are still stepped
        // over as one unit of 2 bytes.
        const char* text;
        UINT characters, first, last, two;
    } const cases[] = {
        {"", 0, 0, 0, 0},     {"a", 1, 1, 1, 1},       {"\u00e9", 1, 2, 2, 2},
        {"a中b", 3, 1, 1, 4}, {"中文字😀", 4, 3, 4, 6}, {"\xb8\xad", 0, 2, 2, 2}, // half a character
    };
    for (const auto& [text, characters, first, last, two] : cases) {
        const auto bytes = static_cast<UINT>(std::strlen(text));
        EXPECT_EQ(utf8CharCount(text), characters) << text;
        EXPECT_EQ(utf8FirstCharBytes(text), first) << text;
        EXPECT_EQ(utf8LastCharBytes(text, bytes), last) << text;
        EXPECT_EQ(utf8PrefixBytes(text, 2), two) << text;
    }
}

TEST_F(TextTest, TextsKeepWholeCharactersUpToTheirLimit)
{
    auto* ttf = text(0, 0);
    auto* bitmap = text<uiBMText>(0, 0);
    // One below, at and one above the default limit of 512. The limit counts characters, not
    // bytes: 512 of these take 1536 bytes.
    for (const int characters : {511, 512, 513}) {
        const std::string given = repeated("中", characters);
        const std::string kept = repeated("中", std::min(characters, 512));
        EXPECT_EQ(ttf->SetText(given.c_str(), 0), utf8CharCount(kept.c_str()));
        EXPECT_EQ(bitmap->SetText(given.c_str(), 0), utf8CharCount(kept.c_str()));
        EXPECT_EQ(ttf->GetText(), kept);
        EXPECT_EQ(bitmap->GetText(), kept);
    }
    ttf->SetLineLimit(2);
    EXPECT_EQ(ttf->GetTextLength(), 512u); // until the next text
    // The control is handed a pointer to its own text, so it must cope with a source that it is
    // about to overwrite.
    ttf->SetText(ttf->GetText(), 0);
    EXPECT_STREQ(ttf->GetText(), "中中");
    ttf->SetLineLimit(9);
    // The position is in bytes: 3 stands just behind the first character, which takes three. The
    // result is the new count of characters.
    EXPECT_EQ(ttf->InsertText(3, "ab", 0), 4u);
    EXPECT_STREQ(ttf->GetText(), "中ab中");
    EXPECT_EQ(ttf->Format("%d局%s", 3, "!"), 3u);
    ttf->SetLineLimit(2000);
    // With the limit at 2000, what cuts here is the room for formatted text. 1 + 340 * 3 is 1021
    // bytes, and another character would make 1024, so the cut falls back to a whole character.
    ttf->Format("a%s", repeated("中", 400).c_str()); // 1201 bytes
    EXPECT_EQ(ttf->GetText(), "a" + repeated("中", 340));
    ttf->ClearText();
    EXPECT_EQ(ttf->GetTextLength(), 0u);
}

TEST_F(TextTest, WideTextsEndInDots)
{
    const std::string whole = "听牌后不能换牌Abc";
    auto* node = text(0, 0);
    node->SetEndEllipsis(TRUE);
    node->SetText(whole.c_str(), 0);
    EXPECT_EQ(node->GetText(), whole); // there is no box

    // The cast drops a fraction of a pixel, and the text must still count as fitting.
    node->SetDimensions({static_cast<LONG>(width(whole)), 20});
    node->SetText(whole.c_str(), 0);
    EXPECT_EQ(node->GetText(), whole);

    // Room for four characters and the dots, each rounded down, plus 3 pixels of slack. The slack
    // is too small for a fifth character of size 16.
    const LONG box = static_cast<LONG>(width("听牌后不")) + static_cast<LONG>(width("...")) + 3;
    node->SetDimensions({box, 20});
    node->SetText(whole.c_str(), 0);
    EXPECT_STREQ(node->GetText(), "听牌后不...");
    EXPECT_EQ(node->GetSize(), (tagSIZE{box, 20}));

    // No character fits into 3 pixels; the dots are shown all the same.
    node->SetDimensions({3, 20});
    node->SetText(whole.c_str(), 0);
    EXPECT_STREQ(node->GetText(), "...");
}

TEST_F(TextTest, ALongNameLeavesItsScoreWhole)
{
    const LONG box = static_cast<LONG>(width("（开心豆:999999）")) + 1;
    // The box is as wide as the longest score and two lines high, each with one pixel to spare, so
    // the score can stand whole on the second line.
    auto* node = text(box, 2 * CTextSprite::getStringSize("名", "Thonburi", 16).height + 1);
    node->SetEndEllipsis(TRUE);
    node->SetText("江边（开心豆:5）", 0);
    EXPECT_STREQ(node->GetText(), "江边\n（开心豆:5）");
    node->SetText("一位名字特别特别长的玩家（开心豆:999999）", 0);
    const std::string shown = node->GetText();
    // Only both ends are compared, because where the name is cut depends on the widths in the
    // font.
    EXPECT_TRUE(shown.starts_with("一位名字")) << shown;
    EXPECT_TRUE(shown.ends_with("...\n（开心豆:999999）")) << shown;
}

TEST_F(TextTest, NewSettingsShowWithTheNextText)
{
    auto* node = text(0, 0, "和牌");
    EXPECT_EQ(node->GetSize(), (tagSIZE{static_cast<LONG>(width("和牌")), 20}));
    node->SetFontSize(40);
    // The old height stays until the text is set again; then it goes from 20 to 50 while the top
    // left corner keeps its place.
    EXPECT_EQ(node->GetGuiH(), 20);
    node->SetText(node->GetText(), 0);
    EXPECT_EQ(node->GetSize(), (tagSIZE{static_cast<LONG>(width("和牌", 40)), 50}));
    EXPECT_EQ(node->GetStartPos(), (tagPOINT{100, 50}));
    EXPECT_EQ(node->GetWorldPos(), (tagPOINT{100, 50}));

    EXPECT_EQ(node->SetTextColor(0xFF3366CC), 0x3366CCu);
    for (const TextLayout layout : {TEXT_NEAR, TEXT_CENTER, TEXT_FAR}) {
        node->SetHorzLayout(layout);
        EXPECT_EQ(node->GetHorzLayout(), layout);
    }

    uiTextCtrl copy;
    // The last argument is the node to copy from. Its text, size, layout and font size win over
    // the 1 by 1 given here, and both sprites share one texture.
    copy.Create("copy", 1, 1, nullptr, static_cast<GUI*>(node));
    EXPECT_STREQ(copy.GetText(), "和牌");
    EXPECT_EQ(copy.GetSize(), node->GetSize());
    EXPECT_EQ(copy.GetHorzLayout(), TEXT_FAR);
    EXPECT_EQ(copy.GetFontSize(), 40u);
    EXPECT_EQ(copy.GetSprite()->texture(), node->GetSprite()->texture());
}

// ---- Bitmap font

class BMTextTest : public TextTest
{
protected:
    static const CBMFontSprite& label(const uiBMText* node)
    {
        // The label is the first child of the node's sprite. The cast is unchecked, so this is
        // only for nodes whose font was loaded.
        return *static_cast<CBMFontSprite*>(node->GetSprite()->children().front());
    }
    // Left and right edge of what is drawn, in the node.
    static std::pair<float, float> extent(const uiBMText* node)
    {
        // Glyph boxes are in the label's coordinates, and the label itself is scaled and shifted,
        // so they are carried over into the node's. Without glyphs the left edge stays greater
        // than the right one.
        const engine::Transform toNode = label(node).toParent();
        float left = 1e6;
        float right = -1e6;
        for (const engine::Node* glyph : label(node).children()) {
            const engine::Rect box = toNode.apply(glyph->boundingBox());
            left = std::min(left, box.x);
            right = std::max(right, box.x + box.width);
        }
        return {left, right};
    }
    static int lines(const uiBMText* node)
    {
        // The division is cut to a whole number, so a line may be somewhat higher than the font
        // size without counting as two.
        return static_cast<int>(label(node).contentSize().height / label(node).getFontSize());
    }
};

TEST_F(BMTextTest, SizesComeFromTheBoxOrTheText)
{
    auto* node = text<uiBMText>(0, 0, "123");
    const engine::Size size = label(node).contentSize();
    EXPECT_EQ(node->GetSize(), (tagSIZE{LONG(size.width), LONG(size.height)}));
    EXPECT_EQ(node->GetStartPos(), (tagPOINT{100, 50}));
    // A height of 0 means the height of the text, while the width of 200 is fixed.
    node->SetDimensions({200, 0});
    EXPECT_EQ(node->GetDimensions(), (tagSIZE{200, LONG(size.height)}));
    EXPECT_EQ(node->GetWorldPos(), (tagPOINT{100, 50}));
    EXPECT_EQ(label(node).position().y, size.height); // at the top

    node->SetFontSize(label(node).getFontSize() * 2);
    EXPECT_EQ(label(node).scaleX(), 2);
    // The label draws its sizes by scaling. Each whole size must come back exactly and not one
    // short through rounding.
    for (UINT fontSize = 1; fontSize < 100; ++fontSize) {
        node->SetFontSize(fontSize);
        EXPECT_EQ(node->GetFontSize(), fontSize);
    }

    uiBMText nothing;
    // A font file that can't be found still gives a working node that keeps its text, but its font
    // size stays 0.
    EXPECT_TRUE(nothing.Create("", 10, 10, nullptr, const_cast<char*>("Fonts/missing.fnt")));
    nothing.SetFontSize(20);
    nothing.SetText("text", 0);
    EXPECT_STREQ(nothing.GetText(), "text");
    EXPECT_EQ(nothing.GetFontSize(), 0u);
}

// At every font size, also while the node itself is scaled.
TEST_F(BMTextTest, TextsStayInTheirBox)
{
    for (const UINT size : {16, 24, 36, 60}) {
        auto* node = text<uiBMText>(200, 100);
        node->SetScale(0.5f);
        node->SetFontSize(size);
        for (const TextLayout layout : {TEXT_NEAR, TEXT_CENTER, TEXT_FAR}) {
            SCOPED_TRACE(testing::Message() << size << " " << layout);
            node->SetHorzLayout(layout);
            node->SetEndEllipsis(FALSE);
            node->SetText("88", 0);
            const auto [left, right] = extent(node);
            const float room = 200 - (right - left);
            // The formula relies on the three layouts being -1, 0 and 1. With 100 pixels to spare
            // the left edge is expected at 0, 50 or 100.
            EXPECT_NEAR(left, room * static_cast<float>(layout + 1) / 2, 6);

            // Without the ellipsis a long text breaks into lines; with it, further below, it stays
            // on one line.
            node->SetText(repeated("东南西北中发白", 3).c_str(), 0);
            EXPECT_GT(lines(node), 1);
            EXPECT_GE(extent(node).first, 0);
            EXPECT_LE(extent(node).second, 200);

            node->SetEndEllipsis(TRUE);
            node->SetText("东1南2西3北4中5发6白东南西北中发白东南西北中发白", 0);
            EXPECT_EQ(lines(node), 1);
            EXPECT_GE(extent(node).first, 0);
            EXPECT_LE(extent(node).second, 200);
            // The dots must not cut too early: less than three characters' width may stay unused.
            EXPECT_GT(extent(node).second - extent(node).first, 200 - 3 * float(size));
        }
    }
    auto* narrow = text<uiBMText>(40, 40);
    narrow->SetEndEllipsis(TRUE);
    narrow->SetText("东南西", 0);
    EXPECT_EQ(label(narrow).children().size(), 4u); // the first character and the dots
}

TEST_F(BMTextTest, CharactersHaveColourAndScale)
{
    auto* node = text<uiBMText>(0, 0, "一二三");
    node->SetTextColor(0xFF00FF00);
    EXPECT_EQ(node->GetTextColor(), 0x00FF00u);
    EXPECT_EQ(node->SetCharColor(1, 0xFF112233), 0x112233u);
    EXPECT_EQ(node->GetCharColor(2), 0x00FF00u);
    EXPECT_EQ(node->SetCharScale(1, 1.5f), 1.5f);
    // Three characters have the indices 0 to 2, so 3 changes nothing and gives 0.
    EXPECT_EQ(node->SetCharColor(3, 0x112233), 0u);
    EXPECT_EQ(node->SetCharScale(3, 2), 0);
    node->SetAlpha(99, FALSE);
    EXPECT_EQ(label(node).glyph(0)->opacity(), 99);
}

// ---- Drawing

class TextDrawTest : public TextTest
{
protected:
    // The display is chosen in the constructor because SetUp runs after it.
    TextDrawTest() { display = engine::Director::Display::OffScreen; }

    // The pixels that the text covers, line by line.
    template <class Text>
    std::vector<std::vector<uint8_t>> pixels(UINT size, FLOAT scale, const char* content = "鹏8")
    {
        // The previous text has to go first, or it would be in the picture as well.
        root->RemoveAllChilds(TRUE);
        auto* node = text<Text>(0, 0);
        node->SetFontSize(size);
        node->SetText(content, 0);
        node->SetScale(scale);
        frame(2);
        const std::vector<uint8_t> picture = engine::Director::instance().picture();
        std::vector<std::vector<uint8_t>> lines;
        for (size_t y = 0; y < 640; ++y) {
            std::vector<uint8_t> line;
            // Four bytes make a pixel and the first is red, so x 2 in row 1 is read at (960 + 2) *
            // 4 = 3848. Dark pixels and empty rows are left out, which makes the result
            // independent of where the text stands.
            for (size_t x = 0; x < 960; ++x)
                if (const uint8_t red = picture[(y * 960 + x) * 4])
                    line.push_back(red);
            if (!line.empty())
                lines.push_back(line);
        }
        return lines;
    }
};

// What a small window shows of a large text is as sharp as a small text.
TEST_F(TextDrawTest, CharactersAreDrawnForThePixelsThatTheyTake)
{
    const auto small = pixels<uiTextCtrl>(20, 1);
    // Guards against two empty pictures being found equal.
    EXPECT_GT(small.size(), 15u);
    // 80 * 0.25 and 10 * 2 both come to 20 pixels, so all three pictures must match pixel for
    // pixel.
    EXPECT_EQ(pixels<uiTextCtrl>(80, 0.25f), small);
    EXPECT_EQ(pixels<uiTextCtrl>(10, 2), small);
    const auto bitmap = pixels<uiBMText>(30, 1); // characters of 24
    EXPECT_EQ(bitmap, pixels<uiTextCtrl>(24, 1));
    EXPECT_EQ(pixels<uiBMText>(60, 0.5f), bitmap);
}

TEST_F(TextDrawTest, InASmallWindowABracketStandsBesideItsNumber)
{
    const auto covered = [this](const char* content) {
        size_t sum = 0;
        for (const auto& line : pixels<uiTextCtrl>(36, 5 / 18.f, content))
            sum += line.size();
        return sum;
    };
    // The text is drawn at 36 * 5 / 18 = 10 pixels. If the bracket ran into the last digit, shared
    // pixels would count once and the sum would be too small.
    EXPECT_EQ(covered("12800）"), covered("12800") + covered("）"));
}

// ---- Outlines

class BorderFontTest : public TextTest
{
protected:
    static uiTextCtrl* layer(uiBorderFont* node, UINT index)
    {
        return static_cast<uiTextCtrl*>(node->GetChildByIndex(index));
    }
    uiBorderFont* outlined(LONG style)
    {
        auto* node = new uiBorderFont;
        node->Create("text", 0, 0, nullptr, nullptr);
        // Distances and style have to be set before the node is attached, since a later change of
        // style has no effect on the layers.
        node->SetDistanceX(2);
        node->SetDistanceY(3);
        node->SetBorderStyle(static_cast<uiBorderFont::BorderStyle>(style));
        root->AppendChild(node, 100, 50);
        return node;
    }
};

TEST_F(BorderFontTest, CopiesStandAroundTheText)
{
    // Layer positions in child order for distances 2 and 3; the last one is the text, the others
    // are its border. For style 8 they lie on the steps -4, -2, 0 across and -6, -3, 0 down, with
    // the text in the middle and none at 0,0. Style 2 makes no layers, so setting a text colour
    // gives 0 there.
    const std::map<LONG, std::vector<tagPOINT>> cases{
        {1, {{-2, -3}}},
        {2, {}},
        {3, {{0, -3}, {-2, 0}, {-2, -3}}},
        {8, {{-4, -6}, {-2, -6}, {-4, -3}, {0, -6}, {-4, 0}, {0, -3}, {-2, 0}, {-2, -3}}},
    };
    for (const auto& [style, places] : cases) {
        SCOPED_TRACE(style);
        uiBorderFont* node = outlined(style);
        node->SetBorderStyle(uiBorderFont::BORDER_OUTLINE); // too late
        node->SetFontSize(30);
        node->SetText("自摸", 0); // the node grows
        EXPECT_EQ(node->SetTextColor(0xFFD700), places.empty() ? 0 : 0xFFD700u);
        EXPECT_EQ(node->SetBorderColor(0x102030), 0x102030u);
        std::vector<tagPOINT> found;
        for (UINT i = 0; i < node->GetChildTotal(); ++i) {
            found.push_back(layer(node, i)->GetStartPos());
            const bool isText = i + 1 == node->GetChildTotal();
            EXPECT_EQ(layer(node, i)->GetTextColor(), isText ? 0xFFD700u : 0x102030u);
            EXPECT_EQ(layer(node, i)->GetSize(), node->GetSize());
        }
        EXPECT_EQ(found, places);
    }
}

TEST_F(BorderFontTest, LayersShowTheSameText)
{
    uiBorderFont* node = outlined(3);
    const auto expectSame = [&](const char* text, const CalledFrom& = {}) {
        EXPECT_STREQ(node->GetText(), text);
        for (UINT i = 0; i < 3; ++i)
            EXPECT_STREQ(layer(node, i)->GetText(), text);
    };
    node->SetLineLimit(4);
    node->SetText("一二三四五", 0);
    expectSame("一二三四");
    // With the limit of 4 already reached, an insertion at the front pushes out the last
    // character, in every layer alike.
    node->InsertText(0, "零", 0);
    expectSame("零一二三");
    node->SetFontSize(24);
    node->SetText(node->GetText(), 0); // its own text, which is replaced meanwhile
    expectSame("零一二三");
    node->SetEndEllipsis(TRUE);
    node->SetDimensions({40, 30});
    node->Format("%d番", 88888);
    expectSame(node->GetText());
    EXPECT_TRUE(std::string(node->GetText()).ends_with("..."));
    node->ClearText();
    expectSame("");

    // A node that is attached again keeps its layers.
    root->RemoveChild(node, FALSE);
    root->AppendChild(node, 0, 0);
    EXPECT_EQ(node->GetChildTotal(), 3u);
    node->AutoFaceOut(2, 0);
    frame(5);
    EXPECT_FALSE(node->IsVisible() || layer(node, 0)->IsVisible() || layer(node, 2)->IsVisible());
    node->AutoFaceIn(2, 0);
    EXPECT_TRUE(node->IsVisible() && layer(node, 0)->IsVisible() && layer(node, 2)->IsVisible());
    // Turning the border off hides the text layer as well, yet the node itself remains visible.
    node->SetBorderRender(FALSE);
    EXPECT_TRUE(node->IsVisible());
    EXPECT_FALSE(layer(node, 2)->IsVisible());

    node->RemoveAllChilds(TRUE);
    frame();
    // The layers are gone by now, so text and colour must no longer be passed on to them.
    node->SetText("五", 0);
    EXPECT_EQ(node->SetTextColor(1), 0u);
}
