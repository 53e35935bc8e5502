#pragma once

#include "Browse.h"

#include "StyleCtrl.h"

#include <array>
#include <string>

// Notices below each other, each as high as its texts.
class uiAnnouncePanel : public uiBrowse
{
    GUI_CLASS(uiAnnouncePanel, uiBrowse)
public:
    uiAnnouncePanel() : uiBrowse(SCROLL_VER, SCROLL_CLAMPED) {}
    // The parts of an entry. Null for one that it doesn't have.
    struct AnInfo
    {
        uiStyleCtrl* back = nullptr;
        uiBMText* head = nullptr;
        uiBMText* info = nullptr;
        uiBMText* end = nullptr;
    };

    // FALSE with neither head nor info, and when there is no template for them.
    BOOL InsertAnnounce(const char* head, const char* info, const char* end);
    AnInfo GetTextAnnounce(UINT index) const;
    // Places texts and back of an entry.
    BOOL ArrangeButton(UINT index);
    // Places the newest entry; the others stay.
    BOOL Arrange() override;

    // Null keeps what there is.
    void SetLPAnnounceText_Head(uiBMText* text) { m_texts[0].Replace(text); }
    void SetLPAnnounceText_Info(uiBMText* text) { m_texts[1].Replace(text); }
    void SetLPAnnounceText_End(uiBMText* text) { m_texts[2].Replace(text); }
    // Call it for each background. The entries use them in turn.
    void SetLPAnnounceBack(uiStyleCtrl* back);
    // The picture between two entries. Empty: none.
    void SetResHorLine(const char* name) { m_line = name; }
    void SetResVerLine(const char* /*name*/) {} // entries have none beside them

private:
    static constexpr size_t kTexts = 3; // head, info, end
    struct Entry
    {
        uiStyleCtrl* back = nullptr;
        std::array<uiBMText*, kTexts> texts{};
        LONG height = 0;
    };

    BOOL CreateAnnounce(const std::array<const char*, kTexts>& texts);
    const EntryTemplate* backOf(UINT index) const;
    LONG heightOf(const Entry& entry) const;
    // Where an entry begins, or the next one will.
    LONG GetStartPosByIndex(size_t index) const;

    std::vector<Entry> m_announces; // one for each button
    std::array<EntryTemplate, kTexts> m_texts;
    std::vector<EntryTemplate> m_backs;
    std::string m_line;
};
