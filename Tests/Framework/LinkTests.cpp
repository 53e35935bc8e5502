/*
 * Plays the server for an online window and checks what the window answers, which step its link
 * reaches and how a broken link ends. The tests give bytes to arrive(), which lets the window read
 * them from a fake connection. They then look at the packets sent back, at the message boxes and
 * at the changes of screen. Reading one of these records empties it, so an expectation covers what
 * happened since the one before.
 */
#include "WindowTest.h"

#include "TCPConnectionWrap.h"
#include "WireBytes.h"

using testing::ElementsAre;
using testing::IsEmpty;

// A window with a connection of its own. The test is the server at the other end.
class LinkTest : public WindowTest
{
protected:
    struct Line : TCPConnectionWrap
    {
        // Hands out at most capacity bytes and keeps the rest for the next call, so a packet's
        // borders are lost as on a real stream. With nothing waiting it returns 0.
        int Recv(char* buffer, int capacity, int) override
        {
            const size_t count = waiting.copy(buffer, static_cast<size_t>(capacity));
            waiting.erase(0, count);
            return static_cast<int>(count);
        }
        void Close() override { isClosed = true; }
        std::string waiting;
        bool isClosed = false;
    } line;

    // Calls the window until the bytes are used up. The window has to go on reading even when it
    // has given up the link, or this loop doesn't end.
    void arrive(const std::string& bytes)
    {
        line.waiting += bytes;
        while (!line.waiting.empty())
            window->OnSocketReceive(&line, 0);
    }
    // The header has four bytes: the length of the body, without the header itself, and then the
    // id. packet(11) has a length of 0.
    static std::string packet(int id, const WireBytes& body = {})
    {
        return WireBytes().u16(body.size()).u16(id).raw(body.str()).str();
    }
    // What went to the server since the last call.
    Log asked() { return std::exchange(framed, {}); }
    std::string boxes() { return shell.asked("SysMessageBox"); }
};

TEST_F(LinkTest, ShakesHandsAndPlays)
{
    open(true);
    window->OnSocketConnect(&line, 0);
    EXPECT_THAT(asked(), ElementsAre(packet(1, WireBytes().u32(0))));
    const std::string version = packet(1, WireBytes().u32(1));
    // This packet has 8 bytes, 4 of them header. The first cut is inside the header, the second
    // one byte into the body, and neither piece may bring an answer.
    arrive(version.substr(0, 3));
    arrive(version.substr(3, 2));
    EXPECT_THAT(asked(), IsEmpty());
    arrive(version.substr(5));
    EXPECT_THAT(asked(), ElementsAre(packet(11)));
    arrive(packet(12, WireBytes().u8(0)));
    EXPECT_THAT(asked(), ElementsAre(packet(113, WireBytes().u32(TestGame::kVersion))));
    arrive(packet(114, WireBytes().u8(0).u32(0)));
    EXPECT_THAT(asked(), ElementsAre(packet(11100, WireBytes().raw(std::string(44, '\0')))));
    // Before the link is complete this sends nothing. Afterwards, two calls in a row bring a
    // single packet 2.
    window->ActiveCheckAct();
    EXPECT_THAT(asked(), IsEmpty());
    arrive(packet(11103, WireBytes().u8(0)));
    EXPECT_EQ(window->GetLinkStep(), MainWnd::STEP_LINKED);
    window->ActiveCheckAct();
    window->ActiveCheckAct();
    EXPECT_THAT(asked(), ElementsAre(packet(2, WireBytes().u16(0))));

    // Two packets at once, the first of them cut short.
    game().heard.clear();
    // The inner header has the id first and then the length. The first packet announces 9 bytes
    // and brings none, so it is dropped, and the second still reaches the game.
    arrive(packet(11200, WireBytes().u16(1031).u16(9)) +
           packet(11200, WireBytes().u16(1031).u16(2).raw("ab")));
    EXPECT_THAT(game().heard, ElementsAre("packet 1031 2"));
    window->ExitSocket();
    EXPECT_THAT(asked(), ElementsAre(packet(11101)));
    EXPECT_EQ(boxes(), "");
}

TEST_F(LinkTest, AFailureIsToldAndTheTableIsLeft)
{
    const std::string tooLong = WireBytes().u16(16385).u16(11200).raw("and more").str();
    // The lambdas read window when they are called, so they act on the one the loop has just
    // opened. The 11 seconds are the closing countdown, which starts at 10; the refusal in the
    // last case leaves at once and without a box.
    struct
    {
        std::function<void()> happens;
        std::string told;
        int secondsLeft;
    } const cases[] = {
        {[&] { window->OnSocketConnect(&line, 1); }, "(系统提示, 连接游戏服务器失败！, 确定, 0)\n",
         11},
        {[&] { window->OnSocketClose(&line, 0); }, "(系统提示, 与游戏服务器连接断开！, 确定, 0)\n",
         11},
        {[&] { arrive(tooLong); }, "(系统提示, 与游戏服务器连接断开！, 确定, 0)\n", 11},
        {[&] {
             window->GotoLinkStep(MainWnd::STEP_PLAYER);
             arrive(packet(11103, WireBytes().u8(3)));
         },
         "", 0},
    };
    for (const auto& [happens, told, secondsLeft] : cases) {
        open(true);
        window->OnSocketConnect(&line, 0);
        happens();
        EXPECT_EQ(boxes(), told);
        if (secondsLeft > 0) {
            EXPECT_EQ(window->GetLinkStep(), MainWnd::STEP_NOT_LINKED);
            EXPECT_THAT(moves, IsEmpty());
        }
        seconds(secondsLeft);
        EXPECT_THAT(std::exchange(moves, {}), ElementsAre("11 8"));
        window->RemoveSelf(TRUE);
        frame();
    }
}

// What comes after a packet that nobody can send is not the server's stream any more.
TEST_F(LinkTest, NothingIsTakenFromABrokenLink)
{
    const std::string tooLong = WireBytes().u16(16385).u16(11200).str();
    const std::string played = packet(11200, WireBytes().u16(1031).u16(2).raw("ab"));
    open(true);
    window->OnSocketConnect(&line, 0);
    game().heard.clear();
    arrive(tooLong + "and more");
    EXPECT_TRUE(line.isClosed);
    EXPECT_NE(boxes(), "");
    // A second bad header brings no second box, and a whole packet behind it doesn't reach the
    // game.
    arrive(tooLong);
    arrive(played);
    EXPECT_EQ(boxes(), "");
    EXPECT_THAT(game().heard, IsEmpty());

    // A new link doesn't begin in the middle of the old one's last packet.
    window->OnSocketConnect(&line, 0);
    // Five bytes are the header and one byte of a body of six. If they were kept, the next
    // packet's first five bytes would be taken for the rest of this body.
    arrive(played.substr(0, 5));
    window->OnSocketConnect(&line, 0);
    arrive(played);
    EXPECT_THAT(game().heard, ElementsAre("packet 1031 2"));
}

TEST_F(LinkTest, EndsWithItsWindow)
{
    for (const bool isTaken : {false, true}) {
        open(true);
        struct : BNL::ISocketListener
        {
        } next;
        // The connection outlives the window of one round, so its flag has to be reset.
        line.isClosed = false;
        line.AttachListener(window);
        window->OnSocketConnect(&line, 0);
        if (isTaken)
            line.AttachListener(&next);
        window->RemoveSelf(TRUE);
        frame();
        // A window that is still the listener detaches itself and closes the connection. One that
        // has been replaced must leave both to its successor.
        EXPECT_EQ(line.AttachedListener(), isTaken ? &next : nullptr);
        EXPECT_EQ(line.isClosed, !isTaken);
    }
}

// The lobby's link is up already. Whoever answers a handshake there changes nothing.
TEST_F(LinkTest, AnswersThatNobodyWaitsForAreIgnored)
{
    open(true);
    const WireBytes body = WireBytes().run(0, 40);
    // These go straight to Recv, past the connection, and so have no packet header.
    for (const int id : {1, 2, 12, 106, 114, 11103, 4711})
        window->Recv(id, body.data(), body.size());
    EXPECT_THAT(asked(), IsEmpty());
    EXPECT_EQ(window->GetLinkStep(), MainWnd::STEP_LINKED);
    EXPECT_FALSE(window->GotoLinkStep(7));
    EXPECT_EQ(window->GetLinkStep(), MainWnd::STEP_LINKED);
}
