#include "TextCodes.h"

#include "VerNumber.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <cstring>
#include <string_view>
#include <vector>

namespace {

constexpr std::string_view kBase64Digits =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

} // namespace

std::string base64_encode(const unsigned char* bytes, unsigned int count)
{
    std::string text;
    for (unsigned int i = 0; i < count; i += 3) {
        const unsigned int held = std::min(count - i, 3u);
        const uint32_t group =
            bytes[i] << 16 | (held > 1 ? bytes[i + 1] << 8 : 0) | (held > 2 ? bytes[i + 2] : 0);
        for (unsigned int digit = 0; digit < 4; ++digit)
            text += digit > held ? '=' : kBase64Digits[group >> (18 - 6 * digit) & 63];
    }
    return text;
}

std::string base64_decode(const std::string& text)
{
    std::string bytes;
    uint32_t bits = 0;
    int count = 0;
    for (const char digit : text) {
        const size_t value = kBase64Digits.find(digit);
        if (value == std::string_view::npos)
            break;
        bits = bits << 6 | static_cast<uint32_t>(value);
        count += 6;
        if (count >= 8) {
            count -= 8;
            bytes += static_cast<char>(bits >> count);
        }
    }
    return bytes;
}

std::string EncodeURL(const std::string& text)
{
    std::string result;
    for (const char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        // In some languages isalnum is also true for bytes from 128 on.
        if (byte < 128 && (std::isalnum(byte) || c == '-' || c == '.' || c == '_'))
            result += c;
        else if (c == ' ')
            result += '+';
        else
            result += {'%', Dec2HexChar(byte >> 4), Dec2HexChar(byte & 15)};
    }
    return result;
}

std::string DecodeURL(const std::string& text)
{
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '%' && i + 2 < text.size()) {
            result += static_cast<char>(16 * HexChar2Dec(text[i + 1]) + HexChar2Dec(text[i + 2]));
            i += 2;
        } else {
            result += text[i];
        }
    }
    return result;
}

char Dec2HexChar(short value)
{
    return value >= 0 && value < 16 ? "0123456789ABCDEF"[value] : '\0';
}

short HexChar2Dec(char digit)
{
    if (digit >= '0' && digit <= '9')
        return static_cast<short>(digit - '0');
    if (digit >= 'a' && digit <= 'f')
        return static_cast<short>(digit - 'a' + 10);
    if (digit >= 'A' && digit <= 'F')
        return static_cast<short>(digit - 'A' + 10);
    return -1;
}

CAgSessionID::CAgSessionID(const unsigned char (&id)[16])
{
    std::copy(std::begin(id), std::end(id), m_id);
}

// The third group is in lower case: the services compare the text.
std::string CAgSessionID::StrID() const
{
    const auto number = [this](int at, int bytes) {
        unsigned int value = 0;
        while (bytes-- > 0)
            value = value << 8 | m_id[at + bytes];
        return value;
    };
    char text[39];
    std::snprintf(text, sizeof text, "{%08X-%04X-%04x-%02X%02X-%02X%02X%02X%02X%02X%02X}",
                  number(0, 4), number(4, 2), number(6, 2), m_id[8], m_id[9], m_id[10], m_id[11],
                  m_id[12], m_id[13], m_id[14], m_id[15]);
    return text;
}

int _strcmpEx(const char* text, const char* prefix)
{
    const size_t length = std::strlen(prefix);
    return length > 0 && std::strncmp(text, prefix, length) == 0;
}

void _parseSignCardData(const char* text, std::string& isPopup, std::string& url)
{
    std::vector<std::string> fields;
    DivideString(text, ';', fields);
    if (fields.size() > 0 && fields[0].starts_with("isPopup="))
        isPopup = fields[0].substr(std::strlen("isPopup="));
    if (fields.size() > 1 && fields[1].starts_with("URL="))
        url = fields[1].substr(std::strlen("URL="));
}
