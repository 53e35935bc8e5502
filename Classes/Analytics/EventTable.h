#pragma once

// Everything that is counted, 88 events in ten categories. The reports and the counts kept on
// players' devices carry these names: a changed one begins again at 0.

// Events that are filed alike. Lists are separated by "/".
struct EventGroup
{
    const char* category;
    const char* bucketSpec;
    const char* countSpec; // the steps in which the counts are reported; empty when not in steps
    const char* events;
};

// Waits in seconds.
inline constexpr char kWaits[] = "0-0.2/0.2-0.5/0.5-1/1-2/2-3/3-4/4-5/>5";
inline constexpr char kVolumes[] = "0%-20%/20%-40%/40%-60%/60%-80%/80%-100%";
inline constexpr char kEachTime[] = "TIMES";
inline constexpr char kExactCount[] = "ALL";
inline constexpr int kExactCountEdges = 500;

// How often things happen between two reports.
inline constexpr char kSeldom[] = "1-2/2-5/5-10/10-20/>20";
inline constexpr char kEachHand[] = "1-5/5-10/10-20/20-40/40-60/60-80/80-100/>100";
inline constexpr char kEachStay[] = "1-5/5-20/20-100/100-500/>500";
inline constexpr char kEachTile[] = "1-10/10-20/20-50/50-100/100-200/200-500/>500";

inline constexpr EventGroup kEventGroups[] = {
    // From one moment to another: CDataCollect::pushTimePoint1 and pushTimePoint2.
    {"过渡时长1", kWaits, "",
     "启动->主场/联网->登进/登进->房间/房间->游戏/快速->游戏/按商->进商/进商->显道/显道->点道/"
     "点道->显买/点买->买成/游戏->开始"},
    {"过渡时长2", "0-0.1/0.1-0.2/0.2-0.5/0.5-1/>1", kEachHand, "开始->开始的回应"},
    {"过渡时长2", "0-1/1-5/5-10/10-20/>20", kEachHand, "开始->换桌"},
    {"过渡时长2", "0-5", kEachStay, "进游->退游"},
    {"过渡时长2", "0-5/5-20/20-50/>50", kEachHand, "开始->俏皮"},
    {"过渡时长2", "0-0.2/0.2-0.5/0.5-1/1-2/>2", kEachTile, "出牌->出牌的回应"},

    // The first action on a screen, the last screen, and the ways through the game.
    {"统计行为", "联网/单机/设置/帮助/公告/切换/头像", "", "主场第一"},
    {"统计行为", "房间/快速开始/设置/头像/商城/活动/签到", "", "房间第一"},
    {"统计行为", "开始/换桌/退出/聊天/设置/头像", "", "联网第一"},
    {"统计行为", "开始/退出/聊天/设置/机器人/头像", "", "单机第一"},
    {"统计行为",
     "音乐放大/音乐缩小/音效放大/音效缩小/动画选中/动画取消/自动选中/自动取消/方言选中/方言取消/"
     "省电选中/省电取消",
     "", "设置第一"},
    {"统计行为", "主场/房间/联网/单机/设置/帮助/商城", "", "在哪退出"},
    {"统计行为",
     "启动->退出/启动->主场->退出/启动->主场->单机->退出/启动->主场->房间->退出/"
     "启动->主场->房间->联网->退出/启动->主场->房间->联网->房间->联网->退出/"
     "启动->主场->单机->联网->退出/启动->主场->联网->单机->退出",
     "", "操作流程"},

    // Rows of table changes, by what ended them.
    {"统计次数", kEachTime, kSeldom, "换桌退游场/换桌退游戏/换桌到开始"},

    // CDataCollect::pushTimes takes the first category that has the event.
    {"统计次数1", kEachTime, kExactCount,
     "游客登陆/Corvane登陆/Plumhall登陆/通行登陆/单机进入/单机结算/联机进入/联机结算"},
    {"统计次数2", kVolumes, kSeldom, "音乐/音效"},
    {"统计次数2", kEachTime, kSeldom,
     "单选动画/取消动画/单选方言/取消方言/单选自动/取消自动/单选省电/取消省电"},
    {"统计次数3", kVolumes, kSeldom, "小音乐/小音效"},
    {"统计次数3", kEachTime, kSeldom,
     "小单选动画/小取消动画/小单选方言/小取消方言/小单选自动/小取消自动/小单选省电/小取消省电"},
    {"统计次数4", kEachTime, kSeldom,
     "显示公告/收起公告/进入帮助/进入设置/登录按钮/商城按钮/进入商城/点商品/购买成功/购买失败/"
     "托管按钮/换桌按钮/聊天按钮/常用语按钮/表情按钮/发送按钮/常用语页签/历史记录/表情页签/点头像"},
    {"统计次数5", kEachTime, kEachTile, "拖拽出牌0/双击出牌/按钮出牌/拖拽补花/双击补花/按钮补花"},
    {"统计次数6", kEachTime, kEachTile,
     "拖拽出牌1/按钮出牌/空区收回/点牌收回/滑动收回/点牌弹起/滑动弹起/提示按钮"},
};
