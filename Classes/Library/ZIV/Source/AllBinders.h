#pragma once

// The classes behind the rows of ControlTypes.def.
#include "ButtonBinder.h"
#include "CardBinders.h"
#include "GeneralBinders.h"
#include "GuiBinder.h"
#include "MahBinders.h"
#include "PanelBinders.h"
#include "PushButtonBinder.h"
#include "SeatBinders.h"
#include "TextBinders.h"
