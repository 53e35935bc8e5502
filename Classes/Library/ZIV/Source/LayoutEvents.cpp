/*
 * Copies tiles between the fixed arrays of command records and the vectors that the views use, in
 * both directions.
 */
#include "LayoutEvents.h"

#include <algorithm>

using namespace ClientInterface::EVENT::BASIC;

void ParseEventTMahs(std::span<const EventTMahs> entries, BYTE count, std::vector<TMAH_C>& mahs)
{
    // The count is cut to the room of the array: 30 announced in an array of 22 gives 22. Tiles
    // already in the vector stay.
    for (const EventTMahs& entry : entries.first(std::min<size_t>(count, entries.size())))
        mahs.push_back({entry.mah, entry.chosen, entry.disabled, entry.joker, {}});
}

void ParseMahsTEvent(const std::vector<TMAH_C>& mahs, std::span<EventTMahs> entries, BYTE& count)
{
    // Tells the receiver how many tiles were written: 25 tiles for 22 places give 22. Entries
    // behind them are left as they were.
    count = static_cast<BYTE>(std::min(mahs.size(), entries.size()));
    std::transform(mahs.begin(), mahs.begin() + count, entries.begin(), [](const TMAH_C& mah) {
        return EventTMahs{mah.mah, mah.chosen, mah.disabled, mah.joker};
    });
}

// Records carry no tiles with the jokers replaced: a view gets the tiles as they lie for both.
TCOMB_C ParseEventComb(const EventSetCombMahs& record)
{
    TCOMB_C comb;
    ParseEventTMahs(record.mahs, record.count, comb.mahs);
    comb.patmahs = comb.mahs;
    ParseEventTMahs(record.takemahs, record.takeCount, comb.takemahs);
    comb.local = record.local;
    comb.flag = record.flag;
    return comb;
}
