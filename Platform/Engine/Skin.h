#pragma once

#include "Node.h"
#include "Texture.h"

#include <string>
#include <vector>

namespace engine {

// A picture of the controls that stretches to the size of its node, with its borders kept.
class Skin : public Node
{
public:
    // key: an animation whose frames are the pieces of one picture. scale: of its borders.
    Skin(const std::string& key, Size size, float scale);
    // The frames are states of the picture, all with a border of so many pixels.
    Skin(const std::string& key, float border, Size size, float scale);

    // Unknown states change nothing.
    void showState(size_t state);
    void draw() override;

private:
    Ref<Texture> m_texture;
    std::vector<Rect> m_states;
    size_t m_state = 0;
    float m_border = 0; // in the picture
    float m_scale;
};

} // namespace engine
