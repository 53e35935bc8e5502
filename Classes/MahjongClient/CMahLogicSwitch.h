#pragma once

#include "CMahLogicEx.h"

#include <memory>
#include <string>

// Holds the client's table logic for whoever hosts a table, and passes on what happens there.
// Without a logic nothing happens, and all getters give null.
class CCMahLogicSwitch
{
public:
    virtual ~CCMahLogicSwitch();
    virtual int16_t GetMaxPlayerCount() = 0;
    virtual GCFW::uiFrameworkInterface* GetFrameworkInterface() = 0;

    bool CreateGameLogic(); // true also when there is one
    bool ReleaseGameLogic();

    CCMahLogicEx* GetLpLogic() const { return static_cast<CCMahLogicEx*>(m_logic.get()); }
    CMahDataEx* GetLpData() const { return m_logic ? GetLpLogic()->getmdx() : nullptr; }
    CMahRuleEx* GetLpRule() const { return m_logic ? GetLpLogic()->getmrx() : nullptr; }
    CMahFanEx* GetLpFan() const { return m_logic ? GetLpLogic()->getmfx() : nullptr; }
    CCMahJudgeEx* GetLpJudge() const { return m_logic ? GetLpLogic()->getmjx() : nullptr; }

    void OnPlayerData(uint64_t userId);
    void OnPlayerEnter(uint64_t userId, bool continued);
    void OnPlayerLeave(uint64_t userId);
    void OnPlayerStart(uint64_t userId);
    void OnReceivePacket(uint16_t id, const char* data, uint16_t length);
    void OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                         const std::string& key);

private:
    std::unique_ptr<CCMahLogic, void (*)(CCMahLogic*)> m_logic{nullptr,
                                                               &CCMahLogic::release_mah_logic};
};
