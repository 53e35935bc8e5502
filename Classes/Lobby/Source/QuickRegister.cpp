#include "QuickRegister.h"

#include "GameDataCache.h"
#include "ServiceSettings.h"
#include "TextCodes.h"
#include "WebValues.h"

#include <string_view>

namespace {

constexpr size_t kSeedLength = 23;

// The day as a number of three digits to the base of 36.
std::string dayStamp(std::time_t now)
{
    constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    constexpr std::time_t secondsOfDay = 24 * 60 * 60;
    const std::time_t day = (now + secondsOfDay - 1) / secondsOfDay;
    return {digits[day / (36 * 36) % 36], digits[day / 36 % 36], digits[day % 36]};
}

} // namespace

std::string quickReg_encode(std::string text, std::string key)
{
    for (size_t i = 0; i < text.size() && !key.empty(); ++i)
        text[i] = static_cast<char>(text[i] + key[i % key.size()]);
    return text;
}

std::string toUpperCase(std::string text)
{
    for (char& c : text) {
        if ((c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'))
            c ^= 'a' ^ 'A';
    }
    return text;
}

std::string quickReg_Token(std::time_t now)
{
    const ServiceSettings& settings = ServiceSettings::shared();
    std::string seed = settings.tokenPrefix() + web::deviceId().substr(0, 6) + std::to_string(now);
    if (seed.size() < kSeedLength)
        seed +=
            std::to_string(static_cast<int>(kSeedLength - 1 - seed.size()) ^ settings.tokenMask());
    else
        seed.resize(kSeedLength);
    return toUpperCase((dayStamp(now) + GameDataCache::md5Data(seed.c_str())).substr(0, 32));
}

std::string quickRegBody(const Json::Value& arguments, std::time_t now)
{
    const std::string& secret = ServiceSettings::shared().appSecret();
    const std::string scrambled =
        EncodeURL(web::base64(quickReg_encode(web::jsonLine(arguments), secret)));
    const std::string token = quickReg_Token(now);
    const std::string signature =
        web::signature({"appid=1|args=" + scrambled + "|token=" + token + "|" + secret});
    return web::form(
        {{"appid", 1}, {"token", token}, {"args", scrambled}, {"signature", signature}});
}

bool MessageLimit::allow(int32_t tick)
{
    constexpr uint32_t shortest = 60001; // milliseconds
    if (m_last && static_cast<uint32_t>(tick) - static_cast<uint32_t>(*m_last) < shortest)
        return false;
    m_last = tick;
    return true;
}
