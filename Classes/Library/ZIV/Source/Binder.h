#pragma once

#include "GuiTypes.h"
#include "LayoutPlace.h"

#include <string>
#include <vector>

class CBinderRecyc;
class CCfg;
class CCfgUI;
class GUI;
class uiTVTool;

// Where the focus of the TV remote goes when a control gives the arrow keys back.
enum TV_MOVE : LONG { TV_MOVE_NONE = 0, TV_MOVE_UP = 3, TV_MOVE_DOWN = 4 };

// Makes a control from one element of a layout and keeps it in its place. The class of a binder
// derives from its control first and from this class second. Both have functions of the same name,
// so a call has to name the class. ControlBinder.h has what all binders share.
class CBinder : public ILayoutControl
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
    virtual ~CBinder();

    virtual GUI* GetGui() = 0;
    // Makes the control below parent, directly after previous, or last when that is null. The steps
    // are the hooks at the end of this class.
    BOOL CreateSelf(CCfg* cfg, GUI* parent, GUI* previous);
    // The control and all below it exist.
    virtual BOOL OnSelfCreated() { return TRUE; }
    virtual BOOL OnWillReleaseBinder() { return TRUE; }
    BOOL UpdateSelf(const std::string& name, const std::string& value, BOOL arrange);
    // Applies one attribute of the node to the control anew.
    BOOL UpdateAttribute(const std::string& name, BOOL arrange);
    // The same for the type's own attributes.
    virtual BOOL OnUpdateAttribute(const std::string& /*name*/, BOOL /*arrange*/) { return TRUE; }
    virtual BOOL CreateChildren();

    // Placement against the anchor: the control that "Ref" names, or the parent. Arrange goes on
    // with the children and then with all that is anchored here. The root of a layout is placed by
    // the layout itself and only passes the call on.
    virtual BOOL Arrange();
    BOOL ArrangeEx(); // also a control that the program places itself
    BOOL ArrangeRef();
    BOOL ArrangeBinder();
    virtual BOOL ArrangeBinderEx();
    virtual BOOL ArrangeChildren();
    BOOL ArrangeRefBinders();
    BOOL SyncWndSize();
    BOOL PlayAni();
    BOOL SetStartPos();
    virtual BOOL SetEndPos();

    // Finds only controls that exist. CCfgUI::FindGui also makes those that are made when first
    // asked for.
    GUI* FindGui(const std::string& key);
    GUI* FindGuiFromRoot(const std::string& key);
    CBinder* FindBinder(const std::string& key);
    CBinder* FindBinderFromRoot(const std::string& key);
    // The visible controls at a point of the window, outermost first.
    void FindPointIn(const tagPOINT& point, std::vector<CBinder*>& out);
    void FindPointInFromRoot(const tagPOINT& point, std::vector<CBinder*>& out);

    // Tells the host what a child control did. These four serve the control's hook as well.
    virtual LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam);
    virtual void OnMouseEnter() {}
    virtual void OnMouseLeave() {}
    virtual BOOL OnUpdate(FLOAT /*dt*/) { return TRUE; }
    LRESULT OnWindowProcess(UINT message, WPARAM wparam, LPARAM lparam, BOOL& handled);
    // Unsigned, to differ from the control's own hook of this name, which returns nothing.
    virtual LRESULT OnSize(UINT cx, UINT cy);
    // The layout has been scaled anew; see RegisterUpdateScale.
    virtual void OnUpdateScale() {}

    // For the root only: build the whole tree below host, and apply one update set to it.
    BOOL CreateCfgGuis(const std::string& file, const std::string& key, GUI* host);
    BOOL UpdateCfgGuis(const std::string& file, const std::string& key, const std::string& id);

    // Makes one child with all below it, placed as CreateSelf says. Null, and nothing left behind,
    // when any part of it fails.
    CBinder* CreateChild(CCfg* cfg, GUI* previous);
    // Returns this binder and all below it to the pools.
    void ReleaseSelf();
    BOOL ReleaseChildren();
    // Removes it from the list of children, nothing else.
    BOOL ReleaseChild(CBinder* binder);
    // This binder and all below it lose their nodes and are named by nobody any more: before they
    // are pooled or die, or when the layout goes and the controls stay.
    void LeaveLayout();

    // The layout, and what it knows for all its binders; null outside a layout.
    void SetCfgUI(CCfgUI* layout) { m_lpCfgUI = layout; }
    CCfgUI* GetCfgUI() const { return m_lpCfgUI; }
    CBinder* GetRoot() const;
    uiTVTool* GetTVTool() const;
    void InitTVTool(uiTVTool* tool);

    CBinder* GetParent() const { return m_lpParent; }
    void SetCfg(CCfg* cfg) { m_lpCfg = cfg; }
    CCfg* GetCfg() const { return m_lpCfg; }
    const std::string& GetType() const; // empty without a node, like the key
    const std::string& GetKey() const;
    std::optional<LayoutPlace> GetLayoutPlace() const override;
    std::vector<CBinder*>& GetChildren() { return m_vctChildren; }

    // Finds the anchors of this binder and all below it anew.
    BOOL InitRef();
    // OnUpdateScale will be called after each update of the layout.
    BOOL RegisterUpdateScale();

    // Events from the host. 0 when handled, else -1.
    int Invoke(UINT id, void* record, UINT length);

    void SetTVCircleFocus(GUI* control);
    void SetTVKeyFocus(GUI* control);
    void EnableTVToolKey(BOOL enable, LONG move);
    static void CloseEditor();

    void WriteBinderLog(const std::string& text) const;
    std::string GetSelfInfo() const;
    std::string GetParentInfo() const;
    void AppendFailedLog() const;

    // The control that "Ref" names, else the parent.
    GUI* GetAnchor();

protected:
    // ---- The steps of CreateSelf. Types that differ override one of them.

    // With the picture of "Res", or an empty control when there is none.
    virtual BOOL MakeControl(GUI* parent);
    BOOL MakeEmpty(GUI* parent);
    BOOL MakePicture(GUI* parent);
    // The control hangs in the tree, and its OnCreate has run. These are the next three steps.
    virtual void SetUpControl();
    void ApplyCommonAttributes();
    virtual void ApplyOwnAttributes() {}
    virtual void PlaceControl() { Arrange(); }

    // For controls whose entries the TV remote walks through: the one with the focus.
    BYTE m_nFocusIndex = 0;

private:
    friend class CBinderRecyc;

    CBinder* findAnchor();
    BOOL arrangeAll(BOOL (CBinder::*place)());
    void makeTVTool();
    void joinTVTool(bool children);
    void leaveTVTool();
    void chooseTVFocus();
    void focusTV(GUI* control);
    void openEditor(GUI& button);

    CCfgUI* m_lpCfgUI = nullptr;
    CBinder* m_lpParent = nullptr;
    CCfg* m_lpCfg = nullptr;
    std::vector<CBinder*> m_vctChildren;
    CBinder* m_lpAnchor = nullptr;
    std::vector<CBinder*> m_vctRefChildren; // anchored to this control
    tagSIZE m_szOwn;                        // of a control that reaches to its end anchor
    tagSIZE m_szReached;
    bool m_arranging = false; // anchors may run in a circle
    CBinderRecyc* m_lpSleepsIn = nullptr;
};
