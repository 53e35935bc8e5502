/*
 * Answers questions about the phone by passing them to the _android functions and shaping the
 * reply: text into numbers, an empty text into false, a list of numbers into the caller's
 * variables. The two text conversions go to ConverString instead. Device facts aren't cached here,
 * so a repeated question goes to the shell again. The channel is written back to storage, where
 * later calls find it.
 */
#include "SysFunc.h"

#include "JavaBridge.h"
#include "LobbyData.h"
#include "Log.h"
#include "SysFuncCalls.h"

#include <cstdlib>
#include <vector>

namespace {

// The texts that the shell gives by number.
enum Info {
    // The position is the number sent to the shell, from 0 here to 9 for IpAddress. Inserting an
    // entry in the middle would shift the later ones and fetch the wrong texts.
    OldIdentifier,
    BundleIdentifier,
    BundleVersion,
    SystemVersion,
    ScreenWidth,
    ScreenHeight,
    MacAddressText,
    NewIdentifier,
    ScreenInch,
    IpAddress,
};

bool info(Info index, std::string& text)
{
    // True says nothing about the text: without an answer from the shell it is empty, and that
    // replaces what the caller had.
    text = GetInfoFormJava_android(index);
    return true;
}

int infoNumber(Info index)
{
    // A text of "1080" gives 1080; an empty one gives 0.
    return std::atoi(GetInfoFormJava_android(index).c_str());
}

bool takeUnlessEmpty(std::string value, std::string& out)
{
    if (value.empty())
        return false;
    out = std::move(value);
    return true;
}

// Values that the shell left out keep what the caller had.
void copyNumbers(const std::vector<int>& numbers, std::initializer_list<int*> outputs)
{
    // All or nothing: for GetCurNet, a reply of two numbers changes none of the three outputs, and
    // of a reply of four the last is ignored.
    if (numbers.size() < outputs.size())
        return;
    auto number = numbers.begin();
    for (int* output : outputs)
        *output = *number++;
}

constexpr int kQuakeMilliseconds = 500;

} // namespace

void SysFunc::SaveStringData(const char* key, const char* value)
{
    SaveStringData_android(key, value);
}

bool SysFunc::LoadStringData(const char* key, std::string& value)
{
    return takeUnlessEmpty(LoadStringData_android(key), value);
}

void SysFunc::SaveIntData(const char* key, int value)
{
    SaveIntData_android(key, value);
}

int SysFunc::LoadIntData(const char* key)
{
    return LoadIntData_android(key);
}

void SysFunc::RemoveData(const char* key)
{
    RemoveData_android(key);
}

void SysFunc::SaveStorageData(const char* key, const char* value)
{
    SaveSDData_android(key, value);
}

bool SysFunc::LoadStorageData(const char* key, std::string& value)
{
    return takeUnlessEmpty(LoadSDData_android(key), value);
}

std::string SysFunc::GetChannel()
{
    const std::string key = configured<&LobbyData::GetDefKeyword>() + "_channel.dat";
    std::string channel;
    if (!LoadStorageData(key.c_str(), channel)) {
        channel = configured<&LobbyData::GetChannelType>();
        // Without a shell this saves nothing, so the configured channel is returned but not yet
        // fixed, and the next call tries again. An empty channel isn't fixed either, since it
        // loads as no value.
        SaveStorageData(key.c_str(), channel.c_str());
    }
    return channel;
}

bool SysFunc::GB_18030_2000ToUTF_8(const char* text, std::string& out)
{
    // The second argument names the input's charset and thereby the direction: the servers'
    // charset here, ours in the reverse function.
    out = ConverString(text, kServerCharset);
    return true;
}

bool SysFunc::UTF_8ToGB_18030_2000(const char* text, std::string& out)
{
    out = ConverString(text, kOwnCharset);
    return true;
}

bool SysFunc::GetUniqueIdentifier(std::string& text)
{
    return info(LobbyData::sharedLobbyData()->IsNewUniqueIdentifier() ? NewIdentifier
                                                                      : OldIdentifier,
                text);
}

bool SysFunc::GetBundleIdentifierKey(std::string& text)
{
    return info(BundleIdentifier, text);
}

bool SysFunc::GetBundleVersion(std::string& text)
{
    return info(BundleVersion, text);
}

bool SysFunc::GetSystemVersion(std::string& text)
{
    return info(SystemVersion, text);
}

bool SysFunc::MacAddress(std::string& text)
{
    return info(MacAddressText, text);
}

bool SysFunc::GetScreenInch(std::string& text)
{
    return info(ScreenInch, text);
}

bool SysFunc::GetIPAddress(std::string& text)
{
    return info(IpAddress, text);
}

int SysFunc::GetScreenWidth()
{
    return infoNumber(ScreenWidth);
}

int SysFunc::GetScreenHeight()
{
    return infoNumber(ScreenHeight);
}

bool SysFunc::GetDeviceMode(std::string& text)
{
    text = GetDeviceName_android();
    return true;
}

bool SysFunc::GetDeviceName(std::string&)
{
    return false;
}

bool SysFunc::GetCurNet(int& type, int& level, int& levels)
{
    // Callers must set the outputs beforehand: a short reply leaves them untouched, and the log
    // line reads them either way.
    copyNumbers(GetCurNet_android(), {&type, &level, &levels});
    engine::logf("jcvdebug GetCurNB type:%d-level:%d-alllevel:%d", type, level, levels);
    return true;
}

bool SysFunc::GetCurBattery(int& level, int& scale, int& status, int& plugged)
{
    copyNumbers(GetCurBattery_android(), {&level, &scale, &status, &plugged});
    engine::logf("jcvdebug GetCurNB level:%d-scale:%d-status:%d-plugged:%d", level, scale, status,
                 plugged);
    return true;
}

bool SysFunc::GetCurCalendar(int& year, int& month, int& day, int& hour, int& minute, int& second)
{
    copyNumbers(GetCurCalendar_android(), {&year, &month, &day, &hour, &minute, &second});
    return true;
}

int SysFunc::GetToday()
{
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    GetCurCalendar(year, month, day, hour, minute, second);
    // 2025, 3 and 7 give 20250000 + 300 + 7 = 20250307, so a later day is a greater number.
    // Without a calendar from the shell the result is 0.
    return year * 10000 + month * 100 + day;
}

void SysFunc::SetInputPassword(bool password)
{
    SetInputPassword_android(password);
}

void SysFunc::AddLoadingView(int x, int y, int style)
{
    AddLoadingView_android(x, y, style);
}

void SysFunc::RemoveLoadingView()
{
    RemoveLoadingView_android();
}

bool SysFunc::QuakeOneTime()
{
    std::string alarm;
    // The setting is read as text, so a number stored with SaveIntData has no effect here. No
    // value or "0" means no quake.
    if (LoadStringData("KW_DATA_QUAKE_ALARM", alarm) && std::atoi(alarm.c_str()) != 0)
        QuateTimes_android(kQuakeMilliseconds);
    return true;
}

void SysFunc::SetSound(const char* file, const char* text, int kind)
{
    SetSound_android(file, text, kind);
}

void SysFunc::SendShortMsg(const char* receiver, const char* text)
{
    SendShortMsg_android(receiver, text);
}

void SysFunc::LocalNotification(const char* text)
{
    LocalNotification_android(text);
}

void SysFunc::PrintLog(const char* text)
{
    engine::log(text ? text : "");
}
