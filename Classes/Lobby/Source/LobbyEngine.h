#pragma once

#include "ILobby.h"
#include "LobbyRecords.h"
#include "RoomListFile.h"
#include "SmartSocket.h"

#include <cstdint>
#include <string>

// One connection to the login server: it logs the player in, fetches the room list and then a
// session id for the web services, and closes. The results go into the session cache
// (GameDataCache).
class LobbyEngine : public SmartSocket
{
public:
    // Only renews the session id of the player who is logged in.
    LobbyEngine() = default;
    // Name and password in the servers' encoding. More than 50 bytes are no name and no password.
    LobbyEngine(const std::string& name, const std::string& password, ILobby::USERTYPE kind);

    void start(bool renewsSession);
    // Somebody waits for a new temporary session.
    bool isRenewing() const { return m_renewsSession; }
    void end();
    void Logout();

    // The kind of the last login, -1 before the first.
    static int getUserType() { return _userType; }

protected:
    void OnSocketConnect(void* socket, int result) override;
    void OnSocketClose(void* socket, int result) override;
    void OnPacketEncryptVer(const char* body, int length) override;
    void OnPacketRespKey(const char* body, int length) override;
    void OnPacketDefault(int16_t id, const char* body, int length) override;
    void OnPrintErrorInfo(const char* text, ...) override;
    void OnPrintProtocol(const char* name, int16_t, const char*, int) override;
    bool AwaitsAnswer() const override { return !m_isRefused; }

private:
    void on(const AGProtocol::V10::LobbyPH::RespCheckVersion& answer);
    void on(const AGProtocol::V10::LobbyPH::PlayerData& player);
    void on(const AGProtocol::V10::LobbyPH::RespFileVer& files);
    void on(const AGProtocol::V10::LobbyPH::RespFile& chunk);
    void on(const AGProtocol::V10::LobbyPH::RespTempSessionID& answer);

    void checkVersion();
    void sendPlayer();
    std::string deviceIdentity();
    void refusePlayer(int result);
    void refuse(int code, const char* text);
    void requestRoomList();
    void requestTempSession();
    void reportLost();

    static int _userType;

    std::string m_name;
    std::string m_password;
    bool m_renewsSession = false;
    bool m_isRefused = false; // the player knows why

    AGProtocol::V10::LobbyPH::FileEntry m_listEntry;
    int32_t m_listVersion = 0;
    int m_listRequests = 0;
    bool m_awaitsFirstChunk = false;
    RoomListFile m_roomList;
};
