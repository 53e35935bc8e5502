#pragma once

#include "CardConfig.h"
#include "SlowLayer.h"

#include <optional>
#include <utility>
#include <vector>

class uiPlayCards;

// One card. Its pictures lie on each other: the shadow, the face, and three that fade in and out
// over it. Whoever shows cards takes them from a pool that all share. Sends GCMD_CARD_ENTER and
// GCMD_CARD_CLICK when it is touched, and GCMD_CARD_MOVED at the end of a slide.
class uiCard : public GUI
{
    GUI_CLASS(uiCard, GUI)
public:
    static constexpr BYTE CARDINDEX_FIRST = 1;
    static constexpr BYTE CARDINDEX_BACKFACES = 55;

    // ---- The pool

    // A card in its initial state. It gets its look when it is attached.
    static uiCard* GetOneCard();
    // Takes it out of the tree.
    static void RecycleOneCard(uiCard* card);
    // Deletes the cards that nobody shows.
    static void ClearListCards();

    // The cards among the children of a node, the lowest first.
    static std::vector<uiCard*> FindCards(const GUI& parent);

    // ---- What it is

    // 1 to 54 are faces; 0 is shown as the back too. FALSE, and nothing changed, for any other
    // code.
    BOOL SetCard(BYTE code);
    BYTE GetCard() const { return m_code; }
    // The frame of the face's animation that shows this code; -1 when none does.
    LONG AniIndexByCard(BYTE code) const;
    // Shows this code from the end of the next slide on.
    void SetRealCard(BYTE code) { m_realCode = code; }
    BYTE GetRealCard() const { return m_realCode.value_or(m_code); }
    BOOL HaveRealCard() const { return m_realCode.has_value(); }
    void ResetHaveRealCard() { m_realCode.reset(); }
    BYTE SetSuitID(BYTE suit) { return std::exchange(m_suit, suit); } // gives the one before
    BYTE GetSuitID() const { return m_suit; }

    // ---- Looks. now: at once, else step by step.

    // The group of the appearance. Without redraw the card takes its look with the next update.
    void SetGroupID(BYTE group, BOOL redraw);
    // In an unknown group the card keeps its look and gives FALSE.
    BOOL UpdateCard(BOOL now);
    BOOL SetCheckedCard(BOOL checked, BOOL now); // gives whether it was checked
    BOOL IsCheckedCard() const { return m_checked; }
    void SetCheckedMark(BOOL show);
    void SlowShowGlow(BOOL now) { m_glow->SlowShow(now); }
    void SlowHideGlow(BOOL now) { m_glow->SlowHide(now); }
    void ShowShadows(BOOL show) { m_shadow->SetRender(show); }
    BOOL IsShowShadows() const { return m_shadow->IsRender(); }
    // These are about the face alone.
    GUI* GetCardSurface() const { return m_surface; }
    using GUI::SetAlpha;
    BOOL SetAlpha(BYTE alpha) { return m_surface->SetAlpha(alpha, FALSE); }
    void ShowFace(BOOL show);
    using GUI::AutoFaceIn;
    using GUI::AutoFaceOut;
    void AutoFaceIn(UINT frames, UINT delay);
    void AutoFaceOut(UINT frames, UINT delay);

    // ---- Slides, in pixels of the parent

    // Slide to a place: at one speed, faster and faster, slower and slower. after: once the slides
    // before it are done, otherwise instead of them. FALSE, and nothing changed, for 0 frames.
    BOOL AutoMoveToEx(const tagPOINT& place, UINT frames, BOOL after);
    BOOL AutoSpeedUpMoveToEx(const tagPOINT& place, UINT frames, BOOL after);
    BOOL AutoSlowDownMoveToEx(const tagPOINT& place, UINT frames, BOOL after);
    // How cards move in a row.
    BOOL SmartMoveTo(const tagPOINT& place, UINT frames, BOOL after)
    {
        return AutoSlowDownMoveToEx(place, frames, after);
    }
    // Ends a slide and puts the card here.
    void PutTo(const tagPOINT& place);
    // Where its slides end.
    tagPOINT GetTarget() const;
    BOOL IsSliding() const { return CountPathPoint(nullptr) > 0; }

    // ---- Flights from row to row

    // The next slide begins so many frames later, and the card flies above its shadow.
    void SetFlyCard(UINT frames);
    // How long the next slide takes for which a row moves the card to its place. These two give the
    // value before.
    UINT SetSlowRates(UINT frames) { return std::exchange(m_frames, frames); }
    UINT GetSlowRates() const { return m_frames; }
    // While it flies: how wide it was before, measured by its width in the new row.
    FLOAT SetSlowScale(FLOAT scale) { return std::exchange(m_scale, scale); }
    FLOAT GetSlowScale() const { return m_scale; }
    // The row to which it flew last.
    void SetSlowOwner(uiPlayCards* row);
    uiPlayCards* GetSlowOwner() const;
    // Takes it out of its row. In another one it starts from the same point of the screen.
    void LeaveRow();
    // Marks a point of the screen; what is missing is the card's own position. When a row places
    // its cards next, this one starts from there.
    void SavePositionMark(std::optional<LONG> x = {}, std::optional<LONG> y = {});
    BOOL HavePositionMark() const { return m_mark.has_value(); }
    void ResetPositionMark(); // back to the mark
    void ClearPositionMark() { m_mark.reset(); }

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
    void addLayers();
    void showCode(BOOL silent);
    void placeShadow(LONG distance);
    // How far a slide has come in a frame, of a way of this length.
    using Pace = LONG (*)(LONG length, UINT frame, UINT frames);
    BOOL slide(const tagPOINT& place, UINT frames, BOOL after, Pace pace);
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
    FLOAT m_scale = 1;
    GuiLink m_slowOwner;
    std::optional<tagPOINT> m_mark; // on the screen
    Turn m_turn;
};
