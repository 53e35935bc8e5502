/*
 * Plays random hands and compares the judges' records after every step. PlayedHand owns the
 * table's judge, picks something that it allows, applies it there first and then repeats it to
 * each Follower. A Follower copies the record once, after the deal, and from then on changes only
 * through the calls that it is given. The seed fixes both the deal and the picks, so the number in
 * a failure's trace is enough to play the same hand again.
 */
#include "CMahJudge.h"
#include "JudgeTable.h"
#include "TileText.h"

#include <gtest/gtest.h>

#include <random>

// Whole hands, played by the table's judge with random legal actions, while two more judges follow
// what it announces: one that sees every hand, and a player's that only sees its own.

namespace {

// Not a seat: as the owner of a Follower it makes every hand visible.
constexpr int16_t ALL_SEATS = -1;

enum class Rules { AsPlayed, EverythingAllowed };

void setRules(CMahJudge& judge, Rules rules)
{
    setVariantRules(judge);
    if (rules == Rules::AsPlayed)
        return;
    CMahData& data = *judge.getmd();
    // The setters all take one bool, so they can be called through a list of member pointers.
    for (const auto allow :
         {&CMahData::set_chow_joker, &CMahData::set_joker_chow, &CMahData::set_joker_pung,
          &CMahData::set_joker_mkong, &CMahData::set_joker_ckong, &CMahData::set_joker_tkong,
          &CMahData::set_can_rob_mkong, &CMahData::set_can_rob_ckong, &CMahData::set_have_instd,
          &CMahData::set_zi_chow, &CMahData::set_can_twait})
        (data.*allow)(true);
    data.add_chow_by_suit(SUIT_WINDS);
    data.add_chow_by_suit(SUIT_DRAGONS);
    data.add_sep_type(SEP_2N);
    // The melds are registered from these settings, so they have to be built again after the last
    // change.
    judge.initgroups();
}

std::string sorted(MahList mahs)
{
    // Works on a copy. Two judges may hold the same tiles in a different order, which isn't a
    // difference in the game.
    std::sort(mahs.begin(), mahs.end());
    return tileText(mahs);
}

class Follower
{
public:
    Follower(const CSMahJudge& table, int16_t owner, Rules rules) : m_table(table), m_owner(owner)
    {
        m_judge.oncreate();
        setRules(m_judge, rules);
        m_judge.startgame();
        // The follower joins a hand that is already dealt. Tiles that its owner can't see become
        // MAH_HIDDEN, one for one, so that all counts agree with the table's.
        const CLMD& record = table.getmd()->getgdd();
        CMahData& data = *m_judge.getmd();
        data.setwalls(owner == ALL_SEATS ? record.walls : MahList(record.walls.size(), MAH_HIDDEN));
        data.setasc(record.asc);
        data.setdesc(record.desc);
        data.setopens(record.opens);
        data.set_joker_data(record.jokerdata);
        data.setbanker(record.pandata.banker);
        data.setstates(record.actiondata.states);
        data.set_who_play(record.actiondata.who_play);
        // The tile just taken belongs to the seat whose turn it is, so only a judge that sees this
        // seat learns it.
        data.set_just_took(shown(record.actiondata.who_play, record.actiondata.just_took));
        data.set_just_index(record.actiondata.just_index);
        for (const auto& [seat, player] : record.players) {
            data.sethands(seat, shown(seat, player.hands));
            data.setdanfang(seat, shown(seat, player.danfang));
        }
        // Reads the jokers from the data, so it has to come after set_joker_data.
        m_judge.init_joker_groups();
    }

    CCMahJudge& judge() { return m_judge; }
    bool sees(int16_t seat) const { return m_owner == ALL_SEATS || m_owner == seat; }

    void take(int16_t seat, MahCode mah, bool fromBack)
    {
        CMahData& data = *m_judge.getmd();
        // Only moves the follower's own wall on. What it returns may be a hidden tile, so the seat
        // gets the announced one instead.
        fromBack ? data.takedesc() : data.takeasc();
        EXPECT_EQ(m_judge.take(seat, shown(seat, mah)), JUDGE_OK);
    }

    void expectSameState() const
    {
        SCOPED_TRACE(m_owner == ALL_SEATS ? "the one that sees every hand" : "a player's judge");
        const CLMD& mine = m_judge.getmd()->getgdd();
        const CLMD& theirs = m_table.getmd()->getgdd();
        // Only the length: a player's judge has a wall of hidden tiles.
        EXPECT_EQ(mine.walls.size(), theirs.walls.size());
        EXPECT_EQ(mine.asc, theirs.asc);
        EXPECT_EQ(mine.desc, theirs.desc);
        EXPECT_EQ(mine.all_playeds, theirs.all_playeds);
        EXPECT_EQ(mine.end_type, theirs.end_type);
        EXPECT_EQ(mine.actiondata.states, theirs.actiondata.states);
        EXPECT_EQ(mine.actiondata.just_played, theirs.actiondata.just_played);
        EXPECT_EQ(mine.actiondata.just_replaced, theirs.actiondata.just_replaced);
        EXPECT_EQ(mine.actiondata.just_kong, theirs.actiondata.just_kong);
        EXPECT_EQ(mine.actiondata.just_index, theirs.actiondata.just_index);
        EXPECT_EQ(mine.actiondata.just_seat, theirs.actiondata.just_seat);
        EXPECT_EQ(mine.actiondata.who_play, theirs.actiondata.who_play);
        for (const auto& [seat, player] : theirs.players) {
            SCOPED_TRACE(testing::Message() << "seat " << seat);
            const TPLAYERMAHDATA& copy = mine.players.at(seat);
            EXPECT_EQ(copy.combs, player.combs);
            EXPECT_EQ(copy.flowers, player.flowers);
            EXPECT_EQ(copy.playeds, player.playeds);
            EXPECT_EQ(copy.outs, player.outs);
            // For a seat that the judge can't see, this expects as many hidden tiles as the table
            // has real ones.
            EXPECT_EQ(copy.tooks, shown(seat, player.tooks));
            EXPECT_EQ(copy.danfang, shown(seat, player.danfang));
            EXPECT_EQ(sorted(copy.hands), sorted(shown(seat, player.hands)));
            EXPECT_EQ(copy.played_jokers, player.played_jokers);
            EXPECT_EQ(copy.cbseats, player.cbseats);
            EXPECT_EQ(copy.fcbseats, player.fcbseats);
            EXPECT_EQ(copy.just_waiting, player.just_waiting);
            EXPECT_EQ(copy.waiting, player.waiting);
            EXPECT_EQ(copy.hu_type, player.hu_type);
            EXPECT_EQ(copy.discard, player.discard);
            EXPECT_EQ(copy.invld_tkong, player.invld_tkong);
            // What follows is worked out from tiles, and a player's judge doesn't know most of
            // them, so it is skipped there even for the owner's own seat.
            if (m_owner != ALL_SEATS)
                continue;
            EXPECT_EQ(copy.waits, player.waits);
            EXPECT_EQ(sorted(copy.play_lmts), sorted(player.play_lmts));
            EXPECT_EQ(copy.hu_combs, player.hu_combs);
            EXPECT_EQ(copy.hu_ftpoint, player.hu_ftpoint);
        }
    }

private:
    MahCode shown(int16_t seat, MahCode mah) const { return sees(seat) ? mah : MAH_HIDDEN; }
    MahList shown(int16_t seat, const MahList& mahs) const
    {
        return sees(seat) ? mahs : MahList(mahs.size(), MAH_HIDDEN);
    }

    // Refers to the table's judge, which therefore has to outlive the follower.
    const CSMahJudge& m_table;
    const int16_t m_owner;
    CCMahJudge m_judge;
};

class PlayedHand
{
public:
    PlayedHand(int seed, Rules rules) : m_random(seed)
    {
        // The deal draws from the process-wide lrand48 sequence, while the picks have a generator
        // of their own and can't disturb it.
        srand48(seed);
        m_table.oncreate();
        setRules(m_table, rules);
        dealHand(m_table);
        // Only now, since a follower copies the dealt record in its constructor.
        m_followers.push_back(std::make_unique<Follower>(m_table, ALL_SEATS, rules));
        m_followers.push_back(std::make_unique<Follower>(m_table, 0, rules));
    }

    // Until somebody wins or the wall is used up; answers how the hand ended.
    uint8_t play()
    {
        // The bound keeps a hand that never ends from hanging the test: it comes back as HU_NONE,
        // which the test below counts as a failure.
        for (int step = 0; step < 1000 && data().get_end_type() == HU_NONE; ++step) {
            act();
            SCOPED_TRACE(testing::Message() << "after action " << int{data().getstate(0)});
            expectEveryTileOnce();
            for (const auto& follower : m_followers)
                follower->expectSameState();
            // Later steps would only report the same difference again.
            if (testing::Test::HasFailure())
                break;
        }
        return data().get_end_type();
    }

    std::array<int, TURN_HU>& actions() { return m_actions; }

private:
    CMahData& data() { return *m_table.getmd(); }
    bool chance(int percent) { return static_cast<int>(m_random() % 100) < percent; }
    // The list must not be empty, as the remainder would divide by zero.
    template <class List> auto pick(const List& list) { return list[m_random() % list.size()]; }

    void act()
    {
        // One call makes one move: a claim or other offer if some seat has one and takes it,
        // otherwise a discard, the end of a used-up wall, or a new tile.
        const int16_t turn = data().get_who_play();
        std::vector<int16_t> able;
        // A seat that may only pass has nothing to choose, so cancelling is masked out.
        for (int16_t seat = 0; seat < 4; ++seat)
            if (m_table.can_act_power(seat, ~ACT_CANCEL))
                able.push_back(seat);
        if (!able.empty()) {
            const int16_t seat = pick(able);
            // Each chance that isn't taken falls through to the next offer. In the end the seat
            // lets everything pass, as a player may.
            if (m_table.can_act_power(seat, ACT_HU) && chance(50))
                return win(seat);
            if (m_table.can_act_power(seat, ACT_REPLACE) && chance(90))
                return replace(seat);
            for (const ActPower power : {ACT_TKONG, ACT_CKONG, ACT_MKONG, ACT_PUNG, ACT_CHOW})
                if (m_table.can_act_power(seat, power) && chance(60))
                    return meld(seat, power);
            // No return here: declaring a wait goes with a discard, which follows in the same
            // step.
            if (m_table.can_act_power(seat, ACT_TWAIT) && chance(60))
                declare(seat);
        }
        if (m_table.can_act_power(turn, ACT_PLAY))
            return discard(turn);
        // Asked before a tile is taken, because a used-up wall has none to give.
        if (m_table.isdrawn()) {
            m_table.drawn();
            for (const auto& follower : m_followers)
                follower->judge().drawn();
            return;
        }
        // After a discard the next tile comes from the front. Whatever else leads here, a flower
        // set aside or a kong, is made up for from the back.
        const bool fromBack = data().getstate(0) != TURN_PLAY;
        const MahCode mah = fromBack ? data().takedesc() : data().takeasc();
        EXPECT_EQ(m_table.take(turn, mah), JUDGE_OK);
        for (const auto& follower : m_followers)
            follower->take(turn, mah, fromBack);
        ++m_actions[TURN_TAKE];
    }

    void win(int16_t seat)
    {
        // A win has to be marked with set_just_hu before the table accepts it, and the first call
        // shows the refusal. The followers aren't marked: they accept the win as announced.
        EXPECT_EQ(m_table.mahjong(seat), JUDGE_NOT_HU);
        data().set_just_hu(seat, true);
        EXPECT_EQ(m_table.mahjong(seat), JUDGE_OK);
        EXPECT_FALSE(data().player(seat)->hu_combs.empty());
        for (const auto& follower : m_followers)
            EXPECT_EQ(follower->judge().mahjong(seat), JUDGE_OK);
    }

    void replace(int16_t seat)
    {
        MahList flowers;
        m_table.gethuas(seat, flowers);
        const MahCode flower = pick(flowers);
        EXPECT_EQ(m_table.replace(seat, flower), JUDGE_OK);
        for (const auto& follower : m_followers)
            EXPECT_EQ(follower->judge().replace(seat, flower), JUDGE_OK);
        ++m_actions[TURN_REPLACE];
    }

    void declare(int16_t seat)
    {
        EXPECT_EQ(m_table.twait(seat), JUDGE_OK);
        // The second argument tells the judge whether it knows this hand.
        for (const auto& follower : m_followers)
            EXPECT_EQ(follower->judge().twait(seat, follower->sees(seat)), JUDGE_OK);
    }

    void discard(int16_t seat)
    {
        MahList stands;
        data().getstands(seat, stands);
        // A limited tile would be refused with JUDGE_LIMITED, so it is taken out before the pick.
        if (data().count_play_lmts(seat) != 0)
            std::erase_if(stands, [&](MahCode mah) { return data().is_play_lmt(seat, mah); });
        ASSERT_FALSE(stands.empty());
        const MahCode mah = pick(stands);
        EXPECT_EQ(m_table.play(seat, mah), JUDGE_OK);
        for (const auto& follower : m_followers)
            EXPECT_EQ(follower->judge().play(seat, mah), JUDGE_OK);
        ++m_actions[TURN_PLAY];
    }

    void meld(int16_t seat, ActPower power)
    {
        std::vector<TCOMB> offers;
        EXPECT_TRUE(m_table.test_act_power(seat, power, offers));
        ASSERT_FALSE(offers.empty()) << "power " << power;
        const TCOMB comb = pick(offers);
        // The two judges are of different classes, so each meld needs a member pointer for either.
        // The state is the index under which the action is counted.
        const struct
        {
            ActPower power;
            TurnState state;
            JudgeCode (CSMahJudge::*apply)(int16_t, const TCOMB&);
            JudgeCode (CCMahJudge::*follow)(int16_t, const TCOMB&);
        } actions[] = {
            {ACT_CHOW, TURN_CHOW, &CSMahJudge::chow, &CCMahJudge::chow},
            {ACT_PUNG, TURN_PUNG, &CSMahJudge::pung, &CCMahJudge::pung},
            {ACT_MKONG, TURN_MKONG, &CSMahJudge::mkong, &CCMahJudge::mkong},
            {ACT_CKONG, TURN_CKONG, &CSMahJudge::ckong, &CCMahJudge::ckong},
            {ACT_TKONG, TURN_TKONG, &CSMahJudge::tkong, &CCMahJudge::tkong},
        };
        for (const auto& action : actions) {
            if (action.power != power)
                continue;
            EXPECT_EQ((m_table.*action.apply)(seat, comb), JUDGE_OK) << "power " << power;
            for (const auto& follower : m_followers)
                EXPECT_EQ((follower->judge().*action.follow)(seat, comb), JUDGE_OK);
            ++m_actions[action.state];
        }
    }

    // Four copies of each tile, wherever they lie.
    void expectEveryTileOnce()
    {
        const CLMD& record = data().getgdd();
        MahList all = record.walls;
        const auto add = [&all](const MahList& mahs) {
            all.insert(all.end(), mahs.begin(), mahs.end());
        };
        // Tiles turned over are no longer in the wall's list.
        for (const TWALLMAH& open : record.opens)
            all.push_back(open.mah);
        for (const auto& [seat, player] : record.players) {
            add(player.hands);
            add(player.danfang);
            add(player.flowers);
            add(player.outs);
            for (const TCOMB& comb : player.combs)
                add(comb.mahs);
        }
        // A fresh discard lies in no list yet. It joins the outs when the next tile is taken, or a
        // meld when it is claimed, and would then be counted twice here.
        if (data().getstate(0) == TURN_PLAY)
            all.push_back(record.actiondata.just_played);
        MahList full;
        m_table.getmr()->get_all_mahs(full);
        EXPECT_EQ(sorted(all), sorted(full));
    }

    std::mt19937 m_random;
    // Declared before the followers, so it is destroyed after them.
    CSMahJudge m_table;
    std::vector<std::unique_ptr<Follower>> m_followers;
    std::array<int, TURN_HU> m_actions{};
};

class PlayedHands : public testing::TestWithParam<Rules>
{
};

TEST_P(PlayedHands, EveryoneEndsInTheSameState)
{
    std::array<int, HU_WAITING> ends{};
    std::array<int, TURN_HU> actions{};
    // Looking for declarations takes most of the time.
    const int hands = GetParam() == Rules::AsPlayed ? 300 : 40;
    for (int seed = 1; seed <= hands && !HasFailure(); ++seed) {
        SCOPED_TRACE(testing::Message() << "seed " << seed);
        PlayedHand hand(seed, GetParam());
        ++ends[hand.play()];
        for (std::size_t i = 0; i < actions.size(); ++i)
            actions[i] += hand.actions()[i];
    }
    // A run broken off early would also miss some actions and ends, and hide the real failure
    // among those.
    if (HasFailure())
        return; // at the first one
    // The hands have to reach every action and every common end.
    for (std::size_t state = TURN_REPLACE; state < actions.size(); ++state)
        EXPECT_GT(actions[state], 0) << "action " << state;
    EXPECT_EQ(ends[HU_NONE], 0);
    EXPECT_GT(ends[HU_SELF_DRAWN], 0);
    EXPECT_GT(ends[HU_ON_DISCARD], 0);
    EXPECT_GT(ends[HU_DRAWN_HAND], 0);
}

// The prefix is empty, and the function gives the two runs readable names in place of numbers.
INSTANTIATE_TEST_SUITE_P(, PlayedHands, testing::Values(Rules::AsPlayed, Rules::EverythingAllowed),
                         [](const auto& info) {
                             return info.param == Rules::AsPlayed ? "AsPlayed"
                                                                  : "EverythingAllowed";
                         });

} // namespace
