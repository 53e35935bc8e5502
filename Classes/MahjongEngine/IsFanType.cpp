/*
 * Resolves the tile data, rules and seat through the bound engine, giving null or 0 while none is
 * bound, and has a base check that finds no fan.
 */
#include "IsFanType.h"

#include "MahFan.h"

CMahData* _IsFanType::getmd() const
{
    return mf ? mf->getmd() : nullptr;
}

CMahRule* _IsFanType::getmr() const
{
    return mf ? mf->getmr() : nullptr;
}

int16_t _IsFanType::getseat() const
{
    return mf ? mf->getseat() : 0;
}

int16_t _IsFanType::operator()(int16_t, bool)
{
    return 0;
}
