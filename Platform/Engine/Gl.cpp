/*
 * Collects textured quads in memory and sends them to GL together, turning positions in a node
 * into pixels of the screen on the way. A quad goes through the top of the transform stack, joins
 * the last run or opens a new one, and waits until flush uploads all corners at once and makes one
 * draw call per run. Lines are drawn at once, after the quads that wait. All of this shares one
 * State. openContext has to come first, then beginFrame for each frame and flush at its end, or
 * the quads left over would land in the next frame.
 */
#include "Gl.h"

#include "Log.h"
#include "Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <utility>
#include <vector>

namespace engine::gl {

namespace {

// The number buffer is built for exactly this many quads, and quadOnScreen flushes when they are
// reached. The highest corner number is 4096 * 4 - 1 = 16383, well within 16 bits.
constexpr size_t kMostQuads = 4096; // that wait; their corners are numbered in 16 bits

// What a corner brings to its shader.
enum Attribute : GLuint { POSITION, TEXTURE, COLOUR };

// GL wants -1 to 1 across the viewport: in a window 800 wide, x = 400 becomes 0 and x = 800
// becomes 1.
constexpr char kCornerShader[] = R"(
    attribute vec2 position; // in pixels of the window, y up
    attribute vec2 texture;
    attribute vec4 colour;
    uniform vec2 window;
    varying vec2 place;
    varying vec4 tint;
    void main()
    {
        gl_Position = vec4(position / window * 2.0 - 1.0, 0.0, 1.0);
        place = texture;
        tint = colour;
    })";

// Of the smaller copies of a picture the next larger one is taken, and at full size none: GL's own
// choice is a little blurred.
constexpr char kPixelShader[] = R"(
    #ifdef GL_FRAGMENT_PRECISION_HIGH
    precision highp float;
    #else
    precision mediump float;
    #endif
    uniform sampler2D picture;
    varying vec2 place;
    varying vec4 tint;
    void main()
    {
        gl_FragColor = tint * texture2D(picture, place, -0.5);
    })";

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
    // Four for each quad, in the order of the runs, so a run's place here follows from the quads
    // of the runs before it.
    std::vector<Corner> corners; // of all runs
    // Sent once for all runs; arrays of our own would be copied for each draw call.
    GLuint cornerBuffer = 0;
    GLuint numberBuffer = 0;
    GLuint program = 0;
    GLuint white = 0;                  // the picture of lines
    std::vector<Transform> transforms; // each up to the window
    Transform onScreen;                // from there to the part of the real one that shows it
    Point partAt;                      // where that part begins
    float lineColour[4] = {1, 1, 1, 1};
    BlendFunction lineBlend = kPremultiplied;
};

// Made at first use and not destroyed, so it can still be reached while other static objects go at
// the end of the program.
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
        // Corners come in the order of a Z, so 1 and 2 are the ends of the diagonal that both
        // triangles share. The second quad gets 4, 5, 6, 6, 5, 7.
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

GLuint compiled(GLenum kind, const char* text)
{
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    return shader;
}

GLuint makeProgram()
{
    const GLuint program = glCreateProgram();
    glAttachShader(program, compiled(GL_VERTEX_SHADER, kCornerShader));
    glAttachShader(program, compiled(GL_FRAGMENT_SHADER, kPixelShader));
    // Locations count only from the next link on, so they are bound before it. The vertex pointers
    // in flush and line rely on these numbers.
    glBindAttribLocation(program, POSITION, "position");
    glBindAttribLocation(program, TEXTURE, "texture");
    glBindAttribLocation(program, COLOUR, "colour");
    glLinkProgram(program);
    GLint isLinked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isLinked);
    // This covers the shaders as well: a program doesn't link with one that failed to compile.
    if (!isLinked)
        log("the shaders can't be built: the window stays black");
    return program;
}

GLuint makeWhite()
{
    // Lines run through the same pixel shader as quads. White times the tint leaves just the
    // colour of the line.
    constexpr uint8_t white[] = {255, 255, 255, 255};
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, white);
    return texture;
}

// In the real window.
std::pair<GLint, GLint> pixelAt(int x, int y)
{
    const Point place = state().partAt +
                        state().onScreen.apply(Point{static_cast<float>(x), static_cast<float>(y)});
    return {std::lround(place.x), std::lround(place.y)};
}

} // namespace

// ---- State

void scissor(int x, int y, int width, int height)
{
    if (!hasContext())
        return;
    // The quads that wait were meant for the old box and must be drawn before it changes.
    flush();
    const auto [left, bottom] = pixelAt(x, y);
    // Both edges are rounded, not the width, so boxes that touch still touch when scaled: at a
    // factor of 1.5, x from 1 to 2 gives 2 to 3, and 2 to 3 gives 3 to 5. A negative size counts
    // as 0, since GL refuses negative ones and would keep the old box.
    const auto [right, top] = pixelAt(x + std::max(0, width), y + std::max(0, height));
    glScissor(left, bottom, right - left, top - bottom);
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
    // Only noted here and handed to GL by line, so quads that wait needn't go out first.
    state().lineBlend = {source, destination};
}

void lineWidth(float width)
{
    // Scaled by the window's factor across as it is at this call, so beginFrame has to come
    // before. Quads are triangles and don't heed it.
    if (hasContext())
        glLineWidth(width * state().onScreen.a);
}

void colour(float red, float green, float blue, float alpha)
{
    const float given[] = {red, green, blue, alpha};
    std::ranges::copy(given, state().lineColour);
}

void pushTransform(const Transform& toParent)
{
    auto& transforms = state().transforms;
    // Each entry leads all the way to the window, so the top one is enough for drawing and a pop
    // brings the parent's back without any sums.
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

Transform toScreen()
{
    // Leaves out partAt, because the viewport already begins there. The scissor box is counted
    // from the corner of the real window, which is why pixelAt adds it.
    return transform().then(state().onScreen);
}

// ---- Drawing

void Corner::setColour(Colour tint, uint8_t opacity)
{
    const auto faded = [opacity](int channel) {
        // Adding 127 rounds to the nearest: 200 at opacity 128 gives (25600 + 127) / 255 = 100.
        // Opacity 255 leaves a channel as it is, and 0 makes it 0, as premultiplied pixels need.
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
    const Transform way = toScreen();
    const Point ends[] = {way.apply(from), way.apply(to)};
    const BlendFunction blend = state().lineBlend;
    glBlendFunc(blend.source, blend.destination);
    glBindTexture(GL_TEXTURE_2D, state().white);
    // The colour array is off outside flush, so this one value holds for both ends.
    glVertexAttrib4fv(COLOUR, state().lineColour);
    // The ends are read straight from memory, which works only while no array buffer is bound;
    // otherwise GL would take the pointer for an offset.
    glVertexAttribPointer(POSITION, 2, GL_FLOAT, GL_FALSE, 0, ends);
    glDrawArrays(GL_LINES, 0, 2);
}

void quad(Texture& texture, BlendFunction blend, const Corner (&corners)[4])
{
    const Transform way = toScreen();
    Corner seen[4];
    std::ranges::transform(corners, seen, [&](Corner corner) {
        corner.position = way.apply(corner.position);
        return corner;
    });
    quadOnScreen(texture, blend, seen);
}

void quadOnScreen(Texture& texture, BlendFunction blend, const Corner (&corners)[4])
{
    if (!hasContext())
        return;
    // Checked before adding, so a quad is never split. After the flush there are no runs, and the
    // next lines open a new one.
    if (state().corners.size() == kMostQuads * 4)
        flush();
    auto& runs = state().runs;
    // Only the last run is compared, because quads must be painted in the order they came:
    // textures A, B, A make three runs.
    if (runs.empty() || runs.back().texture.get() != &texture || runs.back().blend != blend)
        runs.push_back({&texture, blend, 0});
    ++runs.back().quads;
    state().corners.insert(state().corners.end(), std::begin(corners), std::end(corners));
}

void flush()
{
    // Runs are added only with a context and dropped by closeContext, so without one flush ends
    // here.
    if (state().runs.empty())
        return;
    const auto& corners = state().corners;
    glBindBuffer(GL_ARRAY_BUFFER, state().cornerBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners.size() * sizeof(Corner)),
                 corners.data(), GL_DYNAMIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state().numberBuffer);
    glEnableVertexAttribArray(TEXTURE);
    glEnableVertexAttribArray(COLOUR);
    glVertexAttribPointer(POSITION, 2, GL_FLOAT, GL_FALSE, sizeof(Corner),
                          at(offsetof(Corner, position)));
    glVertexAttribPointer(TEXTURE, 2, GL_FLOAT, GL_FALSE, sizeof(Corner),
                          at(offsetof(Corner, texture)));
    // GL_TRUE maps the bytes 0 to 255 onto 0 to 1.
    glVertexAttribPointer(COLOUR, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner),
                          at(offsetof(Corner, colour)));
    // Counts corner numbers, not quads. With runs of 2 and 3 quads the first draws 12 numbers from
    // 0, the second 18 from 12, at byte 24.
    size_t first = 0;
    for (const Run& run : state().runs) {
        run.texture->bind();
        glBlendFunc(run.blend.source, run.blend.destination);
        const size_t count = run.quads * 6;
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count), GL_UNSIGNED_SHORT,
                       at(first * sizeof(uint16_t)));
        first += count;
    }
    // Back to what line expects: one colour for all corners, and no buffer bound.
    glDisableVertexAttribArray(TEXTURE);
    glDisableVertexAttribArray(COLOUR);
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
    // Names from a lost context mean nothing in the new one, so they are overwritten and not
    // deleted.
    glGenBuffers(1, &state().cornerBuffer);
    glGenBuffers(1, &state().numberBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, state().numberBuffer);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER,
                 static_cast<GLsizeiptr>(numbers.size() * sizeof(uint16_t)), numbers.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
    state().program = makeProgram();
    state().white = makeWhite();
}

void closeContext()
{
    state().context = false;
    // What waits is dropped, not drawn, and the runs let go of their textures.
    state().runs.clear();
    state().corners.clear();
    Texture::forgetUploads();
}

bool hasContext()
{
    return state().context;
}

// Sets everything that drawing relies on, so a new context needs nothing more.
void beginFrame(Size window, const Rect& shown)
{
    state().transforms.clear(); // of a node that went while it was drawn
    if (!hasContext())
        return;
    // A game window of 800 by 600 shown at 1600 by 1200 gives a factor of 2 each way. This and
    // partAt must be set before scissor below, which reads both. Neither side of window may be 0.
    state().onScreen = {shown.width / window.width, 0, 0, shown.height / window.height, 0, 0};
    state().partAt = {shown.x, shown.y};
    glViewport(static_cast<GLint>(shown.x), static_cast<GLint>(shown.y),
               static_cast<GLsizei>(shown.width), static_cast<GLsizei>(shown.height));
    glUseProgram(state().program);
    // Uniforms go to the program in use, so glUseProgram comes first.
    glUniform2f(glGetUniformLocation(state().program, "window"), shown.width, shown.height);
    glEnableVertexAttribArray(POSITION);
    glDisable(GL_SCISSOR_TEST); // the edges beside the picture are cleared, too
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    scissor(0, 0, static_cast<int>(window.width), static_cast<int>(window.height));
    glEnable(GL_BLEND);
}

} // namespace engine::gl
