#pragma once

#include "MahData.h"
#include "MahFan.h"

// The regional wild-tile variant: the rules that the game plays. Its classes are what the
// factories of the game state, the rule object and the fan engine make.

// The tiles that make the pair of a small win.
inline bool is258(MahCode mah)
{
    return CMahRule::iser(mah) || CMahRule::iswu(mah) || CMahRule::isba(mah);
}

inline constexpr int32_t SUB_HAI_DI_LAO = 101; // the table's sub-step that draws the last tiles

class CMahDataEx : public CMahData
{
public:
    // Laizi-pi tiles of this hand: set aside like flowers, each one counts as a fan.
    MahList lzps;

    // Rule flags, on when not 0. The first three make a dragon a tile that is set aside.
    int32_t hong_zhong_gang = 1;
    int32_t fa_cai_gang = 0;
    int32_t bai_ban_gang = 0;
    int32_t qi_pi = 1;       // laizi-pi tiles are in play
    int32_t kou_kou_fan = 0; // the opened hand counts once for each exposed meld
    int32_t feng_ding = 0;   // score caps of the settlement
    int32_t jin_ding = 0;
    int32_t guang_ming_ding = 0;
    int32_t zuan_shi_ding = 0;
    // 1 to 3: a known combination of the flags (PLAY_MODES in GameLogic.cpp); 0: any other
    int32_t play_mode = 0;

    bool setsAside(MahCode dragon) const
    {
        return dragon == MAH_RED     ? hong_zhong_gang
               : dragon == MAH_GREEN ? fa_cai_gang
                                     : bai_ban_gang;
    }
    bool islzp(MahCode mah) const { return is_sub_mah(lzps, mah); }
    uint8_t countlzps(const MahList& mahs) const;
    // No more than a tile for each seat is left to draw: they are dealt out at once.
    bool isLastDraw() const { return countwalls() <= get_drawn_cnt() + get_max_player(); }
    // While the last tiles of the wall are drawn, the standing tiles alone.
    bool get_hu_stands(int16_t seat, MahList& mahs) const override;

    // Stores in the winner's cbseats the seat that pays for all the others, if there is one.
    void findChengbao(int16_t winner);
};

class CMahRuleEx : public CMahRule
{
};

class CMahFanEx : public CMahFan
{
public:
    // Only splits that may be declared.
    bool sep_hu_stands(int16_t seat, std::vector<TSEPHAND>& hands) override;
    // Adds the fans of every split, also of those that may not be declared.
    void try_sep_hu_stands(int16_t seat, std::vector<TFANCNT>& fans);

    bool test_sep_hand(int16_t seat, const TSEPHAND& hand, std::vector<TFANCNT>& fans);
    using CMahFan::isfan;
    bool isfan(int16_t seat, const TSEPHAND& hand, int32_t id);
    // A small win needs a pair of 2, 5 or 8 and fewer than two jokers.
    bool is_legal_hand(int16_t seat, const TSEPHAND& hand);

    int32_t count_fan_point(const std::vector<TFANCNT>& fans) const override;
    // What each seat pays as a base, by fan. Scores has room for every seat.
    void getDiFen(int16_t seat, const std::vector<TFANCNT>& fans,
                  std::vector<int32_t>& scores) const;

protected:
    bool sep_to_extend_septype(int16_t seat, int16_t type, std::vector<TSEPHAND>& hands) override;
    bool is_legal_hand(int16_t seat, const TSEPHAND& hand,
                       const std::vector<TFANCNT>& fans) const override;
};

// Sets the three objects up for the variant, by the flags and the play mode of the data. May be
// called again when the flags change.
void InitMahCfg(CMahDataEx* data, CMahRuleEx* rule, CMahFanEx* fan);

// The tile classes alone: which tiles are played with, and which dragons are set aside.
void InitMahTiles(const CMahDataEx& data, CMahRuleEx& rule);
