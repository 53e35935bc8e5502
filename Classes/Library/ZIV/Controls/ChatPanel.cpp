/*
 * Two panels built on the entries of uiBrowse. The chat panel makes an entry per line, puts a text
 * or picture on it and places only the newest; once full, it turns the lists round by one instead
 * of making more. The emotion panel makes all its entries at once, places them in order and gives
 * each icon its own frame.
 */
#include "ChatPanel.h"

#include <algorithm>

// ---- Lines

BOOL uiChatPanel::SetChatMaxCount(UINT count)
{
    // A count of 0 leaves the number of lines open, so a later call can still set it.
    if (m_maximum > 0)
        return FALSE;
    m_maximum = count;
    return TRUE;
}

uiBMText* uiChatPanel::GetTextChat(UINT index) const
{
    return dynamic_cast<uiBMText*>(GetGuiEmotion(index));
}

BOOL uiChatPanel::createLine()
{
    // From here on the new entry is the last one in GetEntries().
    if ((!m_text && !m_emotion) || !CreateButton())
        return FALSE;
    GUI& entry = *GetEntries().back();
    GUI* item = nullptr;
    if (m_text)
        item = m_text.Add<uiBMText>(entry, "Chat");
    else if ((item = m_emotion.Add<GUI>(entry, "BrowseBtn")))
        item->GoAniFrame(static_cast<LONG>(GetButtonCount()) - 1, TRUE, FALSE);
    // Null goes in too: m_items and the entries share one index.
    m_items.push_back(item);
    return Arrange() && item;
}

BOOL uiChatPanel::InsertChat(const char* text)
{
    if (!text)
        return FALSE;
    if (m_maximum > 0 && GetButtonCount() == m_maximum) {
        // All move up by one place; the first takes the last.
        const std::vector<GUI*>& lines = GetEntries();
        // Kept before the loop, which overwrites it. With lines at y 0, 20 and 40, the last two
        // move to 0 and 20 and the first goes to 40.
        const POINT last = lines.back()->GetStartPos();
        for (size_t i = lines.size() - 1; i > 0; --i)
            lines[i]->SetStartPos(lines[i - 1]->GetStartPos());
        lines.front()->SetStartPos(last);
        RotateEntries();
        // Has to turn together with the entries, or an index would give the item of another line.
        std::ranges::rotate(m_items, m_items.begin() + 1);
    } else if (!createLine()) {
        return FALSE;
    }
    const UINT newest = GetButtonCount() - 1;
    if (uiBMText* line = GetTextChat(newest))
        line->SetText(text, 0);
    // Comes after SetText, as the place depends on the size of the text.
    ArrangeButton(newest);
    return TRUE;
}

BOOL uiChatPanel::ArrangeButton(UINT index)
{
    GUI* item = GetGuiEmotion(index);
    if (!item)
        return FALSE;
    (m_text ? m_text : m_emotion).Place(*item, *GetButton(index));
    return TRUE;
}

BOOL uiChatPanel::Arrange()
{
    const std::vector<GUI*>& lines = GetEntries();
    if (lines.empty())
        return FALSE;
    GUI* newest = lines.back();
    if (lines.size() == 1) {
        newest->SetStartPos(GetStart());
        SizeToRows(0);
        return TRUE;
    }
    // The newest is already in the list, so the last but one is the line to go on from.
    POINT place = lines[lines.size() - 2]->GetStartPos();
    // Read before NextInRow moves place on.
    const bool firstRow = place.y == GetStart().y;
    if (NextInRow(place))
        AddLine("HorLine", m_rowLine, place);
    else if (m_emotion && firstRow)
        AddLine("VerLine", m_columnLine, place);
    newest->SetStartPos(place);
    newest->BringToBottom();
    SizeToRows(place.y + lines.front()->GetGuiH());
    return TRUE;
}

// ---- Emotions

void uiEmotionPanel::SetLPEmotion(GUI* emotion)
{
    if (!emotion)
        return;
    m_icons.SetTemplate(emotion);
    SetEmotionCount(emotion->GetAniFrameTotal());
}

void uiEmotionPanel::SetEmotionCount(UINT count)
{
    if (m_count > 0)
        return;
    m_count = count;
    CreateButtons(count);
    // The entries must exist and be placed before the icons are made on them.
    Arrange();
    m_icons.Create(GetEntries(), "Emotion");
    for (UINT i = 0; i < GetButtonCount(); ++i)
        if (GUI* icon = GetEmotionLogo(i)) {
            icon->SetCaption(("Emotion[" + std::to_string(i) + "]").c_str());
            icon->GoAniFrame(static_cast<LONG>(i), TRUE, FALSE);
        }
    CreateSign();
}

void uiEmotionPanel::ArrangeButton(UINT index)
{
    if (GUI* icon = GetEmotionLogo(index)) {
        icon->SetRender(TRUE);
        m_icons.Place(index, *GetButton(index));
    }
}

BOOL uiEmotionPanel::Arrange()
{
    const std::vector<GUI*>& entries = GetEntries();
    if (entries.empty())
        return FALSE;
    POINT place = GetStart();
    for (GUI* entry : entries) {
        // The first entry stands at the start itself; the others each go one step further.
        if (entry != entries.front())
            NextInRow(place);
        entry->SetStartPos(place);
    }
    SizeToRows(place.y + entries.front()->GetGuiH());
    return TRUE;
}
