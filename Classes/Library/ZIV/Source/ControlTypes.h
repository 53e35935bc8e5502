#pragma once

#include "GuiTypes.h"

#include <string>

class CBinder;
class CCfg;

// Layouts name their control types (ControlTypes.def). The records and the binders of each type are
// lent from a pool, so that a screen built again finds those of the one before: at the same
// address, but as good as new.

// Null for an unknown type, and while nobody uses the pools.
CCfg* CreateGUICfg(const std::string& type);
CBinder* CreateGuiBinder(const std::string& type);
// The kind of binder that this record was made for, whatever its "Type" says by now.
CBinder* CreateGuiBinder(const CCfg& record);
// False when it did not come from here.
bool ReleaseGUICfg(CCfg* record);
// Hides the control and takes it out of the tree.
bool ReleaseGuiBinder(CBinder* binder);

// The pools live from the first Init to the last Done, and the records with them. Binders that are
// in use belong to the GUI tree. All return how many users are left.
UINT InitGuiCfg();
UINT DoneGuiCfg();
UINT InitGuiBinder();
UINT DoneGuiBinder();
