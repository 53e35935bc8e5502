#pragma once

#include "CardConfig.h"
#include "SlowLayer.h"

#include <optional>

// One card. Its pictures lie on each other: the shadow, the face, and three that fade in and out
// over it. Whoever shows cards takes them from a pool that all share. Sends GCMD_CARD_ENTER and
// GCMD_CARD_CLICK when it is touched, and GCMD_CARD_MOVED at the end of a slide.
class uiCard : public GUI
{
    GUI_CLASS(uiCard, GUI)
public:
    static constexpr BYTE CARDINDEX_BACKFACES = 55;

    // A card in its initial state. Attach it before anything else: that gives it its pictures.
    static uiCard* GetOneCard();
    // Takes it out of the tree.
    static void RecycleOneCard(uiCard* card);

    // 1 to 54 are faces; 0 is shown as the back too. FALSE, and nothing changed, for any other
    // code.
    BOOL SetCard(BYTE code);
    BYTE GetCard() const { return m_code; }
    // Shows this code from the end of the next slide on.
    void SetRealCard(BYTE code) { m_realCode = code; }
    void SetGroupID(BYTE group); // of the appearance
    void SetSuitID(BYTE suit) { m_suit = suit; }
    BYTE GetSuitID() const { return m_suit; }

    // ---- Looks. now: at once, else step by step.

    void SetCheckedCard(BOOL checked, BOOL now);
    BOOL IsCheckedCard() const { return m_checked; }
    void SetCheckedMark(BOOL show);
    void SlowShowGlow(BOOL now) { m_glow->SlowShow(now); }
    void SlowHideGlow(BOOL now) { m_glow->SlowHide(now); }
    // These three are about the face alone.
    void ShowFace(BOOL show);
    using GUI::AutoFaceIn;
    using GUI::AutoFaceOut;
    void AutoFaceIn(UINT frames, UINT delay);
    void AutoFaceOut(UINT frames, UINT delay);

    // ---- Slides, in pixels of the parent

    // Slides to a place, slower and slower. after: once the slides before it are done, otherwise
    // instead of them.
    void SmartMoveTo(const tagPOINT& place, UINT frames, BOOL after);
    // Ends a slide and puts the card here.
    void PutTo(const tagPOINT& place);
    // Where its slides end.
    tagPOINT GetTarget() const;
    BOOL IsSliding() const { return CountPathPoint(nullptr) > 0; }
    // The next slide begins so many frames later, and the card flies above its shadow.
    void SetFlyCard(UINT frames);
    // How long the next slide takes for which a row moves the card to its place.
    void SetSlowRates(UINT frames) { m_frames = frames; }
    UINT GetSlowRates() const { return m_frames; }
    // Takes it out of its row. In another one it starts from the same point of the screen.
    void LeaveRow();
    // Call it before the row moves, so that the card stays where it is on the screen.
    void SavePositionMark();
    void ResetPositionMark();

    // ---- Its turn in a row that shows its cards one by one

    struct Turn
    {
        size_t arrival = 0;
        size_t place = 0;
    };
    void SetTurn(const Turn& turn) { m_turn = turn; }
    const Turn& GetTurn() const { return m_turn; }

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    void OnAutoMoveFinish() override;
    void OnMouseEnter() override;
    void OnMouseLeave() override { SlowHideGlow(FALSE); }
    void OnMouseLButton(LONG x, LONG y, UINT state) override;

private:
    static constexpr UINT kSlideFrames = 10;

    template <class Layer> void addLayer(Layer*& layer, Layer* made, const char* caption);
    void updateCard();
    void showCode(BOOL silent);
    void placeShadow(LONG distance);
    void land();

    // Children.
    GUI* m_shadow = nullptr;
    GUI* m_surface = nullptr;
    VFX::uiSlowLayer* m_checkedLook = nullptr;
    VFX::uiSlowLayer* m_sweepMark = nullptr;
    VFX::uiSlowLayer* m_glow = nullptr;

    BYTE m_group = 0;
    BYTE m_code = 0;
    std::optional<BYTE> m_realCode;
    BYTE m_suit = 0;
    BOOL m_checked = FALSE;
    UINT m_frames = kSlideFrames;
    std::optional<tagPOINT> m_mark; // on the screen
    Turn m_turn;
};
