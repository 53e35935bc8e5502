#include "Text.h"

#include "Files.h"
#include "Log.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

namespace {

using engine::Files;
using engine::Size;

// Where the distributions keep the fonts with Chinese glyphs; the first that exists is taken.
constexpr const char* kFontFolders[] = {
    "/usr/share/fonts/opentype/noto/",
    "/usr/share/fonts/noto-cjk/",
    "/usr/share/fonts/google-noto-cjk/",
    "/system/fonts/",
};

// A font for many scripts asks for half a line of air. Boxes are made for lines of about the font
// size, so a line takes this much of it, with the ideographs in its middle.
constexpr float kAscent = 1.0f;
constexpr float kDescent = 0.25f;

constexpr int kLargestSide = 8192; // of a texture
constexpr int kLargestFont = 512;

struct GlyphImage
{
    int advance = 0;
    int left = 0; // from the pen
    int top = 0;  // from the top of the line
    int width = 0;
    int height = 0;
    std::vector<uint8_t> coverage;
};

struct CloseFont
{
    void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using FontHandle = std::unique_ptr<TTF_Font, CloseFont>;

FontHandle openFont(const std::string& path)
{
    if (!TTF_WasInit() && TTF_Init() != 0)
        return nullptr;
    FontHandle font(TTF_OpenFont(path.c_str(), 16));
    // A collection holds a face for each country; theirs differ in the shape of many characters.
    const long faces = font ? TTF_FontFaces(font.get()) : 0;
    for (long face = 1; face < faces; ++face) {
        FontHandle other(TTF_OpenFontIndex(path.c_str(), 16, face));
        const char* family = other ? TTF_FontFaceFamilyName(other.get()) : nullptr;
        if (family && std::string_view(family).ends_with(" SC"))
            return other;
    }
    return font;
}

// One font at one size, with every glyph that it was asked for.
class Face
{
public:
    Face(TTF_Font* font, int size) : m_font(font), m_size(size) {}

    int lineHeight() const
    {
        return static_cast<int>(std::lround(m_size * kAscent) + std::lround(m_size * kDescent));
    }

    const GlyphImage& glyph(char32_t character)
    {
        const auto [place, isNew] = m_glyphs.try_emplace(character);
        if (isNew)
            place->second = render(character);
        return place->second;
    }

    int width(std::u32string_view text)
    {
        int sum = 0;
        for (const char32_t character : text)
            sum += glyph(character).advance;
        return sum;
    }

private:
    GlyphImage render(char32_t character) const
    {
        GlyphImage image;
        // Control characters, joiners and variation selectors take no room.
        const bool invisible = character < 0x20 || character == 0x7f ||
                               (character >= 0x200b && character <= 0x200f) ||
                               (character >= 0xfe00 && character <= 0xfe0f) || character == 0xfeff;
        if (invisible)
            return image;
        image.advance = m_size / 2;
        if (!m_font)
            return image;

        TTF_SetFontSize(m_font, m_size);
        int left = 0;
        TTF_GlyphMetrics32(m_font, character, &left, nullptr, nullptr, nullptr, &image.advance);
        SDL_Surface* surface = TTF_RenderGlyph32_Blended(m_font, character, {255, 255, 255, 255});
        if (!surface)
            return image;
        image.left = std::min(left, 0);
        image.top = static_cast<int>(std::lround(m_size * kAscent)) - TTF_FontAscent(m_font);
        image.width = surface->w;
        image.height = surface->h;
        image.coverage.reserve(static_cast<size_t>(surface->w) * surface->h);
        for (int y = 0; y < surface->h; ++y) {
            const auto* row = reinterpret_cast<const uint32_t*>(
                static_cast<const uint8_t*>(surface->pixels) + y * surface->pitch);
            for (int x = 0; x < surface->w; ++x)
                image.coverage.push_back(row[x] >> 24);
        }
        SDL_FreeSurface(surface);
        return image;
    }

    TTF_Font* m_font;
    int m_size;
    std::unordered_map<char32_t, GlyphImage> m_glyphs;
};

struct Cache
{
    std::map<std::string, FontHandle> fonts;           // by path
    std::map<std::pair<std::string, int>, Face> faces; // by font name and size
};

// Never destroyed: texts may still change while the program ends.
Cache& cache()
{
    static Cache& instance = *new Cache;
    return instance;
}

std::string fontPath(const std::string& name)
{
    if (name.find('.') != std::string::npos && Files::exists(name))
        return Files::fullPath(name);
    const auto says = [&name](const char* word) { return name.find(word) != std::string::npos; };
    const char* file = says("Serif")  ? "NotoSerifCJK-Bold.ttc"
                       : says("Bold") ? "NotoSansCJK-Bold.ttc"
                                      : "NotoSansCJK-Regular.ttc";
    for (const std::string folder : kFontFolders)
        if (Files::exists(folder + file))
            return folder + file;
    return {};
}

Face& face(const std::string& name, float size)
{
    const int pixels = std::clamp(static_cast<int>(size), 1, kLargestFont);
    auto& faces = cache().faces;
    if (const auto found = faces.find({name, pixels}); found != faces.end())
        return found->second;

    const std::string path = fontPath(name);
    const auto [font, isNew] = cache().fonts.try_emplace(path);
    if (isNew) {
        font->second = openFont(path);
        if (!font->second)
            engine::log("no font for texts (" + path +
                        "): they stay invisible. Is the package "
                        "fonts-noto-cjk installed?");
    }
    return faces.try_emplace({name, pixels}, font->second.get(), pixels).first->second;
}

bool isWide(char32_t character)
{
    return character >= 0x2e80;
}

bool mayBreakBetween(char32_t before, char32_t after)
{
    constexpr std::u32string_view kNeverFirst = U"，。、；：？！）】》」』”’％…～";
    constexpr std::u32string_view kNeverLast = U"（【《「『“‘￥";
    if (after == U' ')
        return false;
    if (before == U' ')
        return true;
    return (isWide(before) || isWide(after)) && kNeverFirst.find(after) == kNeverFirst.npos &&
           kNeverLast.find(before) == kNeverLast.npos;
}

std::u32string_view withoutBlanksAtEnd(std::u32string_view line)
{
    return line.substr(0, line.find_last_not_of(U' ') + 1);
}

// One paragraph, wrapped at the limit. A word that is wider than a whole line is cut. What stands
// in brackets at its end is kept together when a line has room for it: a player's name and his
// score.
void wrap(std::u32string_view text, int limit, Face& face, std::vector<std::u32string_view>& lines)
{
    size_t begin = 0;
    size_t lastBreak = 0;
    int width = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (i > begin && mayBreakBetween(text[i - 1], text[i]))
            lastBreak = i;
        width += face.glyph(text[i]).advance;
        if (width <= limit || i == begin || text[i] == U' ')
            continue;
        const size_t bracket = text.rfind(U'（');
        const bool keepsTogether = bracket != text.npos && bracket > begin && bracket < i &&
                                   face.width(text.substr(bracket)) <= limit;
        const size_t end = keepsTogether ? bracket : lastBreak > begin ? lastBreak : i;
        lines.push_back(withoutBlanksAtEnd(text.substr(begin, end - begin)));
        begin = end;
        width = face.width(text.substr(begin, i + 1 - begin));
    }
    lines.push_back(text.substr(begin));
}

// Limit 0: only the text's own line breaks.
std::vector<std::u32string_view> breakLines(std::u32string_view text, int limit, Face& face)
{
    std::vector<std::u32string_view> lines;
    while (true) {
        const size_t end = text.find(U'\n');
        if (limit > 0)
            wrap(text.substr(0, end), limit, face, lines);
        else
            lines.push_back(text.substr(0, end));
        if (end == text.npos)
            return lines;
        text.remove_prefix(end + 1);
    }
}

int widest(const std::vector<std::u32string_view>& lines, Face& face)
{
    int width = 0;
    for (const std::u32string_view line : lines)
        width = std::max(width, face.width(line));
    return width;
}

// White pixels of which only the alpha is drawn.
struct Canvas
{
    int width;
    int height;
    std::vector<uint8_t> pixels;

    Canvas(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * h * 4, 255)
    {
        for (size_t i = 3; i < pixels.size(); i += 4)
            pixels[i] = 0;
    }

    void draw(const GlyphImage& glyph, int x, int y)
    {
        const int fromColumn = std::max(0, -x);
        const int toColumn = std::min(glyph.width, width - x);
        const int toRow = std::min(glyph.height, height - y);
        for (int row = std::max(0, -y); row < toRow; ++row)
            for (int column = fromColumn; column < toColumn; ++column) {
                uint8_t& alpha =
                    pixels[(static_cast<size_t>(y + row) * width + x + column) * 4 + 3];
                alpha = std::max(alpha, glyph.coverage[row * glyph.width + column]);
            }
    }
};

} // namespace

namespace engine {

Texture* Text::texture(const std::string& text, Size box, TextAlign align, const std::string& font,
                       float size)
{
    Face& glyphs = face(font, size);
    const std::u32string characters = decode(text);
    const int boxWidth = std::max(0, static_cast<int>(box.width));
    const int boxHeight = std::max(0, static_cast<int>(box.height));
    const auto lines = breakLines(characters, boxWidth, glyphs);
    const int textHeight = static_cast<int>(lines.size()) * glyphs.lineHeight();

    Canvas canvas(std::clamp(boxWidth ? boxWidth : widest(lines, glyphs), 1, kLargestSide),
                  std::clamp(boxHeight ? boxHeight : textHeight, 1, kLargestSide));
    // Of too many lines the first ones are seen; a single one in a low box stays in its middle.
    int top = (canvas.height - textHeight) / 2;
    if (lines.size() > 1)
        top = std::max(top, 0);
    for (const std::u32string_view line : lines) {
        const int room = std::max(0, canvas.width - glyphs.width(line));
        int pen = room * static_cast<int>(align) / 2;
        for (const char32_t character : line) {
            const GlyphImage& glyph = glyphs.glyph(character);
            canvas.draw(glyph, pen + glyph.left, top + glyph.top);
            pen += glyph.advance;
        }
        top += glyphs.lineHeight();
    }

    auto* texture = new Texture(canvas.width, canvas.height, std::move(canvas.pixels));
    texture->autorelease();
    return texture;
}

Size Text::measure(const std::string& text, const std::string& font, float size)
{
    Face& glyphs = face(font, size);
    const std::u32string characters = decode(text);
    const auto lines = breakLines(characters, 0, glyphs);
    return {static_cast<float>(widest(lines, glyphs)),
            static_cast<float>(lines.size() * glyphs.lineHeight())};
}

void Text::purge()
{
    cache().faces.clear();
    cache().fonts.clear();
}

std::u32string Text::decode(std::string_view utf8)
{
    constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000}; // of each length, against detours
    std::u32string text;
    text.reserve(utf8.size());
    for (size_t i = 0; i < utf8.size();) {
        const auto lead = static_cast<uint8_t>(utf8[i++]);
        const size_t more = lead < 0xc0 ? 0 : lead < 0xe0 ? 1 : lead < 0xf0 ? 2 : 3;
        char32_t character = more ? lead & (0x3f >> more) : lead;
        size_t read = 0;
        while (read < more && i + read < utf8.size() && (utf8[i + read] & 0xc0) == 0x80)
            character = character << 6 | (utf8[i + read++] & 0x3f);
        const bool valid = read == more && (more || lead < 0x80) && lead < 0xf8 &&
                           character >= kLeast[more] && character <= 0x10ffff &&
                           (character < 0xd800 || character > 0xdfff);
        text += valid ? character : U'\ufffd';
        if (valid)
            i += more;
    }
    return text;
}

std::string Text::encode(char16_t character)
{
    if (character < 0x80)
        return {static_cast<char>(character)};
    const char last = static_cast<char>(0x80 | (character & 0x3f));
    if (character < 0x800)
        return {static_cast<char>(0xc0 | character >> 6), last};
    return {static_cast<char>(0xe0 | character >> 12),
            static_cast<char>(0x80 | (character >> 6 & 0x3f)), last};
}

} // namespace engine
