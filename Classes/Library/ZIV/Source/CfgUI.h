#pragma once

#include "Binder.h"
#include "GuiLink.h"
#include "LayoutFile.h"

#include <map>
#include <string>
#include <vector>

class GUI;
class uiTVTool;
struct IGameShell;
struct IGameView;

// One loaded layout: its tree of controls, those that wait until somebody asks for them, and whom
// it talks to. The controls belong to the GUI tree and may die before the layout, or after it.
class CCfgUI
{
public:
    // The kind that also runs the numbered UI commands.
    static CCfgUI* CreateOneCfgUI();
    static void ReleaseOneCfgUI(CCfgUI* layout);

    CCfgUI();
    CCfgUI(const CCfgUI&) = delete;
    CCfgUI& operator=(const CCfgUI&) = delete;
    virtual ~CCfgUI();

    // Builds the layout with this key below the parent, in place of the one built before.
    bool CreateCfgUI(const std::string& file, const std::string& key, GUI* parent);
    // Applies an update set, and in TV mode the one called "TV" as well.
    bool UpdateCfgUI(const std::string& file, const std::string& key, const std::string& id);
    // Takes the layout's controls down.
    bool ReleaseCfgUI();
    virtual bool Arrange();
    // Both also make a control that is only made when first asked for.
    GUI* FindGui(const std::string& key);
    virtual GUI* GetCfgGui(const std::string& key);
    bool InitShell(IGameShell* shell);
    bool InitGameView(IGameView* view);
    // Events for the layout and its controls. -1 when nobody took it.
    virtual int Invoke(UINT id, void* record, UINT length);

    CBinder* GetBinder() const { return m_lpBinder; } // the root, or null
    IGameShell* GetShell() const { return m_lpShell; }
    IGameView* GetGameView() const { return m_lpGameView; }
    const LayoutSource& GetSource() const { return m_source; }
    void SetTVTool(uiTVTool* tool);
    uiTVTool* GetTVTool() const;

    // From now on the binder's OnUpdateScale is called after each update.
    bool RegisterUpdateScale(CBinder* binder);

    // ---- Controls that are made when they are first asked for, and may be taken down again.

    void InsertAutoCfg(const std::string& key, const CBinder::AutoBinder& entry);
    // TRUE also for a key that is not one of them.
    bool AutoCreateSelf(const std::string& key);
    bool AutoReleaseSelf(const std::string& key);

    // A binder leaves the layout or dies.
    void Forget(CBinder& binder);

private:
    CBinder* m_lpBinder = nullptr;
    IGameShell* m_lpShell = nullptr;
    IGameView* m_lpGameView = nullptr;
    LayoutSource m_source;
    GuiLink m_lpTVTool;
    std::map<std::string, CBinder::AutoBinder> m_mapAutoBinders;
    std::vector<CBinder*> m_vctScaleBinders;
};
