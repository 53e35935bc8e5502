/*
 * Works out the tile layout of a seat and lets the TV remote walk along the hand, frame a tile and
 * play it; the list of melds is walked in a similar way. In the seat, m_nFocusIndex counts through
 * the hand and on into the tile beside it, and placeAt turns it into a tile. What moves that index
 * also sets m_bChooses, and RefreshTVFocus then raises the framed tile as soon as there is one to
 * frame.
 */
#include "SeatBinders.h"

#include <algorithm>
#include <utility>

// ---- All that a seat holds

bool CPlayerMahUICfg::OnLoadAttribute()
{
    // The first pass is needed for GroupID and Local, from which the C and S values are derived.
    // The second pass reads the layout over them, so a value stated there wins.
    Record::OnLoadAttribute();
    const BYTE group = Get<"GroupID">();
    const BYTE local = Get<"Local">();
    const tagMahParam comb = PlayerMahUI::CombMahParamOf(group, local);
    const tagMahParam stand = PlayerMahUI::StandMahParamOf(group, local);
    Set<"CGroupID">(comb.group);
    Set<"CGatherID">(comb.gather);
    Set<"CVerArr">(comb.arr);
    Set<"CBackOrder">(comb.order);
    Set<"SGroupID">(stand.group);
    Set<"SGatherID">(stand.gather);
    Set<"SVerArr">(stand.arr);
    Set<"SBackOrder">(stand.order);
    return Record::OnLoadAttribute();
}

// The hand and then the tile beside it. Past the end there is no tile.
CCfgPlayerMahUI::Place CCfgPlayerMahUI::placeAt(UINT index)
{
    HandMahUI* hand = GetHandMahUI();
    if (index < hand->GetMahCount())
        return {hand, hand->GetMahUI(index)};
    // With 13 tiles in the hand, index 13 is tile 0 beside it.
    return {GetDanFangUI(), GetDanFangUI()->GetMahUI(index - hand->GetMahCount())};
}

UINT CCfgPlayerMahUI::countMahs()
{
    return UINT{GetHandMahUI()->GetMahCount()} + GetDanFangUI()->GetMahCount();
}

// The listener may show other tiles at once.
void CCfgPlayerMahUI::ClearChosenMah()
{
    // Count and places are taken anew on each round because of that. The framed tile is spared
    // only while the seat has the keys.
    for (UINT i = 0; i < countMahs(); ++i)
        if (!IsKeyEnable() || i != m_nFocusIndex)
            placeAt(i).hand->SetChooseMahUI(placeAt(i).mah, FALSE);
}

// The framed tile, and no other.
void CCfgPlayerMahUI::chooseFramed()
{
    ClearChosenMah();
    // Looked up after the clearing, which may have changed the tiles.
    const Place place = placeAt(m_nFocusIndex);
    place.hand->SetChooseMahUI(place.mah, TRUE);
}

GUI* CCfgPlayerMahUI::GetFocusGui()
{
    MahUI* mah = placeAt(m_nFocusIndex).mah;
    // A tile that shows its back can't be framed, and so can't be played with OK either.
    const bool hidden = mah && mah->GetMah().mah == MahConfig::GetMahVal("MV_BACK");
    return hidden || IsDealing() ? nullptr : mah;
}

void CCfgPlayerMahUI::RefreshTVFocus()
{
    if (m_nFocusIndex >= countMahs())
        chooseLast();
    // The order of the test matters: without a tile to frame, as during the deal, the flag stays
    // set for a later refresh.
    if (GetFocusGui() && std::exchange(m_bChooses, false))
        chooseFramed();
    SetTVCircleFocus(GetFocusGui());
}

void CCfgPlayerMahUI::chooseLast()
{
    // 13 tiles give index 12. An empty hand gives 0, where a plain count - 1 would end up as 255.
    m_nFocusIndex = static_cast<BYTE>(std::max<int>(GetHandMahUI()->GetMahCount(), 1) - 1);
    m_bChooses = true;
}

bool CCfgPlayerMahUI::OnTVFocus()
{
    m_bChooses = true;
    return true;
}

void CCfgPlayerMahUI::OnTVFocusLost()
{
    // LeaveTVFocus has already taken the keys away, so the framed tile goes down with the others.
    ClearChosenMah();
}

void CCfgPlayerMahUI::walk(UINT steps)
{
    if (countMahs() == 0)
        return;
    m_bChooses = true;
    // A step to the left comes as count - 1: of 14 tiles, index 0 leads to (0 + 13) % 14 = 13.
    MoveTVFocus((m_nFocusIndex + steps) % countMahs());
}

void CCfgPlayerMahUI::OnKeyOK()
{
    const Place place = placeAt(m_nFocusIndex);
    if (!GetFocusGui())
        return;
    // The first OK raises a tile that lies flat, the next one plays it.
    if (place.mah->IsChoose())
        place.hand->OutMah(place.mah, OUT_BY_KEY);
    else
        chooseFramed();
}

// The framed tile stays up when the tiles change.
void CCfgPlayerMahUI::SetMahs(std::vector<TCOMB_C>& combs, std::vector<TMAH_C>& hand,
                              std::vector<TMAH_C>& single, BYTE mode)
{
    // The mark has to be in the lists before the base gets them. If the index is past the hand,
    // the tile beside it is marked, or else the last of the hand.
    if (IsKeyEnable() && mode != PLAYER_MAHS_DEAL && mode != PLAYER_MAHS_SORT) {
        if (m_nFocusIndex < hand.size())
            hand[m_nFocusIndex].chosen = TRUE;
        else if (!single.empty())
            single.front().chosen = TRUE;
        else if (!hand.empty())
            hand.back().chosen = TRUE;
    }
    TVKeyBinder::SetMahs(combs, hand, single, mode);
    m_bChooses |= mode == PLAYER_MAHS_JOKERS; // they have gone to the front, also a raised one
    if (IsKeyEnable())
        RefreshTVFocus();
}

LRESULT CCfgPlayerMahUI::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    const LRESULT result = TVKeyBinder::OnChildCommand(sender, id, wparam, lparam);
    const bool turnedUp = id == GCMD_MAH_FLY_END && lparam == 1;
    if (turnedUp) {
        // Done without the keys too: OnTVFocus keeps the index, so a later walk starts from here.
        chooseLast();
        if (IsKeyEnable())
            RefreshTVFocus();
    }
    return result;
}

// ---- The tile just played

BOOL CCfgShowingMahUI::CreateChildren()
{
    const BOOL created = TileBinder::CreateChildren();
    SetBlinkBack(FindGui("KW_SHOWING_MAH_BLINK"));
    return created;
}

// ---- The melds to choose from

namespace {

constexpr const char* kCancelButton = "KW_BTN_COMB_LIST_CANCEL";

} // namespace

BOOL CCfgCombMahListUI::CreateChildren()
{
    const BOOL created = TVKeyBinder::CreateChildren();
    SetBtnCancel(FindGui(kCancelButton));
    return created;
}

void CCfgCombMahListUI::OnArrange()
{
    SetStartPos();
    if (CBinder* cancel = FindBinder(kCancelButton))
        cancel->Arrange();
}

bool CCfgCombMahListUI::OnTVFocus()
{
    // Refusing keeps TVKeyBinder from taking the keys for an empty list.
    if (GetItemCount() == 0)
        return false;
    m_nFocusIndex = static_cast<BYTE>(GetItemCount() - 1);
    return true;
}

void CCfgCombMahListUI::walk(size_t steps)
{
    // The button counts as one more place: with 3 melds, left from 0 gives (0 + 3) % 4 = 3, the
    // button.
    if (GetItemCount() > 0)
        MoveTVFocus(static_cast<UINT>((m_nFocusIndex + steps) % (GetItemCount() + 1)));
}

GUI* CCfgCombMahListUI::GetFocusGui()
{
    return m_nFocusIndex == GetItemCount() ? GetBtnCancel() : GetItemUI(m_nFocusIndex);
}
