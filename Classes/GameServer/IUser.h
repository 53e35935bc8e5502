#pragma once

#include "RefCount.h"

#include <cstdint>
#include <string>
#include <vector>

// What a user owns in the platform's shops. Nobody reads or fills it.
struct CountProps
{
};
struct TimeProps
{
};

enum UserState : int16_t {
    USER_OUTSIDE = 0, // not yet at the table
    USER_SEATED = 1,
    USER_PLAYING = 4, // a hand is running
    USER_WATCHER = 5,
};

// One user, player or watcher, as the table's host and its game logic see him.
class IUser : public RefCount
{
public:
    // Account source and number within it; together they name a user.
    virtual uint32_t getBrandID() const = 0;
    virtual uint32_t getNumberID() const = 0;
    virtual const char* getPTNumberID() const = 0; // the platform's number as text
    virtual const char* getNickName() const = 0;   // in the servers' encoding
    virtual uint8_t getSex() const = 0;            // '1' for a man
    virtual int32_t getVipID() const = 0;
    virtual int64_t getBankRich() const = 0;
    virtual int32_t getRight() const = 0;
    virtual int32_t getCharm() const = 0;
    virtual int32_t getContribution() const = 0;
    virtual int32_t getAttribute(int index) const = 0;
    virtual int32_t getYuanBao() const = 0;
    virtual int32_t getFamily() const = 0;
    virtual int16_t getFamilyDatePower() const = 0;
    virtual int32_t getFaceID() const = 0;
    virtual const std::vector<CountProps>* getCountProps() const = 0;
    virtual const std::vector<TimeProps>* getTimeProps() const = 0;
    virtual int64_t getPlayTypeScore() const = 0; // what this table's games win and lose
    virtual int64_t getGameRich() const = 0;
    virtual int64_t getGameScore() const = 0;
    virtual int64_t getGameDou() const = 0;
    virtual int32_t getGameExp() const = 0;
    virtual int32_t getWin() const = 0;
    virtual int32_t getLose() const = 0;
    virtual int32_t getDraw() const = 0;
    virtual int32_t getEscape() const = 0;
    virtual int32_t getIntValue(const std::string& key) const = 0;
    virtual const char* getStrValue(const std::string& key) const = 0;
    virtual int32_t getGameInfo(int index) const = 0;
    virtual int16_t getState() const = 0; // UserState
    virtual int16_t getSeat() const = 0;
    virtual int32_t isClientEntered() const = 0; // 2 and above: the client is at the table
    virtual int32_t getIP() const = 0;
    virtual const char* getIPName() const = 0; // may be null
    virtual int32_t getNetSpeed() const = 0;
    virtual int32_t getClientType() const = 0;
    virtual int32_t getHardWareFlag() const = 0;
    virtual int32_t getLeftBreakCount() const = 0;
    virtual bool isRobot() const = 0;
    virtual bool isAnonymity() const = 0;
    virtual std::string& getLuaString() = 0; // named extra values
};
