#include "TurnClock.h"

#include "TickCount.h"

#include <algorithm>
#include <utility>

// ---- Counting

void uiClock::SetClock(UINT id, UINT seconds)
{
    if (seconds == 0 || seconds > 99)
        return;
    rest();
    m_id = id;
    m_seconds = seconds;
    m_end = static_cast<uint32_t>(GetTickCount()) + seconds * 1000;
    m_paused = false;
    startSecond();
    showSeconds();
    SetRender(TRUE);
}

void uiClock::KillClock(UINT /*id*/)
{
    m_seconds = 0;
    m_id = 0;
    m_paused = false;
    rest();
    SetRender(FALSE);
}

void uiClock::PauseClock(UINT /*id*/, BOOL pause)
{
    m_paused = pause;
}

uint32_t uiClock::timeLeft() const
{
    const auto left = static_cast<int32_t>(m_end - static_cast<uint32_t>(GetTickCount()));
    return static_cast<uint32_t>(std::max(left, 0));
}

UINT uiClock::GetSeconds() const
{
    return m_seconds > 0 ? (timeLeft() + 500) / 1000 : 0;
}

void uiClock::CatchUp()
{
    constexpr uint32_t kOnTheWay = 400; // ms, from the table and back: a touch at 1 still counts
    const UINT seconds = (timeLeft() + 999 - kOnTheWay) / 1000;
    if (m_seconds <= seconds)
        return;
    m_seconds = seconds + 1;
    endSecond();
}

// A node that leaves the tree loses its timers: the second that ran begins anew.
BOOL uiClock::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    m_timer.Init(this);
    stopFlash();
    if (m_seconds > 0)
        startSecond();
    return TRUE;
}

BOOL uiClock::OnUpdate(FLOAT /*dt*/)
{
    if (m_seconds > 0 && !m_paused && m_timer.IsTimeUp())
        endSecond();
    return TRUE;
}

void uiClock::startSecond()
{
    m_timer.StopTickCount();
    m_timer.SetTimer(1);
}

void uiClock::endSecond()
{
    --m_seconds;
    if (m_seconds < m_effectTime) {
        if (!m_effect.empty())
            PlayEffect(m_effect.c_str(), FALSE);
        flash();
    } else if (m_seconds == m_effectTime) {
        PlayAni(-1, 1, FALSE, FALSE);
    }
    showSeconds();
    if (m_seconds > 0)
        return startSecond();

    // The owner may start the next turn at once.
    rest();
    SendChildCommand(GCMD_CLOCK_TIMEOUT, std::exchange(m_id, 0), 0);
}

// ---- Looks

void uiClock::showSeconds()
{
    const BYTE look = m_seconds <= m_effectTime;
    const std::pair<uiNumber*, UINT> digits[] = {{m_tens, m_seconds / 10},
                                                 {m_units, m_seconds % 10}};
    for (const auto& [digit, value] : digits) {
        if (!digit)
            continue;
        digit->SetGroupType(look);
        digit->SetNumber(static_cast<LONG>(value), FALSE);
    }
}

void uiClock::rest()
{
    m_timer.StopTickCount();
    stopFlash();
    StopAni(FALSE);
}

void uiClock::SetBlinkBack(GUI* plate)
{
    m_plate = plate;
    if (plate)
        plate->SetRender(FALSE);
}

// One flash at a time: it is shorter than a second.
void uiClock::flash()
{
    constexpr UINT kFrames = 45;
    if (!m_plate || m_flash)
        return;
    m_plate->SetRender(TRUE);
    m_flash = m_plate->AutoFaceOut(kFrames, 0, TRUE, FALSE);
}

void uiClock::stopFlash()
{
    if (!m_plate || !m_flash)
        return;
    m_plate->StopAction(*m_flash);
    m_flash.reset();
    m_plate->SetRender(FALSE);
}

// ---- The pointer

namespace {

// The pointer is drawn pointing to side 0; each further side is a quarter turn anticlockwise.
constexpr LONG angleOf(LONG side)
{
    return (360 - 90 * side) % 360;
}

// Rounding errors must not turn a quarter into the one before it.
LONG sideAt(FLOAT degrees)
{
    const LONG clockwise = (static_cast<LONG>(degrees + 361) + 360) % 360 / 90;
    return (4 - clockwise) % 4;
}

} // namespace

void uiClock::SetLocal(int16_t local)
{
    constexpr UINT kFrames = 20;
    if (!m_pointer || local < 0 || local > 3)
        return;
    const LONG goal = angleOf(local);
    const LONG quarters = (local - sideAt(m_pointer->GetRotation()) + 4) % 4;
    m_turnsOn.reset();
    if (quarters < 2)
        return turnTo(static_cast<FLOAT>(goal), kFrames);
    // An action takes the shorter way round, so a long turn comes in two halves.
    turnTo(static_cast<FLOAT>((goal + 45 * quarters) % 360), kFrames / 2);
    m_turnsOn = static_cast<FLOAT>(goal);
}

void uiClock::turnTo(FLOAT degrees, UINT frames)
{
    if (m_turn)
        m_pointer->StopAction(*m_turn);
    m_turn = m_pointer->AutoRotateTo(frames, degrees, 0);
}

LRESULT uiClock::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM /*lparam*/)
{
    constexpr UINT kFrames = 10;
    if (id == GCMD_ROTATE_FINISHED && sender == m_pointer && m_turnsOn)
        turnTo(*std::exchange(m_turnsOn, std::nullopt), kFrames);
    else if (id == GCMD_FADE_FINISHED && sender == m_plate)
        stopFlash();
    return 0;
}
