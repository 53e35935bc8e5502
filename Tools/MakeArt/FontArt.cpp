/*
 * Makes a bitmap font: a picture with all glyphs and a text file that says where each one lies and
 * how it is set. The characters come from a list, are rendered one by one and packed into an
 * atlas, and their lines are collected on the way. The text file is written last, because its head
 * needs the final height of the atlas. Kerning is measured separately, on much larger letters.
 */
#include "FontArt.h"

#include "Atlas.h"
#include "Fonts.h"

#include <cmath>
#include <fstream>
#include <iterator>
#include <set>
#include <sstream>
#include <stdexcept>

namespace {

constexpr int kSize = 32;
// Less air than the font itself asks for; the ideographs stand in the middle of the line.
constexpr int kLineHeight = 36;
constexpr int kBase = 30;
constexpr int kAtlasWidth = 1024;

std::set<char32_t> readCharacters(const std::string& file)
{
    std::ifstream stream(file);
    if (!stream)
        throw std::runtime_error("no character list " + file);
    // A set, so repeated characters count once and the glyphs come out in the order of their
    // codes.
    std::set<char32_t> characters;
    for (char32_t character = U' '; character <= U'~'; ++character)
        characters.insert(character);
    for (std::istreambuf_iterator<char> byte(stream), end; byte != end;) {
        const auto lead = static_cast<uint8_t>(*byte++);
        // Printable ASCII is in the set already; skipping the rest keeps line breaks out.
        if (lead < 0x80)
            continue;
        // The lead byte tells how many bytes follow, and the mask keeps its payload. For e4 b8 8b
        // two follow, the mask is 0x0f, and 4, 0x38 and 0x0b join to U+4E0B. The input is taken to
        // be valid UTF-8.
        const int more = lead >= 0xf0 ? 3 : lead >= 0xe0 ? 2 : 1;
        char32_t character = lead & (0x3f >> more);
        for (int i = 0; i < more && byte != end; ++i)
            character = character << 6 | (static_cast<uint8_t>(*byte++) & 0x3f);
        characters.insert(character);
    }
    return characters;
}

int widthOf(TTF_Font* font, const std::string& text)
{
    int width = 0;
    TTF_SizeUTF8(font, text.c_str(), &width, nullptr);
    return width;
}

// How much closer two letters stand than their advances say. Measured on large letters, where
// rounding does not count.
int kerning(char first, char second)
{
    constexpr int kLarger = 16;
    TTF_Font* font = openFont(kSans, kSize * kLarger);
    // Both measurements end in the same H, so what the last letter adds to a width cancels out and
    // only the distance after the first letter remains.
    const std::string tail{second, 'H'};
    const int pair = widthOf(font, first + tail) - widthOf(font, tail);
    const int alone = widthOf(font, {first, 'H'}) - widthOf(font, "H");
    // Back to the size of the font, to the nearest pixel: -40 at the large size is -2.5 and
    // becomes -3. Small amounts round to 0 and are dropped by the caller.
    return static_cast<int>(std::lround(static_cast<float>(pair - alone) / kLarger));
}

// Tries all 52 x 52 ordered pairs of letters. The characters are written as their codes, A as 65.
std::vector<std::string> kernings()
{
    constexpr std::string_view kLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::vector<std::string> lines;
    for (const char first : kLetters)
        for (const char second : kLetters)
            if (const int amount = kerning(first, second); amount != 0)
                lines.push_back("kerning first=" + std::to_string(first) + " second=" +
                                std::to_string(second) + " amount=" + std::to_string(amount));
    return lines;
}

} // namespace

void makeFont(const std::string& folder, const std::string& list)
{
    const std::set<char32_t> characters = readCharacters(list);
    Atlas atlas(kAtlasWidth, 1);
    std::ostringstream glyphs;
    for (const char32_t character : characters) {
        const Ink ink = renderInk(character, kSans, kSize);
        std::vector<uint8_t> pixels;
        // White throughout, with the shape in the alpha alone.
        for (const uint8_t alpha : ink.coverage)
            pixels.insert(pixels.end(), {255, 255, 255, alpha});
        const Atlas::Place place = atlas.add(pixels, ink.width, ink.height);
        // The offset counts down from the top of the line, while ink.top counts up from the base
        // line: a top of 24 gives 30 - 24 = 6. A character without ink still gets its line, for
        // the advance.
        glyphs << "char id=" << static_cast<uint32_t>(character) << " x=" << place.x
               << " y=" << place.y << " width=" << place.width << " height=" << place.height
               << " xoffset=" << ink.left << " yoffset=" << kBase - ink.top
               << " xadvance=" << ink.advance << " page=0 chnl=15\n";
    }
    atlas.save(folder + "/font.png");

    std::ofstream out(folder + "/font.fnt");
    out << "info face=\"Noto Sans CJK SC\" size=" << kSize
        << " bold=0 italic=0 charset=\"\" unicode=1 stretchH=100 smooth=1 aa=1 padding=0,0,0,0 "
           "spacing=1,1 outline=0\n"
        << "common lineHeight=" << kLineHeight << " base=" << kBase << " scaleW=" << atlas.width()
        << " scaleH=" << atlas.height() << " pages=1 packed=0\n"
        << "page id=0 file=\"font.png\"\n"
        << "chars count=" << characters.size() << "\n"
        << glyphs.str();
    // Collected before anything is written about them, as their count stands in front.
    const std::vector<std::string> pairs = kernings();
    out << "kernings count=" << pairs.size() << "\n";
    for (const std::string& pair : pairs)
        out << pair << "\n";
}
