#pragma once

#include "Activities.h"
#include "DailySignIn.h"
#include "ILobby.h"
#include "MatchSignUp.h"
#include "RoomPages.h"
#include "SceneCommon.h"
#include "uiRoot.h"

// The rooms, with presents, matches and activities around them.
//
// A room goes this way: LobbyEngine fetches the list of rooms during the login, and RoomCatalogue
// keeps a RoomInfoX for each. RoomPages makes a card of it. A touch on the card comes to enterRoom,
// which asks the lobby for a seat. OnRespSitDown says that there is one, and followEntering opens
// the table.
class uiSite : public uiRoot, public ISite, public IRoom, public MsgBoxListern
{
public:
    uiSite() : uiRoot(SCENE_SITE) {}

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    // The screen is in front again. The ones opened over it may have changed the player's name or
    // his money.
    void OnReturn();
    void OnBack();

    // ISite
    int OnRoomInfo(int index) override { return m_rooms.OnRoomInfo(index); }
    int OnRespRoom(int code, const std::string& text) override;
    int OnUserInfo() override;
    int OnDailyPresent(int code, int amount, const std::string& message) override;
    int OnReqTempSession(bool ok) override;
    int OnRespSignIn(int code, const std::string& message, bool signedToday, int times,
                     int todaySend, int allSend, int rankNumber, int rankAward) override;
    int ShowBaoMingPanel(signed char) override { return 1; }
    int ShowMustSignNotice(int status) override;
    int OnTaskReward(int, int, const std::string&) override { return 1; }
    int ShowBaoMingPanelEx(std::vector<std::string>) override { return 1; }
    int ShowMatchInfoPanel() override { return 1; }
    int GetMatchId() override { return -1; }
    int ShowEnter(signed char show) override;
    // IRoom
    int OnTableInfo(int) override { return 1; }
    int OnPlayerInfo(int, int) override { return 1; }
    int OnRespSitDown(int code, const std::string& text) override;

    void OnMessageBoxNotify(int boxId, int button) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    void waitOnTV();
    void hideUnwanted();
    void OnClick(const std::string& key);
    void goBack();
    void leaveWithoutLogin();
    static void claimTaskReward();
    void claimPurchases();

    // ---- The way to the table
    void enterRoom(int16_t room);
    void quickStart();
    void relink();
    bool isEntering() { return m_relinkFrames > 0 || isShown("KW_MSGBOX_ENTER"); }
    void followEntering();
    void cancelEntering();

    RoomPages m_rooms{*this};
    DailySignIn m_signIn{*this};
    MatchSignUp m_matches{*this};
    Activities m_activities{*this};
    int m_relinkFrames = 0; // since the player asked to reconnect
    int m_enterFrames = 0;  // since the entering box opened
    bool m_hasSeat = false;
    bool m_looksForPurchases = true;
    bool m_mayNeedLogin = false; // to be looked up, once
    LobbyPlace<ISite, &ILobby::SetSite, &ILobby::GetSite> m_sitePlace;
    LobbyPlace<IRoom, &ILobby::SetRoom, &ILobby::GetRoom> m_roomPlace;
};

class SceneSite : public SceneOf<uiSite, SCENE_SITE>
{
public:
    BOOL init() override;
    void onEnter() override;

protected:
    void OnBackKey() override { root()->OnBack(); }
};
