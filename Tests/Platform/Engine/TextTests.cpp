#include "Text.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;

namespace {

constexpr float kSize = 20;

Ref<Texture> draw(const std::string& text, Size box = {}, TextAlign align = TextAlign::Left)
{
    return Text::texture(text, box, align, "Thonburi", kSize);
}

Size measure(const std::string& text)
{
    return Text::measure(text, "Thonburi", kSize);
}

// Where something is drawn.
Rect inkOf(const Texture& texture)
{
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

TEST(TextTest, EmptyTextHasATexture)
{
    EXPECT_GE(draw("")->width(), 1);
    EXPECT_EQ(draw("", {80, 30})->size(), (Size{80, 30}));
    EXPECT_NE(Text::texture("a", {}, TextAlign::Left, "", 0), nullptr);
}

TEST(TextTest, WrapsBetweenIdeographsAndAtBlanks)
{
    const float four = measure("麻麻麻麻").width;
    EXPECT_EQ(linesIn(four, "麻麻麻麻"), 1);
    EXPECT_EQ(linesIn(four, "麻麻麻麻麻"), 2);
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
