/*
 * Ties the volume bars and check boxes to the stored settings through two tables, so that one
 * piece of code serves every control of a kind. Stored values go to the controls in
 * InitSetScrollBar(), and changes come back through OnChildCommand(). A scrolled volume is applied
 * at once but stored only when its thumb is let go; until then it waits in m_onItsWay. While the
 * box for saving power is checked, the bars stand at 0 and the stored volumes stay untouched.
 * open() has to come before close(), which compares the volumes with those it noted.
 */
#include "SettingsPanel.h"

#include "GameSettings.h"

#include "Binder.h"
#include "DataAcq.h"
#include "DataCollect.h"
#include "PushButton.h"
#include "ScrollBar.h"
#include "SysFunc.h"

#include <algorithm>
#include <cstdlib>
#include <string_view>

namespace {

constexpr const char* kSavePower = "KW_BTN_LESS_ELEC";

} // namespace

// All that differs between music and effects: keys of controls, names of settings, the call that
// sets the volume and the numbers it is counted under. A new volume needs only a row in kVolumes.
struct SettingsPanel::Volume
{
    const char* bar;
    const char* fill; // shows as much of the picture as the bar says
    const char* picture;
    const char* setting;
    const char* settingBefore; // when the panel was opened
    // Called on the bar itself, with a volume from 0 to 1.
    void (GUI::*apply)(FLOAT volume);
    const char* word;
    short tableCounter;
    short screenCounter;
};
const SettingsPanel::Volume SettingsPanel::kVolumes[] = {
    {"KW_SCROLLBAR_MUSIC", "KW_CROP_SET_MUSIC", "KW_GUI_SET_MUSIC", "KW_DATA_MUSIC",
     "KW_DATA_TEMP_MUSIC", &GUI::SetBackgroundMusicVolume, "音乐", 8, 4},
    {"KW_SCROLLBAR_EFFECT", "KW_CROP_SET_EFFECT", "KW_GUI_SET_EFFECT", "KW_DATA_EFFECT",
     "KW_DATA_TEMP_EFFECT", &GUI::SetEffectsVolume, "音效", 9, 5},
};

// One check box and its setting. The counter is the same at the table and on the screen; onCheck()
// tells the two apart by the group it counts in.
struct SettingsPanel::Option
{
    const char* button;
    const char* setting;
    short counter;
    const char* word; // null: only counted
};
const SettingsPanel::Option SettingsPanel::kOptions[] = {
    {"KW_BTN_LOCAL_LAN", "KW_DATA_LOCAL_LAN", 2, "方言"},
    {"KW_BTN_ANIMATE", "KW_DATA_ANIMATE", 1, "动画"},
    {kSavePower, "KW_DATA_LESS_ELEC", 4, "省电"},
    {"KW_BTN_AUTO_START", "KW_DATA_AUTO_START", 3, "自动"},
    {"KW_BTN_QUAKE_ALARM", "KW_DATA_QUAKE_ALARM", 5, nullptr},
};

void SettingsPanel::InitSetScrollBar()
{
    for (const Volume& volume : kVolumes) {
        GUI* fill = m_find(volume.fill);
        const GUI* picture = m_find(volume.picture);
        if (!fill || !picture)
            continue;
        // The fill starts at the full size of the picture and is arranged like that;
        // SetSrollBarPos() narrows it afterwards.
        fill->SetSize(picture->GetGuiW(), picture->GetGuiH());
        if (auto* binder = dynamic_cast<CBinder*>(fill))
            binder->Arrange();
    }
    // The boxes come before the bars, because savesPower() asks the box and not the stored
    // setting.
    for (const Option& option : kOptions)
        if (auto* box = find<uiPushButton>(option.button))
            box->SetCheck(loadSetting(option.setting) != 0, TRUE);
    ReSetSrollBarPos();
}

void SettingsPanel::ReSetSrollBarPos()
{
    // If one bar is missing, neither volume is touched.
    if (std::ranges::any_of(kVolumes, [&](const Volume& volume) { return !m_find(volume.bar); }))
        return;
    for (const Volume& volume : kVolumes)
        showKept(volume);
}

void SettingsPanel::showKept(const Volume& volume)
{
    // The 0 is only shown and applied. The setting keeps its value, to which the bar returns
    // later.
    const int position = savesPower() ? 0 : loadSetting(volume.setting);
    if (auto* bar = find<uiScrollBar>(volume.bar))
        bar->SetScrollPos(position);
    SetSrollBarPos(volume, position);
}

void SettingsPanel::SetSrollBarPos(const Volume& volume, LONG position)
{
    auto* bar = find<uiScrollBar>(volume.bar);
    // A missing bar counts as a range of 0, so the check below also guards the two divisions.
    const LONG range = bar ? bar->GetScrollRange() : 0;
    if (range <= 0)
        return;
    // With a range of 100, position 25 gives a volume of 0.25, and a picture 200 wide is filled to
    // 25 * 200 / 100 = 50.
    position = std::clamp(position, 0, range);
    (bar->*volume.apply)(static_cast<FLOAT>(position) / static_cast<FLOAT>(range));
    GUI* fill = m_find(volume.fill);
    GUI* picture = m_find(volume.picture);
    if (!fill || !picture)
        return;
    fill->SetSize(position * picture->GetGuiW() / range, picture->GetGuiH());
    picture->SetRender(position != 0);
}

void SettingsPanel::OnChildCommand(const std::string& key, UINT command, UINT wparam,
                                   UINT /*lparam*/)
{
    if (command == GCMD_HORZ_SCROLL) {
        for (const Volume& volume : kVolumes)
            if (key == volume.bar)
                onScroll(volume, static_cast<LONG>(wparam));
    } else if (command == GCMD_CHECK_CHANGED) {
        for (const Option& option : kOptions)
            if (key == option.button)
                onCheck(option);
    }
}

// To save power the sounds are off, until the player turns one up: then the other one comes back.
// A thumb that he only touches must not take the place of the volume that is kept.
void SettingsPanel::onScroll(const Volume& volume, LONG position)
{
    if (savesPower()) {
        if (position == 0)
            return;
        // savesPower() has just found this box, so the pointer isn't null. It has to be unchecked
        // before showKept(), which would otherwise set the other bar to 0 again.
        find<uiPushButton>(kSavePower)->SetCheck(0, TRUE);
        saveSetting("KW_DATA_LESS_ELEC", 0);
        for (const Volume& other : kVolumes)
            if (&other != &volume)
                showKept(other);
    }
    // Applied during the drag too, so the player hears what he is choosing.
    SetSrollBarPos(volume, position);
    const auto* bar = find<uiScrollBar>(volume.bar);
    const bool isOnItsWay = bar && bar->GetThumb() && bar->GetThumb()->IsDragging();
    if (isOnItsWay)
        m_onItsWay = {&volume, position};
    else
        keepVolume(volume, position);
}

void SettingsPanel::keepVolume(const Volume& volume, LONG position)
{
    // Cleared as soon as a position is kept, so close() doesn't keep and count it a second time.
    m_onItsWay = {};
    CDataCollect& collect = *CDataCollect::sharedData();
    const std::string word = volume.word;
    if (!isAtTable()) {
        // Compared before the new value is stored, as afterwards the two would be equal. An
        // unchanged position counts as louder.
        const bool louder = position >= loadSetting(volume.setting);
        collect.pushFirstAct("设置", (word + (louder ? "放大" : "缩小")).c_str());
    }
    saveSetting(volume.setting, position);
    collect.pushTimes(((isAtTable() ? "小" : "") + word).c_str(), std::to_string(position).c_str());
}

void SettingsPanel::onCheck(const Option& option)
{
    const auto* box = find<uiPushButton>(option.button);
    if (!box)
        return;
    const bool checked = box->GetCheck() != 0;
    saveSetting(option.setting, checked);
    // An option without a word is counted in group 7 even on the settings screen.
    DataAcq::add_dataacq(isAtTable() || !option.word ? 7 : 6, option.counter);
    if (option.word) {
        CDataCollect& collect = *CDataCollect::sharedData();
        const std::string word = option.word;
        collect.pushTimes(
            ((isAtTable() ? "小" : "") + std::string(checked ? "单选" : "取消") + word).c_str());
        if (!isAtTable())
            collect.pushFirstAct("设置", (word + (checked ? "选中" : "取消")).c_str());
    }
    // A string_view compares the text; two plain pointers would be compared by address. The bars
    // are set again because this box decides whether they stand at 0.
    if (option.button == std::string_view(kSavePower))
        ReSetSrollBarPos();
}

void SettingsPanel::open()
{
    std::string position;
    for (const Volume& volume : kVolumes)
        if (SysFunc::LoadStringData(volume.setting, position))
            SysFunc::SaveStringData(volume.settingBefore, position.c_str());
}

// The Back key may come while a thumb is held. Changes are counted in steps of a fifth of the
// range; the last one is a single point and belongs to the fifth.
void SettingsPanel::close()
{
    // Has to come before the loop, or the last position would be missing from the comparison.
    if (m_onItsWay.volume)
        keepVolume(*m_onItsWay.volume, m_onItsWay.position);
    for (const Volume& volume : kVolumes) {
        std::string before, now;
        if (!SysFunc::LoadStringData(volume.settingBefore, before) ||
            !SysFunc::LoadStringData(volume.setting, now))
            continue;
        // From 39 to 40 the step goes from 1 to 2, and 3 is counted. From 41 to 59 it stays 2, and
        // nothing is counted.
        const int step = std::atoi(now.c_str()) / 20;
        if (step != std::atoi(before.c_str()) / 20)
            DataAcq::add_dataacq(isAtTable() ? volume.tableCounter : volume.screenCounter,
                                 static_cast<short>(std::min(step + 1, 5)));
    }
}

bool SettingsPanel::savesPower() const
{
    const auto* box = find<uiPushButton>(kSavePower);
    return box && box->GetCheck();
}
