/*
 * Binds each request to a static Java method by its name and signature and leaves the call itself
 * to callShell. The compiler can't check these strings: when one doesn't match the Java side, the
 * lookup fails and the caller gets the same 0 or empty result as without a shell. The storage
 * functions turn away null or empty keys before anything is converted for Java.
 */
#include "SysFuncCalls.h"

#include "ShellCall.h"

namespace {

bool hasText(const char* text)
{
    return text && *text;
}

} // namespace

void QuateTimes_android(int milliseconds)
{
    // The Java method is spelled QuakeTimes, unlike this function; the lookup depends on that
    // spelling.
    callShell("QuakeTimes", "(I)V", milliseconds);
}

void SetInputPassword_android(bool password)
{
    callShell("SetInputPassword", "(Z)V", password);
}

std::vector<int> GetCurNet_android()
{
    return callShell<std::vector<int>>("GetCurNet", "()[I");
}

std::vector<int> GetCurBattery_android()
{
    return callShell<std::vector<int>>("GetCurBattery", "()[I");
}

std::vector<int> GetCurCalendar_android()
{
    return callShell<std::vector<int>>("GetCurCalendar", "()[I");
}

void SaveIntData_android(const char* key, int value)
{
    if (hasText(key))
        callShell("SaveIntData", "(Ljava/lang/String;I)V", key, value);
}

int LoadIntData_android(const char* key)
{
    // An unusable key, an absent shell and a stored 0 look the same to the caller.
    return hasText(key) ? callShell<int>("LoadIntData", "(Ljava/lang/String;)I", key) : 0;
}

void SaveStringData_android(const char* key, const char* value)
{
    // Only a null value is refused. An empty one is passed on, so it can replace an older text.
    if (hasText(key) && value)
        callShell("SaveStringData", "(Ljava/lang/String;Ljava/lang/String;)V", key, value);
}

std::string LoadStringData_android(const char* key)
{
    if (!hasText(key))
        return {};
    return callShell<std::string>("LoadStringData", "(Ljava/lang/String;)Ljava/lang/String;", key);
}

void RemoveData_android(const char* key)
{
    if (hasText(key))
        callShell("RemoveData", "(Ljava/lang/String;)V", key);
}

void SaveSDData_android(const char* key, const char* value)
{
    if (hasText(key) && value)
        callShell("SaveSDData", "(Ljava/lang/String;Ljava/lang/String;)V", key, value);
}

std::string LoadSDData_android(const char* key)
{
    if (!hasText(key))
        return {};
    return callShell<std::string>("LoadSDData", "(Ljava/lang/String;)Ljava/lang/String;", key);
}

void SetSound_android(const char* file, const char* text, int kind)
{
    if (hasText(file) && text)
        callShell("SetSound", "(Ljava/lang/String;Ljava/lang/String;I)V", file, text, kind);
}

void SendShortMsg_android(const char* receiver, const char* text)
{
    if (hasText(receiver) && text)
        callShell("SendSMS", "(Ljava/lang/String;Ljava/lang/String;)V", receiver, text);
}

void LocalNotification_android(const char* text)
{
    callShell("LocalNotification", "(Ljava/lang/String;)V", text);
}

std::string GetDeviceName_android()
{
    const std::string name = callShell<std::string>("GetDeviceName", "()Ljava/lang/String;");
    // An absent shell or a Java exception also arrives here as an empty text and gets the default
    // name.
    return name.empty() ? "Android Phone" : name;
}

void AddLoadingView_android(int x, int y, int style)
{
    callShell("AddLoadingView", "(III)V", x, y, style);
}

void RemoveLoadingView_android()
{
    callShell("RemoveLoadingView", "()V");
}

std::string GetInfoFormJava_android(int index)
{
    // The index is a position in the Info list of SysFunc.cpp, and the shell must number its texts
    // the same way.
    return callShell<std::string>("GetInfoFormJava", "(I)Ljava/lang/String;", index);
}
