#pragma once

#include "LobbyValues.h"
#include "RoomRecords.h"

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class TiXmlDocument;
class TiXmlElement;

// A room as the room server counts its players.
struct RoomInfoRecord
{
    uint32_t roomId = 0;
    uint16_t playerCount = 0;
};

// Everything that the online side learns during one run: who is logged in, the session ids, the
// room list, the tables and players of the current room, the store. Texts are kept as received:
// those of the socket sessions in the servers' encoding, those of the room list in UTF-8. Lists
// "per room" have one entry for each room of the catalogue, empty where the room has none.
class GameDataCache
{
public:
    using TableInfo = AGProtocol::V10::Game::RoomClient::TableInfo;
    using TableState = AGProtocol::V10::Game::RoomClient::TableState;
    using PlayerInfo = AGProtocol::V10::Game::RoomClient::PlayerInfo;
    using PlayerStateInfo = AGProtocol::V10::Game::RoomClient::PlayerStateInfo;
    using PlayerNumInfo = AGProtocol::V10::Game::RoomClient::PlayerNumInfo;
    using ReportSpeed = AGProtocol::V10::Game::RoomClient::ReportSpeed;
    using RptAttUpdate = AGProtocol::V10::Game::RoomClient::RptAttUpdate;
    using OtherTimeProps = AGProtocol::V10::Game::RoomClient::OtherTimeProps;
    using RoomPlayerCount = AGProtocol::V10::Game::RoomClient::RoomPlayerCount;
    // Area id in the high half, numeric id in the low.
    using PlayerKey = int64_t;
    using Texts = std::vector<std::string>;

    static GameDataCache* sharedCache();
    virtual ~GameDataCache();

    // Forgets everything and begins with the configured values.
    void init();
    // The configured servers, area and keyword in place of what the services have told.
    void readLastLoginData();

    // The user. A text that was never set, or set to null, is null.
    void set_userID(const char* text) { m_userId.set(text); }
    const char* get_userID() const { return m_userId.get(); }
    void set_ptID(const char* text) { m_platformId.set(text); }
    const char* get_ptID() const { return m_platformId.get(); }
    void set_ptNumID(const char* text) { m_platformNumber.set(text); }
    const char* get_ptNumID() const { return m_platformNumber.get(); }
    void set_brandID(uint32_t area) { m_areaId = area; }
    uint32_t get_brandID() const { return m_areaId; }
    void set_numericID(uint32_t id) { m_numberId = id; }
    uint32_t get_numericID() const { return m_numberId; }
    void set_areaTypeID(int32_t id) { m_areaTypeId = id; }
    int32_t get_areaTypeID() const { return m_areaTypeId; }
    void set_isAnony(bool anonymous) { m_isAnonymous = anonymous; }
    bool get_isAnony() const { return m_isAnonymous; }
    void set_identify(const char* text) { m_identity.set(text); }
    const char* get_identify() const { return m_identity.get(); }
    void set_nickname(const char* text) { m_nickname.set(text); }
    const char* get_nickname() const { return m_nickname.get(); }
    void set_sex(int32_t sex) { m_sex = sex; }
    int32_t get_sex() const { return m_sex; }
    void set_head(int32_t head) { m_head = head; }
    void set_right(int32_t right) { m_right = right; }
    void set_vipID(int32_t id) { m_vipId = id; }
    void set_elimited(int32_t value) { m_limited = value; }
    void set_eprotected(int32_t value) { m_protected = value; }
    void set_eUsedTime(int32_t value) { m_usedTime = value; }
    void set_eUsedDays(int32_t value) { m_usedDays = value; }
    void set_eLevel(int32_t value) { m_level = value; }

    // 16, 32 and 16 bytes: enters rooms, enters a table, opens the web services. A shorter id is
    // filled up with zeros.
    void setRoomSession(const void* source, uint32_t length);
    void getRoomSession(void* target, uint32_t& length) const;
    void setGameSession(const void* source, uint32_t length);
    void getGameSession(void* target, uint32_t& length) const;
    void setTempSession(const void* source, uint32_t length);
    void getTempSession(void* target, uint32_t& length) const;

    // The user's own attributes and props.
    void set_money(int32_t value) { m_money = value; }
    void set_charm(int32_t value) { m_charm = value; }
    void set_contribution(int32_t value) { m_contribution = value; }
    void setExpandAttribute(const int32_t* values, uint8_t count);
    void getExpandAttribute(int32_t* values, uint8_t& count) const;
    void setPropsIDs(const int32_t* ids, const int32_t* counts, uint8_t count);
    void getPropsIDs(int32_t* ids, int32_t* counts, uint8_t& count) const;
    void setTimePropsID(const int32_t* ids, const uint32_t* ends, uint8_t count);
    void getTimePropsID(int32_t* ids, uint32_t* ends, uint8_t& count) const;

    // Servers, and what the game-information service says of newer clients.
    void set_loginIP(const char* text) { m_loginAddress.set(text); }
    const char* get_loginIP() const { return m_loginAddress.get(); }
    void set_loginPort(const char* text) { m_loginPort.set(text); }
    const char* get_loginPort() const { return m_loginPort.get(); }
    void set_smsIP(const char* text) { m_smsAddress.set(text); }
    const char* get_smsIP() const { return m_smsAddress.get(); }
    void set_smsPort(const char* text) { m_smsPort.set(text); }
    const char* get_smsPort() const { return m_smsPort.get(); }
    void set_keyword(const char* text) { m_keyword.set(text); }
    const char* get_keyword() const { return m_keyword.get(); }
    void set_treeID(const char* text) { m_treeId.set(text); }
    const char* get_treeID() const { return m_treeId.get(); }
    void set_nodeID(const char* text) { m_nodeId.set(text); }
    const char* get_nodeID() const { return m_nodeId.get(); }
    // Beginning with "2": no login before an update.
    void set_updatType(const char* text) { _updatType.set(text); }
    const char* get_updatType() const { return _updatType.get(); }
    void set_version(const char* text) { _version.set(text); }
    const char* get_version() const { return _version.get(); }
    void set_updateContent(const char* text) { _updateContent.set(text); }
    const char* get_updateContent() const { return _updateContent.get(); }
    void set_downURL(const char* text) { _downURL.set(text); }
    const char* get_downURL() const { return _downURL.get(); }
    void set_Announcement(const char* text) { m_announcement.set(text); }
    const char* get_Anouncement() const { return m_announcement.get(); }
    void set_gameID(const char* text) { m_gameId.set(text); }
    const char* get_gameID() const { return m_gameId.get(); }

    // The store: products by price, cheapest first. An unknown product is empty.
    void addStoreList(const ProductInfoX& product);
    void clrStoreList() { m_products.clear(); }
    int getProductCount() const { return static_cast<int>(m_products.size()); }
    ProductInfoX getProduct(int index) const;
    ProductInfoX getProductByID(const std::string& id) const;
    void addProductID(const std::string& id) { m_productIds.push_back(id); }
    void getProductIDs(Texts& ids) const { ids = m_productIds; }
    void clrProductIDs() { m_productIds.clear(); }
    void set_productKey(const char* text) { m_productKey.set(text); }
    const char* get_productKey() const { return m_productKey.get(); }
    void set_orderID(const char* text) { m_orderId.set(text); }
    const char* get_orderID() const { return m_orderId.get(); }
    void set_receipt(const char* text) { m_receipt.set(text); }
    const char* get_receipt() const { return m_receipt.get(); }

    // How often players start a game with others and alone, and click on it; kept over runs.
    void add_netCount();
    int32_t get_netCount() const;
    void add_singleCount();
    int32_t get_singleCount() const;
    void add_netClick();
    int32_t get_netClick() const;
    void add_singleClick();
    int32_t get_singleClick() const;

    // 32 lower-case hexadecimal digits.
    static std::string md5Data(const char* text);
    // The number by which the services know the version of the player's system.
    int32_t getOSVersion() const;

    // The room list: the catalogue and what travels with it. A text that can't be read changes
    // nothing. The encoding is what the text itself declares.
    void setRoomList(const unsigned char* data, int length, const char* encoding);
    void setGameList(const unsigned char* data, int length, const char* encoding);
    const std::vector<RoomInfoX>& rooms() const { return m_rooms; }
    void getRoomInfos(std::vector<RoomInfoX>& rooms) const { rooms = m_rooms; }
    // Where the area's room stands in the catalogue.
    int getRoomIndex(int area, int room) const;
    int32_t get_playType() const { return m_playType; }
    const Texts& roomNameTexts() const { return m_roomNameTexts; }
    // Per room. The first two are templates with "%s".
    const Texts& needSignUrls() const { return m_needSignUrls; }
    const Texts& matchSignUrls() const { return m_matchSignUrls; }
    const Texts& matchIds() const { return m_matchIds; }
    const Texts& matchNames() const { return m_matchNames; }
    // Per room, with the user's values filled in now: when the list comes he has no session yet.
    std::string mustSignUrl(int room) const;
    const std::string& signUpCheckUrl() const { return m_signUpCheckUrl; }
    const std::string& secondSignUpUrl() const { return m_secondSignUpUrl; }
    // The room whose sign card was last asked about; -1 for none.
    void set_signCardIndex(int32_t room) { m_signCardIndex = room; }
    int32_t get_signCardIndex() const { return m_signCardIndex; }

    // Texts of the room list's areas, each one "key=value;key=value".
    void parseMatchs(const char* text);
    void parseActivitiesList(const char* text);
    void parseRoomPageGuiUrl(int area, const char* url);
    void parseMatchInfo(const char* text);
    void parseTVMatchInfo(const char* text);
    // Only the first text of a run counts for these two.
    void set_isHideShopBtn(const char* text);
    void parseHideGuis(const char* text);

    const std::vector<cfgActivity>& activities() const { return m_activities; }
    const std::vector<cfgMatch>& matches() const { return m_matches; }
    const std::vector<cfgTVMatch>& tvMatches() const { return m_tvMatches; }
    const Texts& roomPageUrls() const { return m_roomPageUrls; }
    bool get_isHideShopBtn() const { return m_hidesShopButton; }
    const Texts& hiddenGuis() const { return m_hiddenGuis; }
    void set_viewingActIndex(int32_t index) { m_viewedActivity = index; }
    int32_t get_viewingActIndex() const { return m_viewedActivity; }
    void set_returnFromAct(bool returned) { m_returnedFromActivity = returned; }
    bool get_returnFromAct() const { return m_returnedFromActivity; }
    void addTouchName(const std::string& name) { m_touchNames.push_back(name); }
    const Texts& touchNames() const { return m_touchNames; }

    // Two services' answers: the game information (null when there is none) and the rooms' player
    // counts.
    void cacheWebData(const char* reply);
    void setRoomNum(const char* text);
    void getRoomsNum(Texts& counts) const { counts = m_roomCounts; }

    // Fills in the user's values, as in "{USERID}", in place.
    std::string& replaceUrlAttribute(std::string& url) const;
    // "A.12345678" is a mobile number whose first three digits are hidden: brings them back.
    static void GetRealNickName(std::string& name);

    // The current room as its server tells it. Positions count from 0 in the order of the ids.
    // What is not cached is changed by nothing, and reads as an empty record or -1.
    void cacheRoomInfo(const RoomInfoRecord& room);
    void updateRoomState(const RoomPlayerCount& count);
    RoomInfoRecord roomInfoForID(uint32_t id) const;
    int getRoomIndex4Id(uint32_t id) const;

    void cacheTableInfo(const TableInfo& table);
    void updateTableState(const TableState& state);
    int tableIndexForId(int id) const;
    TableInfo tableInfoForIndex(uint16_t index) const;
    TableInfo tableInfoForID(uint16_t id) const;
    const std::map<uint16_t, TableInfo>& tableInfo() const { return m_tables; }
    int GetFirtTableSeatCount() const;
    int GetTableCount() const { return static_cast<int>(m_tables.size()); }

    void cachePlayer(const PlayerInfo& player);
    void updatePlayerState(const PlayerStateInfo& state);
    void updatePlayerNumeric(const PlayerNumInfo& numbers);
    void updatePlayerSpeed(const ReportSpeed& speed);
    bool playerInfoForBrand(uint32_t area, uint32_t id, PlayerInfo& out) const;
    bool playerInfoInTableSeat(int table, int seat, PlayerInfo& out) const;
    const std::map<PlayerKey, PlayerInfo>& playerInfo() const { return m_players; }

    void cachePropsInfo(const RptAttUpdate& props);
    void cacheTimePropsInfo(const OtherTimeProps& props);

    void dumpInfoForBrandID(uint32_t area, uint32_t id);
    void dumpTableAndPlayerInfo();
    void dumpAllInfo();
    // For a new link to a room: as dumpTableAndPlayerInfo, but the screens go on showing the user's
    // own record.
    void dumpFormerRoom();

    // To the log, without anything that tells who somebody is.
    void printUserData() const;
    void printPropsData() const;
    void printListData() const;
    void printRoomInfo() const;
    void printTableInfo() const;
    void printPlayerInfo() const;
    void printPropsInfo() const;
    void printTimePropsInfo() const;

private:
    class Text
    {
    public:
        void set(const char* text)
        {
            m_text = text ? std::optional<std::string>(text) : std::nullopt;
        }
        const char* get() const { return m_text ? m_text->c_str() : nullptr; }

    private:
        std::optional<std::string> m_text;
    };

    GameDataCache();
    GameDataCache& operator=(GameDataCache&&);

    void clearRoomList();
    void readArea(const TiXmlElement& area, int areaIndex);
    void readRoom(const TiXmlElement& room, int areaIndex, const char* keyword);
    void readRoomOptions(const std::string& options, RoomInfoX& room);

    Text m_userId;
    Text m_platformId;
    Text m_platformNumber;
    uint32_t m_areaId = 0;
    uint32_t m_numberId = 0;
    int32_t m_areaTypeId = 0;
    bool m_isAnonymous = false;
    Text m_identity;
    Text m_nickname;
    int32_t m_sex = 0;
    int32_t m_head = 0;
    int32_t m_right = 0;
    int32_t m_vipId = 0;
    int32_t m_limited = 0;
    int32_t m_protected = 0;
    int32_t m_usedTime = 0;
    int32_t m_usedDays = 0;
    int32_t m_level = 0;

    std::array<uint8_t, 16> m_roomSession{};
    std::array<uint8_t, 32> m_gameSession{};
    std::array<uint8_t, 16> m_tempSession{};

    int32_t m_money = 0;
    int32_t m_charm = 0;
    int32_t m_contribution = 0;
    std::vector<int32_t> m_attributes;
    std::vector<std::pair<int32_t, int32_t>> m_props;       // id, count
    std::vector<std::pair<int32_t, uint32_t>> m_timedProps; // id, end

    Text m_loginAddress;
    Text m_loginPort;
    Text m_smsAddress;
    Text m_smsPort;
    Text m_keyword;
    Text m_treeId;
    Text m_nodeId;
    Text _updatType;
    Text _version;
    Text _updateContent;
    Text _downURL;
    Text m_announcement;
    Text m_gameId;

    std::vector<ProductInfoX> m_products;
    Texts m_productIds;
    Text m_productKey;
    Text m_orderId;
    Text m_receipt;

    std::unique_ptr<TiXmlDocument> m_gameList;
    std::unique_ptr<TiXmlDocument> m_roomList;
    std::vector<RoomInfoX> m_rooms;
    int32_t m_playType = 0;
    Texts m_roomCounts;
    Texts m_roomNameTexts;
    Texts m_needSignUrls;
    Texts m_mustSignUrls;
    Texts m_matchSignUrls;
    Texts m_matchIds;
    Texts m_matchNames;
    std::string m_signUpCheckUrl;
    std::string m_secondSignUpUrl;
    int32_t m_signCardIndex = -1;

    std::vector<cfgActivity> m_activities;
    int32_t m_viewedActivity = -1;
    bool m_returnedFromActivity = false;
    std::vector<cfgMatch> m_matches;
    std::vector<cfgTVMatch> m_tvMatches;
    Texts m_roomPageUrls;
    bool m_knowsShopButton = false; // the list has been asked once
    bool m_hidesShopButton = false;
    Texts m_touchNames;
    bool m_knowsHidden = false;
    Texts m_hiddenGuis;
    std::map<int32_t, std::vector<int32_t>> m_hiddenRooms; // by area

    std::map<uint32_t, RoomInfoRecord> m_roomRecords;
    std::map<uint16_t, TableInfo> m_tables;
    std::vector<uint16_t> m_tableIds; // ascending: a table's place
    std::map<PlayerKey, PlayerInfo> m_players;
    std::map<PlayerKey, RptAttUpdate> m_playerProps;
    std::map<PlayerKey, OtherTimeProps> m_playerTimedProps;
};

// The one of this run.
inline GameDataCache& cache()
{
    return *GameDataCache::sharedCache();
}

// A dotted address with a port, as in "10.0.0.1:4008".
bool check_ip_port(const char* text);
