#pragma once

#include "AgEncrypt.h"
#include "BaseRecords.h"
#include "ISocket.h"
#include "TimerInvoke.h"

#include <cstdint>
#include <list>
#include <memory>

class ILobby;

// The lobby that owns the sessions.
extern ILobby* g_ILobby;

// A received packet. The body is encrypted until it is handed over.
struct PACKET
{
    static constexpr uint32_t LONGEST_BODY = 16384;

    uint16_t id = 0;
    uint16_t length = 0;
    char body[LONGEST_BODY] = {};
};

// Bytes that came and were not cut into packets yet. Grows by whole steps and never shrinks.
template <unsigned Step> class BufferBlock
{
public:
    // The bytes taken: all, or 0 when there is no memory for them.
    uint32_t Insert(const char* bytes, uint32_t count);
    uint32_t GetBound() const { return m_held; }
    char* Front() { return m_data.get(); }
    void Shift(uint32_t count);
    void Clean() { m_held = 0; }
    // More room, the held bytes stay.
    bool IncLimit(uint32_t count);

private:
    std::unique_ptr<char[]> m_data;
    uint32_t m_capacity = 0;
    uint32_t m_held = 0;
};

extern template class BufferBlock<2048u>;

// A session with one of the platform's servers: packets over the game's one connection, and the
// handshake that begins it. The lobby and the room session say what they want to send and what an
// answer means by overriding the On... operations.
//
// The connection belongs to the session that linked it last. An earlier one is put into link
// step 0 then and can neither send nor close anything any more.
class SmartSocket : public BNL::ISocketListener, public TimerListern
{
public:
    enum LinkStatus { LINK_CONNECTED = 0, LINK_FAILED = 1, LINK_CLOSED = 2 };
    enum LinkStep : uint32_t {
        STEP_NOT_LINKED = 0, // packets are ignored
        STEP_ENCRYPT_VERSION = 1,
        STEP_KEY = 2,
        STEP_CLIENT_VERSION = 3,
        STEP_PLAYER = 4,
        STEP_LINKED = 5,
        STEP_LEAVING = 6,
    };

    SmartSocket() = default;
    SmartSocket(const SmartSocket&) = delete;
    SmartSocket& operator=(const SmartSocket&) = delete;
    ~SmartSocket() override;

    bool InitSocket();
    // Reports by OnSocketConnect before it returns.
    int LinkSocket(uint16_t port, const char* host);
    // Does what the step asks for, then enters it. False for a step that there is none of.
    bool GotoLinkStep(uint32_t step, uint32_t = 0, uint32_t = 0);
    uint32_t GetLinkStep() const { return m_linkStep; }
    void CancleRequest() { GotoLinkStep(STEP_NOT_LINKED); }
    int ExitSocket();
    void setLobbyListener(ILobby* lobby);
    // Call it often: sends a sign of life once a minute while linked.
    void ActiveCheckAct();

    // Frames, encrypts and sends one record.
    template <class Message> int Send(const Message& message);
    // The same for a packet that has its header already.
    int SendPacketWithEncrypt(char* packet, int length);
    int Send(const unsigned char* bytes, int length);

    void onDataArrived(void* bytes, int count, int flag) override;
    void OnSocketReceive(void* socket, int result) override;
    void OnSocketSend(void*, int) override {}
    void OnSocketAccept(void*, int) override {}
    void OnSocketConnect(void* socket, int result) override;
    void OnSocketClose(void* socket, int result) override;
    void sendHeartBeat() final;

protected:
    static constexpr uint32_t HEADER_SIZE = 4;

    // Every 10 seconds while there is a link.
    virtual void OnHeartBeat() {}
    // Somebody waits for the server. When it then stays silent for half a minute, the link counts
    // as closed. So it does without anybody when the server has answered a sign of life before.
    virtual bool AwaitsAnswer() const { return false; }

    virtual void OnLinkStatus(LinkStatus) {}
    void OnEncryptVersion(uint32_t& version) { version = 1; }
    virtual void OnClientVersion(uint32_t& version) { version = 1; }
    virtual void OnPlayerConnectReady(AGProtocol::V10::Game::GameClient::PlayerConnect&) {}
    virtual void OnPlayerConnectResult(int32_t /*result*/) {}
    virtual void OnPrintErrorInfo(const char* /*format*/, ...) {}
    virtual void OnPacketFromServer(uint16_t /*type*/, const char* /*data*/, uint16_t /*length*/) {}
    virtual void OnPlayerLeaveEx() {}
    virtual void OnPrintProtocol(const char* /*name*/, int16_t /*id*/, const char* /*body*/,
                                 int /*length*/)
    {
    }
    // An override has to keep its first two steps: nothing in link step 0, then OnPacketDecrypt.
    // What a stream throws while the body is read costs that packet only.
    virtual void OnReceivePacket(uint16_t id, const char* body, uint16_t length);
    virtual void OnPacketEncryptVer(const char* body, int length);
    virtual void OnPacketCheckAct(const char*, int) { m_answersBeats = true; }
    virtual void OnPacketRespKey(const char* body, int length);
    virtual void OnPacketRespCheckClientVer(const char* body, int length);
    void OnPacketRespPlayerConnect(const char* body, int length);
    virtual void OnPacketServerToClient(const char* body, int length);
    void OnPacketPlayerLeaveEx(const char*, int) { OnPlayerLeaveEx(); }
    virtual void OnPacketBatchProtocol(const char*, int) {}
    virtual void OnPacketDefault(int16_t /*id*/, const char* /*body*/, int /*length*/) {}

    void OnPacketEncrypt(char* body, int length) const;
    // In place: the body is always one of our own packets.
    void OnPacketDecrypt(const char* body, int length) const;

    std::unique_ptr<PACKET> GetSleepPacket();
    void RecycleSleepPacket(std::unique_ptr<PACKET> packet);
    void PushReadyPacket(std::unique_ptr<PACKET> packet);
    void ClearReadyPackets();
    void BuildReadyPackets();
    void ParseReadyPackets();
    void ReleasePackets();

    BNL::ISocket* m_socket = nullptr;
    CAgEncrypt m_cipher;
    ILobby* m_lobby = nullptr;

private:
    bool ownsConnection() const { return m_socket && s_owner == this; }
    void takeConnection();
    void leaveConnection();
    void takeBytes(const char* bytes, int count);
    void sendFramed(bostream& out);

    static SmartSocket* s_owner;

    std::list<std::unique_ptr<PACKET>> m_sleeping;
    std::list<std::unique_ptr<PACKET>> m_ready;
    uint32_t m_linkStep = STEP_NOT_LINKED;
    char m_sendBuffer[PACKET::LONGEST_BODY];
    BufferBlock<2048u> m_received;
    int32_t m_nextCheckAct = 0; // seconds
    int32_t m_linkedSince = 0;
    int m_silentBeats = 0; // since the server was heard last
    bool m_answersBeats = false;
    // Set while a packet is being handled: a handler may end in the session's destruction.
    bool* m_destroyed = nullptr;
};

template <class Message> int SmartSocket::Send(const Message& message)
{
    // On the wire a message is never longer than in memory.
    static_assert(HEADER_SIZE + sizeof message <= sizeof m_sendBuffer);
    bostream out;
    out.attach(m_sendBuffer, HEADER_SIZE + sizeof message);
    out << uint16_t(0) << Message::ID << message;
    sendFramed(out);
    return 1;
}
