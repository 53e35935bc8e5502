#include "TextBinders.h"

#include "GuiSystem.h"

#include "Input.h"

// ---- Outlined text

BOOL CCfgBorderFont::MakeControl(GUI* parent)
{
    if (!TextBinder::MakeControl(parent))
        return FALSE;
    const CBorderFontCfg& record = GetRecord();
    SetDistanceX(record.Get<"DisX">());
    SetDistanceY(record.Get<"DisY">());
    SetBorderStyle(static_cast<BorderStyle>(record.Get<"Style">().value));
    return TRUE;
}

BOOL CCfgBorderFont::OnUpdateAttribute(const std::string& name, BOOL arrange)
{
    if (name == "DisX" || name == "DisY" || name == "Style")
        WriteLog(0, "[Update Errer] \"%s\" this must set on create!", name.c_str());
    return TextBinder::OnUpdateAttribute(name, arrange);
}

// ---- Edit

BOOL CCfgEditCtrl::OnUpdateAttribute(const std::string& name, BOOL arrange)
{
    if (name == "Next")
        linkNext();
    return TextBinder::OnUpdateAttribute(name, arrange);
}

BOOL CCfgEditCtrl::CreateChildren()
{
    const BOOL created = TextBinder::CreateChildren();
    linkNext();
    return created;
}

// Only to an edit that exists by now: one that comes earlier in the layout.
void CCfgEditCtrl::linkNext()
{
    if (GUI* next = FindGuiFromRoot(GetRecord().Get<"Next">()))
        SetNextEditCtrl(next);
}

LRESULT CCfgEditCtrl::OnCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    if (id != GCMD_TV_FOCUS)
        return TextBinder::OnCommand(sender, id, wparam, lparam);
    const bool leaves = lparam == 1;
    if (leaves)
        SetKeyEnable(FALSE);
    EnableTVToolKey(leaves, TV_MOVE_NONE);
    if (!leaves)
        SetKeyFocus();
    return 0;
}

void CCfgEditCtrl::OnKeyDown(UINT key, UINT /*modifier*/)
{
    if (!IsRender() || !IsKeyEnable())
        return;
    if (key == engine::KeyUp || key == engine::KeyDown) {
        SetKeyEnable(FALSE);
        EnableTVToolKey(TRUE, key == engine::KeyUp ? TV_MOVE_UP : TV_MOVE_DOWN);
    } else if (key == engine::KeyCentre || key == engine::KeyEnter) {
        SetFocus();
    }
}
