/*
 * Seats four people at a table and runs real hands through it, so that tests can lay out a
 * position and watch what the logic does. HandGame passes timers, packets, entries and players'
 * exits on to the logic it holds, and OpenLogic notes the steps its hooks are told of. In
 * LogicTable, play() gets through the opening, then overwrites hands, drawn tile and turn in the
 * data and starts the waiting sub-step. After that the tests act through messages sent as a player
 * and read the outcome from the data.
 */
#pragma once

#include "SMahLogicEx.h"
#include "TableHost.h"
#include "TileText.h"

#include <array>

// The logic of a hand with its steps in the open.
template <class Logic> class OpenLogic : public Logic
{
public:
    explicit OpenLogic(CBaseLogic* base) : Logic(base) {}

    using Logic::StartGameStep;
    using Logic::StartSubStep;

    std::vector<int32_t> steps;
    std::vector<int32_t> subSteps;

protected:
    bool OnWillStartGameStep(int32_t step) override
    {
        steps.push_back(step);
        return false;
    }
    bool OnWillStartSubStep(int32_t subStep) override
    {
        subSteps.push_back(subStep);
        return false;
    }
};

// A game that is nothing but its hands.
template <class Logic> class HandGame : public CBaseLogic
{
public:
    OpenLogic<Logic> logic{this};

    // The base comes first, then the logic with the same rule, and InitMahCfg last, because it
    // works on the data, rule and fan objects reached through the logic. The casts are unchecked,
    // so Logic must hold the Ex kinds of all three.
    int onCreate(ITable* table, const std::string& rule) override
    {
        CBaseLogic::onCreate(table, rule);
        logic.OnCreate(rule);
        InitMahCfg(static_cast<CMahDataEx*>(logic.getmd()),
                   static_cast<CMahRuleEx*>(logic.getmj()->getmr()),
                   static_cast<CMahFanEx*>(logic.getmj()->getmf()));
        return 0;
    }
    void OnTimer() override
    {
        CBaseLogic::OnTimer();
        logic.OnTimer();
    }
    bool OnWinLostResult() override { return EndGame(nullptr, 0); }
    int16_t GetMaxPlayers() const override { return 4; }
    int16_t GetMinPlayers() const override { return 4; }

protected:
    int OnGamePacket(RefPtr<IUser> user, uint16_t id, const char* data, int length) override
    {
        logic.OnMahLogicMsg(user, id, data, length);
        return 0;
    }
    void OnEnterGame(RefPtr<IUser> user, bool isLooker) override
    {
        logic.OnEnterGame(user, isLooker);
    }
    void OnPlayerStart(RefPtr<IUser>) override {}
    void OnStartGame() override { logic.OnStartGame(); }
    void OnEndGame() override {}
    void OnLookerExit(RefPtr<IUser>) override {}
    void OnExitNormal(RefPtr<IUser> user) override { logic.OnExitNormal(user); }
    void OnExitForc(RefPtr<IUser> user) override
    {
        EndGame(nullptr, 0);
        logic.OnExitForc(user);
    }
    void GetPlayerShowItems(msgPlayerItem&) override {}
};

// Nothing to claim, nothing to win.
inline const std::string DULL = "147m 258s 369p 1234z";

// Four people at a table, and a hand whose tiles can be laid as the test needs them.
//
//     HandTable table;
//     table.play({DULL, "469m 258s 369p 1234z", DULL, DULL}, 0, "5m");
//     table.discard(0, "5m");
//     table.claim(1, COMB_CHOW, "456m");
template <class Logic> class LogicTable : public TableHost
{
public:
    explicit LogicTable(const std::string& rule = "", const std::vector<int16_t>& robots = {})
        : TableHost(std::make_unique<HandGame<Logic>>(), rule),
          logic(static_cast<HandGame<Logic>*>(gameLogic())->logic),
          judge(*static_cast<CSMahJudgeEx*>(logic.getmj())), data(*judge.getmdx())
    {
        for (int16_t seat = 0; seat < 4; ++seat)
            enter(seat, std::find(robots.begin(), robots.end(), seat) != robots.end());
    }

    // Everybody presses start.
    void start()
    {
        for (int16_t seat = 0; seat < 4; ++seat)
            request(player(seat), msgPlayerStart());
    }
    // Everybody has seen what the step shows.
    void see()
    {
        // Read once, as an answer may already move the hand on while other seats still have to
        // answer this step.
        const auto step = static_cast<uint8_t>(data.get_game_step_id());
        for (uint8_t seat = 0; seat < 4; ++seat)
            request(player(seat), msgEndWait{.step = step, .seat = seat});
    }
    // The seat has drawn this tile and the table waits for it; no jokers or laizi-pi tiles. A hand
    // may begin with a pung on the table: "[333p] 22m 345m 678m 34s".
    void play(const std::array<std::string, 4>& hands, int16_t seat, const std::string& drawn)
    {
        // A fresh table stands at STEP_NONE and needs the start and the opening. One already at
        // STEP_PLAY_MAH skips both, so a test can call play again to lay a new position.
        if (data.get_game_step_id() == STEP_NONE)
            start();
        while (data.get_game_step_id() != STEP_PLAY_MAH)
            see();
        for (int16_t other = 0; other < 4; ++other) {
            const std::string& hand = hands[other];
            // Only the first bracket counts: in "[333p] 22m 345m 678m 34s" it is at 5, so
            // substr(1, 4) gives 333p and the text from 6 on is the standing hand. The test has to
            // add further melds itself.
            const std::size_t end = hand.find(']');
            data.clearcombs(other);
            if (end != hand.npos) {
                const MahList pung = tiles(hand.substr(1, end - 1));
                data.addcomb(other, {.mahs = pung,
                                     .patmahs = pung,
                                     .takemahs = {pung.front()},
                                     .seat = logic.getmj()->nextseat(other),
                                     .flag = COMB_PUNG});
            }
            data.cleardanfang(other);
            data.sethands(other, tiles(end == hand.npos ? hand : hand.substr(end + 1)));
        }
        // Jokers chosen in the opening are gone from here on, so a test that needs one calls
        // addjoker after play, not before.
        data.clear_joker_data();
        data.lzps.clear();
        judge.updatelaizipi();
        data.setdanfang(seat, tile(drawn));
        data.set_just_took(tile(drawn));
        data.set_who_play(seat);
        data.clearstates();
        data.addstate(TURN_TAKE);
        data.clear_all_cancel();
        logic.getmj()->make_act_power();
        // Emptied before the sub-step starts, so the test sees what SUB_WAIT brings and nothing of
        // the opening.
        messages.clear();
        logic.steps.clear();
        logic.subSteps.clear();
        logic.StartSubStep(SUB_WAIT);
    }

    void discard(uint8_t seat, const std::string& played)
    {
        request(player(seat), msgPlay{.seat = seat, .tile = tile(played)});
    }
    void pass(uint8_t seat) { request(player(seat), msgCancel{.seat = seat}); }
    void win(uint8_t seat) { request(player(seat), msgHu{.seat = seat}); }
    void claim(uint8_t seat, CombFlag flag, const std::string& meld)
    {
        // Tile and giver are those of the last discard, so this has to follow one. The meld is
        // named whole, as 456m for a claimed 5m; a COMB_CKONG carries no claimed tile.
        const MahCode claimed = data.get_just_played();
        msgAction record{.seat = seat};
        record.comb.combFlag = flag;
        record.comb.fromSeat = static_cast<uint8_t>(data.get_just_seat());
        record.comb.tiles.set(tiles(meld));
        if (flag != COMB_CKONG)
            record.comb.claimedTiles.set({claimed});
        request(player(seat), record);
    }
    int32_t power(int16_t seat) const
    {
        int32_t bits = 0;
        data.get_act_power(seat, bits);
        return bits;
    }

    // Members are initialised in this order: judge is fetched through logic and data through
    // judge, so the three may not change places.
    OpenLogic<Logic>& logic;
    CSMahJudgeEx& judge;
    CMahDataEx& data;
};

// By the general steps, and as the variant plays.
using HandTable = LogicTable<CSMahLogic>;
using VariantTable = LogicTable<CSMahLogicEx>;
