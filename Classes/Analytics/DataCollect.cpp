/*
 * Counts what players do, in records that are found by category and event. init builds the records
 * from the event table and fills them with the counts stored on the device; after that the push
 * functions look up a record and raise or set a number in one of its buckets. A bucket has to
 * exist to be counted in, so names outside the table fall through. The push functions return at
 * once when collecting is disabled, since there are no records then.
 */
#include "DataCollect.h"

#include "EventTable.h"

#include "BaseFunc.h"
#include "LobbyData.h"
#include "SysFunc.h"
#include "TickCount.h"

#include <string_view>
#include <utility>

namespace {

constexpr char kActions[] = "统计行为";
// A category of its own for the changes of table, and also the stem of the numbered ones that
// pushTimes searches, from 1 to 19.
constexpr char kTimes[] = "统计次数";
constexpr int kLastTimesCategory = 19;

// Buckets that the event doesn't have take nothing.
void countOne(TDD& record, const std::string& bucket)
{
    const auto count = record.counts.find(bucket);
    if (count != record.counts.end())
        count->second = std::to_string(CBaseFunc::ston(count->second) + 1);
}

// Empties the texts but keeps the buckets, because countOne passes over a bucket that isn't there.
void clearCounts(TDD& record)
{
    for (auto& [bucket, count] : record.counts)
        count.clear();
}

} // namespace

CDataCollect* CDataCollect::sharedData()
{
    // Never deleted, so it can still be used while other static objects are being destroyed.
    static CDataCollect* const collector = new CDataCollect;
    return collector;
}

CDataCollect::CDataCollect() : disabled(configured<&LobbyData::GetTalkingDataID>().empty())
{
    if (!disabled)
        init();
}

void CDataCollect::init()
{
    for (const EventGroup& group : kEventGroups) {
        std::vector<std::string> events;
        CBaseFunc::stovs(group.events, "/", events);
        for (const std::string& event : events) {
            TDD record;
            record.category = group.category;
            record.event = event;
            record.bucketSpec = group.bucketSpec;
            parseIntervals(group.countSpec, record.countIntervals);
            setDataKey(record.bucketSpec, record.counts);
            // Has to follow setDataKey: it loads a count only for the buckets that are already in
            // the map.
            loadTDDMapData(record.category, event, record.counts);
            initMaps(group.category, getMapKey(group.category, event.c_str()), group.bucketSpec,
                     std::move(record));
        }
    }
}

void CDataCollect::initMaps(const std::string& category, const std::string& key,
                            const std::string& bucketSpec, TDD record)
{
    parseIntervals(bucketSpec, record.intervals);
    // If the table lists an event twice in one category, emplace keeps the first record.
    maps[category].emplace(key, std::move(record));
}

void CDataCollect::setDataKey(const std::string& spec, std::map<std::string, std::string>& counts)
{
    std::vector<std::string> buckets;
    CBaseFunc::stovs(spec, "/", buckets);
    // "0-5/5-20/>20" gives three buckets without a count. Empty names are skipped, and a bucket
    // that exists keeps its count.
    for (const std::string& bucket : buckets)
        if (!bucket.empty())
            counts.try_emplace(bucket);
}

void CDataCollect::loadTDDMapData(const std::string& category, const std::string& event,
                                  std::map<std::string, std::string>& counts)
{
    const std::string key = getMapKey(category.c_str(), event.c_str());
    for (auto& [bucket, count] : counts)
        SysFunc::LoadStringData(getMapKey(key.c_str(), bucket.c_str()).c_str(), count);
}

// Null if the category or the event is unknown. Looking up with find adds no empty category to the
// maps.
TDD* CDataCollect::findEvent(const std::string& category, const std::string& event)
{
    const auto events = maps.find(category);
    if (events == maps.end())
        return nullptr;
    const auto found = events->second.find(getMapKey(category.c_str(), event.c_str()));
    return found == events->second.end() ? nullptr : &found->second;
}

// Each of the two categories has its own table of starts, so a moment in one cannot end a wait in
// the other.
void CDataCollect::pushTimePoint1(const char* point)
{
    pushTimePoint("过渡时长1", m_started1, point);
}

void CDataCollect::pushTimePoint2(const char* point)
{
    pushTimePoint("过渡时长2", m_started2, point);
}

// An event is named by its two moments, "start->end". A start that comes again doesn't count: the
// player has been waiting since the first.
void CDataCollect::pushTimePoint(const char* category, StartTimes& started, const char* point)
{
    if (disabled || !point)
        return;
    const int32_t now = getTickCount();
    const std::string asStart = std::string(point) + "->";
    const std::string asEnd = std::string("->") + point;
    // One point may do both: with the events "menu->store" and "store->table", "store" starts the
    // second here and ends the first below. The arrow in the pattern keeps "store" from matching
    // "storeroom->table".
    for (const auto& [key, record] : maps[category])
        if (record.event.starts_with(asStart))
            started.emplace(record.event, now);

    for (auto pending = started.begin(); pending != started.end();) {
        const auto& [event, since] = *pending;
        if (!event.ends_with(asEnd)) {
            ++pending;
            continue;
        }
        // The buckets begin at 32-bit numbers: a wait of exactly 0.2 s has to equal theirs.
        const auto milliseconds =
            static_cast<int32_t>(static_cast<uint32_t>(now) - static_cast<uint32_t>(since));
        // The ticks were subtracted as unsigned numbers, so a wait across the wrap comes out
        // right: from 0x7FFFFFF0 to 0x80000010 it is 32 ms.
        const float seconds = static_cast<float>(milliseconds) / 1000.0F;
        TDD& record = *findEvent(category, event);
        // A wait below the first bucket gives an empty name and isn't counted, but it is over all
        // the same and leaves the table of starts.
        countOne(record, getNumDuration(seconds, record.intervals, 1));
        pending = started.erase(pending);
    }
}

void CDataCollect::pushFirstAct(const char* screen, const char* action)
{
    if (disabled || !screen || !action)
        return;
    const std::string event = std::string(screen) + "第一";
    TDD* record = findEvent(kActions, event);
    // An action that has no bucket returns before the screen is remembered, so a listed one that
    // follows on the same screen can still count.
    if (event == m_lastFirstAct || !record || !record->counts.contains(action))
        return;
    countOne(*record, action);
    m_lastFirstAct = event;
}

void CDataCollect::pushSituation(const char* situation)
{
    if (disabled || !situation)
        return;
    const std::string_view name = situation;
    if (name == "换桌") {
        ++m_tableChanges;
        return;
    }
    // The table has to list these three events under kTimes, because the record is used below
    // without a test.
    const char* event = name == "开始"         ? "换桌到开始"
                        : name == "关闭"       ? "换桌退游戏"
                        : name == "退出游戏区" ? "换桌退游场"
                                               : nullptr;
    if (!event)
        return;
    // However many changes there were, it is one row of them.
    if (m_tableChanges > 0)
        countOne(*findEvent(kTimes, event), kEachTime);
    // Three changes and then a start count once; a second start right after it counts nothing.
    m_tableChanges = 0;
}

void CDataCollect::pushTimes(const char* event, const char* value)
{
    if (disabled || !event)
        return;
    // The first numbered category that has the event takes the count. The value matters only where
    // the buckets are numbers: "25" is filed under "20%-40%".
    for (int i = 1; i <= kLastTimesCategory; ++i) {
        TDD* record = findEvent(kTimes + std::to_string(i), event);
        if (!record)
            continue;
        countOne(*record, record->intervals.empty() ? kEachTime : formatDigit(value));
        return;
    }
}

void CDataCollect::pushSceneFlow(const char* screen)
{
    if (disabled || !screen)
        return;
    // Any screen may be the last one.
    TDD& lastScreen = *findEvent(kActions, "在哪退出");
    // At most one bucket is set, that of the latest listed screen. Other screens leave the
    // previous one standing.
    if (lastScreen.counts.contains(screen)) {
        clearCounts(lastScreen);
        lastScreen.counts[screen] = "1";
    }

    // Screens that lead along none of the known ways are left out of the path.
    const std::string path = m_scenePath.empty() ? screen : m_scenePath + "->" + screen;
    // With the way "A->B->C", the screens A and B extend the path to "A->B", and C completes it:
    // the way is marked and the path starts afresh. A screen D after A is in no way, so the path
    // stays "A". The path may also begin in the middle of a way, which then isn't marked.
    for (auto& [way, count] : findEvent(kActions, "操作流程")->counts) {
        if (way.find(path) == std::string::npos)
            continue;
        if (way == path)
            count = "1";
        m_scenePath = way == path ? "" : path;
        return;
    }
}

// Only the counts in memory go: waits that have begun, the path and the row of table changes stay
// as they are.
void CDataCollect::clearMapsData()
{
    for (auto& [category, events] : maps)
        for (auto& [key, record] : events)
            clearCounts(record);
}

int32_t CDataCollect::getTickCount()
{
    return GetTickCount();
}
