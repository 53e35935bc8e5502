/*
 * Ties uiButton to a layout record whose attributes, listed in one table, mostly pair a value with
 * a button setter.
 */
#pragma once

#include "Button.h"
#include "ControlBinder.h"

// HandCursor alone names no setter here.
inline constexpr std::tuple kButtonAttributes{
    attribute<"HandCursor">(FALSE), // for a mouse
    attribute<"PushScale">(0.95f, &uiButton::SetPushScale),
    attribute<"PushColor">(WordValue{0xffc0c0c0}, &uiButton::SetPushColor),
    attribute<"Enable">(TRUE, &uiButton::SetEnabled),
};
class CButtonCfg : public Record<CCfg, kButtonAttributes>
{
};
class CCfgButton : public ControlBinder<uiButton, CButtonCfg>
{
};
