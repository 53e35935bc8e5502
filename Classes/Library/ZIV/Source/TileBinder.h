#pragma once

#include "ControlBinder.h"

// The binder of a tile view. The view is as large as its tiles, so the layout places it again
// whenever it has arranged them.
template <class Control, class TypeRecord>
class TileBinder : public EmptyControlBinder<Control, TypeRecord>
{
public:
    // Without a "Size" other controls reach to an end anchor.
    BOOL SetEndPos() override { return TRUE; }

protected:
    void PlaceControl() override { this->ArrangeEx(); }
    void OnArrange() override { this->Arrange(); }
};
