/*
 * Renders placed texts into small pictures and judges placement by what can be seen in them.
 * draw() lets Text::place set the glyphs and copies their alpha from the font page into a bitmap
 * of the placed size; inkOf() then finds the inked rectangle and linesIn() turns the height into a
 * number of lines. Drawing and measuring share one font and kSize, without which their sizes could
 * not be compared. Decoding and the lookup of installed fonts are checked directly, without a
 * picture.
 */
#include "Font.h"
#include "Text.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

namespace {

constexpr float kSize = 20;

// The placed text as a picture.
Ref<Texture> draw(const std::string& text, Size box = {}, TextAlign align = TextAlign::Left)
{
    const PlacedText placed = Text::place(text, box, align, "Thonburi", kSize);
    const int width = static_cast<int>(placed.size.width);
    const int height = static_cast<int>(placed.size.height);
    std::vector<uint8_t> pixels(static_cast<size_t>(width) * height * 4);
    for (const auto& [character, pen] : placed.glyphs) {
        const GlyphPicture glyph = Font::at("Thonburi", kSize).picture(character);
        // A glyph without a page has nothing to copy, and the code below would dereference the
        // null page.
        if (!glyph.page)
            continue;
        const int left = static_cast<int>(pen.x + glyph.corner.x);
        const int top = static_cast<int>(pen.y + glyph.corner.y);
        // The far edges are cut to the picture and the loops start at 0 or later, so a glyph that
        // sticks out loses its outer pixels instead of writing outside the vector.
        const int right = std::min(left + static_cast<int>(glyph.rect.width), width);
        const int bottom = std::min(top + static_cast<int>(glyph.rect.height), height);
        for (int y = std::max(0, top); y < bottom; ++y)
            for (int x = std::max(0, left); x < right; ++x) {
                // Steps from the picture back to the page. With the glyph's rect at (10, 5) on a
                // page 256 wide, left 2 and top 3, the pixel (4, 3) reads row 5 and column 12,
                // which is index 5 * 256 + 12 = 1292.
                const int from = (static_cast<int>(glyph.rect.y) + y - top) * glyph.page->width() +
                                 static_cast<int>(glyph.rect.x) + x - left;
                uint8_t& alpha = pixels[(static_cast<size_t>(y) * width + x) * 4 + 3];
                // Where glyph rectangles overlap the stronger alpha wins, so the clear margin of a
                // later glyph does not erase the ink of its neighbour.
                alpha = std::max(alpha, glyph.page->pixels()[static_cast<size_t>(from) * 4 + 3]);
            }
    }
    return Ref<Texture>::adopt(new Texture(width, height, std::move(pixels)));
}

Size measure(const std::string& text)
{
    return Text::measure(text, "Thonburi", kSize);
}

// Where something is drawn.
Rect inkOf(const Texture& texture)
{
    // Starts inside out, so a picture without ink gets a negative width (-20 for one 20 wide) and
    // fails a check for a width above 0. Right and bottom are exclusive, hence the + 1 below.
    int left = texture.width(), top = texture.height(), right = 0, bottom = 0;
    for (int y = 0; y < texture.height(); ++y)
        for (int x = 0; x < texture.width(); ++x)
            if (texture.pixels()[(y * texture.width() + x) * 4 + 3] > 0) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    return {float(left), float(top), float(right - left), float(bottom - top)};
}

// Lines that the text takes in a box of this width.
int linesIn(float width, const std::string& text)
{
    // The box has no height of its own, so the height of the picture comes from the lines alone.
    return static_cast<int>(draw(text, {width, 0})->size().height / measure("x").height);
}

} // namespace

TEST(TextTest, IsAsLargeAsMeasured)
{
    for (const char* text : {"麻将", "Mahjong 13 番", "两行\n文字，第二行更长", "！"}) {
        EXPECT_EQ(draw(text)->size(), measure(text)) << text;
        EXPECT_GT(inkOf(*draw(text)).width, 0) << text;
    }
    EXPECT_EQ(measure("").width, 0);
    EXPECT_FLOAT_EQ(measure("麻将ab").width, measure("麻将").width + measure("ab").width);
}

TEST(TextTest, AnEmptyTextHasItsBoxAndAFontSizeOfNothingDoesNoHarm)
{
    const auto place = [](const char* text, Size box, float size) {
        return Text::place(text, box, TextAlign::Left, "", size);
    };
    EXPECT_EQ(place("", {}, kSize).size, measure(""));
    EXPECT_EQ(place("", {80, 30}, kSize).size, (Size{80, 30}));
    EXPECT_EQ(place("a", {}, 0).glyphs.size(), 1u);
}

TEST(TextTest, WrapsBetweenIdeographsAndAtBlanks)
{
    const float four = measure("麻麻麻麻").width;
    EXPECT_EQ(linesIn(four, "麻麻麻麻"), 1);
    EXPECT_EQ(linesIn(four, "麻麻麻麻麻"), 2);
    // A box exactly as wide as the text must not wrap it, but one unit less must.
    EXPECT_EQ(linesIn(four - 1, "麻麻麻麻"), 2);
    EXPECT_EQ(linesIn(four, "麻麻麻麻\n"), 2);
    // A full stop takes the character before it along.
    EXPECT_EQ(linesIn(measure("麻麻").width, "麻麻。"), 2);

    const float word = measure("winning").width;
    EXPECT_EQ(linesIn(word + 1, "winning tile"), 2);
    EXPECT_EQ(linesIn(word, "a winning"), 2);
    EXPECT_EQ(linesIn(word / 2 + 5, "winning"), 2) << "a word wider than the box is cut";
    EXPECT_EQ(linesIn(1, "麻将"), 2) << "one character a line at least";
}

TEST(TextTest, KeepsBracketsAtTheEndTogether)
{
    const Size box{measure("（开心豆:12800）").width + 1, 0};
    // The wrapped text has to match, pixel for pixel, the one with a line break before the
    // bracket.
    EXPECT_EQ(draw("玩家1号（开心豆:12800）", box)->pixels(),
              draw("玩家1号\n（开心豆:12800）", box)->pixels());
    EXPECT_EQ(draw("（一）二（三）", {measure("（一）二（三）").width, 0})->size().height,
              measure("一").height);
}

TEST(TextTest, StandsInItsBox)
{
    const Size box{200, 61};
    const Rect left = inkOf(*draw("胡", box, TextAlign::Left));
    const Rect centre = inkOf(*draw("胡", box, TextAlign::Centre));
    const Rect right = inkOf(*draw("胡", box, TextAlign::Right));
    EXPECT_LT(left.x, 3);
    EXPECT_NEAR(centre.x + centre.width / 2, 100, 1.5);
    EXPECT_GT(right.x + right.width, 197);
    for (const Rect& ink : {left, centre, right})
        EXPECT_NEAR(ink.y + ink.height / 2, 30.5, 1.5);
    // In a box lower than the line it stays in the middle and whole.
    EXPECT_EQ(inkOf(*draw("胡", {40, 20})).height, left.height);
    // Of too many lines the first ones are seen.
    EXPECT_LT(inkOf(*draw("胡\n胡\n胡\n胡", {40, 40})).y, 5);
}

TEST(TextTest, DecodesWhatIsUtf8)
{
    // Each byte that cannot be decoded becomes one U+FFFD and decoding goes on with the next, so
    // the "!" survives behind two bad bytes.
    const struct
    {
        std::string utf8;
        std::u32string text;
    } cases[] = {
        {"a中\xf0\x9f\x80\x84", U"a中\U0001F004"}, // a tile
        {"\xe4\xb8", U"\ufffd\ufffd"},             // cut off
        {"\xc0\xaf!", U"\ufffd\ufffd!"},           // a detour to "/"
        {"\xed\xa0\x80", U"\ufffd\ufffd\ufffd"},   // half a pair
        {"\x80\xff", U"\ufffd\ufffd"},
    };
    for (const auto& [utf8, text] : cases)
        EXPECT_EQ(Text::decode(utf8), text);
}

TEST(TextTest, AFontIsInstalledWhereTextsGetIt)
{
    EXPECT_TRUE(Font::isInstalled("Noto Sans CJK SC"));
    EXPECT_FALSE(Font::isInstalled("Noto Sans CJK JP")); // lies in the same file
}
