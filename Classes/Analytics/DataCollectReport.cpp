/*
 * Brings the counted events from memory to the reporting service or, without a network, to the
 * device. onAppStart opens the service and reports a last run that did not end in order.
 * onAppClose has getEventsList turn each category into a Report, which holds a list of values for
 * each key, and submit deals these out over as many events as they need. Counts on the device are
 * filed under category, event and bucket; saving and removing must build the same key.
 */
#include "DataCollect.h"

#include "EventTable.h"

#include "BaseFunc.h"
#include "LobbyData.h"
#include "SysFunc.h"

namespace {

constexpr char kExitState[] = "程序退出状态";
constexpr int kRunning = 2; // the application stores 1 when it is left in order

constexpr std::size_t kLongestParameter = 32;

// How a count is told: as a number up to 499, else by the step it falls into.
std::string countText(const TDD& record, const std::string& countInDecimal)
{
    const int count = CBaseFunc::ston(countInDecimal);
    // Exactly 500 edges mark the list made from kExactCount. Other lists give a step: 7 with the
    // edges 1, 5, 10 becomes "5-10", and a count below the first edge gives no text.
    if (record.countIntervals.size() != kExactCountEdges)
        return CDataCollect::getNumDuration(static_cast<float>(count), record.countIntervals, 0);
    if (count < 1)
        return {};
    return count < kExactCountEdges ? std::to_string(count) : ">=500";
}

std::string counterKey(const TDD& record, const std::string& bucket)
{
    const std::string event =
        CDataCollect::getMapKey(record.category.c_str(), record.event.c_str());
    return CDataCollect::getMapKey(event.c_str(), bucket.c_str());
}

bool isSendable(const std::string& text)
{
    // The length is in bytes: a Chinese character in UTF-8 usually takes three of the 32.
    return !text.empty() && text.size() <= kLongestParameter;
}

} // namespace

void CDataCollect::onAppStart()
{
    if (disabled)
        return;
    onInit(configured<&LobbyData::GetTalkingDataID>(), SysFunc::GetChannel());

    // Read before kRunning is stored again below, or every start would report a bad end. onInit
    // comes first because this may already send an event.
    if (SysFunc::LoadIntData(kExitState) == kRunning)
        submit("异常统计", {{kExitState, {"异常退出"}}});
    SysFunc::SaveIntData(kExitState, kRunning);
}

void CDataCollect::onAppClose()
{
    if (disabled)
        return;
    std::vector<Events*> categories;
    for (auto& [category, events] : maps)
        categories.push_back(&events);

    int network = 0, level = 0, levels = 0;
    SysFunc::GetCurNet(network, level, levels);
    if (network == 0) {
        saveToLocalData(categories);
        return;
    }
    std::vector<Report> reports;
    getEventsList(categories, reports);
    // reports[i] belongs to categories[i]. The category's name comes from the key of its first
    // event, so each category needs at least one.
    for (std::size_t i = 0; i < categories.size(); ++i) {
        std::string category, event;
        takePartKey(categories[i]->begin()->first.c_str(), category, event);
        submit(category, std::move(reports[i]));
    }
    // Not earlier, as categories points into maps and the loop above still reads the keys there.
    clearMapsData();
}

// One report for each category. What is reported now is no longer kept on the device.
void CDataCollect::getEventsList(const std::vector<Events*>& categories,
                                 std::vector<Report>& reports)
{
    reports.clear();
    for (const Events* events : categories) {
        Report& report = reports.emplace_back();
        for (const auto& [key, record] : *events) {
            for (const auto& [bucket, count] : record.counts) {
                SysFunc::RemoveData(counterKey(record, bucket).c_str());
                if (record.countIntervals.empty()) {
                    // Once for each time it was counted.
                    const int times = CBaseFunc::ston(count);
                    for (int i = 0; i < times; ++i)
                        report[record.event].push_back(bucket);
                } else if (const std::string text = countText(record, count); !text.empty()) {
                    // With edges each bucket has a key of its own, the event followed by, say,
                    // "1-5". Without them the event alone is the key, and a second bucket would
                    // replace the first.
                    const bool isOnlyBucket = record.intervals.empty();
                    report[isOnlyBucket ? record.event : record.event + bucket] = {text};
                }
            }
        }
    }
}

// An event holds one value for a key and few keys, so a report may take many events.
void CDataCollect::submit(const std::string& eventId, Report report)
{
    // Each round takes at most one value from a key and ten keys in all, until the lists are used
    // up. One key with three values makes three events; twelve keys with one value each make two,
    // of ten and of two.
    while (true) {
        std::map<std::string, std::string> parameters;
        for (auto& [key, values] : report) {
            if (values.empty())
                continue;
            parameters[key] = std::move(values.back());
            values.pop_back();
            if (parameters.size() == kMostParameters)
                break;
        }
        if (parameters.empty())
            return;
        onEvent(eventId, parameters);
    }
}

void CDataCollect::saveToLocalData(const std::vector<Events*>& categories)
{
    for (const Events* events : categories)
        for (const auto& [key, record] : *events)
            for (const auto& [bucket, count] : record.counts)
                if (!count.empty())
                    SysFunc::SaveStringData(counterKey(record, bucket).c_str(), count.c_str());
}

void CDataCollect::onPlayerInfo(const PlayerInfoX& player)
{
    if (disabled)
        return;
    if (player.numberId != 0) {
        onPlayerAccount(player, "");
        return;
    }
    // Without a login the figures are reported for the device.
    PlayerInfoX device = player;
    device.name = "consolePlayer";
    std::string address;
    SysFunc::MacAddress(address);
    onPlayerAccount(device, "0." + address);
}

void CDataCollect::pushDatas(const std::string& event,
                             const std::map<std::string, std::string>& params)
{
    if (disabled || event.empty() || params.size() > 2 * kMostParameters)
        return;
    std::map<std::string, std::string> accepted;
    std::size_t seen = 0;
    for (const auto& [key, value] : params) {
        if (isSendable(key) && isSendable(value))
            accepted.emplace(key, value);
        // Pairs are counted whether accepted or not, so a refused one leaves its event smaller: of
        // twelve pairs with one refused among the first ten, nine go out, then two.
        if (++seen % kMostParameters == 0 || seen == params.size()) {
            if (!accepted.empty())
                onEvent(event, accepted);
            accepted.clear();
        }
    }
}
