#pragma once

#include "ControlInterfaces.h"
#include "Part.h"

#include <array>

// A number drawn with the frames of an animation: 0 to 9, plus and minus for the first look, then
// the same for each further one.
class uiNumber : public GUI, public INumber
{
    GUI_CLASS(uiNumber, GUI)
public:
    // Makes the characters. FALSE when there is no such animation; then no number shows.
    BOOL CreateEx(const char* resName);
    // The look, from the next number on.
    void SetGroupType(BYTE group) override { m_group = group; }
    // With a sign -99,999,999 to 99,999,999, without one 0 to 999,999,999; FALSE for any other.
    // Makes the control as wide as the number. 0 has no sign.
    BOOL SetNumber(LONG number, BOOL isSigned) override;
    // Puts the characters side by side and gives the width of those that show.
    LONG ArrangeNumber();

    void OnSize(LONG /*w*/, LONG /*h*/) override { ArrangeNumber(); }
    LRESULT OnChildCommand(GUI*, UINT, WPARAM, LPARAM) override { return 1; }

private:
    std::array<Part<GUI>, 10> m_characters;
    BYTE m_group = 0;
};
