// What the players say to each other: typed lines, emotions and phrases with a voice.

#include "MainWnd.h"

#include "BaseFunc.h"
#include "ChatMsg.h"
#include "ChatPanel.h"
#include "DataCollect.h"
#include "ServerText.h"
#include "TextCtrl.h"

#include <algorithm>
#include <cstdlib>

using AGProtocol::V10::ChatMsg;
using GCFW::IPLAYER;
using GCFW::MAKEUSERID;

namespace {

constexpr size_t kMostBytes = 255; // of a line, in our encoding and on its way

// "[/12e]" at the end of a text shows the emotion 12. -1: none.
int GetEmotion(const std::string& text)
{
    constexpr size_t kLongestCode = 6;
    const size_t begin = text.find("[/");
    if (begin == text.npos || text.size() - begin > kLongestCode ||
        text.find("e]") != text.size() - 2)
        return -1;
    return begin == 0 ? std::atoi(text.c_str() + 2) : 0;
}

// As wide as the text; one that would reach across the table takes several lines. The own bubble
// has the edge of the felt for itself, but no room above: what the player may do is said there.
void fillBubble(uiTextCtrl& bubble, const char* text, bool isOwn)
{
    const LONG longestLine = isOwn ? 27 : 16; // characters
    const auto fontSize = static_cast<LONG>(bubble.GetFontSize());
    const LONG widest = longestLine * fontSize;
    bubble.SetText(text, 0);
    if (bubble.GetGuiW() <= widest)
        return;
    const SIZE box = bubble.GetDimensions();
    const LONG moreLines = bubble.GetGuiW() / widest;
    bubble.SetDimensions({widest, box.cy + moreLines * fontSize * 5 / 4});
    bubble.SetText(text, 0);
    bubble.SetDimensions(box); // for the next one
}

msgMessageBox chatBox(NoticeMethod method, uint64_t userId, const std::string& text)
{
    msgMessageBox message;
    message.BrandID = static_cast<uint32_t>(userId >> 32);
    message.NumberID = static_cast<uint32_t>(userId);
    message.Method = method;
    setText(message.Text, text);
    return message;
}

} // namespace

// ---- Typed lines

bool MainWnd::SetChatLimit(int32_t windowMs, int16_t count)
{
    m_chatLimit.set(windowMs, count);
    return true;
}

bool MainWnd::SendChat(uint32_t colour, const std::string& text)
{
    const bool taken =
        m_game && m_game->OnSendChat(colour, text, m_chatLimit.AddChatByKind(ChatLimit::LINE));
    const std::string line = toServerText(text);
    if (text.size() > kMostBytes || line.size() > kMostBytes) {
        ShowChat(GCFW::kSystemChatColour, "【系统提示】您输入的聊天信息太长了!", selfId());
        return false;
    }
    if (taken)
        return false;
    if (!findPlayer(selfId()))
        return true;
    const uint64_t target = chatTarget();
    if (!m_online) {
        SendPacketToServer(chatBox(NOTICE_CHAT, target ? target : selfId(), line));
        return true;
    }
    ChatMsg message;
    message.type = target ? ChatMsg::TO_ONE : ChatMsg::TO_ALL;
    message.colour = colour;
    message.brandId = static_cast<uint32_t>(target >> 32);
    message.numberId = static_cast<uint32_t>(target);
    setText(message.text, line);
    Send(message);
    return true;
}

// Lines of the system have no speaker: they only go to the history.
bool MainWnd::ShowChat(uint32_t colour, const std::string& text, uint64_t userId)
{
    if (m_game && m_game->OnShowChat(userId, colour, text))
        return false;
    PlayerLibrary* speaker = findPlayer(userId);
    if (!speaker && userId != 0)
        return true;
    const int emotion = speaker ? GetEmotion(text) : -1;
    if (emotion >= 0) {
        showEmotion(*speaker, emotion);
        return true;
    }
    addToHistory(text);
    if (speaker)
        showBubble(*speaker, text);
    return true;
}

int MainWnd::OnPacketChatMsg(const char* data, int length)
{
    handleMessage(ChatMsg::ID, [&] {
        const auto message = readRecord<ChatMsg>(data, length);
        const uint64_t speaker = MAKEUSERID(message.brandId, message.numberId);
        std::string text = fromServerText(message.text);
        std::ranges::replace(text, '\n', ' '); // the history and the banner have room for one line
        if (m_game && m_game->OnChatMsg(speaker, message.type, message.colour, text))
            return;
        // Everybody but the system has a number, also who isn't at this table, or not yet.
        if (message.numberId == 0 && ParseChatMsgToHint(text))
            return;
        const PlayerLibrary* known = findPlayer(speaker);
        if (known && message.type == ChatMsg::TO_ONE)
            text = known->getNickName() + ("对你说:" + text);
        ShowChat(message.colour, text, speaker);
    });
    return 0;
}

// "HINT|text||HINT|another text"
bool MainWnd::ParseChatMsgToHint(const std::string& text)
{
    std::vector<std::string> pieces;
    CBaseFunc::stovs(text, "||", pieces);
    bool shown = false;
    for (const std::string& piece : pieces) {
        const size_t bar = piece.find('|');
        if (bar != piece.npos)
            shown |= m_hints.ShowDialogHint(piece.substr(0, bar), piece.substr(bar + 1));
    }
    return shown;
}

// ---- Phrases

const Talk* MainWnd::findTalk(int phrase) const
{
    return phrase >= 0 && phrase < static_cast<int>(m_talks.size())
               ? &m_talks[static_cast<size_t>(phrase)]
               : nullptr;
}

bool MainWnd::SendTalk(uint32_t colour, int16_t phrase)
{
    const Talk* talk = findTalk(phrase);
    if (!talk)
        return false;
    if (phrase == 0 && m_online)
        CDataCollect::sharedData()->pushTimePoint2("俏皮");
    if (m_game && m_game->OnSendTalk(colour, phrase, talk->text,
                                     m_chatLimit.AddChatByKind(ChatLimit::PHRASE)))
        return false;
    if (!findPlayer(selfId()))
        return true;
    const uint64_t target = chatTarget();
    const uint64_t user = target ? target : selfId();
    if (!m_online) {
        SendPacketToServer(chatBox(NOTICE_PHRASE, user, std::to_string(phrase)));
        return true;
    }
    msgTalkMsg message;
    message.colour = colour;
    message.brandID = static_cast<uint32_t>(user >> 32);
    message.numberID = static_cast<uint32_t>(user);
    message.phrase = phrase;
    SendPacketToServer(message);
    return true;
}

bool MainWnd::ShowTalk(uint32_t colour, int16_t phrase, uint64_t userId)
{
    const Talk* talk = findTalk(phrase);
    if (!talk || (m_game && m_game->OnShowTalk(userId, colour, phrase, talk->text)))
        return false;
    if (PlayerLibrary* speaker = findPlayer(userId)) {
        const std::string& sound = speaker->IsMale() ? talk->maleSound : talk->femaleSound;
        PlayEffectFromPath(sound.c_str(), FALSE);
        showBubble(*speaker, talk->text);
    }
    return true;
}

// ---- To one player alone

bool MainWnd::ResetChatTo(uint64_t userId)
{
    auto* label = find<uiTextCtrl>("KW_CHAT_PANEL_TEXT_CHAT_TO");
    if (!label)
        return true;
    const PlayerLibrary* player = userId != selfId() ? findPlayer(userId) : nullptr;
    m_chatTo = player ? userId : 0;
    label->SetText(player ? ("To:" + std::string(player->getNickName())).c_str() : "", 0);
    return true;
}

uint64_t MainWnd::chatTarget() const
{
    return findPlayer(m_chatTo) ? m_chatTo : 0;
}

// ---- The lists of the chat panel

void MainWnd::InitCommonPanel()
{
    auto* panel = find<uiChatPanel>("KW_CHAT_COMMON_PANEL");
    if (!panel)
        return;
    m_talks = readTalkList();
    std::ranges::stable_sort(m_talks, {}, &Talk::indexId);
    panel->SetChatMaxCount(static_cast<UINT>(m_talks.size()));
    for (const Talk& talk : m_talks)
        panel->InsertChat(talk.label().c_str());
}

void MainWnd::InitHistoryPanel()
{
    constexpr UINT kLines = 10;
    if (auto* panel = find<uiChatPanel>("KW_CHAT_HISTORY_PANEL"))
        panel->SetChatMaxCount(kLines);
}

void MainWnd::addToHistory(const std::string& line)
{
    auto* panel = find<uiChatPanel>("KW_CHAT_HISTORY_PANEL");
    if (panel && panel->InsertChat(line.c_str()))
        panel->ShowEntry(panel->GetButtonCount() - 1);
}

std::string MainWnd::historyLine(UINT index)
{
    const auto* panel = find<uiChatPanel>("KW_CHAT_HISTORY_PANEL");
    uiBMText* line = panel ? panel->GetTextChat(index) : nullptr;
    return line ? line->GetText() : "";
}

// ---- Bubbles. Each side of the screen has one for texts and one for emotions, on one background.
// Who watches has no side of his own: his words stand at that of the player whom he watches.

void MainWnd::showBubble(const IPLAYER& speaker, const std::string& text)
{
    constexpr int16_t kOwnSide = 1;
    const std::string local = std::to_string(localOf(speaker));
    show("KW_EMOTION_CHAT_BUBBLE_" + local, false);
    auto* bubble = find<uiTextCtrl>("KW_TEXT_CHAT_BUBBLE_" + local);
    if (!bubble)
        return;
    const std::string words = speaker.getState() == USER_WATCHER ? "旁观者:" + text : text;
    fillBubble(*bubble, words.c_str(), localOf(speaker) == kOwnSide);
    openBubble(*bubble, "KW_CHAT_BUBBLE_BACK_" + local);
}

void MainWnd::showEmotion(const IPLAYER& speaker, int emotion)
{
    if (speaker.getState() == USER_WATCHER)
        return;
    const std::string local = std::to_string(localOf(speaker));
    show("KW_TEXT_CHAT_BUBBLE_" + local, false);
    GUI* bubble = GetCfgGui("KW_EMOTION_CHAT_BUBBLE_" + local);
    if (!bubble)
        return;
    bubble->GoAniFrame(emotion, TRUE, FALSE);
    openBubble(*bubble, "KW_CHAT_BUBBLE_BACK_" + local);
}

void MainWnd::openBubble(GUI& bubble, const std::string& backKey)
{
    // Frames
    constexpr UINT kStay = 300;
    constexpr UINT kFade = 60;
    constexpr LONG kBorders = 60;
    GUI* back = GetCfgGui(backKey);
    if (!back) {
        bubble.SetRender(FALSE);
        return;
    }
    const SIZE size = bubble.GetSize();
    back->SetSize(size.cx + kBorders, size.cy);
    ArrangeCfgGui(backKey);
    bubble.SetSize(size.cx, size.cy); // the layout knows only that of a single line
    bubble.SetCenter(back, 0, 0);
    for (GUI* node : {back, &bubble}) {
        node->SetRender(TRUE);
        node->AutoFaceOut(kFade, kStay, FALSE, TRUE);
    }
}

void MainWnd::closeBubble(const IPLAYER& speaker)
{
    const std::string local = std::to_string(localOf(speaker));
    for (const char* part :
         {"KW_TEXT_CHAT_BUBBLE_", "KW_EMOTION_CHAT_BUBBLE_", "KW_CHAT_BUBBLE_BACK_"})
        show(part + local, false);
}
