#pragma once

#include "Geometry.h"
#include "Object.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

// A picture with premultiplied alpha. The pixels stay here; they go to the graphics card at the
// first draw and again after the context was lost, so everything but drawing works without GL.
class Texture : public Object
{
public:
    // Rows from top to bottom, four bytes (red, green, blue, alpha, not yet premultiplied) each.
    Texture(int width, int height, std::vector<uint8_t> pixels);
    ~Texture() override;

    int width() const { return m_width; }
    int height() const { return m_height; }
    Size size() const { return {static_cast<float>(m_width), static_cast<float>(m_height)}; }
    // As given, but premultiplied.
    const std::vector<uint8_t>& pixels() const { return m_pixels; }

    // Replaces a part. Pixels as above, but premultiplied already.
    void setPart(int x, int y, int width, int height, const std::vector<uint8_t>& pixels);

    // Repeated on both axes: a rectangle larger than the picture tiles it.
    void setRepeat(bool repeat);
    // Keeps smaller copies for being shown smaller. At a quarter of its size, a part of the picture
    // then reads up to 4 pixels beyond its edge: parts that share a picture leave that gap between
    // them, filled with their own edges, and start at multiples of 4.
    void setShrinks(bool shrinks);

    // For drawing code only: uploads when needed and binds.
    void bind();
    // After the context was lost: every texture uploads itself again.
    static void forgetUploads();

private:
    friend class TextureCache;

    void setPixels(int width, int height, std::vector<uint8_t> pixels);
    void upload();

    int m_width = 0;
    int m_height = 0;
    std::vector<uint8_t> m_pixels;
    uint32_t m_name = 0;    // of the GL
    uint32_t m_context = 0; // in which the name means something
    bool m_repeat = false;
    bool m_shrinks = false;
    bool m_changed = true; // since it was uploaded
    // Rows of parts that changed since then.
    int m_firstRow = 0;
    int m_endRow = 0;
};

// One texture for each file, for as long as somebody uses it or nobody cleans up.
class TextureCache
{
public:
    // Names relative to the resources or absolute. Null when the file is missing or no picture.
    static Texture* load(const std::string& name);
    // Drops what only the cache holds.
    static void removeUnused();
    // Reads every cached picture from its file again.
    static void reloadAll();
};

} // namespace engine
