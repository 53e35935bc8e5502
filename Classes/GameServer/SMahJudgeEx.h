#pragma once

#include "MahJudgeEx.h"
#include "SMahJudge.h"

// The judge that runs a table of the wild-tile variant. One tile of the wall is turned up; it
// names the joker (laizi) and the laizi-pi tiles, which are set aside like flowers. A hand wins
// only with an exposed meld, and only when every other seat would pay at least the table's minimum.
class CSMahJudgeEx : public MahJudgeEx<CSMahJudge>
{
public:
    JudgeCode judgehu(int16_t seat) const override;
    JudgeCode judgemkong(int16_t seat) const override;
    JudgeCode judgeckong(int16_t seat) const override;
    JudgeCode judgetkong(int16_t seat) const override;
    bool iscaidiao(int16_t) const override { return false; }
    bool fix_min_fan(int16_t seat) const override;

    void initopens() override;
    void initjokers() override;

    JudgeCode mahjong(int16_t seat) override;
    // Jokers are set aside as well.
    JudgeCode replace1(int16_t seat, MahCode mah) const override;

    // A seat that passes on a win may not win on the same tile until it has drawn or melded.
    JudgeCode cancel(int16_t seat) override;
    JudgeCode take3(int16_t seat, MahCode mah) override;
    JudgeCode chow3(int16_t seat, const TCOMB& comb) override;
    JudgeCode pung3(int16_t seat, const TCOMB& comb) override;
    JudgeCode mkong3(int16_t seat, const TCOMB& comb) override;
    JudgeCode ckong3(int16_t seat, const TCOMB& comb) override;
    JudgeCode tkong3(int16_t seat, const TCOMB& comb) override;

    int16_t getHuPlayerSeat() const; // the first winner, 0 without one

    // The fans that count for every seat, whether it wins or pays
    int32_t countSeatMult(int32_t fan, int16_t seat) const; // by the fan's factor, for each time
    bool isPlayerKaiKou(int16_t seat) const;                // has exposed melds
    // Kongs and tiles set aside multiply what a seat wins or pays.
    int32_t countKongMult(int16_t seat, bool withWhiteDragons) const;
    // Adds both to a fan list.
    void findTFANCNATS(int16_t seat, std::vector<TFANCNT>& fans) const;

    // The multiplier with which this seat would pay for a win.
    int32_t countOtherPlayerCnt(int16_t payer) const;
    // Big wins need no minimum, and are paid by fan instead of doubled.
    static bool isBigWin(const std::vector<TFANCNT>& fans);
    // What a fan list is worth to a seat whose kong is robbed. The order counts.
    static int32_t getFanPoint(const std::vector<TFANCNT>& fans);

private:
    int16_t countSeatFan(int32_t fan, int16_t seat) const;
    bool isLastDraw() const;
    void scoreRobbedKong(int16_t winner);
    MahCode firstInPlay(std::initializer_list<MahCode> dragons, MahCode wind) const;
    MahCode jokerOf(MahCode opened) const;
    MahList lzpsOf(MahCode opened) const;
    JudgeCode freeToWin(int16_t seat, JudgeCode code);
};
