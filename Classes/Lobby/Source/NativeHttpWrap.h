#pragma once

#include "MsgBoxInvoke.h"
#include "WebRequest.h"

#include <json/value.h>

// The requests that travel in their address (HTTP GET). HttpInvoke says what each one is for.
class NativeHttpWrap : public WebRequest, public MsgBoxListern
{
public:
    // Null for a kind that isn't asked this way. The object takes the kind's name.
    static NativeHttpWrap* instance(int kind);
    static void Release(int kind);

    static void ObtainGameInfo();
    static void ObtainRoomInfo();
    static void ObtainFillUp(const char* name, int sex);
    static void ObtainAnnouncement();
    static void ObtainLogOpenApp();
    static void ObtainLogLogin();
    static void ObtainLogAnnounce();
    static void ObtainLogAppVersion();
    static int ObtainLogSuggestion(const std::string& text, int kind);
    static void ObtainSendMsg(const char* url);
    static void ObtainSignCard(short room);
    static void ObtainMatchSign(const std::string& text, short room);
    static void ObtainMatchSign2(const std::string& mobile);
    static void ObtainIsSignUp();
    static void ObtainAshgroveIsSigned(short room);
    static void ObtainClientUrlEx(const std::string& url);

    void requestHTTP();
    // Offers the matches that are not in the list of ids, as in "3,5".
    static void ShowWhitchPanel(const std::string& signedIds);
    // The offer of a newer version: its first button fetches it.
    void OnMessageBoxNotify(int boxId, int buttonIndex) override;

    // Of the message box that offers it.
    static constexpr int kUpdateBox = 1;

protected:
    void parseReadyData(int kind, const std::string& reply) override;
    void reportNoReply(int kind) override;

private:
    void takeObject(int kind, const Json::Value& reply);
    void offerUpdate(const Json::Value& update);
};
