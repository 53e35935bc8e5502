/*
 * Notifications and hint choices end here without effect, as both bodies are empty.
 */
#include "MahLogic.h"

void CCMahLogic::OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                 const std::string& key)
{
}
void CCMahLogic::OnHintMahExist(bool chosen, MahCode mah) {}
