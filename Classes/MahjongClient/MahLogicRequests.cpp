/*
 * These requests have empty bodies: a call sends nothing and ignores its arguments.
 */
#include "MahLogic.h"

void CCMahLogic::SendEndWait() {}
void CCMahLogic::SendTrust(bool trust) {}
void CCMahLogic::SendAction(const TCOMB& comb) {}
void CCMahLogic::SendPlay(MahCode mah) {}
void CCMahLogic::SendCancel() {}
void CCMahLogic::SendHu() {}
void CCMahLogic::SendTWait() {}
void CCMahLogic::SendReplace(MahCode mah) {}
void CCMahLogic::SendRobotLevel(uint8_t level) {}
