#pragma once

#include <json/value.h>

#include <cstdint>
#include <string>
#include <string_view>

// Reads JSON from services and files. Nothing here throws, whatever the text holds.

// False unless the text is one whole object. Comments are allowed.
bool readJson(std::string_view text, Json::Value& object);

// A member in the wanted type. A number may stand as text and a text as number; what can't be
// converted is like a missing member: empty, 0, false.
std::string jsonText(const Json::Value& object, const char* name);
int32_t jsonInt(const Json::Value& object, const char* name);
bool jsonFlag(const Json::Value& object, const char* name);

// The member that says how a request went. 0 is success only when the service has said so: a
// missing or odd one is -1.
int32_t jsonResult(const Json::Value& object, const char* name);

// An object or a list inside; empty when it is missing or something else.
const Json::Value& jsonObject(const Json::Value& object, const char* name);
const Json::Value& jsonList(const Json::Value& object, const char* name);
