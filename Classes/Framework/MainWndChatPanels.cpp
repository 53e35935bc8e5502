// The lists of the chat panel: phrases to say, and lines that were said.

#include "MainWnd.h"

#include <algorithm>

void MainWnd::InitCommonPanel()
{
    if (!control("KW_CHAT_COMMON_PANEL"))
        return;
    m_talks = readTalkList();
    std::ranges::stable_sort(m_talks, {}, &Talk::indexId);
}

void MainWnd::InitHistoryPanel() {}
void MainWnd::addToHistory(const std::string&) {}
std::string MainWnd::historyLine(UINT)
{
    return {};
}
