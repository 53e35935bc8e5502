/*
 * Checks how the protocol's records are turned into bytes and back. body() streams a request into
 * a buffer and returns what was written, read() fills a record from bytes, and fault() reports the
 * exception that a bad body causes. Expected bytes are spelled out with WireBytes, so these tests
 * pin the order and width of fields, independent of how the structs declare them. Several tests
 * read into a used record again, to show that old content does not survive.
 */
#include "BaseRecords.h"
#include "LobbyRecords.h"
#include "ProtocolNames.h"
#include "RoomRecords.h"
#include "WireBytes.h"

#include <gtest/gtest.h>

// The compiler misses an initialiser for the records' empty base.
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"

using namespace AGProtocol::V10;
namespace GameClient = Game::GameClient;
namespace RoomClient = Game::RoomClient;

namespace {

// The buffer is as large as the struct in memory, so a record whose wire form needed more than
// that would end in an exception of the stream. What lies behind length() is cut off.
template <class Message> WireBytes body(const Message& message)
{
    std::string buffer(sizeof message, '\0');
    bostream out;
    out.attach(buffer.data(), static_cast<int32_t>(buffer.size()));
    out << message;
    return WireBytes().raw(buffer.substr(0, out.length()));
}

// Into a record that held something else before. The body lies in memory of exactly its size, so
// that a sanitizer sees every step beyond.
template <class Message> void read(Message& message, const WireBytes& body)
{
    const std::vector<char> exact(body.data(), body.data() + body.size());
    bistream in;
    in.attach(exact.data(), static_cast<int32_t>(exact.size()));
    in >> message;
}

// As in the stream tests: "" when the body is taken.
template <class Message> std::string fault(const WireBytes& body)
{
    // On the heap, since some records hold texts of thousands of characters.
    auto message = std::make_unique<Message>();
    try {
        read(*message, body);
    } catch (const biosexception& error) {
        return "b" + std::to_string(error.code());
    } catch (const agproexception& error) {
        return "a" + std::to_string(error.code());
    }
    return "";
}

// Appends a whole message box with its title before the message. It changes the bytes passed in
// and returns them, so it needs a named variable or a chain on one, not a fresh temporary.
WireBytes& appendBox(WireBytes& bytes, const std::string& message)
{
    return bytes.u8(4).text("T").text(message).u32(1).u8(2).u32(3).text("").u8(2);
}

std::string xs(size_t count)
{
    return std::string(count, 'x');
}

} // namespace

TEST(Records, requestsTravelInTheirOrder)
{
    EXPECT_EQ(body(EncryptVer{.version = 1}), WireBytes().u32(1));
    EXPECT_EQ(body(CheckAct{.minutesOnline = -2}), WireBytes().u16(-2));
    // A record without fields has an empty body.
    EXPECT_EQ(body(Encrypt::ReqKey()), WireBytes());
    EXPECT_EQ(body(ReqCheckClientVer{.version = 20090420}), WireBytes().u32(20090420));

    // The struct begins with roomId, but the wire carries the 32 bytes of session first and roomId
    // last. Different numbers in the fields make a swap visible.
    GameClient::PlayerConnect table{.roomId = 3, .areaId = 1, .numberId = 2};
    table.session[31] = 9;
    EXPECT_EQ(body(table), WireBytes().raw(std::string(31, '\0')).u8(9).u32(1).u32(2).u32(3));

    // length decides how many bytes of data follow; the rest of the array is not sent.
    GameClient::ClientToServerMessage relay{.type = 539, .length = 2, .data = {0, 0x11}};
    EXPECT_EQ(body(relay), WireBytes().u16(539).u16(2).u8(0).u8(0x11));
    relay.length = 4000; // more than it holds: no data
    EXPECT_EQ(body(relay), WireBytes().u16(539).u16(4000));

    // roomSession travels as 16 bare bytes without a length, whereas userId and identity carry
    // theirs in front.
    LobbyPH::ReqTempSessionID session{.areaId = 1, .reserved = 2, .anonymous = 3};
    setText(session.userId, "me");
    setText(session.identity, "0a");
    session.roomSession[0] = 7;
    EXPECT_EQ(
        body(session),
        WireBytes().u32(1).u32(2).u8(7).raw(std::string(15, '\0')).text("me").text("0a").u8(3));
    // valueC goes before valueB on the wire, against the order of the struct.
    EXPECT_EQ(body(LobbyPH::ReqAutoUpdateList{.areaId = 1, .valueB = 2, .valueC = 3}),
              WireBytes().u32(1).u32(3).u32(2));
    EXPECT_EQ(body(LobbyPH::ReqCheckVersion{.areaId = 1, .areaTypeId = 7, .lobbyVersion = 5224329}),
              WireBytes().u32(1).u32(7).u32(5224329));
    EXPECT_EQ(body(LobbyPH::ReqFileVer{.areaId = 1, .areaTypeId = 2}), WireBytes().u32(1).u32(2));
    EXPECT_EQ(body(LobbyPH::ReqFile{.version = 5, .areaId = 1, .areaTypeId = 2, .fileId = 3}),
              WireBytes().u32(5).u32(1).u32(2).u16(3));
    // The 16 zero bytes at the end are a field that this request leaves unset; it is still sent in
    // full.
    EXPECT_EQ(body(LobbyPH::ReqLobbyPlayerLeave{.areaId = 1, .numberId = 2}),
              WireBytes().u32(1).u32(2).raw(std::string(16, '\0')));

    EXPECT_EQ(body(RoomClient::ReqRoomInfo{.roomId = 101, .flag = 1}), WireBytes().u32(101).u8(1));
    EXPECT_EQ(body(RoomClient::ReqJoinRoom{.roomId = 1, .value1 = 2, .value2 = 3}),
              WireBytes().u32(1).u32(2).u32(3));
    EXPECT_EQ(body(RoomClient::ReqPlayerAct{.action = 1, .table = 4, .seat = 2}),
              WireBytes().u8(1).u16(4).u8(2).text(""));
    EXPECT_EQ(body(RoomClient::ReqPlayerPropsData{.value = 1}), WireBytes().u32(1));
    EXPECT_EQ(body(RoomClient::ReqUserJoinQueue{.roomId = 9}), WireBytes().u32(9));
}

// The digests were made with Python's hashlib over the fields that the server signs.
TEST(Records, connectRequestsAreSigned)
{
    LobbyPH::PlayerConnect lobby{.kind = 2, .accountKind = 1, .areaId = 3};
    setText(lobby.userName, "player");
    setText(lobby.password, "secret");
    setText(lobby.identity, "0a1b2c");
    lobby.osVersion = 1207;
    lobby.screenWidth = 1280;
    lobby.screenHeight = 720;
    lobby.areaTypeId = 7;
    const WireBytes lobbyDigest = WireBytes::fromHex("2b223ebce380a0ab1168a7e05e908f14");
    // Writing the record signs it: the test sets no digest, yet 16 bytes of it stand between two
    // empty texts, without a length.
    EXPECT_EQ(body(lobby), WireBytes()
                               .u8(2)
                               .u8(1)
                               .u32(3)
                               .text("player")
                               .text("secret")
                               .text("0a1b2c")
                               .u32(1207)
                               .u32(0)
                               .u8(0)
                               .u32(7)
                               .u32(1280)
                               .u32(720)
                               .u32(0)
                               .u32(0)
                               .text("")
                               .raw(lobbyDigest.str())
                               .text(""));

    RoomClient::PlayerConnect room{.anonymous = 1, .areaId = 3, .numberId = 1000};
    setText(room.userId, "user-1 with a longer name before");
    // The shorter name leaves the tail of the longer one behind its closing zero. Neither the
    // bytes sent nor the digest may contain that tail.
    setText(room.userId, "user-1");
    setText(room.nickname, "nick");
    const WireBytes session = WireBytes().run(0x10, 16);
    std::copy_n(session.data(), 16, room.roomSession);
    room.kind = 2;
    room.osVersion = 1207;
    room.digest[3] = 99; // a digest of an earlier time is not signed
    const WireBytes roomDigest = WireBytes::fromHex("89f9a3dac703a71dda9b2cf76a0b0a4e");
    EXPECT_EQ(body(room), WireBytes()
                              .u8(1)
                              .u32(3)
                              .u32(1000)
                              .text("user-1")
                              .text("")
                              .raw(session.str())
                              .raw(roomDigest.str())
                              .text("")
                              .text("nick")
                              .u8(2)
                              .u32(1207));
}

TEST(Records, lobbyAnswers)
{
    LobbyPH::PlayerData player;
    WireBytes bytes = WireBytes().u8(0).u32(1000).text("uid").text("pid").text("77").text(xs(20));
    // The 16 bytes from run(1, 16) are the roomSession, so its last byte is 16. The 0x31 before
    // them is the digit "1" as a character and is kept as it came, not turned into the number 1.
    bytes.u8(0x31).u32(3).u32(4).run(1, 16).u32(5).u32(6).u32(7).u32(8).u32(9).text("oops");
    // With 254 characters the text is the longest whose length still fits into one byte.
    bytes.u32(10).u32(11).text(xs(254)).u32(12).u32(-13);
    read(player, bytes);
    EXPECT_EQ(player.numberId, 1000);
    EXPECT_STREQ(player.userId, "uid");
    EXPECT_STREQ(player.platformNumber, "77");
    EXPECT_EQ(player.nickname, xs(20));
    EXPECT_EQ(player.sex, 0x31);
    EXPECT_EQ(player.head, 3);
    EXPECT_EQ(player.roomSession[15], 16);
    EXPECT_EQ(player.level, 9);
    EXPECT_STREQ(player.errorMessage, "oops");
    EXPECT_EQ(player.areaTypeId, 11);
    EXPECT_EQ(player.valueD, -13);

    LobbyPH::RespFileVer files;
    // After the version-like first number and the count, an entry is 16 bytes, the size, another
    // number, the fileId in two bytes and the name.
    bytes = WireBytes().u32(5).u16(2);
    bytes.run(1, 16).u32(100).u32(0).u16(1).text("a");
    bytes.run(1, 16).u32(7000).u32(0).u16(3).text("mobilegamelist.zip");
    read(files, bytes);
    ASSERT_EQ(files.count, 2);
    EXPECT_EQ(files.files[1].size, 7000u);
    EXPECT_EQ(files.files[1].fileId, 3);
    EXPECT_STREQ(files.files[1].name, "mobilegamelist.zip");
    // A negative count means no entries. The record held two before, so the count has to be reset,
    // not just left alone.
    read(files, WireBytes().u32(5).u16(-1));
    EXPECT_EQ(files.count, 0);
    // Sixty entries arrive and the record keeps 50. The surplus is dropped without a fault, and
    // count tells what was kept, so a loop up to count stays inside the array.
    bytes = WireBytes().u32(5).u16(60);
    for (int i = 0; i < 60; ++i)
        bytes.run(0, 16).u32(i).u32(0).u16(i).text("f");
    read(files, bytes);
    EXPECT_EQ(files.count, 50);
    EXPECT_EQ(files.files[49].fileId, 49);

    LobbyPH::RespFile chunk;
    // The chunk announces and brings 3001 bytes, one more than the record keeps. length is cut to
    // 3000 together with the data, so the last valid index is 2999.
    read(chunk, WireBytes().u8(0).text("f").u32(3).u32(2).u32(3001).raw(xs(3001)));
    EXPECT_EQ(chunk.chunkIndex, 2u);
    EXPECT_EQ(chunk.length, 3000u);
    EXPECT_EQ(chunk.data[2999], 'x');
}

TEST(Records, roomAnswers)
{
    RoomClient::PlayerInfo player;
    WireBytes bytes = WireBytes().u32(1).u32(1000).text(xs(50)).text("nick").u32(0).u8(0x32);
    // Both amounts lie beyond 32 bits, so a read or a field of four bytes would lose part of them.
    bytes.u64(-5'000'000'000).u64(6'000'000'000).u32(7).u32(1).u32(2).u32(3).u32(4).u32(0);
    bytes.text("t").u16(-1).u16(12).u8(3).u16(40).u32(0).u32(0).u32(0).u32(0).u32(17);
    read(player, bytes);
    EXPECT_EQ(player.userId, xs(50));
    EXPECT_EQ(player.silver, -5'000'000'000);
    EXPECT_EQ(player.points, 6'000'000'000);
    EXPECT_EQ(player.experience, 7);
    EXPECT_EQ(player.escapes, 4);
    EXPECT_EQ(player.state, -1);
    EXPECT_EQ(player.table, 12);
    EXPECT_EQ(player.seat, 3);
    EXPECT_EQ(player.speed, 40);
    EXPECT_EQ(player.face, 17u);
    // The body may end after face. The fields behind it are then 0 or empty, and the longer body
    // read next fills them.
    EXPECT_EQ(player.value18, 0);
    read(player, bytes.u64(18).text("end").u32(19));
    EXPECT_EQ(player.value18, 18);
    EXPECT_STREQ(player.text2, "end");
    EXPECT_EQ(player.value19, 19);

    const auto roomInfo = [](int result) {
        return WireBytes().u8(result).u16(1).u16(11).u16(2).u32(3).text("Room").u16(4).u8(5).u8(6);
    };
    auto room = std::make_unique<RoomClient::RespRoomInfo>();
    // The long form: five numbers in 9 bytes, five texts, text7, then the box and the fields
    // behind it.
    bytes = roomInfo(1).u8(7).u16(8).u16(9).u16(10).u16(11);
    for (const char* text : {"1", "2", "3", "4", "5"})
        bytes.text(text);
    appendBox(bytes.text(xs(2000)), "full").text("8").u16(12).u16(13).text("6").u32(14);
    read(*room, bytes.text(xs(2003)));
    EXPECT_EQ(room->gameId, 11);
    EXPECT_STREQ(room->roomName, "Room");
    EXPECT_STREQ(room->text5, "5");
    EXPECT_EQ(room->text7, xs(2000));
    EXPECT_STREQ(room->box.message, "full");
    EXPECT_STREQ(room->box.title, "T");
    EXPECT_STREQ(room->text6, "6");
    EXPECT_EQ(room->text9, xs(2003));
    // With result 0 the body stops after text7: the 15 zero bytes are 9 bytes of numbers and six
    // empty texts. The record still holds the long answer from above, so text8 and text9 must be
    // emptied.
    read(*room, roomInfo(0).raw(std::string(15, '\0')));
    EXPECT_EQ(room->gameId, 11);
    EXPECT_STREQ(room->text8, "");
    EXPECT_STREQ(room->text9, "");

    auto table = std::make_unique<RoomClient::TableInfo>();
    bytes = WireBytes().u16(4).u8(2).u8(1).u8(4).u8(0).text("a").text("b").text("c");
    // Copies the common beginning, because the calls on a WireBytes append to the object itself
    // and the second read needs it unchanged.
    read(*table, WireBytes(bytes).u8(1).u32(1).u32(1000).text("end"));
    EXPECT_EQ(table->table, 4);
    EXPECT_EQ(table->state, 2);
    EXPECT_EQ(table->seatCount, 4);
    EXPECT_EQ(table->ownerId, 1000u);
    EXPECT_STREQ(table->text4, "end");
    // The byte after the three texts tells whether two numbers follow, the second being ownerId.
    // With 0 they are absent, the owner of the earlier read is cleared, and "end" is still found
    // in its place.
    read(*table, WireBytes(bytes).u8(0).text("end"));
    EXPECT_EQ(table->ownerId, 0u);
    EXPECT_STREQ(table->text4, "end");

    RoomClient::TableState state;
    // A body that stops right after the owner is accepted; no closing text is needed.
    read(state, WireBytes().u16(4).u8(2).u8(0).u8(1).u32(1).u32(1000));
    EXPECT_EQ(state.ownerId, 1000u);

    RoomClient::RespPlayerPropsData props;
    bytes = WireBytes().u8(0).u32(100).u32(200).u32(300).u8(2).u32(-1).u32(-2);
    // Each list has its count in front. Ids and values alternate on the wire, 5, 50, 6, 60, but
    // land in two arrays: propIds gets 5 and 6, propValues 50 and 60.
    read(props, bytes.u8(2).u32(5).u32(50).u32(6).u32(60).u8(1).u32(7).u32(0xf0000000));
    EXPECT_EQ(props.contribution, 300);
    EXPECT_EQ(props.attributes[1], -2);
    EXPECT_EQ(props.propIds[1], 6);
    EXPECT_EQ(props.propValues[0], 50);
    // Above 0x7fffffff, so the end of a timed prop has to be unsigned or it would turn negative.
    EXPECT_EQ(props.timedPropEnds[0], 0xf0000000u);

    RoomClient::PlayerNumInfo numbers;
    read(numbers, WireBytes().u64(1).u64(2).u32(3).u32(4).u32(5).u32(6).u32(7).u32(8).u32(9));
    EXPECT_EQ(numbers.escapes, 7);
    EXPECT_EQ(numbers.areaId, 8u);
    EXPECT_EQ(numbers.numberId, 9u);

    RoomClient::PlayerStateInfo playerState;
    read(playerState, WireBytes().u8(1).u32(2).u16(3).u8(4).u32(5).u32(6));
    EXPECT_EQ(playerState.table, 3);
    EXPECT_EQ(playerState.numberId, 6u);

    RoomClient::OtherTimeProps timed;
    read(timed, WireBytes().u32(1000).u32(1).u8(1).u32(2).u32(3));
    EXPECT_EQ(timed.numberId, 1000);
    EXPECT_EQ(timed.ends[0], 3u);
}

TEST(Records, messageBoxes)
{
    // Only some answers bring a box; without one the usual title stands.
    RespCheckClientVer version;
    for (const int result : {1, 2, 3}) {
        WireBytes bytes = WireBytes().u8(result).u32(7);
        read(version, appendBox(bytes, "new"));
        EXPECT_STREQ(version.box.message, "new");
    }
    for (const int result : {0, 4, 255}) {
        // The record still holds the message "new" from the loop above. A body without a box must
        // wipe it and put the usual title back.
        read(version, WireBytes().u8(result).u32(7));
        EXPECT_STREQ(version.box.message, "");
        EXPECT_STREQ(version.box.title, "系统提示");
        EXPECT_EQ(version.box.showAs, MsgBox::HINT);
    }

    PopupMsgBox popup;
    // Before anything is read this box is blank, title included, unlike the one inside an answer.
    EXPECT_STREQ(popup.title, "");
    EXPECT_EQ(popup.number1 + popup.number2 + popup.showAs, 0u);
    WireBytes bytes;
    read(popup, appendBox(bytes, xs(250)));
    EXPECT_EQ(popup.message, xs(250));
    EXPECT_EQ(popup.showAs, MsgBox::HINT);
}

TEST(Records, refuseFieldsThatDoNotFit)
{
    const WireBytes room = WireBytes().u8(0).u16(0).u16(0).u16(0).u32(0);
    const auto roomText = [&](const WireBytes& text) {
        // Leads up to the first of the five texts: an empty room name, then 13 bytes of numbers (4
        // that end the common part and 9 that follow). The five zero bytes after the text under
        // test are the other four texts and text7, all empty. Result 0 means that no box is due.
        WireBytes bytes = WireBytes(room).text("").raw(std::string(13, '\0'));
        return bytes.raw(text.str()).raw(std::string(5, '\0'));
    };
    const WireBytes player = WireBytes().u32(1).u32(2).text("");
    const WireBytes attributes = WireBytes().u8(0).u32(0).u32(0).u32(0);
    // Bodies just past a limit, some next to the longest that is still taken. Too long a content
    // is usually present in full, such as 11 attributes with their 44 bytes, so "a2" comes from
    // the limit and not from the end of the body. The two rows about a longer form announce one
    // character with more length bytes than needed; these fields refuse that form although the
    // text would fit.
    const struct
    {
        const char* name;
        std::string fault;
        const char* expected;
    } cases[] = {
        {"key", fault<Encrypt::RespKey>(WireBytes().u8(33).raw(xs(33))), "b3"},
        {"longest key", fault<Encrypt::RespKey>(WireBytes().u8(32).raw(xs(32))), ""},
        {"relay",
         fault<GameClient::ServerToClientMessage>(WireBytes().u16(1).u16(3073).raw(xs(3073))),
         "a2"},
        {"negative relay", fault<GameClient::ServerToClientMessage>(WireBytes().u16(1).u16(-1)),
         "a2"},
        {"box", fault<PopupMsgBox>(WireBytes().u8(0).text(xs(101))), "a2"},
        {"box in the long form",
         fault<PopupMsgBox>(WireBytes().u8(0).raw("\xff\x01").u8(0).raw("x")), "a2"},
        {"nickname", fault<RoomClient::PlayerInfo>(WireBytes(player).text(xs(21))), "a2"},
        {"room name", fault<RoomClient::RespRoomInfo>(WireBytes(room).text(xs(51))), "a2"},
        {"longest room text", fault<RoomClient::RespRoomInfo>(roomText(WireBytes().text(xs(2000)))),
         ""},
        {"room text", fault<RoomClient::RespRoomInfo>(roomText(WireBytes().text(xs(2001)))), "a2"},
        {"room text in the longest form",
         fault<RoomClient::RespRoomInfo>(roomText(WireBytes::fromHex("ffffff0100000078"))), "a2"},
        {"table text",
         fault<RoomClient::TableState>(WireBytes().u16(1).u8(0).u8(0).u8(0).text(xs(68))), "a2"},
        {"attributes",
         fault<RoomClient::RespPlayerPropsData>(WireBytes(attributes).u8(11).raw(xs(44))), "a2"},
        {"props",
         fault<RoomClient::RespPlayerPropsData>(WireBytes(attributes).u8(0).u8(100).raw(xs(800))),
         "a2"},
        {"timed props",
         fault<RoomClient::OtherTimeProps>(WireBytes().u32(1).u32(2).u8(11).raw(xs(88))), "a2"},
        {"updates", fault<RoomClient::RptAttUpdate>(WireBytes().run(0, 16).u8(255)), "a2"},
        {"file name", fault<LobbyPH::RespFile>(WireBytes().u8(0).text(xs(260))), "a2"},
    };
    for (const auto& row : cases)
        EXPECT_EQ(row.fault, row.expected) << row.name;
}

// A body may end anywhere: that is an error of the stream, and nothing else.
TEST(Records, bodiesThatEndEarly)
{
    // The 45 bytes stand for the numbers between nickname and errorMessage: 1 + 2 * 4 + 16 + 5 *
    // 4.
    const WireBytes player = WireBytes()
                                 .u8(0)
                                 .u32(1)
                                 .text("a")
                                 .text("b")
                                 .text("c")
                                 .text("d")
                                 .raw(std::string(45, '\1'))
                                 .text("e")
                                 .u32(1)
                                 .u32(2)
                                 .text("f")
                                 .u32(1)
                                 .u32(2);
    // The whole body has to pass first; otherwise the cuts below might fail for another reason.
    EXPECT_EQ(fault<LobbyPH::PlayerData>(player), "");
    for (int length = 0; length < player.size(); ++length) {
        const WireBytes cut = WireBytes().raw({player.data(), static_cast<size_t>(length)});
        // Just the kind of exception is compared, since its code may depend on whether the cut
        // falls between fields or inside one.
        EXPECT_EQ(fault<LobbyPH::PlayerData>(cut).substr(0, 1), "b") << length;
    }
    EXPECT_EQ(fault<LobbyPH::RespFile>(WireBytes().u8(0).text("f").u32(1).u32(0).u32(5).raw("ab")),
              "b1");
    // Two numbers of eight bytes and seven of four make 44, the shortest body that this record
    // takes.
    const WireBytes numbers = WireBytes().raw(std::string(44, '\1'));
    EXPECT_EQ(fault<RoomClient::PlayerNumInfo>(numbers), "");
    // Four bytes more are not ignored. They begin a further part that is too short, so a body may
    // leave that part out but not break off within it.
    EXPECT_EQ(fault<RoomClient::PlayerNumInfo>(WireBytes(numbers).u32(1)), "b2");
}

// The test servers know the other numbers. These they never send, or nobody waits for them.
TEST(Records, haveTheNumbersOfTheServers)
{
    EXPECT_EQ(RoomClient::CMDT_TABLESTATE, 11015);
    EXPECT_EQ(RoomClient::CMDT_RESPPLAYERACT, 11017);
    EXPECT_EQ(RoomClient::CMDT_REPORTSPEED, 11021);
    EXPECT_EQ(RoomClient::CMDT_PLAYERSTATEINFO, 11027);
    EXPECT_EQ(RoomClient::CMDT_PLAYERNUMINFO, 11028);
    EXPECT_EQ(RoomClient::CMDT_USERLEAVEROOM, 11038);
}

TEST(Records, knowTheirTraceNames)
{
    EXPECT_STREQ(protocolName(12), "[TRY]AGProtocol::V10::Encrypt::CMDT_RESPKEY");
    EXPECT_STREQ(protocolName(10120), "[TRY]AGProtocol::V10::LobbyPH::CMDT_RESPFILE");
    EXPECT_STREQ(protocolName(11352), "[TRY]AGProtocol::V10::Game::RoomClient::CMDT_RESPJOINQUEUE");
    // A number without a name gives null and not an empty text, so a caller must check before
    // printing it.
    EXPECT_EQ(protocolName(11201), nullptr);
}
