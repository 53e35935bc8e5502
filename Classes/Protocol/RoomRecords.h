#pragma once

#include "BaseRecords.h"

// A room server: the room, its tables, the players in them, and taking a seat. Fields called
// value and text are sent and not used by the game.

namespace AGProtocol::V10::Game::RoomClient {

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
struct PlayerConnect : Record<PlayerConnect, 11001>
{
    uint8_t anonymous = 0;
    uint8_t gap1[3] = {};
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    char userId[51] = "";
    char text2[51] = "";
    uint8_t roomSession[16] = {};
    char text3[201] = "";
    char nickname[21] = "";
    uint8_t kind = 0;
    uint8_t gap2[3] = {};
    int32_t osVersion = 0;
    uint8_t digest[16] = {}; // made when it is written
    void write(FieldWriter& wire) const;
};

struct PlayerData : Record<PlayerData, CMDT_PLAYERDATA>
{
    uint8_t result = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    uint8_t gameSession[32] = {};
    MsgBox box;
    void read(FieldReader& wire)
    {
        wire(result, areaId, numberId, gameSession);
        if (result == RESULT_WITH_BOX)
            wire(box);
    }
};

struct ReqRoomInfo : Record<ReqRoomInfo, 11003>
{
    uint32_t roomId = 0;
    uint8_t flag = 0;
    void write(FieldWriter& wire) const { wire(roomId, flag); }
};

struct RespRoomInfo : Record<RespRoomInfo, CMDT_RESPROOMINFO>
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
    char text7[2001] = "";
    MsgBox box;
    char text8[2001] = "";
    uint16_t value12 = 0;
    uint16_t value13 = 0;
    char text6[2001] = "";
    int32_t value14 = 0;
    char text9[2004] = "";
    void read(FieldReader& wire)
    {
        wire(result, value1, gameId, value2, value3, roomName, value4, value5, value6, value7);
        wire(value8, value9, value10, value11, text1, text2, text3, text4, text5, text7);
        if (result == RESULT_WITH_BOX)
            wire(box);
        wire.trailing(text8, value12, value13, text6, value14);
        if (wire.more())
            wire.cstring(text9);
    }
};

struct ReqJoinRoom : Record<ReqJoinRoom, 11007>
{
    uint32_t roomId = 0;
    uint32_t value1 = 0;
    uint32_t value2 = 0;
    void write(FieldWriter& wire) const { wire(roomId, value1, value2); }
};

struct RespJoinRoom : Record<RespJoinRoom, CMDT_RESPJOINROOM>
{
    uint8_t result = 0; // 0 success
    uint8_t value1 = 0;
    uint32_t value2 = 0;
    MsgBox box;
    void read(FieldReader& wire)
    {
        wire(result, value1, value2);
        if (result == RESULT_WITH_BOX)
            wire(box);
    }
};

struct PlayerInfo : Record<PlayerInfo, CMDT_PLAYERINFO>
{
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    char userId[51] = "";
    char nickname[21] = "";
    int32_t value1 = 0;
    uint8_t sex = 0;
    int64_t silver = 0;
    int64_t points = 0;
    int32_t experience = 0;
    int32_t wins = 0;
    int32_t losses = 0;
    int32_t draws = 0;
    int32_t escapes = 0;
    int32_t value10 = 0;
    char text1[21] = "";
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
    void read(FieldReader& wire)
    {
        wire(areaId, numberId, userId, nickname, value1, sex, silver, points, experience);
        wire(wins, losses, draws, escapes, value10, text1, state, table, seat, speed);
        wire(value13, value14, value15, value16, face);
        wire.trailing(value18);
        if (wire.more())
            wire.cstring(text2);
        wire.trailing(value19);
    }
};

struct RoomPlayerCount : Record<RoomPlayerCount, CMDT_ROOMPLAYERCOUNT>
{
    uint8_t isChange = 0; // else the count is the whole number
    uint32_t roomId = 0;
    int16_t count = 0;
    void read(FieldReader& wire) { wire(isChange, roomId, count); }
};

struct TableInfo : Record<TableInfo, CMDT_TABLEINFO>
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
    void read(FieldReader& wire)
    {
        wire(table, state, hasPassword, seatCount, value, text1, text2, text3, hasOwner);
        if (hasOwner)
            wire(ownerAreaId, ownerId);
        if (wire.more())
            wire.cstring(text4);
    }
};

struct TableState : Record<TableState, CMDT_TABLESTATE>
{
    uint16_t table = 0;
    uint8_t state = 0;
    uint8_t hasPassword = 0;
    uint8_t hasOwner = 0;
    uint32_t ownerAreaId = 0;
    uint32_t ownerId = 0;
    char text[68] = "";
    void read(FieldReader& wire)
    {
        wire(table, state, hasPassword, hasOwner);
        if (hasOwner)
            wire(ownerAreaId, ownerId);
        if (wire.more())
            wire.cstring(text);
    }
};

struct ReqPlayerAct : Record<ReqPlayerAct, 11016>
{
    static constexpr uint8_t SIT_DOWN = 1;

    uint8_t action = 0;
    uint16_t table = 0;
    uint8_t seat = 0;
    char text[51] = "";
    void write(FieldWriter& wire) const { wire(action, table, seat, text); }
};

struct RespPlayerAct : Record<RespPlayerAct, CMDT_RESPPLAYERACT>
{
    uint8_t result = 0;
    MsgBox box;
    void read(FieldReader& wire)
    {
        wire(result);
        if (result == RESULT_WITH_BOX)
            wire(box);
    }
};

struct ChangeSeatInTable : Record<ChangeSeatInTable, CMDT_CHANGESEATINTABLE>
{
    uint32_t user1 = 0;
    uint16_t table1 = 0;
    uint8_t seat1 = 0;
    uint32_t user2 = 0;
    uint16_t table2 = 0;
    uint8_t seat2 = 0;
    void read(FieldReader& wire) { wire(user1, table1, seat1, user2, table2, seat2); }
};

struct ReportSpeed : Record<ReportSpeed, CMDT_REPORTSPEED>
{
    int16_t speed = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    void read(FieldReader& wire) { wire(speed, areaId, numberId); }
};

struct PlayerStateInfo : Record<PlayerStateInfo, CMDT_PLAYERSTATEINFO>
{
    uint8_t state = 0;
    uint32_t roomId = 0;
    uint16_t table = 0;
    uint8_t seat = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    void read(FieldReader& wire) { wire(state, roomId, table, seat, areaId, numberId); }
};

struct PlayerNumInfo : Record<PlayerNumInfo, CMDT_PLAYERNUMINFO>
{
    int64_t silver = 0;
    int64_t points = 0;
    int32_t experience = 0;
    int32_t wins = 0;
    int32_t losses = 0;
    int32_t draws = 0;
    int32_t escapes = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    int64_t value = 0;
    void read(FieldReader& wire)
    {
        wire(silver, points, experience, wins, losses, draws, escapes, areaId, numberId);
        wire.trailing(value);
    }
};

struct UserLeaveRoom : Record<UserLeaveRoom, CMDT_USERLEAVEROOM>
{
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    uint32_t value = 0;
    void read(FieldReader& wire) { wire(areaId, numberId, value); }
};

struct EnterRoomFinish : Record<EnterRoomFinish, CMDT_ENTERROOMFINISH>
{
    uint32_t roomId = 0;
    void read(FieldReader& wire) { wire(roomId); }
};

struct ReqPlayerPropsData : Record<ReqPlayerPropsData, 11050>
{
    int32_t value = 0;
    void write(FieldWriter& wire) const { wire(value); }
};

struct RespPlayerPropsData : Record<RespPlayerPropsData, CMDT_RESPPLAYERPROPSDATA>
{
    uint8_t result = 0; // 0 success
    int32_t money = 0;
    int32_t charm = 0;
    int32_t contribution = 0;
    uint8_t attributeCount = 0;
    int32_t attributes[10] = {};
    uint8_t propCount = 0;
    int32_t propIds[99] = {};
    int32_t propValues[99] = {};
    uint8_t timedPropCount = 0;
    int32_t timedPropIds[10] = {};
    uint32_t timedPropEnds[10] = {};
    void read(FieldReader& wire)
    {
        wire(result, money, charm, contribution);
        wire.list(attributeCount, attributes);
        wire.list(propCount, propIds, propValues);
        wire.list(timedPropCount, timedPropIds, timedPropEnds);
    }
};

struct RptAttUpdate : Record<RptAttUpdate, CMDT_RPTATTUPDATE>
{
    int32_t numberId = 0;
    int32_t areaId = 0;
    int32_t value1 = 0;
    int32_t value2 = 0;
    uint8_t count = 0;
    int32_t attributes[10] = {};
    void read(FieldReader& wire)
    {
        wire(numberId, areaId, value1, value2);
        wire.list(count, attributes);
    }
};

struct OtherTimeProps : Record<OtherTimeProps, CMDT_OTHERTIMEPROPS>
{
    int32_t numberId = 0;
    int32_t areaId = 0;
    uint8_t count = 0;
    int32_t ids[10] = {};
    uint32_t ends[10] = {};
    void read(FieldReader& wire)
    {
        wire(numberId, areaId);
        wire.list(count, ids, ends);
    }
};

struct ReqUserJoinQueue : Record<ReqUserJoinQueue, 11351>
{
    uint32_t roomId = 0;
    void write(FieldWriter& wire) const { wire(roomId); }
};

struct RespUserJoinQueue : Record<RespUserJoinQueue, CMDT_RESPJOINQUEUE>
{
    uint8_t result = 0;
    int32_t value1 = 0;
    int32_t value2 = 0;
    MsgBox box;
    void read(FieldReader& wire)
    {
        wire(result, value1, value2);
        if (result == RESULT_WITH_BOX)
            wire(box);
    }
};

} // namespace AGProtocol::V10::Game::RoomClient
