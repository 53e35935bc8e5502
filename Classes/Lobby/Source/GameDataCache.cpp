#include "GameDataCache.h"

#include "AgEncrypt.h"
#include "BaseFunc.h"
#include "LobbyData.h"
#include "Log.h"
#include "SysFunc.h"

#include <tinyxml.h>

#include <algorithm>
#include <cmath>
#include <cstring>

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

} // namespace

GameDataCache::GameDataCache() = default;
GameDataCache::~GameDataCache() = default;
GameDataCache& GameDataCache::operator=(GameDataCache&&) = default;

GameDataCache* GameDataCache::sharedCache()
{
    static GameDataCache* const cache = [] {
        auto* first = new GameDataCache;
        first->init();
        return first;
    }();
    return cache;
}

void GameDataCache::init()
{
    *this = GameDataCache();
    readLastLoginData();
    set_nodeID("");
}

void GameDataCache::readLastLoginData()
{
    LobbyData* configuration = LobbyData::sharedLobbyData();
    std::string text;
    configuration->GetDefLoginIP(text);
    set_loginIP(text.c_str());
    configuration->GetDefLoginPort(text);
    set_loginPort(text.c_str());
    configuration->GetDefSmsIP(text);
    set_smsIP(text.c_str());
    configuration->GetDefSmsPort(text);
    set_smsPort(text.c_str());
    configuration->GetDefAreaID(text);
    set_brandID(CBaseFunc::ston(text));
    configuration->GetDefAreaTypeID(text);
    set_areaTypeID(CBaseFunc::ston(text));
    configuration->GetDefKeyword(text);
    set_keyword(text.c_str());
}

void GameDataCache::setRoomSession(const void* source, uint32_t length)
{
    store(m_roomSession, source, length);
}

void GameDataCache::getRoomSession(void* target, uint32_t& length) const
{
    load(m_roomSession, target, length);
}

void GameDataCache::setGameSession(const void* source, uint32_t length)
{
    store(m_gameSession, source, length);
}

void GameDataCache::getGameSession(void* target, uint32_t& length) const
{
    load(m_gameSession, target, length);
}

void GameDataCache::setTempSession(const void* source, uint32_t length)
{
    store(m_tempSession, source, length);
}

void GameDataCache::getTempSession(void* target, uint32_t& length) const
{
    load(m_tempSession, target, length);
}

void GameDataCache::setExpandAttribute(const int32_t* values, uint8_t count)
{
    if (values)
        m_attributes.assign(values, values + std::min(count, kMostAttributes));
}

void GameDataCache::getExpandAttribute(int32_t* values, uint8_t& count) const
{
    if (!values)
        return;
    std::copy(m_attributes.begin(), m_attributes.end(), values);
    count = static_cast<uint8_t>(m_attributes.size());
}

void GameDataCache::setPropsIDs(const int32_t* ids, const int32_t* counts, uint8_t count)
{
    store(m_props, ids, counts, count, kMostProps);
}

void GameDataCache::getPropsIDs(int32_t* ids, int32_t* counts, uint8_t& count) const
{
    load(m_props, ids, counts, count);
}

void GameDataCache::setTimePropsID(const int32_t* ids, const uint32_t* ends, uint8_t count)
{
    store(m_timedProps, ids, ends, count, kMostTimedProps);
}

void GameDataCache::getTimePropsID(int32_t* ids, uint32_t* ends, uint8_t& count) const
{
    load(m_timedProps, ids, ends, count);
}

void GameDataCache::addStoreList(const ProductInfoX& product)
{
    ProductInfoX added = product;
    if (!std::isfinite(added.price)) // has no place in an order
        added.price = 0;
    const auto place = std::upper_bound(
        m_products.begin(), m_products.end(), added,
        [](const ProductInfoX& a, const ProductInfoX& b) { return a.price < b.price; });
    m_products.insert(place, added);
}

ProductInfoX GameDataCache::getProduct(int index) const
{
    return index >= 0 && index < getProductCount() ? m_products[index] : ProductInfoX();
}

ProductInfoX GameDataCache::getProductByID(const std::string& id) const
{
    for (const ProductInfoX& product : m_products)
        if (product.productId == id)
            return product;
    return {};
}

void GameDataCache::add_netCount()
{
    addOne(kNetCount);
}

int32_t GameDataCache::get_netCount() const
{
    return SysFunc::LoadIntData(kNetCount);
}

void GameDataCache::add_singleCount()
{
    addOne(kSingleCount);
}

int32_t GameDataCache::get_singleCount() const
{
    return SysFunc::LoadIntData(kSingleCount);
}

void GameDataCache::add_netClick()
{
    addOne(kNetClick);
}

int32_t GameDataCache::get_netClick() const
{
    return SysFunc::LoadIntData(kNetClick);
}

void GameDataCache::add_singleClick()
{
    addOne(kSingleClick);
}

int32_t GameDataCache::get_singleClick() const
{
    return SysFunc::LoadIntData(kSingleClick);
}

std::string GameDataCache::md5Data(const char* text)
{
    uint8_t digest[16];
    CAgEncrypt::md5Data(reinterpret_cast<const uint8_t*>(text), std::strlen(text), digest);
    return CAgEncrypt::transformStr(digest, sizeof digest);
}

int32_t GameDataCache::getOSVersion() const
{
    // From 1201 on. Version 5 was never given a number.
    static constexpr const char* known[] = {"3",  "4",  "6",  "7",  "8",  "9",
                                            "10", "11", "12", "13", "14", "15"};
    constexpr int32_t unknown = 1200;
    std::string version;
    SysFunc::GetSystemVersion(version);
    engine::logf("THE SYSTEM VER IS %s", version.c_str());
    const auto found = std::find(std::begin(known), std::end(known), version);
    return found == std::end(known) ? unknown : unknown + 1 + (found - std::begin(known));
}

void GameDataCache::printUserData() const
{
    engine::logf("user: area type %d, play type %d, anonymous %d, sex %d, head %d, right %d",
                 m_areaTypeId, m_playType, m_isAnonymous, m_sex, m_head, m_right);
    engine::logf("user: vip %d, limited %d, protected %d, used %d in %d days, level %d", m_vipId,
                 m_limited, m_protected, m_usedTime, m_usedDays, m_level);
}

void GameDataCache::printPropsData() const
{
    engine::logf("user: money %d, charm %d, contribution %d", m_money, m_charm, m_contribution);
    for (const auto& [id, count] : m_props)
        engine::logf("prop %d: %d", id, count);
    for (const auto& [id, end] : m_timedProps)
        engine::logf("prop %d: until %u", id, end);
}

bool check_ip_port(const char* text)
{
    const std::string_view address(text);
    return address.find_first_not_of("0123456789.:") == std::string_view::npos &&
           std::count(address.begin(), address.end(), '.') == 3 &&
           std::count(address.begin(), address.end(), ':') == 1;
}
