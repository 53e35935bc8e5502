#pragma once

#include "TileRecords.h"

class MahUI;
class OutMahUI;
class PlayerMahUI;

// How a seat shows its discards.
enum OUT_MAHS_MODE : BYTE {
    OUT_MAHS_SHOW = 0, // from the next frame on
    OUT_MAHS_NOW = 1,
    OUT_MAHS_CLEAR = 2 // no tiles at all
};

// Where the tile that has just been played goes.
enum FLY_MAH_MODE : BYTE {
    FLY_NONE = 0, // nowhere: it hides
    FLY_TO_CLAIMER = 1,
    FLY_TO_OUTS = 2,
    FLY_TO_WINNER = 3
};

// How the player played a tile. Usage is counted by it.
enum OUT_GESTURE : BYTE {
    OUT_BY_KEY = 0, // a button, or the TV remote
    OUT_BY_TOUCH = 1,
    OUT_BY_DRAG = 2
};

// What the UI commands ask of the tile views; see ControlInterfaces.h.

// HandMahUI: a line of tiles
struct IHandMahUI
{
    virtual BYTE SetMahs(const std::vector<TMAH_C>& mahs) = 0;
    virtual void GetMahs(std::vector<TMAH_C>& mahs) = 0;
    virtual void SetEnableOut(BOOL enable) = 0;
    virtual MahUI* GetChosenMahUI() = 0;
    // Plays the tile. FALSE for null and while it may not be played.
    virtual BOOL OutMah(MahUI* mah, BYTE gesture) = 0;

protected:
    ~IHandMahUI() = default;
};

// CombMahUI: a meld
struct ICombMahUI
{
    virtual void SetComb(const TCOMB_C& comb) = 0;

protected:
    ~ICombMahUI() = default;
};

// CombMahListUI: melds to choose from
struct ICombMahListUI
{
    virtual void AddListItem(TCOMB_C comb, DWORD value) = 0;
    virtual void ClearList() = 0;

protected:
    ~ICombMahListUI() = default;
};

// OutMahUI: the discards of a seat
struct IOutMahUI
{
    virtual void SetMahs(const std::vector<TMAH_C>& mahs, BYTE mode) = 0;
    virtual void SetSubUIEnableOut(BOOL enable) = 0;
    // Hints on all tiles of this code, and on the one at this place.
    virtual void ShowExist(BYTE mah, BOOL show) = 0;
    virtual void ShowAlready4(int16_t index, BYTE mah, BOOL show) = 0;

protected:
    ~IOutMahUI() = default;
};

// PlayerMahUI: all that a seat holds
struct IPlayerMahUI
{
    // Some modes move tiles from one list to another.
    virtual void SetMahs(std::vector<TCOMB_C>& combs, std::vector<TMAH_C>& hand,
                         std::vector<TMAH_C>& single, BYTE mode) = 0;
    virtual IHandMahUI* GetHandMahUI() = 0;
    virtual IHandMahUI* GetDanFangUI() = 0; // the tile beside the hand
    virtual void ShowExist(BYTE mah, BOOL show) = 0;
    virtual void ShowAlready4(int16_t comb, int16_t index, BYTE mah, BOOL show) = 0;

protected:
    ~IPlayerMahUI() = default;
};

// WallMahUI: one side of the wall
struct IWallMahUI
{
    virtual void SetMahs(const std::vector<TMAH_C>& mahs) = 0;

protected:
    ~IWallMahUI() = default;
};

// ShowingMahjong: the tile that has just been played
struct IShowingMahjong
{
    virtual BOOL SetMahjong(TMAH_C mah) = 0;
    virtual void FlyMahjong(PlayerMahUI* target, BYTE mode) = 0;
    virtual void FlyMahjong(OutMahUI* target, BYTE mode) = 0;

protected:
    ~IShowingMahjong() = default;
};
