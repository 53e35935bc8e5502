/*
 * Puts the shell's single connection behind the BNL socket interface. Connect, Close, Send and
 * Recv reach the shell, notify passes its reports to the listener, and the operations that the
 * shell doesn't offer answer 0 or false without doing anything. The shared object holds just the
 * listener pointer, since the connection itself lives in the shell.
 */
#pragma once

#include "ISocket.h"

// The game's one connection, kept by the shell.
class TCPConnectionWrap : public BNL::ISocket
{
public:
    static TCPConnectionWrap* sharedConnection();

    // Closes without deleting, because the object is a static one that the next CreateSocket hands
    // out again.
    void Release() override { Close(); }
    // Replaces the previous listener; null silences the notices. The pointer isn't owned, so
    // detach a listener before destroying it.
    void AttachListener(BNL::ISocketListener* listener) override { m_listener = listener; }
    BNL::ISocketListener* AttachedListener() const override { return m_listener; }
    bool Connect(uint16_t port, const char* host) override;
    void Close() override;
    int Send(const char* bytes, int length, int flags) override;
    int Recv(char* buffer, int capacity, int flags) override;

    // What the shell reports: 0 bytes wait, 1 closed.
    void notify(int kind);

    // The shell's connection has no more than the above.
    int GetPeerIP(uint32_t&) override { return 0; }
    int GetSockIP(uint32_t&) override { return 0; }
    int GetPeerName(char*, uint16_t*) override { return 0; }
    int GetSockName(char*, uint16_t*) override { return 0; }
    // False even while connected: the state shows in Connect's result and in the listener's
    // notices.
    bool IsValid() const override { return false; }
    bool IsConnected() const override { return false; }
    bool Bind(uint16_t, const char*) override { return false; }
    bool Listen(int) override { return false; }
    bool Accept(BNL::ISocket**) override { return false; }
    int SendEx(const char*, int, int) override { return 0; }
    int RecvEx(char*, int, int) override { return 0; }
    int SetOption(int, const char*, int) override { return 0; }
    int GetOption(int, char*, int*) override { return 0; }
    int GetHandle() const override { return 0; }
    int GetLastError() const override { return 0; }
    int SetProxy(int, uint16_t, const char*, const char*, const char*) override { return 0; }
    int GetProxyType() const override { return 0; }
    int GetProxyState() const override { return 0; }
    int GetProxyError() const override { return 0; }
    int GetProxyPeerName(char*, uint16_t*) override { return 0; }

    virtual ~TCPConnectionWrap() = default;

private:
    BNL::ISocketListener* m_listener = nullptr;
};
