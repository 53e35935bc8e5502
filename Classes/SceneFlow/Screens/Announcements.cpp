/*
 * Takes announcement texts from the lobby, cuts them into entries for the list, and lets the panel
 * grow out of its button and shrink back onto it. OnRespAnnounce() only stores a text; update()
 * parses it once no scaling runs. m_scaling holds the running scale action: ShowAnnoucement() sets
 * it, the command for its end clears it, and in between the panel takes no new order to open or
 * close.
 */
#include "Announcements.h"

#include "AnnouncePanel.h"
#include "BaseFunc.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "GuiCommands.h"
#include "GuiSystem.h"
#include "LayoutCommands.h"
#include "ScrollArrows.h"

#include <algorithm>
#include <utility>
#include <vector>

void Announcements::create()
{
    m_list = m_layout.find<uiAnnouncePanel>("KW_ANNOUNCE_PANEL");
    m_panel = m_layout.GetCfgGui("KW_GUI_ANNOUNCE_BACK");
    m_button = m_layout.GetCfgGui("KW_BTN_ANNOUNCE");
    m_layout.SetRender("KW_ANNOUNCE_COUNT_BACK", false);
    if (m_panel) {
        // Has to be read before SetReference() below ties the panel to the button, since the start
        // position is then the one on the button. Opening moves to m_home, closing to m_onButton.
        m_home = m_panel->GetStartPos();
        m_panel->SetAlpha(0, TRUE);
        m_panel->SetCapture(FALSE);
    }
    if (m_panel && m_button) {
        m_panel->SetReference(m_button, HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
        m_onButton = m_panel->GetStartPos();
        m_panel->SetScale(shrunkScale());
    }
    m_place.take(this);
}

// ---- What the lobby brings

int Announcements::OnRespAnnounce(bool show, const std::string& text)
{
    WriteLog(0, "uiMainMenu: an announcement of %zu bytes", text.size());
    // A second text that comes before the next update() replaces the first, and its show flag does
    // too.
    m_arrived = text;
    m_showsOnArrival = show;
    return 1;
}

void Announcements::update()
{
    // ShowAnnoucement() does nothing during a scaling, so a text parsed then would lose its wish
    // to be shown. The exchange empties m_arrived, so that each text is parsed once.
    if (m_scaling == kNoAction && !m_arrived.empty())
        ParseAnnoucement(std::exchange(m_arrived, {}));
    if (m_list)
        showArrowsDown(m_layout, *m_list, "KW_BTN_ANNOUNCE_UP", "KW_BTN_ANNOUNCE_DOWN");
}

namespace {

struct Announcement
{
    std::string head;
    std::string info;
    std::string end;
};

// "head#info&end". Without a head there is no end; a ";" in the info begins a new line.
Announcement readAnnouncement(const std::string& text)
{
    // "A#b;c&d" gives head "A", info "b", a new line and " c", and end "d". Without a "#" the
    // whole text is info, a "&" included.
    const size_t hash = text.find('#'), amp = text.find('&');
    Announcement read{.info = text};
    if (hash != std::string::npos) {
        read.head = text.substr(0, hash);
        // Without a "&" amp is npos, and substr() cuts the huge count down to the end of the text.
        read.info = text.substr(hash + 1, amp > hash ? amp - hash - 1 : text.npos);
        if (amp != std::string::npos)
            read.end = text.substr(amp + 1);
    }
    CBaseFunc::replace(read.info, ";", "\n ");
    return read;
}

// Announcements follow a mark of three bytes and are separated by "|,,|". After any other "|" the
// rest of the text belongs to the last one.
std::vector<Announcement> readAnnouncements(std::string text)
{
    constexpr size_t kMark = 3;
    constexpr std::string_view kBetween = "|,,|";
    std::vector<Announcement> announcements;
    // The mark is dropped unread. A text of three bytes or fewer leaves nothing, and so no
    // announcements.
    text.erase(0, kMark);
    while (!text.empty()) {
        size_t end = text.find('|');
        // After the mark, "A|,,|B" has its first "|" at 1, where the separator matches: "A" is
        // taken and five bytes go. "B" has no "|", so end becomes its size. The min is needed
        // because compare() throws for a position behind the end.
        if (text.compare(std::min(end, text.size()), kBetween.size(), kBetween) != 0)
            end = text.size();
        // Separators with nothing before them make no entry.
        if (end > 0)
            announcements.push_back(readAnnouncement(text.substr(0, end)));
        // For the last entry this asks for more bytes than there are; erase() stops at the end,
        // which ends the loop.
        text.erase(0, end + kBetween.size());
    }
    return announcements;
}

} // namespace

void Announcements::ParseAnnoucement(const std::string& text)
{
    const std::vector<Announcement> announcements = readAnnouncements(text);
    // A text without entries leaves the list, the count and the "none" text as they were.
    if (!m_list || announcements.empty())
        return;
    for (const Announcement& shown : announcements)
        m_list->InsertAnnounce(shown.head.c_str(), shown.info.c_str(), shown.end.c_str());
    if (m_panel)
        m_panel->SetAlpha(m_panel->GetAlpha(), TRUE); // a closed one shows none of the new texts
    m_layout.SetRender("KW_TEXT_ANNOUNCE_NONE", false);
    m_layout.SetRender("KW_ANNOUNCE_COUNT_BACK", true);
    // The number of entries in this text, not of all in the list.
    m_layout.SetText("KW_ANNOUNCE_COUNT", std::to_string(announcements.size()));
    // Comes after the count is shown, because opening the panel hides it again.
    if (m_showsOnArrival)
        ShowAnnoucement(true);
}

// ---- The panel

void Announcements::OnChildCommand(const std::string& key, UINT command, UINT wparam)
{
    CDataCollect* analytics = CDataCollect::sharedData();
    if (command == GCMD_BUTTON_CLICK && key == "KW_BTN_ANNOUNCE") {
        ShowAnnoucement(true);
        DataAcq::add_dataacq(1, 1);
        analytics->pushTimes("显示公告");
    } else if (command == GCMD_BUTTON_CLICK && key == "KW_BTN_ANNOUNCE_CLOSE") {
        if (wparam == 1) {
            ShowAnnoucement(false);
            DataAcq::add_dataacq(1, 2);
        }
        analytics->pushFirstAct("主场", "公告");
        analytics->pushTimes("收起公告");
    } else if (command == GCMD_MOUSE_LBUTTON && wparam == MOUSE_DOWN &&
               key == "KW_MAIN_MENU_BACK" && m_panel && m_panel->IsRender()) {
        ShowAnnoucement(false);
        DataAcq::add_dataacq(1, 2);
    } else if (command == GCMD_SCALE_FINISHED && key == "KW_GUI_ANNOUNCE_BACK") {
        // From here on ShowAnnoucement() and the parsing in update() can go on.
        m_scaling = kNoAction;
        if (isOpen())
            m_panel->SetScale(1);
    }
}

bool Announcements::close()
{
    // False tells the caller that there was nothing to close.
    if (!m_panel || !m_panel->IsRender() || !isOpen())
        return false;
    ShowAnnoucement(false);
    return true;
}

// The closed panel lies on its button, as small as that.
float Announcements::shrunkScale() const
{
    // The smaller ratio lets the panel fit the button both ways: a 600 by 800 panel on a 60 by 40
    // button gives min(0.1, 0.05) = 0.05, so 30 by 40. The inner max keeps a size of 0 from being
    // a divisor. Needs both controls; the callers check them.
    return std::min(float(m_button->GetGuiW()) / float(std::max(m_panel->GetGuiW(), 1)),
                    float(m_button->GetGuiH()) / float(std::max(m_panel->GetGuiH(), 1)));
}

void Announcements::ShowAnnoucement(bool show)
{
    // Asking for the state that the panel already has starts no second animation.
    if (!m_panel || !m_button || m_scaling != kNoAction || isOpen() == show)
        return;
    m_panel->SetCapture(show);
    if (show) {
        m_layout.SetRender("KW_ANNOUNCE_COUNT_BACK", false); // until more arrive
        m_button->AutoFaceOut(5, 0, TRUE, TRUE);
        m_panel->SetRender(TRUE);
        // The fade in has to begin from nothing, whatever alpha the panel was left with.
        m_panel->SetAlpha(0, TRUE);
        m_panel->AutoFaceIn(15, 5, TRUE, FALSE);
        m_scaling = m_panel->AutoScaleTo(10, 1, 1, 10);
        m_panel->AutoMoveTo(m_home.x, m_home.y, 15, 5);
        return;
    }
    m_button->AutoFaceIn(5, 15, TRUE, TRUE);
    m_panel->SetScale(1);
    m_panel->AutoFaceOut(12, 0, TRUE, FALSE);
    // Kept like the opening one, so that the panel can't be opened again before it has finished
    // shrinking.
    m_scaling = m_panel->AutoScaleTo(20, shrunkScale(), shrunkScale(), 0);
    m_panel->AutoMoveTo(m_onButton.x, m_onButton.y, 7, 8);
}
