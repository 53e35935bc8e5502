/*
 * Shows the tiles of one seat: its melds, its standing hand and the tile set apart beside it.
 * SetMahs() is the main way in, and its mode decides whether tiles are replaced, only marked, or
 * brought in with a flight. m_opening follows the longer flights: Deal ends after one, while
 * FaceDown leads to Sort and then to the end, and OnChildCommand() takes each step when the hand
 * reports a finished flight. Marks that come meanwhile wait in m_late. ArrangeMahjongPosition()
 * lines the parts up in the order of the seat and scales the whole to its room.
 */
#include "PlayerMahUI.h"

#include "MahTypes.h"

#include <algorithm>

namespace {

constexpr BYTE kOwnSeat = 1;

// Works on the caller's vectors. When a tile stands apart already, the hand stays whole.
void setLastApart(std::vector<TMAH_C>& hand, std::vector<TMAH_C>& single)
{
    if (!single.empty() || hand.empty())
        return;
    single.push_back(hand.back());
    hand.pop_back();
}

} // namespace

BOOL PlayerMahUI::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    const auto add = [this](HandMahUI*& hand, const char* caption) {
        if (hand)
            return;
        hand = new HandMahUI;
        hand->Create(caption, 1, 1, this, nullptr);
        hand->SetVisible(FALSE);
        AppendChild(hand, 0, 0);
    };
    add(m_lpHand, "手牌");
    add(m_lpSingle, "单放");
    return TRUE;
}

// ---- Appearance

void PlayerMahUI::SetParam(BYTE group, BYTE local)
{
    if (local != m_nLocal)
        SetChanged();
    m_nLocal = local;
    // An unknown seat is stored, but the appearance stays as it was and ArrangeMahjongPosition()
    // does nothing for it.
    if (local >= std::size(kMahSides))
        return;
    SetCombMahParam(CombMahParamOf(group, local));
    SetStandMahParam(StandMahParamOf(group, local));
}

tagMahParam PlayerMahUI::CombMahParamOf(BYTE group, BYTE local)
{
    if (local >= std::size(kMahSides))
        return {};
    const tagMahSide& side = kMahSides[local];
    return {group, side.melds, side.arr, side.order};
}

tagMahParam PlayerMahUI::StandMahParamOf(BYTE group, BYTE local)
{
    if (local >= std::size(kMahSides))
        return {};
    const tagMahSide& side = kMahSides[local];
    return {group, side.hand, side.arr, side.order};
}

void PlayerMahUI::SetStandMahParam(const tagMahParam& param)
{
    if (param == m_stand)
        return;
    m_stand = param;
    SetChanged();
}

void PlayerMahUI::changeStand(BYTE tagMahParam::*field, BYTE value)
{
    // Takes the way through SetStandMahParam(), so that setting an equal value doesn't count as a
    // change.
    tagMahParam param = m_stand;
    param.*field = value;
    SetStandMahParam(param);
}

tagMahParam PlayerMahUI::handParam() const
{
    tagMahParam param = m_stand;
    if (m_opening == Opening::FaceDown)
        param.gather = m_nLyingID;
    return param;
}

void PlayerMahUI::SetSelectEffect(const std::string& name)
{
    m_lpHand->SetSelectEffect(name);
    m_lpSingle->SetSelectEffect(name);
}

void PlayerMahUI::SetPutDownEffect(const std::string& name)
{
    // Kept for melds: ReSetCombMahs() hands it to each one it builds, and those already there keep
    // their old sound.
    m_strPutDownEffect = name;
    m_lpHand->SetPutDownEffect(name);
    m_lpSingle->SetPutDownEffect(name);
}

// ---- Tiles

void PlayerMahUI::SetMahs(std::vector<TCOMB_C>& combs, std::vector<TMAH_C>& hand,
                          std::vector<TMAH_C>& single, BYTE mode)
{
    if (mode > PLAYER_MAHS_CLEAR)
        return;
    const bool marks = mode == PLAYER_MAHS_DISABLED || mode == PLAYER_MAHS_JOKERS;
    if (m_opening != Opening::None && (marks || mode == PLAYER_MAHS_END)) {
        // The hand is still on its way, so the record waits here until endOpening() shows it. A
        // later one replaces it.
        m_late = {combs, hand, single};
        return;
    }
    // A record may hold the drawn tile at the end of the hand while the views show it apart, as
    // with 14 tiles against 13 shown. Splitting it the same way lets the marks meet the tiles they
    // belong to.
    if (mode == PLAYER_MAHS_CLAIM || (marks && hand.size() == m_lpHand->GetMahCount() + 1u))
        setLastApart(hand, single);
    if (marks)
        return markMahs(combs, hand, single, mode);
    if (mode == PLAYER_MAHS_CLEAR)
        return DeleteAllMahjongs();
    m_late.reset();
    // Worked out before setOpening() changes m_opening. The hand may stay only if it shows the
    // same tiles and no opening is running.
    const bool stays = mode == PLAYER_MAHS_DRAW && !single.empty() && m_opening == Opening::None &&
                       shows(combs, hand);
    // Set before the tiles, because setHand() and showSingle() act on it. A deal of 13 tiles gives
    // Deal, one of 3 gives None.
    setOpening(mode == PLAYER_MAHS_DEAL && hand.size() >= 4 ? Opening::Deal
               : mode == PLAYER_MAHS_SORT && !hand.empty()  ? Opening::FaceDown
                                                            : Opening::None);
    // A tile that the player has raised already stays up when he draws.
    if (stays) {
        m_lpHand->SetDisable(asShown(hand));
    } else {
        ReSetCombMahs(combs);
        setHand(hand);
    }
    ReSetDanFang(single);
    if (mode == PLAYER_MAHS_DEAL)
        m_lpHand->FlyTakeFirstMahs();
    else if (mode == PLAYER_MAHS_DRAW)
        m_lpSingle->FlyLastMah();
    else if (m_opening == Opening::FaceDown)
        m_lpHand->FlySortMahs(1);
}

void PlayerMahUI::markMahs(const std::vector<TCOMB_C>& combs, const std::vector<TMAH_C>& hand,
                           const std::vector<TMAH_C>& single, BYTE mode)
{
    if (mode == PLAYER_MAHS_DISABLED) {
        m_lpHand->SetDisable(asShown(hand));
        m_lpSingle->SetDisable(single);
    } else {
        m_lpHand->FlyJokerMah(hand);
        m_lpSingle->FlyJokerMah(single);
        ReSetCombMahs(combs);
    }
}

bool PlayerMahUI::shows(const std::vector<TCOMB_C>& combs, const std::vector<TMAH_C>& hand) const
{
    std::vector<TMAH_C> shown;
    m_lpHand->GetMahs(shown);
    return std::ranges::equal(m_combs, combs, {}, &CombMahUI::GetComb) &&
           std::ranges::equal(shown, asShown(hand), [](const TMAH_C& left, const TMAH_C& right) {
               // Raised or disabled tiles still count as equal, since only the code and the joker
               // value are compared.
               return left.mah == right.mah && left.joker == right.joker;
           });
}

// Views count tiles from the left or the top. The hands of the next seat and of the one opposite
// begin at the other end.
std::vector<TMAH_C> PlayerMahUI::asShown(std::vector<TMAH_C> hand) const
{
    if (m_stand.order != 0)
        std::ranges::reverse(hand);
    return hand;
}

void PlayerMahUI::ReSetMahs(const std::vector<TCOMB_C>& combs, const std::vector<TMAH_C>& hand,
                            const std::vector<TMAH_C>& single)
{
    ReSetHandMahs(hand);
    ReSetCombMahs(combs);
    ReSetDanFang(single);
}

// Pairs, of a hand that is laid open, stand after all others.
void PlayerMahUI::ReSetCombMahs(std::vector<TCOMB_C> combs)
{
    for (CombMahUI* comb : std::exchange(m_combs, {})) {
        m_pool.Return(comb);
        comb->SetRender(TRUE); // a tile that was still on its way to it hid it
    }
    // Stable, so that the order within both parts remains: melds of 3, 2, 4 and 2 tiles become 3,
    // 4, 2, 2.
    std::ranges::stable_partition(combs, [](const TCOMB_C& meld) { return meld.mahs.size() != 2; });
    for (const TCOMB_C& meld : combs) {
        CombMahUI* comb = m_pool.Take("麻将", this);
        AppendChild(comb, 0, 0);
        comb->SetMahParam(GetMahParam());
        comb->SetFromStyle(m_nFromStyle);
        comb->SetFromDeltaOffset(m_ptFromOffset);
        comb->SetPutDownEffect(m_strPutDownEffect);
        comb->SetComb(meld);
        // A meld whose local is this seat shows no origin.
        comb->ShowFrom(meld.local != m_nLocal);
        m_combs.push_back(comb);
    }
    SetChanged();
}

void PlayerMahUI::ReSetHandMahs(const std::vector<TMAH_C>& hand)
{
    // Has to come first, since setHand() would lay the new tiles face down if the opening were
    // still FaceDown.
    cutOpening();
    setHand(hand);
}

void PlayerMahUI::setHand(const std::vector<TMAH_C>& hand)
{
    m_lpHand->SetMahParam(handParam());
    // While the hand lies face down, the real tiles wait in m_sorted for turnUp(), and as many
    // backs are shown instead.
    if (m_opening == Opening::FaceDown) {
        m_sorted = hand;
        const TMAH_C back{MahConfig::GetMahVal("MV_BACK"), 0, 0, 0, {}};
        m_lpHand->SetMahs(std::vector(hand.size(), back));
    } else {
        m_lpHand->SetMahs(hand);
    }
    m_lpHand->SetRender(!hand.empty());
    SetChanged();
}

void PlayerMahUI::ReSetDanFang(const std::vector<TMAH_C>& single)
{
    m_lpSingle->SetMahParam(m_stand);
    m_lpSingle->SetMahs(single);
    showSingle();
    SetChanged();
}

// ---- What it shows

BYTE PlayerMahUI::GetStandMahCount() const
{
    return static_cast<BYTE>(GetHandMahCount() + GetDanFangCount());
}

BOOL PlayerMahUI::GetDanFang(TMAH_C& mah) const
{
    if (GetDanFangCount() != 1)
        return FALSE;
    mah = m_lpSingle->GetMahUI(0)->GetMah();
    return TRUE;
}

void PlayerMahUI::GetStandMahs(std::vector<TMAH_C>& mahs) const
{
    GetHandMahs(mahs);
    if (TMAH_C single; GetDanFang(single))
        mahs.push_back(single);
}

void PlayerMahUI::GetChosenMahs(std::vector<TMAH_C>& mahs) const
{
    GetStandMahs(mahs);
    std::erase_if(mahs, [](const TMAH_C& mah) { return mah.chosen == 0; });
}

void PlayerMahUI::ClearChosenMah()
{
    m_lpHand->ClearChosenMah();
    m_lpSingle->ClearChosenMah();
}

void PlayerMahUI::ClearDisabledMahs()
{
    m_lpHand->ClearDisabledMahs();
    m_lpSingle->ClearDisabledMahs();
}

CombMahUI* PlayerMahUI::GetCombMahUI(size_t index) const
{
    return index < m_combs.size() ? m_combs[index] : nullptr;
}

void PlayerMahUI::SetSubUICapture(BOOL capture)
{
    m_lpHand->SetCapture(capture);
    m_lpSingle->SetCapture(capture);
}

void PlayerMahUI::ShowShadow(BOOL show)
{
    UpdateMahUI();
    for (CombMahUI* comb : m_combs)
        comb->ShowShadow(show);
}

// ---- Deal and sort

void PlayerMahUI::cutOpening()
{
    m_late.reset();
    setOpening(Opening::None);
}

void PlayerMahUI::setOpening(Opening opening)
{
    const bool wasOpen = std::exchange(m_opening, opening) != Opening::None;
    const bool isOpen = opening != Opening::None;
    // Read only when an opening starts. On the way from FaceDown to Sort touch is already off, and
    // reading it then would lose the setting to restore.
    if (isOpen && !wasOpen)
        m_bCapture = IsCapture();
    if (isOpen != wasOpen)
        SetCapture(!isOpen && m_bCapture);
    showSingle();
}

// The tile beside the hand appears once the hand has arrived.
void PlayerMahUI::showSingle()
{
    // Sort isn't among them: there turnUp() lets the tile fly in while the hand is being sorted.
    const bool waits = m_opening == Opening::Deal || m_opening == Opening::FaceDown;
    m_lpSingle->SetRender(!waits && m_lpSingle->GetMahCount() > 0);
}

void PlayerMahUI::turnUp()
{
    // Must come before setHand(), which would otherwise put the tiles back into m_sorted and show
    // backs again.
    setOpening(Opening::Sort);
    setHand(std::exchange(m_sorted, {}));
    m_lpHand->FlySortMahs(2);
    m_lpSingle->FlyLastMah();
}

// The listener may show other tiles at once.
void PlayerMahUI::endOpening(UINT command)
{
    setOpening(Opening::None);
    SendChildCommand(command, reinterpret_cast<WPARAM>(this), 0);
    // Looked at after the command: tiles that the listener has set through SetMahs() clear m_late,
    // and a record stored during a new opening waits for the end of that one.
    if (!m_late || m_opening != Opening::None)
        return;
    // Moved out first, because SetMahs() resets m_late while it still uses these vectors.
    Tiles tiles = std::move(*m_late);
    SetMahs(tiles.combs, tiles.hand, tiles.single, PLAYER_MAHS_SHOW);
}

LRESULT PlayerMahUI::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    // Flights of the hand alone drive the opening. The end of a flight beside it is just passed
    // on.
    if (id == GCMD_MAH_FLY_END && sender == m_lpHand) {
        if (m_opening == Opening::Deal)
            endOpening(GCMD_DEAL_END);
        else if (m_opening == Opening::FaceDown && lparam == 1)
            turnUp();
        else if (m_opening == Opening::Sort)
            endOpening(GCMD_SORT_END);
    }
    // Comes after the step above, so the listener gets GCMD_DEAL_END or GCMD_SORT_END before the
    // end of the flight that led to it.
    SendChildCommand(id, wparam, lparam);
    return 0;
}

// ---- Layout

BOOL PlayerMahUI::UpdateTiles()
{
    for (CombMahUI* comb : m_combs) {
        comb->SetMahParam(GetMahParam());
        comb->UpdateMahUI();
    }
    m_lpHand->SetMahParam(handParam());
    m_lpHand->UpdateMahUI();
    m_lpSingle->SetMahParam(m_stand);
    m_lpSingle->UpdateMahUI();
    return TRUE;
}

// Of the own hand, when it lies open because somebody else has won.
bool PlayerMahUI::lacksLastTile() const
{
    constexpr BYTE kOpenGroups[] = {COMB_SEP_PAIR, COMB_SEP_JOKER_PAIR, COMB_SEP_SPECIAL,
                                    COMB_SEP_SINGLE};
    size_t count = 0;
    for (const CombMahUI* comb : m_combs)
        if (std::ranges::find(kOpenGroups, comb->GetComb().flag) != std::end(kOpenGroups))
            count += comb->GetComb().mahs.size();
    // Two pairs make 4 tiles and leave 1, so a place is kept; a lone pair leaves 2, and none is.
    // Melds with other flags don't count.
    return m_nLocal == kOwnSeat && count % 3 == 1;
}

// The next seat and the one opposite begin at the other end. A hand always leaves room for the tile
// that the seat will draw, so that nothing moves when it comes.
void PlayerMahUI::ArrangeMahjongPosition()
{
    if (m_nLocal >= std::size(kMahSides))
        return;
    struct Part
    {
        GUI* view;
        POINT offset;
    };
    std::vector<Part> parts;
    for (CombMahUI* comb : m_combs)
        parts.push_back({comb, m_ptCOffset});
    if (m_lpHand->GetMahCount() > 0)
        parts.push_back({m_lpHand, m_ptSOffset});
    if (GetStandMahCount() > 0 || lacksLastTile())
        parts.push_back({m_lpSingle, m_ptSOffset});
    // Turns melds, hand, single into single, hand, melds, and the melds among themselves as well.
    if (kMahSides[m_nLocal].order != 0)
        std::ranges::reverse(parts);

    const bool column = kMahSides[m_nLocal].arr != 0;
    POINT next;
    for (const Part& part : parts) {
        // The offset shifts this part alone. next doesn't take it in, so the parts that follow
        // stay where they are.
        part.view->SetStartPos(next.x + part.offset.x, next.y + part.offset.y);
        part.view->BringToTop();
        (column ? next.y : next.x) +=
            (column ? part.view->GetGuiH() : part.view->GetGuiW()) + m_nGroupSpace;
    }
    // The loop leaves one space too many at the end: lengths of 100, 300 and 40 with a space of 10
    // bring next to 470, and the view becomes 460 long. Without parts the length is 1, as
    // fitRoom() divides by it.
    if (column)
        SetSize(m_lpHand->GetGuiW(), std::max(next.y - m_nGroupSpace, 1));
    else
        SetSize(std::max(next.x - m_nGroupSpace, 1), m_lpHand->GetGuiH());
    fitRoom(column);
}

void PlayerMahUI::fitRoom(bool column)
{
    const auto lengthOf = [column](const GUI& control) {
        return static_cast<FLOAT>(column ? control.GetGuiH() : control.GetGuiW());
    };
    if (m_nRoom == 0 || !GetParent())
        return;
    // A negative room is measured from the parent's length: 1280 and -200 leave 1080. A view 1200
    // long then gets the scale 0.9, while one that fits keeps 1 and isn't enlarged. A room of 0
    // sets no limit.
    const auto room = static_cast<FLOAT>(m_nRoom) + (m_nRoom < 0 ? lengthOf(*GetParent()) : 0);
    SetScale(std::min(1.0f, room / lengthOf(*this)));
}

// A tile that is dragged floats over the others.
void PlayerMahUI::OnCursorDown(UINT /*button*/, LONG x, LONG y)
{
    for (HandMahUI* hand : {m_lpHand, m_lpSingle})
        if (m_nLocal == kOwnSeat && hand->IsVisible() && hand->TestPointIn(x, y)) {
            hand->BringToTop();
            return;
        }
}

// ---- Single tiles

void PlayerMahUI::ShowExist(BYTE mah, BOOL show)
{
    UpdateMahUI();
    for (CombMahUI* comb : m_combs)
        comb->ShowExist(mah, show);
}

MahUI* PlayerMahUI::GetOneExist(BYTE mah)
{
    UpdateMahUI();
    for (CombMahUI* comb : m_combs)
        if (MahUI* found = comb->GetOneExist(mah))
            return found;
    return nullptr;
}

void PlayerMahUI::ShowAlready4(int16_t comb, int16_t index, BYTE mah, BOOL show)
{
    if (MahUI* found = GetAlready4(comb, index, mah))
        found->SetHintAlready4(show);
}

MahUI* PlayerMahUI::GetAlready4(int16_t comb, int16_t index, BYTE mah)
{
    UpdateMahUI();
    // comb counts in m_combs, where pairs stand last, whatever their place in the record was.
    CombMahUI* view = comb < 0 ? nullptr : GetCombMahUI(static_cast<size_t>(comb));
    return view ? view->GetAlready4(index, mah) : nullptr;
}
