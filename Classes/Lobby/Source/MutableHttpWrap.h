#pragma once

#include "QuickRegister.h"
#include "WebRequest.h"

class IStoreListener;

// The requests that travel in their body (HTTP POST). HttpInvoke says what each one is for.
class MutableHttpWrap : public WebRequest
{
public:
    // Null for a kind that isn't asked this way. The object takes the kind's name.
    static MutableHttpWrap* instance(int kind);
    static void Release(int kind);

    static void ObtainProductsList();
    // Tells the store's service about a purchase that isn't paid yet: kind 3 begins it, kind 4
    // cancels it.
    static void ObtainProductsLog(const char* productKey, HTTPREQTYPES kind);
    static void ObtainPayProduct();
    static void ObtainBehaviorData();
    static void ObtainRegisterCheck(const char* userId);
    static void ObtainRegisterData(const char* userId, const char* password, int sex);
    static void ObtainPresentRequest();
    static void ObtainMatchInfo(short type);
    static int ObtainSignIn();
    static bool isSigningIn();
    static void ObtainLogDataCollect();
    static void ObtainTaskReward();
    static void ObtainFillUpInfo(short type);
    static void ObtainQuickRegister(bool withSavedName);
    static void ObtainQuickRegisterSMG(const char* userId, const char* password,
                                       const char* mobile);

    // Hears of products and payments; outlives this object.
    void setListener(IStoreListener* listener) { m_listener = listener; }
    IStoreListener* getListener() const { return m_listener; }

    void set_PostStr(const char* body);
    void requestHTTP();

protected:
    void parseReadyData(int kind, const std::string& reply) override;
    void reportNoReply(int kind) override;

private:
    static std::string currentUser();
    bool isAwaited() const; // by him; a former user's answer is dropped
    void take(int kind, const Json::Value& reply);
    void takeProducts(const Json::Value& reply);
    void tellStore(int products);

    IStoreListener* m_listener = nullptr;
    std::string m_body;
    std::string m_user; // who asks: what he gets isn't the next one's
    MessageLimit m_messages;
    bool m_signsUp = false; // for matches; else the request only asks whether the player has
};
