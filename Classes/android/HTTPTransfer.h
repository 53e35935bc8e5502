#pragma once

#include <cstdint>

namespace BNL {

class HTTPTransfer;

class HTTPListener
{
public:
    virtual ~HTTPListener() = default;
    // Status 0 is success. The text ends with a zero that the length does not count.
    virtual void OnHttpResult(HTTPTransfer* transfer, int32_t status, const char* reply,
                              uint32_t length) = 0;
};

// One request after another to a web service. Returns at once; the listener hears the reply in a
// later frame, unless the transfer was given back before.
class HTTPTransfer
{
public:
    static HTTPTransfer* CreateHttp();
    static void ReleaseHttp(HTTPTransfer* transfer);

    virtual ~HTTPTransfer() = default;
    virtual void Release() = 0;
    virtual void AttachListener(HTTPListener* listener) = 0;
    virtual void Abort() = 0;
    virtual void Send(const char* url, const char* body) = 0;
    virtual void Post(const char* url, const char* body) = 0;
    virtual void Post(const char* base, const char* path, const char* body) = 0;
    virtual void Get(const char* url) = 0;
    virtual void Get(const char* base, const char* path) = 0;
    virtual int SetProxy(int type, uint16_t port, const char* host, const char* user,
                         const char* password) = 0;
    virtual int QueryInfo(const char* name, char* value, uint32_t size) = 0;
    virtual bool IsTransferPending() const = 0;
};

} // namespace BNL
