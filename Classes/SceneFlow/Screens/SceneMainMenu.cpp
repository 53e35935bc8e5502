/*
 * Runs the main menu: clicks lead to other screens or to the login panel, and the lobby's answers
 * become a change of screen, a message or the panel for a new account. A command from a control
 * passes through the login panel and the announcements before the menu looks at it. The lobby's
 * answers come in through the IMain methods once OnCreate has taken the place there. OnUpdate
 * follows the soft keyboard and both panels frame by frame. Music, volumes and the report of the
 * start belong to the run, not to one menu, so statics guard them.
 */
#include "SceneMainMenu.h"

#include "Accounts.h"
#include "BaseFunc.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "EditCtrl.h"
#include "GameSettings.h"
#include "GuiSystem.h"
#include "HttpInvoke.h"
#include "SceneFlow.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <algorithm>
#include <utility>

using web::stored;

namespace {

void count(const char* action)
{
    CDataCollect::sharedData()->pushFirstAct("主场", action);
}

void go(int scene)
{
    ISceneFlow::goScene(SCENE_MAIN_MENU, scene, 0);
}

// An account that was made on this device is the current one when the game starts.
void takeRegisteredIdentity()
{
    const std::string identity = stored("LOGIN_USER_IDENTIFY");
    const std::string anonymous = std::to_string(ILobby::USER_ANONYMOUS);
    // Once the current account is of the anonymous kind there is nothing to take over. Without
    // this test each start would blank the score again.
    if (identity.empty() || stored(accounts::kCurrentKind) == anonymous)
        return;
    SysFunc::SaveStringData(accounts::kCurrentKind, anonymous.c_str());
    SysFunc::SaveStringData(accounts::kCurrentName, identity.c_str());
    // The score stored so far belonged to an account of another kind, so it must not stay beside
    // the new name.
    SysFunc::SaveStringData(accounts::kCurrentScore, "");
    SysFunc::SaveStringData(accounts::kCurrentSex, stored("LOGIN_USER_IDENTIFY_SEX").c_str());
}

} // namespace

void SceneMainMenu::onEnter()
{
    SceneOf::onEnter();
    root()->ShowUser();
}

BOOL uiMainMenu::OnCreate(LONG width, LONG height)
{
    // Only on the way from the splash screen: on a return from elsewhere, an account that the
    // player has chosen since must stay the current one.
    if (CSceneFlow::instance().cameFrom(SCENE_MAIN_MENU) == SCENE_SPLASH)
        takeRegisteredIdentity();
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    keepTitleWhole();
    HttpInvoke::ObtainGameInfo();
    HttpInvoke::ObtainLogAppVersion();
    HttpInvoke::ObtainLogAnnounce();
    // A static local is initialised when the code first gets here, so this request goes out with
    // the first menu only, while the three above go out for each new one.
    static const bool isReported = [] { // once in a run
        HttpInvoke::ObtainLogOpenApp();
        return true;
    }();
    (void)isReported;

    m_login.create();
    m_announcements.create();
    m_newAccount.create();
    SetText("KW_TEXT_BUNDLE", "版本号:" + web::appVersion());
    ShowUser();
    startMusic();

    // Taken last: OnRespQuickRegister shows its result in m_newAccount, which has to be created
    // before an answer can come.
    m_place.take(this);
    CDataCollect::sharedData()->pushTimePoint1("主场");
    CDataCollect::sharedData()->pushSceneFlow("主场");
    return TRUE;
}

// On an unfolded phone, which is nearly square, the sides of the picture would cut the title. Above
// and below it has some felt to spare. What is too wide even so lies beyond the right edge.
void uiMainMenu::keepTitleWhole()
{
    constexpr float kHeight = 1280, kFits = 4.0f / 3;
    constexpr float kWithSpareFelt = kHeight / 1436; // of 1440: places are rounded
    GUI* picture = GetCfgGui("MenuPicture");
    if (!picture)
        return;
    const float shape = float(GetGuiW()) / float(std::max(GetGuiH(), 1));
    // A square screen has shape 1 and would need a scale of 0.75, but the limit holds it at 1280 /
    // 1436, about 0.89. At 5:4 the scale is 0.9375 and nothing sticks out; from 4:3 on it stays 1.
    const float scale = std::clamp(shape / kFits, kWithSpareFelt, 1.0f);
    // For the square screen 1.19 - 1 leaves about 241 units. A centred picture moved by half of
    // that, 120, has its left edge back at the edge of the screen.
    const float tooWide = std::max(scale * kFits - shape, 0.0f) * kHeight;
    const POINT place = picture->GetStartPos();
    picture->SetScale(scale);
    picture->SetStartPos(place.x + static_cast<LONG>(tooWide / 2), place.y);
}

// Once in a run: it plays on while the player looks at other screens.
void uiMainMenu::startMusic()
{
    static bool plays = false;
    if (std::exchange(plays, true))
        return;
    // The music is started even at volume 0, since this method won't get here a second time in the
    // run. The two settings are percentages: 70 becomes 0.7.
    const bool savesPower = loadSetting("KW_DATA_LESS_ELEC") != 0;
    SetBackgroundMusicVolume(savesPower ? 0 : loadSetting("KW_DATA_MUSIC") / 100.0f);
    SetEffectsVolume(savesPower ? 0 : loadSetting("KW_DATA_EFFECT") / 100.0f);
    PlayBackGroundMusic("MainMenu.LiangZhu", TRUE);
}

BOOL uiMainMenu::OnUpdate(FLOAT dt)
{
    followKeyboard();
    m_login.update();
    m_announcements.update();
    return uiRoot::OnUpdate(dt);
}

// The soft keyboard goes when another control takes the focus, but not under a finger: the panel
// would move away from it.
void uiMainMenu::followKeyboard()
{
    // While a finger is down m_typedIn stays set, so the next frame tries again.
    if (!m_typedIn || m_typedIn->IsFocus() || isTouched())
        return;
    // m_typedIn is cleared before the call, so a command that comes back during it finds no edit
    // waiting, and the next frame doesn't detach again.
    std::exchange(m_typedIn, nullptr)->DetachWithIME();
    m_newAccount.MoveQuickReg(false);
}

// ---- The lobby's answers

int uiMainMenu::OnRespConnect(int result, const std::string& /*message*/)
{
    // Any other result changes nothing here, and the menu stays open.
    if (result == 0)
        go(SCENE_LOGGING_IN);
    return 1;
}

int uiMainMenu::OnRespQuickRegister(int result, const std::string& message, const std::string& name,
                                    const std::string& password, bool converted, int32_t given,
                                    int32_t transferred)
{
    // Other values are refusals. They return before anything is stored, so a failed request leaves
    // the name and password of an earlier one alone.
    enum { MADE = 0, KNOWN = 1, MERGED = 2 };
    std::string text;
    switch (result) {
    case MADE:
        text = converted
                   ? GetFormatString("转正成功：您的游客账号已自动转为Corvane通行证账号，请牢记您"
                                     "的账号与密码！同时赠送您%d分值，划账%d分值,祝您玩的开心！",
                                     given, transferred)
                   : GetFormatString("快速注册成功：注册成功！这是您的Corvane通行证账号和密码，请"
                                     "牢记您的账号与密码！同时赠送您%d分值，祝您玩的开心！",
                                     given);
        break;
    case KNOWN:
        text = "你已经注册了Corvane通行证，请牢记您的账号与密码！祝您玩的开心！";
        break;
    case MERGED:
        text = GetFormatString(
            "我们已经将您游客下的分值%d转入到下面的正式Corvane通行证账号中！祝您玩的"
            "开心！",
            transferred);
        break;
    default:
        MsgBoxInvoke::SysMessageBox("快速注册/转正错误", web::refusal(message).c_str());
        return 1;
    }
    SysFunc::SaveStringData("KW_DATA_QUICK_REG_NAME", name.c_str());
    SysFunc::SaveStringData(accounts::kQuickRegName, name.c_str());
    SysFunc::SaveStringData("KW_DATA_QUICK_REG_KEY", password.c_str());
    m_newAccount.ShowQuickReg(text, name, password, result == MADE);
    return 1;
}

int uiMainMenu::OnRespShoartMsg(int result, const std::string& message)
{
    if (result == 0)
        MsgBoxInvoke::SysMessageBox("", "发送成功～");
    else
        MsgBoxInvoke::SysMessageBox("发送失败", web::refusal(message).c_str());
    return 1;
}

int uiMainMenu::OnReqServerTransaction(bool ok, int value, int type)
{
    if (ok)
        addPurchase(value, type);
    return 1;
}

// ---- Controls

void uiMainMenu::OnEventChildCommand(const std::string& key, UINT command, UINT wparam,
                                     UINT /*lparam*/)
{
    m_login.OnChildCommand(key, command, wparam);
    m_announcements.OnChildCommand(key, command, wparam);
    if (command == GCMD_BUTTON_CLICK) {
        OnClick(key);
    } else if (command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN && key == "KW_PLAYER_SEX") {
        go(SCENE_USER_INFO);
        count("头像");
    } else if (command == GCMD_EDIT_ATTACH_IME || command == GCMD_KEYBOARD_WILL_HIDE) {
        // When the keyboard hides by itself, m_typedIn becomes null and followKeyboard has nothing
        // left to detach. The panel moves only for its own edit.
        const bool types = command == GCMD_EDIT_ATTACH_IME;
        m_typedIn = types ? find<uiEditCtrl>(key) : nullptr;
        if (key == "KW_EDIT_QUICK_REG_SMG")
            m_newAccount.MoveQuickReg(types);
    }
}

void uiMainMenu::OnClick(const std::string& key)
{
    if (key == "KW_BTN_SET") {
        go(SCENE_SETTINGS);
        DataAcq::add_dataacq(3, 1);
        count("设置");
    } else if (key == "KW_BTN_CONSOLE") {
        go(SCENE_OFFLINE_TABLE);
        count("单机");
    } else if (key == "KW_BTN_HELP") {
        go(SCENE_HELP);
        DataAcq::add_dataacq(2, 1);
        count("帮助");
    } else if (key == "KW_BTN_ONLINE") {
        CDataCollect::sharedData()->pushTimePoint1("联网");
        count("联网");
        m_login.goOnline();
    } else if (key == "KW_BTN_QUICK_REG_OK" || key == "KW_BTN_QUICK_REG_CLOSE") {
        // OK and close do the same: closing the panel doesn't hold back the login.
        m_newAccount.HideQuickReg();
        m_login.LoginAnony();
    } else if (key == "KW_BTN_QUICK_REG_SMG_SEND") {
        m_newAccount.sendToPhone();
    }
}
