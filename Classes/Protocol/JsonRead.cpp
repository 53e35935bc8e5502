#include "JsonRead.h"

#include "BaseFunc.h"

#include <json/reader.h>

#include <charconv>
#include <limits>
#include <memory>

namespace {

const Json::Value& member(const Json::Value& object, const char* name)
{
    return object.isObject() ? object[name] : Json::Value::nullSingleton();
}

} // namespace

bool readJson(std::string_view text, Json::Value& object)
{
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    std::string errors;
    try {
        return reader->parse(text.data(), text.data() + text.size(), &object, &errors) &&
               object.isObject();
    } catch (const Json::Exception&) { // too many levels
        return false;
    }
}

std::string jsonText(const Json::Value& object, const char* name)
{
    const Json::Value& value = member(object, name);
    return value.isString() || value.isNumeric() || value.isBool() ? value.asString() : "";
}

int32_t jsonInt(const Json::Value& object, const char* name)
{
    const Json::Value& value = member(object, name);
    if (value.isString())
        return CBaseFunc::ston(value.asString());
    if (value.isBool())
        return value.asBool();
    const double number = value.isNumeric() ? value.asDouble() : 0;
    using Limits = std::numeric_limits<int32_t>;
    return number >= Limits::min() && number <= Limits::max() ? static_cast<int32_t>(number) : 0;
}

bool jsonFlag(const Json::Value& object, const char* name)
{
    return jsonInt(object, name) != 0;
}

int32_t jsonResult(const Json::Value& object, const char* name)
{
    const std::string text = jsonText(object, name);
    int32_t result = -1;
    std::from_chars(text.data(), text.data() + text.size(), result);
    return result;
}

const Json::Value& jsonObject(const Json::Value& object, const char* name)
{
    static const Json::Value empty(Json::objectValue);
    const Json::Value& value = member(object, name);
    return value.isObject() ? value : empty;
}

const Json::Value& jsonList(const Json::Value& object, const char* name)
{
    static const Json::Value empty(Json::arrayValue);
    const Json::Value& value = member(object, name);
    return value.isArray() ? value : empty;
}
