/*
 * Keeps pictures in memory as premultiplied RGBA and brings them to GL when they are bound.
 * Changes only mark what is out of date; bind then uploads the whole picture or the changed rows.
 * Since the pixels stay here, a texture can be uploaded again after its GL context is lost. The
 * cache shares one texture per file path and holds a reference of its own to it.
 */
#include "Texture.h"

#include "Files.h"
#include "Gl.h"
#include "Log.h"

#include <GLES2/gl2.h>
#include <SDL_image.h>

#include <algorithm>
#include <map>
#include <utility>

namespace engine {

namespace {

uint32_t currentContext = 1; // counts the GL contexts of this run

struct Picture
{
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels;
};

// Empty when the file is missing or no picture.
Picture readPicture(const std::string& path)
{
    SDL_Surface* file = IMG_Load(path.c_str());
    SDL_Surface* rgba = file ? SDL_ConvertSurfaceFormat(file, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
    SDL_FreeSurface(file);
    if (!rgba)
        return {};
    Picture picture{rgba->w, rgba->h, {}};
    const auto* row = static_cast<const uint8_t*>(rgba->pixels);
    // SDL may pad its rows, so the source advances by the pitch while only width * 4 bytes are
    // copied.
    for (int y = 0; y < rgba->h; ++y, row += rgba->pitch)
        picture.pixels.insert(picture.pixels.end(), row, row + rgba->w * 4);
    SDL_FreeSurface(rgba);
    return picture;
}

// By full path. Never destroyed: nodes may still let go of textures while the program ends.
std::map<std::string, Ref<Texture>>& cache()
{
    static auto& textures = *new std::map<std::string, Ref<Texture>>;
    return textures;
}

} // namespace

Texture::Texture(int width, int height, std::vector<uint8_t> pixels)
{
    setPixels(width, height, std::move(pixels));
}

Texture::~Texture()
{
    // A name from a lost context may belong to another texture in the present one, so it is not
    // deleted.
    if (m_name != 0 && m_context == currentContext)
        glDeleteTextures(1, &m_name);
}

void Texture::setPixels(int width, int height, std::vector<uint8_t> pixels)
{
    m_width = width;
    m_height = height;
    m_pixels = std::move(pixels);
    // Missing pixels become transparent black, so that uploads never read past the end.
    m_pixels.resize(static_cast<size_t>(width) * height * 4);
    for (size_t i = 0; i < m_pixels.size(); i += 4) {
        const int alpha = m_pixels[i + 3];
        if (alpha == 255)
            continue;
        // Adding 127 rounds to the nearest value: 201 at alpha 128 becomes 101, where plain
        // division would give 100.
        for (size_t channel = i; channel < i + 3; ++channel)
            m_pixels[channel] = static_cast<uint8_t>((m_pixels[channel] * alpha + 127) / 255);
    }
    m_changed = true;
}

// The part must lie inside the picture. Unlike in setPixels the colours are copied as they are, so
// they have to be premultiplied already.
void Texture::setPart(int x, int y, int width, int height, const std::vector<uint8_t>& pixels)
{
    for (int row = 0; row < height; ++row)
        std::copy_n(pixels.begin() + row * width * 4, width * 4,
                    m_pixels.begin() + ((y + row) * m_width + x) * 4);
    // One range covers the parts changed since the last bind: rows 10 to 20 and 40 to 50 become 10
    // to 50.
    m_firstRow = m_firstRow < m_endRow ? std::min(m_firstRow, y) : y;
    m_endRow = std::max(m_endRow, y + height);
}

void Texture::setRepeat(bool repeat)
{
    // A new setting costs a full upload at the next bind, so an equal one must not set the mark.
    m_changed = m_changed || m_repeat != repeat;
    m_repeat = repeat;
}

void Texture::setShrinks(bool shrinks)
{
    m_changed = m_changed || m_shrinks != shrinks;
    m_shrinks = shrinks;
}

// Needs a current GL context. A texture without a name in it gets one and is uploaded whole.
void Texture::bind()
{
    if (m_name == 0 || m_context != currentContext) {
        glGenTextures(1, &m_name);
        m_context = currentContext;
        m_changed = true;
    }
    glBindTexture(GL_TEXTURE_2D, m_name);
    if (!m_changed && m_firstRow == m_endRow)
        return;
    // A full upload includes the changed parts, so their rows need no second call.
    if (std::exchange(m_changed, false))
        upload();
    else
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, m_firstRow, m_width, m_endRow - m_firstRow, GL_RGBA,
                        GL_UNSIGNED_BYTE, &m_pixels[static_cast<size_t>(m_firstRow) * m_width * 4]);
    // Also after a partial upload, or the smaller levels would still show the old picture.
    if (m_shrinks)
        glGenerateMipmap(GL_TEXTURE_2D);
    m_firstRow = m_endRow = 0;
}

void Texture::upload()
{
    const GLint wrap = m_repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    m_shrinks ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, m_width, m_height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 m_pixels.data());
}

void Texture::forgetUploads()
{
    // Nothing is uploaded here; a texture notices the new number when it is next bound.
    ++currentContext;
}

// ---- Cache

Texture* TextureCache::load(const std::string& name)
{
    if (name.empty())
        return nullptr;
    const std::string path = Files::fullPath(name);
    const auto known = cache().find(path);
    if (known != cache().end())
        return known->second.get();

    Picture picture = readPicture(path);
    // A failure isn't remembered, so the next call tries the file again.
    if (picture.pixels.empty()) {
        if (Files::missingFileNotice())
            log("no picture in " + path);
        return nullptr;
    }
    auto* texture = new Texture(picture.width, picture.height, std::move(picture.pixels));
    texture->setShrinks(true);
    // The caller gets a plain pointer and needs its own reference to keep the texture through
    // removeUnused.
    cache()[path] = Ref<Texture>::adopt(texture);
    return texture;
}

void TextureCache::removeUnused()
{
    // A single reference is the cache's own.
    std::erase_if(cache(), [](const auto& entry) { return entry.second->references() == 1; });
}

// A file that has gone since keeps its old picture.
void TextureCache::reloadAll()
{
    for (const auto& [path, texture] : cache()) {
        Picture picture = readPicture(path);
        // The texture object stays the same, so nodes that hold it show the new picture after its
        // next bind.
        if (!picture.pixels.empty())
            texture->setPixels(picture.width, picture.height, std::move(picture.pixels));
    }
}

} // namespace engine
