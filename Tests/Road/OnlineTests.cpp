#include "RoadTest.h"

#include "Files.h"
#include "SceneCalls.h"

#include <numeric>

// In place of the game's navigator: its room list reconnects.
namespace scenecalls {

std::vector<ExtraArea> extraAreas()
{
    return {};
}

void showRoomList()
{
    ILobby::CreateLobby()->RelinkRoom();
}

} // namespace scenecalls

namespace {

using namespace std::chrono_literals;

[[maybe_unused]] const bool resourcesFound = [] {
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    return true;
}();

// An automatic player at the online table, who keeps what he hears of the hand's end.
class HandPlayer
{
public:
    explicit HandPlayer(ILobby& lobby) : m_seat(lobby)
    {
        table.sit(&m_seat, 0);
        table.onMessage = [this](int id, const char* data, int length) {
            if (id == msgPlay::ID)
                discards += readRecord<msgPlay>(data, length).seat == 0;
            if (id == msgResult::ID)
                scores = readRecord<msgResult>(data, length).scores;
            isOver |= id == msgEndGame::ID;
        };
    }
    ~HandPlayer() { table.SetConsole(nullptr); }

    bool play()
    {
        if (!isOver)
            table.act();
        return isOver;
    }

    TablePlayer table;
    std::array<int64_t, 4> scores{};
    int discards = 0;
    bool isOver = false;

private:
    OnlineSeat m_seat;
};

TEST_F(RoadTest, AGuestPlaysHandsBuysPointsAndSignsIn)
{
    HttpInvoke::ObtainGameInfo();
    ASSERT_TRUE(comes("update type", [&] { return cache.get_updatType() != nullptr; }));
    login(ILobby::USER_GUEST);
    ASSERT_TRUE(hears("connected 0"));
    ASSERT_TRUE(hears("session 1"));
    ASSERT_TRUE(hears("login 0"));

    // The room list opens and looks up the user.
    ASSERT_EQ(3, lobby.GetRoomCount());
    HttpInvoke::ObtainRoomInfo();
    HttpInvoke::ObtainFillUpInfo(2);
    ASSERT_TRUE(lobby.LoadUserInfo());
    ASSERT_TRUE(hears("user"));
    ASSERT_TRUE(hears("preload 1"));
    ASSERT_TRUE(hears("counts 2"));
    RoomInfoX room;
    ASSERT_TRUE(lobby.GetRoomInfo(1, room));
    EXPECT_EQ("中级房", room.roomName);
    EXPECT_EQ(34, room.playerCount);
    PlayerInfoX user;
    ASSERT_TRUE(lobby.GetUserInfo(user));
    EXPECT_EQ("游客", user.name);
    EXPECT_EQ(1000, user.points);
    HttpInvoke::ObtainLogLogin();
    ASSERT_TRUE(serversTell("web log L.U.1"));
    ASSERT_TRUE(serversTell("web match contact"));

    HandPlayer player(lobby);
    screens.player = &player.table;
    openTable(0);
    for (int hand = 1; hand <= 2; ++hand) {
        player.discards = 0;
        player.isOver = false;
        ASSERT_TRUE(comes("end of the hand", [&] { return player.play(); }));
        EXPECT_GT(player.discards, 0);
        EXPECT_EQ(0, std::accumulate(player.scores.begin(), player.scores.end(), int64_t(0)));
    }
    lobby.LeaveGame();
    lobby.SetGame(nullptr);
    ASSERT_TRUE(serversTell("room table left"));
}

} // namespace
