#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdint>
#include <stdexcept>
#include <string>

// A server on this machine that takes one connection after another, each by a call of the test.
class LoopbackServer
{
public:
    // The system gives free ports above 32767 here.
    explicit LoopbackServer(int mostWaiting = 8)
    {
        limitWaiting(m_listening);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(m_listening, reinterpret_cast<sockaddr*>(&address), size) ||
            listen(m_listening, mostWaiting) ||
            getsockname(m_listening, reinterpret_cast<sockaddr*>(&address), &size))
            throw std::runtime_error("no port on the loopback address");
        m_port = ntohs(address.sin_port);
    }
    ~LoopbackServer() { ::close(m_listening); }
    LoopbackServer(const LoopbackServer&) = delete;
    LoopbackServer& operator=(const LoopbackServer&) = delete;

    uint16_t port() const { return m_port; }
    std::string address() const { return "http://127.0.0.1:" + std::to_string(m_port); }

    class Peer
    {
    public:
        explicit Peer(int socket) : m_socket(socket) { limitWaiting(m_socket); }
        ~Peer() { close(); }
        Peer(const Peer&) = delete;
        Peer& operator=(const Peer&) = delete;

        void send(const std::string& bytes)
        {
            if (::send(m_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL) !=
                static_cast<ssize_t>(bytes.size()))
                throw std::runtime_error("the client has gone");
        }
        // Up to and with the end text, or what came before the client closed.
        std::string receiveUntil(const std::string& end)
        {
            std::string bytes;
            char byte;
            while (!bytes.ends_with(end) && recv(m_socket, &byte, 1, 0) == 1)
                bytes += byte;
            return bytes;
        }
        bool isClosedByClient()
        {
            char byte;
            return recv(m_socket, &byte, 1, 0) == 0;
        }
        void close()
        {
            if (m_socket >= 0)
                ::close(m_socket);
            m_socket = -1;
        }

    private:
        int m_socket;
    };

    Peer accept() { return Peer(::accept(m_listening, nullptr, nullptr)); }

private:
    // A client that doesn't come or doesn't speak fails the test, not hangs it.
    static void limitWaiting(int socket)
    {
        const timeval limit{10, 0};
        setsockopt(socket, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
    }

    int m_listening = socket(AF_INET, SOCK_STREAM, 0);
    uint16_t m_port = 0;
};

// Its queue is full: the system doesn't answer who calls now.
class BusyServer
{
public:
    BusyServer()
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(port());
        for (const int waiting : m_waiting)
            connect(waiting, reinterpret_cast<sockaddr*>(&address), sizeof address);
    }
    ~BusyServer()
    {
        for (const int waiting : m_waiting)
            ::close(waiting);
    }
    BusyServer(const BusyServer&) = delete;
    BusyServer& operator=(const BusyServer&) = delete;

    uint16_t port() const { return m_server.port(); }

private:
    static int caller() { return socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0); }

    const LoopbackServer m_server{0};
    const int m_waiting[3] = {caller(), caller(), caller()};
};
