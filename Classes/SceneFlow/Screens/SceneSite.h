#pragma once

#include "ILobby.h"
#include "SceneCommon.h"
#include "uiRoot.h"

#include <optional>
#include <vector>

class uiActivityPanel;
class uiSitePanel;

// The room list: a page for each area, with a tab. A touch on a room asks the lobby for a seat in
// it, and once the player sits the table opens. Around it stand the daily sign-in, the activities
// and the matches (SitePanels.cpp).
//
// A room goes this way: LobbyEngine fetches the list during the login, and RoomCatalogue keeps a
// RoomInfoX for each room. createPages sorts them by area, fillPage makes the cards, and OnRoomInfo
// brings the number of players once a minute.
class uiSite : public uiRoot, public ISite, public IRoom, public MsgBoxListern
{
public:
    uiSite() : uiRoot(SCENE_SITE) {}
    ~uiSite() override;

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    // The screen is in front again. The ones opened over it may have changed the player's name, his
    // money or his account.
    void OnReturn();
    void OnBack();

    // ISite
    int OnRoomInfo(int index) override;
    int OnRespRoom(int code, const std::string& text) override;
    int OnUserInfo() override;
    int OnDailyPresent(int code, int amount, const std::string& message) override;
    int OnReqTempSession(bool ok) override;
    int OnRespSignIn(int code, const std::string& message, bool signedToday, int times,
                     int todaySend, int allSend, int rankNumber, int rankAward) override;
    int ShowBaoMingPanel(signed char) override { return 1; }
    int ShowMustSignNotice(int) override { return 1; }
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
    struct Page
    {
        std::vector<int> rooms; // the number of each in the lobby's list
        uiSitePanel* panel = nullptr;
    };
    enum class Entering { No, Failed, Seated };

    void OnClick(const std::string& key, UINT wparam, UINT lparam);
    void goBack();
    static void count(const char* action);

    // ---- Rooms
    void createPages();
    void fillPage(size_t page);
    void OnBtnRoomPage(const std::string& key);
    void markHiddenRooms();
    void enterRoom(size_t page, int entry);
    void quickStart();
    void followEntering();
    void makeTable();

    // ---- SitePanels.cpp
    struct SignIn
    {
        int date = 0; // year, month and day as one number
        bool signedToday = false;
        int times = 0;
        int todaySend = 0;
        int allSend = 0;
        std::string message;
        int rankNumber = 0;
        int rankAward = 0;
    };
    void createSidePanels();
    void OnSideClick(const std::string& key, UINT wparam, UINT lparam);
    void OnSideTouch(const std::string& key);
    void blink(const char* key, bool on);
    const SignIn* signInOfToday();
    void keepSignIn(const SignIn& signIn);
    void StartSignIn();
    void ShowSigninPanel();
    void showSignInDay(int day, const SignIn& signIn);
    void showRank(const SignIn& signIn);
    void claimTaskReward();
    void fillActivities();
    void showActivities(bool show);
    void openActivity(int index);
    bool IsShowMatchInfo();
    void ShowSignUp(bool show);
    void showMatchInfo(bool show);
    void signUp();

    std::vector<Page> m_pages;
    size_t m_page = 0;
    UINT m_roomsAskedAt = 0; // milliseconds
    int m_relinkFrames = 0;  // since the player asked to reconnect
    int m_enterFrames = 0;   // since the entering box opened
    bool m_isTableMade = false;
    Entering m_entering = Entering::No;

    std::optional<SignIn> m_signIn;
    bool m_isSignInQuiet = false; // the player didn't wait for the answer
    bool m_wantsSignIn = false;   // sign in as soon as the session has come
    std::vector<GUI*> m_rankDigits;
    uiActivityPanel* m_activities = nullptr;
};

class SceneSite : public SceneOf<uiSite, SCENE_SITE>
{
public:
    BOOL init() override;
    void onEnter() override;

protected:
    void OnBackKey() override { static_cast<uiSite*>(GetRootGui())->OnBack(); }
};
