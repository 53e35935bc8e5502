#pragma once

#include "ProtocolRecord.h"

// What every server of the platform speaks: the link handshake, the keep-alive, notices, and the
// relay between a table's window and its game server.

namespace AGProtocol::V10 {

enum : uint16_t {
    CMDT_ENCRYPTVER = 1,
    CMDT_CHECKACT = 2,
    CMDT_POPUPMSGBOX = 101,
    CMDT_BATCHPROTOCOL = 106, // begins and ends a batch; has no fields for us
    CMDT_RESPCHECKCLIENTVER = 114,
};

// Both sides send this one: how the packets will be encrypted. The game knows version 1.
struct EncryptVer : ProtocolRecord<EncryptVer, CMDT_ENCRYPTVER>
{
    uint32_t version = 0;
    template <class S> void fields(S& s) { s(version); }
};

struct CheckAct : ProtocolRecord<CheckAct, CMDT_CHECKACT>
{
    int16_t minutesOnline = 0;
    template <class S> void fields(S& s) { s(minutesOnline); }
};

// A message box that the server wants shown. Texts are in the servers' encoding.
struct MsgBox : SubRecord<MsgBox>
{
    static constexpr uint8_t HINT = 2; // the value of showAs that asks for a mere hint

    uint8_t kind = 0;
    char title[101] = "系统提示";
    char message[251] = "";
    uint32_t number1 = 48;
    uint8_t number2 = 10;
    uint32_t number3 = 0;
    char text2[101] = "";
    uint8_t showAs = HINT;
    void fields(RecordReader& s)
    {
        s(kind);
        s.bounded(title, message);
        s(number1, number2, number3);
        s.bounded(text2);
        s(showAs);
    }
};

// The same, sent on its own.
struct PopupMsgBox : MsgBox
{
    static constexpr uint16_t ID = CMDT_POPUPMSGBOX;
    PopupMsgBox() { reset(); }
    void reset()
    {
        MsgBox::reset();
        setText(title, "");
        number1 = number2 = showAs = 0;
    }
};

struct ReqCheckClientVer : ProtocolRecord<ReqCheckClientVer, 113>
{
    uint32_t version = 0;
    void fields(RecordWriter& s) const { s(version); }
};

struct RespCheckClientVer : ProtocolRecord<RespCheckClientVer, CMDT_RESPCHECKCLIENTVER>
{
    enum : int8_t { ACCEPTED = 0, ACCEPTED_WITH_NOTICE = 1, MUST_UPDATE = 2, OLD_SERVER = 3 };

    int8_t result = 0;
    uint32_t version = 0; // the one that was checked
    MsgBox box;
    void fields(RecordReader& s)
    {
        s(result, version);
        s.when(result >= ACCEPTED_WITH_NOTICE && result <= OLD_SERVER, box);
    }
};

namespace Encrypt {

enum : uint16_t { CMDT_RESPKEY = 12 };

struct ReqKey : ProtocolRecord<ReqKey, 11>
{
    void fields(RecordWriter&) const {}
};

struct RespKey : ProtocolRecord<RespKey, CMDT_RESPKEY>
{
    uint8_t length = 0;
    uint8_t key[32] = {};
    void fields(RecordReader& s)
    {
        s(length);
        if (length > sizeof key)
            throw biosexception(biosexception::LIST_TOO_LONG);
        s.bytes(key, length);
    }
};

} // namespace Encrypt

namespace Game::GameClient {

enum : uint16_t {
    CMDT_RESP_PLAYERCONNECT = 11103,
    CMDT_PLAYERLEAVEEX_TOCLIENT = 11104, // the body is not read
    CMDT_GAME_TOCLIENT = 11200,
};

struct PlayerConnect : ProtocolRecord<PlayerConnect, 11100>
{
    uint32_t roomId = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    uint8_t session[32] = {};
    void fields(RecordWriter& s) const { s(session, areaId, numberId, roomId); }
};

struct PlayerLeave : ProtocolRecord<PlayerLeave, 11101>
{
    void fields(RecordWriter&) const {}
};

struct RespPlayerConnect : ProtocolRecord<RespPlayerConnect, CMDT_RESP_PLAYERCONNECT>
{
    uint8_t result = 0; // 0 accepted
    void fields(RecordReader& s) { s(result); }
};

// A table message on its way from and to the table: its own id, then its body.
struct ServerToClientMessage : ProtocolRecord<ServerToClientMessage, CMDT_GAME_TOCLIENT>
{
    int16_t type = 0;
    int16_t length = 0;
    uint8_t data[3072] = {};
    void fields(RecordReader& s)
    {
        s(type, length);
        if (length < 0 || length > static_cast<int>(sizeof data))
            throw agproexception(agproexception::FIELD_TOO_SHORT);
        s.bytes(data, length);
    }
};

struct ClientToServerMessage : ProtocolRecord<ClientToServerMessage, 11201>
{
    int16_t type = 0;
    int16_t length = 0;
    uint8_t data[3072] = {};
    void fields(RecordWriter& s) const
    {
        s(type, length);
        if (length >= 0 && length <= static_cast<int>(sizeof data))
            s.bytes(data, length);
    }
};

} // namespace Game::GameClient

} // namespace AGProtocol::V10
