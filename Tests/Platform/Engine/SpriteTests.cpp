/*
 * Draws sprites into a window off screen and compares single pixels of the picture that is read
 * back. show() puts a sprite into the scene, draw() runs a frame and fetches the picture, and at()
 * and fieldsAt() look into it, so they need a draw() before them. Places in the tests count from
 * the top left while nodes count from the bottom left, and show() converts between the two.
 */
#include "Sprite.h"

#include "Director.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr Colour kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255}, kWhite{255, 255, 255},
    kBlack{0, 0, 0};

// Fields of one colour each, so that no filter can blur what the tests look at.
constexpr int kField = 10;

// The number of rows follows from the colours, so their count must be a multiple of the columns.
Ref<Texture> fields(int columns, const std::vector<Colour>& colours, uint8_t alpha = 255)
{
    const int rows = static_cast<int>(colours.size()) / columns;
    std::vector<uint8_t> pixels;
    for (int y = 0; y < rows * kField; ++y) {
        for (int x = 0; x < columns * kField; ++x) {
            // With two columns the pixel 12,3 gives 3 / 10 * 2 + 12 / 10 = 1, the second colour.
            // The whole division has to come before the multiplication.
            const Colour colour = colours[y / kField * columns + x / kField];
            pixels.insert(pixels.end(), {colour.red, colour.green, colour.blue, alpha});
        }
    }
    return Ref<Texture>::adopt(new Texture(columns * kField, rows * kField, pixels));
}

// Draws without a display. Points are counted from the top left, like those of a picture.
class SpriteTest : public ::testing::Test
{
protected:
    static constexpr int kWidth = 120, kHeight = 80;

    void SetUp() override
    {
        ASSERT_TRUE(Director::instance().openWindow(kWidth, kHeight, Director::Display::OffScreen));
        m_scene = Ref<Scene>::adopt(new Scene);
        Director::instance().runScene(m_scene.get());
    }

    void TearDown() override { Director::instance().closeWindow(); }

    Ref<Sprite> show(const Ref<Texture>& texture, Point corner, Rect rect = {})
    {
        const auto sprite = Ref<Sprite>::adopt(new Sprite);
        // A rectangle without width stands for the whole texture.
        if (rect.width == 0)
            rect = {0, 0, texture->size().width, texture->size().height};
        sprite->initWithTexture(texture.get(), rect);
        // The position is that of the centre, with y upwards: a sprite of 20 by 20 at the corner
        // 30,20 goes to 40, 80 - 20 - 10 = 50.
        sprite->setPosition({corner.x + rect.width / 2, kHeight - corner.y - rect.height / 2});
        m_scene->addChild(sprite.get());
        return sprite;
    }

    // A sprite that clips itself and draws a caret, as the screens' controls do.
    void showClipped()
    {
        struct Clipped : Sprite
        {
            void draw() override
            {
                // Counted from the bottom left of the window, this leaves the 15 left columns of
                // the ten top rows.
                gl::scissor(0, kHeight - 10, 15, 10);
                Sprite::draw();
                // Opens the clip again; otherwise the line below and the sprites drawn later would
                // be cut as well.
                gl::scissor(0, 0, kWidth, kHeight);
                gl::colour(0, 1, 0, 1);
                gl::lineWidth(4);
                gl::line({30.5f, 0}, {30.5f, 20});
            }
        };
        const auto clipped = Ref<Clipped>::adopt(new Clipped);
        clipped->initWithTexture(m_fields.get(), {0, 0, 20, 20});
        clipped->setPosition({10, kHeight - 10});
        m_scene->addChild(clipped.get());
    }

    void draw()
    {
        Director::instance().frame(0);
        m_picture = Director::instance().picture();
        ASSERT_EQ(m_picture.size(), kWidth * kHeight * 4u);
    }

    Colour at(int x, int y) const
    {
        const uint8_t* pixel = &m_picture[(y * kWidth + x) * 4];
        return {pixel[0], pixel[1], pixel[2]};
    }

    // The colours in the middle of four fields, row by row.
    std::vector<Colour> fieldsAt(int x, int y) const
    {
        // The middles lie 5 and 15 pixels from the corner, well away from the edges of a field.
        const int near = kField / 2, far = near + kField;
        return {at(x + near, y + near), at(x + far, y + near), at(x + near, y + far),
                at(x + far, y + far)};
    }

    Ref<Scene> m_scene;
    std::vector<uint8_t> m_picture;
    // Made with the fixture, before SetUp opens a window: a texture can be built from pixels
    // without a graphics context.
    const Ref<Texture> m_fields = fields(2, {kRed, kGreen, kBlue, kWhite});
};

} // namespace

namespace engine {

// Has to be in the namespace of Colour for GoogleTest to find it. The conversion to int prints
// numbers instead of characters.
void PrintTo(Colour colour, std::ostream* out)
{
    *out << int{colour.red} << ' ' << int{colour.green} << ' ' << int{colour.blue};
}

} // namespace engine

TEST_F(SpriteTest, CoversExactlyItsRectangle)
{
    show(m_fields, {30, 20});
    draw();
    EXPECT_EQ(fieldsAt(30, 20), (std::vector{kRed, kGreen, kBlue, kWhite}));
    // The sprite covers 30 to 49 and 20 to 39. Both corner pixels must be filled and the
    // neighbours outside black, so a shift by a single pixel is noticed.
    EXPECT_EQ(at(30, 20), kRed);
    EXPECT_EQ(at(49, 39), kWhite);
    for (const auto& [x, y] : {std::pair{29, 20}, {30, 19}, {50, 39}, {49, 40}})
        EXPECT_EQ(at(x, y), kBlack) << x << ", " << y;
}

TEST_F(SpriteTest, FlipsTurnsAndScales)
{
    show(m_fields, {0, 0})->setFlipX(true);
    show(m_fields, {20, 0})->setFlipY(true);
    show(m_fields, {40, 0})->setRotation(90);
    // Scaling keeps the centre at 90,40. The size becomes 40 by 60, so the sprite covers 70 to 109
    // and 10 to 69; the pixels checked lie just inside and just outside.
    const Ref<Sprite> large = show(m_fields, {80, 30});
    large->setScaleX(2);
    large->setScaleY(3);
    draw();
    EXPECT_EQ(fieldsAt(0, 0), (std::vector{kGreen, kRed, kWhite, kBlue}));
    EXPECT_EQ(fieldsAt(20, 0), (std::vector{kBlue, kWhite, kRed, kGreen}));
    EXPECT_EQ(fieldsAt(40, 0), (std::vector{kBlue, kRed, kWhite, kGreen})); // clockwise
    EXPECT_EQ(at(71, 11), kRed);
    EXPECT_EQ(at(108, 68), kWhite);
    EXPECT_EQ(at(69, 40), kBlack);
    EXPECT_EQ(at(90, 9), kBlack);
}

TEST_F(SpriteTest, ShowsAPartOfItsTextureAndRepeatsIt)
{
    show(m_fields, {0, 0}, {10, 0, 10, 20});
    const Ref<Texture> tile = fields(1, {kRed, kBlue});
    tile->setRepeat(true);
    // The rectangle is larger than the tile of 10 by 20, which is therefore repeated three times
    // across and twice down. Row 25 is row 5 of the second copy, red again.
    const Ref<Sprite> floor = show(tile, {20, 0}, {0, 0, 30, 40});
    draw();
    EXPECT_EQ(at(5, 5), kGreen);
    EXPECT_EQ(at(5, 15), kWhite);
    EXPECT_EQ(at(10, 5), kBlack);
    EXPECT_EQ(floor->contentSize(), (Size{30, 40}));
    for (const int x : {25, 45}) {
        EXPECT_EQ(at(x, 25), kRed);
        EXPECT_EQ(at(x, 35), kBlue);
    }
}

// Lines of one pixel become an even grey, not a pattern of their own.
TEST_F(SpriteTest, SmallPicturesShowAllTheirPixels)
{
    std::vector<uint8_t> lines;
    // The width is even, so odd pixels form upright white lines between transparent black ones.
    for (int i = 0; i < 64 * 64; ++i)
        lines.insert(lines.end(), 4, i % 2 ? 255 : 0);
    const auto texture = Ref<Texture>::adopt(new Texture(64, 64, lines));
    texture->setShrinks(true);
    show(texture, {0, 0})->setScale(0.25f);
    draw();
    // The sprite shrinks around 32,32 to the columns 24 to 39, and the two at the edges are left
    // out. Half of 255 is 127.5; applying the averaged transparency to the averaged colour once
    // more would give about 64.
    for (int x = 25; x < 39; ++x)
        EXPECT_NEAR(at(x, 32).red, 128, 2) << x;
}

TEST_F(SpriteTest, MixesColourOpacityAndWhatLiesBelow)
{
    show(fields(1, {kRed}), {0, 0});
    // 51 is a fifth of 255: red keeps its 255, and green and blue get a fifth of the white.
    show(fields(1, {kWhite}), {0, 0})->setOpacity(51);
    show(fields(1, {kWhite}), {20, 0})->setColour({10, 20, 30});
    show(fields(1, {kWhite}, 51), {40, 0}); // a picture that is transparent itself
    const Ref<Sprite> hidden = show(fields(1, {kWhite}), {60, 0});
    hidden->setVisible(false);
    draw();
    EXPECT_EQ(at(5, 5), (Colour{255, 51, 51}));
    EXPECT_EQ(at(25, 5), (Colour{10, 20, 30}));
    EXPECT_EQ(at(45, 5), (Colour{51, 51, 51}));
    EXPECT_EQ(at(65, 5), kBlack);
}

TEST_F(SpriteTest, DrawsChildrenByOrderInItsOwnSpace)
{
    const Ref<Sprite> parent = show(fields(2, {kRed, kRed, kRed, kRed}), {40, 20});
    const auto child = [&](Colour colour, Point position, int order) {
        const auto sprite = Ref<Sprite>::adopt(new Sprite);
        // The texture is a temporary that is gone after this statement, so the sprite has to hold
        // its own reference.
        sprite->initWithTexture(fields(1, {colour}).get(), {0, 0, kField, kField});
        sprite->setPosition(position);
        parent->addChild(sprite.get(), order);
    };
    // Positions count from the lower left corner of the parent, which is 40,40 in the picture, so
    // 5,5 is seen at 45,35. The green one has the higher order and covers the blue one, though it
    // was added first.
    child(kGreen, {5, 5}, 2);
    child(kBlue, {5, 5}, 1);
    child(kBlue, {20, 15}, -1); // half of it below its parent
    draw();
    EXPECT_EQ(at(45, 35), kGreen);
    EXPECT_EQ(at(57, 25), kRed);
    EXPECT_EQ(at(62, 25), kBlue);
}

TEST_F(SpriteTest, ClipsAndLinesActOnlyWhereTheyAreAskedFor)
{
    showClipped();
    // Drawn after the clipped sprite, it must show neither the clip nor the green of the line.
    show(m_fields, {60, 0});
    draw();
    EXPECT_EQ(at(5, 5), kRed);
    EXPECT_EQ(at(14, 5), kGreen);
    EXPECT_EQ(at(15, 5), kBlack);
    EXPECT_EQ(at(5, 10), kBlack);
    EXPECT_EQ(at(30, 10), kGreen);
    EXPECT_EQ(fieldsAt(60, 0), (std::vector{kRed, kGreen, kBlue, kWhite}));
}

TEST_F(SpriteTest, IsDrawnAgainAfterTheContextWasLost)
{
    show(m_fields, {0, 0});
    draw();
    // The sprite itself is not touched in between; the next frame has to bring back whatever the
    // graphics context held for it.
    Director::instance().resetGraphics();
    draw();
    EXPECT_EQ(fieldsAt(0, 0), (std::vector{kRed, kGreen, kBlue, kWhite}));
}

TEST_F(SpriteTest, IsInThePictureOfASmallerWindow)
{
    showClipped();
    show(m_fields, {kWidth - 2 * kField, kHeight - 2 * kField});
    // The picture of 120 by 80 now fits at half size, 60 by 40, with empty strips above and below.
    // The saved file holds the picture without the strips.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), kWidth / 2, kHeight);
    const std::string file = ::testing::TempDir() + "smaller.png";
    // Not draw(), which insists on a picture of the full size.
    Director::instance().frame(0);
    ASSERT_TRUE(Director::instance().savePicture(file));
    const Sprite* sprite = Sprite::fromFile(file);
    ASSERT_NE(sprite, nullptr);
    EXPECT_EQ(sprite->contentSize(), (Size{kWidth / 2, kHeight / 2}));
    const std::vector<uint8_t>& pixels = sprite->texture()->pixels();
    const auto seenAt = [&pixels](int x, int y) {
        const uint8_t* pixel = &pixels[(y * kWidth / 2 + x) * 4];
        return Colour{pixel[0], pixel[1], pixel[2]};
    };
    EXPECT_EQ(seenAt(kWidth / 2 - 1, kHeight / 2 - 1), kWhite);
    // The clip of 15 by 10 shrinks to 7.5 by 5: column 7 and row 4 still belong to it, column 8
    // and row 5 do not.
    EXPECT_EQ(seenAt(7, 4), kGreen);
    EXPECT_EQ(seenAt(8, 4), kBlack);
    EXPECT_EQ(seenAt(7, 5), kBlack);
    // The line is halved too, to a width of 2 around 15.25. At its full width of 4 it would reach
    // column 13.
    EXPECT_EQ(seenAt(13, 5), kBlack); // beside the caret
    EXPECT_EQ(seenAt(14, 5), kGreen);
}

TEST_F(SpriteTest, ComesFromAPictureFile)
{
    show(m_fields, {0, 0});
    draw();
    const std::string file = ::testing::TempDir() + "sprite.png";
    ASSERT_TRUE(Director::instance().savePicture(file));
    const Sprite* sprite = Sprite::fromFile(file);
    ASSERT_NE(sprite, nullptr);
    EXPECT_EQ(sprite->contentSize(), (Size{kWidth, kHeight}));
    // The file gives back the very bytes that were drawn, the transparency included.
    EXPECT_EQ(sprite->texture()->pixels(), m_picture);
    // Loading the same file again gives the same texture object, not a second copy.
    EXPECT_EQ(TextureCache::load(file), sprite->texture());
    EXPECT_EQ(Sprite::fromFile("nowhere.png"), nullptr);
    EXPECT_EQ(TextureCache::load(""), nullptr);
    EXPECT_FALSE(Director::instance().savePicture("/nowhere/picture.png"));
}
