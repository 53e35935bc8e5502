#pragma once

#include "ControlBinder.h"
#include "TVTool.h"

#include "Input.h"

// Gives a binder the keys of the TV remote while it has the focus, and hands them back when the
// player moves on. Base is the binder without them:
//
//     class CCfgScrollBar : public TVKeyBinder<ControlBinder<uiScrollBar, CScrollBarCfg>>
//
// As it stands the control has the focus as a whole: up and down leave it. One with entries says
// which of them is framed (GetFocusGui, by m_nFocusIndex) and how the keys move on (MoveTVFocus).
template <class Base> class TVKeyBinder : public Base
{
public:
    using Base::Base;
    using Base::OnKeyUp;

    LRESULT OnCommand(GUI* sender, UINT id, WPARAM move, LPARAM leaves) override
    {
        if (id != GCMD_TV_FOCUS)
            return Base::OnCommand(sender, id, move, leaves);
        if (leaves == 1) {
            LeaveTVFocus(TV_MOVE_NONE);
        } else if (OnTVFocus()) {
            if (move == TV_MOVE_UP)
                OnTVFocusFromBelow();
            TakeTVFocus();
        }
        return 0;
    }
    void OnKeyDown(UINT key, UINT /*modifier*/) override
    {
        if (!this->IsRender() || !this->IsKeyEnable())
            return;
        switch (key) {
        case engine::KeyLeft:
            return OnKeyLeft();
        case engine::KeyRight:
            return OnKeyRight();
        case engine::KeyUp:
            return OnKeyUp();
        case engine::KeyDown:
            return OnKeyDown();
        case engine::KeyCentre:
        case engine::KeyEnter:
            return OnKeyOK();
        }
    }

protected:
    // Called when the control gets the focus, to choose its first entry. False when it has no
    // entries to walk through.
    virtual bool OnTVFocus() { return true; }
    // Called after that, to choose the lowest one instead.
    virtual void OnTVFocusFromBelow() {}
    // Called when the control loses the focus.
    virtual void OnTVFocusLost() {}

    virtual void OnKeyLeft() {}
    virtual void OnKeyRight() {}
    virtual void OnKeyUp() { LeaveTVFocus(TV_MOVE_UP); }
    virtual void OnKeyDown() { LeaveTVFocus(TV_MOVE_DOWN); }
    virtual void OnKeyOK() { uiTVTool::Tap(GetFocusGui()); }

    // The entry to frame, or null.
    virtual GUI* GetFocusGui() { return nullptr; }
    virtual void RefreshTVFocus()
    {
        if (GUI* entry = GetFocusGui())
            this->SetTVCircleFocus(entry);
    }

    void MoveTVFocus(UINT index)
    {
        this->m_nFocusIndex = static_cast<BYTE>(index);
        RefreshTVFocus();
    }
    void TakeTVFocus()
    {
        this->EnableTVToolKey(FALSE, TV_MOVE_NONE);
        this->SetKeyFocus();
        RefreshTVFocus();
    }
    void LeaveTVFocus(TV_MOVE move)
    {
        this->SetKeyEnable(FALSE);
        OnTVFocusLost();
        this->EnableTVToolKey(TRUE, move);
    }
};
