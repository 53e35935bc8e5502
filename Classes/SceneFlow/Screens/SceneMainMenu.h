#pragma once

#include "Accounts.h"
#include "ILobby.h"
#include "SceneCommon.h"
#include "uiRoot.h"

class uiAnnouncePanel;
class uiEditCtrl;

// The main menu: the way to the offline table, to the login and to the smaller screens. The login
// panel slides in over it (MainMenuLogin.cpp), the announcements grow out of their button and a
// new account is shown when one was made (MainMenuPanels.cpp).
class uiMainMenu : public uiRoot, public IAnnounce, public IMain
{
public:
    uiMainMenu() : uiRoot(SCENE_MAIN_MENU) {}
    ~uiMainMenu() override;

    BOOL OnCreate(LONG width, LONG height) override;
    BOOL OnUpdate(FLOAT dt) override;
    using uiRoot::ShowUser; // the profile may have changed it
    // The panel that lies over the menu. False when there is none.
    bool closePanel();

    // IAnnounce
    int OnRespAnnounce(bool show, const std::string& text) override;
    // IMain
    int OnRespConnect(int result, const std::string& message) override;
    int OnRespQuickRegister(int result, const std::string& message, const std::string& name,
                            const std::string& password, bool converted, int32_t given,
                            int32_t transferred) override;
    int OnRespShoartMsg(int result, const std::string& message) override;

protected:
    void OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                             UINT lparam) override;

private:
    // A control that slides between its place and one outside.
    struct Slider
    {
        GUI* control = nullptr;
        tagPOINT home{};
        UINT action = kNoAction;

        void attach(GUI* gui);
        void slideTo(LONG x, LONG y, UINT frames, UINT delay);
        bool isHome() const { return control->GetStartPosY() == home.y; }
    };
    static constexpr UINT kNoAction = static_cast<UINT>(-1);

    void OnClick(const std::string& key, UINT wparam);
    void OnPress(const std::string& key);
    void openRegistration();
    void startMusic();

    // ---- Login
    void createLogin();
    void LoadCurUser();
    void OnBtnUserType(int kind);
    void LoadListName(int kind);
    void AutoLoad(int kind, const std::string& name);
    void ShowListUser(bool show);
    void ShowLoginPanel(bool show);
    void OnMoved(const std::string& key);
    void shake();
    void Login();
    void LoginAnony();
    void goOnline();
    void pickName(int slot);
    void followKeyboard();

    // ---- Announcements and new accounts
    void createPanels();
    void ParseAnnoucement(const std::string& text);
    void ShowAnnoucement(bool show);
    float announceShrink() const;
    void markHiddenAnnouncements();
    void ShowQuickReg(const std::string& message, const std::string& name,
                      const std::string& password, bool withMessage);
    void MoveQuickReg(bool up);
    void sendAccountToPhone();

    int m_kind = -1; // that the login panel shows
    uiEditCtrl* m_name = nullptr;
    uiEditCtrl* m_password = nullptr;
    uiEditCtrl* m_phone = nullptr;
    std::string m_keyboardOwner; // key of the edit that has it
    GUI* m_loginBack = nullptr;
    Slider m_loginPanel;
    Slider m_logos;
    Slider m_kindBar;
    Slider m_changeUser;
    int m_shakes = 0; // steps left

    std::string m_announcement; // not shown yet
    bool m_showsOnArrival = false;
    uiAnnouncePanel* m_announcements = nullptr;
    Slider m_announcePanel;
    GUI* m_announceButton = nullptr;
    tagPOINT m_toButton{}; // from the panel's centre to the button's
    UINT m_announceScaling = kNoAction;
    tagPOINT m_quickRegHome{};
    LONG m_quickRegLift = 0;
};

class SceneMainMenu : public SceneOf<uiMainMenu, SCENE_MAIN_MENU>
{
public:
    void onEnter() override;

protected:
    void OnBackKey() override
    {
        if (!static_cast<uiMainMenu*>(GetRootGui())->closePanel())
            SceneOf::OnBackKey();
    }
};
