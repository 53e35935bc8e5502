#include "ProtocolNames.h"

#include "LobbyRecords.h"
#include "RoomRecords.h"

#include <algorithm>

namespace {

struct Name
{
    uint16_t id;
    const char* text;
};

#define NAMED(id)                                                                                  \
    {                                                                                              \
        id, "[TRY]" #id                                                                            \
    }

constexpr Name kNames[] = {
    NAMED(AGProtocol::V10::CMDT_ENCRYPTVER),
    NAMED(AGProtocol::V10::CMDT_CHECKACT),
    NAMED(AGProtocol::V10::Encrypt::CMDT_RESPKEY),
    NAMED(AGProtocol::V10::CMDT_BATCHPROTOCOL),
    NAMED(AGProtocol::V10::CMDT_RESPCHECKCLIENTVER),
    NAMED(AGProtocol::V10::LobbyPH::CMDT_PLAYERDATA),
    NAMED(AGProtocol::V10::LobbyPH::CMDT_RESPTEMPSESSIONID),
    NAMED(AGProtocol::V10::LobbyPH::CMDT_RESPAUTOUPDATELIST),
    NAMED(AGProtocol::V10::LobbyPH::CMDT_RESPCHECKVERSION),
    NAMED(AGProtocol::V10::LobbyPH::CMDT_RESPFILEVER),
    NAMED(AGProtocol::V10::LobbyPH::CMDT_RESPFILE),
    NAMED(AGProtocol::V10::LobbyPH::CMDT_RESPLOBBYPLAYERLEAVE),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_PLAYERDATA),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_RESPROOMINFO),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_RESPJOINROOM),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_PLAYERINFO),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_ROOMPLAYERCOUNT),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_STARTGAME),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_TABLEINFO),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_TABLESTATE),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_RESPPLAYERACT),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_CHANGESEATINTABLE),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_REPORTSPEED),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_PLAYERSTATEINFO),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_PLAYERNUMINFO),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_USERLEAVEROOM),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_ENTERROOMFINISH),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_RESPPLAYERPROPSDATA),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_RPTATTUPDATE),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_OTHERTIMEPROPS),
    NAMED(AGProtocol::V10::Game::GameClient::CMDT_RESP_PLAYERCONNECT),
    NAMED(AGProtocol::V10::Game::GameClient::CMDT_PLAYERLEAVEEX_TOCLIENT),
    NAMED(AGProtocol::V10::Game::GameClient::CMDT_GAME_TOCLIENT),
    NAMED(AGProtocol::V10::Game::RoomClient::CMDT_RESPJOINQUEUE),
};

#undef NAMED

static_assert(std::ranges::is_sorted(kNames, {}, &Name::id));

} // namespace

const char* protocolName(uint16_t id)
{
    const Name* name = std::ranges::lower_bound(kNames, id, {}, &Name::id);
    return name != std::end(kNames) && name->id == id ? name->text : nullptr;
}
