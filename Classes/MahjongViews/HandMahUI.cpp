#include "HandMahUI.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr UINT kRaiseFrames = 10;
constexpr UINT kJokerFrames = 20;
constexpr LONG kFallHeight = 100;

// All copies of the game's first joker stand at the front of the hand.
bool leads(const MahUI* mah)
{
    return mah->GetMah().joker == 1;
}

LONG seenHeight(const MahUI& mah)
{
    RECT seen;
    mah.GetWorldRectInScale(seen);
    return seen.bottom - seen.top;
}

void start(CTickTimer& timer, UINT frames)
{
    timer.StopTickCount();
    timer.SetTimer(static_cast<FLOAT>(frames) / 60);
}

} // namespace

// ---- Tiles

BYTE HandMahUI::SetMahs(const std::vector<TMAH_C>& mahs)
{
    DeleteAllMahjongs();
    return AddMahs(mahs);
}

BYTE HandMahUI::AddMahs(const std::vector<TMAH_C>& mahs)
{
    const size_t before = m_mahs.size();
    for (const TMAH_C& mah : mahs)
        if (!AddOneMah(mah))
            break;
    return static_cast<BYTE>(m_mahs.size() - before);
}

BOOL HandMahUI::AddOneMah(const TMAH_C& mah)
{
    MahUI* tile = GetOneMahUI(this);
    if (!AddOneMahUI(tile))
        return FALSE;
    tile->SetMahParam(GetMahParam());
    tile->SetMah(mah);
    return TRUE;
}

BOOL HandMahUI::AddOneMahUI(MahUI* mah)
{
    const bool last = GetMahOrder() == 0 || m_mahs.empty();
    if (holds(mah) ||
        !(last ? AppendChild(mah, 0, 0) : InsertChild(mah, 0, 0, m_mahs.front(), FALSE)))
        return FALSE;
    m_mahs.insert(last ? m_mahs.end() : m_mahs.begin(), mah);
    SetChanged();
    return TRUE;
}

BYTE HandMahUI::DeleteAllMahjongs()
{
    forgetFlights();
    m_lpDragged = nullptr;
    const std::vector<MahUI*> mahs = std::exchange(m_mahs, {});
    for (MahUI* mah : mahs)
        RecycleOneMahUI(mah);
    SetChanged();
    return static_cast<BYTE>(mahs.size());
}

void HandMahUI::GetMahs(std::vector<TMAH_C>& mahs)
{
    mahs.clear();
    for (const MahUI* mah : m_mahs)
        mahs.push_back(mah->GetMah());
}

void HandMahUI::GetMahs(std::vector<BYTE>& codes) const
{
    codes.clear();
    for (const MahUI* mah : m_mahs)
        codes.push_back(mah->GetMah().mah);
}

std::map<BYTE, MahUI*> HandMahUI::mahsThatAre(BOOL disabled) const
{
    std::map<BYTE, MahUI*> mahs;
    for (BYTE i = 0; i < GetMahCount(); ++i)
        if (m_mahs[i]->IsDisable() == disabled)
            mahs[i] = m_mahs[i];
    return mahs;
}

// An action button greys the tiles that it wouldn't take while the finger is on it. The tile that
// is just dragged across it can still be let go there.
BOOL HandMahUI::SetDisable(const std::vector<TMAH_C>& mahs)
{
    if (mahs.size() != m_mahs.size())
        return FALSE;
    for (size_t i = 0; i < mahs.size(); ++i)
        if (m_mahs[i] != m_lpDragged)
            m_mahs[i]->SetDisable(mahs[i].disabled != 0);
    return TRUE;
}

BYTE HandMahUI::ClearDisabledMahs()
{
    BYTE count = 0;
    for (MahUI* mah : m_mahs) {
        count += mah->IsDisable();
        mah->SetDisable(FALSE);
    }
    return count;
}

BOOL HandMahUI::GetMahUIIndex(const GUI* mah, BYTE& index) const
{
    const auto found = std::ranges::find(m_mahs, mah);
    const bool here = found != m_mahs.end();
    index = here ? static_cast<BYTE>(found - m_mahs.begin()) : 0;
    return here;
}

bool HandMahUI::holds(const GUI* mah) const
{
    BYTE index = 0;
    return GetMahUIIndex(mah, index);
}

// ---- Layout

BOOL HandMahUI::UpdateTiles()
{
    for (MahUI* mah : m_mahs) {
        mah->SetMahParam(GetMahParam());
        mah->UpdateMahUI();
    }
    return GetGather() != nullptr;
}

void HandMahUI::ArrangeMahjongPosition()
{
    const tagMahGatherConfig* gather = GetGather();
    if (!gather)
        return;
    const auto steps = static_cast<LONG>(std::max<size_t>(m_mahs.size(), 1) - 1);
    const LONG w = gather->mah.blockWidth;
    const LONG h = gather->mah.blockHeight;
    const LONG room = gather->popOffset.y;
    if (GetMahArr() == 0)
        SetSize(w + steps * gather->disWidth, h + room);
    else
        SetSize(w, h + steps * gather->disHeight);
    for (size_t i = 0; i < m_mahs.size(); ++i) {
        m_mahs[i]->StopMoving();
        m_mahs[i]->SetStartPos(placeOf(i));
    }
    UpdateShadow();
    if (m_nextFlying)
        land();
}

// Where a tile stands that isn't raised.
POINT HandMahUI::lowPlace(size_t index) const
{
    const tagMahGatherConfig* gather = GetGather();
    if (!gather)
        return {};
    const auto before = static_cast<LONG>(index);
    return GetMahArr() == 0 ? POINT{before * gather->disWidth, gather->popOffset.y}
                            : POINT{0, before * gather->disHeight};
}

// Where the tile belongs, raised when it is chosen.
POINT HandMahUI::placeOf(size_t index) const
{
    POINT place = lowPlace(index);
    if (m_mahs[index]->IsChoose())
        place.y -= MahConfig::MahUIPopOffset(GetGroupID(), GetGatherID()).y;
    return place;
}

POINT HandMahUI::GetAddMahPos() const
{
    const POINT corner = GetWorldPos();
    const POINT place = lowPlace(m_mahs.size());
    return {corner.x + place.x, corner.y + place.y};
}

void HandMahUI::moveHome(MahUI* mah)
{
    BYTE index = 0;
    GetMahUIIndex(mah, index);
    const POINT place = placeOf(index);
    mah->AutoSlowDownMoveTo(place.x, place.y, kRaiseFrames, 0);
}

void HandMahUI::orderChildren()
{
    for (MahUI* mah : m_mahs)
        mah->BringToTop();
}

// ---- Choosing and playing

BOOL HandMahUI::SetChooseMahUI(MahUI* mah, BOOL choose)
{
    UpdateMahUI();
    if (!GetGather() || !holds(mah) || mah->IsChoose() == (choose != 0))
        return FALSE;
    mah->SetChoose(choose);
    moveHome(mah);
    SendChildCommand(GCMD_MAH_CHOSEN, choose != 0, mah->GetMah().mah);
    return TRUE;
}

MahUI* HandMahUI::GetChosenMahUI()
{
    const auto mah = std::ranges::find_if(m_mahs, &MahUI::IsChoose);
    return mah == m_mahs.end() ? nullptr : *mah;
}

// A code that stands in two records raises two tiles.
BOOL HandMahUI::SetChosenMah(const std::vector<TMAH_C>& mahs)
{
    if (mahs.empty())
        return FALSE;
    ClearChosenMah();
    for (const TMAH_C& record : mahs) {
        const auto mah = std::ranges::find_if(m_mahs, [&](const MahUI* tile) {
            return !tile->IsChoose() && tile->GetMah().mah == record.mah;
        });
        if (mah != m_mahs.end())
            (*mah)->SetChoose(TRUE);
    }
    SetChanged();
    return TRUE;
}

BOOL HandMahUI::GetChosenMah(std::vector<TMAH_C>& mahs) const
{
    mahs.clear();
    for (const MahUI* mah : m_mahs)
        if (mah->IsChoose())
            mahs.push_back(mah->GetMah());
    return !mahs.empty();
}

BYTE HandMahUI::ClearChosenMah()
{
    BYTE count = 0;
    // By index: the listener may put other tiles here.
    for (size_t i = 0; i < m_mahs.size(); ++i)
        if (m_mahs[i]->IsChoose())
            count += SetChooseMahUI(m_mahs[i], FALSE);
    return count;
}

void HandMahUI::SetEnableOut(BOOL enable)
{
    m_bEnableOut = enable;
    if (!enable)
        for (MahUI* mah : m_mahs)
            mah->SetDragDrop(FALSE);
}

// The listener may replace the tiles of this view inside the call: use none of them after it.
BOOL HandMahUI::OutMah(MahUI* mah, BYTE gesture)
{
    if (!m_bEnableOut || !holds(mah) || mah->IsDisable())
        return FALSE;
    mah->SetDragDrop(FALSE);
    SendChildCommand(GCMD_MAH_OUT, gesture, mah->GetMah().mah);
    return TRUE;
}

// ---- Touches

// A touch on a button may play the raised tile, so that stays up until the touch is over.
void HandMahUI::OnCursorDown(UINT /*button*/, LONG x, LONG y)
{
    UpdateMahUI();
    putDraggedBack(); // nobody has heard the end of the last touch
    m_touch = Touch::None;
    if (TestPointIn(x, y))
        return;
    if (GetParent() && GetParent()->TestPointIn(x, y))
        ClearChosenMah();
    else
        m_touch = Touch::Elsewhere;
}

void HandMahUI::touchMah(MahUI* mah)
{
    if (!m_strSelectEffect.empty())
        PlayEffect(m_strSelectEffect.c_str(), FALSE);
    if (mah->IsChoose()) {
        OutMah(mah, OUT_BY_TOUCH);
        return;
    }
    m_ptDown = GetCursorPos();
    mah->SetDragDrop(m_bEnableOut);
    ClearChosenMah();
    SetChooseMahUI(mah, TRUE);
}

// Who raises a tile by its lower edge finds only the hand there when he touches it again. The touch
// is the tile's all the same: once that is played, the next one is not meant for another tile.
void HandMahUI::OnMouseLButton(LONG x, LONG y, UINT state)
{
    MahUI* mah = state == MOUSE_DOWN ? GetChosenMahUI() : nullptr;
    if (mah && x >= mah->GetStartPosX() && x < mah->GetStartPosX() + mah->GetGuiW() &&
        y >= mah->GetStartPosY() + mah->GetGuiH()) {
        CBaseSprite::ms_lpDown = mah;
        touchMah(mah);
    }
}

// Small movements of a finger that only touches the tile don't count.
bool HandMahUI::startsDrag(MahUI& mah) const
{
    const LONG slack = seenHeight(mah) / 2;
    const POINT finger = GetCursorPos();
    return std::abs(finger.x - m_ptDown.x) > slack || std::abs(finger.y - m_ptDown.y) > slack;
}

// The tile floats above the finger, over all others.
void HandMahUI::OnChildDragTest(GUI* child, POINT* newPos, const POINT& /*startPos*/)
{
    if (!holds(child))
        return;
    auto* mah = static_cast<MahUI*>(child);
    if (!m_lpDragged && startsDrag(*mah)) {
        m_lpDragged = mah;
        mah->StopMoving();
        mah->BringToTop();
    }
    if (m_lpDragged)
        newPos->y = GetCursorPosY() - seenHeight(*mah) - mah->GetGuiH() / 2;
}

void HandMahUI::OnChildDragging(GUI* child)
{
    BYTE index = 0;
    if (GetMahUIIndex(child, index) && !m_lpDragged)
        child->SetStartPos(placeOf(index));
}

BOOL HandMahUI::CompareIntersect(const POINT& point, const GUI* node)
{
    RECT rect;
    return node && point.y >= node->GetWorldRectInScale(rect).top;
}

// Let go above the seat view, a dragged tile is played; otherwise it goes back.
void HandMahUI::OnCursorUp(UINT /*button*/, LONG x, LONG y)
{
    if (m_touch == Touch::Elsewhere)
        m_touch = Touch::ElsewhereEnded;
    MahUI* dragged = std::exchange(m_lpDragged, nullptr);
    if (dragged && (CompareIntersect({x, y}, GetParent()) || !OutMah(dragged, OUT_BY_DRAG)))
        putBack(dragged);
}

void HandMahUI::OnCursorCancel(UINT /*button*/, LONG /*x*/, LONG /*y*/)
{
    putDraggedBack();
}

void HandMahUI::putDraggedBack()
{
    if (m_lpDragged)
        putBack(std::exchange(m_lpDragged, nullptr));
}

void HandMahUI::putBack(MahUI* mah)
{
    moveHome(mah);
    orderChildren();
}

// ---- Flights

BOOL HandMahUI::OnUpdate(FLOAT dt)
{
    const BOOL children = TileView::OnUpdate(dt);
    if (m_touch == Touch::ElsewhereEnded) {
        m_touch = Touch::None;
        ClearChosenMah();
    }
    if (m_soundTimer.IsTimeUp()) {
        m_soundTimer.StopTickCount();
        playPutDown();
    }
    if (m_sortTimer.IsTimeUp()) {
        m_sortTimer.StopTickCount();
        SendChildCommand(GCMD_MAH_FLY_END, reinterpret_cast<WPARAM>(this), 1);
    }
    return children;
}

void HandMahUI::FlyTakeFirstMahs()
{
    forgetFlights();
    for (MahUI* mah : m_mahs)
        mah->SetRender(FALSE);
    if (m_mahs.size() >= 4)
        FlyNext4Mah(0);
}

// The next four tiles, or as many as are left, half a second after the last ones have landed.
void HandMahUI::FlyNext4Mah(size_t first)
{
    constexpr UINT kFrames = 12;
    if (!m_nextFlying) {
        forgetFlights();
        UpdateMahUI();
    }
    if (first >= m_mahs.size())
        return land();
    const UINT delay = first == 0 ? 0 : 30;
    m_nextFlying = std::min(first + 4, m_mahs.size());
    m_lpLastFlying = m_mahs[*m_nextFlying - 1];
    for (size_t i = first; i < *m_nextFlying; ++i)
        m_mahs[i]->FlyMah(kFrames, kFallHeight, 1, delay);
    start(m_soundTimer, delay);
}

// The end of a flight, also of one that is cut short: tiles that were still to come are shown now.
void HandMahUI::land()
{
    m_nextFlying.reset();
    m_lpLastFlying = nullptr;
    for (MahUI* mah : m_mahs)
        mah->SetRender(TRUE);
    SendChildCommand(GCMD_MAH_FLY_END, reinterpret_cast<WPARAM>(this), 0);
}

// All these tiles fall together. One report follows, when the last of them has landed.
void HandMahUI::flyAllFrom(size_t first, UINT frames)
{
    forgetFlights();
    UpdateMahUI();
    if (first >= m_mahs.size())
        return;
    m_nextFlying = m_mahs.size();
    m_lpLastFlying = m_mahs.back();
    for (size_t i = first; i < m_mahs.size(); ++i)
        m_mahs[i]->FlyMah(frames, kFallHeight, 1, 0);
}

void HandMahUI::FlyLastMah()
{
    flyAllFrom(m_mahs.size() - 1, 40);
}

void HandMahUI::FlySortMahs(BYTE kind)
{
    if (kind == 1) {
        start(m_sortTimer, 30);
    } else if (kind == 2) {
        flyAllFrom(0, 20);
        start(m_soundTimer, 0);
    }
}

BOOL HandMahUI::FlyJokerMah(const std::vector<TMAH_C>& mahs)
{
    if (mahs.size() != m_mahs.size())
        return FALSE;
    UpdateMahUI();
    for (MahUI* mah : m_mahs) {
        const auto record = std::ranges::find(mahs, mah->GetMah().mah, &TMAH_C::mah);
        if (record != mahs.end())
            mah->SetJoker(record->joker);
    }
    if (std::ranges::is_partitioned(m_mahs, leads))
        return TRUE;
    std::ranges::stable_partition(m_mahs, leads);
    // Tiles that are in the air come down in the new order.
    if (m_nextFlying || m_jokerStage != JokerStage::None) {
        orderChildren();
        SetChanged();
        return TRUE;
    }
    SetCapture(FALSE);
    m_jokerStage = JokerStage::Leaving;
    for (MahUI* mah : m_mahs)
        if (leads(mah)) {
            mah->FlyMah(kJokerFrames, 0, -1, 0);
            m_lpLastFlying = mah;
        }
    return TRUE;
}

// The others make room, and then the jokers fall into it.
void HandMahUI::jokersArrive()
{
    m_jokerStage = JokerStage::Arriving;
    orderChildren();
    for (size_t i = 0; i < m_mahs.size(); ++i) {
        MahUI* mah = m_mahs[i];
        const POINT place = placeOf(i);
        if (leads(mah)) {
            mah->StopMoving();
            mah->SetStartPos(place);
            mah->FlyMah(kJokerFrames, kFallHeight / 2, 1, kJokerFrames);
        } else {
            mah->AutoSlowDownMoveTo(place.x, place.y, kJokerFrames, 0);
        }
    }
}

void HandMahUI::StopMahMoving()
{
    for (MahUI* mah : m_mahs)
        mah->StopMoving();
    if (m_nextFlying)
        land();
}

void HandMahUI::endJokerFlight()
{
    if (std::exchange(m_jokerStage, JokerStage::None) != JokerStage::None)
        SetCapture(TRUE);
}

void HandMahUI::forgetFlights()
{
    m_lpLastFlying = nullptr;
    if (std::exchange(m_nextFlying, {}))
        for (MahUI* mah : m_mahs)
            mah->SetRender(TRUE); // those that were not dealt yet
    if (m_jokerStage != JokerStage::None) {
        for (MahUI* mah : m_mahs)
            mah->SetMah(mah->GetMah()); // some were fading out
        endJokerFlight();
        orderChildren();
        SetChanged();
    }
    m_sortTimer.StopTickCount();
    m_soundTimer.StopTickCount();
}

LRESULT HandMahUI::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM /*lparam*/)
{
    if (id == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN && holds(sender))
        touchMah(static_cast<MahUI*>(sender));
    if (!sender || sender != m_lpLastFlying)
        return 0;
    if (id == GCMD_MOVE_FINISHED && m_nextFlying)
        FlyNext4Mah(*m_nextFlying);
    else if (id == GCMD_FADE_FINISHED && m_jokerStage == JokerStage::Leaving)
        jokersArrive();
    else if (id == GCMD_FADE_FINISHED)
        endJokerFlight();
    return 0;
}
