/*
 * Holds the one shared cache of the online side and the work that needs several of its subjects at
 * once. It starts from the configured servers, area and keyword, and an answer of the
 * game-information service then replaces some of them. That answer also ends a running upload of
 * the usage counters. Other methods fill the user's current values into web addresses, start the
 * download of new room pictures and store the figures that the profile screen shows.
 */
#include "GameDataCache.h"

#include "AgEncrypt.h"
#include "BaseFunc.h"
#include "DataAcq.h"
#include "LobbyData.h"
#include "Log.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "TextCodes.h"
#include "VerNumber.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include <algorithm>
#include <cstring>
#include <string_view>

namespace {

bool isTelecomNumber(const std::string& phone)
{
    static constexpr std::string_view prefixes[] = {"133", "153", "180", "181", "189"};
    // More than the prefix is needed: "133" alone fails, "1331" passes. An empty number fails,
    // too.
    return phone.size() > 3 &&
           std::ranges::find(prefixes, phone.substr(0, 3)) != std::end(prefixes);
}

// Loads the picture of an area's rooms, unless it is the one that was loaded last.
void loadRoomPage(const RoomCatalogue::RoomPage& page)
{
    // The same key names the stored address and the picture, so each area has one of both.
    const std::string key = GetFormatString("KW_BTN_PANEL_%d", page.area);
    std::string known;
    if (SysFunc::LoadStringData(key.c_str(), known) && known == page.url)
        return;
    SysFunc::SaveStringData(key.c_str(), page.url.c_str());
    WebInvoke::downLoadURLToPng(page.url.c_str(), key.c_str());
}

} // namespace

GameDataCache* GameDataCache::sharedCache()
{
    static GameDataCache* const cache = [] {
        // The object is initialised before the pointer is handed out, so no caller sees it without
        // the configured values. init must not call sharedCache itself, as the static is still
        // being built then.
        auto* first = new GameDataCache;
        first->init();
        return first;
    }();
    return cache;
}

void GameDataCache::init()
{
    *this = GameDataCache();
    // Has to come after the assignment above, which would wipe the configured values again.
    readLastLoginData();
    set_nodeID("");
}

// Also puts back the area, which a room login may have changed. Version, notes, download address
// and update type are left as they are.
void GameDataCache::readLastLoginData()
{
    set_loginIP(configured<&LobbyData::GetDefLoginIP>().c_str());
    set_loginPort(configured<&LobbyData::GetDefLoginPort>().c_str());
    set_smsIP(configured<&LobbyData::GetDefSmsIP>().c_str());
    set_smsPort(configured<&LobbyData::GetDefSmsPort>().c_str());
    set_brandID(CBaseFunc::ston(configured<&LobbyData::GetDefAreaID>()));
    set_areaTypeID(CBaseFunc::ston(configured<&LobbyData::GetDefAreaTypeID>()));
    set_keyword(configured<&LobbyData::GetDefKeyword>().c_str());
}

// "address:port|...|...|version|notes|download|update type|keyword".
void GameDataCache::cacheWebData(const char* reply)
{
    engine::log("cacheWebData is run");
    // Without an answer the counters aren't cleared, so what they have counted is kept.
    if (!reply) {
        readLastLoginData();
        return;
    }
    constexpr size_t longestAddress = 63;
    std::vector<std::string> fields;
    DivideString(reply, '|', fields);
    // If the first field isn't an address, the other fields are ignored and the former values
    // stay. The counters below are cleared even then, since an answer did come.
    if (!fields.empty() && check_ip_port(fields[0].c_str())) {
        const size_t colon = fields[0].find(':');
        set_loginIP(fields[0].substr(0, std::min(colon, longestAddress)).c_str());
        set_loginPort(fields[0].substr(colon + 1, longestAddress).c_str());
        const auto take = [&fields](size_t field, NullableText& target) {
            // An answer with fewer fields leaves the targets of the absent ones unchanged.
            if (field < fields.size())
                target.set(fields[field].c_str());
        };
        take(3, m_version);
        take(4, m_updateContent);
        take(5, m_downloadUrl);
        take(6, m_updateType);
        if (fields.size() > 7)
            set_keyword(fields[7].c_str());
    }
    // Web addresses, here that of the download, stay out of the log.
    const std::pair<const char*, std::string> known[] = {
        {"loginIp", web::orEmpty(get_loginIP())},
        {"loginPort", web::orEmpty(get_loginPort())},
        {"the _brandID", std::to_string(get_brandID())},
        {"the _updatType", web::orEmpty(get_updatType())},
        {"the _version", web::orEmpty(get_version())},
        {"the _updateContent string", web::orEmpty(get_updateContent())},
        {"the keyword string", web::orEmpty(get_keyword())},
    };
    for (const auto& [name, value] : known)
        engine::logf("%s is %s", name, value.c_str());
    // The request had the counters with it.
    if (DataAcq::sharedDataAcq()->get_isupping())
        DataAcq::sharedDataAcq()->clear_DataAcq();
}

void GameDataCache::setRoomList(const unsigned char* data, int length, const char*)
{
    // When the list can't be read, no pictures are asked for.
    if (!readRoomList(data, length))
        return;
    for (const RoomPage& page : roomPages())
        if (!page.url.empty())
            loadRoomPage(page);
}

std::string GameDataCache::mustSignUrl(int room) const
{
    // A copy, because the placeholders are replaced in place. The room keeps its template, so a
    // later call can fill in a newer session.
    std::string url = signUp(room).mustSignUrl;
    return replaceUrlAttribute(url);
}

// Texts such as the user ID are URL-encoded first, so that their special characters don't break
// the address. A placeholder whose value isn't known yet stays in the text, apart from {SESSIONID}
// and {CTCOM}, which are filled in on every call.
std::string& GameDataCache::replaceUrlAttribute(std::string& url) const
{
    const auto fill = [&url](const char* place, const std::string& value) {
        CBaseFunc::replace(url, place, value.c_str());
    };
    if (get_userID()) {
        const std::string userId = EncodeURL(fromServerText(get_userID()));
        fill("[USERNAME]", userId);
        fill("{USERID}", userId);
    }
    fill("{SESSIONID}", EncodeURL(web::tempSession()));
    const uint32_t area = get_brandID();
    const uint32_t number = get_numericID();
    if (number) {
        fill("[NUMBERID]", std::to_string(number));
        fill("{NUMID}", std::to_string(number));
    }
    if (get_ptID())
        fill("{PTID}", EncodeURL(fromServerText(get_ptID())));
    if (area)
        fill("{AREAID}", std::to_string(area));
    if (get_gameID())
        fill("{GAMEID}", get_gameID());
    // The points belong to a player record, which is looked up by area and number together.
    if (area && number) {
        PlayerInfo user;
        playerInfoForBrand(area, number, user);
        fill("{JF}", std::to_string(user.points));
    }
    std::string phone;
    SysFunc::LoadStringData("KW_DX_USER_PHONE", phone);
    fill("{CTCOM}", isTelecomNumber(phone) ? "1" : "0");
    return url;
}

void GameDataCache::keepFigures() const
{
    PlayerInfo user;
    if (!playerInfoForBrand(get_brandID(), get_numericID(), user))
        return;
    // The first operand is widened, so the whole sum is done in 64 bits and four large counts
    // can't overflow it. 6 wins, 3 losses and 1 draw give 10, and the win rate is that of 6 in 10.
    const int64_t total = int64_t{user.wins} + user.losses + user.draws + user.escapes;
    SysFunc::SaveStringData("KW_GUI_USER_INFO_PTID",
                            GetFormatString("%d.%d", user.areaId, user.numberId));
    SysFunc::SaveStringData("KW_GUI_USER_INFO_WIN", percentOf(user.wins, total).c_str());
    SysFunc::SaveStringData("KW_GUI_USER_INFO_GAME_COUNT",
                            GetFormatString("总 %d 胜 %d 负 %d 平 %d 逃 %d", int(total), user.wins,
                                            user.losses, user.draws, user.escapes));
}

std::string GameDataCache::md5Data(const char* text)
{
    // An MD5 digest has 16 bytes, which become the 32 digits. The text must not be null and ends
    // at its first zero byte.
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
    // The whole text must match, so "4.4" counts as unknown and gives 1200. The position makes the
    // number: "3" gives 1201, "6" gives 1203 and "15" gives 1212. A new version therefore belongs
    // at the end of the list.
    const auto found = std::find(std::begin(known), std::end(known), version);
    return found == std::end(known) ? unknown : unknown + 1 + (found - std::begin(known));
}

bool check_ip_port(const char* text)
{
    // Looks at the form alone, not at the size of the numbers. A host name fails because of its
    // letters, an empty text because it has no dots. The text must not be null.
    const std::string_view address(text);
    return address.find_first_not_of("0123456789.:") == std::string_view::npos &&
           std::count(address.begin(), address.end(), '.') == 3 &&
           std::count(address.begin(), address.end(), ':') == 1;
}
