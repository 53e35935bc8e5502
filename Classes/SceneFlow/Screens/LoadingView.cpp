/*
 * Puts the phone's waiting sign over the middle of a control, measured by its scaled world
 * rectangle, and takes it away again; an unknown key changes nothing.
 */
#include "LoadingView.h"

#include "LayoutCommands.h"
#include "SysFunc.h"

void addLoadingView(const GUI& control, int style)
{
    RECT place;
    control.GetWorldRectInScale(place);
    SysFunc::AddLoadingView((place.left + place.right) / 2, (place.top + place.bottom) / 2, style);
}

void showWaiting(LayoutCommands& layout, const std::string& key, bool show)
{
    const GUI* control = layout.GetCfgGui(key);
    if (!control)
        return;
    layout.SetRender(key, show);
    if (show)
        addLoadingView(*control, 0);
    else
        SysFunc::RemoveLoadingView();
}
