#pragma once

#include "GameDataCache.h"
#include "ILobby.h"
#include "JavaShell.h"
#include "LobbyData.h"
#include "MutableHttpWrap.h"
#include "NativeHttpWrap.h"
#include "ServiceSettings.h"
#include "SysFunc.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <sstream>
#include <string>
#include <vector>

// What the web services bring to the screens, one text for each call: "site daily 0 50 ok".
class ServiceScreens : public ISite,
                       public IStore,
                       public IRegister,
                       public IFillUp,
                       public IAnnounce,
                       public IMain
{
public:
    int OnRoomInfo(int room) override { return note("site room", room); }
    int OnRespRoom(int, const std::string&) override { return 0; }
    int OnUserInfo() override { return 0; }
    int OnDailyPresent(int code, int amount, const std::string& message) override
    {
        return note("site daily", code, amount, message);
    }
    int OnReqTempSession(bool) override { return 0; }
    int OnRespSignIn(int code, const std::string& message, bool signedToday, int times,
                     int todaySend, int allSend, int rankNumber, int rankAward) override
    {
        note("site sign-in", code, message, signedToday, times, todaySend, allSend, rankNumber,
             rankAward);
        if (onSignIn)
            onSignIn();
        return 0;
    }
    int ShowBaoMingPanel(signed char show) override { return note("site form", show); }
    int ShowMustSignNotice(int status) override
    {
        note("site notice", status);
        return status == 1;
    }
    int OnTaskReward(int code, int amount, const std::string& message) override
    {
        return note("site task", code, amount, message);
    }
    int ShowBaoMingPanelEx(std::vector<std::string> names) override
    {
        std::string list;
        for (const std::string& name : names)
            list += "<" + name + ">";
        return note("site matches", list);
    }
    int ShowMatchInfoPanel() override { return note("site match info"); }
    int GetMatchId() override { return match; }
    int ShowEnter(signed char show) override { return note("site enter", show); }

    int OnRespProducts(int count) override { return note("store products", count); }
    int OnReqTransaction(int result) override { return note("store payment", result); }
    int OnReqServerTransaction(bool ok, int value, int result) override
    {
        return note("store verdict", ok, value, result);
    }

    int OnRespCheckName(int code, const std::string& message) override
    {
        return note("name", code, message);
    }
    int OnRespRegister(int code, const std::string& message) override
    {
        return note("registered", code, message);
    }
    int OnRespFillUp(int code, const std::string& text) override
    {
        return note("filled up", code, text);
    }
    int OnRespAnnounce(bool isNew, const std::string& text) override
    {
        return note("announcement", isNew, text);
    }

    int OnRespConnect(int, const std::string&) override { return 0; }
    int OnRespQuickRegister(int code, const std::string& message, const std::string& userId,
                            const std::string& password, bool wasGuest, int32_t given,
                            int32_t moved) override
    {
        return note("account", code, message, userId, password, wasGuest, given, moved);
    }
    int OnRespShoartMsg(int code, const std::string& message) override
    {
        return note("account sent", code, message);
    }

    std::vector<std::string> heard;
    int match = 5;
    std::function<void()> onSignIn;

private:
    template <class... Values> int note(std::string line, const Values&... values)
    {
        ((line += " " + text(values)), ...);
        heard.push_back(line);
        return 1;
    }
    static std::string text(const std::string& value) { return value; }
    static std::string text(int value) { return std::to_string(value); }
};

// A logged-in player on a known phone, with the test in the place of the services.
class WebServiceTest : public WithRecordingShell
{
protected:
    WebServiceTest()
    {
        ServiceSettings::shared(); // before a test has other resources
        MutableHttpWrap::Release(EREQ_QUICKREGISTERSMG);
        m_lobby.SetSite(&m_screens);
        m_lobby.SetStore(&m_screens);
        m_lobby.SetRegister(&m_screens);
        m_lobby.SetFillUp(&m_screens);
        m_lobby.SetAnnounce(&m_screens);
        m_lobby.SetMain(&m_screens);

        answer("GetInfoFormJava1", "store-key");
        answer("GetInfoFormJava2", "1.2.3");
        answer("GetInfoFormJava3", "12");
        answer("GetInfoFormJava6", "a1b2c3d4e5f6");
        answer("GetInfoFormJava7", "dev1ce-id");
        answer("GetInfoFormJava8", "5.9");
        answer("GetDeviceName", "Test Phone");
        answer("GetCurNet", "2,3,4");
        answer("LoadStringData KW_DATA_GAMEID", "3011");
        answer("LoadStringData KW_DATA_CUR_PHONE", "13312345678");

        LobbyData::LoadConfigXml();
        m_cache.init();
        m_cache.set_numericID(1234567);
        m_cache.set_userID("\xD5\xC5\xC8\xFD");   // 张三
        m_cache.set_nickname("\xD0\xA1\xCD\xF5"); // 小王
        m_cache.set_ptID("pt id");
        m_cache.set_ptNumID("778899");
        m_cache.set_gameID("11");
        m_cache.setTempSession("\xA0\xB1\xC2\xD3\xE4\xF5\xAB\x0C\x28\x39\x4A\x5B\x6C\x7D\x8E\x9F",
                               16);
        m_cache.setRoomSession("\x10\x11\x12\x13\x14\x15\x16\x17\x18\x19\x1A\x1B\x1C\x1D\x1E\x1F",
                               16);
        const std::string list =
            "<?xml version=\"1.0\" encoding=\"GBK\"?><list>"
            "<area keyword=\"vmj\" treeid=\"t9\" nodeid=\"n4\""
            " matchs=\"testurl=http://u/?a={AREAID}&amp;n={NUMBERID};signurl=http://t/?{NUMBERID}/"
            "{ENCODEUID}/{SESSIONID}/{AREAID}/{MOBILE}/{OSVER}/{MATCHID}\">"
            "<room id=\"11\" ip=\"10.0.0.1\" port=\"14100\" matchid=\"5\" matchname=\"cup\""
            " config2=\"popupurl=http://c/?n={NUMBERID}&amp;a={AREAID}&amp;m={MATCHID};"
            "mustsign=http://p/?u={USERID}&amp;s={SESSIONID}\""
            " signurl2=\"http://s/?%s/%s/%s/%s/%s/%s/%s\"/>"
            "<room id=\"12\" ip=\"10.0.0.2\" port=\"14101\" matchid=\"6\" matchname=\"league\"/>"
            "</area></list>";
        m_cache.setRoomList(reinterpret_cast<const unsigned char*>(list.data()), list.size(),
                            "GBK");
        m_lobby.AddStoreList({"points", "6500", 6.5, "￥6.50", "1001.6"});
        m_cache.set_productKey("1001.6");
        m_cache.set_orderID("ORD1");
        m_cache.set_receipt("re\"ceipt");
        calls();
    }
    ~WebServiceTest() override
    {
        m_lobby.LeaveRoom();
        m_lobby.SetSite(nullptr);
        m_lobby.SetStore(nullptr);
        m_lobby.SetRegister(nullptr);
        m_lobby.SetFillUp(nullptr);
        m_lobby.SetAnnounce(nullptr);
        m_lobby.SetMain(nullptr);
        m_cache.init();
    }

    // The last request since the last call: "GET address" or "POST address" and the body in the
    // next line. It is the last that the shell was asked.
    std::string sent()
    {
        const std::string asked = calls();
        const size_t at = std::min(asked.rfind("HttpGet("), asked.rfind("HttpPost("));
        if (at == std::string::npos)
            return {};
        const size_t end = asked.rfind(", ");
        m_key = std::stoi(asked.substr(end + 2));
        if (asked.compare(at, 8, "HttpGet(") == 0)
            return "GET " + asked.substr(at + 8, end - at - 8);
        std::string request = "POST " + asked.substr(at + 9, end - at - 9);
        return request.replace(request.find(", "), 2, "\n");
    }

    void reply(const std::string& text, int status = 0) { replyTo(m_key, text, status); }
    void replyTo(int key, const std::string& text, int status = 0)
    {
        JNIEnv* env = shell().env();
        jstring answer = str2jstring(env, text.c_str(), kOwnCharset);
        Java_com_cv_vodariro_SysFunc_HttpReturn(env, nullptr, answer, status, key);
        env->DeleteLocalRef(answer);
    }

    // What the screens and the player have got since the last time, and what the phone keeps.
    std::vector<std::string> outcome()
    {
        std::vector<std::string> lines = std::exchange(m_screens.heard, {});
        std::string call;
        for (std::istringstream asked(calls()); std::getline(asked, call);) {
            for (const char* name :
                 {"SysMessageBox(", "Save", "WebInvoke_toJava(", "PayProduct(", "Connect("}) {
                if (call.starts_with(name))
                    lines.push_back(call);
            }
        }
        return lines;
    }

    ILobby& m_lobby = *ILobby::CreateLobby();
    GameDataCache& m_cache = *GameDataCache::sharedCache();
    ServiceScreens m_screens;
    int m_key = 0;
};
