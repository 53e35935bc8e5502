/*
 * Moves tiles between a pool and a choice and sends the choice to the table. OnMsgSpecfData stores
 * the offered tiles in the model, and OnMsgSpecfPower copies them to m_toSpecfMahs, empties
 * m_specfMahs and shows the buttons for the rights given. Each click moves one tile from one list
 * to the other and redraws both views. The buttons send what is in m_specfMahs and empty it
 * through takeSpecfMahs.
 */
#include "MahLogic.h"

#include <utility>

// Test tables let a player choose the tiles of a hand, the extra tile or the next tiles of the
// wall from a pool, one click each.

namespace {

// The view of m_toSpecfMahs, while kChosen is that of m_specfMahs.
constexpr char kPool[] = "KW_TO_SPECF_MAH";
constexpr char kChosen[] = "KW_SPECF_MAH";

} // namespace

// --- The two views ---------------------------------------------------------------------------

void CCMahLogic::ShowToSpecfMahs()
{
    if (!check())
        return;
    // The ordering is done on this separate list and not on m_toSpecfMahs.
    MahList kinds;
    somes_ones(m_toSpecfMahs, kinds);
    getmr()->ordermahs(kinds, getmd()->getgdd().jokerdata);
    Show("KW_TO_SPECF_PANEL");
    m_tiles.ShowOutMahs(kPool, kinds);
}

void CCMahLogic::ShowSpecfMahs()
{
    if (check())
        m_tiles.ShowHandMahs(kChosen, m_specfMahs);
}

// Only the views go; both lists keep their tiles.
void CCMahLogic::HideToSpecfUIs()
{
    for (const char* key : {"KW_TO_SPECF_PANEL", kPool, kChosen})
        SetRender(key, false);
}

// The end button is also in HideSpecfWallUIs, since choosing a hand and choosing a wall share it.
void CCMahLogic::HideSpecfUIs()
{
    for (const char* key : {"KW_BTN_SPECF_HAND", "KW_BTN_SPECF_DF", "KW_BTN_SPECF_END"})
        SetRender(key, false);
}

void CCMahLogic::HideSpecfWallUIs()
{
    for (const char* key : {"KW_BTN_SPECF_REQ", "KW_BTN_SPECF_WALL", "KW_BTN_SPECF_END"})
        SetRender(key, false);
}

// During play the player may ask for the pool again.
void CCMahLogic::closeSpecf()
{
    HideToSpecfUIs();
    HideSpecfUIs();
    HideSpecfWallUIs();
    // Has to follow HideSpecfWallUIs, which hides this same button.
    if (isAtStep(STEP_PLAY_MAH))
        SetRender("KW_BTN_SPECF_REQ", true);
}

// --- What the table offers -------------------------------------------------------------------

void CCMahLogic::OnMsgSpecfData(const msgSpecfData& message)
{
    constexpr uint32_t MAGENTA = 0xffff00ff;
    getfw()->ShowChat(MAGENTA, "做牌中。。。", 0);
    // Nothing is shown yet: OnMsgSpecfPower reads the tiles back from the model, so this message
    // has to come before it.
    getmd()->set_to_specfs(message.tiles.get());
}

void CCMahLogic::OnMsgSpecfPower(const msgSpecfPower& message)
{
    // One bit for each right, so they can be combined: 5 is 1 + 4, a hand and the wall.
    enum Right : uint8_t { HAND = 1, DANFANG = 2, WALL = 4, REQUEST = 8 };
    // Without rights all of it is hidden, the request button too, which closeSpecf would bring
    // back during play.
    if (message.rights == 0) {
        HideToSpecfUIs();
        HideSpecfUIs();
        HideSpecfWallUIs();
        return;
    }
    // Each grant starts afresh with the model's tiles and an empty choice.
    getmd()->get_to_specfs(m_toSpecfMahs);
    m_specfMahs.clear();
    if (message.rights & (HAND | DANFANG | WALL)) {
        ShowToSpecfMahs();
        ShowSpecfMahs();
        SetRender("KW_BTN_SPECF_END", true);
    }
    if (message.rights & HAND)
        SetRender("KW_BTN_SPECF_HAND", true);
    if (message.rights & DANFANG)
        SetRender("KW_BTN_SPECF_DF", true);
    if (message.rights & WALL) {
        SetRender("KW_BTN_SPECF_REQ", false);
        SetRender("KW_BTN_SPECF_WALL", true);
    }
    // Comes last, so its settings win. Rights of 12, 8 + 4, end with the request button shown and
    // the wall and end buttons hidden.
    if (message.rights & REQUEST) {
        SetRender("KW_BTN_SPECF_REQ", true);
        SetRender("KW_BTN_SPECF_WALL", false);
        SetRender("KW_BTN_SPECF_END", false);
    }
    SetEnableOut(kPool, true);
    PushMovingMsg("您可以开始做牌了......");
}

void CCMahLogic::OnMsgSpecfEnd(const msgSpecfEnd&)
{
    closeSpecf();
    SetEnableOut(kPool, false);
}

// --- Clicks ----------------------------------------------------------------------------------

void CCMahLogic::OnToSpecfMahClick(MahCode mah)
{
    if (!check())
        return;
    // The choice stops one short of the first count: if that is 14, a 13th tile is still taken and
    // the next is refused. The limit holds for a wall as well.
    if (static_cast<int>(m_specfMahs.size()) >= getmd()->get_first_count() - 1) {
        PushMovingMsg("您选的手牌太多啦....");
        return;
    }
    // A tile is added only after it was found in the pool, so a click can't create one.
    if (!delmah(m_toSpecfMahs, mah))
        return;
    addmah(m_specfMahs, mah);
    ShowToSpecfMahs();
    ShowSpecfMahs();
}

void CCMahLogic::OnSpecfMahClick(MahCode mah)
{
    // The reverse move needs no check() of its own, as both Show methods make it themselves.
    if (!delmah(m_specfMahs, mah))
        return;
    addmah(m_toSpecfMahs, mah);
    ShowToSpecfMahs();
    ShowSpecfMahs();
}

// The chosen tiles. They are not put back into the pool.
MahList CCMahLogic::takeSpecfMahs()
{
    // Takes the tiles and empties the member in one step, so the redraw below shows an empty
    // choice.
    const MahList chosen = std::exchange(m_specfMahs, {});
    ShowSpecfMahs();
    return chosen;
}

void CCMahLogic::OnBtnSpecfHand()
{
    if (m_specfMahs.empty()) {
        PushMovingMsg("请选择要做的手牌....");
    } else if (check() && m_specfMahs.size() >= getmd()->get_first_count()) {
        PushMovingMsg("您选的手牌太多啦....");
    } else {
        // Stays hidden until OnMsgSpecfPower grants the right again.
        SetRender("KW_BTN_SPECF_HAND", false);
        SendSpecfHand(takeSpecfMahs());
    }
}

void CCMahLogic::OnBtnSpecfDF()
{
    if (m_specfMahs.empty()) {
        PushMovingMsg("请选择要做的单放牌....");
    } else if (m_specfMahs.size() != 1) {
        PushMovingMsg("有且只有选择一张麻将子时才能做单放....");
    } else {
        SetRender("KW_BTN_SPECF_DF", false);
        // The tests above leave exactly one tile, so front() has something to give.
        SendSpecfDf(takeSpecfMahs().front());
    }
}

void CCMahLogic::OnBtnSpecfWall()
{
    // The wall button isn't hidden after sending, so further tiles can be chosen and sent.
    if (m_specfMahs.empty())
        PushMovingMsg("请选择要做的牌墙....");
    else
        SendSpecfWall(takeSpecfMahs());
}

void CCMahLogic::OnBtnSpecfReq()
{
    // Both lists are emptied without a redraw; the next grant fills the pool again.
    m_toSpecfMahs.clear();
    m_specfMahs.clear();
    SendSpecfReq();
}

void CCMahLogic::OnBtnSpecfEnd()
{
    // The views close at once, without waiting for OnMsgSpecfEnd.
    closeSpecf();
    SendSpecfEnd();
}
