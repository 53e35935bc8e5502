#pragma once

#include <string>

// Writes tiles.png and tiles.txt.
void makeTiles(const std::string& folder);
