/*
 * Turns the game state into text and back; the getter and setter of a pair have to agree on the
 * field order. Small helpers split, join and mask, and the CMahData methods use them to fill
 * m_data or a seat's entry. Separators nest, with "|" around ";" around "," around "'", so a whole
 * throw or tile list can travel as one field of a larger text. Where tiles must stay secret, they
 * go out as MAH_HIDDEN or as a bare count, from which the setters rebuild lists of hidden tiles.
 */
#include "MahData.h"

// The text forms of the game state: fields joined by ";", tiles by "'", lists by ",".

namespace {

using Fields = std::vector<std::string>;

Fields split(const std::string& text, const char* sep)
{
    Fields fields;
    CBaseFunc::stovs(text, sep, fields);
    return fields;
}

template <class T> std::vector<T> splitNumbers(const std::string& text, const char* sep)
{
    std::vector<T> numbers;
    CBaseFunc::stovn(text, sep, numbers);
    return numbers;
}

std::string tiles(const MahList& mahs)
{
    std::string text;
    CMahBaseFunc::mahs_s(mahs, text);
    return text;
}

MahList hiddenTiles(const std::string& count)
{
    // A count stands in for tiles whose kinds are withheld: "13" becomes thirteen MAH_HIDDEN
    // entries. The number is narrowed to eight bits, so it has to lie between 0 and 255.
    return MahList(static_cast<uint8_t>(CBaseFunc::ston(count)), MAH_HIDDEN);
}

std::string positions(const std::vector<TWALLMAH>& marks)
{
    std::string text;
    for (const TWALLMAH& mark : marks) {
        // The separator goes before each entry but the first, so marks 3/17 and 5/21 give
        // "3'17,5'21" and an empty list gives an empty text.
        if (!text.empty())
            text += ',';
        text += std::to_string(mark.index) + "'" + std::to_string(mark.mah);
    }
    return text;
}

std::vector<TWALLMAH> readPositions(const std::string& text)
{
    std::vector<TWALLMAH> marks;
    for (const std::string& piece : split(text, ",")) {
        const auto numbers = splitNumbers<int32_t>(piece, "'");
        // A piece must hold exactly an index and a tile. Other pieces are dropped and the rest are
        // still read, so "3'17,5" yields one mark.
        if (numbers.size() == 2)
            marks.push_back({static_cast<int16_t>(numbers[0]), static_cast<MahCode>(numbers[1])});
    }
    return marks;
}

std::string throwText(int32_t number, const TCHIPGROUP& chips)
{
    std::string dice;
    CBaseFunc::vntos(chips.chips, ",", dice);
    // Throw 2 with dice 3 and 4 for seat 1 becomes "2;3,4;1", the three fields that addchips
    // reads.
    return std::to_string(number) + ";" + dice + ";" + std::to_string(chips.seat);
}

// The seat itself may see the last tile of its concealed kongs, which tells the kind.
std::vector<TCOMB> hideKongs(std::vector<TCOMB> combs, bool whole)
{
    // The list came in by value, so the stored melds keep their real tiles. The emptiness test is
    // needed because end() - 1 is not valid for an empty list. Of four tiles the first three are
    // hidden, or all four when whole is set.
    for (TCOMB& comb : combs)
        if (comb.flag == COMB_CKONG && !comb.mahs.empty())
            std::fill(comb.mahs.begin(), comb.mahs.end() - (whole ? 0 : 1), MAH_HIDDEN);
    return combs;
}

} // namespace

// --- Dice and wall ---------------------------------------------------------------------------

bool CMahData::addchips(const MahText& text)
{
    const Fields fields = split(text, ";");
    if (fields.size() < 3)
        return false;
    TCHIPGROUP chips;
    chips.chips = splitNumbers<uint8_t>(fields[1], ",");
    ston(fields[2], chips.seat);
    return addchips(ston(fields[0]), chips);
}

bool CMahData::getchips(int32_t number, std::string& text) const
{
    TCHIPGROUP chips;
    if (!getchips(number, chips) || chips.chips.empty())
        return false;
    text = throwText(number, chips);
    return true;
}

bool CMahData::set_chip_groups(const MahText& text)
{
    // Each piece carries its own throw number. Pieces that addchips refuses, such as the empty
    // ones that get_chip_groups writes for throws without dice, are passed over without stopping
    // the rest.
    clearchips();
    for (const std::string& piece : split(text, "|"))
        addchips(piece);
    return true;
}

bool CMahData::get_chip_groups(std::string& text) const
{
    Fields pieces;
    for (const auto& [number, chips] : m_data.chips)
        pieces.push_back(chips.chips.empty() ? "" : throwText(number, chips));
    vstos(pieces, "|", text);
    return true;
}

bool CMahData::setwalls(const MahText& text)
{
    s_mahs(text, m_data.walls);
    return true;
}

bool CMahData::getwalls(std::string& text) const
{
    mahs_s(m_data.walls, text);
    return true;
}

bool CMahData::setopens(const MahText& text)
{
    return assign(m_data.opens, readPositions(text));
}

bool CMahData::getopens(std::string& text) const
{
    return assign(text, positions(m_data.opens));
}

bool CMahData::setinvlds(const MahText& text)
{
    return assign(m_data.invlds, readPositions(text));
}

bool CMahData::getinvlds(std::string& text) const
{
    return assign(text, positions(m_data.invlds));
}

bool CMahData::set_wall_data(const MahText& text)
{
    // Kind 0 is a tile count, 1 a count with positions, 2 the tiles, 3 the tiles with positions;
    // an empty text gives -1. The shape is checked before the first store, so a refused text
    // leaves the state as it was: nine fields are needed with positions, two without.
    const Fields fields = split(text, ";");
    const int kind = fields.empty() ? -1 : ston(fields[0]);
    const bool withPositions = kind == 1 || kind == 3;
    if (kind < 0 || kind > 3 || fields.size() < (withPositions ? 9u : 2u))
        return false;

    if (kind >= 2)
        setwalls(fields[1]);
    else
        setwalls(hiddenTiles(fields[1]));
    if (withPositions) {
        ston(fields[2], m_data.asc);
        ston(fields[3], m_data.desc);
        ston(fields[4], m_data.first_asc);
        ston(fields[5], m_data.first_desc);
        ston(fields[6], m_data.first_seat);
        setopens(fields[7]);
        setinvlds(fields[8]);
    } else {
        // Marks kept from an earlier text would point into a wall that has just been replaced, so
        // both lists are emptied and the positions go back to their starting values.
        m_data.asc = m_data.first_asc = 0;
        m_data.desc = m_data.first_desc = 1;
        clearopens();
        clearinvlds();
    }
    return true;
}

bool CMahData::get_wall_data(int16_t kind, std::string& text) const
{
    text.clear();
    if (kind < 0 || kind > 3)
        return false;
    // Below kind 2 the wall goes out as its length alone: 83 tiles start the text as "0;83" or
    // "1;83".
    Fields fields = {std::to_string(kind),
                     kind >= 2 ? tiles(m_data.walls) : std::to_string(countwalls())};
    if (kind == 1 || kind == 3) {
        // These five have to stay in the order in which set_wall_data reads fields 2 to 6.
        for (const int16_t value :
             {m_data.asc, m_data.desc, m_data.first_asc, m_data.first_desc, m_data.first_seat})
            fields.push_back(std::to_string(value));
        fields.push_back(positions(m_data.opens));
        fields.push_back(positions(m_data.invlds));
    }
    vstos(fields, ";", text);
    return true;
}

bool CMahData::get_wall_mahs(int16_t, std::string& text) const
{
    std::vector<MahList> walls;
    get_wall_mahs(walls);
    Fields pieces;
    for (const MahList& wall : walls)
        pieces.push_back(tiles(wall));
    vstos(pieces, ";", text);
    return true;
}

// --- Seats -----------------------------------------------------------------------------------

bool CMahData::setcombs(int16_t seat, const MahText& text)
{
    s_combs(text, entry(seat).combs);
    return true;
}

bool CMahData::getcombs(int16_t seat, std::string& text, uint8_t hide) const
{
    combs_s(hideKongs(value(seat, &Seat::combs), hide != 0), text);
    return true;
}

bool CMahData::sethands(int16_t seat, const MahText& text)
{
    s_mahs(text, entry(seat).hands);
    return true;
}

bool CMahData::gethands(int16_t seat, std::string& text, uint8_t hide) const
{
    const MahList hands = value(seat, &Seat::hands);
    // Hiding keeps the length, so the reader still sees how many tiles the seat holds.
    mahs_s(hide ? MahList(hands.size(), MAH_HIDDEN) : hands, text);
    return true;
}

bool CMahData::setdanfang(int16_t seat, const MahText& text)
{
    MahList& danfang = entry(seat).danfang;
    s_mahs(text, danfang);
    // At most one tile is kept, the first, however many the text lists.
    if (danfang.size() > 1)
        danfang.resize(1);
    return true;
}

bool CMahData::getdanfang(int16_t seat, std::string& text, uint8_t hide) const
{
    const MahList danfang = value(seat, &Seat::danfang);
    mahs_s(hide ? MahList(danfang.size(), MAH_HIDDEN) : danfang, text);
    return true;
}

bool CMahData::set_player_data(const MahText& text)
{
    const Fields fields = split(text, ";");
    if (fields.size() < 5)
        return true;
    // Field 0 tells how to read fields 3 and 4: with 0 they list the tiles, with any other value
    // they are counts that become hidden tiles. The melds in field 2 are read the same way in both
    // cases.
    const auto seat = static_cast<int16_t>(ston(fields[1]));
    setcombs(seat, fields[2]);
    if (ston(fields[0]) == 0) {
        sethands(seat, fields[3]);
        setdanfang(seat, fields[4]);
    } else {
        sethands(seat, hiddenTiles(fields[3]));
        setdanfang(seat, hiddenTiles(fields[4]));
    }
    return true;
}

bool CMahData::get_player_data(int16_t seat, std::string& text, uint8_t mode) const
{
    if (!checkseat(seat))
        return false;
    const Seat& owner = playerOrEmpty(seat);
    // Modes 0 and 1 pass on the melds, hand and danfang, and mode 1 also hides concealed kongs
    // entirely. Higher modes send hu_combs in place of the melds, with no hand and no danfang.
    if (mode > 1)
        pmahs_s(1, seat, owner.hu_combs, {}, {}, text);
    else
        pmahs_s(mode, seat, hideKongs(owner.combs, mode == 1), owner.hands, owner.danfang, text);
    return true;
}

bool CMahData::readTiles(const std::string& text, MahList Seat::*field)
{
    int16_t seat = 0;
    MahList mahs;
    // The text names its own seat. When s_playeds refuses it, the && keeps store from running, so
    // no list is replaced by a half-read one.
    return s_playeds(text, seat, mahs) && store(seat, field, mahs);
}

bool CMahData::writeTiles(int16_t seat, MahList Seat::*field, std::string& text) const
{
    playeds_s(seat, value(seat, field), text);
    return true;
}

bool CMahData::setflowers(const MahText& text)
{
    return readTiles(text, &Seat::flowers);
}

bool CMahData::getflowers(int16_t seat, std::string& text) const
{
    return writeTiles(seat, &Seat::flowers, text);
}

bool CMahData::setplayeds(const MahText& text)
{
    return readTiles(text, &Seat::playeds);
}

bool CMahData::getplayeds(int16_t seat, std::string& text) const
{
    return writeTiles(seat, &Seat::playeds, text);
}

bool CMahData::settooks(const MahText& text)
{
    return readTiles(text, &Seat::tooks);
}

bool CMahData::gettooks(int16_t seat, std::string& text) const
{
    return writeTiles(seat, &Seat::tooks, text);
}

bool CMahData::setouts(const MahText& text)
{
    return readTiles(text, &Seat::outs);
}

bool CMahData::getouts(int16_t seat, std::string& text) const
{
    return writeTiles(seat, &Seat::outs, text);
}

bool CMahData::set_all_playeds(const MahText& text)
{
    s_mahs(text, m_data.all_playeds);
    return true;
}

bool CMahData::get_all_playeds(std::string& text) const
{
    mahs_s(m_data.all_playeds, text);
    return true;
}

// --- Turn, counters, jokers and settings -----------------------------------------------------

bool CMahData::setstates(const MahText& text)
{
    std::vector<uint8_t>& states = m_data.actiondata.states;
    stovn(text, ",", states);
    if (states.size() > m_data.actiondata.max_state)
        states.resize(m_data.actiondata.max_state);
    return true;
}

bool CMahData::getstates(std::string& text) const
{
    vntos(m_data.actiondata.states, ",", text);
    return true;
}

bool CMahData::set_turn_data(const MahText& text)
{
    // Two fields: the states, then seven numbers joined by commas in the order in which
    // get_turn_data writes them. Further numbers are ignored.
    const Fields fields = split(text, ";");
    if (fields.size() < 2)
        return false;
    setstates(fields[0]);
    const auto numbers = splitNumbers<int32_t>(fields[1], ",");
    if (numbers.size() < 7)
        return false;
    TACTIONDATA& turn = m_data.actiondata;
    turn.just_replaced = static_cast<MahCode>(numbers[0]);
    turn.just_played = static_cast<MahCode>(numbers[1]);
    turn.just_took = static_cast<MahCode>(numbers[2]);
    turn.just_kong = static_cast<MahCode>(numbers[3]);
    turn.just_index = static_cast<int16_t>(numbers[4]);
    turn.just_seat = static_cast<int16_t>(numbers[5]);
    turn.who_play = static_cast<int16_t>(numbers[6]);
    return true;
}

bool CMahData::get_turn_data(uint8_t hide, std::string& text) const
{
    const TACTIONDATA& turn = m_data.actiondata;
    // Hiding covers just_replaced, just_took and just_kong. The tile in just_played, the index and
    // the seats stay readable either way.
    const auto shown = [hide](MahCode mah) -> int32_t { return hide ? MAH_HIDDEN : mah; };
    const std::vector<int32_t> numbers = {
        shown(turn.just_replaced), turn.just_played, shown(turn.just_took), shown(turn.just_kong),
        turn.just_index,           turn.just_seat,   turn.who_play};
    std::string last;
    vntos(numbers, ",", last);
    // getstates overwrites text, so the numbers can be appended only after it.
    getstates(text);
    text += ';' + last;
    return true;
}

bool CMahData::set_pan_data(const MahText& text)
{
    const auto numbers = splitNumbers<int32_t>(text, ";");
    if (numbers.size() < 7)
        return false;
    setpan(numbers[0]);
    setquan(numbers[1]);
    setju(numbers[2]);
    set_first_banker(static_cast<int16_t>(numbers[3]));
    set_quan_feng(static_cast<MahCode>(numbers[4]));
    setbanker(static_cast<int16_t>(numbers[5]));
    set_lao_zhuang(numbers[6]);
    return true;
}

bool CMahData::get_pan_data(std::string& text) const
{
    const TPANDATA& pan = m_data.pandata;
    const std::vector<int32_t> numbers = {
        pan.pan, pan.quan, pan.ju, pan.first_banker, pan.quan_feng, pan.banker, pan.lao_zhuang};
    vntos(numbers, ";", text);
    return true;
}

bool CMahData::set_joker_data(const MahText& text)
{
    s_jokerdata(text, m_data.jokerdata);
    return true;
}

bool CMahData::get_joker_data(std::string& text) const
{
    jokerdata_s(m_data.jokerdata, text);
    return true;
}

namespace {

// The yes-or-no settings that travel in the settings text, in its order.
constexpr bool CLMD::*SETTING_FLAGS[] = {
    &CLMD::can_chow,    &CLMD::can_pung,    &CLMD::can_mkong,    &CLMD::can_ckong,
    &CLMD::can_tkong,   &CLMD::can_twait,   &CLMD::can_cwait,    &CLMD::can_pwait,
    &CLMD::ckong_after, &CLMD::tkong_after, &CLMD::auto_replace,
};
// The flags start after wall_nums and first_count, so with the eleven in the table a text needs 2
// + 11 = 13 fields. Reading and writing walk the same table: changing its order or length changes
// the text format.
constexpr std::size_t FIRST_FLAG = 2;

} // namespace

void CMahData::set_mah_cfg(const MahText& text)
{
    const Fields fields = split(text, ";");
    if (fields.size() < FIRST_FLAG + std::size(SETTING_FLAGS))
        return;
    set_wall_nums(fields[0]);
    ston(fields[1], m_data.first_count);
    // Only "0" turns a flag off; any other content of the field turns it on.
    for (std::size_t i = 0; i < std::size(SETTING_FLAGS); ++i)
        m_data.*SETTING_FLAGS[i] = fields[FIRST_FLAG + i] != "0";
}

void CMahData::get_mah_cfg(std::string& text) const
{
    text = m_data.wall_nums + ";" + std::to_string(m_data.first_count);
    for (const auto flag : SETTING_FLAGS)
        text += m_data.*flag ? ";1" : ";0";
}
