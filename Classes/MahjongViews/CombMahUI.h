#pragma once

#include "TileRow.h"
#include "TileViewInterfaces.h"

// A meld, or a group of a hand that is laid open. The tile that was taken from another seat shows
// whose it was: by its place, and because it lies turned to that seat or wears a mark.
class CombMahUI : public TileRow, public ICombMahUI
{
    GUI_CLASS(CombMahUI, GUI)
public:
    enum FromStyle : BYTE { FROM_TURNED = 0, FROM_MARKED = 1 };

    void SetComb(const TCOMB_C& comb) override;
    const TCOMB_C& GetComb() const { return m_comb; }
    BYTE DeleteAllMahjongs(); // returns how many there were
    // Marks the jokers that this record of the same meld names. FALSE when the number of tiles
    // differs.
    BOOL SetJoker(const TCOMB_C& comb);

    void SetFromStyle(BYTE style) { m_nFromStyle = style; }
    BYTE GetFromStyle() const { return m_nFromStyle; }
    // Moves the turned tile.
    void SetFromDeltaOffset(const POINT& offset) { m_ptFromDelta = offset; }
    const POINT& GetFromDeltaOffset() const { return m_ptFromDelta; }
    // Hides the mark of this meld, or shows it again. Only a claimed meld has one.
    void ShowFrom(BOOL show);

    void SetSubUIDisable(BYTE mah, BOOL disable); // greys all tiles of this code
    // Hints last until the meld is set again. Null when no tile fits; index counts as in the meld.
    void ShowExist(BYTE mah, BOOL show);
    MahUI* GetOneExist(BYTE mah);
    void ShowAlready4(int16_t index, BYTE mah, BOOL show);
    MahUI* GetAlready4(int16_t index, BYTE mah);

    // The meld falls onto its place.
    void FlyMahs();

    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    BOOL UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    static constexpr size_t kNone = static_cast<size_t>(-1);

    size_t lineLength() const;
    bool isTaken() const;
    void order();
    void showTiles();
    void showMark();
    POINT turnedShift() const;

    TCOMB_C m_comb;
    BYTE m_nFromStyle = FROM_TURNED;
    POINT m_ptFromDelta;
    BOOL m_bShowFrom = TRUE;

    std::vector<size_t> m_places; // of each tile in the meld
    size_t m_nTaken = kNone;      // the tile from another seat
    BYTE m_nTakenGather = 0;      // how it is drawn

    GUI* m_lpFrom = nullptr; // the mark, a child
    UINT m_nFromMove = 0;    // an action of the mark
};
