#pragma once

#include <string>

class ResourceFile;

// Writes tiles.png and tiles.txt.
void makeTiles(const std::string& folder, ResourceFile& resources);
