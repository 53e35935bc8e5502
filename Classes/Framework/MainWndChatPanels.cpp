// The lists of the chat panel: phrases to say, and lines that were said.

#include "MainWnd.h"

void MainWnd::InitCommonPanel() {}
void MainWnd::InitHistoryPanel() {}
void MainWnd::addToHistory(const std::string&) {}
std::string MainWnd::historyLine(UINT)
{
    return {};
}
