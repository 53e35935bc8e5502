/*
 * Holds what a room server reports in maps ordered by id, and finds rooms, tables and players
 * there by id, position or seat. A cache call creates a record, an update changes only one that is
 * already there, and the dump calls remove them, so caching has to come first. The look-ups here
 * hand out copies. The map of tables and the sorted vector of table ids hold the same ids and must
 * be changed together.
 */
#include "LiveRoom.h"

#include "Log.h"

#include <algorithm>

namespace {

LiveRoom::PlayerKey playerKey(uint32_t area, uint32_t id)
{
    // The area is widened first, because shifting a 32-bit value by 32 is undefined. Area 1 with
    // id 5 gives 4294967301.
    return static_cast<int64_t>(static_cast<uint64_t>(area) << 32 | id);
}

template <class Map, class Key> auto* find(Map& map, Key key)
{
    // The result points into the map itself, so a caller can change the record through it; it is
    // valid until that entry is erased.
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

template <class Map, class Key> int position(const Map& map, Key key)
{
    const auto found = map.find(key);
    // Walks the map from its start, so the cost grows with the position.
    return found == map.end() ? -1 : static_cast<int>(std::distance(map.begin(), found));
}

} // namespace

void LiveRoom::cacheRoomInfo(const RoomInfoRecord& room)
{
    // A room that is already known keeps its record, so a repeated one doesn't undo the counts
    // from updateRoomState.
    m_roomRecords.emplace(room.roomId, room);
}

void LiveRoom::updateRoomState(const RoomPlayerCount& count)
{
    // With 40 players cached, a count of 3 makes 43 if it is a change and 3 if it isn't.
    if (RoomInfoRecord* room = find(m_roomRecords, count.roomId))
        room->playerCount =
            static_cast<uint16_t>(count.isChange ? room->playerCount + count.count : count.count);
}

RoomInfoRecord LiveRoom::roomInfoForID(uint32_t id) const
{
    const RoomInfoRecord* room = find(m_roomRecords, id);
    return room ? *room : RoomInfoRecord();
}

int LiveRoom::getRoomIndex4Id(uint32_t id) const
{
    return position(m_roomRecords, id);
}

void LiveRoom::cacheTableInfo(const TableInfo& table)
{
    constexpr size_t kMostTables = 1000; // no room comes near it
    // Leaves before the id list is touched, both when the cache is full and when the table is
    // known; otherwise an id could stand there twice or without a record.
    if (m_tables.size() >= kMostTables || !m_tables.emplace(table.table, table).second)
        return;
    // Inserting at the lower bound keeps the order that tableIndexForId searches by. With 2 and 5
    // there, 4 goes between them, and table 5 moves from position 1 to 2.
    m_tableIds.insert(std::ranges::lower_bound(m_tableIds, table.table), table.table);
}

void LiveRoom::updateTableState(const TableState& state)
{
    TableInfo* table = find(m_tables, state.table);
    if (!table)
        return;
    table->state = state.state;
    table->hasPassword = state.hasPassword;
    table->hasOwner = state.hasOwner;
    table->ownerAreaId = state.ownerAreaId;
    table->ownerId = state.ownerId;
}

int LiveRoom::tableIndexForId(int id) const
{
    // The lower bound is the first id that isn't smaller, so it must still be compared: with 2, 4
    // and 5, a search for 3 stops at 4 and gives -1.
    const auto place = std::ranges::lower_bound(m_tableIds, id);
    return place != m_tableIds.end() && *place == id ? static_cast<int>(place - m_tableIds.begin())
                                                     : -1;
}

LiveRoom::TableInfo LiveRoom::tableInfoForIndex(uint16_t index) const
{
    return index < m_tableIds.size() ? tableInfoForID(m_tableIds[index]) : TableInfo();
}

LiveRoom::TableInfo LiveRoom::tableInfoForID(uint16_t id) const
{
    const TableInfo* table = find(m_tables, id);
    return table ? *table : TableInfo();
}

int LiveRoom::GetFirtTableSeatCount() const
{
    // The map is ordered, so this is the table with the lowest id.
    return m_tables.empty() ? 0 : m_tables.begin()->second.seatCount;
}

void LiveRoom::cachePlayer(const PlayerInfo& player)
{
    // Unlike the other cache calls, this one replaces an earlier record.
    m_players[playerKey(player.areaId, player.numberId)] = player;
}

void LiveRoom::updatePlayerState(const PlayerStateInfo& state)
{
    if (PlayerInfo* player = find(m_players, playerKey(state.areaId, state.numberId))) {
        player->state = state.state;
        player->table = state.table;
        player->seat = state.seat;
    }
}

void LiveRoom::updatePlayerNumeric(const PlayerNumInfo& numbers)
{
    if (PlayerInfo* player = find(m_players, playerKey(numbers.areaId, numbers.numberId))) {
        player->silver = numbers.silver;
        player->points = numbers.points;
        player->experience = numbers.experience;
        player->wins = numbers.wins;
        player->losses = numbers.losses;
        player->draws = numbers.draws;
        player->escapes = numbers.escapes;
    }
}

void LiveRoom::updatePlayerSpeed(const ReportSpeed& speed)
{
    if (PlayerInfo* player = find(m_players, playerKey(speed.areaId, speed.numberId)))
        player->speed = speed.speed;
}

bool LiveRoom::playerInfoForBrand(uint32_t area, uint32_t id, PlayerInfo& out) const
{
    const PlayerInfo* player = find(m_players, playerKey(area, id));
    if (player)
        out = *player;
    return player;
}

bool LiveRoom::playerInfoInTableSeat(int table, int seat, PlayerInfo& out) const
{
    // The map is keyed by account, not by seat, so all players may have to be looked at. On
    // failure out keeps its old content.
    for (const auto& [key, player] : m_players) {
        if (player.table == table && player.seat == seat) {
            out = player;
            return true;
        }
    }
    return false;
}

void LiveRoom::cachePropsInfo(const RptAttUpdate& props)
{
    // The first report counts until the player is dumped; a later one doesn't replace it.
    m_playerProps.emplace(playerKey(props.areaId, props.numberId), props);
}

void LiveRoom::cacheTimePropsInfo(const OtherTimeProps& props)
{
    m_playerTimedProps.emplace(playerKey(props.areaId, props.numberId), props);
}

void LiveRoom::dumpInfoForBrandID(uint32_t area, uint32_t id)
{
    const PlayerKey key = playerKey(area, id);
    // Erasing a key that isn't there does nothing, so a player without props needs no check.
    m_players.erase(key);
    m_playerProps.erase(key);
    m_playerTimedProps.erase(key);
}

void LiveRoom::dumpTableAndPlayerInfo()
{
    m_tables.clear();
    m_tableIds.clear();
    m_players.clear();
    m_playerProps.clear();
    m_playerTimedProps.clear();
}

void LiveRoom::dumpAllInfo()
{
    m_roomRecords.clear();
    dumpTableAndPlayerInfo();
}

void LiveRoom::dumpAllButPlayer(uint32_t area, uint32_t id)
{
    PlayerInfo player;
    // The record has to be copied out before the maps are cleared.
    const bool known = playerInfoForBrand(area, id, player);
    dumpTableAndPlayerInfo();
    if (!known)
        return;
    // Without this, playerInfoInTableSeat would still find him at his old seat. His props aren't
    // kept.
    player.table = 0;
    player.seat = 0;
    cachePlayer(player);
}

void LiveRoom::printRoomInfo() const
{
    for (const auto& [id, room] : m_roomRecords)
        engine::logf("room %u: %u players", id, room.playerCount);
}

void LiveRoom::printTableInfo() const
{
    for (const auto& [id, table] : m_tables)
        engine::logf("table %u: state %u, %u seats", id, table.state, table.seatCount);
}

void LiveRoom::printPlayerInfo() const
{
    for (const auto& [key, player] : m_players)
        engine::logf("player at table %u, seat %u: state %d, speed %d", player.table, player.seat,
                     player.state, player.speed);
}

void LiveRoom::printPropsInfo() const
{
    for (const auto& [key, props] : m_playerProps)
        engine::logf("player with %u attributes", props.count);
}

void LiveRoom::printTimePropsInfo() const
{
    for (const auto& [key, props] : m_playerTimedProps)
        engine::logf("player with %u timed props", props.count);
}
