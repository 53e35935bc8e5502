#pragma once

#include <string>

// What the phone does for the game: storage, device facts, text conversion and small services.
// Every call returns at once. Before the shell has registered itself nothing happens: loads find
// nothing, texts are empty, numbers 0. To be called on the engine's main thread.
class SysFunc
{
public:
    // The key-value store. An empty text counts as no value: its load is false and leaves the
    // output as it was. A whole number and a text under the same key don't touch each other.
    static void SaveStringData(const char* key, const char* value);
    static bool LoadStringData(const char* key, std::string& value);
    static void SaveIntData(const char* key, int value);
    static int LoadIntData(const char* key);
    static void RemoveData(const char* key);

    // A second store that outlives the first.
    static void SaveStorageData(const char* key, const char* value);
    static bool LoadStorageData(const char* key, std::string& value);
    // The distributor that brought the game to this phone. Stored at the first call, so that an
    // update from another one doesn't change it.
    static std::string GetChannel();

    // Between the servers' text encoding and ours. These two also work without a shell, so that
    // tools and a table that runs alone keep the players' names.
    static bool GB_18030_2000ToUTF_8(const char* text, std::string& out);
    static bool UTF_8ToGB_18030_2000(const char* text, std::string& out);

    static bool GetUniqueIdentifier(std::string& text);
    static bool GetBundleIdentifierKey(std::string& text);
    static bool GetBundleVersion(std::string& text);
    static bool GetSystemVersion(std::string& text);
    static bool MacAddress(std::string& text);
    static bool GetScreenInch(std::string& text);
    static bool GetIPAddress(std::string& text);
    static int GetScreenWidth();
    static int GetScreenHeight();
    // "Android Phone" when the shell knows no name.
    static bool GetDeviceMode(std::string& text);
    // Always false: players go by their nick names, not by the name of their phone.
    static bool GetDeviceName(std::string& text);

    // Values that the shell doesn't know stay as the caller set them. Type 0 is no network.
    static bool GetCurNet(int& type, int& level, int& levels);
    static bool GetCurBattery(int& level, int& scale, int& status, int& plugged);
    // Local time, months from 1.
    static bool GetCurCalendar(int& year, int& month, int& day, int& hour, int& minute,
                               int& second);
    static int GetToday(); // as one number, such as 20261231

    // Call it when an edit field for passwords gets or loses the keyboard.
    static void SetInputPassword(bool password);
    // The centre in window pixels; style 0 or 1.
    static void AddLoadingView(int x, int y, int style);
    static void RemoveLoadingView();
    // Only when the player has turned the alarm on (KW_DATA_QUAKE_ALARM).
    static bool QuakeOneTime();
    static void SetSound(const char* file, const char* text, int kind);
    static void SendShortMsg(const char* receiver, const char* text);
    static void LocalNotification(const char* text);

    static void PrintLog(const char* text);
    static bool IsIPhone() { return false; }
};
