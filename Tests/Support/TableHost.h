#pragma once

#include <gtest/gtest.h>

#include "FrameworkLogic.h"
#include "OfflineTable.h"
#include "TableClock.h"
#include "TableMessages.h"

#include <cstdarg>
#include <functional>
#include <map>
#include <typeinfo>

template <class... Records> std::string nameAmong(int id)
{
    std::string name = "unknown";
    (void)((id == Records::ID && (name = typeid(Records).name(), true)) || ...);
    return name.substr(name.find_first_not_of("0123456789")); // its length stands before it
}

// Of all that a table tells.
constexpr auto messageName =
    nameAmong<msgMessageBox, msgTableData, msgPlayerItem, msgPlayerData, msgPlayerDataEx,
              msgPlayerEnter, msgPlayerLeave, msgPlayerStart, msgPlayerTimer, msgStarted, msgEnding,
              msgQueryAction, msgReplyAction, msgVideoLoginData, msgVideoID, msgShowBtn, msgAdUrl,
              msgTalkMsg, msgStartGame, msgEndGame, msgRelinkEnter, msgLookerEnter, msgTrust,
              msgPower, msgGameStep, msgClock, msgSpecfData, msgSpecfPower, msgWallMah, msgOpenWall,
              msgThrowChip, msgTakeFirst, msgPlayerMah, msgPlayerBack, msgJoker, msgReplace,
              msgTake, msgPlay, msgHu, msgHuEx, msgAction, msgPanData, msgTurnData, msgFlower,
              msgOutMah, msgFanCnt, msgEndResult, msgJustWaiting, msgWaiting, msgPlayLmts,
              synLaiZiPiData, msgResult, msgGameClose, msgGameRule>;

// A table for tests: users of every kind, all that they are told, a clock that is turned by hand.
//
//     TableHost table(std::make_unique<CGameLogic>(), "FanHu='16'");
//     for (int seat = 0; seat < 4; ++seat)
//         table.enter(seat);
//     table.request(table.player(0), msgPlayerStart());
//     table.tick(15);
//     EXPECT_EQ(table.told<msgStarted>(table.player(0)).size(), 1);
class TableHost : public CCTable
{
public:
    struct Message
    {
        RefPtr<IUser> to;
        int16_t id;
        std::string body;
    };

    explicit TableHost(std::unique_ptr<IGameLogic> logic, const std::string& rule = "")
    {
        setTableTime(1'000'000);
        CreateTable(std::move(logic), rule);
    }

    // Before CreateTable: as a real table would answer.
    bool keepsScoresAboveZero = false;
    int32_t gameID = 0;
    int32_t playType = 1;
    std::map<std::string, std::string> values;

    RefPtr<CPlayer> sit(int16_t seat, int16_t state = USER_SEATED)
    {
        RefPtr<CPlayer> user(new CPlayer(1000 + m_made, seat, "P" + std::to_string(m_made)));
        ++m_made;
        InsertPlayer(user, false);
        user->SetStatus(state);
        return user;
    }
    RefPtr<CPlayer> enter(int16_t seat, bool robot = false)
    {
        RefPtr<CPlayer> user = sit(seat);
        user->SetRobot(robot);
        LogicEnterPlayer(user);
        if (robot)
            AutoStart(user);
        return user;
    }
    RefPtr<CPlayer> watch(int16_t seat)
    {
        RefPtr<CPlayer> user = sit(seat, USER_WATCHER);
        LogicEnterPlayer(user);
        return user;
    }
    RefPtr<CPlayer> player(int16_t seat) { return static_cast<CPlayer*>(getPlayer(seat).get()); }

    template <IsRecord T> static std::string bodyOf(const T& record)
    {
        char body[recordSize<T>()];
        return std::string(body, writeRecord(record, body));
    }
    template <IsRecord T> void request(RefPtr<CPlayer> user, const T& record)
    {
        requestRaw(user, T::ID, bodyOf(record));
    }
    void requestRaw(RefPtr<CPlayer> user, int id, const std::string& body)
    {
        ProcessPackage(user, id, body.data(), static_cast<int>(body.size()));
    }

    // As a window drives its table.
    void tick(int seconds = 1)
    {
        for (; seconds > 0; --seconds) {
            passTableSecond();
            OnTimer();
        }
    }

    // Everything sent so far, in order, and what one user or anybody was told of one kind.
    std::vector<Message> messages;
    template <IsRecord T> std::vector<T> told(const IUser* user = nullptr) const
    {
        std::vector<T> found;
        for (const Message& message : messages)
            if (message.id == T::ID && (!user || message.to == user))
                found.push_back(
                    readRecord<T>(message.body.data(), static_cast<int>(message.body.size())));
        return found;
    }
    // "msgStarted msgPlayerEnter": the kinds of all that one user was told.
    std::string namesTold(const IUser* user) const
    {
        std::string names;
        for (const Message& message : messages)
            if (message.to == user)
                names += (names.empty() ? "" : " ") + messageName(message.id);
        return names;
    }

    // Runs inside each delivery: answers, leaves, whatever a client may do there.
    std::function<void(RefPtr<CPlayer> receiver, const Message& message)> onDelivery;

    std::vector<std::string> log;
    std::vector<TALLY> tallies; // of the last game that ended, and of who left it since
    int gamesStarted = 0;
    int gamesEnded = 0;

    bool isTypeScoreLimitAboveZero() const override { return keepsScoresAboveZero; }
    int32_t getGameID() const override { return gameID; }
    int32_t getPlayType() const override { return playType; }
    const char* getStrValue(const std::string& key) override { return values[key].c_str(); }
    void debugString(const char* format, ...) override
    {
        char line[256];
        va_list arguments;
        va_start(arguments, format);
        vsnprintf(line, sizeof line, format, arguments);
        va_end(arguments);
        log.push_back(line);
    }
    bool reportGameStart(long long* id) override
    {
        ++gamesStarted;
        return CCTable::reportGameStart(id);
    }
    bool reportGameEnd(TALLY* reported, int count) override
    {
        ++gamesEnded;
        tallies.assign(reported, reported + count);
        return CCTable::reportGameEnd(reported, count);
    }
    bool reportPlayerEnd(RefPtr<IUser> user, TALLY* tally) override
    {
        tallies.push_back(*tally);
        return CCTable::reportPlayerEnd(user, tally);
    }
    int32_t sendSocketMessage(RefPtr<IUser> user, int16_t id, const char* data,
                              int16_t length) override
    {
        const Message message{user, id, std::string(data, length)};
        messages.push_back(message);
        if (onDelivery)
            onDelivery(static_cast<CPlayer*>(user.get()), message);
        // The other receivers of this message must still get the same bytes.
        EXPECT_EQ(message.body, std::string(data, length)) << "message " << id;
        return 0;
    }

private:
    uint32_t m_made = 0;
};
