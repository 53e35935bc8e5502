/*
 * The settings queries answer false and the event and message handlers do nothing here, so
 * OnEndPanelMoveFinish reports ready only when its own flag is set. create_mah_logic returns null,
 * which a caller has to test before use, and release_mah_logic leaves its pointer alone.
 */
#include "MahLogicEx.h"

bool CCMahLogicEx::GetLanFlag() const
{
    return {};
}
bool CCMahLogicEx::IsAutoStart() const
{
    return {};
}
bool CCMahLogicEx::IsOpenAniSwitch() const
{
    return {};
}
void CCMahLogicEx::OnPlayerEnter(uint64_t userId, bool continued) {}
void CCMahLogicEx::OnPlayerLeave(uint64_t userId) {}
void CCMahLogicEx::OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                   const std::string& key)
{
}
void CCMahLogicEx::OnCombListCommand(uint32_t event, const TCOMB_C& comb) {}
void CCMahLogicEx::OnBtnReplaceClick() {}
void CCMahLogicEx::OnMsgStartGame() {}
void CCMahLogicEx::OnMsgEndGame(const msgEndGame& message) {}
void CCMahLogicEx::OnMsgRelinkEnter() {}
void CCMahLogicEx::OnMsgPower(const msgPower& message) {}
void CCMahLogicEx::OnMsgTake(const msgTake& message) {}
void CCMahLogicEx::OnMsgGameRule(const msgGameRule& message) {}
void CCMahLogicEx::OnSynLaiZiPiData(const synLaiZiPiData& message) {}
void CCMahLogicEx::OnPlayerData(uint64_t) {}
CCMahLogic* CCMahLogic::create_mah_logic(GCFW::uiFrameworkInterface*)
{
    return {};
}
void CCMahLogic::release_mah_logic(CCMahLogic*) {}
