#pragma once

#include "MahEx.h"
#include "MahJudge.h"

// What the wild-tile variant changes on both sides of a table. Base is the judge of that side.
template <class Base> class MahJudgeEx : public Base
{
public:
    CMahDataEx* getmdx() const { return static_cast<CMahDataEx*>(this->getmd()); }
    CMahRuleEx* getmrx() const { return static_cast<CMahRuleEx*>(this->getmr()); }
    CMahFanEx* getmfx() const { return static_cast<CMahFanEx*>(this->getmf()); }

    // A chow takes real tiles only.
    JudgeCode judgechow(int16_t seat) const override
    {
        if (!this->check())
            return JUDGE_NOT_READY;
        const CMahDataEx& data = *getmdx();
        const MahCode played = data.get_just_played();
        if (!getmrx()->isxu(played))
            return JUDGE_FORBIDDEN;
        if (const JudgeCode code = Base::judgechow(seat))
            return code;
        MahList hand, jokers;
        data.gethands(seat, hand);
        getmrx()->sepjokers(hand, data.getgdd().jokerdata, hand, jokers);
        return getmrx()->canchow(hand, played) ? JUDGE_OK : JUDGE_FORBIDDEN;
    }

    // The laizi-pi tiles of the hand are known: like flowers they are set aside and form no melds.
    void updatelaizipi()
    {
        CMahRuleEx& rule = *getmrx();
        InitMahTiles(*getmdx(), rule);
        this->initgroups();
        for (const MahCode mah : getmdx()->lzps) {
            rule.del(mah, 4);
            rule.add(SUIT_FLOWERS, mah, 4);
            rule.delpung(MahList(3, mah));
            const MahList kong(4, mah);
            rule.delmkong(kong);
            rule.delckong(kong);
            rule.deltkong(kong);
            for (int first = mah - 2; first <= mah; ++first)
                rule.delchow({static_cast<MahCode>(first), static_cast<MahCode>(first + 1),
                              static_cast<MahCode>(first + 2)});
        }
    }
};
