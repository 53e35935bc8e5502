/*
 * Marks tiles on the table and lets an arrow explain the marks. For the raised tile,
 * OnHintMahExist removes the old marks, stores the new tile and marks its copies among discards
 * and melds. For tiles that are in sight four times, noteDiscard and noteMeld store places in
 * m_already4, from which ShowHintMahsAlready4 draws them. Both note methods read the game's data,
 * so the discard or meld must have been applied there first.
 */
#include "CMahHints.h"

#include "OutMahUI.h"
#include "PlayerMahUI.h"

#include <algorithm>

namespace {

std::string viewKey(int16_t local, uint8_t view)
{
    return (view == CCMahHints::IN_MELDS ? "KW_PLAYER_MAH_" : "KW_OUT_MAH_") +
           std::to_string(local);
}

} // namespace

void CCMahHints::reset()
{
    m_hintMah = 0;
    m_already4.clear();
}

// Forgets which tiles the arrow has pointed at but keeps the stored places; reset does the
// opposite. Starting over completely takes both.
void CCMahHints::hideGuides()
{
    m_existGuide.hide();
    m_already4Guide.hide();
    m_already4Guided.clear();
}

// The bubbles have one place.
void CCMahHints::explain(TileGuide& guide, const GUI& at)
{
    // A guide that doesn't point leaves the bubble of another one standing.
    if (guide.pointAt(at))
        for (TileGuide* other : m_guides)
            if (other != &guide)
                other->hide();
}

bool CCMahHints::hopAgain(const std::string& key)
{
    for (TileGuide* guide : m_guides)
        if (guide->isArrow(key)) {
            guide->hopAgain();
            return true;
        }
    return false;
}

// --- The raised tile -------------------------------------------------------------------------

void CCMahHints::OnHintMahExist(bool chosen, MahCode mah)
{
    // If one tile is raised after another, a late report that the first was lowered must not
    // remove the marks of the second.
    if (!chosen && mah != m_hintMah)
        return;
    dropHintMah();
    if (!chosen)
        return;
    m_hintMah = mah;
    for (const View view : {IN_OUTS, IN_MELDS})
        ShowHintMahsExist(m_table.get_max_player(), true, view);
}

void CCMahHints::dropHintMah()
{
    // The marks go while m_hintMah still names their tile. With 0 stored first, ShowHintMahsExist
    // would return at once and leave them on the table.
    for (const View view : {IN_OUTS, IN_MELDS})
        ShowHintMahsExist(m_table.get_max_player(), false, view);
    m_hintMah = 0;
}

void CCMahHints::ShowHintMahsExist(int16_t local, bool show, uint8_t view)
{
    if (m_hintMah == 0 || m_hintMah == MAH_HIDDEN)
        return;
    for (const int16_t position : m_table.positions(local)) {
        const std::string key = viewKey(position, view);
        m_table.SetHintMahExist(key, m_hintMah, show, view);
        if (!show) {
            m_existGuide.hide();
            continue;
        }
        const MahUI* tile = nullptr;
        GUI* const control = m_table.GetCfgGui(key);
        // The key may name either kind of control. If it is neither, or there is none, both casts
        // give null and no arrow is shown.
        if (auto* const seat = dynamic_cast<PlayerMahUI*>(control))
            tile = seat->GetOneExist(m_hintMah);
        else if (auto* const discards = dynamic_cast<OutMahUI*>(control))
            tile = discards->GetOneExist(m_hintMah);
        if (tile)
            explain(m_existGuide, *tile);
    }
}

// --- Tiles that are all in sight -------------------------------------------------------------

bool CCMahHints::CheckAlready4(MahCode mah) const
{
    // Tiles in hands don't count: three copies in a hand and one discarded make 1, a pung on the
    // table and a discarded fourth copy make 4.
    const CMahData& data = *m_table.getmd();
    int count = 0;
    for (const int16_t seat : data.seats()) {
        const TPLAYERMAHDATA& player = *data.player(seat);
        count += CMahBaseFunc::countmah(player.outs, mah);
        for (const TCOMB& comb : player.combs)
            count += CMahBaseFunc::countmah(comb.mahs, mah);
    }
    return count >= 4;
}

void CCMahHints::noteDiscard()
{
    const CMahData& data = *m_table.getmd();
    const int16_t seat = data.get_just_seat();
    if (const MahCode mah = data.get_just_played(); CheckAlready4(mah))
        m_already4.push_back({.local = m_table.GetLocalBySeat(seat),
                              .view = IN_OUTS,
                              .mahIndex = static_cast<int16_t>(data.countouts(seat) - 1),
                              .mah = mah});
}

void CCMahHints::noteMeld(int16_t seat, const TCOMB& comb)
{
    // Each tile of a chow can be a fourth copy of its own. For the other melds one taken tile is
    // enough, and front needs a list that isn't empty.
    if (comb.flag == COMB_CHOW)
        for (const MahCode mah : comb.mahs)
            noteInMelds(seat, mah);
    else if (comb.flag != COMB_CKONG && !comb.takemahs.empty())
        noteInMelds(seat, comb.takemahs.front());
}

// The fourth copy lies in the newest meld that has one.
void CCMahHints::noteInMelds(int16_t seat, MahCode mah)
{
    if (!CheckAlready4(mah))
        return;
    std::vector<TCOMB> combs;
    m_table.getmd()->getcombs(seat, combs);
    for (auto comb = combs.rbegin(); comb != combs.rend(); ++comb) {
        const auto last = std::find(comb->mahs.rbegin(), comb->mahs.rend(), mah);
        if (last == comb->mahs.rend())
            continue;
        // Distances from the reverse end become forward indexes: a match in the last tile of a
        // four-tile meld gives 4 - 0 - 1 = 3, and the newest of three melds gives 2.
        m_already4.push_back({.local = m_table.GetLocalBySeat(seat),
                              .view = IN_MELDS,
                              .mahIndex = static_cast<int16_t>(comb->mahs.rend() - last - 1),
                              .combIndex = static_cast<int16_t>(combs.rend() - comb - 1),
                              .mah = mah});
        return;
    }
}

void CCMahHints::ShowHintMahsAlready4(int16_t local, uint8_t view)
{
    for (const ALREADY4DATA& hint : m_already4) {
        // The player count given as local stands for all positions.
        if (hint.view != view || (hint.local != local && local != m_table.get_max_player()))
            continue;
        const std::string key = viewKey(hint.local, view);
        m_table.SetHintMahAlready4(key, hint, view);
        const MahUI* tile = nullptr;
        GUI* const control = m_table.GetCfgGui(key);
        if (auto* const seat = dynamic_cast<PlayerMahUI*>(control))
            tile = seat->GetAlready4(hint.combIndex, hint.mahIndex, hint.mah);
        else if (auto* const discards = dynamic_cast<OutMahUI*>(control))
            tile = discards->GetAlready4(hint.mahIndex, hint.mah);
        // The marks are shown again at every turn, but the arrow points at each tile only once.
        if (tile && !CMahBaseFunc::is_sub_mah(m_already4Guided, hint.mah)) {
            // Noted before the guide is asked, so a tile gets one try even if the guide doesn't
            // point.
            m_already4Guided.push_back(hint.mah);
            explain(m_already4Guide, *tile);
        }
    }
}
