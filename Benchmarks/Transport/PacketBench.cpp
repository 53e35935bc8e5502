/*
 * Times the way of one packet through SmartSocket, from raw bytes to a decoded player record,
 * without a network. Line takes the place of the connection: it reports success at once and
 * accepts what is sent. Session encrypts one packet before the loop and is then handed its bytes
 * on each pass, while QuietLog holds standard output back.
 */
#include "RoomRecords.h"
#include "SmartSocket.h"
#include "TCPConnectionWrap.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <fcntl.h>
#include <unistd.h>

using namespace AGProtocol::V10::Game;

namespace {

class Line : public TCPConnectionWrap
{
public:
    bool Connect(uint16_t, const char*) override
    {
        // Called without a test for null, so a listener has to be attached before Connect.
        m_listener->OnSocketConnect(this, 0);
        return true;
    }
    void Close() override {}
    void AttachListener(BNL::ISocketListener* listener) override { m_listener = listener; }
    int Send(const char*, int length, int) override { return length; }

private:
    BNL::ISocketListener* m_listener = nullptr;
};

class Session : public SmartSocket
{
public:
    explicit Session(Line& line)
    {
        m_socket = &line;
        LinkSocket(1, "");
    }
    std::string packet(uint16_t id, std::string body) const
    {
        // The body is encrypted in place, which is why it is taken by value. Its size and the id
        // go in front as two 16-bit numbers: 83 bytes become 87.
        OnPacketEncrypt(body.data(), static_cast<int>(body.size()));
        const uint16_t header[] = {static_cast<uint16_t>(body.size()), id};
        return std::string(reinterpret_cast<const char*>(header), sizeof header) + body;
    }

protected:
    void OnPacketDefault(int16_t, const char* body, int length) override
    {
        benchmark::DoNotOptimize(readRecord<RoomClient::PlayerInfo>(body, length));
    }
};

// Every packet writes a line to the log, which must not mix with the results.
class QuietLog
{
public:
    QuietLog() : m_output(dup(STDOUT_FILENO))
    {
        std::fflush(stdout);
        const int nothing = open("/dev/null", O_WRONLY);
        dup2(nothing, STDOUT_FILENO);
        close(nothing);
    }
    ~QuietLog()
    {
        // Lines still in the buffer have to go to /dev/null before the old output returns, or they
        // would show up among the results.
        std::fflush(stdout);
        dup2(m_output, STDOUT_FILENO);
        close(m_output);
    }

private:
    int m_output;
};

} // namespace

// From the bytes of the connection to the record of one player: a room sends hundreds of these
// when it is entered.
static void receivePlayerInfo(benchmark::State& state)
{
    // Declared first and so destroyed last: the session's start and end are kept quiet too.
    const QuietLog quiet;
    Line line;
    Session session(line);
    std::string bytes = session.packet(RoomClient::CMDT_PLAYERINFO, std::string(83, '\0'));
    for (auto _ : state)
        session.onDataArrived(bytes.data(), static_cast<int>(bytes.size()), 0);
    state.SetItemsProcessed(state.iterations());
}
BENCHMARK(receivePlayerInfo);
