#pragma once

#include "IUser.h"

#include <cstdint>
#include <string>

struct APPEAL; // belongs to the platform, only passed on

// One player's result, as the host takes it down.
struct TALLY
{
    enum Result : uint32_t { WON = 1, LOST = 2, DRAWN = 3, ESCAPED = 4 };

    uint32_t brandID = 0;
    uint32_t numberID = 0;
    uint32_t result = 0;
    uint32_t reserved = 0;
    int64_t score = 0; // change of the play-type score
    int64_t fee = 0;
    uint8_t rest[544] = {};
};
static_assert(sizeof(TALLY) == 576);

// The host of one table: a room server, or this program when it is offline. It owns the users
// and the way to every client; the game logic asks it for both. Texts belong to the host.
class ITable
{
public:
    virtual ~ITable() = default;

    virtual int32_t getGameID() const = 0;
    virtual const char* getGameName() const = 0;
    virtual int32_t getRoomID() const = 0;
    virtual const char* getRoomName() const = 0;
    virtual int32_t getTableID() const = 0;
    virtual const char* getTableName() const = 0;
    virtual int32_t getRoomMode() const = 0;
    virtual int32_t getPlayType() const = 0;
    virtual const char* getPlayTypeDesc() const = 0;
    virtual bool isTypeScoreLimitAboveZero() const = 0;
    virtual int16_t getChairs() const = 0;

    // Texts of the form key='value';key='value'. The number form does not take the quotes off.
    virtual int32_t getLuaIntValue(const std::string& text, const std::string& key) = 0;
    virtual std::string getLuaStrValue(const std::string& text, const std::string& key) = 0;
    virtual int32_t callExpandFuction(int, const std::string&, std::string&) = 0;

    // Players only; an empty pointer when there is none.
    virtual RefPtr<IUser> getUser(uint32_t brand, uint32_t number) = 0;
    virtual RefPtr<IUser> getPlayer(int16_t seat) = 0;
    // Walks the players, or the watchers: start with an empty cursor, go on until false.
    virtual bool getNextPlayer(RefPtr<IUser>& cursor) = 0;
    virtual bool getNextSeeer(RefPtr<IUser>& cursor) = 0;
    virtual int32_t getPlayerCount() = 0;

    // What happens at the table, for the host's books.
    virtual bool reportPlayerStart(RefPtr<IUser> user) = 0;
    virtual bool reportGameStart(long long* id) = 0;
    virtual bool reportPlayerEnd(RefPtr<IUser> user, TALLY* tally) = 0;
    virtual bool reportGameEnd(TALLY* tallies, int count) = 0;
    virtual bool punishUser(RefPtr<IUser> user, TALLY* tally) = 0;
    virtual bool chargeUser(RefPtr<IUser> user, long long amount, const char* reason) = 0;
    virtual bool calcAward(RefPtr<IUser> user, const std::string&, const char*,
                           long long& award) = 0;

    virtual bool reqRemoveUser(RefPtr<IUser> user, int reason, int detail) = 0;
    virtual bool reqEndGameTable(RefPtr<IUser> user, int, int) = 0;
    virtual bool reqChangeToSeeer(RefPtr<IUser> user, int, std::string& reason) = 0;
    virtual bool reqChangeToPlayer(RefPtr<IUser> user, int, const std::string&,
                                   std::string& reason) = 0;
    virtual bool occupySeat(int16_t seat, bool occupy) = 0;
    virtual bool xChangePlayerSeat(RefPtr<IUser> one, RefPtr<IUser> other) = 0;
    virtual int32_t saveFP(const unsigned char*, int, APPEAL*) = 0;
    // printf-style: never pass a client's text as the format.
    virtual void debugString(const char* format, ...) = 0;
    virtual void writeGameInfo(RefPtr<IUser> user, int, const std::string& text) = 0;
    virtual bool doChangeUserToRobot(RefPtr<IUser> user, int) = 0;
    virtual bool doCancelUserFromRobot(RefPtr<IUser> user) = 0;
    virtual bool reqSendGameCommand(RefPtr<IUser> user, int, const std::string&, int32_t) = 0;
    virtual bool reqDoServerCommnad(RefPtr<IUser> user, int, const std::string&, int32_t) = 0;

    // One table message to one user. The receiver may answer inside this call.
    virtual int32_t sendSocketMessage(RefPtr<IUser> user, int16_t id, const char* data,
                                      int16_t length) = 0;

    virtual int32_t getIntValue(const std::string& key) = 0;
    virtual const char* getStrValue(const std::string& key) = 0;
    virtual int32_t filterWords(char* text, int16_t length) = 0;
    virtual std::string& getLuaString() = 0;
    virtual bool canContinueGame(RefPtr<IUser> user) = 0;
    virtual int32_t userFilterChatMsg(RefPtr<IUser> user, char* text, int16_t length) = 0;
    virtual bool regLuaVariable(const std::string& name) = 0;
    virtual int32_t eliminateMatchRight(RefPtr<IUser> user) = 0;
    virtual bool reqGetServerMessage(RefPtr<IUser> user, int, const std::string&, int32_t) = 0;
    virtual int32_t getGameNeedPlayNum() = 0;
    virtual int32_t getMatchMode() = 0;
    virtual int32_t reportGameEndEx(TALLY* tallies, int count) = 0;
    virtual int32_t doChangeToRobot(RefPtr<IUser> user, int) = 0;
};
