#pragma once

#include "SMahJudgeEx.h"
#include "SMahLogic.h"

// The hand of the wild-tile variant, which every table plays. What it plays differently: jokers and
// flowers are set aside by discarding them, the last four tiles of the wall are dealt out one to
// each seat, and a win is paid by its own table of fans, multipliers and caps.
class CSMahLogicEx : public CSMahLogic
{
public:
    explicit CSMahLogicEx(CBaseLogic* base) : CSMahLogic(base) {}

    CSMahJudgeEx* getmjx() const { return static_cast<CSMahJudgeEx*>(getmj()); }
    CMahDataEx* getmdx() const { return getmjx()->getmdx(); }
    CMahRuleEx* getmrx() const { return getmjx()->getmrx(); }
    CMahFanEx* getmfx() const { return getmjx()->getmfx(); }

    void OnEnterGame(RefPtr<IUser> user, bool isLooker) override;
    void SendGameRule(RefPtr<IUser> user = {});
    void SendLaiZiPi(RefPtr<IUser> user = {});

    // The factors of the base rules do not matter here.
    void resultfan(int32_t, int32_t, int32_t, int32_t, int32_t, int32_t,
                   const std::string& label) override;
    // The seat that is liable for the winner pays for everybody.
    void reschengbao(int16_t winner, Scores& scores) override;

    bool GetAIAutoPlay(int16_t seat, MahCode& mah) override;
    bool GetAIAutoAction(int16_t seat, TCOMB& comb) override;

protected:
    // All winners of a discard weigh the same.
    int32_t GetSeatWeight(int16_t) const override { return 0; }

    Next runStep(int32_t step) override;
    Next runSubStep(int32_t subStep) override;
    Next afterStep(int32_t step) const override;
    void OnRelinkEnter(RefPtr<IUser> user) override;
    void OnLookerEnter(RefPtr<IUser> user) override { OnRelinkEnter(user); }

private:
    bool setAside();
    Next dealLastTiles();
    void winHaiDiLao(int16_t seat);

    bool hasPlayMode() const { return getmdx()->play_mode >= 1 && getmdx()->play_mode <= 3; }
    const std::vector<TFANCNT>& fansOf(int16_t winner) const;
    void calculateWinLostScore(int16_t winner, Scores& scores);
    int32_t calculateBaseScoreByFan(int16_t winner, int16_t payer) const;
    int32_t calculateBeiShuNum(int16_t seat, int16_t winner) const;
    void limitPayments(int16_t winner, Scores& payments) const;
};
