#pragma once

#include <string>

class GUI;
class LayoutCommands;

// The phone's sign that something takes its time, in the middle of the control.
void addLoadingView(const GUI& control, int style);

// Shows a control with that sign on it, or hides both.
void showWaiting(LayoutCommands& layout, const std::string& key, bool show);
