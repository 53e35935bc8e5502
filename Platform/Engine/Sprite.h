#pragma once

#include "Gl.h"
#include "Node.h"
#include "Texture.h"

namespace engine {

// A node that shows a rectangle of a texture, or nothing. Anchored at its centre.
class Sprite : public Node
{
public:
    Sprite() { setAnchor({0.5f, 0.5f}); }

    // Both may be called on a sprite that has children and running actions: only texture,
    // rectangle and size change.
    virtual bool init();
    bool initWithTexture(Texture* texture, const Rect& rect);
    // Null, without a sprite, when the file is missing.
    static Sprite* fromFile(const std::string& name);

    Texture* texture() const { return m_texture.get(); }
    void setTexture(Texture* texture) { m_texture = texture; }
    // Pixels from the top left of the texture; the content size becomes the rectangle's size.
    void setTextureRect(const Rect& rect);
    Rect textureRect() const { return m_rect; }

    void setFlipX(bool flip) { m_flipX = flip; }
    void setFlipY(bool flip) { m_flipY = flip; }

    // kPremultiplied unless set otherwise.
    void setBlendFunction(BlendFunction blend) { m_blend = blend; }
    BlendFunction blendFunction() const { return m_blend; }

    // The rectangle at its own size, its lower left corner at the node's.
    void draw() override;

private:
    Ref<Texture> m_texture;
    Rect m_rect;
    BlendFunction m_blend = kPremultiplied;
    bool m_flipX = false;
    bool m_flipY = false;
};

} // namespace engine
