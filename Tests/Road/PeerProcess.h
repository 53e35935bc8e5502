/*
 * Starts a Java program as a child process, with one pipe to its standard input for orders and one
 * from its standard output for what it tells. A thread of its own collects those lines, and the
 * mutex guards them while the test counts events or asks for complaints. The constructor returns
 * after the first line has given the ports. The destructor closes the input, waits for the
 * program's end and expects exit code 0.
 */
#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <spawn.h>
#include <sstream>
#include <stdexcept>
#include <string>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

// The program that plays the platform's servers, on ports of its own.
class PeerProcess
{
public:
    PeerProcess()
    {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path();
        int input[2], output[2];
        // With O_CLOEXEC the child gets only the two ends that dup2 copies to its standard
        // streams. If it also inherited the writing end of its own input, it would not see that
        // input end when close() is called here.
        if (pipe2(input, O_CLOEXEC) || pipe2(output, O_CLOEXEC))
            throw std::runtime_error("no pipe");
        std::vector<std::string> words = {"java",
                                          "-jar",
                                          (folder / "vodariro-peer.jar").string(),
                                          "--ports",
                                          "0,0,0,0",
                                          "--resources",
                                          SOURCE_FOLDER "/Resources",
                                          "--second",
                                          "20"};
        std::vector<char*> arguments;
        // By reference, because the pointers have to lead into the strings of words, not into
        // copies.
        for (std::string& word : words)
            arguments.push_back(word.data());
        arguments.push_back(nullptr);
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, input[0], STDIN_FILENO);
        posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);
        const int failure =
            posix_spawnp(&m_process, "java", &actions, nullptr, arguments.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        close(input[0]);
        // If this end stayed open here, read() would find no end of file after the child's exit,
        // and the join in end() would hang.
        close(output[1]);
        if (failure)
            throw std::runtime_error("java can't be started");
        m_input = input[1];
        // Started in the body, when the mutex and the list, which are declared after m_reader,
        // already exist.
        m_reader = std::thread([this, file = fdopen(output[0], "r")] { read(file); });
        waitUntilReady();
    }
    ~PeerProcess() { EXPECT_EQ(0, end()) << "see the lines with WRONG above"; }
    PeerProcess(const PeerProcess&) = delete;
    PeerProcess& operator=(const PeerProcess&) = delete;

    int lobbyPort() const { return m_ports[0]; }
    int webPort() const { return m_ports[3]; }

    // Faults and other orders, as the program's head describes them.
    void order(const std::string& command)
    {
        const std::string line = command + "\n";
        if (write(m_input, line.data(), line.size()) != static_cast<ssize_t>(line.size()))
            ADD_FAILURE() << "the servers are gone";
    }

    // Counts whole lines since the start. Nothing is taken out, so an old event still counts.
    int timesTold(const std::string& event)
    {
        const std::lock_guard lock(m_mutex);
        return static_cast<int>(std::ranges::count(m_events, event));
    }
    bool hasTold(const std::string& event) { return timesTold(event) > 0; }
    bool hasComplained()
    {
        const std::lock_guard lock(m_mutex);
        return m_hasComplained;
    }

private:
    void read(FILE* file)
    {
        char line[4096];
        while (std::fgets(line, sizeof line, file)) {
            const std::lock_guard lock(m_mutex);
            // "ready\n" keeps its first 5 characters. For an empty line npos + 1 is 0, which gives
            // an empty string.
            m_events.emplace_back(line, std::string(line).find_last_not_of('\n') + 1);
            if (m_events.back().starts_with("WRONG")) {
                m_hasComplained = true;
                std::fputs(line, stderr);
            }
        }
        std::fclose(file);
    }

    void waitUntilReady()
    {
        for (int i = 0; i < 2000; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            const std::lock_guard lock(m_mutex);
            if (m_events.empty())
                continue;
            // The first line is a word and four numbers: after "ready 11 12 13 14" lobbyPort() is
            // 11 and webPort() is 14.
            std::istringstream ready(m_events.front());
            std::string word;
            ready >> word;
            for (int& port : m_ports)
                ready >> port;
            return;
        }
        ADD_FAILURE() << "the servers don't start";
    }

    // The exit code.
    int end()
    {
        close(m_input);
        // The program has 500 times 10 ms, about 5 seconds, before it is killed. The -1 doesn't
        // count as a normal exit, so a killed program makes end() return -1.
        int status = -1;
        for (int i = 0; i < 500 && waitpid(m_process, &status, WNOHANG) == 0; ++i) {
            if (i == 499)
                kill(m_process, SIGKILL);
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        m_reader.join();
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
