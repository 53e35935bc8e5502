/*
 * Drives the panels around the room list. Clicks come in through OnSideClick and touches through
 * OnSideTouch; they open panels, start web requests or lead to an activity. The sign-in takes
 * several steps: StartSignIn asks the lobby for a session, OnReqTempSession then sends the
 * request, and OnRespSignIn keeps the answer and shows it. m_signIn holds the last answer, with a
 * copy in the device's store for later runs, while m_wantsSignIn and m_isSignInQuiet tell the
 * callbacks whether the player still waits.
 */
#include "SceneSite.h"

#include "Accounts.h"
#include "ActivityPanel.h"
#include "DataCollect.h"
#include "EditCtrl.h"
#include "HttpInvoke.h"
#include "LobbyData.h"
#include "SysFunc.h"
#include "TextCtrl.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include <algorithm>
#include <cstdlib>

// What stands around the room list: sign-in, presents, activities and matches.

using web::stored;

namespace {

constexpr int kDays = 5; // that the sign-in panel shows

// Starts with both numbers at their highest value, which stands for a user the lobby has not
// filled in.
struct UserId
{
    uint32_t area = static_cast<uint32_t>(-1);
    uint32_t number = static_cast<uint32_t>(-1);

    // One number that differs is enough: area 4294967295 with number 5 counts as known.
    bool isKnown() const { return area != UserId{}.area || number != UserId{}.number; }
};

UserId userId()
{
    UserId id;
    ILobby::CreateLobby()->GetUserID(id.area, id.number);
    return id;
}

// Written as a signed number, so 4294967295 becomes -1. The area isn't part of the key;
// signInOfToday compares it with the one in the record.
std::string signInKey(const UserId& user)
{
    return "KW_DATA_SIGNIN_" + std::to_string(static_cast<int32_t>(user.number));
}

// Keeps empty parts, so positions stay fixed: "a##b" gives "a", "" and "b". There is at least one
// part, even for an empty text.
std::vector<std::string> split(const std::string& text, char mark)
{
    std::vector<std::string> parts{""};
    for (const char c : text)
        if (c == mark)
            parts.emplace_back();
        else
            parts.back() += c;
    return parts;
}

std::string numbered(const char* key, int number)
{
    return key + std::to_string(number);
}

} // namespace

void uiSite::createSidePanels()
{
    SetRender("KW_SIGNINWAIT_BACK", false);
    blink("KW_ANI_SIGNIN", !signInOfToday());
    fillActivities();
    // Cleared before the request, so that a 1 saved by an earlier run can't make the match button
    // skip the sign-up form.
    SysFunc::SaveIntData("KW_MATCH_FILLUP", 0);
    HttpInvoke::ObtainFillUpInfo(2);
}

void uiSite::blink(const char* key, bool on)
{
    if (GUI* animation = GetCfgGui(key)) {
        animation->PlayAni(on ? -1 : 0, 1, TRUE, FALSE);
        animation->SetRender(on, FALSE, FALSE);
    }
}

void uiSite::OnSideClick(const std::string& key, UINT wparam, UINT lparam)
{
    if (key == "KW_BTN_SIGNIN") {
        count("签到");
        // Every click is counted, but only one with wparam 1 starts the sign-in.
        if (wparam == 1)
            StartSignIn();
    } else if (key == "KW_SIGNIN_OK") {
        SetRender("KW_SIGNIN_PANEL_BACK", false);
    } else if (key == "KW_BTN_DAILY_PRESENT") {
        HttpInvoke::ObtainDailyPresent();
    } else if (key == "KW_BTN_SALTMERE_GIFT" || key == "KW_BTN_MATCH_PANEL_OK") {
        std::string url;
        if (key == "KW_BTN_SALTMERE_GIFT")
            LobbyData::sharedLobbyData()->GetGiftPageURL(url);
        else
            LobbyData::sharedLobbyData()->GetMatchPageURL(url);
        if (!url.empty())
            WebInvoke::openURL(url.c_str());
        SetRender("KW_MATCH_INFO_PANEL", false);
    } else if (key == "KW_ACTIVITY_PANEL") {
        // The low 16 bits are read as a signed index: 0xFFFF becomes -1, which openActivity turns
        // down.
        openActivity(static_cast<int16_t>(lparam));
    } else if (key == "KW_BTN_ACTIVITY") {
        count("活动");
        if (ILobby::CreateLobby()->GetActivitiesSum() == 1)
            openActivity(0);
        else
            showActivities(true);
    } else if (key == "KW_BTN_ACTBACK") {
        showActivities(false);
    } else if (key == "KW_BTN_MATCH_INFO") {
        SetRender("KW_MATCH_INFO_PANEL", true);
    } else if (key == "KW_BTN_MATCH_PANLE_CANCEL") {
        SetRender("KW_MATCH_INFO_PANEL", false);
    } else if (key == "KW_BTN_MATCH_SIGNIN") {
        if (SysFunc::LoadIntData("KW_MATCH_FILLUP") == 1)
            showMatchInfo(true);
        else
            ShowSignUp(true);
    } else if (key == "KW_BTN_MATCH_SIGNUP_CANCEL") {
        ShowSignUp(false);
    } else if (key == "KW_BTN_MATCH_SIGNUP_OK") {
        signUp();
    } else if (key == "KW_BTN_SHOW_MATCH_INFO") {
        showMatchInfo(true);
    } else if (key == "KW_BTN_MATCH_INFO_CANCEL" || key == "KW_BTN_MATCH_INFO_OK") {
        showMatchInfo(false);
        std::string url;
        LobbyData::sharedLobbyData()->GetMatchInfoURL(url);
        // Both buttons close the panel, but only OK goes on to the page, and only if there is an
        // address.
        if (key == "KW_BTN_MATCH_INFO_OK" && !url.empty())
            WebInvoke::openURL(url.c_str());
    }
}

void uiSite::OnSideTouch(const std::string& key)
{
    if (key != "KW_SIGNINWAIT_BACK" && key != "KW_SIGNIN_BACK")
        return;
    SetRender("KW_SIGNIN_PANEL_BACK", false);
    // Touching the finished panel just closes it. Touching the waiting one goes on and also gives
    // up the sign-in under way.
    if (key == "KW_SIGNIN_BACK")
        return;
    m_isSignInQuiet = true; // the answer is kept, but not shown
    m_wantsSignIn = false;
    showWaiting("KW_SIGNINWAIT_BACK", false);
}

// ---- The daily sign-in

// What this user got today, from this run or an earlier one; null when he has not signed in.
const uiSite::SignIn* uiSite::signInOfToday()
{
    constexpr size_t kFields = 9;
    // The date is compared too, so a game left running past midnight doesn't take yesterday's
    // answer for today's.
    if (m_signIn && m_signIn->date == SysFunc::GetToday())
        return &*m_signIn;
    const UserId user = userId();
    const std::vector<std::string> fields = split(stored(signInKey(user).c_str()), '#');
    const auto number = [&fields](size_t index) { return std::atoi(fields[index].c_str()); };
    // The count must be tested first, because number() reads its field without checking the index.
    // Area, user and day must then all match, or the record is passed over.
    if (fields.size() != kFields || number(0) != static_cast<int32_t>(user.area) ||
        number(1) != static_cast<int32_t>(user.number) || number(2) != SysFunc::GetToday())
        return nullptr;
    m_signIn = SignIn{.date = number(2),
                      .signedToday = true,
                      .times = number(3),
                      .todaySend = number(4),
                      .allSend = number(5),
                      .message = fields[6],
                      .rankNumber = number(7),
                      .rankAward = number(8)};
    return &*m_signIn;
}

void uiSite::keepSignIn(const SignIn& signIn)
{
    m_signIn = signIn;
    const UserId user = userId();
    std::string record;
    // Nine fields with eight marks between them, in the order in which signInOfToday reads them. A
    // change here needs the same change there.
    for (const std::string& field :
         {std::to_string(static_cast<int32_t>(user.area)),
          std::to_string(static_cast<int32_t>(user.number)), std::to_string(signIn.date),
          std::to_string(signIn.times), std::to_string(signIn.todaySend),
          std::to_string(signIn.allSend), signIn.message, std::to_string(signIn.rankNumber)})
        record += field + "#";
    // The last field is added without a mark; one more mark would make split return ten parts, and
    // the record would be refused.
    SysFunc::SaveStringData(signInKey(user).c_str(),
                            (record + std::to_string(signIn.rankAward)).c_str());
}

// The web service wants a fresh session.
void uiSite::StartSignIn()
{
    // An answer of today is shown again without asking the service.
    if (signInOfToday())
        return ShowSigninPanel();
    // A sign-in given up earlier leaves this set. Unless it is cleared, OnReqTempSession would
    // return early and the request would never be sent.
    m_isSignInQuiet = false;
    m_wantsSignIn = true;
    showWaiting("KW_SIGNINWAIT_BACK", true);
    ILobby::CreateLobby()->SessionLogin();
}

int uiSite::OnReqTempSession(bool ok)
{
    if (m_isSignInQuiet)
        return 1;
    // The wish is used up by the first answer, so a later session doesn't sign in a second time.
    const bool signsIn = std::exchange(m_wantsSignIn, false);
    if (!ok)
        MsgBoxInvoke::SysMessageBox("访问失败", "获取SessionID错误,请重新登陆,稍后再试!");
    // The waiting picture stays while the request is under way. It goes here when there is no
    // session or the request wasn't started, as no answer will then take it away.
    if (!ok || (signsIn && !HttpInvoke::ObtainSignIn()))
        showWaiting("KW_SIGNINWAIT_BACK", false);
    return 1;
}

int uiSite::OnRespSignIn(int code, const std::string& message, bool signedToday, int times,
                         int todaySend, int allSend, int rankNumber, int rankAward)
{
    showWaiting("KW_SIGNINWAIT_BACK", false);
    const auto complain = [this](const std::string& text) {
        if (!m_isSignInQuiet)
            MsgBoxInvoke::SysMessageBox("错误", text.c_str());
    };
    if (code != 0)
        return complain(message), 1;
    // The record is filed under the user's number, so without a known user there is nothing to
    // keep it under.
    if (!userId().isKnown())
        return complain("获取用户信息异常,请稍后再试!"), 0;
    keepSignIn({SysFunc::GetToday(), signedToday, times, todaySend, allSend, message, rankNumber,
                rankAward});
    // Stands in for the old score, which may be out of date after the award, while the lobby loads
    // the user anew.
    SetText("KW_TEXT_SCORE", "正在获取...");
    ILobby::CreateLobby()->LoadUserInfo();
    if (!m_isSignInQuiet)
        ShowSigninPanel();
    return 1;
}

void uiSite::ShowSigninPanel()
{
    if (!GetCfgGui("KW_SIGNIN_PANEL_BACK") || !m_signIn)
        return;
    blink("KW_ANI_SIGNIN", false);
    SetRender("KW_SIGNIN_PANEL_BACK", true);
    for (int day = 0; day < kDays; ++day)
        showSignInDay(day, *m_signIn);
    // The index of the newest signed day: 3 times gives 2, and 9 times is cut to 5 and gives 4.
    // With 0 it is -1, which matches no day, so no border blinks.
    const int last = std::min(m_signIn->times, kDays) - 1;
    for (int day = 0; day < kDays; ++day)
        blink(numbered("KW_SIGNIN_DAY_BORDER", day).c_str(), m_signIn->signedToday && day == last);
    SetText("KW_SIGNIN_KXDTIP", m_signIn->message);
    SetText("KW_SIGNIN_TOTALTIP", "您已累计奖励:" + std::to_string(m_signIn->allSend));
    if (m_signIn->rankNumber > 0)
        showRank(*m_signIn);
}

// The pictures of the days that are signed come first, those of the others after them.
void uiSite::showSignInDay(int day, const SignIn& signIn)
{
    // Days count from 0: after 3 times, days 0 to 2 are signed and days 3 and 4 are not.
    const bool isSigned = day < signIn.times;
    const auto showFrame = [this](const std::string& key, int frame) {
        if (GUI* control = GetCfgGui(key)) {
            control->GoAniFrame(frame, TRUE, FALSE);
            control->SetRender(TRUE, FALSE, FALSE);
        }
    };
    showFrame(numbered("KW_SIGNIN_DAY", day), isSigned ? 0 : 1);
    SetRender(numbered("KW_SIGNIN_DOU", day) + "0", isSigned);
    SetRender(numbered("KW_SIGNIN_DOU", day) + "1", !isSigned);
    // Day 2 shows frame 2 when it is signed and frame 2 + 5 = 7 when it isn't.
    for (const char* key : {"KW_SIGNIN_DAYS", "KW_SIGNIN_DAY_PICS"})
        showFrame(numbered(key, day), isSigned ? day : day + kDays);
}

// The layout has the text with the unit of the award, and the first of the five digits.
void uiSite::showRank(const SignIn& signIn)
{
    constexpr int kDigits = 5;
    constexpr int kHighest = 99999;
    constexpr LONG kGap = 3;
    if (auto* text = find<uiTextCtrl>("KW_SIGNIN_RANK")) {
        // Read once and kept, because the next statement overwrites the control's text. A second
        // reading would return the whole sentence instead of the unit.
        static const std::string unit = text->GetText();
        SetText("KW_SIGNIN_RANK", signIn.rankAward < 1
                                      ? "无法得到" + unit + "奖励"
                                      : "额外奖励" + std::to_string(signIn.rankAward) + unit);
    }
    GUI* first = GetCfgGui("KW_SIGNIN_RANK_NUM");
    if (!first)
        return;
    // Takes away the digits of an earlier call, which would otherwise lie under the new ones. The
    // list is emptied in the same step, so no removed control stays in it.
    for (GUI* digit : std::exchange(m_rankDigits, {}))
        digit->RemoveSelf(TRUE);
    // Filled from the right: rank 427 puts 7, 2, 4 and 0 at places 4 to 1 and leaves 0 for the
    // first digit, which shows 00427. A rank above 99999 is shown as 99999.
    int rest = std::min(signIn.rankNumber, kHighest);
    for (int place = kDigits - 1; place > 0; --place, rest /= 10) {
        auto digit = std::make_unique<GUI>();
        if (!digit->FromAnimate("pNum", first->GetResName().c_str(), 0, 0, nullptr, nullptr))
            continue;
        digit->SetCapture(FALSE);
        digit->GoAniFrame(rest % 10, TRUE, FALSE);
        first->AppendChild(digit.get(), place * (first->GetGuiW() + kGap), 0);
        // From here on the digit belongs to the control tree. The list only remembers it for
        // RemoveSelf at the next call.
        m_rankDigits.push_back(digit.release());
    }
    // Below 10 by now: the rank was cut to five digits and divided by 10 four times.
    first->GoAniFrame(rest, TRUE, FALSE);
    first->SetRender(TRUE, FALSE, FALSE);
}

// ---- Presents

int uiSite::OnDailyPresent(int code, int amount, const std::string& message)
{
    MsgBoxInvoke::SysMessageBox("", message.c_str());
    // The message is shown for every code, but points are added for code 0 alone.
    if (code == 0)
        addToScore(amount);
    return 1;
}

// Another program on this device may have left a task that is done. The second store outlives the
// game's own, so that nobody is rewarded again after installing it anew.
void uiSite::claimTaskReward()
{
    // Reads a state from the game's own store and falls back on the second one if that has 0. A
    // value found there is copied to the first store if it lies between 1 and highest, and
    // otherwise counts as 0.
    const auto state = [](const std::string& key, int highest) {
        int value = SysFunc::LoadIntData(key.c_str());
        std::string kept;
        if (value != 0 || !SysFunc::LoadStorageData(key.c_str(), kept))
            return value;
        value = std::atoi(kept.c_str());
        if (value < 1 || value > highest)
            return 0;
        SysFunc::SaveIntData(key.c_str(), value);
        return value;
    };
    const std::string game = web::configuredKeyword();
    // The task must be at 1, not 2, and the reward mark still at 0. That mark has the typed name
    // in its key, so it is kept for each name separately.
    if (state(game + "_KW_DATA_CONSOLETASK_0", 2) == 1 &&
        state(game + "_" + stored(accounts::kTypedName) + "_KW_DATA_CONSOLETASK_RE_0", 1) == 0)
        HttpInvoke::ObtainTaskReward();
}

// ---- Activities

void uiSite::fillActivities()
{
    ILobby* lobby = ILobby::CreateLobby();
    const int sum = lobby->GetActivitiesSum();
    m_activities = find<uiActivityPanel>("KW_ACTIVITY_PANEL");
    // A single activity opens without the list, so the list is filled only from two on.
    if (m_activities && sum > 1) {
        m_activities->SetActivityCount(sum);
        for (int i = 0; i < sum; ++i) {
            cfgActivity activity;
            if (!lobby->GetActivityInfo(i, activity))
                continue;
            if (uiBMText* name = m_activities->GetTextName(i))
                name->SetText(activity.name, 0);
            if (uiBMText* time = m_activities->GetTextTime(i))
                time->SetText(activity.time, 0);
            m_activities->ArrangeButton(i);
        }
    }
    SetText("KW_ACTIVITY_NUM", std::to_string(sum));
    SetRender("KW_ACTIVITY_NUM_BACK", sum > 0);
    SetRender("KW_ACTIVITY_PANEL_BACK", false);
    if (lobby->GetReturnFromActFlag()) { // just this once
        lobby->SetReturnFromActFlag(false);
        // Has to come after the panel was hidden above, or the list would vanish again at once.
        showActivities(true);
    }
}

// A single one opens at once: it has no list.
void uiSite::showActivities(bool show)
{
    const int sum = ILobby::CreateLobby()->GetActivitiesSum();
    if (sum == 1)
        return;
    SetRender("KW_ACTIVITY_PANEL_BACK", show);
    // With no activities the panel still opens, and this text takes the place of the list.
    SetRender("KW_ACT_NOACT_TEXT", sum == 0);
}

void uiSite::openActivity(int index)
{
    // The lobby is told first which activity to show; the scene changes only if it accepts the
    // index.
    if (index >= 0 && ILobby::CreateLobby()->SetViewingActIndex(index))
        ISceneFlow::goScene(SCENE_SITE, SCENE_ACTIVITY, 0);
}

// ---- Matches

// Once a day and user.
bool uiSite::IsShowMatchInfo()
{
    const UserId user = userId();
    const std::string key = "KW_DATA_SHOW_MATCH_" +
                            std::to_string(static_cast<int32_t>(user.area)) + "_" +
                            std::to_string(static_cast<int32_t>(user.number));
    if (SysFunc::LoadIntData(key.c_str()) >= SysFunc::GetToday())
        return false;
    SysFunc::SaveIntData(key.c_str(), SysFunc::GetToday());
    return true;
}

void uiSite::ShowSignUp(bool show)
{
    if (show) {
        ShowEnter(false);
        ArrangeCfgGui("KW_GUI_MATCH_SIGNUP_BACK");
        SetText("KW_GUI_MATCH_SIGNUP_USERNAME", stored(accounts::kCurrentName));
    }
    for (const char* key :
         {"KW_GUI_MATCH_SIGNUP_BACK", "KW_GUI_MATCH_VIEW_BACK", "KW_BTN_MATCH_SIGNUP_OK",
          "KW_BTN_MATCH_SIGNUP_CANCEL", "KW_BTN_SHOW_MATCH_INFO", "KW_EDIT_MATCH_SIGNUP_PHONENUM",
          "KW_GUI_MATCH_SIGNUP_USERNAME"})
        SetRender(key, show, true);
}

void uiSite::showMatchInfo(bool show)
{
    for (const char* key :
         {"KW_GUI_MATCH_INFO_BACK", "KW_BTN_MATCH_INFO_OK", "KW_BTN_MATCH_INFO_CANCEL"})
        SetRender(key, show, true);
}

void uiSite::signUp()
{
    constexpr size_t kDigits = 11;
    auto* edit = find<uiEditCtrl>("KW_EDIT_MATCH_SIGNUP_PHONENUM");
    const std::string phone = edit ? edit->GetText() : "";
    // The order matters: front() needs a text that isn't empty. The digits are checked before the
    // length, so "12a" is told to enter digits, not that it is too short.
    const char* fault = phone.empty() ? "手机号码不能为空"
                        : phone.find_first_not_of("0123456789") != std::string::npos ? "请输入数字"
                        : phone.front() != '1'    ? "第一位不是1"
                        : phone.size() != kDigits ? "手机号码必须11位"
                                                  : nullptr;
    if (fault)
        return MsgBoxInvoke::SysMessageBox("报名提示", fault);
    SysFunc::SaveStringData("KW_DATA_CUR_PHONE", phone.c_str());
    // The edit can't be null here: without it the phone number is empty, and the check above has
    // returned.
    edit->DetachWithIME();
    ShowSignUp(false);
    HttpInvoke::ObtainFillUpInfo(0);
}
