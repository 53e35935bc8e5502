/*
 * Unpacks what the room server sends to the table and frames what goes back. A table message is
 * read from its envelope and handed to OnPacketFromServer.
 */
#include "MainView.h"

#include "BaseRecords.h"
#include "ChatMsg.h"

using namespace AGProtocol::V10;
using namespace AGProtocol::V10::Game::GameClient;

int CMainView::Recv(int id, const char* data, int length)
{
    if (id == CMDT_PLAYERLEAVEEX_TOCLIENT)
        OnPlayerLeaveEx();
    if (id != CMDT_GAME_TOCLIENT)
        return 0;
    handleMessage(id, [&] {
        const auto message = readRecord<ServerToClientMessage>(data, length);
        OnPacketFromServer(message.type, reinterpret_cast<const char*>(message.data),
                           message.length);
    });
    return 0;
}

int CMainView::SendPacketClientToServer(uint16_t id, const char* data, uint16_t length)
{
    // The answer is 0 with or without a sender, so a caller can't tell whether the message went
    // out.
    if (m_sender)
        m_sender->SendPacketClientToServer(id, data, length);
    return 0;
}

// The body's length and the id stand in front of it.
int CMainView::Send(const ChatMsg& chat)
{
    constexpr int kHeader = 4;
    char packet[kHeader + sizeof chat];
    bostream out;
    out.attach(packet, sizeof packet);
    // The length is known only after the body is written, so a 0 holds its place. A body of 20
    // bytes makes a packet of 24, and 20 is then written over the 0.
    out << uint16_t{0} << ChatMsg::ID << chat;
    const int length = out.length();
    out.seekp(0);
    out << static_cast<uint16_t>(length - kHeader);
    return m_sender ? m_sender->Send(packet, length) : 0;
}
