// The messages that a table sends whatever is played there: its players, notices, buttons.

#include "MainWnd.h"

#include "DataAcq.h"
#include "DataCollect.h"
#include "LayoutEvents.h"
#include "ServerText.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

using GCFW::MAKEUSERID;

namespace {

// Sorts the packets of a table by their number and acts on them. OnPacketFramework tries the
// message types one after the other; take() unpacks the one that fits and calls the on() for its
// type. From there the players' messages go to the OnUser functions, chat and phrases to ShowChat
// and ShowTalk, questions and answers to the game, while the start and end of a hand switch
// m_isPlaying.
constexpr uint32_t kOthersChatColour = 0xffffffff;

// Only for messages with brandID and numberID. msgMessageBox spells them differently, and a
// question or answer names two players, so those call MAKEUSERID themselves.
template <class Message> uint64_t userOf(const Message& message)
{
    return MAKEUSERID(message.brandID, message.numberID);
}

} // namespace

// False for a message of another kind.
template <class Message> bool MainWnd::take(uint16_t id, const char* data, uint16_t length)
{
    if (id != Message::ID)
        return false;
    // The type of the record picks the overload of on().
    on(readRecord<Message>(data, length));
    return true;
}

void MainWnd::OnPacketFramework(uint16_t id, const char* data, uint16_t length)
{
    // The || stops at the first type that fits; if none does, the packet is dropped silently. The
    // types can't be deduced from arguments, hence the spelled-out operator() below. A new message
    // needs a place in that list and an on() of its own.
    const auto takeOneOf = [&]<class... Messages>() {
        (void)(take<Messages>(id, data, length) || ...);
    };
    takeOneOf.operator()<msgMessageBox, msgTableData, msgPlayerData, msgPlayerDataEx,
                         msgPlayerEnter, msgPlayerLeave, msgPlayerStart, msgPlayerTimer, msgStarted,
                         msgEnding, msgQueryAction, msgReplyAction, msgShowBtn, msgTalkMsg>();
}

// ---- Notices and chat

void MainWnd::on(const msgMessageBox& message)
{
    const uint64_t user = MAKEUSERID(message.BrandID, message.NumberID);
    const std::string text = fromServerText(message.Text);
    std::string line = fromServerText(message.Title) + text;
    std::ranges::replace(line, '\n', ' '); // the history and the banner have room for one line
    // The first bit that fits wins: a message with both NOTICE_DIALOG and NOTICE_CHAT is only
    // shown as a hint.
    if (message.Method & NOTICE_DIALOG) {
        m_hints.ShowDialogHint("HINT", line);
    } else if (message.Method & NOTICE_MOVING_LINE) {
        PushMovingMsg(line);
    } else if (message.Method & NOTICE_CHAT) {
        // Without a speaker the line runs as a banner as well as going to ShowChat, which gives it
        // no bubble.
        if (user == 0)
            PushMovingMsg(line);
        ShowChat(kOthersChatColour, line, user);
    } else if (message.Method & NOTICE_PHRASE) {
        // SendTalk writes the number of the phrase as text, so "3" becomes phrase 3 again. It is
        // read from text and not from line, where a title would stand before the digits.
        ShowTalk(kOthersChatColour, static_cast<int16_t>(std::atoi(text.c_str())), user);
    }
}

void MainWnd::on(const msgTalkMsg& message)
{
    const uint64_t user = userOf(message);
    // The game is only told here and can't stop the phrase; it can in ShowTalk, through
    // OnShowTalk.
    if (m_game)
        m_game->OnTalkMsg(user, message.kind, message.colour, message.phrase);
    ShowTalk(message.colour, message.phrase, user);
}

bool MainWnd::PushMovingMsg(const std::string& text)
{
    if (text.empty())
        return false;
    ClientInterface::EVENT::BASIC::EventSetMovingText record{};
    putText(record.text, text);
    return send(ClientInterface::EVENT::EVENT_SET_MOVING_TEXT, "KW_MATCH_MOVING_TEXT", record);
}

// ---- Players

void MainWnd::on(const msgPlayerData& message)
{
    // OnUserReset serves both kinds of player data: one of its two pointers is set, the other
    // null.
    OnUserReset(userOf(message), &message, nullptr);
}

void MainWnd::on(const msgPlayerDataEx& message)
{
    OnUserReset(userOf(message), nullptr, &message);
}

void MainWnd::on(const msgPlayerEnter& message)
{
    const uint64_t user = userOf(message);
    OnUserEnter(user, static_cast<int8_t>(message.continued));
    // What follows is for the own arrival only. The test for 0 keeps a message without a user from
    // matching a selfId() that is 0 too.
    if (user == 0 || user != selfId())
        return;
    endCountdown(CLOSE_TIMER); // the server may have found him another table by itself
    // Reads the wish and clears it in one step, so a later arrival doesn't start again by itself.
    if (std::exchange(m_startsElsewhere, false))
        SetReadyStart();
    if (m_online) {
        CDataCollect::sharedData()->pushTimePoint1("游戏");
        CDataCollect::sharedData()->pushTimePoint2("进游");
    }
}

void MainWnd::on(const msgPlayerLeave& message)
{
    OnUserLeave(userOf(message), fromServerText(message.reason));
}

void MainWnd::on(const msgPlayerStart& message)
{
    OnUserStart(userOf(message), message.reserved);
}

void MainWnd::on(const msgPlayerTimer& message)
{
    OnUserTimer(userOf(message), message.reserved1, message.seconds);
}

void MainWnd::on(const msgQueryAction& message)
{
    if (m_game)
        m_game->OnQueryAction(MAKEUSERID(message.askerBrandID, message.askerNumberID),
                              MAKEUSERID(message.playerBrandID, message.playerNumberID),
                              static_cast<int32_t>(message.action),
                              static_cast<int32_t>(message.param));
}

// The one who answers comes first here, as the one who asks does in OnQueryAction: in both calls
// the first user is the one who acts.
void MainWnd::on(const msgReplyAction& message)
{
    if (m_game)
        m_game->OnReplyAction(MAKEUSERID(message.playerBrandID, message.playerNumberID),
                              MAKEUSERID(message.askerBrandID, message.askerNumberID),
                              static_cast<int32_t>(message.action),
                              static_cast<int32_t>(message.answer));
}

// ---- The table

// The first message of a table to who sits down. Whoever is still here sat at the last one.
void MainWnd::on(const msgTableData& message)
{
    clearSeats();
    // Filled by position, so the order has to be that of the members of m_table.
    m_table = {message.gameID,   message.roomID,   message.tableID,
               message.roomMode, message.playType, message.reserved};
}

void MainWnd::on(const msgStarted&)
{
    m_isPlaying = true;
    endCountdown(START_TIMER);
    show("KW_BTN_START_GAME", false);
    show("KW_BTN_CHANGE_SEAT", false);
    if (m_online)
        CDataCollect::sharedData()->pushSituation("开始");
}

void MainWnd::on(const msgEnding&)
{
    m_isPlaying = false;
    DataAcq::add_dataacq(14, m_online ? 4 : 2);
    CDataCollect::sharedData()->pushTimes(m_online ? "联机结算" : "单机结算");
}

void MainWnd::on(const msgShowBtn& message)
{
    if (m_game && m_game->OnShowBtn(message.buttons))
        return;
    if (message.buttons & BUTTON_START)
        ShowBtn("KW_BTN_START_GAME", true, true);
    // At an online table BUTTON_START alone shows both buttons, offline only the start button. A
    // bit that isn't set hides nothing: its button stays as it was.
    if (message.buttons & BUTTON_CHANGE_TABLE || (message.buttons & BUTTON_START && m_online))
        ShowBtn("KW_BTN_CHANGE_SEAT", true, true);
    ArrangeCfgGui("KW_BUFFER_ENTER_BTNS");
}
