#pragma once

#include "MahData.h"
#include "MahFan.h"
#include "MahRule.h"

#include <memory>

// The answer of every test and every step: done, or the first reason against it.
enum JudgeCode : int32_t {
    JUDGE_OK = 0,
    JUDGE_NOT_READY = 1, // before oncreate
    JUDGE_UNFIT = 2,     // no such seat, or a meld that cannot be one
    JUDGE_FORBIDDEN = 3, // by the rules, or the seat is barred for now
    JUDGE_CANCELLED = 4, // the seat has passed
    JUDGE_STATE = 5,     // the last action does not allow it, or the declared wait is not in effect
    JUDGE_SEAT = 6,      // not this seat's turn, or its own tile
    JUDGE_WAITING = 7,   // a waiting seat only draws, discards and wins
    JUDGE_NOT_HELD = 8,  // the seat has no such tile
    JUDGE_LIMITED = 9,   // not this tile
    JUDGE_NO_MELD = 10,
    JUDGE_JOKER = 11,
    JUDGE_CAIDIAO = 12, // waits on a joker alone: only by its own draw
    JUDGE_NO_HU = 13,
    JUDGE_MIN_FAN = 14,
    JUDGE_NO_DANFANG = 16, // drew, but holds no tile apart
    JUDGE_NO_WAIT = 17,    // no discard leaves a waiting hand
    JUDGE_NOT_HU = 18,     // was not marked as winning
    JUDGE_NO_ROB = 19,     // no winning on discards or on such kongs
    JUDGE_HAS_WON = 20,
};

// The referee of one side of a table: owns the game state, the rule object and the fan engine,
// answers who may do what, and applies actions. This is what the table's judge (CSMahJudge) and
// a player's (CCMahJudge) share.
//
// An action has three phases: 1 checks and changes nothing, 2 moves the tiles, 3 records the
// turn. The rule variant's judges override single phases and tests.
class CMahJudge : public CMahBaseFunc
{
public:
    ~CMahJudge() override;
    CMahJudge(const CMahJudge&) = delete;
    CMahJudge& operator=(const CMahJudge&) = delete;

    // Makes the game state, the rule object and the fan engine. Before this call every test
    // refuses.
    void oncreate();
    CMahData* getmd() const { return m_data.get(); }
    CMahRule* getmr() const { return m_rule.get(); }
    CMahFan* getmf() const { return m_fan.get(); }
    void set_max_player(int16_t count);
    int16_t get_max_player() const;
    bool check() const { return m_data && m_rule; }
    bool checkseat(int16_t seat) const { return seat >= 0 && seat < get_max_player(); }

    bool can_act_power(int16_t seat, int32_t bits) const; // any of them

    // Whether the seat may do it now.
    virtual JudgeCode judgehu(int16_t seat) const;
    JudgeCode judgereplace(int16_t seat) const;
    JudgeCode judgeplay(int16_t seat) const;
    virtual JudgeCode judgechow(int16_t seat) const;
    JudgeCode judgepung(int16_t seat) const;
    virtual JudgeCode judgemkong(int16_t seat) const;
    virtual JudgeCode judgeckong(int16_t seat) const;
    virtual JudgeCode judgetkong(int16_t seat) const;
    JudgeCode judgetwait(int16_t seat) const;
    // No rules use these.
    JudgeCode judgekong(int16_t) const { return JUDGE_FORBIDDEN; }
    JudgeCode judgewait(int16_t) const { return JUDGE_FORBIDDEN; }
    JudgeCode judgecwait(int16_t) const { return JUDGE_FORBIDDEN; }
    JudgeCode judgepwait(int16_t) const { return JUDGE_FORBIDDEN; }

    // Parts of the win test
    virtual bool iscaidiao(int16_t seat) const; // waits with a joker as its single tile
    bool fixhu(int16_t seat) const;
    bool is_fix_3n2(int16_t seat) const;
    bool is_fix_2n(int16_t seat) const;
    bool is_fix_buda(int16_t) const { return false; }
    bool is_fix_13yao(int16_t) const { return false; }
    virtual bool fix_min_fan(int16_t seat) const;
    // Whether some discard leaves a waiting hand, all such discards, and the tiles that complete
    // the hand. The lists are ascending. The last two functions always return false; only their
    // lists count.
    bool fixtwait(int16_t seat) const;
    bool test_twait_outs(int16_t seat, MahList& outs) const;
    bool testtwait(int16_t seat, MahList& waits) const;

    // The melds a seat may make now. Kind is one power, false when the seat does not have it, or
    // ACT_KONG for whatever kongs there are.
    bool test_act_power(int16_t seat, int32_t kind, std::vector<TCOMB>& combs) const;
    bool testchow(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return test_act_power(seat, ACT_CHOW, combs);
    }
    bool testpung(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return test_act_power(seat, ACT_PUNG, combs);
    }
    bool testmkong(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return test_act_power(seat, ACT_MKONG, combs);
    }
    bool testckong(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return test_act_power(seat, ACT_CKONG, combs);
    }
    bool testtkong(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return test_act_power(seat, ACT_TKONG, combs);
    }
    bool testkong(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return test_act_power(seat, ACT_KONG, combs);
    }

    // Set-up of a game, a wind round, a hand
    virtual void resetju();
    virtual void resetquan();
    virtual void resetpan();
    virtual void initpan();
    int32_t changebanker() const; // 1: the deal passes on
    void endgame();

    // Loads the rule object's melds, and takes out those that the hand's jokers must not form.
    void initgroups();
    virtual void init_joker_groups();
    void init_joker_chows();
    void init_joker_pungs();
    void init_joker_mkongs();
    void init_joker_ckongs();
    void init_joker_tkongs();
    void init_instd_chows();

    // Phases of the actions
    JudgeCode take1(int16_t seat, MahCode mah) const;
    JudgeCode play1(int16_t seat, MahCode mah) const;
    JudgeCode replace2(int16_t seat, MahCode mah);
    JudgeCode take2(int16_t seat, MahCode mah);
    void leaveDiscard(); // nobody has claimed it: now it stays on the table
    JudgeCode play2(int16_t seat, MahCode mah);
    JudgeCode chow2(int16_t seat, const TCOMB& comb);
    JudgeCode pung2(int16_t seat, const TCOMB& comb);
    JudgeCode mkong2(int16_t seat, const TCOMB& comb);
    JudgeCode ckong2(int16_t seat, const TCOMB& comb);
    JudgeCode tkong2(int16_t seat, const TCOMB& comb);
    JudgeCode replace3(int16_t seat, MahCode mah);
    virtual JudgeCode take3(int16_t seat, MahCode mah);
    JudgeCode play3(int16_t seat, MahCode mah);
    virtual JudgeCode chow3(int16_t seat, const TCOMB& comb);
    virtual JudgeCode pung3(int16_t seat, const TCOMB& comb);
    virtual JudgeCode mkong3(int16_t seat, const TCOMB& comb);
    virtual JudgeCode ckong3(int16_t seat, const TCOMB& comb);
    virtual JudgeCode tkong3(int16_t seat, const TCOMB& comb);

    virtual JudgeCode cancel(int16_t seat); // passes on what is offered
    void orderhand(int16_t seat);

    // The end of a hand
    virtual JudgeCode mahjong(int16_t seat);
    bool isdrawn() const;
    bool drawn();
    JudgeCode huwait(int16_t seat); // counts a waiting hand after a drawn end
    JudgeCode hu_all_wait();
    // Called after every claim. A seat that has given another one enough melds becomes liable for
    // it.
    void countchengbao(int16_t taker, int16_t giver);
    void countfchengbao(int16_t giver, int16_t taker);

    // The best split of the winning hand with its fans; outputs stay as they are without one.
    bool countfan(int16_t seat, std::vector<TCOMB>& combs, std::vector<TFANCNT>& fans) const;
    int32_t count_fan_point(int16_t seat) const;

    int16_t nextseat(int16_t seat) const;
    int16_t nextplaying(int16_t seat) const; // the seat itself when all others have won
    MahCode next_quan_feng(MahCode wind) const;
    bool gethuas(int16_t seat, MahList& mahs) const;

protected:
    // The table decides. A player's copy of the game follows it, with hands it cannot see.
    enum class Side { Table, Player };
    explicit CMahJudge(Side side) : m_side(side) {}

    // The melds that a seat's tiles allow, whether or not it has the power to make them.
    virtual void listMelds(int16_t seat, int32_t kind, std::vector<TCOMB>& combs) const;
    // Sets the discard limits of a seat that wants to declare; false when no discard keeps a wait.
    bool limitToWaits(int16_t seat);
    // A declared wait takes effect; known: this side sees the hand.
    void startWaiting(int16_t seat, bool known);

private:
    struct Claim;

    JudgeCode checkReady(int16_t seat) const;
    JudgeCode judgeClaim(int16_t seat, const Claim& claim) const;
    JudgeCode judgeOwnKong(int16_t seat, bool allowed, bool barred) const;
    bool hasWon(int16_t seat) const;
    bool completes(MahList mahs, MahCode drawn) const;
    bool leavesWait(const MahList& stands, MahCode out, const MahList& draws) const;
    void getDraws(MahList& draws) const;

    void dropJokerMelds(std::size_t size, bool (CMahRule::*drop)(const MahList&));
    bool removeHands(int16_t seat, const MahList& mahs);
    JudgeCode removeStands(int16_t seat, MahList mahs);
    JudgeCode layClaim(int16_t seat, const TCOMB& comb);
    JudgeCode recordTurn(int16_t seat, TurnState state);
    JudgeCode recordClaim(int16_t seat, const TCOMB& comb, TurnState state);
    int32_t countTaken(int16_t taker, int16_t giver) const;

    const Side m_side;
    template <class T> using Owned = std::unique_ptr<T, void (*)(T*)>;
    Owned<CMahData> m_data{nullptr, &CMahData::release_mah_data};
    Owned<CMahRule> m_rule{nullptr, &CMahRule::release_mah_rule};
    Owned<CMahFan> m_fan{nullptr, &CMahFan::release_mah_fan};
};

// The phases of an action in their order, up to the first refusal.
template <class Judge, class Subject, class... Phases>
JudgeCode runPhases(Judge& judge, int16_t seat, const Subject& subject, Phases... phases)
{
    JudgeCode code = JUDGE_OK;
    static_cast<void>(((code = (judge.*phases)(seat, subject), !code) && ...));
    return code;
}
