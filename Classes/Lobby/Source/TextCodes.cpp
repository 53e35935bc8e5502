/*
 * Converts between bytes and the text forms that requests and answers use: base64, escaped URLs,
 * session ids and short "key=value" texts. The functions share no state and can be called in any
 * order. EncodeURL and DecodeURL rest on the two hex digit helpers, while base64 is left to
 * OpenSSL.
 */
#include "TextCodes.h"

#include "VerNumber.h"

#include <openssl/evp.h>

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
    // Four digits for each group of three bytes, begun groups included: 4 bytes need 8 digits, and
    // one more place for the zero. The resize below drops that place again.
    std::string text((count + 2) / 3 * 4 + 1, '\0'); // OpenSSL ends it with a zero
    text.resize(EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes,
                                static_cast<int>(count)));
    return text;
}

std::string base64_decode(const std::string& text)
{
    // The first character that is no digit ends the text, be it "=" or a line break. "QQ==" leaves
    // "QQ", which holds 2 * 6 / 8 = 1 byte; it is filled up to "QQAA", decoded to three bytes and
    // cut back to "A".
    std::string digits = text.substr(0, text.find_first_not_of(kBase64Digits));
    const size_t size = digits.size() * 6 / 8;
    // OpenSSL takes only whole groups of four. What these zeros add is cut off again.
    digits.resize((digits.size() + 3) / 4 * 4, 'A');
    std::string bytes(digits.size() / 4 * 3, '\0');
    EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
                    reinterpret_cast<const unsigned char*>(digits.data()),
                    static_cast<int>(digits.size()));
    bytes.resize(size);
    return bytes;
}

std::string EncodeURL(const std::string& text)
{
    std::string result;
    for (const char c : text) {
        // isalnum is undefined for negative values, which a plain char can have.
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
        // "%41" becomes 16 * 4 + 1 = 65, an "A". A "%" with fewer than two characters behind it is
        // copied as it stands.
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

// Takes both cases; -1 means that the character is no hex digit.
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
    // Reads the lowest byte first: 78 56 34 12 gives 12345678. Only the first three groups are
    // numbers like this; the other bytes are printed in their stored order.
    const auto number = [this](int at, int bytes) {
        unsigned int value = 0;
        while (bytes-- > 0)
            value = value << 8 | m_id[at + bytes];
        return value;
    };
    // 38 characters with braces and dashes, and the closing zero.
    char text[39];
    std::snprintf(text, sizeof text, "{%08X-%04X-%04x-%02X%02X-%02X%02X%02X%02X%02X%02X}",
                  number(0, 4), number(4, 2), number(6, 2), m_id[8], m_id[9], m_id[10], m_id[11],
                  m_id[12], m_id[13], m_id[14], m_id[15]);
    return text;
}

// Unlike strcmp, gives 1 when text begins with prefix and 0 otherwise. An empty prefix matches
// nothing.
int _strcmpEx(const char* text, const char* prefix)
{
    const size_t length = std::strlen(prefix);
    return length > 0 && std::strncmp(text, prefix, length) == 0;
}

// The places are fixed: "isPopup=" counts only in the first field, "URL=" only in the second. What
// isn't found leaves the caller's string untouched.
void _parseSignCardData(const char* text, std::string& isPopup, std::string& url)
{
    std::vector<std::string> fields;
    DivideString(text, ';', fields);
    if (fields.size() > 0 && fields[0].starts_with("isPopup="))
        isPopup = fields[0].substr(std::strlen("isPopup="));
    if (fields.size() > 1 && fields[1].starts_with("URL="))
        url = fields[1].substr(std::strlen("URL="));
}
