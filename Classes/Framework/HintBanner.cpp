#include "HintBanner.h"

#include "TextCtrl.h"

#include <algorithm>
#include <string_view>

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
    banner->SetRender(FALSE);
    showFirst();
}

bool HintBanner::ShowDialogHint(const std::string& title, const std::string& text)
{
    if (std::ranges::find(kTitles, title) == std::end(kTitles))
        return false;
    m_hints.push_back(text);
    if (m_hints.size() == 1)
        showFirst();
    return true;
}

void HintBanner::OnMoveFinished()
{
    GUI* banner = this->banner();
    if (!banner || m_hints.empty())
        return;
    if (!m_isLeaving) {
        m_isLeaving = true;
        m_move = banner->AutoMoveTo(m_place->x, m_place->y - banner->GetGuiH(), kSlide, kStay);
        return;
    }
    banner->SetRender(FALSE);
    m_hints.pop_front();
    showFirst();
}

void HintBanner::showFirst()
{
    GUI* banner = this->banner();
    if (!banner || !m_place || m_hints.empty())
        return;
    if (auto* line = dynamic_cast<uiTextCtrl*>(m_window.GetCfgGui("FW", "KW_TEXT_DIALOG_HINT"))) {
        const std::string hint = m_hints.front();
        line->SetText(hint.c_str(), 0);
        const std::string_view seen = line->GetText(), dots = "...";
        // What it has no room for comes next.
        if (seen != hint && seen.ends_with(dots) && seen.size() > dots.size()) {
            m_hints.front() = seen;
            m_hints.insert(m_hints.begin() + 1, hint.substr(seen.size() - dots.size()));
        }
    }
    m_isLeaving = false;
    banner->SetRender(TRUE);
    m_move = banner->AutoMoveTo(m_place->x, m_place->y, kSlide, 0);
}

GUI* HintBanner::banner()
{
    return m_window.GetCfgGui("FW", "KW_GUI_DIALOG_HINT");
}
