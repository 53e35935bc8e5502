#pragma once

#include "GamePact.h"
#include "MahLogicEx.h"

#include <memory>

// What all tables of the program share, since the offline table stays alive while the player is
// online: who won the last hand (-1: nobody), and whether the end panel is up.
extern int32_t haveSomeOneHu;
extern bool isOnEndPanel;

// Nodes that are shown or moved after a while. An entry goes with its node.
class DelayObj
{
public:
    enum Kind { SHOW = 0, MOVE = 1 };

    // delay counts 17 ms each, from 1 to 3600; any other does nothing.
    static void pushDelayObj(GUI* node, int32_t delay, Kind kind, int32_t x = 0, int32_t y = 0);
    static void objDelayShow(); // once a frame
};

// Holds the client's table logic and hands it the events of the window.
class CCMahLogicSwitch
{
public:
    virtual ~CCMahLogicSwitch();
    virtual int16_t GetMaxPlayerCount() = 0;
    virtual GCFW::uiFrameworkInterface* GetFrameworkInterface() = 0;

    bool CreateGameLogic(); // true also when there is one
    bool ReleaseGameLogic();
    // Null without a logic, like what it gives.
    CCMahLogicEx* GetLpLogic() const;

private:
    std::unique_ptr<CCMahLogic, void (*)(CCMahLogic*)> m_logic{nullptr,
                                                               &CCMahLogic::release_mah_logic};
};

// The mahjong game in a table window: the node "GameArea" below the window's "KW_GAME_AREA".
class uiGameArea : public GCFW::uiGameInterface, public CCMahLogicSwitch
{
    GUI_CLASS(uiGameArea, GUI)
public:
    explicit uiGameArea(GCFW::uiFrameworkInterface* framework);
    ~uiGameArea() override;

    // CCMahLogicSwitch
    int16_t GetMaxPlayerCount() override { return 4; }
    GCFW::uiFrameworkInterface* GetFrameworkInterface() override { return m_framework; }

    // GCFW::uiGameInterface
    int OnReceivePacket(uint16_t id, const char* data, uint16_t length) override;
    int OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam, const std::string& text,
                        int32_t value, const std::string& key) override;
    int OnPlayerFilter(uint32_t kind, uint32_t value, uint32_t extra,
                       GCFW::IPLAYER* player) override;
    int OnPlayerData(uint64_t userId, uint32_t value) override;
    int OnPlayerEnter(uint64_t userId, int8_t continued) override;
    int OnPlayerLeave(uint64_t userId, const std::string& reason) override;
    int OnPlayerStart(uint64_t userId, uint32_t value) override;
    int OnPlayerTimer(uint64_t userId, uint32_t value, uint32_t seconds) override;
    bool GetClientVersion(uint32_t& version) override;
    int OnFrameworkCreated() override;
    bool OnShowBtn(uint8_t flags) override;
    int16_t GetSeatByLocal(int16_t local) override;
    int16_t GetLocalBySeat(int16_t seat) override;
    bool OnSceneEnter() override;
    bool OnSceneExit() override;
    int OnKeyBackClickedInGame() override;

    // GUI
    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;

    void SendRobotLevel(uint8_t level);

private:
    int16_t GetMySeatNo();
    GCFW::IPLAYER* GetSelfPlayer();
    GUI* control(const std::string& key);
    void show(const std::string& key, bool show);
    void leave(); // asks first while a hand is played online
    void showClock();
    void showRobotScroll(int32_t position);
    void sayOfPlayer(uint64_t userId, const char* format);

    GCFW::uiFrameworkInterface* m_framework;
};
