/*
 * Plays prepared hands on a VariantTable and checks what the players are told and what the table's
 * data holds afterwards. The tests cover the steps before play, tiles that are set aside instead
 * of discarded, the deal of the last tiles and two winners on one discard. Hands are dealt as
 * text, one for each seat, and a discard then sets off what is checked.
 */
#include <gmock/gmock.h>

#include "FanTypes.h"
#include "HandTable.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// The brackets mark an open meld. With it the hand has 13 tiles and lacks only 2s or 5s beside
// 34s.
const std::string WAITING = "[333p] 22m 345m 678m 34s";

} // namespace

TEST(VariantHand, OpensATileBeforePlay)
{
    VariantTable table;
    table.start();
    while (table.data.get_game_step_id() != STEP_PLAY_MAH)
        table.see();
    EXPECT_THAT(table.logic.steps, ElementsAre(STEP_START_GAME, STEP_THROW_CHIP1, STEP_THROW_CHIP2,
                                               STEP_TAKE_FIRST, STEP_OPEN_MAH, STEP_PLAY_MAH));
    const RefPtr<CPlayer> player = table.player(2);
    ASSERT_THAT(table.told<msgOpenWall>(player), SizeIs(1));
    EXPECT_THAT(table.told<msgJoker>(player)[0].jokers.get(), SizeIs(1));
    EXPECT_EQ(table.told<synLaiZiPiData>(player)[0].tiles.get(), table.data.lzps);

    // Whoever comes later has to know the same, the rules first.
    const RefPtr<CPlayer> watcher = table.watch(1);
    ASSERT_THAT(table.told<synLaiZiPiData>(watcher), SizeIs(1));
    EXPECT_EQ(table.told<synLaiZiPiData>(watcher)[0].tiles.get(), table.data.lzps);
    const std::string told = table.namesTold(watcher);
    // A missing msgGameRule fails as well, because find then gives npos, which is less than
    // nothing.
    EXPECT_LT(told.find("msgGameRule"), told.find("msgStartGame")) << told;
}

TEST(VariantHand, JokersAndFlowersAreSetAside)
{
    for (const std::string played : {"6m", "5z"}) {
        SCOPED_TRACE(played);
        VariantTable table;
        table.play({DULL, "666m 258s 369p 1234z", DULL, DULL}, 0, played);
        // From here on 6m is a joker, while 5z is set aside without such a call.
        table.data.addjoker(tile("6m"));
        // Has to be read before the discard, which already draws the replacement.
        const int16_t back = table.data.getdesc();
        table.discard(0, played);
        EXPECT_THAT(table.told<msgPlay>(), IsEmpty());
        ASSERT_THAT(table.told<msgReplace>(table.player(3)), SizeIs(1));
        EXPECT_TRUE(table.data.haveflower(0, tile(played)));
        EXPECT_NE(table.data.getdesc(), back) << "the next tile comes from the back";
        EXPECT_EQ(table.data.get_who_play(), 0);
        EXPECT_EQ(table.data.countdanfang(0), 1);
        EXPECT_TRUE(table.power(0) & ACT_PLAY);
    }
}

// Fourteen tiles are left when seat 1 should draw: every seat gets one of them.
TEST(VariantHand, TheLastTilesGoToEverybody)
{
    struct
    {
        const char* what;
        std::array<std::string, 4> hands;
        const char* dealt; // to the seats in their order
        int winner;
    } const cases[] = {
        {"the first that wins", {WAITING, DULL, DULL, WAITING}, "5s 9m 9m 2s", 3},
        {"nobody", {WAITING, DULL, DULL, WAITING}, "9s 9m 9m 9s", -1},
        {"a hand without a meld is in the way",
         {WAITING, DULL, "333p 22m 345m 678m 34s", DULL},
         "5s 9m 5s 9m",
         -1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        VariantTable table;
        table.play(c.hands, 0, "7z");
        MahList wall = tiles(c.dealt);
        // Four dealt tiles and these ten make the fourteen. The wall must be set before the
        // discard, as the hand runs to its end within that call.
        wall.insert(wall.end(), 10, MAH_EAST);
        table.data.setwalls(wall);
        table.discard(0, "7z");
        EXPECT_THAT(table.logic.steps, ElementsAre(STEP_WIN_LOST, STEP_END_GAME));
        const auto wins = table.told<msgHu>(table.player(0));
        if (c.winner < 0) {
            EXPECT_THAT(wins, IsEmpty());
            EXPECT_EQ(table.data.get_end_type(), HU_NONE);
            continue;
        }
        ASSERT_THAT(wins, SizeIs(1));
        EXPECT_EQ(wins[0].seat, c.winner);
        EXPECT_EQ(table.data.get_end_type(), HU_SELF_DRAWN);
        EXPECT_EQ(table.data.get_hu_idx(c.winner), 1);
        // A fixed tile: another case with a winner would have to win on 2s too.
        EXPECT_EQ(table.data.get_just_took(), tile("2s"));
        std::vector<TFANCNT> fans;
        table.data.get_hu_fancnts(c.winner, fans);
        EXPECT_EQ(fans.front().id, _IsSDFanTypeHaiDiLaoYue::ID);
    }
}

// All winners weigh the same, so the decision waits for everybody who may win.
TEST(VariantHand, TheLowestSeatWinsADiscard)
{
    VariantTable table;
    // Both WAITING hands can take 5s. Seat 3 is next after the discarder and answers first, but
    // seat 0 wins by its lower number.
    table.play({WAITING, DULL, DULL, WAITING}, 2, "5s");
    table.discard(2, "5s");
    table.win(3);
    EXPECT_THAT(table.told<msgHu>(), IsEmpty());
    table.win(0);
    ASSERT_THAT(table.told<msgHu>(table.player(1)), SizeIs(1));
    EXPECT_EQ(table.told<msgHu>(table.player(1))[0].seat, 0);
}
