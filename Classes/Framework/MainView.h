#pragma once

#include "IMainView.h"

#include "BinaryStream.h"
#include "GuiSystem.h"

namespace AGProtocol::V10 {
struct ChatMsg;
}

// The way between a table window and its room server. The connection itself is the lobby's: what
// comes in is passed to Recv, what goes out takes the sender that the scene has lent. Without one,
// as at an offline table, it goes nowhere.
class CMainView : public IMainView
{
public:
    int Recv(int id, const char* data, int length) override;
    void SetMainSender(IMainSender* sender) override { m_sender = sender; }
    void SetMainScene(IMainScene* scene) override { m_scene = scene; }

protected:
    // A message of the table, whichever way it came.
    virtual void OnPacketFromServer(uint16_t id, const char* data, uint16_t length) = 0;

    int SendPacketClientToServer(uint16_t id, const char* data, uint16_t length);
    int Send(const AGProtocol::V10::ChatMsg& chat);
    IMainSender* GetMainSender() const { return m_sender; }
    IMainScene* GetMainScene() const { return m_scene; }

    // Every message is read inside of this: one that is cut short or damaged is dropped.
    template <class Handle> static void handleMessage(int id, Handle handle)
    {
        try {
            handle();
        } catch (const biosexception&) {
            WriteLog(0, "Message %d is cut short and was dropped", id);
        } catch (const agproexception&) {
            WriteLog(0, "Message %d holds a text that is too long and was dropped", id);
        }
    }

private:
    IMainSender* m_sender = nullptr;
    IMainScene* m_scene = nullptr;
};
