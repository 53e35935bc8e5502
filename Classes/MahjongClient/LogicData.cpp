/*
 * Adding or clearing tile sounds, action sounds and action animations has no effect here, and the
 * lookups return false without touching the name they were given, so a caller must go by the
 * result and not by the string.
 */
#include "LogicData.h"

void CCLML::AppendMahSound(uint8_t mah, bool male, const std::string& name) {}
bool CCLML::GetMahSound(uint8_t mah, bool male, std::string& name) const
{
    return {};
}
void CCLML::ClearMahSound() {}
void CCLML::AppendActSound(uint8_t action, bool male, const std::string& name) {}
bool CCLML::GetActSound(uint8_t action, bool male, std::string& name) const
{
    return {};
}
void CCLML::ClearActSound() {}
void CCLML::AppendActAni(uint8_t action, bool male, const std::string& name) {}
bool CCLML::GetActAni(uint8_t action, bool male, std::string& name) const
{
    return {};
}
void CCLML::ClearActAni() {}
void CCLML::NamesBySex::append(uint8_t, bool, const std::string&) {}
bool CCLML::NamesBySex::draw(uint8_t, bool, std::string&) const
{
    return {};
}
