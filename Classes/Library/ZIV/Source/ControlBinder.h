#pragma once

#include "Binder.h"
#include "GUI.h"
#include "Record.h"

// The binder of one control type: the control itself, which takes its attributes from a record.
// Most types need nothing else; the others override a hook of CBinder.
template <class Control, class TypeRecord> class ControlBinder : public Control, public CBinder
{
public:
    // Called here, where all parts of the object still exist.
    ~ControlBinder() override { CBinder::LeaveLayout(); }

    // What both bases have means the control, and without arguments its place in the layout:
    // SetStartPos(), PlayAni(), Arrange().
    using CBinder::Arrange;
    using CBinder::PlayAni;
    using CBinder::SetStartPos;
    using Control::GetParent;
    using Control::OnMouseEnter;
    using Control::OnMouseLeave;
    using Control::OnSize;
    using Control::OnUpdate;
    using Control::PlayAni;
    using Control::SetStartPos;

    GUI* GetGui() override { return this; }
    BOOL OnUpdateAttribute(const std::string& name, BOOL /*arrange*/) override
    {
        GetRecord().Apply(static_cast<Control&>(*this), name);
        return TRUE;
    }
    // The host hears of it before the control itself acts on it, and may delete the control.
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override
    {
        const GuiLink self(this);
        CBinder::OnChildCommand(sender, id, wparam, lparam);
        return self ? Control::OnChildCommand(sender, id, wparam, lparam) : 0;
    }

protected:
    // A part that the layout declares below this control. Null when it has none, or one of another
    // type.
    template <class Part> Part* FindPart(const std::string& key)
    {
        return dynamic_cast<Part*>(this->FindGui(key));
    }
    // Only with a node. Its pool made it of this class.
    TypeRecord& GetRecord() const { return static_cast<TypeRecord&>(*GetCfg()); }
    void ApplyOwnAttributes() override { GetRecord().Apply(static_cast<Control&>(*this)); }
};

// The same for a control that draws itself: "Res" is no picture of it.
template <class Control, class TypeRecord>
class EmptyControlBinder : public ControlBinder<Control, TypeRecord>
{
protected:
    BOOL MakeControl(GUI* parent) override { return this->MakeEmpty(parent); }
};
