/*
 * Follows a hand from step to step and checks when the steps change, in which order, and what ends
 * them: answers, the clock, a win, an empty wall or a player who leaves. The logic notes its steps
 * in steps and subSteps, while the table gathers the messages. A hand is moved by see for what has
 * been shown, by tick for passing seconds, or by answers given in onDelivery. These last run
 * inside the sending of a message, so calls into the logic nest and a single start can play a
 * whole hand.
 */
#include <gmock/gmock.h>

#include "HandTable.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

namespace {

// Answers inside the delivery, as a window does. Wins and discards, claims nothing.
void answerAtOnce(HandTable& table, RefPtr<CPlayer> user, const TableHost::Message& message)
{
    // Seat and step are read at the moment of delivery, since earlier answers in the same send may
    // already have moved the hand on.
    const auto seat = static_cast<uint8_t>(user->getSeat());
    const auto step = static_cast<uint8_t>(table.data.get_game_step_id());
    if (message.id == msgThrowChip::ID || message.id == msgTakeFirst::ID) {
        table.request(user, msgEndWait{.step = step, .seat = seat});
    } else if (message.id == msgPower::ID) {
        const int32_t power =
            readRecord<msgPower>(message.body.data(), static_cast<int>(message.body.size())).power;
        MahList stands;
        table.data.getstands(seat, stands);
        // The order decides: a win goes before everything, and whoever may pass does so before a
        // discard is thought of. That is why no offer of a pung or kong is ever taken up here.
        if (power & ACT_HU)
            table.win(seat);
        else if (power & ACT_CANCEL)
            table.pass(seat);
        else if (power & ACT_PLAY)
            table.request(user, msgPlay{.seat = seat, .tile = stands.back()});
    }
}

} // namespace

TEST(HandSteps, AreAnnouncedInOrder)
{
    HandTable table;
    table.start();
    // Drops what was sent while the players entered, up to the first message of the hand itself,
    // so the expected string can begin with the start of the game.
    table.messages.erase(table.messages.begin(),
                         std::find_if(table.messages.begin(), table.messages.end(),
                                      [](const auto& message) { return message.id > 512; }));
    while (table.data.get_game_step_id() != STEP_PLAY_MAH)
        table.see();
    EXPECT_THAT(table.logic.steps,
                ElementsAre(STEP_START_GAME, STEP_THROW_CHIP1, STEP_THROW_CHIP2, STEP_TAKE_FIRST,
                            STEP_THROW_CHIP3, STEP_OPEN_MAH, STEP_PLAY_MAH));

    // The dealer changes from run to run, so the expected names are put together for whichever
    // seat it is, with msgPlayerMah at his own place among the four.
    const int16_t banker = table.data.getbanker();
    std::string told = "msgGameStep msgStartGame msgWallMah msgPanData "
                       "msgGameStep msgThrowChip "
                       "msgGameStep msgThrowChip "
                       "msgGameStep";
    for (int16_t seat = 0; seat < 4; ++seat) // he alone sees his tiles
        told += seat == banker ? " msgPlayerMah" : " msgPlayerBack";
    told += " msgWallMah msgTakeFirst "
            "msgGameStep msgThrowChip "
            "msgGameStep msgOpenWall msgJoker "
            "msgGameStep msgClock msgPower";
    EXPECT_EQ(table.namesTold(table.player(banker)), told);
    // Only the one bit is checked, because his first tiles may offer him more than a discard.
    EXPECT_EQ(table.told<msgPower>(table.player(banker))[0].power & ACT_PLAY, ACT_PLAY);
}

// Each limit in seconds is still in time, one more is not.
TEST(HandSteps, TimeRunsOutAfterTheLimit)
{
    const std::string rule =
        "TimeTrowChip='4';TimeTakeFirst='7';TimePlayMah='12';TimeWaitAction='6'";
    // Steps and sub-steps are counted together, because some limits, such as that of a claim,
    // needn't change the main step. With a limit of 4 the sum stays the same after four ticks and
    // must have grown after the fifth.
    const auto expectLimit = [](HandTable& table, int seconds, const char* what) {
        const uint32_t steps = table.logic.steps.size() + table.logic.subSteps.size();
        table.tick(seconds);
        EXPECT_EQ(table.logic.steps.size() + table.logic.subSteps.size(), steps) << what;
        table.tick();
        EXPECT_GT(table.logic.steps.size() + table.logic.subSteps.size(), steps) << what;
    };
    HandTable table(rule);
    table.start();
    expectLimit(table, 4, "first dice");
    expectLimit(table, 4, "second dice");
    expectLimit(table, 7, "first tiles");
    expectLimit(table, 4, "third dice");

    table.play({DULL, DULL, DULL, DULL}, 0, "5m");
    expectLimit(table, 12, "discard");
    // Seat 2 holds two 5m and can pung the discard, so the table has to wait for an answer.
    table.play({DULL, DULL, "155m 258s 369p 1234z", DULL}, 0, "5m");
    table.discard(0, "5m");
    expectLimit(table, 6, "claim");
}

TEST(HandSteps, ARobotWithAnOfferDoesNotHoldUpWhoIsInTrust)
{
    HandTable table("TimeTrust='1'", {1});
    // Seat 1, the robot, can chow with 4m and 6m, and seat 2 can pung with 55m. Both offers are
    // open after the discard.
    table.play({DULL, "469m 258s 369p 1234z", "155m 258s 369p 1234z", DULL}, 0, "5m");
    table.data.settrust(2, true);
    table.discard(0, "5m");
    ASSERT_TRUE(table.data.is_act_power(1, ACT_CHOW));
    ASSERT_TRUE(table.data.is_act_power(2, ACT_PUNG));
    // The limit in trust is one second here, so the second tick is the first one beyond it. The
    // robot's open offer must not stretch this to the usual time.
    table.tick(2);
    EXPECT_FALSE(table.data.is_act_power(2, ACT_PUNG));
}

TEST(HandSteps, WhoeverLetsTheTimePassIsInTrust)
{
    HandTable table;
    table.play({DULL, DULL, DULL, DULL}, 0, "5m");
    // The default limit is 20 seconds, so the discard is made for him on the 21st.
    table.tick(21);
    EXPECT_TRUE(table.data.istrust(0));
    const auto trusts = table.told<msgTrust>();
    // Counted over all receivers: he alone is told of his trust.
    ASSERT_THAT(trusts, SizeIs(1));
    EXPECT_EQ(trusts[0].trust, 1);
    EXPECT_THAT(table.told<msgPlay>(table.player(1)), SizeIs(1));

    // His next turn lasts three seconds, and only he knows.
    table.messages.clear();
    table.play({DULL, DULL, DULL, DULL}, 0, "5m");
    EXPECT_EQ(table.told<msgClock>(table.player(0))[0].seconds, 3);
    EXPECT_EQ(table.told<msgClock>(table.player(1))[0].seconds, 20);
    // Three seconds are still in time, so nothing is thrown yet.
    table.tick(3);
    EXPECT_THAT(table.told<msgPlay>(), IsEmpty());

    // He takes over again and has what is left of his time.
    table.messages.clear();
    table.request(table.player(0), msgTrust{.seat = 0, .trust = 2});
    // The clock of the turn has gone on during his trust: 20 less the 3 seconds passed leaves 17.
    // Trust 2 in the request takes it back, and the answer says 0.
    EXPECT_EQ(table.told<msgClock>(table.player(0))[0].seconds, 17);
    EXPECT_EQ(table.told<msgTrust>(table.player(0))[0].trust, 0);
    // All 20 seconds are used up now, and the last of them still counts as in time.
    table.tick(17);
    EXPECT_THAT(table.told<msgPlay>(), IsEmpty());
    // Going into trust and out again wins him no new time.
    table.request(table.player(0), msgTrust{.seat = 0, .trust = 1});
    table.request(table.player(0), msgTrust{.seat = 0, .trust = 2});
    EXPECT_EQ(table.told<msgClock>(table.player(0)).back().seconds, 1) << "the last one runs";
    table.tick();
    EXPECT_THAT(table.told<msgPlay>(table.player(0)), SizeIs(1));
}

TEST(HandSteps, WaitForEveryPersonToSeeTheDice)
{
    HandTable table("", {1, 3});
    // The sender and the seat named in the message are given apart, so that one player can try to
    // answer for another.
    const auto seen = [&](uint8_t by, uint8_t step, uint8_t seat) {
        table.request(table.player(by), msgEndWait{.step = step, .seat = seat});
    };
    table.request(table.player(0), msgPlayerStart());
    table.request(table.player(2), msgPlayerStart());
    ASSERT_EQ(table.data.get_game_step_id(), STEP_THROW_CHIP1);
    seen(0, STEP_THROW_CHIP1, 0);
    // Seat 2 answers for a step that isn't running, and after that seat 0 answers for seat 2.
    // Neither counts, so the table goes on waiting for seat 2, and for neither of the robots.
    seen(2, STEP_SPECF_MAH, 2);
    seen(0, STEP_THROW_CHIP1, 2);
    EXPECT_EQ(table.data.get_game_step_id(), STEP_THROW_CHIP1) << "another step, another's seat";
    seen(2, STEP_THROW_CHIP1, 2);
    EXPECT_EQ(table.data.get_game_step_id(), STEP_THROW_CHIP2);
}

TEST(HandSteps, DependOnTheRules)
{
    HandTable table;
    // Without a joker there is nothing to throw the dice for a third time and no tile to open, so
    // both steps drop out.
    table.data.set_have_joker(false);
    table.start();
    while (table.data.get_game_step_id() != STEP_PLAY_MAH)
        table.see();
    EXPECT_THAT(table.logic.steps, ElementsAre(STEP_START_GAME, STEP_THROW_CHIP1, STEP_THROW_CHIP2,
                                               STEP_TAKE_FIRST, STEP_PLAY_MAH));

    // Flowers are laid aside before the first discard, and without asking later.
    HandTable flowers;
    flowers.data.set_have_joker(false);
    flowers.data.set_auto_replace(true);
    flowers.start();
    while (flowers.data.get_game_step_id() != STEP_PLAY_MAH)
        flowers.see();
    EXPECT_THAT(flowers.logic.steps,
                ElementsAre(STEP_START_GAME, STEP_THROW_CHIP1, STEP_THROW_CHIP2, STEP_TAKE_FIRST,
                            STEP_FIRST_REPLACE, STEP_PLAY_MAH));
    int replaced = 0;
    for (int16_t seat = 0; seat < 4; ++seat) {
        MahList left;
        // No flower may be left standing in a hand when the first discard is due.
        flowers.logic.getmj()->gethuas(seat, left);
        EXPECT_THAT(left, IsEmpty());
        replaced += flowers.data.countflowers(seat);
        // Each flower laid aside has been made up for, so the dealer's hand and the others count
        // 13 again.
        EXPECT_EQ(flowers.data.counthands(seat), 13);
    }
    // One message for each flower, whoever laid it aside, so the number told to seat 0 matches the
    // sum over all seats.
    EXPECT_THAT(flowers.told<msgReplace>(flowers.player(0)), SizeIs(replaced));
    flowers.play({DULL, DULL, DULL, DULL}, 2, "5z");
    EXPECT_EQ(flowers.told<msgReplace>(flowers.player(0))[0].seat, 2);
    EXPECT_EQ(flowers.data.getstate(0), TURN_TAKE);
}

TEST(HandSteps, AWinEndsTheHand)
{
    HandTable table;
    // The 5s completes 345s: with the group 333p, the pair 22m, 345m and 678m that makes 14 tiles,
    // and seat 1 has drawn the last of them himself.
    table.play({DULL, "[333p] 22m 345m 678m 34s", DULL, DULL}, 1, "5s");
    table.win(1);
    EXPECT_THAT(table.logic.steps, ElementsAre(STEP_WIN_LOST, STEP_END_GAME));
    EXPECT_EQ(table.data.get_game_step_id(), STEP_NONE);
    // The winner shows his hand in groups, then everybody else what he has.
    std::vector<int> shown;
    for (const msgPlayerMah& hand : table.told<msgPlayerMah>(table.player(3)))
        shown.push_back(hand.seat);
    EXPECT_THAT(shown, ElementsAre(1, 0, 2, 3));
    EXPECT_EQ(table.told<msgEndGame>(table.player(0))[0].endType, HU_SELF_DRAWN);
}

TEST(HandSteps, PlayMayGoOnUntilAllButOneHaveWon)
{
    for (const bool isLastWin : {false, true}) {
        SCOPED_TRACE(isLastWin ? "the third win" : "the first win");
        HandTable table;
        table.play({DULL, "[333p] 22m 345m 678m 34s", DULL, DULL}, 1, "5s");
        table.data.setxuezhan(true);
        // Seats 0 and 3 are written down as the first and second winner, so the win of seat 1 is
        // the third and leaves only seat 2.
        if (isLastWin)
            for (const int16_t earlier : {0, 3}) {
                table.data.set_hu_type(earlier, HU_SELF_DRAWN);
                table.data.set_hu_idx(earlier, earlier == 0 ? 1 : 2);
            }
        // Kept from before the win, to see afterwards that the next player has taken a tile from
        // this end of the wall.
        const int16_t front = table.data.getasc();
        table.win(1);
        EXPECT_EQ(table.data.get_hu_idx(1), isLastWin ? 3 : 1);
        EXPECT_EQ(table.data.get_game_step_id(), isLastWin ? STEP_NONE : STEP_PLAY_MAH);
        if (!isLastWin) {
            EXPECT_EQ(table.data.get_who_play(), 2);
            EXPECT_NE(table.data.getasc(), front) << "the next tile comes from the front";
        }
    }
}

TEST(HandSteps, AnEmptyWallIsADraw)
{
    for (const bool countsWaits : {false, true}) {
        SCOPED_TRACE(countsWaits ? "waits count" : "waits don't count");
        HandTable table;
        table.play({DULL, DULL, DULL, DULL}, 0, "5m");
        table.data.set_hu_wait(countsWaits);
        // Raises the number of tiles at which a hand is drawn to what the wall still has. After
        // this discard nobody can take another, without playing the wall down.
        table.data.set_drawn_cnt(table.data.countwalls());
        table.discard(0, "5m");
        EXPECT_THAT(table.logic.steps, ElementsAre(STEP_WIN_LOST, STEP_END_GAME));
        EXPECT_EQ(table.told<msgEndGame>(table.player(0))[0].endType, HU_DRAWN_HAND);
        // All four hands are shown, whether waits count or not.
        EXPECT_THAT(table.told<msgPlayerMah>(table.player(0)), SizeIs(4));
    }
}

// Nobody needs the clock when every answer comes inside the delivery of its question.
TEST(HandSteps, WholeHandsRunInsideTheirMessages)
{
    HandTable table;
    table.onDelivery = [&](RefPtr<CPlayer> user, const TableHost::Message& message) {
        answerAtOnce(table, user, message);
    };
    for (int hand = 0; hand < 20; ++hand) {
        table.messages.clear();
        // Returns only when the hand is over, because each question is answered before its sending
        // ends. Twenty hands bring different tiles and so different ways through the steps.
        table.start();
        for (int16_t seat = 0; seat < 4; ++seat) {
            EXPECT_THAT(table.told<msgStartGame>(table.player(seat)), SizeIs(1));
            EXPECT_THAT(table.told<msgEndGame>(table.player(seat)), SizeIs(1));
        }
        EXPECT_EQ(table.data.get_game_step_id(), STEP_NONE);
        // The clock moves only here, between two hands, so no time limit can have helped one to
        // its end.
        table.tick();
    }
}

// A player goes at any moment, also in the middle of a send: the hand ends there and once, and
// the next four play on.
TEST(HandSteps, ALeavingPlayerEndsTheHand)
{
    // The player leaves at the delivery with this number, counted over all receivers. The first
    // 120 or so are tried one by one, the later ones in strides of 13 to keep the test short.
    for (std::size_t moment = 1; moment < 400; moment += moment < 120 ? 1 : 13) {
        HandTable table;
        // The reference keeps him alive after his removal, so the callback can still compare
        // receivers with him.
        const RefPtr<CPlayer> leaver = table.player(2);
        std::size_t delivered = 0;
        table.onDelivery = [&](RefPtr<CPlayer> user, const TableHost::Message& message) {
            // Framework messages are neither counted nor answered, so moment refers to the hand's
            // own messages.
            if (message.id < 512)
                return;
            // The count only rises, so he is removed once at most, even though the removal sends
            // messages and enters this callback again. He answers until then and not afterwards,
            // while the others go on answering while the hand is being ended.
            if (++delivered == moment)
                table.reqRemoveUser(leaver.get(), 1, 0);
            else if (user != leaver || delivered < moment)
                answerAtOnce(table, user, message);
        };
        table.start();
        table.tick();
        EXPECT_EQ(table.data.get_game_step_id(), STEP_NONE) << moment;
        EXPECT_THAT(table.told<msgEndGame>(table.player(0)), SizeIs(1)) << moment;
        const std::string told = table.namesTold(table.player(0));
        // After the end nobody is asked to act any more, whichever sends were still under way.
        EXPECT_THAT(told.substr(told.find("msgEndGame")), Not(HasSubstr("msgPower"))) << moment;

        table.messages.clear();
        table.enter(2);
        // The callback is still in place. Once the count is past moment, the new player is not the
        // leaver and is answered for like the others, so this hand runs to its own end inside
        // start.
        table.start();
        EXPECT_THAT(table.told<msgStartGame>(table.player(2)), SizeIs(1)) << moment;
        EXPECT_THAT(table.told<msgEndGame>(table.player(2)), SizeIs(1)) << moment;
    }
}

// Whoever knows the second in which a table was made must know neither its wall nor its dealer.
TEST(HandSteps, DealOtherTilesAtEachTableOfTheSameSecond)
{
    // The time is set after the table is made and before the hand starts. The wall is copied into
    // the pair before the table is destroyed, and lrand48 shows in which state the start has left
    // the generator shared by the whole process.
    const auto deal = [](std::optional<int32_t> time) {
        HandTable table;
        setTableTime(time);
        table.start();
        return std::pair(table.data.getgdd().walls, lrand48());
    };
    // Without a fixed time two tables made right after each other must differ in both values.
    const auto [wall, chance] = deal(std::nullopt);
    const auto [otherWall, otherChance] = deal(std::nullopt);
    EXPECT_NE(wall, otherWall);
    EXPECT_NE(chance, otherChance) << "the dealer and the dice follow from it";
    // With the same fixed time both the wall and the next random number come out equal.
    EXPECT_EQ(deal(5000), deal(5000)) << "a test can repeat its hands";
}
