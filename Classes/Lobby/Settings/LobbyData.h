#pragma once

#include <cstdint>
#include <string>

// The values of "LobbyData.json". What stands here holds only until the file has been read: then a
// missing key is empty, 0 or false.
struct cfgLobbyData
{
    std::string loginIp = "127.0.0.1";
    std::string loginPort = "4008";
    std::string smsIp = "127.0.0.1";
    std::string smsPort = "4008";

    std::string areaId;
    std::string areaTypeId;
    std::string keyword;
    std::string gameType;
    std::string gameId;
    std::string channelType = "100001";
    std::string matchId = "100";
    std::string matchGameId = "40000";
    std::string talkingDataId;
    std::string lobbyVersion = "2.2011.12.09";
    uint32_t gameVersion = 120110329;
    uint32_t clientVersion = 20090420;
    bool canAnonyLogin = true;
    bool isNewUnique = true;

    // Addresses are templates: the services' client fills their places in this order.
    std::string gameInfoUrl = "http://127.0.0.1:5002/Chess/gipai_login.asp"
                              "?IMEI=%s&m=%s&v=%s&type=%s&cv=%s&gametype=%d&dataacq=%s";
    std::string roomInfoUrl = "http://127.0.0.1/getRoomCount.php?&treeid=%s&nodeid=%s";
    std::string logOpenAppUrl = "http://127.0.0.1:9000/?req=%s&gameid=%s&imei=%s&mac=%s&channel=%s"
                                "&m=%s&clienttype=%d&appversion=%s&osversion=%s&os=%s&nettype=%d"
                                "&sign=%s";
    std::string logLoginUrl =
        "http://127.0.0.1:9000/?req=%s&gameid=%s&areaid=%d&account=%d&imei=%s&sign=%s";
    std::string logAnnounceUrl =
        "http://127.0.0.1:9000/?req=%s&gameid=%d&areaid=%d&imei=%s&channel=%d&sign=%s";
    std::string logAppVersionUrl = "http://127.0.0.1:9000/?req=%s&gameid=%d&areaid=%d&imei=%s"
                                   "&channel=%d&appversion=%s&os=%s&sign=%s";
    std::string logDataCollectUrl =
        "http://127.0.0.1:9000/?req=%s&gameid=%d&areaid=%d&account=%s&imei=%s";
    std::string logSuggestUrl = "http://127.0.0.1:9000/?req=%s&gameid=%d&areaid=%d&account=%s"
                                "&imei=%s&kind=%d&content=%s&os=%s&m=%s&nettype=%d&sign=%s";
    std::string productsListUrl; // of another platform's store
    std::string productsListUrlAndroid;
    std::string fillUpUrl;
    std::string registerUrl;
    std::string registerName;
    int32_t registerType = 0;
    std::string announceUrl;
    std::string dailyPresentUrl;
    std::string signInUrl;
    std::string taskRewardUrl;
    std::string matchUrl;
    std::string matchInfoUrl;
    std::string quickRegisterUrl;
    // Web pages for the player. Empty: none.
    std::string suggestPageUrl;
    std::string matchPageUrl;
    std::string giftPageUrl;
};

// The configuration of everything online, shipped with the game: servers, ids, versions and the
// addresses of the web services. The getters always answer true unless they answer a flag.
class LobbyData
{
public:
    static LobbyData* sharedLobbyData();
    // Always true: with a damaged or missing file the earlier values stay.
    static bool LoadConfigXml();

    virtual ~LobbyData() = default;

    bool GetDefLoginIP(std::string& out) { return copy(values().loginIp, out); }
    bool GetDefLoginPort(std::string& out) { return copy(values().loginPort, out); }
    bool GetDefSmsIP(std::string& out) { return copy(values().smsIp, out); }
    bool GetDefSmsPort(std::string& out) { return copy(values().smsPort, out); }
    bool GetDefKeyword(std::string& out) { return copy(values().keyword, out); }
    bool GetDefAreaID(std::string& out) { return copy(values().areaId, out); }
    bool GetDefAreaTypeID(std::string& out) { return copy(values().areaTypeId, out); }
    bool GetGameInfoURL(std::string& out) { return copy(values().gameInfoUrl, out); }
    bool GetRoomInfoURL(std::string& out) { return copy(values().roomInfoUrl, out); }
    bool GetProductsListURL(std::string& out) { return copy(values().productsListUrlAndroid, out); }
    bool GetFillUpURL(std::string& out) { return copy(values().fillUpUrl, out); }
    bool GetRegisterURL(std::string& url, int& type, std::string& name);
    bool GetAnnounceURL(std::string& out) { return copy(values().announceUrl, out); }
    bool GetDailyPresentURL(std::string& out) { return copy(values().dailyPresentUrl, out); }
    // Whether guests may log in; the text is always "3".
    bool GetCanAnonyLogin(std::string& out);
    bool GetGameType(std::string& out) { return copy(values().gameType, out); }
    bool GetChannelType(std::string& out) { return copy(values().channelType, out); }
    bool GetGameVersion(uint32_t& out) { return copy(values().gameVersion, out); }
    bool GetLobbyVersion(std::string& out) { return copy(values().lobbyVersion, out); }
    virtual bool GetClientVersion(uint32_t& out) { return copy(values().clientVersion, out); }
    // Which form of the device's identifier the services know.
    bool IsNewUniqueIdentifier() { return values().isNewUnique; }
    bool GetSignInURL(std::string& out) { return copy(values().signInUrl, out); }
    bool GetLogOpenAppURL(std::string& out) { return copy(values().logOpenAppUrl, out); }
    bool GetLogLoginURL(std::string& out) { return copy(values().logLoginUrl, out); }
    bool GetLogAnnounceURL(std::string& out) { return copy(values().logAnnounceUrl, out); }
    bool GetLogAppVersionURL(std::string& out) { return copy(values().logAppVersionUrl, out); }
    bool GetLogDataCollectURL(std::string& out) { return copy(values().logDataCollectUrl, out); }
    bool GetLogSuggestionURL(std::string& out) { return copy(values().logSuggestUrl, out); }
    bool GetTaskRewardURL(std::string& out) { return copy(values().taskRewardUrl, out); }
    bool GetTalkingDataID(std::string& out) { return copy(values().talkingDataId, out); }
    bool GetMatchID(std::string& out) { return copy(values().matchId, out); }
    bool GetMatchGameID(std::string& out) { return copy(values().matchGameId, out); }
    bool GetMatchURL(std::string& out) { return copy(values().matchUrl, out); }
    bool GetMatchInfoURL(std::string& out) { return copy(values().matchInfoUrl, out); }
    bool GetGameID(std::string& out) { return copy(values().gameId, out); }
    bool GetQuickRegisterURL(std::string& out) { return copy(values().quickRegisterUrl, out); }
    bool GetSuggestPageURL(std::string& out) { return copy(values().suggestPageUrl, out); }
    bool GetMatchPageURL(std::string& out) { return copy(values().matchPageUrl, out); }
    bool GetGiftPageURL(std::string& out) { return copy(values().giftPageUrl, out); }

private:
    static const cfgLobbyData& values();
    template <class T> static bool copy(const T& value, T& out)
    {
        out = value;
        return true;
    }

    static cfgLobbyData* ms_cfgData; // null until a file has been read
};

// One of its texts, as in configured<&LobbyData::GetGameType>().
template <auto Get> std::string configured()
{
    std::string text;
    (LobbyData::sharedLobbyData()->*Get)(text);
    return text;
}
