#pragma once

#include "FrameMessages.h"
#include "GamePact.h"

#include <map>
#include <string>

// A user of the table, as the table has described him.
class PlayerLibrary : public GCFW::IPLAYER
{
public:
    // Decides what counts as a man or a woman. Null until the game is made.
    void SetLpGameInterface(GCFW::uiGameInterface* game) { m_game = game; }
    void Set(const msgPlayerData& data);
    void SetEx(const msgPlayerDataEx& data) { m_dataEx = data; }

    // ---- IUser
    uint32_t getBrandID() const override { return m_data.brandID; }
    uint32_t getNumberID() const override { return m_data.numberID; }
    const char* getPTNumberID() const override { return m_ptNumber.c_str(); }
    const char* getNickName() const override { return m_nickName.c_str(); }
    uint8_t getSex() const override { return m_data.sex; }
    int32_t getVipID() const override { return m_data.vipID; }
    int64_t getBankRich() const override { return m_data.bankRich; }
    int32_t getRight() const override { return m_data.right; }
    int32_t getCharm() const override { return m_data.charm; }
    int32_t getContribution() const override { return m_data.contribution; }
    int32_t getAttribute(int) const override { return 0; }
    int32_t getYuanBao() const override { return m_data.yuanBao; }
    int32_t getFamily() const override { return static_cast<int32_t>(m_data.family); }
    int16_t getFamilyDatePower() const override { return m_data.familyDatePower; }
    int32_t getFaceID() const override { return static_cast<int32_t>(m_data.faceID); }
    const std::vector<CountProps>* getCountProps() const override { return &m_countProps; }
    const std::vector<TimeProps>* getTimeProps() const override { return &m_timeProps; }
    int64_t getPlayTypeScore() const override { return m_data.playTypeScore; }
    int64_t getGameRich() const override { return m_data.gameRich; }
    int64_t getGameScore() const override { return m_data.gameScore; }
    int64_t getGameDou() const override { return m_data.gameDou; }
    int32_t getGameExp() const override { return m_data.gameExp; }
    int32_t getWin() const override { return m_data.win; }
    int32_t getLose() const override { return m_data.lose; }
    int32_t getDraw() const override { return m_data.draw; }
    int32_t getEscape() const override { return m_data.escape; }
    int32_t getIntValue(const std::string&) const override { return 0; }
    const char* getStrValue(const std::string&) const override { return nullptr; }
    int32_t getGameInfo(int) const override { return 0; }
    int16_t getState() const override { return m_data.state; }
    int16_t getSeat() const override { return m_data.seat; }
    int32_t isClientEntered() const override { return m_data.clientEntered; }
    int32_t getIP() const override { return m_data.ip; }
    const char* getIPName() const override { return m_data.ipName; }
    int32_t getNetSpeed() const override { return m_data.netSpeed; }
    int32_t getClientType() const override { return m_data.clientType; }
    int32_t getHardWareFlag() const override { return m_data.hardWareFlag; }
    int32_t getLeftBreakCount() const override { return m_data.leftBreakCount; }
    bool isRobot() const override { return m_data.robot != 0; }
    bool isAnonymity() const override { return m_data.anonymity; }
    std::string& getLuaString() override { return m_luaString; }

    // ---- GCFW::IPLAYER
    const char* GetTitleMoney() const override { return ms_richTitles.of(m_data.gameRich); }
    const char* GetTitleScore() const override { return ms_scoreTitles.of(m_data.gameScore); }
    const char* GetTitleExp() const override { return ms_expTitles.of(m_data.gameExp); }
    int32_t GetRoundCount() const override
    {
        return static_cast<int32_t>(int64_t{m_data.win} + m_data.lose + m_data.draw);
    }
    bool IsMale() const override { return !m_game || m_game->IsMale(m_data.sex); }
    bool IsFemale() const override { return !m_game || m_game->IsFemale(m_data.sex); }
    uint8_t GetPlayState() const override { return m_dataEx.playState; }
    float GetWinPro() const override { return shareOf(m_data.win, 0); }
    float GetLosePro() const override { return shareOf(m_data.lose, 0); }
    float GetDrawPro() const override { return shareOf(m_data.draw, 0); }
    float GetEscapePro() const override { return shareOf(m_data.escape, m_data.escape); }

    // What players are called by their money, score and experience: by the first bound that is not
    // below it, and past the last bound by the highest title. Nobody has a title until these are
    // filled.
    struct Titles
    {
        std::map<int64_t, std::string> byBound;
        std::string highest;
        const char* of(int64_t value) const;
    };
    static inline Titles ms_richTitles, ms_scoreTitles, ms_expTitles;
    // Empties them. There is no file of titles to fill them from.
    static void LoadXml() { ms_richTitles = ms_scoreTitles = ms_expTitles = {}; }

private:
    // The share of count in all rounds. escaped: rounds that were not played to their end, where
    // these count too.
    float shareOf(int32_t count, int32_t escaped) const;

    msgPlayerData m_data;
    msgPlayerDataEx m_dataEx;
    std::string m_nickName;
    std::string m_ptNumber;
    std::string m_luaString;
    std::vector<CountProps> m_countProps;
    std::vector<TimeProps> m_timeProps;
    GCFW::uiGameInterface* m_game = nullptr;
};
