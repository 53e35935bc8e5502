#include "BitmapLabel.h"

#include "Files.h"
#include "Log.h"

#include <cmath>
#include <cstdlib>
#include <sstream>

namespace {

using engine::BitmapFont;

// Never destroyed: its atlases outlive no graphics context at the end of the program.
std::map<std::string, std::shared_ptr<const BitmapFont>>& fonts()
{
    static auto& instance = *new std::map<std::string, std::shared_ptr<const BitmapFont>>;
    return instance;
}

// One line of the description: a word, then key=value pairs. Only values in quotes hold blanks.
class Fields
{
public:
    explicit Fields(const std::string& line)
    {
        size_t position = line.find_first_of(" \t\r");
        m_kind = line.substr(0, position);
        while ((position = line.find_first_not_of(" \t\r", position)) != line.npos) {
            const size_t equals = line.find('=', position);
            if (equals == line.npos)
                return;
            const std::string key = line.substr(position, equals - position);
            const bool quoted = line.compare(equals + 1, 1, "\"") == 0;
            const size_t begin = equals + (quoted ? 2 : 1);
            const size_t end = quoted ? line.find('"', begin) : line.find_first_of(" \t\r", begin);
            m_values[key] = line.substr(begin, end == line.npos ? end : end - begin);
            position = end == line.npos ? end : end + (quoted ? 1 : 0);
        }
    }

    const std::string& kind() const { return m_kind; }

    std::string text(const char* key) const
    {
        const auto found = m_values.find(key);
        return found == m_values.end() ? std::string() : found->second;
    }

    float number(const char* key) const { return std::strtof(text(key).c_str(), nullptr); }
    uint32_t code(const char* key) const { return static_cast<uint32_t>(number(key)); }

private:
    std::string m_kind;
    std::map<std::string, std::string> m_values;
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
        } else if (fields.kind() == "common") {
            font->lineHeight = fields.number("lineHeight");
        } else if (fields.kind() == "page" && !font->atlas) {
            const std::string folder = file.substr(0, file.rfind('/') + 1);
            font->atlas = engine::TextureCache::load(folder + fields.text("file"));
        } else if (fields.kind() == "char") {
            font->glyphs[fields.code("id")] = {{fields.number("x"), fields.number("y"),
                                                fields.number("width"), fields.number("height")},
                                               fields.number("xoffset"),
                                               fields.number("yoffset"),
                                               fields.number("xadvance")};
        } else if (fields.kind() == "kerning") {
            font->kerning[{fields.code("first"), fields.code("second")}] = fields.number("amount");
        }
    }
    if (font->atlas && font->lineHeight > 0)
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

float BitmapFont::advance(char16_t character) const
{
    const auto glyph = glyphs.find(character);
    return glyph != glyphs.end() ? glyph->second.advance : standIn(character)->size().width;
}

float BitmapFont::advance(char16_t character, char16_t before) const
{
    const auto pair = kerning.find({before, character});
    return advance(character) + (pair != kerning.end() ? pair->second : 0);
}

Texture* BitmapFont::standIn(char16_t character) const
{
    Ref<Texture>& picture = m_standIns[character];
    if (!picture)
        picture = Text::texture(Text::encode(character), {}, TextAlign::Left, "", size);
    return picture.get();
}

void BitmapFont::purge()
{
    fonts().clear();
}

} // namespace engine
