#include "CMahLogic.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "PlayerMahUI.h"

// --- Before a claim is made, the tiles that it would take stand out --------------------------

void CCMahLogic::TestComb(const TCOMB& comb)
{
    MahList wanted = comb.mahs;
    delmahs(wanted, comb.takemahs);
    CCMahTiles::ShownMahs own = m_tiles.shownMahs(GetMySeatNo());
    for (std::vector<TMAH_C>* mahs : {&own.single, &own.hand})
        for (TMAH_C& mah : *mahs)
            mah.disabled = !delmah(wanted, mah.mah);
    SetPlayerMahs(kOwnMahs, own.combs, own.hand, own.single, PLAYER_MAHS_DISABLED);
}

void CCMahLogic::TestCombs(const std::vector<TCOMB>& combs)
{
    if (combs.size() == 1)
        TestComb(combs.front());
    else if (!combs.empty())
        ShowCombList(combs);
}

// A finger that goes down on the button points at it, too. The choice then takes the place of the
// buttons at once, so that the touch ends on neither.
void CCMahLogic::previewClaim(int32_t action)
{
    std::vector<TCOMB> combs;
    if (!IsGameing() || !getmj()->test_act_power(GetMySeatNo(), action, combs))
        return;
    if (combs.size() > 1)
        ShowActionPanel(false);
    TestCombs(combs);
}

void CCMahLogic::endPreview()
{
    ShowPlayerMahs(1, true, PLAYER_MAHS_DISABLED);
}

// --- Answers ---------------------------------------------------------------------------------

// Nothing happens, and the buttons stay, when no meld fits.
void CCMahLogic::claim(int32_t action)
{
    std::vector<TCOMB> combs;
    if (!check() || !getmj()->test_act_power(GetMySeatNo(), action, combs) || combs.empty())
        return;
    ShowActionPanel(false);
    if (combs.size() == 1)
        SendAction(combs.front());
    else
        ShowCombList(combs);
}

// Whoever taps twice has read only the question before, also when the same buttons ask a new one.
void CCMahLogic::restOffers()
{
    constexpr FLOAT kSeconds = 0.3f;
    m_offerRest.StopTickCount();
    m_offerRest.SetTimer(kSeconds);
    m_isTooEarly = m_offerRest.IsRunning();
}

// A touch counts by its beginning.
bool CCMahLogic::isTooEarly(uint32_t command, uint32_t wparam, const std::string& key)
{
    if (command == GCMD_MAH_OUT) // the tile may have been raised before his turn
        return key == kOwnMahs && wparam != OUT_BY_DRAG && m_offerRest.IsRunning();
    if (!key.starts_with("KW_ACT_BTN_"))
        return false;
    if (command == GCMD_MOUSE_ENTER || (command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN))
        m_isTooEarly = m_offerRest.IsRunning();
    return m_isTooEarly;
}

void CCMahLogic::hideOffers()
{
    ShowCombList(false);
    ShowActionPanel(false);
}

void CCMahLogic::OnBtnWaitClick()
{
    hideOffers();
    SendTWait();
}

void CCMahLogic::OnBtnHuClick()
{
    hideOffers();
    SendHu();
}

void CCMahLogic::OnBtnCancelClick()
{
    hideOffers();
    SendCancel();
}

void CCMahLogic::OnBtnCombCancel()
{
    ShowCombList(false);
    ShowActionPanel(true);
}

void CCMahLogic::OnCombListCommand(uint32_t event, const TCOMB_C& shown)
{
    if (!IsGameing())
        return;
    const TCOMB comb = m_tiles.COMBC_COMB(shown);
    switch (event) {
    case GCMD_MOUSE_ENTER:
        return TestComb(comb);
    case GCMD_MOUSE_LEAVE:
        ShowPlayerMahs(1, true, PLAYER_MAHS_SHOW);
        return updateOutButton(); // no tile is raised any more
    case GCMD_MOUSE_LBUTTON:
        hideOffers();
        return SendAction(comb);
    }
}

// --- Discards --------------------------------------------------------------------------------

void CCMahLogic::enableDiscards(bool enable)
{
    m_mayDiscard = enable;
    SetEnableOut(kOwnMahs, enable);
    showTurn();
    updateOutButton();
}

// It plays the raised tile, so it rests while there is none.
void CCMahLogic::updateOutButton()
{
    SetEnabled("KW_BTN_OUT", m_mayDiscard && isTileRaised());
}

bool CCMahLogic::isTileRaised()
{
    ClientInterface::EVENT::BASIC::EventRequestPlayerMahsData own{};
    if (!RequestPlayerMahsData(kOwnMahs, own) || own.filled != 1)
        return false;
    const auto isRaised = [](const auto& mah) { return mah.chosen != 0; };
    return std::ranges::any_of(std::span(own.hand).first(own.handCount), isRaised) ||
           std::ranges::any_of(std::span(own.single.mahs).first(own.single.count), isRaised);
}

void CCMahLogic::OnBtnOut()
{
    OutChosenMahs();
}

void CCMahLogic::OnSelfMahClick(MahCode mah, uint8_t gesture)
{
    countDiscard(mah, gesture);
    enableDiscards(false);
    SendPlay(mah);
}

void CCMahLogic::countDiscard(MahCode mah, uint8_t gesture) const
{
    if (!check() || gesture == OUT_BY_KEY)
        return;
    const bool isTouch = gesture == OUT_BY_TOUCH;
    CDataCollect& collect = *CDataCollect::sharedData();
    DataAcq::add_dataacq(14, isTouch ? 7 : 6);
    if (getmr()->ishua(mah))
        collect.pushTimes(isTouch ? "双击补花" : "拖拽补花");
    else
        collect.pushTimes(isTouch ? "双击出牌" : "拖拽出牌0");
    if (getfw()->IsOnlineGame())
        collect.pushTimePoint2("出牌");
}
