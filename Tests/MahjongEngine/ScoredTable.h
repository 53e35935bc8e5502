#pragma once

#include "MahEx.h"
#include "MftRecyc.h"
#include "RuleTable.h"
#include "TileText.h"

#include <iterator>
#include <map>
#include <sstream>
#include <stdexcept>

inline std::vector<std::string> wordsOf(const std::string& text)
{
    std::istringstream in(text);
    return {std::istream_iterator<std::string>(in), {}};
}

// Whose discards the winner takes.
inline constexpr int16_t DISCARDER = 2;

// Melds are written as they lie: 222m, 2222m a kong on a discard, 222+2m one that was added to,
// (2222m) a concealed one.
inline std::vector<TCOMB> meldsOf(const std::string& text)
{
    std::vector<TCOMB> melds;
    for (const std::string& word : wordsOf(text)) {
        TCOMB meld;
        meld.mahs = meld.patmahs = tiles(word);
        meld.seat = DISCARDER;
        meld.flag = word.find('(') != std::string::npos   ? COMB_CKONG
                    : word.find('+') != std::string::npos ? COMB_TKONG
                    : meld.mahs.size() == 4               ? COMB_MKONG
                    : meld.mahs[0] == meld.mahs[1]        ? COMB_PUNG
                                                          : COMB_CHOW;
        melds.push_back(meld);
    }
    return melds;
}

// How often each fan counts, as "20 25:2": the id alone means once.
using FanCounts = std::map<int32_t, int>;
inline FanCounts fansOf(const std::string& text)
{
    FanCounts fans;
    for (const std::string& word : wordsOf(text)) {
        const std::size_t colon = word.find(':');
        fans[std::stoi(word)] = colon == std::string::npos ? 1 : std::stoi(word.substr(colon + 1));
    }
    return fans;
}
inline std::string onlyIn(const FanCounts& a, const FanCounts& b)
{
    std::string text;
    for (const auto& [id, count] : a)
        if (const auto found = b.find(id); found == b.end() || found->second != count)
            text += (text.empty() ? "" : " ") + std::to_string(id) +
                    (count == 1 ? "" : ":" + std::to_string(count));
    return text;
}

// Seat 1 wins, south while east is the wind of the round. Unless a test says otherwise it is the
// middle of a hand: nobody has declared a kong or laid a flower aside.
class ScoredTable : public RuleTable
{
    struct Pools
    {
        Pools() { init_mft_recyc(); }
        ~Pools() { done_mft_recyc(); }
    };
    Pools m_pools;

public:
    static constexpr int16_t SEAT = 1;
    CMahDataEx data;
    CMahFan fan;

    ScoredTable()
    {
        fan.init(&data, &rule);
        data.setwalls(MahList(60, 0x11));
        data.set_all_playeds({0x11});
        data.settooks(SEAT, MahList(5, 0x11));
    }

    void setJoker(MahCode joker) { data.setjokers({joker}); }

    // The hand that wins, in groups, and the tile that it wins with, drawn or discarded.
    void win(const std::string& melds, const std::string& groups, const std::string& won,
             bool drawn)
    {
        MahList mahs = tiles(groups, joker());
        std::sort(mahs.begin(), mahs.end());
        const MahCode mah = tile(won, joker());
        if (!CMahBaseFunc::delmah(mahs, mah))
            throw std::invalid_argument(won + " is not in " + groups);
        data.setcombs(SEAT, meldsOf(melds));
        data.sethands(SEAT, mahs);
        data.setdanfang(SEAT, drawn ? MahList{mah} : MahList());
        data.set_who_play(drawn ? SEAT : DISCARDER);
        data.set_just_seat(DISCARDER);
        data.set_just_took(drawn ? mah : 0);
        data.set_just_played(drawn ? 0 : mah);
        if (drawn)
            data.setstates({TURN_TAKE, TURN_PLAY});
        else
            data.setstates({TURN_PLAY, TURN_TAKE});
    }

    // The split of the winning hand into these groups.
    TSEPHAND split(int16_t type, const std::string& groups) const
    {
        MahList mahs;
        TJOKERDATA jokers;
        data.get_hu_stands(SEAT, mahs);
        data.get_joker_data(jokers);
        rule.ordermahs(mahs, jokers);
        std::vector<TSEPHAND> hands;
        rule.sep_hu_stands(type, mahs, jokers, hands);
        std::vector<MahList> wanted;
        for (const std::string& group : wordsOf(groups))
            wanted.push_back(sorted(tiles(group, joker())));
        std::sort(wanted.begin(), wanted.end());
        for (const TSEPHAND& hand : hands) {
            std::vector<MahList> found;
            for (const TCOMB& comb : hand.combs)
                found.push_back(sorted(comb.mahs));
            std::sort(found.begin(), found.end());
            if (found == wanted)
                return hand;
        }
        throw std::invalid_argument("no such split: " + groups);
    }

    // One fan of a split, without any other before it.
    int16_t count(const TSEPHAND& hand, int32_t id)
    {
        fan.initvar(SEAT, hand);
        return countNow(id);
    }
    // The same after the fans that were counted since initvar.
    int16_t countNow(int32_t id, bool test = true)
    {
        _IsFanType* checker = create_fan_func(id);
        checker->init(&fan);
        const int16_t count = (*checker)(SEAT, test);
        release_fan_func(checker);
        return count;
    }
    FanCounts countAll(const TSEPHAND& hand, int32_t from = 1, int32_t to = LAST_CATALOGUE_FAN)
    {
        FanCounts fans;
        for (int32_t id = from; id <= to; ++id)
            if (const int16_t times = count(hand, id))
                fans[id] = times;
        return fans;
    }

private:
    static MahList sorted(MahList mahs)
    {
        std::sort(mahs.begin(), mahs.end());
        return mahs;
    }
    MahCode joker() const
    {
        MahList jokers;
        data.getjokers(jokers);
        return jokers.empty() ? 0 : jokers[0];
    }
};
