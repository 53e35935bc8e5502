#pragma once

#include "BaseLogic.h"
#include "MahEx.h"
#include "SMahJudge.h"
#include "SMahLogicData.h"
#include "TableMessages.h"

#include <functional>
#include <map>
#include <memory>
#include <ranges>

// What the table does within a step. It waits in SUB_WAIT_RESP and SUB_WAIT; every other sub-step
// is over when the call that starts it returns. 4 to 15 carry out a player's answer.
enum SubStep : int32_t {
    SUB_NONE = 0,
    SUB_WAIT_RESP = 1, // for all players to have seen what the step shows
    SUB_WAIT = 2,      // for the players' answers
    SUB_TAKE = 3,
    SUB_PLAY = 4,
    SUB_CHOW = 5,
    SUB_PUNG = 6,
    SUB_TKONG = 7,
    SUB_MKONG = 8,
    SUB_CKONG = 9,
    SUB_CANCEL = 10,
    SUB_REPLACE = 11,
    SUB_TWAIT = 12,
    SUB_CWAIT = 13,
    SUB_PWAIT = 14,
    SUB_HU = 15,
    SUB_DRAWN = 16,
    SUB_HU_WAIT = 17,
    SUB_HAI_DI_LAO = 101, // the wild-tile variant draws the last tiles of the wall
};

// The logic of a hand at one table. It owns the judge, moves the hand from step to step, takes
// the players' requests, answers for those who don't, and tells everybody what he may know.
//
// Offline, a player's answer arrives before the send returns, and it may move the hand on, even to
// its end. So change the state first and send then. Stopping a step that is already over does
// nothing. A step that goes on sending after an answer may have come checks first that m_moves is
// still the same.
class CSMahLogic : public CMahBaseFunc, public CSLML
{
public:
    // Made by the rule variant.
    static std::unique_ptr<CSMahLogic> CreateMahLogic(CBaseLogic* base);

    // What follows: another step or sub-step, whatever comes after this one, or nothing while the
    // table waits for somebody.
    struct Next
    {
        enum Kind { WAIT, DONE, STEP, SUB_STEP } kind = WAIT;
        int32_t id = 0;

        static Next wait() { return {}; }
        static Next done() { return {DONE}; }
        static Next step(int32_t step) { return {STEP, step}; }
        static Next subStep(int32_t subStep) { return {SUB_STEP, subStep}; }
    };

    explicit CSMahLogic(CBaseLogic* base);
    CSMahLogic(const CSMahLogic&) = delete;
    CSMahLogic& operator=(const CSMahLogic&) = delete;

    CBaseLogic* GetLpBaseLogic() const { return m_base; }
    CSMahJudge* getmj() const { return m_judge.get(); }
    CMahData* getmd() const { return m_judge->getmd(); }
    CMahRule* getmr() const { return m_judge->getmr(); }
    CMahFan* getmf() const { return m_judge->getmf(); }
    void set_max_player(int16_t count) { m_judge->set_max_player(count); }
    int16_t get_max_player() const { return m_judge->get_max_player(); }
    auto seats() const { return std::views::iota(int16_t{0}, get_max_player()); }
    bool CheckSeat(int16_t seat) const { return m_judge->checkseat(seat); }

    // --- What happens at the table

    void OnCreate(const std::string& rule);
    void OnTimer();
    virtual void OnEnterGame(RefPtr<IUser> user, bool isLooker);
    void OnStartGame() { StartGameStep(STEP_START_GAME); }
    void OnExitNormal(RefPtr<IUser> user);
    void OnExitForc(RefPtr<IUser> user);
    // A player's request; throws like the stream when the body is damaged. What a player may not
    // do is dropped without an answer.
    void OnMahLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length);

    // --- Messages. An empty user means everyone; hidden tiles are shown to their owner only.

    void SendStepStart(RefPtr<IUser> user = {});
    void SendPower(int16_t seat);
    void SendClock(RefPtr<IUser> user = {});
    void SendStartGame(RefPtr<IUser> user = {});
    void SendEndGame(RefPtr<IUser> user = {});
    void SendRelinkEnter(RefPtr<IUser> user);
    void SendLookerEnter(RefPtr<IUser> user);
    void SendTrust(int16_t seat, bool trust);
    void SendSpecfData(int16_t seat);
    void SendSpecfPower(int16_t seat, uint8_t rights);
    void SendSpecfEnd(int16_t seat);
    void SendWallMah(bool show, RefPtr<IUser> user = {});
    void SendOpenWalls(RefPtr<IUser> user = {});
    void SendThrowChip(int32_t number, RefPtr<IUser> user = {});
    void SendTakeFirst(RefPtr<IUser> user = {});
    void SendPlayerMah(int16_t seat, RefPtr<IUser> user = {}, bool showAll = false);
    void SendPlayerMahHu(int16_t seat, RefPtr<IUser> user = {});
    void SendFlower(int16_t seat, RefPtr<IUser> user = {});
    void SendOutMah(int16_t seat, RefPtr<IUser> user = {});
    void SendJokers(RefPtr<IUser> user = {});
    void SendReplace(int16_t seat, MahCode mah, RefPtr<IUser> user = {});
    void SendTake(int16_t seat, MahCode mah, RefPtr<IUser> user = {}, bool showAll = false);
    void SendPlay(int16_t seat, MahCode mah, RefPtr<IUser> user = {});
    void SendHu(int16_t seat, RefPtr<IUser> user = {});
    void SendHuEx(const std::vector<int16_t>& seats, RefPtr<IUser> user = {});
    void SendAction(int16_t seat, const TCOMB& comb, RefPtr<IUser> user = {}, bool showAll = false);
    void SendPanData(RefPtr<IUser> user = {});
    void SendTurnData(RefPtr<IUser> user = {});
    void SendFanCnt(int16_t seat, RefPtr<IUser> user = {});
    void SendEndResult(RefPtr<IUser> user = {});
    void SendTWait(int16_t seat, RefPtr<IUser> user = {});
    void SendJustWaiting(int16_t seat, RefPtr<IUser> user = {});
    void SendWaiting(int16_t seat, RefPtr<IUser> user = {});
    void SendPlayLmts(int16_t seat);

    // --- Settlement. One score for each seat; with a label it also becomes a part of the result
    // text. Factors: f1 for a self-drawn win, f2 for the discarder, f3 for the others on his
    // discard, f4 when the banker wins, f5 when the banker pays.

    using Scores = std::vector<int32_t>;

    void result_self(int16_t seat, int32_t f1, int32_t f4, int32_t f5, int32_t base,
                     Scores& scores);
    void result_hu_wait(int16_t seat, int32_t f1, int32_t f4, int32_t f5, int32_t base,
                        Scores& scores);
    void result_discard(int16_t seat, int32_t f2, int32_t f3, int32_t f4, int32_t f5, int32_t base,
                        Scores& scores);
    virtual void resultfan(int32_t f1, int32_t f2, int32_t f3, int32_t f4, int32_t f5, int32_t base,
                           const std::string& label);
    void resultmkong(int32_t unit, const std::string& label);
    void resultckong(int32_t unit, const std::string& label);
    void resulttkong(int32_t unit, const std::string& label);
    void resultkong(int32_t unit, const std::string& label);
    void resultex(const Scores& scores, const std::string& label);
    virtual void reschengbao(int16_t seat, Scores& scores);
    void resfchengbao(int16_t seat, Scores& scores);
    bool resdata_resstr(const std::string& label, const Scores& scores, std::string& text) const;

    // --- Automatic play. The outputs are written when the answer is true.

    bool TestAutoHu(int16_t seat);
    bool TestAutoAction(int16_t seat, TCOMB& comb);
    bool TestAutoCancel(int16_t seat);
    bool TestAutoPlay(int16_t seat, MahCode& mah);
    virtual bool GetAIAutoPlay(int16_t seat, MahCode& mah);
    bool GetNormalAutoPlay(int16_t seat, MahCode& mah);
    virtual bool GetAIAutoAction(int16_t seat, TCOMB& comb);
    // A robot has thought long enough.
    bool OnTestRobotTimeOut();
    // The step has run out of time.
    bool OnTestTimeOut() const;
    int16_t GetStepTimeLen() const;

    // In trust, the table plays for the seat: the player has asked for it, or let his time run out.
    void SetTrust(int16_t seat, bool trust);
    bool HaveActionPower(int16_t seat, int32_t power) const
    {
        return getmd()->is_act_power(seat, power);
    }

    static int32_t GetPowerIDByCombFlag(uint8_t flag);
    // A meld as messages carry it: without patmahs. A meld that was received gets its own tiles as
    // patmahs.
    static TCOMB Comb_Comb(const msgComb& record);
    static msgComb Comb_Comb(const TCOMB& comb);

protected:
    // --- Steps

    void StartGameStep(int32_t step) { goOn(Next::step(step)); }
    void StartSubStep(int32_t subStep) { goOn(Next::subStep(subStep)); }
    // Nothing when the hand has left it already.
    void StopGameStep(int32_t step);
    void StopSubStep(int32_t subStep);

    // The work of a step or sub-step that has begun, and what follows it.
    virtual Next runStep(int32_t step);
    virtual Next runSubStep(int32_t subStep);
    virtual Next afterStep(int32_t step) const;

    // For rule variants. True: the step is not started or stopped.
    virtual bool OnWillStartGameStep(int32_t) { return false; }
    virtual bool OnWillStopGameStep(int32_t) { return false; }
    virtual bool OnWillStartSubStep(int32_t) { return false; }
    virtual bool OnWillStopSubStep(int32_t) { return false; }
    // A user who enters during a hand gets all of it sent. A variant adds its own part here, at the
    // end.
    virtual void OnRelinkEnter(RefPtr<IUser>) {}
    virtual void OnLookerEnter(RefPtr<IUser>) {}

    // Whose win comes first on one discard; of equal ones that of the lowest seat.
    virtual int32_t GetSeatWeight(int16_t seat) const;
    int32_t GetConActionWeight(int16_t seat, int32_t power) const;

    template <class Record> void SendTo(RefPtr<IUser> user, const Record& record)
    {
        if (user)
            m_base->SendStreamPacket_OnePlayer(user, record);
        else
            m_base->SendStreamPacket_All(record);
    }

private:
    // --- Requests. The player is known to sit at the seat that he names.

    void OnMsgTrust(const msgTrust& request);
    void OnMsgEndWait(const msgEndWait& request);
    void OnMsgSpecfReq(const msgSpecfReq& request);
    void OnMsgSpecfHand(const msgSpecfHand& request);
    void OnMsgSpecfDanFang(const msgSpecfDanFang& request);
    void OnMsgSpecfWall(int16_t seat, const msgSpecfWall& request);
    void OnMsgSpecfEnd(const msgSpecfEnd& request);
    void OnMsgReplace(const msgReplace& request);
    void OnMsgPlay(const msgPlay& request);
    void OnMsgCancel(const msgCancel& request);
    void OnMsgHu(const msgHu& request);
    void OnMsgAction(const msgAction& request);
    void OnMsgTWait(const msgTWait& request);
    void OnMsgRobotLevel(const msgRobotLevel& request);
    bool CheckPlayer(RefPtr<IUser> user, int16_t seat) const;
    bool usesJoker(const TCOMB& chow) const;

    // Brings a player who comes back, or a watcher, up to date.
    void RelinkEnter(RefPtr<IUser> user);
    void LookerEnter(RefPtr<IUser> user);
    void sendState(RefPtr<IUser> user);
    void sendWaits(RefPtr<IUser> user);

    bool isRobot(int16_t seat) const;
    int16_t awaitedRobot() const;
    bool owesAnswer(int16_t seat) const;
    bool mayOnlyChow(int16_t seat) const;
    MahList discardChoices(int16_t seat) const;
    void offerSpecf(int16_t seat);

    // --- Claims

    void InitConActions();
    void OnConAction(int32_t power, int16_t seat, const ConActionBody& body);
    void DoConAction(const CConAction& action);
    bool HadRespConAction(int16_t seat) const;
    bool isOffered(int32_t power, int16_t seat) const;

    // --- Steps

    void goOn(Next next);
    Next followingUp();
    Next startStep(int32_t step);
    Next startSubStep(int32_t subStep);
    Next afterSubStep(int32_t subStep) const;
    // Tells each seat something, until an answer moves the hand on: then it is false.
    template <class Tell> bool toEachSeat(Tell tell)
    {
        const uint32_t here = m_moves;
        for (int16_t seat = 0; seat < get_max_player() && m_moves == here; ++seat)
            tell(seat);
        return m_moves == here;
    }

    Next arrangeTiles();
    Next dealHands();
    Next replaceFirstFlowers();
    bool replacesFirst() const;
    void showHand(int16_t seat);

    // What the judge says to a player's choice, and how the others hear of it.
    struct Outcome
    {
        JudgeCode refusal;
        std::function<void()> announce;
    };
    template <class Request, class Act> Next carryOut(int32_t power, Act act);
    Next claim(int32_t power, JudgeCode (CSMahJudge::*take)(int16_t, const TCOMB&));
    Next offer();
    Next afterOffer() const;
    Next offerAgain();
    Next draw();
    Next win();
    bool replaceFlower();
    void clearAnswers();

    void DealTimeOut(bool onlyRobots);
    void DealTimeOutOfPlayMah(bool onlyRobots);
    void answerFor(int16_t seat);
    void passFor(int16_t seat);

    template <class Open, class Hidden>
    void sendHidden(int16_t seat, RefPtr<IUser> user, const Open& open, const Hidden& hidden);

    CBaseLogic* const m_base;
    std::unique_ptr<CSMahJudge, void (*)(CSMahJudge*)> m_judge;
    std::map<std::string, CConAction> m_conActions; // by "power'seat": the order settles ties
    uint32_t m_moves = 0;                           // grows with every start of a step or sub-step
};

// What the game module holds: the logic of its hands, made when the table is created. Before that
// nothing is passed on.
class CSMahLogicSwitch
{
public:
    virtual ~CSMahLogicSwitch() = default;

    virtual CBaseLogic* GetLpBaseLogic() = 0;
    virtual int16_t GetMaxPlayerCount() const = 0;

    bool CreateMahLogic();
    void onCreate(const std::string& rule);
    void OnTimer();
    void OnGameLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length);
    void OnEnterGame(RefPtr<IUser> user, bool isLooker);
    void OnStartGame();
    void OnExitNormal(RefPtr<IUser> user);
    void OnExitForc(RefPtr<IUser> user);

    CSMahLogic* GetLpLogic() const { return m_logic.get(); }
    CMahDataEx* getmdx() const;
    CMahRuleEx* getmrx() const;
    CMahFanEx* getmfx() const;

private:
    std::unique_ptr<CSMahLogic> m_logic;
};
