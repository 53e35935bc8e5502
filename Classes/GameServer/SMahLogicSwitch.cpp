/*
 * Forwards the game module's events to the one CSMahLogic it owns, and hands out that logic's
 * data, rules and fans under their extended types. Until CreateMahLogic has run, the getters
 * return null, so their callers have to check.
 */
#include "SMahLogicSwitch.h"

bool CSMahLogicSwitch::CreateMahLogic()
{
    // A second call keeps the existing logic and its hand, and doesn't read the player count
    // again.
    if (!m_logic) {
        m_logic = CSMahLogic::CreateMahLogic(GetLpBaseLogic());
        m_logic->getmj()->set_max_player(GetMaxPlayerCount());
    }
    return true;
}

void CSMahLogicSwitch::onCreate(const std::string& rule)
{
    if (m_logic)
        m_logic->OnCreate(rule);
}

void CSMahLogicSwitch::OnTimer()
{
    if (m_logic)
        m_logic->OnTimer();
}

void CSMahLogicSwitch::OnGameLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length)
{
    if (m_logic && user)
        m_logic->OnMahLogicMsg(user, id, data, length);
}

void CSMahLogicSwitch::OnEnterGame(RefPtr<IUser> user, bool isLooker)
{
    if (m_logic && user)
        m_logic->OnEnterGame(user, isLooker);
}

void CSMahLogicSwitch::OnStartGame()
{
    if (m_logic)
        m_logic->OnStartGame();
}

void CSMahLogicSwitch::OnExitNormal(RefPtr<IUser> user)
{
    if (m_logic && user)
        m_logic->OnExitNormal(user);
}

void CSMahLogicSwitch::OnExitForc(RefPtr<IUser> user)
{
    if (m_logic && user)
        m_logic->OnExitForc(user);
}

CMahDataEx* CSMahLogicSwitch::getmdx() const
{
    // The cast isn't checked at run time, so the logic's data object must really be a CMahDataEx.
    return m_logic ? static_cast<CMahDataEx*>(m_logic->getmd()) : nullptr;
}

CMahRuleEx* CSMahLogicSwitch::getmrx() const
{
    return m_logic ? static_cast<CMahRuleEx*>(m_logic->getmj()->getmr()) : nullptr;
}

CMahFanEx* CSMahLogicSwitch::getmfx() const
{
    return m_logic ? static_cast<CMahFanEx*>(m_logic->getmj()->getmf()) : nullptr;
}
