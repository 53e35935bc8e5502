#pragma once

#include "SmartSocket.h"

#include <cstdint>
#include <string>

// A link of the table window's own to a game server, beside the one that the lobby has. Nothing
// opens it yet: attach the window to a socket as its listener, and the handshake begins with the
// connection. The connection ends with the link, and both with the window. The steps are those of
// SmartSocket. A window that never had such a link stands at STEP_LINKED, because its lobby has
// done all of this.
class GameServerLink : public BNL::ISocketListener
{
public:
    using enum SmartSocket::LinkStep;
    using enum SmartSocket::LinkStatus;

    GameServerLink() = default;
    GameServerLink(const GameServerLink&) = delete;
    GameServerLink& operator=(const GameServerLink&) = delete;
    ~GameServerLink() override;

    void OnSocketConnect(void* socket, int error) override;
    void OnSocketClose(void* socket, int error) override;
    void OnSocketReceive(void* socket, int error) override;

    // Sends what the step asks for. False for a step that there is none of.
    bool GotoLinkStep(uint32_t step);
    uint32_t GetLinkStep() const { return m_linkStep; }
    void ExitSocket() { GotoLinkStep(STEP_LEAVING); }
    // Call it often: sends a sign of life once a minute while linked.
    void ActiveCheckAct();

protected:
    // A packet that has its header. It is encrypted on its way.
    virtual int Send(char* packet, int length) = 0;
    // Puts the header, the body's length and the id, before a message.
    template <class Message> bool Send(const Message& message);

    virtual void OnReceivePacket(uint16_t id, const char* body, uint16_t length) = 0;
    // The server's part of the handshake. Answers that the step doesn't wait for are ignored.
    void takeAnswer(uint16_t id, const char* body, int length);

    virtual void OnLinkStatus(SmartSocket::LinkStatus status) = 0;
    virtual void OnClientVersion(uint32_t& version) = 0;
    // The place for the player's ids and his session.
    virtual void OnPlayerConnectReady(AGProtocol::V10::Game::GameClient::PlayerConnect&) {}
    virtual void OnPlayerConnectResult(int32_t result) = 0; // 0 accepted

private:
    void takeBytes(const char* bytes, int count);

    BNL::ISocket* m_socket = nullptr; // once it has been connected
    uint32_t m_linkStep = STEP_LINKED;
    std::string m_received; // not cut into packets yet
    // Seconds
    int32_t m_nextCheckAct = 0;
    int32_t m_linkedSince = 0;
};

template <class Message> bool GameServerLink::Send(const Message& message)
{
    constexpr int kHeader = 4;
    char packet[kHeader + sizeof message];
    bostream out;
    out.attach(packet, sizeof packet);
    out << uint16_t{0} << Message::ID << message;
    const int length = out.length();
    out.seekp(0);
    out << static_cast<uint16_t>(length - kHeader);
    Send(packet, length);
    return true;
}
