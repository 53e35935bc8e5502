#pragma once

#include <map>
#include <string>

// Counts what players use: categories 1 to 16, each with its own items from 1. The counters are
// kept in the key-value store and go to the platform at most once a day.
class DataAcq
{
public:
    static DataAcq* sharedDataAcq();
    virtual ~DataAcq() = default;
    void init() { m_isUpping = false; }

    static void add_dataacq(short category, short item);
    static int get_dataacq(short category, short item);

    // All counters above 0. As text "category'item'count,..." with their number as the result; as a
    // map by category and item written together, with a "0" between them where needed (1403).
    static int get_alldataacq(std::string& text);
    static bool get_alldataacq(std::map<int, int>& counts);

    // True when an upload is due, with the counters to send.
    bool refresh_behaviorData(std::string& text);
    bool refresh_behaviorData(std::map<int, int>& counts);

    void reset_dataacq();
    // After an upload: all counters begin again, and the next upload is tomorrow at the earliest.
    void clear_DataAcq();

    // An upload is on its way.
    void set_isupping(bool upping) { m_isUpping = upping; }
    bool get_isupping() const { return m_isUpping; }

private:
    bool m_isUpping = false;
};
