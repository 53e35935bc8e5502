/*
 * Brings the tiles and the offers of the table onto the layout. The methods for tiles read the
 * game's state by seat, but address controls by a key that ends in the local position; ClearTable
 * passes get_max_player() to reach all positions. The action panel and the combination list
 * together make up the offer to the player, and offersChanged updates the turn mark when that
 * offer begins or ends.
 */
#include "CMahLogic.h"

#include "PlayerMahUI.h"

namespace {

std::string seatKey(int16_t local)
{
    return "KW_PLAYER_MAH_" + std::to_string(local);
}

std::string discardsKey(int16_t local)
{
    return "KW_OUT_MAH_" + std::to_string(local);
}

std::string showingKey(int16_t local)
{
    return "KW_SHOWING_MAH_" + std::to_string(local);
}

struct ActionButton
{
    const char* key;
    int32_t actions; // any of them shows it
};
constexpr ActionButton kActionButtons[] = {
    {"KW_ACT_BTN_CANCEL", ACT_CANCEL},   {"KW_ACT_BTN_CHOW", ACT_CHOW},
    {"KW_ACT_BTN_PUNG", ACT_PUNG},       {"KW_ACT_BTN_HU", ACT_HU},
    {"KW_ACT_BTN_KONG", ACT_KONG},       {"KW_ACT_BTN_WAIT", ACT_TWAIT | ACT_CWAIT | ACT_PWAIT},
    {"KW_ACT_BTN_REPLACE", ACT_REPLACE},
};

} // namespace

void CCMahLogic::ShowPlayerMahs(int16_t local, bool show, uint8_t mode)
{
    for (const int16_t position : positions(local)) {
        const CCMahTiles::ShownMahs shown = m_tiles.shownMahs(GetSeatByLocal(position));
        SetPlayerMahs(seatKey(position), shown.combs, shown.hand, shown.single, mode);
        Show(seatKey(position), show);
    }
}

void CCMahLogic::ShowOutMahs(int16_t local, bool show, uint8_t mode)
{
    for (const int16_t position : positions(local)) {
        MahList outs;
        getmd()->getouts(GetSeatByLocal(position), outs);
        SetOutMahs(discardsKey(position), m_tiles.MAHS_MAHCS(outs), mode);
        Show(discardsKey(position), show);
    }
}

void CCMahLogic::ShowFlowers(int16_t local, bool show)
{
    for (const int16_t position : positions(local)) {
        const std::string key = "KW_FLOWER_" + std::to_string(position);
        MahList flowers;
        if (show)
            getmd()->getflowers(GetSeatByLocal(position), flowers);
        // With show false the list is never filled, so hiding and having no flowers take the same
        // branch.
        if (flowers.empty())
            SetRender(key, false); // with the shelf that the own ones lie on
        else
            m_tiles.ShowOutMahs(key, flowers);
    }
}

void CCMahLogic::ShowWaitSign(int16_t local, bool show)
{
    for (const int16_t position : positions(local)) {
        const int16_t seat = GetSeatByLocal(position);
        // Hiding reaches each position asked for. Showing touches only seats for which one of the
        // two tests holds and leaves the other signs as they are.
        if (!show || getmd()->iswaiting(seat) || getmd()->is_just_waiting(seat))
            Show("KW_WAIT_SIGN_" + std::to_string(position), show);
    }
}

// The tile belongs to the seat that played last, so the data must already name that seat. The
// target counts only when flyMode is neither FLY_NONE nor FLY_TO_OUTS: if position 2 played and
// the target sits at position 3, KW_SHOWING_MAH_2 flies to KW_PLAYER_MAH_3.
void CCMahLogic::ShowShowingMah(bool show, uint8_t flyMode, int16_t targetSeat)
{
    const int16_t local = GetLocalBySeat(getmd()->get_just_seat());
    const std::string key = showingKey(local);
    if (show) {
        // One that is still there, because the messages came quickly, joins the discards at once.
        for (const int16_t position : positions(get_max_player()))
            if (position != local)
                FlyShowingMah(showingKey(position), discardsKey(position), FLY_NONE);
        SetShowingMah(key, m_tiles.MAH_MAHC(getmd()->get_just_played()));
    }
    if (flyMode == FLY_NONE)
        Show(key, show);
    else // it hides itself where it lands
        FlyShowingMah(
            key, flyMode == FLY_TO_OUTS ? discardsKey(local) : seatKey(GetLocalBySeat(targetSeat)),
            flyMode);
}

void CCMahLogic::ShowCombList(const std::vector<TCOMB>& combs)
{
    // The list is filled anew each time; without this the items of the last offer would stay among
    // the new ones.
    SetClearCombList("KW_COMB_LIST");
    for (uint32_t i = 0; i < combs.size(); ++i)
        SetAddCombListItem("KW_COMB_LIST", m_tiles.COMB_COMBC(combs[i]), i);
    ShowCombList(true);
}

void CCMahLogic::ShowCombList(bool show)
{
    Show("KW_COMB_LIST", show);
    offersChanged();
}

void CCMahLogic::offersChanged()
{
    const auto isShown = [this](const char* key) {
        // A control that the layout does not have counts as not shown.
        const GUI* const offer = GetCfgGui(key);
        return offer && offer->IsRender();
    };
    const bool isOffering = isShown("KW_ACT_PANEL") || isShown("KW_COMB_LIST");
    // The exchange stores the new state and gives back the old one, so the rest runs only on a
    // change. It must be stored before showTurn(), because turn() reads it.
    if (isOffering == std::exchange(m_isOffering, isOffering))
        return;
    showTurn();
    getfw()->SetOffering(isOffering);
}

void CCMahLogic::ShowActionPanel(bool show)
{
    if (!show) {
        SetRender("KW_ACT_PANEL", false);
        return;
    }
    // At any other step a call to show the panel leaves it as it was.
    if (getmd()->get_game_step_id() != STEP_PLAY_MAH)
        return;
    bool isAnyShown = false;
    for (const ActionButton& button : kActionButtons) {
        const bool isOpen = HaveActionPower(button.actions);
        SetRender(button.key, isOpen);
        isAnyShown |= isOpen;
    }
    if (!isAnyShown)
        ShowCombList(false);
    Show("KW_ACT_PANEL", isAnyShown);
    Arrange("KW_ACT_BUFFER");
}
