#pragma once

#include <json/value.h>

#include <cstdint>
#include <ctime>
#include <optional>
#include <string>

// Builds the request of the quick registration: scrambled arguments, a token that is valid for a
// short time, and a signature over both.

// Adds the key's bytes to the text's, again and again. May hold zeros.
std::string quickReg_encode(std::string text, std::string key);
// The token for a request from this phone.
std::string quickReg_Token(std::time_t now = std::time(nullptr));
// Swaps the case of every letter.
std::string toUpperCase(std::string text);

// The whole request.
std::string quickRegBody(const Json::Value& arguments, std::time_t now = std::time(nullptr));

// Text messages cost money: at most one request a minute goes out.
class MessageLimit
{
public:
    // False less than a minute after the last allowed request.
    bool allow(int32_t tick);

private:
    std::optional<int32_t> m_last;
};
