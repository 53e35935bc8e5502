#pragma once

#include "HandMahUI.h"

// The discards of a seat, or the tiles that it has set aside. The first line lies in front of the
// seat, the next ones follow towards the middle of the table. Passes on all that its lines send.
class OutMahUI : public TileView<>, public IOutMahUI
{
    GUI_CLASS(OutMahUI, GUI)
public:
    // Screen position of the seat, 0 to 3, which also chooses how the tiles are drawn. Nothing is
    // laid out before it is set.
    BOOL SetLocal(int16_t local); // FALSE when it stands there already
    // How many tiles a line holds, at least one. Counts from the next SetMahs on.
    void SetLineLimit(LONG limit) { m_nLineLimit = std::max(limit, 1); }

    // mode: an OUT_MAHS_MODE.
    void SetMahs(const std::vector<TMAH_C>& mahs, BYTE mode) override;
    void ReSetMahs(std::vector<TMAH_C> mahs);
    // Adds tiles to those that are there. The first ones have to be set.
    BOOL AddOneMah(const TMAH_C& mah); // FALSE when there is none yet
    void AddMahs(const std::vector<TMAH_C>& mahs);
    void DeleteAllMahjongs();
    void ClearSleepHandMahUIs() { m_pool.Clear(); } // frees lines that wait to be used again
    UINT GetMahCount() const { return static_cast<UINT>(m_mahs.size()); }
    const std::vector<TMAH_C>& GetMahs() const { return m_mahs; }
    const std::vector<HandMahUI*>& GetMahUIs() const { return m_lines; }
    MahUI* GetLastMah() const; // null when there is none
    // Whether the player may play from here, as he does when he arranges tiles.
    void SetSubUIEnableOut(BOOL enable) override;
    void SetSubUICapture(BOOL capture); // of the lines that are there

    // Hints. The two Get functions find the marked tile, so that an arrow can point at it; null
    // when no tile fits.
    void ShowExist(BYTE mah, BOOL show) override;
    MahUI* GetOneExist(BYTE mah) const;
    void ShowAlready4(int16_t index, BYTE mah, BOOL show) override;
    MahUI* GetAlready4(int16_t index, BYTE mah) const;

    // The sound of a tile that flies here.
    void SetPutDownEffect(const std::string& name) { m_strPutDownEffect = name; }
    const std::string& GetPutDownEffect() const { return m_strPutDownEffect; }

    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    BOOL UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    bool addLine(const std::vector<TMAH_C>& mahs);
    MahUI* mahAt(size_t line, size_t place) const;

    int16_t m_nLocal = kNoSide;
    BOOL m_bEnableOut = FALSE;
    LONG m_nLineLimit = 10;
    std::vector<TMAH_C> m_mahs; // the oldest first
    std::vector<HandMahUI*> m_lines;
    ViewPool<HandMahUI> m_pool;
    std::string m_strPutDownEffect;
};
