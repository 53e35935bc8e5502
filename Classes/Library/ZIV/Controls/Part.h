#pragma once

#include "GUI.h"

// A part of a control that belongs to the layout, such as a button of a message box: reads as null
// once the part is gone.
template <class Control> class Part
{
public:
    Part(Control* control = nullptr) : m_link(control) {}

    Control* Get() const { return static_cast<Control*>(static_cast<GUI*>(m_link)); }
    operator Control*() const { return Get(); }
    Control* operator->() const { return Get(); }

private:
    GuiLink m_link;
};
