/*
 * Gathers what requests say about phone, player and game, and brings values into the text forms of
 * the services. The getters ask SysFunc, the configuration or the game cache anew at each call;
 * nothing is kept here. form joins its fields without encoding them, so typed text has to go
 * through keepWhole before.
 */
#include "WebValues.h"

#include "BaseFunc.h"
#include "Decimal.h"
#include "GameDataCache.h"
#include "LobbyData.h"
#include "SysFunc.h"
#include "TextCodes.h"

#include <json/writer.h>

#include <charconv>
#include <cmath>
#include <iterator>
#include <limits>

namespace web {

namespace {

std::string answerOf(bool (*question)(std::string&))
{
    std::string answer;
    // The returned bool is ignored: a question that leaves the text alone gives an empty answer.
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

int gameType()
{
    return CBaseFunc::ston(configured<&LobbyData::GetGameType>()) + 1000;
}

std::string lastGameId()
{
    return stored("KW_DATA_GAMEID");
}

std::string gameId()
{
    const std::string current = orEmpty(cache().get_gameID());
    return current.empty() ? lastGameId() : current;
}

std::string stored(const char* key)
{
    std::string text;
    SysFunc::LoadStringData(key, text);
    return text;
}

std::string tempSession()
{
    unsigned char id[16];
    uint32_t length = 0;
    cache().getTempSession(id, length);
    return CAgSessionID(id).StrID();
}

std::string signature(std::initializer_list<UrlValue> values)
{
    std::string text;
    // Nothing is put between the values, and their order counts: 12 and "ab" are hashed as "12ab".
    for (const UrlValue& value : values)
        text += value.text();
    return GameDataCache::md5Data(text.c_str());
}

std::string keepWhole(const std::string& text)
{
    std::string result;
    // Goes byte by byte. The bytes of a longer UTF-8 character are none of the four, so they pass
    // unchanged, while "a&b" becomes "a%26b".
    for (const char c : text) {
        if (std::string_view("&#+%").find(c) != std::string_view::npos)
            result += EncodeURL(std::string(1, c));
        else
            result += c;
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

std::string refusal(const std::string& reason)
{
    return reason.empty() ? "服务器没有说明原因，请稍后再试。" : reason;
}

std::string base64(const std::string& bytes)
{
    return base64_encode(reinterpret_cast<const unsigned char*>(bytes.data()),
                         static_cast<unsigned int>(bytes.size()));
}

std::string money(double amount)
{
    // The largest double has 309 digits before the point. With sign, point and two decimals that
    // makes 313 characters, and there is room for 318. to_chars writes no closing zero, so the
    // string ends at the returned pointer.
    char text[std::numeric_limits<double>::max_exponent10 + 10];
    return {text, std::to_chars(text, std::end(text), amount, std::chars_format::fixed, 2).ptr};
}

double number(std::string_view text)
{
    const double value = engine::decimal(text);
    return std::isfinite(value) ? value : 0;
}

} // namespace web
