#pragma once

#include "ControlBinder.h"

// A plain container, and the root of every layout.
class CGUICfg : public Record<CCfg, kNoAttributes>
{
};
class CCfgGUI : public ControlBinder<GUI, CGUICfg>
{
protected:
    void PlaceControl() override { ArrangeEx(); }
};
