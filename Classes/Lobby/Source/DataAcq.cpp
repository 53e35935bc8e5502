/*
 * Keeps usage counters in the key-value store, one number per pair of category and item, and
 * decides when they are due for upload. Reading and resetting both walk the table of item counts,
 * so a pair outside that table is stored but neither sent nor reset. After an upload clear_DataAcq
 * has to run: it zeroes the counters and records the day, which holds back the next upload.
 */
#include "DataAcq.h"

#include "BaseFunc.h"
#include "SysFunc.h"

#include <cstdint>
#include <vector>

namespace {

// Items of the categories 1 to 16.
constexpr short kItems[] = {2, 2, 1, 5, 5, 4, 5, 5, 5, 4, 6, 3, 2, 16, 4, 2};
// The day of the last upload, or of the first look.
constexpr char kCalendarKey[] = "KW_DATA_CALENDAR";

struct Counter
{
    short category;
    short item;
    int16_t count;
};

std::string counterKey(short category, short item)
{
    return GetFormatString("KW_DATA_ACQ_%d_%d", category, item);
}

template <class Visit> void eachItem(Visit visit)
{
    short category = 0;
    for (const short items : kItems) {
        ++category;
        for (short item = 1; item <= items; ++item)
            visit(category, item);
    }
}

std::vector<Counter> usedCounters()
{
    std::vector<Counter> counters;
    eachItem([&counters](short category, short item) {
        const auto count = static_cast<int16_t>(DataAcq::get_dataacq(category, item));
        if (count > 0)
            counters.push_back({category, item, count});
    });
    return counters;
}

// No upload on the first day of use, nor on the day of the last one.
bool isUploadDay()
{
    // A stored 0 means that no day is known yet. Today is then saved, so the comparison below
    // stays false until the day number grows.
    int lastDay = SysFunc::LoadIntData(kCalendarKey);
    if (lastDay == 0) {
        lastDay = SysFunc::GetToday();
        SysFunc::SaveIntData(kCalendarKey, lastDay);
    }
    return SysFunc::GetToday() > lastDay;
}

} // namespace

DataAcq* DataAcq::sharedDataAcq()
{
    static DataAcq* const counters = new DataAcq;
    return counters;
}

void DataAcq::add_dataacq(short category, short item)
{
    SysFunc::SaveIntData(counterKey(category, item).c_str(), get_dataacq(category, item) + 1);
}

int DataAcq::get_dataacq(short category, short item)
{
    return SysFunc::LoadIntData(counterKey(category, item).c_str());
}

int DataAcq::get_alldataacq(std::string& text)
{
    text.clear();
    const std::vector<Counter> counters = usedCounters();
    for (const Counter& counter : counters) {
        text += text.empty() ? "" : ",";
        // Seven uses of item 2 in category 4 and one of item 3 in category 14 give "4'2'7,14'3'1"
        // and the result 2.
        text += GetFormatString("%d'%d'%d", counter.category, counter.item, counter.count);
    }
    return static_cast<int>(counters.size());
}

bool DataAcq::get_alldataacq(std::map<int, int>& counts)
{
    counts.clear();
    // Categories up to 9 have at most five items, so 9 and 5 give 95. From 10 on the factor is
    // 100: 10 and 1 give 1001, and the two ranges can't meet.
    for (const Counter& counter : usedCounters())
        counts[counter.category * (counter.category > 9 ? 100 : 10) + counter.item] = counter.count;
    return !counts.empty();
}

bool DataAcq::refresh_behaviorData(std::string& text)
{
    // Cleared here as well, because get_alldataacq isn't reached on a day without an upload.
    text.clear();
    return isUploadDay() && get_alldataacq(text) > 0;
}

bool DataAcq::refresh_behaviorData(std::map<int, int>& counts)
{
    counts.clear();
    return isUploadDay() && get_alldataacq(counts);
}

void DataAcq::reset_dataacq()
{
    eachItem([](short category, short item) {
        SysFunc::SaveIntData(counterKey(category, item).c_str(), 0);
    });
}

void DataAcq::clear_DataAcq()
{
    reset_dataacq();
    SysFunc::SaveIntData(kCalendarKey, SysFunc::GetToday());
    m_isUpping = false;
}
