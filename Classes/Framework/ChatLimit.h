#pragma once

#include <cstdint>
#include <map>

// Notices when a player says too much. Typed lines and phrases are counted by themselves.
class ChatLimit
{
public:
    enum Kind { LINE = 2, PHRASE = 3 };

    void set(int32_t windowMs, int16_t count);
    // Counts one more; false when there were too many since the first of the window. The next
    // window begins with the first that comes after it.
    bool AddChatByKind(Kind kind);
    int32_t GetChatByKind(Kind kind) const; // how many were counted in this window

private:
    struct Count
    {
        int32_t count = 0;
        uint32_t firstTick = 0;
    };

    int32_t m_windowMs = 1'000'000;
    int16_t m_limit = 50;
    std::map<Kind, Count> m_counts;
};
