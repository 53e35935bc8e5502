#pragma once

#include <string>

// What the player has set for the whole program, such as "KW_DATA_MUSIC": options are 0 or 1,
// volumes 0 to 100. A setting that was never made takes its default, and keeps it.
int loadSetting(const std::string& key);
void saveSetting(const std::string& key, int value);
