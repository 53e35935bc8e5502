#pragma once

#include "MahRule.h"

#include <algorithm>
#include <map>

class CMahData;
class _IsFanType;

// A fan of the rule set in force.
struct TFANDEF
{
    int32_t id = 0;
    std::string name;
    int32_t point = 0;
};

// Scores winning hands. The engine holds the fans of the rule set in the order in which they are
// tried, says which of them may be counted together, splits a seat's winning hand in every way,
// counts the fans of each split and keeps the best.
//
// While it scores, the checkers of the fans look at the split through it: the groups that no
// fan has claimed yet, the claimed ones, and how often each group occurs. Afterwards this view
// stays on the last split that was tried, which need not be the best one.
class CMahFan : public CMahBaseFunc
{
public:
    static CMahFan* create_mah_fan();
    static void release_mah_fan(CMahFan* fan);

    CMahFan() = default;
    CMahFan(const CMahFan&) = delete;
    CMahFan& operator=(const CMahFan&) = delete;
    ~CMahFan() override;

    bool init(CMahData* data, CMahRule* rule);
    CMahData* getmd() const { return md; }
    CMahRule* getmr() const { return mr; }

    // The rule set. Fans are tried in the order in which they were added, so of two that exclude
    // each other the earlier one counts, whatever the points.
    bool addfan(int32_t id, const std::string& name, int32_t point);
    bool hasfan(int32_t id) const { return fandefs.count(id) != 0; }
    // From now on the borrowed checker belongs to the engine, which returns it to its pool. False
    // for null.
    bool add_fan_func(int32_t id, _IsFanType* checker);
    std::string get_ft_name(int32_t id) const;
    int32_t get_ft_point(int32_t id) const;

    // 0: points add up. Else they multiply, and a repeated fan doubles.
    bool set_fan_flag(int32_t mode);
    int32_t get_fan_flag() const { return fan_flag; }

    // 0: only the pairs of add_fan_fan_con may be counted together. Else all but the pairs of
    // add_fan_fan_rep. The mode of the fan counted first decides; value 0 takes a pair back.
    bool set_fan_fan_flag(int32_t mode);
    bool set_fan_fan_flag(int32_t id, int32_t mode);
    int32_t get_fan_fan_flag() const { return fan_fan_flag; }
    int32_t get_fan_fan_flag(int32_t id) const;
    bool add_fan_fan_con(int32_t a, int32_t b, int16_t value);
    bool add_fan_fan_rep(int32_t a, int32_t b, int16_t value);
    bool can_fan_fan_con(int32_t counted, int32_t candidate) const;
    bool cancon(int32_t candidate, const std::vector<TFANCNT>& counted) const;

    // Every way in which the seat's winning hand splits.
    virtual bool sep_hu_stands(int16_t seat, std::vector<TSEPHAND>& hands);
    // The groups and fans of the best split, of equal ones the last. A hand that does not win
    // leaves both lists as they are.
    bool countfan(int16_t seat, std::vector<TCOMB>& combs, std::vector<TFANCNT>& fans);
    virtual int32_t count_fan_point(const std::vector<TFANCNT>& fans) const;
    bool reach_min_fan(int16_t seat);
    // Whether some split has the fan, whatever else is counted.
    int32_t isfan(int16_t seat, int32_t id);

    static bool fancnts_s(const std::vector<TFANCNT>& fans, std::string& text); // id,count;
    bool fancnts_fanstr(const std::vector<TFANCNT>& fans,
                        std::string& text) const; // name,points,count;

    // The split that is being scored.
    bool initvar(int16_t seat, const TSEPHAND& hand);
    bool testfan(std::vector<TFANCNT>& fans, int32_t& total);
    bool testmin();
    int16_t is_fan_type(int32_t id);
    int16_t getseat() const { return cur_seat; }
    int16_t get_sep_type() const { return cur_sep_type; }

    // Its groups with the seat's melds. A checker that uses groups up moves them to the fixes.
    bool getcombs(std::vector<TCOMB>& out) const;
    void getfixes(std::vector<TCOMB>& out) const { out = fixes; }
    void getunfixes(std::vector<TCOMB>& out) const { out = unfixes; }
    const std::vector<TCOMB>& getfixes() const { return fixes; }
    const std::vector<TCOMB>& getunfixes() const { return unfixes; }
    std::vector<TCOMB>& getfixes() { return fixes; }
    std::vector<TCOMB>& getunfixes() { return unfixes; }
    void setfixes(const std::vector<TCOMB>& combs) { fixes = combs; }
    void setunfixes(const std::vector<TCOMB>& combs) { unfixes = combs; }
    // Over all groups, claimed or not, without a copy.
    template <class Test> bool anycomb(Test test) const
    {
        return std::any_of(fixes.begin(), fixes.end(), test) ||
               std::any_of(unfixes.begin(), unfixes.end(), test);
    }
    template <class Test> bool allcombs(Test test) const
    {
        return std::all_of(fixes.begin(), fixes.end(), test) &&
               std::all_of(unfixes.begin(), unfixes.end(), test);
    }
    template <class Test> int16_t countcombs(Test test) const
    {
        return static_cast<int16_t>(std::count_if(fixes.begin(), fixes.end(), test) +
                                    std::count_if(unfixes.begin(), unfixes.end(), test));
    }
    int16_t countcombs() const { return static_cast<int16_t>(fixes.size() + unfixes.size()); }
    int16_t get_comb_cnt(int16_t flag) const;

    // How many groups count as these tiles, in this order. Joker groups are counted apart. The
    // counts are those at the start of the scoring, whatever checkers did to the groups since.
    int16_t get_comb_cnt(const MahList& mahs) const;
    int16_t get_chow_cnt(MahCode first) const; // 0 where no chow can start
    int16_t get_pung_cnt(MahCode mah) const { return countequal(mah, 3); }
    int16_t get_kong_cnt(MahCode mah) const { return countequal(mah, 4); }
    int16_t get_dbl_cnt(MahCode mah) const { return countequal(mah, 2); }
    bool get_comb_groups(std::vector<MahList>& out) const; // each once, in the order of their texts
    int16_t get_jokcmb_cnt() const { return jokcmb_cnt; }
    int16_t get_jokdbl_cnt() const { return jokdbl_cnt; }
    bool flesh_comb_cnt(); // counts again

    static int16_t get_comb_cnt_ex(const std::vector<TCOMB>& combs, const MahList& mahs);
    int16_t get_chow_cnt(const std::vector<TCOMB>& combs, MahCode first) const;
    // The free chows from this tile on, added to the list: all of them, or only one by its number.
    void get_chowcombs(std::vector<TCOMB>& out, MahCode first) const;
    void get_chowcombs(std::vector<TCOMB>& out, MahCode first, int32_t index) const;

    // Whether each wanted group finds one of its own. A group of jokers stands in for any; out
    // gets it with the wanted tiles.
    bool testfixs(const std::vector<MahList>& wanted) const;
    bool testunfixs(const std::vector<MahList>& wanted, std::vector<TCOMB>& out) const;
    bool testcombs(const std::vector<MahList>& wanted, std::vector<TCOMB>& out) const;

protected:
    // Visits the splits one by one, also those that may not be declared.
    bool each_hu_stands(int16_t seat, const CMahRule::SplitVisitor& visit);
    static int32_t topoints(double points);
    // Adds the splits of a shape that the rule object doesn't know.
    virtual bool sep_to_extend_septype(int16_t seat, int16_t type, std::vector<TSEPHAND>& hands);
    // Whether a split with these fans may be declared as a win.
    virtual bool is_legal_hand(int16_t seat, const TSEPHAND& hand,
                               const std::vector<TFANCNT>& fans) const;

private:
    using Pairs = std::map<std::pair<int32_t, int32_t>, int16_t>;
    struct GroupCount
    {
        std::string mahs; // one byte a tile, short enough to need no memory of its own
        int16_t count;
    };
    struct Candidate
    {
        int32_t id;
        int32_t point;
        _IsFanType* checker;
        std::vector<uint8_t> joins; // by candidate: all ones where it may be counted too
    };

    static bool listed(const Pairs& pairs, int32_t a, int32_t b);
    void listpair(Pairs& pairs, int32_t a, int32_t b, int16_t value);
    void compile();
    // Calls counted(candidate, count) for the fans that are there, until it is false.
    template <class Counted> void eachfan(Counted counted);
    bool canstartchow(MahCode first) const;
    bool match(const std::vector<MahList>& wanted, std::vector<TCOMB> claimed,
               std::vector<TCOMB>& out) const;
    int32_t addpoints(int32_t total, int32_t point, int32_t count) const;
    int16_t countgroups(const MahCode* mahs, std::size_t size) const;
    int16_t countequal(MahCode mah, std::size_t size) const
    {
        const MahCode mahs[4] = {mah, mah, mah, mah};
        return countgroups(mahs, size);
    }

    CMahData* md = nullptr;
    CMahRule* mr = nullptr;

    std::vector<int32_t> fanids; // as tried
    std::map<int32_t, TFANDEF> fandefs;
    std::map<int32_t, _IsFanType*> fanfuncs; // on loan from the pools
    int32_t fan_flag = 0;
    int32_t fan_fan_flag = 0;
    std::map<int32_t, int32_t> fan_fan_flags;
    Pairs fan_fan_cons;
    Pairs fan_fan_reps;
    int32_t min_point = 1;

    // The fan table once more, for the inner loop. Empty until it is needed.
    std::vector<Candidate> m_candidates;
    std::vector<uint8_t> m_open;

    int16_t cur_seat = 0;
    int16_t cur_sep_type = 0;
    std::vector<TCOMB> fixes;
    std::vector<TCOMB> unfixes;
    std::vector<GroupCount> comb_cnts;
    int16_t jokcmb_cnt = 0;
    int16_t jokdbl_cnt = 0;
};
