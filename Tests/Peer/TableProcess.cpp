// TableProcess [milliseconds]
//
// A table with three robots for a player outside this process. Messages go both ways as {id 16
// bits, length 16 bits, body}, in on the standard input, out on the standard output. Message 0 in
// is the player's record and brings him to the table; message 0 out is what has changed in it,
// after each hand and when he leaves. A second at the table takes as many milliseconds as given,
// 1000 unless told otherwise. The end of the input ends the program: the player has left, and flees
// if a hand is running.

#include "TestServer.h"

#include "TableMessages.h"

#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <string>
#include <utility>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::size_t kHeaderBytes = 4;

struct BooksRecord : SubRecord<BooksRecord>
{
    int32_t points = 0;
    int32_t won = 0;
    int32_t lost = 0;
    int32_t drawn = 0;
    int32_t fled = 0;
    template <class S> constexpr void fields(S& s) { s(points, won, lost, drawn, fled); }
};

struct PlayerRecord : ProtocolRecord<PlayerRecord, 0>
{
    char nickName[64] = {};
    int32_t number = 0;
    uint8_t sex = 0;
    BooksRecord books;
    template <class S> constexpr void fields(S& s) { s(nickName, number, sex, books); }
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
        tellChange();
        IConsoleClient::ReleaseConsoleClient(m_console);
    }
    Seat(const Seat&) = delete;
    Seat& operator=(const Seat&) = delete;

    void take(int id, const char* body, int length)
    {
        if (id == PlayerRecord::ID)
            sitDown(readRecord<PlayerRecord>(body, length));
        else if (id != msgRobotLevel::ID) // the table takes him for a player at his own one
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
        const BooksRecord& books = record.books;
        m_books->score = books.points;
        m_books->games = {0, books.won, books.lost, books.drawn, books.fled};
        m_told = *m_books;
        CPlayer* player = m_console->player();
        player->SetUsrNickName(record.nickName);
        player->SetNumberID(record.number);
        player->SetSex(record.sex);
        player->SetBooks(m_books);
        m_console->UserEnter(false);
    }

    // The books change with each game, and only then.
    void tellResult()
    {
        if (m_books->games != m_told.games)
            tellChange();
    }
    void tellChange()
    {
        const PlayerBooks told = std::exchange(m_told, *m_books);
        const auto more = [&](int result) { return m_books->games[result] - told.games[result]; };
        BooksRecord change;
        change.points = static_cast<int32_t>(m_books->score - told.score);
        change.won = more(TALLY::WON);
        change.lost = more(TALLY::LOST);
        change.drawn = more(TALLY::DRAWN);
        change.fled = more(TALLY::ESCAPED);
        char body[recordSize<BooksRecord>()];
        SendMsg(PlayerRecord::ID, body, writeRecord(change, body));
    }

    CConsoleClient* m_console;
    std::shared_ptr<PlayerBooks> m_books = std::make_shared<PlayerBooks>();
    PlayerBooks m_told;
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
            // A robot answers a second later: what the player has done is seen first.
            nextSecond = Clock::now() + second;
        }
        if (Clock::now() >= nextSecond) {
            nextSecond += second;
            seat.passSecond();
        }
    }
}
