#pragma once

#include <string>

class ResourceFile;

// Writes the pictures of single particles, white, to be tinted: Spark.png and Star.png.
void makeSparks(const std::string& folder, ResourceFile& resources);
