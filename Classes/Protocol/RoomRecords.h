/*
 * Defines the packets that pass between the client and a room server as plain structs. Each record
 * hands its packet id to ProtocolRecord and names its members in fields, where the order of the
 * calls is the order in the packet. Records that are sent have a const fields taking a
 * RecordWriter; received ones take a RecordReader and fill themselves in. Members read early
 * decide what is read later, so the calls can't be reordered, and a changed width moves everything
 * behind it. Members start at zero or empty, which is what a skipped optional part leaves behind.
 */
#pragma once

#include "BaseRecords.h"

// A room server: the room, its tables, the players in them, and taking a seat. Fields called
// value and text are sent and not used by the game.

namespace AGProtocol::V10::Game::RoomClient {

// The ids of received packets, as wide as the id word in a packet's header. The Req records carry
// their ids as plain numbers, and the Resp record of the same name is one higher: ReqJoinRoom is
// 11007 and RespJoinRoom 11008.
enum : uint16_t {
    CMDT_PLAYERDATA = 11002,
    CMDT_RESPROOMINFO = 11004,
    CMDT_RESPJOINROOM = 11008,
    CMDT_PLAYERINFO = 11009,
    CMDT_ROOMPLAYERCOUNT = 11012,
    CMDT_STARTGAME = 11013, // the body is not read
    CMDT_TABLEINFO = 11014,
    CMDT_TABLESTATE = 11015,
    CMDT_RESPPLAYERACT = 11017,
    CMDT_CHANGESEATINTABLE = 11020,
    CMDT_REPORTSPEED = 11021,
    CMDT_PLAYERSTATEINFO = 11027,
    CMDT_PLAYERNUMINFO = 11028,
    CMDT_USERLEAVEROOM = 11038,
    CMDT_ENTERROOMFINISH = 11041,
    CMDT_RESPPLAYERPROPSDATA = 11051,
    CMDT_RPTATTUPDATE = 11054,
    CMDT_OTHERTIMEPROPS = 11055,
    CMDT_RESPJOINQUEUE = 11352,
};

// Answers with this result explain themselves in a message box.
constexpr uint8_t RESULT_WITH_BOX = 1;

// The server rebuilds this record and checks the digest over its 376 bytes, so the order and the
// gaps are part of the protocol. Fill the texts with setText: what follows a text counts too.
struct PlayerConnect : ProtocolRecord<PlayerConnect, 11001>
{
    uint8_t anonymous = 0;
    // Stands where the compiler would pad to bring areaId to offset 4. Padding has no defined
    // content, while a member is zeroed, and these bytes go into the digest.
    uint8_t gap1[3] = {};
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    char userId[51] = "";
    char text2[51] = "";
    uint8_t roomSession[16] = {};
    char text3[201] = "";
    char nickname[21] = "";
    uint8_t kind = 0;
    // nickname takes the 21 bytes from 331, so kind is at 352, and three more bytes bring
    // osVersion to 356, a multiple of four.
    uint8_t gap2[3] = {};
    int32_t osVersion = 0;
    uint8_t digest[16] = {}; // made when it is written
    // The order sent is not the order above: the digest goes out between roomSession and text3,
    // and the gaps are hashed but not sent.
    void fields(RecordWriter& s) const;
};

struct PlayerData : ProtocolRecord<PlayerData, CMDT_PLAYERDATA>
{
    uint8_t result = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    uint8_t gameSession[32] = {};
    MsgBox box;
    void fields(RecordReader& s)
    {
        s(result, areaId, numberId, gameSession);
        // The condition is worked out when this call is made, so result must have been read by an
        // earlier call. The other answers with a box depend on the same order.
        s.when(result == RESULT_WITH_BOX, box);
    }
};

struct ReqRoomInfo : ProtocolRecord<ReqRoomInfo, 11003>
{
    uint32_t roomId = 0;
    uint8_t flag = 0;
    void fields(RecordWriter& s) const { s(roomId, flag); }
};

struct RespRoomInfo : ProtocolRecord<RespRoomInfo, CMDT_RESPROOMINFO>
{
    uint8_t result = 0;
    int16_t value1 = 0;
    int16_t gameId = 0;
    int16_t value2 = 0;
    uint32_t value3 = 0;
    char roomName[51] = "";
    int16_t value4 = 0;
    uint8_t value5 = 0;
    uint8_t value6 = 0;
    uint8_t value7 = 0;
    int16_t value8 = 0;
    int16_t value9 = 0;
    uint16_t value10 = 0;
    uint16_t value11 = 0;
    char text1[2001] = "";
    char text2[2001] = "";
    char text3[2001] = "";
    char text4[2001] = "";
    char text5[2001] = "";
    // The numbers in the names don't follow the packet: text7 comes before the box and text8, and
    // text6 only after value12 and value13.
    char text7[2001] = "";
    MsgBox box;
    char text8[2001] = "";
    uint16_t value12 = 0;
    uint16_t value13 = 0;
    char text6[2001] = "";
    int32_t value14 = 0;
    char text9[2004] = "";
    void fields(RecordReader& s)
    {
        s(result, value1, gameId, value2, value3);
        s.bounded(roomName);
        s(value4, value5, value6, value7, value8, value9, value10, value11);
        s.bounded(text1, text2, text3, text4, text5, text7);
        s.when(result == RESULT_WITH_BOX, box);
        // text8 is read only if more() reports something left; otherwise it stays empty. The same
        // question is asked again for text6, because the packet may also end between the two.
        if (s.more())
            s.bounded(text8);
        s.trailing(value12, value13);
        if (s.more())
            s.bounded(text6);
        s.trailing(value14, text9);
    }
};

struct ReqJoinRoom : ProtocolRecord<ReqJoinRoom, 11007>
{
    uint32_t roomId = 0;
    uint32_t value1 = 0;
    uint32_t value2 = 0;
    void fields(RecordWriter& s) const { s(roomId, value1, value2); }
};

struct RespJoinRoom : ProtocolRecord<RespJoinRoom, CMDT_RESPJOINROOM>
{
    uint8_t result = 0; // 0 success
    uint8_t value1 = 0;
    uint32_t value2 = 0;
    MsgBox box;
    void fields(RecordReader& s)
    {
        s(result, value1, value2);
        s.when(result == RESULT_WITH_BOX, box);
    }
};

struct PlayerInfo : ProtocolRecord<PlayerInfo, CMDT_PLAYERINFO>
{
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    char userId[51] = "";
    char nickname[21] = "";
    int32_t value1 = 0;
    uint8_t sex = 0;
    // This and the six members after it appear in the same order and with the same types in
    // PlayerNumInfo.
    int64_t silver = 0;
    int64_t points = 0;
    int32_t experience = 0;
    int32_t wins = 0;
    int32_t losses = 0;
    int32_t draws = 0;
    int32_t escapes = 0;
    int32_t value10 = 0;
    char text1[21] = "";
    // Two bytes here, but a single byte in PlayerStateInfo.
    int16_t state = 0;
    uint16_t table = 0; // from 1; 0 without a table
    uint8_t seat = 0;
    int16_t speed = 0;
    int32_t value13 = 0;
    int32_t value14 = 0;
    uint32_t value15 = 0;
    uint32_t value16 = 0;
    uint32_t face = 0;
    int64_t value18 = 0;
    char text2[51] = "";
    int32_t value19 = 0;
    void fields(RecordReader& s)
    {
        s(areaId, numberId);
        s.bounded(userId, nickname);
        s(value1, sex, silver, points, experience, wins, losses, draws, escapes, value10);
        s.bounded(text1);
        s(state, table, seat, speed, value13, value14, value15, value16, face);
        // These come last and in this order; a new member of the fixed part belongs before them.
        s.trailing(value18, text2, value19);
    }
};

struct RoomPlayerCount : ProtocolRecord<RoomPlayerCount, CMDT_ROOMPLAYERCOUNT>
{
    uint8_t isChange = 0; // else the count is the whole number
    uint32_t roomId = 0;
    // Signed because it can be a difference: with isChange set, -1 means one player fewer, while
    // without it the number replaces the old one.
    int16_t count = 0;
    void fields(RecordReader& s) { s(isChange, roomId, count); }
};

struct TableInfo : ProtocolRecord<TableInfo, CMDT_TABLEINFO>
{
    uint16_t table = 0;
    uint8_t state = 0;
    uint8_t hasPassword = 0;
    uint8_t seatCount = 0;
    uint8_t value = 0;
    char text1[2001] = "";
    char text2[2001] = "";
    char text3[2001] = "";
    uint8_t hasOwner = 0;
    uint32_t ownerAreaId = 0;
    uint32_t ownerId = 0;
    char text4[68] = "";
    void fields(RecordReader& s)
    {
        s(table, state, hasPassword, seatCount, value);
        s.bounded(text1, text2, text3);
        s(hasOwner);
        // The two owner ids are in the packet only if hasOwner is not zero, so hasOwner is read by
        // a call of its own before them. Without an owner both stay 0.
        s.when(hasOwner, ownerAreaId, ownerId);
        s.trailing(text4);
    }
};

// Tells less than TableInfo: there is no seat count and none of the three long texts, so it can't
// replace a TableInfo, only bring its state, password and owner up to date.
struct TableState : ProtocolRecord<TableState, CMDT_TABLESTATE>
{
    uint16_t table = 0;
    uint8_t state = 0;
    uint8_t hasPassword = 0;
    uint8_t hasOwner = 0;
    uint32_t ownerAreaId = 0;
    uint32_t ownerId = 0;
    char text[68] = "";
    void fields(RecordReader& s)
    {
        s(table, state, hasPassword, hasOwner);
        s.when(hasOwner, ownerAreaId, ownerId);
        s.trailing(text);
    }
};

struct ReqPlayerAct : ProtocolRecord<ReqPlayerAct, 11016>
{
    // A value for action. Being static, it takes no room in the record and is not sent.
    static constexpr uint8_t SIT_DOWN = 1;

    uint8_t action = 0;
    uint16_t table = 0;
    uint8_t seat = 0;
    char text[51] = "";
    void fields(RecordWriter& s) const { s(action, table, seat, text); }
};

struct RespPlayerAct : ProtocolRecord<RespPlayerAct, CMDT_RESPPLAYERACT>
{
    uint8_t result = 0;
    MsgBox box;
    void fields(RecordReader& s)
    {
        s(result);
        s.when(result == RESULT_WITH_BOX, box);
    }
};

struct ChangeSeatInTable : ProtocolRecord<ChangeSeatInTable, CMDT_CHANGESEATINTABLE>
{
    // Both users are given by one number without an area id, unlike the players in the records
    // around this one, and each has a table and a seat of its own.
    uint32_t user1 = 0;
    uint16_t table1 = 0;
    uint8_t seat1 = 0;
    uint32_t user2 = 0;
    uint16_t table2 = 0;
    uint8_t seat2 = 0;
    void fields(RecordReader& s) { s(user1, table1, seat1, user2, table2, seat2); }
};

struct ReportSpeed : ProtocolRecord<ReportSpeed, CMDT_REPORTSPEED>
{
    // The speed comes before the ids that say whose it is.
    int16_t speed = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    void fields(RecordReader& s) { s(speed, areaId, numberId); }
};

struct PlayerStateInfo : ProtocolRecord<PlayerStateInfo, CMDT_PLAYERSTATEINFO>
{
    // One byte, against two for the state in PlayerInfo, so the two members can't share a reading
    // helper that fixes the width.
    uint8_t state = 0;
    uint32_t roomId = 0;
    uint16_t table = 0;
    uint8_t seat = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    void fields(RecordReader& s) { s(state, roomId, table, seat, areaId, numberId); }
};

struct PlayerNumInfo : ProtocolRecord<PlayerNumInfo, CMDT_PLAYERNUMINFO>
{
    int64_t silver = 0;
    int64_t points = 0;
    int32_t experience = 0;
    int32_t wins = 0;
    int32_t losses = 0;
    int32_t draws = 0;
    int32_t escapes = 0;
    // The player is named after the figures here, not at the start as in PlayerInfo.
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    int64_t value = 0;
    void fields(RecordReader& s)
    {
        s(silver, points, experience, wins, losses, draws, escapes, areaId, numberId);
        s.trailing(value);
    }
};

struct UserLeaveRoom : ProtocolRecord<UserLeaveRoom, CMDT_USERLEAVEROOM>
{
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    uint32_t value = 0;
    void fields(RecordReader& s) { s(areaId, numberId, value); }
};

struct EnterRoomFinish : ProtocolRecord<EnterRoomFinish, CMDT_ENTERROOMFINISH>
{
    uint32_t roomId = 0;
    void fields(RecordReader& s) { s(roomId); }
};

struct ReqPlayerPropsData : ProtocolRecord<ReqPlayerPropsData, 11050>
{
    int32_t value = 0;
    void fields(RecordWriter& s) const { s(value); }
};

struct RespPlayerPropsData : ProtocolRecord<RespPlayerPropsData, CMDT_RESPPLAYERPROPSDATA>
{
    uint8_t result = 0; // 0 success
    int32_t money = 0;
    int32_t charm = 0;
    int32_t contribution = 0;
    uint8_t attributeCount = 0;
    int32_t attributes[10] = {};
    uint8_t propCount = 0;
    // Both arrays are read under propCount, so an id and its value share an index; entries from
    // propCount on are not part of the answer.
    int32_t propIds[99] = {};
    int32_t propValues[99] = {};
    uint8_t timedPropCount = 0;
    int32_t timedPropIds[10] = {};
    uint32_t timedPropEnds[10] = {};
    void fields(RecordReader& s)
    {
        s(result, money, charm, contribution);
        // Three lists follow one another, each led by its own count. The place of the second
        // depends on the length of the first, so none can be skipped or moved.
        s.list(attributeCount, attributes);
        s.list(propCount, propIds, propValues);
        s.list(timedPropCount, timedPropIds, timedPropEnds);
    }
};

struct RptAttUpdate : ProtocolRecord<RptAttUpdate, CMDT_RPTATTUPDATE>
{
    // The number comes before the area here and in OtherTimeProps, the other way round from the
    // remaining records that name a player. Both are signed in these two, so compare them with the
    // unsigned ids after a cast.
    int32_t numberId = 0;
    int32_t areaId = 0;
    int32_t value1 = 0;
    int32_t value2 = 0;
    uint8_t count = 0;
    int32_t attributes[10] = {};
    void fields(RecordReader& s)
    {
        s(numberId, areaId, value1, value2);
        s.list(count, attributes);
    }
};

struct OtherTimeProps : ProtocolRecord<OtherTimeProps, CMDT_OTHERTIMEPROPS>
{
    int32_t numberId = 0;
    int32_t areaId = 0;
    uint8_t count = 0;
    // Has the same form as the timed props in RespPlayerPropsData: ids and ends share an index,
    // with ten places each.
    int32_t ids[10] = {};
    uint32_t ends[10] = {};
    void fields(RecordReader& s)
    {
        s(numberId, areaId);
        s.list(count, ids, ends);
    }
};

struct ReqUserJoinQueue : ProtocolRecord<ReqUserJoinQueue, 11351>
{
    uint32_t roomId = 0;
    void fields(RecordWriter& s) const { s(roomId); }
};

struct RespUserJoinQueue : ProtocolRecord<RespUserJoinQueue, CMDT_RESPJOINQUEUE>
{
    uint8_t result = 0;
    int32_t value1 = 0;
    int32_t value2 = 0;
    MsgBox box;
    void fields(RecordReader& s)
    {
        s(result, value1, value2);
        // Both values stand before the box, so they are read whatever the result is.
        s.when(result == RESULT_WITH_BOX, box);
    }
};

} // namespace AGProtocol::V10::Game::RoomClient
