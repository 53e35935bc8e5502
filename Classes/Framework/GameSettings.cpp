/*
 * Keeps numbers as text in the program's string storage, and falls back on a table of defaults for
 * a key that has nothing stored.
 */
#include "GameSettings.h"

#include "SysFunc.h"

#include <cstdlib>
#include <string_view>

namespace {

struct Default
{
    std::string_view key;
    int value;
};
constexpr Default kDefaults[] = {
    {"KW_DATA_MUSIC", 33},      {"KW_DATA_EFFECT", 100},  {"KW_DATA_LOCAL_LAN", 1},
    {"KW_DATA_ANIMATE", 1},     {"KW_DATA_LESS_ELEC", 0}, {"KW_DATA_AUTO_START", 0},
    {"KW_DATA_QUAKE_ALARM", 0},
};

int defaultOf(std::string_view key)
{
    for (const Default& row : kDefaults)
        if (row.key == key)
            return row.value;
    // A key that the table lacks starts at 0, and loadSetting stores that too.
    return 0;
}

} // namespace

int loadSetting(const std::string& key)
{
    std::string text;
    // Stored text that is no number reads as 0, not as the default.
    if (SysFunc::LoadStringData(key.c_str(), text))
        return std::atoi(text.c_str());
    const int value = defaultOf(key);
    saveSetting(key, value);
    return value;
}

void saveSetting(const std::string& key, int value)
{
    SysFunc::SaveStringData(key.c_str(), std::to_string(value).c_str());
}
