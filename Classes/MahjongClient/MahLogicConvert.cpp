/*
 * Converts tiles and melds between the form of the rules (TCOMB, with table seats), the form for
 * display (TCOMB_C, with local places and joker marks) and the network message (msgComb). The list
 * versions apply the single ones item by item. Two helpers grey out tiles in a display list, and
 * CheckAlready4 counts the open copies of a tile. The table data is used without a check, so the
 * logic must have been created before.
 */
#include "MahLogic.h"

void CCMahLogic::SetJoker(TMAH_C& mah) const
{
    const MahList& jokers = getmd()->getgdd().jokerdata.jokers;
    const auto found = std::find(jokers.begin(), jokers.end(), mah.mah);
    // The mark is the place in the joker list counted from 1, so the second joker gets 2 and an
    // ordinary tile 0.
    mah.joker = found == jokers.end() ? 0 : static_cast<BYTE>(found - jokers.begin() + 1);
}

void CCMahLogic::SetJoker(std::vector<TMAH_C>& mahs) const
{
    for (TMAH_C& mah : mahs)
        SetJoker(mah);
}

void CCMahLogic::MAH_MAHC(MahCode mah, TMAH_C& shown) const
{
    shown.mah = mah;
    SetJoker(shown);
}

void CCMahLogic::MAHS_MAHCS(const MahList& mahs, std::vector<TMAH_C>& shown) const
{
    // Entries that the list already had are reused: their tile and joker mark are overwritten, but
    // a disabled mark stays.
    shown.resize(mahs.size());
    for (size_t i = 0; i < mahs.size(); ++i)
        MAH_MAHC(mahs[i], shown[i]);
}

void CCMahLogic::COMB_COMBC(const TCOMB& comb, TCOMB_C& shown, int16_t reference) const
{
    MAHS_MAHCS(comb.mahs, shown.mahs);
    MAHS_MAHCS(comb.patmahs, shown.patmahs);
    MAHS_MAHCS(comb.takemahs, shown.takemahs);
    // The reference is the seat from which the meld is seen, as in GetLocalBySeat.
    shown.local = GetLocalBySeat(comb.seat, reference);
    shown.flag = comb.flag;
}

void CCMahLogic::COMBS_COMBCS(const std::vector<TCOMB>& combs, std::vector<TCOMB_C>& shown,
                              int16_t reference) const
{
    shown.resize(combs.size());
    for (size_t i = 0; i < combs.size(); ++i)
        COMB_COMBC(combs[i], shown[i], reference);
}

void CCMahLogic::MAHCS_MAHS(const std::vector<TMAH_C>& shown, MahList& mahs)
{
    mahs.clear();
    for (const TMAH_C& mah : shown)
        mahs.push_back(mah.mah);
}

void CCMahLogic::COMBC_COMB(const TCOMB_C& shown, TCOMB& comb) const
{
    MAHCS_MAHS(shown.mahs, comb.mahs);
    MAHCS_MAHS(shown.patmahs, comb.patmahs);
    MAHCS_MAHS(shown.takemahs, comb.takemahs);
    // Counts from the own seat, so a meld comes back with its old seat only if it was converted
    // with that reference.
    comb.seat = GetSeatByLocal(shown.local);
    comb.flag = shown.flag;
}

void CCMahLogic::COMBCS_COMBS(const std::vector<TCOMB_C>& shown, std::vector<TCOMB>& combs) const
{
    combs.resize(shown.size());
    for (size_t i = 0; i < shown.size(); ++i)
        COMBC_COMB(shown[i], combs[i]);
}

bool CCMahLogic::DISABLE_MAHC(std::vector<TMAH_C>& shown, MahCode mah)
{
    // Takes one free copy per call, so a tile that occurs twice needs two calls.
    const auto free = std::find_if(shown.begin(), shown.end(), [mah](const TMAH_C& each) {
        return each.mah == mah && !each.disabled;
    });
    if (free == shown.end())
        return false;
    free->disabled = TRUE;
    return true;
}

bool CCMahLogic::DISABLE_MAHCS(std::vector<TMAH_C>& shown, const MahList& mahs)
{
    // All or nothing: the marks are set on a copy first. Asking for two equal tiles when one is
    // free fails and leaves the list unchanged; an empty request succeeds.
    std::vector<TMAH_C> changed = shown;
    if (!std::all_of(mahs.begin(), mahs.end(),
                     [&changed](MahCode mah) { return DISABLE_MAHC(changed, mah); }))
        return false;
    shown = std::move(changed);
    return true;
}

// Messages carry the tiles that lie in a meld, but not what jokers among them stand for (patmahs).
void CCMahLogic::Comb_Comb(const msgComb& message, TCOMB& comb)
{
    comb.mahs = comb.patmahs = message.tiles.get();
    comb.takemahs = message.claimedTiles.get();
    comb.seat = message.fromSeat;
    comb.flag = message.combFlag;
}

void CCMahLogic::Comb_Comb(const TCOMB& comb, msgComb& message)
{
    message.tiles.set(comb.mahs);
    message.claimedTiles.set(comb.takemahs);
    message.fromSeat = static_cast<uint8_t>(comb.seat);
    message.combFlag = comb.flag;
}

bool CCMahLogic::CheckAlready4(MahCode mah) const
{
    int count = 0;
    // Discards and melds of every seat count, hands don't: one discard and a meld of three make 4.
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        if (const TPLAYERMAHDATA* const player = getmd()->player(seat)) {
            count += countmah(player->outs, mah);
            for (const TCOMB& comb : player->combs)
                count += countmah(comb.mahs, mah);
        }
    return count >= 4;
}
