#include "MatchSignUp.h"

#include "Accounts.h"
#include "EditCtrl.h"
#include "GuiCommands.h"
#include "HttpInvoke.h"
#include "ILobby.h"
#include "LayoutCommands.h"
#include "LobbyData.h"
#include "MsgBoxInvoke.h"
#include "SysFunc.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include "Input.h"

namespace {

// The lobby writes its answer there.
constexpr char kState[] = "KW_MATCH_FILLUP";
constexpr int kUnknown = 0;
constexpr int kSignedUp = 1;
constexpr int kNotSignedUp = -1;

void open(const std::string& url)
{
    if (!url.empty())
        WebInvoke::openURL(url.c_str());
}

} // namespace

void MatchSignUp::create()
{
    constexpr int kAsksOnly = 2;
    SysFunc::SaveIntData(kState, kUnknown);
    HttpInvoke::ObtainFillUpInfo(kAsksOnly);
}

void MatchSignUp::OnChildCommand(const std::string& key, UINT command)
{
    if (command != GCMD_BUTTON_CLICK)
        return;
    if (key == "KW_BTN_MATCH_INFO") {
        m_layout.SetRender("KW_MATCH_INFO_PANEL", true);
    } else if (key == "KW_BTN_MATCH_PANLE_CANCEL") {
        m_layout.SetRender("KW_MATCH_INFO_PANEL", false);
    } else if (key == "KW_BTN_MATCH_PANEL_OK") {
        m_layout.SetRender("KW_MATCH_INFO_PANEL", false);
        open(configured<&LobbyData::GetMatchPageURL>());
    } else if (key == "KW_BTN_MATCH_SIGNIN") {
        if (SysFunc::LoadIntData(kState) == kSignedUp)
            showMatchInfo(true);
        else
            ShowSignUp(true);
    } else if (key == "KW_BTN_MATCH_SIGNUP_CANCEL") {
        ShowSignUp(false);
    } else if (key == "KW_BTN_MATCH_SIGNUP_OK") {
        signUp();
    } else if (key == "KW_BTN_SHOW_MATCH_INFO") {
        showMatchInfo(true);
    } else if (key == "KW_BTN_MATCH_INFO_CANCEL") {
        showMatchInfo(false);
    } else if (key == "KW_BTN_MATCH_INFO_OK") {
        showMatchInfo(false);
        open(configured<&LobbyData::GetMatchInfoURL>());
    }
}

bool MatchSignUp::close()
{
    if (m_layout.isShown("KW_GUI_MATCH_INFO_BACK"))
        showMatchInfo(false);
    else if (m_layout.isShown("KW_GUI_MATCH_SIGNUP_BACK"))
        ShowSignUp(false);
    else
        return m_layout.isShown("KW_MATCH_INFO_PANEL") &&
               m_layout.SetRender("KW_MATCH_INFO_PANEL", false);
    return true;
}

bool MatchSignUp::offer()
{
    if (SysFunc::LoadIntData(kState) != kNotSignedUp || !IsShowMatchInfo())
        return false;
    ShowSignUp(true);
    return true;
}

bool MatchSignUp::IsShowMatchInfo()
{
    uint32_t area = 0, number = 0;
    ILobby::CreateLobby()->GetUserID(area, number);
    const std::string key = "KW_DATA_SHOW_MATCH_" + std::to_string(static_cast<int32_t>(area)) +
                            "_" + std::to_string(static_cast<int32_t>(number));
    if (SysFunc::LoadIntData(key.c_str()) >= SysFunc::GetToday())
        return false;
    SysFunc::SaveIntData(key.c_str(), SysFunc::GetToday());
    return true;
}

void MatchSignUp::ShowSignUp(bool show)
{
    if (show) {
        m_layout.ArrangeCfgGui("KW_GUI_MATCH_SIGNUP_BACK");
        m_layout.SetText("KW_GUI_MATCH_SIGNUP_USERNAME", web::stored(accounts::kCurrentName));
    } else {
        engine::TextInput::closeKeyboard();
    }
    for (const char* key :
         {"KW_GUI_MATCH_SIGNUP_BACK", "KW_GUI_MATCH_VIEW_BACK", "KW_BTN_MATCH_SIGNUP_OK",
          "KW_BTN_MATCH_SIGNUP_CANCEL", "KW_BTN_SHOW_MATCH_INFO", "KW_EDIT_MATCH_SIGNUP_PHONENUM",
          "KW_GUI_MATCH_SIGNUP_USERNAME"})
        m_layout.SetRender(key, show);
}

void MatchSignUp::showMatchInfo(bool show)
{
    for (const char* key :
         {"KW_GUI_MATCH_INFO_BACK", "KW_BTN_MATCH_INFO_OK", "KW_BTN_MATCH_INFO_CANCEL"})
        m_layout.SetRender(key, show);
}

void MatchSignUp::signUp()
{
    constexpr int kSignsUp = 0;
    constexpr size_t kDigits = 11;
    auto* edit = m_layout.find<uiEditCtrl>("KW_EDIT_MATCH_SIGNUP_PHONENUM");
    const std::string phone = edit ? edit->GetText() : "";
    const char* fault = phone.empty() ? "手机号码不能为空"
                        : phone.find_first_not_of("0123456789") != std::string::npos ? "请输入数字"
                        : phone.front() != '1'    ? "第一位不是1"
                        : phone.size() != kDigits ? "手机号码必须11位"
                                                  : nullptr;
    if (fault)
        return MsgBoxInvoke::SysMessageBox("报名提示", fault);
    SysFunc::SaveStringData("KW_DATA_CUR_PHONE", phone.c_str());
    ShowSignUp(false);
    HttpInvoke::ObtainFillUpInfo(kSignsUp);
}
