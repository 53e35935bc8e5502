/*
 * Runs one layout from creation to release: CreateCfgUI builds the controls through a root binder,
 * UpdateCfgUI applies attribute sets to them, and ReleaseCfgUI takes them down. Controls made on
 * demand wait in a map by key until FindGui asks for them. The layout holds plain pointers to
 * binders that can die before it, so Forget has to strike a binder from every place that still
 * names it.
 */
#include "CfgUI.h"

#include "Cfg.h"
#include "CfgUIEvent.h"
#include "ControlTypes.h"
#include "GUI.h"
#include "GuiSystem.h"
#include "LayoutState.h"

#include "BaseFunc.h"

#include <algorithm>
#include <utility>

namespace {

void logVersion()
{
    static bool logged = false;
    if (std::exchange(logged, true))
        return;
    WriteLog(0, "==控件库版本====================");
    WriteLog(0, "ZIVVersion: %s", "1.04.926.00");
    WriteLog(0, "ZIVProVersion: %s", "1.04.1114.01");
    WriteLog(0, "================================");
}

} // namespace

CCfgUI* CCfgUI::CreateOneCfgUI()
{
    return new CCfgUIEvent;
}

void CCfgUI::ReleaseOneCfgUI(CCfgUI* layout)
{
    delete layout;
}

CCfgUI::CCfgUI()
{
    InitGuiCfg();
    InitGuiBinder();
}

// The controls stay where they are: they belong to the screen.
CCfgUI::~CCfgUI()
{
    CBinder::CloseEditor();
    if (m_lpBinder)
        m_lpBinder->LeaveLayout();
    // In reverse order of the constructor, and after the root has left: Forget hands nodes back
    // through ReleaseGUICfg.
    DoneGuiBinder();
    DoneGuiCfg();
}

// ---- The whole layout

bool CCfgUI::CreateCfgUI(const std::string& file, const std::string& key, GUI* parent)
{
    logVersion();
    // The old layout goes first, so it is lost even when the new one fails.
    ReleaseCfgUI();
    m_lpBinder = CreateGuiBinder("Gui");
    m_lpBinder->SetCfgUI(this);
    if (!m_lpBinder->CreateCfgGuis(file, key, parent)) {
        m_lpBinder->WriteBinderLog(
            GetFormatString("[%s, %s] Create Layout Failed ! ", file.c_str(), key.c_str()));
        m_lpBinder->ReleaseSelf();
        return false;
    }
    m_source = {file, key, ""};
    // The anchors are settled before Arrange places controls by them.
    m_lpBinder->InitRef();
    m_lpBinder->Arrange();
    return true;
}

bool CCfgUI::UpdateCfgUI(const std::string& file, const std::string& key, const std::string& id)
{
    if (!m_lpBinder || !m_lpBinder->UpdateCfgGuis(file, key, id))
        return false;
    // The result is not checked, and m_source records the id asked for, not "TV".
    if (layout::tvMode == 1)
        m_lpBinder->UpdateCfgGuis(file, key, "TV");
    m_source = {file, key, id};
    // Counts by index, because a callback may register another binder and make the vector move;
    // the newcomer gets its call too.
    for (size_t i = 0; i < m_vctScaleBinders.size(); ++i)
        m_vctScaleBinders[i]->OnUpdateScale();
    return true;
}

// Deleted, not pooled: the call may come from one of the controls.
bool CCfgUI::ReleaseCfgUI()
{
    CBinder::CloseEditor();
    // CreateCfgUI comes through here as well, so InitShell has to be called after it. The game
    // view stays.
    m_lpShell = nullptr;
    // Forget clears m_lpBinder for the root, so the steps below work with a copy of the pointer.
    if (CBinder* root = m_lpBinder) {
        root->LeaveLayout();
        SetTVTool(nullptr); // it goes with the controls
        root->GetGui()->RemoveSelf(TRUE);
    }
    return true;
}

bool CCfgUI::Arrange()
{
    return m_lpBinder && m_lpBinder->Arrange();
}

GUI* CCfgUI::FindGui(const std::string& key)
{
    AutoCreateSelf(key);
    return m_lpBinder ? m_lpBinder->FindGui(key) : nullptr;
}

GUI* CCfgUI::GetCfgGui(const std::string& key)
{
    return FindGui(key);
}

bool CCfgUI::InitShell(IGameShell* shell)
{
    m_lpShell = shell;
    return m_lpBinder;
}

bool CCfgUI::InitGameView(IGameView* view)
{
    m_lpGameView = view;
    return m_lpBinder;
}

int CCfgUI::Invoke(UINT id, void* record, UINT length)
{
    return m_lpBinder ? m_lpBinder->Invoke(id, record, length) : -1;
}

bool CCfgUI::RegisterUpdateScale(CBinder* binder)
{
    // Registered once at most, so that an update calls each binder only once.
    if (binder && std::ranges::find(m_vctScaleBinders, binder) == m_vctScaleBinders.end())
        m_vctScaleBinders.push_back(binder);
    return binder;
}

// ---- Controls on demand

void CCfgUI::InsertAutoCfg(const std::string& key, const CBinder::AutoBinder& entry)
{
    if (!key.empty()) // else nobody can ask for it
        m_mapAutoBinders[key] = entry;
}

bool CCfgUI::AutoCreateSelf(const std::string& key)
{
    const auto found = m_mapAutoBinders.find(key);
    if (found == m_mapAutoBinders.end() || found->second.created)
        return true;
    // The reference stays valid if CreateChild adds entries of its own, since inserting into a
    // std::map moves nothing.
    CBinder::AutoBinder& entry = found->second;
    // The sibling counts only while it still stands below the same parent.
    GUI* parent = entry.parent->GetGui();
    GUI* previous = entry.previous ? entry.previous->GetGui() : nullptr;
    if (previous && previous->GetParent() != parent)
        previous = nullptr;
    CBinder* binder = entry.parent->CreateChild(entry.cfg, previous);
    if (!binder)
        return false;
    // Set before the calls below, so that a lookup of this key from there does not make a second
    // control. After a failure it stays FALSE, and the next request tries again.
    entry.created = TRUE;
    m_lpBinder->InitRef(); // some may have been waiting for this anchor
    binder->Arrange();
    return true;
}

bool CCfgUI::AutoReleaseSelf(const std::string& key)
{
    const auto found = m_mapAutoBinders.find(key);
    if (found == m_mapAutoBinders.end() || !found->second.created)
        return true;
    CBinder* parent = found->second.parent;
    // The entry stays in the map, so the next request makes the control anew.
    found->second.created = FALSE;
    if (CBinder* binder = parent->FindBinder(key))
        binder->ReleaseSelf();
    parent->GetGui()->ReleaseUnusedTexture();
    return true;
}

void CCfgUI::Forget(CBinder& binder)
{
    std::erase(m_vctScaleBinders, &binder);
    // Nothing can be made below a parent that is gone, so its waiting entries go too.
    std::erase_if(m_mapAutoBinders,
                  [&](const auto& entry) { return entry.second.parent == &binder; });
    for (auto& [key, entry] : m_mapAutoBinders) {
        if (entry.previous == &binder)
            entry.previous = nullptr;
        // The control made from this node is leaving; asking for its key may make it again.
        if (entry.cfg == binder.GetCfg())
            entry.created = FALSE;
    }
    if (&binder != m_lpBinder)
        return;
    m_lpBinder = nullptr;
    if (CCfg* cfg = binder.GetCfg()) {
        // Only the root gives nodes back, and with them the whole tree, children first.
        cfg->ReleaseChildren();
        ReleaseGUICfg(cfg);
    }
}
