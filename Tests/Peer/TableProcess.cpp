// TableProcess [milliseconds]
//
// A table with three robots for a player outside this process. Messages go both ways as {id 16
// bits, length 16 bits, body}, in on the standard input, out on the standard output. A second at
// the table takes as many milliseconds as given, 1000 unless told otherwise. The end of the input
// ends the program.

#include "IConsoleClient.h"

#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <string>

namespace {

using Clock = std::chrono::steady_clock;

constexpr std::size_t kHeaderBytes = 4;

uint16_t word(const std::string& bytes, std::size_t at)
{
    return static_cast<uint16_t>(static_cast<uint8_t>(bytes[at]) |
                                 static_cast<uint8_t>(bytes[at + 1]) << 8);
}

class Output : public IConsoleSender
{
public:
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
};

// Passes on the whole messages and keeps the rest.
void takeMessages(std::string& received, IConsoleClient& console)
{
    while (received.size() >= kHeaderBytes) {
        const std::size_t end = kHeaderBytes + word(received, 2);
        if (received.size() < end)
            return;
        const std::string message = received.substr(0, end);
        received.erase(0, end);
        console.ReceiveMessage(word(message, 0), message.data() + kHeaderBytes,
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
    Output output;
    IConsoleClient* console = IConsoleClient::CreateConsoleClient(&output, 0, false, false);
    console->UserEnter(false);

    std::string received;
    auto nextSecond = Clock::now() + second;
    while (true) {
        std::fflush(stdout);
        pollfd input{STDIN_FILENO, POLLIN, 0};
        if (poll(&input, 1, millisecondsUntil(nextSecond)) > 0) {
            char bytes[4096];
            const ssize_t length = read(STDIN_FILENO, bytes, sizeof bytes);
            if (length <= 0)
                break;
            received.append(bytes, length);
            takeMessages(received, *console);
        }
        if (Clock::now() >= nextSecond) {
            nextSecond += second;
            console->OnTimer();
        }
    }
    IConsoleClient::ReleaseConsoleClient(console);
}
