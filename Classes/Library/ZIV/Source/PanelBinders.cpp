/*
 * Connects panels with the parts that their layouts name. Each CreateChildren lets its base build
 * the children first, since the parts can only be found afterwards, then hands them to the panel
 * by key. The result is that of the base, so a part that is not found does not make the creation
 * fail. The page of text also scrolls with the TV keys, and the lobby's site panel can take the TV
 * focus when its sign is created.
 */
#include "PanelBinders.h"

#include <algorithm>
#include <string>

// ---- A page of text

void CCfgPanel::OnKeyUp()
{
    // The key scrolls as long as there is text above. Only a press at the very top moves the focus
    // on to the next control.
    if (!scroll(-1))
        LeaveTVFocus(TV_MOVE_UP);
}

void CCfgPanel::OnKeyDown()
{
    if (!scroll(1))
        LeaveTVFocus(TV_MOVE_DOWN);
}

// False at the end. The last lines stay in view, so that the reader finds his place.
bool CCfgPanel::scroll(int direction)
{
    const SIZE window = GetWindow();
    // The start position goes negative as the text moves up, so its negation is the distance
    // scrolled. end is the furthest distance, negative when the text is shorter than the window.
    const LONG end = GetGuiH() - window.cy, from = -GetStartPosY();
    // A step is four fifths of the window. With a window of 500 and a text of 1200, going down
    // leads from 0 to 400 and then to 700, where 800 is cut off; the next press changes nothing
    // and gives false. The inner max keeps the upper bound from falling below 0, which clamp
    // requires.
    const LONG to = std::clamp(from + direction * window.cy * 4 / 5, 0, std::max(end, 0));
    if (to == from)
        return false;
    // The rectangle is exactly as high as the window, in the example 400 to 900 for the first
    // step.
    ScrollTo({0, to, GetGuiW(), to + window.cy});
    return true;
}

// The window cuts the text close, so what the window lies on is framed.
GUI* CCfgPanel::GetFocusGui()
{
    GUI* window = GetParent();
    // Falls back to the window itself when nothing lies above it, and gives null when the panel
    // has no parent.
    return window && window->GetParent() ? window->GetParent() : window;
}

// ---- The lobby

BOOL CCfgSitePanel::CreateChildren()
{
    const BOOL created = EntryKeyBinder::CreateChildren();
    SetLPPanelBtn(FindPart<uiButton>("KW_PANEL_BTN"));
    SetLPPanelSign(FindPart<GUI>("KW_PANEL_SIGN"));
    SetLPCaptionText(FindPart<uiBMText>("KW_SITE_CAPTION_TEXT"));
    SetLPNameText(FindPart<uiBMText>("KW_SITE_NAME_TEXT"));
    SetLPInfoText(FindPart<uiBMText>("KW_SITE_INFO_TEXT"));
    SetLPMaxLogo(FindPart<GUI>("KW_SITE_MAX_LOGO"));
    return created;
}

BOOL CCfgSitePanel::CreateSign()
{
    const BOOL created = EntryKeyBinder::CreateSign();
    // A panel that is not drawn or takes no keys leaves the focus alone and reports only how the
    // base did.
    if (!IsRender() || !IsKeyEnable())
        return created;
    // A refusal here makes the whole call fail, even if the sign was created, and the focus is not
    // taken.
    if (!OnTVFocus())
        return FALSE;
    TakeTVFocus();
    return created;
}

BOOL CCfgRoomPanel::CreateChildren()
{
    constexpr UINT kSeatKinds = 10;
    const BOOL created = ControlBinder::CreateChildren();
    SetLPTable(FindPart<GUI>("KW_ROOM_TABLE"));
    for (UINT seat = 0; seat < kSeatKinds; ++seat) {
        // The keys end in 0 to 9, and the same number is the index for the setters. All ten
        // indexes are set, whether or not the layout has the parts.
        const std::string number = std::to_string(seat);
        SetLPTableBtn(seat, FindPart<uiButton>("KW_TABLE_BTN_" + number));
        SetLPNameText(seat, FindPart<uiBMText>("KW_PLAYER_NAME_TEXT_" + number));
        SetLPFace(seat, FindPart<GUI>("KW_PLAYER_FACE_" + number));
    }
    return created;
}

BOOL CCfgAnnouncePanel::CreateChildren()
{
    constexpr int kBacks = 4;
    const BOOL created = EntryKeyBinder::CreateChildren();
    SetLPPanelBtn(FindPart<uiButton>("KW_PANEL_BTN"));
    SetLPAnnounceText_Head(FindPart<uiBMText>("KW_TEXT_ANNOUNCE_HEAD"));
    SetLPAnnounceText_Info(FindPart<uiBMText>("KW_TEXT_ANNOUNCE_INFO"));
    SetLPAnnounceText_End(FindPart<uiBMText>("KW_TEXT_ANNOUNCE_END"));
    for (int i = 0; i < kBacks; ++i) {
        auto* back = FindPart<uiStyleCtrl>("KW_TEXT_ANNOUNCE_BACK_" + std::to_string(i));
        // Stops at the first gap: with backs 0, 1 and 3 only 0 and 1 are handed over.
        // SetLPAnnounceBack gets no index, so the order of the calls is all that tells the backs
        // apart.
        if (!back)
            break;
        SetLPAnnounceBack(back);
    }
    return created;
}

BOOL CCfgActivityPanel::CreateChildren()
{
    const BOOL created = EntryKeyBinder::CreateChildren();
    // This button has a key of its own, while the other panels here look for KW_PANEL_BTN.
    SetLPPanelBtn(FindPart<uiButton>("KW_ACTPANEL_BTN"));
    SetLPNameText(FindPart<uiBMText>("KW_ACT_NAME_TEXT"));
    SetLPTimeText(FindPart<uiBMText>("KW_ACT_TIME_TEXT"));
    SetLPDisLine(FindPart<uiStyleCtrl>("KW_ACT_DISLINE"));
    return created;
}

BOOL CCfgSetSoundPanel::CreateChildren()
{
    const BOOL created = EntryKeyBinder::CreateChildren();
    SetLPPanelBtn(FindPart<uiButton>("KW_PANEL_BTN"));
    SetLPPanelSign(FindPart<GUI>("KW_PANEL_SIGN"));
    SetLPInfoText(FindPart<uiBMText>("KW_SOUND_INFO_TEXT"));
    SetLPCheckLogo(FindPart<GUI>("KW_SOUND_CHECK_LOGO"));
    return created;
}

BOOL CCfgStorePanel::CreateChildren()
{
    const BOOL created = EntryKeyBinder::CreateChildren();
    SetLPPanelBtn(FindPart<uiButton>("KW_PANEL_BTN"));
    SetLPPanelSign(FindPart<GUI>("KW_PANEL_SIGN"));
    // The name and info texts use the same keys as in the site panel, so a renamed key has to be
    // changed in both.
    SetLPNameText(FindPart<uiBMText>("KW_SITE_NAME_TEXT"));
    SetLPInfoText(FindPart<uiBMText>("KW_SITE_INFO_TEXT"));
    SetLPStoreDisLine(FindPart<GUI>("KW_STORE_DIS_LINE"));
    SetLPStoreGoodsBack(FindPart<GUI>("KW_STORE_GOODS_BACK"));
    // The panel's button is also its store button: both setters look up the same key.
    SetLPStoreBtn(FindPart<uiButton>("KW_PANEL_BTN"));
    SetLPStorePriceText(FindPart<uiBMText>("KW_STORE_GOODS_PRICE"));
    return created;
}

// ---- The table's chat

BOOL CCfgChatPanel::CreateChildren()
{
    const BOOL created = EntryKeyBinder::CreateChildren();
    SetLPPanelBtn(FindPart<uiButton>("KW_PANEL_BTN"));
    SetLPChatText(FindPart<uiBMText>("KW_CHAT_TEXT"));
    SetLPEmotion(FindPart<GUI>("KW_CHAT_EMOTION"));
    return created;
}

// The emotions come last: they fill the panel at once.
BOOL CCfgEmotionPanel::CreateChildren()
{
    const BOOL created = EntryKeyBinder::CreateChildren();
    SetLPPanelSign(FindPart<GUI>("KW_PANEL_SIGN"));
    SetLPPanelBtn(FindPart<uiButton>("KW_PANEL_BTN"));
    SetLPEmotion(FindPart<GUI>("KW_CHAT_EMOTION"));
    return created;
}
