#include "Gl.h"

#include "Texture.h"

#include <GLES/gl.h>
#include <GLES/glext.h>

#include <algorithm>
#include <cstddef>
#include <vector>

namespace engine::gl {

namespace {

constexpr size_t kMostQuads = 4096; // that wait; their corners are numbered in 16 bits

// Quads that go out in one draw call.
struct Run
{
    Ref<Texture> texture; // may lose its last user before it is drawn
    BlendFunction blend;
    size_t quads;
};

struct State
{
    bool context = false;
    std::vector<Run> runs;
    std::vector<Corner> corners; // of all runs
    // Sent once for all runs; arrays of our own would be copied for each draw call.
    GLuint cornerBuffer = 0;
    GLuint numberBuffer = 0;
    std::vector<Transform> transforms; // each up to the window
    // Drawing quads changes GL's colour, so lines set theirs each time.
    float lineColour[4] = {1, 1, 1, 1};
    BlendFunction lineBlend{GL_ONE, GL_ONE_MINUS_SRC_ALPHA};
};

State& state()
{
    static State& instance = *new State;
    return instance;
}

// Two triangles for each quad.
std::vector<uint16_t> cornerNumbers()
{
    std::vector<uint16_t> numbers;
    for (size_t first = 0; first < kMostQuads * 4; first += 4) {
        for (const size_t corner : {0, 1, 2, 2, 1, 3})
            numbers.push_back(static_cast<uint16_t>(first + corner));
    }
    return numbers;
}

// Buffers are read by offset, which GL takes as a pointer.
const void* at(size_t offset)
{
    return reinterpret_cast<const void*>(offset);
}

Point toWindow(Point point)
{
    return transform().apply(point);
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
    if (!state().transforms.empty())
        state().transforms.pop_back();
}

Transform transform()
{
    const auto& transforms = state().transforms;
    return transforms.empty() ? Transform() : transforms.back();
}

// ---- Drawing

void Corner::setColour(Colour tint, uint8_t opacity)
{
    const auto faded = [opacity](int channel) {
        return static_cast<uint8_t>((channel * opacity + 127) / 255);
    };
    colour[0] = faded(tint.red);
    colour[1] = faded(tint.green);
    colour[2] = faded(tint.blue);
    colour[3] = opacity;
}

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
    const Transform toWindow = transform();
    Corner seen[4];
    std::ranges::transform(corners, seen, [&](Corner corner) {
        corner.position = toWindow.apply(corner.position);
        return corner;
    });
    quadInWindow(texture, blend, seen);
}

void quadInWindow(Texture& texture, BlendFunction blend, const Corner (&corners)[4])
{
    if (!hasContext())
        return;
    if (state().corners.size() == kMostQuads * 4)
        flush();
    auto& runs = state().runs;
    if (runs.empty() || runs.back().texture.get() != &texture || runs.back().blend != blend)
        runs.push_back({&texture, blend, 0});
    ++runs.back().quads;
    state().corners.insert(state().corners.end(), std::begin(corners), std::end(corners));
}

void flush()
{
    if (state().runs.empty())
        return;
    const auto& corners = state().corners;
    glBindBuffer(GL_ARRAY_BUFFER, state().cornerBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Corner)),
                 corners.data(), GL_DYNAMIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state().numberBuffer);
    glEnableClientState(GL_COLOR_ARRAY);
    glVertexPointer(2, GL_FLOAT, sizeof(Corner), at(offsetof(Corner, position)));
    glTexCoordPointer(2, GL_FLOAT, sizeof(Corner), at(offsetof(Corner, texture)));
    glColorPointer(4, GL_UNSIGNED_BYTE, sizeof(Corner), at(offsetof(Corner, colour)));
    size_t first = 0;
    for (const Run& run : state().runs) {
        run.texture->bind();
        glBlendFunc(run.blend.source, run.blend.destination);
        const size_t count = run.quads * 6;
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_SHORT,
                       at(first * sizeof(uint16_t)));
        first += count;
    }
    glDisableClientState(GL_COLOR_ARRAY);
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    state().corners.clear();
    state().runs.clear();
}

// ---- Frames

void openContext()
{
    state().context = true;
    Texture::forgetUploads();
    const std::vector<uint16_t> numbers = cornerNumbers();
    glGenBuffers(1, &state().cornerBuffer);
    glGenBuffers(1, &state().numberBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state().numberBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                 static_cast<GLsizeiptr>(numbers.size() * sizeof(uint16_t)), numbers.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
}

void closeContext()
{
    state().context = false;
    state().runs.clear();
    state().corners.clear();
    Texture::forgetUploads();
}

bool hasContext()
{
    return state().context;
}

// Sets everything that drawing relies on, so a new context needs nothing more.
void beginFrame(Size window)
{
    state().transforms.clear(); // of a node that went while it was drawn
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
    // Of the smaller copies of a picture the next larger one is taken, and at full size none: GL's
    // own choice is a little blurred. Where the extension is missing nothing happens.
    glTexEnvf(GL_TEXTURE_FILTER_CONTROL_EXT, GL_TEXTURE_LOD_BIAS_EXT, -0.5f);
    glEnableClientState(GL_VERTEX_ARRAY);
    glEnableClientState(GL_TEXTURE_COORD_ARRAY);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
}

} // namespace engine::gl
