/*
 * Runs a Java program as a child process and talks to it through two pipes: orders go to its
 * standard input one a line, and the lines of its standard output come back as events. A reader
 * thread collects the events under a mutex while the test's thread polls them. The constructor
 * waits for the first line, which tells the ports, so writeSettings() can be used right after it.
 * The destructor closes the input, waits for the program and expects the exit code 0.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <functional>
#include <mutex>
#include <spawn.h>
#include <sstream>
#include <stdexcept>
#include <string>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

// The program that plays the platform's servers, on ports of its own.
class PeerProcess
{
public:
    PeerProcess()
    {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        int input[2], output[2];
        // The flag keeps the child from inheriting these descriptors; only the copies made by dup2
        // below stay open in it. If the child kept the writing end of its own input, it would
        // never see that input end.
        if (pipe2(input, O_CLOEXEC) || pipe2(output, O_CLOEXEC))
            throw std::runtime_error("no pipe");
        const std::string archive = (folder / "vodariro-peer.jar").string();
        const char* arguments[] = {"java",    "-jar",        archive.c_str(),
                                   "--ports", "0,0,0,0",     "--second",
                                   "100",     "--resources", SOURCE_FOLDER "/Resources",
                                   nullptr};
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, input[0], STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);
        // posix_spawnp returns the error number itself, 0 for success, and searches PATH for java.
        const int failure = posix_spawnp(&m_process, "java", &actions, nullptr,
                                         const_cast<char**>(arguments), environ);
        posix_spawn_file_actions_destroy(&actions);
        // The child's ends are closed here. With output[1] still open in this process, the reader
        // would never see the end of the output, and the join in end() would hang.
        close(input[0]);
        close(output[1]);
        if (failure)
            throw std::runtime_error("java can't be started");
        m_input = input[1];
        // Started in the body and not in the member list, because the thread uses the mutex and
        // the events, which are declared after it.
        m_reader = std::thread([this, output = output[0]] { read(output); });
        readPorts();
    }
    ~PeerProcess() { EXPECT_EQ(0, end()) << "see the lines with WRONG above"; }
    PeerProcess(const PeerProcess&) = delete;
    PeerProcess& operator=(const PeerProcess&) = delete;

    // The settings that ship with the game, with the ports of these servers. In the shell's data
    // folder they hide the originals.
    void writeSettings(const std::filesystem::path& dataFolder) const
    {
        std::ifstream shipped(SOURCE_FOLDER "/Resources/LobbyData.json");
        std::string text{std::istreambuf_iterator<char>(shipped), {}};
        // Each occurrence of the digits is replaced, wherever it stands in the text. Stepping on
        // by one after a replacement keeps the loop finite even when the new port equals the old
        // one.
        for (const auto& [port, own] :
             {std::pair(std::string("14008"), m_ports[0]), {"18080", m_ports[3]}})
            for (size_t at = 0; (at = text.find(port, at)) != std::string::npos; ++at)
                text.replace(at, port.size(), std::to_string(own));
        std::filesystem::create_directories(dataFolder / "Resources");
        std::ofstream(dataFolder / "Resources/LobbyData.json") << text;
    }

    // Faults and other orders, as the program's head describes them. In force on return.
    void order(const std::string& command)
    {
        const std::string line = command + "\n";
        // Counted before the order is written, since the reply may arrive at once. If the same
        // order was told once before, the wait is for the second time.
        const int times = timesTold("order " + command);
        if (write(m_input, line.data(), line.size()) != static_cast<ssize_t>(line.size()))
            ADD_FAILURE() << "the servers are gone";
        if (!waitFor([&] { return timesTold("order " + command) > times; }))
            ADD_FAILURE() << "the servers don't follow: " << command;
    }

    int timesTold(const std::string& event)
    {
        // The mutex isn't recursive, so this must not be called by code that already holds it.
        const std::lock_guard lock(m_mutex);
        return static_cast<int>(std::ranges::count(m_events, event));
    }
    bool hasComplained()
    {
        const std::lock_guard lock(m_mutex);
        return m_hasComplained;
    }

private:
    // Plain reading: a stream would stay locked while it waits, and others want to flush them all.
    void read(int output)
    {
        std::string text;
        char bytes[4096];
        for (ssize_t length; (length = ::read(output, bytes, sizeof bytes)) > 0;) {
            text.append(bytes, length);
            // A read may end in the middle of a line: from "a 1\nb" the line "a 1" is taken and
            // "b" stays until the rest comes. An end without a line break is dropped.
            for (size_t end; (end = text.find('\n')) != std::string::npos; text.erase(0, end + 1))
                take(text.substr(0, end));
        }
        close(output);
    }
    void take(const std::string& event)
    {
        const std::lock_guard lock(m_mutex);
        m_events.push_back(event);
        // Printed at once as well as kept, because the destructor's message sends the reader to
        // these lines.
        if (event.starts_with("WRONG")) {
            m_hasComplained = true;
            std::fprintf(stderr, "%s\n", event.c_str());
        }
    }

    static bool waitFor(const std::function<bool()>& condition)
    {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        // No lock is held here, so the reader can add events between the checks; a condition that
        // looks at them locks for itself.
        while (!condition()) {
            if (std::chrono::steady_clock::now() > end)
                return false;
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return true;
    }

    void readPorts()
    {
        const auto hasStarted = [this] {
            const std::lock_guard lock(m_mutex);
            return !m_events.empty();
        };
        if (!waitFor(hasStarted)) {
            // This doesn't throw: the test is marked as failed and goes on with all ports 0.
            ADD_FAILURE() << "the servers don't start";
            return;
        }
        const std::lock_guard lock(m_mutex);
        // The first line is a word and four numbers: after "x 4001 4002 4003 4004", m_ports[3] is
        // 4004.
        std::istringstream ready(m_events.front());
        std::string word;
        ready >> word;
        for (int& port : m_ports)
            ready >> port;
    }

    // The exit code.
    int end()
    {
        // The end of its input is the only sign to stop that the program gets before it is killed.
        close(m_input);
        int status = -1;
        // With WNOHANG the result is 0 while the child still runs, so anything else ends the wait.
        if (!waitFor([&] { return waitpid(m_process, &status, WNOHANG) != 0; })) {
            kill(m_process, SIGKILL);
            waitpid(m_process, &status, 0);
        }
        // Joined after the child is gone, when its end of the pipe has closed and the reader's
        // loop can finish. A thread that is still joinable when destroyed would terminate the test
        // program.
        m_reader.join();
        // A child ended by a signal, such as the SIGKILL above, has no exit code; -1 makes the
        // destructor's check fail.
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

    pid_t m_process = 0;
    int m_input = -1;
    int m_ports[4] = {};
    std::thread m_reader;
    std::mutex m_mutex;
    std::vector<std::string> m_events;
    bool m_hasComplained = false;
};
