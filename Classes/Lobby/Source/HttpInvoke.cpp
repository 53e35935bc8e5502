#include "HttpInvoke.h"

#include "GameDataCache.h"
#include "MutableHttpWrap.h"
#include "NativeHttpWrap.h"

void HttpInvoke::ObtainGameInfo()
{
    NativeHttpWrap::ObtainGameInfo();
}

void HttpInvoke::ObtainRoomInfo()
{
    NativeHttpWrap::ObtainRoomInfo();
}

void HttpInvoke::ObtainProductsList()
{
    MutableHttpWrap::ObtainProductsList();
}

void HttpInvoke::ObtainProductSubmitLog(const char* productKey)
{
    MutableHttpWrap::ObtainProductsLog(productKey, EREQ_PRODUCTSUBMITLOG);
    cache().set_productKey(productKey);
}

void HttpInvoke::ObtainProductDelLog(const char* productKey)
{
    MutableHttpWrap::ObtainProductsLog(productKey ? productKey : cache().get_productKey(),
                                       EREQ_PRODUCTDELLOG);
}

void HttpInvoke::ObtainPayProduct()
{
    MutableHttpWrap::ObtainPayProduct();
}

void HttpInvoke::ObtainFillUp(const char* name, int sex)
{
    NativeHttpWrap::ObtainFillUp(name, sex);
}

void HttpInvoke::ObtainAnnouncement()
{
    NativeHttpWrap::ObtainAnnouncement();
}

void HttpInvoke::ObtainRegisterCheck(const char* userId)
{
    MutableHttpWrap::ObtainRegisterCheck(userId);
}

void HttpInvoke::ObtainRegisterData(const char* userId, const char* password, int sex)
{
    MutableHttpWrap::ObtainRegisterData(userId, password, sex);
}

void HttpInvoke::ObtainQuickRegister(bool withSavedName)
{
    MutableHttpWrap::ObtainQuickRegister(withSavedName);
}

void HttpInvoke::ObtainQuickRegisterSMG(const char* userId, const char* password,
                                        const char* mobile)
{
    MutableHttpWrap::ObtainQuickRegisterSMG(userId, password, mobile);
}

void HttpInvoke::ObtainDailyPresent()
{
    MutableHttpWrap::ObtainPresentRequest();
}

int HttpInvoke::ObtainSignIn()
{
    return MutableHttpWrap::ObtainSignIn();
}

bool HttpInvoke::isSigningIn()
{
    return MutableHttpWrap::isSigningIn();
}

void HttpInvoke::ObtainTaskReward()
{
    MutableHttpWrap::ObtainTaskReward();
}

void HttpInvoke::ObtainMatchInfo(short matchType)
{
    MutableHttpWrap::ObtainMatchInfo(matchType);
}

void HttpInvoke::ObtainSignCard(short room)
{
    NativeHttpWrap::ObtainSignCard(room);
}

void HttpInvoke::ObtainMatchSign(std::string text, short room)
{
    NativeHttpWrap::ObtainMatchSign(text, room);
}

void HttpInvoke::ObtainMatchSign2(std::string mobile)
{
    NativeHttpWrap::ObtainMatchSign2(mobile);
}

void HttpInvoke::ObtainIsSignUp()
{
    NativeHttpWrap::ObtainIsSignUp();
}

void HttpInvoke::ObtainFillUpInfo(short type)
{
    MutableHttpWrap::ObtainFillUpInfo(type);
}

void HttpInvoke::ObtainAshgroveIsSigned(short room)
{
    NativeHttpWrap::ObtainAshgroveIsSigned(room);
}

void HttpInvoke::ObtainClientUrlEx(std::string url)
{
    NativeHttpWrap::ObtainClientUrlEx(url);
}

void HttpInvoke::ObtainLogOpenApp()
{
    NativeHttpWrap::ObtainLogOpenApp();
}

void HttpInvoke::ObtainLogLogin()
{
    NativeHttpWrap::ObtainLogLogin();
}

void HttpInvoke::ObtainLogAnnounce()
{
    NativeHttpWrap::ObtainLogAnnounce();
}

void HttpInvoke::ObtainLogAppVersion()
{
    NativeHttpWrap::ObtainLogAppVersion();
}

void HttpInvoke::ObtainLogDataCollect()
{
    MutableHttpWrap::ObtainLogDataCollect();
}

int HttpInvoke::ObtainLogSuggestion(const std::string& text, int kind)
{
    return NativeHttpWrap::ObtainLogSuggestion(text, kind);
}

int HttpInvoke::ObtainSendMsg(const char* url)
{
    NativeHttpWrap::ObtainSendMsg(url);
    return 1;
}
