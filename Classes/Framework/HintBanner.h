#pragma once

#include "GamePact.h"

#include <deque>
#include <optional>
#include <string>

class uiTextCtrl;

// The line that slides in from the top edge of a table: "KW_GUI_DIALOG_HINT" with its text. A hint
// that is too long for it comes in several; others wait for their turn.
class HintBanner
{
public:
    explicit HintBanner(GCFW::uiFrameworkInterface& window) : m_window(window) {}

    // The table is entered: hints that came before are shown now, and one that was cut off anew.
    void InitAllFramePos();
    // False when the title is none that a hint may have.
    bool ShowDialogHint(const std::string& title, const std::string& text);
    void OnMoveFinished();

private:
    GUI* banner();
    void showFirst();
    void writeFirst(uiTextCtrl& line);

    GCFW::uiFrameworkInterface& m_window;
    std::optional<POINT> m_place; // where it stands, from the first entering on
    bool m_isLeaving = false;
    UINT m_move = 0;
    std::deque<std::string> m_hints; // the first is on the screen
};
