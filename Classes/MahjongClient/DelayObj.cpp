/*
 * Keeps a list of pending changes to nodes, counted down in milliseconds. pushDelayObj() adds
 * entries; objDelayShow() takes the time since its last call off each one, then removes and
 * carries out those that are due.
 */
#include "DelayObj.h"

#include "GuiLink.h"
#include "TickCount.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace {

struct Entry
{
    GuiLink node;
    int32_t left; // ms
    DelayObj::Kind kind;
    int32_t x;
    int32_t y;
};

std::vector<Entry> delayShowList;

} // namespace

void DelayObj::pushDelayObj(GUI* node, int32_t delay, Kind kind, int32_t x, int32_t y)
{
    constexpr int32_t UNIT = 17;
    if (delay < 1 || delay > 3600)
        return;
    delayShowList.push_back({node, delay * UNIT, kind, x, y});
}

// While no table is shown the moves of its nodes stand still, and so do the entries.
void DelayObj::objDelayShow()
{
    constexpr uint32_t LONGEST_FRAME = 100;
    static uint32_t lastFrame = 0;
    const auto now = static_cast<uint32_t>(GetTickCount());
    // The unsigned difference survives a wrap of the tick count. A pause of 5 s takes just 100 ms
    // off.
    const uint32_t passed = std::min(now - std::exchange(lastFrame, now), LONGEST_FRAME);
    for (Entry& entry : delayShowList)
        entry.left -= static_cast<int32_t>(passed);
    const auto firstDue = std::stable_partition(delayShowList.begin(), delayShowList.end(),
                                                [](const Entry& entry) { return entry.left > 0; });
    // Moved out of the list before acting, so that a node call that pushes entries can't
    // invalidate the loop below.
    const std::vector<Entry> due(firstDue, delayShowList.end());
    delayShowList.erase(firstDue, delayShowList.end());
    for (const Entry& entry : due) {
        if (!entry.node)
            continue;
        if (entry.kind == SHOW)
            entry.node->SetRender(TRUE);
        else if (entry.kind == TOUCH)
            entry.node->SetCapture(TRUE);
        else
            entry.node->SetStartPos(entry.x, entry.y);
    }
}
