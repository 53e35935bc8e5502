#pragma once

#include "Geometry.h"
#include "Texture.h"

#include <string>

namespace engine {

enum class TextAlign { Left = 0, Centre = 1, Right = 2 };

// Who can be given a text, whatever draws it.
class LabelProtocol
{
public:
    virtual ~LabelProtocol() = default;
    virtual void setString(const char* text) = 0;
    virtual const char* getString() = 0;
};

// White text in a texture. Font names: a file among the resources, or a family that the platform
// knows; every other name gives the one font with Chinese glyphs.
class Text
{
public:
    // Box 0 x 0: as large as the text. Otherwise exactly the box, lines wrapped inside it and
    // centred vertically; a side of 0 is free. Never null, also for an empty text.
    static Texture* texture(const std::string& text, Size box, TextAlign align,
                            const std::string& font, float size);
    // Of the text without a box, by the same renderer. Cheap: advances are remembered.
    static Size measure(const std::string& text, const std::string& font, float size);
    static void purge();
};

} // namespace engine
