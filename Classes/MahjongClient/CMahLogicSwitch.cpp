/*
 * Owns the table logic from CreateGameLogic to ReleaseGameLogic and forwards the host's events to
 * it, dropping them while there is none.
 */
#include "CMahLogicSwitch.h"

CCMahLogicSwitch::~CCMahLogicSwitch()
{
    // Calls no virtual getter, which a destructor of the base could no longer reach in the derived
    // class.
    ReleaseGameLogic();
}

bool CCMahLogicSwitch::CreateGameLogic()
{
    // A logic that exists is kept as it is. A new one learns the number of players before init()
    // runs.
    if (!m_logic) {
        m_logic.reset(CCMahLogic::create_mah_logic(GetFrameworkInterface()));
        m_logic->set_max_player(GetMaxPlayerCount());
        m_logic->init();
    }
    return true;
}

bool CCMahLogicSwitch::ReleaseGameLogic()
{
    m_logic.reset();
    return true;
}

void CCMahLogicSwitch::OnPlayerData(uint64_t userId)
{
    if (m_logic)
        m_logic->OnPlayerData(userId);
}

void CCMahLogicSwitch::OnPlayerEnter(uint64_t userId, bool continued)
{
    if (m_logic)
        m_logic->OnPlayerEnter(userId, continued);
}

void CCMahLogicSwitch::OnPlayerLeave(uint64_t userId)
{
    if (m_logic)
        m_logic->OnPlayerLeave(userId);
}

void CCMahLogicSwitch::OnPlayerStart(uint64_t userId)
{
    if (m_logic)
        m_logic->OnPlayerStart(userId);
}

void CCMahLogicSwitch::OnReceivePacket(uint16_t id, const char* data, uint16_t length)
{
    if (m_logic)
        m_logic->OnReceivePacket(id, data, length);
}

void CCMahLogicSwitch::OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                       const std::string& key)
{
    if (m_logic)
        m_logic->OnNotifyMessage(command, wparam, lparam, key);
}
