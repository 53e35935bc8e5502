#pragma once

#include "CMahTable.h"
#include "TileGuide.h"

class MahUI;

// Marks on the tiles that lie on the table: all copies of the tile that the player has raised, and
// tiles of which all four copies are in sight. The first few times, an arrow points at one of them,
// and at the button that sets a dragon aside.
class CCMahHints
{
public:
    // Where marked tiles lie
    enum View : uint8_t { IN_MELDS = 0, IN_OUTS = 1 };

    explicit CCMahHints(CCMahTable& table) : m_table(table) {}

    // For a new hand
    void reset();
    void hideGuides(); // the one at a button goes with the buttons
    // An arrow has hopped (GCMD_MOVE_FINISHED). False when the key isn't one's.
    bool hopAgain(const std::string& key);
    void explainReplace(const GUI& button) { explain(m_replaceGuide, button); }
    void endReplaceGuide() { m_replaceGuide.hide(); }

    // ---- The raised tile

    void OnHintMahExist(bool chosen, MahCode mah);
    void dropHintMah(); // it has been played
    void ShowHintMahsExist(int16_t local, bool show, uint8_t view);

    // ---- Tiles that are all in sight

    bool CheckAlready4(MahCode mah) const; // in melds and discards
    // Look whether the last discard, or the seat's new meld, has brought the fourth copy.
    void noteDiscard();
    void noteMeld(int16_t seat, const TCOMB& comb);
    void ShowHintMahsAlready4(int16_t local, uint8_t view);

private:
    void explain(TileGuide& guide, const GUI& at);
    void noteInMelds(int16_t seat, MahCode mah);

    CCMahTable& m_table;
    MahCode m_hintMah = 0; // the raised tile
    std::vector<ALREADY4DATA> m_already4;
    MahList m_already4Guided; // the tiles that the arrow has pointed at in this hand
    TileGuide m_existGuide{m_table, "GuiderArrowExist", "GuiderHintMahExist",
                           "KW_DATA_HINT_MAH_EXIST"};
    TileGuide m_already4Guide{m_table, "GuiderArrowAlready4", "GuiderHintMahAlready4",
                              "KW_DATA_HINT_MAH_ALREADY4"};
    TileGuide m_replaceGuide{m_table, "GuiderArrowReplace", "GuiderHintReplace",
                             "KW_DATA_HINT_REPLACE"};
    TileGuide* const m_guides[3] = {&m_existGuide, &m_already4Guide, &m_replaceGuide};
};
