#pragma once

#include "Browse.h"

#include <map>

// The rooms of one area, a card for each, in pages. A card is a button with two names, a line of
// information and a mark that the room is full; each is a copy of a control of the layout.
class uiSitePanel : public uiBrowse
{
    GUI_CLASS(uiSitePanel, uiBrowse)
public:
    uiSitePanel() : uiBrowse(SCROLL_HOR, SCROLL_PAGES) {}
    // Makes the cards, once. ClearSiteUI deletes them, and then it can be called again.
    void SetRoomCount(UINT count);
    void ClearSiteUI();
    // Places the parts of a card again. Call it when their texts have changed.
    void ArrangeButton(UINT index);
    void ShowSignGuis(bool show); // the row of dots, one for each page

    // The parts of a card. Null for one that the layout doesn't have.
    uiBMText* GetTextCaption(UINT index) const { return m_captions.Get(index); }
    uiBMText* GetTextName(UINT index) const { return m_names.Get(index); }
    uiBMText* GetTextInfo(UINT index) const { return m_infos.Get(index); }
    GUI* GetMaxLogo(UINT index) const { return m_logos.Get(index); } // of a full room

    void SetLPCaptionText(uiBMText* text) { m_captions.SetTemplate(text); }
    void SetLPNameText(uiBMText* text) { m_names.SetTemplate(text); }
    void SetLPInfoText(uiBMText* text) { m_infos.SetTemplate(text); }
    void SetLPMaxLogo(GUI* logo) { m_logos.ReplaceTemplate(logo); }

private:
    EntryParts<uiBMText> m_captions;
    EntryParts<uiBMText> m_names;
    EntryParts<uiBMText> m_infos;
    EntryParts<GUI> m_logos;
    UINT m_rooms = 0;
};

// The tables of a room. The entries of the panel are the seats of all tables, table after table.
class uiRoomPanel : public uiBrowse
{
    GUI_CLASS(uiRoomPanel, uiBrowse)
public:
    uiRoomPanel() : uiBrowse(SCROLL_HOR, SCROLL_CLAMPED) {}
    // Adds tables. Returns the number of seats, or 0 when the layout has no faces for them.
    UINT SetTableCount(UINT seatsPerTable, UINT tableCount);
    BOOL CreateButtons(UINT count) override;
    BOOL Arrange() override;

    // Null when there is none.
    uiBMText* GetTextCtrl(UINT seat, UINT table) const { return at(m_names, seat, table); }
    GUI* GetFace(UINT seat, UINT table) const { return at(m_faces, seat, table); }
    GUI* GetTable(UINT index) const { return index < m_tables.size() ? m_tables[index] : nullptr; }

    // The templates for each seat of a table. A seat without one takes that of seat 0. Only the
    // first call for a seat counts.
    void SetLPTableBtn(UINT seat, uiButton* button) { addModel(m_seatModels, seat, button); }
    void SetLPNameText(UINT seat, uiBMText* text) { addModel(m_nameModels, seat, text); }
    void SetLPFace(UINT seat, GUI* face) { addModel(m_faceModels, seat, face); }
    void SetLPTable(GUI* table) { m_table.Replace(table); }

private:
    using Models = std::map<UINT, EntryTemplate>;

    static void addModel(Models& models, UINT seat, GUI* control);
    const EntryTemplate* modelOf(const Models& models, size_t entry) const;
    template <class Control>
    static Control* copy(const EntryTemplate* model, GUI& parent, const char* caption);
    template <class Control>
    void addParts(std::vector<Control*>& parts, const Models& models, const char* caption);
    template <class Control>
    Control* at(const std::vector<Control*>& parts, UINT seat, UINT table) const
    {
        const size_t index = size_t{table} * m_seats + seat;
        return index < parts.size() ? parts[index] : nullptr;
    }

    std::vector<GUI*> m_tables; // below the panel
    std::vector<uiBMText*> m_names;
    std::vector<GUI*> m_faces;
    UINT m_seats = 0; // of a table
    Models m_seatModels;
    Models m_nameModels;
    Models m_faceModels;
    EntryTemplate m_table;
};
