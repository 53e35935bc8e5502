#include "WebValues.h"

#include "BaseFunc.h"
#include "GameDataCache.h"
#include "LobbyData.h"
#include "SysFunc.h"
#include "TextCodes.h"

#include <json/writer.h>

#include <cstdio>
#include <string_view>

namespace web {

namespace {

std::string answerOf(bool (*question)(std::string&))
{
    std::string answer;
    question(answer);
    return answer;
}

} // namespace

std::string deviceId()
{
    return answerOf(SysFunc::GetUniqueIdentifier);
}

std::string macAddress()
{
    return answerOf(SysFunc::MacAddress);
}

std::string deviceName()
{
    return answerOf(SysFunc::GetDeviceMode);
}

std::string systemVersion()
{
    return answerOf(SysFunc::GetSystemVersion);
}

std::string appVersion()
{
    return answerOf(SysFunc::GetBundleVersion);
}

std::string channel()
{
    const std::string key = configuredKeyword() + "_channel.dat";
    std::string channel;
    if (!SysFunc::LoadStorageData(key.c_str(), channel)) {
        LobbyData::sharedLobbyData()->GetChannelType(channel);
        SysFunc::SaveStorageData(key.c_str(), channel.c_str());
    }
    return channel;
}

std::string lastGameId()
{
    return stored("KW_DATA_GAMEID");
}

std::string gameId()
{
    const std::string current = orEmpty(GameDataCache::sharedCache()->get_gameID());
    return current.empty() ? lastGameId() : current;
}

std::string stored(const char* key)
{
    std::string text;
    SysFunc::LoadStringData(key, text);
    return text;
}

std::string configuredKeyword()
{
    std::string keyword;
    LobbyData::sharedLobbyData()->GetDefKeyword(keyword);
    return keyword;
}

int configuredArea()
{
    std::string area;
    LobbyData::sharedLobbyData()->GetDefAreaID(area);
    return CBaseFunc::ston(area);
}

std::string fromServer(const char* text)
{
    std::string result;
    if (text)
        SysFunc::GB_18030_2000ToUTF_8(text, result);
    return result;
}

std::string tempSession()
{
    unsigned char id[16];
    uint32_t length = 0;
    GameDataCache::sharedCache()->getTempSession(id, length);
    return CAgSessionID(id).StrID();
}

std::string signature(std::initializer_list<UrlValue> values)
{
    std::string text;
    for (const UrlValue& value : values)
        text += value.text();
    return GameDataCache::md5Data(text.c_str());
}

std::string keepWhole(const std::string& text)
{
    std::string result;
    for (const char sign : text) {
        if (std::string_view("&#+%").find(sign) != std::string_view::npos)
            result += EncodeURL(std::string(1, sign));
        else
            result += sign;
    }
    return result;
}

std::string form(std::initializer_list<std::pair<const char*, UrlValue>> fields)
{
    std::string body;
    for (const auto& [name, value] : fields)
        body += (body.empty() ? "" : "&") + std::string(name) + "=" + value.text();
    return body;
}

std::string jsonLine(const Json::Value& object)
{
    Json::StreamWriterBuilder compact;
    compact["indentation"] = "";
    return Json::writeString(compact, object) + "\n";
}

std::string base64(const std::string& bytes)
{
    return base64_encode(reinterpret_cast<const unsigned char*>(bytes.data()),
                         static_cast<unsigned int>(bytes.size()));
}

std::string money(double amount)
{
    std::string text(std::snprintf(nullptr, 0, "%0.2f", amount), '\0');
    std::snprintf(text.data(), text.size() + 1, "%0.2f", amount);
    return text;
}

} // namespace web
