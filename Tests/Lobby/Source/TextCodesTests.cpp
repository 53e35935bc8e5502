/*
 * Pins down the text forms exchanged with the web services: Base64, encoded addresses, session
 * IDs, filled templates and values read from JSON. The functions are called directly, without a
 * lobby. Broken input is part of the contract: the decoders keep what they can, and the JSON
 * readers fall back to an empty text, 0 or false.
 */
#include "JsonRead.h"
#include "TextCodes.h"
#include "UrlTemplate.h"
#include "WebValues.h"

#include <gtest/gtest.h>

#include <clocale>
#include <cstdlib>

namespace {

std::string encoded(const std::string& bytes)
{
    return base64_encode(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
}

TEST(TextCodes, Base64GoesBothWays)
{
    const std::pair<std::string, std::string> cases[] = {
        {"", ""},        {"f", "Zg=="},          {"fo", "Zm8="},
        {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {std::string("\0\xFB\xFF\xFE", 4), "APv//g=="},
    };
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(text, encoded(bytes));
        EXPECT_EQ(bytes, base64_decode(text));
    }
    // Decoding ends at the first padding or foreign character, so nothing behind it is read. A
    // single character left over holds 6 bits, too few for a byte, and is dropped.
    EXPECT_EQ("f", base64_decode("Zg==Zm8="));
    EXPECT_EQ("foo", base64_decode("Zm9v\nZm9v"));
    EXPECT_EQ("foo", base64_decode("Zm9vY"));
}

TEST(TextCodes, AddressesAreEncodedByteByByte)
{
    EXPECT_EQ("a+b%7E%2A", EncodeURL("a b~*"));
    EXPECT_EQ("%E4%B8", EncodeURL("\xE4\xB8"));
    EXPECT_EQ("A-z._9%00", EncodeURL(std::string("A-z._9\0", 7)));
    EXPECT_EQ("a+b~", DecodeURL("a+b%7E"));
    EXPECT_EQ("\xE4\xB8", DecodeURL("%e4%B8"));
    // A percent sign without two digits behind it stays as it is.
    EXPECT_EQ("50%", DecodeURL("50%"));
    EXPECT_EQ("50%4", DecodeURL("50%4"));
    EXPECT_EQ('\0', Dec2HexChar(16));
    EXPECT_EQ(-1, HexChar2Dec('g'));
}

// The Java machine takes the player's locale for the whole process, with a comma in numbers and
// letters of its own.
TEST(TextCodes, AreTheSameInEveryCountry)
{
    const std::string folder = testing::TempDir();
    const std::string german = folder + "de_DE";
    // 0xE4 is a letter in this locale, and its decimal sign is a comma. The results are taken
    // first and compared after the switch back to C, so that a failure or a skip leaves no locale
    // behind for the tests that follow.
    const int made = std::system(("localedef -i de_DE -f ISO-8859-1 '" + german + "'").c_str());
    setenv("LOCPATH", folder.c_str(), 1);
    const bool isGerman = made == 0 && std::setlocale(LC_ALL, "de_DE");
    const std::string letter = EncodeURL("\xE4"), price = web::money(6.5);
    const double inches = web::number(" 6.5 inch");
    std::setlocale(LC_ALL, "C");
    unsetenv("LOCPATH");
    if (!isGerman)
        GTEST_SKIP() << "this machine can't make a locale";
    EXPECT_EQ("%E4", letter);
    EXPECT_EQ("6.50", price);
    EXPECT_EQ(6.5, inches);
}

TEST(TextCodes, SessionIdsHaveTheServicesForm)
{
    const unsigned char id[16] = {0x1A, 0x2B, 0x3C, 0x4D, 0x5E, 0x6F, 0x7A, 0x8B,
                                  0x9C, 0xAD, 0xBE, 0xCF, 0xD0, 0xE1, 0xF2, 0x03};
    // The first three groups have their bytes reversed, as 1A 2B 3C 4D becomes 4D3C2B1A, and the
    // third is in lower case; the last eight bytes keep their order.
    EXPECT_EQ("{4D3C2B1A-6F5E-8b7a-9CAD-BECFD0E1F203}", CAgSessionID(id).StrID());
}

TEST(TextCodes, RepliesAreReadByTheirBeginnings)
{
    EXPECT_EQ(1, _strcmpEx("falsely", "false"));
    EXPECT_EQ(0, _strcmpEx("fal", "false"));
    EXPECT_EQ(0, _strcmpEx("x", ""));

    std::string isPopup, url;
    _parseSignCardData(";isPopup=1;;URL=http://a/?b=c;width=3", isPopup, url);
    EXPECT_EQ("1", isPopup);
    EXPECT_EQ("http://a/?b=c", url);
    url.clear();
    _parseSignCardData("URL=http://a/;isPopup=1", isPopup, url);
    EXPECT_EQ("", url);
}

TEST(UrlTemplate, FillsPlacesInOrderAndCopiesEverythingElse)
{
    EXPECT_EQ("/?a=x&b=-5&c=4294967295", fillUrl("/?a=%s&b=%d&c=%ld", {"x", -5, 4294967295u}));
    // A value is not searched for places.
    EXPECT_EQ("%s|y", fillUrl("%s|%s", {"%s", "y"}));
    EXPECT_EQ("x%s%n%5000c%", fillUrl("%s%s%n%5000c%", {"x"}));
    // %d before a hexadecimal digit is an encoded byte and no place, so 7 goes to the last %d.
    EXPECT_EQ("%E4%d6%d0=7", fillUrl("%E4%d6%d0=%d", {7}));
    EXPECT_EQ("a=&b", fillUrl("a=%s&b", {static_cast<const char*>(nullptr), "left over"}));
}

TEST(JsonRead, TakesWhatCanBeConverted)
{
    Json::Value reply;
    ASSERT_TRUE(readJson(R"({"text": "12x", "number": 7, "large": 1e300, "half": 2.5, "yes": true,
                             "null": null, "list": [1], "data": {"in": "side"}})",
                         reply));
    const struct
    {
        const char* name;
        const char* text;
        int number;
        bool flag;
    } cases[] = {
        {"text", "12x", 12, true}, {"number", "7", 7, true},  {"half", "2.5", 2, true},
        {"yes", "true", 1, true},  {"null", "", 0, false},    {"list", "", 0, false},
        {"data", "", 0, false},    {"missing", "", 0, false},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.name);
        EXPECT_EQ(expected.text, jsonText(reply, expected.name));
        EXPECT_EQ(expected.number, jsonInt(reply, expected.name));
        EXPECT_EQ(expected.flag, jsonFlag(reply, expected.name));
    }
    // 1e300 doesn't fit into an int and gives 0, where 2.5 in the table is cut to 2.
    EXPECT_EQ(0, jsonInt(reply, "large"));
    EXPECT_EQ("side", jsonText(jsonObject(reply, "data"), "in"));
    EXPECT_EQ("", jsonText(jsonObject(reply, "text"), "in"));
    EXPECT_EQ("", jsonText(reply["list"], "in"));
    EXPECT_EQ(1u, jsonList(reply, "list").size());
    EXPECT_EQ(0u, jsonList(reply, "data").size());
}

TEST(JsonRead, RefusesWhatIsNoObject)
{
    Json::Value reply;
    // [1] is sound JSON, but the readers need an object. The 100000 brackets would take a
    // recursive parser very deep; the result has to be false there too, without a crash or an
    // exception.
    for (const std::string& text :
         {std::string(), std::string("<html>"), std::string("[1]"), std::string("{\"a\":"),
          std::string(100000, '['), std::string("{\"a\":") + std::string(100000, '[')})
        EXPECT_FALSE(readJson(text, reply)) << text.substr(0, 20);
}

} // namespace
