#pragma once

#include "BMText.h"
#include "Button.h"
#include "Part.h"

// Closes when one of its buttons is clicked, or after a while; then it tells its owner with
// GCMD_MSGBOX_TIMEOUT. Its parts belong to the layout; any may be missing.
class uiMessageBox : public GUI
{
    GUI_CLASS(uiMessageBox, GUI)
public:
    // On: a click also moves the box back into the middle of its parent.
    void SetReverseCenter(BOOL on) { m_centres = on; }
    void SetLPOK(uiButton* button) { m_ok = button; }
    void SetLPCancel(uiButton* button) { m_cancel = button; }
    void SetLPClose(uiButton* button) { m_close = button; }
    void SetLPOutText(uiBMText* text) { m_countdown = text; }
    // Starts the countdown, even while the box is hidden. 0 stops it, a click doesn't.
    // GCMD_MSGBOX_TIMEOUT carries the id.
    UINT SetOutTime(UINT seconds, UINT id);
    UINT GetOutTime() const { return m_outTime; }
    // The countdown goes by these. They start again at 0 when the millisecond clock wraps around.
    static UINT CURRENT_SECOND();

    BOOL OnUpdate(FLOAT dt) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

private:
    LONG secondsLeft() const; // below 0 when the time is up
    void showCountdown(LONG seconds);

    BOOL m_centres = FALSE;
    Part<uiButton> m_ok;
    Part<uiButton> m_cancel;
    Part<uiButton> m_close;
    Part<uiBMText> m_countdown;
    UINT m_outTime = 0;
    UINT m_id = 0;
    UINT m_start = 0; // of its first second, in milliseconds
    bool m_counting = false;
};
