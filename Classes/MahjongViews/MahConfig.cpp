#include "MahConfig.h"

MahTables::MahTables(const std::string&) {}
const tagMahGroupConfig* MahConfig::GetmahGroupConfig(BYTE)
{
    return nullptr;
}
const tagMahGatherConfig* MahConfig::GetMahGatherConfig(BYTE, BYTE)
{
    return nullptr;
}
LONG MahConfig::MahUIWidth(BYTE, BYTE)
{
    return 0;
}
LONG MahConfig::MahUIHeight(BYTE, BYTE)
{
    return 0;
}
tagPOINT MahConfig::MahUIPopOffset(BYTE, BYTE)
{
    return {};
}
BYTE MahConfig::GetMahVal(const char*)
{
    return 0;
}
LONG MahConfig::MahUIAniFrame(const TMAH_C&)
{
    return -1;
}
std::string MahConfig::MahUIName(const TMAH_C&)
{
    return {};
}
