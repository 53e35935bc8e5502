#include "MahLogic.h"

void CCMahLogic::oncreate(GCFW::uiFrameworkInterface* framework) {}
bool CCMahLogic::checkseat(int16_t seat) const
{
    return {};
}
void CCMahLogic::set_max_player(int16_t count) {}
int16_t CCMahLogic::get_max_player() const
{
    return {};
}
int16_t CCMahLogic::GetSeatByLocal(int16_t local) const
{
    return {};
}
int16_t CCMahLogic::GetLocalBySeat(int16_t seat, int16_t reference) const
{
    return {};
}
GCFW::IPLAYER* CCMahLogic::GetSelfPlayer() const
{
    return {};
}
GCFW::IPLAYER* CCMahLogic::GetPlayerBySeat(int16_t seat) const
{
    return {};
}
GCFW::IPLAYER* CCMahLogic::GetPlayerByLocal(int16_t local) const
{
    return {};
}
void CCMahLogic::GetNickName(int16_t seat, std::string& name) const {}
bool CCMahLogic::HaveActionPower(int32_t mask) const
{
    return {};
}
bool CCMahLogic::IsSelfLooker() const
{
    return {};
}
bool CCMahLogic::IsGameing() const
{
    return {};
}
void CCMahLogic::OnPlayerEnter(uint64_t userId, bool continued) {}
void CCMahLogic::OnPlayerLeave(uint64_t userId) {}
void CCMahLogic::OnPlayerStart(uint64_t userId) {}
void CCMahLogic::renewJudge() {}
int16_t CCMahLogic::GetMySeatNo() const
{
    return {};
}
void CCMahLogic::OnPlayerData(uint64_t) {}
bool CCMahLogic::check() const
{
    return {};
}
