/*
 * Turns UTF-8 text into characters with pen positions, without drawing them. The text is decoded,
 * split at its line breaks, wrapped at the box width and then placed line by line with the
 * advances of the font. The lines are views into the decoded string, so that string has to live
 * until they are used up. Measuring takes the same path without wrapping.
 */
#include "Text.h"

#include "Font.h"

#include <algorithm>
#include <cmath>

namespace {

using engine::Font;
using engine::PlacedText;
using engine::Size;

// A font for many scripts asks for half a line of air. Boxes are made for lines of about the font
// size, so a line takes this much of it, with the ideographs in its middle.
constexpr float kAscent = 1.0f;
constexpr float kDescent = 0.25f;

// Both parts are rounded by themselves, and a fraction of the size is dropped first: 18.7 gives 18
// + 5 = 23.
int lineHeight(float size)
{
    const float pixels = std::floor(size);
    return static_cast<int>(std::lround(pixels * kAscent) + std::lround(pixels * kDescent));
}

// From the CJK radicals upwards, where text may break without a blank.
bool isWide(char32_t character)
{
    return character >= 0x2e80;
}

// A break comes behind blanks and not before them, so they stay at the end of the old line, where
// they are cut off. Between two narrow characters there is none.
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
    // For nothing but blanks find_last_not_of gives npos, and npos + 1 is 0: an empty line.
    return line.substr(0, line.find_last_not_of(U' ') + 1);
}

// One paragraph, wrapped at the limit. A word that is wider than a whole line is cut. What stands
// in brackets at its end is kept together when a line has room for it: a player's name and his
// score.
void wrap(std::u32string_view text, int limit, Font& font, std::vector<std::u32string_view>& lines)
{
    size_t begin = 0;
    size_t lastBreak = 0;
    int width = 0;
    // With a limit of 50 and 10 for each character, "ab cdefg" gets too wide at "e". The last
    // break is before "c", so "ab" becomes a line and the next one goes on with "cde", 30 wide.
    for (size_t i = 0; i < text.size(); ++i) {
        if (i > begin && mayBreakBetween(text[i - 1], text[i]))
            lastBreak = i;
        width += font.advance(text[i]);
        // A blank may stick out over the limit. The first character of a line is taken however
        // wide it is, or the loop would make empty lines without getting on.
        if (width <= limit || i == begin || text[i] == U' ')
            continue;
        const size_t bracket = text.rfind(U'（');
        const bool keepsTogether = bracket != text.npos && bracket > begin && bracket < i &&
                                   font.width(text.substr(bracket)) <= limit;
        const size_t end = keepsTogether ? bracket : lastBreak > begin ? lastBreak : i;
        lines.push_back(withoutBlanksAtEnd(text.substr(begin, end - begin)));
        begin = end;
        width = font.width(text.substr(begin, i + 1 - begin));
    }
    // An empty paragraph gives an empty line too, so it takes up its height.
    lines.push_back(text.substr(begin));
}

// Limit 0: only the text's own line breaks.
std::vector<std::u32string_view> breakLines(std::u32string_view text, int limit, Font& font)
{
    std::vector<std::u32string_view> lines;
    while (true) {
        const size_t end = text.find(U'\n');
        if (limit > 0)
            wrap(text.substr(0, end), limit, font, lines);
        else
            lines.push_back(text.substr(0, end));
        if (end == text.npos)
            return lines;
        text.remove_prefix(end + 1);
    }
}

void keepLast(std::vector<std::u32string_view>& lines, size_t count)
{
    if (lines.size() > count)
        lines.erase(lines.begin(), lines.end() - static_cast<std::ptrdiff_t>(count));
}

int widest(const std::vector<std::u32string_view>& lines, Font& font)
{
    int width = 0;
    for (const std::u32string_view line : lines)
        width = std::max(width, font.width(line));
    return width;
}

Font& fontFor(const std::string& name, float size)
{
    return Font::at(name, static_cast<int>(size));
}

} // namespace

namespace engine {

PlacedText Text::place(const std::string& text, Size box, TextAlign align, const std::string& name,
                       float size, TextLines shown)
{
    Font& font = fontFor(name, size);
    const std::u32string characters = decode(text);
    auto lines = breakLines(characters, std::max(0, static_cast<int>(box.width)), font);
    const int height = lineHeight(size);
    // At least one line stays, even in a box lower than a line. A height of 50 with lines of 20
    // keeps the last two.
    if (shown == TextLines::Typed && box.height >= 1)
        keepLast(lines, static_cast<size_t>(std::max(1, static_cast<int>(box.height) / height)));
    const int textHeight = static_cast<int>(lines.size()) * height;

    PlacedText placed;
    placed.size = {box.width >= 1 ? std::floor(box.width) : static_cast<float>(widest(lines, font)),
                   box.height >= 1 ? std::floor(box.height) : static_cast<float>(textHeight)};
    // A single line in a low box stays in its middle.
    int top = (static_cast<int>(placed.size.height) - textHeight) / 2;
    if (shown == TextLines::Typed)
        top = 0;
    else if (lines.size() > 1)
        top = std::max(top, 0);
    for (const std::u32string_view line : lines) {
        // Stops at the first line whose middle is below the box. Three lines of 20 in a height of
        // 45 start at 0, 20 and 40; the third has its middle at 50 and is left out.
        if (top > 0 && static_cast<float>(top + height / 2) > placed.size.height)
            break;
        const int room = std::max(0, static_cast<int>(placed.size.width) - font.width(line));
        // The alignment counts halves of the free room: none, one or two. A line wider than the
        // box has no room and starts at the left.
        int pen = room * static_cast<int>(align) / 2;
        const auto baseLine = static_cast<float>(top + std::lround(std::floor(size) * kAscent));
        for (const char32_t character : line) {
            placed.glyphs.push_back({character, {static_cast<float>(pen), baseLine}});
            pen += font.advance(character);
        }
        // The last line placed decides; for an empty text this is where its first character would
        // stand.
        placed.end = {static_cast<float>(pen), baseLine};
        top += height;
    }
    return placed;
}

Size Text::measure(const std::string& text, const std::string& name, float size)
{
    Font& font = fontFor(name, size);
    const std::u32string characters = decode(text);
    const auto lines = breakLines(characters, 0, font);
    return {static_cast<float>(widest(lines, font)),
            static_cast<float>(static_cast<int>(lines.size()) * lineHeight(size))};
}

std::u32string Text::decode(std::string_view utf8)
{
    constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000}; // of each length, against detours
    std::u32string text;
    text.reserve(utf8.size());
    for (size_t i = 0; i < utf8.size();) {
        const auto lead = static_cast<uint8_t>(utf8[i++]);
        const size_t more = lead < 0xc0 ? 0 : lead < 0xe0 ? 1 : lead < 0xf0 ? 2 : 3;
        // The mask leaves the lead byte its own bits: e4 b8 ad has two more bytes, so 0x0f keeps
        // 4, and six bits from each of the others make U+4E2D.
        char32_t character = more ? lead & (0x3f >> more) : lead;
        size_t read = 0;
        while (read < more && i + read < utf8.size() && (utf8[i + read] & 0xc0) == 0x80)
            character = character << 6 | (utf8[i + read++] & 0x3f);
        const bool valid = read == more && (more || lead < 0x80) && lead < 0xf8 &&
                           character >= kLeast[more] && character <= 0x10ffff &&
                           (character < 0xd800 || character > 0xdfff);
        text += valid ? character : U'\ufffd';
        // After a fault only the lead byte is used up. The next byte is tried as a new lead, so e4
        // 41 gives U+FFFD and then "A".
        if (valid)
            i += more;
    }
    return text;
}

} // namespace engine
