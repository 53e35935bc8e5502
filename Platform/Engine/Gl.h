#pragma once

// Drawing goes straight to OpenGL ES 1.1; without a context the calls below do nothing, so the
// whole scene graph runs in tests.

#include "Geometry.h"

#include <cstdint>

namespace engine::gl {

// The scissor test is on for the whole run; each frame starts with the whole window.
void scissor(int x, int y, int width, int height);
void enable(uint32_t capability);
void blendFunction(uint32_t source, uint32_t destination);
void lineWidth(float width);
void colour(float red, float green, float blue, float alpha);
// In the space of the node that draws, with the present colour and line width.
void line(Point from, Point to);

} // namespace engine::gl
