/*
 * Checks chat in both directions: lines, emotions, phrases and notices that reach the window, and
 * what the window sends when the player speaks. The fixture seats the player and a neighbour, a
 * test then feeds in text with say() as a table message or with hear() as a lobby packet, and
 * reads the outcome from bubbles(), list() or sent(). Since sent() hands over what has piled up
 * since its last call, the order of these calls matters. The last test needs no window and checks
 * the limit on chat by itself.
 */
#include "WindowTest.h"

#include "ChatMsg.h"
#include "ChatPanel.h"
#include "ServerText.h"
#include "WireBytes.h"

using AGProtocol::V10::ChatMsg;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

class ChatTest : public WindowTest
{
protected:
    // Throws away what sitting down made the game hear and the start message that was sent, so
    // that a test finds only what it causes itself.
    void open(bool online = false)
    {
        WindowTest::open(online);
        sitDown(kSelf, 0);
        sitDown(1001, 1);
        game().heard.clear();
        sent<msgPlayerStart>();
    }
    // Of everybody, as the player sees them now: texts, and emotions by their frame.
    Log bubbles()
    {
        // The digit is a place on the screen, not a seat: the player in seat 0 shows up as 1, his
        // neighbour in seat 1 as 2.
        Log seen;
        for (const std::string local : {"0", "1", "2", "3"}) {
            const std::string emotion = "KW_EMOTION_CHAT_BUBBLE_" + local;
            if (!shown("KW_CHAT_BUBBLE_BACK_" + local))
                continue;
            // Text and emotion are asked for separately, so a bubble that wrongly showed both
            // would give two entries.
            if (shown("KW_TEXT_CHAT_BUBBLE_" + local))
                seen.push_back(local + " " + text("KW_TEXT_CHAT_BUBBLE_" + local));
            if (shown(emotion))
                seen.push_back(local + " #" + std::to_string(at(emotion).GetAniFrameFocus()));
        }
        return seen;
    }
    Log list(const std::string& key)
    {
        const auto& panel = at<uiChatPanel>(key);
        Log lines;
        // A null entry marks the end of the list, so the number of lines need not be known.
        for (UINT i = 0; panel.GetTextChat(i); ++i)
            lines.push_back(panel.GetTextChat(i)->GetText());
        return lines;
    }
    void hear(uint8_t type, const std::string& text, uint32_t number = 1001)
    {
        const std::string line = toServerText(text);
        // The fields come in the order that OnlineLinesAreMessagesOfTheLobby expects of a sent
        // line, but without the two numbers in front.
        const WireBytes body = WireBytes().u8(type).u32(0xff000000).u32(1).u32(number).text(line);
        window->OnPacketChatMsg(body.data(), body.size());
    }
};

TEST_F(ChatTest, LinesShowInTheBubbleOfWhoSaysThem)
{
    open();
    say(NOTICE_CHAT, "你好", 1001);
    EXPECT_THAT(bubbles(), ElementsAre("2 你好"));
    say(NOTICE_CHAT, "[/3e]", 1001);
    EXPECT_THAT(bubbles(), ElementsAre("2 #3"));
    // A negative number makes no emotion, so the line stays ordinary text.
    say(NOTICE_CHAT, "[/-1e]", 1001);
    EXPECT_THAT(bubbles(), ElementsAre("2 [/-1e]"));
    say(NOTICE_CHAT, "who?", 4711);
    say(NOTICE_CHAT, "welcome\nall"); // by the system: it has no bubble
    EXPECT_THAT(bubbles(), SizeIs(1));
    // The emotion is not kept here, nor is the line of 4711, who has no seat. The line break of
    // the system's line has become a space.
    EXPECT_THAT(list("KW_CHAT_HISTORY_PANEL"), ElementsAre("你好", "[/-1e]", "welcome all"));
    seconds(7);
    EXPECT_THAT(bubbles(), IsEmpty());

    // One that is too long for the table takes several lines.
    const LONG oneLine = at("KW_CHAT_BUBBLE_BACK_2").GetGuiH();
    say(NOTICE_CHAT, std::string(100, 'm'), 1001);
    // The limited width forces the text to wrap, which shows in more than twice the height of a
    // short line.
    EXPECT_LT(at("KW_CHAT_BUBBLE_BACK_2").GetGuiW(), 900);
    EXPECT_GT(at("KW_CHAT_BUBBLE_BACK_2").GetGuiH(), 2 * oneLine);
    seconds(7);

    // A second line has its full time.
    say(NOTICE_CHAT, "one", kSelf);
    seconds(4);
    say(NOTICE_CHAT, "two", kSelf);
    seconds(4);
    // Eight seconds after "one" but only four after "two": a timer left over from the first line
    // would have hidden the second by now.
    EXPECT_THAT(bubbles(), ElementsAre("1 two"));
    // The game keeps the next line for itself, so the bubble still holds the old one.
    game().takes = {"chat"};
    say(NOTICE_CHAT, "three", kSelf);
    EXPECT_THAT(bubbles(), ElementsAre("1 two"));

    // A farewell can still be read, until another one sits there.
    game().takes = {};
    say(NOTICE_CHAT, "bye", 1001);
    tell(msgPlayerLeave{.brandID = 1, .numberID = 1001});
    EXPECT_THAT(bubbles(), ElementsAre("1 two", "2 bye"));
    sitDown(1002, 1);
    tell(msgPlayerEnter{.brandID = 1, .numberID = 1002});
    EXPECT_THAT(bubbles(), ElementsAre("1 two"));
}

TEST_F(ChatTest, TheHistoryKeepsTheLastTenLines)
{
    open();
    // Two lines more than the history holds, so 1 and 2 have to fall out at the front.
    for (int line = 1; line <= 12; ++line)
        say(NOTICE_CHAT, std::to_string(line), 1001);
    EXPECT_THAT(list("KW_CHAT_HISTORY_PANEL"),
                ElementsAre("3", "4", "5", "6", "7", "8", "9", "10", "11", "12"));
}

// The table may ask for several places at once: the first of them counts.
TEST_F(ChatTest, NoticesShowInOnePlace)
{
    open();
    const auto moving = [&] {
        seconds(1);
        const GUI& line = at("KW_MATCH_MOVING_TEXT");
        // The last child is taken as the newest text; a line without children, or with something
        // else at the end, reads as empty.
        const UINT texts = line.GetChildTotal();
        auto* last = texts ? dynamic_cast<uiBMText*>(line.GetChildByIndex(texts - 1)) : nullptr;
        return last ? std::string(last->GetText()) : "";
    };
    // These two turn up neither in the moving line nor in the history, which begins with "0"
    // below.
    say(0, "nowhere", 1001);
    say(24, "nowhere", 1001);
    say(NOTICE_DIALOG | NOTICE_MOVING_LINE, "a\nhint", 1001);
    EXPECT_EQ(text("KW_TEXT_DIALOG_HINT"), "a hint");
    say(NOTICE_MOVING_LINE, "", 1001);
    EXPECT_EQ(moving(), "");
    say(NOTICE_MOVING_LINE | NOTICE_CHAT, "moving", 1001);
    EXPECT_EQ(moving(), "moving");
    // Chat comes before phrase, so "0" is said as it stands and not looked up as the first phrase.
    say(NOTICE_CHAT | NOTICE_PHRASE, "0", 1001);
    EXPECT_EQ(moving(), "moving");
    EXPECT_THAT(list("KW_CHAT_HISTORY_PANEL"), ElementsAre("0"));
    seconds(9);
    // A chat line of the system goes to two places, the moving line and the history.
    say(NOTICE_CHAT, "for all"); // by the system
    EXPECT_EQ(moving(), "for all");
    EXPECT_THAT(list("KW_CHAT_HISTORY_PANEL"), ElementsAre("0", "for all"));
}

TEST_F(ChatTest, PhrasesAreKnownByTheirOrder)
{
    open();
    // The panel has its own wording: entry 0 reads "1st" here but is said as "first".
    EXPECT_THAT(list("KW_CHAT_COMMON_PANEL"), ElementsAre("1st", "2nd", "third"));
    say(NOTICE_PHRASE, "0", 1001);
    EXPECT_THAT(bubbles(), ElementsAre("2 first"));
    say(NOTICE_PHRASE, "2", 1001);
    EXPECT_THAT(bubbles(), ElementsAre("2 third"));
    // With three phrases, 3 is the first number past the end. Unknown ones leave the old bubble
    // alone.
    for (const char* unknown : {"3", "-1", "99999"})
        say(NOTICE_PHRASE, unknown, 1001);
    EXPECT_THAT(bubbles(), ElementsAre("2 third"));

    EXPECT_FALSE(window->SendTalk(0, 3));
    EXPECT_FALSE(window->SendTalk(0, -1));
    EXPECT_TRUE(window->SendTalk(0, 1));
    const auto boxes = sent<msgMessageBox>();
    ASSERT_THAT(boxes, SizeIs(1));
    EXPECT_EQ(boxes[0].Method, NOTICE_PHRASE);
    EXPECT_EQ(boxes[0].NumberID, kSelf);
    // Only the number of the phrase travels, written as text.
    EXPECT_STREQ(boxes[0].Text, "1");
}

TEST_F(ChatTest, LinesGoToTheTableOfThisProcess)
{
    open();
    EXPECT_TRUE(window->SendChat(0, "你好"));
    // From here on lines go to one player, so the second box carries his number instead of the
    // sender's own.
    window->ResetChatTo(GCFW::MAKEUSERID(1, 1001));
    EXPECT_EQ(text("KW_CHAT_PANEL_TEXT_CHAT_TO"), "To:玩家1001");
    EXPECT_TRUE(window->SendChat(0, "psst"));
    const auto boxes = sent<msgMessageBox>();
    ASSERT_THAT(boxes, SizeIs(2));
    EXPECT_EQ(boxes[0].Method, NOTICE_CHAT);
    EXPECT_EQ(boxes[0].NumberID, kSelf);
    EXPECT_EQ(fromServerText(boxes[0].Text), "你好");
    EXPECT_EQ(boxes[1].NumberID, 1001u);

    // Such a letter takes twice as many bytes on the way as here.
    std::string letters;
    // 64 letters are 128 bytes here and 256 on the way, one more than the 255 that still pass. The
    // limit therefore has to be checked after the conversion.
    for (int i = 0; i < 64; ++i)
        letters += "ö";
    EXPECT_TRUE(window->SendChat(0, std::string(255, 'a')));
    for (const std::string& tooLong : {std::string(256, 'a'), letters}) {
        EXPECT_FALSE(window->SendChat(0, tooLong));
        EXPECT_THAT(bubbles(), ElementsAre("1 【系统提示】您输入的聊天信息太长了!"));
    }
    EXPECT_THAT(sent<msgMessageBox>(), SizeIs(1));
    // The game may also keep what the player says himself; then SendChat fails and nothing is
    // sent.
    game().takes = {"say"};
    EXPECT_FALSE(window->SendChat(0, "no"));
    EXPECT_THAT(sent<msgMessageBox>(), IsEmpty());
}

TEST_F(ChatTest, OnlineLinesAreMessagesOfTheLobby)
{
    open(true);
    EXPECT_TRUE(window->SendChat(0xff000000, "hi"));
    // Other clients want the long form of the length from 245 bytes on.
    window->SendChat(0xff000000, std::string(244, 'a'));
    window->SendChat(0xff000000, std::string(245, 'b'));
    // The length leaves out the first two numbers, four bytes. For "hi" it is 1 + 4 + 4 + 4 + 1 +
    // 2 = 16; for 245 letters the long form adds two bytes: 13 + 3 + 245 = 261.
    const auto line = [](int length) {
        return WireBytes().u16(length).u16(107).u8(1).u32(0xff000000).u32(0).u32(0);
    };
    EXPECT_THAT(framed, ElementsAre(line(16).u8(2).raw("hi").str(),
                                    line(258).u8(244).raw(std::string(244, 'a')).str(),
                                    line(261).u8(255).u16(245).raw(std::string(245, 'b')).str()));

    window->SendTalk(5, 2);
    const auto phrases = sent<msgTalkMsg>();
    ASSERT_THAT(phrases, SizeIs(1));
    EXPECT_EQ(phrases[0].colour, 5u);
    EXPECT_EQ(phrases[0].phrase, 2);
}

TEST_F(ChatTest, NobodySpeaksForThePlayerWhomHeWatches)
{
    open(true);
    // The watcher has the same seat as the player he watches. His text is marked as a watcher's in
    // that bubble, while an emotion would look like the player's own and is dropped.
    sitDown(1002, 1, USER_WATCHER);
    hear(ChatMsg::TO_ALL, "[/3e]", 1002);
    EXPECT_THAT(bubbles(), IsEmpty());
    hear(ChatMsg::TO_ALL, "hi", 1002);
    EXPECT_THAT(bubbles(), ElementsAre("2 旁观者:hi"));
}

TEST_F(ChatTest, OnlineLinesAndHintsComeIn)
{
    open(true);
    hear(ChatMsg::TO_ALL, "hi");
    EXPECT_THAT(bubbles(), ElementsAre("2 hi"));
    hear(ChatMsg::TO_ONE, "hi");
    EXPECT_THAT(bubbles(), ElementsAre("2 玩家1001对你说:hi"));
    hear(ChatMsg::TO_ALL, std::string(250, 'a'));
    EXPECT_THAT(bubbles(), ElementsAre("2 " + std::string(250, 'a')));
    hear(ChatMsg::TO_ALL, "a|b");
    EXPECT_THAT(bubbles(), ElementsAre("2 a|b"));
    // Only number 0 may send hints: from a player at the table this is plain text, and from a
    // stranger it shows nowhere.
    hear(ChatMsg::TO_ALL, "HINT|a player's");
    EXPECT_THAT(bubbles(), ElementsAre("2 HINT|a player's"));
    hear(ChatMsg::TO_ONE, "HINT|a stranger's", 4711);
    hear(ChatMsg::TO_ALL, "HINT|one\nline||SYST|two", 0);
    EXPECT_THAT(bubbles(), ElementsAre("2 HINT|a player's"));
    EXPECT_EQ(text("KW_TEXT_DIALOG_HINT"), "one line");
    // The second part of the message waits until the first hint has had its time.
    seconds(8);
    EXPECT_EQ(text("KW_TEXT_DIALOG_HINT"), "two");
}

TEST(ChatLimit, CountsEachKindForAWhile)
{
    ChatLimit limit;
    limit.set(60'000, 2);
    EXPECT_TRUE(limit.AddChatByKind(ChatLimit::LINE));
    EXPECT_TRUE(limit.AddChatByKind(ChatLimit::LINE));
    EXPECT_FALSE(limit.AddChatByKind(ChatLimit::LINE));
    // The refused line counts as well, hence 3 with a limit of 2.
    EXPECT_EQ(limit.GetChatByKind(ChatLimit::LINE), 3);
    EXPECT_EQ(limit.GetChatByKind(ChatLimit::PHRASE), 0);
    EXPECT_TRUE(limit.AddChatByKind(ChatLimit::PHRASE));
    limit.set(20, 2);
    // This is a real wait: 30 ms must outlast the 20 ms for which a line now counts.
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    EXPECT_TRUE(limit.AddChatByKind(ChatLimit::LINE));
}
