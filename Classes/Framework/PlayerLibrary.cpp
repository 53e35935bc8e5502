/*
 * Keeps a player's data with its texts converted once, and finds titles and shares from it.
 */
#include "PlayerLibrary.h"

#include "ServerText.h"

void PlayerLibrary::Set(const msgPlayerData& data)
{
    m_data = data;
    m_nickName = fromServerText(data.nickName);
    m_ptNumber = fromServerText(data.ptNumberID);
}

const char* PlayerLibrary::Titles::of(int64_t value) const
{
    const auto found = byBound.lower_bound(value);
    return (found == byBound.end() ? highest : found->second).c_str();
}

float PlayerLibrary::shareOf(int32_t count, int32_t escaped) const
{
    // Starting from 0.0 sums in double, so large counts can't overflow.
    const double rounds = 0.0 + m_data.win + m_data.lose + m_data.draw + escaped;
    return rounds == 0 ? 0 : static_cast<float>(count / rounds);
}
