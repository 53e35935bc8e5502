/*
 * Lets the player pick tiles from a pool and ask the table for them as a hand, as a single tile or
 * as a wall. OnMsgSpecfData stores the pool in the table's data; OnMsgSpecfPower fetches it from
 * there, empties the choice and shows the buttons for the rights granted. A click moves one tile
 * between m_toSpecfMahs and m_specfMahs and redraws both. A button then takes the whole choice and
 * sends it, provided the game is at the step for that request.
 */
#include "CMahSpecf.h"

#include <utility>

namespace {

constexpr char kPool[] = "KW_TO_SPECF_MAH";
constexpr char kChosen[] = "KW_SPECF_MAH";

} // namespace

// --- The two views ---------------------------------------------------------------------------

void CCMahSpecf::ShowToSpecfMahs()
{
    if (!m_table.check())
        return;
    MahList kinds;
    CMahBaseFunc::somes_ones(m_toSpecfMahs, kinds);
    m_table.getmr()->ordermahs(kinds, m_table.getmd()->getgdd().jokerdata);
    m_table.Show("KW_TO_SPECF_PANEL");
    m_tiles.ShowOutMahs(kPool, kinds);
}

void CCMahSpecf::ShowSpecfMahs()
{
    if (m_table.check())
        m_tiles.ShowHandMahs(kChosen, m_specfMahs);
}

void CCMahSpecf::HideToSpecfUIs()
{
    for (const char* key : {"KW_TO_SPECF_PANEL", kPool, kChosen})
        m_table.SetRender(key, false);
}

// The end button belongs to this group and to the wall's, so hiding either group takes it away.
void CCMahSpecf::HideSpecfUIs()
{
    for (const char* key : {"KW_BTN_SPECF_HAND", "KW_BTN_SPECF_DF", "KW_BTN_SPECF_END"})
        m_table.SetRender(key, false);
}

void CCMahSpecf::HideSpecfWallUIs()
{
    for (const char* key : {"KW_BTN_SPECF_REQ", "KW_BTN_SPECF_WALL", "KW_BTN_SPECF_END"})
        m_table.SetRender(key, false);
}

void CCMahSpecf::hide()
{
    HideToSpecfUIs();
    HideSpecfUIs();
    HideSpecfWallUIs();
}

// During play the player may ask for the pool again.
void CCMahSpecf::close()
{
    hide();
    if (m_table.isAtStep(STEP_PLAY_MAH))
        m_table.SetRender("KW_BTN_SPECF_REQ", true);
}

// --- What the table offers -------------------------------------------------------------------

void CCMahSpecf::OnMsgSpecfData(const msgSpecfData& message)
{
    constexpr uint32_t MAGENTA = 0xffff00ff;
    m_table.getfw()->ShowChat(MAGENTA, "做牌中。。。", 0);
    m_table.getmd()->set_to_specfs(message.tiles.get());
}

void CCMahSpecf::OnMsgSpecfPower(const msgSpecfPower& message)
{
    if (message.rights == 0) {
        hide();
        return;
    }
    m_table.getmd()->get_to_specfs(m_toSpecfMahs);
    m_specfMahs.clear();
    if (message.rights & (SPECF_HAND | SPECF_DANFANG | SPECF_WALL)) {
        ShowToSpecfMahs();
        ShowSpecfMahs();
        m_table.SetRender("KW_BTN_SPECF_END", true);
    }
    if (message.rights & SPECF_HAND)
        m_table.SetRender("KW_BTN_SPECF_HAND", true);
    if (message.rights & SPECF_DANFANG)
        m_table.SetRender("KW_BTN_SPECF_DF", true);
    if (message.rights & SPECF_WALL) {
        m_table.SetRender("KW_BTN_SPECF_REQ", false);
        m_table.SetRender("KW_BTN_SPECF_WALL", true);
    }
    // Comes last and so wins over the wall: with SPECF_WALL and SPECF_REQUEST both set, the blocks
    // above show the wall and end buttons, and this one hides them again and brings back
    // KW_BTN_SPECF_REQ.
    if (message.rights & SPECF_REQUEST) {
        m_table.SetRender("KW_BTN_SPECF_REQ", true);
        m_table.SetRender("KW_BTN_SPECF_WALL", false);
        m_table.SetRender("KW_BTN_SPECF_END", false);
    }
    m_table.SetEnableOut(kPool, true);
    m_table.PushMovingMsg("您可以开始做牌了......");
}

void CCMahSpecf::OnMsgSpecfEnd(const msgSpecfEnd&)
{
    close();
    m_table.SetEnableOut(kPool, false);
}

// --- Clicks ----------------------------------------------------------------------------------

void CCMahSpecf::OnToSpecfMahClick(MahCode mah)
{
    if (!m_table.check())
        return;
    // At most get_first_count() - 1 tiles can be chosen. With a count of 14, a click is still
    // accepted when 12 are chosen, which makes 13, and the next one is refused.
    if (static_cast<int>(m_specfMahs.size()) >= m_table.getmd()->get_first_count() - 1) {
        m_table.PushMovingMsg("您选的手牌太多啦....");
        return;
    }
    // A tile that is not in the pool ends the click here; otherwise it would join the choice
    // without having left the pool.
    if (!CMahBaseFunc::delmah(m_toSpecfMahs, mah))
        return;
    CMahBaseFunc::addmah(m_specfMahs, mah);
    ShowToSpecfMahs();
    ShowSpecfMahs();
}

void CCMahSpecf::OnSpecfMahClick(MahCode mah)
{
    if (!CMahBaseFunc::delmah(m_specfMahs, mah))
        return;
    CMahBaseFunc::addmah(m_toSpecfMahs, mah);
    ShowToSpecfMahs();
    ShowSpecfMahs();
}

// The chosen tiles. They are not put back into the pool.
MahList CCMahSpecf::takeSpecfMahs()
{
    // The member is emptied before the redraw, so that the view shows no chosen tiles.
    const MahList chosen = std::exchange(m_specfMahs, {});
    ShowSpecfMahs();
    return chosen;
}

void CCMahSpecf::OnBtnSpecfHand()
{
    if (m_specfMahs.empty()) {
        m_table.PushMovingMsg("请选择要做的手牌....");
    } else if (m_table.check() && m_specfMahs.size() >= m_table.getmd()->get_first_count()) {
        m_table.PushMovingMsg("您选的手牌太多啦....");
    } else {
        m_table.SetRender("KW_BTN_SPECF_HAND", false);
        SendSpecfHand(takeSpecfMahs());
    }
}

void CCMahSpecf::OnBtnSpecfDF()
{
    if (m_specfMahs.empty()) {
        m_table.PushMovingMsg("请选择要做的单放牌....");
    } else if (m_specfMahs.size() != 1) {
        m_table.PushMovingMsg("有且只有选择一张麻将子时才能做单放....");
    } else {
        m_table.SetRender("KW_BTN_SPECF_DF", false);
        // Exactly one tile is chosen here, so front() has something to give.
        SendSpecfDf(takeSpecfMahs().front());
    }
}

// Unlike the hand, the wall has no upper limit here, and its button stays shown after sending.
void CCMahSpecf::OnBtnSpecfWall()
{
    if (m_specfMahs.empty())
        m_table.PushMovingMsg("请选择要做的牌墙....");
    else
        SendSpecfWall(takeSpecfMahs());
}

void CCMahSpecf::OnBtnSpecfReq()
{
    // Both lists are dropped without a redraw; the next OnMsgSpecfPower that grants a right
    // fetches the pool again.
    m_toSpecfMahs.clear();
    m_specfMahs.clear();
    SendSpecfReq();
}

void CCMahSpecf::OnBtnSpecfEnd()
{
    // The controls close at once, without waiting for the table's answer; OnMsgSpecfEnd closes
    // them in the same way.
    close();
    SendSpecfEnd();
}

// --- Requests --------------------------------------------------------------------------------

bool CCMahSpecf::mayAskAt(int32_t step) const
{
    return !m_table.IsSelfLooker() && m_table.isAtStep(step);
}

void CCMahSpecf::SendSpecfReq()
{
    if (mayAskAt(STEP_PLAY_MAH))
        m_table.SendStreamPacket(msgSpecfReq{.seat = m_table.ownSeat()});
}

void CCMahSpecf::SendSpecfHand(const MahList& mahs)
{
    // A hand is asked for at STEP_SPECF_MAH, a wall at STEP_PLAY_MAH. For both, an empty list is
    // not sent.
    if (!mayAskAt(STEP_SPECF_MAH) || mahs.empty())
        return;
    msgSpecfHand message{.seat = m_table.ownSeat()};
    message.tiles.set(mahs);
    m_table.SendStreamPacket(message);
}

void CCMahSpecf::SendSpecfDf(MahCode mah)
{
    if (mayAskAt(STEP_SPECF_MAH))
        m_table.SendStreamPacket(msgSpecfDanFang{.seat = m_table.ownSeat(), .tile = mah});
}

void CCMahSpecf::SendSpecfWall(const MahList& mahs)
{
    if (!mayAskAt(STEP_PLAY_MAH) || mahs.empty())
        return;
    msgSpecfWall message;
    message.tiles.set(mahs);
    m_table.SendStreamPacket(message);
}

void CCMahSpecf::SendSpecfEnd()
{
    // Ending is allowed at either step, since the hand and the single tile belong to one and the
    // wall to the other.
    if (mayAskAt(STEP_SPECF_MAH) || mayAskAt(STEP_PLAY_MAH))
        m_table.SendStreamPacket(msgSpecfEnd{.seat = m_table.ownSeat()});
}
