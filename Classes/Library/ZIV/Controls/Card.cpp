#include "Card.h"

#include "ResMgr.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace {

// Never destroyed: at the end of the program the engine is gone before them.
std::vector<uiCard*>& pool = *new std::vector<uiCard*>;

void putOn(GUI& layer, const std::string& animation)
{
    if (layer.GetResName() == animation)
        return;
    if (AnimateByResname(animation.c_str()))
        layer.AttachAnimate(animation.c_str(), TRUE);
    else
        layer.DetachAnimate();
}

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
    return card;
}

void uiCard::RecycleOneCard(uiCard* card)
{
    card->RemoveSelf(FALSE);
    card->ClearPathPoint();
    card->m_realCode.reset();
    card->m_mark.reset();
    card->m_code = 0;
    card->m_suit = 0;
    card->m_checked = FALSE;
    card->land();
    card->ShowFace(TRUE);
    card->SetRender(TRUE, FALSE, FALSE);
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

// Runs each time that the card comes into a row.
BOOL uiCard::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    constexpr BYTE kHalf = 128;
    if (!m_surface) {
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
    updateCard();
    return TRUE;
}

void uiCard::SetGroupID(BYTE group)
{
    m_group = group;
    if (GetParent())
        updateCard();
}

// In an unknown group the card keeps its look.
void uiCard::updateCard()
{
    if (const uiCardProperty* look = CardConfig::GetCardProperty(m_group)) {
        putOn(*m_shadow, look->shadows);
        putOn(*m_surface, look->surface);
        putOn(*m_checkedLook, look->checked);
        putOn(*m_sweepMark, look->overlay);
        putOn(*m_glow, look->glowBox);
        SetSize(m_surface->GetGuiW(), m_surface->GetGuiH());
        for (GUI* layer : {m_surface, static_cast<GUI*>(m_checkedLook),
                           static_cast<GUI*>(m_sweepMark), static_cast<GUI*>(m_glow)})
            layer->SetReference(this, HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
        placeShadow(0);
    }
    showCode(TRUE);
    SetCheckedCard(m_checked, TRUE);
    SetCheckedMark(FALSE);
    SlowHideGlow(TRUE);
}

BOOL uiCard::SetCard(BYTE code)
{
    if (code > CARDINDEX_BACKFACES)
        return FALSE;
    m_code = code;
    showCode(FALSE);
    return TRUE;
}

void uiCard::showCode(BOOL silent)
{
    m_surface->GoAniFrame((m_code ? m_code : CARDINDEX_BACKFACES) - 1, silent, FALSE);
}

void uiCard::SetCheckedCard(BOOL checked, BOOL now)
{
    m_checked = checked;
    if (checked)
        m_checkedLook->SlowShow(now);
    else
        m_checkedLook->SlowHide(now);
}

void uiCard::SetCheckedMark(BOOL show)
{
    if (show)
        m_sweepMark->SlowShow(TRUE);
    else
        m_sweepMark->SlowHide(TRUE);
}

// Shown also after it has faded out.
void uiCard::ShowFace(BOOL show)
{
    m_surface->SetRender(TRUE, FALSE, FALSE);
    m_surface->SetAlpha(show ? 255 : 0, FALSE);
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

void uiCard::SmartMoveTo(const tagPOINT& place, UINT frames, BOOL after)
{
    if (!after)
        ClearPathPoint();
    const tagPOINT from = GetTarget();
    const tagPOINT way{place.x - from.x, place.y - from.y};
    if (way == tagPOINT{})
        return AppendPathPoint(0, 0); // it ends like any other slide
    frames = std::max(frames, 1u);
    const auto left = [frames](LONG length, UINT frame) {
        const double part = static_cast<double>(frames - frame) / frames;
        return static_cast<LONG>(std::lround(part * part * length));
    };
    for (UINT i = 1; i <= frames; ++i)
        AppendPathPoint(left(way.x, i - 1) - left(way.x, i), left(way.y, i - 1) - left(way.y, i));
}

void uiCard::PutTo(const tagPOINT& place)
{
    ClearPathPoint();
    SetStartPos(place);
    land();
}

void uiCard::SetFlyCard(UINT frames)
{
    constexpr LONG kHeight = 5;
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
    if (m_realCode)
        SetCard(*std::exchange(m_realCode, std::nullopt));
    m_frames = kSlideFrames;
}

void uiCard::OnAutoMoveFinish()
{
    land();
    SendChildCommand(GCMD_CARD_MOVED, 0, 0);
}

void uiCard::LeaveRow()
{
    SavePositionMark();
    ClearPathPoint();
    RemoveSelf(FALSE);
    ShowFace(TRUE);
}

void uiCard::SavePositionMark()
{
    if (!m_mark)
        m_mark = GetWorldPos();
}

void uiCard::ResetPositionMark()
{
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
