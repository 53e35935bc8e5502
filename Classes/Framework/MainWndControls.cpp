// What the controls of the layout say. The game hears of everything first.

#include "MainWnd.h"

#include "DataAcq.h"
#include "DataCollect.h"
#include "EditCtrl.h"
#include "GuiCommands.h"
#include "ISceneFlow.h"
#include "PlayerFace.h"

#include <algorithm>
#include <string_view>

namespace {

// Turns clicks, tabs, touches and the Back key into actions of the window. OnEventChildCommand
// sends a click to onClick, which finds the key in kButtons, counts the click and runs its
// function; a changed tab goes to onTab. OnCursorDown works beside this path: it closes what the
// touch wasn't meant for and notes it in m_closedByTouch, which mutes the hand buttons until the
// next touch sets it anew. Touches, the Back key and ClosePanels share kPanels, so a panel goes
// through the same steps whichever of them closes it.
constexpr const char* kChat = "KW_GUI_CHAT_BACK";
constexpr const char* kEmotions = "KW_GUI_EMOTION_BACK";
constexpr const char* kSettings = "KW_GUI_SET_INGAME";
constexpr const char* kExitMenu = "KW_BUFFER_EXIT_BTNS";
constexpr const char* kPlayerFace = "KW_PLAYER_FACE_";

// So begin the keys of what deals a hand, leaves it to the robot or the table, takes it back, or
// answers an offer: not what a touch was meant for that has closed a panel or a player's card.
constexpr std::string_view kHandButtons[] = {
    "KW_BTN_START_GAME", "KW_BTN_CHANGE_SEAT", "KW_END_BTN_START",
    "KW_END_BTN_RETURN", "KW_ACT_BTN_",        "KW_COMB_LIST",
    "KW_BTN_TRUST",      "KW_BTN_NOT_TRUST",   "KW_TRUST_PANEL"};
// They open what would hide an offer.
constexpr const char* kPanelButtons[] = {"KW_BTN_SET_INGAME", "KW_BTN_CHAT", "KW_BTN_EMOTION",
                                         "KW_BTN_SET"};

// The tabs of the chat panel and their pages.
struct ChatTab
{
    std::string_view button;
    const char* page;
    const char* counted; // null: it isn't
};
constexpr ChatTab kChatTabs[] = {
    {"KW_CHAT_PANEL_BTN_HISTORY", "KW_CROP_CHAT_HISTORY", nullptr},
    {"KW_CHAT_PANEL_BTN_COMMON", "KW_CROP_CHAT_COMMON", "常用语页签"},
    {"KW_CHAT_PANEL_BTN_EMOTION", "KW_CROP_CHAT_EMOTION", nullptr},
};

} // namespace

// Answers 0 if the game has dealt with the command, else -1, also when a hand button was muted or
// the window itself acted.
int MainWnd::OnEventChildCommand(const ClientInterface::EVENT::BASIC::EventChildCmd& event)
{
    const std::string key = takeText(event.key);
    // Stands before the game is asked, so the game doesn't learn of a muted command either. With
    // the chat open, a touch on KW_BTN_START_GAME closes the chat and starts nothing; a second
    // one, with nothing left to close, gets through.
    if (!m_closedByTouch.empty() &&
        std::ranges::any_of(kHandButtons, [&](auto button) { return key.starts_with(button); }))
        return -1;
    if (m_game && m_game->OnNotifyMessage(event.command, event.wparam, event.lparam, "", 0, key))
        return 0;
    switch (event.command) {
    case GCMD_BUTTON_CLICK:
        onClick(key, event.lparam);
        break;
    case GCMD_RADIO_CHANGED:
        onTab(key);
        break;
    case GCMD_MOVE_FINISHED:
        if (key == "KW_GUI_DIALOG_HINT")
            m_hints.OnMoveFinished();
        break;
    case GCMD_MOUSE_LBUTTON:
        if (key.starts_with(kPlayerFace))
            count("头像", "点头像");
        break;
    default:
        m_settings.OnChildCommand(key, event.command, event.wparam, event.lparam);
    }
    return -1;
}

// 0 if the game took it, 1 if it didn't or there is no game. OnEventChildCommand says -1 for that
// instead.
int MainWnd::SendNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                               const std::string& text, int32_t value, const std::string& key)
{
    return m_game && m_game->OnNotifyMessage(command, wparam, lparam, text, value, key) ? 0 : 1;
}

// A button, or an entry of a list, with what is counted of it.
struct MainWnd::Button
{
    std::string_view key;
    // The entry is the lparam of the command: the lists take it as a number, the plain buttons
    // ignore it.
    void (*click)(MainWnd& window, UINT entry);
    const char* times = nullptr;
    const char* firstAct = nullptr;
    // With category 0 onClick reports nothing to DataAcq.
    short category = 0, item = 0; // of DataAcq
};

// Here times stands before firstAct, while count() takes them the other way round:
// KW_BTN_SET_INGAME has no times, "设置" as its first act, and 7, 1 for DataAcq. The lambdas must
// not capture, or they wouldn't turn into plain function pointers; the window comes in as w.
const MainWnd::Button MainWnd::kButtons[] = {
    {"KW_BTN_START_GAME", [](MainWnd& w, UINT) { w.SetReadyStart(); }},
    {"KW_BTN_CHANGE_SEAT", [](MainWnd& w, UINT) { w.changeTable(); }, "换桌按钮", "换桌", 14, 13},
    {"KW_BTN_LEAVE_GAME", [](MainWnd& w, UINT) { w.GameClientClose(0); }},
    {"KW_BTN_EXIT_MENU", [](MainWnd& w, UINT) { w.ShowExitMenu(w.mayOpen(kExitMenu)); }},
    {"KW_BTN_LEAVE", [](MainWnd& w, UINT) { w.goTo(SCENE_MAIN_MENU); }},
    {"KW_BTN_SET", [](MainWnd& w, UINT) { w.goTo(SCENE_SETTINGS); }},
    {"KW_BTN_SET_INGAME", [](MainWnd& w, UINT) { w.openSettings(); }, nullptr, "设置", 7, 1},
    {"KW_BTN_CHAT", [](MainWnd& w, UINT) { w.show(kChat, w.mayOpen(kChat)); }, "聊天按钮", "聊天"},
    {"KW_BTN_EMOTION", [](MainWnd& w, UINT) { w.show(kEmotions, w.mayOpen(kEmotions)); },
     "表情按钮"},
    {"KW_CHAT_PANEL_BTN_SEND", [](MainWnd& w, UINT) { w.sendTyped(); }, "发送按钮", nullptr, 15, 1},
    {"KW_CHAT_COMMON_PANEL", [](MainWnd& w, UINT entry) { w.sendPhrase(entry); }, "常用语按钮",
     nullptr, 15, 2},
    {"KW_CHAT_EMOTION_PANEL", [](MainWnd& w, UINT entry) { w.sendEmotion(entry); }, "表情页签",
     nullptr, 15, 3},
    {"KW_CHAT_HISTORY_PANEL", [](MainWnd& w, UINT entry) { w.repeatLine(entry); }, "历史记录",
     nullptr, 15, 4},
};

// The key must match as a whole, and one that isn't in kButtons is ignored. Counting precedes the
// action, so a click on the settings button counts even if mayOpen then refuses.
void MainWnd::onClick(const std::string& key, UINT entry)
{
    const auto button = std::ranges::find(kButtons, key, &Button::key);
    if (button == std::end(kButtons))
        return;
    if (button->category)
        DataAcq::add_dataacq(button->category, button->item);
    count(button->firstAct, button->times);
    button->click(*this, entry);
}

void MainWnd::count(const char* firstAct, const char* times)
{
    if (firstAct)
        CDataCollect::sharedData()->pushFirstAct(playMode(), firstAct);
    if (times)
        CDataCollect::sharedData()->pushTimes(times);
}

// ---- Ways out

void MainWnd::changeTable()
{
    ShowExitMenu(false);
    if (m_online) {
        CDataCollect::sharedData()->pushTimePoint2("换桌");
        CDataCollect::sharedData()->pushSituation("换桌");
    }
    ReqSignup();
}

void MainWnd::goTo(int scene)
{
    ShowExitMenu(false);
    ISceneFlow::goScene(m_online ? SCENE_ONLINE_TABLE : SCENE_OFFLINE_TABLE, scene, 0);
}

// ---- Settings

void MainWnd::openSettings()
{
    if (!mayOpen(kSettings))
        return;
    show(kSettings);
    // closeSettings takes this back, so the panel has to be closed through it and not merely
    // hidden.
    SetSelfCardsCapture(false);
    m_settings.open();
}

void MainWnd::closeSettings()
{
    show(kSettings, false);
    SetSelfCardsCapture(true);
    m_settings.close();
}

// ---- Chat

void MainWnd::closeChat()
{
    show(kChat, false);
    if (auto* edit = find<uiEditCtrl>("KW_EDIT_CHAT"))
        edit->DetachWithIME(); // the keyboard would hide the own tiles
}

void MainWnd::sendTyped()
{
    auto* edit = find<uiEditCtrl>("KW_EDIT_CHAT");
    std::string text = edit ? edit->GetText() : "";
    uint32_t colour = GCFW::kOwnChatColour;
    // A text that isn't empty came from the control, so edit can't be null at ClearText. The field
    // is emptied whether the game took the line or SendChat got it.
    if (!text.empty()) {
        if (!m_game || !m_game->OnWillSendPlayerChat(colour, text))
            SendChat(colour, text);
        edit->ClearText();
    }
    closeChat();
}

// The number of the entry serves as index into m_talks; SendTalk refuses one outside that list.
void MainWnd::sendPhrase(UINT phrase)
{
    SendTalk(GCFW::kOwnChatColour, static_cast<int16_t>(phrase));
    closeChat();
}

// The emotions may be a page of the chat panel, or have a panel of their own.
void MainWnd::sendEmotion(UINT emotion)
{
    // Emotion 12 travels as the chat line "[/12e]", which GetEmotion reads back. It accepts six
    // characters at most, so from 100 on the code would be shown as plain text.
    SendChat(GCFW::kOwnChatColour, "[/" + std::to_string(emotion) + "e]");
    closeChat();
    show(kEmotions, false);
}

// Only fills the field for editing: nothing is sent, and the chat stays open.
void MainWnd::repeatLine(UINT line)
{
    if (auto* edit = find<uiEditCtrl>("KW_EDIT_CHAT"))
        edit->SetText(historyLine(line).c_str(), 0);
}

void MainWnd::onTab(const std::string& key)
{
    const auto tab = std::ranges::find(kChatTabs, key, &ChatTab::button);
    if (tab == std::end(kChatTabs))
        return;
    // Comparing addresses works because tab points into this same array, and the loop goes by
    // reference.
    for (const ChatTab& other : kChatTabs)
        show(other.page, &other == tab);
    count(nullptr, tab->counted);
}

// ---- A touch beside an open panel closes it, and so does the Back key

struct MainWnd::Panel
{
    const char* key;
    void (*close)(MainWnd& window);
};

// closePanels follows this order and reports the last key it closed. A panel that needs more than
// hiding has its own function here, as the chat and the settings do.
const MainWnd::Panel MainWnd::kPanels[] = {
    {kChat, [](MainWnd& w) { w.closeChat(); }},
    {kEmotions, [](MainWnd& w) { w.show(kEmotions, false); }},
    {kExitMenu, [](MainWnd& w) { w.ShowExitMenu(false); }},
    {kSettings, [](MainWnd& w) { w.closeSettings(); }},
};

void MainWnd::OnKeyBackClickedInGame()
{
    if (!m_game) // its layout is damaged, and nothing else leads away
        return goTo(SCENE_MAIN_MENU);
    // Both are called before either result is tested, so one press closes cards and panels
    // together. The game hears only of a press that closed nothing.
    const bool hadCard = closePlayerCards(isAny);
    const bool hadPanel = !closePanels(isAny).empty();
    if (!hadCard && !hadPanel)
        m_game->OnKeyBackClickedInGame();
}

void MainWnd::ClosePanels()
{
    closePlayerCards(isAny);
    closePanels(isAny);
}

void MainWnd::OnCursorDown(UINT /*button*/, LONG x, LONG y)
{
    const auto isBeside = [=](const GUI& control) { return !control.TestPointIn(x, y); };
    m_isTouched = true;
    m_closedByTouch = closePanels(isBeside);
    const GUI* card = GetCfgGui("KW_PLAYER_INFO"); // can still be seen while it fades
    const bool isOnCard = card && card->IsRender() && !isBeside(*card);
    // closePlayerCards comes first in the condition so that it runs even if the card itself was
    // touched. The key of a closed panel is kept; for muting, it only matters that the string
    // isn't empty.
    if ((closePlayerCards(isBeside) || isOnCard) && m_closedByTouch.empty())
        m_closedByTouch = kPlayerFace;
}

bool MainWnd::isPanelOpen()
{
    return std::ranges::any_of(kPanels, [this](const Panel& panel) { return isShown(panel.key); });
}

std::string MainWnd::closePanels(const Choice& picks)
{
    std::string closed;
    for (const Panel& panel : kPanels) {
        const GUI* control = GetCfgGui(panel.key);
        // Passing over hidden panels also keeps their close functions, with all that these undo,
        // from running.
        if (!control || !control->IsRender() || !picks(*control))
            continue;
        panel.close(*this);
        closed = panel.key;
    }
    return closed;
}

bool MainWnd::closePlayerCards(const Choice& picks)
{
    bool closed = false;
    // One digit for each side, as in KW_PLAYER_FACE_2. The choice is made by the face control, and
    // the loop goes on after a success, so several cards can close at once.
    for (const char side : std::string_view("0123"))
        if (auto* face = find<uiPlayerFace>(std::string(kPlayerFace) + side); face && picks(*face))
            closed |= face->CloseInfo();
    return closed;
}

// The own table waits for whoever opens a panel.
void MainWnd::SetOffering(bool isOffering)
{
    constexpr BYTE kResting = 90, kAwake = 255;
    if (isOffering)
        closePlayerCards(isAny);
    if (!m_online)
        return;
    for (const char* key : kPanelButtons) {
        SetEnabled(key, !isOffering);
        GUI* button = GetCfgGui(key);
        // Null asks for the first child, and each child then leads to the next. The dimming goes
        // to these pictures, and the same loop brings them back to 255.
        GUI* picture = button ? button->GetNextChild(nullptr) : nullptr;
        for (; picture; picture = button->GetNextChild(picture))
            picture->SetAlpha(isOffering ? kResting : kAwake, TRUE);
    }
    if (isOffering)
        ClosePanels();
}
