/*
 * Draws bodies, joker marks and symbols of the tiles, packs them into one atlas and registers each
 * as a frame of an animation. makeTiles draws every symbol once on a canvas of its own, through
 * the table of suits, and shrinks it to a hand size and a table size half as wide and high; the
 * table pictures are then turned by quarters for the four seats. Frames get their numbers from the
 * order of the calls to Sheet::add, so the order of suits, ranks and sides is part of the result.
 * Coordinates are in units of the face, with y growing downwards.
 */
#include "TileArt.h"

#include "Atlas.h"
#include "Canvas.h"
#include "Fonts.h"
#include "ResourceFile.h"

namespace {

// A tile lies on the table: its face, and below it the edge that the player sees. Symbols are
// drawn on the face alone, so that every body can carry them.
constexpr float kFaceWidth = 96;
constexpr float kFaceHeight = 112;
// Only drawBody adds this to its canvas: an upright body is 112 + 16 = 128 high, while symbols and
// joker marks have the size of the face and so share the body's top left corner.
constexpr float kEdge = 16;
constexpr Vec kCentre{kFaceWidth / 2, kFaceHeight / 2};
// Goes to each canvas here and comes back in makeTiles as the divisor for the hand, and doubled as
// the one for the table.
constexpr int kDrawnLarger = 4;

constexpr Colour kInk = rgb(0x1c2f4f);
constexpr Colour kRed = rgb(0xc4262e);
constexpr Colour kGreen = rgb(0x1b7a4b);
constexpr Colour kBlue = rgb(0x1f559c);
constexpr Colour kIvory = rgb(0xfffaeb);

// --- dots -------------------------------------------------------------------------------------

void drawDot(Canvas& canvas, Vec centre, float radius, Colour colour)
{
    // The order makes the rings, as each disc covers the middle of the one before. With radius 21,
    // colour shows from 21 to 16.8, ivory from there to 13.9, and colour again inside.
    canvas.fill(disc(centre, radius), colour);
    canvas.fill(disc(centre, radius * 0.8f), kIvory);
    canvas.fill(disc(centre, radius * 0.66f), colour);
    for (int i = 0; i < 6; ++i) {
        // Petals reach from 0.23 to 0.49 of the radius, so they touch neither the middle disc,
        // which ends at 0.14, nor the ivory ring, which begins at 0.66.
        const Vec petal = Vec{0, radius * 0.36f}.turned(i * 60.0f);
        canvas.fill(disc(centre + petal, radius * 0.13f), kIvory);
    }
    canvas.fill(disc(centre, radius * 0.14f), kIvory);
}

// Built from the rim inwards, since each pair of discs wipes out the middle of what was drawn
// before. The outer leaves end at 33, inside the ivory of 33.5; the red ones end at 15, inside the
// ivory of 16.
void drawOneDot(Canvas& canvas)
{
    canvas.fill(disc(kCentre, 37), kGreen);
    canvas.fill(disc(kCentre, 33.5f), kIvory);
    for (int i = 0; i < 16; ++i) {
        const Vec out = Vec{0, 1}.turned(i * 22.5f);
        // The two colours alternate all the way round because the number of leaves is even.
        canvas.fill(leaf(kCentre + out * 19, kCentre + out * 33, 7), i % 2 ? kBlue : kGreen);
    }
    canvas.fill(disc(kCentre, 19), kRed);
    canvas.fill(disc(kCentre, 16), kIvory);
    for (int i = 0; i < 8; ++i) {
        const Vec out = Vec{0, 1}.turned(i * 45.0f);
        canvas.fill(leaf(kCentre + out * 3, kCentre + out * 15, 7.5f), kRed);
    }
    canvas.fill(disc(kCentre, 4.5f), kIvory);
    canvas.fill(disc(kCentre, 2.6f), kRed);
}

// The place of one dot or stick in the tables kDots and kSticks, in units of the face.
struct Mark
{
    float x, y;
    Colour colour;
    // In degrees, around the mark's own centre. Only drawStick reads it.
    float turn = 0;
};

// --- bamboos ----------------------------------------------------------------------------------

void drawStick(Canvas& canvas, const Mark& mark, float length)
{
    const Vec centre{mark.x, mark.y};
    const Colour light = mix(mark.colour, kIvory, 0.55f);
    const float half = length / 2;
    // Lays out the stick as if it stood upright around {0, 0}, then turns and moves the point. It
    // moves only centres, so the boxes must get mark.turn as well.
    const auto at = [&](float x, float y) { return centre + Vec{x, y}.turned(mark.turn); };
    // The two halves stop 0.8 short of the middle and of the ends. With length 40 the one below
    // the middle runs from 0.8 to 19.2.
    for (const float side : {-1.0f, 1.0f})
        canvas.fill(box(at(0, side * half / 2), {4.8f, half / 2 - 0.8f}, 2.8f, mark.turn),
                    mark.colour);
    // Nodes close those gaps and reach 1.9 past each end, so a stick of length 40 takes up 43.8.
    // The rows in kSticks must leave room for that.
    for (const float node : {-half, 0.0f, half})
        canvas.fill(box(at(0, node), {6.6f, 1.9f}, 1.7f, mark.turn), mark.colour);
    for (const float side : {-1.0f, 1.0f})
        canvas.fill(stroke(at(-0.8f, side * half * 0.28f), at(-0.8f, side * half * 0.74f), 1.5f),
                    light);
}

// A peacock with its train spread.
void drawOneBamboo(Canvas& canvas)
{
    const Vec root{48, 78};
    // Nine feathers, 20 degrees apart, from -80 to 80. The middle one is 64 long and the outermost
    // are 64 - 4 * 5.5 = 42, which rounds the train.
    for (int i = -4; i <= 4; ++i) {
        const Vec out = Vec{0, -1}.turned(i * 20.0f);
        const float length = 64.0f - std::abs(i) * 5.5f;
        // For negative odd numbers i % 2 is -1, which also counts as true, so the colours
        // alternate on both sides of the middle.
        canvas.fill(leaf(root + out * 8, root + out * length, 14),
                    i % 2 ? kGreen : mix(kGreen, kBlue, 0.35f));
        canvas.fill(stroke(root + out * 18, root + out * (length - 20), 1.2f),
                    mix(kGreen, kIvory, 0.65f));
        canvas.fill(disc(root + out * (length - 11), 5), kIvory);
        canvas.fill(disc(root + out * (length - 11), 3.9f), kRed);
        canvas.fill(disc(root + out * (length - 11), 1.7f), kIvory);
    }
    canvas.fill(stroke({43, 92}, {41, 103}, 2), kRed);
    canvas.fill(stroke({53, 92}, {55, 103}, 2), kRed);
    canvas.fill(stroke({36, 103}, {43, 103}, 2), kRed);
    canvas.fill(stroke({53, 103}, {60, 103}, 2), kRed);
    // The body comes after feathers and legs, to lie over their roots. The ivory leaf is larger
    // than the blue one and stays visible as a rim that parts the body from the train.
    canvas.fill(leaf({48, 40}, {48, 101}, 31), kIvory);
    canvas.fill(leaf({48, 43}, {48, 98}, 26), kBlue);
    canvas.fill(disc({48, 46}, 7.4f), kBlue);
    for (int i = -1; i <= 1; ++i) {
        const Vec tip = Vec{48, 46} + Vec{0, -15}.turned(i * 24.0f);
        canvas.fill(stroke({48, 40}, tip, 1.3f), kInk);
        canvas.fill(disc(tip, 2), kRed);
    }
    canvas.fill(disc({45.4f, 45}, 1.6f), kIvory);
    canvas.fill(disc({50.6f, 45}, 1.6f), kIvory);
    canvas.fill(leaf({48, 47}, {48, 55}, 4.4f), rgb(0xe5a32c));
    for (int i = 0; i < 3; ++i)
        canvas.fill(outline(disc({48, 60 + i * 9.0f}, 5.5f), 1.3f), mix(kBlue, kIvory, 0.6f));
}

// --- flowers and seasons ----------------------------------------------------------------------

void drawBlossom(Canvas& canvas, Vec centre, float radius, int petals, Colour inner, Colour outer)
{
    for (int i = 0; i < petals; ++i) {
        const Vec out = Vec{0, -1}.turned(i * 360.0f / petals);
        // The shade depends on the distance from the blossom's centre, not the petal's, so petals
        // that overlap have the same colour where they meet.
        const auto paint = [=](Vec p) { return mix(inner, outer, (p - centre).length() / radius); };
        canvas.fillWith(disc(centre + out * (radius * 0.6f), radius * 0.42f), paint);
    }
    canvas.fill(disc(centre, radius * 0.3f), inner);
    for (int i = 0; i < petals; ++i) {
        // The half step puts the stamens between the petals: with five petals they stand at 36,
        // 108 degrees and so on.
        const Vec out = Vec{0, -1}.turned((i + 0.5f) * 360.0f / petals);
        canvas.fill(stroke(centre, centre + out * (radius * 0.45f), radius * 0.05f), rgb(0xb5651d));
        canvas.fill(disc(centre + out * (radius * 0.45f), radius * 0.07f), rgb(0xe5a32c));
    }
}

// The base of the leaf is at from: the paler vein starts there and stops at 0.8 of the length, so
// swapping the two points moves the bare tip to the other end.
void drawLeaf(Canvas& canvas, Vec from, Vec to, float width, Colour colour)
{
    canvas.fill(leaf(from, to, width), colour);
    canvas.fill(stroke(from, from + (to - from) * 0.8f, width * 0.09f), mix(colour, kIvory, 0.5f));
}

constexpr Colour kBark = rgb(0x6d4630);
constexpr Colour kPink = rgb(0xe0567c);
constexpr Colour kPale = rgb(0xfbd3dc);

// Branches go first, so that the blossoms and buds lie over them.
void drawPlum(Canvas& canvas)
{
    canvas.fill(stroke({20, 102}, {46, 74}, 5), kBark);
    canvas.fill(stroke({46, 74}, {78, 58}, 3.4f), kBark);
    canvas.fill(stroke({46, 74}, {44, 50}, 2.6f), kBark);
    drawBlossom(canvas, {45, 80}, 17, 5, kPale, kPink);
    drawBlossom(canvas, {72, 58}, 12, 5, kPale, kPink);
    canvas.fill(disc({44, 50}, 4.5f), kPink);
    canvas.fill(disc({60, 92}, 3.6f), kPink);
}

void drawOrchid(Canvas& canvas)
{
    const Vec root{46, 104};
    drawLeaf(canvas, root, {14, 66}, 7, kGreen);
    drawLeaf(canvas, root, {28, 50}, 7, kGreen);
    drawLeaf(canvas, root, {84, 74}, 7, kGreen);
    canvas.fill(stroke(root, {58, 60}, 2), kGreen);
    const Colour violet = rgb(0x7d4aa5);
    for (int i = 0; i < 5; ++i) {
        const Vec out = Vec{0, -1}.turned(i * 72.0f);
        // Violet petals are leaves too, which gives them a vein. They start 2 away from the
        // centre, and the yellow disc drawn last hides where they meet.
        drawLeaf(canvas, Vec{60, 62} + out * 2, Vec{60, 62} + out * 20, 10, violet);
    }
    canvas.fill(disc({60, 62}, 3.6f), rgb(0xf0c24b));
}

void drawChrysanthemum(Canvas& canvas)
{
    canvas.fill(stroke({48, 72}, {44, 105}, 3), kGreen);
    drawLeaf(canvas, {45, 98}, {18, 90}, 11, kGreen);
    drawLeaf(canvas, {45, 100}, {74, 96}, 11, kGreen);
    // The largest ring comes first, so that the shorter petals lie on top of it.
    for (const float radius : {25.0f, 18.0f, 11.0f})
        for (int i = 0; i < 14; ++i) {
            // 14 steps of 25.7 degrees make 359.8, nearly a full turn. The radius shifts each ring
            // by its own angle: 50, 36 and 22 degrees.
            const Vec out = Vec{0, -1}.turned(i * 25.7f + radius * 2);
            // The colour darkens outwards, and every second petal is lighter by 0.25: the outer
            // ring mixes at 1 and 0.75, the inner one at 0.44 and 0.19.
            canvas.fill(leaf(Vec{49, 68} + out * 2, Vec{49, 68} + out * radius, 6.5f),
                        mix(rgb(0xf7c948), rgb(0xd9822b), radius / 25 - (i % 2) * 0.25f));
        }
    canvas.fill(disc({49, 68}, 4), rgb(0xb5651d));
}

void drawBambooPlant(Canvas& canvas)
{
    for (const auto& [x, top] : {std::pair{38.0f, 46.0f}, {54.0f, 54.0f}})
        for (float y = 104; y > top; y -= 15) {
            // Each step of 15 holds a box 13.2 high, and the 1.8 left over shows as the joint. For
            // a top of 46 the steps begin at 104, 89, 74 and 59.
            canvas.fill(box({x, y - 7}, {2.9f, 6.6f}, 1.8f), kGreen);
            canvas.fill(stroke({x - 0.8f, y - 11}, {x - 0.8f, y - 4}, 1.1f),
                        mix(kGreen, kIvory, 0.6f));
        }
    drawLeaf(canvas, {56, 60}, {84, 54}, 8, kGreen);
    drawLeaf(canvas, {56, 60}, {80, 72}, 8, kGreen);
    drawLeaf(canvas, {38, 62}, {14, 72}, 8, kGreen);
    drawLeaf(canvas, {38, 62}, {16, 54}, 8, kGreen);
    drawLeaf(canvas, {56, 86}, {82, 92}, 8, kGreen);
}

void drawSpring(Canvas& canvas)
{
    canvas.fill(stroke({16, 60}, {48, 74}, 3.6f), kBark);
    canvas.fill(stroke({48, 74}, {82, 100}, 2.6f), kBark);
    drawLeaf(canvas, {30, 67}, {24, 88}, 9, rgb(0x58a55c));
    drawLeaf(canvas, {66, 88}, {82, 74}, 9, rgb(0x58a55c));
    drawLeaf(canvas, {66, 88}, {56, 104}, 9, rgb(0x58a55c));
    drawBlossom(canvas, {49, 74}, 17, 5, rgb(0xffffff), rgb(0xf08ca8));
}

void drawSummer(Canvas& canvas)
{
    // What the disc and the box have in common: the disc gives the curved top at y 84, the box
    // cuts it flat at 104. The gradient covers just that range.
    canvas.fillWith(both(disc({48, 122}, 38), box({48, 93}, {34, 11}, 2)),
                    downwards(rgb(0x3c9a63), kGreen, 84, 104));
    // Petals are drawn in pairs from the sides inwards, the upright one last, so that it lies in
    // front.
    for (const float turn : {-62.0f, 62.0f, -36.0f, 36.0f, 0.0f}) {
        const Vec out = Vec{0, -1}.turned(turn);
        const auto paint = downwards(kPink, kPale, 54, 92);
        // The darker leaf is longer and wider than the one painted over it, which leaves a rim
        // around each petal.
        canvas.fill(leaf(Vec{48, 92}, Vec{48, 92} + out * 39, 19), rgb(0xb93a63));
        canvas.fillWith(leaf(Vec{48, 91}, Vec{48, 91} + out * 36, 16), paint);
    }
}

void drawAutumn(Canvas& canvas)
{
    const Vec root{48, 84};
    canvas.fill(stroke(root, {42, 105}, 2.4f), kBark);
    for (const auto& [turn, length] : {std::pair{-104.0f, 22.0f},
                                       {104.0f, 22.0f},
                                       {-52.0f, 33.0f},
                                       {52.0f, 33.0f},
                                       {0.0f, 39.0f}}) {
        const Vec tip = root + Vec{0, -length}.turned(turn);
        // Each lobe starts a little behind the root, by 0.12 of its length, so that the five
        // overlap there without a hole. The gradient goes by height on the tile, so it runs on
        // from lobe to lobe.
        canvas.fillWith(leaf(root + (root - tip) * 0.12f, tip, 15),
                        downwards(rgb(0xd8412f), rgb(0xee9a32), 48, 96));
    }
    for (const float turn : {-52.0f, 0.0f, 52.0f})
        canvas.fill(stroke(root, root + Vec{0, -26}.turned(turn), 1.2f), rgb(0xfbe3b0));
}

void drawWinter(Canvas& canvas)
{
    const Vec centre{48, 76};
    for (int i = 0; i < 6; ++i) {
        const Vec out = Vec{0, -1}.turned(i * 60.0f);
        canvas.fill(stroke(centre, centre + out * 28, 3), rgb(0x3f8fc9));
        // Twigs are turned from the arm's own direction, 45 degrees to either side, so the same
        // lines serve all six arms.
        for (const float side : {-45.0f, 45.0f}) {
            canvas.fill(stroke(centre + out * 17, centre + out * 17 + out.turned(side) * 9, 2.4f),
                        rgb(0x3f8fc9));
            canvas.fill(stroke(centre + out * 9, centre + out * 9 + out.turned(side) * 6, 2),
                        rgb(0x3f8fc9));
        }
    }
    canvas.fill(disc(centre, 4), kIvory);
    canvas.fill(disc(centre, 2.6f), rgb(0x3f8fc9));
}

// --- the table of faces -----------------------------------------------------------------------

const std::vector<Mark> kDots[] = {
    {},
    {{48, 31, kGreen}, {48, 81, kBlue}},
    {{26, 26, kBlue}, {48, 56, kRed}, {70, 86, kGreen}},
    {{28, 30, kBlue}, {68, 30, kGreen}, {28, 82, kGreen}, {68, 82, kBlue}},
    {{26, 27, kBlue}, {70, 27, kGreen}, {48, 56, kRed}, {26, 85, kGreen}, {70, 85, kBlue}},
    {{30, 24, kGreen},
     {66, 24, kGreen},
     {30, 58, kRed},
     {66, 58, kRed},
     {30, 90, kRed},
     {66, 90, kRed}},
    {{22, 19, kGreen},
     {48, 29, kGreen},
     {74, 39, kGreen},
     {32, 66, kRed},
     {64, 66, kRed},
     {32, 94, kRed},
     {64, 94, kRed}},
    {{32, 18, kBlue},
     {64, 18, kBlue},
     {32, 43, kBlue},
     {64, 43, kBlue},
     {32, 68, kBlue},
     {64, 68, kBlue},
     {32, 93, kBlue},
     {64, 93, kBlue}},
    {{20, 24, kGreen},
     {48, 24, kGreen},
     {76, 24, kGreen},
     {20, 56, kRed},
     {48, 56, kRed},
     {76, 56, kRed},
     {20, 88, kBlue},
     {48, 88, kBlue},
     {76, 88, kBlue}},
};
// Indexed by rank - 1 like kDots. The first is 0 because rank 1 has no marks there. The size must
// suit the rows: at rank 8 they are 25 apart, and dots of 12.2 leave 0.6 between them.
constexpr float kDotRadius[] = {0, 21, 18, 18, 15.5f, 15.5f, 12.8f, 12.2f, 13.2f};

// Indexed by rank - 1. Rank 1 is empty, as drawOneBamboo draws it; each other entry has as many
// marks as its rank.
const std::vector<Mark> kSticks[] = {
    {},
    {{48, 31, kGreen}, {48, 81, kBlue}},
    {{48, 31, kBlue}, {30, 81, kGreen}, {66, 81, kGreen}},
    {{30, 31, kBlue}, {66, 31, kGreen}, {30, 81, kGreen}, {66, 81, kBlue}},
    {{24, 31, kGreen}, {72, 31, kBlue}, {48, 56, kRed}, {24, 81, kBlue}, {72, 81, kGreen}},
    {{24, 31, kGreen},
     {48, 31, kGreen},
     {72, 31, kGreen},
     {24, 81, kBlue},
     {48, 81, kBlue},
     {72, 81, kBlue}},
    {{48, 21, kRed},
     {24, 56, kGreen},
     {48, 56, kBlue},
     {72, 56, kGreen},
     {24, 91, kGreen},
     {48, 91, kBlue},
     {72, 91, kGreen}},
    {{20, 31, kGreen},
     {39, 31, kGreen, 33},
     {57, 31, kGreen, -33},
     {76, 31, kGreen},
     {20, 81, kBlue},
     {39, 81, kBlue, -33},
     {57, 81, kBlue, 33},
     {76, 81, kBlue}},
    {{24, 21, kGreen},
     {48, 21, kRed},
     {72, 21, kBlue},
     {24, 56, kGreen},
     {48, 56, kRed},
     {72, 56, kBlue},
     {24, 91, kGreen},
     {48, 91, kRed},
     {72, 91, kBlue}},
};
// In step with kSticks. Ranks 7 and 9 have three rows, 35 apart, and need the shorter sticks: 27
// and the nodes make 30.8.
constexpr float kStickLength[] = {0, 40, 40, 40, 40, 40, 27, 40, 27};

void drawCharacterTile(Canvas& canvas, int rank)
{
    // In UTF-32 each of these characters is one element, so rank - 1 finds it directly: rank 5
    // gives the element at 4.
    constexpr std::u32string_view kNumbers = U"一二三四五六七八九";
    canvas.character(kNumbers[rank - 1], kSerif, 45, {48, 29}, kInk, 1.12f);
    canvas.character(U'萬', kSerif, 48, {48, 81}, kRed, 1.1f);
}

void drawDotTile(Canvas& canvas, int rank)
{
    // At rank 1 the loop below finds an empty list, so the large dot stays alone. Bamboos work the
    // same way.
    if (rank == 1)
        drawOneDot(canvas);
    for (const Mark& mark : kDots[rank - 1])
        drawDot(canvas, {mark.x, mark.y}, kDotRadius[rank - 1], mark.colour);
}

void drawBambooTile(Canvas& canvas, int rank)
{
    if (rank == 1)
        drawOneBamboo(canvas);
    for (const Mark& mark : kSticks[rank - 1])
        drawStick(canvas, mark, kStickLength[rank - 1]);
}

void drawWind(Canvas& canvas, int rank)
{
    canvas.character(U"東南西北"[rank - 1], kSerif, 76, kCentre, kInk, 1.02f);
}

void drawDragon(Canvas& canvas, int rank)
{
    // Ranks 1 and 2 are characters; rank 3 falls through to an empty double frame, whose knots sit
    // on the corners of the inner one.
    if (rank < 3) {
        canvas.character(U"中發"[rank - 1], kSerif, 78, kCentre, rank == 1 ? kRed : kGreen);
        return;
    }
    canvas.fill(outline(box(kCentre, {29, 40}, 6), 6), kBlue);
    canvas.fill(outline(box(kCentre, {21.5f, 32.5f}, 3), 1.8f), kBlue);
    for (const float x : {-1.0f, 1.0f})
        for (const float y : {-1.0f, 1.0f})
            canvas.fill(disc(kCentre + Vec{x * 21.5f, y * 32.5f}, 4), kBlue);
}

void drawFlower(Canvas& canvas, int rank)
{
    // The pictures, the characters and the numbers below are three lists in one order. Rank 6
    // takes drawOrchid, the sixth character and the number 2. The pictures stay below about y 42,
    // which keeps the top free for the writing.
    constexpr void (*kPictures[])(Canvas&) = {drawSpring,        drawSummer,     drawAutumn,
                                              drawWinter,        drawPlum,       drawOrchid,
                                              drawChrysanthemum, drawBambooPlant};
    kPictures[rank - 1](canvas);
    canvas.character(
        U"春夏秋冬梅蘭菊竹" [rank - 1], kSerif, 28, { 24, 24 }, rank > 4 ? kInk : kRed);
    canvas.character(
        U"12341234" [rank - 1], kSerif, 20, { 78, 22 }, rank > 4 ? kInk : kRed);
}

// makeTiles calls draw with each rank from 1 to count. The draw functions index their tables by
// rank - 1 without a check, so count must not exceed what they hold.
struct Suit
{
    int count;
    void (*draw)(Canvas&, int rank);
};
// In the order of the tile codes.
constexpr Suit kSuits[] = {{9, drawCharacterTile}, {9, drawBambooTile}, {9, drawDotTile},
                           {4, drawWind},          {3, drawDragon},     {8, drawFlower}};

// --- bodies -----------------------------------------------------------------------------------

enum class Side { Front, Back };

// The slab's layers as seen from above, from the table up: the one that lies on the table shows
// only its edge.
Canvas drawBody(float width, float height, Side side)
{
    Canvas canvas(width, height + kEdge, kDrawnLarger);
    // A rounded box given by its top and bottom, as wide as the canvas but for the inset. The box
    // itself takes a centre and half sizes, hence the divisions.
    const auto slab = [width](float top, float bottom, float inset = 0.6f) {
        return box({width / 2, (top + bottom) / 2}, {width / 2 - inset, (bottom - top) / 2}, 9);
    };
    const auto jade = downwards(rgb(0x2d9c6a), rgb(0x0f5c3a), height + 6, height + kEdge);
    const auto bone = downwards(rgb(0xe9d9b2), rgb(0xc4aa74), height - 2, height + kEdge);
    const bool front = side == Side::Front;
    // Where the upper layer of the edge ends and the lower begins. With a height of 112, a front
    // shows bone down to 121 and jade below; a back shows jade down to 119 and bone below.
    const float seam = height + (front ? 9 : 7);
    const float end = height + kEdge - 0.6f;
    if (front) {
        // From the table up: each slab hides all but the bottom strip of the one before. The tops
        // at 20 and 16 don't show, since the face covers them.
        canvas.fillWith(slab(20, end), jade);
        canvas.fillWith(slab(16, seam), bone);
        canvas.fill(slab(0.6f, height), rgb(0xd3c196));
        canvas.fillWith(slab(1.5f, height - 1, 1.5f),
                        downwards(rgb(0xffffff), rgb(0xfff5dd), 0, height));
        canvas.fillWith(box({width / 2, height / 2}, {width / 2 - 5, height / 2 - 5.5f}, 6),
                        downwards(rgb(0xfffdf6), rgb(0xf9efd8), 0, height), 4);
        return canvas;
    }
    canvas.fillWith(slab(20, end), bone);
    canvas.fillWith(slab(16, seam), downwards(rgb(0x17744a), rgb(0x0f5236), height, seam));
    canvas.fill(slab(0.6f, height), rgb(0x0f5c3a));
    canvas.fillWith(slab(1.5f, height - 1, 1.5f),
                    downwards(rgb(0x53bd8b), rgb(0x23895a), 0, height));
    const auto field = box({width / 2, height / 2}, {width / 2 - 5, height / 2 - 5.5f}, 6);
    canvas.fillWith(field, downwards(rgb(0x2f9f6c), rgb(0x1d7c50), 0, height), 3);
    // A lattice of coins, as on silk.
    const auto lattice = [width, height](Vec p) {
        constexpr float kCoin = 16;
        const Vec q = p - Vec{width / 2, height / 2};
        float nearest = kCoin;
        // Two grids of circles with radius 8, the second shifted by half a cell, so that they
        // cross. The nearer circle counts.
        for (const Vec shift : {Vec{0, 0}, Vec{kCoin / 2, kCoin / 2}}) {
            // std::remainder folds a coordinate into -8 to 8, also left of and above the middle,
            // so each cell has its circle around its own centre.
            const Vec cell{std::remainder(q.x + shift.x, kCoin),
                           std::remainder(q.y + shift.y, kCoin)};
            nearest = std::min(nearest, std::abs(cell.length() - kCoin / 2));
        }
        return nearest - 0.5f;
    };
    const auto inner = box({width / 2, height / 2}, {width / 2 - 11, height / 2 - 11.5f}, 4);
    canvas.fill(both(inner, lattice), rgb(0xc9f2dc, 0.4f));
    canvas.fill(outline(inner, 1.4f), rgb(0xc9f2dc, 0.6f));
    return canvas;
}

// A tile that stands before a player at the side, its back to the middle of the table.
Canvas drawStanding(bool backToTheRight)
{
    constexpr float kWidth = 44, kTop = 72, kHeight = 120;
    Canvas canvas(kWidth, kHeight, kDrawnLarger);
    const auto part = [](float top, float bottom) {
        return box({kWidth / 2, (top + bottom) / 2}, {kWidth / 2 - 0.6f, (bottom - top) / 2}, 6);
    };
    const auto layered = [backToTheRight](Colour bone, Colour jade) {
        return [=](Vec p) {
            // Runs from 0 at the bone side to 1 at the jade side, whichever way the tile looks.
            const float depth = (backToTheRight ? p.x : kWidth - p.x) / kWidth;
            // Jade begins at 0.6 of the width. Multiplied by the width, the change takes a single
            // unit, from 26.4 to 27.4, instead of a slow blend; this counts on mix holding factors
            // within 0 to 1.
            return mix(bone, jade, (depth - 0.6f) * kWidth);
        };
    };
    // The whole tile in darker colours first, then its upper part down to kTop, and a lighter
    // panel on that.
    canvas.fillWith(part(8, kHeight - 0.6f), layered(rgb(0xcdb684), rgb(0x12603e)));
    canvas.fillWith(part(0.6f, kTop), layered(rgb(0xb79f6a), rgb(0x0f5236)));
    canvas.fillWith(box({kWidth / 2, kTop / 2}, {kWidth / 2 - 2.4f, kTop / 2 - 3}, 5),
                    layered(rgb(0xfffaec), rgb(0x39a876)), 3);
    return canvas;
}

// Lies over the corner of a joker.
void drawJokerMark(Canvas& canvas)
{
    // A shadow: half transparent, one unit lower and larger than the disc that covers it.
    canvas.fill(disc({77, 19}, 16), rgb(0x8a4b08, 0.35f), 5);
    canvas.fill(disc({77, 18}, 15), rgb(0xa8650f));
    canvas.fillWith(disc({77, 18}, 13.6f), downwards(rgb(0xffe9a0), rgb(0xf0a92e), 4, 32));
    canvas.character(U'財', kSerif, 20, {77, 18}, rgb(0xa3201f));
}

// --- the atlas --------------------------------------------------------------------------------

struct Picture
{
    int width;
    int height;
    // Four bytes for each pixel, row after row without gaps; turnedRight relies on this.
    std::vector<uint8_t> pixels;
};

// The division drops any remainder, so a canvas should measure a multiple of times.
Picture shrink(const Canvas& canvas, int times)
{
    const int width = canvas.width() / times, height = canvas.height() / times;
    return {width, height, canvas.shrunk(width, height)};
}

// A quarter turn clockwise, with width and height swapped. For a picture 2 wide and 3 high, the
// result's top left pixel is the one in column 0, row 2, the bottom left.
Picture turnedRight(const Picture& picture)
{
    Picture result{picture.height, picture.width, {}};
    for (int y = 0; y < result.height; ++y)
        for (int x = 0; x < result.width; ++x) {
            const auto* pixel =
                &picture
                     .pixels[(static_cast<size_t>(picture.height - 1 - x) * picture.width + y) * 4];
            // Appends, so the loops must go through the result row by row.
            result.pixels.insert(result.pixels.end(), pixel, pixel + 4);
        }
    return result;
}

constexpr const char* kTexture = "Mahjong.Tiles";

// Joins the atlas and the list of frames: what add gets back from the atlas goes straight into the
// resources, so no picture is without a frame. The atlas reaches the disk only with save.
class Sheet
{
public:
    explicit Sheet(ResourceFile& resources) : m_resources(resources) {}

    // The next frame of an animation.
    void add(const std::string& animation, const Picture& picture)
    {
        m_resources.addFrame("Mahjong." + animation, kTexture,
                             m_atlas.add(picture.pixels, picture.width, picture.height));
    }

    void save(const std::string& file) const { m_atlas.save(file); }

private:
    // Only a reference: the resource file must outlive the sheet.
    ResourceFile& m_resources;
    Atlas m_atlas{1024, 2};
};

} // namespace

void makeTiles(const std::string& folder, ResourceFile& resources)
{
    constexpr int kHand = kDrawnLarger;
    constexpr int kTable = 2 * kDrawnLarger;
    Sheet sheet(resources);
    resources.addTexture(kTexture, "Mahjong/tiles.png");
    // Front comes first, so in each of the three body animations its frame is followed by that of
    // the back.
    for (const Side side : {Side::Front, Side::Back}) {
        const Canvas upright = drawBody(kFaceWidth, kFaceHeight, side);
        // Drawn anew with the sides swapped, not turned: the edge must stay at the bottom, where
        // the player sees it. It measures 112 by 96 + 16.
        const Canvas sideways = drawBody(kFaceHeight, kFaceWidth, side);
        sheet.add("HandBody", shrink(upright, kHand));
        sheet.add("NearBody", shrink(upright, kTable));
        sheet.add("SideBody", shrink(sideways, kTable));
    }
    sheet.add("LeftStanding", shrink(drawStanding(true), kTable));
    sheet.add("RightStanding", shrink(drawStanding(false), kTable));
    Canvas joker(kFaceWidth, kFaceHeight, kDrawnLarger);
    drawJokerMark(joker);
    sheet.add("HandJoker", shrink(joker, kHand));
    sheet.add("NearJoker", shrink(joker, kTable));

    // Keeps the small symbols, in the order of the suits, for the four passes below.
    std::vector<Picture> onTable;
    for (const Suit& suit : kSuits)
        for (int rank = 1; rank <= suit.count; ++rank) {
            // A new canvas for each symbol, so that nothing is left of the one before.
            Canvas symbol(kFaceWidth, kFaceHeight, kDrawnLarger);
            suit.draw(symbol, rank);
            sheet.add("HandFace", shrink(symbol, kHand));
            onTable.push_back(shrink(symbol, kTable));
        }
    // Each pass adds all symbols and then turns them in place, so the order of the seats sets the
    // angle: near 0, left 90, across 180 and right 270 degrees clockwise.
    for (const char* seat : {"NearFace", "LeftFace", "AcrossFace", "RightFace"})
        for (Picture& picture : onTable) {
            sheet.add(seat, picture);
            picture = turnedRight(picture);
        }
    // Must follow the last add, or later pictures would have frames but be missing from the file.
    sheet.save(folder + "/tiles.png");
}
