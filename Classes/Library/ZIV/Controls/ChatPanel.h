#pragma once

#include "Browse.h"

#include <string>

// Lines of text, or of small pictures where the layout has no text for them. Full, it uses the
// oldest line again for the newest.
class uiChatPanel : public uiBrowse
{
    GUI_CLASS(uiChatPanel, uiBrowse)
public:
    uiChatPanel() : uiBrowse(SCROLL_VER, SCROLL_CLAMPED) {}
    // Only the first call counts.
    BOOL SetChatMaxCount(UINT count);
    BOOL InsertChat(const char* text);
    // Null for a line without text.
    uiBMText* GetTextChat(UINT index) const;
    GUI* GetGuiEmotion(UINT index) const
    {
        return index < m_items.size() ? m_items[index] : nullptr;
    }
    // Places the line again. Call it when its text has changed.
    BOOL ArrangeButton(UINT index);
    // Places the newest line; the others stay.
    BOOL Arrange() override;

    // Null keeps what there is.
    void SetLPChatText(uiBMText* text) { m_text.Replace(text); }
    void SetLPEmotion(GUI* emotion) { m_emotion.Replace(emotion); }
    // The pictures that are drawn as lines between rows and between the first columns. Empty: none.
    void SetResHorLine(const char* name) { m_rowLine = name; }
    void SetResVerLine(const char* name) { m_columnLine = name; }

private:
    BOOL createLine();

    std::vector<GUI*> m_items; // a text or a picture on each entry, or null
    UINT m_maximum = 0;        // 0: any number
    EntryTemplate m_text;
    EntryTemplate m_emotion;
    std::string m_rowLine;
    std::string m_columnLine;
};

// All frames of one animation to choose from.
class uiEmotionPanel : public uiBrowse
{
    GUI_CLASS(uiEmotionPanel, uiBrowse)
public:
    uiEmotionPanel() : uiBrowse(SCROLL_HOR, SCROLL_PAGES) {}
    // Fills the panel, the first time.
    void SetLPEmotion(GUI* emotion);
    void SetEmotionCount(UINT count);
    // Shows the picture of an entry and places it.
    void ArrangeButton(UINT index);
    BOOL Arrange() override;
    GUI* GetEmotionLogo(UINT index) const { return m_icons.Get(index); }

private:
    EntryParts<GUI> m_icons;
    UINT m_count = 0;
};
