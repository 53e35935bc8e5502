/*
 * Checks that SysFunc hands calls on to a recording shell, copes with absent or failing answers,
 * and converts texts between UTF-8 and GB 18030. answer() sets what a shell method returns, or
 * makes it throw, and calls() gives the calls noted since it was last asked. The tests without a
 * shell use the same functions with nobody registered, and there the conversions must still work.
 */
#include "JavaShell.h"
#include "SysFunc.h"

#include <thread>

namespace {

using SysFuncTest = WithRecordingShell;
using WithoutShellTest = testing::Test;

TEST_F(SysFuncTest, PassesEveryValueOn)
{
    SysFunc::SaveIntData("ReLoginFirstRoom", -7);
    SysFunc::SaveStringData("名字", "镕·😀");
    SysFunc::SaveStringData("empty", "");
    SysFunc::SaveStorageData("vmj_channel.dat", "100001");
    SysFunc::RemoveData("名字");
    SysFunc::SetInputPassword(true);
    SysFunc::AddLoadingView(640, 400, 1);
    SysFunc::RemoveLoadingView();
    SysFunc::SetSound("voice.ogg", "快点", 1);
    SysFunc::SendShortMsg("10086", "hi");
    SysFunc::LocalNotification("轮到你了");
    // The names on the Java side differ in places, such as SendSMS for SendShortMsg. The emoji is
    // two UTF-16 units in Java, and JNI's modified UTF-8 spells it differently from plain UTF-8,
    // so it can't be passed on unconverted.
    EXPECT_EQ("SaveIntData(ReLoginFirstRoom, -7)\n"
              "SaveStringData(名字, 镕·😀)\n"
              "SaveStringData(empty, )\n"
              "SaveSDData(vmj_channel.dat, 100001)\n"
              "RemoveData(名字)\n"
              "SetInputPassword(true)\n"
              "AddLoadingView(640, 400, 1)\n"
              "RemoveLoadingView()\n"
              "SetSound(voice.ogg, 快点, 1)\n"
              "SendSMS(10086, hi)\n"
              "LocalNotification(轮到你了)",
              calls());
}

TEST_F(SysFuncTest, EmptyKeysNeverReachTheShell)
{
    std::string text = "kept";
    // Both null and the empty key are turned away before any call, so the loads give 0 or false
    // and leave text alone.
    for (const char* key : {static_cast<const char*>(nullptr), ""}) {
        SysFunc::SaveIntData(key, 1);
        SysFunc::SaveStringData(key, "x");
        SysFunc::SaveStorageData(key, "x");
        SysFunc::RemoveData(key);
        EXPECT_EQ(0, SysFunc::LoadIntData(key));
        EXPECT_FALSE(SysFunc::LoadStringData(key, text));
        EXPECT_FALSE(SysFunc::LoadStorageData(key, text));
    }
    EXPECT_EQ("", calls());
    EXPECT_EQ("kept", text);
}

TEST_F(SysFuncTest, AbsentValuesLeaveTheOutputAlone)
{
    std::string text = "kept";
    int first = 1, second = 2, third = 3, fourth = 4;
    for (const char* nothing : {static_cast<const char*>(nullptr), ""}) {
        answer("LoadStringData", nothing);
        answer("LoadSDData", nothing);
        EXPECT_FALSE(SysFunc::LoadStringData("key", text));
        EXPECT_FALSE(SysFunc::LoadStorageData("key", text));
    }
    // These give true even without an answer, so a caller has to set its variables beforehand.
    EXPECT_TRUE(SysFunc::GetCurNet(first, second, third));
    EXPECT_TRUE(SysFunc::GetCurBattery(first, second, third, fourth));
    EXPECT_EQ("kept", text);
    EXPECT_EQ((std::vector{1, 2, 3, 4}), (std::vector{first, second, third, fourth}));

    answer("LoadStringData", "😀 镕");
    EXPECT_TRUE(SysFunc::LoadStringData("key", text));
    EXPECT_EQ("😀 镕", text);
    answer("GetCurBattery", "50,100,3,0");
    EXPECT_TRUE(SysFunc::GetCurBattery(first, second, third, fourth));
    EXPECT_EQ((std::vector{50, 100, 3, 0}), (std::vector{first, second, third, fourth}));
}

TEST_F(SysFuncTest, DeviceFacts)
{
    std::string text;
    answer("GetInfoFormJava2", "1.2");
    answer("GetInfoFormJava4", "1280");
    EXPECT_TRUE(SysFunc::GetBundleVersion(text));
    EXPECT_EQ("1.2", text);
    EXPECT_EQ(1280, SysFunc::GetScreenWidth());
    EXPECT_EQ(0, SysFunc::GetScreenHeight());

    // Without an answer a fixed name is used. GetDeviceName, further down, gives false and doesn't
    // touch its output even when a name is known.
    EXPECT_TRUE(SysFunc::GetDeviceMode(text));
    EXPECT_EQ("Android Phone", text);
    answer("GetDeviceName", "Pad 3");
    EXPECT_TRUE(SysFunc::GetDeviceMode(text));
    EXPECT_EQ("Pad 3", text);
    EXPECT_FALSE(SysFunc::GetDeviceName(text));
    EXPECT_EQ("Pad 3", text);
}

TEST_F(SysFuncTest, ShakesOnlyWhenThePlayerWantsIt)
{
    for (const char* alarm : {"", "0"}) {
        answer("LoadStringData", alarm);
        SysFunc::QuakeOneTime();
    }
    // calls() empties the record, so the comparison at the end sees only the last round.
    EXPECT_EQ(std::string::npos, calls().find("QuakeTimes"));
    answer("LoadStringData", "1");
    SysFunc::QuakeOneTime();
    EXPECT_EQ("LoadStringData(KW_DATA_QUAKE_ALARM)\nQuakeTimes(500)", calls());
}

// An exception left pending would end the process at the next call.
TEST_F(SysFuncTest, OutlivesAShellThatFails)
{
    std::string text = "kept";
    answer("SaveIntData", "throw");
    answer("LoadIntData", "throw");
    answer("LoadStringData", "throw");
    SysFunc::SaveIntData("key", 1);
    EXPECT_EQ(0, SysFunc::LoadIntData("key"));
    EXPECT_FALSE(SysFunc::LoadStringData("key", text));
    EXPECT_EQ("kept", text);

    shell().registerClass("java/lang/Object"); // has none of the methods
    SysFunc::SaveIntData("key", 1);
    EXPECT_EQ(0, SysFunc::GetScreenWidth());
    shell().registerClass("com/cv/vodariro/RecordingShell");
    calls();
    // Shows that the failed lookups left nothing behind that disturbs later calls.
    SysFunc::RemoveData("key");
    EXPECT_EQ("RemoveData(key)", calls());
}

TEST_F(SysFuncTest, AThreadWithoutTheVirtualMachineDoesNothing)
{
    // A new thread isn't attached to the virtual machine, so it has no JNIEnv to call through, and
    // the call is dropped.
    std::thread([] { SysFunc::SaveIntData("key", 1); }).join();
    EXPECT_EQ("", calls());
}

// The frame loop never returns to Java, so references that stay would pile up.
TEST_F(SysFuncTest, ManyCallsLeaveNoReferences)
{
    // JNI frees local references by itself only when native code returns to Java, so each round
    // has to free its own. The second loop adds the texts that come back.
    for (int i = 0; i < 20000; ++i)
        SysFunc::LoadIntData("KW_DATA_LESS_ELEC");
    answer("LoadStringData", "text");
    std::string text;
    for (int i = 0; i < 20000; ++i)
        SysFunc::LoadStringData("KW_DATA_LESS_ELEC", text);
    EXPECT_EQ("text", text);
}

TEST_F(WithoutShellTest, CallsAreSilentlyNothing)
{
    // The instance outlives a single test, so a fixture before may have left a shell registered.
    JavaShell::instance().unregister();
    testing::internal::CaptureStdout();
    std::string text = "kept";
    SysFunc::SaveIntData("key", 1);
    EXPECT_EQ(0, SysFunc::LoadIntData("key"));
    EXPECT_FALSE(SysFunc::LoadStringData("key", text));
    EXPECT_EQ(0, SysFunc::GetScreenWidth());
    EXPECT_EQ("kept", text);
    EXPECT_EQ("", testing::internal::GetCapturedStdout());
}

// own is UTF-8 and server the same text in GB 18030. The samples cover one, two and four bytes a
// character; one character ends in 0x46, an ASCII letter, so bytes can't be judged singly.
struct ServerText
{
    const char* own;
    const char* server;
};

// Bytes made with Python's gb18030.
constexpr ServerText kServerTexts[] = {
    {"", ""},
    {"Abc 123", "Abc 123"},
    {"麻将", "\xc2\xe9\xbd\xab"},
    {"朱镕基", "\xd6\xec\xe9\x46\xbb\xf9"},
    {"张·三", "\xd5\xc5\xa1\xa4\xc8\xfd"},
    {"a😀", "a\x94\x39\xfc\x36"},
};

void expectBothWays()
{
    for (const ServerText& text : kServerTexts) {
        // converted isn't cleared between the two calls, so each conversion must replace it, also
        // with an empty text.
        std::string converted;
        EXPECT_TRUE(SysFunc::UTF_8ToGB_18030_2000(text.own, converted));
        EXPECT_EQ(text.server, converted) << text.own;
        EXPECT_TRUE(SysFunc::GB_18030_2000ToUTF_8(text.server, converted));
        EXPECT_EQ(text.own, converted);
    }
    std::string activities, converted;
    for (int i = 0; i < 2000; ++i)
        activities += "活动";
    SysFunc::UTF_8ToGB_18030_2000(activities.c_str(), converted);
    // 2000 rounds of two characters at two bytes each; in UTF-8 they take 12000.
    EXPECT_EQ(8000u, converted.size());
    // The input is a copy because converted is also the output here.
    SysFunc::GB_18030_2000ToUTF_8(std::string(converted).c_str(), converted);
    EXPECT_EQ(activities, converted);

    // A name cut in the middle of a character, as fixed fields on the wire do it.
    SysFunc::GB_18030_2000ToUTF_8("\xc2\xe9\xbd", converted);
    // The half character left at the end becomes one replacement character instead of being
    // dropped.
    EXPECT_EQ("麻\uFFFD", converted);
}

TEST_F(SysFuncTest, ConvertsServerTexts)
{
    expectBothWays();
}

TEST_F(WithoutShellTest, ConvertsServerTextsAllTheSame)
{
    // Without gs_sysfunc there is no shell to ask, so the conversion has to work without Java.
    ASSERT_EQ(nullptr, gs_sysfunc);
    expectBothWays();
}

} // namespace
