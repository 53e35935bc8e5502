#pragma once

#include "Browse.h"

#include <map>

// The rooms of a site, in pages.
class uiSitePanel : public uiBrowse
{
    GUI_CLASS(uiSitePanel, uiBrowse)
public:
    BOOL OnCreate(LONG parentW, LONG parentH) override;
    // Makes the entries. Without ClearSiteUI only the first time.
    void SetRoomCount(UINT count);
    void ClearSiteUI();
    // The parts of an entry in their places, after their sizes have changed.
    void ArrangeButton(UINT index);
    void ShowSignGuis(bool show);

    // Null for what an entry has not.
    uiBMText* GetTextCaption(UINT index) const { return m_captions.Get(index); }
    uiBMText* GetTextName(UINT index) const { return m_names.Get(index); }
    uiBMText* GetTextInfo(UINT index) const { return m_infos.Get(index); }
    GUI* GetMaxLogo(UINT index) const { return m_logos.Get(index); } // of a full room

    void SetLPCaptionText(uiBMText* text) { m_captions.SetTemplate(text); }
    void SetLPNameText(uiBMText* text) { m_names.SetTemplate(text); }
    void SetLPInfoText(uiBMText* text) { m_infos.SetTemplate(text); }
    void SetLPMaxLogo(GUI* logo) { m_logos.SetTemplate(logo); }

private:
    EntryParts<uiBMText> m_captions;
    EntryParts<uiBMText> m_names;
    EntryParts<uiBMText> m_infos;
    EntryParts<GUI> m_logos;
    UINT m_rooms = 0;
};

// The tables of a room. The entries are their seats: table x seats of a table + seat.
class uiRoomPanel : public uiBrowse
{
    GUI_CLASS(uiRoomPanel, uiBrowse)
public:
    BOOL OnCreate(LONG parentW, LONG parentH) override;
    // Adds tables. Gives the number of seats, 0 when they have no faces.
    UINT SetTableCount(UINT seatsPerTable, UINT tableCount);
    BOOL CreateButtons(UINT count) override;
    BOOL Arrange() override;

    // Null for what there is not.
    uiBMText* GetTextCtrl(UINT seat, UINT table) const { return at(m_names, seat, table); }
    GUI* GetFace(UINT seat, UINT table) const { return at(m_faces, seat, table); }
    GUI* GetTable(UINT index) const { return index < m_tables.size() ? m_tables[index] : nullptr; }

    // Seats without a template of their own are like seat 0. The first one of a seat stays.
    void SetLPTableBtn(UINT seat, uiButton* button) { addModel(m_seatModels, seat, button); }
    void SetLPNameText(UINT seat, uiBMText* text) { addModel(m_nameModels, seat, text); }
    void SetLPFace(UINT seat, GUI* face) { addModel(m_faceModels, seat, face); }
    void SetLPTable(GUI* table);

private:
    using Models = std::map<UINT, EntryTemplate>;

    static void addModel(Models& models, UINT seat, GUI* control);
    const EntryTemplate* modelOf(const Models& models, size_t entry) const;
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
