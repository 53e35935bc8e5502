// What the controls of a layout have to do with the TV remote's focus and with the layout editor.

#include "Binder.h"

#include "Cfg.h"
#include "CfgUI.h"
#include "DragTool.h"
#include "GUI.h"
#include "LayoutState.h"
#include "TVTool.h"

#include <memory>
#include <utility>

// ---- The TV remote

void CCfgUI::SetTVTool(uiTVTool* tool)
{
    m_lpTVTool = tool;
}

uiTVTool* CCfgUI::GetTVTool() const
{
    return static_cast<uiTVTool*>(static_cast<GUI*>(m_lpTVTool));
}

uiTVTool* CBinder::GetTVTool() const
{
    return m_lpCfgUI ? m_lpCfgUI->GetTVTool() : nullptr;
}

void CBinder::InitTVTool(uiTVTool* tool)
{
    if (m_lpCfgUI)
        m_lpCfgUI->SetTVTool(tool);
}

// Of the root: once for each layout.
void CBinder::makeTVTool()
{
    if (GetTVTool())
        return;
    uiTVTool* tool = uiTVTool::CreateOneTVTool(this);
    if (!tool)
        return;
    InitTVTool(tool);
    tool->BringToTop();
    joinTVTool(true);
}

void CBinder::joinTVTool(bool children)
{
    uiTVTool* tool = GetTVTool();
    const LONG weight = m_lpCfg->GetLpCfg()->m_nTV;
    if (tool && weight == 0)
        tool->RemoveTVGui(GetGui());
    else if (tool && weight > 0)
        tool->AppendTVGui(GetGui(), weight);
    if (children)
        for (CBinder* child : m_vctChildren)
            child->joinTVTool(true);
}

void CBinder::leaveTVTool()
{
    uiTVTool* tool = GetTVTool();
    if (!tool)
        return;
    GUI* control = GetGui();
    tool->RemoveTVGui(control);
    if (!control->GetBaseSprite())
        return;
    if (tool->GetCircleFocusGui() == control)
        tool->SetCircleFocusGui(nullptr);
    if (tool->GetKeyFocusGui() == control)
        tool->SetKeyFocusGui(nullptr);
}

void CBinder::chooseTVFocus()
{
    if (uiTVTool* tool = GetTVTool())
        tool->AutoChooseFocus();
}

// Unless something is open above it, as a question above the table.
void CBinder::focusTV(GUI* control)
{
    uiTVTool* tool = GetTVTool();
    if (!tool)
        return;
    tool->OnUpdate(0);
    if (tool->IsCovered(control))
        return;
    SetTVCircleFocus(control);
    SetTVKeyFocus(control);
}

void CBinder::SetTVCircleFocus(GUI* control)
{
    if (uiTVTool* tool = GetTVTool())
        tool->SetCircleFocusGui(control);
}

void CBinder::SetTVKeyFocus(GUI* control)
{
    if (uiTVTool* tool = GetTVTool())
        tool->SetKeyFocusGui(control);
}

void CBinder::EnableTVToolKey(BOOL enable, LONG move)
{
    if (uiTVTool* tool = GetTVTool())
        tool->EnableTVKey(enable, move);
}

// ---- The editor

// There is one for the whole game. The button that opened it makes room.
void CBinder::openEditor(GUI& button)
{
    CBinder* root = GetRoot();
    if (!g_lpDragTool) {
        auto tool = std::make_unique<uiDragTool>();
        if (!tool->Create("拖拽工具", 1, 1, nullptr, nullptr))
            return;
        tool->SetRoot(root);
        if (!root->GetGui()->AppendChild(tool.get(), 0, 0) || !tool->IsComplete())
            return;
        g_lpDragTool = tool.release();
    }
    g_lpDragTool->SetRender(TRUE);
    button.SetRender(FALSE);
}

void CBinder::CloseEditor()
{
    if (uiDragTool* tool = std::exchange(g_lpDragTool, nullptr))
        tool->RemoveSelf(TRUE);
}
