#pragma once

#include "GUI.h"
#include "LayoutEvents.h"
#include "LayoutView.h"

#include <string>

// The numbered commands of a layout (LayoutEvents.h) as calls, for everybody who has one. Controls
// are named by their keys; those that the layout leaves out answer false or null.
class LayoutCommands
{
public:
    GUI* GetCfgGui(const std::string& key);
    // Null also for a control of another kind.
    template <class Control> Control* find(const std::string& key)
    {
        return dynamic_cast<Control*>(GetCfgGui(key));
    }
    bool isShown(const std::string& key);
    bool SetRender(const std::string& key, bool show, bool fade = false);
    bool SetText(const std::string& key, const std::string& text, uint32_t length = 0);
    bool SetEnabled(const std::string& key, bool enabled);
    bool ReStartAni(const std::string& key, int32_t repeat, int32_t step, bool silent);
    // Puts a control, or with an empty key the whole layout, back where the layout says.
    bool ArrangeCfgGui(const std::string& key);
    bool ArrangeCfgGuiEx(const std::string& key);
    // Leads a TV remote there. Without one nothing happens.
    bool SetTVKeyFocus(const std::string& key);

protected:
    ~LayoutCommands() = default;

    // Sends a command to the layout. 0: the layout took it.
    virtual int command(uint32_t id, void* record, uint32_t length) = 0;

    template <class Record> bool send(uint32_t id, const std::string& key, Record&& record)
    {
        putText(record.key, key);
        return command(id, &record, sizeof record) == 0;
    }
    bool CreateCfgGui(const std::string& file, const std::string& node);
    bool UpdateCfgGui(const std::string& file, const std::string& node, const std::string& update);
};
