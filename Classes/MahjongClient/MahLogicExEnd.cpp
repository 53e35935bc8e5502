#include "MahLogicEx.h"

int16_t CCMahLogicEx::EndSeatToLocal(int16_t seat) const
{
    return {};
}
void CCMahLogicEx::ShowEndPanel(bool show) {}
void CCMahLogicEx::SetEndInfo(int16_t seat) {}
void CCMahLogicEx::SetEndResult() {}
void CCMahLogicEx::findChengbao(int16_t seat) {}
void CCMahLogicEx::MoveEndPanelII(int direction) {}
void CCMahLogicEx::OnEndPanelMoveFinish() {}
void CCMahLogicEx::OnMsgResult(const msgResult&) {}
