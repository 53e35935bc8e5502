/*
 * Draws one meld as a row or column of tiles and shows which seat a claimed tile came from, by
 * turning that tile or by putting a mark on it. Setters change m_comb and mark the layout as
 * changed. An update then runs in a fixed order: order decides which tile goes to which place,
 * showTiles matches the tile controls to that, showMark handles the mark, and
 * ArrangeMahjongPosition sets positions and size. Methods that look for a shown tile update first,
 * so that they don't search old controls.
 */
#include "CombMahUI.h"

#include "Animate.h"
#include "MahTypes.h"

#include <algorithm>
#include <numeric>

namespace {

constexpr UINT kFlyFrames = 20;
constexpr LONG kFlyRise = 100;

constexpr int kRightSeat = 2;

// By the screen position of the meld: a tile from the next seat, the opposite one or the one before
// is drawn about as that seat would see it.
constexpr BYTE kTaken[][3] = {{GATHER_OWN_OUTS, GATHER_LEFT_LAID, GATHER_OWN_OUTS},
                              {GATHER_FROM_RIGHT, GATHER_OWN_MELDS, GATHER_FROM_LEFT},
                              {GATHER_OWN_OUTS, GATHER_RIGHT_LAID, GATHER_OWN_OUTS},
                              {GATHER_RIGHT_LAID, GATHER_OWN_OUTS, GATHER_LEFT_LAID}};

// The gather of its melds tells the screen position of a seat.
int seatOf(BYTE gather)
{
    // The index in kMahSides is the screen position, which kTaken and kRightSeat also use; -1
    // means the gather isn't one of melds.
    const auto* side = std::ranges::find(kMahSides, gather, &tagMahSide::melds);
    return side == std::end(kMahSides) ? -1 : static_cast<int>(side - kMahSides);
}

} // namespace

// ---- The meld

void CombMahUI::SetComb(const TCOMB_C& comb)
{
    m_comb = comb;
    m_bShowFrom = TRUE;
    // showTiles passes on only tiles that differ, so an equal tile in the next meld would
    // otherwise keep its hint.
    for (MahUI* mah : m_mahs)
        mah->SetMah({}); // no hint stays
    SetChanged();
}

BYTE CombMahUI::DeleteAllMahjongs()
{
    // Read first, because SetComb empties the meld.
    const size_t count = m_comb.mahs.size();
    SetComb({});
    return static_cast<BYTE>(count);
}

BOOL CombMahUI::SetJoker(const TCOMB_C& comb)
{
    // The flags are copied by index, so both melds must list their tiles in the same order. The
    // codes aren't compared.
    if (comb.mahs.size() != m_comb.mahs.size())
        return FALSE;
    for (size_t i = 0; i < comb.mahs.size(); ++i)
        m_comb.mahs[i].joker = comb.mahs[i].joker;
    SetChanged();
    return TRUE;
}

void CombMahUI::ShowFrom(BOOL show)
{
    m_bShowFrom = show;
    SetChanged();
}

// The fourth tile of a kong lies on the others.
size_t CombMahUI::lineLength() const
{
    const bool kong = m_comb.flag == COMB_MKONG || m_comb.flag == COMB_CKONG ||
                      m_comb.flag == COMB_TKONG || m_comb.flag == COMB_LKONG;
    return kong ? std::min<size_t>(m_comb.mahs.size(), 3) : m_comb.mahs.size();
}

bool CombMahUI::isTaken() const
{
    // A local outside 0 to 3, such as the -1 that CombMahListUI sets, means that no seat is to be
    // shown.
    return !m_comb.takemahs.empty() && m_comb.local >= 0 && m_comb.local <= 3;
}

// As its owner sees it, a tile from the next seat lies at the right, one from the opposite seat in
// the middle and one from the seat before at the left.
void CombMahUI::order()
{
    m_places.resize(m_comb.mahs.size());
    std::iota(m_places.begin(), m_places.end(), 0);
    m_nTaken = kNone;
    const int seat = seatOf(GetGatherID());
    // 1 is the next seat, 2 the opposite one, 3 the one before and 0 the owner itself. Seat 3 with
    // a tile from seat 0 gives (0 - 3 + 4) % 4 = 1, so the tile goes to place 2, at the right.
    const int distance = (m_comb.local - seat + 4) % 4;
    if (m_nFromStyle == FROM_TURNED && isTaken() && seat >= 0 && distance > 0 &&
        lineLength() == 3) {
        m_nTaken = static_cast<size_t>(3 - distance);
        m_nTakenGather = kTaken[seat][distance - 1];
        const BYTE code = m_comb.takemahs.front().mah;
        const auto taken = std::ranges::find(m_comb.mahs, code, &TMAH_C::mah);
        // Example: a chow 3 4 5 whose 5 came from the seat before needs the 5 at place 0, so the
        // places become 2 1 0. In a pung that place already holds the right code and nothing
        // moves.
        if (taken != m_comb.mahs.end() && m_comb.mahs[m_nTaken].mah != code)
            std::swap(m_places[static_cast<size_t>(taken - m_comb.mahs.begin())],
                      m_places[m_nTaken]);
    }
    if (GetMahOrder() == 0)
        return;
    const size_t line = lineLength();
    // Only the line is mirrored; the fourth tile of a kong keeps its place on top. The turned
    // place has to be mirrored with it: 0 becomes 2.
    std::reverse(m_places.begin(), m_places.begin() + static_cast<std::ptrdiff_t>(line));
    if (m_nTaken != kNone)
        m_nTaken = line - 1 - m_nTaken;
}

// ---- Layout

BOOL CombMahUI::UpdateTiles()
{
    // Has to come first: showTiles reads the places and the turned tile from it.
    order();
    showTiles();
    showMark();
    return GetGather() != nullptr;
}

void CombMahUI::showTiles()
{
    while (m_mahs.size() > m_places.size()) {
        RecycleOneMahUI(m_mahs.back());
        m_mahs.pop_back();
    }
    while (m_mahs.size() < m_places.size()) {
        MahUI* mah = GetOneMahUI(this);
        AppendChild(mah, 0, 0);
        m_mahs.push_back(mah);
    }
    for (size_t i = 0; i < m_mahs.size(); ++i) {
        m_mahs[i]->SetMahParam({GetGroupID(), i == m_nTaken ? m_nTakenGather : GetGatherID()});
        if (const TMAH_C& mah = m_comb.mahs[m_places[i]]; mah != m_mahs[i]->GetMah())
            m_mahs[i]->SetMah(mah);
        m_mahs[i]->UpdateMahUI();
    }
}

void CombMahUI::showMark()
{
    const tagMahGroupConfig* group = GetGroup();
    const bool shown = m_nFromStyle == FROM_MARKED && m_bShowFrom && isExposed(m_comb.flag) &&
                       isTaken() && group && AnimateByResname(group->combFrom.c_str());
    // Made only when first needed, and afterwards just shown or hidden.
    if (shown && !m_lpFrom) {
        m_lpFrom = new GUI;
        m_lpFrom->FromAnimate("From", group->combFrom.c_str(), 0, 0, this, nullptr);
        m_lpFrom->SetCapture(FALSE);
        AppendChild(m_lpFrom, 0, 0);
    }
    if (!m_lpFrom)
        return;
    m_lpFrom->SetRender(shown);
    // Ends a flight that FlyMahs may have started, so that it can't pull the mark away from its
    // new position.
    m_lpFrom->StopAction(m_nFromMove);
    m_lpFrom->GoAniFrame(m_comb.local, TRUE, FALSE);
    m_lpFrom->BringToTop();
}

// A turned tile has another size: it stands on the same line as the others, and on the right side
// of the table at the outer edge.
POINT CombMahUI::turnedShift() const
{
    const LONG w = MahConfig::MahUIWidth(GetGroupID(), GetGatherID());
    const LONG h = MahConfig::MahUIHeight(GetGroupID(), GetGatherID());
    const MahUI& turned = *m_mahs[m_nTaken];
    // In a row the lower edges meet: with upright tiles 60 high and a turned one of 45, it moves
    // down by 15. In the right-hand column the right edges meet instead.
    POINT shift = m_ptFromDelta;
    if (GetMahArr() == 0)
        shift.y += h - turned.GetGuiH();
    else if (seatOf(GetGatherID()) == kRightSeat)
        shift.x += w - turned.GetGuiW();
    return shift;
}

// A tile that lies on the others needs no room of its own.
void CombMahUI::ArrangeMahjongPosition()
{
    const tagMahGatherConfig* gather = GetGather();
    if (!gather || m_mahs.empty())
        return ShowShadow(FALSE);
    const bool column = GetMahArr() != 0;
    const size_t line = lineLength();
    SIZE size{gather->mah.blockWidth, gather->mah.blockHeight};
    std::vector<POINT> places;
    POINT next;
    for (size_t i = 0; i < m_mahs.size(); ++i) {
        MahUI& mah = *m_mahs[i];
        POINT place = next;
        if (i < line) {
            places.push_back(place);
            if (column) {
                // The size takes the full tile, the step to the next only its display size. In a
                // row with widths of 40 and 36 the tiles stand at 0, 36 and 72, and the meld is
                // 112 wide.
                size.cy = place.y + mah.GetGuiH();
                next.y += mah.GetDisHeight();
            } else {
                size.cx = place.x + mah.GetGuiW();
                next.x += mah.GetDisWidth();
            }
        } else { // a single tile lies in the middle
            // The fourth tile of a kong gets the place of tile 4 / 4, index 3 / 2 = 1, raised by
            // one overlap. Several extra tiles would each lie on the tile of their own column.
            place = places[m_mahs.size() == line + 1 ? line / 2 : i % line];
            place.y -= gather->disOverlap * static_cast<LONG>(i / line);
        }
        if (i == m_nTaken) {
            const POINT shift = turnedShift();
            place = {place.x + shift.x, place.y + shift.y};
        }
        // A tile still in flight would otherwise go on moving after it has been placed.
        mah.StopMoving();
        mah.SetStartPos(place);
    }
    SetSize(size.cx, size.cy);
    UpdateShadow();

    if (m_lpFrom && m_lpFrom->IsVisible())
        if (const MahUI* taken = GetOneExist(m_comb.takemahs.front().mah))
            m_lpFrom->SetStartPos(taken->GetStartPosX() + gather->fromOffset.x,
                                  taken->GetStartPosY() + gather->fromOffset.y);
}

// ---- Single tiles

void CombMahUI::SetSubUIDisable(BYTE mah, BOOL disable)
{
    // Changes every tile with this code, in the meld itself; the next SetComb drops it.
    for (TMAH_C& tile : m_comb.mahs)
        if (tile.mah == mah)
            tile.disabled = disable != 0;
    SetChanged();
}

void CombMahUI::ShowExist(BYTE mah, BOOL show)
{
    UpdateMahUI();
    // The hint is set on the controls and not in m_comb.
    for (MahUI* shown : m_mahs)
        if (shown->GetMah().mah == mah)
            shown->SetHintExist(show);
}

MahUI* CombMahUI::GetOneExist(BYTE mah)
{
    UpdateMahUI();
    const auto found =
        std::ranges::find(m_mahs, mah, [](const MahUI* shown) { return shown->GetMah().mah; });
    return found == m_mahs.end() ? nullptr : *found;
}

void CombMahUI::ShowAlready4(int16_t index, BYTE mah, BOOL show)
{
    if (MahUI* found = GetAlready4(index, mah))
        found->SetHintAlready4(show);
}

MahUI* CombMahUI::GetAlready4(int16_t index, BYTE mah)
{
    UpdateMahUI();
    // index counts in the order of m_comb, not on the screen: in a mirrored line of three, index 0
    // is the control at place 2. The code has to match as well.
    for (size_t i = 0; i < m_mahs.size(); ++i)
        if (static_cast<int>(m_places[i]) == index && m_mahs[i]->GetMah().mah == mah)
            return m_mahs[i];
    return nullptr;
}

LRESULT CombMahUI::OnChildCommand(GUI* /*sender*/, UINT id, WPARAM wparam, LPARAM lparam)
{
    // Passed on as the meld's own command, so the listener deals with the meld and not with a
    // single tile.
    SendChildCommand(id, wparam, lparam);
    return 0;
}

void CombMahUI::FlyMahs()
{
    // Forces a new layout, which stops running flights and puts the tiles back, so that a second
    // flight starts from the right places.
    SetChanged(); // they may be on their way already
    UpdateMahUI();
    for (MahUI* mah : m_mahs)
        mah->FlyMah(kFlyFrames, kFlyRise, 1, 0);
    if (m_lpFrom && m_lpFrom->IsVisible()) {
        // The resting place is kept before the mark is raised by 100; it fades in while it comes
        // down to it. showMark needs the stored move to stop it.
        const POINT place = m_lpFrom->GetStartPos();
        m_lpFrom->SetAlpha(0, FALSE);
        m_lpFrom->AutoFaceIn(kFlyFrames, 0, FALSE, TRUE);
        m_lpFrom->SetStartPos(place.x, place.y - kFlyRise);
        m_nFromMove = m_lpFrom->AutoSlowDownMoveTo(place.x, place.y, kFlyFrames, 0);
    }
    playPutDown();
}
