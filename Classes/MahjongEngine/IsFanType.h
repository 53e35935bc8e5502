#pragma once

#include "MahBaseFunc.h"

class CMahData;
class CMahFan;
class CMahRule;

// Counts one fan in the split of a winning hand that its engine is scoring. A checker keeps
// nothing between calls. Those that come from the pools may still be bound to the engine that
// had them last: whoever borrows one binds it first.
class _IsFanType : public CMahBaseFunc
{
public:
    void init(CMahFan* fan) { mf = fan; }
    CMahFan* getmf() const { return mf; }
    CMahData* getmd() const;
    CMahRule* getmr() const;
    int16_t getseat() const;

    virtual int32_t getid() const = 0;
    // How many times the fan is there; 0 or less when it is not. test is true in the engine's pass
    // over all its fans and false when this fan is asked for alone: some fans take groups away
    // from the later ones only in the pass.
    virtual int16_t operator()(int16_t seat, bool test);

private:
    CMahFan* mf = nullptr;
};
