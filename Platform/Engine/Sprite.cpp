/*
 * Draws a rectangle of a texture as one quad in the colour and opacity of its node. The rectangle
 * also sets the content size, and a sprite without a texture draws nothing.
 */
#include "Sprite.h"

namespace engine {

bool Sprite::init()
{
    return initWithTexture(nullptr, {});
}

bool Sprite::initWithTexture(Texture* texture, const Rect& rect)
{
    setTexture(texture);
    setTextureRect(rect);
    return true;
}

Sprite* Sprite::fromFile(const std::string& name)
{
    // Loaded before the sprite is made, so a failure leaves nothing to release.
    Texture* texture = TextureCache::load(name);
    if (!texture)
        return nullptr;
    auto* sprite = new Sprite;
    sprite->initWithTexture(texture, {0, 0, texture->size().width, texture->size().height});
    sprite->autorelease();
    return sprite;
}

void Sprite::setTextureRect(const Rect& rect)
{
    m_rect = rect;
    setContentSize({rect.width, rect.height});
}

void Sprite::draw()
{
    if (!m_texture || !gl::hasContext())
        return;
    const Size whole = m_texture->size();
    // Pixels become fractions of the texture: x 32 and width 64 in a texture 128 wide give 0.25
    // and 0.75.
    float left = m_rect.x / whole.width;
    float right = (m_rect.x + m_rect.width) / whole.width;
    float top = m_rect.y / whole.height;
    float bottom = (m_rect.y + m_rect.height) / whole.height;
    // Flipping swaps only texture coordinates, so the quad stays in its place.
    if (m_flipX)
        std::swap(left, right);
    if (m_flipY)
        std::swap(top, bottom);

    gl::Corner corners[] = {{{0, m_rect.height}, {left, top}},
                            {{m_rect.width, m_rect.height}, {right, top}},
                            {{0, 0}, {left, bottom}},
                            {{m_rect.width, 0}, {right, bottom}}};
    for (gl::Corner& corner : corners)
        corner.setColour(colour(), opacity());
    gl::quad(*m_texture, m_blend, corners);
}

} // namespace engine
