#pragma once

#include "MahUI.h"
#include "TileShadow.h"
#include "TileViewInterfaces.h"
#include "ViewPool.h"

#include "TickTimer.h"

#include <string>
#include <vector>

// A line of tiles: what a seat holds in its hand, or a line of discards or of the wall. The player
// plays from it: a touch raises a tile, another one plays it, and so does dragging it out of the
// seat view. Sends GCMD_MAH_CHOSEN, GCMD_MAH_OUT and GCMD_MAH_FLY_END.
class HandMahUI : public TileView<>, public IHandMahUI
{
    GUI_CLASS(HandMahUI, GUI)
public:
    // ---- Tiles, counted from the left or the top

    // Returns how many are shown. Flights of the old tiles end.
    BYTE SetMahs(const std::vector<TMAH_C>& mahs) override;
    BOOL AddOneMah(const TMAH_C& mah);
    BYTE DeleteAllMahjongs();
    BYTE GetMahCount() const { return static_cast<BYTE>(m_mahs.size()); }
    void GetMahs(std::vector<TMAH_C>& mahs) override;
    const std::vector<MahUI*>& GetMahUIs() const { return m_mahs; }
    // Null past the end.
    MahUI* GetMahUI(size_t index) const { return index < m_mahs.size() ? m_mahs[index] : nullptr; }
    // FALSE, and nothing changed, unless there is a record for each tile.
    BOOL SetDisable(const std::vector<TMAH_C>& mahs);
    BYTE ClearDisabledMahs(); // returns how many there were

    // ---- Choosing and playing

    // Raises the tile or lets it down. FALSE when it is so already.
    BOOL SetChooseMahUI(MahUI* mah, BOOL choose);
    MahUI* GetChosenMahUI() override;
    void GetChosenMah(std::vector<TMAH_C>& mahs) const;
    BYTE ClearChosenMah(); // returns how many there were
    void SetEnableOut(BOOL enable) override;
    // Also FALSE for a disabled tile.
    BOOL OutMah(MahUI* mah, BYTE gesture) override;

    // ---- Flights, of which all but the last end with GCMD_MAH_FLY_END

    void FlyTakeFirstMahs(); // the deal, four at a time; fewer than four stay hidden
    void FlyLastMah();       // the tile just drawn
    // 1: only waits half a second and reports with l = 1. 2: all tiles fall into their places.
    void FlySortMahs(BYTE kind);
    // The jokers of these records, one for each tile, move to the front.
    BOOL FlyJokerMah(const std::vector<TMAH_C>& mahs);

    void SetPutDownEffect(const std::string& name) { m_strPutDownEffect = name; }
    void SetSelectEffect(const std::string& name) { m_strSelectEffect = name; }

    BOOL OnUpdate(FLOAT dt) override;
    void OnCursorDown(UINT button, LONG x, LONG y) override;
    void OnCursorUp(UINT button, LONG x, LONG y) override;
    void OnChildDragTest(GUI* child, POINT* newPos, const POINT& startPos) override;
    void OnChildDragging(GUI* child) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    void UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    // A touch outside the seat. Once it has ended, the next frame lets the raised tile down.
    enum class Touch { None, Elsewhere, ElsewhereEnded };
    enum class JokerStage { None, Leaving, Arriving };
    static constexpr size_t kNoFlight = static_cast<size_t>(-1);

    bool holds(const GUI* mah) const;
    POINT placeOf(size_t index) const;
    void moveHome(MahUI* mah);
    void orderChildren();
    void touchMah(MahUI* mah);
    bool startsDrag(MahUI& mah) const;
    void putBack(MahUI* mah);

    void flyFour(size_t first);
    void land();
    void flyAllFrom(size_t first, UINT frames);
    void jokersArrive();
    void endJokerFlight();
    void forgetFlights();

    std::vector<MahUI*> m_mahs; // drawn in this order
    ViewPool<MahUI> m_pool;
    TileShadow m_shadow;
    std::string m_strPutDownEffect;
    std::string m_strSelectEffect;

    BOOL m_bEnableOut = FALSE;
    POINT m_ptDown; // where the finger raised a tile
    MahUI* m_lpDragged = nullptr;
    Touch m_touch = Touch::None;

    MahUI* m_lpLastFlying = nullptr; // at its end the flight goes on
    size_t m_nNextFlying = kNoFlight;
    JokerStage m_jokerStage = JokerStage::None;
    CTickTimer m_sortTimer{this};
    CTickTimer m_soundTimer{this};
};
