/*
 * Runs the profile screen: it shows the stored name, id and game counts, lets a guest pick a name,
 * and chooses the account buttons by the stored kind of user. What is shown is read back from the
 * device's store, so a change is saved first and then drawn by ShowUserInfo and UpdateBtn. The
 * lobby answers through the IUserInfo methods; a successful registration or merge ends in
 * takeAccount, which makes the new account the current user. Registration stays locked from
 * OnCreate until the player's data has come without an error.
 */
#include "SceneUserInfo.h"

#include "Accounts.h"
#include "GameDataCache.h"
#include "SceneFlow.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <cstdlib>

using web::stored;

namespace {

constexpr char kIdentity[] = "LOGIN_USER_IDENTIFY";
constexpr char kIdentitySex[] = "LOGIN_USER_IDENTIFY_SEX";

// The kind is stored as decimal text, so it is converted before the comparison.
bool isKind(int kind)
{
    return std::atoi(stored(accounts::kCurrentKind).c_str()) == kind;
}

// '0' is stored as "0" and every other character as "1", so an unexpected answer still gives one
// of two values.
const char* sexText(char sex)
{
    return sex == '0' ? "0" : "1";
}

} // namespace

uiUserInfo::~uiUserInfo()
{
    // Set by takeAccount alone, so a visit that brought no new account leaves the login as it was.
    if (m_hasNewAccount)
        SysFunc::SaveIntData("KW_NEED_RELINK", 1); // he logs in anew
    // The player may leave before the lobby has answered; the loading view would then outlast the
    // screen.
    SysFunc::RemoveLoadingView();
}

BOOL uiUserInfo::OnCreate(LONG width, LONG height)
{
    m_place.take(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    m_name = find<uiEditCtrl>("KW_EDIT_USER_INFO_NAME");
    m_form.attach(GetCfgGui("KW_GUI_USER_INFO_BACK"), m_name,
                  GetCfgGui("KW_GUI_USER_INFO_NAME_HINT"));
    for (const char* key : {"KW_GUI_USER_INFO_MERGE_BACK", "KW_GUI_USER_INFO_REG_BACK",
                            "KW_GUI_USER_INFO_REG_RESULT_BACK"})
        SetRender(key, false);
    ShowUserInfo();
    UpdateBtn();
    // Has to follow UpdateBtn, which shows the registration button to a guest. onRespPlayerData
    // lifts the lock and calls UpdateBtn again.
    offerRegistration(false);
    return TRUE;
}

void uiUserInfo::ShowUserInfo()
{
    ShowUser();
    // A stored guest name means that the one choice is spent. Without the OK button in the layout
    // there is no way to confirm a name, so the edit stays closed too.
    const bool mayChoose = isKind(ILobby::USER_GUEST) && stored(accounts::kGuestName).empty() &&
                           GetCfgGui("KW_BTN_RENAME_OK");
    if (m_name) {
        if (!mayChoose)
            m_name->SetHolderText("未登录"); // what is seen without a name
        m_name->SetText(stored(accounts::kCurrentName).c_str(), 0);
        m_name->SetCapture(mayChoose);
    }
    SetRender("KW_BTN_RENAME_OK", mayChoose);

    constexpr const char* kValues[][2] = {
        {"KW_USER_INFO_ID", "KW_GUI_USER_INFO_PTID"},
        {"KW_USER_INFO_WIN", "KW_GUI_USER_INFO_WIN"},
        {"KW_USER_INFO_GAME_COUNT", "KW_GUI_USER_INFO_GAME_COUNT"}};
    for (const auto& [control, value] : kValues) {
        const std::string text = stored(value);
        SetText(control, text.empty() ? "登录后显示" : text);
    }
}

void uiUserInfo::UpdateBtn()
{
    const bool isGuest = isKind(ILobby::USER_GUEST);
    // Both are needed: a stored identity and the anonymous kind. An identity left in the store
    // doesn't bring up the account buttons for a guest.
    const bool isRegistered = !stored(kIdentity).empty() && isKind(ILobby::USER_ANONYMOUS);
    SetRender("KW_USER_INFO_BIND", false);
    SetRender("KW_USER_INFO_UNBIND", !isGuest && isRegistered);
    SetRender("KW_USER_INFO_RESET_PSW", !isGuest && isRegistered);
    SetRender("KW_USER_INFO_REG_USER", isGuest);
}

void uiUserInfo::goBack()
{
    ISceneFlow::goScene(SCENE_USER_INFO, CSceneFlow::instance().cameFrom(SCENE_USER_INFO), 0);
}

// ---- The name

BOOL uiUserInfo::OnUpdate(FLOAT dt)
{
    // While a finger is down the form isn't even asked, because && stops at the first false. The
    // name is checked after the touch has ended.
    if (!isTouched() && m_form.update())
        if (const char* fault = accounts::nameFault(m_name->GetText()))
            MsgBoxInvoke::SysMessageBox("", fault);
    return uiRoot::OnUpdate(dt);
}

// The new name is stored on this device only. Rooms get it as the player's nickname. He has one
// choice, and doesn't spend it by touching the button before he has typed.
void uiUserInfo::UserRename()
{
    // An unchanged name only moves the focus to the edit and returns before anything is stored, so
    // the choice remains.
    if (m_name && m_name->GetText() == stored(accounts::kCurrentName)) {
        m_name->SetFocus();
        return;
    }
    const std::optional<std::string> name = m_form.takeName();
    if (!name)
        return;
    // This entry is what ends the choice: ShowUserInfo finds it filled at the next visit and keeps
    // the edit closed.
    SysFunc::SaveStringData(accounts::kGuestName, name->c_str());
    if (isKind(ILobby::USER_GUEST))
        SysFunc::SaveStringData(accounts::kCurrentName, name->c_str());
    SetRender("KW_BTN_RENAME_OK", false);
    m_name->SetCapture(FALSE);
    MsgBoxInvoke::SysMessageBox("", "恭喜您修改昵称成功！");
}

// ---- Controls

void uiUserInfo::OnEventChildCommand(const std::string& key, UINT command, UINT /*wparam*/,
                                     UINT /*lparam*/)
{
    // Everything but clicks is meant for the name form, and only if the key belongs to an edit
    // control.
    if (command != GCMD_BUTTON_CLICK) {
        if (auto* edit = find<uiEditCtrl>(key))
            m_form.OnChildCommand(edit, command);
        return;
    }
    if (key == "KW_BTN_BACK") {
        goBack();
    } else if (key == "KW_BTN_RENAME_OK") {
        UserRename();
    } else if (key == "KW_USER_INFO_REG_USER") {
        if (m_isRegLocked || !GetCfgGui("KW_GUI_USER_INFO_REG_BACK"))
            return;
        SetRender("KW_GUI_USER_INFO_REG_BACK", true);
        // Hides and locks the button while the question is open. Cancelling it gives the button
        // back.
        offerRegistration(false);
    } else if (key == "KW_USER_INFO_REG_CHOOSE_CANCEL") {
        SetRender("KW_GUI_USER_INFO_REG_BACK", false);
        offerRegistration(true);
    } else if (key == "KW_USER_INFO_REG_CHOOSE_OK") {
        SetRender("KW_GUI_USER_INFO_REG_BACK", false);
    } else if (key == "KW_USER_INFO_RESET_RESUL_OK") {
        SetRender("KW_GUI_USER_INFO_REG_RESULT_BACK", false);
    }
}

void uiUserInfo::offerRegistration(bool offers)
{
    m_isRegLocked = !offers;
    SetRender("KW_USER_INFO_REG_USER", offers);
}

// ---- The lobby's answers

int uiUserInfo::onRespPlayerData(int code)
{
    SysFunc::RemoveLoadingView();
    if (code == 0) {
        m_isRegLocked = false;
        UpdateBtn();
    }
    return 1;
}

// The guest has got an account with a name. Stores it as the current user.
void uiUserInfo::takeAccount(std::string name, char sex)
{
    GameDataCache::GetRealNickName(name);
    SysFunc::SaveStringData(accounts::kCurrentKind, std::to_string(ILobby::USER_ANONYMOUS).c_str());
    SysFunc::SaveStringData(accounts::kCurrentName, name.c_str());
    SysFunc::SaveStringData(accounts::kCurrentSex, sexText(sex));
    m_hasNewAccount = true;
    UpdateBtn();
    ShowUserInfo();
}

int uiUserInfo::OnRespRegister(int code, std::string name, std::string password, char sex)
{
    constexpr int kAsked = 3;
    if (code == 0) {
        SetText("KW_USER_INFO_CV_NAME", name);
        SetText("KW_USER_INFO_CV_PSW", password);
        SetRender("KW_GUI_USER_INFO_REG_RESULT_BACK", true);
        // The identity must be stored before takeAccount, whose UpdateBtn reads it to decide on
        // the unbind and reset buttons. The name is moved away last, after its other uses.
        SysFunc::SaveStringData(kIdentity, name.c_str());
        SysFunc::SaveStringData(kIdentitySex, sexText(sex));
        // Code 3 leaves the button hidden; any other failure offers registration again.
        takeAccount(std::move(name), sex);
    } else if (code != kAsked) {
        offerRegistration(true);
    }
    return 1;
}

int uiUserInfo::OnResqLockMobile(int code, bool)
{
    if (code == 0) {
        SetRender("KW_USER_INFO_UNBIND", false);
        SetRender("KW_USER_INFO_BIND", true);
        // Without the identity, the next UpdateBtn no longer counts the player as registered.
        SysFunc::RemoveData(kIdentity);
        SysFunc::RemoveData(kIdentitySex);
    }
    return 1;
}

int uiUserInfo::OnResqMergeAccount(int code, std::string name, char sex)
{
    if (code == 0)
        takeAccount(std::move(name), sex);
    else
        offerRegistration(true);
    return 1;
}
