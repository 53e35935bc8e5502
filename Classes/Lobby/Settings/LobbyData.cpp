#include "LobbyData.h"

#include "BaseFunc.h"
#include "Files.h"
#include "JsonRead.h"
#include "Log.h"

#include <cstdlib>

namespace {

struct TextKey
{
    const char* name;
    std::string cfgLobbyData::*field;
};

constexpr TextKey kTextKeys[] = {
    {"LOGIN_IP", &cfgLobbyData::loginIp},
    {"LOGIN_PORT", &cfgLobbyData::loginPort},
    {"SMS_IP", &cfgLobbyData::smsIp},
    {"SMS_PORT", &cfgLobbyData::smsPort},
    {"AREA_ID", &cfgLobbyData::areaId},
    {"AREA_TYPE_ID", &cfgLobbyData::areaTypeId},
    {"KEYWORD", &cfgLobbyData::keyword},
    {"GAME_INFO_URL", &cfgLobbyData::gameInfoUrl},
    {"ROOM_INFO_URL", &cfgLobbyData::roomInfoUrl},
    {"PRODUCTS_LIST_URL", &cfgLobbyData::productsListUrl},
    {"PRODUCTS_LIST_URL_ANDROID", &cfgLobbyData::productsListUrlAndroid},
    {"FILL_UP_URL", &cfgLobbyData::fillUpUrl},
    {"REGISTER_URL", &cfgLobbyData::registerUrl},
    {"REGISTER_NAME", &cfgLobbyData::registerName},
    {"ANNOUNCE_URL", &cfgLobbyData::announceUrl},
    {"DAILY_PRESENT_URL", &cfgLobbyData::dailyPresentUrl},
    {"GAME_TYPE", &cfgLobbyData::gameType},
    {"CHANNEL_TYPE", &cfgLobbyData::channelType},
    {"LOBBY_VERSION", &cfgLobbyData::lobbyVersion},
    {"SIGNIN_URL", &cfgLobbyData::signInUrl},
    {"LOGOPENAPP_URL", &cfgLobbyData::logOpenAppUrl},
    {"LOGLOGIN_URL", &cfgLobbyData::logLoginUrl},
    {"LOGANNOUNCE_URL", &cfgLobbyData::logAnnounceUrl},
    {"LOGAPPVERSION_URL", &cfgLobbyData::logAppVersionUrl},
    {"LOGDATACOLLECT_URL", &cfgLobbyData::logDataCollectUrl},
    {"LOGSUGGEST_URL", &cfgLobbyData::logSuggestUrl},
    {"SUGGEST_PAGE_URL", &cfgLobbyData::suggestPageUrl},
    {"MATCH_PAGE_URL", &cfgLobbyData::matchPageUrl},
    {"GIFT_PAGE_URL", &cfgLobbyData::giftPageUrl},
    {"TASKREWARD_URL", &cfgLobbyData::taskRewardUrl},
    {"TALKINGDATA_ID", &cfgLobbyData::talkingDataId},
    {"MATCH_ID", &cfgLobbyData::matchId},
    {"MATCH_GAME_ID", &cfgLobbyData::matchGameId},
    {"MATCH_URL", &cfgLobbyData::matchUrl},
    {"MATCH_INFO_URL", &cfgLobbyData::matchInfoUrl},
    {"GAME_ID", &cfgLobbyData::gameId},
    {"QUICK_REGISTER_URL", &cfgLobbyData::quickRegisterUrl},
};

// Versions use all 32 bits.
uint32_t versionNumber(const std::string& text)
{
    return static_cast<uint32_t>(std::strtoll(text.c_str(), nullptr, 10));
}

} // namespace

cfgLobbyData* LobbyData::ms_cfgData = nullptr;

LobbyData* LobbyData::sharedLobbyData()
{
    static LobbyData* const data = new LobbyData;
    return data;
}

const cfgLobbyData& LobbyData::values()
{
    static const cfgLobbyData* const unread = new cfgLobbyData;
    return ms_cfgData ? *ms_cfgData : *unread;
}

bool LobbyData::LoadConfigXml()
{
    std::string content;
    Json::Value file;
    if (!engine::Files::read("LobbyData.json", content) || !readJson(content, file)) {
        engine::log("LobbyData.json can't be read: the game knows no server");
        return true;
    }
    if (!ms_cfgData)
        ms_cfgData = new cfgLobbyData;
    for (const TextKey& key : kTextKeys) {
        ms_cfgData->*key.field = jsonText(file, key.name);
        if (!file.isMember(key.name))
            engine::logf("LobbyData.json has no \"%s\"", key.name);
    }
    ms_cfgData->registerType = CBaseFunc::ston(jsonText(file, "REGISTER_TYPE"));
    ms_cfgData->gameVersion = versionNumber(jsonText(file, "GAME_VERSION"));
    ms_cfgData->clientVersion = versionNumber(jsonText(file, "CLIENT_VERSION"));
    ms_cfgData->canAnonyLogin = jsonText(file, "CAN_ANONY_LOGIN") == "T";
    ms_cfgData->isNewUnique = jsonText(file, "IS_NEW_UNIQUE") == "T";
    return true;
}

bool LobbyData::GetRegisterURL(std::string& url, int& type, std::string& name)
{
    url = values().registerUrl;
    type = values().registerType;
    name = values().registerName;
    return true;
}

bool LobbyData::GetCanAnonyLogin(std::string& out)
{
    out.assign(1, '3');
    return values().canAnonyLogin;
}
