#pragma once

#include "GuiTypes.h"

#include <string>
#include <vector>

// One picture of an animation: a rectangle of a texture and how it is shown.
struct AniFrame
{
    std::string m_strTexture; // resource key
    tagRECT m_rcTexture;
    LONG m_nAlpha = 0;   // 0 to 255
    tagPOINT m_ptOffset; // the animation's shift is in it
    FLOAT m_fScaleX = 1;
    FLOAT m_fScaleY = 1;
    LONG m_nWaitTime = 0;    // updates
    std::string m_strEffect; // resource key of a sound
};

// A definition; the resource manager owns it.
struct Animate
{
    tagPOINT m_ptShift;
    tagSIZE m_szSize;
    std::vector<AniFrame> m_vctFrames;
};

// One frame, seen from other subsystems.
class AniUnit
{
public:
    virtual ~AniUnit() = default;
    // Setters change the definition for all its users. They return the old value, unless said
    // otherwise.
    virtual DWORD SetDelayTime(DWORD updates) = 0;
    virtual DWORD GetDelayTime() = 0;
    virtual LONG SetOffsetX(LONG x) = 0;
    virtual LONG GetOffsetX() = 0;
    virtual LONG SetOffsetY(LONG y) = 0;
    virtual LONG GetOffsetY() = 0;
    virtual BOOL SetTexture(const char* name) = 0; // FALSE
    virtual const char* GetTexture() = 0;
    virtual BOOL HasTexture() = 0;
    virtual BOOL SetSurface(LONG x, LONG y, LONG w, LONG h) = 0; // whether there is a frame
    virtual LONG GetSurfaceX() = 0;
    virtual LONG GetSurfaceY() = 0;
    virtual LONG GetSurfaceW() = 0;
    virtual LONG GetSurfaceH() = 0;
    virtual BYTE SetAlpha(BYTE alpha) = 0;
    virtual BYTE GetAlpha() = 0;
    virtual const char* SetEffect(const char* name) = 0; // the text given
    virtual const char* GetEffect() = 0;
    virtual BOOL HasEffect() = 0;
};

class ResAniUnit : public AniUnit
{
public:
    void SetAniFrame(AniFrame* frame) { m_lpFrame = frame; }
    AniFrame* GetAniFrame() const { return m_lpFrame; }

    DWORD SetDelayTime(DWORD updates) override;
    DWORD GetDelayTime() override;
    LONG SetOffsetX(LONG x) override;
    LONG GetOffsetX() override;
    LONG SetOffsetY(LONG y) override;
    LONG GetOffsetY() override;
    BOOL SetTexture(const char* name) override;
    const char* GetTexture() override;
    BOOL HasTexture() override;
    BOOL SetSurface(LONG x, LONG y, LONG w, LONG h) override;
    LONG GetSurfaceX() override;
    LONG GetSurfaceY() override;
    LONG GetSurfaceW() override;
    LONG GetSurfaceH() override;
    BYTE SetAlpha(BYTE alpha) override;
    BYTE GetAlpha() override;
    const char* SetEffect(const char* name) override;
    const char* GetEffect() override;
    BOOL HasEffect() override;

private:
    AniFrame* m_lpFrame = nullptr;
};

// A view of one definition.
class ResAniInfo
{
public:
    virtual ~ResAniInfo() = default;

    void SetAnimate(Animate* animate) { m_lpAnimate = animate; }
    Animate* GetAnimate() const { return m_lpAnimate; }

    void SetAniSize(LONG w, LONG h);
    LONG GetAniSizeW();
    LONG GetAniSizeH();
    UINT GetTotalFrames();
    UINT GetCountFrames();
    // One object for the process: use it before the next call.
    AniUnit* AniUnitByIndex(UINT index);
    // Frames are neither added nor removed through this view.
    virtual UINT AniUnitCreate(UINT) { return 0; }
    virtual UINT AniUnitErase(UINT) { return 0; }
    virtual UINT AniUnitClear() { return 0; }
    LONG QueryAniSafeW(UINT) { return GetAniSizeW(); }
    LONG QueryAniSafeH(UINT) { return GetAniSizeH(); }

private:
    Animate* m_lpAnimate = nullptr;
};

// Null for an unknown key. One object for the process: use it before the next call.
ResAniInfo* AnimateByResname(const char* key);
