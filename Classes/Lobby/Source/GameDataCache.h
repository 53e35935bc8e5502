#pragma once

#include "LiveRoom.h"
#include "LobbyStore.h"
#include "LobbyUser.h"
#include "RoomCatalogue.h"

#include <cstdint>
#include <string>

// Everything that the online side learns during one run, under one name. Each of its four subjects
// has a class and a file of its own, which only keeps and reads. Here are the addresses of the
// servers, and whatever needs more than one subject or has to load something.
class GameDataCache : public LobbyUser, public LobbyStore, public RoomCatalogue, public LiveRoom
{
public:
    static GameDataCache* sharedCache();

    // Forgets everything and begins with the configured values.
    void init();
    // The configured servers, area and keyword in place of what the services have told.
    void readLastLoginData();

    // Servers, and what the game-information service says of newer clients.
    void set_loginIP(const char* text) { m_loginAddress.set(text); }
    const char* get_loginIP() const { return m_loginAddress.get(); }
    void set_loginPort(const char* text) { m_loginPort.set(text); }
    const char* get_loginPort() const { return m_loginPort.get(); }
    void set_smsIP(const char* text) { m_smsAddress.set(text); }
    const char* get_smsIP() const { return m_smsAddress.get(); }
    void set_smsPort(const char* text) { m_smsPort.set(text); }
    const char* get_smsPort() const { return m_smsPort.get(); }
    // Beginning with "2": no login before an update.
    void set_updatType(const char* text) { m_updateType.set(text); }
    const char* get_updatType() const { return m_updateType.get(); }
    void set_version(const char* text) { m_version.set(text); }
    const char* get_version() const { return m_version.get(); }
    void set_updateContent(const char* text) { m_updateContent.set(text); }
    const char* get_updateContent() const { return m_updateContent.get(); }
    void set_downURL(const char* text) { m_downloadUrl.set(text); }
    const char* get_downURL() const { return m_downloadUrl.get(); }
    void set_Announcement(const char* text) { m_announcement.set(text); }
    const char* get_Anouncement() const { return m_announcement.get(); }
    void set_gameID(const char* text) { m_gameId.set(text); }
    const char* get_gameID() const { return m_gameId.get(); }

    // The game-information service's answer; null when there is none.
    void cacheWebData(const char* reply);

    // A room list has come: reads it, and has the pictures loaded that are new in it.
    void setRoomList(const unsigned char* data, int length, const char* encoding);
    // Per room, with the user's values filled in now: when the list comes he has no session yet.
    std::string mustSignUrl(int room) const;
    // Fills in the user's values, as in "{USERID}", in place.
    std::string& replaceUrlAttribute(std::string& url) const;

    // For a new link to a room: the screens go on showing the user's own record.
    void dumpFormerRoom() { dumpAllButPlayer(get_brandID(), get_numericID()); }
    // Stores the user's figures for the profile screen, which asks no server. Nothing while his
    // record isn't known.
    void keepFigures() const;

    // 32 lower-case hexadecimal digits.
    static std::string md5Data(const char* text);
    // The number by which the services know the version of the player's system.
    int32_t getOSVersion() const;

private:
    GameDataCache() = default;

    NullableText m_loginAddress;
    NullableText m_loginPort;
    NullableText m_smsAddress;
    NullableText m_smsPort;
    NullableText m_updateType;
    NullableText m_version;
    NullableText m_updateContent;
    NullableText m_downloadUrl;
    NullableText m_announcement;
    NullableText m_gameId;
};

// The one of this run.
inline GameDataCache& cache()
{
    return *GameDataCache::sharedCache();
}

// A dotted address with a port, as in "10.0.0.1:4008".
bool check_ip_port(const char* text);
