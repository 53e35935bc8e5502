#pragma once

#include "HTTPTransfer.h"
#include "WebService.h"

#include <map>
#include <memory>
#include <string>

// Sends requests to web services, one at a time: a new request cancels the one before. A request
// made while a reply is being handled is dropped.
class WebRequest : public BNL::HTTPListener
{
public:
    void set_HttpReqType(int kind) { m_kind = kind; }
    // Null leaves the address as it is.
    void set_ReqString(const char* url);

    void OnHttpResult(BNL::HTTPTransfer* transfer, int32_t status, const char* reply,
                      uint32_t length) override;

protected:
    // The reply to the last request is still on its way.
    bool isWaiting() const { return m_isWaiting; }
    // For the next request. Null without an address, and while a reply is being handled.
    BNL::HTTPTransfer* newTransfer();
    const std::string& url() const { return m_url; }

    virtual void parseReadyData(int kind, const std::string& reply) = 0;
    // There is no reply, or none that can be read. Whoever waits for one has to hear of it.
    virtual void reportNoReply(int kind) = 0;
    // The same for a reply that is something else, such as a page of a proxy.
    void reportUnreadable(int kind);
    static constexpr char kNoReply[] = "服务器没有回应，请稍后再试。";

    // The objects of a class, by their services' queue. Never destroyed: the shell may still report
    // something while the program ends.
    template <class Request> static std::map<int, Request>& requests()
    {
        static auto& objects = *new std::map<int, Request>;
        return objects;
    }
    template <class Request> static Request* find(int kind, WebService::Method method)
    {
        const WebService* service = WebService::find(kind);
        if (!service || service->method != method)
            return nullptr;
        Request& request = requests<Request>()[service->queue];
        request.set_HttpReqType(kind);
        return &request;
    }
    template <class Request> static void release(int kind)
    {
        if (const WebService* service = WebService::find(kind))
            requests<Request>().erase(service->queue);
    }

private:
    struct GiveBack
    {
        void operator()(BNL::HTTPTransfer* transfer) { BNL::HTTPTransfer::ReleaseHttp(transfer); }
    };

    int m_kind = 0;
    // Another kind may have been announced since, without a request.
    int m_sentKind = 0;
    bool m_isHandling = false;
    bool m_isWaiting = false;
    std::string m_url;
    std::unique_ptr<BNL::HTTPTransfer, GiveBack> m_transfer;
};
