#pragma once

#include "ProtocolRecord.h"

#include <algorithm>

// The lobby server: who the player is, the lobby's version, the room list's file in chunks and the
// session id for the web services.

namespace AGProtocol::V10::LobbyPH {

enum : uint16_t {
    CMDT_PLAYERDATA = 10102,
    CMDT_RESPTEMPSESSIONID = 10112,
    CMDT_RESPAUTOUPDATELIST = 10114, // the body is not read
    CMDT_RESPCHECKVERSION = 10116,
    CMDT_RESPFILEVER = 10118,
    CMDT_RESPFILE = 10120,
    CMDT_RESPLOBBYPLAYERLEAVE = 10132, // the body is not read
};

struct PlayerConnect : ProtocolRecord<PlayerConnect, 10101>
{
    uint8_t kind = 0;
    uint8_t accountKind = 0;
    uint32_t areaId = 0;
    char userName[51] = "";
    char password[51] = "";
    char identity[202] = ""; // the next request has room for 200 characters of it
    int32_t osVersion = 0;
    uint32_t reserved1 = 0;
    uint8_t reservedFlag = 0;
    int32_t screenWidth = 0;
    int32_t screenHeight = 0;
    int32_t areaTypeId = 0;
    int32_t reserved2 = 0;
    int32_t reserved3 = 0;
    char text2[101] = "";
    char text3[201] = "";
    uint8_t digest[16] = {}; // of some fields and the servers' check text; made when it is written
    void fields(RecordWriter& s) const;
};

struct PlayerData : ProtocolRecord<PlayerData, CMDT_PLAYERDATA>
{
    uint8_t result = 0; // 0 success, 2 the account has to be completed, others refuse
    int32_t numberId = 0;
    char userId[51] = "";
    char platformId[51] = "";
    char platformNumber[51] = "";
    char nickname[21] = "";
    uint8_t sex = 0;
    int32_t head = 0;
    int32_t rights = 0;
    uint8_t roomSession[16] = {};
    int32_t limited = 0;
    int32_t isProtected = 0;
    int32_t usedTime = 0;
    int32_t usedDays = 0;
    int32_t level = 0;
    char errorMessage[101] = "";
    int32_t vipId = 0;
    int32_t areaTypeId = 0;
    char text2[255] = "";
    uint32_t valueC = 0;
    int32_t valueD = 0;
    void fields(RecordReader& s)
    {
        s(result, numberId, userId, platformId, platformNumber, nickname, sex, head, rights);
        s(roomSession, limited, isProtected, usedTime, usedDays, level, errorMessage, vipId);
        s(areaTypeId, text2, valueC, valueD);
    }
};

struct ReqTempSessionID : ProtocolRecord<ReqTempSessionID, 10111>
{
    int32_t areaId = 0;
    char userId[51] = "";
    char identity[201] = "";
    int32_t reserved = 0;
    uint8_t anonymous = 0;
    uint8_t roomSession[16] = {};
    void fields(RecordWriter& s) const
    {
        s(areaId, reserved, roomSession, userId, identity, anonymous);
    }
};

struct RespTempSessionID : ProtocolRecord<RespTempSessionID, CMDT_RESPTEMPSESSIONID>
{
    uint8_t result = 0; // 0 success
    uint8_t tempSession[16] = {};
    int32_t value = 0;
    void fields(RecordReader& s) { s(result, tempSession, value); }
};

struct ReqAutoUpdateList : ProtocolRecord<ReqAutoUpdateList, 10113>
{
    int32_t areaId = 0;
    int32_t valueB = 0;
    int32_t valueC = 0;
    void fields(RecordWriter& s) const { s(areaId, valueC, valueB); }
};

struct ReqCheckVersion : ProtocolRecord<ReqCheckVersion, 10115>
{
    uint32_t areaId = 0;
    uint32_t areaTypeId = 0;
    uint32_t lobbyVersion = 0; // packed as CVerNumber does it
    void fields(RecordWriter& s) const { s(areaId, areaTypeId, lobbyVersion); }
};

struct RespCheckVersion : ProtocolRecord<RespCheckVersion, CMDT_RESPCHECKVERSION>
{
    uint32_t result = 0; // 0 and 1 go on; 2, 3 and 100 refuse this version
    uint32_t value = 0;
    void fields(RecordReader& s) { s(result, value); }
};

struct ReqFileVer : ProtocolRecord<ReqFileVer, 10117>
{
    int32_t areaId = 0;
    int32_t areaTypeId = 0;
    void fields(RecordWriter& s) const { s(areaId, areaTypeId); }
};

struct FileEntry : SubRecord<FileEntry>
{
    uint8_t digest[16] = {};
    uint32_t size = 0;
    uint32_t value = 0;
    int16_t fileId = 0;
    char name[260] = "";
    void fields(RecordReader& s) { s(digest, size, value, fileId, name); }
};

struct RespFileVer : ProtocolRecord<RespFileVer, CMDT_RESPFILEVER>
{
    static constexpr int16_t MOST_FILES = 50;

    int32_t version = 0;
    int16_t count = 0; // a longer list is cut to what the record holds
    FileEntry files[MOST_FILES];
    void fields(RecordReader& s)
    {
        s(version, count);
        count = std::clamp<int16_t>(count, 0, MOST_FILES);
        for (int i = 0; i < count; ++i)
            s(files[i]);
    }
};

struct ReqFile : ProtocolRecord<ReqFile, 10119>
{
    int32_t version = 0;
    int32_t areaId = 0;
    int32_t areaTypeId = 0;
    int16_t fileId = 0;
    void fields(RecordWriter& s) const { s(version, areaId, areaTypeId, fileId); }
};

struct RespFile : ProtocolRecord<RespFile, CMDT_RESPFILE>
{
    uint8_t result = 0;
    char name[260] = "";
    uint32_t chunkCount = 0;
    uint32_t chunkIndex = 0; // from 0
    uint32_t length = 0;     // a longer chunk is cut to what the record holds
    uint8_t data[3000] = {};
    void fields(RecordReader& s)
    {
        s(result, name, chunkCount, chunkIndex, length);
        length = std::min<uint32_t>(length, sizeof data);
        s.bytes(data, length);
    }
};

struct ReqLobbyPlayerLeave : ProtocolRecord<ReqLobbyPlayerLeave, 10131>
{
    int32_t areaId = 0;
    int32_t numberId = 0;
    uint8_t roomSession[16] = {};
    void fields(RecordWriter& s) const { s(areaId, numberId, roomSession); }
};

} // namespace AGProtocol::V10::LobbyPH
