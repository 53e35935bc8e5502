/*
 * Turns what the layout's controls report into calls on the table logic. OnNotifyMessage drops
 * what comes too early, then looks for a row in kControls with the same command and key and runs
 * that row's function. Reports that carry a tile, a combination or an animation key have no row
 * and go through the switch after the search. When the deal ends, OnDealEnd sorts the own hand and
 * shows it; when a sort ends, OnSortEnd tells the table that it may go on.
 */
#include "CMahLogic.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "LayoutView.h"
#include "PlayerMahUI.h"

#include <algorithm>
#include <string_view>

// What the controls of the layout say, by their keys.

namespace {

// Automatic play ends with any touch on the panel that covers the hand.
void playOnMyOwn(CCMahLogic& logic)
{
    logic.SendTrust(false);
}

// One row says which report from which key runs what. The action is a plain function pointer, so a
// lambda in the table can capture nothing and gets the logic as its argument.
struct Control
{
    uint32_t command;
    std::string_view key;
    void (*act)(CCMahLogic& logic);
    short counter = 0; // of what players use (DataAcq), category 14
};

// A key may stand in several rows with different commands: KW_ACT_BTN_CHOW has one for the click,
// one for enter and one for leave. Of two rows with the same pair only the first would run, since
// the search stops there.
constexpr Control kControls[] = {
    {GCMD_BUTTON_CLICK, "KW_ACT_BTN_CHOW", [](CCMahLogic& logic) { logic.OnBtnChowClick(); }},
    {GCMD_BUTTON_CLICK, "KW_ACT_BTN_PUNG", [](CCMahLogic& logic) { logic.OnBtnPungClick(); }},
    {GCMD_BUTTON_CLICK, "KW_ACT_BTN_KONG", [](CCMahLogic& logic) { logic.OnBtnKongClick(); }},
    {GCMD_BUTTON_CLICK, "KW_ACT_BTN_HU", [](CCMahLogic& logic) { logic.OnBtnHuClick(); }},
    {GCMD_BUTTON_CLICK, "KW_ACT_BTN_WAIT", [](CCMahLogic& logic) { logic.OnBtnWaitClick(); }},
    {GCMD_BUTTON_CLICK, "KW_ACT_BTN_REPLACE", [](CCMahLogic& logic) { logic.OnBtnReplaceClick(); },
     11},
    {GCMD_BUTTON_CLICK, "KW_ACT_BTN_CANCEL", [](CCMahLogic& logic) { logic.OnBtnCancelClick(); }},
    {GCMD_BUTTON_CLICK, "KW_BTN_TRUST",
     [](CCMahLogic& logic) {
         CDataCollect::sharedData()->pushTimes("托管按钮");
         logic.SendTrust(true);
     },
     12},
    {GCMD_BUTTON_CLICK, "KW_BTN_NOT_TRUST", playOnMyOwn},
    {GCMD_BUTTON_CLICK, "KW_BTN_COMB_LIST_CANCEL",
     [](CCMahLogic& logic) { logic.OnBtnCombCancel(); }},
    {GCMD_BUTTON_CLICK, "KW_BTN_OUT", [](CCMahLogic& logic) { logic.OnBtnOut(); }, 8},
    {GCMD_BUTTON_CLICK, "KW_BTN_SPECF_HAND",
     [](CCMahLogic& logic) { logic.specf().OnBtnSpecfHand(); }},
    {GCMD_BUTTON_CLICK, "KW_BTN_SPECF_DF", [](CCMahLogic& logic) { logic.specf().OnBtnSpecfDF(); }},
    {GCMD_BUTTON_CLICK, "KW_BTN_SPECF_END",
     [](CCMahLogic& logic) { logic.specf().OnBtnSpecfEnd(); }},
    {GCMD_BUTTON_CLICK, "KW_BTN_SPECF_REQ",
     [](CCMahLogic& logic) { logic.specf().OnBtnSpecfReq(); }},
    {GCMD_BUTTON_CLICK, "KW_BTN_SPECF_WALL",
     [](CCMahLogic& logic) { logic.specf().OnBtnSpecfWall(); }},
    {GCMD_MOUSE_ENTER, "KW_ACT_BTN_CHOW", [](CCMahLogic& logic) { logic.OnBtnChowEnter(); }},
    {GCMD_MOUSE_ENTER, "KW_ACT_BTN_PUNG", [](CCMahLogic& logic) { logic.OnBtnPungEnter(); }},
    {GCMD_MOUSE_ENTER, "KW_ACT_BTN_KONG", [](CCMahLogic& logic) { logic.OnBtnKongEnter(); }},
    {GCMD_MOUSE_LEAVE, "KW_ACT_BTN_CHOW", [](CCMahLogic& logic) { logic.OnBtnChowLeave(); }},
    {GCMD_MOUSE_LEAVE, "KW_ACT_BTN_PUNG", [](CCMahLogic& logic) { logic.OnBtnPungLeave(); }},
    {GCMD_MOUSE_LEAVE, "KW_ACT_BTN_KONG", [](CCMahLogic& logic) { logic.OnBtnKongLeave(); }},
    {GCMD_MOUSE_LBUTTON, "KW_TRUST_PANEL", playOnMyOwn},
    {GCMD_DEAL_END, kOwnMahs, [](CCMahLogic& logic) { logic.OnDealEnd(); }},
    {GCMD_SORT_END, kOwnMahs, [](CCMahLogic& logic) { logic.OnSortEnd(); }},
};

} // namespace

void CCMahLogic::OnNotifyMessage(uint32_t command, uint32_t wparam, uint32_t lparam,
                                 const std::string& key)
{
    if (isTooEarly(command, wparam, key))
        return;
    const auto* const control = std::ranges::find_if(kControls, [&](const Control& candidate) {
        return candidate.command == command && candidate.key == key;
    });
    if (control != std::end(kControls)) {
        // A counter of 0 means that the control is not counted. A click on KW_BTN_TRUST, for
        // example, records 12 in category 14 before SendTrust(true) runs.
        if (control->counter)
            DataAcq::add_dataacq(14, control->counter);
        return control->act(*this);
    }
    // Holds a tile only for the tile commands; for GCMD_COMB_CHOSEN lparam is the id of a pointer
    // instead.
    const auto mah = static_cast<MahCode>(lparam);
    switch (command) {
    case GCMD_ANI_FRAME:
        if (!key.empty() && TestWaitAniKey(key))
            SendEndWait();
        return;
    case GCMD_COMB_CHOSEN:
        if (const auto* comb = static_cast<const TCOMB_C*>(PointerFromId(lparam));
            comb && key == "KW_COMB_LIST")
            OnCombListCommand(wparam, *comb);
        return;
    case GCMD_MAH_CHOSEN:
        // The out button follows only the own hand, but the hints hear of a chosen tile from
        // whichever control it comes.
        if (key == kOwnMahs)
            updateOutButton();
        return m_hints.OnHintMahExist(wparam == 1, mah);
    case GCMD_MAH_OUT:
        if (key == kOwnMahs)
            OnSelfMahClick(mah, static_cast<uint8_t>(wparam));
        else if (key == "KW_TO_SPECF_MAH")
            m_specf.OnToSpecfMahClick(mah);
        else if (key == "KW_SPECF_MAH")
            m_specf.OnSpecfMahClick(mah);
        return;
    }
}

void CCMahLogic::OnDealEnd()
{
    if (!check())
        return;
    // The hand is ordered before ShowPlayerMahs fetches the tiles to show; 1 is the own position.
    getmj()->orderhand(GetMySeatNo());
    ShowPlayerMahs(1, true, PLAYER_MAHS_SORT);
}

// The remote begins at his tiles, but its OK ends the automatic play.
void CCMahLogic::OnSortEnd()
{
    if (check() && !getmd()->istrust(GetMySeatNo()))
        SetTVKeyFocus(kOwnMahs);
    // Stands outside the condition because the table needs this answer during automatic play too.
    SendEndWait();
}
