/*
 * Draws the buttons, check boxes, stretchable frames and background of the interface. Each piece
 * is painted in layers on an enlarged canvas, shrunk, and packed into one atlas; its place becomes
 * a frame of an animation. Stretchable pieces are packed whole and then listed as eight or nine
 * parts. The background has a picture of its own, because it is repeated. The order in which
 * frames are added is the order they have in the game's list.
 */
#include "SkinArt.h"

#include "Atlas.h"
#include "Canvas.h"
#include "Fonts.h"
#include "ResourceFile.h"

#include <array>

namespace {

// Drawing and shrinking both use this factor, so a button 168 wide is drawn 672 wide and comes out
// at 168 again.
constexpr int kDrawnLarger = 4;
constexpr const char* kTexture = "Skin.Atlas";

// Everything is made of what the tiles are made of: jade on bone, ivory, a line of gold.
constexpr Colour kIvory = rgb(0xfffaeb);
constexpr Colour kGold = rgb(0xf3c765);
constexpr Colour kDarkGold = rgb(0xa8752a);
constexpr Colour kDarkJade = rgb(0x0f5236);
constexpr Colour kFelt = rgb(0x0d3829);
constexpr Colour kGrey = rgb(0x7d8a84);

// A rounded box over the full width, drawn in from all four sides by the inset. Layers that share
// their bounds and differ in inset therefore leave even rims.
auto slab(float width, float top, float bottom, float inset, float corner)
{
    return box({width / 2, (top + bottom) / 2}, {width / 2 - inset, (bottom - top) / 2 - inset},
               corner);
}

// ---- Buttons

enum class Look { Normal, Pushed, Disabled };

void drawLabel(Canvas& canvas, const std::u32string& text, float size, Vec centre, Colour colour)
{
    // The 4 has to equal kDrawnLarger: the ink is measured at the size at which the canvas draws
    // it, and the results are divided back to picture units.
    const auto inkOf = [size](char32_t c) { return renderInk(c, kSansBold, int(size * 4)); };
    // The advances are summed first, so that the whole label can be centred before its first
    // character is drawn.
    float width = 0;
    for (const char32_t c : text)
        width += inkOf(c).advance / 4.0f;
    float pen = centre.x - width / 2;
    for (const char32_t c : text) {
        const Ink ink = inkOf(c);
        // The canvas wants the centre of the ink, not the pen. Ink that starts 8 after the pen and
        // is 100 wide has its centre (8 + 50) / 4 = 14.5 units further on. Vertically each
        // character is centred by its own ink.
        canvas.character(c, kSansBold, size, {pen + (ink.left + ink.width / 2.0f) / 4, centre.y},
                         colour);
        pen += ink.advance / 4.0f;
    }
}

// A tile on its back, pressed down as long as it is pushed.
Canvas drawButton(float width, float height, const std::u32string& label, Look look)
{
    Canvas canvas(width, height, kDrawnLarger);
    const float edge = 5;
    // Pushing moves the face down by 3 while the base below stays. At a height of 60 the face ends
    // at 55, or at 58 when pushed, so less of the base shows.
    const float top = look == Look::Pushed ? 3 : 0;
    const float bottom = height - edge + top;
    // Applied to the body, but not to the label, which takes its own colour below.
    const auto dyed = [look](uint32_t hex) {
        const Colour colour = rgb(hex);
        return look == Look::Disabled ? mix(colour, kGrey, 0.75f)
               : look == Look::Pushed ? mix(colour, kDarkJade, 0.25f)
                                      : colour;
    };
    canvas.fillWith(slab(width, 6, height, 0.6f, 9),
                    downwards(dyed(0xe9d9b2), dyed(0xb99f68), height - 6, height));
    // Reaches 2 below the face and so leaves a dark seam between it and the base.
    canvas.fill(slab(width, top, bottom + 2, 0.6f, 9), dyed(0x0f5236));
    canvas.fillWith(slab(width, top, bottom, 1.2f, 8.5f),
                    downwards(dyed(0x53bd8b), dyed(0x1d7c50), top, bottom));
    canvas.fillWith(slab(width, top, bottom, 4, 6),
                    downwards(dyed(0x37a873), dyed(0x1f8455), top, bottom), 2);
    canvas.fill(outline(slab(width, top, bottom, 4.5f, 5.5f), 1), dyed(0xf3c765));
    const Vec centre{width / 2, (top + bottom) / 2};
    const float size = height * 0.42f;
    // A shadow one unit lower, which has to be drawn before the label that covers it.
    drawLabel(canvas, label, size, centre + Vec{0, 1}, rgb(0x0b3d28, 0.6f));
    drawLabel(canvas, label, size, centre, look == Look::Disabled ? rgb(0xd5dad7) : kIvory);
    return canvas;
}

// The fields are unpacked by position in makeSkins, so a change of their order or number has to be
// made there too.
struct Button
{
    const char* key;
    float width;
    float height;
    const char32_t* label;
};
constexpr Button kButtons[] = {
    {"Skin.Button", 168, 60, U""},
    {"DragTool.BtnNext", 76, 36, U"下一个"},
    {"DragTool.BtnReChoose", 60, 36, U"重选"},
    {"DragTool.BtnSaveToUUI", 84, 36, U"存到UUI"},
    {"DragTool.BtnSaveToGUI", 84, 36, U"存到GUI"},
    {"DragTool.BtnSaveToTV", 76, 36, U"存到TV"},
    {"DragTool.BtnClose", 60, 36, U"退出"},
    {"DragTool.BtnSave", 60, 30, U"保存"},
};

Canvas drawCheckBox(bool checked)
{
    constexpr float kSide = 40;
    Canvas canvas(kSide, kSide, kDrawnLarger);
    // Three slabs, each ending 3 higher than the one before, show as two steps below the face.
    canvas.fill(slab(kSide, 6, kSide, 0.6f, 8), kDarkJade);
    canvas.fill(slab(kSide, 3, kSide - 3, 0.6f, 8), rgb(0xc4aa74));
    canvas.fillWith(slab(kSide, 0, kSide - 6, 0.8f, 7.5f),
                    downwards(rgb(0xffffff), rgb(0xf9efd8), 0, kSide));
    if (checked) {
        // The two strokes share the point {17, 25}, where their round ends form a smooth corner.
        canvas.fill(stroke({10, 17}, {17, 25}, 5.5f), rgb(0x1b7a4b));
        canvas.fill(stroke({17, 25}, {31, 8}, 5.5f), rgb(0x1b7a4b));
    }
    return canvas;
}

// ---- Skins that stretch: three columns and three rows. What lies in a middle must not change
// along the way in which it is stretched.

struct Stretchable
{
    const char* key;
    int side;
    int corner;
    bool filled; // with a middle piece
    void (*draw)(Canvas&, float side);
};

void drawPanel(Canvas& canvas, float side)
{
    // The shadow is inset by 3 and its softness of 6 fades 3 outwards, so it ends just at the
    // border of the picture and is not cut off.
    canvas.fill(slab(side, 0, side, 3, 14), rgb(0x04140e, 0.55f), 6);
    canvas.fill(slab(side, 0, side, 3.5f, 13), kDarkGold);
    // The later, smaller slabs cover all but a rim of this one: gold remains visible from 4.5 to 7
    // units from the border.
    canvas.fillWith(slab(side, 0, side, 4.5f, 12), downwards(kGold, rgb(0xd79f3f), 20, side - 20));
    canvas.fill(slab(side, 0, side, 7, 10), kDarkGold);
    canvas.fillWith(slab(side, 0, side, 7.8f, 9.5f),
                    downwards(rgb(0x17604a), kFelt, side / 2 - 8, side / 2 + 8));
    canvas.fill(outline(slab(side, 0, side, 12, 6), 1), rgb(0xf3c765, 0.45f));
}

// To type in.
void drawField(Canvas& canvas, float side)
{
    canvas.fill(slab(side, 0, side, 0.6f, 8), kDarkGold);
    canvas.fill(slab(side, 0, side, 1.8f, 7), rgb(0x0a2c20));
    // Centred at 2.6 and 1.6 wide, this covers 1.8 to 3.4 and so begins where the gold rim ends.
    canvas.fill(outline(slab(side, 0, side, 2.6f, 6.5f), 1.6f), rgb(0x04140e, 0.6f));
}

// Has to stand out from felt, jade and ivory alike.
void drawFocusRing(Canvas& canvas, float side)
{
    const auto edge = slab(side, 0, side, 4.5f, 10);
    // The glow fades out 7 units from the line, 11.5 from the border. That is within the corner
    // size of 18, so the middle, which is not listed for this piece, loses nothing.
    canvas.fill(outline(edge, 3), rgb(0xff8a1a, 0.8f), 11);
    // Three lines on the same edge, each narrower than the last, so that the wider ones remain as
    // rims on both sides.
    canvas.fill(outline(edge, 8), rgb(0x7a2f04));
    canvas.fill(outline(edge, 5.6f), rgb(0xffa51f));
    canvas.fill(outline(edge, 2.2f), rgb(0xfff0a8));
}

void drawChosenFrame(Canvas& canvas, float side)
{
    canvas.fill(outline(slab(side, 0, side, 1.5f, 0), 3), rgb(0x3b0d0d, 0.7f));
    canvas.fill(outline(slab(side, 0, side, 1.5f, 0), 1.6f), rgb(0xff5a4a));
    // The handles reach 8 units in from the border. They must stay within the corner size of 10,
    // or they would be stretched with the sides.
    for (const float x : {4.0f, side - 4})
        for (const float y : {4.0f, side - 4}) {
            canvas.fill(box({x, y}, {4, 4}, 1), rgb(0x8a1f17));
            canvas.fill(box({x, y}, {3, 3}, 1), rgb(0xfff1dc));
        }
}

constexpr Stretchable kStretchables[] = {
    {"Skin.Panel", 64, 24, true, drawPanel},
    {"Skin.Field", 28, 10, true, drawField},
    {"TV.TVFocus", 40, 18, false, drawFocusRing},
    {"DragTool.Circle", 24, 10, false, drawChosenFrame},
};

// ---- The picture that is repeated

// A dark veil with a grid to place things by. Both sides are powers of two, as repeating needs.
void makeBack(const std::string& file)
{
    constexpr int kSide = 32;
    Canvas canvas(kSide, kSide, 1);
    // A distance of -1 at every point gives full cover, so the veil fills the square without a
    // faded edge.
    canvas.fill([](Vec) { return -1.0f; }, rgb(0x04140e, 0.45f));
    // Covers only the first column and the first row: pixel centres at 0.5 give full cover, those
    // at 1.5 none. Repeated, these lines join to a grid with a step of 32.
    canvas.fill([](Vec p) { return std::min(p.x, p.y) - 1; }, rgb(0xc9f2dc, 0.12f));
    savePng(file, canvas.shrunk(kSide, kSide), kSide, kSide);
}

} // namespace

void makeSkins(const std::string& folder, ResourceFile& resources)
{
    // The gap of 2 keeps neighbouring pieces apart.
    Atlas atlas(512, 2);
    const auto add = [&atlas](const Canvas& canvas) {
        const int width = canvas.width() / kDrawnLarger, height = canvas.height() / kDrawnLarger;
        return atlas.add(canvas.shrunk(width, height), width, height);
    };
    // Three frames to a button, in the order normal, pushed, disabled; the check box below has
    // two, first without and then with its mark.
    for (const auto& [key, width, height, label] : kButtons)
        for (const Look look : {Look::Normal, Look::Pushed, Look::Disabled})
            resources.addFrame(key, kTexture, add(drawButton(width, height, label, look)));
    for (const bool checked : {false, true})
        resources.addFrame("DragTool.PushButton", kTexture, add(drawCheckBox(checked)));

    for (const auto& [key, side, corner, filled, draw] : kStretchables) {
        Canvas canvas(static_cast<float>(side), static_cast<float>(side), kDrawnLarger);
        draw(canvas, static_cast<float>(side));
        const Atlas::Place whole = add(canvas);
        // The bounds of the three columns, and of the rows as well. A side of 64 with a corner of
        // 24 gives 0, 24, 40, 64, so the parts measure 24, 16 and 24.
        const std::array starts{0, corner, side - corner, side};
        // Parts are listed row by row from the top left. Where there is no middle piece it is
        // skipped, and the parts after it move up by one.
        for (int row = 0; row < 3; ++row)
            for (int column = 0; column < 3; ++column)
                if (filled || row != 1 || column != 1)
                    resources.addFrame(key, kTexture,
                                       {whole.x + starts[column], whole.y + starts[row],
                                        starts[column + 1] - starts[column],
                                        starts[row + 1] - starts[row]});
    }
    // Only now does the atlas hold all the pieces. The file goes below the given folder, while the
    // list names it from the resource folder.
    atlas.save(folder + "/skins.png");
    resources.addTexture(kTexture, "Skins/skins.png");

    makeBack(folder + "/back.png");
    resources.addTexture("Skin.Back", "Skins/back.png");
    // The frame is the whole picture, so its size has to follow kSide in makeBack.
    resources.addFrame("DragTool.Back", "Skin.Back", {0, 0, 32, 32});
}
