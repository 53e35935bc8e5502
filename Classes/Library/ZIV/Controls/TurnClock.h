#pragma once

#include "ControlInterfaces.h"
#include "Number.h"
#include "Part.h"
#include "TickTimer.h"

#include <optional>
#include <string>

// Counts the seconds of a turn down, and points at the seat whose turn it is. In the last seconds
// it warns: by a sound, a plate that flashes, its own animation and the second look of its digits.
// Tells its owner of the end with GCMD_CLOCK_TIMEOUT. Its parts belong to the layout; any may be
// missing.
class uiClock : public GUI, public IClock
{
    GUI_CLASS(uiClock, GUI)
public:
    void SetClock(UINT id, UINT seconds) override;
    // Whatever id it runs for. Hides the clock.
    void KillClock(UINT id) override;
    void PauseClock(UINT id, BOOL pause);
    // For a table whose time has gone on while the game stood still, as behind another program.
    void CatchUp();
    // Left for such a table, to the nearest one; 0 when the clock doesn't run.
    UINT GetSeconds() const;
    // Turns the pointer to that side of the screen, 0 to 3: in a third of a second, anticlockwise.
    void SetLocal(int16_t local) override;

    void SetEffect(const char* name) { m_effect = name; }
    void SetEffectTime(UINT seconds) { m_effectTime = seconds; }
    void SetLeftNum(uiNumber* tens) { m_tens = tens; }
    uiNumber* GetLeftNum() const { return m_tens; }
    void SetRightNum(uiNumber* units) { m_units = units; }
    uiNumber* GetRightNum() const { return m_units; }
    void SetBlinkBack(GUI* plate);
    GUI* GetBlinkBack() const { return m_plate; }
    void SetAspect(GUI* pointer) { m_pointer = pointer; }
    GUI* GetAspect() const { return m_pointer; }

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    BOOL OnUpdate(FLOAT dt) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

private:
    uint32_t timeLeft() const; // milliseconds
    void startSecond();
    void endSecond();
    void showSeconds();
    void flash();
    void stopFlash();
    void rest();
    void turnTo(FLOAT degrees, UINT frames);

    Part<uiNumber> m_tens;
    Part<uiNumber> m_units;
    Part<GUI> m_plate;
    Part<GUI> m_pointer;
    UINT m_seconds = 0; // left; 0: it doesn't run
    uint32_t m_end = 0; // GetTickCount
    UINT m_id = 0;
    bool m_paused = false;
    std::optional<UINT> m_flash;    // the action that fades the plate
    std::optional<UINT> m_turn;     // the last that turned the pointer
    std::optional<FLOAT> m_turnsOn; // the second half of a turn
    std::string m_effect;
    UINT m_effectTime = 5;
    CTickTimer m_timer;
};
