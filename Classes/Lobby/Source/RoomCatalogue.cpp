/*
 * Turns the XML of the room list into the rooms, sign-up data and area settings that RoomCatalogue
 * holds. The bytes go through parseXml, where canBeParsed looks them over before TinyXML does;
 * readRoomList then walks the areas, readArea the rooms of one area and readRoom the attributes of
 * one room. m_rooms and m_signUps grow together, so one position serves both. The keyword has to
 * be set before readRoomList. Of the game list only the number of areas is kept.
 */
#include "RoomCatalogue.h"

#include "BaseFunc.h"
#include "Log.h"
#include "ServerText.h"

#include <tinyxml.h>

#include <algorithm>
#include <cctype>
#include <memory>
#include <optional>
#include <string_view>

namespace {

// A few kilobytes can name a million of them. The game would stand still for minutes, and each area
// may leave a picture on the player's disk.
constexpr size_t kMostAreas = 100;
// Holds for the whole list, not for each area: readArea compares it with m_rooms, which also has
// the rooms of the areas before.
constexpr size_t kMostRooms = 2000;

std::string attribute(const TiXmlElement& element, const char* name)
{
    // Attribute gives null for a missing attribute, and a std::string must not be made from null.
    const char* value = element.Attribute(name);
    return value ? value : "";
}

// The parser calls itself for every element inside another, so that a text of opening tags alone
// would use up the stack, and compares each attribute of a tag with all others, which takes minutes
// when there are many. Lists of areas and rooms have three levels.
bool canBeParsed(const std::string& xml)
{
    constexpr int limit = 32;
    constexpr size_t longestTag = 1 << 16;
    int depth = 0;
    // find gives npos at the end, which also ends the loop when a comment is never closed.
    for (size_t at = xml.find('<'); at < xml.size(); at = xml.find('<', at)) {
        const auto kind = static_cast<unsigned char>(xml[at + 1]);
        const bool isElement = std::isalpha(kind) || kind == '_' || kind >= 127;
        if (xml.compare(at, 4, "<!--") == 0) {
            at = xml.find("-->", at + 4);
        } else if (xml.compare(at, 9, "<![CDATA[") == 0) {
            at = xml.find("]]>", at);
        } else if (kind == '?' && at != xml.find('<')) {
            return false; // quotes in a declaration could hide what the parser sees
        } else if (!isElement) {
            // The floor of 0 keeps surplus closing tags from making room for deeper nesting later
            // on.
            depth = std::max(depth - (kind == '/'), 0);
            at = xml.find('>', at);
        } else {
            // A '>' inside quotes belongs to a value, so the tag ends at the first one outside
            // them.
            const size_t begin = at;
            for (char quote = 0; at < xml.size() && (quote || xml[at] != '>'); ++at)
                if (xml[at] == quote)
                    quote = 0;
                else if (!quote && (xml[at] == '"' || xml[at] == '\''))
                    quote = xml[at];
            // An element with '/' right before its '>' closes itself and adds no level. 32 open
            // elements pass; the 33rd is refused.
            if (at - begin > longestTag || (xml[at - 1] != '/' && ++depth > limit))
                return false;
        }
    }
    return true;
}

// Null when the text is no XML.
std::unique_ptr<TiXmlDocument> parseXml(const unsigned char* data, int length)
{
    if (!data || length <= 0)
        return nullptr;
    std::string text(reinterpret_cast<const char*>(data), length);
    // When the last character is cut the parser reads past the end. More zeros stop it there.
    text.append(4, '\0');
    if (!canBeParsed(text)) {
        engine::log("RoomList : can't be read: a tag is too long, or lies too deep");
        return nullptr;
    }
    auto document = std::make_unique<TiXmlDocument>();
    document->Parse(text.c_str());
    // The callers use RootElement() without a check, so a document without a root counts as
    // unreadable.
    if (!document->Error() && document->RootElement())
        return document;
    engine::logf("RoomList : can't be read, line %d: %s", document->ErrorRow(),
                 document->ErrorDesc());
    return nullptr;
}

int areaCount(const TiXmlDocument& list)
{
    int count = 0;
    const TiXmlElement* area = list.RootElement()->FirstChildElement();
    for (; area; area = area->NextSiblingElement())
        ++count;
    return count;
}

} // namespace

void RoomCatalogue::setGameList(const unsigned char* data, int length, const char*)
{
    const auto document = parseXml(data, length);
    // A text that can't be read sets the count to 0 instead of keeping the old one.
    m_gameListAreas = document ? areaCount(*document) : 0;
}

bool RoomCatalogue::readRoomList(const unsigned char* data, int length)
{
    const auto document = parseXml(data, length);
    if (!document || !m_keyword.get())
        return false;
    engine::logf("RoomList : %d bytes", length);
    // From here on the old list is gone, so whatever can refuse the text has to come before.
    clearRoomList();
    // Counts all areas, also those past kMostAreas that the loop leaves out.
    m_roomListAreas = areaCount(*document);
    int areaIndex = 0;
    const TiXmlElement* area = document->RootElement()->FirstChildElement();
    // Each readArea adds one entry to m_roomPages, so its size tells how many areas have been
    // read. areaIndex can't tell: it doesn't count areas without a keyword.
    for (; area && m_roomPages.size() < kMostAreas; area = area->NextSiblingElement()) {
        readArea(*area, areaIndex);
        // An area without a keyword shares its number with the next one that has a keyword: with,
        // without, with gives 0, 1, 1.
        if (area->Attribute("keyword"))
            ++areaIndex;
    }
    return true;
}

// Activities, matches and hidden rooms stay. Their parse methods decide when those are replaced.
void RoomCatalogue::clearRoomList()
{
    m_rooms.clear();
    m_roomCounts.clear();
    m_roomNameTexts.clear();
    m_roomPages.clear();
    m_signUps.clear();
}

// An area without a keyword has only its own attributes to tell. Those come first: they may hide
// rooms.
void RoomCatalogue::readArea(const TiXmlElement& area, int areaIndex)
{
    set_treeID(area.Attribute("treeid"));
    set_nodeID(area.Attribute("nodeid"));
    parseActivitiesList(area.Attribute("config"));
    parseRoomPageGuiUrl(areaIndex, area.Attribute("comroom"));
    set_isHideShopBtn(area.Attribute("hideshopbtn"));
    parseMatchInfo(area.Attribute("matchconfig"));
    parseTVMatchInfo(area.Attribute("tvmatchconfig"));
    parseMatchs(area.Attribute("matchs"));
    parseHideGuis(area.Attribute("hidegui"));

    const char* keyword = area.Attribute("keyword");
    if (!keyword)
        return;
    const std::vector<int32_t>& hidden = m_hiddenRooms[areaIndex];
    int32_t roomIndex = 0;
    const TiXmlElement* room = area.FirstChildElement();
    // roomIndex counts hidden rooms too, as their numbers mean places in the server's list. With
    // room 1 hidden, rooms 0 and 2 are read and become neighbours in m_rooms.
    for (; room && m_rooms.size() < kMostRooms; room = room->NextSiblingElement(), ++roomIndex)
        if (std::find(hidden.begin(), hidden.end(), roomIndex) == hidden.end())
            readRoom(*room, areaIndex, keyword);
}

void RoomCatalogue::readRoom(const TiXmlElement& element, int areaIndex, const char* keyword)
{
    RoomInfoX room;
    room.caption = fromServerText(element.Attribute("caption"));
    room.maxPlayers = CBaseFunc::ston(attribute(element, "maxplayers"));
    room.keyword = keyword;
    room.area = areaIndex;
    // One value for the whole catalogue: the last room read decides.
    m_playType = CBaseFunc::ston(attribute(element, "playtype"));

    // Added with or without a match, to keep m_signUps in step with m_rooms.
    SignUp& signUp = m_signUps.emplace_back();
    const std::string matchId = attribute(element, "matchid");
    const std::string matchName = attribute(element, "matchname");
    if (!matchId.empty() && !matchName.empty()) {
        signUp.matchId = matchId;
        signUp.matchName = fromServerText(matchName.c_str());
    }
    signUp.matchSignUrl = attribute(element, "signurl2");
    // Comes before the check of the attributes below, whose message shows the room name found
    // here.
    readRoomOptions(attribute(element, "config2"), room, signUp);

    const TiXmlAttribute* entry = element.FirstAttribute();
    for (; entry; entry = entry->Next())
        if (entry->NameTStr() != "caption")
            room.attributes.emplace(entry->Name(), entry->Value());
    for (const char* name : {"id", "ip", "port"})
        if (attribute(element, name).empty())
            engine::logf("RoomList : room \"%s\" has no \"%s\" and can't be entered",
                         room.roomName.c_str(), name);
    m_rooms.push_back(std::move(room));
}

// Sorts each part by the key it starts with. For the two addresses an empty value counts as found,
// too, which is why they are optional. Of several room names the last one stays.
void RoomCatalogue::readRoomOptions(const std::string& options, RoomInfoX& room, SignUp& signUp)
{
    // The first address of each kind counts.
    std::optional<std::string> needSignUrl, mustSignUrl;
    Texts parts;
    CBaseFunc::stovs(options, ";", parts);
    for (const std::string& part : parts) {
        const auto valueOf = [&part](std::string_view key, std::string& value) {
            if (!part.starts_with(key))
                return false;
            value = part.substr(key.size());
            return true;
        };
        std::string value;
        // "a={AREAID}" becomes "a=%s". After that only their order tells the places apart.
        if (!needSignUrl && valueOf("popupurl=", value)) {
            for (const char* place : {"{NUMBERID}", "{AREAID}", "{MATCHID}"})
                CBaseFunc::replace(value, place, "%s");
            needSignUrl = value;
        } else if (valueOf("roomname=", value)) {
            room.roomName = fromServerText(value.c_str());
        } else if (!mustSignUrl && valueOf("mustsign=", value)) {
            mustSignUrl = value;
        } else if (valueOf("name=", value)) {
            // One entry for each such part, not for each room, so positions here need not match
            // m_rooms.
            m_roomNameTexts.push_back(fromServerText(value.c_str()));
        }
    }
    signUp.needSignUrl = needSignUrl.value_or("");
    signUp.mustSignUrl = mustSignUrl.value_or("");
}

// Takes a position as getRoomIndex gives it. Outside the list the result is an empty SignUp.
RoomCatalogue::SignUp RoomCatalogue::signUp(int room) const
{
    return room >= 0 && room < std::ssize(m_signUps) ? m_signUps[room] : SignUp();
}

// Adds up the rooms of all areas with a smaller number. With three rooms in area 0, room 1 of area
// 1 stands at 3 + 1 = 4. This needs the areas in ascending order, as readRoomList adds them, and a
// room number that leaves out hidden rooms. The result isn't checked against the number of rooms.
int RoomCatalogue::getRoomIndex(int area, int room) const
{
    return room + static_cast<int>(
                      std::count_if(m_rooms.begin(), m_rooms.end(),
                                    [area](const RoomInfoX& other) { return other.area < area; }));
}

void RoomCatalogue::printListData() const
{
    engine::logf("game list: %d areas, room list: %d areas with %zu rooms, play type %d",
                 m_gameListAreas, m_roomListAreas, m_rooms.size(), m_playType);
}
