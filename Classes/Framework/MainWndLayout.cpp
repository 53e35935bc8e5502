// What the layout is told. There is one layout, so the name of a window makes no difference.

#include "MainWnd.h"

#include "LayoutEvents.h"

using namespace ClientInterface::EVENT;
using namespace ClientInterface::EVENT::BASIC;

namespace {

template <class Record> Record recordFor(const std::string& key)
{
    Record record{};
    putText(record.key, key);
    return record;
}

} // namespace

int MainWnd::Invoke(const std::string& /*window*/, uint32_t command, void* record, uint32_t length)
{
    return m_view ? m_view->Invoke(static_cast<IGameShell*>(this), command, record, length) : -1;
}

bool MainWnd::CreateCfgGui(const std::string& file, const std::string& node)
{
    auto record = recordFor<EventCreateCfgGui>(node);
    putText(record.file, file);
    return send(EVENT_CREATE_CFG_GUI, record);
}

bool MainWnd::UpdateCfgGui(const std::string& /*window*/, const std::string& file,
                           const std::string& node, const std::string& update)
{
    auto record = recordFor<EventUpdateCfgGui>(node);
    putText(record.file, file);
    putText(record.id, update);
    return send(EVENT_UPDATE_CFG_GUI, record);
}

GUI* MainWnd::GetCfgGui(const std::string& window, const std::string& key)
{
    auto record = recordFor<EventGetCfgGui>(key);
    return Invoke(window, EVENT_GET_CFG_GUI, &record, sizeof record) == 0
               ? GuiFromId(record.control)
               : nullptr;
}

bool MainWnd::ArrangeCfgGui(const std::string& /*window*/, const std::string& key)
{
    return send(EVENT_ARRANGE, recordFor<EventArrange>(key));
}

bool MainWnd::ArrangeCfgGuiEx(const std::string& /*window*/, const std::string& key)
{
    return send(EVENT_ARRANGE_EX, recordFor<EventArrangeEx>(key));
}

bool MainWnd::SetRender(const std::string& /*window*/, const std::string& key, bool show, bool fade)
{
    auto record = recordFor<EventSetRender>(key);
    record.show = show;
    record.fade = fade;
    return send(EVENT_SET_RENDER, record);
}

bool MainWnd::SetText(const std::string& /*window*/, const std::string& key,
                      const std::string& text, uint32_t length)
{
    auto record = recordFor<EventSetText>(key);
    putText(record.text, text);
    record.length = length;
    return send(EVENT_SET_TEXT, record);
}

bool MainWnd::ShowBtn(const std::string& key, bool show, bool enabled)
{
    auto record = recordFor<EventSetEnabled>(key);
    record.enabled = enabled;
    return SetRender("", key, show, false) && send(EVENT_SET_ENABLED, record);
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
