/*
 * The operations that show hands, discards, flowers, melds and hints have empty bodies here, so a
 * call leaves the screen as it was.
 */
#include "MahLogic.h"

void CCMahLogic::ShowPlayerMahs(int16_t local, bool show, uint8_t mode) {}
void CCMahLogic::ShowOutMahs(int16_t local, bool show, uint8_t mode) {}
void CCMahLogic::ShowFlowers(int16_t local, bool show) {}
void CCMahLogic::ShowWaitSign(int16_t local, bool show) {}
void CCMahLogic::ShowShowingMah(bool show, uint8_t flyMode, int16_t targetSeat) {}
void CCMahLogic::ShowCombList(const std::vector<TCOMB>& combs) {}
void CCMahLogic::ShowCombList(bool show) {}
void CCMahLogic::ShowHintMahsExist(int16_t local, bool show, uint8_t view) {}
void CCMahLogic::ShowHintMahsAlready4(int16_t local, bool show, uint8_t view) {}
void CCMahLogic::ShowActionPanel(bool show) {}
