#include "Gl.h"

#include "Texture.h"

#include <GLES/gl.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <vector>

namespace engine::gl {

namespace {

constexpr size_t kMostQuads = 4096; // in one draw call; their corners are numbered in 16 bits

struct Batch
{
    Ref<Texture> texture; // may lose its last user before it is drawn
    BlendFunction blend{};
    std::vector<Corner> corners;
};

struct State
{
    bool context = false;
    Batch batch;
    std::vector<Transform> transforms; // each up to the window
    // Quads leave GL's own colour undefined.
    float lineColour[4] = {1, 1, 1, 1};
    BlendFunction lineBlend{GL_ONE, GL_ONE_MINUS_SRC_ALPHA};
};

State& state()
{
    static State& instance = *new State;
    return instance;
}

// Two triangles for each quad.
const std::vector<uint16_t>& cornerNumbers()
{
    static const std::vector<uint16_t> numbers = [] {
        std::vector<uint16_t> result;
        for (size_t first = 0; first < kMostQuads * 4; first += 4) {
            for (const size_t corner : {0, 1, 2, 2, 1, 3})
                result.push_back(static_cast<uint16_t>(first + corner));
        }
        return result;
    }();
    return numbers;
}

Point toWindow(Point point)
{
    const auto& transforms = state().transforms;
    return transforms.empty() ? point : transforms.back().apply(point);
}

} // namespace

// ---- State

void scissor(int x, int y, int width, int height)
{
    if (!hasContext())
        return;
    flush();
    glScissor(x, y, std::max(0, width), std::max(0, height));
}

void enable(uint32_t capability)
{
    if (!hasContext())
        return;
    flush();
    glEnable(capability);
}

void blendFunction(uint32_t source, uint32_t destination)
{
    state().lineBlend = {source, destination};
}

void lineWidth(float width)
{
    if (hasContext())
        glLineWidth(width);
}

void colour(float red, float green, float blue, float alpha)
{
    const float given[] = {red, green, blue, alpha};
    std::ranges::copy(given, state().lineColour);
}

void pushTransform(const Transform& toParent)
{
    auto& transforms = state().transforms;
    transforms.push_back(transforms.empty() ? toParent : toParent.then(transforms.back()));
}

void popTransform()
{
    state().transforms.pop_back();
}

// ---- Drawing

void line(Point from, Point to)
{
    if (!hasContext())
        return;
    flush();
    const Point ends[] = {toWindow(from), toWindow(to)};
    const auto& colour = state().lineColour;
    const BlendFunction blend = state().lineBlend;
    glColor4f(colour[0], colour[1], colour[2], colour[3]);
    glBlendFunc(blend.source, blend.destination);
    glDisable(GL_TEXTURE_2D);
    glDisableClientState(GL_TEXTURE_COORD_ARRAY);
    glVertexPointer(2, GL_FLOAT, 0, ends);
    glDrawArrays(GL_LINES, 0, 2);
    glEnableClientState(GL_TEXTURE_COORD_ARRAY);
    glEnable(GL_TEXTURE_2D);
}

void quad(Texture& texture, BlendFunction blend, const Corner (&corners)[4])
{
    if (!hasContext())
        return;
    Batch& batch = state().batch;
    if (batch.texture.get() != &texture || batch.blend != blend ||
        batch.corners.size() == kMostQuads * 4) {
        flush();
        batch.texture = &texture;
        batch.blend = blend;
    }
    for (Corner corner : corners) {
        corner.position = toWindow(corner.position);
        batch.corners.push_back(corner);
    }
}

void flush()
{
    Batch& batch = state().batch;
    if (batch.corners.empty())
        return;
    batch.texture->bind();
    glBlendFunc(batch.blend.source, batch.blend.destination);
    glEnableClientState(GL_COLOR_ARRAY);
    const Corner& first = batch.corners[0];
    glVertexPointer(2, GL_FLOAT, sizeof(Corner), &first.position);
    glTexCoordPointer(2, GL_FLOAT, sizeof(Corner), &first.texture);
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Corner), first.colour);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.corners.size() / 4 * 6),
                   GL_UNSIGNED_SHORT, cornerNumbers().data());
    glDisableClientState(GL_COLOR_ARRAY);
    batch.corners.clear();
    batch.texture = {};
}

// ---- Frames

void openContext()
{
    state().context = true;
    Texture::forgetUploads();
}

void closeContext()
{
    state().context = false;
    state().batch = {};
    Texture::forgetUploads();
}

bool hasContext()
{
    return state().context;
}

// Sets everything that drawing relies on, so a new context needs nothing more.
void beginFrame(Size window)
{
    if (!hasContext())
        return;
    const auto width = static_cast<GLsizei>(window.width);
    const auto height = static_cast<GLsizei>(window.height);
    glViewport(0, 0, width, height);
    glMatrixMode(GL_PROJECTION);
    glLoadIdentity();
    glOrthof(0, window.width, 0, window.height, -1, 1);
    glMatrixMode(GL_MODELVIEW);
    glLoadIdentity();
    glEnable(GL_SCISSOR_TEST);
    glScissor(0, 0, width, height);
    glEnable(GL_BLEND);
    glEnable(GL_TEXTURE_2D);
    glEnableClientState(GL_VERTEX_ARRAY);
    glEnableClientState(GL_TEXTURE_COORD_ARRAY);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

} // namespace engine::gl
