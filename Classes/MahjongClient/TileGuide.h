#pragma once

#include "TableCommands.h"

// An arrow that hops at the tile which a hint is about. A bubble explains the hint, where the
// layout has room for it: beside the tile it would cover others. Both come only for the first few
// hops on a device. A hop counts when it begins, because quick players don't wait for its end.
class TileGuide
{
public:
    // Keys of both controls, and of the hops so far in the key-value store.
    TileGuide(TableCommands& table, const char* arrowKey, const char* bubbleKey,
              const char* counterKey)
        : m_table(table), m_arrowKey(arrowKey), m_bubbleKey(bubbleKey), m_counterKey(counterKey)
    {
    }

    bool pointAt(const GUI& tile); // false when it shows nothing
    void hide();
    bool isArrow(const std::string& key) const { return key == m_arrowKey; }
    // Call it when the arrow sends GCMD_MOVE_FINISHED. It hops again or disappears.
    void hopAgain();

private:
    bool countHop(); // false when there have been enough
    void hop(GUI& arrow, const POINT& from);

    TableCommands& m_table;
    const char* m_arrowKey;
    const char* m_bubbleKey;
    const char* m_counterKey;
    UINT m_action = kNoAction;   // the running hop
    bool m_isPointingUp = false; // from below the tile
};
