/*
 * Registers a new account, or gives a name to an account that has none. OnCreate chooses between
 * the two by the screen the player came from, and the choice holds as long as this screen does. A
 * registration goes from Register to the service, comes back in OnRespRegister and leads through a
 * message box to logIn; a missing name goes from UserFillUp to OnRespFillUp. m_awaitsName marks an
 * open question about the name: goBack clears it, so that an answer which comes too late is
 * dropped.
 */
#include "SceneRegister.h"

#include "Accounts.h"
#include "HttpInvoke.h"
#include "LoadingView.h"
#include "LobbyData.h"
#include "PushButton.h"
#include "SceneFlow.h"
#include "ServerText.h"
#include "SysFunc.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include <utility>

using web::stored;

namespace {

// Handed to the box that follows a registration; OnMessageBoxNotify knows by it which box was
// answered.
constexpr int kLoginBox = 4;
// A new account is kept, remembered and logged in under this one kind, and these calls have to
// agree on it.
constexpr ILobby::USERTYPE kNewAccount = ILobby::USER_PARTNER_100;

} // namespace

BOOL uiRegister::OnCreate(LONG width, LONG height)
{
    constexpr int kOnAWebPage = 1;
    m_fillUpPlace.take(this);
    m_registerPlace.take(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    m_fillsUp = CSceneFlow::instance().cameFrom(SCENE_REGISTER) == SCENE_LOGGING_IN;
    std::string url, name;
    int type = 0;
    // When a name is filled up no address is asked for, so type stays 0 and the web page is never
    // opened.
    if (!m_fillsUp)
        LobbyData::sharedLobbyData()->GetRegisterURL(url, type, name);
    m_isWebPage = type == kOnAWebPage;

    m_name = find<uiEditCtrl>(m_fillsUp ? "KW_EDIT_FILLUP_NAME" : "KW_EDIT_REGISTER_NAME");
    m_password = find<uiEditCtrl>("KW_EDIT_REGISTER_PASSWORD");
    m_repeated = find<uiEditCtrl>("KW_EDIT_REGISTER_REPASSWORD");
    m_form.attach(GetCfgGui(m_fillsUp ? "KW_GUI_FILLUP_BACK" : "KW_GUI_REGISTER_BACK"), m_name,
                  GetCfgGui(m_fillsUp ? "KW_GUI_FILLUP_NAME_HINT" : "KW_GUI_REGISTER_NAME_HINT"));
    SetRender("KW_REGISTER_NAME_ENABLE", false);
    SetRender("KW_LOADING_BACK", false);
    // Type 0 stands for the form built into this screen. With any other type it stays hidden.
    SetRender("KW_GUI_REGISTER_BACK", !m_fillsUp && type == 0);
    SetRender("KW_GUI_FILLUP_BACK", m_fillsUp);
    SetRender("KW_REGISTER_LOGO", !m_fillsUp);
    SetRender("KW_BTN_REFRESH", m_isWebPage);
    SetText("KW_TEXT_FILLUP_HALVERN", stored(accounts::kTypedName));
    if (m_isWebPage)
        openWebPage(url);
    return TRUE;
}

// Below the bar with the way back.
void uiRegister::openWebPage(const std::string& url)
{
    RECT bar;
    if (const GUI* top = GetCfgGui("topBack"))
        top->GetWorldRectInScale(bar);
    // The page gets the height that the bar leaves: of 720 with a bar of 80 that is 640.
    WebInvoke::requestWebPage(url.c_str(), GetGuiH() - (bar.bottom - bar.top), GetGuiW(), 0, 1, 0,
                              0);
}

void uiRegister::goBack()
{
    m_awaitsName = false; // this frame goes on
    SysFunc::RemoveLoadingView();
    ISceneFlow::goScene(SCENE_REGISTER, SCENE_MAIN_MENU, 0);
    if (m_isWebPage)
        WebInvoke::cancelWebPage();
}

// ---- The name

BOOL uiRegister::OnUpdate(FLOAT dt)
{
    // The order of the tests counts. Under a finger the form isn't updated at all; when a name is
    // filled up it is updated, but no check of the name follows.
    if (!isTouched() && m_form.update() && !m_fillsUp)
        onNameLeft();
    return uiRoot::OnUpdate(dt);
}

void uiRegister::onNameLeft()
{
    const std::string name = m_name->GetText();
    // A name whose fault can be told here is marked as refused without a request.
    if (const char* fault = accounts::nameFault(name)) {
        MsgBoxInvoke::SysMessageBox("", fault);
        showMark(0);
    } else {
        m_awaitsName = true;
        showWaiting(*this, "KW_LOADING_BACK", true);
        HttpInvoke::ObtainRegisterCheck(name.c_str());
    }
}

// Frame 1: the name is free.
void uiRegister::showMark(int frame)
{
    if (GUI* mark = GetCfgGui("KW_REGISTER_NAME_ENABLE")) {
        mark->GoAniFrame(frame, TRUE, FALSE);
        mark->SetRender(TRUE);
    }
    SetRender("KW_TEXT_REGISTER_NAME_REFUSED", frame == 0);
}

int uiRegister::OnRespCheckName(int code, const std::string& message)
{
    // The flag is read and cleared in one step, so one question takes one answer.
    if (!std::exchange(m_awaitsName, false))
        return 1; // it is for a form that he has left
    showWaiting(*this, "KW_LOADING_BACK", false);
    // Below 0 the name gets no mark, as nothing is known about it. Code 0 gives showMark(1), and a
    // code above 0 gives showMark(0).
    if (code < 0) // the service didn't say
        MsgBoxInvoke::SysMessageBox("", web::refusal(message).c_str());
    else
        showMark(code == 0);
    return 1;
}

// ---- Submitting

void uiRegister::OnEventChildCommand(const std::string& key, UINT command, UINT /*wparam*/,
                                     UINT /*lparam*/)
{
    if (command != GCMD_BUTTON_CLICK) {
        if (auto* edit = find<uiEditCtrl>(key))
            m_form.OnChildCommand(edit, command);
        // He is about to change the name, so the verdict on the old text goes.
        if (command == GCMD_EDIT_ATTACH_IME && key == "KW_EDIT_REGISTER_NAME") {
            SetRender("KW_REGISTER_NAME_ENABLE", false);
            SetRender("KW_TEXT_REGISTER_NAME_REFUSED", false);
        }
        return;
    }
    if (key == "KW_BTN_BACK")
        goBack();
    else if (key == "KW_BTN_REFRESH" && m_isWebPage)
        WebInvoke::refresh();
    else if (key == "KW_BTN_REGISTER_OK" && !m_fillsUp)
        Register();
    else if (key == "KW_BTN_FILLUP_OK" && m_fillsUp)
        UserFillUp();
}

bool uiRegister::isMan(const char* key)
{
    // Without such a button the answer is false.
    const auto* button = find<uiPushButton>(key);
    return button && button->GetCheck();
}

// A remote's OK reaches the button also behind the veil.
void uiRegister::Register()
{
    // "abcde" is refused and "abcdef" passes. The length is counted in bytes.
    constexpr size_t kShortestPassword = 6;
    // The veil is up from the request to its answer, so this test also keeps a second registration
    // from starting meanwhile.
    if (!m_name || !m_password || !m_repeated || isShown("KW_LOADING_BACK"))
        return;
    const std::optional<std::string> name = m_form.takeName();
    if (!name)
        return;
    const std::string password = m_password->GetText(), repeated = m_repeated->GetText();
    const char* fault = nullptr;
    if (password.empty() || repeated.empty()) {
        fault = "请输入密码";
    } else if (password != repeated) {
        fault = "两次输入的密码不一致";
        // Both are cleared, since nobody can tell which of them was mistyped.
        m_password->ClearText();
        m_repeated->ClearText();
    } else if (password.size() < kShortestPassword) {
        fault = "密码需大于6个字符";
    }
    if (fault)
        return MsgBoxInvoke::SysMessageBox("", fault);
    showWaiting(*this, "KW_LOADING_BACK", true);
    // OnRespRegister gets only a code and a message, so the account it speaks of has to be kept
    // here.
    m_newName = *name;
    m_newPassword = password;
    HttpInvoke::ObtainRegisterData(name->c_str(), password.c_str(), isMan("KW_BTN_REGISTER_MAN"));
    // Also who doesn't wait for the answer finds his name in the login panel. The request has kept
    // his password, whether he wants it or not.
    accounts::keepTyped(kNewAccount, m_newName, m_newPassword);
}

// A second request would find the name taken by the first.
void uiRegister::UserFillUp()
{
    // In this mode a name isn't checked when the edit is left, so the flag stands for the fill-up
    // request itself.
    if (m_awaitsName)
        return;
    const std::optional<std::string> name = m_form.takeName();
    if (!name)
        return;
    m_awaitsName = true;
    HttpInvoke::ObtainFillUp(name->c_str(), isMan("KW_BTN_FILLUP_MAN"));
}

// ---- Answers

int uiRegister::OnRespRegister(int code, const std::string& message)
{
    // Takes back what Register has kept. A code below 0 leaves it in place, as it doesn't say that
    // the name was refused.
    if (code > 0) { // he can't have it
        accounts::dropRefused();
        SysFunc::RemoveData(accounts::kTypedKind);
    }
    // Without m_newName this form has sent no request and has nothing to log in with, so the box
    // offers no login.
    if (code == 0 && m_newName.empty()) { // he had left and come back
        MsgBoxInvoke::SysMessageBox("注册成功", message.c_str());
    } else if (code == 0) {
        if (accounts::willRemember(kNewAccount, m_newName))
            accounts::remember(kNewAccount, m_newName, m_newPassword);
        accounts::addRecentName(kNewAccount, m_newName);
        MsgBoxInvoke::SysMessageBox("注册成功", message.c_str(), this, "登陆游戏|返回", kLoginBox);
    } else {
        MsgBoxInvoke::SysMessageBox("注册失败", web::refusal(message).c_str());
    }
    // After every code, since Register does nothing as long as the veil is shown.
    showWaiting(*this, "KW_LOADING_BACK", false);
    return 1;
}

void uiRegister::OnMessageBoxNotify(int boxId, int button)
{
    // Buttons count from 0 in the order of their labels: first the login, then the way back.
    if (boxId == kLoginBox && button == 0)
        logIn();
    else if (boxId == kLoginBox && button == 1)
        ISceneFlow::goScene(SCENE_REGISTER, SCENE_MAIN_MENU, 0);
}

void uiRegister::logIn()
{
    // Another may have logged in since.
    accounts::keepTyped(kNewAccount, m_newName, m_newPassword);
    ISceneFlow::goScene(SCENE_REGISTER, SCENE_LOGGING_IN, 0);
    // Name and password are kept as they were typed and converted only on their way to the lobby.
    ILobby::CreateLobby()->Login(toServerText(m_newName), toServerText(m_newPassword), kNewAccount);
}

int uiRegister::OnRespFillUp(int code, const std::string& message)
{
    if (!std::exchange(m_awaitsName, false))
        return 1; // it is for a form that he has left
    if (code == 0) {
        ISceneFlow::goScene(SCENE_REGISTER, SCENE_LOGGING_IN, 0);
        ILobby::CreateLobby()->Login();
    } else {
        // The flag is down again by now, so another name can be sent.
        MsgBoxInvoke::SysMessageBox("补填失败", web::refusal(message).c_str());
    }
    return 1;
}
