/*
 * Turns calls into numbered commands for a layout. Each call makes the record of its command and
 * gives it to send(), which writes the key into it and answers true when command() returns 0. Only
 * GetCfgGui also reads something back from its record.
 */
#include "LayoutCommands.h"

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

GUI* LayoutCommands::GetCfgGui(const std::string& key)
{
    // send() takes this variable by reference, so the control's id that the layout writes is found
    // here afterwards.
    EventGetCfgGui record{};
    return send(EVENT_GET_CFG_GUI, key, record) ? GuiFromId(record.control) : nullptr;
}

bool LayoutCommands::isShown(const std::string& key)
{
    const GUI* control = GetCfgGui(key);
    // A control that the layout does not have counts as not shown.
    return control && control->IsRender();
}

bool LayoutCommands::SetRender(const std::string& key, bool show, bool fade)
{
    // The number and the record type have to belong together: the length that is sent is the size
    // of the record.
    return send(EVENT_SET_RENDER, key, EventSetRender{.show = show, .fade = fade});
}

bool LayoutCommands::SetText(const std::string& key, const std::string& text, uint32_t length)
{
    EventSetText record{.length = length};
    putText(record.text, text);
    return send(EVENT_SET_TEXT, key, record);
}

bool LayoutCommands::SetEnabled(const std::string& key, bool enabled)
{
    return send(EVENT_SET_ENABLED, key, EventSetEnabled{.enabled = enabled});
}

bool LayoutCommands::ReStartAni(const std::string& key, int32_t repeat, int32_t step, bool silent)
{
    return send(EVENT_RESTART_ANI, key,
                EventReStartAni{.repeat = repeat, .step = step, .silent = silent});
}

bool LayoutCommands::ArrangeCfgGui(const std::string& key)
{
    return send(EVENT_ARRANGE, key, EventArrange{});
}

bool LayoutCommands::ArrangeCfgGuiEx(const std::string& key)
{
    return send(EVENT_ARRANGE_EX, key, EventArrangeEx{});
}

bool LayoutCommands::SetTVKeyFocus(const std::string& key)
{
    // Uses the record of EVENT_ARRANGE, as nothing but the key is needed.
    return send(EVENT_SET_TV_KEY_FOCUS, key, EventArrange{});
}

bool LayoutCommands::CreateCfgGui(const std::string& file, const std::string& node)
{
    EventCreateCfgGui record{};
    putText(record.file, file);
    // The node travels in the key field, where other commands have the key of a control.
    return send(EVENT_CREATE_CFG_GUI, node, record);
}

bool LayoutCommands::UpdateCfgGui(const std::string& file, const std::string& node,
                                  const std::string& update)
{
    EventUpdateCfgGui record{};
    putText(record.file, file);
    putText(record.id, update);
    return send(EVENT_UPDATE_CFG_GUI, node, record);
}
