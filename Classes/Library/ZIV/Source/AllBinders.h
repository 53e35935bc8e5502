#pragma once

// The classes behind the rows of ControlTypes.def.
#include "ButtonBinder.h"
#include "GuiBinder.h"
#include "PushButtonBinder.h"
#include "TextBinders.h"
