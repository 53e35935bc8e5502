#include "LoginPanel.h"

#include "Accounts.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "EditCtrl.h"
#include "GuiCommands.h"
#include "ILobby.h"
#include "ISceneFlow.h"
#include "LayoutCommands.h"
#include "ListBox.h"
#include "LobbyData.h"
#include "MsgBoxInvoke.h"
#include "PushButton.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include "Input.h"

#include <cstdlib>

using web::stored;

// Everything waits below the window until it is wanted.
void LoginPanel::create()
{
    m_name = m_layout.find<uiEditCtrl>("KW_EDIT_USERNAME");
    m_password = m_layout.find<uiEditCtrl>("KW_EDIT_PASSWORD");
    m_back = m_layout.GetCfgGui("KW_GUI_LOGIN_BACK");
    if (m_back) {
        m_back->SetFadeInFrame(15);
        m_back->SetFadeOutFrame(15);
    }
    m_panel.attach(m_layout.GetCfgGui("KW_GUI_EDIT_BACK"));
    m_logos.attach(m_layout.GetCfgGui("KW_BUFFER_USER_TYPE_LOGO"));
    m_kindBar.attach(m_layout.GetCfgGui("KW_GUI_USER_TYPE_BAR"));
    m_changeUser.attach(m_layout.GetCfgGui("KW_BTN_CHANGE_USER"));
    const LONG down = m_back ? m_back->GetGuiH() : 0;
    for (Slider* slider : {&m_panel, &m_logos, &m_kindBar}) {
        if (!slider->control)
            continue;
        slider->control->SetStartPos(slider->home.x, slider->home.y + down);
        // The logos stay shown, but out there a TV remote must not find their buttons.
        if (slider == &m_logos)
            slider->control->SetCapture(FALSE);
        else
            slider->control->SetRender(FALSE);
    }
    for (const accounts::Kind& kind : accounts::offeredKinds()) {
        const auto* button = m_layout.find<uiPushButton>(kind.button);
        if (button && button->GetCheck()) {
            m_kind = kind.kind;
            break;
        }
    }
    LoadCurUser();
}

// ---- Controls

// A touch beside the panel closes it, but who types only wants the keyboard out of the way.
void LoginPanel::OnChildCommand(const std::string& key, UINT command, UINT wparam)
{
    switch (command) {
    case GCMD_MOUSE_LBUTTON:
        if (wparam == MOUSE_DOWN && key == "KW_GUI_LOGIN_BACK" &&
            !engine::TextInput::keyboardOpen())
            ShowLoginPanel(false);
        else if (wparam == MOUSE_DOWN && key == "KW_GUI_EDIT_BACK")
            ShowListUser(false);
        break;
    case GCMD_BUTTON_CLICK:
        OnClick(key);
        break;
    case GCMD_RADIO_CHANGED:
        for (const accounts::Kind& kind : accounts::offeredKinds()) {
            if (kind.button != key)
                continue;
            OnBtnUserType(kind.kind);
            LoadListName(kind.kind);
            ShowListUser(m_layout.isShown("KW_LIST_BOX_USER")); // it may have become empty
            if (key == "KW_BTN_CORVANE")
                CDataCollect::sharedData()->pushTimes("登录按钮");
        }
        break;
    case GCMD_LIST_OPEN:
        pickName(static_cast<int>(wparam));
        break;
    case GCMD_LIST_DELETE:
        forgetName(static_cast<int>(wparam));
        break;
    case GCMD_MOVE_FINISHED:
        OnMoved(key);
        break;
    }
}

void LoginPanel::OnClick(const std::string& key)
{
    if (key == "KW_BTN_CHANGE_USER") {
        accounts::chooseTick(std::nullopt);
        LoadCurUser();
        ShowLoginPanel(true);
        CDataCollect::sharedData()->pushFirstAct("主场", "切换");
    } else if (key == "KW_BTN_BACK") {
        ShowLoginPanel(false);
    } else if (key == "KW_BTN_USER_LIST") {
        LoadListName(m_kind);
        ShowListUser(true);
    } else if (key == "KW_BTN_USER_NO_LIST") {
        ShowListUser(false);
    } else if (key == "KW_BTN_SAVE_KEY" || key == "KW_BTN_UNSAVE_KEY") {
        accounts::chooseTick(key == "KW_BTN_UNSAVE_KEY");
        showTick();
    } else if (key == "KW_BTN_LOGIN_CORVANE") {
        ShowListUser(false);
        DataAcq::add_dataacq(11, 6);
        Login();
    } else if (key == "KW_BTN_LOGIN_ANONYMITY") {
        ShowListUser(false);
        LoginAnony();
    } else if (key.find("KW_BTN_REG") != std::string::npos) { // each kind has its own
        openRegistration();
    }
}

void LoginPanel::openRegistration()
{
    constexpr int kOnAWebPage = 2;
    std::string url, name;
    int type = 0;
    LobbyData::sharedLobbyData()->GetRegisterURL(url, type, name);
    if (type == kOnAWebPage)
        WebInvoke::openURL(url.c_str());
    else
        ISceneFlow::goScene(SCENE_MAIN_MENU, SCENE_REGISTER, 0);
}

void LoginPanel::ShowListUser(bool show)
{
    const auto* names = m_layout.find<uiListBox>("KW_LIST_BOX_USER");
    m_layout.SetRender("KW_LIST_BOX_USER", show);
    m_layout.SetRender("KW_GUI_LOGIN_FORM", !show || !names || names->GetItemCount() == 0);
    m_layout.SetRender("KW_BTN_USER_LIST", !show);
    m_layout.SetRender("KW_BTN_USER_NO_LIST", show);
}

// ---- Sliding

void LoginPanel::Slider::attach(GUI* gui)
{
    control = gui;
    if (gui)
        home = gui->GetStartPos();
}

void LoginPanel::Slider::slide(LONG down, UINT frames, UINT delay)
{
    if (!control)
        return;
    control->StopAction(action);
    action = control->AutoSlowDownMoveTo(home.x, home.y + down, frames, delay);
}

bool LoginPanel::close()
{
    if (!m_back || !m_back->IsRender())
        return false;
    const auto* names = m_layout.find<uiListBox>("KW_LIST_BOX_USER");
    if (names && names->IsRender() && names->GetItemCount() > 0)
        ShowListUser(false); // the form comes back
    else
        ShowLoginPanel(false);
    return true;
}

void LoginPanel::ShowLoginPanel(bool show)
{
    if (!show) {
        ShowListUser(false);
        for (uiEditCtrl* edit : {m_name, m_password})
            if (edit)
                edit->DetachWithIME();
    }
    if (!m_back || !m_panel.control || !m_changeUser.control)
        return;
    m_back->SetRender(show, TRUE);
    m_panel.control->SetRender(TRUE);
    if (m_kindBar.control)
        m_kindBar.control->SetRender(TRUE);
    const LONG down = show ? 0 : m_back->GetGuiH();
    const UINT frames = show ? 20 : 40;
    m_panel.slide(down, frames, show ? 10 : 0);
    m_logos.slide(down, frames, show ? 10 : 0);
    m_kindBar.slide(down, frames, 0);
    m_changeUser.slide(show ? 2 * m_changeUser.control->GetGuiH() : 0, frames, show ? 0 : 10);
    m_shakes = 0;
    m_changeUser.control->SetCapture(show);
    m_panel.control->SetCapture(show);
    if (m_logos.control)
        m_logos.control->SetCapture(show);
    m_back->PlayEffect(show ? "MainMenu.MoveUp" : "MainMenu.MoveDown", FALSE);
}

void LoginPanel::OnMoved(const std::string& key)
{
    if (key == "KW_GUI_EDIT_BACK") {
        if (m_shakes > 0)
            return shake();
        m_panel.control->SetCapture(TRUE);
        if (!m_panel.isHome())
            m_panel.control->SetRender(FALSE);
    } else if (key == "KW_GUI_USER_TYPE_BAR") {
        if (!m_kindBar.isHome())
            m_kindBar.control->SetRender(FALSE);
    } else if (key == "KW_BTN_CHANGE_USER") {
        m_changeUser.control->SetCapture(TRUE);
    }
}

// To the left and to the right in turn; the last step ends in the middle.
void LoginPanel::shake()
{
    constexpr LONG kWidth = 12;
    --m_shakes;
    const LONG offset = m_shakes == 0 ? 0 : m_shakes % 2 == 0 ? -kWidth : kWidth;
    m_panel.control->StopAction(m_panel.action);
    m_panel.action = m_panel.control->AutoMoveTo(m_panel.home.x + offset, m_panel.home.y, 2, 0);
}

// ---- Accounts

// Who couldn't get in, or has just registered, finds his name, else who was in last. Nothing is
// left of what was typed before: it may have been another player's.
void LoginPanel::LoadCurUser()
{
    AutoLoad(m_kind, "");
    const std::string typed = stored(accounts::kTypedKind),
                      text = typed.empty() ? stored(accounts::kCurrentKind) : typed;
    int shown = m_kind; // unless his is offered
    for (const accounts::Kind& kind : accounts::offeredKinds()) {
        auto* button =
            text == std::to_string(kind.kind) ? m_layout.find<uiPushButton>(kind.button) : nullptr;
        if (!button)
            continue;
        button->SetCheck(1, TRUE);
        shown = kind.kind;
    }
    OnBtnUserType(shown);
}

void LoginPanel::OnBtnUserType(int kind)
{
    m_kind = kind;
    const std::string text = std::to_string(kind);
    const bool isTyped = stored(accounts::kTypedKind) == text;
    const std::string name = stored(isTyped ? accounts::kTypedName : accounts::kCurrentName);
    if (!name.empty())
        AutoLoad(kind, isTyped || stored(accounts::kCurrentKind) == text ? name : "");
    showTick();
    for (const accounts::Kind& offered : accounts::offeredKinds()) {
        GUI* logo = offered.kind == kind ? m_layout.GetCfgGui(offered.logo) : nullptr;
        if (!logo)
            continue;
        logo->SetRender(TRUE);
        m_layout.SetRender(offered.registration, true);
        if (m_name)
            m_name->SetHolderText(offered.hint.c_str());
    }
}

void LoginPanel::LoadListName(int kind)
{
    auto* list = m_layout.find<uiListBox>("KW_LIST_BOX_USER");
    if (!list)
        return;
    list->DeleteAllItems();
    for (const std::string& name : accounts::recentNames(kind))
        if (!name.empty())
            list->InsertItem(name.c_str(), -1);
}

void LoginPanel::AutoLoad(int kind, const std::string& name)
{
    if (!m_name)
        return;
    m_loadedName = name;
    m_loadedPassword = accounts::password(kind, name);
    m_name->SetText(name.c_str(), 0);
    if (m_password)
        m_password->SetText(m_loadedPassword.c_str(), 0);
    showTick();
}

// Who types his name over another one's finds his own tick, and not the other one's password. That
// goes when he has done: a letter too many costs nobody his own.
void LoginPanel::update()
{
    if (m_name && m_tickedName != m_name->GetText())
        showTick();
    if (m_name && !m_name->IsFocus())
        dropOthersPassword();
}

void LoginPanel::dropOthersPassword()
{
    const std::string name = m_name->GetText();
    if (!m_password || m_loadedName == name)
        return;
    if (m_password->GetText() == m_loadedPassword)
        m_password->SetText("", 0);
    m_loadedName = name;
    m_loadedPassword.clear(); // what stands there now is his
}

void LoginPanel::showTick()
{
    m_tickedName = m_name ? m_name->GetText() : "";
    const bool remembers = accounts::willRemember(m_kind, m_tickedName);
    m_layout.SetRender("KW_BTN_SAVE_KEY", remembers);
    m_layout.SetRender("KW_BTN_UNSAVE_KEY", !remembers);
}

void LoginPanel::pickName(int slot)
{
    if (slot >= 0 && slot < accounts::kRecentNames) {
        const std::string name = accounts::recentNames(m_kind)[slot];
        if (!name.empty())
            AutoLoad(m_kind, name);
    }
    ShowListUser(false);
}

void LoginPanel::forgetName(int slot)
{
    const std::string name = accounts::removeRecentName(m_kind, slot);
    if (m_name && name == m_name->GetText())
        AutoLoad(m_kind, name); // without its password
    LoadListName(m_kind);
    ShowListUser(true); // it may have been the last one
}

// ---- Logging in

void LoginPanel::Login()
{
    if (!m_name || !m_password)
        return;
    dropOthersPassword(); // a remote comes here while the name still has the focus
    const std::string name = m_name->GetText(), password = m_password->GetText();
    if (name.empty() || password.empty()) {
        if (!m_panel.control)
            return MsgBoxInvoke::SysMessageBox("", name.empty() ? "请输入用户名" : "请输入密码");
        m_shakes = 5;
        return shake();
    }
    ILobby::CreateLobby()->Login(toServerText(name), toServerText(password),
                                 static_cast<ILobby::USERTYPE>(m_kind));
    accounts::keepTyped(m_kind, name, password);
}

// The menu is new, so the panel has what he typed already. A refused guest needs an account.
void LoginPanel::askAgain()
{
    ShowLoginPanel(true);
    if (!m_password || !accounts::hasPassword(ILobby::CreateLobby()->GetUserType()))
        return;
    m_password->SetText("", 0);
    m_loadedPassword.clear(); // he may type the same and mend the name
    accounts::dropRefused();
    if (!stored(accounts::kCurrentName).empty())
        SysFunc::RemoveData(accounts::kTypedKind); // next time the last account will do
}

void LoginPanel::LoginAnony()
{
    ILobby::CreateLobby()->Login("", "", ILobby::USER_GUEST);
}

// A typed name that no server has judged yet comes before the last one that got in. Who has never
// been online becomes a guest. He must not when he has an account that was made here and the area
// takes no guests.
void LoginPanel::goOnline()
{
    const std::string text = stored(accounts::kCurrentKind), name = stored(accounts::kCurrentName);
    const std::string typedKind = stored(accounts::kTypedKind);
    const int kind = std::atoi(text.c_str());
    accounts::chooseTick(std::nullopt);
    LoadCurUser();
    if (!typedKind.empty() && (typedKind != text || stored(accounts::kTypedName) != name))
        return ShowLoginPanel(true);
    if (text.empty() || name.empty()) {
        std::string unused;
        const bool mayBeGuest = stored(accounts::kQuickRegName).empty() ||
                                LobbyData::sharedLobbyData()->GetCanAnonyLogin(unused);
        return mayBeGuest ? LoginAnony() : ShowLoginPanel(true);
    }
    if (!accounts::hasPassword(kind)) {
        ILobby::CreateLobby()->Login("", "", static_cast<ILobby::USERTYPE>(kind));
        return;
    }
    if (m_name && m_password && *m_name->GetText() && *m_password->GetText())
        Login();
    else
        ShowLoginPanel(true);
}
