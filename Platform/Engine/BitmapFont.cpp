/*
 * Reads font descriptions into BitmapFont objects and shares them through a cache keyed by file
 * name. read splits each line with Fields and gathers sizes, glyphs and kerning; the shapes come
 * from an atlas picture or, if the named face is installed, from its outlines. A description that
 * can't be used isn't cached, so the next load reads it again. Layout then asks advance for the
 * width of each character.
 */
#include "BitmapLabel.h"

#include "Files.h"
#include "Font.h"
#include "Log.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <sstream>

namespace {

using engine::BitmapFont;

// Never destroyed: when the program ends, the graphics context of its atlases is gone already.
std::map<std::string, std::shared_ptr<const BitmapFont>>& fonts()
{
    static auto& instance = *new std::map<std::string, std::shared_ptr<const BitmapFont>>;
    return instance;
}

// One line of the description: a word, then key=value pairs. Only values in quotes hold blanks.
// The line has to outlive it.
class Fields
{
public:
    explicit Fields(std::string_view line)
    {
        // A line of a single word has no blank; the limit turns npos into its length.
        size_t position = std::min(line.find_first_of(kBlanks), line.size());
        m_kind = line.substr(0, position);
        while ((position = line.find_first_not_of(kBlanks, position)) != line.npos) {
            const size_t equals = line.find('=', position);
            if (equals == line.npos)
                return;
            const std::string_view key = line.substr(position, equals - position);
            const bool quoted = line.substr(equals + 1).starts_with('"');
            const size_t begin = equals + (quoted ? 2 : 1);
            // From face="My Font" size=32 the first value is My Font, blank included, without the
            // quotes. A value whose closing quote is missing runs to the end of the line.
            const size_t end = std::min(
                quoted ? line.find('"', begin) : line.find_first_of(kBlanks, begin), line.size());
            m_values.emplace_back(key, line.substr(begin, end - begin));
            position = end + (quoted ? 1 : 0);
        }
    }

    std::string_view kind() const { return m_kind; }

    std::string_view text(std::string_view key) const
    {
        for (const auto& [name, value] : m_values)
            if (name == key)
                return value;
        return {};
    }

    template <class Number = float> Number number(std::string_view key) const
    {
        const std::string_view value = text(key);
        // Stays 0 when the key is missing or its value doesn't begin with a number.
        Number number = 0;
        std::from_chars(value.data(), value.data() + value.size(), number);
        return number;
    }

private:
    static constexpr std::string_view kBlanks = " \t\r";

    std::string_view m_kind;
    std::vector<std::pair<std::string_view, std::string_view>> m_values;
};

std::shared_ptr<const BitmapFont> read(const std::string& file)
{
    std::string description;
    if (!engine::Files::read(file, description))
        return nullptr;

    auto font = std::make_shared<BitmapFont>();
    std::istringstream lines(description);
    for (std::string line; std::getline(lines, line);) {
        const Fields fields(line);
        if (fields.kind() == "info") {
            font->size = std::abs(fields.number("size")); // negative: measured without accents
            // The page line below loads no picture once outlines is set, which relies on the info
            // line coming first.
            if (engine::Font::isInstalled(fields.text("face")))
                font->outlines =
                    std::string(fields.text("face")) + (fields.number("bold") != 0 ? " Bold" : "");
        } else if (fields.kind() == "common") {
            font->lineHeight = fields.number("lineHeight");
            font->base = fields.number("base");
        } else if (fields.kind() == "page" && !font->atlas && font->outlines.empty()) {
            // Without a slash rfind gives npos, and adding 1 makes it 0: the folder is empty.
            const std::string folder = file.substr(0, file.rfind('/') + 1);
            font->atlas = engine::TextureCache::load(folder + std::string(fields.text("file")));
        } else if (fields.kind() == "char") {
            // Also kept when outlines are used, so the description's advances still rule the
            // layout.
            font->glyphs[fields.number<uint32_t>("id")] = {{fields.number("x"), fields.number("y"),
                                                            fields.number("width"),
                                                            fields.number("height")},
                                                           fields.number("xoffset"),
                                                           fields.number("yoffset"),
                                                           fields.number("xadvance")};
        } else if (fields.kind() == "kerning") {
            font->kerning[{fields.number<uint32_t>("first"), fields.number<uint32_t>("second")}] =
                fields.number("amount");
        }
    }
    if ((font->atlas || !font->outlines.empty()) && font->lineHeight > 0)
        return font;
    engine::log("the font " + file + " has no picture or no line height: texts in it stay empty");
    return nullptr;
}

} // namespace

namespace engine {

std::shared_ptr<const BitmapFont> BitmapFont::load(const std::string& file)
{
    if (const auto found = fonts().find(file); found != fonts().end())
        return found->second;
    auto font = read(file);
    if (font)
        fonts()[file] = font;
    return font;
}

float BitmapFont::advance(char32_t character) const
{
    // A character that the description lacks is measured by Font, at the size without its
    // fraction.
    const auto glyph = glyphs.find(character);
    return glyph != glyphs.end()
               ? glyph->second.advance
               : static_cast<float>(Font::at(outlines, static_cast<int>(size)).advance(character));
}

float BitmapFont::advance(std::u32string_view line, size_t index) const
{
    // Kerning belongs to the second of a pair: if V after A has an advance of 20 and an amount of
    // -2, this gives 18. The first character of a line has no pair.
    const auto pair = index > 0 ? kerning.find({line[index - 1], line[index]}) : kerning.end();
    return advance(line[index]) + (pair != kerning.end() ? pair->second : 0);
}

void BitmapFont::purge()
{
    // Labels that hold a font keep it; only later loads read the file again.
    fonts().clear();
}

} // namespace engine
