/*
 * Owns one view and passes the layout commands on to it. The commands are packed into records, and
 * command hands them with the shell to the view's Invoke. Create has to succeed first, because it
 * sets both the shell and the view.
 */
#include "LayoutWindow.h"

using namespace ClientInterface::EVENT;

bool LayoutWindow::Create(IGameShell& shell, GUI* parent)
{
    IGameView* view = nullptr;
    if (CreateClientInterfaceEx(&view) != 0)
        return false;
    m_shell = &shell;
    // Owned before its Create runs, so a view that fails there is still released.
    m_view.reset(view);
    return view->Create(parent) != 0;
}

bool LayoutWindow::LoadCfgRes(const std::string& first, const std::string& second,
                              const std::string& third, const std::string& last)
{
    BASIC::EventLoadRes record{};
    putText(record.texts[0], first);
    putText(record.texts[1], second);
    putText(record.texts[2], third);
    putText(record.last, last);
    return command(EVENT_LOAD_RES, &record, sizeof record) == 0;
}

bool LayoutWindow::CreateCfgGui(const std::string& file, const std::string& node)
{
    if (!LayoutCommands::CreateCfgGui(file, node))
        return false;
    m_controls = GetCfgGui(node);
    return true;
}

// A released view leaves its controls where they are.
void LayoutWindow::ReleaseCfgGui()
{
    if (m_controls)
        m_controls->RemoveSelf(TRUE);
}

int LayoutWindow::command(uint32_t id, void* record, uint32_t length)
{
    // Without a view the answer is -1, which LoadCfgRes turns into false.
    return m_view ? m_view->Invoke(m_shell, id, record, length) : -1;
}
