/*
 * Edits, compares and converts tile and meld lists. Four templates carry the list work: each tile
 * removed uses up one occurrence in a working copy, which replaces the target only when nothing
 * was lacking, and the set operations are built from those removals. The text half nests, with
 * tiles inside melds and melds inside a player's record, and each level splits at its own
 * separator before handing the pieces down. Readers that meet too few fields leave their outputs
 * alone, unless they cleared them beforehand.
 */
#include "MahBaseFunc.h"

#include <algorithm>

namespace {

template <class T> bool removeFirst(std::vector<T>& list, const T& item)
{
    const auto found = std::find(list.begin(), list.end(), item);
    if (found == list.end())
        return false;
    list.erase(found);
    return true;
}

// Duplicates count: {5,5,7} without {5,5} leaves {7}, while taking {7,7} fails at the second 7 and
// the list stays whole. Taking nothing succeeds.
template <class T> bool removeAll(std::vector<T>& list, const std::vector<T>& gone)
{
    std::vector<T> rest = list;
    for (const T& item : gone)
        if (!removeFirst(rest, item))
            return false;
    list.swap(rest);
    return true;
}

template <class T> bool contains(const std::vector<T>& list, const T& item)
{
    return std::find(list.begin(), list.end(), item) != list.end();
}

template <class T> bool includes(const std::vector<T>& list, const std::vector<T>& part)
{
    std::vector<T> rest = list;
    // removeAll accepts an empty part, so that case is ruled out here; the removal itself is done
    // on a copy just to respect how often each item occurs.
    return !part.empty() && removeAll(rest, part);
}

} // namespace

bool CMahBaseFunc::addmah(MahList& mahs, MahCode mah)
{
    mahs.push_back(mah);
    return true;
}

bool CMahBaseFunc::addmahs(MahList& mahs, const MahList& more)
{
    mahs.insert(mahs.end(), more.begin(), more.end());
    return true;
}

bool CMahBaseFunc::addcomb(std::vector<TCOMB>& combs, const TCOMB& comb)
{
    combs.push_back(comb);
    return true;
}

bool CMahBaseFunc::addcombs(std::vector<TCOMB>& combs, const std::vector<TCOMB>& more)
{
    combs.insert(combs.end(), more.begin(), more.end());
    return true;
}

bool CMahBaseFunc::delmah(MahList& mahs, MahCode mah)
{
    return removeFirst(mahs, mah);
}

bool CMahBaseFunc::delmahs(MahList& mahs, const MahList& gone)
{
    return removeAll(mahs, gone);
}

bool CMahBaseFunc::delcomb(std::vector<TCOMB>& combs, const TCOMB& comb)
{
    return removeFirst(combs, comb);
}

bool CMahBaseFunc::delcombs(std::vector<TCOMB>& combs, const std::vector<TCOMB>& gone)
{
    return removeAll(combs, gone);
}

bool CMahBaseFunc::del_mah_forc(MahList& mahs, MahCode mah)
{
    if (mahs.empty())
        return false;
    // Among MAH_HIDDEN tiles a real one isn't found; dropping the last instead still keeps the
    // number of tiles right.
    if (!removeFirst(mahs, mah))
        mahs.pop_back();
    return true;
}

// Fails only when more tiles are to go than there are. Misses can use up tiles wanted later:
// {1,2,3} without {9,3} loses the 3 for the 9, then the 2 for the 3, and leaves {1}.
bool CMahBaseFunc::del_mahs_forc(MahList& mahs, const MahList& gone)
{
    MahList rest = mahs;
    for (const MahCode mah : gone)
        if (!del_mah_forc(rest, mah))
            return false;
    mahs.swap(rest);
    return true;
}

bool CMahBaseFunc::is_sub_mah(const MahList& mahs, MahCode mah)
{
    return contains(mahs, mah);
}

bool CMahBaseFunc::is_sub_mahs(const MahList& mahs, const MahList& part)
{
    return includes(mahs, part);
}

bool CMahBaseFunc::is_sub_comb(const std::vector<TCOMB>& combs, const TCOMB& comb)
{
    return contains(combs, comb);
}

bool CMahBaseFunc::is_sub_combs(const std::vector<TCOMB>& combs, const std::vector<TCOMB>& part)
{
    return includes(combs, part);
}

bool CMahBaseFunc::somes_ones(const MahList& mahs, MahList& out)
{
    sortmahs(mahs, out);
    // unique drops only neighbours that are equal, so the sorting has to come first.
    out.erase(std::unique(out.begin(), out.end()), out.end());
    return true;
}

// Each match uses up one tile of b, so {1,1,2} with {1,2,2} gives {1,2}, in the order of a. The
// result is built apart, which lets out be the same list as a or b.
bool CMahBaseFunc::intermahs(const MahList& a, const MahList& b, MahList& out)
{
    MahList rest = b;
    MahList both;
    for (const MahCode mah : a)
        if (removeFirst(rest, mah))
            both.push_back(mah);
    out.swap(both);
    return true;
}

bool CMahBaseFunc::subtrmahs(const MahList& a, const MahList& b, MahList& out)
{
    MahList both;
    intermahs(a, b, both);
    // Only the shared tiles are removed, so tiles of b that a lacks can't make it fail: {1,1,2}
    // less {1,3} gives {1,2}.
    out = a;
    return removeAll(out, both);
}

// Each tile ends up as often as in the list that has more of it: {1,1,2} with {1,3} leaves {1,2}
// of a, then adds b for {1,2,1,3}.
bool CMahBaseFunc::unionmahs(const MahList& a, const MahList& b, MahList& out)
{
    MahList all;
    subtrmahs(a, b, all);
    addmahs(all, b);
    out.swap(all);
    return true;
}

bool CMahBaseFunc::findmahs(const MahList& a, const MahList& b, MahList& out)
{
    // How often a tile occurs in b doesn't matter: {1,1,2} against {1} gives {1,1}, where
    // intermahs gives {1}.
    MahList found;
    std::copy_if(a.begin(), a.end(), std::back_inserter(found),
                 [&](MahCode mah) { return contains(b, mah); });
    out.swap(found);
    return true;
}

bool CMahBaseFunc::findmah(const MahList& mahs, MahCode mah, MahList& out)
{
    out.assign(countmah(mahs, mah), mah);
    return true;
}

uint8_t CMahBaseFunc::countmah(const MahList& mahs, MahCode mah)
{
    return static_cast<uint8_t>(std::count(mahs.begin(), mahs.end(), mah));
}

bool CMahBaseFunc::sortmahs(const MahList& mahs, MahList& out)
{
    out = mahs;
    std::sort(out.begin(), out.end());
    return true;
}

bool CMahBaseFunc::mahsequal(const MahList& a, const MahList& b)
{
    return a == b;
}

bool CMahBaseFunc::mahsequalex(const MahList& a, const MahList& b)
{
    // Given both ends of both lists, is_permutation also turns down lists of different lengths.
    return std::is_permutation(a.begin(), a.end(), b.begin(), b.end());
}

void CMahBaseFunc::mahs_s(const MahList& mahs, std::string& text)
{
    vntos(mahs, "'", text);
}

void CMahBaseFunc::s_mahs(const std::string& text, MahList& mahs)
{
    stovn(text, "'", mahs);
}

void CMahBaseFunc::comb_s(const TCOMB& comb, std::string& text)
{
    std::string mahs, takemahs;
    mahs_s(comb.mahs, mahs);
    mahs_s(comb.takemahs, takemahs);
    // The order is tiles, taken tiles, seat, flag, and s_comb depends on it. patmahs isn't
    // written, so what a joker stood for is lost in the text.
    text =
        mahs + "." + takemahs + "." + std::to_string(comb.seat) + "." + std::to_string(comb.flag);
}

void CMahBaseFunc::s_comb(const std::string& text, TCOMB& comb)
{
    std::vector<std::string> fields;
    stovs(text, ".", fields);
    if (fields.size() != 4)
        return;
    s_mahs(fields[0], comb.mahs);
    s_mahs(fields[1], comb.takemahs);
    ston(fields[2], comb.seat);
    ston(fields[3], comb.flag);
    // Without patterns in the text, each tile is taken to stand for itself.
    comb.patmahs = comb.mahs;
}

void CMahBaseFunc::combs_s(const std::vector<TCOMB>& combs, std::string& text)
{
    std::vector<std::string> pieces(combs.size());
    for (std::size_t i = 0; i < combs.size(); ++i)
        comb_s(combs[i], pieces[i]);
    vstos(pieces, ",", text);
}

void CMahBaseFunc::s_combs(const std::string& text, std::vector<TCOMB>& combs)
{
    std::vector<std::string> pieces;
    stovs(text, ",", pieces);
    // Every meld starts afresh, so nothing of the old list shows through, and a piece that can't
    // be read still keeps its place as a default meld.
    combs.assign(pieces.size(), TCOMB());
    for (std::size_t i = 0; i < pieces.size(); ++i)
        s_comb(pieces[i], combs[i]);
}

void CMahBaseFunc::pmahs_s(uint8_t hidden, int16_t seat, const std::vector<TCOMB>& combs,
                           const MahList& hands, const MahList& extra, std::string& text)
{
    // The last two fields begin as the numbers of tiles and are overwritten with the tiles
    // themselves unless the hand is hidden; the third waits for the melds.
    std::vector<std::string> fields = {std::to_string(hidden), std::to_string(seat), "",
                                       std::to_string(hands.size()), std::to_string(extra.size())};
    combs_s(combs, fields[2]);
    if (!hidden) {
        mahs_s(hands, fields[3]);
        mahs_s(extra, fields[4]);
    }
    vstos(fields, ";", text);
}

void CMahBaseFunc::s_pmahs(const std::string& text, int16_t& seat, std::vector<TCOMB>& combs,
                           MahList& hands, MahList& extra)
{
    std::vector<std::string> fields;
    stovs(text, ";", fields);
    if (fields.size() < 5)
        return;
    int16_t hidden = 0;
    ston(fields[0], hidden);
    ston(fields[1], seat);
    s_combs(fields[2], combs);
    if (hidden) {
        // The cast keeps the list at 255 tiles at most, whatever number the text holds.
        hands.assign(static_cast<uint8_t>(ston(fields[3])), MAH_HIDDEN);
        extra.assign(static_cast<uint8_t>(ston(fields[4])), MAH_HIDDEN);
    } else {
        s_mahs(fields[3], hands);
        s_mahs(fields[4], extra);
    }
}

void CMahBaseFunc::playeds_s(int16_t seat, const MahList& mahs, std::string& text)
{
    mahs_s(mahs, text);
    // The seat goes in front of the finished tile list: seat 2 with tiles 11 and 12 reads
    // "2;11'12".
    text.insert(0, std::to_string(seat) + ";");
}

bool CMahBaseFunc::s_playeds(const std::string& text, int16_t& seat, MahList& mahs)
{
    std::vector<std::string> fields;
    stovs(text, ";", fields);
    if (fields.size() < 2)
        return false;
    ston(fields[0], seat);
    s_mahs(fields[1], mahs);
    return true;
}

void CMahBaseFunc::playlmts_s(int16_t seat, const MahList& mahs, std::string& text)
{
    playeds_s(seat, mahs, text);
}

void CMahBaseFunc::s_playlmts(const std::string& text, int16_t& seat, MahList& mahs)
{
    // s_playeds leaves its outputs alone when fields are lacking, so they are reset first and bad
    // text reads as seat 0 without tiles.
    seat = 0;
    mahs.clear();
    s_playeds(text, seat, mahs);
}

void CMahBaseFunc::fancnts_s(const std::vector<TFANCNT>& fans, std::string& text)
{
    text.clear();
    for (const TFANCNT& fan : fans) {
        if (!text.empty())
            text += ",";
        // Fan 7 once and fan 12 twice become "7'1,12'2".
        text += std::to_string(fan.id) + "'" + std::to_string(fan.count);
    }
}

void CMahBaseFunc::s_fancnts(const std::string& text, std::vector<TFANCNT>& fans)
{
    fans.clear();
    std::vector<std::string> entries, parts;
    stovs(text, ",", entries);
    for (const std::string& entry : entries) {
        stovs(entry, "'", parts);
        // An entry without a count is passed over and the others are still read.
        if (parts.size() >= 2)
            fans.push_back({ston(parts[0]), static_cast<int16_t>(ston(parts[1]))});
    }
}

void CMahBaseFunc::jokerdata_s(const TJOKERDATA& data, std::string& text)
{
    std::string jokers, instds;
    vntos(data.jokers, ",", jokers);
    vntos(data.instds, ",", instds);
    text = jokers + ";" + instds;
}

void CMahBaseFunc::s_jokerdata(const std::string& text, TJOKERDATA& data)
{
    std::vector<std::string> fields;
    stovs(text, ";", fields);
    if (fields.size() < 2)
        return;
    stovn(fields[0], ",", data.jokers);
    stovn(fields[1], ",", data.instds);
}
