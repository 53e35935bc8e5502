/*
 * Runs whole tables through the console interface, as table windows do: robots join, hands are
 * played on trust, and windows close or replace each other at awkward moments. Window stands in
 * for the real one: it sends records to its client, keeps what comes back in order, and can react
 * from inside a delivery through onMessage. A client has to be opened before UserEnter, and
 * UserEnter comes before start is pressed. The clients share one table, so what one window opens
 * or closes can silence the others.
 */
#include <gmock/gmock.h>

#include "FrameworkLogic.h"
#include "IConsoleClient.h"
#include "ServerText.h"
#include "TableClock.h"
#include "TableMessages.h"

#include <array>
#include <functional>
#include <map>
#include <set>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;

namespace {

// The console side of a table window.
class Window : public IConsoleSender
{
public:
    ~Window() override { close(); }

    // Without keep a new table takes the place of the one there is, and the old window loses its
    // console. With keep the window joins the table that others have opened.
    void open(int seat, bool keep)
    {
        console = IConsoleClient::CreateConsoleClient(this, seat, false, keep);
    }
    void close()
    {
        // The pointer is cleared before the release, so a close from within onMessage meanwhile
        // finds nothing left to release a second time.
        if (IConsoleClient* old = std::exchange(console, nullptr))
            IConsoleClient::ReleaseConsoleClient(old);
    }
    template <class T> void send(const T& record)
    {
        char body[recordSize<T>()];
        console->ReceiveMessage(T::ID, body, writeRecord(record, body));
    }
    void pressStart() { send(msgPlayerStart()); }

    int SendMsg(int id, const char* data, int length) override
    {
        // The bytes are copied before onMessage runs, so a callback that counts messages finds the
        // current one included, and closing the window there can't spoil it.
        messages.push_back({id, std::string(data, length)});
        if (onMessage)
            onMessage(id);
        return 0;
    }
    void SetConsole(IConsoleClient* newConsole) override { console = newConsole; }

    template <class T> std::vector<T> told() const
    {
        std::vector<T> found;
        for (const auto& [id, body] : messages)
            if (id == T::ID)
                found.push_back(readRecord<T>(body.data(), static_cast<int>(body.size())));
        return found;
    }

    IConsoleClient* console = nullptr;
    std::function<void(int id)> onMessage;
    std::vector<std::pair<int, std::string>> messages;
};

} // namespace

TEST(Console, ThreeRobotsAreReadyWhenThePlayerSitsDown)
{
    Window window;
    window.open(0, false);
    window.console->UserEnter(false);
    EXPECT_EQ(window.console->GetMyNumID(), 1000);

    // The window is told of each robot as it comes, and of all when its own player does.
    std::map<int, msgPlayerData> players;
    // A robot may be told of twice, and the map keeps the latest record for each seat.
    for (const msgPlayerData& player : window.told<msgPlayerData>())
        players[player.seat] = player;
    int64_t points = 0;
    for (int seat = 0; seat < 4; ++seat) {
        const msgPlayerData& player = players[seat];
        EXPECT_EQ(fromServerText(player.nickName), "玩家" + std::to_string(seat) + "号");
        EXPECT_EQ(player.sex, seat % 2 ? '0' : '1');
        EXPECT_EQ(player.numberID, 1000u + seat);
        EXPECT_EQ(player.robot, seat != 0);
        points += player.playTypeScore;
    }
    EXPECT_EQ(points, 4 * 10'000) << "hands only move them";
    std::map<int, int> states;
    for (const msgPlayerDataEx& player : window.told<msgPlayerDataEx>())
        states[player.numberID] = player.playState;
    EXPECT_THAT(states, ElementsAre(Pair(1000, 1), Pair(1001, 2), Pair(1002, 2), Pair(1003, 2)));
    ASSERT_THAT(window.told<msgShowBtn>(), SizeIs(1));
    EXPECT_EQ(window.told<msgShowBtn>()[0].buttons, 1);

    window.pressStart();
    EXPECT_THAT(window.told<msgStarted>(), SizeIs(1));
}

TEST(Console, SittingDownAgainBringsNoMoreRobots)
{
    Window window;
    window.open(0, false);
    window.console->UserEnter(false);
    window.messages.clear();
    window.console->UserEnter(false);
    // One record for each seat: more robots would bring more.
    EXPECT_THAT(window.told<msgPlayerData>(), SizeIs(4));
}

// Who leaves everything to the table wins now and then, and his window knows what he has by now.
TEST(Console, PlaysForWhoTrustsItAndKeepsHisBooks)
{
    constexpr int HANDS = 30;
    setTableTime(5000);
    Window window;
    window.open(0, false);
    window.console->UserEnter(false);
    const auto lastDataOfSeat0 = [&window] {
        msgPlayerData last;
        for (const msgPlayerData& player : window.told<msgPlayerData>())
            if (player.seat == 0)
                last = player;
        return last;
    };
    const msgPlayerData before = lastDataOfSeat0(); // the books are those of the whole run
    int64_t score = before.playTypeScore;
    // By who has gained: the player 1, others -1, nobody 0.
    std::map<int, int> games = {{1, before.win}, {-1, before.lose}, {0, before.draw}};
    for (int hand = 0; hand < HANDS; ++hand) {
        window.messages.clear();
        window.pressStart();
        window.send(msgTrust{.seat = 0, .trust = 1});
        // The limit of 3600 seconds keeps a hand that never ends from hanging the test; the check
        // for one msgResult then fails instead.
        for (int second = 0; second < 3600 && window.told<msgEndGame>().empty(); ++second)
            window.console->OnTimer();
        ASSERT_THAT(window.told<msgResult>(), SizeIs(1));
        const int64_t gain = window.told<msgResult>()[0].scores[0];
        score += gain;
        // The sign of the gain picks the book: 800 gives 1 - 0 = 1, -800 gives 0 - 1 = -1, and no
        // gain gives 0.
        ++games[(gain > 0) - (gain < 0)];

        const msgPlayerData self = lastDataOfSeat0();
        EXPECT_EQ(self.playTypeScore, score);
        // The extra parentheses keep the macro from splitting its arguments at the commas inside
        // the braces.
        EXPECT_THAT((std::array{self.win, self.lose, self.draw}),
                    ElementsAre(games[1], games[-1], games[0]));
    }
    EXPECT_GT(games[1], before.win);

    // He leaves, and comes back to a new table.
    window.close();
    // Whatever is found below must come from the new table, not from the old messages.
    window.messages.clear();
    window.open(0, false);
    window.console->UserEnter(false);
    EXPECT_EQ(lastDataOfSeat0().playTypeScore, score);
}

TEST(Console, FourWindowsPlayAtOneTable)
{
    Window windows[4];
    for (int seat = 0; seat < 4; ++seat)
        windows[seat].open(seat, true);
    for (Window& window : windows)
        window.console->UserEnter(true);
    std::set<int> numbers;
    for (Window& window : windows) {
        numbers.insert(window.console->GetMyNumID());
        window.pressStart();
    }
    // A set drops duplicates, so two windows with the same number would leave fewer than four.
    EXPECT_THAT(numbers, ElementsAre(1000, 1001, 1002, 1003));
    for (Window& window : windows)
        EXPECT_THAT(window.told<msgStarted>(), SizeIs(1));

    // The windows close one after the other, and the first takes the table with it.
    windows[2].close();
    for (int seat : {0, 1, 3}) {
        windows[seat].messages.clear();
        windows[seat].pressStart();
        windows[seat].console->OnTimer();
        EXPECT_THAT(windows[seat].messages, IsEmpty());
    }
}

TEST(Console, ANewTableTakesTheOldWindowsConsole)
{
    Window first;
    first.open(0, false);
    first.console->UserEnter(false);
    Window second;
    second.open(0, false);
    EXPECT_EQ(first.console, nullptr);
    second.console->UserEnter(false);
    EXPECT_EQ(second.console->GetMyNumID(), 1000);
    second.close();
}

TEST(Console, ALeftOverWindowDoesNotEndTheNextTable)
{
    Window first;
    Window second;
    first.open(0, true);
    second.open(1, true);
    first.close();
    Window next;
    next.open(0, false);
    next.console->UserEnter(false);
    // The second window still holds a client of the replaced table. Releasing it must leave the
    // table of the next window alone, which the start below proves.
    second.close();
    next.pressStart();
    EXPECT_THAT(next.told<msgStarted>(), SizeIs(1));
}

// Whatever the table is doing when the window goes away, it does not fall over it.
TEST(Console, AWindowMayCloseOnAnyMessage)
{
    Window counting;
    counting.open(0, false);
    counting.console->UserEnter(false);
    counting.pressStart();
    const std::size_t messages = counting.messages.size();

    // Every message of the counted run becomes the last one once for a window that closes and once
    // for one that is replaced: 40 messages would make 80 runs.
    for (std::size_t last = 1; last <= messages; ++last) {
        for (const bool replaces : {false, true}) {
            Window window;
            Window next;
            window.onMessage = [&](int) {
                if (window.messages.size() == last)
                    replaces ? next.open(0, false) : window.close();
            };
            window.open(0, false);
            window.console->UserEnter(false);
            // The window may have lost its client during UserEnter already.
            if (window.console)
                window.pressStart();
            // Fewer would mean that the run never got to the chosen message, more that the table
            // went on talking to a window that was gone.
            EXPECT_THAT(window.messages, SizeIs(last));
        }
    }
}
