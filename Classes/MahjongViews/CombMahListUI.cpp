/*
 * Shows melds to choose from, each a touchable back with the tiles drawn on it, and reports
 * presses, choices and leaving to the parent. The items form a pool: the first m_nItems are in
 * use, the rest are hidden and wait to be filled again. Adding or clearing only marks the layout
 * as changed; UpdateTiles and ArrangeMahjongPosition then bring the tiles and the size up to date,
 * which ShowList forces before it places the list.
 */
#include "CombMahListUI.h"

#include <algorithm>

namespace {

constexpr SIZE kLeast{216, 86};
constexpr LONG kRise = 9; // of the melds, above the middle between the edges
constexpr LONG kMargin = 10;

} // namespace

void CombMahListUI::AddListItem(TCOMB_C comb, DWORD /*value*/)
{
    if (!GetGroup())
        return;
    if (m_nItems == m_items.size())
        m_items.push_back(makeItem());
    Item& item = m_items[m_nItems++];
    item.comb = comb;
    item.back->SetRender(TRUE);
    // The item keeps the comb as it came, so the listener still gets the real seat. Only the copy
    // for the view loses it, which makes CombMahUI neither turn nor mark a tile.
    comb.local = -1; // nothing lies turned here
    item.view->SetMahParam({GetGroupID(), GetGatherID()});
    item.view->SetComb(comb);
    // Has to follow SetComb, which replaces the tiles together with their disabled flags.
    if (!comb.takemahs.empty())
        item.view->SetSubUIDisable(comb.takemahs.front().mah, TRUE);
    SetChanged();
}

// The back takes the touch, so that the player needn't hit a tile.
CombMahListUI::Item CombMahListUI::makeItem()
{
    const std::string& picture = GetGroup()->combListBack;
    Item item{new GUI, new CombMahUI, {}};
    if (!item.back->FromAnimate("列表背景", picture.c_str(), 0, 0, this, nullptr))
        item.back->Create("列表背景", 0, 0, this, nullptr);
    AppendChild(item.back, 0, 0);
    item.view->Create("麻将", 1, 1, item.back, nullptr);
    item.view->SetCapture(FALSE);
    item.back->AppendChild(item.view, 0, 0);
    return item;
}

void CombMahListUI::ClearList()
{
    // The controls stay allocated, hidden, until AddListItem fills them again or
    // ClearSleepCombMahUIs removes them.
    for (const Item& item : m_items)
        item.back->SetRender(FALSE);
    m_nItems = 0;
    SetChanged();
}

void CombMahListUI::ClearSleepCombMahUIs()
{
    while (m_items.size() > m_nItems) {
        m_items.back().back->RemoveSelf(TRUE);
        m_items.pop_back();
    }
}

void CombMahListUI::ShowList(LONG x, LONG y, const GUI* reference)
{
    // The limits below need the size of the melds just added.
    UpdateMahUI();
    if (!reference)
        reference = GetParent();
    if (!reference)
        return;
    RECT area, list;
    reference->GetWorldRectInScale(area);
    GetWorldRectInScale(list);
    // With a right edge at 1280 and a list 300 wide, x is at most 1280 - 10 - 300 = 970.
    x = std::min(x, area.right - kMargin - (list.right - list.left));
    y = std::min(y, area.bottom - kMargin - (list.bottom - list.top));
    BringToTop();
    SetRender(TRUE);
    // Moves by the difference between the wanted and the present corner.
    SetWorldPos(GetWorldPosX() + x - list.left, GetWorldPosY() + y - list.top);
}

void CombMahListUI::SetEnabled(BOOL enable)
{
    SetRender(enable);
    SetCapture(enable);
}

BOOL CombMahListUI::CompareIntersect(const POINT& point, const GUI* control)
{
    if (!control)
        return FALSE;
    RECT rect;
    control->GetWorldRectInScale(rect);
    return point.x >= rect.left && point.x <= rect.right && point.y >= rect.top &&
           point.y <= rect.bottom;
}

BOOL CombMahListUI::UpdateTiles()
{
    for (const Item& item : m_items) {
        item.view->SetGroupID(GetGroupID());
        item.view->UpdateMahUI();
    }
    return TRUE;
}

void CombMahListUI::ArrangeMahjongPosition()
{
    const auto count = static_cast<LONG>(m_nItems);
    SIZE size = kLeast;
    // Each meld brings its distance along, the last one too: three backs of 100 with a distance of
    // 10 take 330, and 350 with both edges.
    if (count > 0)
        size = {(m_items.front().back->GetGuiW() + m_ptDistance.x) * count,
                m_items.front().back->GetGuiH() + m_ptDistance.y * count};
    SetSize(std::max(size.cx + m_ptStart.x + m_ptEnd.x, kLeast.cx),
            std::max(size.cy + m_ptStart.y + m_ptEnd.y, kLeast.cy));

    POINT place{m_ptStart.x, m_ptStart.y - kRise};
    for (size_t i = 0; i < m_nItems; ++i) {
        const auto& [back, view, comb] = m_items[i];
        back->SetStartPos(place);
        // The fourth tile of a kong stands out at the top.
        const LONG top = comb.mahs.size() == 4 && GetGather() ? GetGather()->disOverlap : 0;
        // Half the overlap moves the meld down, so that a kong is centred together with its raised
        // tile.
        view->SetStartPos((back->GetGuiW() - view->GetGuiW()) / 2,
                          (back->GetGuiH() - view->GetGuiH() + top) / 2);
        place = {place.x + back->GetGuiW() + m_ptDistance.x, place.y + m_ptDistance.y};
    }
}

LRESULT CombMahListUI::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM /*lparam*/)
{
    const auto item = std::ranges::find(m_items, sender, &Item::back);
    if (item == m_items.end())
        return 0;
    const TCOMB_C comb = item->comb; // the listener may empty the list
    // The pointer leads to the local copy above and is valid only during the call; a listener that
    // needs the meld later has to copy it.
    const auto tell = [&](WPARAM what) {
        SendChildCommand(GCMD_COMB_CHOSEN, what, reinterpret_cast<LPARAM>(&comb));
    };
    if (id == GCMD_MOUSE_LEAVE) {
        tell(GCMD_MOUSE_LEAVE);
    } else if (id == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN) {
        if (!m_strSelectEffect.empty())
            PlayEffect(m_strSelectEffect.c_str(), FALSE);
        tell(GCMD_MOUSE_ENTER);
    } else if (id == GCMD_MOUSE_LBUTTON && wparam == MOUSE_CLICK) {
        tell(GCMD_MOUSE_LBUTTON);
    }
    return 0;
}
