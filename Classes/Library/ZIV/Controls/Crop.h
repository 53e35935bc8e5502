#pragma once

#include "GUI.h"

// Shows itself and its children only inside its own rectangle. After a crop inside another one the
// rest of the outer one is no longer cut.
class uiCrop : public GUI
{
    GUI_CLASS(uiCrop, GUI)
public:
    void OnBeforeRender(LONG x, LONG y, LONG w, LONG h) override;
    void OnAfterRender(LONG x, LONG y, LONG w, LONG h) override;
    // A size with one side 0 is allowed, and then nothing shows.
    BOOL OnSizing(LONG& w, LONG& h) override { return (w == 0) != (h == 0); }
};
