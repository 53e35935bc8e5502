#pragma once

#include "GuiTypes.h"

#include <optional>

// What a layout says of a control in it.
struct LayoutPlace
{
    BOOL capture;
    FLOAT scaleX;
    FLOAT scaleY;
    HOR_ALIGN horAlign;
    VER_ALIGN verAlign;
    tagPOINT offset;
};

// Each control that a layout made.
struct ILayoutControl
{
    // Nothing once the control has left its layout.
    virtual std::optional<LayoutPlace> GetLayoutPlace() const = 0;

protected:
    ~ILayoutControl() = default;
};
