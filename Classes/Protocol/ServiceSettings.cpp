/*
 * Loads the keys, salts and texts for the servers from a JSON file, once, on the first call of
 * shared(). The constructor passes each member to a Reader, which picks the conversion by the
 * member's type: text, number or hexadecimal bytes. A value is assigned only if it has the right
 * form; otherwise the member keeps its default and the fault is logged.
 */
#include "ServiceSettings.h"

#include "Files.h"
#include "JsonRead.h"
#include "Log.h"

#include <charconv>

namespace {

constexpr char kFileName[] = "ServiceSettings.json";

// Reads members by name and says which ones the servers will miss.
class Reader
{
public:
    explicit Reader(const std::string& json)
    {
        if (!readJson(json, m_root)) {
            engine::logf("%s is missing or damaged: the servers will refuse this client",
                         kFileName);
            // Lookups in an empty object give null, so all sixteen reads below fail quietly and
            // one log line stands for them.
            m_root = Json::Value(Json::objectValue);
            m_silent = true;
        }
    }

    void read(const char* name, std::string& out) const
    {
        if (m_root[name].isString() && !m_root[name].asString().empty())
            out = m_root[name].asString();
        else
            complain(name, "a text");
    }

    void read(const char* name, int32_t& out) const
    {
        if (m_root[name].isInt())
            out = m_root[name].asInt();
        else
            complain(name, "a number");
    }

    template <size_t Size> void read(const char* name, std::array<uint8_t, Size>& out) const
    {
        const std::string digits = m_root[name].isString() ? m_root[name].asString() : "";
        // Decoded here first, so that a bad digit halfway leaves out untouched.
        std::array<uint8_t, Size> bytes;
        bool good = digits.size() == 2 * Size;
        for (size_t i = 0; good && i < Size; ++i) {
            const char* pair = digits.data() + 2 * i;
            // Both characters must be used up: for "7G" from_chars stops after the 7, ptr is pair
            // + 1 and the value is refused. A 16-byte value needs exactly 32 digits.
            good = std::from_chars(pair, pair + 2, bytes[i], 16).ptr == pair + 2;
        }
        if (good)
            out = bytes;
        else
            complain(name, (std::to_string(Size) + " bytes in hexadecimal digits").c_str());
    }

private:
    void complain(const char* name, const char* expected) const
    {
        if (!m_silent)
            engine::logf("%s: \"%s\" should be %s", kFileName, name, expected);
    }

    Json::Value m_root;
    bool m_silent = false;
};

std::string shippedFile()
{
    std::string content;
    engine::Files::read(kFileName, content);
    return content;
}

} // namespace

const ServiceSettings& ServiceSettings::shared()
{
    // Built once and kept until the program ends, so a later change to the file has no effect.
    static const ServiceSettings settings(shippedFile());
    return settings;
}

ServiceSettings::ServiceSettings(const std::string& json)
{
    const Reader file(json);
    file.read("defaultKey", m_defaultKey);
    file.read("aesVector", m_aesVector);
    file.read("desKey", m_desKey);
    file.read("desVector", m_desVector);
    file.read("lobbyCheckText", m_lobbyCheckText);
    file.read("fillUpSalt", m_fillUpSalt);
    file.read("storeSalt", m_storeSalt);
    file.read("matchSalt", m_matchSalt);
    file.read("nameCheckSalt", m_nameCheckSalt);
    file.read("registrationSalt", m_registrationSalt);
    file.read("dailyPresentSalt", m_dailyPresentSalt);
    file.read("logSignKey", m_logSignKey);
    file.read("taskRewardSalt", m_taskRewardSalt);
    file.read("appSecret", m_appSecret);
    file.read("tokenPrefix", m_tokenPrefix);
    file.read("tokenMask", m_tokenMask);
}
