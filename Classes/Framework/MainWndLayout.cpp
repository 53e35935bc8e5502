// What the layout is told. There is one layout, so the name of a window makes no difference.

#include "MainWnd.h"

#include "LayoutEvents.h"

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

int MainWnd::command(uint32_t id, void* record, uint32_t length)
{
    return m_view ? m_view->Invoke(static_cast<IGameShell*>(this), id, record, length) : -1;
}

bool MainWnd::ShowBtn(const std::string& key, bool show, bool enabled)
{
    return SetRender(key, show) && SetEnabled(key, enabled);
}

// ---- For the game

int MainWnd::Invoke(const std::string& /*window*/, uint32_t id, void* record, uint32_t length)
{
    return command(id, record, length);
}

bool MainWnd::UpdateCfgGui(const std::string& /*window*/, const std::string& file,
                           const std::string& node, const std::string& update)
{
    return LayoutCommands::UpdateCfgGui(file, node, update);
}

GUI* MainWnd::GetCfgGui(const std::string& /*window*/, const std::string& key)
{
    return GetCfgGui(key);
}

bool MainWnd::ArrangeCfgGui(const std::string& /*window*/, const std::string& key)
{
    return LayoutCommands::ArrangeCfgGui(key);
}

bool MainWnd::ArrangeCfgGuiEx(const std::string& /*window*/, const std::string& key)
{
    return LayoutCommands::ArrangeCfgGuiEx(key);
}

bool MainWnd::SetRender(const std::string& /*window*/, const std::string& key, bool show, bool fade)
{
    return SetRender(key, show, fade);
}

bool MainWnd::SetText(const std::string& /*window*/, const std::string& key,
                      const std::string& text, uint32_t length)
{
    return LayoutCommands::SetText(key, text, length);
}

// ---- From the layout

int MainWnd::Invoke(IClientUnknown* /*from*/, UINT id, void* record, UINT length)
{
    return id == EVENT_CHILD_CMD && record && length == sizeof(EventChildCmd)
               ? OnEventChildCommand(*static_cast<const EventChildCmd*>(record))
               : -1;
}

int MainWnd::QueryInterface(IClientUnknown** out)
{
    if (!out)
        return -4;
    *out = static_cast<IGameShell*>(this);
    return 0;
}
