#pragma once

#include "BaseFunc.h"
#include "MahTypes.h"

// The vocabulary that every object of the rules engine shares: tile lists and meld lists as
// multisets that keep their order, and their text forms. Removals take the first occurrence and
// are all or nothing.
class CMahBaseFunc : public CBaseFunc
{
public:
    ~CMahBaseFunc() override = default;

    static bool addmah(MahList& mahs, MahCode mah);
    static bool addmahs(MahList& mahs, const MahList& more);
    static bool addcomb(std::vector<TCOMB>& combs, const TCOMB& comb);
    static bool addcombs(std::vector<TCOMB>& combs, const std::vector<TCOMB>& more);
    static bool delmah(MahList& mahs, MahCode mah);
    static bool delmahs(MahList& mahs, const MahList& gone);
    static bool delcomb(std::vector<TCOMB>& combs, const TCOMB& comb);
    static bool delcombs(std::vector<TCOMB>& combs, const std::vector<TCOMB>& gone);
    // Removes the last tile of the list when this one isn't there.
    static bool del_mah_forc(MahList& mahs, MahCode mah);
    static bool del_mahs_forc(MahList& mahs, const MahList& gone);

    static bool is_sub_mah(const MahList& mahs, MahCode mah);
    // False for an empty second list.
    static bool is_sub_mahs(const MahList& mahs, const MahList& part);
    static bool is_sub_comb(const std::vector<TCOMB>& combs, const TCOMB& comb);
    static bool is_sub_combs(const std::vector<TCOMB>& combs, const std::vector<TCOMB>& part);

    // The distinct tiles, ascending.
    static bool somes_ones(const MahList& mahs, MahList& out);
    static bool intermahs(const MahList& a, const MahList& b, MahList& out);
    static bool subtrmahs(const MahList& a, const MahList& b, MahList& out);
    static bool unionmahs(const MahList& a, const MahList& b, MahList& out);
    // Every tile of a that occurs anywhere in b.
    static bool findmahs(const MahList& a, const MahList& b, MahList& out);
    static bool findmah(const MahList& mahs, MahCode mah, MahList& out);
    static uint8_t countmah(const MahList& mahs, MahCode mah);
    static bool sortmahs(const MahList& mahs, MahList& out);
    static bool mahsequal(const MahList& a, const MahList& b);
    static bool mahsequalex(const MahList& a, const MahList& b); // in any order

    // Text forms: x_s writes, s_x reads what it wrote. "'" between tiles, "." between the fields
    // of a meld, "," between melds, ";" between the fields of a record.
    static void mahs_s(const MahList& mahs, std::string& text);
    static void s_mahs(const std::string& text, MahList& mahs);
    static void comb_s(const TCOMB& comb, std::string& text);
    static void s_comb(const std::string& text, TCOMB& comb);
    static void combs_s(const std::vector<TCOMB>& combs, std::string& text);
    static void s_combs(const std::string& text, std::vector<TCOMB>& combs);
    // A hidden hand travels as its number of tiles and reads back as that many MAH_HIDDEN.
    static void pmahs_s(uint8_t hidden, int16_t seat, const std::vector<TCOMB>& combs,
                        const MahList& hands, const MahList& extra, std::string& text);
    static void s_pmahs(const std::string& text, int16_t& seat, std::vector<TCOMB>& combs,
                        MahList& hands, MahList& extra);
    static void playeds_s(int16_t seat, const MahList& mahs, std::string& text);
    static bool s_playeds(const std::string& text, int16_t& seat, MahList& mahs);
    static void playlmts_s(int16_t seat, const MahList& mahs, std::string& text);
    static void s_playlmts(const std::string& text, int16_t& seat, MahList& mahs);
    static void fancnts_s(const std::vector<TFANCNT>& fans, std::string& text);
    static void s_fancnts(const std::string& text, std::vector<TFANCNT>& fans);
    static void jokerdata_s(const TJOKERDATA& data, std::string& text);
    static void s_jokerdata(const std::string& text, TJOKERDATA& data);
};
