/*
 * Carries the game's socket traffic through the shell: Connect, Close, Send and Recv become static
 * Java calls, and the shell's haveBytes comes back through notify to the attached listener. A
 * notice of waiting bytes brings no data, so the bytes have to be fetched with Recv.
 */
#include "TCPConnectionWrap.h"

#include "Log.h"
#include "ShellCall.h"
#include "ShellNatives.h"

#include <algorithm>

namespace {

enum Notice { BytesWait = 0, Closed = 1 };

// Java has no unsigned short: the shell takes the 16 bits back.
bool Connect_android(uint16_t port, const char* host)
{
    // Port 40000 travels as -25536, which has the same low 16 bits.
    return callShell<bool>("Connect", "(SLjava/lang/String;)Z", static_cast<int16_t>(port), host);
}

void Close_android()
{
    callShell("Close", "()V");
}

Bytes Recv_android(int capacity)
{
    return callShell<Bytes>("Recv", "(I)[B", capacity);
}

int Send_android(const char* bytes, int length)
{
    return callShell<int>("Send", "([BI)I", Bytes(bytes, bytes + length), length);
}

} // namespace

TCPConnectionWrap* TCPConnectionWrap::sharedConnection()
{
    static TCPConnectionWrap connection;
    return &connection;
}

BNL::ISocket* BNL::ISocket::CreateSocket()
{
    // Every caller gets the same object, so a second Connect ends the connection that the first
    // one opened.
    return TCPConnectionWrap::sharedConnection();
}

void BNL::ISocket::ReleaseSocket(ISocket* socket)
{
    if (socket)
        socket->Release();
}

bool TCPConnectionWrap::Connect(uint16_t port, const char* host)
{
    Close();
    engine::log("Connect");
    const bool connected = Connect_android(port, host ? host : "");
    engine::log(connected ? "返回 true" : "返回 false");
    if (connected)
        engine::log("连上咯");
    // The listener hears of a failure too, as 1, and before Connect returns to its caller.
    if (m_listener)
        m_listener->OnSocketConnect(this, connected ? 0 : 1);
    return connected;
}

void TCPConnectionWrap::Close()
{
    Close_android();
}

int TCPConnectionWrap::Send(const char* bytes, int length, int /*flags*/)
{
    return bytes && length > 0 ? Send_android(bytes, length) : 0;
}

int TCPConnectionWrap::Recv(char* buffer, int capacity, int /*flags*/)
{
    if (!buffer || capacity <= 0)
        return 0;
    const Bytes bytes = Recv_android(capacity);
    // Limits the copy to the caller's buffer, however much the shell returns. An empty reply gives
    // 0.
    const auto count = std::min(bytes.size(), static_cast<std::size_t>(capacity));
    std::copy_n(bytes.begin(), count, buffer);
    return static_cast<int>(count);
}

void TCPConnectionWrap::notify(int kind)
{
    if (!m_listener)
        return;
    if (kind == BytesWait)
        m_listener->OnSocketReceive(this, 0);
    else if (kind == Closed)
        m_listener->OnSocketClose(this, 1);
}

void Java_com_cv_vodariro_SysFunc_haveBytes(JNIEnv*, jobject, jint kind)
{
    TCPConnectionWrap::sharedConnection()->notify(kind);
}
