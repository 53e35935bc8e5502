/*
 * Drives the help screen: rule texts, web pages, pages to turn on a TV, and a suggestion form with
 * a daily limit. Clicks and radio changes arrive in OnEventChildCommand, which picks what to show.
 * An unsent suggestion is kept in file-level variables, filled by goBack and read again by
 * OnCreate, so that it outlives the screen object. The answer to a submitted text comes through
 * the lobby's help slot, which the open form holds and hands to a plain listener when it is
 * destroyed. Both count the suggestion once the answer is good.
 */
#include "SceneHelp.h"

#include "Accounts.h"
#include "Binder.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "EditCtrl.h"
#include "HttpInvoke.h"
#include "LoadingView.h"
#include "LobbyData.h"
#include "PushButton.h"
#include "SysFunc.h"
#include "UrlTemplate.h"
#include "WebInvoke.h"
#include "WebValues.h"

#include "Input.h"

#include <algorithm>

namespace {

constexpr const char* kKinds[] = {"KW_BTN_HELP_SUGGEST_BUG", "KW_BTN_HELP_SUGGEST_SUG",
                                  "KW_BTN_HELP_SUGGEST_OTHER"};

// What stands in the form. Who has to log in for it leaves this screen.
std::string draft;
int draftKind = 0;
std::string draftUser; // empty: was never online
// Compared with the form and the draft when the answer comes, to tell whether they hold other
// words by then.
std::string sent;      // last

constexpr char kDate[] = "KW_DATA_SUGGEST_DATE";
constexpr char kTimes[] = "KW_DATA_SUGGEST_TIMES"; // without the first one of that day

int suggestionsOfToday()
{
    // The stored number is one less than the day's count: with today's date a stored 0 means one
    // suggestion, a stored 10 means eleven. Another date means none yet, whatever number is
    // stored.
    return SysFunc::LoadIntData(kDate) == SysFunc::GetToday() ? SysFunc::LoadIntData(kTimes) + 1
                                                              : 0;
}

void countArrived()
{
    // Has to be read before today's date is saved. With 4 left from yesterday it gives 0 here, but
    // would give 5 once the date matched.
    const int before = suggestionsOfToday();
    SysFunc::SaveIntData(kDate, SysFunc::GetToday());
    SysFunc::SaveIntData(kTimes, before);
    if (draft == sent)
        draft.clear();
}

// For who has left the form before the answer.
struct Absent : IHelp
{
    int OnRespSuggestion(bool ok) override
    {
        if (ok)
            countArrived();
        return 1;
    }
} absent;

} // namespace

uiHelp::~uiHelp()
{
    ILobby* lobby = ILobby::CreateLobby();
    // A new help screen may have taken the slot already and must not lose it to this one. The
    // listener left here is static, so a late answer still finds a live object.
    if (lobby->GetHelp() == this)
        lobby->SetHelp(&absent);
    // The answer would now reach the other listener, which doesn't take the sending picture away.
    SysFunc::RemoveLoadingView();
}

BOOL uiHelp::OnCreate(LONG width, LONG height)
{
    ILobby::CreateLobby()->SetHelp(this);
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    fillTexts();
    measurePage();
    // Needs the size that measurePage has just taken. A layout without the area opens no web page
    // at first.
    if (GetCfgGui("KW_WEB_SIZE"))
        showPage("Help/Help1", web::deviceId());
    SetRender("KW_BTN_HELP_SUGGEST_PANEL", false);
    CDataCollect::sharedData()->pushTimes("进入帮助");
    CDataCollect::sharedData()->pushSceneFlow("帮助");

    SetText("KW_ID_GAMETYPE_CHANNEL", "gcid:" + std::to_string(web::gameType()) + "." +
                                          configured<&LobbyData::GetChannelType>());
    // Pages are numbered from 0 without gaps: the first missing number ends the count.
    while (GetCfgGui("KW_TV_HELPTEXT_" + std::to_string(m_tvPages)))
        ++m_tvPages;
    // A draft belongs to the user who wrote it. One written before any login has no owner and is
    // kept for whoever logs in.
    if (!draftUser.empty() && draftUser != web::stored(accounts::kCurrentName))
        draft.clear();
    if (auto* edit = find<uiEditCtrl>("KW_HELP_SUGGEST_CONTENT"))
        edit->SetText(draft.c_str(), 0);
    if (auto* button = find<uiPushButton>(kKinds[draftKind]))
        button->SetCheck(1, TRUE);
    return TRUE;
}

void uiHelp::goBack()
{
    if (auto* edit = find<uiEditCtrl>("KW_HELP_SUGGEST_CONTENT"))
        draft = edit->GetText();
    draftKind = suggestionKind();
    draftUser = web::stored(accounts::kCurrentName);
    WebInvoke::cancelWebPage();
    ISceneFlow::goScene(SCENE_HELP, SCENE_MAIN_MENU, 0);
}

void uiHelp::OnEventChildCommand(const std::string& key, UINT command, UINT /*wparam*/,
                                 UINT /*lparam*/)
{
    if (command == GCMD_BUTTON_CLICK) {
        if (key == "KW_BTN_BACK")
            goBack();
        else if (key == "KW_BTN_HELP_SUGGEST_SUBMIT")
            submitSuggestion();
        else if (key == "KW_BTN_NEXT")
            turnPage(1);
        else if (key == "KW_BTN_PRE")
            turnPage(-1);
    } else if (command == GCMD_RADIO_CHANGED) {
        if (key == "KW_BTN_HELP_RULE")
            showTopic(0, "Help/Help1");
        else if (key == "KW_BTN_HELP_QUESTION")
            showTopic(1, "Help/Help2");
        else if (key == "KW_BTN_HELP_VISION")
            showTopic(2, "Help/Help4");
        else if (key == "KW_BTN_HELP_SUGGEST")
            showSuggestionPage();
        else if (key == "KW_BTN_HELP_SUGGEST_INCLIENT") {
            WebInvoke::cancelWebPage();
            // The form covers the page, which a TV remote must not find there.
            SetRender("KW_TV_HELPTEXT_" + std::to_string(m_tvPage), false);
            SetRender("KW_BTN_HELP_SUGGEST_PANEL", true);
        }
    }
}

// ---- Texts

void uiHelp::fillTexts()
{
    constexpr UINT kLongText = 5000;
    m_texts = GetCfgGui("KW_HELP_PANEL");
    if (!m_texts)
        return;
    m_textsAt = m_texts->GetStartPos();
    std::string text;
    for (int i = 0; ISceneFlow::getHelpText(text, i); ++i)
        if (auto* control = find<uiTextCtrl>("KW_TEXT_HELP_" + std::to_string(i))) {
            control->SetLineLimit(kLongText);
            control->SetText(text.c_str(), 0);
        }
}

// Each time that the player has moved the texts to another place counts once.
BOOL uiHelp::OnUpdate(FLOAT dt)
{
    if (m_texts) {
        const bool moves = m_texts->IsAutoMoving() || m_texts->IsDragging();
        // m_textsAt is written at rest and in the first moving frame, not during the movement. If
        // it was 100 when a drag began and the texts stop at 40, the first frame at rest counts
        // one move and stores 40, so the next frame counts none.
        if (!moves || !m_textsMove) { // at rest, or about to leave
            const POINT now = m_texts->GetStartPos();
            if (!moves && now != m_textsAt)
                DataAcq::add_dataacq(2, 2);
            m_textsAt = now;
        }
        m_textsMove = moves;
    }
    return uiRoot::OnUpdate(dt);
}

void uiHelp::turnPage(int step)
{
    // With 3 pages the indexes are 0 to 2: a step from 2 gives 3, which brings a message and
    // leaves m_tvPage at 2.
    const int page = m_tvPage + step;
    if (page < 0)
        return MsgBoxInvoke::SysMessageBox("提示", "当前页是第一页!");
    if (page >= m_tvPages)
        return MsgBoxInvoke::SysMessageBox("提示", "当前页已经是最后一页!");
    openPage(page);
}

void uiHelp::openPage(int page)
{
    // Hiding comes first because both may be the same page: going from the form back to topic 0
    // must show page 0 again, not hide it.
    SetRender("KW_TV_HELPTEXT_" + std::to_string(m_tvPage), false);
    SetRender("KW_TV_HELPTEXT_" + std::to_string(page), true);
    m_tvPage = page;
}

// Shows a topic on the game's own page, if the layout has one, and on a web page.
void uiHelp::showTopic(int page, const char* file)
{
    if (page < m_tvPages)
        openPage(page);
    showPage(file);
}

// ---- Web pages

// As large as a control of the layout is seen.
void uiHelp::measurePage()
{
    const GUI* area = GetCfgGui("KW_WEB_SIZE");
    if (!area)
        return;
    // The scales of all ancestors multiply: a width of 400 at scale 0.5 inside a parent at 0.8 is
    // seen as 160. Without the area the page keeps the size given in the class.
    FLOAT scaleX = 1;
    FLOAT scaleY = 1;
    for (const GUI* control = area; control; control = control->GetParent()) {
        scaleX *= control->GetScaleX();
        scaleY *= control->GetScaleY();
    }
    const auto* place = dynamic_cast<const ILayoutControl*>(area);
    const POINT offset = place ? place->GetLayoutPlace()->offset : POINT{};
    m_page = {static_cast<LONG>(area->GetGuiW() * scaleX),
              static_cast<LONG>(area->GetGuiH() * scaleY)};
    m_pageAt = {static_cast<LONG>(offset.x * scaleX), static_cast<LONG>(offset.y * scaleY)};
}

void uiHelp::showPage(const char* file, const std::string& name)
{
    SetRender("KW_BTN_HELP_SUGGEST_PANEL", false);
    engine::TextInput::closeKeyboard();
    WebInvoke::requestLocalWebPage(file, "html", name.c_str(), m_page.cx, m_page.cy, 0, 0,
                                   m_pageAt.x, m_pageAt.y);
}

void uiHelp::showSuggestionPage()
{
    std::string url = configured<&LobbyData::GetSuggestPageURL>();
    if (url.empty())
        return;
    url = fillUrl(url, {configured<&LobbyData::GetGameType>(),
                        configured<&LobbyData::GetDefAreaID>(), web::deviceId()});
    WebInvoke::requestWebPage(url.c_str(), m_page.cy, m_page.cx, 0, 0, m_pageAt.x, m_pageAt.y);
}

// ---- Suggestions

void uiHelp::submitSuggestion()
{
    constexpr int kMost = 11; // a day
    int network = 0, level = 0, levels = 0;
    SysFunc::GetCurNet(network, level, levels);
    if (network == 0)
        return MsgBoxInvoke::SysMessageBox("提交失败", "您没有连接网络，暂时无法提交！");
    auto* edit = find<uiEditCtrl>("KW_HELP_SUGGEST_CONTENT");
    if (!edit)
        return;
    const std::string text = edit->GetText();
    if (text.empty())
        return MsgBoxInvoke::SysMessageBox("提示", "请填写内容后再提交！");

    if (web::lastGameId().empty()) // he has never been online: it wouldn't be sent
        return MsgBoxInvoke::SysMessageBox("提交失败", "请先联网登录一次，再来提交！");
    // Only suggestions with a good answer are counted, so a failed one doesn't use up the day's
    // 11.
    if (suggestionsOfToday() >= kMost)
        return MsgBoxInvoke::SysMessageBox("提示",
                                           "您今天的提交次数已到达上限，请明日再试！谢谢！");
    showSending(true);
    // Set before the request, since whoever gets the answer compares with it. The disabled button
    // keeps this form from sending another text meanwhile.
    sent = text;
    HttpInvoke::ObtainLogSuggestion(text, suggestionKind());
}

int uiHelp::suggestionKind()
{
    const auto* chosen = std::ranges::find_if(kKinds, [this](const char* key) {
        const auto* button = find<uiPushButton>(key);
        return button && button->GetCheck();
    });
    // With nothing checked the search ends at 3, one past the last kind, and the last one, 2, is
    // taken.
    return std::min(static_cast<int>(chosen - kKinds), 2);
}

void uiHelp::showSending(bool sends)
{
    SetEnabled("KW_BTN_HELP_SUGGEST_SUBMIT", !sends);
    if (sends)
        addLoadingView(*this, 0);
    else
        SysFunc::RemoveLoadingView();
}

// What hasn't arrived stays in the form, also when it was typed meanwhile.
int uiHelp::OnRespSuggestion(bool ok)
{
    showSending(false);
    if (!ok) {
        MsgBoxInvoke::SysMessageBox("提交失败", "服务器没有回应，请稍后再试。");
        return 1;
    }
    countArrived();
    auto* edit = find<uiEditCtrl>("KW_HELP_SUGGEST_CONTENT");
    // If "abc" was sent and the field now holds "abcd", it is left alone.
    if (edit && edit->GetText() == sent)
        edit->ClearText();
    MsgBoxInvoke::SysMessageBox("提交成功",
                                "感谢您对我们游戏提出的宝贵意见，有您的支持，我们将做的更好！");
    return 1;
}
