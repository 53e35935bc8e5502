/*
 * Reads the texts that readArea hands over for each area, and the answer with the player counts.
 * Activities, matches and addresses go through eachValue, which passes the number of a key and its
 * value on; that number picks the target, so the order in each key table matters. A filled text
 * for activities or matches replaces what an earlier area or list brought. The two texts about
 * hiding work the other way round: the first filled one settles the matter for the object's life,
 * and readArea then skips the rooms it names.
 */
#include "RoomCatalogue.h"

#include "BaseFunc.h"
#include "LobbyData.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "TextCodes.h"
#include "TextField.h"
#include "VerNumber.h"
#include "WebValues.h"

#include <algorithm>
#include <cstring>
#include <span>

// The texts that the areas of a room list carry.

namespace {

using Texts = RoomCatalogue::Texts;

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

bool holds(std::span<const std::string> texts, const std::string& text)
{
    return std::find(texts.begin(), texts.end(), text) != texts.end();
}

// "key=value;key=value". The services' own rule: the first of the keys that a part holds anywhere
// decides, and the value begins behind as many characters as that key has.
template <class Take>
void eachValue(const std::string& text, std::span<const char* const> keys, Take take)
{
    for (const std::string& part : split(text, ";")) {
        // The order of the keys decides, not their place in the part: "acturl=x?actname=y" goes to
        // "acturl=" with the value "x?actname=y".
        const auto key = std::find_if(keys.begin(), keys.end(), [&part](const char* name) {
            return part.find(name) != std::string::npos;
        });
        if (key != keys.end())
            take(key - keys.begin(), part.substr(std::strlen(*key)));
    }
}

} // namespace

// Nothing is cleared first: an address that the text doesn't name keeps its earlier value, even
// one from the list before.
void RoomCatalogue::parseMatchs(const char* text)
{
    static constexpr const char* keys[] = {"testurl=", "signurl="};
    std::string* const targets[] = {&m_signUpCheckUrl, &m_secondSignUpUrl};
    eachValue(fromServerText(text), keys,
              [&targets](size_t key, std::string value) { *targets[key] = std::move(value); });
}

void RoomCatalogue::parseActivitiesList(const char* text)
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
    m_activities.clear();
    // readRoomList demands a keyword, but this method can also be called without one. The names
    // then end in "_".
    const std::string keyword = get_keyword() ? get_keyword() : "";
    std::map<std::string, std::string> addresses; // to store each one once: that takes a while
    for (const std::string& group : split(fromServerText(text), "###")) {
        // New for each group, so that no activity inherits a value from the one before.
        std::string values[3];
        eachValue(group, keys, [&](size_t key, const std::string& value) {
            if (key < std::size(values)) {
                values[key] = value;
                return;
            }
            // Both tables must keep the same order: "urlfillup=" is key 6, and 6 - 3 = 3 picks
            // "KW_DATA_URL_FILLUP". The keyword at the end keeps the addresses of different games
            // apart.
            addresses[addressKeys[key - std::size(values)] + ("_" + keyword)] = value;
        });
        // A group may carry addresses alone. Those are noted by now, and no activity comes of it.
        // A missing time is accepted.
        if (values[0].empty() || values[1].empty())
            continue;
        cfgActivity& activity = m_activities.emplace_back();
        putText(activity.url, values[0]);
        putText(activity.name, values[1]);
        putText(activity.time, values[2]);
    }
    for (const auto& [name, address] : addresses)
        SysFunc::SaveStringData(name.c_str(), address.c_str());
}

void RoomCatalogue::parseRoomPageGuiUrl(int area, const char* url)
{
    // An area without an address gets its entry as well, since readRoomList limits the areas by
    // the size of m_roomPages.
    m_roomPages.push_back({area, url ? url : ""});
}

RoomCatalogue::Texts RoomCatalogue::roomPageUrls() const
{
    Texts urls;
    for (const RoomPage& page : m_roomPages)
        urls.push_back(page.url);
    return urls;
}

void RoomCatalogue::parseMatchInfo(const char* text)
{
    static constexpr const char* keys[] = {"maturl=", "matname="};
    if (isEmpty(text))
        return;
    // Cleared before the values are checked, so a text without address or name leaves no match at
    // all.
    m_matches.clear();
    std::string values[2];
    eachValue(fromServerText(text), keys,
              [&values](size_t key, const std::string& value) { values[key] = value; });
    if (values[0].empty() || values[1].empty())
        return;
    cfgMatch& match = m_matches.emplace_back();
    putText(match.url, values[0]);
    putText(match.name, values[1]);
}

void RoomCatalogue::parseTVMatchInfo(const char* text)
{
    static constexpr const char* keys[] = {"title=",   "basescore=", "orderscore=", "winner1=",
                                           "winner2=", "winner3=",   "winner4=",    "url="};
    if (isEmpty(text))
        return;
    m_tvMatches.clear();
    cfgTVMatch match;
    // In the order of the keys. The pointers lead into match, so it may be moved away only after
    // eachValue is done.
    std::string* const targets[] = {&match.title,   &match.basescore, &match.orderscore,
                                    &match.winner1, &match.winner2,   &match.winner3,
                                    &match.winner4, &match.url};
    eachValue(fromServerText(text), keys,
              [&targets](size_t key, const std::string& value) { *targets[key] = value; });
    if (!match.title.empty())
        m_tvMatches.push_back(std::move(match));
}

// Groups of a version and the channels that hide the button in it.
void RoomCatalogue::set_isHideShopBtn(const char* text)
{
    if (isEmpty(text) || m_knowsShopButton)
        return;
    // Set before anything is compared: a text that names only other versions also settles the
    // question.
    m_knowsShopButton = true;
    for (const std::string& group : split(text, ";")) {
        const Texts items = split(group, "'");
        // With "1.2'a'b;1.3'c" the button is hidden for channels a and b in version 1.2 and for c
        // in 1.3. subspan(1) keeps the version from being taken for a channel.
        if (items.size() > 1 && items[0] == web::appVersion() &&
            holds(std::span(items).subspan(1), configured<&LobbyData::GetChannelType>()))
            m_hidesShopButton = true;
    }
}

// "versions;channels;controls;rooms", each a list. A room is "area-room", or "room" in area 0.
void RoomCatalogue::parseHideGuis(const char* text)
{
    if (isEmpty(text) || m_knowsHidden)
        return;
    m_knowsHidden = true;
    const Texts parts = split(text, ";");
    // A fifth part is accepted only when it is empty, as behind a closing ";".
    if (parts.size() != 4 && !(parts.size() == 5 && parts[4].empty()))
        return;
    if (!holds(split(parts[0], "'"), web::appVersion()) ||
        !holds(split(parts[1], "'"), configured<&LobbyData::GetChannelType>()))
        return;
    for (const std::string& name : split(parts[2], "'"))
        if (!name.empty())
            m_hiddenGuis.push_back(name);
    // "2'1-3" hides room 2 of area 0 and room 3 of area 1. The numbers are those of readArea:
    // areas count only with a keyword, rooms by their place in the server's list. An item with
    // more than two numbers is ignored.
    for (const std::string& item : split(parts[3], "'")) {
        const Texts numbers = split(item, "-");
        if (numbers.size() == 1)
            m_hiddenRooms[0].push_back(CBaseFunc::ston(numbers[0]));
        else if (numbers.size() == 2)
            m_hiddenRooms[CBaseFunc::ston(numbers[0])].push_back(CBaseFunc::ston(numbers[1]));
    }
}

// Two fields of its own, then pairs of a count and a room.
void RoomCatalogue::setRoomNum(const char* text)
{
    if (isEmpty(text))
        return;
    Texts fields;
    DivideString(text, ':', fields);
    m_roomCounts.clear();
    // "x:y:12:0:7:1" leaves "12" and "7". The room fields are passed over, so the counts stand in
    // the order of the answer.
    for (size_t i = 2; i < fields.size(); i += 2)
        m_roomCounts.push_back(fields[i]);
}
