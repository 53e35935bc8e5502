#pragma once

#include "MahTypes.h"

#include <map>
#include <string>

// What a game state holds: the rule settings of a table, the wall, the turn and the seats.
//
// Words that many names here and in the other folders use:
//   mah, comb         a tile; a meld, or a group of a hand
//   hua, laizi        a flower; a joker
//   lzp (laizi-pi)    the tile that is turned up and the one before it: set aside like flowers
//   instd             a substitute, which is played as the tile that became the joker
//   danfang           the tile just drawn, held apart from the hand
//   asc, desc         the front of the wall, and its back, where a kong's extra tile comes from
//   hu                a win. duoxiang: several seats win on one discard. xuezhan: play goes on
//   twait             a declared wait: the hand needs one more tile (cwait and pwait aren't played)
//   fan               a pattern that makes a winning hand worth more
//   chengbao (cb)     a seat is liable: it pays for all. fchengbao (fcb): the other way round
//   lmt               a limit: what a seat may not do, or not with this tile
//   pan, quan, ju     a hand, a wind round, a game. lao_zhuang: the banker stays
//   specf             tiles that players choose themselves, at test tables
//   trust             the table plays for the seat

// An action as the turn remembers it. What may follow is decided by the newest one.
enum TurnState : uint8_t {
    TURN_NONE = 0,
    TURN_REPLACE = 1, // a flower was set aside
    TURN_PLAY = 2,
    TURN_TAKE = 3,
    TURN_CHOW = 4,
    TURN_PUNG = 5,
    TURN_MKONG = 6,
    TURN_CKONG = 7,
    TURN_TKONG = 8,
    TURN_HU = 9, // somebody won and play goes on
};

// How a seat ended the hand. The hand's end type takes the same values.
enum HuType : uint8_t {
    HU_NONE = 0,
    HU_SELF_DRAWN = 1,
    HU_ON_DISCARD = 2,
    HU_ROBBED_KONG = 3,
    HU_ON_FLOWER = 4,
    HU_DRAWN_HAND = 5,
    HU_WAITING = 6, // a declared wait, counted after a drawn hand
};

// The actions a seat may request now, as a bit set.
enum ActPower : int32_t {
    ACT_CANCEL = 1,
    ACT_PLAY = 2,
    ACT_CHOW = 4,
    ACT_PUNG = 8,
    ACT_HU = 16,
    ACT_MKONG = 32,
    ACT_CKONG = 64,
    ACT_TKONG = 128,
    ACT_KONG = ACT_MKONG | ACT_CKONG | ACT_TKONG,
    ACT_TWAIT = 256,
    ACT_CWAIT = 512,
    ACT_PWAIT = 1024,
    ACT_REPLACE = 2048,
};

// Counters that live longer than a hand.
struct TPANDATA
{
    int32_t pan = 0;          // hands of the current game, the first is 1
    int32_t quan = 0;         // wind rounds
    int32_t ju = 0;           // games
    int16_t first_banker = 0; // a wind round ends when the deal comes back to this seat
    MahCode quan_feng = MAH_EAST;
    int16_t banker = 0;
    int32_t lao_zhuang = 0; // hands in a row of this banker
    int32_t base_score = 1;
};

struct TACTIONDATA
{
    uint32_t max_state = 30;
    std::vector<uint8_t> states; // TurnState, newest first
    MahCode just_replaced = 0;
    MahCode just_played = 0;
    MahCode just_took = 0;
    MahCode just_kong = 0;
    int16_t just_index = 0; // wall position of just_took
    int16_t just_seat = 0;  // who played just_played
    int16_t who_play = 0;
};

struct TPLAYERMAHDATA
{
    std::vector<TCOMB> combs;
    MahList hands;
    MahList danfang; // the tile just drawn, held apart from the hand
    MahList flowers;
    MahList playeds; // every discard
    MahList tooks;
    MahList outs; // the discards that nobody claimed

    bool cancel = false;
    bool just_waiting = false; // declared, in effect from the next discard on
    bool waiting = false;
    MahList waits;

    bool just_hu = false;
    uint8_t hu_type = HU_NONE;
    uint8_t hu_idx = 0;  // place among the winners, 1 for the first
    int16_t discard = 0; // who supplied the winning tile
    std::vector<TCOMB> hu_combs;
    std::vector<TFANCNT> hu_fancnts;
    int32_t hu_ftpoint = 0;
    int32_t win_lost = 0;

    // Barred from the action altogether, or only on certain tiles.
    bool hulmting = false;
    bool ckong_lmting = false;
    bool mkong_lmting = false;
    bool tkong_lmting = false;
    bool pung_lmting = false;
    bool chow_lmting = false;
    MahList hu_lmts;
    MahList kong_lmts;
    MahList pung_lmts;
    MahList chow_lmts;
    MahList play_lmts;
    bool update_play_lmt = false; // the limits changed and the player does not know yet

    MahList played_jokers;   // of the current run of joker discards
    uint8_t invld_mkong = 0; // robbed kongs, which no longer count
    uint8_t invld_ckong = 0;
    uint8_t invld_tkong = 0;
    uint8_t invld_lkong = 0;
    std::vector<int16_t> cbseats;  // liable for this seat
    std::vector<int16_t> fcbseats; // whom this seat is liable for

    bool trust = false; // the robot plays
    std::string name;
    int16_t ante = 0;

    void reset()
    {
        std::string kept = std::move(name);
        *this = TPLAYERMAHDATA();
        name = std::move(kept);
    }
};

struct CLMD
{
    int16_t max_player = 4;

    // Rule settings
    std::string wall_nums;    // wall sizes joined by ","
    uint8_t first_count = 14; // the banker's tiles after the deal; everybody else has one less
    int32_t min_fan = 1;
    bool have_joker = false;
    bool have_instd = false;
    bool can_chow = true;
    bool can_pung = true;
    bool can_mkong = true;
    bool can_ckong = true;
    bool can_tkong = true;
    bool can_twait = false;
    bool can_cwait = false;
    bool can_pwait = false;
    bool ckong_after = false; // own kongs also right after a chow or pung
    bool tkong_after = false;
    bool zi_chow = false; // honours form chows
    bool auto_replace = true;
    int16_t banker_type = 0;
    int16_t drawn_cnt = 0; // tiles that stay in the wall
    bool xuezhan = false;  // play goes on after a win
    bool duoxiang = false; // several seats may win on one discard
    bool can_specf = false;
    bool can_discard = true; // winning on a discard
    bool can_rob_mkong = false;
    bool can_rob_ckong = false;
    bool can_rob_tkong = true;
    bool can_rob_flower = true;
    int16_t chengbao = 20; // melds taken from one seat that make it liable
    int16_t fchengbao = 20;
    int32_t fcb_mult = 2;
    bool hu_wait = false;
    int32_t twait_mult = 2;
    int32_t cwait_mult = 2;
    int32_t pwait_mult = 2;
    bool chow_joker = false; // a discarded joker may be claimed for a chow
    bool joker_chow = false; // jokers may stand in chows
    bool joker_pung = false;
    bool joker_mkong = false;
    bool joker_ckong = false;
    bool joker_tkong = false;
    int16_t chip_time = 5; // seconds
    int16_t first_time = 15;
    int16_t play_time = 20;
    int16_t action_time = 10;
    int16_t just_wait_time = 20;
    int16_t trust_time = 3;
    std::vector<int16_t> sep_types;
    std::vector<MahList> chows;
    std::vector<MahList> pungs;
    std::vector<MahList> kongs;

    // Dice and wall
    std::map<int32_t, TCHIPGROUP> chips;
    int16_t will_chip_seat = 0;
    MahList walls; // undrawn tiles, next draw first
    int16_t asc = 0;
    int16_t desc = 1;
    int16_t first_asc = 0;
    int16_t first_desc = 1;
    int16_t first_seat = 0;
    std::vector<TWALLMAH> opens;
    std::vector<TWALLMAH> invlds;
    uint8_t wall_all = 136;
    TJOKERDATA jokerdata;

    // Play
    TPANDATA pandata;
    TACTIONDATA actiondata;
    std::map<int16_t, TPLAYERMAHDATA> players;
    MahList all_playeds;
    std::map<int16_t, MahList> specfs;        // tiles arranged for a hand
    std::map<int16_t, MahList> specf_danfang; // for its extra tile
    MahList to_specfs;                        // to choose from
    uint8_t end_type = HU_NONE;
    std::string result;
    std::map<int16_t, int32_t> act_powers;
    int32_t game_step_id = 0;
    int32_t sub_step_id = 0;
    int32_t game_step_time = 0;
};
