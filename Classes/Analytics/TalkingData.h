#pragma once

#include "LobbyValues.h"

#include <map>
#include <string>

// The shell's three calls for usage reports. Nothing comes back from them; a call with an empty
// text is not made.
extern "C" {
void onInit_android(const std::string& appId, const std::string& channel);
void onEvent_android(const std::string& eventId, const std::string& params);
void onPlayerAccount_android(const std::string& account);
}

// What the reports look like on their way to the shell: each is one line of text.
class TalkingData
{
public:
    static constexpr std::size_t kMostParameters = 10; // of one event

    virtual ~TalkingData() = default;

    void onInit(const std::string& appId, const std::string& channel);
    // Sends "key,value;key,value". Only the first kMostParameters count, and of these only the ones
    // that have a key and a value. The service splits at "," and ";", nothing is escaped.
    void onEvent(const std::string& eventId, const std::map<std::string, std::string>& params);
    // Without an account text the player's two ids are the account.
    void onPlayerAccount(const PlayerInfoX& player, std::string account);
};
