/*
 * Connects compound controls with the parts that a layout declares for them, and adds what the
 * layout alone cannot settle. Each CreateChildren lets its base build the children first, then
 * looks the parts up by fixed keys and hands them to the control; the base's result is returned
 * whatever the lookups find. Scroll bar and list box also correct themselves after the layout has
 * arranged them, and turn keys of the TV remote into moves of the thumb or of the focused row.
 */
#include "GeneralBinders.h"

#include "BaseFunc.h"

// ---- Containers

BOOL CCfgBuffer::Arrange()
{
    // The binder's pass comes second, so it has the last word on where the children stand.
    uiBuffer::Arrange();
    return CBinder::Arrange();
}

// ---- Numbers

void CCfgNumber::SetUpControl()
{
    CreateEx(GetCfg()->GetRes().c_str());
    EmptyControlBinder::SetUpControl();
}

// ---- Clock and message box

BOOL CCfgClock::CreateChildren()
{
    const BOOL created = ControlBinder::CreateChildren();
    SetLeftNum(FindPart<uiNumber>("KW_LEFT_NUM"));
    SetRightNum(FindPart<uiNumber>("KW_RIGHT_NUM"));
    SetBlinkBack(FindPart<GUI>("KW_BLINK_BACK"));
    SetAspect(FindPart<GUI>("KW_ASPECT"));
    return created;
}

BOOL CCfgMessageBox::CreateChildren()
{
    const BOOL created = ControlBinder::CreateChildren();
    SetLPOK(FindPart<uiButton>("KW_MESSAGE_BOX_OK"));
    SetLPCancel(FindPart<uiButton>("KW_MESSAGE_BOX_CANCEL"));
    SetLPClose(FindPart<uiButton>("KW_MESSAGE_BOX_CLOSE"));
    SetLPOutText(FindPart<uiBMText>("KW_MESSAGE_BOX_OUTTEXT"));
    return created;
}

// Closed before the host hears of the click: he may show the box again with his next question.
LRESULT CCfgMessageBox::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    // The answer of the box is dropped; the caller gets the binder's.
    uiMessageBox::OnChildCommand(sender, id, wparam, lparam);
    return CBinder::OnChildCommand(sender, id, wparam, lparam);
}

// ---- Scroll bar

BOOL CCfgScrollBar::CreateChildren()
{
    const BOOL created = TVKeyBinder::CreateChildren();
    SetLPLast(FindPart<uiButton>("KW_SCROLL_BTN_LAST"));
    SetLPMove(FindPart<uiButton>("KW_SCROLL_BTN_MOVE"));
    SetLPNext(FindPart<uiButton>("KW_SCROLL_BTN_NEXT"));
    // The two scroll attributes have no setter in their table, so their first values reach the
    // control here.
    applyRange();
    return created;
}

// Page and line count from -128 to 127.
void CCfgScrollBar::applyRange()
{
    // The range is fixed at 100. A larger number wraps in the cast: a page of 200 would arrive as
    // -56.
    SetScrollRange(100, static_cast<int8_t>(GetRecord().Get<"ScrollPage">()),
                   static_cast<int8_t>(GetRecord().Get<"ScrollLine">()));
}

BOOL CCfgScrollBar::OnUpdateAttribute(const std::string& name, BOOL arrange)
{
    // SetScrollRange takes page and line together, so a change of either sets both again.
    if (name == "ScrollLine" || name == "ScrollPage")
        applyRange();
    return TVKeyBinder::OnUpdateAttribute(name, arrange);
}

// The layout knows nothing of the position.
BOOL CCfgScrollBar::ArrangeChildren()
{
    const BOOL arranged = TVKeyBinder::ArrangeChildren();
    // After the base, which has just put the thumb where the layout declares it.
    UpdateScrollBar();
    return arranged;
}

void CCfgScrollBar::moveThumb(LONG dx)
{
    // Plays a drag with the mouse: first the test, which gets the new place by pointer and may
    // change it, then the move and the drop. From x 300 a step of -20 asks for 280; y stays as it
    // was. These calls can end in code that removes the thumb or the bar itself, so both are held
    // by links and checked again before each further use.
    const Part<uiButton> thumb = GetThumb();
    if (!thumb)
        return;
    const GuiLink self(this);
    const tagPOINT start = thumb->GetWorldPos();
    tagPOINT place{start.x + dx, start.y};
    OnChildDragTest(thumb, &place, start);
    if (thumb)
        thumb->SetWorldPos(place);
    if (self)
        OnChildDragDrop(thumb);
    if (self)
        RefreshTVFocus();
}

// ---- List box

BOOL CCfgListBox::CreateChildren()
{
    const BOOL created = TVKeyBinder::CreateChildren();
    SetLPOpenButton(FindPart<uiButton>("KW_LIST_ITEM_OPEN"));
    SetLPHoverButton(FindPart<uiButton>("KW_LIST_ITEM_HOVER"));
    SetLPDeleteButton(FindPart<uiButton>("KW_LIST_ITEM_DELETE"));
    SetLPText(FindPart<uiBMText>("KW_LIST_ITEM_TEXT"));
    return created;
}

// The layout gives it the size that it has without rows.
BOOL CCfgListBox::ArrangeBinderEx()
{
    const BOOL arranged = TVKeyBinder::ArrangeBinderEx();
    if (GetItemCount() > 0)
        UpdateListRes();
    return arranged;
}

bool CCfgListBox::OnTVFocus()
{
    // Entered from above, the focus starts at the first row. An empty list answers false.
    m_nFocusIndex = 0;
    return GetItemCount() > 0;
}

void CCfgListBox::OnTVFocusFromBelow()
{
    // With five rows this is index 4.
    m_nFocusIndex = static_cast<BYTE>(GetItemCount() - 1);
}

void CCfgListBox::OnKeyUp()
{
    if (m_nFocusIndex == 0)
        LeaveTVFocus(TV_MOVE_UP);
    else
        MoveTVFocus(m_nFocusIndex - 1);
}

void CCfgListBox::OnKeyDown()
{
    // Adding to the index instead of subtracting from the count keeps this true for an empty list
    // as well, so the focus leaves it.
    if (m_nFocusIndex + 1u >= GetItemCount())
        LeaveTVFocus(TV_MOVE_DOWN);
    else
        MoveTVFocus(m_nFocusIndex + 1);
}

GUI* CCfgListBox::GetFocusGui()
{
    const uiItem* row = GetItem(m_nFocusIndex);
    // The row's hover button has the focus, not the row itself.
    return row ? row->GetHoverButton() : nullptr;
}

// ---- Player face

BOOL CCfgPlayerFace::CreateChildren()
{
    const BOOL created = ControlBinder::CreateChildren();
    SetLPInfo(FindPart<uiStyleCtrl>("KW_PF_INFO"));
    SetLPDefFace(FindPart<GUI>("KW_PF_DEFFACE"));
    SetLPTextName(FindPart<uiBMText>("KW_PF_TEXT_NAME"));
    SetLPTextID(FindPart<uiBMText>("KW_PINFO_TEXT_ID"));
    SetLPTextScore(FindPart<uiBMText>("KW_PF_TEXT_SCORE"));
    SetLPTextRank(FindPart<uiBMText>("KW_PF_TEXT_RANK"));
    SetLPTextBlog(FindPart<uiBMText>("KW_PF_TEXT_BLOG"));
    SetLPTextWinlost(FindPart<uiBMText>("KW_PF_TEXT_WINLOST"));
    SetLPTextEscape(FindPart<uiBMText>("KW_PF_TEXT_ESCAPE"));
    return created;
}

// The first controls with these keys: the layout declares its panel before the faces, whose cards
// have some of them too.
GUI* CCfgPlayerFace::FillInfoPanel()
{
    // A control of another kind under one of these keys gives null and counts as missing below.
    const auto text = [this](const char* key) {
        return dynamic_cast<uiBMText*>(FindGuiFromRoot(key));
    };
    const PlayerInfo& info = GetPlayerInfo();
    // The first operand widens the whole sum, so four large counts cannot overflow an int. With 6
    // wins, 3 losses and 1 draw the total is 10, and the rate is that of 6 in 10.
    const int64_t total = int64_t{info.wins} + info.losses + info.draws + info.escapes;
    const std::string rate = percentOf(info.wins, total);
    const std::string counts = GetFormatString("总%d 胜%d 负%d 平%d 逃%d", int(total), info.wins,
                                               info.losses, info.draws, info.escapes);
    // Holds pointers to the strings, so rate and counts have to live until the loop below is done.
    const std::pair<uiBMText*, const std::string*> texts[] = {
        {text("KW_PF_TEXT_NAME"), &info.name},     {text("KW_PINFO_TEXT_ID"), &info.id},
        {text("KW_PF_TEXT_SCORE"), &info.score},   {text("KW_PF_TEXT_WINLOST"), &rate},
        {text("KW_PINFO_TEXT_ALLROUNG"), &counts},
    };
    GUI* panel = FindGuiFromRoot("KW_PLAYER_INFO");
    GUI* face = FindGuiFromRoot("KW_PINFO_FACE");
    // Checked before the first text is set: the panel is filled completely or not touched.
    if (!panel || !face || std::ranges::any_of(texts, [](auto& entry) { return !entry.first; }))
        return nullptr;
    for (const auto& [control, words] : texts)
        control->SetText(words->c_str(), 0);
    face->GoAniFrame(info.frame, FALSE, FALSE);
    return panel;
}
