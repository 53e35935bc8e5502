#pragma once

#include "TileRow.h"
#include "TileViewInterfaces.h"

#include "TickTimer.h"

#include <map>
#include <optional>

// A line of tiles: what a seat holds in its hand, or a line of discards or of the wall. The player
// plays from it: a touch raises a tile, another one plays it, and so does dragging it out of the
// seat view. Sends GCMD_MAH_CHOSEN, GCMD_MAH_OUT and GCMD_MAH_FLY_END.
class HandMahUI : public TileRow, public IHandMahUI
{
    GUI_CLASS(HandMahUI, GUI)
public:
    // ---- Tiles, counted from the left or the top

    // Returns how many are shown. Flights of the old tiles end.
    BYTE SetMahs(const std::vector<TMAH_C>& mahs) override;
    BYTE AddMahs(const std::vector<TMAH_C>& mahs); // returns how many came
    BOOL AddOneMah(const TMAH_C& mah);
    BYTE DeleteAllMahjongs();
    BYTE GetMahCount() const { return static_cast<BYTE>(m_mahs.size()); }
    void GetMahs(std::vector<TMAH_C>& mahs) override;
    void GetMahs(std::vector<BYTE>& codes) const;
    // The point of the window where the next tile would stand.
    POINT GetAddMahPos() const;
    // FALSE, and nothing changed, unless there is a record for each tile.
    BOOL SetDisable(const std::vector<TMAH_C>& mahs);
    BYTE ClearDisabledMahs(); // returns how many there were

    // ---- The views of the tiles

    const std::vector<MahUI*>& GetMahUIs() const { return m_mahs; }
    // By their indices.
    std::map<BYTE, MahUI*> GetEnabledMahUIs() const { return mahsThatAre(FALSE); }
    std::map<BYTE, MahUI*> GetDisabledMahUIs() const { return mahsThatAre(TRUE); }
    // Null past the end.
    MahUI* GetMahUI(size_t index) const { return index < m_mahs.size() ? m_mahs[index] : nullptr; }
    // FALSE, with index 0, for a view that isn't here.
    BOOL GetMahUIIndex(const GUI* mah, BYTE& index) const;
    // One that GetOneMahUI has made and that has its record. FALSE for null and for one that is
    // here already.
    BOOL AddOneMahUI(MahUI* mah);

    // ---- Choosing and playing

    // Raises the tile or lets it down. FALSE when it is so already.
    BOOL SetChooseMahUI(MahUI* mah, BOOL choose);
    MahUI* GetChosenMahUI() override;
    // Instead of those that are raised now: for each record one tile. FALSE for no records.
    BOOL SetChosenMah(const std::vector<TMAH_C>& mahs);
    BOOL GetChosenMah(std::vector<TMAH_C>& mahs) const; // FALSE for none
    BYTE ClearChosenMah();                              // returns how many there were
    void SetEnableOut(BOOL enable) override;
    // Also FALSE for a disabled tile.
    BOOL OutMah(MahUI* mah, BYTE gesture) override;
    // Whether the point lies level with the node or below it. A dragged tile that is let go there
    // goes back.
    static BOOL CompareIntersect(const POINT& point, const GUI* node);

    // ---- Flights. They end with GCMD_MAH_FLY_END, only that of the jokers doesn't.

    void FlyTakeFirstMahs();        // the deal, four at a time; fewer than four stay hidden
    void FlyNext4Mah(size_t first); // goes on with it from this tile
    void FlyLastMah();              // the tile just drawn
    // 1: only waits half a second and reports with l = 1. 2: all tiles fall into their places.
    void FlySortMahs(BYTE kind);
    // The jokers of these records, one for each tile, move to the front.
    BOOL FlyJokerMah(const std::vector<TMAH_C>& mahs);
    // Ends all moves where they lead to.
    void StopMahMoving();

    void SetSelectEffect(const std::string& name) { m_strSelectEffect = name; }
    const std::string& GetSelectEffect() const { return m_strSelectEffect; }

    BOOL OnUpdate(FLOAT dt) override;
    void OnCursorDown(UINT button, LONG x, LONG y) override;
    void OnCursorUp(UINT button, LONG x, LONG y) override;
    void OnCursorCancel(UINT button, LONG x, LONG y) override;
    void OnMouseLButton(LONG x, LONG y, UINT state) override;
    void OnChildDragTest(GUI* child, POINT* newPos, const POINT& startPos) override;
    void OnChildDragging(GUI* child) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    BOOL UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    // A touch outside the seat. Once it has ended, the next frame lets the raised tile down.
    enum class Touch { None, Elsewhere, ElsewhereEnded };
    enum class JokerStage { None, Leaving, Arriving };

    std::map<BYTE, MahUI*> mahsThatAre(BOOL disabled) const;
    bool holds(const GUI* mah) const;
    POINT lowPlace(size_t index) const;
    POINT placeOf(size_t index) const;
    void moveHome(MahUI* mah);
    void orderChildren();
    void touchMah(MahUI* mah);
    bool startsDrag(MahUI& mah) const;
    void putBack(MahUI* mah);
    void putDraggedBack();

    void land();
    void flyAllFrom(size_t first, UINT frames);
    void jokersArrive();
    void endJokerFlight();
    void forgetFlights();

    std::string m_strSelectEffect;

    BOOL m_bEnableOut = FALSE;
    POINT m_ptDown; // where the finger raised a tile
    MahUI* m_lpDragged = nullptr;
    Touch m_touch = Touch::None;

    MahUI* m_lpLastFlying = nullptr;    // at its end the flight goes on
    std::optional<size_t> m_nextFlying; // with this tile; past the last one it is over
    JokerStage m_jokerStage = JokerStage::None;
    CTickTimer m_sortTimer{this};
    CTickTimer m_soundTimer{this};
};
