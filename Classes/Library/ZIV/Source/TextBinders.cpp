#include "TextBinders.h"

#include "GuiSystem.h"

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
    return TVKeyBinder::OnUpdateAttribute(name, arrange);
}

BOOL CCfgEditCtrl::CreateChildren()
{
    const BOOL created = TVKeyBinder::CreateChildren();
    linkNext();
    return created;
}

// Only to an edit that exists by now: one that comes earlier in the layout.
void CCfgEditCtrl::linkNext()
{
    if (GUI* next = FindGuiFromRoot(GetRecord().Get<"Next">()))
        SetNextEditCtrl(next);
}
