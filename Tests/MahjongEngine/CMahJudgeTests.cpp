/*
 * Puts a player's judge through two situations: a long run of random calls, where getting to the
 * end is the pass mark because no result is checked, and a scripted declaration by a seat whose
 * tiles are hidden. Both call oncreate and then setVariantRules before any tile is set, and both
 * prepare the game through the CMahData that getmd returns.
 */
#include "CMahJudge.h"
#include "JudgeTable.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// A player's judge applies what arrives, from whomever: nonsense may be refused or do harm to this
// player's picture of the game, but never to the program.
TEST(PlayerJudge, SurvivesWhateverArrives)
{
    // The seed is fixed, so a run that breaks can be repeated with the same sequence of calls.
    std::mt19937 random(1);
    const auto number = [&random](int from, int to) {
        return std::uniform_int_distribution(from, to)(random);
    };
    const auto tile = [&] {
        // Three tiles of four fall in 0x11 to 0x19, close enough together that random melds can
        // match something in the hand; the fourth may be any byte.
        return static_cast<MahCode>(number(0, 3) ? number(0x11, 0x19) : number(0, 255));
    };
    const auto tiles = [&] {
        MahList mahs(number(0, 6));
        std::generate(mahs.begin(), mahs.end(), tile);
        return mahs;
    };
    const auto longHand = [&] {
        MahList mahs(number(0, 100));
        std::generate(mahs.begin(), mahs.end(), [&] { return number(0, 1) ? 0x53 : tile(); });
        return mahs;
    };
    for (int game = 0; game < 200; ++game) {
        CCMahJudge judge;
        judge.oncreate();
        setVariantRules(judge);
        judge.startgame();
        CMahData& data = *judge.getmd();
        data.setjokers(tiles());
        data.setinstds(tiles());
        data.setopens({{static_cast<int16_t>(number(-300, 300)), tile()}});
        data.setasc(static_cast<int16_t>(number(-300, 300)));
        judge.init_joker_groups();
        for (int step = 0; step < 100; ++step) {
            // Seats run from -1 to 4, and the melds and moves below get them unchecked; only
            // judgehu, judgetkong and mahjong wait for the consent of checkseat.
            const auto seat = static_cast<int16_t>(number(-1, 4));
            if (number(0, 9) == 0) {
                data.set_who_play(static_cast<int16_t>(number(-300, 300)));
                judge.drawn();
                data.sethands(0, longHand());
            }
            TCOMB comb;
            comb.flag = static_cast<uint8_t>(number(0, 14));
            comb.mahs = comb.patmahs = tiles();
            comb.takemahs = tiles();
            comb.seat = static_cast<int16_t>(number(-1, 4));
            JudgeCode (CCMahJudge::*const melds[])(int16_t, const TCOMB&) = {
                &CCMahJudge::chow, &CCMahJudge::pung, &CCMahJudge::mkong, &CCMahJudge::ckong,
                &CCMahJudge::tkong};
            JudgeCode (CCMahJudge::*const moves[])(int16_t, MahCode) = {
                &CCMahJudge::take, &CCMahJudge::play, &CCMahJudge::replace};
            (judge.*melds[number(0, 4)])(seat, comb);
            for (int i = number(0, 4); i > 0; --i)
                (judge.*moves[number(0, 2)])(seat, tile());
            data.takeasc();
            if (data.checkseat(seat)) {
                judge.judgehu(seat);
                judge.judgetkong(seat);
                if (number(0, 9) == 0)
                    judge.mahjong(seat);
            }
        }
    }
}

TEST(PlayerJudge, FollowsADeclarationOfAHandItCannotSee)
{
    CCMahJudge judge;
    judge.oncreate();
    setVariantRules(judge);
    CMahData& data = *judge.getmd();
    data.sethands(2, MahList(13, MAH_HIDDEN));
    EXPECT_EQ(judge.twait(2, false), JUDGE_OK);
    EXPECT_TRUE(data.is_just_waiting(2));
    EXPECT_EQ(judge.twait(2, true), JUDGE_NO_WAIT);
    judge.waiting(2, false);
    EXPECT_TRUE(data.iswaiting(2));
    EXPECT_EQ(data.count_play_lmts(2), 0);

    judge.getmd()->set_act_power(2, ACT_PLAY);
    judge.make_act_power(); // the table's business
    EXPECT_TRUE(judge.can_act_power(2, ACT_PLAY));
    // The played 0x15 is not among the hidden tiles, so a hidden one has to leave for it: 13 + 1 -
    // 1 = 13.
    judge.take(2, MAH_HIDDEN);
    judge.play(2, 0x15);
    EXPECT_EQ(data.counthands(2), 13);
}

} // namespace
