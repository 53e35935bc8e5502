// TableProcess [milliseconds]
//
// A table with three robots for a player outside this process. Messages go both ways as {id 16
// bits, length 16 bits, body}, in on the standard input, out on the standard output. Message 0 is
// the player's record: it brings him to the table, and goes back whenever he has won or lost. A
// second at the table takes as many milliseconds as given, 1000 unless told otherwise. The end of
// the input ends the program: the player has left, and flees if a hand is running.

#include "TestServer.h"

#include "ProtocolRecord.h"

#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <numeric>
#include <string>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::size_t kHeaderBytes = 4;

struct PlayerRecord : ProtocolRecord<PlayerRecord, 0>
{
    char nickName[64] = {};
    int32_t points = 0;
    int32_t won = 0;
    int32_t lost = 0;
    int32_t drawn = 0;
    int32_t fled = 0;
    template <class S> constexpr void fields(S& s) { s(nickName, points, won, lost, drawn, fled); }
};

uint16_t word(const std::string& bytes, std::size_t at)
{
    return static_cast<uint16_t>(static_cast<uint8_t>(bytes[at]) |
                                 static_cast<uint8_t>(bytes[at + 1]) << 8);
}

// Where the player sits, as the table sees him.
class Seat : public IConsoleSender
{
public:
    Seat()
        : m_console(static_cast<CConsoleClient*>(
              IConsoleClient::CreateConsoleClient(this, 0, false, false)))
    {
    }
    ~Seat() override
    {
        m_console->host()->reqRemoveUser(m_console->player(), 0, 0);
        tellResult();
        IConsoleClient::ReleaseConsoleClient(m_console);
    }
    Seat(const Seat&) = delete;
    Seat& operator=(const Seat&) = delete;

    void take(int id, const char* body, int length)
    {
        if (id == PlayerRecord::ID)
            sitDown(readRecord<PlayerRecord>(body, length));
        else
            m_console->ReceiveMessage(id, body, length);
        tellResult();
    }
    void passSecond()
    {
        m_console->OnTimer();
        tellResult();
    }

    int SendMsg(int id, const char* data, int length) override
    {
        for (const int number : {id, length}) {
            std::putchar(number & 0xff);
            std::putchar(number >> 8);
        }
        std::fwrite(data, 1, length, stdout);
        return 0;
    }
    void SetConsole(IConsoleClient*) override {}

private:
    void sitDown(const PlayerRecord& record)
    {
        m_books->score = record.points;
        m_books->games = {0, record.won, record.lost, record.drawn, record.fled};
        m_gamesTold = gameCount();
        m_record = record;
        m_console->player()->SetUsrNickName(record.nickName);
        m_console->player()->SetBooks(m_books);
        m_console->UserEnter(false);
    }

    int gameCount() const
    {
        return std::accumulate(m_books->games.begin(), m_books->games.end(), 0);
    }

    // The books change with each game, and only then.
    void tellResult()
    {
        if (gameCount() == m_gamesTold)
            return;
        m_gamesTold = gameCount();
        m_record.points = static_cast<int32_t>(m_books->score);
        m_record.won = m_books->games[TALLY::WON];
        m_record.lost = m_books->games[TALLY::LOST];
        m_record.drawn = m_books->games[TALLY::DRAWN];
        m_record.fled = m_books->games[TALLY::ESCAPED];
        char body[recordSize<PlayerRecord>()];
        SendMsg(PlayerRecord::ID, body, writeRecord(m_record, body));
    }

    CConsoleClient* m_console;
    std::shared_ptr<PlayerBooks> m_books = std::make_shared<PlayerBooks>();
    int m_gamesTold = 0;
    PlayerRecord m_record;
};

// Passes on the whole messages and keeps the rest.
void takeMessages(std::string& received, Seat& seat)
{
    while (received.size() >= kHeaderBytes) {
        const std::size_t end = kHeaderBytes + word(received, 2);
        if (received.size() < end)
            return;
        const std::string message = received.substr(0, end);
        received.erase(0, end);
        seat.take(word(message, 0), message.data() + kHeaderBytes,
                  static_cast<int>(end - kHeaderBytes));
    }
}

int millisecondsUntil(Clock::time_point time)
{
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(time - Clock::now());
    return left.count() > 0 ? static_cast<int>(left.count()) : 0;
}

} // namespace

int main(int argc, char** argv)
{
    const std::chrono::milliseconds second(argc > 1 ? std::atoi(argv[1]) : 1000);
    Seat seat;
    std::string received;
    auto nextSecond = Clock::now() + second;
    while (true) {
        std::fflush(stdout);
        pollfd input{STDIN_FILENO, POLLIN, 0};
        if (poll(&input, 1, millisecondsUntil(nextSecond)) > 0) {
            char bytes[4096];
            const ssize_t length = read(STDIN_FILENO, bytes, sizeof bytes);
            if (length <= 0)
                return 0;
            received.append(bytes, length);
            takeMessages(received, seat);
        }
        if (Clock::now() >= nextSecond) {
            nextSecond += second;
            seat.passSecond();
        }
    }
}
