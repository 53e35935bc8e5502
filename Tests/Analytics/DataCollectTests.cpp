/*
 * Feeds a CDataCollect with waits, first actions, table changes, counted events and screens, and
 * compares the text from reported() with literal expectations. Time passes through
 * TestClock::forward, not by waiting, so a test can hit the exact edge of a bucket. The tests that
 * run through tables take a new collector for each row. One test needs no collector: it searches
 * the sources for the names they record and looks them up in kEventGroups.
 */
#include "AnalyticsTest.h"
#include "EventTable.h"
#include "TestClock.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace {

using Recorder = void (CDataCollect::*)(const char*);

// A wait that equals the beginning of a bucket belongs to it.
TEST_F(AnalyticsTest, WaitsFallIntoTheirBuckets)
{
    struct Wait
    {
        Recorder recorder;
        const char* from;
        const char* to;
        int milliseconds;
        const char* reported;
    };
    // The two recorders report differently. The first gives the bucket as the value, as in
    // 0.2-0.5. The second joins the bucket to the key and gives the range of the count as the
    // value, so one wait of 100 ms reads 开始->开始的回应0.1-0.2 with 1-5.
    const auto menu = &CDataCollect::pushTimePoint1;
    const auto table = &CDataCollect::pushTimePoint2;
    const Wait waits[] = {
        {menu, "启动", "主场", 0, "(过渡时长1, 启动->主场,0-0.2)\n"},
        {menu, "启动", "主场", 199, "(过渡时长1, 启动->主场,0-0.2)\n"},
        {menu, "启动", "主场", 200, "(过渡时长1, 启动->主场,0.2-0.5)\n"},
        {menu, "启动", "主场", 500, "(过渡时长1, 启动->主场,0.5-1)\n"},
        {menu, "启动", "主场", 4999, "(过渡时长1, 启动->主场,4-5)\n"},
        {menu, "启动", "主场", 5000, "(过渡时长1, 启动->主场,>5)\n"},
        {menu, "启动", "房间", 10, ""},
        {table, "开始", "开始的回应", 100, "(过渡时长2, 开始->开始的回应0.1-0.2,1-5)\n"},
        {table, "开始", "换桌", 20000, "(过渡时长2, 开始->换桌>20,1-5)\n"},
        {table, "进游", "退游", 4999, "(过渡时长2, 进游->退游0-5,1-5)\n"},
        {table, "进游", "退游", 5000, ""},
    };
    for (const Wait& wait : waits) {
        // A new collector for each row keeps an open start or a count out of the next one.
        CDataCollect collector;
        (collector.*wait.recorder)(wait.from);
        TestClock::forward(wait.milliseconds);
        (collector.*wait.recorder)(wait.to);
        // Pairs that aren't known, such as 启动->房间, report nothing, and neither does a wait beyond
        // the last bucket: 进游->退游 has 0-5 and ends before 5000 ms.
        EXPECT_EQ(wait.reported, reported(collector)) << wait.from << " " << wait.milliseconds;
    }
}

TEST_F(AnalyticsTest, AWaitBeginsWithItsFirstStartAndEndsOnce)
{
    CDataCollect collector;
    collector.pushTimePoint1("房间");
    TestClock::forward(1500);
    // This second start is ignored. 房间 runs from 0 to 2200 ms and lands in 2-3; counted from here
    // it would be 700 ms and land in 0.5-1.
    collector.pushTimePoint1("房间");
    collector.pushTimePoint1("快速");
    TestClock::forward(700);
    collector.pushTimePoint1("游戏");
    TestClock::forward(700);
    // Both waits ended at the first 游戏, so this one finds nothing to end.
    collector.pushTimePoint1("游戏");
    collector.pushTimePoint1(nullptr);
    EXPECT_EQ("(过渡时长1, 快速->游戏,0.5-1;房间->游戏,2-3)\n", reported(collector));
}

TEST_F(AnalyticsTest, OnlyTheFirstActionOnAScreenCounts)
{
    CDataCollect collector;
    // An unknown action neither counts nor uses up the first place, which goes to 设置 on the next
    // line.
    collector.pushFirstAct("主场", "unknown");
    collector.pushFirstAct("主场", "设置");
    collector.pushFirstAct("主场", "联网");
    // This screen reports nothing and doesn't begin a new visit to 主场 either: 公告 below is still
    // not a first action. Only after 房间 does 主场 count again, with 帮助.
    collector.pushFirstAct("商城", "设置");
    collector.pushFirstAct("主场", "公告");
    collector.pushFirstAct("房间", "商城");
    collector.pushFirstAct("主场", "帮助");
    // 主场第一 has two values here, and an event holds one value for each key, so the second goes into
    // an event of its own.
    EXPECT_EQ("(统计行为, 主场第一,设置;房间第一,商城)\n(统计行为, 主场第一,帮助)\n",
              reported(collector));
}

TEST_F(AnalyticsTest, TableChangesAreFiledByWhatEndsTheirRow)
{
    CDataCollect collector;
    // Makes a row of changes, then something unrelated that must not end it, then the end that
    // decides where the row is filed.
    const auto change = [&](int times, const char* end) {
        for (int i = 0; i < times; ++i)
            collector.pushSituation("换桌");
        collector.pushSituation("别的");
        collector.pushSituation(end);
    };
    // Without a change before it, an end counts nothing.
    change(0, "开始");
    // Three changes in a row count once, by their end: the result is 1-2, not 2-5.
    change(3, "开始");
    change(0, "关闭");
    change(1, "退出游戏区");
    // Seven rows with the same end add up to 7, which falls into 5-10.
    for (int i = 0; i < 7; ++i)
        change(1, "关闭");
    EXPECT_EQ("(统计次数, 换桌到开始,1-2;换桌退游场,1-2;换桌退游戏,5-10)\n", reported(collector));
}

TEST_F(AnalyticsTest, CountedEventsAreToldExactlyOrInSteps)
{
    struct Count
    {
        const char* event;
        int times;
        const char* reported;
    };
    // The first category tells the exact number up to 499. The others tell a range that includes
    // its lower end: 2 is in 2-5, and 20 is already in >20. 换桌到开始 is filed through pushSituation,
    // so pushTimes must not take it.
    const Count counts[] = {
        {"游客登陆", 1, "(统计次数1, 游客登陆,1)\n"},
        {"游客登陆", 499, "(统计次数1, 游客登陆,499)\n"},
        {"游客登陆", 500, "(统计次数1, 游客登陆,>=500)\n"},
        {"点头像", 1, "(统计次数4, 点头像,1-2)\n"},
        {"点头像", 2, "(统计次数4, 点头像,2-5)\n"},
        {"点头像", 19, "(统计次数4, 点头像,10-20)\n"},
        {"点头像", 20, "(统计次数4, 点头像,>20)\n"},
        {"按钮出牌", 1, "(统计次数5, 按钮出牌,1-10)\n"}, // the sixth category has it too
        {"换桌到开始", 1, ""},
        {"unknown", 1, ""},
        {nullptr, 1, ""},
    };
    for (const Count& count : counts) {
        CDataCollect collector;
        for (int i = 0; i < count.times; ++i)
            collector.pushTimes(count.event);
        EXPECT_EQ(count.reported, reported(collector)) << count.reported;
    }
}

TEST_F(AnalyticsTest, VolumesFallIntoFifths)
{
    // A lower limit belongs to its own fifth, so 20 is in 20%-40%; 100 has no fifth of its own and
    // joins the last.
    const std::pair<const char*, const char*> volumes[] = {
        {"0", "0%-20%"},   {"19", "0%-20%"},   {"20", "20%-40%"},  {"59", "40%-60%"},
        {"60", "60%-80%"}, {"80", "80%-100%"}, {"100", "80%-100%"}};
    for (const auto& [volume, bucket] : volumes) {
        CDataCollect collector;
        collector.pushTimes("小音乐", volume);
        // The fifth becomes part of the key; 1-2 is the range for a single push.
        EXPECT_EQ("(统计次数3, 小音乐" + std::string(bucket) + ",1-2)\n", reported(collector));
    }
    CDataCollect collector;
    // The cast gives the list one element type; a bare nullptr beside the strings wouldn't
    // compile.
    for (const char* odd : {"101", "-1", "abc", "", static_cast<const char*>(nullptr)})
        collector.pushTimes("音乐", odd);
    EXPECT_EQ("", reported(collector));
}

TEST_F(AnalyticsTest, TheWayThroughTheGameAndItsLastScreen)
{
    CDataCollect collector;
    for (const char* screen : {"启动", "主场", "设置", "退出"})
        collector.pushSceneFlow(screen);
    // The screen before 退出 is reported as the place of leaving even though the way omits it, as
    // with 设置 here.
    EXPECT_EQ("(统计行为, 在哪退出,设置;操作流程,启动->主场->退出)\n", reported(collector));

    // Nothing in between leads anywhere: the longest known way.
    CDataCollect another;
    for (const char* screen :
         {"启动", "主场", "房间", "联网", "商城", "房间", "帮助", "联网", "退出"})
        another.pushSceneFlow(screen);
    // 商城 and 帮助 drop out, while 房间 and 联网 may come twice.
    EXPECT_EQ("(统计行为, 在哪退出,联网;操作流程,启动->主场->房间->联网->房间->联网->退出)\n",
              reported(another));
}

// A moment that no event has is never counted, and nobody would notice.
TEST(UsageEvents, HaveEveryNameThatTheCodeCounts)
{
    // Names are looked for together with their separators, so a name that is merely part of a
    // longer one doesn't match. A moment may stand on either side of an arrow. The category is
    // compared by its beginning: 统计次数 covers 统计次数1 and the other numbered ones.
    const auto has = [](const std::string& category, const std::string& name, bool isMoment) {
        for (const EventGroup& group : kEventGroups) {
            const std::string events = "/" + std::string(group.events) + "/";
            if (std::string(group.category).starts_with(category) &&
                (isMoment ? events.find("/" + name + "->") != events.npos ||
                                events.find("->" + name + "/") != events.npos
                          : events.find("/" + name + "/") != events.npos))
                return true;
        }
        return false;
    };
    const struct
    {
        // The opening quote belongs to the searched text, so only calls with a literal name are
        // found; names passed in variables go unchecked.
        std::string call;
        const char* category;
        bool isMoment;
    } kinds[] = {{"pushTimePoint1(\"", "过渡时长1", true},
                 {"pushTimePoint2(\"", "过渡时长2", true},
                 {"pushTimes(\"", "统计次数", false}};
    int found = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/Classes"))
        if (file.path().extension() == ".cpp") {
            std::ifstream source(file.path());
            const std::string code(std::istreambuf_iterator<char>(source), {});
            for (const auto& [call, category, isMoment] : kinds)
                for (size_t at = 0; (at = code.find(call, at)) != std::string::npos;) {
                    // Moves past the call, which also lets the search go on behind it in the next
                    // round.
                    at += call.size();
                    const std::string name = code.substr(at, code.find('"', at) - at);
                    EXPECT_TRUE(has(category, name, isMoment)) << file.path() << ' ' << name;
                    ++found;
                }
        }
    // Without a lower limit the test would pass if the search found no calls at all, as after a
    // renamed method.
    EXPECT_GT(found, 30);
}

TEST_F(AnalyticsTest, WithoutAnApplicationIdNothingHappens)
{
    // Set before the collector exists, since its constructor already looks up saved counts. The
    // network is on, so that the silence can come only from the empty id.
    configure("");
    setOnline(true);
    CDataCollect collector;
    collector.pushTimePoint1("启动");
    collector.pushTimePoint2("开始");
    collector.pushFirstAct("主场", "设置");
    collector.pushSituation("换桌");
    collector.pushSituation("关闭");
    collector.pushTimes("点头像");
    collector.pushSceneFlow("启动");
    collector.onAppStart();
    collector.onPlayerInfo({});
    collector.pushDatas("event", {{"key", "value"}});
    collector.onAppClose();
    EXPECT_EQ("", calls());
}

} // namespace
