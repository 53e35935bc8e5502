#pragma once

#include <cstdint>

namespace BNL {

// The first argument of each notice is the ISocket that reports.
class ISocketListener
{
public:
    virtual ~ISocketListener() = default;
    virtual void onDataArrived(void* /*socket*/, int /*length*/, int /*result*/) {}
    // Bytes wait; it comes again as long as some are left after a Recv.
    virtual void OnSocketReceive(void* /*socket*/, int /*result*/) {}
    virtual void OnSocketSend(void* /*socket*/, int /*result*/) {}
    virtual void OnSocketAccept(void* /*socket*/, int /*result*/) {}
    // Result 0 means the same as a true of Connect, and comes before it.
    virtual void OnSocketConnect(void* /*socket*/, int /*result*/) {}
    // The peer closed or the connection failed. Our own Close is not reported.
    virtual void OnSocketClose(void* /*socket*/, int /*result*/) {}
};

class ISocket
{
public:
    // The game has one connection; everyone who asks gets the same object.
    static ISocket* CreateSocket();
    // Closes the connection. The object stays.
    static void ReleaseSocket(ISocket* socket);

    virtual void Release() = 0;
    virtual void AttachListener(ISocketListener* listener) = 0;
    // A session that ends detaches and closes only while it is itself the one attached: the next
    // session may have taken the connection over.
    virtual ISocketListener* AttachedListener() const { return nullptr; }
    virtual int GetPeerIP(uint32_t& ip) = 0;
    virtual int GetSockIP(uint32_t& ip) = 0;
    virtual int GetPeerName(char* host, uint16_t* port) = 0;
    virtual int GetSockName(char* host, uint16_t* port) = 0;
    virtual bool IsValid() const = 0;
    virtual bool IsConnected() const = 0;
    // Closes an earlier connection first. From a true on bytes can be sent; when the shell goes on
    // connecting in the background and fails, that is reported as a close.
    virtual bool Connect(uint16_t port, const char* host) = 0;
    virtual bool Bind(uint16_t port, const char* host) = 0;
    virtual bool Listen(int backlog) = 0;
    virtual bool Accept(ISocket** socket) = 0;
    virtual void Close() = 0;
    virtual int Send(const char* bytes, int length, int flags) = 0;
    virtual int SendEx(const char* bytes, int length, int flags) = 0;
    // What waits, at most the capacity; 0 when nothing does.
    virtual int Recv(char* buffer, int capacity, int flags) = 0;
    virtual int RecvEx(char* buffer, int capacity, int flags) = 0;
    virtual int SetOption(int option, const char* value, int length) = 0;
    virtual int GetOption(int option, char* value, int* length) = 0;
    virtual int GetHandle() const = 0;
    virtual int GetLastError() const = 0;
    virtual int SetProxy(int type, uint16_t port, const char* host, const char* user,
                         const char* password) = 0;
    virtual int GetProxyType() const = 0;
    virtual int GetProxyState() const = 0;
    virtual int GetProxyError() const = 0;
    virtual int GetProxyPeerName(char* host, uint16_t* port) = 0;

protected:
    ~ISocket() = default;
};

} // namespace BNL
