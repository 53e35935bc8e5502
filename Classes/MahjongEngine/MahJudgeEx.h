#pragma once

#include "MahEx.h"
#include "MahJudge.h"

#include <cstdlib>

// What the wild-tile variant changes on both sides of a table. Base is the judge of that side.
template <class Base> class MahJudgeEx : public Base
{
public:
    CMahDataEx* getmdx() const { return static_cast<CMahDataEx*>(this->getmd()); }
    CMahRuleEx* getmrx() const { return static_cast<CMahRuleEx*>(this->getmr()); }
    CMahFanEx* getmfx() const { return static_cast<CMahFanEx*>(this->getmf()); }

    // The jokers among a seat's standing tiles.
    void getjokers(int16_t seat, MahList& mahs) const
    {
        this->getmd()->getstands(seat, mahs);
        this->getmd()->get_mahs_jokers(mahs, mahs);
    }

    JudgeCode judgechow(int16_t seat) const override
    {
        if (!this->check())
            return JUDGE_NOT_READY;
        const MahCode played = this->getmd()->get_just_played();
        if (!this->getmr()->isxu(played))
            return JUDGE_FORBIDDEN;
        const MahList& jokers = this->getmd()->getgdd().jokerdata.jokers;
        const bool jokerNearby = std::any_of(jokers.begin(), jokers.end(), [played](MahCode joker) {
            return joker != played && std::abs(joker - played) <= 2;
        });
        std::vector<TCOMB> chows;
        if (jokerNearby)
            this->listMelds(seat, ACT_CHOW, chows);
        return jokerNearby && chows.empty() ? JUDGE_FORBIDDEN : Base::judgechow(seat);
    }

    // All chows stay: listMelds keeps the jokers out of a claim, but in a winning hand a joker may
    // count as itself.
    void init_joker_groups() override
    {
        this->init_joker_pungs();
        this->init_joker_mkongs();
        this->init_joker_ckongs();
        this->init_joker_tkongs();
        this->init_instd_chows();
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
                rule.delchow(chowFrom(first));
        }
        init_joker_groups(); // a player learns the jokers first
    }

protected:
    // A chow takes real tiles only.
    void listMelds(int16_t seat, int32_t kind, std::vector<TCOMB>& combs) const override
    {
        Base::listMelds(seat, kind, combs);
        if (kind == ACT_CHOW)
            std::erase_if(combs, [this](const TCOMB& chow) {
                return this->getmd()->get_mahs_jokers_cnt(chow.mahs) > 0;
            });
    }
};
