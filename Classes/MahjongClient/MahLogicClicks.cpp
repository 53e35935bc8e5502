/*
 * The handlers for tile clicks, meld choices and the action buttons have empty bodies here, so a
 * call returns at once, sends nothing to the server and leaves the hand and the hints as they
 * were.
 */
#include "MahLogic.h"

void CCMahLogic::TestComb(const TCOMB& comb) {}
void CCMahLogic::TestCombs(const std::vector<TCOMB>& combs) {}
void CCMahLogic::OnSelfMahClick(MahCode mah, uint8_t gesture) {}
void CCMahLogic::OnCombListCommand(uint32_t event, const TCOMB_C& comb) {}
void CCMahLogic::OnBtnChowEnter() {}
void CCMahLogic::OnBtnPungEnter() {}
void CCMahLogic::OnBtnKongEnter() {}
void CCMahLogic::OnBtnChowLeave() {}
void CCMahLogic::OnBtnPungLeave() {}
void CCMahLogic::OnBtnKongLeave() {}
void CCMahLogic::OnBtnChowClick() {}
void CCMahLogic::OnBtnPungClick() {}
void CCMahLogic::OnBtnKongClick() {}
void CCMahLogic::OnBtnWaitClick() {}
void CCMahLogic::OnBtnHuClick() {}
void CCMahLogic::OnBtnCancelClick() {}
void CCMahLogic::OnBtnCombCancel() {}
void CCMahLogic::OnBtnOut() {}
