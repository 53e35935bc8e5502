/*
 * Checks how a room list gets from the server into the cache. The RoomListTest cases hand XML to
 * the cache and look at the rooms, sign-ups, addresses and shell calls that come out, including
 * lists that have to be refused or cut off. The RoomListFile cases cover the step before: a packed
 * list is announced with its size, appended piece by piece and unpacked once it is whole. The
 * cache is a shared object, so the fixture sets it up anew before each case.
 */
#include "GameDataCache.h"
#include "JavaShell.h"
#include "LobbyData.h"
#include "RoomListFile.h"

#include <gmock/gmock.h>
#include <zlib.h>

namespace {

using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;
using testing::Not;

class RoomListTest : public WithRecordingShell
{
protected:
    // The keyword has to be set before a list is read: without one a list is refused, and it
    // becomes the ending of the names under which addresses are saved, such as
    // KW_DATA_URL_FILLUP_vmj.
    RoomListTest()
    {
        LobbyData::LoadConfigXml();
        m_cache.init();
        m_cache.set_keyword("vmj");
    }

    void read(const std::string& xml)
    {
        m_cache.setRoomList(reinterpret_cast<const unsigned char*>(xml.data()), xml.size(), "GBK");
    }

    // Gives the ids in the order of the cache. A room without an id would end the test with an
    // exception, so the lists here give every room one.
    std::vector<std::string> roomIds() const
    {
        std::vector<std::string> ids;
        for (const RoomInfoX& room : m_cache.rooms())
            ids.push_back(room.attributes.at("id"));
        return ids;
    }

    GameDataCache& m_cache = *GameDataCache::sharedCache();
};

// 大厅, 新手, 高手 and 杯 as the servers write them.
const std::string kThreeAreas =
    "<?xml version=\"1.0\" encoding=\"GBK\"?><list>"
    "<area treeid=\"7\" nodeid=\"70\" config=\"actname=\xB1\xAD;acturl=http://a/;"
    "urlannounce=http://n/%E4?t=%d###acttime=1\" hidegui=\"1.0;100001;KW_SHOP;1-0'0-1\">"
    "<room id=\"none\" maxplayers=\"9\"/></area>"
    "<area keyword=\"vmj\" treeid=\"8\" nodeid=\"80\" comroom=\"http://p/1.png\""
    " matchs=\"signurl=http://s/;testurl=http://t/\">"
    "<room id=\"11\" ip=\"10.0.0.1\" port=\"14100\" caption=\"\xB4\xF3\xCC\xFC\" maxplayers=\"400\""
    " playtype=\"1\" signurl2=\"http://m/?%s\" matchid=\"5\" matchname=\"\xB1\xAD\""
    " config2=\"roomname=\xD0\xC2\xCA\xD6;popupurl=http://c/?n={NUMBERID}&amp;a={AREAID};"
    "popupurl=http://no/;mustsign=http://u/?s={SESSIONID};name=\xB8\xDF\xCA\xD6\"/>"
    "<room id=\"12\" maxplayers=\"1\"/>"
    "<room id=\"13\" matchid=\"6\"/></area>"
    "<area keyword=\"other\"><room id=\"21\"/><room id=\"22\" playtype=\"2\"/></area>"
    "</list>";

TEST_F(RoomListTest, ReadsAreasAndRooms)
{
    // The version in the first part of hidegui is this same 1.0. The pairs 1-0 and 0-1 at its end
    // then hide rooms 12 and 21.
    answer("GetInfoFormJava2", "1.0");
    read(kThreeAreas);
    // Hidden are the second room of the first area with a keyword and the first of the next.
    EXPECT_THAT(roomIds(), ElementsAre("11", "13", "22"));
    // The area comes first, then the place among its visible rooms. Area 1 has just room 22 left,
    // at index 2 of the whole list; place 1 in area 0 is room 13, at index 1.
    EXPECT_EQ(2, m_cache.getRoomIndex(1, 0));
    EXPECT_EQ(1, m_cache.getRoomIndex(0, 1));
    // Room 11 says 1 and room 22, which is read later, says 2.
    EXPECT_EQ(2, m_cache.get_playType());
    EXPECT_EQ(nullptr, m_cache.get_treeID());
    EXPECT_THAT(m_cache.hiddenGuis(), ElementsAre("KW_SHOP"));

    const RoomInfoX& room = m_cache.rooms()[0];
    EXPECT_EQ("大厅", room.caption);
    EXPECT_EQ("新手", room.roomName);
    EXPECT_EQ("vmj", room.keyword);
    EXPECT_EQ(400, room.maxPlayers);
    // Areas are counted from the first one with a keyword, so the area in front of it, whose room
    // isn't listed either, takes no number.
    EXPECT_EQ(0, room.area);
    EXPECT_EQ("10.0.0.1", room.attributes.at("ip"));
    // The caption has a field of its own and is taken out of the attributes, while the ip stays
    // there.
    EXPECT_EQ(0u, room.attributes.count("caption"));
    EXPECT_EQ(0, m_cache.rooms()[1].maxPlayers);

    const auto hasNone = FieldsAre("", "", "", "", "");
    // Of two popupurl entries the first counts. Its {NUMBERID} and {AREAID} become %s, but
    // {SESSIONID} in the must-sign address stays until that address is asked for. Rooms without
    // sign-up data still get a blank entry, so that the indexes match those of the rooms.
    EXPECT_THAT(m_cache.signUps(), ElementsAre(FieldsAre("5", "杯", "http://c/?n=%s&a=%s",
                                                         "http://m/?%s", "http://u/?s={SESSIONID}"),
                                               hasNone, hasNone));
    EXPECT_THAT(m_cache.roomNameTexts(), ElementsAre("高手"));
    // One entry for each area, the one without a keyword included, and empty where there is no
    // picture.
    EXPECT_THAT(m_cache.roomPageUrls(), ElementsAre("", "http://p/1.png", ""));
    EXPECT_EQ("http://t/", m_cache.signUpCheckUrl());
    EXPECT_EQ("http://s/", m_cache.secondSignUpUrl());

    ASSERT_EQ(1u, m_cache.activities().size());
    EXPECT_STREQ("杯", m_cache.activities()[0].name);
    EXPECT_STREQ("http://a/", m_cache.activities()[0].url);

    const std::string told = calls();
    // The value ends at the ###, and its percent signs are passed on untouched.
    EXPECT_THAT(told, HasSubstr("SaveStringData(KW_DATA_URL_ANNOUNCE_vmj, http://n/%E4?t=%d)"));
    // The picture is saved under number 0 although its address stands at position 1 in the list
    // above.
    EXPECT_THAT(told, HasSubstr("SaveStringData(KW_BTN_PANEL_0, http://p/1.png)"));
    EXPECT_THAT(told, HasSubstr("WebInvoke_toJava(http://p/1.png, KW_BTN_PANEL_0"));
}

TEST_F(RoomListTest, ASecondListReplacesTheFirst)
{
    answer("GetInfoFormJava2", "1.0");
    read(kThreeAreas);
    m_cache.setRoomNum("0:101:12");
    // The shell now claims that this picture's address was saved before, which is why no download
    // may follow.
    answer("LoadStringData", "http://p/1.png");
    // Forgets the calls of the first list. Its download would otherwise be found by the check
    // below.
    calls();
    // The elements have other names here and are still understood, so it's their depth that
    // counts. Room 2 is the second room of area 0 and falls under the pair 0-1 of the first list.
    read("<l><a keyword='x' comroom='http://p/1.png' hidegui='1.0;100001;;0'>"
         "<r id='1'/><r id='2'/></a></l>");
    // What is hidden was settled by the first list, and the picture is here already.
    EXPECT_THAT(roomIds(), ElementsAre("1"));
    EXPECT_THAT(m_cache.signUps(), ElementsAre(FieldsAre("", "", "", "", "")));
    EXPECT_THAT(calls(), Not(HasSubstr("WebInvoke_toJava")));
    std::vector<std::string> counts;
    m_cache.getRoomsNum(counts);
    // The counts belonged to the rooms of the first list and go with them.
    EXPECT_TRUE(counts.empty());
    // Lists without a word on activities leave them.
    EXPECT_EQ(1u, m_cache.activities().size());
}

TEST_F(RoomListTest, AnUnusableListChangesNothing)
{
    // This list is good. Its one room has to survive everything that follows.
    read("<l><a keyword='x'><r id='1'/></a></l>");
    // A million open elements would exhaust the stack of a reader that calls itself for each
    // level.
    std::string deep, hidden = "<l>";
    for (int i = 0; i < 1000000; ++i)
        deep += "<a>";
    // The end tags inside the comment and the attribute aren't real. Whoever counts them believes
    // the list to be shallow, while it is a hundred thousand levels deep.
    for (int i = 0; i < 100000; ++i)
        hidden += "<!-- </l></l> --><l b='</l>'>";
    // The first two again try to mislead a count of levels, with end tags before anything is open
    // and inside declarations. The third is well formed and flat, but has ten thousand attributes
    // on one element; if it were accepted, room 1 would be gone.
    std::string closedBefore, declared = "<l>", wide = "<l><a keyword='y'";
    for (int i = 0; i < 10000; ++i)
        wide += " a" + std::to_string(i) + "=''";
    for (int i = 0; i < 200000; ++i)
        closedBefore += "</x>";
    for (int i = 0; i < 100000; ++i)
        declared += "<?xml version='</l></l>'?><l>";
    for (const std::string& xml : {std::string(), std::string("no list"), std::string("<l><a>"),
                                   std::string("<l><a keyword='y'></l>"), deep, hidden,
                                   closedBefore + deep, declared, wide + "/></l>"})
        read(xml);
    m_cache.setRoomList(nullptr, 10, "GBK");
    EXPECT_THAT(roomIds(), ElementsAre("1"));

    // Without a keyword even a well-formed list is refused.
    m_cache.set_keyword(nullptr);
    read("<l><a keyword='x'><r id='2'/></a></l>");
    EXPECT_THAT(roomIds(), ElementsAre("1"));
}

TEST_F(RoomListTest, AnEndlessListIsCutOff)
{
    std::string areas = "<l>", rooms = "<l><a keyword='x'>";
    for (int i = 0; i < 1000; ++i)
        areas += "<a comroom='http://p/1.png'/>";
    read(areas + "</l>");
    // A thousand areas are cut to 100, and below, five thousand rooms to 2000. The rest is dropped
    // and the list still counts.
    EXPECT_EQ(100u, m_cache.roomPageUrls().size());
    for (int i = 0; i < 5000; ++i)
        rooms += "<r id='1'/>";
    read(rooms + "</a></l>");
    EXPECT_EQ(2000u, m_cache.rooms().size());
    calls();
    // Here the later of two equal names wins, and the earlier address isn't saved at all.
    read("<l><a config='urlfillup=http://a/;urlfillup=http://b/'/></l>");
    const std::string told = calls();
    EXPECT_THAT(told, HasSubstr("SaveStringData(KW_DATA_URL_FILLUP_vmj, http://b/)"));
    EXPECT_THAT(told, Not(HasSubstr("SaveStringData(KW_DATA_URL_FILLUP_vmj, http://a/)")));
}

// At login the room list comes before the session that its addresses want.
TEST_F(RoomListTest, MustSignAddressesAreFilledWhenTheyAreRead)
{
    read(kThreeAreas);
    // The first four bytes are read as a number with the low byte first, so 1, 0, 0, 0 gives
    // 00000001. The braces around the id are escaped as %7B and %7D.
    const unsigned char session[16] = {1};
    m_cache.setTempSession(session, sizeof session);
    EXPECT_EQ("http://u/?s=%7B00000001-0000-0000-0000-000000000000%7D", m_cache.mustSignUrl(0));
    EXPECT_EQ("", m_cache.mustSignUrl(1));
    EXPECT_EQ("", m_cache.mustSignUrl(-1));
    EXPECT_EQ("", m_cache.mustSignUrl(99));
}

// compressBound gives the largest size that the result may have; compress puts the real one into
// size, and the rest is cut off.
std::vector<uint8_t> packed(const std::string& text)
{
    uLongf size = compressBound(text.size());
    std::vector<uint8_t> bytes(size);
    compress(bytes.data(), &size, reinterpret_cast<const Bytef*>(text.data()), text.size());
    bytes.resize(size);
    return bytes;
}

TEST(RoomListFile, ComesInPieces)
{
    std::string list;
    // The changing numbers keep the text from shrinking into a single piece of 3000 bytes.
    for (int i = 0; i < 20000; ++i)
        list += "<room id='" + std::to_string(i * 7919) + "'/>";
    const std::vector<uint8_t> bytes = packed(list);
    RoomListFile file;
    file.begin(bytes.size());
    for (size_t at = 0; at < bytes.size(); at += 3000) {
        // Before each piece, the last one included, the file must not count as whole.
        EXPECT_FALSE(file.isWhole());
        ASSERT_TRUE(file.append(bytes.data() + at, std::min<size_t>(3000, bytes.size() - at)));
    }
    EXPECT_TRUE(file.isWhole());
    std::string text;
    EXPECT_TRUE(file.unpack(text));
    EXPECT_EQ(list, text);
}

TEST(RoomListFile, RefusesWrongSizesDamageAndBombs)
{
    std::vector<uint8_t> bytes = packed("<list/>");
    const uint32_t size = bytes.size();
    std::string text;
    RoomListFile file;

    // One byte more is announced than comes. Two further bytes would go past that size by one and
    // are refused.
    file.begin(size + 1);
    EXPECT_TRUE(file.append(bytes.data(), size));
    EXPECT_FALSE(file.isWhole());
    EXPECT_FALSE(file.append(bytes.data(), 2));

    // A new begin forgets the earlier bytes. The piece that is too long is refused as a whole, so
    // the shorter one still fits; the file then has its announced size, but the packed data lacks
    // its last byte.
    file.begin(size - 1);
    EXPECT_FALSE(file.append(bytes.data(), size));
    EXPECT_TRUE(file.append(bytes.data(), size - 1));
    EXPECT_FALSE(file.unpack(text));

    // A size like this is not accepted at all, so even a small piece finds no room.
    file.begin(0xFFFFFFFF);
    EXPECT_FALSE(file.append(bytes.data(), size));

    // The size is right and one byte in the middle is changed, so the damage shows up on
    // unpacking.
    bytes[5] ^= 0x55;
    file.begin(size);
    EXPECT_TRUE(file.append(bytes.data(), size));
    EXPECT_FALSE(file.unpack(text));

    // Two mebibytes of blanks pack into a few kilobytes. The small file is accepted, and the limit
    // on the unpacked text has to stop it.
    bytes = packed(std::string(2 << 20, ' '));
    file.begin(bytes.size());
    EXPECT_TRUE(file.append(bytes.data(), bytes.size()));
    EXPECT_FALSE(file.unpack(text));
    EXPECT_EQ("", text);
}

} // namespace
