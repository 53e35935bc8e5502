/*
 * Fills two kinds of panel with one entry per item and attaches further controls to each entry.
 * The first count above 0 is final; later calls change nothing. Entries are created and arranged
 * before the names, times, infos and logos, which are made from the list of entries.
 */
#include "ActivityPanel.h"

#include "PushButton.h"

// ---- Activities

void uiActivityPanel::SetActivityCount(UINT count)
{
    if (m_count > 0)
        return;
    m_count = count;
    while (m_line && m_lines.size() < count) {
        auto* line = m_line.Copy<uiStyleCtrl>(*this, "DisLine");
        // A failed copy has to end the loop, as m_lines would never reach count.
        if (!line)
            break;
        line->SetSize(m_line.Get()->GetGuiW(), m_line.Get()->GetGuiH());
        m_lines.push_back(line);
    }
    CreateButtons(count);
    Arrange();
    m_names.Create(GetEntries(), "ActName");
    m_times.Create(GetEntries(), "ActTime");
    CreateSign();
}

void uiActivityPanel::ArrangeButton(UINT index)
{
    if (GUI* entry = GetButton(index)) {
        m_names.Place(index, *entry);
        m_times.Place(index, *entry);
    }
}

// The first entry leaves as much room above it as there is between two.
BOOL uiActivityPanel::Arrange()
{
    const std::vector<GUI*>& entries = GetEntries();
    if (entries.empty())
        return FALSE;
    const LONG height = entries.front()->GetGuiH();
    const LONG gap = GetDistance().y;
    POINT place{GetStart().x + GetDistance().x, GetStart().y};
    for (size_t i = 0; i < entries.size(); ++i) {
        place.y = NextCell(place.y, gap, height, GetWindow().cy, GetStart().y);
        entries[i]->SetStartPos(place);
        // The template's position is the offset from the entry: a template at 5,40 puts the line
        // of an entry at 20,100 to 25,140. There may be fewer lines than entries.
        if (i < m_lines.size() && m_line)
            m_lines[i]->SetStartPos(place.x + m_line.Get()->GetStartPosX(),
                                    place.y + m_line.Get()->GetStartPosY());
    }
    // place.y is now the top of the last entry: 100 with a gap of 10 and a height of 30 gives 145.
    SizeToRows(place.y + gap * 3 / 2 + height);
    return TRUE;
}

// ---- Sounds

BOOL uiSetSoundPanel::CreateButtons(UINT count)
{
    constexpr UINT kGroup = 1002;
    if (!GetEntryTemplate())
        return FALSE;
    for (UINT i = 0; i < count; ++i) {
        auto button = std::make_unique<uiPushButton>();
        // On failure this button is deleted, while those already added stay.
        if (!button->FromAnimate("PushButton", GetEntryTemplate()->GetResName().c_str(), nullptr))
            return FALSE;
        button->SetRadio(kGroup);
        AddEntry(std::move(button));
    }
    return TRUE;
}

void uiSetSoundPanel::SetSoundCount(UINT count)
{
    if (m_count > 0)
        return;
    m_count = count;
    CreateButtons(count);
    Arrange();
    m_infos.Create(GetEntries(), "SetSoundInfo");
    m_logos.Create(GetEntries(), "SoundLogo");
    CreateSign();
}

void uiSetSoundPanel::SetCheckSound(UINT index)
{
    // An index without a logo leaves the running animation alone.
    if (!m_logos.Get(index))
        return;
    for (GUI* logo : m_logos.GetAll()) {
        if (logo == m_logos.Get(index))
            logo->ReStartAni(-1, 1, FALSE, FALSE);
        else if (logo)
            logo->StopAni(FALSE);
    }
}
