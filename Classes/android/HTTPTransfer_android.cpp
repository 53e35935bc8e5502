/*
 * Sends web requests through the Java shell and brings the replies back to the listener. Each
 * transfer has a number as its key, which goes out with the request and returns with the reply.
 * The map from keys to transfers is what links the two, and a transfer leaves it only in
 * ReleaseHttp.
 */
#include "HTTPTransfer.h"
#include "ShellCall.h"
#include "ShellNatives.h"

#include <map>
#include <string>

namespace {

class HTTPTransfer_android;

// Transfers whose reply may still come, by the key that the shell hands back.
std::map<int32_t, HTTPTransfer_android*> transfers;

bool isEmpty(const char* text)
{
    return !text || !*text;
}

// The base must not be null, which both callers check. "a" and "b" give "a/b", and so do "a/" and
// "b"; a null path leaves "a/".
std::string join(const char* base, const char* path)
{
    std::string url = base;
    if (!url.ends_with('/'))
        url += '/';
    return url + (path ? path : "");
}

// A counter and not the object's address: a new transfer may get the memory of an old one, and then
// a late reply would reach the wrong transfer.
int32_t nextKey()
{
    static int32_t last = 0;
    return ++last;
}

class HTTPTransfer_android : public BNL::HTTPTransfer
{
public:
    void Release() override {}
    void AttachListener(BNL::HTTPListener* listener) override { m_listener = listener; }
    void Abort() override {}
    void Send(const char*, const char*) override {}

    void Get(const char* url) override
    {
        if (isEmpty(url))
            return;
        // Entered before the call, so that the reply finds its transfer however soon it comes. A
        // repeated request finds the entry already there and changes nothing.
        transfers.emplace(m_key, this);
        callShell("HttpGet", "(Ljava/lang/String;I)V", url, m_key);
    }
    void Get(const char* base, const char* path) override
    {
        if (!isEmpty(base))
            Get(join(base, path).c_str());
    }

    void Post(const char* url, const char* body) override
    {
        if (isEmpty(url))
            return;
        transfers.emplace(m_key, this);
        callShell("HttpPost", "(Ljava/lang/String;Ljava/lang/String;I)V", url, body ? body : "",
                  m_key);
    }
    void Post(const char* base, const char* path, const char* body) override
    {
        if (!isEmpty(base))
            Post(join(base, path).c_str(), body);
    }

    int SetProxy(int, uint16_t, const char*, const char*, const char*) override { return 0; }
    int QueryInfo(const char*, char*, uint32_t) override { return 0; }
    bool IsTransferPending() const override { return false; }

    // The reply text lives only during the call; a listener that needs it longer has to copy it.
    void take(int32_t status, const std::string& reply)
    {
        if (m_listener)
            m_listener->OnHttpResult(this, status, reply.c_str(),
                                     static_cast<uint32_t>(reply.size()));
    }

private:
    BNL::HTTPListener* m_listener = nullptr;
    // One key for the whole life of the transfer: replies to two requests of the same transfer
    // can't be told apart by it.
    const int32_t m_key = nextKey();
};

} // namespace

BNL::HTTPTransfer* BNL::HTTPTransfer::CreateHttp()
{
    return new HTTPTransfer_android;
}

void BNL::HTTPTransfer::ReleaseHttp(HTTPTransfer* transfer)
{
    if (!transfer)
        return;
    // Must come before the delete, or a late reply would be handed to a destroyed object.
    std::erase_if(transfers, [=](const auto& entry) { return entry.second == transfer; });
    transfer->Release();
    delete transfer;
}

void Java_com_cv_vodariro_SysFunc_HttpReturn(JNIEnv*, jobject, jstring reply, jint status, jint key)
{
    // A key that isn't found belongs to a transfer already given back, and its reply is dropped.
    // The listener may release the transfer during take, so nothing may use the entry or the
    // transfer afterwards.
    const auto entry = transfers.find(key);
    if (entry != transfers.end())
        entry->second->take(status, jstring2string(reply));
}
