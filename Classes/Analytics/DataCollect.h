#pragma once

#include "TalkingData.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// One kind of event with what was counted of it. Counts are filed in buckets, such as "0.2-0.5"
// for a duration in seconds; the bucket "TIMES" takes every occurrence.
struct TDD
{
    std::string category; // also the id under which the event is reported
    std::string event;
    std::string bucketSpec;            // the buckets' names, separated by "/"
    std::vector<float> intervals;      // where the buckets begin; empty when they aren't numbers
    std::vector<float> countIntervals; // the same for the counts, when these are reported in steps
    std::map<std::string, std::string> counts; // by bucket, decimal; an empty text is none

    void clear() { *this = TDD(); }
};

// Counts how players use the game: how long they wait, what they touch first, where they leave.
// Names that EventTable.h doesn't list are ignored. The counts are reported when the game is left,
// or kept on the device until it is left with a network. Without an application id in the
// configuration nothing is counted for the whole run.
class CDataCollect : public TalkingData
{
public:
    // Made by the first call, which has to come after the lobby has read its configuration.
    static CDataCollect* sharedData();
    CDataCollect();

    // The player has reached a moment that others are measured from or to. The two differ in their
    // events: waits in the menus and the store, and those at the table.
    void pushTimePoint1(const char* point);
    void pushTimePoint2(const char* point);
    // Only the first action on a screen counts, until one on another screen does.
    void pushFirstAct(const char* screen, const char* action);
    // A change of table, or one of the moments that end a row of them.
    void pushSituation(const char* situation);
    // The value is a volume in percent; all other events have none.
    void pushTimes(const char* event, const char* value = nullptr);
    void pushSceneFlow(const char* screen);

    // Once in a run, after its first time point.
    void onAppStart();
    // Each time the player leaves: he may not come back.
    void onAppClose();
    void onPlayerInfo(const PlayerInfoX& player);
    // An event outside the table with at most 20 parameters; texts over 32 bytes are left out.
    void pushDatas(const std::string& event, const std::map<std::string, std::string>& params);
    void clearMapsData();

    // Milliseconds; only differences mean anything.
    static int32_t getTickCount();

    // "a|b". A bucket's stored count has the key "category|event|bucket".
    static std::string getMapKey(const char* a, const char* b);
    // Leaves both alone unless the key has exactly two parts.
    static void takePartKey(const char* key, std::string& first, std::string& second);
    // "0-5/5-20/>20" begins at 0, 5 and 20; "ALL" stands for each number from 1 to 500. Names that
    // aren't numbers have no intervals.
    static void parseIntervals(const std::string& spec, std::vector<float>& edges);
    static void stovf(const std::string& text, const std::string& separator,
                      std::vector<float>& out);
    // The bucket that a number falls into, empty below the first.
    static std::string getNumDuration(float value, const std::vector<float>& edges, int decimals);
    // Cut, not rounded, and without zeros at the end.
    static std::string getNumByteDec(float value, int decimals);
    // The bucket of a volume, as in "20%-40%" for "25"; empty for anything but 0 to 100.
    static std::string formatDigit(const char* text);

private:
    using Events = std::map<std::string, TDD>; // by getMapKey(category, event)
    using Report = std::map<std::string, std::vector<std::string>>;
    using StartTimes = std::map<std::string, int32_t>; // by event, of those that haven't ended

    void init();
    void initMaps(const std::string& category, const std::string& key,
                  const std::string& bucketSpec, TDD record);
    static void setDataKey(const std::string& spec, std::map<std::string, std::string>& counts);
    static void loadTDDMapData(const std::string& category, const std::string& event,
                               std::map<std::string, std::string>& counts);
    TDD* findEvent(const std::string& category, const std::string& event);
    void pushTimePoint(const char* category, StartTimes& started, const char* point);

    // The functions from here on are in DataCollectReport.cpp.
    static void getEventsList(const std::vector<Events*>& categories, std::vector<Report>& reports);
    void submit(const std::string& eventId, Report report);
    static void saveToLocalData(const std::vector<Events*>& categories);

    std::map<std::string, Events> maps; // by category
    bool disabled;

    StartTimes m_started1;
    StartTimes m_started2;
    std::string m_lastFirstAct;
    int32_t m_tableChanges = 0;
    std::string m_scenePath;
};
