#pragma once

#include "ActivityPanel.h"
#include "AnnouncePanel.h"
#include "ChatPanel.h"
#include "ControlBinder.h"
#include "SitePanel.h"
#include "StorePanel.h"
#include "TVKeyBinder.h"

// The records replace what the panels choose for themselves: a layout that wants pages, or only one
// direction, says so.

inline constexpr std::tuple kPanelAttributes{
    attribute<"AutoScroll">(TRUE, &uiPanel::SetAutoScroll),
    attribute<"SizeStyle">(UINT{SCROLL_CLAMPED}, &uiPanel::SetScrollSizeStyle),
    attribute<"HorScroll">(TRUE, &uiPanel::EnableScrollHor),
    attribute<"VerScroll">(TRUE, &uiPanel::EnableScrollVer),
};
class CPanelCfg : public Record<CCfg, kPanelAttributes>
{
};
// With a TV remote, up and down scroll by most of the window. At its ends they lead on.
class CCfgPanel : public TVKeyBinder<ControlBinder<uiPanel, CPanelCfg>>
{
protected:
    void OnKeyUp() override;
    void OnKeyDown() override;
    void OnKeyOK() override {}
    GUI* GetFocusGui() override;

private:
    bool scroll(int direction);
};

// An update shows with the next Arrange of the panel.
inline constexpr std::tuple kBrowseAttributes{
    attribute<"DisX">(LONG{200}, &uiBrowse::SetDistanceX),
    attribute<"DisY">(LONG{300}, &uiBrowse::SetDistanceY),
    attribute<"StartXHor">(LONG{30}, &uiBrowse::SetStartXHor),
    attribute<"StartYVer">(LONG{30}, &uiBrowse::SetStartYVer),
};
class CBrowseCfg : public Record<CPanelCfg, kBrowseAttributes>
{
};

// Lets the TV remote walk along the entries as they lie: up and down a column, which it leaves at
// its ends, and around a row. Base is the binder without it.
template <class Base> class EntryKeyBinder : public TVKeyBinder<Base>
{
protected:
    bool OnTVFocus() override
    {
        this->m_nFocusIndex = 0;
        return this->GetButtonCount() > 0;
    }
    void OnTVFocusFromBelow() override
    {
        for (UINT i = 0; i < this->GetButtonCount(); ++i)
            if (this->GetButton(i)->GetStartPosX() == this->GetButton(0)->GetStartPosX())
                this->m_nFocusIndex = static_cast<BYTE>(i);
    }
    void OnKeyLeft() override { walkRow(this->GetButtonCount() - 1); }
    void OnKeyRight() override { walkRow(1); }
    void OnKeyUp() override
    {
        if (!walkColumn(-1))
            this->LeaveTVFocus(TV_MOVE_UP);
    }
    void OnKeyDown() override
    {
        if (!walkColumn(1))
            this->LeaveTVFocus(TV_MOVE_DOWN);
    }
    // The OK key does what a touch does.
    void OnKeyOK() override
    {
        const GuiLink self(this);
        const BYTE entry = this->m_nFocusIndex;
        if (!GetFocusGui())
            return;
        uiTVTool::Tap(GetFocusGui());
        if (self)
            this->SendChildCommand(GCMD_BUTTON_CLICK, MOUSE_CLICK, entry);
    }
    GUI* GetFocusGui() override { return this->GetButton(this->m_nFocusIndex); }
    void RefreshTVFocus() override
    {
        this->ShowEntry(this->m_nFocusIndex);
        TVKeyBinder<Base>::RefreshTVFocus();
    }

private:
    void walkRow(UINT step)
    {
        const GUI* from = GetFocusGui();
        if (!from) {
            focusLast();
            return;
        }
        UINT next = this->m_nFocusIndex;
        do
            next = (next + step) % this->GetButtonCount();
        while (this->GetButton(next)->GetStartPosY() != from->GetStartPosY());
        this->MoveTVFocus(next);
    }
    // False at its end.
    bool walkColumn(int step)
    {
        const GUI* from = GetFocusGui();
        if (!from)
            return focusLast();
        UINT next = this->m_nFocusIndex + step;
        while (this->GetButton(next) &&
               this->GetButton(next)->GetStartPosX() != from->GetStartPosX())
            next += step;
        if (!this->GetButton(next))
            return false;
        this->MoveTVFocus(next);
        return true;
    }
    // From an entry that is gone, because the panel was filled again with fewer. False when there
    // is none at all.
    bool focusLast()
    {
        const UINT count = this->GetButtonCount();
        if (count > 0)
            this->MoveTVFocus(count - 1);
        return count > 0;
    }
};

// ---- The lobby

inline constexpr std::tuple kSitePanelAttributes{
    attribute<"GameKey">(""), // whose rooms it shows
};
class CSitePanelCfg : public Record<CBrowseCfg, kSitePanelAttributes>
{
public:
    // An update of the layout doesn't change the game that a panel shows.
    bool OnUpdateAttribute(const std::string& name, const std::string& text) override
    {
        return name == "GameKey" || Record::OnUpdateAttribute(name, text);
    }
};
class CCfgSitePanel : public EntryKeyBinder<ControlBinder<uiSitePanel, CSitePanelCfg>>
{
public:
    void GetGameKey(std::string& key) const { key = GetRecord().Get<"GameKey">(); }
    void SetGameKey(const char* key) { GetRecord().Set<"GameKey">(key); }

    BOOL CreateChildren() override;
    // A panel that has the focus frames its first entry.
    BOOL CreateSign() override;
};

class CRoomPanelCfg : public Record<CSitePanelCfg, kNoAttributes>
{
};
class CCfgRoomPanel : public ControlBinder<uiRoomPanel, CRoomPanelCfg>
{
public:
    BOOL CreateChildren() override;
};

inline constexpr std::tuple kAnnouncePanelAttributes{
    attribute<"ResHor">("", &uiAnnouncePanel::SetResHorLine),
    attribute<"ResVer">("", &uiAnnouncePanel::SetResVerLine),
};
class CAnnouncePanelCfg : public Record<CSitePanelCfg, kAnnouncePanelAttributes>
{
};
class CCfgAnnouncePanel : public EntryKeyBinder<ControlBinder<uiAnnouncePanel, CAnnouncePanelCfg>>
{
public:
    BOOL CreateChildren() override;
};

class CActivityPanelCfg : public Record<CBrowseCfg, kNoAttributes>
{
};
class CCfgActivityPanel : public EntryKeyBinder<ControlBinder<uiActivityPanel, CActivityPanelCfg>>
{
public:
    BOOL CreateChildren() override;
};

class CSetSoundPanelCfg : public Record<CSitePanelCfg, kNoAttributes>
{
};
class CCfgSetSoundPanel : public EntryKeyBinder<ControlBinder<uiSetSoundPanel, CSetSoundPanelCfg>>
{
public:
    BOOL CreateChildren() override;
};

class CStorePanelCfg : public Record<CBrowseCfg, kNoAttributes>
{
};
class CCfgStorePanel : public EntryKeyBinder<ControlBinder<uiStorePanel, CStorePanelCfg>>
{
public:
    BOOL CreateChildren() override;
};

// ---- The table's chat

inline constexpr std::tuple kChatPanelAttributes{
    attribute<"ResHor">("", &uiChatPanel::SetResHorLine),
    attribute<"ResVer">("", &uiChatPanel::SetResVerLine),
};
class CChatPanelCfg : public Record<CSitePanelCfg, kChatPanelAttributes>
{
};
class CCfgChatPanel : public EntryKeyBinder<ControlBinder<uiChatPanel, CChatPanelCfg>>
{
public:
    BOOL CreateChildren() override;
};

class CEmotionPanelCfg : public Record<CBrowseCfg, kNoAttributes>
{
};
class CCfgEmotionPanel : public EntryKeyBinder<ControlBinder<uiEmotionPanel, CEmotionPanelCfg>>
{
public:
    BOOL CreateChildren() override;
};
