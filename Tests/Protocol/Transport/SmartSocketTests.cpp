#include "RoomRecords.h"
#include "ShippedResources.h"
#include "SmartSocket.h"
#include "TCPConnectionWrap.h"
#include "WireBytes.h"

#include <gtest/gtest.h>

#include <functional>
#include <random>

using namespace AGProtocol::V10;
namespace GameClient = Game::GameClient;

namespace {

// The connection without a shell: the test is the server.
class Line : public TCPConnectionWrap
{
public:
    bool Connect(uint16_t, const char*) override
    {
        ++opened;
        if (listener)
            listener->OnSocketConnect(this, refuses ? 1 : 0);
        return !refuses;
    }
    void Close() override { ++closed; }
    void AttachListener(BNL::ISocketListener* to) override { listener = to; }
    int Send(const char* bytes, int length, int) override
    {
        sent.push_back(WireBytes().raw({bytes, static_cast<size_t>(length)}));
        return length;
    }
    int Recv(char* buffer, int capacity, int) override
    {
        const size_t count = std::min<size_t>(capacity, waiting.size());
        waiting.copy(buffer, count);
        waiting.erase(0, count);
        return static_cast<int>(count);
    }

    // The shell's event for every read that is needed.
    void arrive(const WireBytes& bytes)
    {
        waiting += bytes.str();
        while (!waiting.empty() && listener)
            listener->OnSocketReceive(this, 0);
    }

    BNL::ISocketListener* listener = nullptr;
    std::string waiting;
    std::vector<WireBytes> sent;
    int opened = 0;
    int closed = 0;
    bool refuses = false;
};

// Notes what the base class hands over.
class Session : public SmartSocket
{
public:
    explicit Session(Line& line) { m_socket = &line; }

    using SmartSocket::BuildReadyPackets;
    using SmartSocket::m_cipher;

    std::vector<std::string> heard;
    std::vector<std::pair<int, WireBytes>> packets;
    std::function<void()> onPacket = [] {};

protected:
    void OnLinkStatus(LinkStatus status) override { note("link", status); }
    void OnClientVersion(uint32_t& version) override { version = 20090420; }
    void OnPlayerConnectReady(GameClient::PlayerConnect& player) override
    {
        player.numberId = 1000;
    }
    void OnPlayerConnectResult(int32_t result) override { note("player", result); }
    void OnPrintErrorInfo(const char* text, ...) override { heard.push_back(text); }
    void OnPlayerLeaveEx() override { heard.push_back("left"); }
    void OnPacketFromServer(uint16_t type, const char* data, uint16_t length) override
    {
        note("table", type);
        packets.emplace_back(type, WireBytes().raw({data, length}));
    }
    void OnPacketDefault(int16_t id, const char* body, int length) override
    {
        packets.emplace_back(id, WireBytes().raw({body, static_cast<size_t>(length)}));
        onPacket();
    }

private:
    void note(const char* what, int value)
    {
        heard.push_back(std::string(what) + " " + std::to_string(value));
    }
};

// What AES makes of 16 zero bytes under the default key and under the session key 40..4f (openssl
// command). Bodies of up to 16 bytes are nothing but these, combined by exclusive or.
const WireBytes kDefaultStream = WireBytes::fromHex("dc9f01fd76b87c0d0f4be8850b0bece0");
const WireBytes kSessionStream = WireBytes::fromHex("51c5638131d7507bf7522ff0f2277bb4");

WireBytes packet(int id, const WireBytes& body, const WireBytes& stream)
{
    WireBytes bytes = WireBytes().u16(body.size()).u16(id);
    for (int i = 0; i < body.size(); ++i)
        bytes.u8(body.str()[i] ^ stream.str().at(i));
    return bytes;
}

// For longer bodies the session's own cipher has to do; it has its own tests.
WireBytes longPacket(int id, WireBytes body, const CAgEncrypt& cipher = {})
{
    auto* bytes = reinterpret_cast<uint8_t*>(body.data());
    cipher.encrypt(bytes, bytes, body.size(), CAgEncrypt::_gAesIV.data(), 0);
    return WireBytes().u16(body.size()).u16(id).raw(body.str());
}

class SmartSocketTest : public testing::Test
{
protected:
    void link() { session->LinkSocket(14008, "127.0.0.1"); }

    Line line;
    std::unique_ptr<Session> session = std::make_unique<Session>(line);
};

} // namespace

TEST_F(SmartSocketTest, runsTheHandshake)
{
    link();
    EXPECT_EQ(session->heard, std::vector<std::string>{"link 0"});
    line.arrive(packet(1, WireBytes().u32(1), kDefaultStream));
    line.arrive(packet(12, WireBytes().u8(0), kDefaultStream)); // refused: the old key stays
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_CLIENT_VERSION);
    line.arrive(longPacket(12, WireBytes().u8(16).run(0x40, 16)));
    line.arrive(packet(114, WireBytes().u8(0).u32(7), kSessionStream));
    line.arrive(packet(11103, WireBytes().u8(5), kSessionStream));
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_PLAYER);
    line.arrive(packet(11103, WireBytes().u8(0), kSessionStream));
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_LINKED);
    session->ActiveCheckAct();
    session->ActiveCheckAct(); // once a minute
    line.arrive(packet(11200, WireBytes().u16(539).u16(2).u8(0).u8(0x11), kSessionStream));
    line.arrive(packet(11104, WireBytes().u8(0), kSessionStream));
    session->ExitSocket();

    const WireBytes version = WireBytes().u32(20090420);
    ASSERT_EQ(line.sent.size(), 7u);
    EXPECT_EQ(line.sent[0], packet(1, WireBytes().u32(1), kDefaultStream));
    EXPECT_EQ(line.sent[1], WireBytes::fromHex("00000b00"));
    EXPECT_EQ(line.sent[2], packet(113, version, kDefaultStream));
    EXPECT_EQ(line.sent[3], packet(113, version, kSessionStream));
    EXPECT_EQ(line.sent[4].size(), 4 + 44);
    EXPECT_EQ(line.sent[5], packet(2, WireBytes().u16(0), kSessionStream));
    EXPECT_EQ(line.sent[6], WireBytes::fromHex("00005d2b"));
    EXPECT_EQ(session->heard,
              (std::vector<std::string>{"link 0", "player 5", "player 0", "table 539", "left"}));
    EXPECT_EQ(session->packets[0].second, WireBytes().u8(0).u8(0x11));
    EXPECT_FALSE(session->GotoLinkStep(7));
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_LEAVING);
}

TEST_F(SmartSocketTest, endsTheHandshakeWhenTheServerDoesNotFit)
{
    line.refuses = true;
    link();
    EXPECT_EQ(session->heard, std::vector<std::string>{"link 1"});
    EXPECT_TRUE(line.sent.empty());
    line.refuses = false;

    link();
    line.arrive(packet(1, WireBytes().u32(2), kDefaultStream));
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_NOT_LINKED);
    line.arrive(packet(1, WireBytes().u32(1), kDefaultStream)); // nothing is heard in step 0
    EXPECT_EQ(line.sent.size(), 1u);

    link();
    for (const int result : {2, 3}) {
        WireBytes box = WireBytes().u8(result).u32(7).u8(0).text("").text("").u32(0).u8(0);
        line.arrive(longPacket(114, box.u32(0).text("").u8(0)));
    }
    EXPECT_EQ(session->heard[3], "OnPacketRespCheckClientVer(): SHOW_MESSAGE_MUSTUPDATE");
    EXPECT_EQ(session->heard[4], "OnPacketRespCheckClientVer(): SHOW_MESSAGE_OLDSVR");
    line.listener->OnSocketClose(&line, 1);
    EXPECT_EQ(session->heard.back(), "link 2");
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_NOT_LINKED);
}

// However the bytes arrive, the same packets come out.
TEST_F(SmartSocketTest, cutsTheStreamIntoPackets)
{
    const std::string longBody(0x0102, 'b');
    WireBytes stream = packet(7001, WireBytes().raw("one"), kDefaultStream);
    stream.raw(longPacket(7002, WireBytes().raw(longBody)).str());
    const WireBytes ten = packet(7003, WireBytes().raw("ten bytes."), kDefaultStream);
    stream.u16(0).raw(ten.str()).u16(0).u16(0).u16(7004);
    stream.raw(longPacket(7005, WireBytes().raw(std::string(16385, 'x'))).str()); // skipped
    stream.raw(longPacket(7006, WireBytes().raw(std::string(16384, 'y'))).str());

    link();
    for (const size_t step : {1, 2, 3, 5, 7, 300, 2048, 100000}) {
        session->packets.clear();
        for (size_t at = 0; at < stream.str().size(); at += step)
            line.arrive(WireBytes().raw(stream.str().substr(at, step)));
        ASSERT_EQ(session->packets.size(), 5u) << step;
        EXPECT_EQ(session->packets[0], std::make_pair(7001, WireBytes().raw("one")));
        EXPECT_EQ(session->packets[1], std::make_pair(7002, WireBytes().raw(longBody)));
        EXPECT_EQ(session->packets[2], std::make_pair(7003, WireBytes().raw("ten bytes.")));
        EXPECT_EQ(session->packets[3], std::make_pair(7004, WireBytes()));
        EXPECT_EQ(session->packets[4].second, WireBytes().raw(std::string(16384, 'y')));
    }

    // What was held is gone with the link.
    line.arrive(WireBytes().raw(stream.str().substr(0, 5)));
    session->CancleRequest();
    link();
    session->packets.clear();
    line.arrive(packet(7001, WireBytes().raw("two"), kDefaultStream));
    ASSERT_EQ(session->packets.size(), 1u);

    std::string direct = packet(7001, WireBytes().raw("six"), kDefaultStream).str();
    session->onDataArrived(direct.data(), static_cast<int>(direct.size()), 1);
    EXPECT_EQ(session->packets.size(), 1u);
    session->onDataArrived(direct.data(), static_cast<int>(direct.size()), 0);
    EXPECT_EQ(session->packets.size(), 2u);
}

TEST_F(SmartSocketTest, aDamagedPacketCostsOnlyItself)
{
    link();
    WireBytes stream = packet(1, WireBytes().u8(1), kDefaultStream);             // cut short
    stream.raw(packet(12, WireBytes().u8(33), kDefaultStream).str());            // key too long
    stream.raw(packet(11200, WireBytes().u16(1).u16(-1), kDefaultStream).str()); // below zero
    stream.raw(packet(7001, WireBytes().raw("good"), kDefaultStream).str());
    line.arrive(stream);
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_ENCRYPT_VERSION);
    ASSERT_EQ(session->packets.size(), 1u);
    EXPECT_EQ(session->packets[0].second, WireBytes().raw("good"));
}

TEST_F(SmartSocketTest, survivesRandomPackets)
{
    std::mt19937 random(20261222);
    const int ids[] = {1, 2, 12, 106, 114, 11103, 11104, 11200, 7001};
    for (int round = 0; round < 1000; ++round) {
        if (session->GetLinkStep() == SmartSocket::STEP_NOT_LINKED)
            link();
        WireBytes bytes;
        const int length = static_cast<int>(random() % (round % 10 == 0 ? 20000 : 60));
        if (random() % 4 != 0)
            bytes.u16(length).u16(ids[random() % std::size(ids)]);
        for (int i = 0; i < length; ++i)
            bytes.u8(static_cast<int>(random()));
        line.arrive(bytes);
    }
    session->CancleRequest();
    link();
    session->packets.clear();
    line.arrive(packet(7001, WireBytes().raw("calm"), kDefaultStream));
    EXPECT_EQ(session->packets.size(), 1u);
}

TEST_F(SmartSocketTest, aHandlerMayEndTheLinkOrTheSession)
{
    WireBytes two = packet(7001, WireBytes().raw("one"), kDefaultStream);
    two.raw(packet(7002, WireBytes().raw("two"), kDefaultStream).str());
    link();
    session->onPacket = [&] { session->CancleRequest(); };
    line.arrive(two);
    EXPECT_EQ(session->packets.size(), 1u);

    session->onPacket = [&] { link(); }; // the old server's second packet is no longer wanted
    link();
    line.arrive(two);
    EXPECT_EQ(session->packets.size(), 2u);

    session->onPacket = [&] { session.reset(); };
    line.arrive(two);
    EXPECT_EQ(session, nullptr);
    EXPECT_EQ(line.listener, nullptr);
}

TEST_F(SmartSocketTest, theConnectionBelongsToTheLatestSession)
{
    link();
    Session second(line);
    second.LinkSocket(14100, "127.0.0.1");
    EXPECT_EQ(session->GetLinkStep(), SmartSocket::STEP_NOT_LINKED);
    EXPECT_EQ(line.listener, &second);

    const size_t sent = line.sent.size();
    const int closed = line.closed;
    session->Send(CheckAct());
    session->CancleRequest();
    session.reset();
    EXPECT_EQ(line.sent.size(), sent);
    EXPECT_EQ(line.closed, closed);
    EXPECT_EQ(line.listener, &second);
}

TEST_F(SmartSocketTest, sendsReadyPackets)
{
    WireBytes ready = WireBytes().u16(3).u16(7001).raw("abc");
    EXPECT_EQ(session->SendPacketWithEncrypt(ready.data(), ready.size()), 0); // no link yet
    link();
    ready = WireBytes().u16(3).u16(7001).raw("abc");
    EXPECT_EQ(session->SendPacketWithEncrypt(ready.data(), ready.size()), 7);
    EXPECT_EQ(line.sent.back(), packet(7001, WireBytes().raw("abc"), kDefaultStream));
    EXPECT_EQ(session->SendPacketWithEncrypt(ready.data(), 3), 0);
    EXPECT_EQ(session->SendPacketWithEncrypt(ready.data(), -1), 0);
}

TEST(BufferBlock, refusesWhatMemoryCannotHold)
{
    BufferBlock<2048u> buffer;
    EXPECT_EQ(buffer.Insert("abc", 3), 3u);
    EXPECT_EQ(buffer.Insert("abc", UINT32_MAX), 0u);
    EXPECT_EQ(std::string(buffer.Front(), buffer.GetBound()), "abc");
    buffer.Shift(1);
    EXPECT_EQ(std::string(buffer.Front(), buffer.GetBound()), "bc");
    buffer.Shift(7);
    EXPECT_EQ(buffer.GetBound(), 0u);
}
