#pragma once

#include "CMahTable.h"

// Shows tiles in the views of the layout, and converts between what the rules know (MahCode, TCOMB)
// and what the views take (TMAH_C, TCOMB_C): they mark jokers and grey what can't be played, and a
// meld has a position on the screen where the rules have a seat.
class CCMahTiles
{
public:
    // A seat's tiles as its view takes them.
    struct ShownMahs
    {
        std::vector<TCOMB_C> combs;
        std::vector<TMAH_C> hand;
        std::vector<TMAH_C> single;
    };

    explicit CCMahTiles(CCMahTable& table) : m_table(table) {}

    // ---- Any tiles, in the view with this key

    // limits: tiles that may not be played.
    void ShowPlayerMahs(const std::string& key, const std::vector<TCOMB>& combs,
                        const MahList& hand, const MahList& single, const MahList& limits = {});
    void ShowHandMahs(const std::string& key, const MahList& mahs);
    void ShowOutMahs(const std::string& key, const MahList& mahs);

    // ---- From the rules to the views

    ShownMahs shownMahs(int16_t seat) const; // nothing for a seat that the table doesn't have
    void SetJoker(TMAH_C& mah) const;
    void SetJoker(std::vector<TMAH_C>& mahs) const;
    TMAH_C MAH_MAHC(MahCode mah) const;
    std::vector<TMAH_C> MAHS_MAHCS(const MahList& mahs) const;
    // reference: as for GetLocalBySeat.
    TCOMB_C COMB_COMBC(const TCOMB& comb, int16_t reference = -1) const;
    std::vector<TCOMB_C> COMBS_COMBCS(const std::vector<TCOMB>& combs,
                                      int16_t reference = -1) const;
    // Greys the first such tile that is not grey yet; all of them or none.
    static bool DISABLE_MAHC(std::vector<TMAH_C>& shown, MahCode mah);
    static bool DISABLE_MAHCS(std::vector<TMAH_C>& shown, const MahList& mahs);

    // ---- And back

    static MahCode MAHC_MAH(const TMAH_C& shown) { return shown.mah; }
    static MahList MAHCS_MAHS(const std::vector<TMAH_C>& shown);
    TCOMB COMBC_COMB(const TCOMB_C& shown) const;
    std::vector<TCOMB> COMBCS_COMBS(const std::vector<TCOMB_C>& shown) const;

private:
    ShownMahs asShown(std::vector<TCOMB> combs, const MahList& hand, const MahList& single,
                      const MahList& limits) const;

    CCMahTable& m_table;
};
