/*
 * Checks the bridge between native code and the Java shell in both directions. Outgoing calls are
 * compared with the texts that calls() hands over, which cover what was recorded since it was last
 * read. Incoming ones are made by calling the exported SysFunc functions directly, as Java would.
 * The listeners are strict mocks, so a callback without an expectation fails the test, and a line
 * that expects nothing proves silence. They live on the test's stack, so registrations are
 * replaced, detached or released before a test ends.
 */
#include "DialogHost.h"
#include "HTTPTransfer.h"
#include "IStoreInvoke.h"
#include "ITV.h"
#include "JavaShell.h"
#include "MsgBoxInvoke.h"
#include "ShellCall.h"
#include "TCPConnectionWrap.h"
#include "TimerInvoke.h"
#include "WebInvoke.h"

#include <gmock/gmock.h>

namespace {

using testing::_;
using testing::StrictMock;

using CallbackTest = WithRecordingShell;

struct BoxListener : MsgBoxListern
{
    MOCK_METHOD(void, OnMessageBoxNotify, (int, int), (override));
};

void press(int boxId, int button)
{
    Java_com_cv_vodariro_SysFunc_ButtonClickReturn(JavaShell::instance().env(), nullptr, boxId,
                                                   button);
}

TEST_F(CallbackTest, BoxAnswersGoToTheLastListenerOfTheId)
{
    StrictMock<BoxListener> first, second;
    MsgBoxInvoke::SysMessageBox("", "断线了", &first, "重连|取消", 3);
    MsgBoxInvoke::SysMessageBox("提示", "满员", &second, nullptr, 3);
    // A null button text turns into a single 确定, while the empty title is passed on as it is.
    EXPECT_EQ("SysMessageBox(, 断线了, 重连|取消, 3)\nSysMessageBox(提示, 满员, 确定, 3)", calls());
    // The second box took over id 3, so the first listener hears nothing. Two presses show that an
    // answer doesn't use up the registration; id 99 was never given out.
    EXPECT_CALL(second, OnMessageBoxNotify(3, 1)).Times(2);
    press(3, 1);
    press(3, 1);
    press(99, 0);

    // The listener now stands under ids 0 and 3, and one release has to remove it from both.
    MsgBoxInvoke::AttachListener(&second, 0);
    MsgBoxInvoke::ReleaseListener(&second);
    press(0, 0);
    press(3, 0);

    MsgBoxInvoke::SysMessageBox("", "again", &first, "", 3);
    EXPECT_CALL(first, OnMessageBoxNotify(3, 0));
    press(3, 0);
    // A box with a null listener takes id 3 away from the first one, whose single expected call is
    // already used up.
    MsgBoxInvoke::SysMessageBox("", "nobody listens", nullptr, "", 3);
    press(3, 0);
}

struct StoreListener : IStoreListener
{
    MOCK_METHOD(void, onReqProducts, (int), (override));
    MOCK_METHOD(void, onReqAppleTransaction, (int), (override));
    MOCK_METHOD(void, onReqServerTransaction, (bool, int, int), (override));
};

// The text is split at the dot: "1001.6" gives 1001 and 6, and without a dot the whole text serves
// as both. Kind 7 leaves no record. With the listener detached, the purchase still goes to the
// shell.
TEST_F(CallbackTest, PurchaseSplitsTheProductText)
{
    StrictMock<StoreListener> store;
    IStoreInvoke::AttachListener(&store);
    EXPECT_CALL(store, onReqAppleTransaction(0)).Times(2);
    IStoreInvoke::PayProduct(2, "1001.6");
    IStoreInvoke::PayProduct(2, "1001");
    IStoreInvoke::PayProduct(7, "1001.6");
    IStoreInvoke::AttachListener(nullptr);
    IStoreInvoke::PayProduct(2, "5.1");
    EXPECT_EQ("PayProduct(1001, 6, 1, )\nPayProduct(1001, 1001, 1, )\nPayProduct(5, 1, 1, )",
              calls());
}

struct TickListener : TimerListern
{
    MOCK_METHOD(void, sendHeartBeat, (), (override));
};

// A tick may still be under way when the session ends, and the session may be gone by then.
TEST_F(CallbackTest, AReleasedTimerReachesNobody)
{
    JNIEnv* env = shell().env();
    StrictMock<TickListener> session;
    TimerInvoke::setListerner(&session);
    TimerInvoke::startHeartBeat();
    // Expected once, for the tick before the release. The session is still alive at the second
    // tick, so a stray call would show up as a failure of the mock and not as a crash.
    EXPECT_CALL(session, sendHeartBeat());
    Java_com_cv_vodariro_SysFunc_sendHeartBeat(env, nullptr);
    TimerInvoke::stopHeartBeat();
    TimerInvoke::Release();
    Java_com_cv_vodariro_SysFunc_sendHeartBeat(env, nullptr);
    EXPECT_EQ("operateTimer(true, 10000)\noperateTimer(false, 1000)", calls());
}

// The last number, 0 to 5, tells the shell which request is meant; fields that a request doesn't
// use carry fixed fillers such as "url", "name" and -1. requestWebPage hands over its first two
// numbers in reverse, 300, 500 as 500, 300, and requestLocalWebPage joins name and extension with
// a dot.
TEST_F(CallbackTest, WebRequestsKeepTheirOrderOfNumbers)
{
    WebInvoke::downLoadURLToPng("http://a/b.png", "1001");
    WebInvoke::openURL("http://a/");
    WebInvoke::requestWebPage("http://a/", 300, 500, 0, 1, 2, 3);
    WebInvoke::cancelWebPage();
    WebInvoke::refresh();
    WebInvoke::requestLocalWebPage("Help/Help1", "html", "Help", 1, 2, 3, 4, 5, 6);
    EXPECT_EQ("WebInvoke_toJava(http://a/b.png, 1001, 0, 0, 0, -1, 0, 0, 0)\n"
              "WebInvoke_toJava(http://a/, name, 0, 0, 0, -1, 0, 0, 1)\n"
              "WebInvoke_toJava(http://a/, name, 500, 300, 0, 1, 2, 3, 2)\n"
              "WebInvoke_toJava(url, name, 0, 0, 0, -1, 0, 0, 3)\n"
              "WebInvoke_toJava(url, name, 0, 0, 0, -1, 0, 0, 4)\n"
              "WebInvoke_toJava(Help/Help1.html, Help, 1, 2, 3, 4, 5, 6, 5)",
              calls());
}

struct TvListener : ITVListener
{
    MOCK_METHOD(void, onLoginData, (int, const char*, unsigned char*), (override));
    MOCK_METHOD(void, onRoomData, (const TVRoomData&), (override));
};

TEST_F(CallbackTest, ATvBoxHandsOverLoginAndRoom)
{
    JNIEnv* env = shell().env();
    StrictMock<TvListener> lobby;
    EXPECT_FALSE(ITV::isTV());
    ITV::attachListener(&lobby);
    EXPECT_EQ("isTV()\nEnterTV()", calls());

    const LocalReferences references(env);
    // Java holds the emoji as two surrogates, and JNI's modified UTF-8 would encode each of them
    // separately. The listener must get ordinary UTF-8 back.
    jstring user = str2jstring(env, "玩家😀", kOwnCharset);
    EXPECT_CALL(lobby, onLoginData(100, testing::StrEq("玩家😀"), _))
        .WillOnce([](int, const char*, const unsigned char* session) {
            EXPECT_EQ(0, session[0]);
            EXPECT_EQ(15, session[15]);
        });
    // One call is expected for four arrays, so the other three must be turned away. Lengths 0 and
    // 15 have no byte at index 15, which the listener reads.
    for (const jsize length : {0, 15, 16, 17}) {
        jbyteArray session = env->NewByteArray(length);
        for (jsize i = 0; i < length; ++i) {
            const auto byte = static_cast<jbyte>(i);
            env->SetByteArrayRegion(session, i, 1, &byte);
        }
        Java_com_cv_vodariro_SysFunc_BundleLoginData(env, nullptr, 100, user, session);
    }
    // Eight different numbers reveal any two fields that were swapped. The null address must
    // arrive as an empty text.
    EXPECT_CALL(lobby, onRoomData(_)).WillOnce([](const TVRoomData& room) {
        EXPECT_EQ("玩家😀", room.roomName);
        EXPECT_EQ((std::vector{1, 2, 3, 4, 5, 6, 7, 8}),
                  (std::vector{room.roomId, room.port, room.maxPlayer, room.tableCount,
                               room.chairCount, room.tableStyle, room.playType, room.roomMode}));
        EXPECT_EQ("", room.ip);
    });
    Java_com_cv_vodariro_SysFunc_BundleRoomData(env, nullptr, user, 1, nullptr, 2, 3, 4, 5, 6, 7, 8,
                                                user);
    ITV::attachListener(nullptr);
}

struct ReplyListener : BNL::HTTPListener
{
    MOCK_METHOD(void, OnHttpResult, (BNL::HTTPTransfer*, int32_t, const char*, uint32_t),
                (override));
};

int keyOf(const std::string& call)
{
    return std::stoi(call.substr(call.rfind(' ')));
}

// Delivers a reply with status 0 under any key, even one whose transfer is gone.
void reply(int key, const char* text)
{
    JNIEnv* env = JavaShell::instance().env();
    const LocalReferences references(env);
    Java_com_cv_vodariro_SysFunc_HttpReturn(env, nullptr, str2jstring(env, text, kOwnCharset), 0,
                                            key);
}

// The next transfer usually gets the old one's memory; the late reply must not reach it.
TEST_F(CallbackTest, ALateReplyNeverAnswersTheNextRequest)
{
    StrictMock<ReplyListener> listener;
    BNL::HTTPTransfer* abandoned = BNL::HTTPTransfer::CreateHttp();
    abandoned->AttachListener(&listener);
    abandoned->Get("http://a/log");
    // The key has to be read before the release, for the late reply below is sent under it.
    const int oldKey = keyOf(calls());
    BNL::HTTPTransfer::ReleaseHttp(abandoned);

    BNL::HTTPTransfer* transfer = BNL::HTTPTransfer::CreateHttp();
    transfer->AttachListener(&listener);
    transfer->Post("http://a", "pay", "id=1");
    const std::string call = calls();
    const int key = keyOf(call);
    EXPECT_EQ("HttpPost(http://a/pay, id=1, " + std::to_string(key) + ")", call);

    // No call is expected yet, so a reply that reached the new transfer by mistake would fail
    // here.
    reply(oldKey, R"({"error":0})");
    // The length counts bytes of UTF-8: 3 for the character and 4 for the emoji make 7.
    EXPECT_CALL(listener, OnHttpResult(transfer, 0, testing::StrEq("好😀"), 7));
    reply(key, "好😀");
    transfer->AttachListener(nullptr);
    reply(key, "nobody listens");
    BNL::HTTPTransfer::ReleaseHttp(transfer);
    reply(key, "too late");
}

// An empty or null address sends nothing. The slash is added only where the address doesn't end in
// one, and a path of 3000 characters has to arrive uncut.
TEST_F(CallbackTest, AddressesAreJoinedByOneSlash)
{
    BNL::HTTPTransfer* transfer = BNL::HTTPTransfer::CreateHttp();
    const std::string longPath(3000, 'x');
    transfer->Get("");
    transfer->Get(nullptr, "b");
    EXPECT_EQ("", calls());
    transfer->Get("http://a/", "b");
    EXPECT_THAT(calls(), testing::StartsWith("HttpGet(http://a/b, "));
    transfer->Get("http://a", longPath.c_str());
    EXPECT_THAT(calls(), testing::StartsWith("HttpGet(http://a/" + longPath + ", "));
    BNL::HTTPTransfer::ReleaseHttp(transfer);
}

TEST_F(CallbackTest, TheSocketTakesNoMoreThanItsCapacity)
{
    answer("Recv", std::string(3000, 'x').c_str());
    // One byte more than the capacity: it must still be zero afterwards, which shows that nothing
    // was written past 2048 although the shell offers 3000.
    std::string buffer(2049, '\0');
    TCPConnectionWrap* socket = TCPConnectionWrap::sharedConnection();
    EXPECT_EQ(2048, socket->Recv(buffer.data(), 2048, 0));
    EXPECT_EQ(std::string(2048, 'x') + '\0', buffer);
    // The port reaches the shell as a signed 16-bit number: 40000 - 65536 = -25536. A Close comes
    // before the Connect.
    EXPECT_FALSE(socket->Connect(40000, "room.example"));
    EXPECT_EQ("Recv(2048)\nClose()\nConnect(-25536, room.example)", calls());
}

} // namespace
