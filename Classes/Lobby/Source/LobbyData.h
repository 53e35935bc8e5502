#pragma once

#include <cstdint>
#include <string>

struct cfgLobbyData;

// The configuration of everything online: servers, ids, versions and the addresses of the web
// services, from the shipped "LobbyData.json". Until that has been read the values are those of a
// server on this machine. The addresses are templates (see UrlTemplate.h).
class LobbyData
{
public:
    static LobbyData* sharedLobbyData();
    // Always true: with a damaged or missing file the earlier values stay.
    static bool LoadConfigXml();

    virtual ~LobbyData() = default;

    virtual bool GetDefLoginIP(std::string& text);
    virtual bool GetDefLoginPort(std::string& text);
    virtual bool GetDefSmsIP(std::string& text);
    virtual bool GetDefSmsPort(std::string& text);
    virtual bool GetDefKeyword(std::string& text);
    virtual bool GetDefAreaID(std::string& text);
    virtual bool GetDefAreaTypeID(std::string& text);
    virtual bool GetGameInfoURL(std::string& url);
    virtual bool GetRoomInfoURL(std::string& url);
    virtual bool GetProductsListURL(std::string& url);
    virtual bool GetFillUpURL(std::string& url);
    virtual bool GetRegisterURL(std::string& url, int& type, std::string& name);
    virtual bool GetAnnounceURL(std::string& url);
    virtual bool GetDailyPresentURL(std::string& url);
    // Whether guests may log in; the text is always "3".
    virtual bool GetCanAnonyLogin(std::string& text);
    virtual bool GetGameType(std::string& text);
    virtual bool GetChannelType(std::string& text);
    virtual bool GetGameVersion(uint32_t& version);
    virtual bool GetLobbyVersion(std::string& text);
    virtual bool GetClientVersion(uint32_t& version);
    // Which form of the device's identifier the services know.
    virtual bool IsNewUniqueIdentifier();
    virtual bool GetSignInURL(std::string& url);
    virtual bool GetLogOpenAppURL(std::string& url);
    virtual bool GetLogLoginURL(std::string& url);
    virtual bool GetLogAnnounceURL(std::string& url);
    virtual bool GetLogAppVersionURL(std::string& url);
    virtual bool GetLogDataCollectURL(std::string& url);
    virtual bool GetLogSuggestionURL(std::string& url);
    virtual bool GetTaskRewardURL(std::string& url);
    virtual bool GetTalkingDataID(std::string& text);
    virtual bool GetMatchID(std::string& text);
    virtual bool GetMatchGameID(std::string& text);
    virtual bool GetMatchURL(std::string& url);
    virtual bool GetMatchInfoURL(std::string& url);
    virtual bool GetGameID(std::string& text);
    virtual bool GetQuickRegisterURL(std::string& url);

private:
    static const cfgLobbyData& values();

    static cfgLobbyData* ms_cfgData;
};
