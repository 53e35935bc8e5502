#pragma once

#include "CombMahUI.h"
#include "HandMahUI.h"

#include <optional>

// How a seat shows its new tiles. Only the animations differ, not the picture at their end. While a
// deal or a sort runs, DISABLED, JOKERS and END wait until it is over.
enum PLAYER_MAHS_MODE : BYTE {
    PLAYER_MAHS_SHOW = 0,
    PLAYER_MAHS_DEAL = 1,     // the hand arrives four tiles at a time
    PLAYER_MAHS_SORT = 2,     // the hand lies face down for a moment and comes back in order
    PLAYER_MAHS_CLAIM = 3,    // the last tile of the hand stands apart, as if it had been drawn
    PLAYER_MAHS_KONG = 4,     // the same as 0
    PLAYER_MAHS_DISABLED = 5, // only greys tiles and ungreys them
    PLAYER_MAHS_JOKERS = 6,   // marks the jokers; they move to the front of the hand
    PLAYER_MAHS_DRAW = 7,     // the tile beside the hand falls onto its place
    PLAYER_MAHS_END = 8,      // the hand may lie open
    PLAYER_MAHS_CLEAR = 9,    // no tiles at all
};

// All that a seat holds: its melds, its hand and, apart from that, the tile just drawn. Seen from
// the seat they stand from left to right. Passes on all that its views send, and sends
// GCMD_DEAL_END and GCMD_SORT_END before the GCMD_MAH_FLY_END of the hand that has arrived.
//
// In names, "Comb" means the melds, "Stand" the hand and the tile beside it, and "DanFang" that
// tile alone. The parameters that every tile view has are those of the melds.
class PlayerMahUI : public TileView<>, public IPlayerMahUI
{
    GUI_CLASS(PlayerMahUI, GUI)
public:
    // Screen position of the seat, 0 to 3, where 1 is the own player. It also chooses how the tiles
    // are drawn.
    void SetParam(BYTE group, BYTE local);
    // How the melds and the hand of a position are drawn. All 0 for an unknown position.
    static tagMahParam CombMahParamOf(BYTE group, BYTE local);
    static tagMahParam StandMahParamOf(BYTE group, BYTE local);
    BYTE GetLocal() const { return m_nLocal; }

    void SetCombMahParam(const tagMahParam& param) { SetMahParam(param); }
    void SetCombMahGroupID(BYTE id) { SetGroupID(id); }
    void SetCombMahGatherID(BYTE id) { SetGatherID(id); }
    void SetCombMahMahArr(BYTE column) { SetMahArr(column); }
    void SetCombMahMahOrder(BYTE first) { SetMahOrder(first); }
    const tagMahParam& GetCombMahParam() const { return GetMahParam(); }
    BYTE GetCombMahGroupID() const { return GetGroupID(); }
    BYTE GetCombMahGatherID() const { return GetGatherID(); }
    BYTE GetCombMahMahArr() const { return GetMahArr(); }
    BYTE GetCombMahMahOrder() const { return GetMahOrder(); }
    void SetStandMahParam(const tagMahParam& param);
    void SetStandMahGroupID(BYTE id) { changeStand(&tagMahParam::group, id); }
    void SetStandMahGatherID(BYTE id) { changeStand(&tagMahParam::gather, id); }
    void SetStandMahMahArr(BYTE column) { changeStand(&tagMahParam::arr, column); }
    void SetStandMahMahOrder(BYTE first) { changeStand(&tagMahParam::order, first); }
    const tagMahParam& GetStandMahParam() const { return m_stand; }
    BYTE GetStandMahGroupID() const { return m_stand.group; }
    BYTE GetStandMahGatherID() const { return m_stand.gather; }
    BYTE GetStandMahMahArr() const { return m_stand.arr; }
    BYTE GetStandMahMahOrder() const { return m_stand.order; }
    void SetStandLyingID(BYTE gather) { m_nLyingID = gather; } // of a hand face down
    BYTE GetStandLyingID() const { return m_nLyingID; }
    // Between the melds, the hand and the tile beside it.
    void SetGroupSpace(LONG space) { m_nGroupSpace = space; }
    // What takes more room along the table's edge is drawn smaller. Below 0 it is so much less than
    // the parent has; 0: there is room for all.
    void SetRoom(LONG length) { m_nRoom = length; }
    void SetCOffset(const POINT& offset) { m_ptCOffset = offset; } // moves all melds
    const POINT& GetCoffset() const { return m_ptCOffset; }
    void SetSOffset(const POINT& offset) { m_ptSOffset = offset; } // moves the hand
    const POINT& GetSOffset() const { return m_ptSOffset; }
    void SetSelectEffect(const std::string& name);
    const std::string& GetSelectEffect() const { return m_lpHand->GetSelectEffect(); }
    void SetPutDownEffect(const std::string& name);
    const std::string& GetPutDownEffect() const { return m_strPutDownEffect; }
    // For the melds of the next SetMahs; see CombMahUI.
    void SetCombFromStyle(BYTE style) { m_nFromStyle = style; }
    BYTE GetCombFromStyle() const { return m_nFromStyle; }
    void SetCombFromOffset(const POINT& offset) { m_ptFromOffset = offset; }
    const POINT& GetCombFromOffset() const { return m_ptFromOffset; }

    // ---- Tiles

    // An unknown mode changes nothing.
    void SetMahs(std::vector<TCOMB_C>& combs, std::vector<TMAH_C>& hand,
                 std::vector<TMAH_C>& single, BYTE mode) override;
    // These replace tiles without an animation. A new hand ends the deal or sort of the old one.
    void ReSetMahs(const std::vector<TCOMB_C>& combs, const std::vector<TMAH_C>& hand,
                   const std::vector<TMAH_C>& single);
    void ReSetCombMahs(std::vector<TCOMB_C> combs);
    void ReSetHandMahs(const std::vector<TMAH_C>& hand);
    void ReSetDanFang(const std::vector<TMAH_C>& single);
    void DeleteAllMahjongs() { ReSetMahs({}, {}, {}); }
    void DeleteCombMahs() { ReSetCombMahs({}); }
    void DeleteHandMahs() { ReSetHandMahs({}); }
    void DeleteDanFang() { ReSetDanFang({}); }

    BYTE GetHandMahCount() const { return m_lpHand->GetMahCount(); }
    BYTE GetDanFangCount() const { return m_lpSingle->GetMahCount(); }
    BYTE GetStandMahCount() const;
    void GetHandMahs(std::vector<TMAH_C>& mahs) const { m_lpHand->GetMahs(mahs); }
    BOOL GetDanFang(TMAH_C& mah) const; // FALSE unless there is exactly one
    void GetStandMahs(std::vector<TMAH_C>& mahs) const;
    void GetChosenMahs(std::vector<TMAH_C>& mahs) const;
    virtual void ClearChosenMah();
    void ClearDisabledMahs();

    // ---- Views

    HandMahUI* GetHandMahUI() override { return m_lpHand; }
    HandMahUI* GetDanFangUI() override { return m_lpSingle; }
    BOOL IsDealing() const { return m_opening == Opening::Deal; }
    // As the melds stand: pairs come last. Null when there is none.
    CombMahUI* GetCombMahUI(size_t index) const;
    CombMahUI* GetLastCombMah() const { return GetCombMahUI(m_combs.size() - 1); }
    void ClearSleepCombMahUIs() { m_pool.Clear(); } // frees melds that wait to be used again
    void SetSubUICapture(BOOL capture);             // of the hand
    void ShowShadow(BOOL show);                     // below the melds

    // Hints on melds. The two Get functions find the marked tile, so that an arrow can point at it;
    // null when no tile fits.
    void ShowExist(BYTE mah, BOOL show) override;
    MahUI* GetOneExist(BYTE mah);
    void ShowAlready4(int16_t comb, int16_t index, BYTE mah, BOOL show) override;
    MahUI* GetAlready4(int16_t comb, int16_t index, BYTE mah);

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    void OnCursorDown(UINT button, LONG x, LONG y) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    BOOL UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    struct Tiles
    {
        std::vector<TCOMB_C> combs;
        std::vector<TMAH_C> hand;
        std::vector<TMAH_C> single;
    };
    // What a hand may begin with: the deal, or a sort, which shows the tiles face down first.
    enum class Opening { None, Deal, FaceDown, Sort };

    void markMahs(const std::vector<TCOMB_C>& combs, const std::vector<TMAH_C>& hand,
                  const std::vector<TMAH_C>& single, BYTE mode);
    bool shows(const std::vector<TCOMB_C>& combs, const std::vector<TMAH_C>& hand) const;
    std::vector<TMAH_C> asShown(std::vector<TMAH_C> hand) const;
    void setHand(const std::vector<TMAH_C>& hand);
    void changeStand(BYTE tagMahParam::*field, BYTE value);
    tagMahParam handParam() const;
    bool lacksLastTile() const;
    void fitRoom(bool column);

    void setOpening(Opening opening);
    void cutOpening();
    void showSingle();
    void turnUp();
    void endOpening(UINT command);

    BYTE m_nLocal = kNoSide;
    tagMahParam m_stand;
    BYTE m_nLyingID = GATHER_OWN_MELDS;
    LONG m_nGroupSpace = 6;
    LONG m_nRoom = 0;
    POINT m_ptCOffset;
    POINT m_ptSOffset;
    BYTE m_nFromStyle = CombMahUI::FROM_MARKED;
    POINT m_ptFromOffset;
    std::string m_strPutDownEffect;

    std::vector<CombMahUI*> m_combs;
    ViewPool<CombMahUI> m_pool;
    HandMahUI* m_lpHand = nullptr;
    HandMahUI* m_lpSingle = nullptr;

    Opening m_opening = Opening::None; // the seat takes no touch until it is over
    BOOL m_bCapture = TRUE;            // whether it takes touches afterwards
    std::vector<TMAH_C> m_sorted;      // the hand that lies face down
    std::optional<Tiles> m_late;       // came during the opening and is shown at its end
};
