#pragma once

#include "RoomRecords.h"

#include <cstdint>
#include <map>
#include <vector>

// A room as the room server counts its players.
struct RoomInfoRecord
{
    uint32_t roomId = 0;
    uint16_t playerCount = 0;
};

// The room in which the player is now, as its server tells it: its tables, its players and their
// props.
class LiveRoom
{
public:
    using TableInfo = AGProtocol::V10::Game::RoomClient::TableInfo;
    using TableState = AGProtocol::V10::Game::RoomClient::TableState;
    using PlayerInfo = AGProtocol::V10::Game::RoomClient::PlayerInfo;
    using PlayerStateInfo = AGProtocol::V10::Game::RoomClient::PlayerStateInfo;
    using PlayerNumInfo = AGProtocol::V10::Game::RoomClient::PlayerNumInfo;
    using ReportSpeed = AGProtocol::V10::Game::RoomClient::ReportSpeed;
    using RptAttUpdate = AGProtocol::V10::Game::RoomClient::RptAttUpdate;
    using OtherTimeProps = AGProtocol::V10::Game::RoomClient::OtherTimeProps;
    using RoomPlayerCount = AGProtocol::V10::Game::RoomClient::RoomPlayerCount;
    // Area id in the high half, numeric id in the low.
    using PlayerKey = int64_t;

    // Positions count from 0 in the order of the ids. An update of what isn't cached does nothing,
    // and reading it gives an empty record or -1.
    void cacheRoomInfo(const RoomInfoRecord& room);
    void updateRoomState(const RoomPlayerCount& count);
    RoomInfoRecord roomInfoForID(uint32_t id) const;
    int getRoomIndex4Id(uint32_t id) const;

    void cacheTableInfo(const TableInfo& table);
    void updateTableState(const TableState& state);
    int tableIndexForId(int id) const;
    TableInfo tableInfoForIndex(uint16_t index) const;
    TableInfo tableInfoForID(uint16_t id) const;
    const std::map<uint16_t, TableInfo>& tableInfo() const { return m_tables; }
    int GetFirtTableSeatCount() const;
    int GetTableCount() const { return static_cast<int>(m_tables.size()); }

    void cachePlayer(const PlayerInfo& player);
    void updatePlayerState(const PlayerStateInfo& state);
    void updatePlayerNumeric(const PlayerNumInfo& numbers);
    void updatePlayerSpeed(const ReportSpeed& speed);
    bool playerInfoForBrand(uint32_t area, uint32_t id, PlayerInfo& out) const;
    bool playerInfoInTableSeat(int table, int seat, PlayerInfo& out) const;
    const std::map<PlayerKey, PlayerInfo>& playerInfo() const { return m_players; }

    void cachePropsInfo(const RptAttUpdate& props);
    void cacheTimePropsInfo(const OtherTimeProps& props);

    void dumpInfoForBrandID(uint32_t area, uint32_t id);
    void dumpTableAndPlayerInfo();
    void dumpAllInfo();
    // As dumpTableAndPlayerInfo, but this player's own record stays, at no table.
    void dumpAllButPlayer(uint32_t area, uint32_t id);

    // To the log, without anything that tells who somebody is.
    void printRoomInfo() const;
    void printTableInfo() const;
    void printPlayerInfo() const;
    void printPropsInfo() const;
    void printTimePropsInfo() const;

private:
    std::map<uint32_t, RoomInfoRecord> m_roomRecords;
    std::map<uint16_t, TableInfo> m_tables;
    std::vector<uint16_t> m_tableIds; // ascending: a table's place
    std::map<PlayerKey, PlayerInfo> m_players;
    std::map<PlayerKey, RptAttUpdate> m_playerProps;
    std::map<PlayerKey, OtherTimeProps> m_playerTimedProps;
};
