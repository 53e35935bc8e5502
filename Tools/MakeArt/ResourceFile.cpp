/*
 * Collects textures and animation frames as XML and writes them in one go. Frames are turned into
 * text as they are added; the grouping by the first part of the key waits until save. Sorted maps
 * keep the output the same whatever the order of the keys, while frames keep theirs.
 */
#include "ResourceFile.h"

#include <fstream>

void ResourceFile::addTexture(const std::string& key, const std::string& file)
{
    // A key that is added again replaces its file, whereas frames under a known key are appended.
    m_textures[key] = file;
}

void ResourceFile::addFrame(const std::string& animation, const std::string& texture,
                            Atlas::Place place)
{
    const std::string range = std::to_string(place.x) + "," + std::to_string(place.y) + "," +
                              std::to_string(place.width) + "," + std::to_string(place.height);
    m_animations[animation] +=
        "    <Frame texresname=\"" + texture + "\" texrange=\"" + range + "\" alpha=\"255\"/>\n";
}

// An animation that stands in the file itself also names the file as its source.
void ResourceFile::save(const std::string& folder, const std::string& name) const
{
    std::map<std::string, std::string> groups;
    const auto declare = [&groups](const char* kind, const std::string& key,
                                   const std::string& file) {
        // Splits at the first dot: Skin.Atlas becomes resname Atlas in the group Skin. Without a
        // dot the whole key serves as both.
        const size_t dot = key.find('.');
        groups[key.substr(0, dot)] += std::string("    <") + kind + " resname=\"" +
                                      key.substr(dot + 1) + "\" filename=\"" + file + "\"/>\n";
    };
    for (const auto& [key, file] : m_textures)
        declare("texture", key, file);
    for (const auto& [key, frames] : m_animations)
        declare("animate", key, name);

    // The groups, with their declarations, come before the animations that they name.
    std::ofstream file(folder + "/" + name);
    file << "<!-- Written by Tools/MakeArt: change it there. -->\n";
    for (const auto& [group, entries] : groups)
        file << "<Group name=\"" << group << "\">\n" << entries << "</Group>\n";
    for (const auto& [key, frames] : m_animations)
        file << "<Animation name=\"" << key << "\">\n" << frames << "</Animation>\n";
}
