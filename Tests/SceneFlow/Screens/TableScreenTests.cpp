/*
 * Plays whole hands by touch against three robots, without servers, and checks tiles, points and
 * the end panel. While a fixture lives, the game's clock is derived from the number of frames run,
 * so long waits cost only the computing of their frames. sitDown() leads from the menu to the
 * table, playHand() answers what the game asks until the end panel stands, and the other helpers
 * read the state from the controls in sight. One test instead hands messages straight to the game
 * area, to bring about a hand with two winners.
 */
#include "Button.h"
#include "Clock.h"
#include "Files.h"
#include "GameArea.h"
#include "GamePlayer.h"
#include "OutMahUI.h"
#include "PlayerMahUI.h"
#include "ShowingMahjong.h"
#include "SysFunc.h"
#include "TableClock.h"
#include "TextCtrl.h"
#include "TileText.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <chrono>
#include <numeric>
#include <optional>

namespace {

using testing::ElementsAre;

// While a test counts its frames, the game's clock goes by them, however long they take.
std::optional<int64_t> playedFrames;

// The whole game without servers: one player and three robots.
class TableScreenTest : public WithRealShell
{
protected:
    TableScreenTest()
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        // Set before the player is made, so that the clock already goes by frames when the game
        // begins.
        playedFrames = 0;
        player.emplace(1280, 800);
        player->onFrame = [] { ++*playedFrames; };
    }
    ~TableScreenTest() override
    {
        // The player ends while the clock still goes by frames; only then does real time return.
        player.reset();
        playedFrames.reset();
    }

    void sitDown(const char* startsByItself)
    {
        // Stored before the table is opened. With "1" the hand begins by itself, with "0" it waits
        // for KW_BTN_START_GAME.
        SysFunc::SaveStringData("KW_DATA_AUTO_START", startsByItself);
        ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
        // The tiles are shuffled by it. Other hands: --gtest_random_seed=7
        setTableTime(30 + 2 * GTEST_FLAG_GET(random_seed));
        player->tap("KW_BTN_CONSOLE");
    }

    // ---- What the player sees

    // Within a minute of the game.
    bool comes(const std::function<bool()>& condition)
    {
        // 60 * 60 frames at 60 a second make the minute. The condition is tested before each frame
        // and once more at the end, so it has to bear being asked twice in the same state.
        for (int frames = 60 * 60; frames > 0 && !condition(); --frames)
            player->frame();
        return condition();
    }
    bool shows(const std::string& key)
    {
        return comes([&] { return player->find(key); });
    }
    template <class Control> Control& at(const std::string& key)
    {
        return player->at<Control>(key);
    }
    std::string text(const std::string& key) { return at<uiTextCtrl>(key).GetText(); }
    std::vector<std::string> shown(const std::string& beginning)
    {
        std::vector<std::string> keys;
        for (const GUI* control : player->shown())
            if (const std::string key = GamePlayer::keyOf(*control); key.starts_with(beginning))
                keys.push_back(key);
        return keys;
    }

    // Positions belong to the screen and not to the seats of the game: seat 0, the player, is at
    // position 1, and seat 3 at position 0.
    PlayerMahUI& seat(int position)
    {
        return at<PlayerMahUI>("KW_PLAYER_MAH_" + std::to_string(position));
    }
    int wall()
    {
        const GUI& number = at<GUI>("WALL_MAH_NUM");
        int tiles = 0;
        // Each digit is a child whose animation frame is its value, and hidden digits don't count.
        // Frames 4 and 7 give 10 * 4 + 7 = 47.
        for (GUI* digit = number.GetNextChild(nullptr); digit; digit = number.GetNextChild(digit))
            if (digit->IsRender())
                tiles = 10 * tiles + static_cast<int>(digit->GetAniFrameFocus());
        return tiles;
    }
    // Those of the wall and all that lie on the table.
    int countTiles()
    {
        int count = wall();
        for (const char* key : {"KW_OUT_MAH_", "KW_FLOWER_"})
            for (const std::string& laid : shown(key))
                count += static_cast<int>(at<OutMahUI>(laid).GetMahCount());
        for (int position = 0; position < 4; ++position) {
            count += seat(position).GetStandMahCount();
            // The melds of a seat are numbered without gaps; the first null ends them.
            for (size_t i = 0; const CombMahUI* const meld = seat(position).GetCombMahUI(i); ++i)
                count += static_cast<int>(meld->GetComb().mahs.size());
        }
        return count;
    }
    // Those of his hand that aren't grey.
    MahList brightTiles()
    {
        MahList mahs;
        for (const auto& [index, tile] : seat(1).GetHandMahUI()->GetEnabledMahUIs())
            mahs.push_back(tile->GetMah().mah);
        return mahs;
    }

    // ---- What he does

    // He presses the button, thinks better of it, and takes the tile after all.
    void claimPung()
    {
        // Kept to compare with later: pressing the button greys all but the pair, and leaving it
        // has to bring these back.
        const MahList all = brightTiles();
        RECT button;
        at<GUI>("KW_ACT_BTN_PUNG").GetWorldRectInScale(button);
        const int x = (button.left + button.right) / 2;
        player->wait(player->pause);
        // Nine above the lower edge is still on the button; 99 above the upper one, as below, is
        // well off it.
        player->touch(engine::Input::TouchPhase::Began, x, button.bottom - 9);
        const MahList pair = brightTiles();
        ASSERT_EQ(pair.size(), 2u);
        EXPECT_EQ(pair[0], pair[1]);
        player->touch(engine::Input::TouchPhase::Moved, x, button.top - 99);
        EXPECT_EQ(brightTiles(), all);
        // Lifted away from the button, the finger must claim nothing: the button has to be there
        // still for the tap that follows.
        player->touch(engine::Input::TouchPhase::Ended, x, button.top - 99);

        player->tap("KW_ACT_BTN_PUNG");
        ASSERT_TRUE(comes([this] { return seat(1).GetLastCombMah(); }));
        EXPECT_EQ(seat(1).GetLastCombMah()->GetComb().mahs[0].mah, pair[0]);
        // From now on playHand() declines further offers, and the test that plays hand after hand
        // may come to its end.
        hasClaimed = true;
    }
    void playTile()
    {
        constexpr int kAll = 136, kTurnedUp = 1, kUndrawn = 10;
        player->wait(1); // after the deal the jokers move to the front
        // The tile turned up is the only one not counted, so 136 - 1 = 135 have to be found. With
        // the wall down to its last 10 the hand may be ending, and the sum isn't checked.
        if (wall() > kUndrawn) {
            EXPECT_EQ(countTiles(), kAll - kTurnedUp);
        }
        const int held = seat(1).GetStandMahCount();
        // Takes the first tile that isn't a joker; the hand has to hold one. One star is for the
        // iterator, the other for the pointer it yields.
        const MahUI& tile =
            **std::ranges::find_if_not(seat(1).GetHandMahUI()->GetMahUIs(), &MahUI::IsJoker);
        const BYTE mah = tile.GetMah().mah;
        EXPECT_FALSE(at<uiButton>("KW_BTN_OUT").IsEnabled());
        // The first tap only chooses the tile: the button wakes up, but the number of tiles held
        // stays the same. The tile leaves the hand with the button.
        player->tap(tile);
        EXPECT_TRUE(at<uiButton>("KW_BTN_OUT").IsEnabled());
        EXPECT_EQ(seat(1).GetStandMahCount(), held);
        player->tap("KW_BTN_OUT");
        if (wall() == kUndrawn)
            return; // the last tiles may have been dealt out, and the hand has ended
        EXPECT_EQ(seat(1).GetStandMahCount(), held - 1);
        EXPECT_EQ(at<ShowingMahjong>("KW_SHOWING_MAH_1").GetMahjong().mah, mah);
        EXPECT_FALSE(player->find("KW_TURN_HAND"));
    }
    void playHand()
    {
        const auto isAsked = [this] {
            return player->find("KW_ACT_PANEL") || player->find("KW_TURN_HAND");
        };
        const auto isOver = [this] { return player->find("KW_END_PANEL"); };
        // comes() also returns when the hand is over, hence the second look at isOver(). A failed
        // ASSERT leaves only its helper, so HasFailure() has to end the loop. A pung is claimed
        // once at most; other offers are cancelled, and where there is nothing to cancel, it is
        // his turn to give a tile.
        while (!HasFailure() && comes([&] { return isAsked() || isOver(); }) && !isOver())
            if (!hasClaimed && player->find("KW_ACT_BTN_PUNG"))
                claimPung();
            else if (!player->tap("KW_ACT_BTN_CANCEL"))
                playTile();
    }

    std::optional<GamePlayer> player;
    bool hasClaimed = false;
};

} // namespace

// Stands in for the engine's clock in the whole test program, so it has to give the real time
// whenever no table is being played.
bool engine::timeOfDay(TimeOfDay& now)
{
    using namespace std::chrono;
    int64_t time = duration_cast<microseconds>(system_clock::now().time_since_epoch()).count();
    // In microseconds: 90 frames are 90 * 1,000,000 / 60 = 1,500,000, which the next step splits
    // into 1 second and 500,000. Multiplying first keeps the fraction; a single frame is 16,666
    // and not 0.
    if (playedFrames)
        time = *playedFrames * 1'000'000 / 60;
    now = {time / 1'000'000, static_cast<int32_t>(time % 1'000'000)};
    return true;
}

// Between the menu and his first tile he presses nothing, nor between two hands.
TEST_F(TableScreenTest, HandsBeginByThemselvesAndTheirPointsAddUp)
{
    sitDown("1");
    ASSERT_TRUE(shows("KW_TURN_HAND"));
    // Turns a seat of the game into its position on the screen: 0 goes to 1, and 3 to (3 + 1) % 4
    // = 0.
    const auto name = [this](int place) {
        return text("KW_PLAYER_NAME_" + std::to_string((place + 1) % 4));
    };
    std::array<int, 4> points; // an earlier test's hands count, too
    // The number follows the colon, and stoi stops at the bracket behind it.
    for (int place = 0; place < 4; ++place)
        points[place] = std::stoi(name(place).substr(name(place).find(':') + 1));
    EXPECT_EQ(std::reduce(points.begin(), points.end()), 4 * 10000) << "hands only move them";
    const int first = points[0];
    // Reads points by reference, so the same check serves before a hand and after its points have
    // been added.
    const auto expectPoints = [&] {
        for (int place = 0; place < 4; ++place)
            EXPECT_EQ(name(place), "玩家" + std::to_string(place) +
                                       "号\n（开心豆:" + std::to_string(points[place]) + "）");
        EXPECT_EQ(text("GAME_TOTAL_NUM"), "总输赢: " + std::to_string(points[0] - first));
    };
    // A hand may end without a winner or without a pung to claim, so hands are played until both
    // have happened, not necessarily in the same one.
    for (bool hasWinner = false; !hasWinner || !hasClaimed;) {
        ASSERT_TRUE(shows("KW_TURN_HAND"));
        EXPECT_EQ(text("GAME_BASE_TEXT"), "底: 1");
        EXPECT_EQ(shown("KW_LAO_ZHUANG_").size(), 1u) << "one of them is the banker";
        expectPoints();
        playHand();
        ASSERT_FALSE(HasFailure());

        // Waits for a certain count on the panel, which leaves time to read the scores before the
        // panel goes by itself.
        ASSERT_TRUE(comes([this] { return text("KW_END_TEXT_START") == "下一局 5"; }));
        int sum = 0;
        for (int place = 0; place < 4; ++place) {
            const int won = std::stoi(text("KW_END_SCORE_" + std::to_string(place)));
            hasWinner |= won > 0;
            points[place] += won;
            sum += won;
        }
        // What some win the others lose, so a hand without a winner has to give zeros.
        EXPECT_EQ(sum, 0);
        expectPoints();
        ASSERT_TRUE(comes([this] { return !player->find("KW_END_PANEL"); }));
    }
    EXPECT_TRUE(shows("KW_TURN_HAND"));
}

TEST_F(TableScreenTest, AHandGoesOnAfterAVisitToTheMenu)
{
    const auto held = [this] {
        std::vector<TMAH_C> tiles;
        seat(1).GetStandMahs(tiles);
        return tiles;
    };
    sitDown("0");
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    player->tap("KW_BTN_START_GAME");
    ASSERT_TRUE(shows("KW_TURN_HAND"));
    player->wait(1); // the tiles come to rest
    const std::vector<TMAH_C> before = held();
    // Thirteen and the one he has to give for it, as it is his turn.
    EXPECT_EQ(before.size(), 14u);
    player->press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_HELP"));
    EXPECT_FALSE(player->find("KW_TURN_HAND"));
    player->wait(35); // longer than he would have for a tile

    player->tap("KW_BTN_CONSOLE");
    ASSERT_TRUE(shows("KW_TURN_HAND"));
    // No new hand is offered: the old one goes on with the same tiles, and playTile() shows that
    // it can still be played.
    EXPECT_FALSE(player->find("KW_BTN_START_GAME"));
    EXPECT_EQ(held(), before);
    playTile();
}

// Some online tables let everybody win who can.
TEST_F(TableScreenTest, TwoWinOnOneDiscard)
{
    sitDown("0");
    ASSERT_TRUE(shows("KW_BTN_START_GAME"));
    // The game area is the first child of the control with this key. The cast to a reference
    // throws if it is something else.
    auto& game = dynamic_cast<uiGameArea&>(*at<GUI>("KW_GAME_AREA").GetNextChild(nullptr));
    // Writes the message as a record and delivers it under its ID with the length actually
    // written, in the way a packet would arrive.
    const auto tell = [&game]<class Message>(const Message& message) {
        char body[recordSize<Message>()];
        const auto length = static_cast<uint16_t>(writeRecord(message, body));
        game.OnReceivePacket(Message::ID, body, length);
    };
    tell(msgStartGame());
    tell(msgGameStep{.step = STEP_PLAY_MAH});
    // The comparison gives 1 for seat 2 and 0 for the others.
    for (uint8_t seat = 0; seat < 4; ++seat)
        tell(msgPlayerBack{.seat = seat, .handCount = 13, .danFangCount = seat == 2});
    tell(msgPlay{.seat = 2, .tile = tile("5p")});
    for (const uint8_t seat : {3, 0}) {
        msgPlayerMah open{.seat = seat, .combCount = 1};
        open.combs[0].combFlag = COMB_SEP_SPECIAL;
        // All 14 tiles, 4 + 6 + 4, travel as a single set: they are seven pairs and form no
        // threes.
        open.combs[0].tiles.set(tiles("1155m 114477s 2255p"));
        tell(open);
    }
    msgHuEx winners;
    winners.seats.set({3, 0});
    tell(winners);
    // Seats 3 and 0 are the winners, and they sit at positions 0 and 1.
    for (const int winner : {0, 1})
        EXPECT_TRUE(seat(winner).GetLastCombMah()) << "his tiles lie open";
    tell(msgGameStep{.step = STEP_WIN_LOST});
    for (const uint8_t seat : {0, 3}) {
        msgFanCnt fans{.seat = seat};
        // fanCount++ names the free place and counts it in one go, so it ends at 9. That is more
        // than one page of the panel takes, which gives the test a second page to turn to.
        for (const int16_t fan : {1016, 1017, 1008, 1009, 1010, 1011, 1013, 1014, 1012})
            fans.fans[fans.fanCount++] = {.fanId = fan, .times = 1};
        tell(fans);
    }
    // One score for each seat: 0 and 3 win, 2 pays for both, and 300 + 0 - 700 + 400 = 0.
    tell(msgResult{.scores = {300, 0, -700, 400}, .winTile = tile("5p")});
    tell(msgEndGame{.endType = HU_ON_DISCARD});

    ASSERT_TRUE(shows("KW_END_PANEL"));
    player->wait(3); // the flags fall onto it
    // Unlike the hands, these flags are numbered by seat, hence 0 and 3 and not the positions 1
    // and 0.
    EXPECT_THAT(shown("KW_END_FLAG_HU_"), ElementsAre("KW_END_FLAG_HU_0", "KW_END_FLAG_HU_3"));
    EXPECT_THAT(shown("KW_END_FLAG_FQ_"), ElementsAre("KW_END_FLAG_FQ_2"));

    const auto fans = [this] {
        std::string page;
        for (const std::string& line : shown("KW_END_FAN_0_"))
            page += text(line) + " ";
        return page;
    };
    const std::string first = fans();
    EXPECT_TRUE(first.starts_with("清一色[10或15] 碰碰胡[10或15] ")) << first;
    player->tap("KW_FAN_PAGES_NEXT");
    EXPECT_EQ(fans(), "赖子皮杠(x2) ");
    player->tap("KW_FAN_PAGES_PRE");
    EXPECT_EQ(fans(), first);

    // He has read long enough when he decides that the next hand begins by itself.
    player->wait(9);
    player->tap("KW_END_BTN_RETURN");
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    player->tap("KW_BTN_SET");
    ASSERT_TRUE(shows("KW_BTN_AUTO_START"));
    player->tap("KW_BTN_AUTO_START");
    player->press(engine::KeyBack);
    ASSERT_TRUE(shows("KW_BTN_CONSOLE"));
    player->tap("KW_BTN_CONSOLE");
    // No start button was tapped since sitDown("0"), so the hand can only have begun through the
    // changed setting.
    EXPECT_TRUE(shows("KW_TURN_HAND"));
}
