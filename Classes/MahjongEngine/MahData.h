/*
 * Holds the state of one mahjong table in a single CLMD record and gives access to it by setting,
 * by seat and in text form. A seat's data lies in a record keyed by seat number. The public
 * one-line methods pass a member pointer of that record to the private templates at the end, and
 * the template chosen decides whether a missing seat is created, refused or read as empty.
 * Table-wide values such as the wall, the counters and the turn are plain fields that do not
 * adjust one another. So whoever runs the game has to set the number of players before using calls
 * that check the seat, and must update related fields together.
 */
#pragma once

#include "MahBaseFunc.h"
#include "MahDataRecord.h"

#include <algorithm>
#include <concepts>
#include <ranges>

// The text form of a part of the state. A type of its own, so that a braced list of tiles is
// never taken for text.
class MahText
{
public:
    // Takes a literal or a std::string in one implicit conversion; a constructor from std::string
    // would need two for a literal, which a call doesn't allow. A list such as {1, 2} could build
    // a std::string from two characters, but there is no constructor for it here, so the overload
    // with MahList is chosen. A null char pointer must not be passed, as std::string can't be
    // built from one.
    template <std::convertible_to<std::string> Text> MahText(const Text& text) : m_text(text) {}
    // Refers to the member, so the result is valid as long as this object. A temporary made for a
    // call lasts until that call is over; code that needs the text later has to copy it.
    operator const std::string&() const { return m_text; }

private:
    std::string m_text;
};

// Everything one side of a table knows about the game: the rules of the table, the wall, the
// turn and the seats. It holds data and answers simple questions; decisions are the judges'.
//
// Seats: reading never makes a seat. A getter with an output leaves it alone for a seat that
// nothing was stored for; a setter stores for any seat number; what changes a seat (add, del)
// or concerns its limits refuses a number outside the table.
class CMahData : public CMahBaseFunc
{
public:
    // Made by the rule variant.
    static CMahData* create_mah_data();
    static void release_mah_data(CMahData* data);

    CMahData() = default;
    // Copying is off, so code shares the table by pointer or reference. A copy would be a second
    // state that drifts from the first, and copying a derived variant into this class would lose
    // its override of get_hu_stands.
    CMahData(const CMahData&) = delete;
    CMahData& operator=(const CMahData&) = delete;

    // The upper bound is excluded: with max_player 4, seats 0 to 3 pass while -1 and 4 fail. With
    // max_player 0 no seat passes, so change and add refuse everything until the count is set.
    bool checkseat(int16_t seat) const { return seat >= 0 && seat < m_data.max_player; }
    // Changes the bound and leaves the seat records as they are. After going from 4 to 3 a record
    // of seat 3 can still be read, but checkseat refuses it. The count must not be negative,
    // because seats() builds a range from 0 up to it.
    void set_max_player(int16_t count) { m_data.max_player = count; }
    int16_t get_max_player() const { return m_data.max_player; }
    // All seats, for loops.
    auto seats() const { return std::views::iota(int16_t{0}, m_data.max_player); }

    // For inner loops: the record itself, and a seat of it or null.
    const CLMD& getgdd() const { return m_data; }
    // Null means that nothing was stored for this number, which is a different question from
    // checkseat: a number outside the table has a record if a plain setter was called for it. The
    // lookup uses find because indexing would create the record.
    const TPLAYERMAHDATA* player(int16_t seat) const
    {
        const auto found = m_data.players.find(seat);
        return found == m_data.players.end() ? nullptr : &found->second;
    }
    // A seat that nothing was stored for reads as an empty one.
    const TPLAYERMAHDATA& playerOrEmpty(int16_t seat) const
    {
        // Both branches below are const objects of the same type, so the caller gets a reference
        // to lasting data and not to a temporary. Don't hold on to it while storing: a reference
        // to the shared empty seat will not show what is stored for this seat afterwards.
        const TPLAYERMAHDATA* const found = player(seat);
        return found ? *found : EMPTY;
    }

    // Rule settings
    void set_wall_nums(const std::string& text); // also counts the wall
    void get_wall_nums(std::string& text) const { text = m_data.wall_nums; }
    // The settings from here to get_trust_time are stored without a range check and without any
    // effect on each other. For example, set_can_mkong(false) leaves can_rob_mkong as it was, so a
    // rule that implies another must set both.
    void set_first_count(uint8_t value) { m_data.first_count = value; }
    uint8_t get_first_count() const { return m_data.first_count; }
    void set_min_fan(int32_t value) { m_data.min_fan = value; }
    int32_t get_min_fan() const { return m_data.min_fan; }
    void set_have_joker(bool value) { m_data.have_joker = value; }
    bool get_have_joker() const { return m_data.have_joker; }
    void set_have_instd(bool value) { m_data.have_instd = value; }
    bool get_have_instd() const { return m_data.have_instd; }
    void set_can_chow(bool value) { m_data.can_chow = value; }
    bool get_can_chow() const { return m_data.can_chow; }
    void set_can_pung(bool value) { m_data.can_pung = value; }
    bool get_can_pung() const { return m_data.can_pung; }
    void set_can_mkong(bool value) { m_data.can_mkong = value; }
    bool get_can_mkong() const { return m_data.can_mkong; }
    void set_can_ckong(bool value) { m_data.can_ckong = value; }
    bool get_can_ckong() const { return m_data.can_ckong; }
    void set_can_tkong(bool value) { m_data.can_tkong = value; }
    bool get_can_tkong() const { return m_data.can_tkong; }
    void set_can_twait(bool value) { m_data.can_twait = value; }
    bool get_can_twait() const { return m_data.can_twait; }
    void set_can_cwait(bool value) { m_data.can_cwait = value; }
    bool get_can_cwait() const { return m_data.can_cwait; }
    void set_can_pwait(bool value) { m_data.can_pwait = value; }
    bool get_can_pwait() const { return m_data.can_pwait; }
    void set_ckong_after(bool value) { m_data.ckong_after = value; }
    bool get_ckong_after() const { return m_data.ckong_after; }
    void set_tkong_after(bool value) { m_data.tkong_after = value; }
    bool get_tkong_after() const { return m_data.tkong_after; }
    void set_zi_chow(bool value) { m_data.zi_chow = value; }
    bool get_zi_chow() const { return m_data.zi_chow; }
    void set_auto_replace(bool value) { m_data.auto_replace = value; }
    bool get_auto_replace() const { return m_data.auto_replace; }
    void set_banker_type(int16_t value) { m_data.banker_type = value; }
    int16_t get_banker_type() const { return m_data.banker_type; }
    void set_drawn_cnt(int16_t value) { m_data.drawn_cnt = value; }
    int16_t get_drawn_cnt() const { return m_data.drawn_cnt; }
    void setxuezhan(bool value) { m_data.xuezhan = value; }
    bool isxuezhan() const { return m_data.xuezhan; }
    void setduoxiang(bool value) { m_data.duoxiang = value; }
    bool isduoxiang() const { return m_data.duoxiang; }
    void set_can_specf(bool value) { m_data.can_specf = value; }
    bool canspecf() const { return m_data.can_specf; }
    void set_can_discard(bool value) { m_data.can_discard = value; }
    bool candiscard() const { return m_data.can_discard; }
    void set_can_rob_mkong(bool value) { m_data.can_rob_mkong = value; }
    bool can_rob_mkong() const { return m_data.can_rob_mkong; }
    void set_can_rob_ckong(bool value) { m_data.can_rob_ckong = value; }
    bool can_rob_ckong() const { return m_data.can_rob_ckong; }
    void set_can_rob_tkong(bool value) { m_data.can_rob_tkong = value; }
    bool can_rob_tkong() const { return m_data.can_rob_tkong; }
    void set_can_rob_flower(bool value) { m_data.can_rob_flower = value; }
    bool can_rob_flower() const { return m_data.can_rob_flower; }
    // This setting and the next two belong to the whole table. The seats that are liable stand in
    // cbseats and fcbseats of each seat, and changing the setting doesn't clear them.
    void setchengbao(int16_t value) { m_data.chengbao = value; }
    int16_t getchengbao() const { return m_data.chengbao; }
    void setfchengbao(int16_t value) { m_data.fchengbao = value; }
    int16_t getfchengbao() const { return m_data.fchengbao; }
    void set_fcb_mult(int32_t value) { m_data.fcb_mult = value; }
    int32_t get_fcb_mult() const { return m_data.fcb_mult; }
    void set_hu_wait(bool value) { m_data.hu_wait = value; }
    bool is_hu_wait() const { return m_data.hu_wait; }
    void set_twait_mult(int32_t value) { m_data.twait_mult = value; }
    int32_t get_twait_mult() const { return m_data.twait_mult; }
    void set_cwait_mult(int32_t value) { m_data.cwait_mult = value; }
    int32_t get_cwait_mult() const { return m_data.cwait_mult; }
    void set_pwait_mult(int32_t value) { m_data.pwait_mult = value; }
    int32_t get_pwait_mult() const { return m_data.pwait_mult; }
    void set_chow_joker(bool value) { m_data.chow_joker = value; }
    bool can_chow_joker() const { return m_data.chow_joker; }
    // Mind the word order: set_joker_chow and set_chow_joker write two different fields, read by
    // can_joker_chow and can_chow_joker.
    void set_joker_chow(bool value) { m_data.joker_chow = value; }
    bool can_joker_chow() const { return m_data.joker_chow; }
    void set_joker_pung(bool value) { m_data.joker_pung = value; }
    bool can_joker_pung() const { return m_data.joker_pung; }
    void set_joker_mkong(bool value) { m_data.joker_mkong = value; }
    bool can_joker_mkong() const { return m_data.joker_mkong; }
    void set_joker_ckong(bool value) { m_data.joker_ckong = value; }
    bool can_joker_ckong() const { return m_data.joker_ckong; }
    void set_joker_tkong(bool value) { m_data.joker_tkong = value; }
    bool can_joker_tkong() const { return m_data.joker_tkong; }
    void set_chip_time(int16_t value) { m_data.chip_time = value; }
    int16_t get_chip_time() const { return m_data.chip_time; }
    void set_first_time(int16_t value) { m_data.first_time = value; }
    int16_t get_first_time() const { return m_data.first_time; }
    void set_play_time(int16_t value) { m_data.play_time = value; }
    int16_t get_play_time() const { return m_data.play_time; }
    void set_action_time(int16_t value) { m_data.action_time = value; }
    int16_t get_action_time() const { return m_data.action_time; }
    void set_just_wait_time(int16_t value) { m_data.just_wait_time = value; }
    int16_t get_just_wait_time() const { return m_data.just_wait_time; }
    void set_trust_time(int16_t value) { m_data.trust_time = value; }
    int16_t get_trust_time() const { return m_data.trust_time; }

    // The shapes a hand may be split into, and the melds the judges load into the rule object.
    bool clear_sep_types();
    bool add_sep_type(int16_t type);
    bool get_sep_types(std::vector<int16_t>& types) const;
    bool have_sep_type(int16_t type) const;
    // Each of the three clears one list. A reload that should start from nothing has to call all
    // of them, since the melds of the other kinds stay.
    void clearchows() { m_data.chows.clear(); }
    void clearpungs() { m_data.pungs.clear(); }
    void clearkongs() { m_data.kongs.clear(); }
    // Chows, pungs and kongs go through the same addGroup and delGroup, so a change in what these
    // accept applies to all three kinds.
    bool addchow(const MahList& mahs) { return addGroup(m_data.chows, mahs); }
    bool addpung(const MahList& mahs) { return addGroup(m_data.pungs, mahs); }
    bool addkong(const MahList& mahs) { return addGroup(m_data.kongs, mahs); }
    bool delchow(const MahList& mahs) { return delGroup(m_data.chows, mahs); }
    bool delpung(const MahList& mahs) { return delGroup(m_data.pungs, mahs); }
    bool delkong(const MahList& mahs) { return delGroup(m_data.kongs, mahs); }
    // The usual melds of a suit from characters to dragons; false for any other.
    bool add_chow_by_suit(uint8_t suit);
    bool add_pung_by_suit(uint8_t suit);
    bool add_kong_by_suit(uint8_t suit);
    bool getchows(std::vector<MahList>& chows) const;
    bool getpungs(std::vector<MahList>& pungs) const;
    bool getkongs(std::vector<MahList>& kongs) const;

    // Dice throws, by a number that the dealing judge chooses
    void clearchips() { m_data.chips.clear(); }
    uint8_t countchips() const { return static_cast<uint8_t>(m_data.chips.size()); }
    bool addchips(int32_t number, const TCHIPGROUP& chips);
    bool getchips(int32_t number, TCHIPGROUP& chips) const;
    bool set_chip_groups(const std::map<int32_t, TCHIPGROUP>& groups);
    bool get_chip_groups(std::map<int32_t, TCHIPGROUP>& groups) const;
    // Stored as given, without checkseat, so a number that is no seat can be kept here too.
    void set_will_chip_seat(int16_t seat) { m_data.will_chip_seat = seat; }
    int16_t get_will_chip_seat() const { return m_data.will_chip_seat; }

    // The wall. Every draw takes the first undrawn tile; the two cursors only tell from which
    // place of the ring of wall_all positions it came: asc steps down, desc steps up.
    void clearwalls() { m_data.walls.clear(); }
    // The count is cut to eight bits, like the other counts here: 144 tiles read as 144, but 300
    // would read as 44, and exactly 256 as 0. A list has to stay below 256 entries for its count
    // to be right.
    uint8_t countwalls() const { return static_cast<uint8_t>(m_data.walls.size()); }
    // Replaces the list by a copy, in the order given. The order matters, because the front of the
    // list is drawn first.
    void setwalls(const MahList& mahs) { m_data.walls = mahs; }
    void getwalls(MahList& mahs) const { mahs = m_data.walls; }
    // Adds at the end of the list, opposite to the front where specify puts its tiles, so a pushed
    // tile comes after those already there.
    void pushwall(MahCode mah) { m_data.walls.push_back(mah); }
    MahCode popwall(); // 0 from an empty wall
    // The size of the ring of positions, not the number of tiles left. It stays as set while tiles
    // leave the wall, because positions must keep their meaning until the hand is over.
    void set_wall_all(uint8_t count) { m_data.wall_all = count; }
    uint8_t get_wall_all() const { return m_data.wall_all; }
    // The answer of this and the other setters built on assign is true for any value. It doesn't
    // say that the position lies on the ring.
    bool setasc(int16_t value) { return assign(m_data.asc, value); }
    int16_t getasc() const { return m_data.asc; }
    bool setdesc(int16_t value) { return assign(m_data.desc, value); }
    int16_t getdesc() const { return m_data.desc; }
    // Where the cursor started, kept apart from where it is: setasc and setdesc leave the first_
    // values alone, and setting these doesn't move a cursor.
    bool set_first_asc(int16_t value) { return assign(m_data.first_asc, value); }
    int16_t get_first_asc() const { return m_data.first_asc; }
    bool set_first_desc(int16_t value) { return assign(m_data.first_desc, value); }
    int16_t get_first_desc() const { return m_data.first_desc; }
    bool set_first_seat(int16_t value) { return assign(m_data.first_seat, value); }
    int16_t get_first_seat() const { return m_data.first_seat; }
    // Works on the position passed in and, being const, leaves the cursor where it is. The two
    // get_next_legal functions below are not const because they do move it, so calling one merely
    // to look ahead changes the state.
    int16_t get_next_asc(int16_t position) const;
    int16_t get_next_desc(int16_t position) const;
    // Move the cursor past opened and invalid positions.
    int16_t get_next_legal_asc();
    int16_t get_next_legal_desc();
    MahCode takeasc();
    MahCode takedesc();
    // Brings these tiles, as far as the wall has them, to the front in this order.
    bool specify(const MahList& mahs);
    // The braces matter: MahList{mah} is a list holding this one tile. With round brackets the
    // code would be taken as a length, so that code 5 would give five zeros.
    bool specify(MahCode mah) { return specify(MahList{mah}); }
    void clearopens() { m_data.opens.clear(); }
    void clearinvlds() { m_data.invlds.clear(); }
    bool addopen(const TWALLMAH& open);
    bool addinvld(const TWALLMAH& invld);
    // Replaces the whole list, whereas addopen takes a single entry. Neither this nor setinvlds
    // touches the other list or the cursors.
    void setopens(const std::vector<TWALLMAH>& opens) { m_data.opens = opens; }
    void getopens(std::vector<TWALLMAH>& opens) const { opens = m_data.opens; }
    void setinvlds(const std::vector<TWALLMAH>& invlds) { m_data.invlds = invlds; }
    void getinvlds(std::vector<TWALLMAH>& invlds) const { invlds = m_data.invlds; }
    uint8_t countopens() const { return static_cast<uint8_t>(m_data.opens.size()); }
    bool isopen(int16_t position) const;
    bool isinvld(int16_t position) const;
    // One list for each wall; 0 where nothing lies.
    bool get_wall_mahs(std::vector<MahList>& walls) const;

    // Jokers and their substitutes
    void clearjokers() { m_data.jokerdata.jokers.clear(); }
    // Leaves the jokers, just as clearjokers leaves the substitutes. Use clear_joker_data to start
    // the whole record afresh.
    void clearinstds() { m_data.jokerdata.instds.clear(); }
    // Appends without looking for a duplicate, so a tile added twice is listed twice, and the
    // order of the calls is kept. That order counts where a function asks for one joker by its
    // index.
    void addjoker(MahCode mah) { m_data.jokerdata.jokers.push_back(mah); }
    void addinstd(MahCode mah) { m_data.jokerdata.instds.push_back(mah); }
    void setjokers(const MahList& mahs) { m_data.jokerdata.jokers = mahs; }
    void getjokers(MahList& mahs) const { mahs = m_data.jokerdata.jokers; }
    void setinstds(const MahList& mahs) { m_data.jokerdata.instds = mahs; }
    void getinstds(MahList& mahs) const { mahs = m_data.jokerdata.instds; }
    // Looks at the list of jokers alone and not at have_joker. Switching that setting off doesn't
    // stop tiles on the list from being jokers.
    bool isjoker(MahCode mah) const { return is_sub_mah(m_data.jokerdata.jokers, mah); }
    bool isinstd(MahCode mah) const { return is_sub_mah(m_data.jokerdata.instds, mah); }
    bool isjokers(const MahList& mahs) const; // all of them, and at least one
    void clear_joker_data() { m_data.jokerdata.reset(); }
    void set_joker_data(const TJOKERDATA& jokers) { m_data.jokerdata = jokers; }
    void get_joker_data(TJOKERDATA& jokers) const { jokers = m_data.jokerdata; }
    // How often the joker of this index, or any joker, lies in a place. A player's jokers are
    // those in melds, standing and left on the table.
    bool get_mahs_joker(const MahList& mahs, uint8_t index, MahList& out) const;
    uint8_t get_mahs_joker_cnt(const MahList& mahs, uint8_t index) const;
    uint8_t get_comb_joker_cnt(int16_t seat, uint8_t index) const;
    uint8_t get_stand_joker_cnt(int16_t seat, uint8_t index) const;
    uint8_t get_played_joker_cnt(int16_t seat, uint8_t index) const;
    uint8_t get_out_joker_cnt(int16_t seat, uint8_t index) const;
    uint8_t get_player_joker_cnt(int16_t seat, uint8_t index) const;
    bool get_mahs_jokers(const MahList& mahs, MahList& out) const;
    uint8_t get_mahs_jokers_cnt(const MahList& mahs) const;
    uint8_t get_comb_jokers_cnt(int16_t seat) const;
    uint8_t get_stand_jokers_cnt(int16_t seat) const;
    uint8_t get_played_jokers_cnt(int16_t seat) const;
    uint8_t get_out_jokers_cnt(int16_t seat) const;
    uint8_t get_player_jokers_cnt(int16_t seat) const;

    // Hand counters
    bool setpan(int32_t value) { return assign(m_data.pandata.pan, value); }
    int32_t getpan() const { return m_data.pandata.pan; }
    bool setquan(int32_t value) { return assign(m_data.pandata.quan, value); }
    int32_t getquan() const { return m_data.pandata.quan; }
    bool setju(int32_t value) { return assign(m_data.pandata.ju, value); }
    int32_t getju() const { return m_data.pandata.ju; }
    bool set_first_banker(int16_t value) { return assign(m_data.pandata.first_banker, value); }
    int16_t get_first_banker() const { return m_data.pandata.first_banker; }
    bool set_quan_feng(MahCode wind); // refuses what is no wind
    MahCode get_quan_feng() const { return m_data.pandata.quan_feng; }
    // Stored without checkseat and without touching first_banker or lao_zhuang, so the code that
    // moves the banker on also updates those when they change.
    bool setbanker(int16_t value) { return assign(m_data.pandata.banker, value); }
    int16_t getbanker() const { return m_data.pandata.banker; }
    bool set_lao_zhuang(int32_t value) { return assign(m_data.pandata.lao_zhuang, value); }
    int32_t get_lao_zhuang() const { return m_data.pandata.lao_zhuang; }
    void set_base_score(int32_t score) { m_data.pandata.base_score = score; }
    int32_t get_base_score() const { return m_data.pandata.base_score; }

    // The turn: what was done, newest first
    void set_max_state(uint32_t count) { m_data.actiondata.max_state = count; }
    void clearstates() { m_data.actiondata.states.clear(); }
    bool addstate(uint8_t state);
    uint8_t getstate(uint32_t index) const;
    // The list must arrive with the newest state in front, as getstates hands it out. The lists of
    // discards and draws run the other way, with the newest tile at the end.
    void setstates(const std::vector<uint8_t>& states) { m_data.actiondata.states = states; }
    void getstates(std::vector<uint8_t>& states) const { states = m_data.actiondata.states; }
    // The just_ values are independent: setting just_played, for example, leaves just_took as it
    // was. Whoever moves the turn on has to reset those that no longer hold, or a later reader
    // takes an old tile for the current one.
    bool set_just_replaced(MahCode value) { return assign(m_data.actiondata.just_replaced, value); }
    MahCode get_just_replaced() const { return m_data.actiondata.just_replaced; }
    bool set_just_played(MahCode value) { return assign(m_data.actiondata.just_played, value); }
    MahCode get_just_played() const { return m_data.actiondata.just_played; }
    bool set_just_took(MahCode value) { return assign(m_data.actiondata.just_took, value); }
    MahCode get_just_took() const { return m_data.actiondata.just_took; }
    bool set_just_kong(MahCode value) { return assign(m_data.actiondata.just_kong, value); }
    MahCode get_just_kong() const { return m_data.actiondata.just_kong; }
    bool set_just_index(int16_t value) { return assign(m_data.actiondata.just_index, value); }
    int16_t get_just_index() const { return m_data.actiondata.just_index; }
    bool set_just_seat(int16_t value) { return assign(m_data.actiondata.just_seat, value); }
    int16_t get_just_seat() const { return m_data.actiondata.just_seat; }
    bool set_who_play(int16_t value) { return assign(m_data.actiondata.who_play, value); }
    int16_t get_who_play() const { return m_data.actiondata.who_play; }

    // The discards that nobody claimed, the end of the hand and its results
    void clear_all_playeds() { m_data.all_playeds.clear(); }
    uint8_t count_all_playeds() const { return static_cast<uint8_t>(m_data.all_playeds.size()); }
    // The list of the whole table, which no seat's list feeds: addplayed writes to the seat alone
    // and add_all_played to this one alone.
    bool set_all_playeds(const MahList& mahs) { return assign(m_data.all_playeds, mahs); }
    // The roles in assign are swapped against the setter: here the caller's list is the target. As
    // there is no seat that could be missing, the answer is true even if the list is empty, and
    // the output is overwritten.
    bool get_all_playeds(MahList& mahs) const { return assign(mahs, m_data.all_playeds); }
    bool add_all_played(MahCode mah) { return addmah(m_data.all_playeds, mah); }
    void set_end_type(uint8_t type) { m_data.end_type = type; }
    uint8_t get_end_type() const { return m_data.end_type; }
    // Since 0 is a real seat as well, the answer alone can't prove a win. The caller has to know
    // from elsewhere, such as counthu, that the place is taken.
    int16_t get_hu_seat(uint8_t place) const; // 0 also when nobody has that place
    int16_t counthu() const;
    // Replaces the whole text; addresult is there for adding to what is already stored.
    void setresult(const std::string& text) { m_data.result = text; }
    void getresult(std::string& text) const { text = m_data.result; }
    void addresult(const std::string& text);

    // Where the table's step machine stands
    void set_game_step_id(int32_t value) { m_data.game_step_id = value; }
    int32_t get_game_step_id() const { return m_data.game_step_id; }
    void set_sub_step_id(int32_t value) { m_data.sub_step_id = value; }
    int32_t get_sub_step_id() const { return m_data.sub_step_id; }
    void set_game_step_time(int32_t value) { m_data.game_step_time = value; }
    int32_t get_game_step_time() const { return m_data.game_step_time; }

    // A whole seat
    void resetplayer(int16_t seat) { entry(seat).reset(); } // keeps the name
    bool set_player_data(int16_t seat, const TPLAYERMAHDATA& data);
    bool get_player_data(int16_t seat, TPLAYERMAHDATA& data) const;

    // The standing tiles: the hand and the extra tile, which comes last.
    bool getstands(int16_t seat, MahList& mahs) const;
    bool havestand(int16_t seat, MahCode mah) const;
    bool havestands(int16_t seat, const MahList& mahs) const;
    // The tiles of a win now that are not in melds, with the winning tile.
    virtual bool get_hu_stands(int16_t seat, MahList& mahs) const;
    bool get_hu_danfang(int16_t seat, MahList& mahs) const;

    // Melds
    void clearcombs(int16_t seat) { clear(seat, &Seat::combs); }
    uint8_t countcombs(int16_t seat) const { return count(seat, &Seat::combs); }
    // Creates the seat if needed and accepts any number, so the answer is true even outside the
    // table; addcomb is the one that checks.
    bool setcombs(int16_t seat, const std::vector<TCOMB>& combs)
    {
        return store(seat, &Seat::combs, combs);
    }
    // False means the output was not touched. A loop over the seats that reuses one vector would
    // otherwise take the melds of seat 1 for those of a seat 2 without a record, so check the
    // answer or empty the vector before each call.
    bool getcombs(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return read(seat, &Seat::combs, combs);
    }
    // Refuses a seat outside the table and then stores nothing. With four players addcomb(4, comb)
    // answers false, whereas setcombs(4, combs) makes a record for seat 4.
    bool addcomb(int16_t seat, const TCOMB& comb) { return add(seat, &Seat::combs, comb); }
    bool delcomb(int16_t seat, const TCOMB& comb);
    bool havecomb(int16_t seat, const TCOMB& comb) const;
    bool havecombs(int16_t seat, const std::vector<TCOMB>& combs) const;
    // A robbed kong does not count as one of its kind, but countkong includes it.
    uint8_t countmkong(int16_t seat) const;
    uint8_t countckong(int16_t seat) const;
    uint8_t counttkong(int16_t seat) const;
    uint8_t countlkong(int16_t seat) const;
    uint8_t countkong(int16_t seat) const;

    // Tiles of a seat
    void clearhands(int16_t seat) { clear(seat, &Seat::hands); }
    // The extra tile is not included, as it lies in danfang: with 13 tiles in the hand and one
    // just drawn, this gives 13 while getstands gives 14 tiles.
    uint8_t counthands(int16_t seat) const { return count(seat, &Seat::hands); }
    bool sethands(int16_t seat, const MahList& mahs) { return store(seat, &Seat::hands, mahs); }
    bool gethands(int16_t seat, MahList& mahs) const { return read(seat, &Seat::hands, mahs); }
    // Appends at the end, so the hand keeps the order in which tiles came and is not sorted here.
    // An extra tile in danfang stays there; moving it into the hand takes a second call to clear
    // danfang.
    bool addhand(int16_t seat, MahCode mah) { return add(seat, &Seat::hands, mah); }
    bool havehand(int16_t seat, MahCode mah) const { return have(seat, &Seat::hands, mah); }
    bool havehands(int16_t seat, const MahList& mahs) const
    {
        return have(seat, &Seat::hands, mahs);
    }
    bool delhand(int16_t seat, MahCode mah);
    bool delhands(int16_t seat, const MahList& mahs);
    // For hidden hands: removes the last tile when this one isn't there.
    bool del_hand_forc(int16_t seat, MahCode mah);
    bool del_hands_forc(int16_t seat, const MahList& mahs);
    void cleardanfang(int16_t seat) { clear(seat, &Seat::danfang); }
    uint8_t countdanfang(int16_t seat) const { return count(seat, &Seat::danfang); }
    bool setdanfang(int16_t seat, const MahList& mahs) { return store(seat, &Seat::danfang, mahs); }
    bool getdanfang(int16_t seat, MahList& mahs) const { return read(seat, &Seat::danfang, mahs); }
    bool havedanfang(int16_t seat, MahCode mah) const { return have(seat, &Seat::danfang, mah); }
    // A plain number selects this form: a vector isn't made from a number without an explicit
    // cast, and MahText takes only what converts to a string.
    bool setdanfang(int16_t seat, MahCode mah);
    // Flowers, discards, draws and outs have the same set of calls over different fields. A
    // further list needs a member in TPLAYERMAHDATA and one-line calls like these; the handling of
    // missing seats comes with the templates.
    void clearflowers(int16_t seat) { clear(seat, &Seat::flowers); }
    uint8_t countflowers(int16_t seat) const { return count(seat, &Seat::flowers); }
    bool setflowers(int16_t seat, const MahList& mahs) { return store(seat, &Seat::flowers, mahs); }
    bool getflowers(int16_t seat, MahList& mahs) const { return read(seat, &Seat::flowers, mahs); }
    bool addflower(int16_t seat, MahCode mah) { return add(seat, &Seat::flowers, mah); }
    bool haveflower(int16_t seat, MahCode mah) const { return have(seat, &Seat::flowers, mah); }
    bool haveflowers(int16_t seat, const MahList& mahs) const
    {
        return have(seat, &Seat::flowers, mahs);
    }
    void clearplayeds(int16_t seat) { clear(seat, &Seat::playeds); }
    uint8_t countplayeds(int16_t seat) const { return count(seat, &Seat::playeds); }
    bool setplayeds(int16_t seat, const MahList& mahs) { return store(seat, &Seat::playeds, mahs); }
    bool getplayeds(int16_t seat, MahList& mahs) const { return read(seat, &Seat::playeds, mahs); }
    // Records the discard and does no more. Taking the tile out of the hand, setting just_played
    // and filling played_jokers are separate calls.
    bool addplayed(int16_t seat, MahCode mah) { return add(seat, &Seat::playeds, mah); }
    bool haveplayed(int16_t seat, MahCode mah) const { return have(seat, &Seat::playeds, mah); }
    bool haveplayeds(int16_t seat, const MahList& mahs) const
    {
        return have(seat, &Seat::playeds, mahs);
    }
    // Index 0 is the newest discard. No tile past the oldest one.
    MahCode getplayed(int16_t seat, int32_t index) const
    {
        // addplayed appends, so the index counts back from the end of the list: after discards 5,
        // 7 and 9, index 0 gives 9 and index 2 gives 5.
        return newest(seat, &Seat::playeds, index);
    }
    void cleartooks(int16_t seat) { clear(seat, &Seat::tooks); }
    uint8_t counttooks(int16_t seat) const { return count(seat, &Seat::tooks); }
    bool settooks(int16_t seat, const MahList& mahs) { return store(seat, &Seat::tooks, mahs); }
    bool gettooks(int16_t seat, MahList& mahs) const { return read(seat, &Seat::tooks, mahs); }
    // Keeps the history of draws. The tile itself gets to the player by addhand or setdanfang,
    // which in turn don't write to this list.
    bool addtook(int16_t seat, MahCode mah) { return add(seat, &Seat::tooks, mah); }
    bool havetook(int16_t seat, MahCode mah) const { return have(seat, &Seat::tooks, mah); }
    bool havetooks(int16_t seat, const MahList& mahs) const
    {
        return have(seat, &Seat::tooks, mahs);
    }
    MahCode gettook(int16_t seat, int32_t index) const { return newest(seat, &Seat::tooks, index); }
    void clearouts(int16_t seat) { clear(seat, &Seat::outs); }
    uint8_t countouts(int16_t seat) const { return count(seat, &Seat::outs); }
    bool setouts(int16_t seat, const MahList& mahs) { return store(seat, &Seat::outs, mahs); }
    bool getouts(int16_t seat, MahList& mahs) const { return read(seat, &Seat::outs, mahs); }
    bool addout(int16_t seat, MahCode mah) { return add(seat, &Seat::outs, mah); }
    bool haveout(int16_t seat, MahCode mah) const { return have(seat, &Seat::outs, mah); }
    bool haveouts(int16_t seat, const MahList& mahs) const { return have(seat, &Seat::outs, mahs); }
    void clear_played_jokers(int16_t seat) { clear(seat, &Seat::played_jokers); }
    // The size of a list of its own, filled by set_played_jokers and add_played_joker. It isn't
    // derived from playeds, so discarding a joker by addplayed alone leaves this count unchanged.
    uint8_t count_played_jokers(int16_t seat) const { return count(seat, &Seat::played_jokers); }
    bool set_played_jokers(int16_t seat, const MahList& mahs)
    {
        return store(seat, &Seat::played_jokers, mahs);
    }
    bool get_played_jokers(int16_t seat, MahList& out) const
    {
        return read(seat, &Seat::played_jokers, out);
    }
    bool add_played_joker(int16_t seat, MahCode mah)
    {
        return add(seat, &Seat::played_jokers, mah);
    }

    // What a seat may not do, at all or with certain tiles
    bool sethulmting(int16_t seat, bool value) { return change(seat, &Seat::hulmting, value); }
    bool gethulmting(int16_t seat) const { return value(seat, &Seat::hulmting); }
    bool set_ckong_lmting(int16_t seat, bool on) { return change(seat, &Seat::ckong_lmting, on); }
    bool get_ckong_lmting(int16_t seat) const { return value(seat, &Seat::ckong_lmting); }
    bool set_mkong_lmting(int16_t seat, bool on) { return change(seat, &Seat::mkong_lmting, on); }
    bool get_mkong_lmting(int16_t seat) const { return value(seat, &Seat::mkong_lmting); }
    bool set_tkong_lmting(int16_t seat, bool on) { return change(seat, &Seat::tkong_lmting, on); }
    bool get_tkong_lmting(int16_t seat) const { return value(seat, &Seat::tkong_lmting); }
    bool set_pung_lmting(int16_t seat, bool on) { return change(seat, &Seat::pung_lmting, on); }
    bool get_pung_lmting(int16_t seat) const { return value(seat, &Seat::pung_lmting); }
    bool set_chow_lmting(int16_t seat, bool on) { return change(seat, &Seat::chow_lmting, on); }
    bool get_chow_lmting(int16_t seat) const { return value(seat, &Seat::chow_lmting); }
    // The empty braces become an empty list because the field alone fixes the type in change.
    // Unlike clearhands this answers false outside the table, and it creates the record for a seat
    // inside that has none.
    bool clear_hu_lmts(int16_t seat) { return change(seat, &Seat::hu_lmts, {}); }
    uint8_t count_hu_lmts(int16_t seat) const { return count(seat, &Seat::hu_lmts); }
    bool set_hu_lmts(int16_t seat, const MahList& mahs)
    {
        return change(seat, &Seat::hu_lmts, mahs);
    }
    // Goes by the table and not by the record: with four players and nothing stored for seat 2,
    // this answers true and empties the output, where gethands would answer false and leave it
    // alone. Only a seat outside the table leaves the output as it was.
    bool get_hu_lmts(int16_t seat, MahList& out) const { return limits(seat, &Seat::hu_lmts, out); }
    // Appends without looking for a duplicate. Adding a tile twice makes count_hu_lmts 2, while
    // is_hu_lmt answers the same as after the first time.
    bool add_hu_lmt(int16_t seat, MahCode mah) { return add(seat, &Seat::hu_lmts, mah); }
    bool is_hu_lmt(int16_t seat, MahCode mah) const { return have(seat, &Seat::hu_lmts, mah); }
    bool clear_kong_lmts(int16_t seat) { return change(seat, &Seat::kong_lmts, {}); }
    uint8_t count_kong_lmts(int16_t seat) const { return count(seat, &Seat::kong_lmts); }
    bool set_kong_lmts(int16_t seat, const MahList& mahs)
    {
        return change(seat, &Seat::kong_lmts, mahs);
    }
    bool get_kong_lmts(int16_t seat, MahList& out) const
    {
        return limits(seat, &Seat::kong_lmts, out);
    }
    // One list serves every kind of kong, although the flags above are separate for mkong, ckong
    // and tkong. A tile can't be barred for a single kind this way.
    bool add_kong_lmt(int16_t seat, MahCode mah) { return add(seat, &Seat::kong_lmts, mah); }
    bool is_kong_lmt(int16_t seat, MahCode mah) const { return have(seat, &Seat::kong_lmts, mah); }
    bool clear_pung_lmts(int16_t seat) { return change(seat, &Seat::pung_lmts, {}); }
    uint8_t count_pung_lmts(int16_t seat) const { return count(seat, &Seat::pung_lmts); }
    bool set_pung_lmts(int16_t seat, const MahList& mahs)
    {
        return change(seat, &Seat::pung_lmts, mahs);
    }
    bool get_pung_lmts(int16_t seat, MahList& out) const
    {
        return limits(seat, &Seat::pung_lmts, out);
    }
    bool add_pung_lmt(int16_t seat, MahCode mah) { return add(seat, &Seat::pung_lmts, mah); }
    bool is_pung_lmt(int16_t seat, MahCode mah) const { return have(seat, &Seat::pung_lmts, mah); }
    bool clear_chow_lmts(int16_t seat) { return change(seat, &Seat::chow_lmts, {}); }
    uint8_t count_chow_lmts(int16_t seat) const { return count(seat, &Seat::chow_lmts); }
    bool set_chow_lmts(int16_t seat, const MahList& mahs)
    {
        return change(seat, &Seat::chow_lmts, mahs);
    }
    bool get_chow_lmts(int16_t seat, MahList& out) const
    {
        return limits(seat, &Seat::chow_lmts, out);
    }
    bool add_chow_lmt(int16_t seat, MahCode mah) { return add(seat, &Seat::chow_lmts, mah); }
    bool is_chow_lmt(int16_t seat, MahCode mah) const { return have(seat, &Seat::chow_lmts, mah); }
    // Discard limits count copies: with one copy limited, the seat may still discard a second one.
    // Every change is marked until the player has been told.
    bool clear_play_lmts(int16_t seat);
    uint8_t count_play_lmts(int16_t seat) const { return count(seat, &Seat::play_lmts); }
    bool set_play_lmts(int16_t seat, const MahList& mahs);
    bool get_play_lmts(int16_t seat, MahList& out) const
    {
        return limits(seat, &Seat::play_lmts, out);
    }
    bool add_play_lmt(int16_t seat, MahCode mah);
    // Compares copies held with copies limited: holding two and limiting one leaves a copy free to
    // discard, limiting both leaves none. A plain search in the list, as is_hu_lmt does it, would
    // bar the free copy too.
    bool is_play_lmt(int16_t seat, MahCode mah) const; // true also for a tile that is not held
    // Lets the code that tells the player take the mark back with false. It changes only the mark
    // and not the limits, and refuses a seat outside the table.
    bool set_update_play_lmt(int16_t seat, bool on)
    {
        return change(seat, &Seat::update_play_lmt, on);
    }
    bool is_update_play_lmt(int16_t seat) const { return value(seat, &Seat::update_play_lmt); }

    // Passing, waiting, winning
    bool setcancel(int16_t seat, bool value) { return store(seat, &Seat::cancel, value); }
    bool iscancel(int16_t seat) const { return value(seat, &Seat::cancel); }
    void clear_all_cancel();
    // A separate flag from waiting: setting or dropping one leaves the other, so a change from one
    // to the other takes two calls.
    bool set_just_waiting(int16_t seat, bool value)
    {
        return store(seat, &Seat::just_waiting, value);
    }
    bool is_just_waiting(int16_t seat) const { return value(seat, &Seat::just_waiting); }
    bool setwaiting(int16_t seat, bool value) { return store(seat, &Seat::waiting, value); }
    bool iswaiting(int16_t seat) const { return value(seat, &Seat::waiting); }
    // The tiles waited for are independent of the waiting flag. setwaiting(false) keeps them, so
    // they have to be cleared when they no longer apply.
    void clearwaits(int16_t seat) { clear(seat, &Seat::waits); }
    uint8_t countwaits(int16_t seat) const { return count(seat, &Seat::waits); }
    bool setwaits(int16_t seat, const MahList& mahs) { return store(seat, &Seat::waits, mahs); }
    bool getwaits(int16_t seat, MahList& mahs) const { return read(seat, &Seat::waits, mahs); }
    // A win is spread over several fields, from this flag to the points, and each is stored on its
    // own. Setting the flag doesn't fill in the type or the order, and dropping it doesn't clear
    // them.
    bool set_just_hu(int16_t seat, bool value) { return store(seat, &Seat::just_hu, value); }
    bool is_just_hu(int16_t seat) const { return value(seat, &Seat::just_hu); }
    bool set_hu_type(int16_t seat, uint8_t value) { return store(seat, &Seat::hu_type, value); }
    uint8_t get_hu_type(int16_t seat) const { return value(seat, &Seat::hu_type); }
    bool set_hu_idx(int16_t seat, uint8_t value) { return store(seat, &Seat::hu_idx, value); }
    uint8_t get_hu_idx(int16_t seat) const { return value(seat, &Seat::hu_idx); }
    bool setdiscard(int16_t seat, int16_t value) { return store(seat, &Seat::discard, value); }
    int16_t getdiscard(int16_t seat) const { return value(seat, &Seat::discard); }
    // How the winning tiles were split, kept apart from combs. Storing it leaves the melds on the
    // table untouched.
    bool set_hu_combs(int16_t seat, const std::vector<TCOMB>& combs)
    {
        return store(seat, &Seat::hu_combs, combs);
    }
    bool get_hu_combs(int16_t seat, std::vector<TCOMB>& combs) const
    {
        return read(seat, &Seat::hu_combs, combs);
    }
    bool set_hu_fancnts(int16_t seat, const std::vector<TFANCNT>& fans)
    {
        return store(seat, &Seat::hu_fancnts, fans);
    }
    bool get_hu_fancnts(int16_t seat, std::vector<TFANCNT>& fans) const
    {
        return read(seat, &Seat::hu_fancnts, fans);
    }
    bool set_hu_ftpoint(int16_t seat, int32_t value)
    {
        return store(seat, &Seat::hu_ftpoint, value);
    }
    int32_t get_hu_ftpoint(int16_t seat) const { return value(seat, &Seat::hu_ftpoint); }
    bool set_win_lost(int16_t seat, int32_t value) { return store(seat, &Seat::win_lost, value); }
    int32_t get_win_lost(int16_t seat) const { return value(seat, &Seat::win_lost); }
    // Adds to the running total, where set_win_lost replaces it: 30 followed by -10 leaves 20. The
    // total carries on until it is set again or the seat is reset.
    bool add_win_lost(int16_t seat, int32_t value) { return addTo(seat, &Seat::win_lost, value); }
    bool set_invld_mkong(int16_t seat, uint8_t n) { return store(seat, &Seat::invld_mkong, n); }
    uint8_t get_invld_mkong(int16_t seat) const { return value(seat, &Seat::invld_mkong); }
    // Takes the increase, not the new total. As the amount is unsigned, lowering the count takes
    // set_invld_mkong.
    bool add_invld_mkong(int16_t seat, uint8_t n) { return addTo(seat, &Seat::invld_mkong, n); }
    bool set_invld_ckong(int16_t seat, uint8_t n) { return store(seat, &Seat::invld_ckong, n); }
    uint8_t get_invld_ckong(int16_t seat) const { return value(seat, &Seat::invld_ckong); }
    bool add_invld_ckong(int16_t seat, uint8_t n) { return addTo(seat, &Seat::invld_ckong, n); }
    bool set_invld_tkong(int16_t seat, uint8_t n) { return store(seat, &Seat::invld_tkong, n); }
    uint8_t get_invld_tkong(int16_t seat) const { return value(seat, &Seat::invld_tkong); }
    bool add_invld_tkong(int16_t seat, uint8_t n) { return addTo(seat, &Seat::invld_tkong, n); }
    bool set_invld_lkong(int16_t seat, uint8_t n) { return store(seat, &Seat::invld_lkong, n); }
    uint8_t get_invld_lkong(int16_t seat) const { return value(seat, &Seat::invld_lkong); }
    bool add_invld_lkong(int16_t seat, uint8_t n) { return addTo(seat, &Seat::invld_lkong, n); }

    // Liability: who pays for this seat, and for whom this seat pays. These two getters empty
    // their output for an unknown seat.
    void clearcbseats(int16_t seat) { entry(seat).cbseats.clear(); }
    // Neither number is checked, and a seat added twice is listed twice.
    void addcbseat(int16_t seat, int16_t other) { entry(seat).cbseats.push_back(other); }
    bool iscbseat(int16_t seat, int16_t other) const { return have(seat, &Seat::cbseats, other); }
    void setcbseats(int16_t seat, const std::vector<int16_t>& others)
    {
        entry(seat).cbseats = others;
    }
    void getcbseats(int16_t seat, std::vector<int16_t>& others) const
    {
        others = value(seat, &Seat::cbseats);
    }
    void clearfcbseats(int16_t seat) { entry(seat).fcbseats.clear(); }
    // The two sides are not kept in step here. If seat 3 pays for seat 1, the caller writes
    // addcbseat(1, 3) and also addfcbseat(3, 1); with one of them missing, iscbseat and isfcbseat
    // tell different stories.
    void addfcbseat(int16_t seat, int16_t other) { entry(seat).fcbseats.push_back(other); }
    bool isfcbseat(int16_t seat, int16_t other) const { return have(seat, &Seat::fcbseats, other); }
    void setfcbseats(int16_t seat, const std::vector<int16_t>& others)
    {
        entry(seat).fcbseats = others;
    }
    void getfcbseats(int16_t seat, std::vector<int16_t>& others) const
    {
        others = value(seat, &Seat::fcbseats);
    }

    // Who sits there
    bool settrust(int16_t seat, bool value) { return store(seat, &Seat::trust, value); }
    bool istrust(int16_t seat) const { return value(seat, &Seat::trust); }
    bool setante(int16_t seat, int16_t value) { return store(seat, &Seat::ante, value); }
    int16_t getante(int16_t seat) const { return value(seat, &Seat::ante); }
    void setname(int16_t seat, const std::string& name) { entry(seat).name = name; }
    // Overwrites the output even for a seat without a record, with the name of an empty seat. An
    // old name in the variable therefore doesn't survive, in contrast to the getters that answer a
    // bool.
    void getname(int16_t seat, std::string& name) const { name = value(seat, &Seat::name); }

    // Action powers: a set of ActPower bits for each seat
    bool set_act_power(int16_t seat, int32_t powers);
    bool get_act_power(int16_t seat, int32_t& powers) const;
    // Adds to the powers already given, where set_act_power replaces them: 1 and 4 with 2 added
    // makes 7, and deleting 4 from that leaves 3.
    bool add_act_power(int16_t seat, int32_t bits);
    bool del_act_power(int16_t seat, int32_t bits);
    // With 3 held, a question for 6 is answered true because of the bit 2. To learn whether a seat
    // has all of several powers, read them with get_act_power and compare the bits.
    bool is_act_power(int16_t seat, int32_t bits) const; // any of them
    bool get_act_powers(std::map<int16_t, int32_t>& powers) const;

    // Tiles arranged before the deal: for a hand, for its extra tile, and those to choose from
    void clearspecfs(int16_t seat) { m_data.specfs.erase(seat); }
    uint8_t countspecfs(int16_t seat) const;
    // Kept outside the seat records, so arranging tiles doesn't create a player and resetplayer
    // doesn't drop them. The seat isn't checked, and the answer is true for any number.
    bool setspecfs(int16_t seat, const MahList& mahs) { return assign(m_data.specfs[seat], mahs); }
    bool getspecfs(int16_t seat, MahList& mahs) const;
    void clear_specf_danfang(int16_t seat) { m_data.specf_danfang.erase(seat); }
    uint8_t count_specf_danfang(int16_t seat) const;
    bool set_specf_danfang(int16_t seat, const MahList& mahs)
    {
        return assign(m_data.specf_danfang[seat], mahs);
    }
    bool get_specf_danfang(int16_t seat, MahList& mahs) const;
    void clear_to_specfs() { m_data.to_specfs.clear(); }
    uint8_t count_to_specfs() const { return static_cast<uint8_t>(m_data.to_specfs.size()); }
    // One list for the whole table, with no seat. It is independent of specfs, so choosing a tile
    // for a seat doesn't take it out of here.
    bool set_to_specfs(const MahList& mahs) { return assign(m_data.to_specfs, mahs); }
    bool get_to_specfs(MahList& mahs) const { return assign(mahs, m_data.to_specfs); }

    // Text forms, written by the getters and read by the setters. Readers answer false, and
    // store nothing, when the text has too few fields. hide: write MAH_HIDDEN for what only the
    // seat itself may see.
    bool addchips(const MahText& text);
    bool getchips(int32_t number, std::string& text) const;
    bool set_chip_groups(const MahText& text);
    bool get_chip_groups(std::string& text) const;
    bool setwalls(const MahText& text);
    bool getwalls(std::string& text) const;
    bool setopens(const MahText& text);
    bool getopens(std::string& text) const;
    bool setinvlds(const MahText& text);
    bool getinvlds(std::string& text) const;
    // Kinds: 0 the number of tiles, 1 with the positions, 2 the tiles, 3 with the positions.
    bool set_wall_data(const MahText& text);
    bool get_wall_data(int16_t kind, std::string& text) const;
    bool get_wall_mahs(int16_t kind, std::string& text) const;
    bool setcombs(int16_t seat, const MahText& text);
    bool getcombs(int16_t seat, std::string& text, uint8_t hide) const;
    // The seat comes as an argument, as with setcombs and setdanfang in this group. The text forms
    // for flowers, discards, draws and outs have none.
    bool sethands(int16_t seat, const MahText& text);
    bool gethands(int16_t seat, std::string& text, uint8_t hide) const;
    bool setdanfang(int16_t seat, const MahText& text);
    bool getdanfang(int16_t seat, std::string& text, uint8_t hide) const;
    // Modes: 0 all tiles, 1 hidden ones as counts, 2 the winning hand.
    bool set_player_data(const MahText& text);
    // The mode decides what leaves the table: 0 shows the whole hand and suits the seat itself,
    // while text meant for the others needs 1.
    bool get_player_data(int16_t seat, std::string& text, uint8_t mode) const;
    // There is no seat argument, so the text itself has to say whose tiles these are. The same
    // goes for setplayeds, settooks and setouts below.
    bool setflowers(const MahText& text);
    bool getflowers(int16_t seat, std::string& text) const;
    bool setplayeds(const MahText& text);
    bool getplayeds(int16_t seat, std::string& text) const;
    bool settooks(const MahText& text);
    bool gettooks(int16_t seat, std::string& text) const;
    bool setouts(const MahText& text);
    bool getouts(int16_t seat, std::string& text) const;
    bool set_all_playeds(const MahText& text);
    bool get_all_playeds(std::string& text) const;
    bool setstates(const MahText& text);
    bool getstates(std::string& text) const;
    bool set_turn_data(const MahText& text);
    bool get_turn_data(uint8_t hide, std::string& text) const;
    bool set_pan_data(const MahText& text);
    bool get_pan_data(std::string& text) const;
    bool set_joker_data(const MahText& text);
    bool get_joker_data(std::string& text) const;
    // Gives no answer, unlike the readers above, so the caller can't learn from it whether the
    // text was taken.
    void set_mah_cfg(const MahText& text);
    void get_mah_cfg(std::string& text) const;

private:
    using Seat = TPLAYERMAHDATA;

    // The type is deduced from both arguments, so field and value must match exactly; passing an
    // int32_t for an int16_t field fails to compile instead of being cut. The constant true lets a
    // setter be one return statement and lets limits chain it after a check.
    template <class T> static bool assign(T& target, const T& value)
    {
        target = value;
        return true;
    }
    static bool addGroup(std::vector<MahList>& groups, const MahList& mahs);
    static bool delGroup(std::vector<MahList>& groups, const MahList& mahs);

    // Indexing creates the record when it is missing, for any number. Code that may refuse a seat
    // has to check before calling this, since the call alone is enough to make the seat exist for
    // player().
    Seat& entry(int16_t seat) { return m_data.players[seat]; }

    // For any seat number
    template <class T>
    bool store(int16_t seat, T Seat::*field, const std::type_identity_t<T>& value)
    {
        // The wrapped type of the value keeps it out of deduction: the field decides the type and
        // the value is converted to it. Without that, passing empty braces or a value of another
        // integer type would not compile.
        entry(seat).*field = value;
        return true;
    }
    template <class T> bool addTo(int16_t seat, T Seat::*field, T value)
    {
        // Small types are added as int and cut back by the cast, so a uint8_t count wraps: 250
        // plus 10 gives 4. An int32_t total must stay within its range, because signed overflow is
        // undefined.
        entry(seat).*field = static_cast<T>(entry(seat).*field + value);
        return true;
    }
    // For seats of the table
    template <class T>
    bool change(int16_t seat, T Seat::*field, const std::type_identity_t<T>& value)
    {
        // The check stands first and stops the rest, so a refused seat gets no record.
        return checkseat(seat) && store(seat, field, value);
    }
    template <class T>
    bool add(int16_t seat, std::vector<T> Seat::*field, const std::type_identity_t<T>& item)
    {
        // Has to come before the call of entry, which would otherwise create a record for a seat
        // that is then refused.
        if (!checkseat(seat))
            return false;
        (entry(seat).*field).push_back(item);
        return true;
    }
    // For seats that something was stored for
    template <class T> bool read(int16_t seat, T Seat::*field, T& out) const
    {
        // One lookup serves both the copy and the answer. The caller receives a copy, so later
        // changes to the seat don't show in it, and changing it doesn't reach the seat.
        const Seat* const found = player(seat);
        if (found)
            out = found->*field;
        return found != nullptr;
    }
    template <class T> T value(int16_t seat, T Seat::*field) const
    {
        // Returns a copy, which for a list field means copying the whole list. Where this is
        // called often, read the field through player or playerOrEmpty instead.
        return playerOrEmpty(seat).*field;
    }
    template <class T> void clear(int16_t seat, std::vector<T> Seat::*field)
    {
        // Asks for the record first, because clearing a seat that has none would create it and
        // make read answer true from then on.
        if (player(seat))
            (entry(seat).*field).clear();
    }
    template <class T> uint8_t count(int16_t seat, std::vector<T> Seat::*field) const
    {
        // An unknown seat counts 0 through the shared empty record, so 0 doesn't tell a missing
        // seat from an empty list.
        return static_cast<uint8_t>((playerOrEmpty(seat).*field).size());
    }
    template <class T>
    bool have(int16_t seat, std::vector<T> Seat::*field, std::type_identity_t<T> item) const
    {
        const std::vector<T>& items = playerOrEmpty(seat).*field;
        // Stops at the first match and so tells that there is at least one copy, not how many. An
        // empty list and an unknown seat both give false.
        return std::find(items.begin(), items.end(), item) != items.end();
    }
    bool have(int16_t seat, MahList Seat::*field, const MahList& mahs) const
    {
        // Works on the stored list by reference, without a copy. This overload is chosen for a
        // list of tiles and the template above for a single one.
        return is_sub_mahs(playerOrEmpty(seat).*field, mahs);
    }
    bool limits(int16_t seat, MahList Seat::*field, MahList& out) const
    {
        // The order matters: outside the table the assignment is skipped and the output kept.
        // Inside it, value supplies an empty list for a missing record, so the output is replaced
        // without creating the seat.
        return checkseat(seat) && assign(out, value(seat, field));
    }
    MahCode newest(int16_t seat, MahList Seat::*field, int32_t index) const;
    void addWinningTile(int16_t seat, MahList& mahs) const;
    uint8_t countKongs(int16_t seat, uint8_t flag, uint8_t invalid) const;
    // Being in either list is enough for a position to be passed over. The two lists are kept
    // separately and may both name the same position.
    bool skipped(int16_t position) const { return isopen(position) || isinvld(position); }
    MahCode draw(int16_t position);

    // Takes a field but no seat, which means the seat is read from the text. writeTiles is its
    // counterpart and is given the seat to write.
    bool readTiles(const std::string& text, MahList Seat::*field);
    bool writeTiles(int16_t seat, MahList Seat::*field, std::string& text) const;

    // One shared object stands in for every unknown seat of every table, which is why it is const:
    // a value written to it would appear in all of them. It is built during static initialization,
    // so constructors of global objects in other source files must not read seats.
    static const Seat EMPTY;
    // The only data member declared in this class, so getgdd shows the complete record. A field
    // added to CLMD is visible there at once, but goes into the text forms only when their readers
    // and writers are extended together.
    CLMD m_data;
};
