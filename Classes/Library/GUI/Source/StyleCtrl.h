#pragma once

#include "BaseSprite.h"
#include "GUI.h"

// A picture that stretches to any size with its borders kept: the frames of one animation are its
// pieces (1, 2, 3, 4, 8 or 9; other styles have none).
class CStyleSprite : public CBaseSprite
{
public:
    using CBaseSprite::AttachAnimate;
    using CBaseSprite::CBaseSprite;

    void setOpacity(uint8_t opacity) override;
    BOOL SetSize(LONG w, LONG h) override;
    // Changes the skin.
    BOOL AttachAnimate(const char* key, BOOL flag) override;
    const std::string& getResName() const override { return m_strStyle; }

    // Makes the pieces; the next SetSize lays them out.
    BOOL setStyleRes(const char* key);
    const std::string& getStyleResName() const { return m_strStyle; }
    // Rounds a size up to one in which the stretched pieces are centred on whole pixels.
    BOOL checkSize(LONG& w, LONG& h) const;
    // Caps at top and bottom or at left and right, for 2 and 3 pieces; from the next SetSize on.
    void setVertical(BOOL vertical) { m_bVertical = vertical; }
    BOOL getVertical() const { return m_bVertical; }

private:
    void buildPieces();
    tagSIZE pieceSize(int index) const;

    std::vector<GuiLink> m_vctPieces; // children of this sprite
    BOOL m_bVertical = TRUE;
    std::string m_strStyle;
};

class uiStyleCtrl : public GUI
{
    GUI_CLASS(uiStyleCtrl, GUI)
public:
    // w and h are ignored: call SetSize afterwards.
    BOOL Create(const char* caption, LONG w, LONG h, GUI* owner, void* reserved) override;
    BOOL FromAnimate(const char* caption, const char* resName, LONG w, LONG h, GUI* owner,
                     void* reserved) override;

    BOOL SetVertical(BOOL vertical);
    BOOL IsVertical() const;
    CStyleSprite* GetStyleSprite() const;
};
