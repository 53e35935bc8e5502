#pragma once

#include <cstdint>
#include <string>

// The text forms that the web services want.

std::string base64_encode(const unsigned char* bytes, unsigned int count);
// Ends at the first "=" or foreign character.
std::string base64_decode(const std::string& text);

// As in an HTML form: a blank becomes "+". Decoding leaves the "+" alone.
std::string EncodeURL(const std::string& text);
std::string DecodeURL(const std::string& text);

char Dec2HexChar(short value);
short HexChar2Dec(char digit);

// A session id as the services write it: "{00000000-0000-0000-0000-000000000000}".
class CAgSessionID
{
public:
    explicit CAgSessionID(const unsigned char (&id)[16]);
    std::string StrID() const;

private:
    uint8_t m_id[16];
};

// 1 when the text begins with the prefix. An empty prefix gives 0.
int _strcmpEx(const char* text, const char* prefix);

// The answer to a sign-card request: "isPopup=...;URL=...;...".
void _parseSignCardData(const char* text, std::string& isPopup, std::string& url);
