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

// Where the next line of a hint begins, when so many of its bytes fit into this one. Half a number
// would be a wrong one, so only a word that is wider than the line is cut.
std::size_t nextLine(const std::string& hint, std::size_t fitting)
{
    const auto isOfWord = [](char byte) { return byte > ' ' && byte < 127; };
    std::size_t begin = fitting;
    while (begin > 0 && isOfWord(hint[begin - 1]) && isOfWord(hint[begin]))
        --begin;
    return begin > 0 ? begin : fitting;
}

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
    if (auto* line = dynamic_cast<uiTextCtrl*>(m_window.GetCfgGui("FW", "KW_TEXT_DIALOG_HINT")))
        writeFirst(*line);
    m_isLeaving = false;
    banner->SetRender(TRUE);
    m_move = banner->AutoMoveTo(m_place->x, m_place->y, kSlide, 0);
}

// What the line has no room for becomes the next hint.
void HintBanner::writeFirst(uiTextCtrl& line)
{
    const std::string hint = m_hints.front();
    line.SetText(hint.c_str(), 0);
    const std::string_view seen = line.GetText(), dots = "...";
    if (seen == hint || !seen.ends_with(dots) || seen.size() == dots.size())
        return;
    const std::size_t next = nextLine(hint, seen.size() - dots.size());
    m_hints.front() = hint.substr(0, next).append(dots);
    m_hints.insert(m_hints.begin() + 1, hint.substr(next));
    line.SetText(m_hints.front().c_str(), 0);
}

GUI* HintBanner::banner()
{
    return m_window.GetCfgGui("FW", "KW_GUI_DIALOG_HINT");
}
