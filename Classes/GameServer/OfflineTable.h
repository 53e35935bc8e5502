/*
 * Declares a user and a table host that run without a room server. CPlayer holds seat, state and
 * books, and answers most platform questions with fixed values. CCTable owns the game logic and
 * shares its users with whoever else holds a reference. It leaves sendSocketMessage open, so a
 * derived class has to supply the way to the clients before a table can be created.
 */
#pragma once

#include "IGameLogic.h"

#include <array>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// What a player has won and lost so far.
struct PlayerBooks
{
    int64_t score = 10'000;                          // nobody is in debt after one hand
    // Five slots, indexed directly by TALLY::Result. Results start at 1, so no getter reads slot
    // 0, and Book throws on a result above 4.
    std::array<int32_t, TALLY::ESCAPED + 1> games{}; // by their result
};

// A user of a table that runs in this process.
class CPlayer : public IUser
{
public:
    CPlayer(uint32_t numberID, int16_t seat, const std::string& nickName);

    // The same for everybody, so the number alone has to tell users apart.
    uint32_t getBrandID() const override { return 1; }
    uint32_t getNumberID() const override { return m_numberID; }
    const char* getPTNumberID() const override { return ""; }
    const char* getNickName() const override { return m_nickName.c_str(); }
    uint8_t getSex() const override { return m_sex; }
    int32_t getVipID() const override { return 0; }
    int64_t getBankRich() const override { return 0; }
    int32_t getRight() const override { return 0; }
    int32_t getCharm() const override { return 0; }
    int32_t getContribution() const override { return 0; }
    int32_t getAttribute(int) const override { return 0; }
    int32_t getYuanBao() const override { return 0; }
    int32_t getFamily() const override { return 0; }
    int16_t getFamilyDatePower() const override { return 0; }
    int32_t getFaceID() const override { return 0; }
    const std::vector<CountProps>* getCountProps() const override { return nullptr; }
    const std::vector<TimeProps>* getTimeProps() const override { return nullptr; }
    // Gives the same sum as getGameScore: this table keeps one score for both.
    int64_t getPlayTypeScore() const override { return m_books->score; }
    // Stands apart from the books, so no game result changes it.
    int64_t getGameRich() const override { return m_rich; }
    int64_t getGameScore() const override { return m_books->score; }
    int64_t getGameDou() const override { return 100; }
    int32_t getGameExp() const override { return 100; }
    int32_t getWin() const override { return m_books->games[TALLY::WON]; }
    int32_t getLose() const override { return m_books->games[TALLY::LOST]; }
    int32_t getDraw() const override { return m_books->games[TALLY::DRAWN]; }
    int32_t getEscape() const override { return m_books->games[TALLY::ESCAPED]; }
    int32_t getIntValue(const std::string&) const override { return 0; }
    // Null here, whereas the table's own getStrValue gives an empty text.
    const char* getStrValue(const std::string&) const override { return nullptr; }
    int32_t getGameInfo(int) const override { return 0; }
    int16_t getState() const override { return m_state; }
    int16_t getSeat() const override { return m_seat; }
    // Below the 2 from which a client counts as being at the table, whatever his window has done.
    int32_t isClientEntered() const override { return 0; }
    int32_t getIP() const override { return 0; }
    const char* getIPName() const override { return nullptr; }
    int32_t getNetSpeed() const override { return 0; }
    int32_t getClientType() const override { return 0; }
    int32_t getHardWareFlag() const override { return 0; }
    int32_t getLeftBreakCount() const override { return 1; }
    bool isRobot() const override { return m_robot; }
    bool isAnonymity() const override { return false; }
    std::string& getLuaString() override { return m_luaString; }

    void SetRich(int32_t rich) { m_rich = rich; }
    // Writes into the books, so everyone who shares them sees the new score.
    void SetScore(int32_t score) { m_books->score = score; }
    // Tallies find a player by this number. Changed during a hand, it would keep a result under
    // the old number out of his books.
    void SetNumberID(uint32_t number) { m_numberID = number; }
    void SetSex(uint8_t sex) { m_sex = sex; }
    void SetUsrNickName(const std::string& name) { m_nickName = name; }
    // Doesn't check whether the seat is taken. With two players on one seat, getPlayer finds the
    // one who came first.
    void SetSeat(int16_t seat) { m_seat = seat; }
    // Sets the state without telling the game logic. The table does the step to USER_PLAYING and
    // back itself, in its game reports.
    void SetStatus(int16_t state) { m_state = state; }
    void SetRobot(bool robot) { m_robot = robot; }
    // Enters the result of a game in his books.
    void Book(const TALLY& tally);
    // Goes on with the books of an earlier table.
    void SetBooks(std::shared_ptr<PlayerBooks> books) { m_books = std::move(books); }
    // Comes back to a hand that is running.
    void SetContinue(bool isContinue) { m_continue = isContinue; }
    // When true, LogicEnterPlayer skips the entry test and the start button, and the logic is told
    // that he comes back.
    bool isContinue() const { return m_continue; }

private:
    uint32_t m_numberID;
    int16_t m_seat;
    // Stays outside until SetStatus is called; neither InsertPlayer nor LogicEnterPlayer changes
    // it.
    int16_t m_state = USER_OUTSIDE;
    // A character, '1' or '0', not a number. The constructor gives '1' to even seats and '0' to
    // odd ones.
    uint8_t m_sex;
    bool m_robot = false;
    bool m_continue = false;
    int64_t m_rich = 100;
    // Shared, so that the books can outlive this player and go on at a new table. The getters use
    // the pointer unchecked, so SetBooks must not be given null.
    std::shared_ptr<PlayerBooks> m_books = std::make_shared<PlayerBooks>();
    std::string m_nickName;
    std::string m_luaString;
};

// The host of a table that runs in this process: its users and its game logic. Whoever owns the
// table delivers the messages.
class CCTable : public ITable
{
public:
    ~CCTable() override;

    // An earlier game logic goes with its game.
    bool CreateTable(std::unique_ptr<IGameLogic> logic, const std::string& rule);
    // Still owned by the table: null before CreateTable, and no longer valid after the next
    // CreateTable or the end of the table.
    IGameLogic* gameLogic() const { return m_logic.get(); }

    // At the table, but unknown to the game logic until he enters.
    bool InsertPlayer(RefPtr<CPlayer> player, bool isContinue);
    // False when the game logic refuses him; he is no longer at the table then.
    bool LogicEnterPlayer(RefPtr<CPlayer> player);
    // A robot presses start.
    void AutoStart(RefPtr<CPlayer> player);
    void ProcessPackage(RefPtr<CPlayer> player, int id, const char* data, int length);
    // Passes one tick on. The table has no clock, so its owner must call this once a second.
    void OnTimer();

    int32_t getGameID() const override { return 0; }
    const char* getGameName() const override { return "游戏名称"; }
    int32_t getRoomID() const override { return 1; }
    const char* getRoomName() const override { return "TestRoom"; }
    int32_t getTableID() const override { return 1; }
    const char* getTableName() const override { return "TestTable"; }
    int32_t getRoomMode() const override { return 0; }
    int32_t getPlayType() const override { return 1; }
    const char* getPlayTypeDesc() const override { return ""; }
    // Book has no lower bound either: a loss of 12,000 from a score of 10,000 leaves -2,000.
    bool isTypeScoreLimitAboveZero() const override { return false; }
    int16_t getChairs() const override;

    int32_t getLuaIntValue(const std::string& text, const std::string& key) override;
    std::string getLuaStrValue(const std::string& text, const std::string& key) override;
    int32_t callExpandFuction(int, const std::string&, std::string&) override { return 0; }

    RefPtr<IUser> getUser(uint32_t brand, uint32_t number) override;
    RefPtr<IUser> getPlayer(int16_t seat) override;
    bool getNextPlayer(RefPtr<IUser>& cursor) override;
    bool getNextSeeer(RefPtr<IUser>& cursor) override;
    int32_t getPlayerCount() override;

    // Changes no state. Players become USER_PLAYING together, in reportGameStart.
    bool reportPlayerStart(RefPtr<IUser>) override { return true; }
    // Leaves id unwritten, so the caller keeps the value he put there.
    bool reportGameStart(long long* id) override;
    // Books the tally at once. The same tally given to reportGameEnd as well would count twice.
    bool reportPlayerEnd(RefPtr<IUser> user, TALLY* tally) override;
    // The robots are ready for the next game at once, the others see the start button.
    bool reportGameEnd(TALLY* tallies, int count) override;
    // Agrees without booking anything. A penalty reaches the books only as a tally in
    // reportPlayerEnd or reportGameEnd.
    bool punishUser(RefPtr<IUser>, TALLY*) override { return true; }
    // Takes nothing off the score; a fee is paid through the fee of the tally.
    bool chargeUser(RefPtr<IUser>, long long, const char*) override { return true; }
    bool calcAward(RefPtr<IUser>, const std::string&, const char*, long long&) override
    {
        // No award, and the caller's variable stays as it was.
        return false;
    }

    // True even for a user who is not at the table; the logic is told in that case too.
    bool reqRemoveUser(RefPtr<IUser> user, int reason, int detail) override;
    bool reqEndGameTable(RefPtr<IUser>, int, int) override { return true; }
    // Players and watchers keep their roles here: both ways of changing are refused, without a
    // reason in the text.
    bool reqChangeToSeeer(RefPtr<IUser>, int, std::string&) override { return false; }
    bool reqChangeToPlayer(RefPtr<IUser>, int, const std::string&, std::string&) override
    {
        return false;
    }
    bool occupySeat(int16_t, bool) override { return false; }
    // Both must be at this table, otherwise neither seat changes. The game logic is not told.
    bool xChangePlayerSeat(RefPtr<IUser> one, RefPtr<IUser> other) override;
    int32_t saveFP(const unsigned char*, int, APPEAL*) override { return 0; }
    void debugString(const char*, ...) override {}
    void writeGameInfo(RefPtr<IUser>, int, const std::string&) override {}
    bool doChangeUserToRobot(RefPtr<IUser>, int) override { return false; }
    bool doCancelUserFromRobot(RefPtr<IUser>) override { return false; }
    bool reqSendGameCommand(RefPtr<IUser>, int, const std::string&, int32_t) override
    {
        return true;
    }
    bool reqDoServerCommnad(RefPtr<IUser>, int, const std::string&, int32_t) override
    {
        return false;
    }

    int32_t getIntValue(const std::string&) override { return 0; }
    const char* getStrValue(const std::string&) override { return ""; }
    int32_t filterWords(char*, int16_t) override { return 0; }
    // The table's own text, separate from the one each user carries. Callers get a reference, so
    // what they write stays.
    std::string& getLuaString() override { return m_luaString; }
    bool canContinueGame(RefPtr<IUser>) override { return false; }
    // Nothing is filtered here: the text goes straight back to the game logic.
    int32_t userFilterChatMsg(RefPtr<IUser> user, char* text, int16_t length) override;
    bool regLuaVariable(const std::string&) override { return true; }
    int32_t eliminateMatchRight(RefPtr<IUser>) override { return 0; }
    bool reqGetServerMessage(RefPtr<IUser>, int, const std::string&, int32_t) override
    {
        return true;
    }
    int32_t getGameNeedPlayNum() override { return 0; }
    int32_t getMatchMode() override { return 1; }
    // Books nothing and moves nobody back to USER_SEATED; reportGameEnd does both.
    int32_t reportGameEndEx(TALLY*, int) override { return 0; }
    int32_t doChangeToRobot(RefPtr<IUser>, int) override { return 0; }

private:
    using Users = std::vector<RefPtr<CPlayer>>;

    // Defined in the source file, so it can be called from there only.
    template <class Test> bool nextUser(RefPtr<IUser>& cursor, Test isWanted) const;
    // Compares addresses, not account numbers. The result is end() for a stranger, and it is no
    // longer valid once m_users changes.
    Users::const_iterator find(const IUser* user) const;
    void book(const TALLY& tally);

    // This order decides whom the walks give first and who is told first of the next game.
    Users m_users; // in the order of their coming
    // Null until CreateTable, which the forwarding methods check for. Declared after m_users, so
    // it is destroyed while the users still exist.
    std::unique_ptr<IGameLogic> m_logic;
    std::string m_luaString;
};
