#include "ChatLimit.h"

#include "TickCount.h"

void ChatLimit::set(int32_t windowMs, int16_t count)
{
    m_windowMs = static_cast<uint32_t>(windowMs);
    m_limit = count;
}

bool ChatLimit::add(Kind kind)
{
    const auto now = static_cast<uint32_t>(GetTickCount());
    Count& said = m_counts[kind];
    if (said.count == 0 || now - said.firstTick >= m_windowMs) {
        said = {1, now};
        return true;
    }
    return ++said.count <= m_limit;
}
