#include "MainView.h"

using namespace AGProtocol::V10::Game::GameClient;

int CMainView::Recv(int id, const char* data, int length)
{
    OnReceivePacket(static_cast<uint16_t>(id), data, static_cast<uint16_t>(length));
    return 0;
}

void CMainView::OnReceivePacket(uint16_t id, const char* data, uint16_t length)
{
    handleMessage(id, [&] {
        if (id == CMDT_PLAYERLEAVEEX_TOCLIENT) {
            OnPlayerLeaveEx();
        } else if (id == CMDT_GAME_TOCLIENT) {
            const auto message = readRecord<ServerToClientMessage>(data, length);
            OnPacketFromServer(message.type, reinterpret_cast<const char*>(message.data),
                               message.length);
        } else {
            takeAnswer(id, data, length);
        }
    });
}

int CMainView::SendPacketClientToServer(uint16_t id, const char* data, uint16_t length)
{
    if (m_sender)
        m_sender->SendPacketClientToServer(id, data, length);
    return 0;
}

int CMainView::Send(char* packet, int length)
{
    if (m_sender)
        m_sender->Send(packet, length);
    return 0;
}
