#pragma once

#include "HandMahUI.h"

// One side of the wall: stacks of two tiles, with gaps where tiles were taken.
class WallMahUI : public TileView<>, public IWallMahUI
{
    GUI_CLASS(WallMahUI, GUI)
public:
    // Screen position of the side, 0 to 3, which also chooses how the tiles are drawn.
    void SetLocal(int16_t local);
    // For each stack the lower tile and the upper one; code 0 for a tile that was taken.
    void SetMahs(const std::vector<TMAH_C>& mahs) override;
    void DeleteAllMahjongs();
};
