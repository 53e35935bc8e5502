#include "Skin.h"

#include "Files.h"
#include "Gl.h"

#include <GLES/gl.h>
#include <tinyxml.h>

#include <cstdio>

namespace {

using engine::Rect;

constexpr const char* kPictures = "Pictures.xml";
constexpr const char* kAtlas = "Skins/skins.png";

// Where the frames of an animation are in the atlas. None when the file or the key is missing.
std::vector<Rect> readFrames(const std::string& key)
{
    std::vector<Rect> frames;
    TiXmlDocument document;
    document.LoadFile(engine::Files::fullPath(kPictures).c_str());
    const TiXmlElement* animation = document.FirstChildElement("Animation");
    while (animation && (!animation->Attribute("name") || animation->Attribute("name") != key))
        animation = animation->NextSiblingElement("Animation");
    const TiXmlElement* frame = animation ? animation->FirstChildElement() : nullptr;
    for (; frame; frame = frame->NextSiblingElement()) {
        int x = 0, y = 0, width = 0, height = 0;
        const char* place = frame->Attribute("texrange");
        if (place && std::sscanf(place, "%d,%d,%d,%d", &x, &y, &width, &height) == 4)
            frames.push_back({static_cast<float>(x), static_cast<float>(y),
                              static_cast<float>(width), static_cast<float>(height)});
    }
    return frames;
}

} // namespace

namespace engine {

Skin::Skin(const std::string& key, float border, Size size, float scale)
    : m_texture(TextureCache::load(kAtlas)), m_states(readFrames(key)), m_border(border),
      m_scale(scale)
{
    setAnchor({0.5f, 0.5f});
    setContentSize(size);
}

Skin::Skin(const std::string& key, Size size, float scale) : Skin(key, 0, size, scale)
{
    if (m_states.empty())
        return;
    const Rect first = m_states.front();
    const Rect last = m_states.back();
    m_border = first.width;
    m_states = {{first.x, first.y, last.x + last.width - first.x, last.y + last.height - first.y}};
}

void Skin::showState(size_t state)
{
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
