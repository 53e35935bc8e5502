// What the layouts are told. The window has one, and more only by CreateCfgWnd.

#include "MainWnd.h"

#include "LayoutEvents.h"

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

// ---- Which of them

// "GV" is the game's. It has no layout of its own, and shares the window's.
LayoutWindow* MainWnd::findLayout(const std::string& window)
{
    if (window == "FW" || window == "GV")
        return &m_layout;
    const auto found = m_moreLayouts.find(window);
    return found == m_moreLayouts.end() ? nullptr : &found->second;
}

// A name that findLayout doesn't know falls back to the window's own commands, where Invoke would
// answer -1. The cast gives both branches one type.
LayoutCommands& MainWnd::layoutOf(const std::string& window)
{
    LayoutWindow* layout = findLayout(window);
    return layout ? static_cast<LayoutCommands&>(*layout) : *this;
}

// Asks the window's layout first and then the others, until one answers something else than -1. So
// -1 at the end means that none of them took the command.
int MainWnd::command(uint32_t id, void* record, uint32_t length)
{
    int answer = m_layout.command(id, record, length);
    for (auto& [name, layout] : m_moreLayouts) {
        if (answer != -1)
            break;
        answer = layout.command(id, record, length);
    }
    return answer;
}

// The new layout is built completely before the old one of that name is touched: if a step fails,
// the old one stays and the answer is null. findLayout answers "FW" and "GV" before it looks among
// these, so the name must be another.
IGameView* MainWnd::CreateCfgWnd(const std::string& name, const std::string& file,
                                 const std::string& node)
{
    LayoutWindow layout;
    if (!layout.Create(*this, this)) {
        WriteLog(0, "创建接口失败");
        return nullptr;
    }
    if (!layout.CreateCfgGui(file, node))
        return nullptr;
    // A new name gets an empty layout here, so the release below runs for that one too.
    LayoutWindow& place = m_moreLayouts[name];
    place.ReleaseCfgGui();
    place = std::move(layout);
    return place.GetGameView();
}

IGameView* MainWnd::GetGameView(const std::string& window)
{
    const LayoutWindow* layout = findLayout(window);
    return layout ? layout->GetGameView() : nullptr;
}

// If the first step fails, the button isn't enabled or disabled either, and the answer is false.
bool MainWnd::ShowBtn(const std::string& key, bool show, bool enabled)
{
    return SetRender(key, show) && SetEnabled(key, enabled);
}

// ---- For the game

int MainWnd::Invoke(const std::string& window, uint32_t id, void* record, uint32_t length)
{
    // No name means whichever layout answers; with a name only that one is asked.
    if (window.empty())
        return command(id, record, length);
    LayoutWindow* layout = findLayout(window);
    return layout ? layout->command(id, record, length) : -1;
}

bool MainWnd::UpdateCfgGui(const std::string& /*window*/, const std::string& file,
                           const std::string& node, const std::string& update)
{
    return m_layout.UpdateCfgGui(file, node, update);
}

GUI* MainWnd::GetCfgGui(const std::string& window, const std::string& key)
{
    return layoutOf(window).GetCfgGui(key);
}

bool MainWnd::ArrangeCfgGui(const std::string& window, const std::string& key)
{
    return layoutOf(window).ArrangeCfgGui(key);
}

bool MainWnd::ArrangeCfgGuiEx(const std::string& window, const std::string& key)
{
    return layoutOf(window).ArrangeCfgGuiEx(key);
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

// ---- From the layouts

int MainWnd::Invoke(IClientUnknown* /*from*/, UINT id, void* record, UINT length)
{
    // The length is compared before the cast, so a record of another size is never read as
    // EventChildCmd. Everything else is answered with -1.
    return id == EVENT_CHILD_CMD && record && length == sizeof(EventChildCmd)
               ? OnEventChildCommand(*static_cast<const EventChildCmd*>(record))
               : -1;
}
