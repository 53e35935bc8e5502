#pragma once

#include "UrlTemplate.h"

#include <json/value.h>

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>

// What requests tell the web services about the phone and the player, and the forms in which they
// want it. Values that are unknown are empty.
namespace web {

std::string deviceId();
std::string macAddress();
std::string deviceName();
std::string systemVersion();
std::string appVersion();
constexpr char kSystemName[] = "android";

// The services number the games from 1000.
int gameType();
// The game of the last room; it outlives the run.
std::string lastGameId();
// The game of the current room, else the last one.
std::string gameId();
std::string stored(const char* key);
inline std::string orEmpty(const char* text)
{
    return text ? text : "";
}
// The id that opens the web services, as text.
std::string tempSession();

// MD5 of the values in a row.
std::string signature(std::initializer_list<UrlValue> values);
// For a text that the user has typed. It is sent as it is, except for the four characters that mean
// something in a request.
std::string keepWhole(const std::string& text);
// "key=value&key=value", the values as they are.
std::string form(std::initializer_list<std::pair<const char*, UrlValue>> fields);
// One line with its line end, which is part of what the signature covers.
std::string jsonLine(const Json::Value& object);
std::string base64(const std::string& bytes);
// Why a service refuses something, for the player. Some refuse without a word.
std::string refusal(const std::string& reason);
// An amount has two decimals. Both have a point whatever the player's country writes: the Java
// machine takes the user's locale for the whole process, so printf and strtod don't.
std::string money(double amount);
double number(std::string_view text); // 0 unless it is finite

} // namespace web
