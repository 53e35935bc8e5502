/*
 * Checks what leaves the analytics code for the shell: saved counts, the start and end of a run,
 * player accounts and the size of events. answer() sets what the shell will reply, and calls() and
 * asked() give the recorded calls as text. The tests use them in steps, taking the calls of one
 * step before the next begins. One test uses the real shell instead and reads the file that it
 * writes.
 */
#include "AnalyticsTest.h"
#include "TestClock.h"

#include <algorithm>

namespace {

// Leaves twice without a network, then ends. The next run finds a network and reports it all.
TEST_F(AnalyticsTest, CountsAreKeptWhileThereIsNoNetwork)
{
    setOnline(false);
    CDataCollect first;
    first.pushTimes("游客登陆");
    first.pushTimes("音乐", "45");
    first.onAppClose();
    // A count is saved under category, event and bucket; the volume 45 falls into 40%-60%, and
    // events without ranges use TIMES.
    EXPECT_EQ("(统计次数1|游客登陆|TIMES, 1)\n(统计次数2|音乐|40%-60%, 1)\n",
              asked("SaveStringData"));
    first.pushTimes("游客登陆");
    first.onAppClose();
    const std::string second = calls();
    // The total of 2 is saved, not 1: saving doesn't clear the counts in memory.
    EXPECT_NE(std::string::npos, second.find("SaveStringData(统计次数1|游客登陆|TIMES, 2)"));
    EXPECT_EQ(std::string::npos, second.find("TalkingData"));

    // The answers must stand before the collector is made, because its constructor loads the
    // counts.
    answer("LoadStringData 统计次数1|游客登陆|TIMES", "2");
    answer("LoadStringData 统计次数2|音乐|40%-60%", "1");
    CDataCollect next;
    // Each bucket of the 88 events is looked up once.
    const std::string lookedUp = asked("LoadStringData");
    // One recorded call takes one line, so the line breaks count the look-ups.
    EXPECT_EQ(242, std::count(lookedUp.begin(), lookedUp.end(), '\n'));
    next.pushTimes("游客登陆");
    setOnline(true);
    next.onAppClose();
    const std::string close = calls();
    // The 2 that were loaded and the 1 pushed since make 3. What has been reported is removed from
    // the store, or the next run would report it again.
    for (const char* call :
         {"RemoveData(统计次数1|游客登陆|TIMES)", "RemoveData(统计次数2|音乐|40%-60%)",
          "onEventTalkingData(统计次数1, 游客登陆,3)",
          "onEventTalkingData(统计次数2, 音乐40%-60%,1-2)"})
        EXPECT_NE(std::string::npos, close.find(call)) << call;
    EXPECT_EQ(std::string::npos, close.find("SaveStringData"));

    // Reported once: the counts begin again.
    EXPECT_EQ("", reported(next));
}

TEST_F(AnalyticsTest, AnEventCarriesTenKeysAndOneValueOfEach)
{
    CDataCollect collector;
    for (const char* event :
         {"显示公告", "收起公告", "进入帮助", "进入设置", "登录按钮", "商城按钮", "进入商城",
          "点商品", "购买成功", "购买失败", "托管按钮", "换桌按钮"})
        collector.pushTimes(event);
    // The two waits of 100 ms share a key and a value, and the one of 1000 ms has the same key
    // with another value. One event can't hold a key twice, so three events are needed.
    for (const int wait : {100, 1000, 100}) {
        collector.pushTimePoint1("启动");
        TestClock::forward(wait);
        collector.pushTimePoint1("主场");
    }
    std::istringstream events(reported(collector));
    std::vector<std::string> waits;
    std::vector<int64_t> keys;
    for (std::string event; std::getline(events, event);)
        if (event.starts_with("(过渡时长1"))
            waits.push_back(event);
        else
            keys.push_back(std::count(event.begin(), event.end(), ';') + 1);
    EXPECT_EQ(
        (std::vector<std::string>{"(过渡时长1, 启动->主场,1-2)", "(过渡时长1, 启动->主场,0-0.2)",
                                  "(过渡时长1, 启动->主场,0-0.2)"}),
        waits);
    // Twelve different keys are split into ten and two.
    EXPECT_EQ((std::vector<int64_t>{10, 2}), keys);
}

TEST_F(AnalyticsTest, ADeviceKeepsItsFirstChannel)
{
    CDataCollect collector;
    // Drops the look-ups that the constructor made, so that the list below begins with onAppStart.
    calls();
    collector.onAppStart();
    EXPECT_EQ("LoadSDData(vmj_channel.dat)\nSaveSDData(vmj_channel.dat, 100001)\n"
              "onInitTalkingData(app, 100001)\n"
              "LoadIntData(程序退出状态)\nSaveIntData(程序退出状态, 2)",
              calls());

    // The channel found in the store wins over 100001, the one that was saved when there was none.
    answer("LoadSDData", "7");
    answer("LoadIntData", "1");
    collector.onAppStart();
    EXPECT_EQ("(app, 7)\n", asked("onInitTalkingData"));
}

TEST_F(AnalyticsTest, ARunThatWasCutShortIsReportedByTheNext)
{
    CDataCollect collector;
    // onAppStart itself saves 2, so finding a 2 at the next start means that the last run didn't
    // end properly.
    answer("LoadIntData", "2");
    collector.onAppStart();
    EXPECT_EQ("(异常统计, 程序退出状态,异常退出)\n", asked("onEventTalkingData"));
}

TEST_F(AnalyticsTest, APlayerIsKnownByHisIdsElseByHisDevice)
{
    CDataCollect collector;
    PlayerInfoX player;
    player.areaId = 3;
    player.numberId = 7;
    player.name = "牌;王😀"; // a ";" would begin the next field
    collector.onPlayerInfo(player);
    // The fields are account, level, area, name and sex. The account is area and number joined by
    // a point, 3.7, and the semicolon in the name has become a space.
    EXPECT_EQ("(3.7;0;3;牌 王😀;1)\n", asked("onPlayerAccountTalkingData"));

    // With number 0 the account is made of 0 and the device's address, and the name is replaced
    // too, while the area stays 3.
    player.numberId = 0;
    player.sex = '0';
    answer("GetInfoFormJava6", "02:00:00:00:00:00");
    collector.onPlayerInfo(player);
    EXPECT_EQ("(0.02:00:00:00:00:00;0;3;consolePlayer;0)\n", asked("onPlayerAccountTalkingData"));
}

// The desktop's shell keeps the reports in a file that anybody at the machine may open.
TEST_F(WithRealShell, TheUsageFileDoesNotSayWhoPlays)
{
    PlayerInfoX player;
    player.areaId = 4711;
    player.numberId = 815;
    player.name = "牌王";
    // 200 games give level 100, which is looked for below.
    player.wins = 200;
    TalkingData().onPlayerAccount(player, "");
    TalkingData().onPlayerAccount(player, "0.a1b2c3d4e5f6");
    TalkingData().onEvent("统计次数1", {{"游客登陆", "3"}});

    std::ostringstream file;
    file << std::ifstream(shell().dataFolder() / "usage.log").rdbuf();
    const std::string reports = file.str();
    // These two show that the reports did reach the file; in an empty one the search for
    // identities would pass for nothing.
    EXPECT_NE(std::string::npos, reports.find("level 100\n")) << reports;
    EXPECT_NE(std::string::npos, reports.find("统计次数1\t游客登陆,3\n")) << reports;
    for (const char* identity : {"4711", "815", "牌王", "a1b2c3d4e5f6"})
        EXPECT_EQ(std::string::npos, reports.find(identity)) << reports;
}

TEST_F(AnalyticsTest, LevelsGrowWithTheGames)
{
    // The steps grow: 2 games a level up to 200, then 3 up to 500, then 5 up to 1000. So 201 is
    // still level 100 and 203 is 101. Numbers below zero give 0, and 1000 is the highest level.
    const std::pair<int, int> levels[] = {
        {-5, 0},    {1, 0},      {2, 1},       {200, 100},     {201, 100},     {203, 101},
        {500, 200}, {1000, 300}, {89000, 900}, {189000, 1000}, {190000, 1000}, {INT32_MAX, 1000}};
    for (const auto& [games, level] : levels) {
        PlayerInfoX player;
        // Split between wins and escapes to show that both count as games; for INT32_MAX the sum
        // still fits.
        player.wins = games - 1;
        player.escapes = 1;
        TalkingData().onPlayerAccount(player, "me");
        EXPECT_EQ("(me;" + std::to_string(level) + ";0;;1)\n", asked("onPlayerAccountTalkingData"))
            << games;
    }
}

TEST_F(AnalyticsTest, OtherEventsTakeUpToTwentyShortParameters)
{
    CDataCollect collector;
    calls();
    std::map<std::string, std::string> parameters;
    const auto sent = [&] {
        collector.pushDatas("event", parameters);
        return calls();
    };
    EXPECT_EQ("", sent());
    // 32 characters are the longest value that is sent; b with 33 and the empty c are left out
    // without holding back the others.
    parameters = {{"a", std::string(32, 'x')}, {"b", std::string(33, 'x')}, {"c", ""}, {"d", "1"}};
    EXPECT_EQ("onEventTalkingData(event, a," + std::string(32, 'x') + ";d,1)", sent());

    parameters.clear();
    for (char key = 'a'; key <= 'l'; ++key)
        parameters[std::string(1, key)] = key < 'd' ? "" : "1";
    // The parameters are cut into tens before the empty ones are dropped: a to j leave seven, and
    // k and l follow in a second event.
    EXPECT_EQ("onEventTalkingData(event, d,1;e,1;f,1;g,1;h,1;i,1;j,1)\n"
              "onEventTalkingData(event, k,1;l,1)",
              sent());
    // Sent as one event, the first ten are looked at.
    TalkingData().onEvent("event", parameters);
    EXPECT_EQ("onEventTalkingData(event, d,1;e,1;f,1;g,1;h,1;i,1;j,1)", calls());

    // Nine more make 21. Beyond twenty nothing is sent, not even the first twenty.
    for (char key = 'm'; key <= 'u'; ++key)
        parameters[std::string(1, key)] = "1";
    EXPECT_EQ("", sent());
}

} // namespace
