#include "DelayObj.h"

#include "GuiLink.h"
#include "TickCount.h"

#include <algorithm>
#include <vector>

namespace {

struct Entry
{
    GuiLink node;
    int32_t due; // GetTickCount
    DelayObj::Kind kind;
    int32_t x;
    int32_t y;

    // The count may have run over in between.
    bool isPending(int32_t now) const
    {
        return static_cast<int32_t>(static_cast<uint32_t>(now) - static_cast<uint32_t>(due)) < 0;
    }
};

std::vector<Entry> delayShowList;

} // namespace

void DelayObj::pushDelayObj(GUI* node, int32_t delay, Kind kind, int32_t x, int32_t y)
{
    constexpr uint32_t UNIT = 17;
    if (delay < 1 || delay > 3600)
        return;
    const uint32_t due =
        static_cast<uint32_t>(GetTickCount()) + static_cast<uint32_t>(delay) * UNIT;
    delayShowList.push_back({node, static_cast<int32_t>(due), kind, x, y});
}

void DelayObj::objDelayShow()
{
    const auto firstDue = std::stable_partition(
        delayShowList.begin(), delayShowList.end(),
        [now = GetTickCount()](const Entry& entry) { return entry.isPending(now); });
    const std::vector<Entry> due(firstDue, delayShowList.end());
    delayShowList.erase(firstDue, delayShowList.end());
    for (const Entry& entry : due) {
        if (!entry.node)
            continue;
        if (entry.kind == SHOW)
            entry.node->SetRender(TRUE, FALSE, FALSE);
        else if (entry.kind == TOUCH)
            entry.node->SetCapture(TRUE);
        else
            entry.node->SetStartPos(entry.x, entry.y);
    }
}
