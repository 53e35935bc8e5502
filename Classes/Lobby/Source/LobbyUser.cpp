#include "LobbyUser.h"

#include "BaseFunc.h"
#include "Log.h"
#include "SysFunc.h"

#include <algorithm>
#include <cstring>
#include <string_view>

namespace {

// Session ids.
template <size_t Size>
void store(std::array<uint8_t, Size>& id, const void* source, uint32_t length)
{
    if (!source)
        return;
    id.fill(0);
    std::memcpy(id.data(), source, std::min<size_t>(length, Size));
}

template <size_t Size>
void load(const std::array<uint8_t, Size>& id, void* target, uint32_t& length)
{
    if (!target)
        return;
    std::memcpy(target, id.data(), Size);
    length = Size;
}

// Two columns of a message and one list of pairs.
template <class Second>
void store(std::vector<std::pair<int32_t, Second>>& rows, const int32_t* first,
           const Second* second, uint8_t count, uint8_t most)
{
    if (!first || !second)
        return;
    rows.clear();
    for (int i = 0; i < std::min(count, most); ++i)
        rows.emplace_back(first[i], second[i]);
}

template <class Second>
void load(const std::vector<std::pair<int32_t, Second>>& rows, int32_t* first, Second* second,
          uint8_t& count)
{
    if (!first || !second)
        return;
    count = static_cast<uint8_t>(rows.size());
    for (size_t i = 0; i < rows.size(); ++i) {
        first[i] = rows[i].first;
        second[i] = rows[i].second;
    }
}

constexpr uint8_t kMostAttributes = 10;
constexpr uint8_t kMostProps = 99;
constexpr uint8_t kMostTimedProps = 10;

constexpr char kNetCount[] = "KW_DATA_NET_COUNT";
constexpr char kSingleCount[] = "KW_DATA_SIN_COUNT";
constexpr char kNetClick[] = "KW_DATA_NET_CLICK";
constexpr char kSingleClick[] = "KW_DATA_SIN_CLICK";

void addOne(const char* key)
{
    SysFunc::SaveIntData(key, SysFunc::LoadIntData(key) + 1);
}

// How the first three digits of a mobile number are written in a nickname: A is 130, B is 131.
struct Prefixes
{
    std::string_view codes;
    size_t first;
};
constexpr Prefixes kPrefixes[] = {
    {"ABCDEFGHIJ", 130}, {"KLMNOPQRST", 150}, {"0123456789", 180}, {")", 145}, {"!", 147}};

std::string prefixDigits(char code)
{
    for (const auto& [codes, first] : kPrefixes)
        if (const size_t index = codes.find(code); index != std::string_view::npos)
            return std::to_string(first + index);
    return "";
}

} // namespace

void LobbyUser::setRoomSession(const void* source, uint32_t length)
{
    store(m_roomSession, source, length);
}

void LobbyUser::getRoomSession(void* target, uint32_t& length) const
{
    load(m_roomSession, target, length);
}

void LobbyUser::setGameSession(const void* source, uint32_t length)
{
    store(m_gameSession, source, length);
}

void LobbyUser::getGameSession(void* target, uint32_t& length) const
{
    load(m_gameSession, target, length);
}

void LobbyUser::setTempSession(const void* source, uint32_t length)
{
    store(m_tempSession, source, length);
}

void LobbyUser::getTempSession(void* target, uint32_t& length) const
{
    load(m_tempSession, target, length);
}

void LobbyUser::setExpandAttribute(const int32_t* values, uint8_t count)
{
    if (values)
        m_attributes.assign(values, values + std::min(count, kMostAttributes));
}

void LobbyUser::getExpandAttribute(int32_t* values, uint8_t& count) const
{
    if (!values)
        return;
    std::copy(m_attributes.begin(), m_attributes.end(), values);
    count = static_cast<uint8_t>(m_attributes.size());
}

void LobbyUser::setPropsIDs(const int32_t* ids, const int32_t* counts, uint8_t count)
{
    store(m_props, ids, counts, count, kMostProps);
}

void LobbyUser::getPropsIDs(int32_t* ids, int32_t* counts, uint8_t& count) const
{
    load(m_props, ids, counts, count);
}

void LobbyUser::setTimePropsID(const int32_t* ids, const uint32_t* ends, uint8_t count)
{
    store(m_timedProps, ids, ends, count, kMostTimedProps);
}

void LobbyUser::getTimePropsID(int32_t* ids, uint32_t* ends, uint8_t& count) const
{
    load(m_timedProps, ids, ends, count);
}

void LobbyUser::add_netCount()
{
    addOne(kNetCount);
}

int32_t LobbyUser::get_netCount() const
{
    return SysFunc::LoadIntData(kNetCount);
}

void LobbyUser::add_singleCount()
{
    addOne(kSingleCount);
}

int32_t LobbyUser::get_singleCount() const
{
    return SysFunc::LoadIntData(kSingleCount);
}

void LobbyUser::add_netClick()
{
    addOne(kNetClick);
}

int32_t LobbyUser::get_netClick() const
{
    return SysFunc::LoadIntData(kNetClick);
}

void LobbyUser::add_singleClick()
{
    addOne(kSingleClick);
}

int32_t LobbyUser::get_singleClick() const
{
    return SysFunc::LoadIntData(kSingleClick);
}

void LobbyUser::GetRealNickName(std::string& name)
{
    if (name.size() <= 8 || name.find('.') != 1)
        return;
    const std::string digits = prefixDigits(name[0]);
    if (!digits.empty())
        CBaseFunc::replace(name, name.substr(0, 2).c_str(), digits.c_str());
}

void LobbyUser::printUserData() const
{
    engine::logf("user: area type %d, anonymous %d, sex %d, head %d, right %d", m_areaTypeId,
                 m_isAnonymous, m_sex, m_head, m_right);
    engine::logf("user: vip %d, limited %d, protected %d, used %d in %d days, level %d", m_vipId,
                 m_limited, m_protected, m_usedTime, m_usedDays, m_level);
}

void LobbyUser::printPropsData() const
{
    engine::logf("user: money %d, charm %d, contribution %d", m_money, m_charm, m_contribution);
    for (const auto& [id, count] : m_props)
        engine::logf("prop %d: %d", id, count);
    for (const auto& [id, end] : m_timedProps)
        engine::logf("prop %d: until %u", id, end);
}
