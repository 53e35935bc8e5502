/*
 * Moves the main menu's login panel in and out, fills it from the accounts kept on the device and
 * sends logins to the lobby. createLogin has to run first: it finds the controls, notes their home
 * places and parks them below the window. ShowLoginPanel starts the slides and OnMoved finishes
 * them, hiding what has gone out or taking the next step of a shake. The account half hangs on
 * m_kind: OnBtnUserType sets it, pickName looks names up by it and Login sends it. goOnline goes
 * the same way without the player, through the fields into Login.
 */
#include "SceneMainMenu.h"

#include "EditCtrl.h"
#include "ListBox.h"
#include "LobbyData.h"
#include "PushButton.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <cstdlib>

using web::stored;

// ---- Sliding

void uiMainMenu::Slider::attach(GUI* gui)
{
    control = gui;
    if (gui)
        home = gui->GetStartPos();
}

void uiMainMenu::Slider::slideTo(LONG x, LONG y, UINT frames, UINT delay)
{
    if (!control)
        return;
    // OnMoved sets the number back to kNoAction when a move has ended, so only a slide that may
    // still be under way is stopped here. Without the stop two moves would pull at one control.
    if (action != kNoAction)
        control->StopAction(action);
    action = control->AutoSlowDownMoveTo(x, y, frames, delay);
}

// Everything of the login waits below the window until it is wanted.
void uiMainMenu::createLogin()
{
    m_name = find<uiEditCtrl>("KW_EDIT_USERNAME");
    m_password = find<uiEditCtrl>("KW_EDIT_PASSWORD");
    m_loginBack = GetCfgGui("KW_GUI_LOGIN_BACK");
    if (m_loginBack) {
        m_loginBack->SetFadeInFrame(15);
        m_loginBack->SetFadeOutFrame(15);
    }
    // attach takes the present position as home, so all four calls must come before the loop below
    // moves the controls away.
    m_loginPanel.attach(GetCfgGui("KW_GUI_EDIT_BACK"));
    m_logos.attach(GetCfgGui("KW_BUFFER_USER_TYPE_LOGO"));
    m_kindBar.attach(GetCfgGui("KW_GUI_USER_TYPE_BAR"));
    m_changeUser.attach(GetCfgGui("KW_BTN_CHANGE_USER"));
    // One height of the dark background is the way out: with 640, a panel at home on y = 100 waits
    // at 740. Without a background the controls stay where they are.
    const LONG down = m_loginBack ? m_loginBack->GetGuiH() : 0;
    for (Slider* slider : {&m_loginPanel, &m_logos, &m_kindBar}) {
        if (!slider->control)
            continue;
        slider->control->SetStartPos(slider->home.x, slider->home.y + down);
        // The logos stay shown, but out there a TV remote must not find their buttons.
        if (slider == &m_logos)
            slider->control->SetCapture(FALSE);
        else
            slider->control->SetRender(FALSE, FALSE, FALSE);
    }
    // The first offered kind whose button is checked in the layout becomes m_kind. LoadCurUser
    // falls back on it when the stored kind isn't offered.
    for (const accounts::Kind& kind : accounts::offeredKinds()) {
        const auto* button = find<uiPushButton>(kind.button);
        if (button && button->GetCheck()) {
            m_kind = kind.kind;
            break;
        }
    }
    LoadCurUser();
}

// Closes one panel per call, the login before the announcements, and returns false when neither
// was open. Announcements with an alpha of 0 count as closed even while they are still rendered.
bool uiMainMenu::closePanel()
{
    const GUI* login = GetCfgGui("KW_GUI_LOGIN_BACK");
    const GUI* announcements = m_announcePanel.control;
    if (login && login->IsRender()) {
        ShowLoginPanel(false);
        ShowListUser(false);
        return true;
    }
    if (announcements && announcements->IsRender() && announcements->GetAlpha() != 0) {
        ShowAnnoucement(false);
        return true;
    }
    return false;
}

void uiMainMenu::ShowLoginPanel(bool show)
{
    // The code below uses these three without asking again; the logos and the bar of kinds may be
    // missing.
    if (!m_loginBack || !m_loginPanel.control || !m_changeUser.control)
        return;
    m_loginBack->SetRender(show, TRUE, FALSE);
    // Shown for closing too, as the panel must be seen while it slides out. OnMoved hides it at
    // the end.
    m_loginPanel.control->SetRender(TRUE, FALSE, FALSE);
    if (m_kindBar.control)
        m_kindBar.control->SetRender(TRUE, FALSE, FALSE);
    const LONG down = show ? 0 : m_loginBack->GetGuiH();
    const UINT frames = show ? 20 : 40;
    m_loginPanel.slideTo(m_loginPanel.home.x, m_loginPanel.home.y + down, frames, show ? 10 : 0);
    m_logos.slideTo(m_logos.home.x, m_logos.home.y + down, frames, show ? 10 : 0);
    m_kindBar.slideTo(m_kindBar.home.x, m_kindBar.home.y + down, frames, 0);
    // This button goes against the panel: it is at home while the panel is closed and two of its
    // own heights lower while it is open, so 120 lower when it is 60 high.
    m_changeUser.slideTo(m_changeUser.home.x,
                         m_changeUser.home.y + (show ? 2 * m_changeUser.control->GetGuiH() : 0),
                         frames, show ? 0 : 10);
    // Steps left over from a shake would make OnMoved call shake at the end of this slide, and
    // that would bring a closing panel back to its home height.
    m_shakes = 0;
    // On closing, all three lose the capture. OnMoved gives it back to the button and the panel
    // when they arrive, while the logos wait for the next opening.
    m_changeUser.control->SetCapture(show);
    m_loginPanel.control->SetCapture(show);
    if (m_logos.control)
        m_logos.control->SetCapture(show);
    PlayEffect(show ? "MainMenu.MoveUp" : "MainMenu.MoveDown", FALSE);
}

void uiMainMenu::OnMoved(const std::string& key)
{
    if (key == "KW_GUI_EDIT_BACK") {
        m_loginPanel.action = kNoAction;
        // While steps are left, the end of one starts the next, and the panel is not yet treated
        // as having arrived.
        if (m_shakes > 0)
            return shake();
        m_loginPanel.control->SetCapture(TRUE);
        if (!m_loginPanel.isHome())
            m_loginPanel.control->SetRender(FALSE, FALSE, FALSE);
    } else if (key == "KW_BUFFER_USER_TYPE_LOGO") {
        m_logos.action = kNoAction;
    } else if (key == "KW_GUI_USER_TYPE_BAR") {
        m_kindBar.action = kNoAction;
        if (!m_kindBar.isHome())
            m_kindBar.control->SetRender(FALSE, FALSE, FALSE);
    } else if (key == "KW_BTN_CHANGE_USER") {
        m_changeUser.action = kNoAction;
        m_changeUser.control->SetCapture(TRUE);
    }
}

// To the left and to the right in turn; the last step ends in the middle.
void uiMainMenu::shake()
{
    constexpr LONG kWidth = 12;
    --m_shakes;
    // Login sets 5, so the count after each step is 4, 3, 2, 1, 0 and the offsets are -12, 12,
    // -12, 12, 0. Each step takes 2 frames.
    const LONG offset = m_shakes == 0 ? 0 : m_shakes % 2 == 0 ? -kWidth : kWidth;
    m_loginPanel.action =
        m_loginPanel.control->AutoMoveTo(m_loginPanel.home.x + offset, m_loginPanel.home.y, 2, 0);
}

// ---- Accounts

void uiMainMenu::LoadCurUser()
{
    const std::string text = stored(accounts::kCurrentKind);
    // Stays the present kind when no offered kind with a button matches the stored one, so
    // OnBtnUserType always has a kind to show.
    int shown = m_kind;
    for (const accounts::Kind& kind : accounts::offeredKinds()) {
        auto* button =
            text == std::to_string(kind.kind) ? find<uiPushButton>(kind.button) : nullptr;
        if (!button)
            continue;
        button->SetCheck(1, TRUE);
        shown = kind.kind;
    }
    OnBtnUserType(shown);
}

void uiMainMenu::OnBtnUserType(int kind)
{
    m_kind = kind;
    const std::string name = stored(accounts::kCurrentName);
    // The stored account belongs to one kind only: its own kind gets it back, any other gets empty
    // fields. When no name is stored, the fields keep what they hold.
    if (m_name && m_password && !name.empty()) {
        if (stored(accounts::kCurrentKind) == std::to_string(kind)) {
            AutoLoad(kind, name);
        } else {
            m_password->SetText("", 0);
            m_name->SetText("", 0);
        }
    }
    for (const accounts::Kind& offered : accounts::offeredKinds()) {
        // Null for every kind but the chosen one. A chosen kind without a logo in the layout is
        // skipped as well, and then gets neither its registration control nor its hint.
        GUI* logo = offered.kind == kind ? GetCfgGui(offered.logo) : nullptr;
        if (!logo)
            continue;
        logo->SetRender(TRUE, FALSE, FALSE);
        SetRender(offered.registration, true);
        if (m_name)
            m_name->SetHolderText(offered.hint.c_str());
    }
}

void uiMainMenu::LoadListName(int kind)
{
    auto* list = find<uiListBox>("KW_LIST_BOX_USER");
    if (!list)
        return;
    list->DeleteAllItems();
    for (const std::string& name : accounts::recentNames(kind))
        if (!name.empty())
            list->InsertItem(name.c_str(), -1);
}

void uiMainMenu::AutoLoad(int kind, const std::string& name)
{
    if (!m_name)
        return;
    m_name->SetText(name.c_str(), 0);
    const auto password = accounts::password(kind, name);
    if (m_password && password)
        m_password->SetText(password->c_str(), 0);
}

void uiMainMenu::pickName(int slot)
{
    // The range is checked before the slot is used as an index. A bad or empty slot leaves the
    // fields alone, and the list closes in either case.
    if (slot >= 0 && slot < accounts::kRecentNames) {
        const std::string name = accounts::recentNames(m_kind)[slot];
        if (!name.empty())
            AutoLoad(m_kind, name);
    }
    ShowListUser(false);
}

// The two buttons are shown in turn, one while the list is closed and the other while it is open.
void uiMainMenu::ShowListUser(bool show)
{
    SetRender("KW_LIST_BOX_USER", show);
    SetRender("KW_BTN_USER_LIST", !show);
    SetRender("KW_BTN_USER_NO_LIST", show);
}

// ---- Logging in. The lobby answers with OnRespConnect.

void uiMainMenu::Login()
{
    if (!m_name || !m_password)
        return;
    const std::string name = m_name->GetText(), password = m_password->GetText();
    if (name.empty() || password.empty()) {
        // Without a panel to shake, a message names the missing entry, the name before the
        // password.
        if (!m_loginPanel.control)
            return MsgBoxInvoke::SysMessageBox("", name.empty() ? "请输入用户名" : "请输入密码");
        m_shakes = 5;
        return shake();
    }
    ILobby::CreateLobby()->Login(toServerText(name), toServerText(password),
                                 static_cast<ILobby::USERTYPE>(m_kind));
    const GUI* remembers = GetCfgGui("KW_BTN_SAVE_KEY");
    SysFunc::SaveStringData(accounts::kTypedName, name.c_str());
    // The password is kept only while the button KW_BTN_SAVE_KEY is shown. Otherwise an empty text
    // replaces the one stored before.
    SysFunc::SaveStringData(accounts::kTypedPassword,
                            remembers && remembers->IsRender() ? password.c_str() : "");
}

void uiMainMenu::LoginAnony()
{
    SysFunc::SaveStringData(accounts::kCurrentKind, std::to_string(ILobby::USER_GUEST).c_str());
    ILobby::CreateLobby()->Login("", "", ILobby::USER_GUEST);
}

// A player without an account of his own logs in as a guest, any other with the account of the last
// time.
void uiMainMenu::goOnline()
{
    if (stored("KW_DATA_ZHUAN_ZHENG_NAME").empty())
        return LoginAnony();
    const std::string kind = stored(accounts::kCurrentKind), name = stored(accounts::kCurrentName);
    // Half an account is of no use for a login: the player becomes a guest where the lobby's data
    // allows that, else he gets the panel.
    if (kind.empty() || name.empty()) {
        std::string text;
        return LobbyData::sharedLobbyData()->GetCanAnonyLogin(text) ? LoginAnony()
                                                                    : ShowLoginPanel(true);
    }
    const int number = std::atoi(kind.c_str());
    if (number == ILobby::USER_GUEST || number == ILobby::USER_ANONYMOUS)
        return LoginAnony();
    // The order matters: LoadCurUser sets m_kind, which Login sends, and may empty the fields;
    // AutoLoad fills them afterwards.
    LoadCurUser();
    AutoLoad(number, name);
    if (!m_name || !m_password)
        return;
    // Login would answer an empty field by shaking a panel that is still out of sight, so the
    // panel is opened instead.
    if (*m_name->GetText() && *m_password->GetText())
        Login();
    else
        ShowLoginPanel(true);
}

// ---- The soft keyboard goes when another control takes the focus, but not under a finger: the
// panel would move away from it.

void uiMainMenu::followKeyboard()
{
    if (m_keyboardOwner.empty() || !m_name || !m_password || !m_phone || isTouched())
        return;
    // Going from one of these edits to another keeps the keyboard open.
    for (uiEditCtrl* edit : {m_name, m_password, m_phone})
        if (edit->IsFocus())
            return;
    // The owner is cleared as it is taken, so the next call returns at once and the edit is
    // detached only once.
    const std::string owner = std::exchange(m_keyboardOwner, {});
    if (auto* edit = find<uiEditCtrl>(owner))
        edit->DetachWithIME();
    if (owner == "KW_EDIT_QUICK_REG_SMG")
        MoveQuickReg(false);
}
