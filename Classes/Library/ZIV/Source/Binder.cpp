/*
 * Ties a node of the layout to the control it describes, and builds, changes, finds and releases
 * whole trees of such pairs. CreateChild makes a binder, lets it create and attach its control,
 * and then goes down into the node's children; a failure releases the branch. Attributes are read
 * from the node, both at creation and when one is updated later. Commands and messages of the
 * controls go to the host as records that carry the binder's key, and the host's requests come
 * back through Invoke.
 */
#include "Binder.h"

#include "Cfg.h"
#include "CfgUI.h"
#include "ControlPools.h"
#include "ControlTypes.h"
#include "GUI.h"
#include "GuiSystem.h"
#include "LayoutView.h"

#include "BaseFunc.h"

#include <algorithm>
#include <utility>

using namespace ClientInterface::EVENT;

// ---- Life

CBinder::~CBinder()
{
    if (m_lpSleepsIn)
        m_lpSleepsIn->Forget(this);
}

// Cuts the links in both directions, so that nothing in the layout still points here. The lists
// are emptied before they are walked, and a child's parent is cleared before its own call, which
// therefore doesn't erase from the list being walked.
void CBinder::LeaveLayout()
{
    for (CBinder* child : std::exchange(m_vctChildren, {})) {
        child->m_lpParent = nullptr;
        child->LeaveLayout();
    }
    for (CBinder* anchored : std::exchange(m_vctRefChildren, {}))
        anchored->m_lpAnchor = nullptr;
    if (CBinder* anchor = std::exchange(m_lpAnchor, nullptr))
        std::erase(anchor->m_vctRefChildren, this);
    if (CBinder* parent = std::exchange(m_lpParent, nullptr))
        parent->ReleaseChild(this);
    leaveTVTool();
    if (CCfgUI* layout = std::exchange(m_lpCfgUI, nullptr))
        layout->Forget(*this);
    // Cleared last: the key can still be read while the layout forgets this binder.
    m_lpCfg = nullptr;
}

BOOL CBinder::ReleaseChildren()
{
    // The list is taken over first, so a child that calls ReleaseChild on this binder meanwhile
    // can't disturb the loop.
    for (CBinder* child : std::exchange(m_vctChildren, {}))
        child->ReleaseSelf();
    return TRUE;
}

BOOL CBinder::ReleaseChild(CBinder* binder)
{
    std::erase(m_vctChildren, binder);
    return binder != nullptr;
}

void CBinder::ReleaseSelf()
{
    ReleaseChildren();
    // The hook runs while the control still has its sprite and its place in the tree.
    OnWillReleaseBinder();
    GUI* control = GetGui();
    // There is no sprite when the control could not be made; CreateChild releases such binders
    // too.
    if (control->GetBaseSprite()) {
        control->RemoveSelf(FALSE);
        control->DetachAnimate();
    }
    // The binder is given up here, so no member may be touched afterwards.
    ReleaseGuiBinder(this);
}

// ---- Building

BOOL CBinder::CreateSelf(CCfg* cfg, GUI* parent, GUI* previous)
{
    if (!cfg || !parent)
        return FALSE;
    // MakeControl and the attributes read the node, so it is set first. On failure the binder
    // isn't released here; CreateChild does that.
    SetCfg(cfg);
    if (!MakeControl(parent))
        return FALSE;
    const BOOL attached = previous ? parent->InsertChild(GetGui(), 0, 0, previous, TRUE)
                                   : parent->AppendChild(GetGui(), 0, 0);
    if (!attached) {
        AppendFailedLog();
        return FALSE;
    }
    SetUpControl();
    return TRUE;
}

BOOL CBinder::MakeControl(GUI* parent)
{
    return m_lpCfg->GetRes().empty() ? MakeEmpty(parent) : MakePicture(parent);
}

BOOL CBinder::MakeEmpty(GUI* parent)
{
    return GetGui()->Create(m_lpCfg->GetCaption().c_str(), 0, 0, parent, nullptr);
}

BOOL CBinder::MakePicture(GUI* parent)
{
    return GetGui()->FromAnimate(m_lpCfg->GetCaption().c_str(), m_lpCfg->GetRes().c_str(), 0, 0,
                                 parent, nullptr);
}

// Placing comes last, because the scale and the binder's own attributes can change the size it
// works with.
void CBinder::SetUpControl()
{
    ApplyCommonAttributes();
    ApplyOwnAttributes();
    PlaceControl();
}

BOOL CBinder::CreateChildren()
{
    if (!m_lpCfg)
        return FALSE;
    for (CCfg* cfg : m_lpCfg->GetChildren()) {
        // A node with m_bAutoRelease isn't built now. The layout gets it under its key, with its
        // parent and the last sibling made so far, so that it can be inserted later. For children
        // A, B and C where B is such a node, B is stored with A as previous. Without a layout it
        // is skipped.
        if (!cfg->GetLpCfg()->m_bAutoRelease) {
            if (!CreateChild(cfg, nullptr))
                return FALSE;
        } else if (m_lpCfgUI) {
            CBinder* previous = m_vctChildren.empty() ? nullptr : m_vctChildren.back();
            m_lpCfgUI->InsertAutoCfg(cfg->GetKey(), {cfg, this, previous});
        }
    }
    return TRUE;
}

CBinder* CBinder::CreateChild(CCfg* cfg, GUI* previous)
{
    CBinder* child = CreateGuiBinder(*cfg);
    const char* failure = "[%s] CreateBinder Failed ! ";
    if (child) {
        // Linked before it is created, so that it can search from the root meanwhile and hand the
        // layout on to its own children.
        child->m_lpCfgUI = m_lpCfgUI;
        child->m_lpParent = this;
        m_vctChildren.push_back(child);
        // CreateChildren runs only after CreateSelf has succeeded; null means that both did.
        failure = !child->CreateSelf(cfg, GetGui(), previous) ? "[%s] CreateSelf Failed ! "
                  : !child->CreateChildren()                  ? "[%s] CreateChildren Failed ! "
                                                              : nullptr;
    }
    if (failure) {
        // Logged before the release. A failure deep down is logged there first and then by each
        // ancestor made through CreateChild, as CreateChildren gives up at the first child that
        // fails.
        WriteBinderLog(GetFormatString(failure, CCfg::GetCfgInfo(cfg).c_str()));
        if (child)
            child->ReleaseSelf();
        return nullptr;
    }
    // By now the whole branch below exists, so OnSelfCreated may look for children in it.
    child->joinTVTool(false);
    child->OnSelfCreated();
    child->PlayAni();
    return child;
}

// ---- Attributes

namespace {

// An attribute's name and how to apply it. Creation runs through the whole table, an update picks
// the row by name. Scale is left out, as the two treat it differently: creation multiplies the
// sprite's scale, an update sets it.
struct CommonAttribute
{
    const char* name;
    void (*apply)(GUI& control, const CLCFG& node);
};

constexpr CommonAttribute kCommonAttributes[] = {
    {"Render", [](GUI& control, const CLCFG& node) { control.SetRender(node.m_bRender); }},
    {"Capture", [](GUI& control, const CLCFG& node) { control.SetCapture(node.m_bCapture); }},
    {"DragDrop", [](GUI& control, const CLCFG& node) { control.SetDragDrop(node.m_bDragDrop); }},
    {"Filling", [](GUI& control, const CLCFG& node) { control.SetFilling(node.m_bFilling); }},
    {"FlipX", [](GUI& control, const CLCFG& node) { control.SetFlipX(node.m_bFlipX); }},
    {"FlipY", [](GUI& control, const CLCFG& node) { control.SetFlipY(node.m_bFlipY); }},
    {"Rotation", [](GUI& control, const CLCFG& node) { control.SetRotation(node.m_fRotation); }},
    {"FadeInFrame",
     [](GUI& control, const CLCFG& node) { control.SetFadeInFrame(node.m_nFadeInFrame); }},
    {"FadeOutFrame",
     [](GUI& control, const CLCFG& node) { control.SetFadeOutFrame(node.m_nFadeOutFrame); }},
};

// A change of one of these calls for a new arrangement, provided the caller asks for it.
constexpr const char* kPlaceAttributes[] = {"HorAlign",    "VerAlign",    "Offset",    "Size",
                                            "EndHorAlign", "EndVerAlign", "EndOffset", "Ref"};

} // namespace

void CBinder::ApplyCommonAttributes()
{
    GUI& control = *GetGui();
    const CLCFG& node = *m_lpCfg->GetLpCfg();
    for (const CommonAttribute& attribute : kCommonAttributes)
        attribute.apply(control, node);
    control.GetBaseSprite()->scaleBy(node.m_fScaleX, node.m_fScaleY); // on top of a picture's own
}

BOOL CBinder::UpdateSelf(const std::string& name, const std::string& value, BOOL arrange)
{
    if (!m_lpCfg)
        return FALSE;
    // The node takes the new text first, since UpdateAttribute reads the value back from it.
    m_lpCfg->UpdateAttribute(name, value);
    UpdateAttribute(name, arrange);
    return TRUE;
}

BOOL CBinder::UpdateAttribute(const std::string& name, BOOL arrange)
{
    if (!m_lpCfg)
        return FALSE;
    GUI& control = *GetGui();
    const CLCFG& node = *m_lpCfg->GetLpCfg();
    for (const CommonAttribute& attribute : kCommonAttributes)
        if (name == attribute.name)
            attribute.apply(control, node);
    if (name == "ScaleX" || name == "Scale")
        control.SetScaleX(node.m_fScaleX);
    if (name == "ScaleY" || name == "Scale")
        control.SetScaleY(node.m_fScaleY);
    if (name == "Res") {
        control.DetachAnimate();
        // Back to 1 before the node's scale is multiplied in again, or a scale of 2 could grow to
        // 4 with a new picture.
        control.SetScale(1);
        control.AttachAnimate(node.m_strRes.c_str(), TRUE);
        control.GetBaseSprite()->scaleBy(node.m_fScaleX, node.m_fScaleY);
    }
    if (name == "TV")
        joinTVTool(false);
    if (arrange && std::ranges::find(kPlaceAttributes, name) != std::end(kPlaceAttributes))
        Arrange();
    // The derived binder hears of each name, including those handled above, and its answer is the
    // result.
    return OnUpdateAttribute(name, arrange);
}

// ---- Finding

const std::string& CBinder::GetType() const
{
    // The result is a reference, so the empty string must outlive the call.
    static const std::string none;
    return m_lpCfg ? m_lpCfg->GetType() : none;
}

const std::string& CBinder::GetKey() const
{
    static const std::string none;
    return m_lpCfg ? m_lpCfg->GetKey() : none;
}

std::optional<LayoutPlace> CBinder::GetLayoutPlace() const
{
    if (!m_lpCfg)
        return std::nullopt;
    return LayoutPlace{m_lpCfg->GetCapture(),  m_lpCfg->GetScaleX(),   m_lpCfg->GetScaleY(),
                       m_lpCfg->GetHorAlign(), m_lpCfg->GetVerAlign(), m_lpCfg->GetOffset()};
}

CBinder* CBinder::GetRoot() const
{
    return m_lpCfgUI ? m_lpCfgUI->GetBinder() : nullptr;
}

CBinder* CBinder::FindBinder(const std::string& key)
{
    // A binder without a node has an empty key, and an empty search must not find it.
    if (key.empty())
        return nullptr;
    if (GetKey() == key)
        return this;
    // Depth first, a parent before its children: where a key occurs twice, the first on this way
    // wins.
    for (CBinder* child : m_vctChildren)
        if (CBinder* found = child->FindBinder(key))
            return found;
    return nullptr;
}

CBinder* CBinder::FindBinderFromRoot(const std::string& key)
{
    CBinder* root = GetRoot();
    return root ? root->FindBinder(key) : nullptr;
}

GUI* CBinder::FindGui(const std::string& key)
{
    CBinder* binder = FindBinder(key);
    return binder ? binder->GetGui() : nullptr;
}

GUI* CBinder::FindGuiFromRoot(const std::string& key)
{
    CBinder* root = GetRoot();
    return root ? root->FindGui(key) : nullptr;
}

void CBinder::FindPointIn(const tagPOINT& point, std::vector<CBinder*>& out)
{
    if (GetGui()->TestPointIn(point.x, point.y) && GetGui()->IsVisible())
        out.push_back(this);
    // The children are tested even when the point misses this control, as they may reach beyond
    // it. Parents come before their children in out.
    for (CBinder* child : m_vctChildren)
        child->FindPointIn(point, out);
}

void CBinder::FindPointInFromRoot(const tagPOINT& point, std::vector<CBinder*>& out)
{
    out.clear();
    if (CBinder* root = GetRoot())
        root->FindPointIn(point, out);
}

// ---- Events to the host

namespace {

// The host gets the record itself, not a copy, and can write an answer into it. The result is 0
// when there is no layout or shell.
template <class Record> int tell(const CCfgUI* layout, UINT id, Record& record)
{
    IGameShell* shell = layout ? layout->GetShell() : nullptr;
    return shell ? shell->Invoke(layout->GetGameView(), id, &record, sizeof record) : 0;
}

} // namespace

LRESULT CBinder::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    // The sender is matched to a child by its control; a command from any other control is
    // dropped.
    const auto child = std::ranges::find(m_vctChildren, sender, &CBinder::GetGui);
    if (child == m_vctChildren.end())
        return 0;
    if (id == GCMD_BUTTON_CLICK && (*child)->GetKey() == "KW_BTN_EDIT_MODE") {
        openEditor(*sender);
        return 0;
    }
    // For this command lparam is a pointer, which may not fit the record's UINT, so an id goes in
    // its place. meld stays in scope until the host has answered.
    const PointerToId meld(id == GCMD_COMB_CHOSEN ? reinterpret_cast<const void*>(lparam)
                                                  : nullptr);
    BASIC::EventChildCmd record{
        {}, id, static_cast<UINT>(wparam), meld ? meld : static_cast<UINT>(lparam)};
    putText(record.key, (*child)->GetKey());
    tell(m_lpCfgUI, EVENT_CHILD_CMD, record);
    return 0;
}

LRESULT CBinder::OnWindowProcess(UINT message, WPARAM wparam, LPARAM lparam, BOOL& handled)
{
    BASIC::EventWindowProcess record{
        {}, message, static_cast<UINT>(wparam), static_cast<UINT>(lparam), handled};
    putText(record.key, GetKey());
    tell(m_lpCfgUI, EVENT_WINDOW_PROCESS, record);
    // The flag travels both ways: the host may have changed it in the record.
    handled = record.handled;
    return 0;
}

LRESULT CBinder::OnSize(UINT /*cx*/, UINT /*cy*/)
{
    BASIC::EventOnSize record;
    putText(record.key, GetKey());
    return tell(m_lpCfgUI, EVENT_ON_SIZE, record);
}

// ---- Events from the host

int CBinder::Invoke(UINT id, void* record, UINT length)
{
    // The key is read before the id is looked at, so a record for any id must start like
    // EventArrange and be at least as long.
    if (!record || length < sizeof(BASIC::EventArrange))
        return -1;
    const std::string key = takeText(static_cast<const BASIC::EventArrange*>(record)->key);
    // An empty key means this binder when arranging. For the focus, FindGui finds nothing with it
    // and focusTV gets null.
    CBinder* binder = key.empty() ? this : FindBinder(key);
    switch (id) {
    case EVENT_ARRANGE:
        return binder && binder->Arrange() ? 0 : -1;
    case EVENT_ARRANGE_EX:
        return binder && binder->ArrangeEx() ? 0 : -1;
    case EVENT_SET_TV_KEY_FOCUS:
        focusTV(FindGui(key));
        return 0;
    default:
        return -1;
    }
}

// ---- Log

void CBinder::WriteBinderLog(const std::string& text) const
{
    // Passed as an argument, so a percent sign in the text isn't taken for a format.
    WriteLog(0, "[BINDER_LOG]%s ", text.c_str());
}

std::string CBinder::GetSelfInfo() const
{
    return CCfg::GetCfgInfo(m_lpCfg);
}

std::string CBinder::GetParentInfo() const
{
    return m_lpCfg ? m_lpCfg->GetParentInfo() : "";
}

void CBinder::AppendFailedLog() const
{
    WriteBinderLog(GetFormatString("[%s], Append Self Failed ! ", GetSelfInfo().c_str()));
}
