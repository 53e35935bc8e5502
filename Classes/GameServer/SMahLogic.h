#pragma once

#include "BaseLogic.h"
#include "SMahClaims.h"
#include "SMahJudge.h"
#include "SMahRobots.h"
#include "SMahSender.h"
#include "SMahSettings.h"
#include "SMahSettlement.h"
#include "SMahSpecf.h"

#include <map>
#include <memory>

// What the table does within a step. It waits in SUB_WAIT_RESP and SUB_WAIT; every other sub-step
// is over when the call that starts it returns. 4 to 15 carry out a player's answer. The wild-tile
// variant adds SUB_HAI_DI_LAO.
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
};

// A hand at one table, from the shuffle to the settlement. It takes the players' requests and moves
// the hand from step to step; the judge says what is allowed and moves the tiles.
//
// A discard, for example: OnMsgPlay checks the request, claims() decides that nobody else comes
// first, SUB_PLAY lets the judge carry it out, and sender() tells everybody. Then SUB_WAIT offers
// the tile to the others. A win takes the same way to SUB_HU. After it STEP_WIN_LOST shows all
// hands and lets the game module pay (CGameLogic::OnWinLostResult), which asks settlement() who
// owes what.
//
// Offline, a player's answer arrives before the send returns, and it may move the hand on, even to
// its end. So change the state first and send then. Stopping a step that is already over does
// nothing. A step that goes on sending after an answer may have come checks first that m_moves is
// still the same.
class CSMahLogic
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
    virtual ~CSMahLogic() = default;

    CBaseLogic* GetLpBaseLogic() const { return m_base; }
    CSMahJudge* getmj() const { return m_judge.get(); }
    CMahData* getmd() const { return m_judge->getmd(); }
    CSMahSettings& settings() { return m_settings; }
    CSMahSender& sender() { return m_sender; }
    CSMahSpecf& specf() { return m_specf; }
    CSMahClaims& claims() { return *m_claims; }
    CSMahRobots& robots() { return *m_robots; }
    CSMahSettlement& settlement() { return *m_settlement; }

    // --- What happens at the table

    void OnCreate(const std::string& rule) { m_settings.OnCreate(*m_base, rule); }
    void OnTimer();
    virtual void OnEnterGame(RefPtr<IUser> user, bool isLooker);
    void OnStartGame() { StartGameStep(STEP_START_GAME); }
    void OnExitNormal(RefPtr<IUser> user);
    void OnExitForc(RefPtr<IUser> user);
    // A player's request; throws like the stream when the body is damaged. What a player may not
    // do is dropped without an answer.
    void OnMahLogicMsg(RefPtr<IUser> user, uint16_t id, const char* data, int length);

    // The seat has seen what the step shows.
    void SetEndWait(int16_t seat, bool value) { m_endWaits[seat] = value; }
    bool IsEndWait(int16_t seat) const
    {
        const auto found = m_endWaits.find(seat);
        return found != m_endWaits.end() && found->second;
    }

    // In trust, the table plays for the seat: the player has asked for it, or let his time run out.
    void SetTrust(int16_t seat, bool trust);

protected:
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

    // A rule variant decides, thinks and pays in its own way.
    void playBy(std::unique_ptr<CSMahClaims> claims, std::unique_ptr<CSMahRobots> robots,
                std::unique_ptr<CSMahSettlement> settlement);

    auto seats() const { return getmd()->seats(); }

private:
    // --- Requests. The player is known to sit at the seat that he names.

    void OnMsgTrust(const msgTrust& request);
    void OnMsgEndWait(const msgEndWait& request);
    void OnMsgSpecfEnd(const msgSpecfEnd& request);
    void OnMsgReplace(const msgReplace& request);
    void OnMsgPlay(const msgPlay& request);
    void OnMsgCancel(const msgCancel& request);
    void OnMsgHu(const msgHu& request);
    void OnMsgAction(const msgAction& request);
    void OnMsgTWait(const msgTWait& request);
    bool CheckPlayer(RefPtr<IUser> user, int16_t seat) const;
    bool isAwaited(int16_t seat, int32_t power) const;
    void takeAnswer(int32_t power, int16_t seat, const ConActionBody& body);
    bool usesJoker(const TCOMB& chow) const;

    // Brings a player who comes back, or a watcher, up to date.
    void RelinkEnter(RefPtr<IUser> user);
    void LookerEnter(RefPtr<IUser> user);
    void sendState(RefPtr<IUser> user);
    void sendWaits(RefPtr<IUser> user);

    // --- Steps

    void goOn(Next next);
    Next followingUp();
    Next startStep(int32_t step);
    Next startSubStep(int32_t subStep);
    Next afterSubStep(int32_t subStep) const;

    void mixSecretly();
    Next dealHands();
    Next replaceFirstFlowers();
    Next settle();
    bool replacesFirst() const;
    void showHand(int16_t seat);

    Next offer();
    Next afterOffer() const;
    Next offerAgain();
    Next draw();
    Next play();
    Next claim(int32_t power, JudgeCode (CSMahJudge::*take)(int16_t, const TCOMB&));
    Next replace();
    Next declareWait();
    Next win();
    std::vector<int16_t> winners() const;
    bool replaceFlower();
    void clearAnswers();

    // --- Time. The table answers for whoever doesn't.

    bool OnTestTimeOut() const;
    bool OnTestRobotTimeOut() const;
    int16_t awaitedRobot() const;
    void DealTimeOut(bool onlyRobots);
    void DealTimeOutOfPlayMah(bool onlyRobots);
    void answerFor(int16_t seat);
    void passFor(int16_t seat);

    CBaseLogic* const m_base;
    std::unique_ptr<CSMahJudge, void (*)(CSMahJudge*)> m_judge;
    CSMahSettings m_settings;
    CSMahSender m_sender;
    CSMahSpecf m_specf;
    std::unique_ptr<CSMahClaims> m_claims;
    std::unique_ptr<CSMahRobots> m_robots;
    std::unique_ptr<CSMahSettlement> m_settlement;

    std::map<int16_t, bool> m_endWaits;
    uint32_t m_moves = 0; // grows with every start of a step or sub-step
};
