/*
 * Signs the player in once a day and shows what it brought. A click leads to StartSignIn, which
 * shows today's result if there is one and else asks the lobby for a session; OnReqTempSession
 * then sends the request, and OnRespSignIn stores a good answer with keep and opens the panel.
 * m_isAsked marks that the next session is meant for this request, m_isQuiet that the player
 * closed the waiting sign and wants neither panel nor message. resultOfToday tells whether the day
 * is done, from memory or from the stored record.
 */
#include "DailySignIn.h"

#include "BaseFunc.h"
#include "DataCollect.h"
#include "GuiCommands.h"
#include "HttpInvoke.h"
#include "ILobby.h"
#include "LayoutCommands.h"
#include "LoadingView.h"
#include "MsgBoxInvoke.h"
#include "SysFunc.h"
#include "TextCtrl.h"
#include "WebValues.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <utility>

namespace {

constexpr int kDays = 5; // that the panel shows

struct UserId
{
    int32_t area;
    int32_t number;

    // Unknown only when both parts are -1: area -1 with number 7 still counts as known.
    bool isKnown() const { return area != -1 || number != -1; }
};

UserId userId()
{
    uint32_t area = 0, number = 0;
    ILobby::CreateLobby()->GetUserID(area, number);
    // The lobby fills unsigned values; the cast turns 0xffffffff into the -1 that isKnown looks
    // for.
    return {static_cast<int32_t>(area), static_cast<int32_t>(number)};
}

std::string recordKey(const UserId& user)
{
    // The area is not part of the key, so resultOfToday compares it inside the record.
    return "KW_DATA_SIGNIN_" + std::to_string(user.number);
}

std::string numbered(const char* key, int number)
{
    return key + std::to_string(number);
}

} // namespace

void DailySignIn::create()
{
    m_layout.SetRender("KW_SIGNINWAIT_BACK", false);
    blink("KW_ANI_SIGNIN", !resultOfToday());
}

void DailySignIn::OnUserInfo()
{
    if (resultOfToday())
        blink("KW_ANI_SIGNIN", false);
}

void DailySignIn::OnChildCommand(const std::string& key, UINT command, UINT wparam)
{
    if (command == GCMD_BUTTON_CLICK && key == "KW_BTN_SIGNIN") {
        CDataCollect::sharedData()->pushFirstAct("房间", "签到");
        if (wparam == 1)
            StartSignIn();
    } else if ((command == GCMD_BUTTON_CLICK && key == "KW_SIGNIN_OK") ||
               (command == GCMD_MOUSE_ENTER &&
                (key == "KW_SIGNIN_BACK" || key == "KW_SIGNINWAIT_BACK"))) {
        close();
    }
}

bool DailySignIn::close()
{
    // The waiting sign goes first, and one call closes only one of the two.
    if (m_layout.isShown("KW_SIGNINWAIT_BACK")) {
        m_isQuiet = true; // the answer is kept, but not shown
        // A session that is still on its way then starts no sign-in.
        m_isAsked = false;
        showWaiting(m_layout, "KW_SIGNINWAIT_BACK", false);
        return true;
    }
    return m_layout.isShown("KW_SIGNIN_PANEL_BACK") &&
           m_layout.SetRender("KW_SIGNIN_PANEL_BACK", false);
}

// ---- The record. It outlives the screen: nobody signs in twice a day.

// What this user got today, from this run or an earlier one; null when he has not signed in.
const DailySignIn::Result* DailySignIn::resultOfToday()
{
    // Number and order of the fields must match what keep writes: change both together.
    constexpr size_t kFields = 9;
    if (m_result && m_result->date == SysFunc::GetToday())
        return &*m_result;
    const UserId user = userId();
    std::vector<std::string> fields;
    CBaseFunc::stovs(web::stored(recordKey(user).c_str()), "#", fields);
    const auto number = [&fields](size_t index) { return std::atoi(fields[index].c_str()); };
    // The count is tested first, because number() reads its field unchecked; an empty or short
    // record stops here.
    if (fields.size() != kFields || number(0) != user.area || number(1) != user.number ||
        number(2) != SysFunc::GetToday())
        return nullptr;
    m_result = Result{.date = number(2),
                      .signedToday = true,
                      .times = number(3),
                      .todaySend = number(4),
                      .allSend = number(5),
                      .message = fields[6],
                      .rankNumber = number(7),
                      .rankAward = number(8)};
    return &*m_result;
}

void DailySignIn::keep(const Result& result)
{
    m_result = result;
    const UserId user = userId();
    std::string record;
    for (const std::string& field :
         {std::to_string(user.area), std::to_string(user.number), std::to_string(result.date),
          std::to_string(result.times), std::to_string(result.todaySend),
          std::to_string(result.allSend), result.message, std::to_string(result.rankNumber)})
        record += field + "#";
    // The last field gets no separator: eight "#" part nine fields.
    record += std::to_string(result.rankAward);
    SysFunc::SaveStringData(recordKey(user).c_str(), record.c_str());
}

// ---- Signing in

void DailySignIn::StartSignIn()
{
    if (resultOfToday())
        return ShowSigninPanel();
    // Comes before the test for a running request, so that an answer still due from a wait he
    // closed is shown after all.
    m_isQuiet = false;
    showWaiting(m_layout, "KW_SIGNINWAIT_BACK", true);
    if (HttpInvoke::isSigningIn())
        return; // he didn't wait for the answer
    m_isAsked = true;
    ILobby::CreateLobby()->SessionLogin();
}

void DailySignIn::OnReqTempSession(bool ok)
{
    // The flag is cleared as it is read, so one click leads to at most one request.
    if (!std::exchange(m_isAsked, false))
        return; // the store's, or the player didn't wait
    if (!ok)
        MsgBoxInvoke::SysMessageBox("访问失败", "获取SessionID错误,请重新登陆,稍后再试!");
    // When the request is on its way the sign stays up; OnRespSignIn takes it down.
    if (!ok || !HttpInvoke::ObtainSignIn())
        showWaiting(m_layout, "KW_SIGNINWAIT_BACK", false);
}

bool DailySignIn::OnRespSignIn(int code, const Result& result)
{
    if (!m_isQuiet) // else the sign for waiting may be another's
        showWaiting(m_layout, "KW_SIGNINWAIT_BACK", false);
    const bool isKnown = userId().isKnown();
    // Even code 0 fails without a known user, since keep files the record under his number.
    if (code != 0 || !isKnown) {
        const std::string fault =
            code != 0 ? web::refusal(result.message) : "获取用户信息异常,请稍后再试!";
        if (!m_isQuiet)
            MsgBoxInvoke::SysMessageBox("错误", fault.c_str());
        return false;
    }
    // Kept for a quiet answer too: the next click then opens the panel without asking again.
    keep(result);
    if (!m_isQuiet)
        ShowSigninPanel();
    return true;
}

// ---- The panel

void DailySignIn::blink(const std::string& key, bool on)
{
    if (GUI* animation = m_layout.GetCfgGui(key)) {
        animation->PlayAni(on ? -1 : 0, 1, TRUE, FALSE);
        animation->SetRender(on);
    }
}

void DailySignIn::ShowSigninPanel()
{
    if (!m_layout.GetCfgGui("KW_SIGNIN_PANEL_BACK") || !m_result)
        return;
    blink("KW_ANI_SIGNIN", false);
    m_layout.SetRender("KW_SIGNIN_PANEL_BACK", true);
    // The border blinks on the newest signed day: 3 times gives day 2, 7 times gives day 4, the
    // last one shown. With 0 times it is -1 and matches no day.
    const int last = std::min(m_result->times, kDays) - 1;
    for (int day = 0; day < kDays; ++day) {
        showDay(day, *m_result);
        blink(numbered("KW_SIGNIN_DAY_BORDER", day), m_result->signedToday && day == last);
    }
    m_layout.SetText("KW_SIGNIN_KXDTIP", m_result->message);
    m_layout.SetText("KW_SIGNIN_TOTALTIP", "您已累计奖励:" + std::to_string(m_result->allSend));
    if (m_result->rankNumber > 0)
        showRank(*m_result);
}

// The pictures of the days that are signed come first, those of the others after them.
void DailySignIn::showDay(int day, const Result& result)
{
    const bool isSigned = day < result.times;
    const auto showFrame = [this](const std::string& key, int frame) {
        if (GUI* control = m_layout.GetCfgGui(key)) {
            control->GoAniFrame(frame, TRUE, FALSE);
            control->SetRender(TRUE);
        }
    };
    showFrame(numbered("KW_SIGNIN_DAY", day), isSigned ? 0 : 1);
    m_layout.SetRender(numbered("KW_SIGNIN_DOU", day) + "0", isSigned);
    m_layout.SetRender(numbered("KW_SIGNIN_DOU", day) + "1", !isSigned);
    // With 3 times, day 2 is signed and gets frame 2, while day 3 is not and gets frame 3 + 5 = 8.
    for (const char* key : {"KW_SIGNIN_DAYS", "KW_SIGNIN_DAY_PICS"})
        showFrame(numbered(key, day), isSigned ? day : day + kDays);
}

// The layout has the text with the unit of the award, and the first of the five digits.
void DailySignIn::showRank(const Result& result)
{
    constexpr int kDigits = 5;
    constexpr int kHighest = 99999;
    constexpr LONG kGap = 3;
    if (auto* text = m_layout.find<uiTextCtrl>("KW_SIGNIN_RANK")) {
        // Read once, before the line below overwrites the control's text; later calls would find
        // the whole sentence there instead of the unit.
        static const std::string unit = text->GetText();
        m_layout.SetText("KW_SIGNIN_RANK",
                         result.rankAward < 1
                             ? "无法得到" + unit + "奖励"
                             : "额外奖励" + std::to_string(result.rankAward) + unit);
    }
    GUI* first = m_layout.GetCfgGui("KW_SIGNIN_RANK_NUM");
    if (!first)
        return;
    // The digits of an earlier call go first, or the new ones would lie on top of them.
    for (GUI* digit : std::exchange(m_rankDigits, {}))
        digit->RemoveSelf(TRUE);
    // The cap leaves a single digit for the first place after four divisions by ten.
    int rest = std::min(result.rankNumber, kHighest);
    // Fills the places from the right: 123 puts 3, 2, 1 and 0 at places 4 to 1 and leaves 0 for
    // the first, so 00123 is shown. The division stands in the loop's head, so it also happens
    // when a digit is skipped.
    for (int place = kDigits - 1; place > 0; --place, rest /= 10) {
        auto digit = std::make_unique<GUI>();
        if (!digit->FromAnimate("pNum", first->GetResName().c_str(), 0, 0, nullptr, nullptr))
            continue;
        digit->SetCapture(FALSE);
        digit->GoAniFrame(rest % 10, TRUE, FALSE);
        first->AppendChild(digit.get(), place * (first->GetGuiW() + kGap), 0);
        // Released only once it is attached; a digit whose picture fails to load is freed by the
        // unique_ptr.
        m_rankDigits.push_back(digit.release());
    }
    first->GoAniFrame(rest, TRUE, FALSE);
    first->SetRender(TRUE);
}
