/*
 * Runs timed changes on a sprite: moves, fades, scales, rotations, tints, sizes and blinks, and
 * the shows and hides built from them. The Auto methods convert frames to seconds and pass an
 * engine action to startAction, which files it in m_mapActions under a new id and wraps it so that
 * its end removes the entry and sends the owner a command. SetRender builds on these with fades
 * and pops. A pop keeps the full scale in m_popScale, so endPop must run before that scale is
 * dropped. Path steps are separate: they move the sprite directly, without an engine action.
 */
#include "BaseSprite.h"

#include "GUI.h"

namespace {

// Grows or shrinks the node about its centre, without calling its hooks or those of its children.
class SizeToAction : public engine::IntervalAction
{
public:
    static SizeToAction* make(float seconds, engine::Size size)
    {
        // The new action is autoreleased, so the caller gets a pointer it must not delete.
        auto* action = new SizeToAction(seconds, size);
        action->autorelease();
        return action;
    }

    void start(engine::Node* target) override
    {
        // The starting size is read here and not in make, so that it is the size the node has once
        // the delay before the action is over.
        IntervalAction::start(target);
        m_from = target->contentSize();
    }

    void update(float progress) override
    {
        // A linear blend: from width 100 to 200, a progress of 0.25 gives 125.
        target()->setContentSize({m_from.width + (m_to.width - m_from.width) * progress,
                                  m_from.height + (m_to.height - m_from.height) * progress});
    }

private:
    SizeToAction(float seconds, engine::Size size) : IntervalAction(seconds), m_to(size) {}

    engine::Size m_from;
    engine::Size m_to;
};

// Frames are counted at the rate of getFrequency: at a rate of 60, 30 frames last 0.5 seconds.
// Both casts are needed, as a whole-number division would give 0 here.
float seconds(UINT frames)
{
    return static_cast<float>(frames) / static_cast<float>(CBaseSprite::getFrequency());
}

} // namespace

// ---- Starting and stopping

// An action reports its end last, because the listener may start another action or delete the node.
UINT CBaseSprite::startAction(UINT delay, engine::Action* change, std::function<void(UINT)> finish)
{
    const UINT id = m_nActionID++;
    const auto end = [this, id, finish = std::move(finish)](engine::Node*) {
        // The entry goes before finish runs, so a StopAction with this id from within finish finds
        // nothing and returns FALSE.
        m_mapActions.erase(id);
        finish(id);
    };
    m_mapActions[id] =
        runAction(engine::sequence({engine::delay(seconds(delay)), change, engine::callBack(end)}));
    return id;
}

void CBaseSprite::reportFinished(UINT command, LPARAM detail)
{
    SendChildCommand(command, reinterpret_cast<WPARAM>(m_lpGui), detail);
}

BOOL CBaseSprite::StopAction(UINT id)
{
    const auto entry = m_mapActions.find(id);
    if (entry == m_mapActions.end())
        return FALSE;
    // This reference keeps the action alive once its map entry is erased. The target is read
    // before stopAction, so the result tells whether the action was still attached to a node when
    // the call came.
    const engine::Ref<engine::Action> action = entry->second;
    m_mapActions.erase(entry);
    const bool running = action->target();
    stopAction(action.get());
    return running;
}

void CBaseSprite::forgetActions()
{
    // With the map emptied first, the StopAction inside endPop finds no entry, and endPop merely
    // restores the scale. The actions themselves are not stopped here.
    m_mapActions.clear();
    m_lpFadeOutAction = {};
    endPop();
    eachChild([](GUI& child) { child.GetBaseSprite()->forgetActions(); });
}

// ---- Moves

UINT CBaseSprite::startMove(engine::Action* move, UINT delay)
{
    // Shared by the moves below. m_nMoveID keeps the id of the latest one; an earlier move is not
    // stopped here.
    return m_nMoveID = startAction(delay, move, [this](UINT) {
               tell(&GUI::OnAutoMoveFinish);
               reportFinished(GCMD_MOVE_FINISHED, 0);
           });
}

UINT CBaseSprite::AutoMoveTo(LONG x, LONG y, UINT frames, UINT delay)
{
    // This getPoint merely turns whole numbers into floats. The target is thus not mapped by
    // NodePosUIToGL, as the corner given to SetStartPos is.
    return startMove(engine::moveTo(seconds(frames), getPoint(tagPOINT{x, y})), delay);
}

UINT CBaseSprite::AutoSpeedUpMoveTo(LONG x, LONG y, UINT frames, UINT delay)
{
    return startMove(engine::easeIn(engine::moveTo(seconds(frames), getPoint(tagPOINT{x, y}))),
                     delay);
}

UINT CBaseSprite::AutoSlowDownMoveTo(LONG x, LONG y, UINT frames, UINT delay)
{
    return startMove(engine::easeOut(engine::moveTo(seconds(frames), getPoint(tagPOINT{x, y}))),
                     delay);
}

UINT CBaseSprite::AutoJumpTo(UINT frames, const tagPOINT& to, LONG height, int jumps, UINT delay)
{
    // The sign is turned because y grows upwards in the engine: a height of -40 becomes a jump of
    // 40 up.
    const auto up = static_cast<float>(-height);
    return startMove(engine::jumpTo(seconds(frames), getPoint(to), up, jumps), delay);
}

UINT CBaseSprite::AutoBezierTo(UINT frames, const tagPOINT& end, const tagPOINT& control1,
                               const tagPOINT& control2, UINT delay)
{
    return startMove(
        engine::bezierTo(seconds(frames), getPoint(end), getPoint(control1), getPoint(control2)),
        delay);
}

// ---- Looks

UINT CBaseSprite::AutoFaceIn(UINT frames, UINT delay, BOOL children, BOOL show)
{
    const engine::Ref<CBaseSprite> hold(this);
    // Passing children on makes the fade reach the whole subtree, and each child runs an action of
    // its own.
    if (children)
        eachChild([=](GUI& child) { child.AutoFaceIn(frames, delay, children, show); });
    // The sprite becomes visible at once, before the delay has passed.
    if (show)
        SetVisible(TRUE);
    // Both fades report the same command; the detail is 1 for a fade in and 0 for a fade out.
    return startAction(delay, engine::fadeIn(seconds(frames)),
                       [this](UINT) { reportFinished(GCMD_FADE_FINISHED, 1); });
}

UINT CBaseSprite::AutoFaceOut(UINT frames, UINT delay, BOOL children, BOOL hide)
{
    if (children)
        eachChild([=](GUI& child) { child.AutoFaceOut(frames, delay, children, hide); });
    const UINT id = startAction(delay, engine::fadeOut(seconds(frames)), [this, hide](UINT) {
        if (hide)
            SetVisible(FALSE);
        // Cleared before the report, so that a SetRender called by the owner in answer does not
        // take this fade for a running one.
        m_lpFadeOutAction = {};
        reportFinished(GCMD_FADE_FINISHED, 0);
    });
    m_lpFadeOutAction = m_mapActions[id];
    return id;
}

UINT CBaseSprite::AutoScaleTo(UINT frames, FLOAT sx, FLOAT sy, UINT delay)
{
    return startAction(delay, engine::scaleTo(seconds(frames), sx, sy),
                       [this](UINT) { reportFinished(GCMD_SCALE_FINISHED, 0); });
}

UINT CBaseSprite::AutoTwiceScaleTo(UINT frames1, FLOAT sx1, FLOAT sy1, UINT frames2, FLOAT sx2,
                                   FLOAT sy2, UINT delay)
{
    engine::Action* both = engine::sequence(
        {engine::scaleTo(seconds(frames1), sx1, sy1), engine::scaleTo(seconds(frames2), sx2, sy2)});
    return startAction(delay, both, [this](UINT id) {
        // The id tells a pop started by startPop from a plain double scaling. A finished pop gets
        // its full scale back before it is hidden, so a later pop does not take the half scale for
        // the full one.
        if (id == m_nPopActionID) {
            endPop();
            if (m_bPopHides)
                SetVisible(FALSE);
        }
        reportFinished(GCMD_SCALE_FINISHED, 1);
    });
}

UINT CBaseSprite::AutoRotateTo(UINT frames, FLOAT degrees, UINT delay)
{
    return startAction(delay, engine::rotateTo(seconds(frames), degrees),
                       [this](UINT) { reportFinished(GCMD_ROTATE_FINISHED, 0); });
}

UINT CBaseSprite::AutoTintTo(UINT frames, DWORD colour, UINT delay)
{
    return startAction(delay, engine::tintTo(seconds(frames), toColour(colour)),
                       [this](UINT) { reportFinished(GCMD_TINT_FINISHED, 0); });
}

UINT CBaseSprite::AutoSizeTo(UINT frames, const tagSIZE& size, UINT delay)
{
    const engine::Size goal{static_cast<float>(size.cx), static_cast<float>(size.cy)};
    return startAction(delay, SizeToAction::make(seconds(frames), goal),
                       [this](UINT) { reportFinished(GCMD_SIZE_FINISHED, 0); });
}

UINT CBaseSprite::AutoBlink(UINT frames, UINT times, UINT delay)
{
    return startAction(delay, engine::blink(seconds(frames), static_cast<int>(times)),
                       [this](UINT) { reportFinished(GCMD_BLINK_FINISHED, 0); });
}

// ---- Path steps

UINT CBaseSprite::CountPathPoint(tagPOINT* end) const
{
    // A null end asks for the count alone. Otherwise end is the start position plus the sum of the
    // steps: from (10, 10), the steps (5, 0) and (0, 3) lead to (15, 13).
    if (end) {
        *end = GetStartPos();
        for (const tagPOINT& step : m_vctPathPoints)
            *end = {end->x + step.x, end->y + step.y};
    }
    return static_cast<UINT>(m_vctPathPoints.size());
}

UINT CBaseSprite::FlushPathPoint()
{
    tagPOINT end;
    if (CountPathPoint(&end) > 0) {
        // The steps are dropped before the jump, so the hooks of SetStartPos already see an empty
        // path.
        m_vctPathPoints.clear();
        SetStartPos(end);
    }
    return 0;
}

// There must be at least one step left, since front is not defined for an empty list. The step is
// removed before the move, and the last one reports the end of the whole path.
void CBaseSprite::takePathStep()
{
    const tagPOINT step = m_vctPathPoints.front();
    m_vctPathPoints.erase(m_vctPathPoints.begin());
    SetOffset(step.x, step.y);
    if (m_vctPathPoints.empty() && m_lpGui) {
        tell(&GUI::OnAutoMoveFinish);
        SendChildCommand(GCMD_MOVE_FINISHED, 0, 0);
    }
}

// ---- Showing and hiding with effects

BOOL CBaseSprite::SetRender(BOOL show, BOOL fade, BOOL pop)
{
    const engine::Ref<CBaseSprite> hold(this);
    const bool fadesOut = m_lpFadeOutAction && m_lpFadeOutAction->target();
    const bool pops = m_nPopActionID != kNoAction;

    // A plain change cuts short what is under way and leaves full opacity and full scale, also
    // when hiding.
    if (!fade && !pop) {
        stopFadeOut();
        endPop();
        SetVisible(show);
        setOpacity(255);
        return TRUE;
    }
    if (!show) {
        if (!m_bVisible)
            return FALSE;
        if (fade && !fadesOut)
            AutoFaceOut(m_nFadeOutFrame, 0, FALSE, TRUE);
        if (pop)
            startPop(FALSE);
        // When both effects run, the fade does the hiding. This must follow startPop, which resets
        // the flag.
        m_bPopHides = !fade;
        return TRUE;
    }
    // Only effects under way are turned round here; a sprite that is simply visible stays as it is
    // and the result is FALSE.
    if (m_bVisible) { // perhaps on its way out
        if (fadesOut) {
            stopFadeOut();
            AutoFaceIn(m_nFadeInFrame, 0, FALSE, TRUE);
        }
        if (pops)
            startPop(TRUE);
        return fadesOut || pops;
    }
    stopFadeOut();
    if (pop) {
        // startPop has to note the full scale before the next two lines halve it as the starting
        // point.
        startPop(TRUE);
        setScaleX(m_popScale.x / 2);
        setScaleY(m_popScale.y / 2);
    }
    setOpacity(fade ? 0 : 255);
    if (fade)
        AutoFaceIn(m_nFadeInFrame, 0, FALSE, TRUE);
    else
        SetVisible(TRUE);
    return TRUE;
}

void CBaseSprite::stopFadeOut()
{
    // The reference keeps the pointer valid for the search below, which goes by the action because
    // the id of the fade is not kept.
    const engine::Ref<engine::Action> fade = std::exchange(m_lpFadeOutAction, {});
    stopAction(fade.get());
    std::erase_if(m_mapActions,
                  [&](const auto& entry) { return entry.second.get() == fade.get(); });
}

// Past the full scale and back to it, or past it and down to half. A pop that takes over from
// another one knows the same full scale.
void CBaseSprite::startPop(BOOL show)
{
    constexpr FLOAT kPast = 1.05f;
    // A pop stopped midway leaves the node at some scale in between, so the noted one is taken
    // over and not read again.
    if (!StopAction(m_nPopActionID)) {
        m_popScale = {scaleX(), scaleY()};
        m_popOwnScale = m_ownScale;
    }
    const auto [x, y] = m_popScale;
    const UINT in = m_nFadeInFrame, out = m_nFadeOutFrame;
    m_bPopHides = FALSE;
    // With 10 frames, showing takes 8 up to 1.05 and 2 back to 1, while hiding takes 2 up and 8
    // down to one half. The divisions drop their rest: 7 frames become 5 and 1.
    m_nPopActionID =
        show ? AutoTwiceScaleTo(in * 4 / 5, x * kPast, y * kPast, in / 5, x, y, 0)
             : AutoTwiceScaleTo(out / 5, x * kPast, y * kPast, out * 4 / 5, x / 2, y / 2, 0);
}

void CBaseSprite::endPop()
{
    if (m_nPopActionID == kNoAction)
        return;
    StopAction(std::exchange(m_nPopActionID, kNoAction));
    setScaleX(m_popScale.x);
    setScaleY(m_popScale.y);
    // setScaleX and setScaleY have just overwritten m_ownScale with the shown scale, so this has
    // to come last. With an own scale of 2 and a frame scale of 0.5 they leave 1 there, and this
    // line brings back 2.
    m_ownScale = m_popOwnScale;
}
