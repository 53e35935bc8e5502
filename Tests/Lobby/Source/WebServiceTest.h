/*
 * Puts a test in the place of both the Java shell and the web servers. The constructor scripts the
 * shell's answers and fills the shared cache with a player, rooms, a product and an order that
 * agree with each other. A test makes the lobby ask for something, reads the request with sent(),
 * answers it with reply() and checks the effects with outcome(). Both sent() and outcome() use up
 * the same record of shell calls, so the one that runs first leaves nothing there for the other.
 */
#pragma once

#include "GameDataCache.h"
#include "ILobby.h"
#include "JavaShell.h"
#include "LobbyData.h"
#include "MutableHttpWrap.h"
#include "NativeHttpWrap.h"
#include "RecordingScreens.h"
#include "StartedLobby.h"
#include "SysFunc.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <sstream>
#include <string>
#include <vector>

// A logged-in player on a known phone, with the test in the place of the services.
class WebServiceTest : public WithRecordingShell
{
protected:
    WebServiceTest()
    {
        m_screens.site.match = 5;

        answer("Connect", "true");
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
        answer("LoadStringData KW_DATA_PAID_ORDERS",
               R"({"orders":[{"id":"ORD1","product":"1001.6","price":"6.50","user":"张三",)"
               R"("kind":-1,"area":100,"number":1234567}]})");
        // The key 1001.6 ties this product to the stored paid order, whose number 1234567 is the
        // numericID set above.
        m_lobby.AddStoreList({"points", "6500", 6.5, "￥6.50", "1001.6"});
        m_cache.set_productKey("1001.6");
        m_cache.set_orderID("ORD1");
        m_cache.set_receipt("re\"ceipt");
        // Drops what the shell was asked during the set-up, so that a test sees only its own
        // calls.
        calls();
    }
    ~WebServiceTest() override
    {
        // The lobby and the cache are shared and outlive the test, so an open room or a filled
        // cache would reach the next one. m_screens still exists here and can hear the leaving.
        m_lobby.LeaveRoom();
        m_cache.init();
    }

    // The last request since the last call: "GET address" or "POST address" and the body in the
    // next line. It is the last that the shell was asked.
    std::string sent()
    {
        const std::string asked = calls();
        // npos is the largest size_t, so with one kind of request in the record the minimum is its
        // position.
        const size_t at = std::min(asked.rfind("HttpGet("), asked.rfind("HttpPost("));
        if (at == std::string::npos)
            return {};
        // The key stands behind the last comma of the whole record, so no other call may follow
        // the request. In "HttpGet(abc, 7)" the end is 11, which leaves 3 characters of address,
        // and stoi stops at the bracket.
        const size_t end = asked.rfind(", ");
        m_key = std::stoi(asked.substr(end + 2));
        if (asked.compare(at, 8, "HttpGet(") == 0)
            return "GET " + asked.substr(at + 8, end - at - 8);
        std::string request = "POST " + asked.substr(at + 9, end - at - 9);
        // Only the first comma parts the address from the body; later ones belong to the body.
        return request.replace(request.find(", "), 2, "\n");
    }

    // Needs sent() before it, which stores the key. With several requests open, keep their keys
    // and use replyTo().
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
        // The screens' lines come before the shell's, whatever the order in which they happened.
        std::vector<std::string> lines = m_screens.takeHeard();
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

    ILobby& m_lobby = startedLobby();
    GameDataCache& m_cache = *GameDataCache::sharedCache();
    RecordingScreens m_screens{m_lobby};
    int m_key = 0;
};
