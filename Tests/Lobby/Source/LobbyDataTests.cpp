/*
 * Checks how the lobby's settings are read from LobbyData.json and handed out by the shared
 * LobbyData object. Because the tests share that object, the fixture loads a scratch file for a
 * test and puts the shipped one back when the test ends. The defaults can only be seen where no
 * file has been read, so that test runs in a child process. The last test looks at the addresses
 * in the shipped file itself.
 */
#include "Files.h"
#include "LobbyData.h"
#include "UrlTemplate.h"

#include <gtest/gtest.h>

#include <fstream>

namespace {

constexpr char kShipped[] = SOURCE_FOLDER "/Resources";

using TextGetter = bool (LobbyData::*)(std::string&);

std::string get(TextGetter getter)
{
    // The getter's bool is dropped and the text begins empty, so "" also stands for a getter that
    // wrote nothing.
    std::string text;
    (LobbyData::sharedLobbyData()->*getter)(text);
    return text;
}

class LobbyDataTest : public testing::Test
{
protected:
    ~LobbyDataTest() override
    {
        engine::Files::setResourcePath(kShipped);
        LobbyData::LoadConfigXml();
    }

    void load(const std::string& content)
    {
        // The unnamed stream is destroyed at the end of this statement, which closes the file
        // before it is read below.
        std::ofstream(testing::TempDir() + "LobbyData.json") << content;
        engine::Files::setResourcePath(testing::TempDir());
        EXPECT_TRUE(LobbyData::LoadConfigXml());
    }
};

TEST_F(LobbyDataTest, MissingAndOddMembersAreEmpty)
{
    load(R"({ // comments are allowed
        "LOGIN_IP": "10.0.0.1", "LOGIN_PORT": 4010, "AREA_ID": {"odd": 1}, "KEYWORD": null,
        "PRODUCTS_LIST_URL": "other", "PRODUCTS_LIST_URL_ANDROID": "ours",
        "CAN_ANONY_LOGIN": "true", "IS_NEW_UNIQUE": "T", "CLIENT_VERSION": "4294967295",
        "GAME_VERSION": "12a", "REGISTER_TYPE": " 3" })");
    EXPECT_EQ("10.0.0.1", get(&LobbyData::GetDefLoginIP));
    // A number is given back as its digits, while an object, a null and a missing member all come
    // back empty.
    EXPECT_EQ("4010", get(&LobbyData::GetDefLoginPort));
    EXPECT_EQ("", get(&LobbyData::GetDefAreaID));
    EXPECT_EQ("", get(&LobbyData::GetDefKeyword));
    EXPECT_EQ("", get(&LobbyData::GetChannelType));
    // The member ending in _ANDROID wins over the plain one.
    EXPECT_EQ("ours", get(&LobbyData::GetProductsListURL));

    LobbyData* data = LobbyData::sharedLobbyData();
    std::string text;
    // The word true is not a yes here, while T is one for IS_NEW_UNIQUE.
    EXPECT_FALSE(data->GetCanAnonyLogin(text));
    EXPECT_EQ("3", text);
    EXPECT_TRUE(data->IsNewUniqueIdentifier());
    // Starts at 1 so that an untouched result would show. Reading stops at the first letter, so
    // 12a gives 12.
    uint32_t version = 1;
    data->GetGameVersion(version);
    EXPECT_EQ(12u, version);
    data->GetClientVersion(version);
    EXPECT_EQ(4294967295u, version);
    int type = 0;
    data->GetRegisterURL(text, type, text);
    EXPECT_EQ(3, type);
}

TEST_F(LobbyDataTest, ADamagedFileKeepsTheEarlierValues)
{
    load(R"({"KEYWORD": "abc", "GAME_ID": "5"})");
    // The closing brace is missing. load() still expects true from LoadConfigXml, so that result
    // does not reveal a damaged file.
    load(R"({"KEYWORD": "def")");
    EXPECT_EQ("abc", get(&LobbyData::GetDefKeyword));
    load(R"({"KEYWORD": "def"})");
    EXPECT_EQ("def", get(&LobbyData::GetDefKeyword));
    // GAME_ID was 5 in the first file: a good file replaces the whole set and is not merged into
    // it.
    EXPECT_EQ("", get(&LobbyData::GetGameID));
}

// In a process of its own: here the file has been read.
TEST(LobbyDataDeathTest, WorksWithoutAFile)
{
    // This style starts the test program anew instead of only forking, so the child does not
    // inherit settings already read.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // The child reports through its exit code, which is 0 if all three defaults are right.
    EXPECT_EXIT(
        {
            engine::Files::setResourcePath("/nowhere");
            LobbyData::LoadConfigXml();
            std::string text;
            const bool good = get(&LobbyData::GetDefLoginPort) == "4008" &&
                              get(&LobbyData::GetChannelType) == "100001" &&
                              LobbyData::sharedLobbyData()->GetCanAnonyLogin(text);
            std::_Exit(good ? 0 : 1);
        },
        testing::ExitedWithCode(0), "");
}

// The services' client fills the places blindly, so the addresses must have exactly these.
TEST_F(LobbyDataTest, ShippedAddressesHaveTheirPlaces)
{
    engine::Files::setResourcePath(kShipped);
    LobbyData::LoadConfigXml();
    const struct
    {
        TextGetter getter;
        // The letter after each percent sign, in order. An empty text means that the address takes
        // no arguments.
        const char* places;
    } cases[] = {
        {&LobbyData::GetGameInfoURL, "sssssds"},
        {&LobbyData::GetRoomInfoURL, "ss"},
        {&LobbyData::GetAnnounceURL, "d"},
        {&LobbyData::GetFillUpURL, "ssssss"},
        {&LobbyData::GetLogOpenAppURL, "ssssssdsssds"},
        {&LobbyData::GetLogLoginURL, "ssddss"},
        {&LobbyData::GetLogAnnounceURL, "sddsds"},
        {&LobbyData::GetLogAppVersionURL, "sddsdsss"},
        {&LobbyData::GetLogSuggestionURL, "sddssdsssds"},
        {&LobbyData::GetQuickRegisterURL, "s"},
        {&LobbyData::GetProductsListURL, ""},
        {&LobbyData::GetDailyPresentURL, ""},
        {&LobbyData::GetSignInURL, ""},
        {&LobbyData::GetTaskRewardURL, ""},
        {&LobbyData::GetMatchURL, ""},
        {&LobbyData::GetMatchInfoURL, ""},
    };
    for (const auto& [getter, expected] : cases) {
        const std::string url = get(getter);
        std::string places;
        // An address with a=%s&b=%d gives sd. Just one character is taken, so %02d would give 0
        // and fail the comparison.
        for (size_t at = url.find('%'); at != std::string::npos; at = url.find('%', at + 1))
            places += url.substr(at + 1, 1);
        EXPECT_EQ(expected, places) << url;
        EXPECT_TRUE(url.starts_with("http")) << url;
    }
}

} // namespace
