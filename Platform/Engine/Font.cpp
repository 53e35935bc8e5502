/*
 * Measures characters and turns them into pictures on shared textures, from a font file or from
 * what fontconfig finds. Font::at resolves a name to a Face and opens its file once; all names and
 * sizes that lead to the same Face share that file, so the size is set again before each use. A
 * character is rendered on its first use, cut down to its ink and packed into a page, and the
 * result is kept by its Font. Everything lies in one cache that trim drops as a whole, and
 * references got from Font::at end with it.
 */
#include "Font.h"

#include "Files.h"
#include "Log.h"

#include <fontconfig/fontconfig.h>

#include <algorithm>
#include <compare>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace engine {

namespace {

constexpr int kLargestFont = 512;

// ---- Files

struct CloseFont
{
    void operator()(TTF_Font* font) const { TTF_CloseFont(font); }
};
using FontHandle = std::unique_ptr<TTF_Font, CloseFont>;

// One font of a file, which may hold one for each country and weight.
struct Face
{
    std::string path; // empty where there is none
    int index = 0;
    std::string family;

    // Needed for the key of Cache::files, where equal faces share one open file.
    auto operator<=>(const Face&) const = default;
};

// The system's own, or what it has nearest to it. Only fonts with Chinese letters will do.
Face installed(const std::string& font)
{
    using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;
    // A font without 4e1c (东) comes last, whatever the player's own rules prefer.
    const std::string asked = font + ":charset=4e1c:lang=zh-cn:variable=False";
    const Pattern wanted(FcNameParse(reinterpret_cast<const FcChar8*>(asked.c_str())),
                         FcPatternDestroy);
    // fontconfig wants both substitutions done on a pattern before it is matched.
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult result;
    const Pattern found(FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
    FcLangSet* languages;
    FcChar8 *path, *name;
    int index;
    // A match is only the nearest font, so it is checked again: FcLangEqual also turns down fonts
    // for Chinese of another territory.
    if (!found || FcPatternGetLangSet(found.get(), FC_LANG, 0, &languages) != FcResultMatch ||
        FcLangSetHasLang(languages, reinterpret_cast<const FcChar8*>("zh-cn")) != FcLangEqual ||
        FcPatternGetString(found.get(), FC_FILE, 0, &path) != FcResultMatch ||
        FcPatternGetInteger(found.get(), FC_INDEX, 0, &index) != FcResultMatch ||
        FcPatternGetString(found.get(), FC_FAMILY, 0, &name) != FcResultMatch)
        return {};
    // Both strings belong to the found pattern and are copied before it is destroyed on return.
    return {reinterpret_cast<const char*>(path), index, reinterpret_cast<const char*>(name)};
}

Face faceOf(std::string_view name)
{
    const std::string file(name);
    // A name with a dot that exists as a file gets index 0 and no family, so isInstalled is false
    // for it.
    if (name.find('.') != name.npos && Files::exists(file))
        return {.path = Files::fullPath(file)};
    const auto says = [name](std::string_view word) { return name.find(word) != name.npos; };
    // Serif is looked for first, so "Serif" and "Serif Bold" give the same bold face. Without
    // either word, as with an empty name, it is the plain one.
    return installed(says("Serif")  ? "Noto Serif CJK SC:bold"
                     : says("Bold") ? "Noto Sans CJK SC:bold"
                                    : "Noto Sans CJK SC");
}

FontHandle open(const Face& face)
{
    // The first font that is opened starts the library. The size of 16 is only a beginning, since
    // advance and picture set their own.
    if (face.path.empty() || (!TTF_WasInit() && TTF_Init() != 0))
        return nullptr;
    return FontHandle(TTF_OpenFontIndex(face.path.c_str(), 16, face.index));
}

// ---- Pages

// A texture that fills up with glyphs, in shelves from top to bottom.
class Page
{
public:
    static constexpr int kSide = 1024;

    Ref<Texture> texture =
        Ref<Texture>::adopt(new Texture(kSide, kSide, std::vector<uint8_t>(kSide* kSide * 4)));

    // False when it is full.
    bool place(int width, int height, int& x, int& y)
    {
        // A shelf takes glyphs of more than two thirds of its height: one of 30 takes 21 to 30.
        // Flatter ones get a shelf of their own instead of wasting the space above or below them.
        for (Shelf& shelf : m_shelves)
            if (height <= shelf.height && height * 3 > shelf.height * 2 &&
                shelf.end + width <= kSide) {
                x = std::exchange(shelf.end, shelf.end + width);
                y = shelf.top;
                return true;
            }
        // Full means too little height for a new shelf. Older shelves may have room left, but
        // store only tries the last page and doesn't come back to this one.
        if (m_bottom + height > kSide)
            return false;
        x = 0;
        y = std::exchange(m_bottom, m_bottom + height);
        m_shelves.push_back({y, height, width});
        return true;
    }

private:
    struct Shelf
    {
        int top;
        int height;
        // The first free column, where the next glyph goes.
        int end;
    };
    std::vector<Shelf> m_shelves;
    // Where the next shelf begins.
    int m_bottom = 0;
};

// A Font has only a plain pointer to a handle in files, so the two must be dropped together. Maps
// keep their entries in place, which lets Font::at hand out references while others are added.
struct Cache
{
    std::map<Face, FontHandle> files;
    std::map<std::string, std::map<int, Font>, std::less<>> fonts; // by name and size
    std::vector<Page> pages;                                       // the last one fills up
};

// Never destroyed: texts may still change while the program ends.
Cache& cache()
{
    static Cache& instance = *new Cache;
    return instance;
}

// The part of a glyph's box that has ink in it, with a transparent line around it: a stretched
// glyph must not show its neighbours.
GlyphPicture store(const SDL_Surface& glyph)
{
    constexpr int kBorder = 1;
    // The blended surfaces of SDL_ttf have 32 bits per pixel with alpha in the top byte. The text
    // is rendered in white, so alpha is all that matters.
    const auto alpha = [&glyph](int x, int y) -> uint8_t {
        const auto* row = static_cast<const uint8_t*>(glyph.pixels) + y * glyph.pitch;
        return reinterpret_cast<const uint32_t*>(row)[x] >> 24;
    };
    // The box starts inside out, so the first pixel with ink sets all four edges; right and bottom
    // lie one past the ink. A blank leaves it inside out and gets an empty picture.
    int left = glyph.w, top = glyph.h, right = 0, bottom = 0;
    for (int y = 0; y < glyph.h; ++y)
        for (int x = 0; x < glyph.w; ++x)
            if (alpha(x, y) > 0) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    if (left >= right)
        return {};

    // Ink in columns 3 to 12 gives left 3 and right 13, hence a width of 10 + 2 = 12.
    const int width = right - left + 2 * kBorder;
    const int height = bottom - top + 2 * kBorder;
    auto& pages = cache().pages;
    int x = 0, y = 0;
    // When the page in use is full a new one is begun. A glyph too high for an empty page gets no
    // picture.
    if (pages.empty() || !pages.back().place(width, height, x, y))
        if (!pages.emplace_back().place(width, height, x, y))
            return {};
    std::vector<uint8_t> pixels(static_cast<size_t>(width) * height * 4);
    for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column) {
            const int place = (row - top + kBorder) * width + column - left + kBorder;
            // Alpha in all four bytes is white with premultiplied alpha; the untouched zeros
            // around it are the transparent border.
            std::fill_n(pixels.begin() + place * 4, 4, alpha(column, row));
        }
    pages.back().texture->setPart(x, y, width, height, pixels);
    return {pages.back().texture,
            {static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
             static_cast<float>(height)},
            {static_cast<float>(left - kBorder), static_cast<float>(top - kBorder)}};
}

// Control characters, joiners and variation selectors are not drawn.
bool isInvisible(char32_t character)
{
    return character < 0x20 || character == 0x7f || (character >= 0x200b && character <= 0x200f) ||
           (character >= 0xfe00 && character <= 0xfe0f) || character == 0xfeff;
}

} // namespace

Font& Font::at(const std::string& name, int pixels)
{
    // Clamped before the lookup, so all sizes above 512 share one Font.
    pixels = std::clamp(pixels, 1, kLargestFont);
    auto& sizes = cache().fonts[name];
    if (const auto found = sizes.find(pixels); found != sizes.end())
        return found->second;

    const Face face = faceOf(name);
    // A file that fails to open keeps its null entry, so the warning is logged once and not for
    // each size or name.
    const auto [file, isNew] = cache().files.try_emplace(face);
    if (isNew) {
        file->second = open(face);
        if (!file->second)
            log("no font for texts" + (face.path.empty() ? "" : " (" + face.path + ")") +
                ": they stay invisible. Is the package fonts-noto-cjk installed?");
    }
    return sizes.try_emplace(pixels, file->second.get(), pixels).first->second;
}

bool Font::isInstalled(std::string_view family)
{
    // faceOf asks for two families only, so for another name the family that is found normally
    // differs and the answer is false.
    const Face face = faceOf(family);
    return !face.path.empty() && face.family == family;
}

void Font::trim()
{
    // A page takes 1024 * 1024 * 4 bytes, which is 4 MiB. Up to four are kept for reuse; the fifth
    // makes trim drop them all, with the open files and the measured advances.
    constexpr size_t kManyPages = 4;
    if (cache().pages.size() > kManyPages)
        cache() = {};
}

int Font::advance(char32_t character)
{
    const auto [place, isNew] = m_advances.try_emplace(character);
    // A new entry starts at 0, and invisible characters keep that: they don't move the pen.
    if (!isNew || isInvisible(character))
        return place->second;
    // Without a file a character still takes half its size, 13 pixels at 26, so that texts keep a
    // width.
    place->second = m_pixels / 2;
    if (m_file) {
        TTF_SetFontSize(m_file, m_pixels);
        TTF_GlyphMetrics32(m_file, character, nullptr, nullptr, nullptr, nullptr, &place->second);
    }
    return place->second;
}

int Font::width(std::u32string_view text)
{
    int sum = 0;
    for (const char32_t character : text)
        sum += advance(character);
    return sum;
}

const GlyphPicture& Font::picture(char32_t character)
{
    const auto [place, isNew] = m_pictures.try_emplace(character);
    // The empty entry stays when nothing can be drawn, so the same character isn't tried again.
    if (!isNew || !m_file || isInvisible(character))
        return place->second;
    TTF_SetFontSize(m_file, m_pixels);
    int left = 0;
    // Negative when the glyph begins before the pen. With left -2, an ascent of 30 and ink from
    // (0, 5) in the surface, store gives the corner (-1, 4), which then becomes (-3, -26), counted
    // from the pen on the base line with y downwards.
    TTF_GlyphMetrics32(m_file, character, &left, nullptr, nullptr, nullptr, nullptr);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(m_file, character, {255, 255, 255, 255});
    if (!surface)
        return place->second;
    GlyphPicture& picture = place->second = store(*surface);
    SDL_FreeSurface(surface);
    // The surface begins at the pen, or where the glyph begins before it, and at the ascent.
    picture.corner = picture.corner + Point{static_cast<float>(std::min(left, 0)),
                                            static_cast<float>(-TTF_FontAscent(m_file))};
    return picture;
}

} // namespace engine
