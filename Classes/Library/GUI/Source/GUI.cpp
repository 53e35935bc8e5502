/*
 * Ties a node of the widget tree to the sprite that does its work, and lets go of that sprite when
 * the node dies. The creation operations look up their resource first, then make a sprite, hand it
 * to the node and fill it, so the other calls have something to forward to. Calls that announce a
 * change run the node's hook before the sprite acts. Links to a node share one small cell with it,
 * which the destructor empties.
 */
#include "GUI.h"

#include "BaseScene.h"
#include "ResMgr.h"

#include <cstring>

RuntimeClassInfo* GUI::GetThisClassInfo()
{
    // The root class names itself as its base, so TestKindOf can read the base's name here without
    // a null test.
    static RuntimeClassInfo classGUI{"GUI", sizeof(GUI), &classGUI};
    return &classGUI;
}

RuntimeClassInfo* GUI::GetRuntimeClassInfo() const
{
    return GetThisClassInfo();
}

GUI::~GUI()
{
    dropSprite();
    // The cell exists only once a link has been made. It is shared, so it outlives the node, and
    // the links still holding it find null there.
    if (m_place)
        *m_place = nullptr;
}

GuiLink::GuiLink(GUI* node)
{
    if (!node)
        return;
    // The first link makes the cell and later ones share it, so a single write in the destructor
    // reaches them all.
    if (!node->m_place)
        node->m_place = std::make_shared<GUI*>(node);
    m_place = node->m_place;
}

// ---- Creation

void GUI::takeSprite(CBaseSprite* sprite, const char* caption, GUI* owner)
{
    // A second creation on the same node gives up the old sprite before the new one is stored.
    dropSprite();
    m_lpBaseSprite = sprite;
    sprite->SetCaption(caption);
    sprite->SetOwner(owner);
    sprite->autorelease();
}

// The sprite goes through its reference count, so that an action or a touch that is still busy
// with it finds an empty sprite instead of freed memory.
void GUI::dropSprite()
{
    // The member is cleared before the sprite is told, so a call that comes back here meanwhile
    // finds null and does not release it twice.
    if (CBaseSprite* sprite = std::exchange(m_lpBaseSprite, nullptr))
        sprite->leaveNode();
}

BOOL GUI::Create(const char* caption, LONG w, LONG h, GUI* owner, void* /*reserved*/)
{
    auto* sprite = new CBaseSprite(this);
    takeSprite(sprite, caption, owner);
    sprite->init();
    sprite->setContentSize({static_cast<float>(w), static_cast<float>(h)});
    return TRUE;
}

BOOL GUI::FromAnimate(const char* caption, const char* resName, LONG w, LONG h, GUI* owner,
                      void* /*reserved*/)
{
    // Tested before anything is made: on FALSE a sprite from an earlier creation stays in place.
    if (!resName || !CResMgr::instance().getAniPath(resName))
        return FALSE;
    auto* sprite = new CBaseSprite(this);
    takeSprite(sprite, caption, nullptr);
    sprite->setResName(resName);
    sprite->initAnimate();
    // One size may be left at 0: with w = 120 and h = 0 the width becomes 120 and the height stays
    // that of the animation.
    if (w != 0 || h != 0)
        sprite->SetSize(w, h);
    // The owner comes last, after animation and size are set; until then the sprite has been given
    // none.
    sprite->SetOwner(owner);
    return TRUE;
}

BOOL GUI::FromAnimateEx(const char* caption, const char* resName, UINT frame, UINT /*frameCount*/,
                        LONG w, LONG h, GUI* owner, void* /*reserved*/)
{
    if (!FromAnimate(caption, resName, w, h, owner, nullptr))
        return FALSE;
    GoAniFrame(static_cast<LONG>(frame), TRUE, FALSE);
    return TRUE;
}

// part: null for the whole picture.
BOOL GUI::fromPicture(const char* caption, engine::Texture* texture, const engine::Rect* part,
                      GUI* owner)
{
    if (!texture)
        return FALSE;
    const engine::Size size = texture->size();
    auto* sprite = new CBaseSprite(this);
    takeSprite(sprite, caption, nullptr);
    sprite->initWithTexture(texture, part ? *part : engine::Rect{0, 0, size.width, size.height});
    // A part of 64 by 32 makes the node that size; for the whole picture both values are 0, which
    // SetSize takes as keeping the present size.
    sprite->SetSize(part ? static_cast<LONG>(part->width) : 0,
                    part ? static_cast<LONG>(part->height) : 0);
    sprite->SetOwner(owner);
    return TRUE;
}

namespace {

engine::Texture* findTexture(const char* key)
{
    // Has to be a named local, so that it lives until the lookup below has returned.
    MissingFilesExpected quiet;
    return key ? CResMgr::instance().getTexture(key) : nullptr;
}

engine::Texture* findStoredPicture(const char* path)
{
    MissingFilesExpected quiet;
    return path ? CResMgr::instance().getTextureFromPath(path) : nullptr;
}

engine::Rect toRect(LONG x, LONG y, LONG w, LONG h)
{
    return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(w),
            static_cast<float>(h)};
}

} // namespace

BOOL GUI::FromTexture(const char* caption, const char* texName, LONG x, LONG y, LONG w, LONG h,
                      GUI* owner, void* /*reserved*/)
{
    const engine::Rect part = toRect(x, y, w, h);
    return fromPicture(caption, findTexture(texName), &part, owner);
}

BOOL GUI::FromTexture(const char* caption, const char* texName, GUI* owner, void* /*reserved*/)
{
    return fromPicture(caption, findTexture(texName), nullptr, owner);
}

BOOL GUI::FromTextureEx(const char* caption, const char* path, LONG x, LONG y, LONG w, LONG h,
                        GUI* owner, void* /*reserved*/)
{
    const engine::Rect part = toRect(x, y, w, h);
    return fromPicture(caption, findStoredPicture(path), &part, owner);
}

BOOL GUI::FromTextureEx(const char* caption, const char* path, GUI* owner, void* /*reserved*/)
{
    return fromPicture(caption, findStoredPicture(path), nullptr, owner);
}

BOOL GUI::LoadRes(const std::string& file)
{
    if (file.empty())
        return FALSE;
    CResMgr::instance().parseXML(file);
    return TRUE;
}

// ---- Tree

void GUI::SetOwner(GUI* owner)
{
    // Without a sprite the owner is not remembered, so a call before creation has no effect.
    if (m_lpBaseSprite)
        m_lpBaseSprite->SetOwner(owner);
}

GUI* GUI::GetOwner() const
{
    return m_lpBaseSprite ? m_lpBaseSprite->GetOwner() : nullptr;
}

GUI* GUI::GetParent() const
{
    return m_lpBaseSprite ? m_lpBaseSprite->GetParent() : nullptr;
}

BOOL GUI::TestAncestorOf(GUI* node) const
{
    // The walk starts at the parent, so a node is not its own ancestor, and a null node gives
    // FALSE. In a tree of root, window and button, the button asked about the root passes the
    // window and answers TRUE.
    for (GUI* parent = GetParent(); parent; parent = parent->GetParent())
        if (parent == node)
            return TRUE;
    return FALSE;
}

// ---- Keys, drags, pictures

void GUI::SetKeyFocus()
{
    if (!m_lpBaseSprite)
        return;
    // Set before the scene is looked up, so the flag stays on even when there is no scene to take
    // the focus.
    SetKeyEnable(TRUE);
    if (CBaseScene* scene = m_lpBaseSprite->GetRootScene())
        scene->SetKeyFocus(this);
}

BOOL GUI::SetDragging()
{
    // The dragged node is static, shared by all nodes: a second drag is refused while one is under
    // way.
    if (CBaseSprite::ms_lpDrag)
        return FALSE;
    return CBaseSprite::prepareDrag(&sprite());
}

BOOL GUI::CancelDragging()
{
    // Only the node being dragged can end the drag this way.
    if (CBaseSprite::ms_lpDrag != this)
        return FALSE;
    CBaseSprite::dropDragged();
    return TRUE;
}

// The sprite is held, because the hook may destroy the node.

BOOL GUI::DetachAnimate()
{
    const engine::Ref<CBaseSprite> held(&sprite());
    OnDetachAnimate();
    // After the hook only the held sprite is used, since the node and its members may be gone.
    return held->DetachAnimate();
}

BOOL GUI::AttachAnimate(const char* resName, BOOL flag)
{
    const engine::Ref<CBaseSprite> held(&sprite());
    // The hook gets 0 for both frame numbers, as if the longer form had been called with zeros.
    // The name is read again after it, so the caller's text must outlast the hook.
    OnAttachAnimate(resName, 0, 0, flag);
    return held->AttachAnimate(resName, flag);
}

BOOL GUI::AttachAnimate(const char* resName, UINT frame, UINT last, BOOL flag)
{
    const engine::Ref<CBaseSprite> held(&sprite());
    OnAttachAnimate(resName, frame, last, flag);
    return held->AttachAnimate(resName, frame, last, flag);
}

void GUI::ChangeAnimate(const std::string& resName)
{
    // The same name returns early, so a running animation is not attached anew and no hook is
    // called.
    if (GetResName() == resName)
        return;
    if (AnimateByResname(resName.c_str()))
        AttachAnimate(resName.c_str(), TRUE);
    else
        DetachAnimate();
}

BOOL GUI::AttachTexture(const char* texName, LONG x, LONG y, LONG w, LONG h, LONG offsetX,
                        LONG offsetY, BYTE alpha, DWORD colour, BOOL flag)
{
    const engine::Ref<CBaseSprite> held(&sprite());
    OnAttachTexture(texName, x, y, w, h, offsetX, offsetY, alpha, colour, flag);
    return held->AttachTexture(texName, x, y, w, h, offsetX, offsetY, alpha, colour, flag);
}

// ---- Class tests

BOOL GUI::TestClassInfo(const RuntimeClassInfo* info) const
{
    // Names are compared, not addresses, so two infos with the same class name count as one class.
    return info && std::strcmp(GetRuntimeClassInfo()->GetClassName(), info->GetClassName()) == 0;
}

BOOL GUI::TestKindOf(const RuntimeClassInfo* info) const
{
    if (!info)
        return FALSE;
    // Looks one step up: a uiEditCtrl passes for uiEditCtrl and uiTextCtrl, but not for GUI.
    const RuntimeClassInfo* base = GetRuntimeClassInfo()->GetBaseClassInfo();
    return TestClassInfo(info) || std::strcmp(base->GetClassName(), info->GetClassName()) == 0;
}
