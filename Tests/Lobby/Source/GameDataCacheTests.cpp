/*
 * Feeds the lobby's shared cache with the texts and records that servers send and reads them back
 * through its getters. The cache and the usage counters are singletons that outlive a test, so the
 * fixtures initialise them before each one. Most tests need no platform; those whose result
 * depends on it answer its calls through a recording shell, and the counter test works on a shell
 * that really stores values. The last test joins both singletons: an answer given to the cache
 * clears the counters.
 */
#include "DataAcq.h"
#include "GameDataCache.h"
#include "JavaShell.h"
#include "LobbyData.h"
#include "SysFunc.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Puts the cache on top of any base fixture. The base is constructed first, so a recording shell
// is already there when the configuration is loaded and the cache initialised. The configuration
// has to come before init, which takes its starting values from it.
template <class Shell> class WithCache : public Shell
{
protected:
    WithCache()
    {
        LobbyData::LoadConfigXml();
        m_cache.init();
    }
    GameDataCache& m_cache = *GameDataCache::sharedCache();
};

using CacheTest = WithCache<testing::Test>;
using CacheShellTest = WithCache<WithRecordingShell>;

TEST_F(CacheTest, BeginsWithTheConfiguredValues)
{
    EXPECT_STREQ("127.0.0.1", m_cache.get_loginIP());
    EXPECT_STREQ("14008", m_cache.get_loginPort());
    EXPECT_STREQ("vmj", m_cache.get_keyword());
    EXPECT_EQ(100u, m_cache.get_brandID());
    EXPECT_EQ(7, m_cache.get_areaTypeID());
    EXPECT_STREQ("", m_cache.get_nodeID());
    // Unset is not the same for all texts: this one is null, while the node's is an empty string.
    EXPECT_EQ(nullptr, m_cache.get_treeID());
    EXPECT_EQ(-1, m_cache.get_signCardIndex());
}

TEST_F(CacheTest, KeepsCopiesOfTexts)
{
    m_cache.set_nickname("a nickname of more than fifteen bytes");
    // Hands the setter its own buffer. One that let go of the old text before copying would read
    // freed memory, and more than fifteen bytes keep the text out of the small buffer that string
    // classes commonly have.
    m_cache.set_nickname(m_cache.get_nickname());
    EXPECT_STREQ("a nickname of more than fifteen bytes", m_cache.get_nickname());
    m_cache.set_nickname(nullptr);
    EXPECT_EQ(nullptr, m_cache.get_nickname());
}

// A room session has 16 bytes and a game session 32, whatever length is given. Longer input is
// cut, shorter input is filled up with zeros, and a null pointer leaves the stored session alone.
TEST_F(CacheTest, SessionIdsHaveTheirLengths)
{
    const std::string bytes = "0123456789abcdefghij";
    char id[32];
    uint32_t length = 0;
    m_cache.setRoomSession(bytes.data(), 20);
    m_cache.getRoomSession(id, length);
    EXPECT_EQ("0123456789abcdef", std::string(id, length));
    m_cache.setRoomSession(bytes.data(), 4);
    m_cache.setRoomSession(nullptr, 16);
    m_cache.getRoomSession(id, length);
    // Zeros follow the four new bytes, so nothing of the former session shows through. The null
    // call in between has changed nothing.
    EXPECT_EQ(std::string("0123") + std::string(12, '\0'), std::string(id, length));
    m_cache.setGameSession(bytes.data(), 3);
    m_cache.getGameSession(id, length);
    EXPECT_EQ(32u, length);
}

// Each list has a fixed capacity, and a count beyond it is cut instead of written past the end: of
// 200 entries 99 props, 10 timed props and 10 attributes remain.
TEST_F(CacheTest, PropsFitTheirFields)
{
    int32_t ids[255] = {3, 4}, counts[255] = {30, 40};
    uint32_t ends[255] = {300};
    uint8_t count = 0;
    m_cache.setPropsIDs(ids, counts, 200);
    m_cache.getPropsIDs(ids, counts, count);
    EXPECT_EQ(99, count);
    EXPECT_EQ(40, counts[1]);
    m_cache.setTimePropsID(ids, ends, 200);
    m_cache.getTimePropsID(ids, ends, count);
    EXPECT_EQ(10, count);
    m_cache.setExpandAttribute(ids, 200);
    // A null pointer keeps the former ten attributes although a count comes with it.
    m_cache.setExpandAttribute(nullptr, 3);
    m_cache.getExpandAttribute(ids, count);
    EXPECT_EQ(10, count);
}

TEST_F(CacheTest, ProductsStandByPrice)
{
    // NAN compares false with everything and would upset a plain sort; here it has a firm place
    // before even -INFINITY. Products b and e cost the same and stay in the order in which they
    // were added.
    for (const auto& [id, price] :
         {std::pair("a", 6.0), {"b", 1.0}, {"c", NAN}, {"d", 3.0}, {"e", 1.0}, {"f", -INFINITY}}) {
        ProductInfoX product;
        product.productId = id;
        product.price = price;
        m_cache.addStoreList(product);
    }
    std::string order;
    // Starts one before the first product and ends one behind the last. Both indexes must give a
    // product with an empty id, which adds nothing to the text.
    for (int i = -1; i <= m_cache.getProductCount(); ++i)
        order += m_cache.getProduct(i).productId;
    EXPECT_EQ("cfbeda", order);
    EXPECT_EQ(6.0, m_cache.getProductByID("a").price);
    EXPECT_EQ("", m_cache.getProductByID("x").productId);
}

TEST_F(CacheTest, SignsWithMd5)
{
    // Well-known digests, of no bytes and of three, in lower-case hexadecimal.
    EXPECT_EQ("d41d8cd98f00b204e9800998ecf8427e", GameDataCache::md5Data(""));
    EXPECT_EQ("900150983cd24fb0d6963f7d28e17f72", GameDataCache::md5Data("abc"));
}

TEST_F(CacheShellTest, KnowsTheSystemsVersions)
{
    // From 6 on the cases follow 1197 plus the version, as in 12 + 1197 = 1209. Version 3 has a
    // code of its own, and both 5 and 2.3 give 1200.
    for (const auto& [version, code] : {std::pair("3", 1201),
                                        {"5", 1200},
                                        {"6", 1203},
                                        {"12", 1209},
                                        {"15", 1212},
                                        {"2.3", 1200}}) {
        answer("GetInfoFormJava3", version);
        EXPECT_EQ(code, m_cache.getOSVersion()) << version;
    }
}

TEST_F(CacheTest, ShowsTheHiddenDigitsOfMobileNumbers)
{
    // The character before the dot stands for the first three digits: A for 130, J for 139, K for
    // 150. The text is replaced in place, but one that is too short or begins with an unknown
    // character stays as it is.
    for (const auto& [name, real] : {
             std::pair("A.12345678", "13012345678"),
             {"J.12345678", "13912345678"},
             {"K.12345678", "15012345678"},
             {"9.12345678", "18912345678"},
             {").12345678", "14512345678"},
             {"A.123456", "A.123456"},
             {"AB.123456", "AB.123456"},
             {"Z.12345678", "Z.12345678"},
         }) {
        std::string text = name;
        GameDataCache::GetRealNickName(text);
        EXPECT_EQ(real, text);
    }
}

TEST_F(CacheTest, ReadsTheGameInformation)
{
    // The fields are split at the bars: address and port first, then two that are not looked at
    // here, version, notes, download address, kind of update and keyword. Whatever follows is
    // ignored.
    m_cache.cacheWebData("10.0.0.9:4009|a|b|1.2.3|notes|http://d/|21|kw|more");
    EXPECT_STREQ("10.0.0.9", m_cache.get_loginIP());
    EXPECT_STREQ("4009", m_cache.get_loginPort());
    EXPECT_STREQ("1.2.3", m_cache.get_version());
    EXPECT_STREQ("notes", m_cache.get_updateContent());
    EXPECT_STREQ("http://d/", m_cache.get_downURL());
    EXPECT_STREQ("21", m_cache.get_updatType());
    EXPECT_STREQ("kw", m_cache.get_keyword());

    // None of these has a proper address with one port in front: the port is missing or doubled,
    // the address is no number, or an error page came instead. The values read before must survive
    // them all.
    for (const char* useless : {"", "|||", "10.0.0.1|a|b|9|9|9|9|9", "10.0.0.1:1:2|a|b|9",
                                "x.0.0.1:1|a|b|9", "<html>502</html>"})
        m_cache.cacheWebData(useless);
    EXPECT_STREQ("10.0.0.9", m_cache.get_loginIP());
    EXPECT_STREQ("1.2.3", m_cache.get_version());

    // Null differs from an empty text: it brings the configured values back.
    m_cache.cacheWebData(nullptr);
    EXPECT_STREQ("127.0.0.1", m_cache.get_loginIP());
    EXPECT_STREQ("vmj", m_cache.get_keyword());
}

TEST_F(CacheTest, ReadsThePlayerCountsOfRooms)
{
    std::vector<std::string> counts;
    // After a leading field come pairs of room and player count, and just the counts are kept: 12
    // for room 101 and 34 for room 103. The empty text that follows must not clear them.
    m_cache.setRoomNum("0:101:12:103:34");
    m_cache.setRoomNum("");
    m_cache.getRoomsNum(counts);
    EXPECT_THAT(counts, ElementsAre("12", "34"));
    // The empty field is skipped; if it counted, rooms and counts would change places.
    m_cache.setRoomNum("0::101:7");
    m_cache.getRoomsNum(counts);
    EXPECT_THAT(counts, ElementsAre("7"));
}

TEST_F(CacheTest, ReadsMatchesAndActivities)
{
    m_cache.parseMatchInfo("matname=Cup;maturl=http://m/");
    ASSERT_EQ(1u, m_cache.matches().size());
    EXPECT_STREQ("Cup", m_cache.matches()[0].name);
    // Null keeps the list, whereas a text without a complete entry empties it, as the next call
    // does by leaving out the address.
    m_cache.parseMatchInfo(nullptr);
    EXPECT_EQ(1u, m_cache.matches().size());
    m_cache.parseMatchInfo("matname=Cup");
    EXPECT_TRUE(m_cache.matches().empty());

    // The address itself contains the name of another field with an equals sign and must still be
    // taken as one value.
    m_cache.parseTVMatchInfo("title=T;winner4=W;url=http://t/?basescore=");
    ASSERT_EQ(1u, m_cache.tvMatches().size());
    EXPECT_EQ("W", m_cache.tvMatches()[0].winner4);
    m_cache.parseTVMatchInfo("basescore=5");
    EXPECT_TRUE(m_cache.tvMatches().empty());

    // 127 bytes are free: 42 characters of three bytes.
    std::string name;
    // Two bytes each in GBK become three in UTF-8, so the 200 bytes grow to 300 before they are
    // cut.
    for (int i = 0; i < 100; ++i)
        name += "\xB4\xF3";
    // The marks ### part the entries. The second one has no name and doesn't count.
    m_cache.parseActivitiesList(("actname=" + name + ";acturl=http://a/###acturl=b").c_str());
    ASSERT_EQ(1u, m_cache.activities().size());
    const std::string kept = m_cache.activities()[0].name;
    EXPECT_EQ(126u, kept.size());
    EXPECT_EQ("大", kept.substr(123));
}

TEST_F(CacheShellTest, HidesTheShopButtonByVersionAndChannel)
{
    answer("GetInfoFormJava2", "1.0");
    // Entries are parted by semicolons and their fields by apostrophes. The button is hidden if a
    // single entry begins with the running version 1.0 and has 100001 behind it. Having both in
    // different entries or in the reverse order is not enough.
    for (const auto& [text, hidden] : {std::pair("1.0'5'100001", true),
                                       {"0.9'1;1.0'100001", true},
                                       {"1.0", false},
                                       {"1.0'5;100001'1.0", false},
                                       {"2.0'100001", false}}) {
        // The first text that isn't empty decides until the next init, so each row needs a fresh
        // start.
        m_cache.init();
        m_cache.set_isHideShopBtn("");
        m_cache.set_isHideShopBtn(text);
        // Says the opposite of the row, so a late text that did count would be noticed.
        m_cache.set_isHideShopBtn(hidden ? "9" : "1.0'100001"); // comes too late
        EXPECT_EQ(hidden, m_cache.get_isHideShopBtn()) << text;
    }
}

TEST_F(CacheShellTest, FillsInTheUsersValues)
{
    std::string url = "{USERID}{NUMID}{PTID}{AREAID}{GAMEID}{JF}{CTCOM}";
    m_cache.set_brandID(0);
    // Placeholders without a value stay in the address; the brand is a number and is filled in
    // even as 0.
    EXPECT_EQ("{USERID}{NUMID}{PTID}{AREAID}{GAMEID}{JF}0", m_cache.replaceUrlAttribute(url));

    // The stored text is GBK, but the address gets UTF-8 bytes: E5 A4 A7 for the character, a plus
    // for the space and %26 for the ampersand.
    m_cache.set_userID("\xB4\xF3 &");
    m_cache.set_ptID("p@x");
    m_cache.set_gameID("11");
    m_cache.set_brandID(1);
    m_cache.set_numericID(1000);
    GameDataCache::PlayerInfo user;
    user.areaId = 1;
    user.numberId = 1000;
    // Too large for 32 bits, so the points must keep their full width on the way into the text.
    user.points = 5000000000;
    m_cache.cachePlayer(user);
    // This stored text must not turn up in the result: [USERNAME] gives the same as {USERID}.
    answer("LoadStringData", "18912345678");
    url = "[USERNAME]|{USERID}|[NUMBERID]|{NUMID}|{PTID}|{AREAID}|{GAMEID}|{JF}|{CTCOM}|{X}";
    EXPECT_EQ("%E5%A4%A7+%26|%E5%A4%A7+%26|1000|1000|p%40x|1|11|5000000000|1|{X}",
              m_cache.replaceUrlAttribute(url));
}

GameDataCache::PlayerInfo player(uint32_t area, uint32_t id, uint16_t table, uint8_t seat)
{
    GameDataCache::PlayerInfo player;
    player.areaId = area;
    player.numberId = id;
    player.table = table;
    player.seat = seat;
    return player;
}

// Tables are ordered by their number and not by arrival: 7, 2, 300 are found at the indexes 1, 0
// and 2. A state for the unknown table 5 adds no table.
TEST_F(CacheTest, FollowsTheTablesOfARoom)
{
    GameDataCache::TableInfo table;
    for (const uint16_t id : {7, 2, 300}) {
        table.table = id;
        table.seatCount = static_cast<uint8_t>(id);
        m_cache.cacheTableInfo(table);
    }
    GameDataCache::TableState state;
    state.table = 300;
    state.state = 2;
    m_cache.updateTableState(state);
    state.table = 5;
    m_cache.updateTableState(state);
    EXPECT_EQ(3, m_cache.GetTableCount());
    EXPECT_EQ(2, m_cache.GetFirtTableSeatCount());
    EXPECT_EQ(2, m_cache.tableIndexForId(300));
    // In 16 bits 65543 would become 7 and find a table that nobody asked for.
    EXPECT_EQ(-1, m_cache.tableIndexForId(65536 + 7));
    EXPECT_EQ(2, m_cache.tableInfoForIndex(2).state);
    // An index behind the last table gives an empty record.
    EXPECT_EQ(0, m_cache.tableInfoForIndex(3).table);
}

// Players are told apart by area and number together. State and numbers arrive separately, and
// each changes its own part of the record.
TEST_F(CacheTest, FollowsThePlayersOfARoom)
{
    m_cache.cachePlayer(player(2, 5, 1, 0));
    m_cache.cachePlayer(player(1, 9, 1, 0));
    GameDataCache::PlayerInfo found;
    // Both players claim table 1, seat 0; the one of area 1 has to be found.
    ASSERT_TRUE(m_cache.playerInfoInTableSeat(1, 0, found));
    EXPECT_EQ(9u, found.numberId);
    EXPECT_FALSE(m_cache.playerInfoInTableSeat(1, 1, found));

    GameDataCache::PlayerStateInfo state;
    state.areaId = 1;
    state.numberId = 9;
    state.table = 4;
    state.seat = 3;
    m_cache.updatePlayerState(state);
    GameDataCache::PlayerNumInfo numbers;
    numbers.areaId = 1;
    numbers.numberId = 9;
    numbers.points = -70;
    numbers.escapes = 2;
    m_cache.updatePlayerNumeric(numbers);
    ASSERT_TRUE(m_cache.playerInfoForBrand(1, 9, found));
    EXPECT_EQ(4, found.table);
    EXPECT_EQ(-70, found.points);
    EXPECT_EQ(2, found.escapes);
    m_cache.dumpInfoForBrandID(1, 9);
    EXPECT_FALSE(m_cache.playerInfoForBrand(1, 9, found));
    EXPECT_TRUE(m_cache.playerInfoForBrand(2, 5, found));
}

TEST_F(CacheTest, ANewRoomShowsNobodyOfTheFormerOne)
{
    m_cache.set_brandID(1);
    m_cache.set_numericID(1000);
    m_cache.cachePlayer(player(1, 1000, 3, 2));
    m_cache.cachePlayer(player(1, 1001, 3, 1));
    m_cache.cacheTableInfo({});
    m_cache.dumpFormerRoom();
    EXPECT_EQ(0, m_cache.GetTableCount());
    // The user himself, brand 1 and number 1000, is kept for his points, but he no longer sits at
    // table 3.
    ASSERT_EQ(1u, m_cache.playerInfo().size());
    EXPECT_EQ(1000u, m_cache.playerInfo().begin()->second.numberId);
    EXPECT_EQ(0, m_cache.playerInfo().begin()->second.table);
}

TEST_F(CacheTest, CountsThePlayersOfRooms)
{
    m_cache.cacheRoomInfo({100, 65530});
    // A room that is known already keeps its first count, as the sum below shows.
    m_cache.cacheRoomInfo({100, 1});
    GameDataCache::RoomPlayerCount count;
    count.roomId = 100;
    count.isChange = 1;
    count.count = 10;
    m_cache.updateRoomState(count);
    // A change is added in 16 bits: 65530 + 10 = 65540, which leaves 4. Without isChange the
    // number replaces the count.
    EXPECT_EQ(4, m_cache.roomInfoForID(100).playerCount);
    count.isChange = 0;
    m_cache.updateRoomState(count);
    EXPECT_EQ(10, m_cache.roomInfoForID(100).playerCount);
    EXPECT_EQ(-1, m_cache.getRoomIndex4Id(99));
}

class DataAcqTest : public WithRealShell
{
protected:
    DataAcqTest() { m_counters.init(); }
    DataAcq& m_counters = *DataAcq::sharedDataAcq();
};

TEST_F(DataAcqTest, CountsAreSentOnceADay)
{
    std::string text;
    std::map<int, int> counts;
    m_counters.add_dataacq(16, 1);
    m_counters.add_dataacq(11, 3);
    m_counters.add_dataacq(11, 3);
    m_counters.add_dataacq(7, 5);
    m_counters.add_dataacq(17, 1); // no such category
    // No day has been stored yet, so nothing is due although there are counts.
    EXPECT_FALSE(m_counters.refresh_behaviorData(text)) << "the first day";

    SysFunc::SaveIntData("KW_DATA_CALENDAR", 20200101);
    EXPECT_TRUE(m_counters.refresh_behaviorData(text));
    // Sorted by category, each entry being category, item and count: item 3 of category 11 was
    // counted twice.
    EXPECT_EQ("7'5'1,11'3'2,16'1'1", text);
    EXPECT_TRUE(m_counters.refresh_behaviorData(counts));
    // The key joins category and item: 7 and 5 give 75, but 11 and 3 give 1103, because from
    // category 10 on the item takes two digits.
    EXPECT_EQ((std::map<int, int>{{75, 1}, {1103, 2}, {1601, 1}}), counts);

    // The answer to the game information says that they have arrived.
    GameDataCache::sharedCache()->cacheWebData("");
    // No upload was marked as under way, so the answer must leave the counts alone. Otherwise they
    // would be lost unsent.
    EXPECT_EQ(2, DataAcq::get_dataacq(11, 3));
    m_counters.set_isupping(true);
    GameDataCache::sharedCache()->cacheWebData("");
    EXPECT_FALSE(m_counters.get_isupping());
    EXPECT_EQ(0, DataAcq::get_dataacq(11, 3));
    // Clearing also stores the current day, which is what stops a second upload below.
    EXPECT_LT(20200101, SysFunc::LoadIntData("KW_DATA_CALENDAR"));

    m_counters.add_dataacq(1, 1);
    EXPECT_FALSE(m_counters.refresh_behaviorData(text)) << "the same day";
    // The text still held the former counts; a refusal has to empty it.
    EXPECT_EQ("", text);
    SysFunc::SaveIntData("KW_DATA_CALENDAR", 29990101);
    EXPECT_FALSE(m_counters.refresh_behaviorData(counts)) << "a clock set back";
}

} // namespace
