/*
 * Lists the chat phrases, plays the one that is tapped and, once the player confirms, hands its
 * sound file to the system as the notice sound. A tap goes through choose, the set button through
 * ask, and the answer comes back in OnMessageBoxNotify, which also stores the phrase's index id so
 * that the next visit can check its row.
 */
#include "SceneSetSound.h"

#include "Accounts.h"
#include "ActivityPanel.h"
#include "ITV.h"
#include "PushButton.h"
#include "SysFunc.h"
#include "WebValues.h"

#include <cstdlib>

namespace {

constexpr int kBox = 31;
// The phrase that the phone has got, by its index id.
constexpr char kSetPhrase[] = "KW_DATA_SET_SOUND";

} // namespace

BOOL uiSetSound::OnCreate(LONG width, LONG height)
{
    if (!uiRoot::OnCreate(width, height))
        return FALSE;
    SetEnabled("KW_BTN_SET_SOUND", false); // until a phrase is chosen
    ShowUser();
    m_isMan = std::atoi(web::stored(accounts::kCurrentSex).c_str()) != 0;
    m_panel = find<uiSetSoundPanel>("KW_SET_SOUND_PANEL");
    // On a TV or without the panel the screen still opens; m_talks stays empty, so choose turns
    // down any index.
    if (!m_panel || ITV::isTV())
        return TRUE;
    m_talks = readTalkList();
    m_panel->SetSoundCount(static_cast<UINT>(m_talks.size()));
    const std::string setPhrase = web::stored(kSetPhrase);
    for (UINT i = 0; i < m_talks.size(); ++i) {
        if (uiBMText* text = m_panel->GetTextInfo(i))
            text->SetText(m_talks[i].label().c_str(), 0);
        auto* row = dynamic_cast<uiPushButton*>(m_panel->GetButton(i));
        if (row && setPhrase == std::to_string(m_talks[i].indexId)) {
            // Marks the stored phrase without touching m_chosen: a tap on this row still plays it
            // and enables the set button.
            row->SetCheck(1, TRUE);
            m_panel->SetCheckSound(i);
            m_panel->ShowEntry(i);
        }
    }
    SetTVKeyFocus("KW_SET_SOUND_PANEL");
    return TRUE;
}

const std::string& uiSetSound::voice(const Talk& talk) const
{
    return m_isMan ? talk.maleSound : talk.femaleSound;
}

void uiSetSound::OnEventChildCommand(const std::string& key, UINT command, UINT /*wparam*/,
                                     UINT lparam)
{
    if (command != GCMD_BUTTON_CLICK)
        return;
    if (key == "KW_BTN_BACK")
        goBack();
    else if (key == "KW_SET_SOUND_PANEL")
        choose(static_cast<int16_t>(lparam));
    else if (key == "KW_BTN_SET_SOUND")
        ask();
}

// The caller narrows lparam to 16 signed bits, so 0xFFFF arrives as -1 and is dropped here.
// Tapping the chosen row again doesn't replay it.
void uiSetSound::choose(int talk)
{
    if (talk < 0 || talk >= static_cast<int>(m_talks.size()) || talk == m_chosen)
        return;
    m_chosen = talk;
    PlayEffectFromPath(voice(m_talks[talk]).c_str(), FALSE);
    m_panel->SetCheckSound(talk);
    SetEnabled("KW_BTN_SET_SOUND", true);
}

void uiSetSound::ask()
{
    // The flag is raised by the test itself, so a second click can't open another box before the
    // first is answered.
    if (m_chosen < 0 || std::exchange(m_asks, true))
        return;
    const std::string question = "设置［" + m_talks[m_chosen].label() + "］为系统通知声音？";
    MsgBoxInvoke::SysMessageBox("提示", question.c_str(), this, "取消|确定", kBox);
}

void uiSetSound::OnMessageBoxNotify(int boxId, int button)
{
    if (boxId != kBox)
        return;
    m_asks = false;
    // Buttons count from 0 in the order of the box's text: 0 cancels, 1 confirms.
    if (button != 1 || m_chosen < 0)
        return;
    const Talk& talk = m_talks[m_chosen];
    SysFunc::SetSound(voice(talk).c_str(), talk.label().c_str(), 1);
    SysFunc::SaveStringData(kSetPhrase, std::to_string(talk.indexId).c_str());
}
