/*
 * Counts messages by kind, each in a window that its first message opens; refused ones count too,
 * but don't prolong it.
 */
#include "ChatLimit.h"

#include "TickCount.h"

void ChatLimit::set(int32_t windowMs, int16_t count)
{
    m_windowMs = windowMs;
    m_limit = count;
}

bool ChatLimit::AddChatByKind(Kind kind)
{
    const auto now = static_cast<uint32_t>(GetTickCount());
    Count& said = m_counts[kind];
    // The unsigned difference survives a wrapped tick count: from 4294967290 to 10 it is 16.
    if (said.count == 0 || static_cast<int32_t>(now - said.firstTick) >= m_windowMs) {
        said = {1, now};
        return true;
    }
    return ++said.count <= m_limit;
}

int32_t ChatLimit::GetChatByKind(Kind kind) const
{
    const auto said = m_counts.find(kind);
    return said == m_counts.end() ? 0 : said->second.count;
}
