#pragma once

#include "GUI.h"

class CBinder;

// Lets a designer move the controls of a running layout and save them.
class uiDragTool : public GUI
{
public:
    void SetRoot(CBinder*) {}
};
