/*
 * Splits a list of tiles into lines of at most m_nLineLimit and lays these lines side by side.
 * m_mahs holds the tiles in the order of play, m_lines the views that show them, and both have to
 * change together. ReSetMahs() builds the lines anew and AddOneMah() extends the last one;
 * addLine() takes views from the pool, and DeleteAllMahjongs() returns them to it.
 * ArrangeMahjongPosition() derives size and places from the seat, the gather and the number of
 * lines.
 */
#include "OutMahUI.h"

BOOL OutMahUI::SetLocal(int16_t local)
{
    if (local == m_nLocal)
        return FALSE;
    m_nLocal = local;
    SetChanged();
    if (local >= 0 && local <= 3) {
        const tagMahSide& side = kMahSides[local];
        SetMahParam({GetGroupID(), side.outs, side.arr, side.order});
        ReSetMahs(m_mahs); // its lines may begin at the other end
    }
    return TRUE;
}

// ---- Tiles

void OutMahUI::SetMahs(const std::vector<TMAH_C>& mahs, BYTE mode)
{
    if (mode == OUT_MAHS_CLEAR)
        DeleteAllMahjongs();
    else if (mode == OUT_MAHS_SHOW || mode == OUT_MAHS_NOW)
        ReSetMahs(mahs);
    if (mode == OUT_MAHS_NOW)
        UpdateMahUI();
}

void OutMahUI::ReSetMahs(std::vector<TMAH_C> mahs)
{
    // The parameter is a copy, because SetLocal() passes m_mahs itself, which is cleared here
    // before the tiles are stored again.
    DeleteAllMahjongs();
    m_mahs = std::move(mahs);
    const auto limit = static_cast<size_t>(m_nLineLimit);
    // With a limit of 10, 23 tiles give lines of 10, 10 and 3. A limit of 0 would never advance;
    // SetLineLimit() keeps it at 1 or more.
    for (size_t first = 0; first < m_mahs.size(); first += limit) {
        const auto begin = m_mahs.begin() + static_cast<std::ptrdiff_t>(first);
        const auto count = static_cast<std::ptrdiff_t>(std::min(limit, m_mahs.size() - first));
        if (!addLine({begin, begin + count}))
            break;
    }
}

BOOL OutMahUI::AddOneMah(const TMAH_C& mah)
{
    if (m_lines.empty())
        return FALSE;
    m_mahs.push_back(mah);
    SetChanged();
    HandMahUI& last = *m_lines.back();
    return last.GetMahCount() < m_nLineLimit ? last.AddOneMah(mah) : addLine({mah});
}

void OutMahUI::AddMahs(const std::vector<TMAH_C>& mahs)
{
    for (const TMAH_C& mah : mahs)
        if (!AddOneMah(mah))
            break;
}

bool OutMahUI::addLine(const std::vector<TMAH_C>& mahs)
{
    HandMahUI* line = m_pool.Take("麻将", this);
    if (!line)
        return false;
    AppendChild(line, 0, 0);
    line->SetCapture(TRUE);
    line->SetEnableOut(m_bEnableOut);
    line->SetMahParam(GetMahParam());
    line->SetMahs(mahs);
    m_lines.push_back(line);
    SetChanged();
    return true;
}

void OutMahUI::DeleteAllMahjongs()
{
    for (HandMahUI* line : std::exchange(m_lines, {})) {
        line->DeleteAllMahjongs();
        m_pool.Return(line);
    }
    m_mahs.clear();
}

void OutMahUI::SetSubUIEnableOut(BOOL enable)
{
    m_bEnableOut = enable;
    for (HandMahUI* line : m_lines)
        line->SetEnableOut(enable);
}

void OutMahUI::SetSubUICapture(BOOL capture)
{
    // Unlike the setting above, this one isn't kept: a line added later starts with TRUE.
    for (HandMahUI* line : m_lines)
        line->SetCapture(capture);
}

LRESULT OutMahUI::OnChildCommand(GUI* /*sender*/, UINT id, WPARAM wparam, LPARAM lparam)
{
    SendChildCommand(id, wparam, lparam);
    return 0;
}

// ---- Single tiles

// place counts in the order of play. The lines of the far seats have their newest tile first.
MahUI* OutMahUI::mahAt(size_t line, size_t place) const
{
    if (line >= m_lines.size() || place >= m_lines[line]->GetMahCount())
        return nullptr;
    // With four tiles and the newest first, place 0 is the view at index 3.
    return m_lines[line]->GetMahUI(GetMahOrder() == 0 ? place
                                                      : m_lines[line]->GetMahCount() - 1 - place);
}

MahUI* OutMahUI::GetLastMah() const
{
    // For an empty line the unsigned subtraction wraps to a huge place, which mahAt() answers with
    // null.
    return m_lines.empty() ? nullptr
                           : mahAt(m_lines.size() - 1, m_lines.back()->GetMahCount() - 1u);
}

MahUI* OutMahUI::GetAlready4(int16_t index, BYTE mah) const
{
    if (index < 0)
        return nullptr;
    const auto limit = static_cast<size_t>(m_nLineLimit);
    const auto place = static_cast<size_t>(index);
    // Index 13 with a limit of 10 is place 3 of the second line.
    MahUI* found = mahAt(place / limit, place % limit);
    return found && found->GetMah().mah == mah ? found : nullptr;
}

void OutMahUI::ShowAlready4(int16_t index, BYTE mah, BOOL show)
{
    if (MahUI* found = GetAlready4(index, mah))
        found->SetHintAlready4(show);
}

MahUI* OutMahUI::GetOneExist(BYTE mah) const
{
    for (const HandMahUI* line : m_lines)
        for (MahUI* shown : line->GetMahUIs())
            if (shown->GetMah().mah == mah)
                return shown;
    return nullptr;
}

void OutMahUI::ShowExist(BYTE mah, BOOL show)
{
    for (const HandMahUI* line : m_lines)
        for (MahUI* shown : line->GetMahUIs())
            if (shown->GetMah().mah == mah)
                shown->SetHintExist(show);
}

// ---- Layout

BOOL OutMahUI::UpdateTiles()
{
    for (HandMahUI* line : m_lines) {
        line->SetMahParam(GetMahParam());
        line->UpdateMahUI();
    }
    return GetGather() != nullptr;
}

// The first line lies in front of the seat and stays there while more lines follow. All lines begin
// at the same edge. Rows keep room for raised tiles above them, which doesn't count for the size of
// this view.
void OutMahUI::ArrangeMahjongPosition()
{
    const tagMahGatherConfig* gather = GetGather();
    if (!gather || m_lines.empty() || m_nLocal < 0 || m_nLocal > 3)
        return;
    const bool column = GetMahArr() != 0;
    const bool growsBack = m_nLocal == 1 || m_nLocal == 2; // upwards, to the left
    const bool fromFar = GetMahOrder() != 0;
    const auto count = static_cast<LONG>(m_lines.size());
    const LONG step = column ? gather->disWidth : gather->disHeight;
    SIZE full = m_lines.front()->GetSize();
    POINT corner = GetStartPos();
    if (column) {
        full.cx += (count - 1) * step;
        // The length of a full line, however many tiles there are: with a limit of 10, 9 steps of
        // 20 and a block of 30 give 210.
        full.cy = (m_nLineLimit - 1) * gather->disHeight + gather->mah.blockHeight;
        // Shifts the corner by the growth, which keeps the right edge in place: from 40 to 70
        // wide, x goes down by 30. The old width has to be read before SetSize() replaces it.
        corner.x += GetGuiW() - full.cx;
    } else {
        full.cx = (m_nLineLimit - 1) * gather->disWidth + gather->mah.blockWidth;
        full.cy += (count - 1) * step - kPopHeight;
        corner.y += GetGuiH() - full.cy;
    }
    SetSize(full.cx, full.cy);
    if (growsBack)
        SetStartPos(corner);

    for (LONG i = 0; i < count; ++i) {
        HandMahUI& line = *m_lines[static_cast<size_t>(growsBack ? count - 1 - i : i)];
        if (column)
            line.SetStartPos(i * step, fromFar ? full.cy - line.GetGuiH() : 0);
        else
            line.SetStartPos(fromFar ? full.cx - line.GetGuiW() : 0, i * step - kPopHeight);
        // Raised in this order, a line covers the one above it or to its left where they overlap.
        line.BringToTop();
    }
}
