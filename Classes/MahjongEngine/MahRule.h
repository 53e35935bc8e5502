#pragma once

#include "MahBaseFunc.h"

#include <array>
#include <functional>

// How many copies of each tile a hand holds, by tile code. Jokers are counted apart.
using MahCounts = std::array<uint8_t, 128>;

// Allowed melds of one kind, to be looked up by any of their tiles.
using MahMelds = std::array<std::vector<MahList>, 256>;

// The winning shape of a split hand.
enum SepType : int16_t {
    SEP_3N2 = 1, // groups of three and a pair
    SEP_2N = 2,  // pairs
    SEP_2N1 = 3, // pairs and one single tile
    SEP_BUDA = 4,
    SEP_BUKAO = 5,
    SEP_ZUHELONG = 6, // a knitted straight, groups of three and a pair
    SEP_CAISHENHUI = 7,
    SEP_13YAO = 8,
    SEP_ALL_258 = 20, // the wild-tile variant's own
    SEP_ALL_HONOURS = 21,
};

// Everything about tiles that does not depend on how a game stands: which tiles there are and of
// which class, which melds are allowed, who may claim, which hands win, how they split into groups
// and what a robot does.
//
// The class of a tile is decided by the rules of the table: a dragon that is set aside like a
// flower is one. A meld is allowed when it was added to the table of its kind.
class CMahRule : public CMahBaseFunc
{
public:
    static CMahRule* create_mah_rule();
    static void release_mah_rule(CMahRule* rule);

    void set_max_player(int16_t count) { m_maxPlayer = count; }
    int16_t get_max_player() const { return m_maxPlayer; }
    // Empties the tile classes and the meld tables.
    void reset();

    // Tile classes. Every copy of a tile in the wall stands in the list of its class.
    void clearmahs();
    bool add(uint8_t suit, MahCode mah, uint8_t count);
    bool add_from_to(uint8_t suit, MahCode from, MahCode to, uint8_t count);
    bool add_by_suit(uint8_t suit);
    bool del(MahCode mah, uint8_t count);

    uint8_t getsuit(MahCode mah) const; // 0 for a tile that is not in play
    bool iswan(MahCode mah) const { return isclass(mah, SUIT_CHARACTERS); }
    bool istiao(MahCode mah) const { return isclass(mah, SUIT_BAMBOOS); }
    bool istong(MahCode mah) const { return isclass(mah, SUIT_DOTS); }
    bool isfeng(MahCode mah) const { return isclass(mah, SUIT_WINDS); }
    bool isjian(MahCode mah) const { return isclass(mah, SUIT_DRAGONS); }
    bool ishua(MahCode mah) const { return isclass(mah, SUIT_FLOWERS); }
    bool isxu(MahCode mah) const { return iswan(mah) || istiao(mah) || istong(mah); }
    bool iszi(MahCode mah) const { return isfeng(mah) || isjian(mah); }
    bool ismah(MahCode mah) const { return m_classBits[mah] != 0; }

    // By rank alone, also for tiles that are not in play.
    static bool isyao(MahCode mah) { return isrank(mah, 1); }
    static bool iser(MahCode mah) { return isrank(mah, 2); }
    static bool issan(MahCode mah) { return isrank(mah, 3); }
    static bool issi(MahCode mah) { return isrank(mah, 4); }
    static bool iswu(MahCode mah) { return isrank(mah, 5); }
    static bool isliu(MahCode mah) { return isrank(mah, 6); }
    static bool isqi(MahCode mah) { return isrank(mah, 7); }
    static bool isba(MahCode mah) { return isrank(mah, 8); }
    static bool isjiu(MahCode mah) { return isrank(mah, 9); }

    // The first or last tile of some class.
    bool isfirst(MahCode mah) const;
    bool islast(MahCode mah) const;
    MahCode suitfirst(uint8_t suit) const;
    MahCode suitlast(uint8_t suit) const;
    int32_t get_hua_num() const { return static_cast<int32_t>(m_classes[SUIT_FLOWERS].size()); }
    static bool check(MahCode mah); // a code that some tile could have

    static bool isjoker(MahCode mah, const TJOKERDATA& data)
    {
        return is_sub_mah(data.jokers, mah);
    }
    static bool isinstd(MahCode mah, const TJOKERDATA& data)
    {
        return is_sub_mah(data.instds, mah);
    }
    // What a tile counts as: MAH_AS_JOKER for a joker, the joker's own face for a substitute.
    static MahCode mahval(MahCode mah, const TJOKERDATA& data);

    bool havewan(const MahList& mahs) const { return have(mahs, 1 << SUIT_CHARACTERS); }
    bool havetiao(const MahList& mahs) const { return have(mahs, 1 << SUIT_BAMBOOS); }
    bool havetong(const MahList& mahs) const { return have(mahs, 1 << SUIT_DOTS); }
    bool havefeng(const MahList& mahs) const { return have(mahs, 1 << SUIT_WINDS); }
    bool havejian(const MahList& mahs) const { return have(mahs, 1 << SUIT_DRAGONS); }
    bool havehua(const MahList& mahs) const { return have(mahs, 1 << SUIT_FLOWERS); }
    bool havexu(const MahList& mahs) const { return have(mahs, SUITED); }
    bool havezi(const MahList& mahs) const { return have(mahs, HONOURS); }

    // The tiles of a hand that belong to a class, class by class.
    bool findwans(const MahList& mahs, MahList& out) const
    {
        return find(mahs, 1 << SUIT_CHARACTERS, out);
    }
    bool findtiaos(const MahList& mahs, MahList& out) const
    {
        return find(mahs, 1 << SUIT_BAMBOOS, out);
    }
    bool findtongs(const MahList& mahs, MahList& out) const
    {
        return find(mahs, 1 << SUIT_DOTS, out);
    }
    bool findfengs(const MahList& mahs, MahList& out) const
    {
        return find(mahs, 1 << SUIT_WINDS, out);
    }
    bool findjians(const MahList& mahs, MahList& out) const
    {
        return find(mahs, 1 << SUIT_DRAGONS, out);
    }
    bool findhuas(const MahList& mahs, MahList& out) const
    {
        return find(mahs, 1 << SUIT_FLOWERS, out);
    }
    // True only when there are any.
    bool findxus(const MahList& mahs, MahList& out) const
    {
        return find(mahs, SUITED, out) && !out.empty();
    }
    bool findzis(const MahList& mahs, MahList& out) const
    {
        return find(mahs, HONOURS, out) && !out.empty();
    }

    // The tiles in play.
    void getwans(MahList& out) const { out = m_classes[SUIT_CHARACTERS]; }
    void gettiaos(MahList& out) const { out = m_classes[SUIT_BAMBOOS]; }
    void gettongs(MahList& out) const { out = m_classes[SUIT_DOTS]; }
    void getfengs(MahList& out) const { out = m_classes[SUIT_WINDS]; }
    void getjians(MahList& out) const { out = m_classes[SUIT_DRAGONS]; }
    void gethuas(MahList& out) const { out = m_classes[SUIT_FLOWERS]; }
    void getxus(MahList& out) const { getclasses(SUITED, out); }
    void getzis(MahList& out) const { getclasses(HONOURS, out); }
    void getmahs(uint8_t suit, MahList& out) const; // all for a suit that does not exist
    void get_all_mahs(MahList& out) const { getclasses(ALL, out); }

    // Allowed melds. A meld counts as the same in any order of its tiles; an empty one is refused.
    void clearchows();
    void clearpungs();
    void clearmkongs() { clearmelds(m_mkongs); }
    void clearckongs() { clearmelds(m_ckongs); }
    void cleartkongs() { clearmelds(m_tkongs); }
    bool addchow(const MahList& meld);
    bool addpung(const MahList& meld);
    bool addmkong(const MahList& meld) { return addmeld(m_mkongs, meld); }
    bool addckong(const MahList& meld) { return addmeld(m_ckongs, meld); }
    bool addtkong(const MahList& meld) { return addmeld(m_tkongs, meld); }
    bool addchows(const std::vector<MahList>& melds) { return addmelds(&CMahRule::addchow, melds); }
    bool addpungs(const std::vector<MahList>& melds) { return addmelds(&CMahRule::addpung, melds); }
    bool addmkongs(const std::vector<MahList>& melds)
    {
        return addmelds(&CMahRule::addmkong, melds);
    }
    bool addckongs(const std::vector<MahList>& melds)
    {
        return addmelds(&CMahRule::addckong, melds);
    }
    bool addtkongs(const std::vector<MahList>& melds)
    {
        return addmelds(&CMahRule::addtkong, melds);
    }
    bool delchow(const MahList& meld) { return delmeld(m_chows, meld); }
    bool delpung(const MahList& meld) { return delmeld(m_pungs, meld); }
    bool delmkong(const MahList& meld) { return delmeld(m_mkongs, meld); }
    bool delckong(const MahList& meld) { return delmeld(m_ckongs, meld); }
    bool deltkong(const MahList& meld) { return delmeld(m_tkongs, meld); }

    // Claims: whether a hand allows a meld with the claimed tile, and which ones. They know nothing
    // of jokers and limits. testckong adds to its output, the others replace it.
    bool canchow(const MahList& hand, MahCode claimed) const;
    bool canpung(const MahList& hand, MahCode claimed) const;
    bool canmkong(const MahList& hand, MahCode claimed) const;
    bool canckong(const MahList& hand, MahCode drawn) const;
    bool cantkong(const std::vector<TCOMB>& melds, const MahList& hand) const;
    bool testchow(const MahList& hand, MahCode claimed, int16_t seat,
                  std::vector<TCOMB>& out) const;
    bool testpung(const MahList& hand, MahCode claimed, int16_t seat,
                  std::vector<TCOMB>& out) const;
    bool testmkong(const MahList& hand, MahCode claimed, int16_t seat,
                   std::vector<TCOMB>& out) const;
    bool testckong(const MahList& hand, int16_t seat, std::vector<TCOMB>& out) const;
    bool testtkong(const std::vector<TCOMB>& melds, const MahList& hand,
                   std::vector<TCOMB>& out) const;

    // Robots play by shape alone: they discard and claim with the tiles that a greedy split of
    // their hand leaves over. False when there is nothing to choose.
    bool get_ai_auto_play(const MahList& hand, MahCode& out) const;
    bool get_ai_auto_chow(const MahList& hand, MahCode claimed, int16_t seat,
                          std::vector<TCOMB>& out) const;
    bool get_ai_auto_pung(const MahList& hand, MahCode claimed, int16_t seat,
                          std::vector<TCOMB>& out) const;

    // Every way in which a hand splits into the groups of one winning shape, in a fixed order.
    // The hand has to be in the order of ordermahs.
    bool sep_hu_stands(int16_t type, const MahList& mahs, const TJOKERDATA& data,
                       std::vector<TSEPHAND>& out) const;
    // The same one by one, without keeping them: the record is the visitor's only during the call.
    // The visitor may fill in the seats, and answers whether to go on. True when there was one.
    using SplitVisitor = std::function<bool(TSEPHAND& hand)>;
    bool each_hu_stands(int16_t type, const MahList& mahs, const TJOKERDATA& data,
                        const SplitVisitor& visit) const;
    bool has_hu_stands(int16_t type, const MahList& mahs, const TJOKERDATA& data) const;
    static bool sepjokers(const MahList& mahs, const TJOKERDATA& data, MahList& plain,
                          MahList& jokers);
    // The pairs and the knitted straights that a hand could be built around.
    static bool sepdbls(const MahList& mahs, const TJOKERDATA& data, std::vector<TCOMB>& out);
    static bool sepzhls(const MahList& mahs, const TJOKERDATA& data, std::vector<TCOMB>& out);
    // Jokers that make a hand on their own, SEP_CAISHENHUI.
    void set_min_csh_cnt(uint8_t count) { m_minCshCnt = count; }
    uint8_t get_min_csh_cnt() const { return m_minCshCnt; }

    // Jokers first, then by code; substitutes stand where the joker's face would.
    static bool ordermahs(MahList& mahs, const TJOKERDATA& data);

    // Win tests by shape, on counted tiles. They take every chow and pung of tiles that are in
    // play as allowed; Ex also lets honours form chows.
    bool format_each_count(const MahList& mahs, const TJOKERDATA& data, MahCounts& counts,
                           uint8_t& jokers) const;
    int32_t GetCardCount(const MahCounts& counts) const;
    bool HuTest_3n2(const MahCounts& counts, int32_t jokers) const;
    bool HuTest_3n2Ex(const MahCounts& counts, int32_t jokers) const;
    bool HuTest_3n(const MahCounts& counts, int32_t jokers) const;
    bool HuTest_3nEx(const MahCounts& counts, int32_t jokers) const;
    bool HuTest_2n(const MahCounts& counts, int32_t jokers) const;
    bool HuTest_13Yao(const MahCounts& counts, int32_t jokers) const;
    bool HuTest_BuDa(const MahCounts& counts) const;
    bool HuTest_BuDa_ALL(const MahCounts& counts) const;
    bool HuTest_BuDa_Part(const MahCounts& counts) const;
    bool HuTest_7Xing_BuKao(const MahCounts& counts) const;
    bool HuTest_7Xing_BuKao_Part(const MahCounts& counts) const;
    // All tiles that are not jokers fit one knitted row and the honours.
    static bool hutest_bukao(const MahList& mahs, const TJOKERDATA& data);

private:
    // Classes as a set of bits, one for each suit.
    static constexpr uint8_t SUITED = 1 << SUIT_CHARACTERS | 1 << SUIT_BAMBOOS | 1 << SUIT_DOTS;
    static constexpr uint8_t HONOURS = 1 << SUIT_WINDS | 1 << SUIT_DRAGONS;
    static constexpr uint8_t ALL = SUITED | HONOURS | 1 << SUIT_FLOWERS;

    static bool isrank(MahCode mah, uint8_t rank) { return isSuited(mah) && rankOf(mah) == rank; }
    bool isclass(MahCode mah, uint8_t suit) const { return m_classBits[mah] >> suit & 1; }
    bool have(const MahList& mahs, uint8_t classes) const;
    bool find(const MahList& mahs, uint8_t classes, MahList& out) const;
    void getclasses(uint8_t classes, MahList& out) const;
    void classesChanged();
    MahCounts inrange(const MahCounts& counts) const;
    bool honourcopies(const MahCounts& counts, uint8_t least, uint8_t most) const;

    static void clearmelds(MahMelds& table);
    static bool addmeld(MahMelds& table, const MahList& meld);
    bool addmelds(bool (CMahRule::*add)(const MahList&), const std::vector<MahList>& melds);
    static bool delmeld(MahMelds& table, const MahList& meld);

    int16_t m_maxPlayer = 4;
    uint8_t m_minCshCnt = 3;
    std::array<MahList, SUIT_OUTSIDE> m_classes; // by suit, the first stays empty
    std::array<uint8_t, 256> m_classBits{};      // by tile: the classes it is in
    MahCounts m_inRange{};                       // all ones for the codes that the win tests count
    MahMelds m_chows;
    MahMelds m_pungs;
    bool m_usualChows = true; // nothing that the win tests would not take for a chow or pung
    bool m_usualPungs = true;
    MahMelds m_mkongs;
    MahMelds m_ckongs;
    MahMelds m_tkongs;
};
