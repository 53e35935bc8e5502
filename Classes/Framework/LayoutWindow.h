#pragma once

#include "GuiLink.h"
#include "LayoutCommands.h"

#include <memory>
#include <string>

// One layout of a table window, with the commands for it alone.
class LayoutWindow final : public LayoutCommands
{
public:
    // The shell hears what the controls say; they stand below the parent. False: no layout can be
    // made.
    bool Create(IGameShell& shell, GUI* parent);
    // Names resources to the layout. It answers true and loads nothing, because the scene has
    // loaded them.
    bool LoadCfgRes(const std::string& first, const std::string& second, const std::string& third,
                    const std::string& last);
    // The controls of a node of a layout file. False when there is no such node.
    bool CreateCfgGui(const std::string& file, const std::string& node);
    void ReleaseCfgGui();
    using LayoutCommands::UpdateCfgGui;

    IGameView* GetGameView() const { return m_view.get(); }
    int command(uint32_t id, void* record, uint32_t length) override;

private:
    struct ReleaseView
    {
        void operator()(IGameView* view) const { view->Release(); }
    };

    IGameShell* m_shell = nullptr;
    std::unique_ptr<IGameView, ReleaseView> m_view;
    GuiLink m_controls; // their root
};
