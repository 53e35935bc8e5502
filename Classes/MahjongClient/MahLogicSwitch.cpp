/*
 * Makes the table logic when there is none, sets its player count before init, and frees it on
 * release.
 */
#include "MahLogicSwitch.h"

CCMahLogicSwitch::~CCMahLogicSwitch() = default;

bool CCMahLogicSwitch::CreateGameLogic()
{
    if (!m_logic) {
        m_logic.reset(CCMahLogic::create_mah_logic(GetFrameworkInterface()));
        m_logic->set_max_player(GetMaxPlayerCount());
        m_logic->init();
    }
    return true;
}

bool CCMahLogicSwitch::ReleaseGameLogic()
{
    // Runs release_mah_logic as the deleter; without a logic it does nothing.
    m_logic.reset();
    return true;
}
