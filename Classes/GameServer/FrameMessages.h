#pragma once

#include "ProtocolRecord.h"

// The messages that every table game needs, whatever it plays. Texts are in the servers'
// encoding. A user is a brand id (the account's area) and a number id within it.

// How a client shows a message box.
enum NoticeMethod : uint8_t {
    NOTICE_DIALOG = 1,
    NOTICE_MOVING_LINE = 2,
    NOTICE_CHAT = 4,
    NOTICE_PHRASE = 32, // a quick-talk phrase, the text is its number
};

// A box, notice or chat line. Ids 0 and 0 are the system's.
struct msgMessageBox : ProtocolRecord<msgMessageBox, 1>
{
    uint32_t BrandID = 0;
    uint32_t NumberID = 0;
    uint8_t Method = 0;
    uint8_t Style = 0;
    uint8_t Action = 0;
    uint32_t Delay = 0;
    uint32_t Color = 0;
    char Title[64] = {};
    char Text[256] = {};
    template <class S> constexpr void fields(S& s)
    {
        s(BrandID, NumberID, Method, Style, Action, Delay, Color, Title, Text);
    }
};

struct msgTableData : ProtocolRecord<msgTableData, 2>
{
    uint32_t gameID = 0;
    uint32_t roomID = 0;
    uint16_t tableID = 0;
    uint16_t roomMode = 0;
    uint16_t playType = 0;
    uint16_t reserved = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(gameID, roomID, tableID, roomMode, playType, reserved);
    }
};

// Which items of the player records the client shows.
struct msgPlayerItem : ProtocolRecord<msgPlayerItem, 3>
{
    uint8_t itemCount = 0;
    char items[64] = {};
    char itemValues[64] = {};
    template <class S> constexpr void fields(S& s) { s(itemCount, items, itemValues); }
};

// Everything a client may know of a user. An older table side stops after the seat, or after any
// later field.
struct msgPlayerData : ProtocolRecord<msgPlayerData, 4>
{
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    char nickName[64] = {};
    char ptNumberID[64] = {};
    uint8_t sex = 0;
    int32_t vipID = 0;
    int64_t bankRich = 0;
    int32_t right = 0;
    int32_t charm = 0;
    int32_t contribution = 0;
    int32_t yuanBao = 0;
    uint32_t family = 0;
    int16_t familyDatePower = 0;
    uint32_t faceID = 0;
    int64_t playTypeScore = 0;
    int64_t gameRich = 0;
    int64_t gameScore = 0;
    int64_t gameDou = 0;
    int32_t gameExp = 0;
    int32_t win = 0;
    int32_t lose = 0;
    int32_t draw = 0;
    int32_t escape = 0;
    int16_t state = 0;
    int16_t seat = 0;
    int32_t clientEntered = 0;
    int32_t ip = 0;
    char ipName[64] = {};
    int16_t netSpeed = 0;
    int32_t clientType = 0;
    int32_t hardWareFlag = 0;
    int32_t leftBreakCount = 0;
    int32_t robot = 0;
    bool anonymity = false;
    template <class S> constexpr void fields(S& s)
    {
        s(brandID, numberID, nickName, ptNumberID, sex, vipID, bankRich, right, charm, contribution,
          yuanBao, family, familyDatePower, faceID, playTypeScore, gameRich, gameScore, gameDou,
          gameExp, win, lose, draw, escape, state, seat);
        s.optional(clientEntered, ip, ipName, netSpeed, clientType, hardWareFlag, leftBreakCount,
                   robot, anonymity);
    }
};

// The user's play state at this table.
struct msgPlayerDataEx : ProtocolRecord<msgPlayerDataEx, 5>
{
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    uint8_t playState = 0;
    template <class S> constexpr void fields(S& s) { s(brandID, numberID, playState); }
};

// continued: the user comes back to a table where he was playing.
struct msgPlayerEnter : ProtocolRecord<msgPlayerEnter, 6>
{
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    uint8_t continued = 0;
    template <class S> constexpr void fields(S& s) { s(brandID, numberID, continued); }
};

struct msgPlayerLeave : ProtocolRecord<msgPlayerLeave, 7>
{
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    char reason[64] = {};
    template <class S> constexpr void fields(S& s) { s(brandID, numberID, reason); }
};

// From a client: start was pressed. From the table: the user is ready.
struct msgPlayerStart : ProtocolRecord<msgPlayerStart, 8>
{
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    uint32_t reserved = 0;
    template <class S> constexpr void fields(S& s) { s(brandID, numberID, reserved); }
};

// The countdown the user has to press start.
struct msgPlayerTimer : ProtocolRecord<msgPlayerTimer, 9>
{
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    uint32_t seconds = 0;
    uint32_t reserved1 = 0;
    uint32_t reserved2 = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(brandID, numberID, seconds, reserved1, reserved2);
    }
};

struct msgStarted : ProtocolRecord<msgStarted, 10>
{
    uint32_t reserved = 0;
    template <class S> constexpr void fields(S& s) { s(reserved); }
};

struct msgEnding : ProtocolRecord<msgEnding, 11>
{
    uint32_t reserved = 0;
    template <class S> constexpr void fields(S& s) { s(reserved); }
};

// An onlooker asks to watch a player (action 1).
struct msgQueryAction : ProtocolRecord<msgQueryAction, 12>
{
    uint32_t playerBrandID = 0;
    uint32_t playerNumberID = 0;
    uint32_t askerBrandID = 0;
    uint32_t askerNumberID = 0;
    uint32_t action = 0;
    uint32_t param = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(playerBrandID, playerNumberID, askerBrandID, askerNumberID, action, param);
    }
};

struct msgReplyAction : ProtocolRecord<msgReplyAction, 13>
{
    uint32_t askerBrandID = 0;
    uint32_t askerNumberID = 0;
    uint32_t playerBrandID = 0;
    uint32_t playerNumberID = 0;
    uint32_t action = 0;
    uint32_t answer = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(askerBrandID, askerNumberID, playerBrandID, playerNumberID, action, answer);
    }
};

// The player's standing answer to watch requests.
struct msgReplyActionSetup : ProtocolRecord<msgReplyActionSetup, 14>
{
    uint32_t action = 0;
    uint32_t setting = 0;
    template <class S> constexpr void fields(S& s) { s(action, setting); }
};

struct msgVideoLoginData : ProtocolRecord<msgVideoLoginData, 15>
{
    char server[32] = {};
    uint32_t port = 0;
    char loginName[50] = {};
    char password[20] = {};
    uint32_t videoRoom = 0;
    template <class S> constexpr void fields(S& s)
    {
        s(server, port, loginName, password, videoRoom);
    }
};

struct msgVideoID : ProtocolRecord<msgVideoID, 16>
{
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    uint32_t videoID = 0;
    bool flag = false;
    template <class S> constexpr void fields(S& s) { s(brandID, numberID, videoID, flag); }
};

// The buttons that a table shows.
enum TableButton : uint8_t {
    BUTTON_START = 1,
    BUTTON_CHANGE_TABLE = 2,
};

struct msgShowBtn : ProtocolRecord<msgShowBtn, 17>
{
    uint8_t buttons = 0;
    template <class S> constexpr void fields(S& s) { s(buttons); }
};

struct msgAdUrl : ProtocolRecord<msgAdUrl, 18>
{
    uint8_t position = 0;
    char url[256] = {};
    template <class S> constexpr void fields(S& s) { s(position, url); }
};

struct msgBtnToRoom : ProtocolRecord<msgBtnToRoom, 19>
{
    char text[1024] = {};
    template <class S> constexpr void fields(S& s) { s(text); }
};

// A quick-talk phrase by its number in the client's list.
struct msgTalkMsg : ProtocolRecord<msgTalkMsg, 20>
{
    uint8_t kind = 0;
    uint32_t colour = 0;
    uint32_t brandID = 0;
    uint32_t numberID = 0;
    int16_t phrase = 0;
    template <class S> constexpr void fields(S& s) { s(kind, colour, brandID, numberID, phrase); }
};
