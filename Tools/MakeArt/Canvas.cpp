/*
 * Keeps a drawing at several times its final size and averages it down to bytes. Shapes and
 * characters both reach the pixels through blend, which keeps them premultiplied; shrunk divides
 * the alpha out again. Later drawing lies over earlier drawing, so callers work from back to
 * front.
 */
#include "Canvas.h"

#include "Fonts.h"

#include <SDL.h>

Canvas::Canvas(float width, float height, int scale)
    : m_scale(scale), m_width(static_cast<int>(width * scale)),
      m_height(static_cast<int>(height * scale)),
      m_pixels(static_cast<size_t>(m_width) * m_height, Colour{0, 0, 0, 0})
{
}

void Canvas::blend(int x, int y, Colour colour, float cover)
{
    Colour& pixel = m_pixels[static_cast<size_t>(y) * m_width + x];
    // The new colour is multiplied by its alpha here, the old one already is. White at half cover
    // on an empty pixel leaves 0.5 in all four parts.
    const float alpha = colour.alpha * cover;
    pixel = {colour.red * alpha + pixel.red * (1 - alpha),
             colour.green * alpha + pixel.green * (1 - alpha),
             colour.blue * alpha + pixel.blue * (1 - alpha), alpha + pixel.alpha * (1 - alpha)};
}

void Canvas::character(char32_t character, const std::string& font, float size, Vec centre,
                       Colour colour, float stretchX)
{
    // Rendered at the scale of the canvas, so ink and canvas pixels match one to one unless
    // stretchX differs from 1.
    const Ink ink = renderInk(character, font, static_cast<int>(size * m_scale));
    const float width = ink.width * stretchX;
    const int left = static_cast<int>(centre.x * m_scale - width / 2);
    const int top = static_cast<int>(centre.y * m_scale - ink.height / 2.0f);
    for (int y = 0; y < ink.height; ++y)
        for (int x = 0; x < static_cast<int>(width); ++x) {
            // Goes back from the target to the ink, so that widening leaves no holes; the limit
            // keeps rounding from reading past the last column.
            const int column = std::min(static_cast<int>(x / stretchX), ink.width - 1);
            if (left + x >= 0 && left + x < m_width && top + y >= 0 && top + y < m_height)
                blend(left + x, top + y, colour, ink.at(column, y) / 255.0f);
        }
}

std::vector<uint8_t> Canvas::shrunk(int width, int height) const
{
    std::vector<uint8_t> result;
    result.reserve(static_cast<size_t>(width) * height * 4);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            Colour sum{0, 0, 0, 0};
            // Neighbouring blocks share their bounds, so no source pixel is lost or counted twice,
            // even where the sizes do not divide evenly.
            const int fromX = x * m_width / width, toX = (x + 1) * m_width / width;
            const int fromY = y * m_height / height, toY = (y + 1) * m_height / height;
            for (int sourceY = fromY; sourceY < toY; ++sourceY)
                for (int sourceX = fromX; sourceX < toX; ++sourceX) {
                    const Colour& pixel =
                        m_pixels[static_cast<size_t>(sourceY) * m_width + sourceX];
                    sum.red += pixel.red;
                    sum.green += pixel.green;
                    sum.blue += pixel.blue;
                    sum.alpha += pixel.alpha;
                }
            // Dividing by the summed alpha undoes the premultiplying, so clear pixels do not
            // darken an edge. With 8 of 16 pixels opaque white, the share is 31.875: the colour
            // comes to 255 and the alpha to 128.
            const float share = sum.alpha > 0 ? 255 / sum.alpha : 0;
            const int count = (toX - fromX) * (toY - fromY);
            for (const float part :
                 {sum.red * share, sum.green * share, sum.blue * share, sum.alpha * 255 / count})
                result.push_back(static_cast<uint8_t>(std::lround(std::min(part, 255.0f))));
        }
    return result;
}
