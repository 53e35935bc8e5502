/*
 * Runs a session with a server over a connection that one session at a time owns. After a
 * successful connect, each accepted answer calls GotoLinkStep, which sends the next request:
 * encryption version, key, client version, player, and then the link stands. Arriving bytes gather
 * in m_received; BuildReadyPackets cuts them into packets, and ParseReadyPackets has each
 * decrypted and handed to its handler. A timer sends heartbeats and ends a connection that stays
 * silent. A failed or closed connection leads back to STEP_NOT_LINKED, which drops what was
 * received and restores the default keys.
 */
#include "SmartSocket.h"

#include "Log.h"
#include "ProtocolNames.h"
#include "TickCount.h"

#include <algorithm>
#include <cstring>
#include <new>
#include <utility>

using namespace AGProtocol::V10;

ILobby* g_ILobby = nullptr;
SmartSocket* SmartSocket::s_owner = nullptr;

namespace {

constexpr int kReadSize = 2048;
constexpr int kCheckActSeconds = 60;
constexpr int kMostSilentBeats = 3;

// Both headers end with the body's length and the packet's id. In the long one a word of zero
// stands before them.
constexpr uint32_t kLongHeaderSize = 6;

uint16_t wordAt(const char* bytes)
{
    bistream in;
    in.attach(bytes, 2);
    uint16_t word;
    in >> word;
    return word;
}

void logUnreadable(uint16_t id, const char* fault, int code)
{
    engine::logf("Packet %d cannot be read and is dropped: %s %d", id, fault, code);
}

} // namespace

// Appends the bytes and returns count, or 0 if the block can't grow, in which case nothing was
// added. An empty insert also gives 0, which is why takeBytes turns those away first.
template <unsigned Step> uint32_t BufferBlock<Step>::Insert(const char* bytes, uint32_t count)
{
    const uint32_t room = m_capacity - m_held;
    if (room < count) {
        // Grows by whole steps, in 64 bits so that the sum below can't wrap. With a step of 2048,
        // 48 bytes free and 100 to add, 52 are missing and 52 / 2048 + 1 gives one step.
        const uint64_t missing = (static_cast<uint64_t>(count - room) / Step + 1) * Step;
        if (missing + m_capacity > UINT32_MAX || !IncLimit(static_cast<uint32_t>(missing)))
            return 0;
    }
    std::copy_n(bytes, count, m_data.get() + m_held);
    m_held += count;
    return count;
}

template <unsigned Step> void BufferBlock<Step>::Shift(uint32_t count)
{
    if (count == 0)
        return;
    const uint32_t left = m_held - std::min(count, m_held);
    // The ranges can overlap, hence memmove. With 10 bytes held and a count of 4, the last 6 move
    // to the front; a count above what is held empties the block.
    std::memmove(m_data.get(), m_data.get() + m_held - left, left);
    m_held = left;
}

template <unsigned Step> bool BufferBlock<Step>::IncLimit(uint32_t count)
{
    std::unique_ptr<char[]> larger(new (std::nothrow) char[m_capacity + count]);
    if (!larger)
        return false;
    // The old block is given up only after the copy, so a failed allocation loses nothing.
    // Pointers obtained from Front() are invalid afterwards.
    std::copy_n(m_data.get(), m_held, larger.get());
    m_data = std::move(larger);
    m_capacity += count;
    return true;
}

// The template's bodies are in this file, so a block with another step needs its own line here.
template class BufferBlock<2048u>;

SmartSocket::~SmartSocket()
{
    // Tells a ParseReadyPackets that is still running further up the stack not to touch this
    // object again.
    if (m_destroyed)
        *m_destroyed = true;
    // Must come before the socket is released, because leaving the link still closes it.
    GotoLinkStep(STEP_NOT_LINKED);
    if (ownsConnection()) {
        m_socket->AttachListener(nullptr);
        BNL::ISocket::ReleaseSocket(m_socket);
        s_owner = nullptr;
    }
}

bool SmartSocket::InitSocket()
{
    m_socket = BNL::ISocket::CreateSocket();
    return m_socket != nullptr;
}

int SmartSocket::LinkSocket(uint16_t port, const char* host)
{
    if (!m_socket)
        return 1;
    takeConnection();
    m_socket->Connect(port, host);
    return 1;
}

// Nothing of an earlier link may reach the new one, whoever had it.
void SmartSocket::takeConnection()
{
    // This may be the same object, linking a second time. The former owner has to leave while it
    // still owns the connection, or it would not close it.
    SmartSocket* former = s_owner;
    if (former)
        former->GotoLinkStep(STEP_NOT_LINKED);
    s_owner = this;
    m_socket->AttachListener(this);
}

void SmartSocket::leaveConnection()
{
    m_socket->Close();
    // A connect still under way also has this step. Its socket is closed above, but its heartbeat
    // timer has not been started yet.
    if (m_linkStep == STEP_NOT_LINKED)
        return;
    TimerInvoke::stopHeartBeat();
    TimerInvoke::Release();
}

void SmartSocket::sendHeartBeat()
{
    if (m_linkStep == STEP_NOT_LINKED)
        return;
    // Counts only while an answer is due or the server is known to answer beats. takeBytes sets
    // the count back to 0, so three beats in a row may pass in silence and the fourth closes the
    // connection.
    if ((AwaitsAnswer() || m_answersBeats) && ++m_silentBeats > kMostSilentBeats) {
        engine::log("The server has fallen silent: the connection is closed");
        OnSocketClose(m_socket, 1);
        return;
    }
    OnHeartBeat();
}

bool SmartSocket::GotoLinkStep(uint32_t step, uint32_t, uint32_t)
{
    switch (step) {
    case STEP_NOT_LINKED:
        if (ownsConnection())
            leaveConnection();
        m_received.Clean();
        ClearReadyPackets();
        m_cipher.setDefaultAesKey();
        m_cipher.setDefaultRc4Key();
        break;
    case STEP_ENCRYPT_VERSION: {
        EncryptVer request;
        OnEncryptVersion(request.version);
        // The version request has to go out under the default key, since the server's own key
        // arrives only with RespKey.
        m_cipher.setDefaultAesKey();
        m_cipher.setDefaultRc4Key();
        Send(request);
        break;
    }
    case STEP_KEY:
        Send(Encrypt::ReqKey());
        break;
    case STEP_CLIENT_VERSION: {
        ReqCheckClientVer request;
        OnClientVersion(request.version);
        Send(request);
        break;
    }
    case STEP_PLAYER: {
        Game::GameClient::PlayerConnect request;
        OnPlayerConnectReady(request);
        Send(request);
        break;
    }
    case STEP_LINKED:
        m_linkedSince = GetCurrentSecond();
        break;
    case STEP_LEAVING:
        Send(Game::GameClient::PlayerLeave());
        break;
    default:
        return false;
    }
    // Set last, so that leaveConnection can still see which step is being left. An unknown step
    // returns above and changes nothing.
    m_linkStep = step;
    return true;
}

int SmartSocket::ExitSocket()
{
    GotoLinkStep(STEP_LEAVING);
    return 1;
}

void SmartSocket::setLobbyListener(ILobby* lobby)
{
    m_lobby = g_ILobby = lobby;
}

void SmartSocket::ActiveCheckAct()
{
    const int32_t now = GetCurrentSecond();
    const int32_t wait = m_nextCheckAct - now; // more than a minute: the clock was set or wrapped
    // Nothing is sent while wait is between 0 and 60. Sent at second 1000, the next is due from
    // 1061, when wait is -1.
    if (m_linkStep != STEP_LINKED || (wait >= 0 && wait <= kCheckActSeconds))
        return;
    m_nextCheckAct = now + kCheckActSeconds;
    CheckAct sign;
    sign.minutesOnline = static_cast<int16_t>((now - m_linkedSince) / 60);
    Send(sign);
}

// The header's length is known once the body is written.
void SmartSocket::sendFramed(bostream& out)
{
    const int length = out.length();
    // Goes back to the first word, which holds the length of the body alone, without the header.
    out.seekp(0);
    out << static_cast<uint16_t>(length - HEADER_SIZE);
    SendPacketWithEncrypt(m_sendBuffer, length);
}

int SmartSocket::SendPacketWithEncrypt(char* packet, int length)
{
    if (length < static_cast<int>(HEADER_SIZE))
        return 0;
    // Only the body is encrypted: the receiver needs the length and id before it can decrypt. This
    // happens in place, so the same buffer must not be passed in twice.
    OnPacketEncrypt(packet + HEADER_SIZE, length - HEADER_SIZE);
    return Send(reinterpret_cast<unsigned char*>(packet), length);
}

int SmartSocket::Send(const unsigned char* bytes, int length)
{
    return ownsConnection() ? m_socket->Send(reinterpret_cast<const char*>(bytes), length, 0) : 0;
}

void SmartSocket::OnPacketEncrypt(char* body, int length) const
{
    auto* bytes = reinterpret_cast<uint8_t*>(body);
    m_cipher.encrypt(bytes, bytes, length, CAgEncrypt::_gAesIV.data(), 0);
}

void SmartSocket::OnPacketDecrypt(const char* body, int length) const
{
    // Decrypts in place despite the const, so body must point to writable memory, as a PACKET's
    // body does.
    auto* bytes = reinterpret_cast<uint8_t*>(const_cast<char*>(body));
    m_cipher.decrypt(bytes, bytes, length, CAgEncrypt::_gAesIV.data(), 0);
}

void SmartSocket::OnSocketConnect(void*, int result)
{
    if (result == 0) {
        // These belong to one connection, so they are reset before the first beat can come.
        m_silentBeats = 0;
        m_answersBeats = false;
        TimerInvoke::setListerner(this);
        TimerInvoke::startHeartBeat();
    }
    GotoLinkStep(result == 0 ? STEP_ENCRYPT_VERSION : STEP_NOT_LINKED);
    OnLinkStatus(result == 0 ? LINK_CONNECTED : LINK_FAILED);
}

void SmartSocket::OnSocketClose(void*, int)
{
    GotoLinkStep(STEP_NOT_LINKED);
    OnLinkStatus(LINK_CLOSED);
}

void SmartSocket::OnSocketReceive(void*, int result)
{
    if (result != 0 || !m_socket)
        return;
    char bytes[kReadSize] = {};
    takeBytes(bytes, m_socket->Recv(bytes, sizeof bytes, 0));
}

void SmartSocket::onDataArrived(void* bytes, int count, int flag)
{
    if (flag == 0)
        takeBytes(static_cast<const char*>(bytes), count);
}

void SmartSocket::takeBytes(const char* bytes, int count)
{
    if (count <= 0)
        return;
    m_silentBeats = 0;
    // A read may end in the middle of a packet or hold several, so the bytes are collected before
    // they are cut up.
    if (m_received.Insert(bytes, count) == 0) {
        // With a gap in the stream no later packet could be read.
        engine::log("No memory for what the server sent: the connection is closed");
        OnSocketClose(m_socket, 1);
        return;
    }
    BuildReadyPackets();
    ParseReadyPackets();
}

void SmartSocket::BuildReadyPackets()
{
    while (m_received.GetBound() >= HEADER_SIZE) {
        const char* front = m_received.Front();
        // With the words 0, 12 and an id, the header is 6 bytes, the length is read at offset 2,
        // the id at 4, and the packet takes 18 bytes. In a short header they are at 0 and 2.
        const uint32_t header = wordAt(front) == 0 ? kLongHeaderSize : HEADER_SIZE;
        if (m_received.GetBound() < header)
            return;
        const uint16_t length = wordAt(front + header - 4);
        const uint16_t id = wordAt(front + header - 2);
        // The rest has not arrived yet. What is there stays in the block until the next read.
        if (m_received.GetBound() < header + length)
            return;
        if (header == kLongHeaderSize)
            engine::log(std::string(55, '!'));
        if (length > PACKET::LONGEST_BODY) {
            engine::logf("Packet %d is too long and is skipped: %d bytes", id, length);
        } else {
            std::unique_ptr<PACKET> packet = GetSleepPacket();
            // A reused packet still holds its last body, which would otherwise show behind a
            // shorter one.
            std::memset(packet->body, 0, sizeof packet->body);
            packet->id = id;
            packet->length = length;
            std::copy_n(front + header, length, packet->body);
            PushReadyPacket(std::move(packet));
        }
        // Also done for a skipped packet, so that the next header is at the front. This moves the
        // bytes, so front has to be fetched again.
        m_received.Shift(header + length);
    }
}

// A handler may leave the link, begin a new one or destroy the session: the packet belongs to
// this loop while it is handled, and the lists may be empty afterwards.
void SmartSocket::ParseReadyPackets()
{
    bool destroyed = false;
    // A handler can lead back into this method. The inner call puts its own flag in place, keeps
    // the outer one, and either passes the news on or restores it at the end.
    bool* const outer = std::exchange(m_destroyed, &destroyed);
    while (!m_ready.empty()) {
        std::unique_ptr<PACKET> packet = std::move(m_ready.front());
        m_ready.pop_front();
        engine::logf("Received Data XYID : %d  length : %d", packet->id, packet->length);
        try {
            OnReceivePacket(packet->id, packet->body, packet->length);
        } catch (const biosexception& error) {
            logUnreadable(packet->id, "biosexception", error.code());
        } catch (const agproexception& error) {
            logUnreadable(packet->id, "agproexception", error.code());
        }
        // The object is gone: from here only locals may be used, and the packet is freed with
        // them.
        if (destroyed) {
            if (outer)
                *outer = true;
            return;
        }
        RecycleSleepPacket(std::move(packet));
    }
    m_destroyed = outer;
}

std::unique_ptr<PACKET> SmartSocket::GetSleepPacket()
{
    if (m_sleeping.empty())
        return std::make_unique<PACKET>();
    std::unique_ptr<PACKET> packet = std::move(m_sleeping.front());
    m_sleeping.pop_front();
    return packet;
}

void SmartSocket::RecycleSleepPacket(std::unique_ptr<PACKET> packet)
{
    m_sleeping.push_back(std::move(packet));
}

void SmartSocket::PushReadyPacket(std::unique_ptr<PACKET> packet)
{
    m_ready.push_back(std::move(packet));
}

void SmartSocket::ClearReadyPackets()
{
    // Moves the list nodes without copying or allocating, and leaves m_ready empty, which also
    // ends a running ParseReadyPackets loop.
    m_sleeping.splice(m_sleeping.end(), m_ready);
}

void SmartSocket::ReleasePackets()
{
    m_sleeping.clear();
    m_ready.clear();
}

void SmartSocket::OnReceivePacket(uint16_t id, const char* body, uint16_t length)
{
    using Handler = void (SmartSocket::*)(const char*, int);
    static constexpr struct
    {
        uint16_t id;
        Handler handler;
    } kHandlers[] = {
        {CMDT_ENCRYPTVER, &SmartSocket::OnPacketEncryptVer},
        {CMDT_CHECKACT, &SmartSocket::OnPacketCheckAct},
        {Encrypt::CMDT_RESPKEY, &SmartSocket::OnPacketRespKey},
        {CMDT_BATCHPROTOCOL, &SmartSocket::OnPacketBatchProtocol},
        {CMDT_RESPCHECKCLIENTVER, &SmartSocket::OnPacketRespCheckClientVer},
        {Game::GameClient::CMDT_RESP_PLAYERCONNECT, &SmartSocket::OnPacketRespPlayerConnect},
        {Game::GameClient::CMDT_PLAYERLEAVEEX_TOCLIENT, &SmartSocket::OnPacketPlayerLeaveEx},
        {Game::GameClient::CMDT_GAME_TOCLIENT, &SmartSocket::OnPacketServerToClient},
    };

    if (m_linkStep == STEP_NOT_LINKED)
        return;
    // Decrypted only when its turn comes, because an earlier packet from the same read may have
    // brought a new key.
    OnPacketDecrypt(body, length);
    for (const auto& row : kHandlers) {
        if (row.id == id) {
            OnPrintProtocol(protocolName(id), id, body, length);
            (this->*row.handler)(body, length);
            return;
        }
    }
    OnPacketDefault(id, body, length);
}

void SmartSocket::OnPacketEncryptVer(const char* body, int length)
{
    const auto answer = readRecord<EncryptVer>(body, length);
    // Version 1 is the only one this client goes on with; any other answer ends the link.
    GotoLinkStep(answer.version == 1 ? STEP_KEY : STEP_NOT_LINKED);
}

void SmartSocket::OnPacketRespKey(const char* body, int length)
{
    const auto answer = readRecord<Encrypt::RespKey>(body, length);
    // The key must be set first: GotoLinkStep sends the client version at once, already under the
    // new key.
    m_cipher.setAesKey(answer.key, answer.length);
    GotoLinkStep(STEP_CLIENT_VERSION);
}

void SmartSocket::OnPacketRespCheckClientVer(const char* body, int length)
{
    switch (readRecord<RespCheckClientVer>(body, length).result) {
    case RespCheckClientVer::ACCEPTED:
    case RespCheckClientVer::ACCEPTED_WITH_NOTICE:
        GotoLinkStep(STEP_PLAYER);
        break;
    case RespCheckClientVer::MUST_UPDATE:
        OnPrintErrorInfo("OnPacketRespCheckClientVer(): SHOW_MESSAGE_MUSTUPDATE");
        break;
    case RespCheckClientVer::OLD_SERVER:
        OnPrintErrorInfo("OnPacketRespCheckClientVer(): SHOW_MESSAGE_OLDSVR");
        break;
    }
}

void SmartSocket::OnPacketRespPlayerConnect(const char* body, int length)
{
    const auto answer = readRecord<Game::GameClient::RespPlayerConnect>(body, length);
    if (answer.result == 0)
        GotoLinkStep(STEP_LINKED);
    // Called last, when the step is already STEP_LINKED, and because the receiver may destroy this
    // session.
    OnPlayerConnectResult(answer.result);
}

void SmartSocket::OnPacketServerToClient(const char* body, int length)
{
    const auto message = readRecord<Game::GameClient::ServerToClientMessage>(body, length);
    // The data is valid only during this call; a receiver that wants to keep it has to copy it.
    OnPacketFromServer(message.type, reinterpret_cast<const char*>(message.data), message.length);
}
