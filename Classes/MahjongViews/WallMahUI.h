#pragma once

#include "HandMahUI.h"

#include <array>

// One side of the wall: stacks of two tiles, with gaps where tiles were taken.
class WallMahUI : public TileView<>, public IWallMahUI
{
    GUI_CLASS(WallMahUI, GUI)
public:
    // Screen position of the side, 0 to 3, which also chooses how the tiles are drawn.
    void SetLocal(int16_t local);
    // For each stack the lower tile and the upper one; code 0 for a tile that was taken. In a
    // layer, a third run of tiles is not shown.
    void SetMahs(const std::vector<TMAH_C>& mahs) override;
    void SetMahs(const std::vector<TMAH_C>& mahs, BYTE group, BYTE local);
    void DeleteAllMahjongs();

    BOOL OnCreate(LONG parentW, LONG parentH) override;

protected:
    BOOL UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    // Tiles side by side in one layer.
    struct Run
    {
        HandMahUI* view = nullptr;
        LONG first = 0; // stack
        LONG count = 0;
    };
    enum Layer { LOWER, UPPER };
    static constexpr size_t kRuns = 2;

    void setSide(BYTE group, int16_t local);

    int16_t m_nLocal = kNoSide;
    LONG m_nStacks = 0;
    std::array<std::array<Run, kRuns>, 2> m_layers;
};
