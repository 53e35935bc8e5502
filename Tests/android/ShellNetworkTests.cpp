/*
 * Drives the real shell's sockets, HTTP transfers and picture downloads against servers on the
 * loopback address. Network work goes on between frames, but results reach a listener while frames
 * are played, so a test lets the peer act and then calls framesUntil or playFrames. Session and
 * Reply record what they hear and how often, because a second notice is as wrong as a missing one.
 * The connection behind Session is shared between tests, so a Session detaches and closes it when
 * it ends.
 */
#include "HTTPTransfer.h"
#include "JavaShell.h"
#include "LoopbackServer.h"
#include "SysFunc.h"
#include "TCPConnectionWrap.h"
#include "WebInvoke.h"

#include <filesystem>
#include <fstream>
#include <memory>

namespace {

using namespace std::chrono_literals;

// Reads as the game's sessions do: once for each notice, 2048 bytes at most.
struct Session : BNL::ISocketListener
{
    Session() { socket->AttachListener(this); }
    ~Session() override
    {
        // Detaching comes first, so that no notice from the close or from a later user of the
        // shared connection reaches a Session that is gone.
        socket->AttachListener(nullptr);
        socket->Close();
    }

    void OnSocketReceive(void*, int) override
    {
        char buffer[2048];
        received.append(buffer, static_cast<std::size_t>(socket->Recv(buffer, sizeof buffer, 0)));
        ++notices;
    }
    void OnSocketConnect(void*, int result) override { connected = result == 0; }
    void OnSocketClose(void*, int) override
    {
        ++closes;
        receivedBeforeClose = received.size();
    }

    TCPConnectionWrap* socket = TCPConnectionWrap::sharedConnection();
    std::string received;
    std::size_t receivedBeforeClose = 0;
    int notices = 0;
    int closes = 0;
    bool connected = false;
};

// The session is declared after the server and so destroyed first: it hangs up while the server
// still exists.
class ShellSocketTest : public WithRealShell
{
protected:
    LoopbackServer server;
    Session session;
};

TEST_F(ShellSocketTest, CarriesBytesBothWaysUntilThePeerCloses)
{
    // Such a port would turn negative in a signed 16-bit number: 32768 would become -32768.
    ASSERT_GT(server.port(), 32767);
    ASSERT_TRUE(session.socket->Connect(server.port(), "127.0.0.1"));
    LoopbackServer::Peer peer = server.accept();

    // The length is given because the second byte is zero, which would end a plain C string.
    const std::string packet("\x04\0\x10\x27\xff\x80zz", 8);
    EXPECT_EQ(8, session.socket->Send(packet.data(), 8, 0));
    EXPECT_EQ(packet, peer.receiveUntil("zz"));

    // More than the shell reads ahead, so that it also has to wait for the game.
    std::string download;
    // Makes 188890 bytes: 10 + 180 + 2700 + 36000 + 150000. At 2048 bytes a notice, the session
    // needs at least 93 notices for them.
    for (int i = 0; i < 40000; ++i)
        download += std::to_string(i);
    // Sending may block until the game reads, and the game reads only in frames played by this
    // thread, so the peer needs a thread of its own.
    std::thread sender([&] {
        peer.send(download);
        peer.close();
    });
    EXPECT_TRUE(framesUntil([&] { return session.closes > 0; }));
    sender.join();
    EXPECT_EQ(download, session.received);
    // Equal sizes mean that the close was reported after the last byte, though the peer closes as
    // soon as it has sent.
    EXPECT_EQ(download.size(), session.receivedBeforeClose);
    playFrames(50ms);
    EXPECT_EQ(1, session.closes);
    EXPECT_EQ(0, session.socket->Send("x", 1, 0));
}

TEST_F(ShellSocketTest, NothingIsHeardOfAConnectionThatWasClosedHere)
{
    LoopbackServer next;
    ASSERT_TRUE(session.socket->Connect(server.port(), "127.0.0.1"));
    LoopbackServer::Peer old = server.accept();
    old.send("late");
    std::this_thread::sleep_for(50ms); // bytes and close are queued for the next frame
    old.close();
    std::this_thread::sleep_for(50ms);

    // Connecting again drops the old connection together with its queued events. If they got
    // through, received would begin with "late" and closes would be 1.
    ASSERT_TRUE(session.socket->Connect(next.port(), "127.0.0.1"));
    LoopbackServer::Peer peer = next.accept();
    peer.send("new");
    EXPECT_TRUE(framesUntil([&] { return !session.received.empty(); }));
    playFrames(50ms);
    EXPECT_EQ("new", session.received);
    EXPECT_EQ(0, session.closes);

    session.socket->Close();
    session.socket->Close();
    EXPECT_TRUE(peer.isClosedByClient());
    playFrames(50ms);
    EXPECT_EQ(0, session.closes);
    EXPECT_EQ(0, session.socket->Send("x", 1, 0));
}

TEST_F(ShellSocketTest, AServerThatCantBeReachedIsReportedAsClosed)
{
    // The temporary server is gone at the end of this statement, so nobody listens on its port any
    // more.
    const uint16_t nobodyThere = LoopbackServer().port();
    const std::pair<uint16_t, const char*> unreachable[] = {
        {nobodyThere, "127.0.0.1"}, {server.port(), "no such host"}, {server.port(), "\x1b[2J"}};
    int closes = 0;
    testing::internal::CaptureStderr();
    for (const auto& [port, host] : unreachable) {
        EXPECT_TRUE(session.socket->Connect(port, host));
        // The text is accepted because the failure isn't known yet. Connect gives true here too,
        // and the bad news comes as a close notice in a later frame.
        EXPECT_EQ(5, session.socket->Send("hello", 5, 0));
        EXPECT_EQ(closes, session.closes);
        EXPECT_TRUE(framesUntil([&] { return session.closes > closes; })) << host;
        EXPECT_EQ(++closes, session.closes);
        EXPECT_EQ(0, session.socket->Send("x", 1, 0));
    }
    EXPECT_FALSE(session.socket->Connect(server.port(), ""));
    EXPECT_FALSE(session.connected);
    const std::string log = testing::internal::GetCapturedStderr();
    EXPECT_NE(std::string::npos, log.find("127.0.0.1:" + std::to_string(nobodyThere))) << log;
    EXPECT_EQ(std::string::npos, log.find('\x1b')) << "a terminal would obey it";
}

// The game plays on meanwhile, and may change its mind at any time.
TEST_F(ShellSocketTest, NobodyWaitsForAServerThatTakesNoConnection)
{
    using Clock = std::chrono::steady_clock;
    const BusyServer busy;
    Clock::duration longest{};
    // Only the steps themselves are timed, not the pauses between frames, so longest is the most
    // that one call costs the game.
    const auto play = [&longest](const auto& step) {
        const auto begin = Clock::now();
        step();
        longest = std::max(longest, Clock::now() - begin);
    };
    const auto playUntil = [&](Clock::time_point end) {
        while (!session.closes && Clock::now() < end) {
            std::this_thread::sleep_for(1ms);
            play(drainShellEvents);
        }
    };
    const auto call = [&] {
        play([&] { EXPECT_TRUE(session.socket->Connect(busy.port(), "127.0.0.1")); });
    };
    // Gives up after 0 to 19 ms. Odd rounds close the connection, even ones leave it to the next
    // Connect to replace. Round 19 is odd, so nothing is pending afterwards.
    for (int times = 0; times < 20; ++times) {
        call();
        playUntil(Clock::now() + times * 1ms);
        if (times % 2)
            play([&] { session.socket->Close(); });
    }
    playUntil(Clock::now() + 100ms);
    EXPECT_EQ(0, session.closes); // the last one was closed here

    call();
    const auto begin = Clock::now();
    // Ends early at the close notice. The shell has to give up by itself, but no sooner than after
    // 4 s and within these 20 s.
    playUntil(begin + 20s);
    EXPECT_EQ(1, session.closes);
    EXPECT_GE(Clock::now() - begin, 4s);
    EXPECT_LT(longest, 1s); // a frame, on a busy machine
}

// A partial packet would shift everything after it, and waiting would freeze the game.
TEST_F(ShellSocketTest, APeerThatStopsReadingIsLost)
{
    ASSERT_TRUE(session.socket->Connect(server.port(), "127.0.0.1"));
    LoopbackServer::Peer peer = server.accept();
    const std::string packet(1 << 20, 'x');
    // The peer doesn't read, so the buffers fill up until Send gives 0. The loop stops at 64 MiB
    // in any case.
    for (int i = 0; i < 64 && session.socket->Send(packet.data(), 1 << 20, 0) > 0; ++i) {
    }
    EXPECT_TRUE(framesUntil([&] { return session.closes == 1; }));
}

// Status 0 stands for success, as the tests below show; a failure has another value and comes with
// an empty text.
struct Reply : BNL::HTTPListener
{
    void OnHttpResult(BNL::HTTPTransfer*, int32_t newStatus, const char* newText,
                      uint32_t length) override
    {
        ++count;
        status = newStatus;
        text.assign(newText, length);
    }

    int count = 0;
    int32_t status = 0;
    std::string text;
};

// transfer is declared last and so released first, before the reply that it points to.
class ShellHttpTest : public WithRealShell
{
protected:
    ShellHttpTest() { transfer->AttachListener(&reply); }

    static std::string good(const std::string& body)
    {
        return "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: " +
               std::to_string(body.size()) + "\r\n\r\n" + body;
    }

    // A BMP file with one row of pixels.
    static std::string picture(int width)
    {
        std::string file("BM\0\0\2\0\0\0\0\0\x36\0\0\0\x28\0\0\0ww\0\0\1\0\0\0\1\0\x18", 29);
        file[18] = static_cast<char>(width);
        file[19] = static_cast<char>(width >> 8);
        // Three bytes a pixel, the row rounded up to a multiple of 4, after 54 bytes of header. A
        // width of 255 gives 765, rounded to 768, and a file of 822 bytes.
        file.resize(54 + (width * 3 + 3) / 4 * 4);
        return file;
    }

    static std::string contentOf(const std::filesystem::path& path)
    {
        std::ifstream file(path, std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    LoopbackServer server;
    Reply reply;
    std::unique_ptr<BNL::HTTPTransfer, void (*)(BNL::HTTPTransfer*)> transfer{
        BNL::HTTPTransfer::CreateHttp(), BNL::HTTPTransfer::ReleaseHttp};
};

TEST_F(ShellHttpTest, AnswersInALaterFrame)
{
    // Brackets, spaces, quotes, "#" and bytes beyond ASCII are escaped. "%41" is an escape already
    // and stays, while "%zz" isn't one, so its percent sign becomes "%25".
    transfer->Get((server.address() + "/q[1]?name=张 \"三\"&x=%41%zz#1").c_str());
    LoopbackServer::Peer peer = server.accept();
    EXPECT_EQ("GET /q%5B1%5D?name=%E5%BC%A0%20%22%E4%B8%89%22&x=%41%25zz%231 HTTP/1.1\r\n",
              peer.receiveUntil("\r\n"));
    peer.receiveUntil("\r\n\r\n");
    peer.send(good("{\"msg\":\"好😀\"}"));
    std::this_thread::sleep_for(100ms);
    // The answer has had time to arrive, but no frame was played since.
    EXPECT_EQ(0, reply.count);
    EXPECT_TRUE(framesUntil([&] { return reply.count > 0; }));
    EXPECT_EQ(0, reply.status);
    EXPECT_EQ("{\"msg\":\"好😀\"}", reply.text);

    transfer->Post(server.address().c_str(), "pay", "a=1&b=张");
    LoopbackServer::Peer second = server.accept();
    const std::string head = second.receiveUntil("\r\n\r\n");
    EXPECT_TRUE(head.starts_with("POST /pay HTTP/1.1\r\n")) << head;
    EXPECT_NE(std::string::npos, head.find("application/x-www-form-urlencoded")) << head;
    EXPECT_EQ("a=1&b=张", second.receiveUntil("张"));
    second.send("HTTP/1.1 500 Broken\r\nContent-Length: 4\r\n\r\noops");
    EXPECT_TRUE(framesUntil([&] { return reply.count > 1; }));
    EXPECT_EQ(500, reply.status);
    EXPECT_EQ("", reply.text);
}

TEST_F(ShellHttpTest, EveryFailureIsAnsweredOnce)
{
    const std::string nobody = LoopbackServer().address();
    // Sent as it stands, the line break would add a header to the request.
    const std::string injected = server.address() + "/a\r\nHost: b";
    int expected = 0;
    for (const std::string& url : {nobody, injected, std::string("ftp://a/b"), std::string("?")}) {
        reply.status = 0;
        transfer->Get(url.c_str());
        ++expected;
        EXPECT_TRUE(framesUntil([&] { return reply.count == expected; })) << url;
        EXPECT_NE(0, reply.status) << url;
    }

    transfer->Get(server.address().c_str());
    {
        LoopbackServer::Peer peer = server.accept();
        peer.receiveUntil("\r\n\r\n");
        // Only 4 of the 9 promised bytes come before the block ends the peer. The game must not
        // get half a text as a success.
        peer.send("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf");
    }
    EXPECT_TRUE(framesUntil([&] { return reply.count > expected; }));
    EXPECT_NE(0, reply.status);
    EXPECT_EQ("", reply.text);
    playFrames(50ms);
    EXPECT_EQ(expected + 1, reply.count);
}

TEST_F(ShellHttpTest, AReplyWithoutAnEndFails)
{
    transfer->Get(server.address().c_str());
    LoopbackServer::Peer peer = server.accept();
    peer.receiveUntil("\r\n\r\n");
    // Without a Content-Length the body lasts until the connection closes, so the shell itself has
    // to set a bound. It hangs up within the 64 MiB, which makes send throw.
    peer.send("HTTP/1.1 200 OK\r\n\r\n");
    const std::string part(1 << 20, 'a');
    EXPECT_THROW(
        {
            for (int i = 0; i < 64; ++i)
                peer.send(part);
        },
        std::runtime_error);
    EXPECT_TRUE(framesUntil([&] { return reply.count == 1; }));
    EXPECT_NE(0, reply.status);
}

TEST_F(ShellHttpTest, PicturesStayInTheirFolder)
{
    const auto file = shell().dataFolder() / "1001.png";
    for (const char* name : {"../evil", "/tmp/evil", ".hidden", "a/b", "", "a b"})
        WebInvoke::downLoadURLToPng((server.address() + "/evil").c_str(), name);
    WebInvoke::downLoadURLToPng((server.address() + "/pic?id=1001").c_str(), "1001");
    // None of the six names above may cause a request: the first connection to arrive is the one
    // for /pic.
    LoopbackServer::Peer peer = server.accept();
    EXPECT_EQ("GET /pic?id=1001 HTTP/1.1\r\n", peer.receiveUntil("\r\n"));
    peer.receiveUntil("\r\n\r\n");
    peer.send(good(picture(255)));
    ASSERT_TRUE(framesUntil([&] { return std::filesystem::exists(file); }));
    // The bytes are kept as they came, in spite of the ".png", and the file has to be whole as
    // soon as it exists.
    EXPECT_EQ(picture(255), contentOf(file));
}

TEST_F(ShellHttpTest, TheLatestAddressOfAPictureCounts)
{
    const auto file = shell().dataFolder() / "1003.png";
    WebInvoke::downLoadURLToPng((server.address() + "/slow").c_str(), "1003");
    LoopbackServer::Peer slow = server.accept();
    slow.receiveUntil("\r\n\r\n");
    WebInvoke::downLoadURLToPng((server.address() + "/quick").c_str(), "1003");
    LoopbackServer::Peer quick = server.accept();
    quick.receiveUntil("\r\n\r\n");
    quick.send(good(picture(1)));
    ASSERT_TRUE(framesUntil([&] { return std::filesystem::exists(file); }));
    // The older request is answered last. The two pictures differ in width and length (58 and 62
    // bytes), so a late overwrite would show.
    slow.send(good(picture(2)));
    playFrames(50ms);
    EXPECT_EQ(picture(1), contentOf(file));
}

// The game stores the address before it asks, and never asks twice for a stored one.
TEST_F(ShellHttpTest, OnlyAPictureThatCameIsRemembered)
{
    const std::string address = server.address() + "/1002.png";
    std::string stored;
    const auto request = [&](const std::string& reply) {
        SysFunc::SaveStringData("1002", address.c_str());
        WebInvoke::downLoadURLToPng(address.c_str(), "1002");
        LoopbackServer::Peer peer = server.accept();
        peer.receiveUntil("\r\n\r\n");
        peer.send(reply);
    };
    const std::string none =
        "HTTP/1.1 404 Not Found\r\nConnection: close\r\nContent-Length: 0\r\n\r\n";
    // Each reply fails in its own way: no picture, a page with status 200, a picture too wide, and
    // 500 of 822 bytes. The last has a matching Content-Length, so only the picture's own header
    // shows the loss.
    for (const std::string& reply : {none, good("<p>Please log in to this network</p>"),
                                     good(picture(30000)), good(picture(255).substr(0, 500))}) {
        request(reply);
        playFrames(50ms);
        // The address stored beforehand has to be gone, or the game would not ask again.
        EXPECT_FALSE(SysFunc::LoadStringData("1002", stored)) << reply;
    }
    request(good(picture(255)));
    EXPECT_TRUE(framesUntil([&] { return SysFunc::LoadStringData("1002", stored); }));
    EXPECT_EQ(address, stored);
}

} // namespace
