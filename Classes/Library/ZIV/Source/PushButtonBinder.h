#pragma once

#include "ControlBinder.h"
#include "PushButton.h"

inline constexpr std::tuple kPushButtonAttributes{
    // Groups count from -128 to 127; -1 is a check box.
    attribute<"Radio">(LONG{-1},
                       [](uiPushButton& button, LONG group) {
                           button.SetRadio(static_cast<UINT>(static_cast<int8_t>(group)));
                       }),
    attribute<"Check">(FALSE,
                       [](uiPushButton& button, BOOL check) { button.SetCheck(check, TRUE); }),
};
class CPushButtonCfg : public Record<CCfg, kPushButtonAttributes>
{
};
class CCfgPushButton : public ControlBinder<uiPushButton, CPushButtonCfg>
{
protected:
    // Without a picture nobody could see its state.
    BOOL MakeControl(GUI* parent) override { return MakePicture(parent); }
};
