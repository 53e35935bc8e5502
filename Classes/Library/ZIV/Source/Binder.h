#pragma once

#include "GuiTypes.h"

#include <string>
#include <vector>

class CCfg;
class CCfgUI;
class GUI;
struct IGameShell;
struct IGameView;

// Makes one element of a layout a control and keeps it in its place. A binder class derives from
// its control first and from this second, so several names exist twice: say which one you mean.
class CBinder
{
public:
    // A control that is made when it is first asked for.
    struct AutoBinder
    {
        CCfg* cfg = nullptr;
        CBinder* parent = nullptr;
        CBinder* previous = nullptr; // the sibling before it, or null
        BOOL created = FALSE;
    };

    CBinder() = default;
    CBinder(const CBinder&) = delete;
    CBinder& operator=(const CBinder&) = delete;
    virtual ~CBinder() = default;

    virtual GUI* GetGui() = 0;
    // Makes the control below parent, directly after previous, or last when that is null.
    virtual BOOL CreateSelf(CCfg* cfg, GUI* parent, GUI* previous) = 0;
    // The control and all below it exist.
    virtual BOOL OnSelfCreated() { return TRUE; }
    virtual BOOL OnWillReleaseBinder() { return TRUE; }
    virtual BOOL UpdateSelf(const std::string& name, const std::string& value, BOOL arrange);
    // Applies one attribute of the node to the control anew.
    virtual BOOL UpdateAttribute(const std::string& name, BOOL arrange);
    // The same for the type's own attributes.
    virtual BOOL OnUpdateAttribute(const std::string& /*name*/, BOOL /*arrange*/) { return TRUE; }
    virtual BOOL CreateChildren();

    // Placement against the anchor: the control that "Ref" names, or the parent.
    virtual BOOL Arrange();
    virtual BOOL ArrangeEx(); // also a control that the program places itself
    virtual BOOL ArrangeRef();
    virtual BOOL ArrangeBinder();
    virtual BOOL ArrangeBinderEx();
    virtual BOOL ArrangeChildren();
    virtual BOOL ArrangeRefBinders();
    virtual BOOL SyncWndSize();
    virtual BOOL PlayAni();
    virtual BOOL SetStartPos();
    virtual BOOL SetEndPos();

    virtual GUI* FindGui(const std::string& key);
    virtual GUI* FindGuiFromRoot(const std::string& key);
    virtual CBinder* FindBinder(const std::string& key);
    virtual CBinder* FindBinderFromRoot(const std::string& key);
    virtual void FindPointIn(const tagPOINT& point, std::vector<CBinder*>& out);
    virtual void FindPointInFromRoot(const tagPOINT& point, std::vector<CBinder*>& out);

    // Tells the host what a child control did. These four serve the control's hook as well.
    virtual LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam);
    virtual void OnMouseEnter() {}
    virtual void OnMouseLeave() {}
    virtual BOOL OnUpdate(FLOAT /*dt*/) { return TRUE; }
    virtual LRESULT OnWindowProcess(UINT message, WPARAM wparam, LPARAM lparam, BOOL& handled);
    // Unsigned, because the control's hook of this name gives nothing back.
    virtual LRESULT OnSize(UINT cx, UINT cy);
    virtual void OnUpdateScale() {}

    BOOL CreateCfgGuis(const std::string& file, const std::string& key, GUI* host);
    BOOL UpdateCfgGuis(const std::string& file, const std::string& key, const std::string& id);
    BOOL ReleaseChildren();
    BOOL ReleaseChild(CBinder* binder);

    // Each Init hands a pointer to the whole subtree.
    BOOL InitShell(IGameShell* shell);
    BOOL InitGameView(IGameView* view);
    BOOL InitTVTool(GUI* tool);
    BOOL SetChildrenShell();
    BOOL SetChildrenGameView();
    BOOL SetChildrenCfgUI();
    BOOL SetChildrenTVTool();
    void SetShell(IGameShell* shell) { m_lpShell = shell; }
    IGameShell* GetShell() const { return m_lpShell; }
    void SetGameView(IGameView* view) { m_lpGameView = view; }
    IGameView* GetGameView() const { return m_lpGameView; }
    void SetCfgUI(CCfgUI* layout) { m_lpCfgUI = layout; }
    CCfgUI* GetCfgUI() const { return m_lpCfgUI; }
    void SetTVTool(GUI* tool) { m_lpTVTool = tool; }
    GUI* GetTVTool() const { return m_lpTVTool; }

    void SetRoot(CBinder* root) { m_lpRoot = root; }
    CBinder* GetRoot() const { return m_lpRoot; }
    void SetParent(CBinder* parent) { m_lpParent = parent; }
    CBinder* GetParent() const { return m_lpParent; }
    void SetCfg(CCfg* cfg) { m_lpCfg = cfg; }
    CCfg* GetCfg() const { return m_lpCfg; }
    const std::string& GetType() const;
    BOOL Check() const { return m_lpCfg && m_lpRoot && m_lpParent && m_lpShell; }
    std::vector<CBinder*>& GetChildren() { return m_vctChildren; }

    void AppendRefChild(CBinder* binder) { m_vctRefChildren.push_back(binder); }
    BOOL InitRef();
    BOOL InitChildrenRef();
    BOOL RegisterUpdateScale();

    // Events from the host. 0 when handled, else -1.
    int Invoke(UINT id, void* data, UINT length);

    void SetTVCircleFocus(GUI* control);
    void SetTVKeyFocus(GUI* control);
    void EnableTVToolKey(BOOL enable, LONG direction);

    void WriteBinderLog(const std::string& text) const;
    std::string GetSelfInfo() const;
    std::string GetParentInfo() const;
    void CfgNullLog() const;
    void ParentNullLog() const;
    void GuiNullLog() const;
    void CreateFailedLog() const;
    void AppendFailedLog() const;

private:
    CBinder* m_lpRoot = nullptr;
    CBinder* m_lpParent = nullptr;
    IGameShell* m_lpShell = nullptr;
    IGameView* m_lpGameView = nullptr;
    CCfgUI* m_lpCfgUI = nullptr;
    CCfg* m_lpCfg = nullptr;
    CCfg* m_lpUpdateCfg = nullptr; // only while an update runs
    std::vector<CBinder*> m_vctChildren;
    std::vector<CBinder*> m_vctRefChildren; // anchored to this control
    GUI* m_lpTVTool = nullptr;
};

// printf into one text that the next call overwrites.
const char* FormatString(const char* format, ...) __attribute__((format(printf, 1, 2)));
