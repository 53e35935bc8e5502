#pragma once

// Drawing on OpenGL ES 2. Without a context the calls below do nothing, so the whole scene
// graph runs in tests.
//
// Quads that follow each other with the same texture and blend function go out in one draw call.
// Whatever changes the state of GL in between first draws those that wait.

#include "Geometry.h"

#include <cstdint>

namespace engine {

class Texture;

struct BlendFunction
{
    uint32_t source;
    uint32_t destination;

    friend bool operator==(BlendFunction a, BlendFunction b) = default;
};
// For premultiplied pixels: GL_ONE, GL_ONE_MINUS_SRC_ALPHA.
inline constexpr BlendFunction kPremultiplied{1, 0x0303};

namespace gl {

// The scissor test is on for the whole run; each frame starts with the whole window.
void scissor(int x, int y, int width, int height);
void enable(uint32_t capability);
// For lines; quads bring their own.
void blendFunction(uint32_t source, uint32_t destination);
void lineWidth(float width);
void colour(float red, float green, float blue, float alpha);
// In the space of the node that draws, with the present colour and line width.
void line(Point from, Point to);

struct Corner
{
    Point position;                           // in the space of the node that draws
    Point texture;                            // 0 to 1 from the top left of the picture
    uint8_t colour[4] = {255, 255, 255, 255}; // premultiplied red, green, blue, alpha

    void setColour(Colour tint, uint8_t opacity);
};

// Corners in the order of the letter Z.
void quad(Texture& texture, BlendFunction blend, const Corner (&corners)[4]);
// The same with positions in pixels that the player sees, y up.
void quadOnScreen(Texture& texture, BlendFunction blend, const Corner (&corners)[4]);

// The way from the space of the node that draws to the window.
void pushTransform(const Transform& toParent);
void popTransform();
Transform transform();
// And on to the pixels that the player sees, who may give the window another size.
Transform toScreen();

// For the window and the director. openContext again after the context was lost.
void openContext();
void closeContext();
bool hasContext();
// window: as the game knows it; shown: the part of the real one that shows it, y up.
void beginFrame(Size window, const Rect& shown);
void flush();

} // namespace gl
} // namespace engine
