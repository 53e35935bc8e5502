#pragma once

#include "MahEx.h"
#include "SMahLogic.h"

// What the game module holds: the logic of its hands, made when the table is created. Before that
// nothing is passed on.
class CSMahLogicSwitch
{
public:
    virtual ~CSMahLogicSwitch() = default;

    virtual CBaseLogic* GetLpBaseLogic() = 0;
    virtual int16_t GetMaxPlayerCount() const = 0;

    bool CreateMahLogic();
    void onCreate(const std::string& rule);
    void OnTimer();
    void OnGameLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length);
    void OnEnterGame(RefPtr<IUser> user, bool isLooker);
    void OnStartGame();
    void OnExitNormal(RefPtr<IUser> user);
    void OnExitForc(RefPtr<IUser> user);

    CSMahLogic* GetLpLogic() const { return m_logic.get(); }
    CMahDataEx* getmdx() const;
    CMahRuleEx* getmrx() const;
    CMahFanEx* getmfx() const;

private:
    std::unique_ptr<CSMahLogic> m_logic;
};
