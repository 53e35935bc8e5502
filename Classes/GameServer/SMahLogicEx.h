#pragma once

#include "SMahJudgeEx.h"
#include "SMahLogic.h"

// The hand of the wild-tile variant, which every table plays. Jokers and flowers are set aside by
// discarding them, and the last four tiles of the wall are dealt out one to each seat. Its robots
// and its settlement are classes of their own.
class CSMahLogicEx : public CSMahLogic
{
public:
    explicit CSMahLogicEx(CBaseLogic* base);

    CSMahJudgeEx* getmjx() const { return static_cast<CSMahJudgeEx*>(getmj()); }
    CMahDataEx* getmdx() const { return getmjx()->getmdx(); }

    void OnEnterGame(RefPtr<IUser> user, bool isLooker) override;
    void SendGameRule(RefPtr<IUser> user = {});
    void SendLaiZiPi(RefPtr<IUser> user = {});

protected:
    Next runStep(int32_t step) override;
    Next runSubStep(int32_t subStep) override;
    Next afterStep(int32_t step) const override;
    void OnRelinkEnter(RefPtr<IUser> user) override;
    void OnLookerEnter(RefPtr<IUser> user) override { OnRelinkEnter(user); }

private:
    bool setAside();
    Next dealLastTiles();
    void winHaiDiLao(int16_t seat);
};
