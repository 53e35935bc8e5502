#include "MahLogic.h"

void CCMahLogic::ShowToSpecfMahs() {}
void CCMahLogic::ShowSpecfMahs() {}
void CCMahLogic::HideToSpecfUIs() {}
void CCMahLogic::HideSpecfUIs() {}
void CCMahLogic::HideSpecfWallUIs() {}
void CCMahLogic::OnToSpecfMahClick(MahCode mah) {}
void CCMahLogic::OnSpecfMahClick(MahCode mah) {}
void CCMahLogic::OnBtnSpecfHand() {}
void CCMahLogic::OnBtnSpecfDF() {}
void CCMahLogic::OnBtnSpecfWall() {}
void CCMahLogic::OnBtnSpecfReq() {}
void CCMahLogic::OnBtnSpecfEnd() {}
void CCMahLogic::OnMsgSpecfData(const msgSpecfData& message) {}
void CCMahLogic::OnMsgSpecfPower(const msgSpecfPower& message) {}
void CCMahLogic::OnMsgSpecfEnd() {}
