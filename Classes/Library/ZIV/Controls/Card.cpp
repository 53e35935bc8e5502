/*
 * Provides playing cards from a pool, draws them as stacked layers and slides them along
 * precomputed paths. GetOneCard hands out a card, OnCreate dresses it when it enters a row, and
 * RecycleOneCard strips it for its next use. A slide is a queue of steps, one for each frame; at
 * its end land() settles the card and the owner gets GCMD_CARD_MOVED. Until then m_realCode can
 * hold back the code that the card will show on landing.
 */
#include "Card.h"

#include "PlayCards.h"

#include <cmath>

namespace {

// Never destroyed: at the end of the program the engine is gone before them.
std::vector<uiCard*>& pool = *new std::vector<uiCard*>;

} // namespace

// ---- The pool

uiCard* uiCard::GetOneCard()
{
    if (!pool.empty()) {
        uiCard* card = pool.back();
        pool.pop_back();
        return card;
    }
    auto* card = new uiCard;
    card->Create("单牌", 0, 0, nullptr, nullptr);
    card->addLayers();
    return card;
}

void uiCard::ClearListCards()
{
    // Deletes only the cards that wait in the pool; those in use are not touched. The pool is
    // emptied before the first one is deleted.
    for (const uiCard* card : std::exchange(pool, {}))
        delete card;
}

std::vector<uiCard*> uiCard::FindCards(const GUI& parent)
{
    std::vector<uiCard*> cards;
    for (UINT i = 0; i < parent.GetChildTotal(); ++i)
        if (auto* card = dynamic_cast<uiCard*>(parent.GetChildByIndex(i)))
            cards.push_back(card);
    return cards;
}

// Detaches the card without deleting it and takes back what its last use has set. Recycle a card
// only once, or the pool would hand it out twice.
void uiCard::RecycleOneCard(uiCard* card)
{
    card->RemoveSelf(FALSE);
    card->ClearPathPoint();
    // Has to be cleared before land(), which would otherwise turn the card to this code.
    card->m_realCode.reset();
    card->m_mark.reset();
    card->m_code = 0;
    card->m_suit = 0;
    card->m_checked = FALSE;
    card->m_slowOwner = {};
    card->land();
    card->ShowFace(TRUE);
    card->ShowShadows(TRUE);
    card->SetRender(TRUE);
    card->SetCapture(TRUE);
    pool.push_back(card);
}

// ---- The picture

template <class Layer> void uiCard::addLayer(Layer*& layer, Layer* made, const char* caption)
{
    layer = made;
    layer->Create(caption, 0, 0, this, nullptr);
    layer->SetCapture(FALSE);
    AppendChild(layer, 0, 0);
}

void uiCard::addLayers()
{
    // The layers are stacked in this order, with the shadow at the bottom. They are made without a
    // size, which comes with the pictures in UpdateCard.
    constexpr BYTE kHalf = 128;
    addLayer(m_shadow, new GUI, "牌面层");
    addLayer(m_surface, new GUI, "纸牌层");
    addLayer(m_checkedLook, new VFX::uiSlowLayer(kHalf), "选中层");
    addLayer(m_sweepMark, new VFX::uiSlowLayer(kHalf), "覆盖层");
    addLayer(m_glow, new VFX::uiSlowLayer(kHalf), "光晕层");
    for (VFX::uiSlowLayer* tint : {m_checkedLook, m_sweepMark}) {
        tint->SetAlphaSlowRange(0, 60);
        tint->SetAlphaStepValue(10, 5);
    }
}

// Runs each time that the card comes into a row.
BOOL uiCard::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    UpdateCard(TRUE);
    return TRUE;
}

void uiCard::SetGroupID(BYTE group, BOOL redraw)
{
    m_group = group;
    if (redraw)
        UpdateCard(TRUE);
}

BOOL uiCard::UpdateCard(BOOL now)
{
    // An unknown group keeps the old pictures and gives FALSE, but code, marks and glow are still
    // brought up to date.
    const uiCardProperty* look = CardConfig::GetCardProperty(m_group);
    if (look) {
        m_shadow->ChangeAnimate(look->shadows);
        m_surface->ChangeAnimate(look->surface);
        m_checkedLook->ChangeAnimate(look->checked);
        m_sweepMark->ChangeAnimate(look->overlay);
        m_glow->ChangeAnimate(look->glowBox);
        // The surface sets the size of the card, so its picture must be changed before this, and
        // the layers are centred on the card after it.
        SetSize(m_surface->GetGuiW(), m_surface->GetGuiH());
        GUI* const above[] = {m_surface, m_checkedLook, m_sweepMark, m_glow};
        for (GUI* layer : above)
            layer->SetReference(this, HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
        placeShadow(0);
    }
    // The frame is chosen again because the surface may have a new picture.
    showCode(TRUE);
    SetCheckedCard(m_checked, now);
    SetCheckedMark(FALSE);
    m_glow->SlowRender(IsFocus(), now);
    return look != nullptr;
}

LONG uiCard::AniIndexByCard(BYTE code) const
{
    if (code > CARDINDEX_BACKFACES)
        return -1;
    // Code 0 shows the back, like CARDINDEX_BACKFACES itself. CARDINDEX_FIRST gives frame 0.
    return (code ? code : CARDINDEX_BACKFACES) - CARDINDEX_FIRST;
}

BOOL uiCard::SetCard(BYTE code)
{
    // A code without a frame leaves the card as it was.
    if (AniIndexByCard(code) < 0)
        return FALSE;
    m_code = code;
    showCode(FALSE);
    return TRUE;
}

void uiCard::showCode(BOOL silent)
{
    m_surface->GoAniFrame(AniIndexByCard(m_code), silent, FALSE);
}

BOOL uiCard::SetCheckedCard(BOOL checked, BOOL now)
{
    // Any value other than 0 is stored as 1. The caller gets the state from before the call.
    const BOOL before = std::exchange(m_checked, checked != 0);
    m_checkedLook->SlowRender(checked, now);
    return before;
}

void uiCard::SetCheckedMark(BOOL show)
{
    m_sweepMark->SlowRender(show, TRUE);
}

// Shown also after it has faded out.
void uiCard::ShowFace(BOOL show)
{
    m_surface->SetRender(TRUE);
    SetAlpha(show ? 255 : 0);
}

void uiCard::AutoFaceIn(UINT frames, UINT delay)
{
    ShowFace(FALSE);
    m_surface->AutoFaceIn(frames, delay, FALSE, TRUE);
}

void uiCard::AutoFaceOut(UINT frames, UINT delay)
{
    ShowFace(TRUE);
    m_surface->AutoFaceOut(frames, delay, FALSE, TRUE);
}

// ---- Slides

tagPOINT uiCard::GetTarget() const
{
    tagPOINT target;
    CountPathPoint(&target);
    return target;
}

namespace {

LONG even(LONG length, UINT frame, UINT frames)
{
    // The way covered after this many frames, not the step. A length of 10 in 4 frames gives 3, 5,
    // 8, 10. The last frame gives the full length, so the card ends exactly on its place.
    return static_cast<LONG>(std::lround(static_cast<double>(length) * frame / frames));
}

LONG faster(LONG length, UINT frame, UINT frames)
{
    // A length of 100 in 4 frames gives 6, 25, 56, 100, which are steps of 6, 19, 31 and 44.
    // slower() turns them round: 44, 75, 94, 100.
    const double time = static_cast<double>(frame) / frames;
    return static_cast<LONG>(std::lround(time * time * length));
}

// The same backwards.
LONG slower(LONG length, UINT frame, UINT frames)
{
    return length - faster(length, frames - frame, frames);
}

} // namespace

BOOL uiCard::AutoMoveToEx(const tagPOINT& place, UINT frames, BOOL after)
{
    return slide(place, frames, after, even);
}

BOOL uiCard::AutoSpeedUpMoveToEx(const tagPOINT& place, UINT frames, BOOL after)
{
    return slide(place, frames, after, faster);
}

BOOL uiCard::AutoSlowDownMoveToEx(const tagPOINT& place, UINT frames, BOOL after)
{
    return slide(place, frames, after, slower);
}

BOOL uiCard::slide(const tagPOINT& place, UINT frames, BOOL after, Pace pace)
{
    if (frames == 0)
        return FALSE;
    // With after set, the new slide joins the end of the queued one and starts from its target.
    // Otherwise the queue is dropped and the card starts from where it is now.
    if (!after)
        ClearPathPoint();
    const tagPOINT from = GetTarget();
    const tagPOINT way{place.x - from.x, place.y - from.y};
    // One empty step still leads to OnAutoMoveFinish, so an owner that waits for GCMD_CARD_MOVED
    // gets it.
    if (way == tagPOINT{})
        frames = 1; // it ends like any other slide
    tagPOINT come;
    for (UINT frame = 1; frame <= frames; ++frame) {
        // Each step is the difference between two rounded totals, so rounding errors don't add up
        // along the way.
        const tagPOINT next{pace(way.x, frame, frames), pace(way.y, frame, frames)};
        AppendPathPoint(next.x - come.x, next.y - come.y);
        come = next;
    }
    return TRUE;
}

void uiCard::PutTo(const tagPOINT& place)
{
    // Ends a running slide at once. The card settles as after a slide, but this sends no
    // GCMD_CARD_MOVED.
    ClearPathPoint();
    SetStartPos(place);
    land();
}

void uiCard::SetFlyCard(UINT frames)
{
    constexpr LONG kHeight = 5;
    // The offset shadow makes the card look lifted until land() puts it back. Each empty step adds
    // a frame without movement, so 10 frames let the slide end 10 frames later.
    placeShadow(kHeight);
    for (; frames > 0; --frames)
        InsertPathPoint(0, 0);
}

void uiCard::placeShadow(LONG distance)
{
    m_shadow->SetReference(this, HOR_CENTER_CENTER, VER_CENTER_CENTER, {distance, distance});
}

void uiCard::land()
{
    placeShadow(0);
    // Taken out as it is shown, so it counts for one landing only.
    if (m_realCode)
        SetCard(*std::exchange(m_realCode, std::nullopt));
    // Pace and scale hold for one slide. Set them again after each landing.
    m_frames = kSlideFrames;
    m_scale = 1;
}

void uiCard::OnAutoMoveFinish()
{
    // Settles first, so the owner finds the final code, and a slide that it starts in reply keeps
    // its settings.
    land();
    SendChildCommand(GCMD_CARD_MOVED, 0, 0);
}

void uiCard::SetSlowOwner(uiPlayCards* row)
{
    m_slowOwner = row;
}

uiPlayCards* uiCard::GetSlowOwner() const
{
    // The cast down relies on SetSlowOwner, which accepts nothing but a uiPlayCards.
    return static_cast<uiPlayCards*>(static_cast<GUI*>(m_slowOwner));
}

void uiCard::LeaveRow()
{
    // The world position depends on the parent, so it is noted before the card is taken out. A
    // mark set earlier is kept.
    if (!HavePositionMark())
        SavePositionMark();
    ClearPathPoint();
    RemoveSelf(FALSE);
    ShowFace(TRUE);
}

void uiCard::SavePositionMark(std::optional<LONG> x, std::optional<LONG> y)
{
    m_mark = {x.value_or(GetWorldPosX()), y.value_or(GetWorldPosY())};
}

void uiCard::ResetPositionMark()
{
    // Uses the mark up, so a second call does nothing. Called in a new row, it puts the card back
    // where it was seen last.
    if (m_mark)
        SetWorldPos(*std::exchange(m_mark, std::nullopt));
}

// ---- Touches

void uiCard::OnMouseEnter()
{
    SlowShowGlow(TRUE);
    SendChildCommand(GCMD_CARD_ENTER, 0, 0);
}

void uiCard::OnMouseLButton(LONG /*x*/, LONG /*y*/, UINT state)
{
    if (state == MOUSE_CLICK)
        SendChildCommand(GCMD_CARD_CLICK, state, m_code);
}
