/*
 * Shows the frames of a named animation, or a part of a single texture, on the sprite and steps
 * through them. Attaching sets the name and the first picture; after that TestChangeFrame says
 * when a frame has had its time and ChangeFrame picks the next. Changes of frame meet in
 * GoAniFrame, which informs the owner and has the picture, opacity, scale, offset and sound
 * applied. Frame data comes from CResMgr by name and index and is looked up anew each time, so an
 * empty name means there is nothing to play.
 */
#include "BaseSprite.h"

#include "GUI.h"
#include "ResMgr.h"

namespace {

engine::Rect toRect(const tagRECT& rect)
{
    // Edges become an origin and a size: left 10 and right 30 give a width of 20.
    return {static_cast<float>(rect.left), static_cast<float>(rect.top),
            static_cast<float>(rect.right - rect.left), static_cast<float>(rect.bottom - rect.top)};
}

std::string textOf(const char* text)
{
    // A std::string must not be built from a null pointer, so null becomes the empty string.
    return text ? text : "";
}

} // namespace

// ---- Attaching

const AniFrame* CBaseSprite::shownFrame() const
{
    if (m_strResName.empty())
        return nullptr;
    return CResMgr::instance().getAniFrame(m_strResName, static_cast<UINT>(m_nAniFrame));
}

void CBaseSprite::initAnimate()
{
    // The index is reset first because bindTexture asks shownFrame for the picture.
    m_nAniFrame = 0;
    m_nAniTick = 0;
    bindTexture();
}

// Without a first frame or its texture the node keeps its previous picture.
void CBaseSprite::bindTexture()
{
    const AniFrame* frame = shownFrame();
    engine::Texture* texture =
        frame ? CResMgr::instance().getTexture(frame->m_strTexture) : nullptr;
    if (!texture)
        return;
    initWithTexture(texture, toRect(frame->m_rcTexture));
    setOpacity(static_cast<BYTE>(frame->m_nAlpha));
    setFrameScale(frame->m_fScaleX, frame->m_fScaleY);
    // The node takes the size of the whole animation, not that of the frame's rectangle. SetSize
    // runs the owner's hooks, so it comes last, after the frame has been used.
    const tagSIZE size = CResMgr::instance().getAnimate(m_strResName)->m_szSize;
    SetSize(size.cx, size.cy);
}

BOOL CBaseSprite::AttachAnimate(const char* name, BOOL /*flag*/)
{
    m_strResName = textOf(name);
    initAnimate();
    return TRUE;
}

BOOL CBaseSprite::AttachAnimate(const char* name, UINT first, UINT /*last*/, BOOL flag)
{
    const engine::Ref<CBaseSprite> hold(this);
    AttachAnimate(name, flag);
    // The first frame is already bound here. An index out of range is ignored by GoAniFrame and
    // leaves that frame standing.
    GoAniFrame(static_cast<LONG>(first), FALSE, FALSE);
    return TRUE;
}

BOOL CBaseSprite::DetachAnimate()
{
    m_strResName.clear();
    setFrameScale(1, 1);
    setTexture(nullptr);
    setTextureRect({});
    return TRUE;
}

BOOL CBaseSprite::AttachTexture(const char* name, LONG x, LONG y, LONG w, LONG h, LONG, LONG, BYTE,
                                DWORD, BOOL)
{
    const MissingFilesExpected quiet;
    engine::Texture* texture = CResMgr::instance().getTexture(textOf(name));
    if (!texture)
        return FALSE;
    // Reached only with a texture in hand, so a failed call keeps the old picture and name.
    // Without a name shownFrame returns null, and TestChangeFrame no longer asks for a change.
    m_strResName.clear();
    initWithTexture(texture, toRect({x, y, x + w, y + h}));
    SetSize(w, h);
    return TRUE;
}

void CBaseSprite::ReleaseUnusedTexture()
{
    engine::TextureCache::removeUnused();
}

BOOL CBaseSprite::AdjustSizeByAni(BOOL /*flag*/)
{
    return FALSE;
}

// ---- Frames

UINT CBaseSprite::GetAniW(BOOL /*flag*/) const
{
    const AniFrame* frame = shownFrame();
    // This is the width of the rectangle in the texture, without any scale, and may differ from
    // the node's width.
    return frame ? static_cast<UINT>(frame->m_rcTexture.right - frame->m_rcTexture.left) : 0;
}

UINT CBaseSprite::GetAniH(BOOL /*flag*/) const
{
    const AniFrame* frame = shownFrame();
    return frame ? static_cast<UINT>(frame->m_rcTexture.bottom - frame->m_rcTexture.top) : 0;
}

UINT CBaseSprite::GetAniFrameTotal() const
{
    const Animate* animate = CResMgr::instance().getAnimate(m_strResName);
    return animate ? static_cast<UINT>(animate->m_vctFrames.size()) : 0;
}

void CBaseSprite::GoAniFrame(LONG index, BOOL silent, BOOL /*flag*/)
{
    // The sign is tested before the cast, which would turn a negative index into a huge one. An
    // animation without frames rejects every index.
    if (index < 0 || static_cast<UINT>(index) >= GetAniFrameTotal())
        return;
    const engine::Ref<CBaseSprite> hold(this);
    m_bAniSilent = silent;
    // The owner hears the new and the old index while the old frame is still shown.
    tell(&GUI::OnGoAniFrame, index, m_nAniFrame);
    const LONG previous = std::exchange(m_nAniFrame, index);
    m_nAniTick = 0;
    // Going to the current frame restarts its waiting time but does not apply it again; playFrom
    // works round this.
    if (previous != index)
        updateTextureFrame();
}

void CBaseSprite::updateTextureFrame()
{
    const AniFrame* frame = shownFrame();
    engine::Texture* texture =
        frame ? CResMgr::instance().getTexture(frame->m_strTexture) : nullptr;
    if (!texture)
        return;
    const engine::Ref<CBaseSprite> hold(this);
    setTexture(texture);
    setOpacity(static_cast<BYTE>(frame->m_nAlpha));
    setFrameScale(frame->m_fScaleX, frame->m_fScaleY);
    // Noted before the rectangle is set and put back after it, so that frames of different sizes
    // leave the node's size unchanged.
    const engine::Size size = contentSize();
    if (m_bFilling) {
        // A filled node repeats the texture over its whole area, so the rectangle comes from the
        // node's size and not from the frame.
        texture->setRepeat(true);
        setTextureRect({0, 0, size.width, size.height});
    } else {
        setTextureRect(toRect(frame->m_rcTexture));
        setContentSize(size);
    }
    // The hooks of a move may read the resources anew, so the frame is not touched after it.
    const std::string effect = m_bAniSilent ? std::string() : frame->m_strEffect;
    displace(frame->m_ptOffset);
    if (!effect.empty())
        PlayEffect(effect.c_str(), FALSE);
}

void CBaseSprite::setFrameScale(FLOAT x, FLOAT y)
{
    const engine::Point scale{x, y};
    // With an unchanged frame scale the node is left alone, so a scaling under way is not
    // disturbed by each new frame.
    if (std::exchange(m_frameScale, scale) == scale)
        return;
    // The base class is called directly because our own setScaleX would overwrite m_ownScale. An
    // own scale of 2 and a frame scale of 0.5 show as 1.
    SpriteEx::setScaleX(m_ownScale.x * x);
    SpriteEx::setScaleY(m_ownScale.y * y);
}

// Moves the node by a frame's offset, after taking back the last frame's. Showing the same frame
// again moves nothing.
void CBaseSprite::displace(tagPOINT offset)
{
    // After an offset of (5, 0), one of (8, 2) moves the node by (3, 2). The new offset is noted
    // only if the move succeeded, otherwise the next frame would take back a step never made.
    const tagPOINT step{offset.x - m_ptAniOffset.x, offset.y - m_ptAniOffset.y};
    if (step != tagPOINT{} && SetOffset(step.x, step.y))
        m_ptAniOffset = offset;
}

// ---- Playing

// A frame with a wait time of n stays for n + 2 updates, one without for a single update.
bool CBaseSprite::TestChangeFrame()
{
    if (!m_bAniPlaying || m_bAniPaused)
        return false;
    const AniFrame* frame = shownFrame();
    if (!frame)
        return false;
    // With a wait time of 2 the tick climbs from 0 to 3 in three updates, and the fourth finds 3 >
    // 2 and asks for the change.
    if (frame->m_nWaitTime <= 0 || m_nAniTick > frame->m_nWaitTime)
        return true;
    ++m_nAniTick;
    return false;
}

// The owner hears of the end while the last frame still stands. If it starts the animation again,
// that goes on with the first frame; otherwise the node returns to it unseen and unheard.
void CBaseSprite::ChangeFrame()
{
    const engine::Ref<CBaseSprite> hold(this);
    LONG next = m_nAniFrame + 1;
    if (static_cast<UINT>(next) >= GetAniFrameTotal()) {
        next = 0;
        // Counts finished rounds: with a repeat of 2 the first wrap goes on and the second ends
        // the animation. A negative repeat never ends it.
        if (m_nAniRepeat > 0 && ++m_nAniLoop >= m_nAniRepeat) {
            SetRender(FALSE);
            // Cleared before the owner is told, so that a PlayAni in answer can set it again and
            // is not undone here.
            m_bAniPlaying = FALSE;
            tell(&GUI::OnAniPlayFinish);
            SendChildCommand(GCMD_ANI_FRAME, 0, 0);
        }
    }
    GoAniFrame(next, m_bAniSilent || !m_bAniPlaying, FALSE);
}

void CBaseSprite::PlayAni(LONG repeat, LONG step, BOOL silent, BOOL children)
{
    playFrom(m_nAniFrame, repeat, step, silent, children);
}

void CBaseSprite::ReStartAni(LONG repeat, LONG step, BOOL silent, BOOL children)
{
    playFrom(0, repeat, step, silent, children);
}

// Applies the first frame anew, also when it is the shown one.
void CBaseSprite::playFrom(LONG frame, LONG repeat, LONG step, BOOL silent, BOOL children)
{
    if (repeat == 0)
        return StopAni(children);
    const engine::Ref<CBaseSprite> hold(this);
    m_nAniOnShow = 0;
    SetVisible(TRUE);
    m_nAniLoop = 0;
    m_bAniPaused = FALSE;
    m_bAniPlaying = TRUE;
    m_nAniRepeat = repeat;
    m_nAniPlayStep = step;
    m_bAniSilent = silent;
    if (static_cast<UINT>(frame) < GetAniFrameTotal()) {
        // The index before the wanted one makes GoAniFrame see a change and apply the frame. For
        // frame 0 the owner therefore hears -1 as the old index.
        m_nAniFrame = frame - 1;
        GoAniFrame(frame, silent, FALSE);
    }
    // The children get PlayAni even when this sprite was restarted.
    if (children)
        eachChild([=](GUI& child) { child.PlayAni(repeat, step, silent, children); });
}

void CBaseSprite::StopAni(BOOL children)
{
    const engine::Ref<CBaseSprite> hold(this);
    m_bAniPlaying = FALSE;
    m_bAniPaused = TRUE;
    m_nAniOnShow = 0;
    // Unless frame 0 is already shown, it is applied here and its sound effect is played, even if
    // the animation ran silently.
    GoAniFrame(0, FALSE, FALSE);
    m_nAniLoop = 0;
    if (children)
        eachChild([=](GUI& child) { child.StopAni(children); });
}

void CBaseSprite::PauseAni(BOOL paused, BOOL children)
{
    const engine::Ref<CBaseSprite> hold(this);
    // Frame and waiting time stay as they are, so playing resumes where it stood. Lifting the
    // pause does not restart a stopped animation, as m_bAniPlaying stays FALSE.
    m_bAniPaused = paused;
    if (children)
        eachChild([=](GUI& child) { child.PauseAni(paused, children); });
}

// ---- Files behind the shown animation

std::string CBaseSprite::getResPath() const
{
    const CResMgr& resources = CResMgr::instance();
    // This is the texture of the first frame, whichever frame is shown.
    const char* texture = resources.getAniFrameTexPath(m_strResName, 0);
    return texture ? textOf(resources.getTexPath(texture)) : "";
}

std::string CBaseSprite::getResEffectName(LONG) const
{
    // The number passed in is not used; the effect is that of the shown frame.
    const AniFrame* frame = shownFrame();
    return frame ? frame->m_strEffect : "";
}

std::string CBaseSprite::getResEffectPath(LONG) const
{
    return getResEffectPath(getResEffectName(0));
}

std::string CBaseSprite::getResEffectPath(const std::string& effect) const
{
    return textOf(CResMgr::instance().getSndPath(effect));
}
