/*
 * Builds the entries of two panels by copying controls of the layout. For rooms, the buttons are
 * made and arranged first, and then their texts and marks are created on them. For tables, the
 * table copies come first, then the seats as their children, then the names and faces on the
 * seats. The vectors of names and faces run parallel to the entries, so one index serves for all
 * of them.
 */
#include "SitePanel.h"

#include <algorithm>

// ---- Rooms

void uiSitePanel::SetRoomCount(UINT count)
{
    if (m_rooms > 0)
        return;
    m_rooms = count;
    CreateButtons(count);
    // The parts made below are given the entries to stand on, so those must exist and have their
    // places by now.
    Arrange();
    m_captions.Create(GetEntries(), "SiteCaption");
    m_names.Create(GetEntries(), "SiteName");
    m_infos.Create(GetEntries(), "SiteInfo");
    m_logos.Create(GetEntries(), "MaxLogo");
    for (GUI* logo : m_logos.GetAll())
        if (logo)
            logo->SetRender(FALSE);
    CreateSign();
}

void uiSitePanel::ClearSiteUI()
{
    RemoveEntries();
    m_captions.Clear();
    m_names.Clear();
    m_infos.Clear();
    m_logos.Clear();
    // Lets SetRoomCount work again, which does nothing while this is above 0.
    m_rooms = 0;
}

void uiSitePanel::ArrangeButton(UINT index)
{
    GUI* entry = GetButton(index);
    if (!entry)
        return;
    m_captions.Place(index, *entry);
    m_names.Place(index, *entry);
    m_infos.Place(index, *entry);
    m_logos.Place(index, *entry);
}

void uiSitePanel::ShowSignGuis(bool show)
{
    for (GUI* dot : GetSigns())
        dot->SetRender(show);
}

// ---- Tables

void uiRoomPanel::addModel(Models& models, UINT seat, GUI* control)
{
    // emplace keeps what is already there, so a second control for the same seat is ignored.
    if (control)
        models.emplace(seat, control);
}

const EntryTemplate* uiRoomPanel::modelOf(const Models& models, size_t entry) const
{
    // With 4 seats to a table, entry 6 is seat 2 of table 1. m_seats must not be 0 here.
    auto model = models.find(static_cast<UINT>(entry % m_seats));
    if (model == models.end())
        model = models.find(0);
    return model == models.end() ? nullptr : &model->second;
}

// Takes no touches, and has the size of its picture whatever the template's scale is.
template <class Control>
Control* uiRoomPanel::copy(const EntryTemplate* model, GUI& parent, const char* caption)
{
    Control* part = model ? model->Copy<Control>(parent, caption) : nullptr;
    if (part) {
        part->SetCapture(FALSE);
        part->SetScale(1);
        model->Place(*part, parent);
    }
    return part;
}

template <class Control>
void uiRoomPanel::addParts(std::vector<Control*>& parts, const Models& models, const char* caption)
{
    while (parts.size() < GetButtonCount()) {
        const size_t entry = parts.size();
        // A null is stored too when there is no template, or the later parts would slip to the
        // wrong seat.
        parts.push_back(copy<Control>(modelOf(models, entry), *GetEntries()[entry], caption));
    }
}

UINT uiRoomPanel::SetTableCount(UINT seatsPerTable, UINT tableCount)
{
    constexpr UINT kMostSeats = INT16_MAX; // a tap reports its entry in 16 bits
    m_seats = seatsPerTable;
    // With 4 seats to a table, at most 32767 / 4 = 8191 tables are added.
    if (seatsPerTable > 0)
        tableCount = std::min(tableCount, kMostSeats / seatsPerTable);
    for (UINT i = 0; i < tableCount; ++i) {
        GUI* table = copy<GUI>(&m_table, *this, "Table");
        if (!table)
            return 0;
        m_tables.push_back(table);
    }
    CreateButtons(seatsPerTable * tableCount);
    Arrange();
    addParts(m_names, m_nameModels, "SiteText");
    addParts(m_faces, m_faceModels, "Face");
    return m_faceModels.empty() ? 0 : GetButtonCount();
}

BOOL uiRoomPanel::CreateButtons(UINT count)
{
    if (m_seats == 0) // there are no tables yet
        return FALSE;
    for (UINT i = 0; i < count; ++i) {
        // Counting goes on from the seats that exist: with 4 to a table and 8 made, the next one
        // goes into table 2.
        const size_t seat = GetButtonCount();
        GUI* table = GetTable(static_cast<UINT>(seat / m_seats));
        auto* button =
            table ? copy<uiButton>(modelOf(m_seatModels, seat), *table, "BrowseBtn") : nullptr;
        if (!button)
            return FALSE;
        TakeEntry(*button);
    }
    return TRUE;
}

// Places the tables. The seats are their children and move with them.
BOOL uiRoomPanel::Arrange()
{
    if (m_tables.empty())
        return FALSE;
    const SIZE window = GetWindow();
    const SIZE size = m_tables.front()->GetSize();
    POINT place = GetStart();
    for (GUI* table : m_tables) {
        table->SetStartPos(place);
        place.y += GetDistance().y;
        // Fills a column downwards, then starts the next. In a window 400 high, tables of 100 at a
        // distance of 150 from 0 stand at 0, 150 and 300; 450 is beyond 300, so the fourth begins
        // a new column.
        if (place.y > window.cy - size.cy) {
            place.y = GetStart().y;
            place.x += GetDistance().x;
        }
    }
    SetSize(std::max(place.x + size.cx, window.cx), window.cy);
    return TRUE;
}
