#include "GameArea.h"

void DelayObj::pushDelayObj(GUI*, int32_t, Kind, int32_t, int32_t) {}
void DelayObj::objDelayShow() {}
#include "GameArea.h"

bool CCMahLogicSwitch::CreateGameLogic()
{
    return {};
}
bool CCMahLogicSwitch::ReleaseGameLogic()
{
    return {};
}
CCMahLogicEx* CCMahLogicSwitch::GetLpLogic() const
{
    return {};
}
#include "GameArea.h"

int uiGameArea::OnReceivePacket(uint16_t id, const char* data, uint16_t length)
{
    return {};
}
int uiGameArea::OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                const std::string& text, int32_t value, const std::string& key)
{
    return {};
}
int uiGameArea::OnPlayerFilter(uint32_t kind, uint32_t value, uint32_t extra, GCFW::IPLAYER* player)
{
    return {};
}
int uiGameArea::OnPlayerData(uint64_t userId, uint32_t value)
{
    return {};
}
int uiGameArea::OnPlayerEnter(uint64_t userId, int8_t continued)
{
    return {};
}
int uiGameArea::OnPlayerLeave(uint64_t userId, const std::string& reason)
{
    return {};
}
int uiGameArea::OnPlayerStart(uint64_t userId, uint32_t value)
{
    return {};
}
int uiGameArea::OnPlayerTimer(uint64_t userId, uint32_t value, uint32_t seconds)
{
    return {};
}
bool uiGameArea::GetClientVersion(uint32_t& version)
{
    return {};
}
int uiGameArea::OnFrameworkCreated()
{
    return {};
}
bool uiGameArea::OnShowBtn(uint8_t flags)
{
    return {};
}
int16_t uiGameArea::GetSeatByLocal(int16_t local)
{
    return {};
}
int16_t uiGameArea::GetLocalBySeat(int16_t seat)
{
    return {};
}
bool uiGameArea::OnSceneEnter()
{
    return {};
}
bool uiGameArea::OnSceneExit()
{
    return {};
}
int uiGameArea::OnKeyBackClickedInGame()
{
    return {};
}
BOOL uiGameArea::OnCreate(LONG width, LONG height)
{
    return {};
}
BOOL uiGameArea::OnUpdate(FLOAT dt)
{
    return {};
}
void uiGameArea::SendRobotLevel(uint8_t level) {}
GCFW::IPLAYER* uiGameArea::GetSelfPlayer()
{
    return {};
}
GUI* uiGameArea::control(const std::string& key)
{
    return {};
}
void uiGameArea::show(const std::string& key, bool show) {}
void uiGameArea::leave() {}
void uiGameArea::showClock() {}
void uiGameArea::showRobotScroll(int32_t position) {}
void uiGameArea::sayOfPlayer(uint64_t userId, const char* format) {}
uiGameArea::uiGameArea(GCFW::uiFrameworkInterface* framework) : m_framework(framework) {}
uiGameArea::~uiGameArea() = default;
CCMahLogicSwitch::~CCMahLogicSwitch() = default;
int32_t haveSomeOneHu = -1;
bool isOnEndPanel = false;
GCFW::uiGameInterface* GCFW::uiGameInterface::CreateGameInterface(LONG, LONG, GUI*,
                                                                  uiFrameworkInterface*)
{
    return nullptr;
}
int16_t uiGameArea::GetMySeatNo()
{
    return {};
}
