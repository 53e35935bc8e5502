#pragma once

#include "GuiCommands.h"
#include "GuiLink.h"
#include "GuiTypes.h"

#include "Action.h"
#include "Input.h"
#include "Sprite.h"

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

class CBaseScene;
class GUI;
struct AniFrame;

// No timed action has this id.
inline constexpr UINT kNoAction = static_cast<UINT>(-1);

// An engine sprite whose drawing comes in four pieces, so that a node can put something around
// its subtree or between its picture and its children.
class SpriteEx : public engine::Sprite
{
public:
    void BeforeRender(); // puts on the sprite's transform
    void Render();       // its own picture
    void RenderChilds();
    void AfterRender(); // takes the transform off
};

// The engine's side of a GUI node. It keeps all of the node's state and does nearly all of its
// work; the operations that GUI has too are explained there.
class CBaseSprite : public SpriteEx
{
public:
    // The sprite belongs to the node once GUI::takeSprite has run.
    explicit CBaseSprite(GUI* node = nullptr);
    ~CBaseSprite() override;

    void visit() override;

    // ---- What the sprite kinds override

    virtual BOOL SetFocus();
    virtual BOOL SetSize(LONG w, LONG h);
    tagSIZE GetSize() const;
    BOOL SetReference(GUI* ref, HOR_ALIGN hor, VER_ALIGN ver, tagPOINT offset);
    BOOL SetCenter(GUI* ref, LONG dx, LONG dy);
    BOOL SetCenterHorz(GUI* ref, LONG dx);
    BOOL SetCenterVert(GUI* ref, LONG dy);
    BOOL DetachAnimate();
    virtual BOOL AttachAnimate(const char* name, BOOL flag);
    virtual BOOL AttachAnimate(const char* name, UINT first, UINT last, BOOL flag);
    BOOL AttachTexture(const char* name, LONG x, LONG y, LONG w, LONG h, LONG offsetX, LONG offsetY,
                       BYTE alpha, DWORD colour, BOOL flag);
    void ReleaseUnusedTexture();
    BOOL AdjustSizeByAni(BOOL flag);
    // One step of the frame's walk, for this node and its subtree.
    virtual BOOL OnUpdate(FLOAT dt);
    virtual const std::string& getResName() const { return m_strResName; }

    // ---- Tree (BaseSpriteTree.cpp)

    BOOL AppendChild(GUI* child, LONG x, LONG y);
    BOOL InsertChild(GUI* child, LONG x, LONG y, GUI* ref, BOOL after);
    BOOL InsertChildByIndex(GUI* child, LONG x, LONG y, UINT index, BOOL after);
    BOOL InsertChildByCaption(GUI* child, LONG x, LONG y, const char* caption, BOOL after);
    GUI* RemoveChild(GUI* child, BOOL del);
    GUI* RemoveSelf(BOOL del);
    UINT RemoveChildByCaption(const char* caption, BOOL all, BOOL del);
    UINT RemoveAllChilds(BOOL del);
    void ReverseChilds();
    BOOL BringToTop();
    BOOL BringToBottom();
    BOOL BringToPre(GUI* ref);
    BOOL FindChild(GUI* node, BOOL deep) const;
    GUI* GetChildByCaption(const char* caption) const;
    GUI* GetChildByIndex(UINT index) const;
    GUI* GetNextChild(GUI* child) const;
    GUI* GetPrevChild(GUI* child) const;
    LONG GetIndexByChild(GUI* child) const;
    UINT GetChildTotal() const { return static_cast<UINT>(m_vctChilds.size()); }
    GUI* GetDescendantBySID(DWORD, BOOL) const { return nullptr; }

    void SetGui(GUI* node) { m_lpGui = node; }
    GUI* GetGui() const { return m_lpGui; }
    void SetParent(GUI* parent) { m_lpParent = parent; }
    GUI* GetParent() const { return m_lpParent; }
    void SetOwner(GUI* owner) { m_lpOwner = owner; }
    GUI* GetOwner() const { return m_lpOwner; }

    // The scene in whose tree the node hangs, for the whole subtree.
    void InitRootScene(CBaseScene* scene);
    CBaseScene* GetRootScene() const { return m_lpRootScene; }

    // ---- Commands

    LRESULT SendChildCommand(UINT id, WPARAM wparam, LPARAM lparam);
    LRESULT SendNotifyEvent(UINT id, WPARAM wparam, LPARAM lparam);
    LRESULT SendCommand(GUI* target, UINT id, WPARAM wparam, LPARAM lparam);
    LRESULT PostCommand(GUI* target, UINT id, WPARAM wparam, LPARAM lparam);

    // ---- Flags and labels

    BOOL SetVisible(BOOL show);
    BOOL IsVisible() const { return m_bVisible; }
    BOOL IsRender() const { return m_bVisible; }
    BOOL SetCapture(BOOL capture);
    BOOL IsCapture() const { return m_bCapture; }
    BOOL IsFocus() const { return m_lpGui && ms_lpFocus == m_lpGui; }
    BOOL SetFilling(BOOL filling);
    BOOL IsFilling() const { return m_bFilling; }
    void SetKeyEnable(BOOL enable) { m_bKeyEnable = enable; }
    BOOL IsKeyEnable() const { return m_bKeyEnable; }
    std::string SetCaption(const char* caption);
    const std::string& GetCaption() const { return m_strCaption; }
    void setResName(const std::string& name) { m_strResName = name; }

    // Callers set it, but nothing reads it.
    BOOL SetUpdate(BOOL update) { return m_bUpdate = update, TRUE; }
    BOOL IsUpdate() const { return m_bUpdate; }
    BOOL SetHitTest(BOOL hitTest) { return m_bHitTest = hitTest, TRUE; }
    BOOL IsHitTest() const { return m_bHitTest; }
    BOOL SetToolTip(BOOL toolTip) { return m_bToolTip = toolTip, TRUE; }
    BOOL IsToolTip() const { return m_bToolTip; }
    void SetToolTips(const char* text) { m_strToolTips = text ? text : ""; }
    const std::string& GetToolTips() const { return m_strToolTips; }
    void SetUserData(LONG data) { m_nUserData = data; }
    LONG GetUserData() const { return m_nUserData; }

    // ---- Drawing

    static BOOL SetClipBound(const tagRECT* rect);
    static BOOL SetClipBound(LONG x, LONG y, LONG w, LONG h);

    // ---- Touches (BaseSpriteTouch.cpp). The scene drives the root; TRUE: a node took the touch.

    // Who would take a touch at this point of the window now; null: nobody.
    GUI* findTaker(engine::Point point) const;
    BOOL touchBegan(const engine::Touch& touch);
    BOOL touchMoved(const engine::Touch& touch);
    BOOL touchEnded(const engine::Touch& touch);
    // Tells every node of the tree that is shown and takes touches.
    void cursorDown(const engine::Touch& touch);
    void cursorUp(const engine::Touch& touch);
    void cursorCancel(const engine::Touch& touch);

    // Whether the point lies in the box around the sprite, as it is seen; window pixels, y down.
    BOOL IsMyTouch(const engine::Touch& touch) const;
    BOOL IsMyTouch(engine::Point point) const;
    BOOL IsMyTouch(engine::Point corner1, engine::Point corner2) const;
    BOOL TestPointIn(LONG x, LONG y) const;
    BOOL TestRectOverlap(const tagRECT* rect) const;
    // Where the touch is, from the node's top left corner.
    engine::Point getUINodePosOfTouch(const engine::Touch& touch) const;
    static engine::Point getUIWorldPosOfTouch(const engine::Touch& touch);

    static tagPOINT GetCursorPos();
    static LONG GetCursorPosX() { return GetCursorPos().x; }
    static LONG GetCursorPosY() { return GetCursorPos().y; }
    BOOL SetDragDrop(BOOL dragDrop) { return m_bDragDrop = dragDrop, TRUE; }
    BOOL IsDragDrop() const { return m_bDragDrop; }
    BOOL SetDragging(BOOL dragging) { return m_bDragging = dragging, TRUE; }
    BOOL IsDragging() const { return m_bDragging; }
    // Starts a drag at the last touch, as if the finger had gone down on the node.
    static BOOL prepareDrag(CBaseSprite* sprite);
    static void dragTo(const engine::Touch& touch);
    // Ends the running drag and tells the node and its parent.
    static void dropDragged();
    // Nodes that the touch has left are told so, from the inside out.
    static void leaveCursors();
    // The touch was lost or lifted outside the window: the node it was on loses button and touch.
    static void cancelFocus(engine::Point touch);
    // Removes the node from everything static that names it: focus, touches, drag and keys.
    void ClearGuiRelating();

    // ---- Coordinates and placement (BaseSpritePlace.cpp)

    BOOL SetStartPos(LONG x, LONG y);
    BOOL SetStartPos(const tagPOINT& position) { return SetStartPos(position.x, position.y); }
    tagPOINT GetStartPos() const;
    LONG GetStartPosX() const { return GetStartPos().x; }
    LONG GetStartPosY() const { return GetStartPos().y; }
    BOOL SetWorldPos(LONG x, LONG y);
    BOOL SetWorldPos(const tagPOINT& position) { return SetWorldPos(position.x, position.y); }
    tagPOINT GetWorldPos() const;
    LONG GetWorldPosX() const { return GetWorldPos().x; }
    LONG GetWorldPosY() const { return GetWorldPos().y; }
    // The top left corner of another node, as a start position of this one, which has a parent.
    tagPOINT startPosOf(const CBaseSprite& other) const;
    // Which start position puts the node at a world position, and the other way round.
    tagPOINT worldToStart(const tagPOINT& world) const;
    tagPOINT startToWorld(const tagPOINT& start) const;
    BOOL SetOffset(LONG dx, LONG dy);
    BOOL SetOffsetHorz(LONG dx) { return SetOffset(dx, 0); }
    BOOL SetOffsetVert(LONG dy) { return SetOffset(0, dy); }

    LONG GetGuiW() const { return static_cast<LONG>(contentSize().width); }
    LONG GetGuiH() const { return static_cast<LONG>(contentSize().height); }
    BOOL SetStartRect(LONG left, LONG top, LONG right, LONG bottom);
    tagRECT GetStartRect(tagRECT& rect) const;
    BOOL SetWorldRect(LONG left, LONG top, LONG right, LONG bottom);
    tagRECT GetWorldRect(tagRECT& rect) const;
    BOOL SetWorldRectInScale(LONG left, LONG top, LONG right, LONG bottom);
    tagRECT GetWorldRectInScale(tagRECT& rect) const;

    // A value that is set holds, whatever frame is shown next; scaleBy keeps the frame's part.
    void setScaleX(float scale) override;
    void setScaleY(float scale) override;
    void scaleBy(float x, float y);

    BOOL SetAlpha(BYTE alpha, BOOL children);
    BYTE GetAlpha() const { return opacity(); }
    BOOL SetColor(DWORD colour);
    DWORD GetColor() const;
    static engine::Colour toColour(DWORD colour);

    // The engine's view of the node: its centre, y up, in the parent or in the window. Without
    // hooks; the cached start position follows.
    void setGLNodePos(engine::Point centre);
    engine::Point getGLNodePos() const { return position(); }
    void setGLWorldPos(engine::Point centre);
    engine::Point getGLWorldPos() const;
    // Whole pixels; a rounding error of a transform never costs one.
    static tagPOINT getPoint(engine::Point point);
    static engine::Point getPoint(const tagPOINT& point);
    // Converts a node's top left corner to the centre that the engine uses, and back.
    engine::Point NodePosUIToGL(engine::Point corner) const;
    engine::Point NodePosGLToUI(engine::Point centre) const;
    engine::Point WorldPosUIToGL(engine::Point corner) const;
    engine::Point WorldPosGLToUI(engine::Point centre) const;
    // Timed moves lead the top left corner, so they end where they should even when the node or its
    // parent changes its size on the way.
    engine::Point place() const override { return NodePosGLToUI(position()); }
    void setPlace(engine::Point corner) override { setGLNodePos(NodePosUIToGL(corner)); }

    // The position that the node has been given, kept while its size or its parent's changes.
    void setPos(LONG x, LONG y) { m_ptPos = {x, y}; }
    tagPOINT getPos() const { return m_ptPos; }
    void refreshPos(BOOL children);

    // ---- Pictures and animation frames (BaseSpriteAnimate.cpp)

    UINT GetAniW(BOOL flag) const;
    UINT GetAniH(BOOL flag) const;
    UINT GetAniFrameTotal() const;
    UINT GetAniFrameFocus() const { return static_cast<UINT>(m_nAniFrame); }
    void GoAniFrame(LONG index, BOOL silent, BOOL flag);
    void PlayAni(LONG repeat, LONG step, BOOL silent, BOOL children);
    void ReStartAni(LONG repeat, LONG step, BOOL silent, BOOL children);
    void StopAni(BOOL children);
    void PauseAni(BOOL paused, BOOL children);
    void SetAniPlaying(BOOL playing) { m_bAniPlaying = playing; }
    BOOL IsAniPlaying() const { return m_bAniPlaying; }
    void SetAniPaused(BOOL paused) { m_bAniPaused = paused; }
    BOOL IsAniPaused() const { return m_bAniPaused; }
    void SetAniSilent(BOOL silent) { m_bAniSilent = silent; }
    BOOL IsAniSilent() const { return m_bAniSilent; }
    void SetAniRepeat(LONG repeat) { m_nAniRepeat = repeat; }
    LONG GetAniRepeat() const { return m_nAniRepeat; }
    void SetAniPlayStep(LONG step) { m_nAniPlayStep = step; }
    LONG GetAniPlayStep() const { return m_nAniPlayStep; }
    // Plays the animation as soon as the node is shown.
    void PlayAniOnShow(LONG repeat) { m_nAniOnShow = repeat; }
    void setUpdateTex(bool update) { m_bUpdateTex = update; }
    bool isUpdateTex() const { return m_bUpdateTex; }
    // Binds the first frame of m_strResName.
    void initAnimate();
    std::string getResPath() const;
    std::string getResEffectName(LONG) const;
    std::string getResEffectPath(LONG) const;
    std::string getResEffectPath(const std::string& effect) const;

    // ---- Timed actions, path steps, show and hide effects (BaseSpriteActions.cpp)

    UINT AutoMoveTo(LONG x, LONG y, UINT frames, UINT delay);
    UINT AutoSpeedUpMoveTo(LONG x, LONG y, UINT frames, UINT delay);
    UINT AutoSlowDownMoveTo(LONG x, LONG y, UINT frames, UINT delay);
    UINT AutoJumpTo(UINT frames, const tagPOINT& to, LONG height, int jumps, UINT delay);
    UINT AutoBezierTo(UINT frames, const tagPOINT& end, const tagPOINT& control1,
                      const tagPOINT& control2, UINT delay);
    UINT AutoFaceIn(UINT frames, UINT delay, BOOL children, BOOL show);
    UINT AutoFaceOut(UINT frames, UINT delay, BOOL children, BOOL hide);
    UINT AutoScaleTo(UINT frames, FLOAT sx, FLOAT sy, UINT delay);
    UINT AutoTwiceScaleTo(UINT frames1, FLOAT sx1, FLOAT sy1, UINT frames2, FLOAT sx2, FLOAT sy2,
                          UINT delay);
    UINT AutoRotateTo(UINT frames, FLOAT degrees, UINT delay);
    UINT AutoTintTo(UINT frames, DWORD colour, UINT delay);
    UINT AutoSizeTo(UINT frames, const tagSIZE& size, UINT delay);
    UINT AutoBlink(UINT frames, UINT times, UINT delay);
    BOOL StopAction(UINT id);
    BOOL IsAutoMoving() const { return m_mapActions.contains(m_nMoveID); }

    void AppendPathPoint(const tagPOINT& step) { m_vctPathPoints.push_back(step); }
    void AppendPathPoint(LONG dx, LONG dy) { m_vctPathPoints.push_back({dx, dy}); }
    void InsertPathPoint(const tagPOINT& step)
    {
        m_vctPathPoints.insert(m_vctPathPoints.begin(), step);
    }
    void InsertPathPoint(LONG dx, LONG dy) { InsertPathPoint(tagPOINT{dx, dy}); }
    void ClearPathPoint() { m_vctPathPoints.clear(); }
    UINT CountPathPoint(tagPOINT* end) const;
    UINT FlushPathPoint();

    BOOL SetRender(BOOL show, BOOL fade = FALSE, BOOL pop = FALSE);
    BOOL SetFadeInFrame(UINT frames) { return m_nFadeInFrame = frames, TRUE; }
    BOOL SetFadeOutFrame(UINT frames) { return m_nFadeOutFrame = frames, TRUE; }
    static BYTE getFrequency() { return m_nFrequency; }
    static void setFrequency(BYTE frequency) { m_nFrequency = frequency; }

    // ---- Sound (BaseSpriteSound.cpp)

    UINT PlayEffect(const char* name, BOOL loop);
    UINT PlayEffectFromPath(const char* path, BOOL loop);
    void StopEffect(UINT id);
    void PlayBackGroundMusic(const char* name, BOOL loop);
    void PlayBackGroundMusicFromPath(const char* path, BOOL loop);
    void StopBackGroundMusic();
    void PauseBackGroundMusic();
    void ResumeBackGroundMusic();
    FLOAT GetBackgroundMusicVolume();
    void SetBackgroundMusicVolume(FLOAT volume);
    FLOAT GetEffectsVolume();
    void SetEffectsVolume(FLOAT volume);

    // ---- One set for the whole process

    static BYTE m_nFrequency;                   // frames a second, as the timed actions count them
    static std::vector<GUI*> ms_vctWillDeletes; // removed, released by the next update
    static engine::Point ms_pTouches;           // the last touch
    static GUI* ms_lpFocus;                     // took the last touch
    static GUI* ms_lpDown;                      // took the last touch-down
    static GUI* ms_lpDrag;
    static engine::Point ms_ptDragPos;      // touch and node when the drag started
    static engine::Point ms_ptDragWorldPos; // (both in window pixels, y down)
    // The nodes that the touch went down on, outermost first, and whether it is still inside.
    static std::vector<std::pair<GUI*, BYTE>> ms_mapCursors;

protected:
    // Whether the shown frame has had its time, and the step to the next one. OnUpdate calls both.
    bool TestChangeFrame();
    void ChangeFrame();
    void bindTexture();
    // Applies the shown frame anew.
    void updateTextureFrame();
    // Null without an animation.
    const AniFrame* shownFrame() const;
    void setFrameScale(FLOAT x, FLOAT y);
    void displace(tagPOINT offset);
    void playFrom(LONG frame, LONG repeat, LONG step, BOOL silent, BOOL children);
    // Takes the first path step and reports the end of the path. From OnUpdate.
    void takePathStep();
    // Runs change on the sprite after delay frames, then finish with the id that is given back.
    UINT startAction(UINT delay, engine::Action* change, std::function<void(UINT)> finish);
    UINT startMove(engine::Action* move, UINT delay);
    void reportFinished(UINT command, LPARAM detail);
    void stopFadeOut();
    void startPop(BOOL show);
    void endPop();
    // The engine has stopped all actions of this subtree, which left the tree: forget their ids.
    void forgetActions();

    // Calls a hook of the node, unless an earlier hook has destroyed the node. A function that does
    // anything after a hook must hold a reference to the sprite.
    template <class... Taken, class... Given>
    void tell(void (GUI::*hook)(Taken...), Given&&... given)
    {
        if (m_lpGui)
            (m_lpGui->*hook)(std::forward<Given>(given)...);
    }

    // By index: what it calls may add and remove children.
    template <class Call> void eachChild(Call call)
    {
        for (size_t i = 0; i < m_vctChilds.size(); ++i)
            call(*m_vctChilds[i]);
    }

    CBaseScene* m_lpRootScene = nullptr;
    BOOL m_bKeyEnable = FALSE;
    GUI* m_lpGui;
    GuiLink m_lpParent;
    GuiLink m_lpOwner;
    BOOL m_bAniPlaying = FALSE;
    BOOL m_bAniPaused = FALSE;
    BOOL m_bAniSilent = FALSE;
    LONG m_nAniRepeat = 0; // passes to play, 0 or less: endlessly
    LONG m_nAniPlayStep = 0;
    LONG m_nAniOnShow = 0; // passes to play once the node is shown
    BOOL m_bVisible = TRUE;
    BOOL m_bUpdate = TRUE;
    BOOL m_bCapture = TRUE;
    BOOL m_bHitTest = FALSE;
    BOOL m_bToolTip = FALSE;
    BOOL m_bFilling = FALSE;
    BOOL m_bDragDrop = FALSE;
    BOOL m_bDragging = FALSE;
    std::string m_strToolTips;
    LONG m_nUserData = 0;
    std::string m_strCaption;
    std::string m_strResName;
    tagPOINT m_ptPos;
    bool m_bUpdateTex = false; // apply the shown frame anew at the next update, without sound
    std::vector<tagPOINT> m_vctPathPoints;
    LONG m_nAniFrame = 0;
    LONG m_nAniTick = 0;    // updates that the frame has been held
    LONG m_nAniLoop = 0;    // passes done
    tagPOINT m_ptAniOffset; // of the shown frame, as far as it is in the node's position
    // The shown frame is scaled on top of the node's own scale.
    engine::Point m_ownScale{1, 1};
    engine::Point m_frameScale{1, 1};
    LONG m_nRemoveRef = 0;      // references that keep a removed node
    UINT m_nActionID = 0;       // of the next action
    UINT m_nMoveID = kNoAction; // of the last move
    engine::Ref<engine::Action> m_lpFadeOutAction;
    UINT m_nFadeInFrame = 30;
    UINT m_nFadeOutFrame = 30;
    UINT m_nPopActionID = kNoAction;
    BOOL m_bPopHides = FALSE; // at its end
    engine::Point m_popScale; // when it is over
    engine::Point m_popOwnScale;
    std::map<UINT, engine::Ref<engine::Action>> m_mapActions;
    std::vector<GUI*> m_vctChilds; // the first is drawn first and offered touches last

private:
    friend class GUI;

    CBaseSprite* parentSprite() const;
    enum class Place { Last, Before, After };
    BOOL attach(GUI* child, LONG x, LONG y, Place place, const GUI* ref);
    bool mayHold(GUI* child) const;
    void adjustChildrenZOrder();

    using Dispatch = BOOL (CBaseSprite::*)(const engine::Touch&);
    bool refuses(engine::Point point) const;
    BOOL offerToChildren(const engine::Touch& touch, Dispatch dispatch);
    bool coversWindow() const;
    void broadcast(void (GUI::*hook)(UINT, LONG, LONG), tagPOINT position);
    void markCursor();
    // Each tells the node and then its owner.
    void enter();
    void leave();
    void press(tagPOINT local, MouseState state);
    void takeFocus(tagPOINT local);
    void startDrag(engine::Point touch);

    // The node is being deleted and gives its sprite up.
    void leaveNode();
    static void releaseRemoved();

    int m_updating = 0; // update steps of this sprite on the call stack
};
