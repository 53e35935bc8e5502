#pragma once

#include "GuiTypes.h"

#include <functional>
#include <string>

class GUI;

// The two volume bars and the check boxes of the player's settings, on a layout of its owner's. The
// table and the settings screen each have one, and their use is counted apart. What the player
// changes takes effect and is kept at once. Controls that a layout lacks are left out.
class SettingsPanel
{
public:
    enum class Place { TABLE, SCREEN };
    using FindControl = std::function<GUI*(const std::string& key)>;

    SettingsPanel(Place place, FindControl find) : m_place(place), m_find(std::move(find)) {}

    // Every control as it is stored, and the volumes with them.
    void InitSetScrollBar();
    void ReSetSrollBarPos();
    // Call it with every command of the layout. Those of other controls are ignored.
    void OnChildCommand(const std::string& key, UINT command, UINT wparam, UINT lparam);

    // Between these two the panel is open: it counts how much the volumes have changed.
    void open();
    void close();

private:
    struct Volume;
    struct Option;
    static const Volume kVolumes[];
    static const Option kOptions[];

    bool isAtTable() const { return m_place == Place::TABLE; }
    bool savesPower() const;
    void showKept(const Volume& volume);
    void SetSrollBarPos(const Volume& volume, LONG position);
    void onScroll(const Volume& volume, LONG position);
    void keepVolume(const Volume& volume, LONG position);
    void onCheck(const Option& option);
    template <class Control> Control* find(const std::string& key) const
    {
        return dynamic_cast<Control*>(m_find(key));
    }

    Place m_place;
    FindControl m_find;
    struct
    {
        const Volume* volume = nullptr;
        LONG position = 0;
    } m_onItsWay; // its thumb is held: heard, but not kept yet
};
