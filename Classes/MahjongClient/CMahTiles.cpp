/*
 * Turns the tiles and melds of the rules into the records that views draw, and back. Each tile on
 * its way to a view passes MAH_MAHC(), which adds the joker mark from the table's data. For a
 * whole seat asShown() hides concealed kongs, converts everything and greys the limited tiles
 * last, as only the converted records can be grey. The Show methods fill a view before they make
 * it visible. The way back drops joker marks and greying.
 */
#include "CMahTiles.h"

#include "PlayerMahUI.h"

namespace {

// A concealed kong lies with one face up.
void turnOver(TCOMB& comb)
{
    // The last tile stays open: of four, the indexes 0 to 2 are hidden. Comparing i + 1 keeps an
    // empty meld from wrapping the unsigned size, and patmahs may be shorter than mahs.
    for (size_t i = 0; i + 1 < comb.mahs.size(); ++i) {
        comb.mahs[i] = MAH_HIDDEN;
        if (i < comb.patmahs.size())
            comb.patmahs[i] = MAH_HIDDEN;
    }
}

} // namespace

// --- Any tiles, in a view ------------------------------------------------------------------------

void CCMahTiles::ShowPlayerMahs(const std::string& key, const std::vector<TCOMB>& combs,
                                const MahList& hand, const MahList& single, const MahList& limits)
{
    const ShownMahs shown = asShown(combs, hand, single, limits);
    m_table.SetPlayerMahs(key, shown.combs, shown.hand, shown.single, PLAYER_MAHS_SHOW);
    m_table.Show(key);
}

void CCMahTiles::ShowHandMahs(const std::string& key, const MahList& mahs)
{
    m_table.SetHandMahs(key, MAHS_MAHCS(mahs));
    m_table.Show(key);
}

void CCMahTiles::ShowOutMahs(const std::string& key, const MahList& mahs)
{
    m_table.SetOutMahs(key, MAHS_MAHCS(mahs), OUT_MAHS_SHOW);
    m_table.Show(key);
}

// --- From the rules to the views -----------------------------------------------------------------

CCMahTiles::ShownMahs CCMahTiles::asShown(std::vector<TCOMB> combs, const MahList& hand,
                                          const MahList& single, const MahList& limits) const
{
    // combs is a copy, so the rules' own melds stay as they are. Hiding comes before the
    // conversion, so that joker marks are looked up for the hidden codes and not for the tiles
    // beneath.
    for (TCOMB& comb : combs)
        if (comb.flag == COMB_CKONG)
            turnOver(comb);
    ShownMahs shown{
        .combs = COMBS_COMBCS(combs), .hand = MAHS_MAHCS(hand), .single = MAHS_MAHCS(single)};
    // A limit counts for one copy, in the hand first.
    for (const MahCode limit : limits)
        if (!DISABLE_MAHC(shown.hand, limit))
            DISABLE_MAHC(shown.single, limit);
    return shown;
}

CCMahTiles::ShownMahs CCMahTiles::shownMahs(int16_t seat) const
{
    const TPLAYERMAHDATA* const player = m_table.check() ? m_table.getmd()->player(seat) : nullptr;
    return player ? asShown(player->combs, player->hands, player->danfang, player->play_lmts)
                  : ShownMahs();
}

void CCMahTiles::SetJoker(TMAH_C& mah) const
{
    const MahList& jokers = m_table.getmd()->getgdd().jokerdata.jokers;
    const auto found = std::find(jokers.begin(), jokers.end(), mah.mah);
    // The mark is the place in the list, counted from 1: with the jokers 7 and 12, tile 12 gets 2.
    // 0 means no joker.
    mah.joker = found == jokers.end() ? 0 : static_cast<BYTE>(found - jokers.begin() + 1);
}

void CCMahTiles::SetJoker(std::vector<TMAH_C>& mahs) const
{
    for (TMAH_C& mah : mahs)
        SetJoker(mah);
}

TMAH_C CCMahTiles::MAH_MAHC(MahCode mah) const
{
    TMAH_C shown{.mah = mah};
    SetJoker(shown);
    return shown;
}

std::vector<TMAH_C> CCMahTiles::MAHS_MAHCS(const MahList& mahs) const
{
    std::vector<TMAH_C> shown;
    for (const MahCode mah : mahs)
        shown.push_back(MAH_MAHC(mah));
    return shown;
}

TCOMB_C CCMahTiles::COMB_COMBC(const TCOMB& comb, int16_t reference) const
{
    return {.mahs = MAHS_MAHCS(comb.mahs),
            .patmahs = MAHS_MAHCS(comb.patmahs),
            .takemahs = MAHS_MAHCS(comb.takemahs),
            .local = m_table.GetLocalBySeat(comb.seat, reference),
            .flag = comb.flag};
}

std::vector<TCOMB_C> CCMahTiles::COMBS_COMBCS(const std::vector<TCOMB>& combs,
                                              int16_t reference) const
{
    std::vector<TCOMB_C> shown;
    for (const TCOMB& comb : combs)
        shown.push_back(COMB_COMBC(comb, reference));
    return shown;
}

bool CCMahTiles::DISABLE_MAHC(std::vector<TMAH_C>& shown, MahCode mah)
{
    // Passing over grey ones lets repeated calls take further copies of the same tile.
    const auto free = std::find_if(shown.begin(), shown.end(), [mah](const TMAH_C& each) {
        return each.mah == mah && !each.disabled;
    });
    if (free == shown.end())
        return false;
    free->disabled = TRUE;
    return true;
}

bool CCMahTiles::DISABLE_MAHCS(std::vector<TMAH_C>& shown, const MahList& mahs)
{
    // Greying works on a copy, so a missing tile leaves shown untouched. Asking for tile 5 twice
    // needs two free copies; with just one the second search fails and nothing turns grey.
    std::vector<TMAH_C> changed = shown;
    if (!std::all_of(mahs.begin(), mahs.end(),
                     [&changed](MahCode mah) { return DISABLE_MAHC(changed, mah); }))
        return false;
    shown = std::move(changed);
    return true;
}

// --- And back ------------------------------------------------------------------------------------

MahList CCMahTiles::MAHCS_MAHS(const std::vector<TMAH_C>& shown)
{
    MahList mahs;
    for (const TMAH_C& mah : shown)
        mahs.push_back(MAHC_MAH(mah));
    return mahs;
}

TCOMB CCMahTiles::COMBC_COMB(const TCOMB_C& shown) const
{
    // The position is read from the own player's side, so this undoes COMB_COMBC() only if that
    // used the own seat as its reference. A kong that was turned over comes back with its hidden
    // codes.
    return {.mahs = MAHCS_MAHS(shown.mahs),
            .patmahs = MAHCS_MAHS(shown.patmahs),
            .takemahs = MAHCS_MAHS(shown.takemahs),
            .seat = m_table.GetSeatByLocal(shown.local),
            .flag = shown.flag};
}

std::vector<TCOMB> CCMahTiles::COMBCS_COMBS(const std::vector<TCOMB_C>& shown) const
{
    std::vector<TCOMB> combs;
    for (const TCOMB_C& comb : shown)
        combs.push_back(COMBC_COMB(comb));
    return combs;
}
