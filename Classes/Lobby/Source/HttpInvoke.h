#pragma once

#include <string>

// The requests that the platform's web services answer. The log names them by their numbers.
enum HTTPREQTYPES : int {
    EREQ_GAMEINFO = 0,
    EREQ_ROOMINFO = 1,
    EREQ_PRODUCTSLIST = 2,
    EREQ_PRODUCTSUBMITLOG = 3,
    EREQ_PRODUCTDELLOG = 4,
    EREQ_PAYPRODUCT = 5,
    EREQ_FILLUP = 6,
    EREQ_BEHAVIORDATA = 7,
    EREQ_ANNOUNCEMENT = 8,
    EREQ_REGISTERCHECK = 9,
    EREQ_REGISTERDATA = 10,
    EREQ_DAILYPRESENT = 11,
    EREQ_MATCHINFO = 12,
    EREQ_SIGNIN = 13,
    EREQ_LOGOPENAPP = 14,
    EREQ_LOGLOGIN = 15,
    EREQ_LOGANNOUNCE = 16,
    EREQ_LOGAPPVERSION = 17,
    EREQ_LOGDATACOLLECT = 18,
    EREQ_LOGSUGGESTION = 19,
    EREQ_TASKREWARD = 20,
    EREQ_SENDMSG = 21,
    EREQ_SIGNCARD = 22,
    EREQ_MATCHSIGN = 23,
    EREQ_MATCHSIGN2 = 24,
    EREQ_ISSIGNUP = 25,
    EREQ_FILLUPINFO = 26,
    EREQ_ASHGROVEISSIGNED = 27,
    EREQ_CLIENTURLEX = 28,
    EREQ_QUICKREGISTER = 29,
    EREQ_QUICKREGISTERSMG = 30,
};

// Asks the web services. Every call returns at once; the answer goes to the screens that are
// registered with the lobby, into the session cache or into a message box. Whoever waits for a
// service that can't be reached, doesn't answer or has no address hears of a failure. Nothing is
// sent when the user lacks a value that the service wants.
class HttpInvoke
{
public:
    static void ObtainGameInfo();
    static void ObtainRoomInfo();

    static void ObtainProductsList();
    // Before a purchase: the answer is the order's id.
    static void ObtainProductSubmitLog(const char* productKey);
    // Null for the product of the last order.
    static void ObtainProductDelLog(const char* productKey);
    // Claims what the user has paid and doesn't have yet, one order after the other. Needs a new
    // temporary session. An order that is being claimed isn't claimed again.
    static void ObtainPayProduct();

    static void ObtainFillUp(const char* name, int sex);
    static void ObtainAnnouncement();
    static void ObtainRegisterCheck(const char* userId);
    static void ObtainRegisterData(const char* userId, const char* password, int sex);
    static void ObtainQuickRegister(bool withSavedName);
    static void ObtainQuickRegisterSMG(const char* userId, const char* password,
                                       const char* mobile);

    static void ObtainDailyPresent();
    static int ObtainSignIn(); // 1 when the request was sent
    static bool isSigningIn(); // not answered yet
    static void ObtainTaskReward();

    static void ObtainMatchInfo(short matchType);
    static void ObtainSignCard(short room);
    static void ObtainMatchSign(std::string text, short room);
    static void ObtainMatchSign2(std::string mobile);
    static void ObtainIsSignUp();
    static void ObtainFillUpInfo(short type);
    static void ObtainAshgroveIsSigned(short room);
    static void ObtainClientUrlEx(std::string url);

    static void ObtainLogOpenApp();
    static void ObtainLogLogin();
    static void ObtainLogAnnounce();
    static void ObtainLogAppVersion();
    static void ObtainLogDataCollect();
    static int ObtainLogSuggestion(const std::string& text, int kind); // 1 when there is no text

    // Requests any address. The answer is ignored.
    static int ObtainSendMsg(const char* url);
};
