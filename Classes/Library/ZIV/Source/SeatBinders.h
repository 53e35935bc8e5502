/*
 * Binds the tile controls of the table to the layout file: a table of attributes names the values
 * and their setters, a Record holds them, and a binder joins the record to the control. Values
 * reach the control in the order of the table. The seat and the list of melds are also built on
 * TVKeyBinder, which passes them the remote's keys while they have the focus and asks GetFocusGui
 * what to frame.
 */
#pragma once

#include "CombMahListUI.h"
#include "PlayerMahUI.h"
#include "ShowingMahjong.h"
#include "TVKeyBinder.h"
#include "TextBinders.h"
#include "TileBinder.h"

// ---- A meld

inline constexpr std::tuple kCombMahAttributes{
    attribute<"GroupID">(BYTE{1}, &CombMahUI::SetGroupID),
    attribute<"GatherID">(BYTE{1}, &CombMahUI::SetGatherID),
    attribute<"VerArr">(FALSE, &CombMahUI::SetMahArr),
    attribute<"BackOrder">(FALSE, &CombMahUI::SetMahOrder),
    attribute<"FromOffset">(tagPOINT{}, &CombMahUI::SetFromDeltaOffset),
};
// Each default here holds until the layout states its own value.
class CCombMahUICfg : public Record<CCfg, kCombMahAttributes>
{
};
class CCfgCombMahUI : public TileBinder<CombMahUI, CCombMahUICfg>
{
};

// ---- All that a seat holds

// C is for the melds, S for the hand. Where the layout leaves these values out, "Local" chooses
// them.
inline constexpr std::tuple kPlayerMahAttributes{
    attribute<"GroupID">(
        BYTE{1}, [](PlayerMahUI& seat, BYTE group) { seat.SetParam(group, seat.GetLocal()); }),
    attribute<"Local">(
        BYTE{1}, [](PlayerMahUI& seat, BYTE local) { seat.SetParam(seat.GetGroupID(), local); }),
    attribute<"CGroupID">(BYTE{0}, &PlayerMahUI::SetCombMahGroupID),
    attribute<"CGatherID">(BYTE{0}, &PlayerMahUI::SetCombMahGatherID),
    attribute<"CVerArr">(FALSE, &PlayerMahUI::SetCombMahMahArr),
    attribute<"CBackOrder">(FALSE, &PlayerMahUI::SetCombMahMahOrder),
    attribute<"SGroupID">(BYTE{0}, &PlayerMahUI::SetStandMahGroupID),
    attribute<"SGatherID">(BYTE{0}, &PlayerMahUI::SetStandMahGatherID),
    attribute<"SLyingID">(BYTE{2}, &PlayerMahUI::SetStandLyingID),
    attribute<"SVerArr">(FALSE, &PlayerMahUI::SetStandMahMahArr),
    attribute<"SBackOrder">(FALSE, &PlayerMahUI::SetStandMahMahOrder),
    attribute<"GroupSpace">(LONG{6}, &PlayerMahUI::SetGroupSpace),
    attribute<"Room">(LONG{0}, &PlayerMahUI::SetRoom),
    attribute<"COffset">(tagPOINT{}, &PlayerMahUI::SetCOffset),
    attribute<"SOffset">(tagPOINT{}, &PlayerMahUI::SetSOffset),
    attribute<"SelEffect">("", &PlayerMahUI::SetSelectEffect),
    attribute<"PutEffect">("", &PlayerMahUI::SetPutDownEffect),
    attribute<"FromStyle">(BYTE{CombMahUI::FROM_MARKED}, &PlayerMahUI::SetCombFromStyle),
    attribute<"FromOffset">(tagPOINT{}, &PlayerMahUI::SetCombFromOffset),
};
// GroupID and Local share one setter, SetParam, so each row passes the control's present value for
// the other half. Both stand before the C and S rows, whose setters therefore run later and have
// the last word when all values are applied.
class CPlayerMahUICfg : public Record<CCfg, kPlayerMahAttributes>
{
public:
    // Replaces the table's defaults of the C and S values with ones derived from GroupID and
    // Local, except SLyingID, which keeps its default of 2.
    bool OnLoadAttribute() override;
};

// With the TV remote the player walks along the hand; the framed tile is the raised one.
class CCfgPlayerMahUI : public TVKeyBinder<TileBinder<PlayerMahUI, CPlayerMahUICfg>>
{
public:
    // While the seat has the keys, marks the tile at the focus index as chosen before the base
    // gets the lists. Dealing and sorting are left out. The caller's lists are changed by this.
    void SetMahs(std::vector<TCOMB_C>& combs, std::vector<TMAH_C>& hand,
                 std::vector<TMAH_C>& single, BYTE mode) override;
    void ClearChosenMah() override; // the framed tile stays up
    // Lets the base handle the command first, then moves the index to the last tile of the hand
    // when a flight ends with lparam 1.
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    // Takes the focus even without tiles and keeps the old index; RefreshTVFocus corrects one that
    // is out of range.
    bool OnTVFocus() override;
    void OnTVFocusLost() override;
    // One step back, written as count - 1 steps forward, since the index is unsigned. Without
    // tiles this wraps to a huge number, which walk ignores.
    void OnKeyLeft() override { walk(countMahs() - 1); }
    void OnKeyRight() override { walk(1); }
    void OnKeyOK() override;
    // Null while dealing, for a tile that shows its back and where there is no tile.
    GUI* GetFocusGui() override;
    // Unlike the base, it passes on a null as well, so that no old frame is left standing.
    void RefreshTVFocus() override;

private:
    // A tile together with the control that holds it, because raising and playing go through that
    // control. Past the end mah may be null.
    struct Place
    {
        HandMahUI* hand = nullptr;
        MahUI* mah = nullptr;
    };
    Place placeAt(UINT index);
    UINT countMahs();
    void chooseFramed();
    void chooseLast();
    void walk(UINT steps);

    // Set when the index moves or the focus arrives, and cleared by the refresh that raises the
    // tile. It keeps other refreshes from raising again a tile that was put down.
    bool m_bChooses = false; // the next tile that is framed
};

// ---- The tile just played

inline constexpr std::tuple kShowingMahAttributes{
    attribute<"GroupID">(BYTE{1}, &ShowingMahjong::SetGroupID),
    attribute<"GatherID">(BYTE{2}, &ShowingMahjong::SetGatherID),
    attribute<"VerArr">(FALSE, &ShowingMahjong::SetMahArr),
    attribute<"BackOrder">(FALSE, &ShowingMahjong::SetMahOrder),
};
class CShowingMahUICfg : public Record<CCfg, kShowingMahAttributes>
{
};
// Needs its children before it can look up the picture that blinks behind the tile.
class CCfgShowingMahUI : public TileBinder<ShowingMahjong, CShowingMahUICfg>
{
public:
    BOOL CreateChildren() override;
};

// ---- The melds to choose from

inline constexpr std::tuple kCombMahListAttributes{
    attribute<"GroupID">(BYTE{1}, &CombMahListUI::SetGroupID),
    attribute<"GatherID">(BYTE{2}, &CombMahListUI::SetGatherID),
    attribute<"DisX">(LONG{10}, &CombMahListUI::SetDistanceX),
    attribute<"DisY">(LONG{0}, &CombMahListUI::SetDistanceY),
    attribute<"StartXHor">(LONG{10}, &CombMahListUI::SetStartXHor),
    attribute<"StartYVer">(LONG{20}, &CombMahListUI::SetStartYVer),
    attribute<"EndXHor">(LONG{10}, &CombMahListUI::SetEndXHor),
    attribute<"EndYVer">(LONG{20}, &CombMahListUI::SetEndYVer),
    attribute<"SelEffect">("", &CombMahListUI::SetSelectEffect),
};
class CCombMahListUICfg : public Record<CStyleCtrlCfg, kCombMahListAttributes>
{
};
// The TV remote walks along the melds; after the last one comes the button that cancels.
class CCfgCombMahListUI : public TVKeyBinder<ControlBinder<CombMahListUI, CCombMahListUICfg>>
{
public:
    BOOL SetEndPos() override { return TRUE; } // it is as large as its melds
    BOOL CreateChildren() override;

protected:
    // Lays out the melds by their own spacing in place of the binder's usual placing.
    void PlaceControl() override { ArrangeEx(); }
    void OnArrange() override;
    // Starts at the last meld, not at the button, so that OK doesn't cancel at once.
    bool OnTVFocus() override;
    // The ring has count + 1 places, the button included, so count steps forward are one step
    // back.
    void OnKeyLeft() override { walk(GetItemCount()); }
    void OnKeyRight() override { walk(1); }
    GUI* GetFocusGui() override;

private:
    void walk(size_t steps);
};
