#include "GameServerLink.h"

#include "TickCount.h"

using namespace AGProtocol::V10;
using namespace AGProtocol::V10::Game::GameClient;

// ---- The socket

GameServerLink::~GameServerLink()
{
    if (!m_socket || m_socket->AttachedListener() != this)
        return; // somebody else has it now
    m_socket->AttachListener(nullptr);
    m_socket->Close();
}

void GameServerLink::OnSocketConnect(void* socket, int error)
{
    m_socket = static_cast<BNL::ISocket*>(socket);
    m_received.clear(); // of the link before
    GotoLinkStep(error == 0 ? STEP_ENCRYPT_VERSION : STEP_NOT_LINKED);
    OnLinkStatus(error == 0 ? LINK_CONNECTED : LINK_FAILED);
}

void GameServerLink::OnSocketClose(void*, int)
{
    GotoLinkStep(STEP_NOT_LINKED);
    OnLinkStatus(LINK_CLOSED);
}

// Whatever has ended the link ends the connection, too: a server that went on sending would not be
// understood any more.
void GameServerLink::OnSocketReceive(void*, int error)
{
    if (error != 0 || !m_socket)
        return;
    char bytes[2048];
    const int count = m_socket->Recv(bytes, sizeof bytes, 0);
    if (m_linkStep != STEP_NOT_LINKED)
        takeBytes(bytes, count);
    if (m_linkStep == STEP_NOT_LINKED)
        m_socket->Close();
}

// A packet may end the link. Then nothing is left here of what came behind it.
void GameServerLink::takeBytes(const char* bytes, int count)
{
    constexpr size_t kHeader = 4;
    if (count <= 0)
        return;
    m_received.append(bytes, static_cast<size_t>(count));
    while (m_received.size() >= kHeader) {
        uint16_t length = 0, id = 0;
        bistream header;
        header.attach(m_received.data(), kHeader);
        header >> length >> id;
        if (length > PACKET::LONGEST_BODY) // none of ours: the place in the stream is lost
            return OnSocketClose(nullptr, 1);
        if (m_received.size() < kHeader + length)
            return;
        const std::string body = m_received.substr(kHeader, length);
        m_received.erase(0, kHeader + length);
        OnReceivePacket(id, body.data(), length);
    }
}

// ---- The handshake

// The step counts before anything is sent: the answer may come at once.
bool GameServerLink::GotoLinkStep(uint32_t step)
{
    if (step > STEP_LEAVING)
        return false;
    m_linkStep = step;
    switch (step) {
    case STEP_NOT_LINKED:
        m_received.clear();
        break;
    case STEP_ENCRYPT_VERSION:
        Send(EncryptVer());
        break;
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
        PlayerConnect request;
        OnPlayerConnectReady(request);
        Send(request);
        break;
    }
    case STEP_LINKED:
        m_linkedSince = GetCurrentSecond();
        break;
    case STEP_LEAVING:
        Send(PlayerLeave());
        break;
    }
    return true;
}

void GameServerLink::takeAnswer(uint16_t id, const char* body, int length)
{
    if (id == EncryptVer::ID && m_linkStep == STEP_ENCRYPT_VERSION) {
        const bool isKnown = readRecord<EncryptVer>(body, length).version == 1;
        GotoLinkStep(isKnown ? STEP_KEY : STEP_NOT_LINKED);
    } else if (id == Encrypt::RespKey::ID && m_linkStep == STEP_KEY) {
        GotoLinkStep(STEP_CLIENT_VERSION);
    } else if (id == RespCheckClientVer::ID && m_linkStep == STEP_CLIENT_VERSION) {
        const int result = readRecord<RespCheckClientVer>(body, length).result;
        if (result == RespCheckClientVer::ACCEPTED ||
            result == RespCheckClientVer::ACCEPTED_WITH_NOTICE)
            GotoLinkStep(STEP_PLAYER);
    } else if (id == RespPlayerConnect::ID && m_linkStep == STEP_PLAYER) {
        const int32_t result = readRecord<RespPlayerConnect>(body, length).result;
        if (result == 0)
            GotoLinkStep(STEP_LINKED);
        OnPlayerConnectResult(result);
    }
}

void GameServerLink::ActiveCheckAct()
{
    constexpr int32_t kInterval = 60;
    const int32_t now = GetCurrentSecond();
    const int32_t wait = m_nextCheckAct - now; // more than a minute: the clock was set
    if (m_linkStep != STEP_LINKED || (wait > 0 && wait <= kInterval))
        return;
    m_nextCheckAct = now + kInterval;
    CheckAct sign;
    sign.minutesOnline = static_cast<int16_t>((now - m_linkedSince) / 60);
    Send(sign);
}
