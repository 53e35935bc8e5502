#pragma once

#include "BaseSprite.h"
#include "GuiCommands.h"
#include "GuiTypes.h"

#include <cassert>
#include <string>

// A widget: every control, tile view, window and screen is one, and all that is visible is one
// tree of them below the root of the running scene.
//
// A node is made in two steps: construct it with new, then call one creation operation, which
// makes its sprite. Everything else needs the sprite. Attach the node in the frame that created
// it, or both are gone when the frame ends. From then on node and sprite live and die together:
// remove a node with the delete flag (it dies at the next update, so it may remove itself or the
// sender from inside any hook), or remove it without, which keeps it until it is attached again or
// deleted.
//
// The parent is where a node is drawn, hit and placed. The owner hears its child commands; it is
// the parent unless something else was set.
class GUI
{
public:
    GUI() = default;
    GUI(const GUI&) = delete;
    GUI& operator=(const GUI&) = delete;

    static RuntimeClassInfo* GetThisClassInfo();
    virtual RuntimeClassInfo* GetRuntimeClassInfo() const;
    // In the destructor of a derived class the sprite may be gone already.
    virtual ~GUI();

    // ---- Creation. FALSE leaves the node without a sprite. No caller is told of a missing
    // picture. A size of 0 is the picture's own.

    virtual BOOL Create(const char* caption, LONG w, LONG h, GUI* owner, void* reserved);
    virtual BOOL FromAnimate(const char* caption, const char* resName, LONG w, LONG h, GUI* owner,
                             void* reserved);
    BOOL FromAnimateEx(const char* caption, const char* resName, UINT frame, UINT frameCount,
                       LONG w, LONG h, GUI* owner, void* reserved);
    BOOL FromTexture(const char* caption, const char* texName, LONG x, LONG y, LONG w, LONG h,
                     GUI* owner, void* reserved);
    BOOL FromTexture(const char* caption, const char* texName, GUI* owner, void* reserved);
    // Pictures that the app stored itself, relative to its writable folder.
    BOOL FromTextureEx(const char* caption, const char* path, LONG x, LONG y, LONG w, LONG h,
                       GUI* owner, void* reserved);
    BOOL FromTextureEx(const char* caption, const char* path, GUI* owner, void* reserved);

    // ---- Timed actions. Durations and delays count frames, 60 a second. Each gives an id for
    // StopAction and ends with its child command; a stopped action, or one of a node that left the
    // tree, ends without.

    BOOL StopAction(UINT id) { return sprite().StopAction(id); }
    virtual UINT AutoMoveTo(LONG x, LONG y, UINT frames, UINT delay)
    {
        return sprite().AutoMoveTo(x, y, frames, delay);
    }
    virtual UINT AutoSpeedUpMoveTo(LONG x, LONG y, UINT frames, UINT delay)
    {
        return sprite().AutoSpeedUpMoveTo(x, y, frames, delay);
    }
    virtual UINT AutoSlowDownMoveTo(LONG x, LONG y, UINT frames, UINT delay)
    {
        return sprite().AutoSlowDownMoveTo(x, y, frames, delay);
    }
    UINT AutoFaceIn(UINT frames, UINT delay, BOOL children, BOOL show)
    {
        return sprite().AutoFaceIn(frames, delay, children, show);
    }
    UINT AutoFaceOut(UINT frames, UINT delay, BOOL children, BOOL hide)
    {
        return sprite().AutoFaceOut(frames, delay, children, hide);
    }
    UINT AutoSizeTo(UINT frames, const SIZE& size, UINT delay)
    {
        return sprite().AutoSizeTo(frames, size, delay);
    }
    UINT AutoScaleTo(UINT frames, FLOAT sx, FLOAT sy, UINT delay)
    {
        return sprite().AutoScaleTo(frames, sx, sy, delay);
    }
    UINT AutoTwiceScaleTo(UINT frames1, FLOAT sx1, FLOAT sy1, UINT frames2, FLOAT sx2, FLOAT sy2,
                          UINT delay)
    {
        return sprite().AutoTwiceScaleTo(frames1, sx1, sy1, frames2, sx2, sy2, delay);
    }
    UINT AutoRotateTo(UINT frames, FLOAT degrees, UINT delay)
    {
        return sprite().AutoRotateTo(frames, degrees, delay);
    }
    UINT AutoJumpTo(UINT frames, const POINT& to, LONG height, int jumps, UINT delay)
    {
        return sprite().AutoJumpTo(frames, to, height, jumps, delay);
    }
    UINT AutoBezierTo(UINT frames, const POINT& end, const POINT& control1, const POINT& control2,
                      UINT delay)
    {
        return sprite().AutoBezierTo(frames, end, control1, control2, delay);
    }
    UINT AutoTintTo(UINT frames, DWORD colour, UINT delay)
    {
        return sprite().AutoTintTo(frames, colour, delay);
    }
    UINT AutoBlink(UINT frames, UINT blinks, UINT delay)
    {
        return sprite().AutoBlink(frames, blinks, delay);
    }

    // ---- Hooks. They may change the tree in any way.

    virtual LRESULT OnNotifyEvent(UINT /*id*/, WPARAM, LPARAM) { return 0; }
    // After every attach, with the size of the parent (of the window for a scene's root).
    virtual BOOL OnCreate(LONG /*parentW*/, LONG /*parentH*/) { return TRUE; }
    // Called before a child is attached. FALSE keeps the child out, but AppendChild still returns
    // TRUE.
    virtual BOOL OnAttachChild(GUI* /*child*/, LONG /*x*/, LONG /*y*/) { return TRUE; }
    // Once a frame, shown or not. FALSE leaves the children out.
    virtual BOOL OnUpdate(FLOAT /*dt*/) { return TRUE; }
    // Called before and after the node and its children are drawn, with its place on the screen. An
    // override has to call the base, which sets the node's transform and takes it back.
    virtual void OnBeforeRender(LONG, LONG, LONG, LONG) { sprite().BeforeRender(); }
    // The base draws the picture. FALSE leaves the children out.
    virtual BOOL OnRender(LONG, LONG, LONG, LONG)
    {
        Render();
        return TRUE;
    }
    virtual void OnAfterRender(LONG, LONG, LONG, LONG) { sprite().AfterRender(); }
    // Called before a change. Return TRUE after changing the values, and the new ones are used.
    virtual BOOL OnMoving(LONG& /*x*/, LONG& /*y*/) { return FALSE; }
    virtual BOOL OnSizing(LONG& /*w*/, LONG& /*h*/) { return FALSE; }
    virtual void OnMove(LONG /*x*/, LONG /*y*/) {}
    virtual void OnSize(LONG /*w*/, LONG /*h*/) {}
    virtual void OnShow(BOOL /*shown*/) {}
    virtual void OnChildShow(GUI* /*child*/, BOOL /*shown*/) {}
    virtual void OnEnable(BOOL) {} // for controls that can be disabled
    virtual void OnCapture(BOOL) {}
    virtual void OnRemove(BOOL) {} // for controls
    // The end of a move, jump, curve or queued path; then comes GCMD_MOVE_FINISHED.
    virtual void OnAutoMoveFinish() {}
    // The last repeat is over and the node hidden; then comes GCMD_ANI_FRAME.
    virtual void OnAniPlayFinish() {}
    // The touch went down inside the node or came over it; also told to all nodes above.
    virtual void OnCursorEnter() {}
    virtual void OnCursorLeave() {}
    // Every shown, capturing node hears every touch, wherever it is; x, y in window pixels.
    virtual void OnCursorDown(UINT /*button*/, LONG /*x*/, LONG /*y*/) {}
    virtual void OnCursorUp(UINT /*button*/, LONG /*x*/, LONG /*y*/) {}
    // Instead of the end: the system has taken the touch away, and it must do nothing.
    virtual void OnCursorCancel(UINT /*button*/, LONG /*x*/, LONG /*y*/) {}
    virtual void OnCursorRelease(UINT /*button*/, LONG /*x*/, LONG /*y*/) {}
    // Only for the node that takes the touch; x, y in the node. Its owner gets GCMD_MOUSE_ENTER,
    // GCMD_MOUSE_LEAVE and GCMD_MOUSE_LBUTTON.
    virtual void OnMouseEnter() {}
    virtual void OnMouseLeave() {}
    virtual void OnMouseMove(LONG /*x*/, LONG /*y*/) {}
    virtual void OnToucheMove(const POINT& /*previous*/, const POINT& /*current*/) {}
    virtual void OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT /*state*/) {}
    // Positions on the screen; the test may rewrite the new one.
    virtual void OnDragTest(POINT* /*newPos*/, const POINT& /*startPos*/) {}
    virtual void OnDragging() {}
    virtual void OnDragDrop() {}
    virtual void OnGoAniFrame(LONG /*frame*/, LONG /*previousFrame*/) {}
    virtual void OnPlayAniFrame(LONG, LONG) {} // for controls
    virtual void OnDetachAnimate() {}
    virtual void OnAttachAnimate(const char* /*resName*/, UINT /*frame*/, UINT, BOOL) {}
    virtual void OnAttachTexture(const char* /*texName*/, LONG /*x*/, LONG /*y*/, LONG /*w*/,
                                 LONG /*h*/, LONG, LONG, BYTE, DWORD, BOOL)
    {
    }
    // Called for the node that has the key focus, with the platform's key codes.
    virtual void OnKeyDown(UINT /*key*/, UINT /*modifier*/) {}
    virtual void OnKeyUp(UINT /*key*/, UINT /*modifier*/) {}
    virtual void OnChar(UINT /*code*/, UINT /*modifier*/) {}
    // The same for the parent, each after the child's own hook.
    virtual void OnChildDragTest(GUI* /*child*/, POINT* /*newPos*/, const POINT& /*startPos*/) {}
    virtual void OnChildDragging(GUI* /*child*/) {}
    virtual void OnChildDragDrop(GUI* /*child*/) {}
    virtual LRESULT OnChildCommand(GUI* /*sender*/, UINT /*id*/, WPARAM, LPARAM) { return 0; }
    virtual LRESULT OnCommand(GUI* /*sender*/, UINT /*id*/, WPARAM, LPARAM) { return 0; }

    // ---- Keys

    // Keys of the scene go to this node from now on.
    void SetKeyFocus();
    // Just a flag. Controls that filter keys read it.
    void SetKeyEnable(BOOL enable) { sprite().SetKeyEnable(enable); }
    BOOL IsKeyEnable() { return sprite().IsKeyEnable(); }

    // ---- Sound. There is one audio engine: each call acts on all sound.

    // 0 when nothing plays.
    virtual UINT PlayEffect(const char* resName, BOOL loop)
    {
        return sprite().PlayEffect(resName, loop);
    }
    UINT PlayEffectFromPath(const char* path, BOOL loop)
    {
        return sprite().PlayEffectFromPath(path, loop);
    }
    void StopEffect(UINT id) { sprite().StopEffect(id); }
    FLOAT GetEffectsVolume() { return sprite().GetEffectsVolume(); }
    void SetEffectsVolume(FLOAT volume) { sprite().SetEffectsVolume(volume); }
    BOOL IsSilentEffect() { return GetEffectsVolume() == 0.0f; }
    void PlayBackGroundMusic(const char* resName, BOOL loop)
    {
        sprite().PlayBackGroundMusic(resName, loop);
    }
    void PlayBackGroundMusicFromPath(const char* path, BOOL loop)
    {
        sprite().PlayBackGroundMusicFromPath(path, loop);
    }
    void StopBackGroundMusic() { sprite().StopBackGroundMusic(); }
    void PauseBackGroundMusic() { sprite().PauseBackGroundMusic(); }
    void ResumeBackGroundMusic() { sprite().ResumeBackGroundMusic(); }
    FLOAT GetBackgroundMusicVolume() { return sprite().GetBackgroundMusicVolume(); }
    void SetBackgroundMusicVolume(FLOAT volume) { sprite().SetBackgroundMusicVolume(volume); }
    BOOL IsSilentBackGroundMusic() { return GetBackgroundMusicVolume() == 0.0f; }

    // ---- Resources

    // Reads a resource file; its declarations stay for the whole run. FALSE for an empty name only.
    static BOOL LoadRes(const std::string& file);
    CBaseSprite* GetSprite() const { return m_lpBaseSprite; }
    CBaseSprite* GetBaseSprite() const { return m_lpBaseSprite; }
    // The key of the animation that is shown; empty when there is none.
    std::string GetResName() const { return sprite().getResName(); }
    std::string GetResPath() const { return sprite().getResPath(); }
    std::string GetResEffectName(LONG) const { return sprite().getResEffectName(0); }
    std::string GetResEffectPath(LONG) const { return sprite().getResEffectPath(0); }
    std::string GetResEffectPath(const char* effect) const
    {
        return sprite().getResEffectPath(effect ? effect : "");
    }

    // ---- Tree. Later children are drawn above earlier ones and offered touches first.

    void SetOwner(GUI* owner);
    GUI* GetOwner() const;
    GUI* GetParent() const;
    // Position of the child's top left corner below this node's. TRUE also when OnAttachChild
    // kept the child out.
    BOOL AppendChild(GUI* child, LONG x, LONG y) { return sprite().AppendChild(child, x, y); }
    // Directly after ref, or directly before it. FALSE when ref is no child.
    BOOL InsertChild(GUI* child, LONG x, LONG y, GUI* ref, BOOL after)
    {
        return sprite().InsertChild(child, x, y, ref, after);
    }
    BOOL InsertChildByIndex(GUI* child, LONG x, LONG y, UINT index, BOOL after)
    {
        return sprite().InsertChildByIndex(child, x, y, index, after);
    }
    BOOL InsertChildByCaption(GUI* child, LONG x, LONG y, const char* caption, BOOL after)
    {
        return sprite().InsertChildByCaption(child, x, y, caption, after);
    }
    // Null when the child is to be deleted, else the child, which the caller keeps.
    GUI* RemoveChild(GUI* child, BOOL del) { return sprite().RemoveChild(child, del); }
    GUI* RemoveSelf(BOOL del) { return sprite().RemoveSelf(del); }
    UINT RemoveChildByCaption(const char* caption, BOOL all, BOOL del)
    {
        return sprite().RemoveChildByCaption(caption, all, del);
    }
    UINT RemoveAllChilds(BOOL del) { return sprite().RemoveAllChilds(del); }
    void ReverseChilds() { sprite().ReverseChilds(); }
    GUI* GetChildByCaption(const char* caption) const
    {
        return sprite().GetChildByCaption(caption);
    }
    GUI* GetChildByIndex(UINT index) const { return sprite().GetChildByIndex(index); }
    // Null gives the first child, or the last one.
    GUI* GetNextChild(GUI* child) const { return sprite().GetNextChild(child); }
    GUI* GetPrevChild(GUI* child) const { return sprite().GetPrevChild(child); }
    // 0 for the first child and for a node that is none.
    LONG GetIndexByChild(GUI* child) const { return sprite().GetIndexByChild(child); }
    UINT GetChildTotal() const { return sprite().GetChildTotal(); }
    BOOL FindChild(GUI* node, BOOL deep) const { return sprite().FindChild(node, deep); }
    BOOL BringToTop() { return sprite().BringToTop(); }
    BOOL BringToBottom() { return sprite().BringToBottom(); }
    BOOL BringToPre(GUI* ref) { return sprite().BringToPre(ref); }
    GUI* GetDescendantBySID(DWORD, BOOL) const { return nullptr; }
    // Whether node stands somewhere above this one.
    BOOL TestAncestorOf(GUI* node) const;

    // ---- Commands: plain calls, nothing is queued. 1 when nobody is there to hear.

    LRESULT SendChildCommand(UINT id, WPARAM wparam, LPARAM lparam)
    {
        return sprite().SendChildCommand(id, wparam, lparam);
    }
    LRESULT SendCommand(GUI* target, UINT id, WPARAM wparam, LPARAM lparam)
    {
        return sprite().SendCommand(target, id, wparam, lparam);
    }
    LRESULT PostCommand(GUI* target, UINT id, WPARAM wparam, LPARAM lparam)
    {
        return sprite().PostCommand(target, id, wparam, lparam);
    }
    LRESULT SendNotifyEvent(UINT id, WPARAM wparam, LPARAM lparam)
    {
        return sprite().SendNotifyEvent(id, wparam, lparam);
    }

    // ---- Flags and state

    BOOL SetVisible(BOOL show) { return sprite().SetVisible(show); }
    BOOL IsVisible() const { return sprite().IsVisible(); }
    // As SetVisible, with a fade and a short overshooting scale.
    BOOL SetRender(BOOL show, BOOL fade = FALSE, BOOL pop = FALSE)
    {
        return sprite().SetRender(show, fade, pop);
    }
    BOOL IsRender() const { return sprite().IsRender(); }
    BOOL SetFadeInFrame(UINT frames) { return sprite().SetFadeInFrame(frames); }
    BOOL SetFadeOutFrame(UINT frames) { return sprite().SetFadeOutFrame(frames); }
    BOOL SetAlpha(BYTE alpha, BOOL children) { return sprite().SetAlpha(alpha, children); }
    BYTE GetAlpha() const { return sprite().GetAlpha(); }
    BOOL SetUpdate(BOOL update) { return sprite().SetUpdate(update); }
    BOOL IsUpdate() const { return sprite().IsUpdate(); }
    // Whether the node and all below it take touches.
    BOOL SetCapture(BOOL capture) { return sprite().SetCapture(capture); }
    BOOL IsCapture() const { return sprite().IsCapture(); }
    BOOL SetToolTip(BOOL toolTip) { return sprite().SetToolTip(toolTip); }
    BOOL IsToolTip() const { return sprite().IsToolTip(); }
    // The picture is repeated over the whole node.
    BOOL SetFilling(BOOL filling) { return sprite().SetFilling(filling); }
    BOOL IsFilling() const { return sprite().IsFilling(); }
    BOOL SetDragDrop(BOOL dragDrop) { return sprite().SetDragDrop(dragDrop); }
    BOOL IsDragDrop() const { return sprite().IsDragDrop(); }
    BOOL IsDragging() const { return sprite().IsDragging(); }
    // From here on the node follows the touch, until the finger is lifted.
    BOOL SetDragging();
    BOOL CancelDragging();
    // The node under the touch.
    BOOL SetFocus() { return sprite().SetFocus(); }
    BOOL IsFocus() const { return sprite().IsFocus(); }
    GUI* GetHoverFocus() const { return CBaseSprite::ms_lpFocus; }
    GUI* GetLButtonFocus() const { return CBaseSprite::ms_lpFocus; }

    // ---- Geometry: pixels, y down

    // Relative to the parent.
    BOOL SetStartPos(LONG x, LONG y) { return sprite().SetStartPos(x, y); }
    BOOL SetStartPos(const POINT& position) { return sprite().SetStartPos(position); }
    POINT GetStartPos() const { return sprite().GetStartPos(); }
    LONG GetStartPosX() const { return sprite().GetStartPosX(); }
    LONG GetStartPosY() const { return sprite().GetStartPosY(); }
    // The position on the screen.
    BOOL SetWorldPos(LONG x, LONG y) { return sprite().SetWorldPos(x, y); }
    BOOL SetWorldPos(const POINT& position) { return sprite().SetWorldPos(position); }
    POINT GetWorldPos() const { return sprite().GetWorldPos(); }
    LONG GetWorldPosX() const { return sprite().GetWorldPosX(); }
    LONG GetWorldPosY() const { return sprite().GetWorldPosY(); }
    // The last touch in window pixels, the same for every node.
    POINT GetCursorPos() const { return sprite().GetCursorPos(); }
    LONG GetCursorPosX() const { return sprite().GetCursorPosX(); }
    LONG GetCursorPosY() const { return sprite().GetCursorPosY(); }
    // Values of 0 or less keep the present ones.
    BOOL SetSize(LONG w, LONG h) { return sprite().SetSize(w, h); }
    SIZE GetSize() const { return sprite().GetSize(); }
    LONG GetGuiW() const { return GetSize().cx; }
    LONG GetGuiH() const { return GetSize().cy; }
    // About the centre; neither position nor size change.
    BOOL SetScaleX(FLOAT scale) { return sprite().setScaleX(scale), TRUE; }
    BOOL SetScaleY(FLOAT scale) { return sprite().setScaleY(scale), TRUE; }
    BOOL SetScale(FLOAT scale) { return sprite().setScale(scale), TRUE; }
    FLOAT GetScaleX() const { return sprite().scaleX(); }
    FLOAT GetScaleY() const { return sprite().scaleY(); }
    BOOL SetRotation(FLOAT degrees) { return sprite().setRotation(degrees), TRUE; }
    FLOAT GetRotation() const { return sprite().rotation(); }
    BOOL SetFlipX(BOOL flip) { return sprite().setFlipX(flip), TRUE; }
    BOOL SetFlipY(BOOL flip) { return sprite().setFlipY(flip), TRUE; }
    // 0x00RRGGBB
    BOOL SetColor(DWORD colour) { return sprite().SetColor(colour); }
    DWORD GetColor() const { return sprite().GetColor(); }
    BOOL SetOffset(LONG dx, LONG dy) { return sprite().SetOffset(dx, dy); }
    BOOL SetOffsetHorz(LONG dx) { return sprite().SetOffsetHorz(dx); }
    BOOL SetOffsetVert(LONG dy) { return sprite().SetOffsetVert(dy); }
    BOOL SetReference(GUI* ref, HOR_ALIGN hor, VER_ALIGN ver, POINT offset)
    {
        return sprite().SetReference(ref, hor, ver, offset);
    }
    // All three centre on both axes.
    BOOL SetCenter(GUI* ref, LONG dx, LONG dy) { return sprite().SetCenter(ref, dx, dy); }
    BOOL SetCenterHorz(GUI* ref, LONG dx) { return sprite().SetCenterHorz(ref, dx); }
    BOOL SetCenterVert(GUI* ref, LONG dy) { return sprite().SetCenterVert(ref, dy); }
    BOOL SetStartRect(LONG left, LONG top, LONG right, LONG bottom)
    {
        return sprite().SetStartRect(left, top, right, bottom);
    }
    RECT GetStartRect(RECT& rect) const { return sprite().GetStartRect(rect); }
    BOOL SetWorldRect(LONG left, LONG top, LONG right, LONG bottom)
    {
        return sprite().SetWorldRect(left, top, right, bottom);
    }
    RECT GetWorldRect(RECT& rect) const { return sprite().GetWorldRect(rect); }
    // The rectangle on the screen, with all scales applied.
    BOOL SetWorldRectInScale(LONG left, LONG top, LONG right, LONG bottom)
    {
        return sprite().SetWorldRectInScale(left, top, right, bottom);
    }
    RECT GetWorldRectInScale(RECT& rect) const { return sprite().GetWorldRectInScale(rect); }
    // The name among its siblings. Gives back the old one.
    std::string SetCaption(const char* caption) { return sprite().SetCaption(caption); }
    const std::string& GetCaption() const { return sprite().GetCaption(); }
    // What is drawn from now on shows only inside the rectangle; null: the whole window. Set it in
    // OnBeforeRender before the base, and take it back in OnAfterRender after the base.
    BOOL SetClipBound(RECT* rect, RECT* /*second*/) { return CBaseSprite::SetClipBound(rect); }
    BOOL SetClipBound(LONG x, LONG y, LONG w, LONG h) { return sprite().SetClipBound(x, y, w, h); }
    // Whether a point of the window lies on the node, as it is seen.
    BOOL TestPointIn(LONG x, LONG y) const { return sprite().TestPointIn(x, y); }
    BOOL TestRectOverlap(RECT* rect) const { return sprite().TestRectOverlap(rect); }

    // ---- A queue of offsets, one applied at each update

    void AppendPathPoint(const POINT& step) { sprite().AppendPathPoint(step); }
    void AppendPathPoint(LONG dx, LONG dy) { sprite().AppendPathPoint(dx, dy); }
    void InsertPathPoint(const POINT& step) { sprite().InsertPathPoint(step); }
    void InsertPathPoint(LONG dx, LONG dy) { sprite().InsertPathPoint(dx, dy); }
    void ClearPathPoint() { sprite().ClearPathPoint(); }
    // How many; end gets the position where they lead.
    UINT CountPathPoint(POINT* end) const { return sprite().CountPathPoint(end); }
    UINT FlushPathPoint() { return sprite().FlushPathPoint(); }
    BOOL IsAutoMoving() const { return sprite().IsAutoMoving(); }

    // ---- Pictures and animation frames

    BOOL DetachAnimate();
    BOOL AttachAnimate(const char* resName, BOOL flag);
    BOOL AttachAnimate(const char* resName, UINT frame, UINT last, BOOL flag);
    // Attaches the animation unless the node shows it already. Without such an animation the node
    // shows none.
    void ChangeAnimate(const std::string& resName);
    BOOL AttachTexture(const char* texName, LONG x, LONG y, LONG w, LONG h, LONG offsetX,
                       LONG offsetY, BYTE alpha, DWORD colour, BOOL flag);
    void ReleaseUnusedTexture() { sprite().ReleaseUnusedTexture(); }
    BOOL AdjustSizeByAni(BOOL flag) { return sprite().AdjustSizeByAni(flag); }
    UINT GetAniW(BOOL flag) const { return sprite().GetAniW(flag); }
    UINT GetAniH(BOOL flag) const { return sprite().GetAniH(flag); }
    UINT GetAniFrameTotal() const { return sprite().GetAniFrameTotal(); }
    UINT GetAniFrameFocus() const { return sprite().GetAniFrameFocus(); }
    void GoAniFrame(LONG frame, BOOL silent, BOOL flag)
    {
        sprite().GoAniFrame(frame, silent, flag);
    }
    // repeat: passes to play; below 0 endlessly, 0 stops.
    void ReStartAni(LONG repeat, LONG step, BOOL silent, BOOL children)
    {
        sprite().ReStartAni(repeat, step, silent, children);
    }
    void PlayAni(LONG repeat, LONG step, BOOL silent, BOOL children)
    {
        sprite().PlayAni(repeat, step, silent, children);
    }
    void StopAni(BOOL children) { sprite().StopAni(children); }
    void PauseAni(BOOL paused, BOOL children) { sprite().PauseAni(paused, children); }
    BOOL IsAniPlaying() const { return sprite().IsAniPlaying(); }
    BOOL IsAniPaused() const { return sprite().IsAniPaused(); }
    void Render() { sprite().Render(); }
    void RenderChilds() { sprite().RenderChilds(); }

    // ---- Class tests, by name. KindOf accepts the class itself and its direct base, no deeper.

    BOOL TestClassInfo(const RuntimeClassInfo* info) const;
    BOOL TestKindOf(const RuntimeClassInfo* info) const;

    // ---- For a window of a desktop; here they do nothing.

    BOOL FrameworkDrag() { return FALSE; }
    BOOL FrameworkShow(BOOL, BOOL) { return FALSE; }
    BOOL FrameworkSize(LONG*, LONG*) { return FALSE; }
    BOOL FrameworkResize(LONG, LONG, LONG, LONG, BOOL) { return FALSE; }
    BOOL FrameworkMinimize() { return FALSE; }
    BOOL FrameworkMaximize() { return FALSE; }
    BOOL FrameworkRestore() { return FALSE; }
    BOOL FrameworkClose() { return FALSE; }
    BOOL FrameworkDestroy() { return FALSE; }
    void* GetGuiShell() const { return nullptr; }

protected:
    // The last step of every creation operation: the node takes the sprite, which was made for it
    // with new, and hands it to the release pool. A sprite that is not handed over is the caller's
    // to release.
    void takeSprite(CBaseSprite* sprite, const char* caption, GUI* owner);

    CBaseSprite* m_lpBaseSprite = nullptr;

private:
    friend class CBaseSprite;

    CBaseSprite& sprite() const
    {
        assert(m_lpBaseSprite && "the node has not been created");
        return *m_lpBaseSprite;
    }
    BOOL fromPicture(const char* caption, engine::Texture* texture, const engine::Rect* part,
                     GUI* owner);
    void dropSprite();

    friend class GuiLink;
    std::shared_ptr<GUI*> m_place; // for links to this node, made with the first
};
