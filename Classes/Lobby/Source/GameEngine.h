#pragma once

#include "BaseRecords.h"
#include "MsgBoxInvoke.h"
#include "RoomRecords.h"
#include "SmartSocket.h"

#include <cstdint>
#include <optional>
#include <set>
#include <string>

// The connection to a room server, and through it to the game server of a table. It logs in, keeps
// the session cache and the screens up to date with the room, and passes the table's messages in
// both directions until the player leaves the room.
class GameEngine : public SmartSocket, public MsgBoxListern
{
public:
    // Where a room is. The servers take texts of up to 49 bytes.
    struct RoomAddress
    {
        std::string roomId;
        std::string host;
        std::string port;
        bool isUsable() const;
        std::string server() const { return host + ":" + port; }
    };
    // The room at this place of the catalogue, when it can be entered.
    static std::optional<RoomAddress> addressOf(int index);

    // What the player wants.
    enum Purpose {
        ENTER_ROOM,     // the given one, or he is told that he can't
        FIND_SEAT,      // any free one, on the next server when this one has none or is down
        LOAD_USER_INFO, // only his own record: then the session ends
    };

    GameEngine(RoomAddress room, Purpose purpose);

    void start();
    // The way back after a lost connection: to the same room. Any other server will do when that
    // one hasn't let the player in the last time, unless his hand may wait there.
    void relink();
    void end();

    // Tables count from 1 here.
    void sitDown(uint16_t table, uint8_t seat);
    // Gives the seat back and waits for one at another table. Also for who has lost his.
    void changeSeat();
    // Logs in to the game server. Call it when the table's screen exists.
    void StartGame();
    void LeaveGame();
    // Only then there is somebody to whom a table's messages can go.
    bool isAtTable() const { return m_stage == AT_TABLE; }
    // Whoever is on his way to a table keeps the connection.
    bool isEntering() const
    {
        return m_purpose != LOAD_USER_INFO && m_stage > OUTSIDE && m_stage < AT_TABLE;
    }

    // The place in the catalogue from which a session looks for the next server.
    static void SetSearchRoomIndex(int index) { _roomIndex = index; }

    void OnMessageBoxNotify(int boxId, int button) override;

protected:
    void OnSocketConnect(void* socket, int result) override;
    void OnSocketClose(void* socket, int result) override;
    void OnPacketEncryptVer(const char* body, int length) override;
    void OnClientVersion(uint32_t& version) override;
    void OnPacketRespCheckClientVer(const char* body, int length) override;
    void OnPacketBatchProtocol(const char*, int) override;
    void OnPacketServerToClient(const char* body, int length) override;
    void OnPacketDefault(int16_t id, const char* body, int length) override;
    void OnPrintProtocol(const char* name, int16_t, const char*, int) override;
    void OnPlayerConnectReady(AGProtocol::V10::Game::GameClient::PlayerConnect& player) override;
    void OnPlayerConnectResult(int32_t result) override;
    void OnPlayerLeaveEx() override;
    void OnHeartBeat() override;
    bool AwaitsAnswer() const override
    {
        return m_purpose == LOAD_USER_INFO || m_stage == ENTERING || m_stage == QUEUING ||
               m_stage == JOINING;
    }

private:
    // The player's way to a table, in its order.
    enum Stage {
        OUTSIDE,  // nobody waits for this session
        ASKED,    // has lost the link to his table, or on his way there: does he want it back?
        ENTERING, // links to a room server and logs in there
        QUEUING,  // has asked for a seat
        QUEUED,   // the server knows, and its call may take long
        CALLED,   // the table's screen opens
        JOINING,  // logs in at the table
        AT_TABLE,
        IN_ROOM, // without a wish: he has left his table, or got none
    };
    bool isIn() const { return m_stage >= QUEUING; }
    bool isQueuing() const { return m_stage == QUEUING || m_stage == QUEUED; }

    void on(const AGProtocol::V10::PopupMsgBox& notice);
    void on(const AGProtocol::V10::Game::RoomClient::PlayerData& answer);
    void on(const AGProtocol::V10::Game::RoomClient::RespRoomInfo& room);
    void on(const AGProtocol::V10::Game::RoomClient::EnterRoomFinish& room);
    void on(const AGProtocol::V10::Game::RoomClient::RespPlayerPropsData& props);
    void on(const AGProtocol::V10::Game::RoomClient::RespPlayerAct& answer);
    void on(const AGProtocol::V10::Game::RoomClient::RespUserJoinQueue& answer);
    void on(const AGProtocol::V10::Game::RoomClient::PlayerInfo& player);
    void on(const AGProtocol::V10::Game::RoomClient::PlayerStateInfo& player);
    void on(const AGProtocol::V10::Game::RoomClient::PlayerNumInfo& player);
    void on(const AGProtocol::V10::Game::RoomClient::UserLeaveRoom& player);
    void on(const AGProtocol::V10::Game::RoomClient::TableInfo& table);
    void on(const AGProtocol::V10::Game::RoomClient::TableState& table);
    void on(const AGProtocol::V10::Game::RoomClient::RoomPlayerCount& room);
    void on(const AGProtocol::V10::Game::RoomClient::ReportSpeed& speed);
    void on(const AGProtocol::V10::Game::RoomClient::RptAttUpdate& props);
    void on(const AGProtocol::V10::Game::RoomClient::OtherTimeProps& props);
    template <class Answer> void onPlace(const Answer& answer, const char* refusal);
    void onQueued();
    void onStartGame();

    uint32_t roomId() const;
    void search();
    void beginSearch();
    void connect();
    bool tryNextServer(int firstRoom);
    void loginToRoom();
    void askForSeat(uint32_t room);
    void changeRoom(const std::string& reason);
    void reportLost();
    void tellTable(int tableId);
    void tellPlayer(int tableId, int seat);
    void refuse(int code, const std::string& text);
    void endFinishedLookup();
    void endLookup(bool ok, bool isExplained = false);
    bool showHints(const std::string& text);

    static int _roomIndex;

    RoomAddress m_room;
    RoomAddress m_wantedRoom; // where the search began
    std::set<std::string> m_triedServers;
    std::string m_refusal;         // what the first full one of them has said
    bool m_isPoor = false;         // one of them has refused him for a reason of his own
    bool m_mayGoElsewhere = false; // when a server doesn't let him in
    bool m_handMayWait = false;    // at the table to which he wants back
    Purpose m_purpose;
    bool m_hasOwnRecord = false; // from any of the servers
    int m_lookupBeats = 0;       // on this link
    bool m_inBatch = false;
    Stage m_stage = OUTSIDE;
    bool m_awaitsNotice = false; // only the first one about the queue is shown
};
