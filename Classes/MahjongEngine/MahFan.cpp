/*
 * Scores a hand by trying the ways to split its standing tiles and running the fan checkers on
 * each. addfan, the flags and the pair lists describe the rules; the first scoring compiles them
 * into m_candidates, and a change that affects the compiled form empties that list again.
 * each_hu_stands produces the splits, initvar loads one as the current view, and testfan or
 * testmin then judges it. The group counters read this shared view, so initvar has to come before
 * them and its last call decides what they see.
 */
#include "MahFan.h"

#include "MahData.h"
#include "MftRecyc.h"

#include <cmath>
#include <iostream>
#include <limits>

namespace {

// A checker on loan from the pools.
struct GiveBack
{
    void operator()(_IsFanType* checker) const { release_fan_func(checker); }
};
using Borrowed = std::unique_ptr<_IsFanType, GiveBack>;

auto countsAs(const MahList& mahs)
{
    return [&mahs](const TCOMB& comb) { return comb.patmahs == mahs; };
}

// Groups are listed in the order of their decimal texts, where 100 comes before 17.
int textOrder(MahCode mah)
{
    // 100 gives 100 * 4 + 3 = 403, 17 gives 170 * 4 + 2 = 682, 2 gives 801 and 20 gives 802. The
    // digit count breaks the tie between 2 and 20, so the shorter text goes first.
    const int digits = mah < 10 ? 1 : mah < 100 ? 2 : 3;
    const int firstThree = digits == 1 ? mah * 100 : digits == 2 ? mah * 10 : mah;
    return firstThree * 4 + digits;
}

// Takes the first group that matches out of the list.
template <class Match>
bool takeGroup(std::vector<TCOMB>& combs, Match match, TCOMB* taken = nullptr)
{
    const auto found = std::find_if(combs.begin(), combs.end(), match);
    if (found == combs.end())
        return false;
    if (taken)
        *taken = *found;
    combs.erase(found);
    return true;
}

} // namespace

// Points stay within 32 bits, however many fans a rule set multiplies.
int32_t CMahFan::topoints(double points)
{
    using Limits = std::numeric_limits<int32_t>;
    // Clamping comes before the cast because converting a double outside the int32_t range is
    // undefined. Fractions are cut off toward zero.
    return static_cast<int32_t>(std::clamp<double>(points, Limits::min(), Limits::max()));
}

CMahFan::~CMahFan()
{
    for (const auto& [id, checker] : fanfuncs)
        release_fan_func(checker);
}

bool CMahFan::init(CMahData* data, CMahRule* rule)
{
    md = data;
    mr = rule;
    return true;
}

bool CMahFan::addfan(int32_t id, const std::string& name, int32_t point)
{
    // The order of the calls is the order in which fans are tried, and an earlier fan can shut out
    // a later one. A repeated id is listed again but keeps its first definition.
    fanids.push_back(id);
    fandefs.try_emplace(id, TFANDEF{id, name, point});
    m_candidates.clear();
    if (!fanfuncs.count(id) && !add_fan_func(id, create_fan_func(id)))
        std::clog << "Fan " << id << " (" << name << ") has no rule and never counts\n";
    return true;
}

bool CMahFan::add_fan_func(int32_t id, _IsFanType* checker)
{
    if (!checker)
        return false;
    checker->init(this);
    if (!fanfuncs.try_emplace(id, checker).second)
        release_fan_func(checker);
    m_candidates.clear();
    return true;
}

std::string CMahFan::get_ft_name(int32_t id) const
{
    const auto found = fandefs.find(id);
    return found == fandefs.end() ? std::string() : found->second.name;
}

int32_t CMahFan::get_ft_point(int32_t id) const
{
    const auto found = fandefs.find(id);
    return found == fandefs.end() ? 0 : found->second.point;
}

bool CMahFan::set_fan_flag(int32_t mode)
{
    // The candidates do not contain this flag, which is read anew in each scoring, so nothing has
    // to be recompiled.
    fan_flag = mode;
    return true;
}

bool CMahFan::set_fan_fan_flag(int32_t mode)
{
    fan_fan_flag = mode;
    m_candidates.clear();
    return true;
}

bool CMahFan::set_fan_fan_flag(int32_t id, int32_t mode)
{
    fan_fan_flags[id] = mode;
    m_candidates.clear();
    return true;
}

int32_t CMahFan::get_fan_fan_flag(int32_t id) const
{
    const auto found = fan_fan_flags.find(id);
    return found == fan_fan_flags.end() ? fan_fan_flag : found->second;
}

void CMahFan::listpair(Pairs& pairs, int32_t a, int32_t b, int16_t value)
{
    // Stored both ways round, so a lookup needs no particular order. A value of 0 reads as not
    // listed.
    pairs[{a, b}] = value;
    pairs[{b, a}] = value;
    m_candidates.clear();
}

bool CMahFan::listed(const Pairs& pairs, int32_t a, int32_t b)
{
    const auto found = pairs.find({a, b});
    return found != pairs.end() && found->second != 0;
}

bool CMahFan::add_fan_fan_con(int32_t a, int32_t b, int16_t value)
{
    listpair(fan_fan_cons, a, b, value);
    return true;
}

bool CMahFan::add_fan_fan_rep(int32_t a, int32_t b, int16_t value)
{
    listpair(fan_fan_reps, a, b, value);
    return true;
}

bool CMahFan::can_fan_fan_con(int32_t counted, int32_t candidate) const
{
    // The flag of the fan already counted picks the list. At 0 only pairs in fan_fan_cons go
    // together; otherwise all do except those in fan_fan_reps.
    return get_fan_fan_flag(counted) == 0 ? listed(fan_fan_cons, counted, candidate)
                                          : !listed(fan_fan_reps, counted, candidate);
}

bool CMahFan::cancon(int32_t candidate, const std::vector<TFANCNT>& counted) const
{
    return std::all_of(counted.begin(), counted.end(),
                       [&](const TFANCNT& fan) { return can_fan_fan_con(fan.id, candidate); });
}

void CMahFan::compile()
{
    for (const int32_t id : fanids) {
        const auto checker = fanfuncs.find(id);
        m_candidates.push_back({id, get_ft_point(id),
                                checker == fanfuncs.end() ? nullptr : checker->second,
                                std::vector<uint8_t>(fanids.size())});
        // joins follows the order of fanids, as m_candidates does, so one index serves both. It
        // holds 0xFF for a fan that may follow and 0 for one that may not, ready to be ANDed into
        // m_open.
        for (std::size_t i = 0; i < fanids.size(); ++i)
            m_candidates.back().joins[i] = can_fan_fan_con(id, fanids[i]) ? 0xFF : 0;
    }
}

template <class Counted> void CMahFan::eachfan(Counted counted)
{
    if (m_candidates.empty())
        compile();
    m_open.assign(m_candidates.size(), 0xFF);
    // Fans are tried in order of registration. If the first counts and its joins are 0 for the
    // second and 0xFF for the third, the second is skipped without running its checker and the
    // third is still tried. A fan that does not count closes nothing.
    for (std::size_t i = 0; i < m_candidates.size(); ++i) {
        const Candidate& fan = m_candidates[i];
        if (!m_open[i] || !fan.checker)
            continue;
        const int16_t count = (*fan.checker)(cur_seat, true);
        if (count <= 0)
            continue;
        if (!counted(fan, count))
            return;
        for (std::size_t j = i + 1; j < m_open.size(); ++j)
            m_open[j] &= fan.joins[j];
    }
}

int32_t CMahFan::addpoints(int32_t total, int32_t point, int32_t count) const
{
    // When multiplying, each repeat doubles: total 3, point 4 and count 3 give 3 * 4 * 4 = 48.
    // When adding, the same numbers give 3 + 12 = 15. The work is done in double so that topoints
    // can limit the result before it overflows.
    return topoints(fan_flag ? std::ldexp(static_cast<double>(total) * point, count - 1)
                             : total + static_cast<double>(point) * count);
}

bool CMahFan::testfan(std::vector<TFANCNT>& fans, int32_t& total)
{
    fans.clear();
    total = fan_flag ? 1 : 0;
    eachfan([&](const Candidate& fan, int16_t count) {
        fans.push_back({fan.id, count});
        total = addpoints(total, fan.point, count);
        return true;
    });
    return true;
}

bool CMahFan::testmin()
{
    int32_t total = fan_flag ? 1 : 0;
    bool enough = false;
    eachfan([&](const Candidate& fan, int16_t) {
        // Each fan enters once, whatever its count, and the walk ends as soon as min_point is
        // reached. A hand with no fan at all fails, even for a minimum of 0.
        total = addpoints(total, fan.point, 1);
        enough = total >= min_point;
        return !enough;
    });
    return enough;
}

bool CMahFan::each_hu_stands(int16_t seat, const CMahRule::SplitVisitor& visit)
{
    MahList mahs;
    TJOKERDATA jokers;
    md->get_joker_data(jokers);
    md->get_hu_stands(seat, mahs);
    mr->ordermahs(mahs, jokers);

    bool found = false;
    bool goOn = true;
    const auto show = [&](TSEPHAND& hand) {
        found = true;
        // Groups that arrive with seat -1 get their owner here, before the visitor sees them.
        for (TCOMB& comb : hand.combs)
            if (comb.seat == -1)
                comb.seat = seat;
        // Once the visitor returns false, goOn stops the remaining types too. found stays true, so
        // the result tells whether a split was shown, not whether all were.
        return goOn = visit(hand);
    };
    for (const int16_t type : md->getgdd().sep_types) {
        if (!goOn)
            break;
        if (type >= SEP_3N2 && type <= SEP_13YAO) {
            mr->each_hu_stands(type, mahs, jokers, show);
        } else {
            std::vector<TSEPHAND> hands;
            sep_to_extend_septype(seat, type, hands);
            for (TSEPHAND& hand : hands)
                if (!show(hand))
                    break;
        }
    }
    return found;
}

bool CMahFan::sep_hu_stands(int16_t seat, std::vector<TSEPHAND>& hands)
{
    hands.clear();
    return each_hu_stands(seat, [&](const TSEPHAND& hand) {
        hands.push_back(hand);
        return true;
    });
}

bool CMahFan::sep_to_extend_septype(int16_t, int16_t, std::vector<TSEPHAND>&)
{
    return false;
}

bool CMahFan::is_legal_hand(int16_t, const TSEPHAND&, const std::vector<TFANCNT>&) const
{
    return true;
}

bool CMahFan::countfan(int16_t seat, std::vector<TCOMB>& combs, std::vector<TFANCNT>& fans)
{
    int32_t best = 0;
    int32_t total = 0;
    std::vector<TFANCNT> counted;
    TSEPHAND last;
    bool lastIsLegal = false;
    each_hu_stands(seat, [&](const TSEPHAND& hand) {
        initvar(seat, hand);
        testfan(counted, total);
        lastIsLegal = is_legal_hand(seat, hand, counted);
        if (!lastIsLegal)
            return true;
        last = hand;
        // A tie goes to the later split, and best starts at 0 so that a legal split worth 0 is
        // still taken. With totals 4, 6 and 6 the third wins. When no split is legal, combs and
        // fans keep the caller's contents.
        if (total >= best) {
            best = total;
            combs = hand.combs;
            fans = counted;
        }
        return true;
    });
    // After the scoring, the engine's view must show a split that may be declared.
    if (!lastIsLegal && !last.combs.empty()) {
        initvar(seat, last);
        testfan(counted, total);
    }
    return true;
}

int32_t CMahFan::count_fan_point(const std::vector<TFANCNT>& fans) const
{
    int32_t total = fan_flag ? 1 : 0;
    for (const TFANCNT& fan : fans) {
        // With the fan flag set, a fan of 2 points counted three times multiplies the total by 6.
        const double points = static_cast<double>(get_ft_point(fan.id)) * fan.count;
        total = topoints(fan_flag ? total * points : total + points);
    }
    return total;
}

bool CMahFan::reach_min_fan(int16_t seat)
{
    std::vector<TSEPHAND> hands;
    sep_hu_stands(seat, hands);
    return std::any_of(hands.begin(), hands.end(), [&](const TSEPHAND& hand) {
        initvar(seat, hand);
        return testmin();
    });
}

int32_t CMahFan::isfan(int16_t seat, int32_t id)
{
    // The checker is borrowed for this call, so the id need not have been added, and the pair
    // rules do not apply. The view is left on the last split tested.
    const Borrowed checker(create_fan_func(id));
    if (!checker)
        return 0;
    checker->init(this);
    std::vector<TSEPHAND> hands;
    sep_hu_stands(seat, hands);
    return std::any_of(hands.begin(), hands.end(), [&](const TSEPHAND& hand) {
        initvar(seat, hand);
        return (*checker)(seat, false) > 0;
    });
}

int16_t CMahFan::is_fan_type(int32_t id)
{
    const Borrowed checker(create_fan_func(id));
    if (!checker)
        return 0;
    checker->init(this);
    // No split is loaded: the answer is for the view that the last initvar left.
    return (*checker)(cur_seat, false);
}

bool CMahFan::fancnts_s(const std::vector<TFANCNT>& fans, std::string& text)
{
    std::vector<std::string> entries;
    for (const TFANCNT& fan : fans)
        entries.push_back(std::to_string(fan.id) + "," + std::to_string(fan.count));
    vstos(entries, ";", text);
    return true;
}

bool CMahFan::fancnts_fanstr(const std::vector<TFANCNT>& fans, std::string& text) const
{
    std::vector<std::string> entries;
    for (const TFANCNT& fan : fans)
        entries.push_back(get_ft_name(fan.id) + "," + std::to_string(get_ft_point(fan.id)) + "," +
                          std::to_string(fan.count));
    vstos(entries, ";", text);
    return true;
}

bool CMahFan::initvar(int16_t seat, const TSEPHAND& hand)
{
    cur_seat = seat;
    cur_sep_type = hand.septype;
    fixes.clear();
    // Copied onto the groups of the split before, whose memory they take over.
    const std::vector<TCOMB>& melds = md->playerOrEmpty(seat).combs;
    // Melds come first and the groups of the split after them. The list is sized beforehand
    // because std::copy writes onto existing elements.
    unfixes.resize(melds.size() + hand.combs.size());
    std::copy(hand.combs.begin(), hand.combs.end(),
              std::copy(melds.begin(), melds.end(), unfixes.begin()));
    return flesh_comb_cnt();
}

bool CMahFan::getcombs(std::vector<TCOMB>& out) const
{
    out = fixes;
    return addcombs(out, unfixes);
}

int16_t CMahFan::get_comb_cnt(int16_t flag) const
{
    return countcombs([flag](const TCOMB& comb) { return comb.flag == flag; });
}

bool CMahFan::flesh_comb_cnt()
{
    comb_cnts.clear();
    jokcmb_cnt = 0;
    jokdbl_cnt = 0;
    for (const std::vector<TCOMB>* combs : {&fixes, &unfixes})
        for (const TCOMB& comb : *combs) {
            // Groups of jokers alone are not tied to any tiles, so they are counted apart. The
            // others are counted by patmahs, so a pung completed with a joker adds to the same
            // entry as a plain one.
            if (comb.flag == COMB_SEP_JOKERS) {
                ++jokcmb_cnt;
                continue;
            }
            if (comb.flag == COMB_SEP_JOKER_PAIR) {
                ++jokdbl_cnt;
                continue;
            }
            const std::string mahs(comb.patmahs.begin(), comb.patmahs.end());
            const auto known =
                std::find_if(comb_cnts.begin(), comb_cnts.end(),
                             [&](const GroupCount& group) { return group.mahs == mahs; });
            if (known == comb_cnts.end())
                comb_cnts.push_back({mahs, 1});
            else
                ++known->count;
        }
    return true;
}

int16_t CMahFan::countgroups(const MahCode* mahs, std::size_t size) const
{
    // Tiles are compared as raw bytes and in order, so the caller has to list them the way patmahs
    // does.
    const std::string_view wanted(reinterpret_cast<const char*>(mahs), size);
    for (const GroupCount& group : comb_cnts)
        if (group.mahs == wanted)
            return group.count;
    return 0;
}

int16_t CMahFan::get_comb_cnt(const MahList& mahs) const
{
    return countgroups(mahs.data(), mahs.size());
}

bool CMahFan::canstartchow(MahCode first) const
{
    // An 8 or 9 has no two higher tiles in its suit; the highest chow starts at 7, as 7-8-9. The
    // test also keeps first + 1 and first + 2 inside the suit.
    return mr->isxu(first) && !mr->isba(first) && !mr->isjiu(first);
}

int16_t CMahFan::get_chow_cnt(MahCode first) const
{
    const MahCode chow[3] = {first, static_cast<MahCode>(first + 1),
                             static_cast<MahCode>(first + 2)};
    return canstartchow(first) ? countgroups(chow, 3) : 0;
}

bool CMahFan::get_comb_groups(std::vector<MahList>& out) const
{
    out.clear();
    for (const GroupCount& group : comb_cnts)
        out.emplace_back(group.mahs.begin(), group.mahs.end());
    std::sort(out.begin(), out.end(), [](const MahList& a, const MahList& b) {
        return std::lexicographical_compare(
            a.begin(), a.end(), b.begin(), b.end(),
            [](MahCode one, MahCode other) { return textOrder(one) < textOrder(other); });
    });
    return true;
}

int16_t CMahFan::get_comb_cnt_ex(const std::vector<TCOMB>& combs, const MahList& mahs)
{
    return static_cast<int16_t>(std::count_if(combs.begin(), combs.end(), countsAs(mahs)));
}

int16_t CMahFan::get_chow_cnt(const std::vector<TCOMB>& combs, MahCode first) const
{
    return canstartchow(first) ? get_comb_cnt_ex(combs, chowFrom(first)) : 0;
}

void CMahFan::get_chowcombs(std::vector<TCOMB>& out, MahCode first) const
{
    // Matches are added to what out already holds, and the groups in fixes are not searched.
    std::copy_if(unfixes.begin(), unfixes.end(), std::back_inserter(out),
                 countsAs(chowFrom(first)));
}

void CMahFan::get_chowcombs(std::vector<TCOMB>& out, MahCode first, int32_t index) const
{
    std::vector<TCOMB> chows;
    get_chowcombs(chows, first);
    if (index >= 0 && static_cast<std::size_t>(index) < chows.size())
        out.push_back(chows[index]);
}

bool CMahFan::testfixs(const std::vector<MahList>& wanted) const
{
    // Groups are taken from a copy, so asking for the same tiles twice needs two such groups.
    std::vector<TCOMB> claimed = fixes;
    return std::all_of(wanted.begin(), wanted.end(),
                       [&](const MahList& mahs) { return takeGroup(claimed, countsAs(mahs)); });
}

bool CMahFan::testunfixs(const std::vector<MahList>& wanted, std::vector<TCOMB>& out) const
{
    return match(wanted, {}, out);
}

bool CMahFan::testcombs(const std::vector<MahList>& wanted, std::vector<TCOMB>& out) const
{
    return match(wanted, fixes, out);
}

bool CMahFan::match(const std::vector<MahList>& wanted, std::vector<TCOMB> claimed,
                    std::vector<TCOMB>& out) const
{
    out.clear();
    std::vector<TCOMB> open = unfixes;
    for (const MahList& mahs : wanted) {
        TCOMB taken;
        // Each request tries the claimed groups, then an exact open group, then a group of jokers,
        // so jokers are spent only where nothing exact is left. With open groups of jokers and B,
        // the requests A and B succeed: A takes the jokers, B its own. A request met by a claimed
        // group adds nothing to out.
        if (takeGroup(claimed, countsAs(mahs)))
            continue;
        if (!takeGroup(open, countsAs(mahs), &taken) &&
            !takeGroup(
                open, [this](const TCOMB& comb) { return md->isjokers(comb.patmahs); }, &taken)) {
            out.clear();
            return false;
        }
        taken.patmahs = mahs;
        out.push_back(taken);
    }
    return true;
}
