/*
 * Shows one enlarged tile at rest and then sends it to a seat, a meld or the discards. SetMahjong
 * puts the tile down with its shadow and starts the breathing of the child behind it, where each
 * finished fade starts the next. A FlyMahjong call hides the target's own copy and remembers the
 * target in m_target. When the moving tile reports its end, OnChildCommand calls hide, and
 * joinTarget shows the copy again. A new tile or a new flight also passes through joinTarget, so
 * an interrupted flight still gives its target back.
 */
#include "ShowingMahjong.h"

#include "OutMahUI.h"
#include "PlayerMahUI.h"

#include "Animate.h"

#include <utility>

namespace {

constexpr UINT kBreathFrames = 45;
constexpr UINT kRestFrames = 40; // before it joins the discards

// By how many degrees tiles of this gather are turned.
FLOAT rotationOf(BYTE gather)
{
    switch (gather) {
    case GATHER_LEFT_HAND:
    case GATHER_LEFT_LAID:
    case GATHER_LEFT_WALL:
    case GATHER_FROM_RIGHT:
        return 90;
    case GATHER_RIGHT_HAND:
    case GATHER_RIGHT_LAID:
    case GATHER_RIGHT_WALL:
    case GATHER_FROM_LEFT:
        return 270;
    case GATHER_FAR_HAND:
    case GATHER_FAR_LAID:
    case GATHER_FAR_WALL:
        return 180;
    default:
        return 0;
    }
}

} // namespace

BOOL ShowingMahjong::SetMahjong(TMAH_C mah)
{
    // An earlier flight may still be under way. Its target has to show its own copy again before
    // the tile is reused here.
    joinTarget();
    // A timer left from the last tile would make OnUpdate take away the new tile's shadow and
    // breathing.
    m_timer.StopTickCount();
    if (!m_lpMah) {
        m_lpMah = new MahUI;
        m_lpMah->Create("Mahjong", 1, 1, this, nullptr);
    } else { // outside the tree all that it was doing ends
        m_lpMah->RemoveSelf(FALSE);
        m_lpMah->Recycle();
    }
    AppendChild(m_lpMah, 0, 0);
    m_lpMah->SetMahParam(GetMahParam());
    if (m_back)
        startBreath(false);
    const BOOL known = m_lpMah->SetMah(mah);
    UpdateShadow();
    // showShadow has just raised the shadow to the top, so the tile must follow to cover it.
    m_lpMah->BringToTop();
    return known;
}

BOOL ShowingMahjong::UpdateTiles()
{
    if (!m_lpMah)
        return FALSE;
    m_lpMah->SetMahParam(GetMahParam());
    return GetMahjong().mah != 0;
}

BOOL ShowingMahjong::UpdateShadow()
{
    const bool known = GetGroup() && GetMahjong().mah != 0;
    showShadow(known);
    return known;
}

void ShowingMahjong::SetSubUICapture(BOOL capture)
{
    if (m_lpMah)
        m_lpMah->SetCapture(capture);
}

void ShowingMahjong::ArrangeMahjongPosition()
{
    SetSize(MahConfig::MahUIWidth(GetGroupID(), GetGatherID()),
            MahConfig::MahUIHeight(GetGroupID(), GetGatherID()));
}

void ShowingMahjong::showShadow(bool show)
{
    const tagMahGroupConfig* group = GetGroup();
    show = show && group && AnimateByResname(group->showingShadow.c_str());
    if (show && !m_lpShadow) {
        m_lpShadow = new GUI;
        m_lpShadow->Create("Shadow", 0, 0, this, nullptr);
        m_lpShadow->SetCapture(FALSE);
        AppendChild(m_lpShadow, 0, 0);
    }
    if (!m_lpShadow)
        return;
    m_lpShadow->SetVisible(show);
    if (!show)
        return;
    m_lpShadow->AttachAnimate(group->showingShadow.c_str(), TRUE);
    m_lpShadow->SetStartPos(group->showingShadowOffset);
    m_lpShadow->BringToTop();
}

void ShowingMahjong::startBreath(bool in)
{
    // Only one fade may run at a time, so the former one ends before its number is overwritten.
    m_back->StopAction(m_nBreath);
    m_back->SetRender(TRUE);
    if (in)
        m_back->SetAlpha(0, FALSE);
    m_nBreath = in ? m_back->AutoFaceIn(kBreathFrames, 0, FALSE, TRUE)
                   : m_back->AutoFaceOut(kBreathFrames, 0, FALSE, FALSE);
}

// ---- Flights

void ShowingMahjong::FlyMahjong(PlayerMahUI* seat, BYTE mode)
{
    if (mode == FLY_NONE)
        return hide();
    if (!seat || !m_lpMah || (mode != FLY_TO_CLAIMER && mode != FLY_TO_WINNER))
        return;
    // From here shadow and breathing are gone, even if the seat has no meld and the tile stays
    // where it is.
    leaveGround();
    seat->UpdateMahUI();
    if (mode == FLY_TO_WINNER) {
        flyTo(*seat, 10, 0);
        m_lpMah->FadeMah(10, -1, 0);
        return;
    }
    CombMahUI* comb = seat->GetLastCombMah();
    if (!comb)
        return;
    flyTo(*comb, 20, 0);
    m_lpMah->FadeMah(10, -1, 10);
    // Shrinking takes 10 of the 20 frames of flight, so the tile has its final size halfway.
    shrinkTo(comb->GetMahParam(), 10, 0);
    comb->SetRender(FALSE);
    // Set only after flyTo, whose joinTarget call would otherwise empty it and show the meld at
    // once.
    m_target = comb;
}

void ShowingMahjong::FlyMahjong(OutMahUI* discards, BYTE mode)
{
    if (mode == FLY_NONE)
        return hide();
    if (!discards || !m_lpMah || mode != FLY_TO_OUTS)
        return;
    m_timer.StopTickCount();
    // Shadow and breathing last as long as the flight is delayed: 40 frames at 60 a second are
    // about 0.67 seconds, then OnUpdate ends them.
    m_timer.SetTimer(kRestFrames / 60.0f);
    discards->UpdateMahUI();
    MahUI* mah = discards->GetLastMah();
    if (!mah)
        return;
    flyTo(*mah, 20, kRestFrames);
    // Shrinking ends at frame 40 + 15 = 55, shortly before the flight ends at 40 + 20 = 60.
    shrinkTo(discards->GetMahParam(), 15, kRestFrames);
    m_lpMah->AutoRotateTo(15, rotationOf(discards->GetGatherID()), kRestFrames);
    mah->SetRender(FALSE);
    m_target = discards;
}

// The tile flies to the middle of the target.
void ShowingMahjong::flyTo(const GUI& target, UINT frames, UINT delay)
{
    joinTarget();
    m_lpMah->UpdateMahUI();
    // With a target at x = 300 that is 40 wide and a tile 80 wide, the corner goes to 300 + 20 -
    // 40 = 280, so both middles meet.
    const POINT corner = target.GetWorldPos();
    m_lpMah->FlyMah(frames,
                    POINT{corner.x + target.GetGuiW() / 2 - m_lpMah->GetGuiW() / 2,
                          corner.y + target.GetGuiH() / 2 - m_lpMah->GetGuiH() / 2},
                    delay);
}

void ShowingMahjong::shrinkTo(const tagMahParam& param, UINT frames, UINT delay)
{
    // A tile turned by 90 or 270 degrees has its width along the screen's height, so that is
    // compared with the upright tile's width: 40 against 80 gives a scale of 0.5.
    const bool lies = rotationOf(param.gather) == 90 || rotationOf(param.gather) == 270;
    const LONG length = lies ? MahConfig::MahUIHeight(param.group, param.gather)
                             : MahConfig::MahUIWidth(param.group, param.gather);
    const FLOAT scale = static_cast<FLOAT>(length) / static_cast<FLOAT>(m_lpMah->GetGuiW());
    m_lpMah->AutoScaleTo(frames, scale, scale, delay);
}

BOOL ShowingMahjong::OnUpdate(FLOAT dt)
{
    if (m_timer.IsTimeUp())
        leaveGround();
    return TileView::OnUpdate(dt);
}

void ShowingMahjong::leaveGround()
{
    m_timer.StopTickCount();
    showShadow(false);
    if (m_back) {
        m_back->StopAction(m_nBreath);
        m_back->SetRender(FALSE);
    }
}

void ShowingMahjong::joinTarget()
{
    // Emptied before anything else happens, so a second call finds no target and plays no second
    // sound.
    GUI* target = std::exchange(m_target, {});
    if (auto* discards = dynamic_cast<OutMahUI*>(target)) {
        if (MahUI* mah = discards->GetLastMah())
            mah->SetRender(TRUE);
        if (!discards->GetPutDownEffect().empty())
            PlayEffect(discards->GetPutDownEffect().c_str(), FALSE);
    } else if (auto* comb = dynamic_cast<CombMahUI*>(target); comb && !comb->IsVisible()) {
        comb->SetRender(TRUE);
        comb->FlyMahs();
    }
}

void ShowingMahjong::hide()
{
    leaveGround();
    joinTarget();
    SetRender(FALSE);
}

LRESULT ShowingMahjong::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM lparam)
{
    if (sender && sender == m_lpMah && id == GCMD_MOVE_FINISHED)
        hide();
    if (sender && sender == m_back && id == GCMD_FADE_FINISHED)
        startBreath(lparam == 0);
    return 0;
}
