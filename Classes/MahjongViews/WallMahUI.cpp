/*
 * Splits a side's list of tiles into two layers and each layer into unbroken runs, which HandMahUI
 * children draw. SetMahs fills the runs and marks the view as changed; the next layout passes the
 * parameters on and places each run by its stack. OnCreate has to come first, since filling,
 * clearing and layout use the run views unchecked.
 */
#include "WallMahUI.h"

#include <algorithm>

BOOL WallMahUI::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    for (auto& layer : m_layers)
        for (Run& run : layer) {
            // A repeated call keeps the views it finds, so no second child is appended.
            if (run.view)
                continue;
            run.view = new HandMahUI;
            run.view->Create("Mahjong", 1, 1, this, nullptr);
            run.view->SetVisible(FALSE);
            AppendChild(run.view, 0, 0);
        }
    return TRUE;
}

void WallMahUI::SetLocal(int16_t local)
{
    if (local != m_nLocal)
        setSide(GetGroupID(), local);
}

void WallMahUI::setSide(BYTE group, int16_t local)
{
    m_nLocal = local;
    // A position outside 0 to 3 is drawn like side 3, while m_nLocal keeps the value given.
    const tagMahSide& side = kMahSides[local < 0 || local > 3 ? 3 : local];
    SetMahParam({group, side.wall, side.arr, side.order});
}

void WallMahUI::SetMahs(const std::vector<TMAH_C>& mahs, BYTE group, BYTE local)
{
    setSide(group, local);
    SetMahs(mahs);
}

void WallMahUI::DeleteAllMahjongs()
{
    for (auto& layer : m_layers)
        for (Run& run : layer) {
            run.view->DeleteAllMahjongs();
            run.view->SetVisible(FALSE);
            run.count = 0;
        }
}

void WallMahUI::SetMahs(const std::vector<TMAH_C>& mahs)
{
    DeleteAllMahjongs();
    // SetMahParam marks a change only when the parameters differ, so new tiles need a mark of
    // their own.
    SetChanged();
    m_nStacks = static_cast<LONG>(mahs.size() / 2);
    std::vector<TMAH_C> layers[2];
    // The pair {0, 5} puts the 5 into the lower layer and the 0 above it; {0, 0} leaves a gap in
    // both. An odd last tile is ignored.
    for (size_t i = 0; i + 1 < mahs.size(); i += 2) {
        const bool falls = mahs[i].mah == 0; // what has nothing below it
        layers[LOWER].push_back(mahs[falls ? i + 1 : i]);
        layers[UPPER].push_back(mahs[falls ? i : i + 1]);
    }
    const auto isThere = [](const TMAH_C& mah) { return mah.mah != 0; };
    for (Layer layer : {LOWER, UPPER}) {
        const std::vector<TMAH_C>& tiles = layers[layer];
        auto next = tiles.begin();
        // Codes 3 3 0 7 give one run at stack 0 with two tiles and one at stack 3 with one tile.
        // Runs left over stay hidden.
        for (Run& run : m_layers[layer]) {
            const auto first = std::find_if(next, tiles.end(), isThere);
            next = std::find_if_not(first, tiles.end(), isThere);
            if (first == next)
                break;
            run.first = static_cast<LONG>(first - tiles.begin());
            run.count = static_cast<LONG>(next - first);
            run.view->SetMahs({first, next});
            run.view->SetVisible(TRUE);
        }
    }
}

BOOL WallMahUI::UpdateTiles()
{
    for (auto& layer : m_layers)
        for (Run& run : layer) {
            run.view->SetMahParam(GetMahParam());
            run.view->UpdateMahUI();
        }
    return GetGather() != nullptr;
}

// The stacks of the far sides count from their far end. The upper layer lies over the lower one,
// and higher. The room for raised tiles above a row lies outside.
void WallMahUI::ArrangeMahjongPosition()
{
    const tagMahGatherConfig* gather = GetGather();
    if (!gather)
        return;
    const bool column = GetMahArr() != 0;
    const LONG step = column ? gather->disHeight : gather->disWidth;
    if (column)
        SetSize(gather->disWidth, m_nStacks * step + gather->disOverlap);
    else
        SetSize(m_nStacks * step, gather->disHeight + gather->disOverlap);
    for (Layer layer : {LOWER, UPPER})
        for (const Run& run : m_layers[layer]) {
            // Of 10 stacks, a run of 3 that begins at stack 2 is placed at 10 - 2 - 3 = 5 when
            // counted from the far end.
            const LONG stack = GetMahOrder() == 0 ? run.first : m_nStacks - run.first - run.count;
            const LONG drop = layer == LOWER ? gather->disOverlap : 0;
            if (column)
                run.view->SetStartPos(0, stack * step + drop);
            else
                run.view->SetStartPos(stack * step, drop - kPopHeight);
        }
}
