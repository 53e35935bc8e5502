/*
 * Packs pictures into one buffer of fixed width that grows downwards. Adding moves a pen to the
 * right, opens a new row when the picture no longer fits, and answers where the pixels went.
 * Saving writes what has been placed so far.
 */
#include "Atlas.h"

#include <SDL_image.h>

#include <algorithm>
#include <stdexcept>

Atlas::Place Atlas::add(const std::vector<uint8_t>& pixels, int width, int height)
{
    if (m_x + width > m_width)
        newRow();
    const Place place{m_x, m_rowTop, width, height};
    m_x += width + m_gap;
    m_rowHeight = std::max(m_rowHeight, height);
    // The width stays the same, so growing only appends zeroed, transparent rows, and the places
    // already given out stay valid.
    m_pixels.resize(static_cast<size_t>(m_width) * this->height() * 4);
    for (int y = 0; y < height; ++y)
        std::copy_n(pixels.begin() + static_cast<size_t>(y) * width * 4, width * 4,
                    m_pixels.begin() + (static_cast<size_t>(place.y + y) * m_width + place.x) * 4);
    return place;
}

void Atlas::newRow()
{
    m_rowTop += m_rowHeight + m_gap;
    m_rowHeight = 0;
    m_x = 0;
}

void Atlas::save(const std::string& file) const
{
    savePng(file, m_pixels, m_width, height());
}

void savePng(const std::string& file, const std::vector<uint8_t>& pixels, int width, int height)
{
    // The surface borrows the pixels instead of copying them, so they have to outlive it.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
        const_cast<uint8_t*>(pixels.data()), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    if (!surface || IMG_SavePNG(surface, file.c_str()) != 0)
        throw std::runtime_error("cannot write " + file + ": " + SDL_GetError());
    SDL_FreeSurface(surface);
}
