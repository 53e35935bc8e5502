/*
 * Reads the small text formats in which the services send matches, activities, hidden controls and
 * room counts, and keeps the results in the cache. Several parsers convert the text to UTF-8 and
 * pass it to eachValue, which finds the key of each part and hands over its position, so a
 * parser's key list and its targets must have the same order. An empty text mostly leaves the
 * former values alone. Some addresses go to the key-value store instead of the cache, under names
 * that end in the current keyword. The rest fills user values into web addresses and restores
 * shortened nicknames.
 */
#include "GameDataCache.h"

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
#include <span>
#include <string_view>

namespace {

using Texts = GameDataCache::Texts;

bool isEmpty(const char* text)
{
    return !text || !*text;
}

Texts split(const std::string& text, const char* separator)
{
    Texts pieces;
    CBaseFunc::stovs(text, separator, pieces);
    return pieces;
}

// Takes a span so that a caller can search a part of a list, as set_isHideShopBtn does behind the
// version.
bool holds(std::span<const std::string> texts, const std::string& text)
{
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

std::string channel()
{
    std::string channel;
    LobbyData::sharedLobbyData()->GetChannelType(channel);
    return channel;
}

// "key=value;key=value". The services' own rule: the first of the keys that a part holds anywhere
// decides, and the value begins behind as many characters as that key has.
template <class Take>
void eachValue(const std::string& text, std::span<const char* const> keys, Take take)
{
    for (const std::string& part : split(text, ";")) {
        // The order of the keys matters: when a part contains two of them, the one that is earlier
        // in the list wins, wherever it stands in the part.
        const auto key = std::find_if(keys.begin(), keys.end(), [&part](const char* name) {
            return part.find(name) != std::string::npos;
        });
        // A part without a known key is dropped. "matname=Cup" loses the 8 characters of its key
        // and gives "Cup". A part that holds the key is at least as long, so substr can't throw.
        if (key != keys.end())
            take(key - keys.begin(), part.substr(std::strlen(*key)));
    }
}

// A text that is too long for the field is cut, but never inside a character.
template <size_t Size> void setUtf8(char (&field)[Size], const std::string& text)
{
    // One byte stays free for the closing zero.
    size_t length = std::min(text.size(), Size - 1);
    // Looks at the first byte that would be cut off. While that is a continuation byte, the cut
    // lies inside a character and moves back. In a field of 128 bytes, a three-byte character that
    // begins at 125 moves the length from 127 to 125. A text that fits is not touched.
    while (length < text.size() && length > 0 && (text[length] & 0xC0) == 0x80)
        --length;
    // std::string::copy writes no closing zero, so the cleared field supplies it.
    std::memset(field, 0, Size);
    text.copy(field, length);
}

// How the first three digits of a mobile number are written in a nickname.
std::string prefixDigits(char code)
{
    // Code and digits belong together by position: 'A' is 130, 'K' is 150, '0' is 180 and '!' is
    // 147. New pairs must go to the same place in both lists; the assertion compares just the
    // lengths.
    constexpr std::string_view codes = "ABCDEFGHIJKLMNOPQRST0123456789)!";
    constexpr int digits[] = {130, 131, 132, 133, 134, 135, 136, 137, 138, 139, 150,
                              151, 152, 153, 154, 155, 156, 157, 158, 159, 180, 181,
                              182, 183, 184, 185, 186, 187, 188, 189, 145, 147};
    static_assert(codes.size() == std::size(digits));
    const size_t index = codes.find(code);
    return index == std::string_view::npos ? "" : std::to_string(digits[index]);
}

bool isTelecomNumber(const std::string& phone)
{
    const std::string prefixes[] = {"133", "153", "180", "181", "189"};
    return phone.size() > 3 && holds(prefixes, phone.substr(0, 3));
}

} // namespace

void GameDataCache::parseMatchs(const char* text)
{
    static constexpr const char* keys[] = {"testurl=", "signurl="};
    // In the order of the keys. A key that the text lacks leaves its former address in place.
    std::string* const targets[] = {&m_signUpCheckUrl, &m_secondSignUpUrl};
    eachValue(fromServerText(text), keys,
              [&targets](size_t key, std::string value) { *targets[key] = std::move(value); });
}

void GameDataCache::parseActivitiesList(const char* text)
{
    static constexpr const char* keys[] = {
        "acturl=",          "actname=",           "acttime=",
        "urlroominfo=",     "urlproductlistand=", "urlproductlistios=",
        "urlfillup=",       "urlannounce=",       "urlregister=",
        "urldailypresent=", "urlsignin="};
    // Of the keys behind the third.
    static constexpr const char* addressKeys[] = {
        "KW_DATA_URL_ROOMINFO", "KW_DATA_URL_PROLISTAND", "KW_DATA_URL_PROLISTIOS",
        "KW_DATA_URL_FILLUP",   "KW_DATA_URL_ANNOUNCE",   "KW_DATA_URL_REGISTER",
        "KW_DATA_URL_DAILYPRE", "KW_DATA_URL_SIGNIN"};
    if (isEmpty(text))
        return;
    // From here on the old list is gone, even if no group below turns out to be complete.
    m_activities.clear();
    // The keyword becomes part of the names under which addresses are stored, so it has to be set
    // before this text is read. With "abc" the room information goes to
    // "KW_DATA_URL_ROOMINFO_abc".
    const std::string keyword = get_keyword() ? get_keyword() : "";
    for (const std::string& group : split(fromServerText(text), "###")) {
        // New for each group, so that an activity can't inherit a value from the one before.
        std::string values[3];
        eachValue(group, keys, [&](size_t key, const std::string& value) {
            // Keys 0 to 2 describe the activity. The others are addresses: key 3, "urlroominfo=",
            // belongs to the first name in addressKeys.
            if (key < std::size(values)) {
                values[key] = value;
                return;
            }
            const std::string name = addressKeys[key - std::size(values)] + ("_" + keyword);
            SysFunc::SaveStringData(name.c_str(), value.c_str());
        });
        // An activity needs an address and a name, but its time may be empty. A group of mere
        // service addresses ends here, with those already stored.
        if (values[0].empty() || values[1].empty())
            continue;
        cfgActivity& activity = m_activities.emplace_back();
        setUtf8(activity.url, values[0]);
        setUtf8(activity.name, values[1]);
        setUtf8(activity.time, values[2]);
    }
}

void GameDataCache::parseRoomPageGuiUrl(int area, const char* url)
{
    // An empty address gets its entry as well, so the list grows by one with each call and
    // positions keep their meaning.
    m_roomPageUrls.emplace_back(url ? url : "");
    if (isEmpty(url))
        return;
    const std::string key = GetFormatString("KW_BTN_PANEL_%d", area);
    // An address that is already stored under this area's key means that its picture has been
    // asked for before.
    std::string known;
    if (SysFunc::LoadStringData(key.c_str(), known) && known == url)
        return;
    SysFunc::SaveStringData(key.c_str(), url);
    WebInvoke::downLoadURLToPng(url, key.c_str());
}

void GameDataCache::parseMatchInfo(const char* text)
{
    static constexpr const char* keys[] = {"maturl=", "matname="};
    if (isEmpty(text))
        return;
    // The list holds one match at most. A text without an address or a name leaves it empty.
    m_matches.clear();
    std::string values[2];
    eachValue(fromServerText(text), keys,
              [&values](size_t key, const std::string& value) { values[key] = value; });
    if (values[0].empty() || values[1].empty())
        return;
    cfgMatch& match = m_matches.emplace_back();
    setUtf8(match.url, values[0]);
    setUtf8(match.name, values[1]);
}

void GameDataCache::parseTVMatchInfo(const char* text)
{
    static constexpr const char* keys[] = {"title=",   "basescore=", "orderscore=", "winner1=",
                                           "winner2=", "winner3=",   "winner4=",    "url="};
    if (isEmpty(text))
        return;
    m_tvMatches.clear();
    cfgTVMatch match;
    // Must follow the order of the keys above, because eachValue reports positions.
    std::string* const targets[] = {&match.title,   &match.basescore, &match.orderscore,
                                    &match.winner1, &match.winner2,   &match.winner3,
                                    &match.winner4, &match.url};
    eachValue(fromServerText(text), keys,
              [&targets](size_t key, const std::string& value) { *targets[key] = value; });
    // The title alone decides; the other fields may be empty.
    if (!match.title.empty())
        m_tvMatches.push_back(std::move(match));
}

// Groups of a version and the channels that hide the button in it.
void GameDataCache::set_isHideShopBtn(const char* text)
{
    // The first text that isn't empty settles the matter, even if it doesn't name this version.
    // Later ones are ignored while the flag is set.
    if (isEmpty(text) || m_knowsShopButton)
        return;
    m_knowsShopButton = true;
    for (const std::string& group : split(text, ";")) {
        const Texts items = split(group, "'");
        // For "2.1'A'B;2.2'C", version 2.1 hides the button in the channels A and B, but not in C.
        // The size is tested first because a group without channels has nothing behind its
        // version.
        if (items.size() > 1 && items[0] == web::appVersion() &&
            holds(std::span(items).subspan(1), channel()))
            m_hidesShopButton = true;
    }
}

// "versions;channels;controls;rooms", each a list. A room is "area-room", or "room" in area 0.
void GameDataCache::parseHideGuis(const char* text)
{
    if (isEmpty(text) || m_knowsHidden)
        return;
    m_knowsHidden = true;
    const Texts parts = split(text, ";");
    // A closing ";" may add an empty fifth part. With another number of parts nothing is hidden.
    if (parts.size() != 4 && !(parts.size() == 5 && parts[4].empty()))
        return;
    // Both the version and the channel must be listed, or the controls and rooms don't concern
    // this client.
    if (!holds(split(parts[0], "'"), web::appVersion()) || !holds(split(parts[1], "'"), channel()))
        return;
    for (const std::string& name : split(parts[2], "'"))
        if (!name.empty())
            m_hiddenGuis.push_back(name);
    for (const std::string& item : split(parts[3], "'")) {
        // "3-12" hides room 12 of area 3, and "12" hides room 12 of area 0. An item with more
        // numbers is skipped.
        const Texts numbers = split(item, "-");
        if (numbers.size() == 1)
            m_hiddenRooms[0].push_back(CBaseFunc::ston(numbers[0]));
        else if (numbers.size() == 2)
            m_hiddenRooms[CBaseFunc::ston(numbers[0])].push_back(CBaseFunc::ston(numbers[1]));
    }
}

// "address:port|...|...|version|notes|download|update type|keyword".
void GameDataCache::cacheWebData(const char* reply)
{
    if (!reply) {
        engine::log("cacheWebData is run: no reply");
        readLastLoginData();
        return;
    }
    // Logs the length, not the content.
    engine::logf("cacheWebData is run: %zu bytes", std::strlen(reply));
    constexpr size_t longestAddress = 63;
    Texts fields;
    DivideString(reply, '|', fields);
    if (!fields.empty() && check_ip_port(fields[0].c_str())) {
        // The check above guarantees a colon, so find can't fail and colon + 1 is at most the
        // length of the field.
        const size_t colon = fields[0].find(':');
        set_loginIP(fields[0].substr(0, std::min(colon, longestAddress)).c_str());
        set_loginPort(fields[0].substr(colon + 1, longestAddress).c_str());
        const auto take = [&fields](size_t field, Text& target) {
            // A shorter answer keeps the former value of what it leaves out.
            if (field < fields.size())
                target.set(fields[field].c_str());
        };
        take(3, _version);
        take(4, _updateContent);
        take(5, _downURL);
        take(6, _updatType);
        take(7, m_keyword);
    }
    // The request had the counters with it.
    if (DataAcq::sharedDataAcq()->get_isupping())
        DataAcq::sharedDataAcq()->clear_DataAcq();
}

// Two fields of its own, then pairs of a count and a room.
void GameDataCache::setRoomNum(const char* text)
{
    if (isEmpty(text))
        return;
    Texts fields;
    DivideString(text, ':', fields);
    m_roomCounts.clear();
    // Keeps the counts and skips the rooms: "a:b:12:5:30:6" gives "12" and "30".
    for (size_t i = 2; i < fields.size(); i += 2)
        m_roomCounts.push_back(fields[i]);
}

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
    unsigned char session[16];
    // m_tempSession has to be 16 bytes long, as copy goes by its length and not by that of the
    // array.
    std::copy(m_tempSession.begin(), m_tempSession.end(), session);
    fill("{SESSIONID}", EncodeURL(CAgSessionID(session).StrID()));
    // A number of 0 means that it isn't known, and its placeholders stay.
    if (m_numberId) {
        fill("[NUMBERID]", std::to_string(m_numberId));
        fill("{NUMID}", std::to_string(m_numberId));
    }
    if (get_ptID())
        fill("{PTID}", EncodeURL(fromServerText(get_ptID())));
    if (m_areaId)
        fill("{AREAID}", std::to_string(m_areaId));
    if (get_gameID())
        fill("{GAMEID}", get_gameID());
    if (m_areaId && m_numberId) {
        PlayerInfo user;
        playerInfoForBrand(m_areaId, m_numberId, user);
        fill("{JF}", std::to_string(user.points));
    }
    std::string phone;
    SysFunc::LoadStringData("KW_DX_USER_PHONE", phone);
    fill("{CTCOM}", isTelecomNumber(phone) ? "1" : "0");
    return url;
}

void GameDataCache::GetRealNickName(std::string& name)
{
    // Such a name has a code letter, a dot and at least seven more characters. "K.12345678"
    // becomes "15012345678", because 'K' stands for 150. Other names, and those with an unknown
    // code, stay unchanged.
    if (name.size() <= 8 || name.find('.') != 1)
        return;
    const std::string digits = prefixDigits(name[0]);
    if (!digits.empty())
        CBaseFunc::replace(name, name.substr(0, 2).c_str(), digits.c_str());
}
