#pragma once

#include <string>
#include <vector>

// One function for each static method of the shell behind SysFunc. Empty keys are not passed on.
void QuateTimes_android(int milliseconds);
void SetInputPassword_android(bool password);
// Empty when the shell doesn't know.
std::vector<int> GetCurNet_android();
std::vector<int> GetCurBattery_android();
std::vector<int> GetCurCalendar_android();
void SaveIntData_android(const char* key, int value);
int LoadIntData_android(const char* key);
void SaveStringData_android(const char* key, const char* value);
std::string LoadStringData_android(const char* key);
void RemoveData_android(const char* key);
void SaveSDData_android(const char* key, const char* value);
std::string LoadSDData_android(const char* key);
void SetSound_android(const char* file, const char* text, int kind);
void SendShortMsg_android(const char* receiver, const char* text);
void LocalNotification_android(const char* text);
std::string GetDeviceName_android();
void AddLoadingView_android(int x, int y, int style);
void RemoveLoadingView_android();
std::string GetInfoFormJava_android(int index);
