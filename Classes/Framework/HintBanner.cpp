#include "HintBanner.h"

#include "TextCtrl.h"

#include <algorithm>

namespace {

constexpr const char* kTitles[] = {"HINT", "RESU", "PROG", "SUGG", "SYST", "FEXG",
                                   "FCGR", "ADVE", "FULL", "DOWN", "BYCD", "TPUP"};
// Frames
constexpr UINT kSlide = 50;
constexpr UINT kStay = 250;

} // namespace

void HintBanner::InitAllFramePos()
{
    GUI* banner = this->banner();
    if (!banner)
        return;
    if (!m_place)
        m_place = banner->GetStartPos();
    banner->StopAction(m_move);
    banner->SetStartPos(m_place->x, m_place->y - banner->GetGuiH());
    banner->SetRender(FALSE, FALSE, FALSE);
    showNext();
}

bool HintBanner::ShowDialogHint(const std::string& title, const std::string& text)
{
    if (std::ranges::find(kTitles, title) == std::end(kTitles))
        return false;
    const GUI* banner = this->banner();
    if (!banner)
        return true;
    m_waiting.push_back(text);
    if (m_place && !banner->IsRender())
        showNext();
    return true;
}

void HintBanner::OnMoveFinished()
{
    GUI* banner = this->banner();
    if (!banner || !m_place)
        return;
    if (!std::exchange(m_isLeaving, !m_isLeaving)) {
        m_move = banner->AutoMoveTo(m_place->x, m_place->y - banner->GetGuiH(), kSlide, kStay);
        return;
    }
    banner->SetRender(FALSE, FALSE, FALSE);
    showNext();
}

void HintBanner::showNext()
{
    GUI* banner = this->banner();
    m_isLeaving = false;
    if (m_waiting.empty())
        return;
    if (auto* line = dynamic_cast<uiTextCtrl*>(m_window.GetCfgGui("FW", "KW_TEXT_DIALOG_HINT")))
        line->SetText(m_waiting.front().c_str(), 0);
    m_waiting.pop_front();
    banner->SetRender(TRUE, FALSE, FALSE);
    m_move = banner->AutoMoveTo(m_place->x, m_place->y, kSlide, 0);
}

GUI* HintBanner::banner()
{
    return m_window.GetCfgGui("FW", "KW_GUI_DIALOG_HINT");
}
