#pragma once

#include "GUI.h"

// Lines its shown children up in a row, a column or, with both gaps, a diagonal, and is as large as
// they are together. Skins are left where they are. With no gap at all it shows one child at a
// time.
class uiBuffer : public GUI
{
    GUI_CLASS(uiBuffer, GUI)
public:
    // The gaps count from the next Arrange on. With 0 the children don't follow each other in this
    // direction.
    void SetDistanceX(LONG gap) { m_gap.x = gap; }
    void SetDistanceY(LONG gap) { m_gap.y = gap; }
    // FALSE without a gap.
    virtual BOOL Arrange();

    void OnChildShow(GUI* child, BOOL shown) override;

private:
    bool isSwitch() const { return m_gap == tagPOINT{}; }

    tagPOINT m_gap;
};
