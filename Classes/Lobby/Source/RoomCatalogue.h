#pragma once

#include "LobbyValues.h"
#include "NullableText.h"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class TiXmlElement;

// The room list that the login server sends: areas with their rooms, and what travels with it, such
// as activities, matches and what this version hides. Texts are UTF-8.
class RoomCatalogue
{
public:
    using Texts = std::vector<std::string>;

    // The picture with which an area shows its rooms. Without an address it has none.
    struct RoomPage
    {
        int area = 0;
        std::string url;
    };

    // The match of a room, and where players sign up for it. Empty where the room has none.
    struct SignUp
    {
        std::string matchId;
        std::string matchName;
        // Templates with "%s".
        std::string needSignUrl;
        std::string matchSignUrl;
        // Wants the user's values: GameDataCache::mustSignUrl fills them in.
        std::string mustSignUrl;
    };

    // The game's name at the services. Until it is known no room list is read.
    void set_keyword(const char* text) { m_keyword.set(text); }
    const char* get_keyword() const { return m_keyword.get(); }
    void set_treeID(const char* text) { m_treeId.set(text); }
    const char* get_treeID() const { return m_treeId.get(); }
    void set_nodeID(const char* text) { m_nodeId.set(text); }
    const char* get_nodeID() const { return m_nodeId.get(); }

    // False, and nothing is changed, when the text can't be read or no keyword is known. The text
    // declares its encoding itself.
    bool readRoomList(const unsigned char* data, int length);
    void setGameList(const unsigned char* data, int length, const char* encoding);
    const std::vector<RoomInfoX>& rooms() const { return m_rooms; }
    void getRoomInfos(std::vector<RoomInfoX>& rooms) const { rooms = m_rooms; }
    // Where the area's room stands in the catalogue.
    int getRoomIndex(int area, int room) const;
    int32_t get_playType() const { return m_playType; }
    const Texts& roomNameTexts() const { return m_roomNameTexts; }
    const std::vector<SignUp>& signUps() const { return m_signUps; } // one for each room
    SignUp signUp(int room) const;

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
    const std::vector<RoomPage>& roomPages() const { return m_roomPages; }
    Texts roomPageUrls() const;
    bool get_isHideShopBtn() const { return m_hidesShopButton; }
    const Texts& hiddenGuis() const { return m_hiddenGuis; }
    void set_viewingActIndex(int32_t index) { m_viewedActivity = index; }
    int32_t get_viewingActIndex() const { return m_viewedActivity; }
    void set_returnFromAct(bool returned) { m_returnedFromActivity = returned; }
    bool get_returnFromAct() const { return m_returnedFromActivity; }
    void addTouchName(const std::string& name) { m_touchNames.push_back(name); }
    const Texts& touchNames() const { return m_touchNames; }

    // How many players each room has, as the service for it answers.
    void setRoomNum(const char* text);
    void getRoomsNum(Texts& counts) const { counts = m_roomCounts; }

    void printListData() const;

private:
    void clearRoomList();
    void readArea(const TiXmlElement& area, int areaIndex);
    void readRoom(const TiXmlElement& room, int areaIndex, const char* keyword);
    void readRoomOptions(const std::string& options, RoomInfoX& room, SignUp& signUp);

    NullableText m_keyword;
    NullableText m_treeId;
    NullableText m_nodeId;

    int m_gameListAreas = 0;
    int m_roomListAreas = 0;
    std::vector<RoomInfoX> m_rooms;
    int32_t m_playType = 0;
    Texts m_roomCounts;
    Texts m_roomNameTexts;
    std::vector<SignUp> m_signUps;
    std::string m_signUpCheckUrl;
    std::string m_secondSignUpUrl;
    int32_t m_signCardIndex = -1;

    std::vector<cfgActivity> m_activities;
    int32_t m_viewedActivity = -1;
    bool m_returnedFromActivity = false;
    std::vector<cfgMatch> m_matches;
    std::vector<cfgTVMatch> m_tvMatches;
    std::vector<RoomPage> m_roomPages;
    bool m_knowsShopButton = false; // the list has been asked once
    bool m_hidesShopButton = false;
    Texts m_touchNames;
    bool m_knowsHidden = false;
    Texts m_hiddenGuis;
    std::map<int32_t, std::vector<int32_t>> m_hiddenRooms; // by area
};
