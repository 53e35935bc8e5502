#pragma once

#include "MahUI.h"
#include "TileShadow.h"
#include "TileViewInterfaces.h"
#include "ViewPool.h"

#include <string>
#include <vector>

// A meld, or a group of a hand that is laid open. The tile that was taken from another seat shows
// whose it was: by its place, and because it lies turned to that seat or wears a mark.
class CombMahUI : public TileView<>, public ICombMahUI
{
    GUI_CLASS(CombMahUI, GUI)
public:
    enum FromStyle : BYTE { FROM_TURNED = 0, FROM_MARKED = 1 };

    void SetComb(const TCOMB_C& comb) override;
    const TCOMB_C& GetComb() const { return m_comb; }
    void SetFromStyle(BYTE style) { m_nFromStyle = style; }
    // Moves the turned tile.
    void SetFromDeltaOffset(const POINT& offset) { m_ptFromDelta = offset; }
    void SetPutDownEffect(const std::string& name) { m_strPutDownEffect = name; }

    // Greys all tiles of this code.
    void SetSubUIDisable(BYTE mah, BOOL disable);
    // Hints last until the meld is set again. Null when no tile fits; index counts as in the meld.
    void ShowExist(BYTE mah, BOOL show);
    MahUI* GetOneExist(BYTE mah);
    void ShowAlready4(int16_t index, BYTE mah, BOOL show);
    MahUI* GetAlready4(int16_t index, BYTE mah);

    // The meld falls onto its place.
    void FlyMahs();

    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    void UpdateTiles() override;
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
    std::string m_strPutDownEffect;

    // The tiles from the left or the top. They are drawn in this order.
    std::vector<MahUI*> m_mahs;
    std::vector<size_t> m_places; // of each tile in the meld
    size_t m_nTaken = kNone;      // the tile from another seat
    BYTE m_nTakenGather = 0;      // how it is drawn

    ViewPool<MahUI> m_pool;
    TileShadow m_shadow;
    GUI* m_lpFrom = nullptr; // the mark, a child
};
