/*
 * Writes each report as one line of text and hands it to the shell's Java side. The methods of
 * TalkingData build the line, the three _android functions add the shell's method and signature,
 * and report makes the call only if no text is empty. An event without a usable parameter is
 * therefore not sent.
 */
#include "TalkingData.h"

#include "ShellCall.h"

#include <algorithm>

namespace {

// A level is harder to reach the higher it is: 100 levels of 2 games each, 100 of 3, and so on.
constexpr int kGamesPerLevel[] = {2, 3, 5, 10, 20, 50, 100, 200, 500, 1000};
constexpr int kLevelsPerBand = 100;

int64_t playerLevel(int64_t games)
{
    int64_t level = 0;
    for (const int step : kGamesPerLevel) {
        // For 250 games, 200 fill the first band and the other 50 at 3 each give 16, so the level
        // is 116. From 189000 games on it stays at 1000.
        if (games <= kLevelsPerBand * step)
            return level + std::max<int64_t>(games, 0) / step;
        games -= kLevelsPerBand * step;
        level += kLevelsPerBand;
    }
    return level;
}

template <class... Texts>
void report(const char* method, const char* signature, const Texts&... texts)
{
    // The signature has to name one String for each text passed here.
    if ((!texts.empty() && ...))
        callShell(method, signature, texts.c_str()...);
}

} // namespace

void onInit_android(const std::string& appId, const std::string& channel)
{
    report("onInitTalkingData", "(Ljava/lang/String;Ljava/lang/String;)V", appId, channel);
}

void onEvent_android(const std::string& eventId, const std::string& params)
{
    report("onEventTalkingData", "(Ljava/lang/String;Ljava/lang/String;)V", eventId, params);
}

void onPlayerAccount_android(const std::string& account)
{
    report("onPlayerAccountTalkingData", "(Ljava/lang/String;)V", account);
}

void TalkingData::onInit(const std::string& appId, const std::string& channel)
{
    onInit_android(appId, channel);
}

void TalkingData::onEvent(const std::string& eventId,
                          const std::map<std::string, std::string>& params)
{
    std::string text;
    std::size_t seen = 0;
    for (const auto& [key, value] : params) {
        if (++seen > kMostParameters)
            break;
        if (!key.empty() && !value.empty())
            text += (text.empty() ? "" : ";") + key + "," + value;
    }
    onEvent_android(eventId, text);
}

// "account;level;area;name;sex"
void TalkingData::onPlayerAccount(const PlayerInfoX& player, std::string account)
{
    const std::string area = std::to_string(static_cast<int32_t>(player.areaId));
    if (account.empty())
        account = area + "." + std::to_string(static_cast<int32_t>(player.numberId));
    // The first number is widened so that the whole sum is formed in 64 bits.
    const int64_t games = int64_t{player.wins} + player.losses + player.draws + player.escapes;
    std::string name = player.name;
    // A ";" in the name would shift the fields behind it.
    std::replace(name.begin(), name.end(), ';', ' ');
    onPlayerAccount_android(account + ";" + std::to_string(playerLevel(games)) + ";" + area + ";" +
                            name + ";" + (player.sex == '1' ? "1" : "0"));
}
