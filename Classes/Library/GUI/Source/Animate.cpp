/*
 * Gives access to animation definitions by resource key, and to their frames by index.
 * AnimateByResname points a shared view at a definition, and AniUnitByIndex points a second shared
 * object at one of its frames. Neither holds a copy: getters read the definition itself and
 * setters write straight into it.
 */
#include "Animate.h"

#include "ResMgr.h"

#include <utility>

// ---- One frame. Without one the getters are neutral and the setters change nothing.

DWORD ResAniUnit::SetDelayTime(DWORD updates)
{
    // The exchange stores the new time and hands back the old one in a single step.
    return m_lpFrame ? static_cast<DWORD>(
                           std::exchange(m_lpFrame->m_nWaitTime, static_cast<LONG>(updates)))
                     : 0;
}

DWORD ResAniUnit::GetDelayTime()
{
    return m_lpFrame ? static_cast<DWORD>(m_lpFrame->m_nWaitTime) : 0;
}

LONG ResAniUnit::SetOffsetX(LONG x)
{
    return m_lpFrame ? std::exchange(m_lpFrame->m_ptOffset.x, x) : 0;
}

LONG ResAniUnit::GetOffsetX()
{
    return m_lpFrame ? m_lpFrame->m_ptOffset.x : 0;
}

LONG ResAniUnit::SetOffsetY(LONG y)
{
    return m_lpFrame ? std::exchange(m_lpFrame->m_ptOffset.y, y) : 0;
}

LONG ResAniUnit::GetOffsetY()
{
    return m_lpFrame ? m_lpFrame->m_ptOffset.y : 0;
}

BOOL ResAniUnit::SetTexture(const char* name)
{
    // A null name keeps the texture that is set; an empty one removes it, and HasTexture is then
    // false.
    if (m_lpFrame && name)
        m_lpFrame->m_strTexture = name;
    return FALSE;
}

const char* ResAniUnit::GetTexture()
{
    // The pointer leads into the frame's own string, so it must not be kept across a SetTexture.
    return m_lpFrame ? m_lpFrame->m_strTexture.c_str() : nullptr;
}

BOOL ResAniUnit::HasTexture()
{
    return m_lpFrame && !m_lpFrame->m_strTexture.empty();
}

BOOL ResAniUnit::SetSurface(LONG x, LONG y, LONG w, LONG h)
{
    if (!m_lpFrame)
        return FALSE;
    // Stored as edges, not as a size: x 10, y 20, w 30, h 40 becomes {10, 20, 40, 60}, and
    // GetSurfaceW gets its 30 back as 40 - 10.
    m_lpFrame->m_rcTexture = {x, y, x + w, y + h};
    return TRUE;
}

LONG ResAniUnit::GetSurfaceX()
{
    return m_lpFrame ? m_lpFrame->m_rcTexture.left : 0;
}

LONG ResAniUnit::GetSurfaceY()
{
    return m_lpFrame ? m_lpFrame->m_rcTexture.top : 0;
}

LONG ResAniUnit::GetSurfaceW()
{
    return m_lpFrame ? m_lpFrame->m_rcTexture.right - m_lpFrame->m_rcTexture.left : 0;
}

LONG ResAniUnit::GetSurfaceH()
{
    return m_lpFrame ? m_lpFrame->m_rcTexture.bottom - m_lpFrame->m_rcTexture.top : 0;
}

BYTE ResAniUnit::SetAlpha(BYTE alpha)
{
    // Without a frame the answer is 255, fully opaque, where the other numeric getters and setters
    // give 0.
    return m_lpFrame ? static_cast<BYTE>(std::exchange(m_lpFrame->m_nAlpha, alpha)) : 255;
}

BYTE ResAniUnit::GetAlpha()
{
    return m_lpFrame ? static_cast<BYTE>(m_lpFrame->m_nAlpha) : 255;
}

const char* ResAniUnit::SetEffect(const char* name)
{
    if (m_lpFrame && name)
        m_lpFrame->m_strEffect = name;
    // The argument comes back even when nothing was stored, so the result does not tell success.
    return name;
}

const char* ResAniUnit::GetEffect()
{
    return m_lpFrame ? m_lpFrame->m_strEffect.c_str() : nullptr;
}

BOOL ResAniUnit::HasEffect()
{
    return m_lpFrame && !m_lpFrame->m_strEffect.empty();
}

// ---- A definition

void ResAniInfo::SetAniSize(LONG w, LONG h)
{
    if (m_lpAnimate)
        m_lpAnimate->m_szSize = {w, h};
}

LONG ResAniInfo::GetAniSizeW()
{
    return m_lpAnimate ? m_lpAnimate->m_szSize.cx : 0;
}

LONG ResAniInfo::GetAniSizeH()
{
    return m_lpAnimate ? m_lpAnimate->m_szSize.cy : 0;
}

UINT ResAniInfo::GetTotalFrames()
{
    return m_lpAnimate ? static_cast<UINT>(m_lpAnimate->m_vctFrames.size()) : 0;
}

UINT ResAniInfo::GetCountFrames()
{
    return GetTotalFrames();
}

AniUnit* ResAniInfo::AniUnitByIndex(UINT index)
{
    static ResAniUnit unit;
    // Without a definition the total is 0, so this test also guards the pointer used below.
    if (index >= GetTotalFrames())
        return nullptr;
    // Points into the vector: the unit is valid only as long as the frames are not moved or
    // removed.
    unit.SetAniFrame(&m_lpAnimate->m_vctFrames[index]);
    return &unit;
}

ResAniInfo* AnimateByResname(const char* key)
{
    static ResAniInfo info;
    Animate* animate = key ? CResMgr::instance().getAnimate(key) : nullptr;
    // Returns before the shared view is changed, so a failed lookup leaves an earlier result as it
    // was.
    if (!animate)
        return nullptr;
    info.SetAnimate(animate);
    return &info;
}
