#pragma once

#include "Browse.h"

#include "StyleCtrl.h"

// Activities below each other, with a line between them.
class uiActivityPanel : public uiBrowse
{
    GUI_CLASS(uiActivityPanel, uiBrowse)
public:
    uiActivityPanel() : uiBrowse(SCROLL_HOR, SCROLL_PAGES) {}
    // Makes the entries, the first time.
    void SetActivityCount(UINT count);
    // Places the texts of an entry again. Call it when they have changed.
    void ArrangeButton(UINT index);
    BOOL Arrange() override;

    uiBMText* GetTextName(UINT index) const { return m_names.Get(index); }
    uiBMText* GetTextTime(UINT index) const { return m_times.Get(index); }

    void SetLPNameText(uiBMText* text) { m_names.SetTemplate(text); }
    void SetLPTimeText(uiBMText* text) { m_times.SetTemplate(text); }
    // The line below an entry. It stands as far from the entry as this template stands from the
    // panel's corner.
    void SetLPDisLine(uiStyleCtrl* line) { m_line = line; }

private:
    EntryParts<uiBMText> m_names;
    EntryParts<uiBMText> m_times;
    EntryTemplate m_line;
    std::vector<uiStyleCtrl*> m_lines; // below the panel
    UINT m_count = 0;
};

// Sounds, of which one is chosen.
class uiSetSoundPanel : public uiBrowse
{
    GUI_CLASS(uiSetSoundPanel, uiBrowse)
public:
    uiSetSoundPanel() : uiBrowse(SCROLL_HOR, SCROLL_PAGES) {}
    // Makes the entries, the first time.
    void SetSoundCount(UINT count);
    // The mark of this entry plays its animation, the others stand still.
    void SetCheckSound(UINT index);
    BOOL CreateButtons(UINT count) override;

    uiBMText* GetTextInfo(UINT index) const { return m_infos.Get(index); }

    void SetLPInfoText(uiBMText* text) { m_infos.SetTemplate(text); }
    void SetLPCheckLogo(GUI* logo) { m_logos.ReplaceTemplate(logo); }

private:
    EntryParts<uiBMText> m_infos;
    EntryParts<GUI> m_logos;
    UINT m_count = 0;
};
