#pragma once

#include <string>

class ResourceFile;

// Writes skins.png, with buttons, panels and frames, and back.png, which is repeated over areas.
void makeSkins(const std::string& folder, ResourceFile& resources);
