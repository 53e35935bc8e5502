/*
 * Carries mahjong tiles between records and the views that show them, with the Parse functions
 * converting in both directions. A seat has two parts with tiles, from GetHandMahUI and
 * GetDanFangUI, and the code allows for either being null. Commands that suit a seat as well as
 * discards accept any GUI and let seatOrDiscards choose the call.
 */
#include "CfgUIEvent.h"

#include "GUI.h"
#include "LayoutView.h"
#include "OutMahUI.h"
#include "PlayerMahUI.h"

#include <algorithm>

// The commands for the views of mahjong tiles.

using namespace ClientInterface::EVENT::BASIC;

namespace {

constexpr int kRefused = -1;

// Arrays of different lengths all convert to the span, which carries the real length to the parser
// next to the count that the record claims.
std::vector<TMAH_C> takeMahs(std::span<const EventTMahs> entries, BYTE count)
{
    std::vector<TMAH_C> mahs;
    ParseEventTMahs(entries, count, mahs);
    return mahs;
}

std::vector<TMAH_C> mahsOf(IHandMahUI* hand)
{
    // A missing part gives an empty list, so callers need no test for null.
    std::vector<TMAH_C> mahs;
    if (hand)
        hand->GetMahs(mahs);
    return mahs;
}

// Runs the call for the kind of view that this is.
template <class Seat, class Discards>
int seatOrDiscards(GUI& view, Seat onSeat, Discards onDiscards)
{
    // The seat is tried first, so a view with both interfaces would count as a seat.
    if (auto* seat = dynamic_cast<IPlayerMahUI*>(&view))
        onSeat(*seat);
    else if (auto* discards = dynamic_cast<IOutMahUI*>(&view))
        onDiscards(*discards);
    else
        return kRefused;
    return 0;
}

} // namespace

void CCfgUIEvent::OnEventSetHandMahs(IHandMahUI& hand, const EventSetHandMahs& event)
{
    hand.SetMahs(takeMahs(event.mahs, event.count));
}

void CCfgUIEvent::OnEventSetCombMahs(ICombMahUI& comb, const EventSetCombMahs& event)
{
    comb.SetComb(ParseEventComb(event));
}

void CCfgUIEvent::OnEventSetOutMahs(IOutMahUI& discards, const EventSetOutMahs& event)
{
    discards.SetMahs(takeMahs(event.mahs, event.count), event.mode);
}

void CCfgUIEvent::OnEventSetMahWalls(IWallMahUI& wall, const EventSetWallMahs& event)
{
    wall.SetMahs(takeMahs(event.mahs, event.count));
}

void CCfgUIEvent::OnEventSetPlayerMahs(IPlayerMahUI& seat, const EventSetPlayerMahs& event)
{
    std::vector<TCOMB_C> combs;
    for (int i = 0; i < std::min<int>(event.combCount, kMaxCombs); ++i)
        combs.push_back(ParseEventComb(event.combs[i]));
    std::vector<TMAH_C> hand = takeMahs(event.hand.mahs, event.hand.count);
    std::vector<TMAH_C> single = takeMahs(event.single.mahs, event.single.count);
    seat.SetMahs(combs, hand, single, event.mode);
}

void CCfgUIEvent::OnEventRequestPlayerMahsData(IPlayerMahUI& seat,
                                               EventRequestPlayerMahsData& event)
{
    ParseMahsTEvent(mahsOf(seat.GetHandMahUI()), event.hand, event.handCount);
    ParseMahsTEvent(mahsOf(seat.GetDanFangUI()), event.single.mahs, event.single.count);
    // Set last, when both lists are written. A refused command never gets here, so a caller that
    // clears the field beforehand can tell whether the data is fresh.
    event.filled = 1;
}

void CCfgUIEvent::OnEventOutChosenMah(IPlayerMahUI& seat, const EventOutChosenMah&)
{
    // The second part is asked only when the first is missing or its OutMah answers false. The
    // first success ends the search, so one command puts out no more than one tile.
    for (IHandMahUI* hand : {seat.GetHandMahUI(), seat.GetDanFangUI()})
        if (hand && hand->OutMah(hand->GetChosenMahUI(), OUT_BY_KEY))
            return;
}

void CCfgUIEvent::OnEventSetClearCombList(ICombMahListUI& list, const EventSetClearCombList&)
{
    list.ClearList();
}

void CCfgUIEvent::OnEventSetAddCombListItem(ICombMahListUI& list,
                                            const EventSetAddCombListItem& event)
{
    list.AddListItem(ParseEventComb(event.comb), event.value);
}

void CCfgUIEvent::OnEventSetShowingMah(IShowingMahjong& shown, const EventSetShowingMahs& event)
{
    // The single tile is passed as an array of length one to reuse the parser. front() needs the
    // list to hold that tile.
    shown.SetMahjong(takeMahs({&event.mah, 1}, 1).front());
}

int CCfgUIEvent::OnEventFlyShowingMah(IShowingMahjong& shown, const EventFlyShowingMah& event)
{
    // A target that isn't found is refused, but one of an unfit kind answers 0 without a flight.
    GUI* target = GetCfgGui(takeText(event.target));
    if (!target)
        return kRefused;
    // The tile stays when the target is neither.
    if (auto* discards = dynamic_cast<OutMahUI*>(target))
        shown.FlyMahjong(discards, event.mode);
    else if (auto* seat = dynamic_cast<PlayerMahUI*>(target))
        shown.FlyMahjong(seat, event.mode);
    return 0;
}

int CCfgUIEvent::OnEventSetEnableOut(GUI& view, const EventSetEnableOut& event)
{
    // Exactly 1 enables; 0, 2 or any other value disables.
    const BOOL enable = event.enable == 1;
    return seatOrDiscards(
        view,
        [&](IPlayerMahUI& seat) {
            for (IHandMahUI* hand : {seat.GetHandMahUI(), seat.GetDanFangUI()})
                if (hand)
                    hand->SetEnableOut(enable);
        },
        [&](IOutMahUI& discards) { discards.SetSubUIEnableOut(enable); });
}

int CCfgUIEvent::OnEventSetHintMahsExist(GUI& view, const EventSetHintMahsExist& event)
{
    // The generic lambda is compiled once for each interface, so both need a ShowExist that
    // accepts these arguments.
    const auto show = [&](auto& mahs) { mahs.ShowExist(event.mah, event.show); };
    return seatOrDiscards(view, show, show);
}

int CCfgUIEvent::OnEventSetHintMahsAlready4(GUI& view, const EventSetHintMahsAlready4& event)
{
    // Only a seat uses event.comb; for discards the field is ignored.
    return seatOrDiscards(
        view,
        [&](IPlayerMahUI& seat) { seat.ShowAlready4(event.comb, event.index, event.mah, TRUE); },
        [&](IOutMahUI& discards) { discards.ShowAlready4(event.index, event.mah, TRUE); });
}
