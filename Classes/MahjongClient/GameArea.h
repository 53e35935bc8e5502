#pragma once

#include "CMahLogicSwitch.h"
#include "GamePact.h"

// What all tables of the program share, since the offline table stays alive while the player is
// online: who won the last hand (-1: nobody), and whether the end panel is up.
extern int32_t haveSomeOneHu;
extern bool isOnEndPanel;

// The mahjong game in a table window: the node "GameArea" below the window's "KW_GAME_AREA". It
// hands the window's events to the table logic and keeps the controls that stand around a hand.
class uiGameArea : public GCFW::uiGameInterface, public CCMahLogicSwitch
{
    GUI_CLASS(uiGameArea, GUI)
public:
    explicit uiGameArea(GCFW::uiFrameworkInterface* framework);
    void loadTiles();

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
    bool OnGameTimer(uint32_t id, uint32_t remaining) override;
    bool GetClientVersion(uint32_t& version) override;
    int OnFrameworkCreated() override;
    bool OnShowBtn(uint8_t flags) override;
    int16_t GetSeatByLocal(int16_t local) override { return GetLpLogic()->GetSeatByLocal(local); }
    int16_t GetLocalBySeat(int16_t seat) override { return GetLpLogic()->GetLocalBySeat(seat); }
    bool OnSceneEnter() override;
    bool OnSceneExit() override;
    int OnKeyBackClickedInGame() override;

    // GUI
    BOOL OnUpdate(FLOAT dt) override;

private:
    using CCMahLogicSwitch::ReleaseGameLogic; // the area can't do without its logic

    struct RobotPanel;
    static const RobotPanel kRobotPanels[];

    void show(const std::string& key, bool show) { GetLpLogic()->SetRender(key, show); }
    bool isHandOpen() const;
    GCFW::IPLAYER* playerOf(uint64_t userId);
    void say(const std::string& text);

    void onClick(const std::string& key);
    bool asksToLeave(); // only while a hand is played online
    void leave();
    void setRobotLevel(const RobotPanel& panel, int32_t position);
    void showClock();

    GCFW::uiFrameworkInterface* m_framework;
    bool m_isForMenu = false; // where a yes to that question leads
    FLOAT m_clockAge = 1;     // seconds since it was drawn
};
