/*
 * Runs one web transfer at a time and hands its reply, or the news that there is none, to the
 * deriving class. newTransfer attaches this object as the listener, and OnHttpResult later takes
 * the result under the kind that was noted when the transfer was made. While a reply is handled,
 * m_isHandling keeps newTransfer from replacing the transfer that is just reporting.
 */
#include "WebRequest.h"

#include "Log.h"

namespace {

// True while a reply is handled. It must end also when a screen throws, or the object would never
// send again.
class Handling
{
public:
    explicit Handling(bool& flag) : m_flag(flag) { m_flag = true; }
    ~Handling() { m_flag = false; }

private:
    bool& m_flag;
};

} // namespace

void WebRequest::set_ReqString(const char* url)
{
    if (url)
        m_url = url;
}

BNL::HTTPTransfer* WebRequest::newTransfer()
{
    if (m_isHandling)
        return nullptr;
    if (m_url.empty()) {
        reportNoReply(m_kind);
        return nullptr;
    }
    m_transfer.reset(BNL::HTTPTransfer::CreateHttp());
    if (m_transfer)
        m_transfer->AttachListener(this);
    m_sentKind = m_kind;
    m_isWaiting = m_transfer != nullptr;
    return m_transfer.get();
}

void WebRequest::OnHttpResult(BNL::HTTPTransfer* transfer, int32_t status, const char* reply,
                              uint32_t length)
{
    const Handling handling(m_isHandling);
    // The result of another transfer, or of none, goes under the announced kind and leaves
    // m_isWaiting as it is.
    const bool isOurs = transfer && transfer == m_transfer.get();
    const int kind = isOurs ? m_sentKind : m_kind;
    m_isWaiting = m_isWaiting && !isOurs;
    if (status == 0 && reply)
        return parseReadyData(kind, std::string(reply, length));
    engine::logf("Web request %d has no reply: status %d", kind, status);
    reportNoReply(kind);
}

void WebRequest::reportUnreadable(int kind)
{
    engine::logf("Web request %d: the reply is no JSON object", kind);
    reportNoReply(kind);
}
