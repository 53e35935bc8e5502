/*
 * The packet receiver and the message handlers have empty bodies here. OnReceivePacket reads
 * neither the id nor the bytes and calls no handler, and the handlers change neither the logic's
 * state nor the screen. The messages about choosing tiles at test tables have their handlers in
 * MahLogicSpecf.cpp.
 */
#include "MahLogic.h"

void CCMahLogic::OnReceivePacket(uint16_t id, const char* data, uint16_t length) {}
void CCMahLogic::OnMsgStartGame() {}
void CCMahLogic::OnMsgEndGame(const msgEndGame& message) {}
void CCMahLogic::OnMsgRelinkEnter() {}
void CCMahLogic::OnMsgLookEnter() {}
void CCMahLogic::OnMsgTrust(const msgTrust& message) {}
void CCMahLogic::OnMsgPower(const msgPower& message) {}
void CCMahLogic::OnMsgGameStep(const msgGameStep& message) {}
void CCMahLogic::OnMsgClock(const msgClock& message) {}
void CCMahLogic::OnMsgWallMah(const msgWallMah& message) {}
void CCMahLogic::OnMsgOpenWall(const msgOpenWall& message) {}
void CCMahLogic::OnMsgInvldWall(const msgInvldWall& message) {}
void CCMahLogic::OnMsgThrowChip(const msgThrowChip& message) {}
void CCMahLogic::OnMsgTakeFirst() {}
void CCMahLogic::OnMsgPlayerMah(const msgPlayerMah& message) {}
void CCMahLogic::OnMsgPlayerBack(const msgPlayerBack& message) {}
void CCMahLogic::OnMsgJoker(const msgJoker& message) {}
void CCMahLogic::OnMsgReplace(const msgReplace& message) {}
void CCMahLogic::OnMsgTake(const msgTake& message) {}
void CCMahLogic::OnMsgPlay(const msgPlay& message) {}
void CCMahLogic::OnMsgHu(const msgHu& message) {}
void CCMahLogic::OnMsgHuEx(const msgHuEx& message) {}
void CCMahLogic::OnMsgAction(const msgAction& message) {}
void CCMahLogic::OnMsgPanData(const msgPanData& message) {}
void CCMahLogic::OnMsgTurnData(const msgTurnData& message) {}
void CCMahLogic::OnMsgFlower(const msgFlower& message) {}
void CCMahLogic::OnMsgOutMah(const msgOutMah& message) {}
void CCMahLogic::OnMsgFanCnt(const msgFanCnt& message) {}
void CCMahLogic::OnMsgEndResult(const msgEndResult& message) {}
void CCMahLogic::OnMsgTWait(const msgTWait& message) {}
void CCMahLogic::OnMsgJustWaiting(const msgJustWaiting& message) {}
void CCMahLogic::OnMsgWaiting(const msgWaiting& message) {}
void CCMahLogic::OnMsgPlayLmts(const msgPlayLmts& message) {}
