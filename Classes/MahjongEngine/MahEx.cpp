/*
 * Adds the rules of the wild-tile variant to the general engine and makes the factories hand out
 * its classes. Splits of the standing tiles come from each_hu_stands, are loaded and scored by
 * test_sep_hand and then passed or refused by is_legal_hand. The scoring leaves its state in the
 * fan engine, so the last split scored is the one the engine shows. For a finished win,
 * findChengbao picks the liable seat and getDiFen the base payments.
 */
#include "MahEx.h"

#include "FanTable.h"

#include <cmath>

namespace {

// The seat that the third exposed meld was claimed from, -1 without one.
int16_t giverOfThirdMeld(const std::vector<TCOMB>& combs)
{
    int exposed = 0;
    for (const TCOMB& comb : combs)
        if (isExposed(comb.flag) && ++exposed == 3)
            return comb.seat;
    return -1;
}

} // namespace

CMahData* CMahData::create_mah_data()
{
    return new CMahDataEx;
}

void CMahData::release_mah_data(CMahData* data)
{
    delete data;
}

CMahRule* CMahRule::create_mah_rule()
{
    return new CMahRuleEx;
}

void CMahRule::release_mah_rule(CMahRule* rule)
{
    delete rule;
}

CMahFan* CMahFan::create_mah_fan()
{
    return new CMahFanEx;
}

void CMahFan::release_mah_fan(CMahFan* fan)
{
    delete fan;
}

uint8_t CMahDataEx::countlzps(const MahList& mahs) const
{
    return static_cast<uint8_t>(
        std::count_if(mahs.begin(), mahs.end(), [this](MahCode mah) { return islzp(mah); }));
}

bool CMahDataEx::get_hu_stands(int16_t seat, MahList& mahs) const
{
    return get_sub_step_id() == SUB_HAI_DI_LAO ? getstands(seat, mahs)
                                               : CMahData::get_hu_stands(seat, mahs);
}

// Liable is who lets his kong be robbed, who gives the third meld to a hand of one suit or of 2s,
// 5s and 8s, and who gives the last tile to a hand that was all taken from others.
void CMahDataEx::findChengbao(int16_t winner)
{
    // Earlier entries go first, and each path below stops at the first seat accepted, so at most
    // one seat is recorded.
    clearcbseats(winner);
    const auto makeLiable = [&](int16_t seat) {
        // The winner himself, or a missing giver, is not recorded, and the false result lets the
        // search go on to the next test or fan.
        const bool isOther = seat != winner && checkseat(seat);
        if (isOther)
            addcbseat(winner, seat);
        return isOther;
    };
    if (get_hu_type(winner) == HU_ROBBED_KONG) {
        makeLiable(getdiscard(winner));
        return;
    }
    std::vector<TFANCNT> fans;
    std::vector<TCOMB> combs;
    get_hu_fancnts(winner, fans);
    getcombs(winner, combs);
    for (const TFANCNT& fan : fans) {
        const bool isOneKind =
            fan.id == _IsSDFanTypeQingYiSe::ID || fan.id == _IsSDFanTypeJiangYiSe::ID;
        if (isOneKind && makeLiable(giverOfThirdMeld(combs)))
            return;
        if (fan.id == _IsSDFanTypeQuanQiuRen::ID && makeLiable(getdiscard(winner)))
            return;
    }
}

bool CMahFanEx::sep_hu_stands(int16_t seat, std::vector<TSEPHAND>& hands)
{
    hands.clear();
    std::vector<TFANCNT> fans;
    // Each scoring empties fans, so it holds just the fans of the split being judged. Returning
    // true asks for the next split.
    each_hu_stands(seat, [&](const TSEPHAND& hand) {
        test_sep_hand(seat, hand, fans);
        if (is_legal_hand(seat, hand, fans))
            hands.push_back(hand);
        return true;
    });
    return !hands.empty();
}

void CMahFanEx::try_sep_hu_stands(int16_t seat, std::vector<TFANCNT>& fans)
{
    std::vector<TFANCNT> counted;
    each_hu_stands(seat, [&](const TSEPHAND& hand) {
        test_sep_hand(seat, hand, counted);
        fans.insert(fans.end(), counted.begin(), counted.end());
        return true;
    });
}

bool CMahFanEx::test_sep_hand(int16_t seat, const TSEPHAND& hand, std::vector<TFANCNT>& fans)
{
    int32_t total = 0;
    // initvar has to come first: the checkers that testfan runs read the seat and the groups it
    // sets.
    return initvar(seat, hand) && testfan(fans, total);
}

bool CMahFanEx::isfan(int16_t seat, const TSEPHAND& hand, int32_t id)
{
    std::vector<TFANCNT> fans;
    // The whole rule set is scored, so a fan shut out by an earlier one is not found. The isfan of
    // the base class asks one checker alone.
    test_sep_hand(seat, hand, fans);
    return std::any_of(fans.begin(), fans.end(), [id](const TFANCNT& fan) { return fan.id == id; });
}

bool CMahFanEx::is_legal_hand(int16_t seat, const TSEPHAND& hand)
{
    std::vector<TFANCNT> fans;
    test_sep_hand(seat, hand, fans);
    return is_legal_hand(seat, hand, fans);
}

bool CMahFanEx::is_legal_hand(int16_t seat, const TSEPHAND& hand,
                              const std::vector<TFANCNT>& fans) const
{
    // Fans are read in list order and the first that decides ends the test. One with anyPair
    // accepts the hand before its pair is looked at.
    for (const TFANCNT& fan : fans) {
        if (fanRow(fan.id).anyPair)
            return true;
        if (fan.id == _IsSDFanTypePiHu::ID && getmd()->get_stand_jokers_cnt(seat) >= 2)
            return false;
    }
    const auto good = [this](MahCode mah) { return is258(mah) || getmd()->isjoker(mah); };
    // Without such a fan the pair decides: 5-5 or a 5 with a joker passes, 3-3 is refused, and a
    // pair of jokers passes.
    for (const TCOMB& comb : hand.combs) {
        if (comb.flag == COMB_SEP_JOKER_PAIR)
            return true;
        if (comb.flag == COMB_SEP_PAIR && !std::all_of(comb.mahs.begin(), comb.mahs.end(), good))
            return false;
    }
    return true;
}

// A joker that stands for another tile shows in the tiles that the hand counts as: the fan for
// a hand without such jokers looks for the difference.
bool CMahFanEx::sep_to_extend_septype(int16_t seat, int16_t type, std::vector<TSEPHAND>& hands)
{
    if (type != SEP_ALL_258 && type != SEP_ALL_HONOURS)
        return false;
    const auto fits = [&](MahCode mah) {
        return type == SEP_ALL_258 ? is258(mah) : getmr()->iszi(mah);
    };
    std::vector<TCOMB> melds;
    getmd()->getcombs(seat, melds);
    for (const TCOMB& meld : melds)
        if (!std::all_of(meld.mahs.begin(), meld.mahs.end(), fits))
            return false;
    MahList mahs;
    getmd()->get_hu_stands(seat, mahs);
    if (mahs.empty() || !std::all_of(mahs.begin(), mahs.end(), [&](MahCode mah) {
            return fits(mah) || getmd()->isjoker(mah);
        }))
        return false;

    TCOMB whole;
    whole.seat = seat;
    whole.flag = COMB_SEP_SPECIAL;
    if (type == SEP_ALL_HONOURS)
        sortmahs(mahs, mahs);
    whole.mahs = mahs;
    whole.patmahs = mahs;
    // Raising the last entry of patmahs by one makes it differ from mahs. A joker that is itself a
    // 2, 5 or 8 fits and leaves the two equal. mahs is not empty here, so back() is valid.
    if (type == SEP_ALL_258 && !std::all_of(mahs.begin(), mahs.end(), fits))
        ++whole.patmahs.back();
    hands.push_back({type, {whole}});
    return true;
}

int32_t CMahFanEx::count_fan_point(const std::vector<TFANCNT>& fans) const
{
    double total = get_fan_flag() ? 1 : 0;
    // Repeats multiply: a fan of 2 points counted three times gives 8, and a fan of 10 after it
    // makes 80. The limit is applied at each step, not just at the end.
    for (const TFANCNT& fan : fans)
        total = topoints(total * topoints(std::pow(get_ft_point(fan.id), fan.count)));
    return topoints(total);
}

void CMahFanEx::getDiFen(int16_t seat, const std::vector<TFANCNT>& fans,
                         std::vector<int32_t>& scores) const
{
    const uint8_t won = getmd()->get_hu_type(seat);
    const int16_t discarder = getmd()->getdiscard(seat);
    if (won != HU_SELF_DRAWN && won != HU_ON_DISCARD)
        return;
    for (int16_t other = 0; other < 4; ++other) {
        // Column 0 is for a self-drawn win, 1 for the discarder, 2 for the rest. After a discard
        // by seat 2, that seat reads column 1 and seats 0, 1 and 3 read column 2. Each fan adds
        // its value once, whatever its count.
        const size_t column = won == HU_SELF_DRAWN ? 0 : other == discarder ? 1 : 2;
        scores[other] = 0;
        for (const TFANCNT& fan : fans)
            scores[other] += fanRow(fan.id).points.plain[column];
    }
}
