#pragma once

#include "CMahTable.h"

// The fans of a winning hand on the end panel: eight lines a page, each with what the fan is worth,
// and the total below.
class CCMahFanPages
{
public:
    explicit CCMahFanPages(CCMahTable& table) : m_table(table) {}

    void SetFanInfo(int16_t seat); // the first page; empty for a seat that hasn't won
    void TurnFanPages(bool previous);

    // At the end of a hand its tiles lie in groups beside the melds. Here they stand again.
    static TPLAYERMAHDATA standing(TPLAYERMAHDATA player);

private:
    void showPage(const std::vector<TFANCNT>& fans);
    std::string fanLine(const TFANCNT& fan) const;

    CCMahTable& m_table;
    int32_t m_nFanPageStart = 0;
    int16_t m_nFanPageSeat = 0;
};
