/*
 * Keeps a node's ordered list of children and the engine's own tree in step while nodes are
 * attached, removed, reordered and looked up. The list decides, and adjustChildrenZOrder passes
 * its order on to the engine. The append and insert calls end in attach, the removing ones in
 * RemoveChild. A removed child either waits in ms_vctWillDeletes or is kept alive by an extra
 * reference counted in m_nRemoveRef, which attach gives back when the child is hung up again.
 */
#include "BaseSprite.h"

#include "BaseScene.h"
#include "GUI.h"

#include <algorithm>

CBaseSprite* CBaseSprite::parentSprite() const
{
    return m_lpParent ? m_lpParent->m_lpBaseSprite : nullptr;
}

// ---- Attaching

BOOL CBaseSprite::AppendChild(GUI* child, LONG x, LONG y)
{
    return attach(child, x, y, Place::Last, nullptr);
}

BOOL CBaseSprite::InsertChild(GUI* child, LONG x, LONG y, GUI* ref, BOOL after)
{
    return attach(child, x, y, after ? Place::After : Place::Before, ref);
}

BOOL CBaseSprite::InsertChildByIndex(GUI* child, LONG x, LONG y, UINT index, BOOL after)
{
    // An index past the end gives a null ref, which attach does not find in the list, so nothing
    // is inserted.
    return InsertChild(child, x, y, GetChildByIndex(index), after);
}

BOOL CBaseSprite::InsertChildByCaption(GUI* child, LONG x, LONG y, const char* caption, BOOL after)
{
    return InsertChild(child, x, y, GetChildByCaption(caption), after);
}

// A hook may move or destroy both nodes, so this is checked after each of them.
BOOL CBaseSprite::attach(GUI* child, LONG x, LONG y, Place place, const GUI* ref)
{
    if (!child || !child->m_lpBaseSprite || !mayHold(child))
        return FALSE;
    const engine::Ref<CBaseSprite> hold(this);
    const engine::Ref<CBaseSprite> sprite(child->m_lpBaseSprite);
    // The child gets its scene before OnAttachChild, so the hook can already use it.
    sprite->InitRootScene(m_lpRootScene);
    // A FALSE from the hook stops the attaching, yet the call reports TRUE.
    if (!m_lpGui->OnAttachChild(child, x, y))
        return TRUE;
    if (!sprite->m_lpGui || !mayHold(child))
        return FALSE;

    // A node that still hangs somewhere moves here and keeps its owner.
    if (sprite->parentSprite() && child != ref) {
        // RemoveSelf clears the owner and the scene, so both are put back after it.
        GUI* owner = sprite->GetOwner();
        sprite->RemoveSelf(FALSE);
        sprite->SetOwner(owner);
        sprite->InitRootScene(m_lpRootScene);
    }
    auto position = m_vctChilds.end();
    if (place != Place::Last) {
        // Searched only after the child has left its old place, which may be in this same list.
        // Moving A before C in A, B, C leaves B, C, finds C at 1 and gives B, A, C.
        position = std::find(m_vctChilds.begin(), m_vctChilds.end(), ref);
        if (position == m_vctChilds.end() || child == ref)
            return FALSE;
        if (place == Place::After)
            ++position;
    }
    // Taken before the insert, which may invalidate the iterator.
    const auto order = static_cast<int>(position - m_vctChilds.begin());
    m_vctChilds.insert(position, child);
    addChild(sprite.get(), order);
    adjustChildrenZOrder();
    // Gives back the reference that RemoveChild left on a child removed without deleting.
    if (sprite->m_nRemoveRef > 0) {
        --sprite->m_nRemoveRef;
        sprite->release();
    }
    sprite->m_lpParent = m_lpGui;
    if (!sprite->m_lpOwner)
        sprite->m_lpOwner = m_lpGui;
    child->SetStartPos(x, y);
    // This runs at every attach, also when a node only moves, so an override must cope with
    // repeated calls, as uiBorderFont does.
    if (sprite->m_lpGui)
        child->OnCreate(GetGuiW(), GetGuiH());
    return TRUE;
}

// A node can't hold itself or one of its ancestors.
bool CBaseSprite::mayHold(GUI* child) const
{
    return m_lpGui && child != m_lpGui && !m_lpGui->TestAncestorOf(child);
}

// Drawing follows the list.
void CBaseSprite::adjustChildrenZOrder()
{
    for (size_t i = 0; i < m_vctChilds.size(); ++i) {
        CBaseSprite* child = m_vctChilds[i]->m_lpBaseSprite;
        if (child->order() != static_cast<int>(i))
            reorderChild(child, static_cast<int>(i));
    }
}

// ---- Removing

GUI* CBaseSprite::RemoveChild(GUI* child, BOOL del)
{
    const auto position = std::find(m_vctChilds.begin(), m_vctChilds.end(), child);
    // A node that is not in the list comes back unchanged and is not deleted, even with del set.
    if (!child || position == m_vctChilds.end())
        return child;
    CBaseSprite* sprite = child->m_lpBaseSprite;
    m_vctChilds.erase(position);
    sprite->InitRootScene(nullptr);
    sprite->ClearGuiRelating();

    // Keeps the sprite alive when removeChild lets go of it. With del the node is only queued
    // here, so code that is still running in it can finish.
    sprite->retain();
    if (del) {
        ms_vctWillDeletes.push_back(child);
    } else {
        ++sprite->m_nRemoveRef;
        sprite->m_lpParent = nullptr;
        sprite->m_lpOwner = nullptr;
    }
    removeChild(sprite, true);
    sprite->forgetActions();
    return del ? nullptr : child;
}

GUI* CBaseSprite::RemoveSelf(BOOL del)
{
    CBaseSprite* parent = parentSprite();
    // Null means either that there was no parent or that the node was removed with del set.
    return parent ? parent->RemoveChild(m_lpGui, del) : nullptr;
}

UINT CBaseSprite::RemoveChildByCaption(const char* caption, BOOL all, BOOL del)
{
    UINT removed = 0;
    // Each pass searches from the front again, as the removal has changed the list. It looks at
    // direct children only.
    while (GUI* child = GetChildByCaption(caption)) {
        RemoveChild(child, del);
        ++removed;
        if (!all)
            break;
    }
    return removed;
}

UINT CBaseSprite::RemoveAllChilds(BOOL del)
{
    UINT removed = 0;
    for (; !m_vctChilds.empty(); ++removed)
        RemoveChild(m_vctChilds.front(), del);
    return removed;
}

// ---- Order

void CBaseSprite::ReverseChilds()
{
    std::reverse(m_vctChilds.begin(), m_vctChilds.end());
    adjustChildrenZOrder();
}

BOOL CBaseSprite::BringToTop()
{
    return BringToPre(nullptr);
}

BOOL CBaseSprite::BringToBottom()
{
    CBaseSprite* parent = parentSprite();
    GUI* first = parent ? parent->GetChildByIndex(0) : nullptr;
    // BringToPre takes the node out before it looks for ref. A node that is already first would
    // not find itself there and would land on top instead.
    return first && first == m_lpGui ? TRUE : BringToPre(first);
}

BOOL CBaseSprite::BringToPre(GUI* ref)
{
    CBaseSprite* parent = parentSprite();
    if (!parent || std::erase(parent->m_vctChilds, m_lpGui) == 0)
        return FALSE;
    auto& siblings = parent->m_vctChilds;
    // A null ref, or one that is not a sibling, is not found, and the node goes to the end of the
    // list, which is the top. BringToTop relies on this.
    siblings.insert(std::find(siblings.begin(), siblings.end(), ref), m_lpGui);
    parent->adjustChildrenZOrder();
    return TRUE;
}

// ---- Queries

BOOL CBaseSprite::FindChild(GUI* node, BOOL deep) const
{
    return std::any_of(m_vctChilds.begin(), m_vctChilds.end(), [=](GUI* child) {
        return child == node || (deep && child->FindChild(node, TRUE));
    });
}

GUI* CBaseSprite::GetChildByCaption(const char* caption) const
{
    if (!caption)
        return nullptr;
    for (GUI* child : m_vctChilds)
        if (child->GetCaption() == caption)
            return child;
    return nullptr;
}

GUI* CBaseSprite::GetChildByIndex(UINT index) const
{
    return index < m_vctChilds.size() ? m_vctChilds[index] : nullptr;
}

GUI* CBaseSprite::GetNextChild(GUI* child) const
{
    // Null asks for the first child, so a walk can start with null and ends when null comes back.
    if (!child)
        return GetChildByIndex(0);
    const auto position = std::find(m_vctChilds.begin(), m_vctChilds.end(), child);
    return position == m_vctChilds.end() || position + 1 == m_vctChilds.end() ? nullptr
                                                                              : *(position + 1);
}

GUI* CBaseSprite::GetPrevChild(GUI* child) const
{
    if (!child)
        return m_vctChilds.empty() ? nullptr : m_vctChilds.back();
    const auto position = std::find(m_vctChilds.begin(), m_vctChilds.end(), child);
    return position == m_vctChilds.end() || position == m_vctChilds.begin() ? nullptr
                                                                            : *(position - 1);
}

LONG CBaseSprite::GetIndexByChild(GUI* child) const
{
    const auto position = std::find(m_vctChilds.begin(), m_vctChilds.end(), child);
    // 0 is the answer for the first child and also for a node that is not in the list; FindChild
    // tells them apart.
    return position == m_vctChilds.end() ? 0 : static_cast<LONG>(position - m_vctChilds.begin());
}

// ---- Scene

void CBaseSprite::InitRootScene(CBaseScene* scene)
{
    // The old scene must let go of the key focus before the pointer to it is overwritten, or it
    // would go on pointing to a node that has left.
    if (m_lpRootScene && m_lpRootScene != scene && m_lpRootScene->GetKeyFocus() == m_lpGui)
        m_lpRootScene->SetKeyFocus(nullptr);
    m_lpRootScene = scene;
    for (GUI* child : m_vctChilds)
        child->m_lpBaseSprite->InitRootScene(scene);
}
