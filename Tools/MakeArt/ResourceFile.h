#pragma once

#include "Atlas.h"

#include <map>
#include <string>

// The game's list of its pictures and animations. Keys have the form "Group.Name".
class ResourceFile
{
public:
    void addTexture(const std::string& key, const std::string& file);
    // Frames come in the order in which they are added.
    void addFrame(const std::string& animation, const std::string& texture, Atlas::Place place);
    // name: of the file itself, below the resource folder.
    void save(const std::string& folder, const std::string& name) const;

private:
    std::map<std::string, std::string> m_textures;   // file by key
    std::map<std::string, std::string> m_animations; // frames by key
};
