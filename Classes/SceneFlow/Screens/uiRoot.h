#pragma once

#include "GUI.h"
#include "ISceneFlow.h"
#include "LayoutCommands.h"
#include "LayoutView.h"

#include <string>

// The root of a screen: builds the controls of its layout and hears what they do. Controls that the
// layout leaves out are missing: calls for them answer false or null.
class uiRoot : public GUI, public IGameShell, protected LayoutCommands
{
public:
    // node: of the layout file, for screens whose node ISceneFlow doesn't know.
    explicit uiRoot(int sceneId, const char* node = "") : m_sceneId(sceneId), m_node(node) {}
    ~uiRoot() override;

    int Invoke(IClientUnknown* from, UINT id, void* record, UINT length) override;

    // FALSE when the layout can't be built; the screen stays, without controls.
    BOOL OnCreate(LONG width, LONG height) override;
    void OnSize(LONG width, LONG height) override;
    void OnBeforeRender(LONG x, LONG y, LONG w, LONG h) override;
    void OnCursorDown(UINT, LONG, LONG) override { m_isTouched = true; }
    void OnCursorUp(UINT, LONG, LONG) override { m_isTouched = false; }
    void OnCursorCancel(UINT, LONG, LONG) override { m_isTouched = false; }

protected:
    // A control did something. Commands are those of GuiCommands.h.
    virtual void OnEventChildCommand(const std::string& /*key*/, UINT /*command*/, UINT /*wparam*/,
                                     UINT /*lparam*/)
    {
    }

    // Whether a finger is on the screen.
    bool isTouched() const { return m_isTouched; }
    // Name, score and portrait of who was logged in last, as far as they are known.
    void ShowUser();
    // The stored score has changed.
    void showNewScore();
    // The player has got points without a new record from the lobby. Before the first record there
    // is nothing to add to.
    void addToScore(int amount);
    // Goods of other types aren't points.
    void addPurchase(int value, int type);

    using GUI::SetRender;
    using LayoutCommands::SetRender;

private:
    int command(uint32_t id, void* record, uint32_t length) override;

    const int m_sceneId;
    const char* const m_node;
    IGameView* m_view = nullptr;
    bool m_isTouched = false;
};
