/*
 * Builds a list of notices of differing heights, one at a time, from copies of text and background
 * templates. InsertAnnounce makes a button, fills and measures it, and Arrange then puts it below
 * the earlier ones and resizes the panel. m_announces runs parallel to the buttons of uiBrowse, so
 * an index means the same entry in both, and the heights stored there give the places.
 */
#include "AnnouncePanel.h"

void uiAnnouncePanel::SetLPAnnounceBack(uiStyleCtrl* back)
{
    if (back)
        m_backs.emplace_back(back);
}

const EntryTemplate* uiAnnouncePanel::backOf(UINT index) const
{
    // With two backgrounds, entries 0, 1 and 2 take backgrounds 0, 1 and 0. ArrangeButton asks
    // again by index, so add the backgrounds before the first entry.
    return m_backs.empty() ? nullptr : &m_backs[index % m_backs.size()];
}

uiAnnouncePanel::AnInfo uiAnnouncePanel::GetTextAnnounce(UINT index) const
{
    if (index >= m_announces.size())
        return {};
    const Entry& entry = m_announces[index];
    return {entry.back, entry.texts[0], entry.texts[1], entry.texts[2]};
}

BOOL uiAnnouncePanel::InsertAnnounce(const char* head, const char* info, const char* end)
{
    return (head || info) && CreateAnnounce({head, info, end}) &&
           ArrangeButton(GetButtonCount() - 1);
}

BOOL uiAnnouncePanel::CreateAnnounce(const std::array<const char*, kTexts>& texts)
{
    if ((!m_texts[0] && !m_texts[1]) || !CreateButton())
        return FALSE;
    GUI& button = *GetEntries().back();
    Entry entry;
    if (const EntryTemplate* back = backOf(GetButtonCount() - 1))
        entry.back = back->Copy<uiStyleCtrl>(button, "AnnounceBack");
    constexpr std::array kCaptions{"AnnounceHead", "AnnounceInfo", "AnnounceEnd"};
    for (size_t i = 0; i < kTexts; ++i) {
        if (!texts[i] || !*texts[i])
            continue;
        entry.texts[i] = m_texts[i].Copy<uiBMText>(button, kCaptions[i]);
        if (!entry.texts[i])
            continue;
        // As wide as the template, and as high as it needs to be.
        entry.texts[i]->SetDimensions({entry.texts[i]->GetDimensions().cx, 0});
        entry.texts[i]->SetText(texts[i], 0);
    }
    button.SetSize(button.GetGuiW(), heightOf(entry));
    entry.height = button.GetGuiH(); // without a text, that of the template
    if (entry.back)
        entry.back->SetSize(button.GetGuiW(), button.GetGuiH());
    // Has to come before Arrange, which places the last element.
    m_announces.push_back(entry);
    return Arrange();
}

// The texts with their offsets, and the first offset once more below the last text.
LONG uiAnnouncePanel::heightOf(const Entry& entry) const
{
    // Offsets of 10 and 5 with text heights of 20 and 40 give 10 + 20 + 5 + 40, and 10 again as
    // the margin: 85.
    LONG height = 0;
    LONG margin = 0;
    for (size_t i = 0; i < kTexts; ++i) {
        if (!entry.texts[i])
            continue;
        const LONG offset = m_texts[i].GetOffset().y;
        height += offset + entry.texts[i]->GetGuiH();
        if (margin == 0)
            margin = offset;
    }
    return height + margin;
}

BOOL uiAnnouncePanel::ArrangeButton(UINT index)
{
    if (index >= m_announces.size())
        return FALSE;
    GUI& button = *GetButton(index);
    const Entry& entry = m_announces[index];
    if (entry.back)
        backOf(index)->Place(*entry.back, button);
    LONG above = 0;
    for (size_t i = 0; i < kTexts; ++i) {
        if (!entry.texts[i])
            continue;
        m_texts[i].Place(*entry.texts[i], button, above);
        // The same sum as in heightOf. Change both together, or the texts no longer fit their
        // button.
        above += m_texts[i].GetOffset().y + entry.texts[i]->GetGuiH();
    }
    return TRUE;
}

LONG uiAnnouncePanel::GetStartPosByIndex(size_t index) const
{
    // The distance is the gap between two entries here, while uiBrowse::Arrange counts it from
    // start to start. With start 0, distance 10 and heights 50 and 70, index 2 gives 140. The
    // index may equal the number of entries, but not exceed it.
    LONG start = GetStart().y;
    for (size_t i = 0; i < index; ++i)
        start += m_announces[i].height + GetDistance().y;
    return start;
}

BOOL uiAnnouncePanel::Arrange()
{
    if (m_announces.empty())
        return FALSE;
    const size_t newest = m_announces.size() - 1;
    GUI& button = *GetButton(static_cast<UINT>(newest));
    const POINT place{GetStart().x, GetStartPosByIndex(newest)};
    if (newest > 0)
        AddLine("HorLine", m_line, place);
    button.SetStartPos(place);
    button.BringToBottom();
    SizeToRows(GetStartPosByIndex(newest + 1));
    return TRUE;
}
