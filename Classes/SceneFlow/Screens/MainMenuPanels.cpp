#include "SceneMainMenu.h"

#include "AnnouncePanel.h"
#include "BaseFunc.h"
#include "EditCtrl.h"
#include "HttpInvoke.h"
#include "SysFunc.h"

#include <algorithm>

void uiMainMenu::createPanels()
{
    m_announcePanel.attach(GetCfgGui("KW_GUI_ANNOUNCE_BACK"));
    m_announceButton = GetCfgGui("KW_BTN_ANNOUNCE");
    m_announcements = find<uiAnnouncePanel>("KW_ANNOUNCE_PANEL");
    if (GUI* panel = m_announcePanel.control) {
        panel->SetAlpha(0, TRUE);
        panel->SetCapture(FALSE);
        if (m_announceButton) {
            const tagPOINT from = panel->GetWorldPos(), to = m_announceButton->GetWorldPos();
            m_toButton = {to.x + m_announceButton->GetGuiW() / 2 - from.x - panel->GetGuiW() / 2,
                          to.y + m_announceButton->GetGuiH() / 2 - from.y - panel->GetGuiH() / 2};
            panel->SetStartPos(m_announcePanel.home.x + m_toButton.x,
                               m_announcePanel.home.y + m_toButton.y);
            panel->SetScale(announceShrink());
        }
    }
    SetRender("KW_ANNOUNCE_COUNT_BACK", false);

    m_phone = find<uiEditCtrl>("KW_EDIT_QUICK_REG_SMG");
    if (const GUI* panel = GetCfgGui("KW_GUI_QUICK_REG_BACK"))
        m_quickRegHome = panel->GetStartPos();
}

// ---- Announcements

int uiMainMenu::OnRespAnnounce(bool show, const std::string& text)
{
    m_announcement = text;
    m_showsOnArrival = show;
    return 1;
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
    const size_t hash = text.find('#'), amp = text.find('&');
    Announcement read{.info = text};
    if (hash != std::string::npos) {
        read.head = text.substr(0, hash);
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
    text.erase(0, kMark);
    while (!text.empty()) {
        size_t end = text.find('|');
        if (text.compare(std::min(end, text.size()), kBetween.size(), kBetween) != 0)
            end = text.size();
        if (end > 0)
            announcements.push_back(readAnnouncement(text.substr(0, end)));
        text.erase(0, end + kBetween.size());
    }
    return announcements;
}

} // namespace

void uiMainMenu::ParseAnnoucement(const std::string& text)
{
    const std::vector<Announcement> announcements = readAnnouncements(text);
    if (!m_announcements || announcements.empty())
        return;
    for (const Announcement& shown : announcements)
        m_announcements->InsertAnnounce(shown.head.c_str(), shown.info.c_str(), shown.end.c_str());
    if (GUI* panel = m_announcePanel.control)
        panel->SetAlpha(panel->GetAlpha(), TRUE); // a closed one shows none of the new texts
    SetRender("KW_ANNOUNCE_COUNT_BACK", true);
    SetText("KW_ANNOUNCE_COUNT", std::to_string(announcements.size()));
    if (m_showsOnArrival)
        ShowAnnoucement(true);
}

// Arrows show where there is more.
void uiMainMenu::markHiddenAnnouncements()
{
    if (!m_announcements)
        return;
    const GUI* window = m_announcements->GetParent();
    const bool scrolls = window && m_announcements->GetGuiH() > window->GetGuiH();
    SetRender("KW_BTN_ANNOUNCE_UP", scrolls && m_announcements->GetScrollPosY() > 0);
    SetRender("KW_BTN_ANNOUNCE_DOWN", scrolls && m_announcements->GetScrollPosY() < 1);
}

// The closed panel lies on its button, as small as that.
float uiMainMenu::announceShrink() const
{
    const GUI* panel = m_announcePanel.control;
    return std::min(float(m_announceButton->GetGuiW()) / float(std::max(panel->GetGuiW(), 1)),
                    float(m_announceButton->GetGuiH()) / float(std::max(panel->GetGuiH(), 1)));
}

void uiMainMenu::ShowAnnoucement(bool show)
{
    GUI* panel = m_announcePanel.control;
    if (!panel || !m_announceButton || m_announceScaling != kNoAction)
        return;
    const bool isOpen = panel->GetAlpha() != 0;
    if (isOpen == show)
        return;
    const tagPOINT home = m_announcePanel.home;
    panel->SetCapture(show);
    SetRender("KW_ANNOUNCE_COUNT_BACK", !show && m_announcements && m_announcements->GetButton(0));
    if (show) {
        m_announceButton->AutoFaceOut(5, 0, TRUE, TRUE);
        panel->SetRender(TRUE, FALSE, FALSE);
        panel->SetAlpha(0, TRUE);
        panel->AutoFaceIn(15, 5, TRUE, FALSE);
        m_announceScaling = panel->AutoScaleTo(10, 1, 1, 10);
        panel->AutoMoveTo(home.x, home.y, 15, 5);
        return;
    }
    m_announceButton->AutoFaceIn(5, 15, TRUE, TRUE);
    panel->SetScale(1);
    panel->AutoFaceOut(12, 0, TRUE, FALSE);
    m_announceScaling = panel->AutoScaleTo(20, announceShrink(), announceShrink(), 0);
    panel->AutoMoveTo(home.x + m_toButton.x, home.y + m_toButton.y, 7, 8);
}

// ---- A new account

int uiMainMenu::OnRespQuickRegister(int result, const std::string& message, const std::string& name,
                                    const std::string& password, bool converted, int32_t given,
                                    int32_t transferred)
{
    enum { MADE = 0, KNOWN = 1, MERGED = 2 };
    std::string text;
    switch (result) {
    case MADE:
        text = converted
                   ? GetFormatString("转正成功：您的游客账号已自动转为Corvane通行证账号，请牢记您"
                                     "的账号与密码！同时赠送您%d分值，划账%d分值,祝您玩的开心！",
                                     given, transferred)
                   : GetFormatString("快速注册成功：注册成功！这是您的Corvane通行证账号和密码，请"
                                     "牢记您的账号与密码！同时赠送您%d分值，祝您玩的开心！",
                                     given);
        break;
    case KNOWN:
        text = "你已经注册了Corvane通行证，请牢记您的账号与密码！祝您玩的开心！";
        break;
    case MERGED:
        text = GetFormatString(
            "我们已经将您游客下的分值%d转入到下面的正式Corvane通行证账号中！祝您玩的"
            "开心！",
            transferred);
        break;
    default:
        MsgBoxInvoke::SysMessageBox("快速注册/转正错误", message.c_str());
        return 1;
    }
    SysFunc::SaveStringData("KW_DATA_QUICK_REG_NAME", name.c_str());
    SysFunc::SaveStringData("KW_DATA_ZHUAN_ZHENG_NAME", name.c_str());
    SysFunc::SaveStringData("KW_DATA_QUICK_REG_KEY", password.c_str());
    ShowQuickReg(text, name, password, result == MADE);
    return 1;
}

int uiMainMenu::OnRespShoartMsg(int result, const std::string& message)
{
    if (result == 0)
        MsgBoxInvoke::SysMessageBox("", "发送成功～");
    else
        MsgBoxInvoke::SysMessageBox("发送失败", message.c_str());
    return 1;
}

void uiMainMenu::ShowQuickReg(const std::string& message, const std::string& name,
                              const std::string& password, bool withMessage)
{
    if (!m_phone)
        return;
    // The edit has to stand above the soft keyboard.
    constexpr LONG kVisible = 200;
    if (m_phone->GetWorldPosY() > kVisible)
        m_quickRegLift = m_phone->GetWorldPosY() - kVisible;
    SetRender("KW_GUI_QUICK_REG_BACK", true);
    SetText("KW_TEXT_QUICK_REG", message);
    SetText("KW_TEXT_QUICK_REG_NAME", name);
    SetText("KW_TEXT_QUICK_REG_KEY", password);
    SetRender("KW_GUI_QUICK_REG_SMG_BACK", withMessage);
    SetRender("KW_BTN_QUICK_REG_OK", !withMessage);
}

void uiMainMenu::MoveQuickReg(bool up)
{
    GUI* panel = GetCfgGui("KW_GUI_QUICK_REG_BACK");
    if (panel && m_quickRegLift != 0)
        panel->AutoMoveTo(panel->GetStartPosX(), m_quickRegHome.y - (up ? m_quickRegLift : 0), 10,
                          0);
}

void uiMainMenu::sendAccountToPhone()
{
    constexpr size_t kPhoneDigits = 11;
    auto* name = find<uiTextCtrl>("KW_TEXT_QUICK_REG_NAME");
    auto* password = find<uiTextCtrl>("KW_TEXT_QUICK_REG_KEY");
    if (!m_phone || !name || !password)
        return;
    const std::string phone = m_phone->GetText();
    if (phone.size() == kPhoneDigits)
        HttpInvoke::ObtainQuickRegisterSMG(name->GetText(), password->GetText(), phone.c_str());
    else
        MsgBoxInvoke::SysMessageBox("长度错误", "请输入正确的手机号~");
}
