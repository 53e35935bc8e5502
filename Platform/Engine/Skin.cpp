/*
 * Draws pictures of the controls as nine patches, so that a node of another size stretches the
 * middle but not the corners. The constructors look a key up in an XML file, which gives a texture
 * file and the pixel rectangles of the frames. These rectangles become either the states to choose
 * from or, joined, a single state. When the texture or the frames can't be found, the node keeps
 * its size and draws nothing.
 */
#include "Skin.h"

#include "Files.h"
#include "Gl.h"

#include <GLES/gl.h>
#include <tinyxml.h>

#include <algorithm>
#include <cstdio>
#include <utility>

namespace {

using engine::Rect;

// Every screen loads the pictures of the controls. This file has few others.
constexpr const char* kPictures = "Loading.xml";

std::string attribute(const TiXmlElement& element, const char* name)
{
    const char* value = element.Attribute(name);
    return value ? value : "";
}

// Null when nothing matches. A null parent is allowed too, so that look-ups can be nested without
// a check between them.
const TiXmlElement* findChild(const TiXmlNode* parent, const char* type, const char* attributeName,
                              const std::string& value)
{
    const TiXmlElement* child = parent ? parent->FirstChildElement(type) : nullptr;
    while (child && attribute(*child, attributeName) != value)
        child = child->NextSiblingElement(type);
    return child;
}

struct Pictures
{
    std::string texture; // file
    std::vector<Rect> places;
};

// The frames of an animation. None when the file or the key is missing.
Pictures readPictures(const std::string& key)
{
    Pictures pictures;
    TiXmlDocument document;
    document.LoadFile(engine::Files::fullPath(kPictures).c_str());
    const TiXmlElement* animation = findChild(&document, "Animation", "name", key);
    const TiXmlElement* frame = animation ? animation->FirstChildElement() : nullptr;
    if (!frame)
        return pictures;
    const std::string texture = attribute(*frame, "texresname");
    // The name is split at its first dot: "ui.box" gives the group "ui" and the picture "box".
    // Without a dot find returns npos, and the minimum keeps dot + 1 inside the string, where
    // substr doesn't throw.
    const size_t dot = std::min(texture.find('.'), texture.size() - 1);
    if (const TiXmlElement* file =
            findChild(findChild(&document, "Group", "name", texture.substr(0, dot)), "texture",
                      "resname", texture.substr(dot + 1)))
        pictures.texture = attribute(*file, "filename");
    // The texture comes from the first frame alone and serves for the others as well. A frame
    // without four numbers is skipped, so the states behind it move up by one.
    for (; frame; frame = frame->NextSiblingElement()) {
        int x = 0, y = 0, width = 0, height = 0;
        if (std::sscanf(attribute(*frame, "texrange").c_str(), "%d,%d,%d,%d", &x, &y, &width,
                        &height) == 4)
            pictures.places.push_back({static_cast<float>(x), static_cast<float>(y),
                                       static_cast<float>(width), static_cast<float>(height)});
    }
    return pictures;
}

} // namespace

namespace engine {

Skin::Skin(const std::string& key, float border, Size size, float scale)
    : m_border(border), m_scale(scale)
{
    Pictures pictures = readPictures(key);
    if (!pictures.texture.empty())
        m_texture = TextureCache::load(pictures.texture);
    m_states = std::move(pictures.places);
    setAnchor({0.5f, 0.5f});
    setContentSize(size);
}

Skin::Skin(const std::string& key, Size size, float scale) : Skin(key, 0, size, scale)
{
    if (m_states.empty())
        return;
    // Expects the upper left piece first and the lower right one last. From {10, 20, 8, 8} and
    // {50, 60, 8, 8} comes the picture {10, 20, 48, 48} with a border of 8.
    const Rect first = m_states.front();
    const Rect last = m_states.back();
    m_border = first.width;
    m_states = {{first.x, first.y, last.x + last.width - first.x, last.y + last.height - first.y}};
}

void Skin::showState(size_t state)
{
    // Keeps m_state a valid index, which draw relies on.
    if (state < m_states.size())
        m_state = state;
}

void Skin::draw()
{
    if (!m_texture || m_states.empty())
        return;
    const Rect& picture = m_states[m_state];
    const Size atlas = m_texture->size();
    const Size size = contentSize();
    const float edge = m_border * m_scale;
    const float x[] = {0, edge, size.width - edge, size.width};
    // Node coordinates go up and picture rows go down, so y starts at the top edge to match v.
    // With a height of 100, a border of 8 and a scale of 0.5 it is 100, 96, 4, 0.
    const float y[] = {size.height, size.height - edge, edge, 0};
    const float u[] = {picture.x, picture.x + m_border, picture.x + picture.width - m_border,
                       picture.x + picture.width};
    const float v[] = {picture.y, picture.y + m_border, picture.y + picture.height - m_border,
                       picture.y + picture.height};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            gl::Corner corners[4];
            for (int i = 0; i < 4; ++i) {
                const int across = column + i % 2, down = row + i / 2;
                corners[i] = {{x[across], y[down]},
                              {u[across] / atlas.width, v[down] / atlas.height}};
            }
            gl::quad(*m_texture, {GL_ONE, GL_ONE_MINUS_SRC_ALPHA}, corners);
        }
}

} // namespace engine
