/*
 * Draws one tile as a stack of child pictures, and moves or fades it on request. The record in
 * m_mah and the two hint flags decide its look: the setters change them and then call show() or
 * tint(), which work out frames, visibility and colour anew. UpdateTiles() gives the pictures the
 * animations and places of the present gather. Moves go through the three overridden Auto...MoveTo
 * methods, so that m_nMoveID and m_ptTarget belong to the latest one and StopMoving() can finish
 * it.
 */
#include "MahUI.h"

namespace {

// A joker value of 100 plays the mark's animation; other values choose a still frame.
constexpr BYTE kPlayingMark = 100;

} // namespace

// ---- The picture

BOOL MahUI::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    for (Layer layer : {BODY, FACE, JOKER})
        addLayer(layer);
    return TRUE;
}

// The picture is hidden until there is a tile to show.
void MahUI::addLayer(Layer layer)
{
    constexpr const char* kCaptions[] = {"麻将子", "花牌", "财神", "不可选牌"};
    if (m_layers[layer])
        return;
    auto* picture = new GUI;
    picture->Create(kCaptions[layer], 0, 0, this, nullptr);
    picture->SetCapture(FALSE);
    picture->SetVisible(FALSE);
    AppendChild(picture, 0, 0);
    m_layers[layer] = picture;
}

BOOL MahUI::SetMah(const TMAH_C& mah)
{
    m_mah = mah;
    // The own hand shows its tiles from the front, even while their faces aren't known.
    if (GetGatherID() == GATHER_OWN_HAND && isBack())
        m_mah.mah = GetMahVal("MV_FACE");
    m_bHintExist = m_bHintAlready4 = false;
    // A new tile doesn't go on with the fade of the one before.
    for (GUI* picture : m_layers)
        if (picture && picture->IsVisible())
            picture->SetRender(TRUE);
    show();
    return GetGather() != nullptr;
}

// The appearance has changed.
BOOL MahUI::UpdateTiles()
{
    const tagMahGatherConfig* gather = GetGather();
    if (!gather || !m_layers[BODY])
        return FALSE;
    const tagMahConfig& look = gather->mah;
    if (!look.disabledMark.empty())
        addLayer(MARK);
    // Both lists follow the order of the Layer enum, since the loop uses one index for layers,
    // animations and places.
    const std::string* const animations[] = {&look.block, &look.face, &look.joker,
                                             &look.disabledMark};
    const POINT places[] = {{}, look.faceOffset, look.jokerOffset, look.disabledOffset};
    SetSize(look.blockWidth, look.blockHeight);
    for (size_t i = 0; i < LAYERS; ++i) {
        if (!m_layers[i])
            continue;
        m_layers[i]->ChangeAnimate(*animations[i]);
        m_layers[i]->SetStartPos(places[i]);
    }
    show();
    return TRUE;
}

// Shows what a new tile with this record would show.
void MahUI::show()
{
    const tagMahGatherConfig* gather = GetGather();
    const bool back = isBack();
    const bool disabled = m_mah.disabled != 0;
    SetCapture(!back && !disabled); // also without a picture
    // Negative for a code without a face. The pictures then stay, though the touch setting above
    // has already changed.
    const LONG face = MahUIAniFrame(m_mah);
    if (!gather || !m_layers[BODY] || face < 0)
        return;
    const bool ownPicture = disabled && gather->mah.setCount > 1;
    SetCaption(MahUIName(m_mah).c_str());
    // Front is 0 and back is 1, plus 2 when there are disabled pictures: a disabled tile face down
    // gets 1 + 2 = 3.
    showLayer(BODY, true, (back ? 1 : 0) + (ownPicture ? 2 : 0));
    showLayer(FACE, !back, face + (ownPicture ? gather->mah.pieceCount : 0));
    showLayer(MARK, !back && disabled && !gather->mah.disabledMark.empty(), 0);
    showJoker();
    tint();
}

// A layer that was hidden comes back at full opacity, one that is fading goes on.
void MahUI::showLayer(Layer layer, bool shown, LONG frame)
{
    GUI* picture = m_layers[layer];
    if (!picture)
        return;
    if (picture->IsVisible() != shown)
        picture->SetRender(shown);
    if (shown)
        picture->GoAniFrame(frame, TRUE, FALSE);
}

void MahUI::showJoker()
{
    GUI& mark = *m_layers[JOKER];
    const bool shown = IsJoker() && !isBack();
    const bool plays = shown && m_mah.joker == kPlayingMark;
    if (mark.IsAniPlaying() && !plays)
        mark.StopAni(FALSE);
    // Joker values count from 1 and frames from 0, so 3 shows frame 2. A value above the number of
    // frames falls back to frame 0. For 0 the result would be -1, but then the layer is hidden and
    // the frame isn't used.
    const bool hasFrame = m_mah.joker <= mark.GetAniFrameTotal();
    showLayer(JOKER, shown, plays || !hasFrame ? 0 : m_mah.joker - 1);
    if (plays && !mark.IsAniPlaying())
        mark.PlayAni(-1, 1, TRUE, FALSE);
}

// The strongest reason counts. Tiles face down have none.
BOOL MahUI::tint()
{
    constexpr DWORD kNone = 0xffffff;
    const tagMahGroupConfig* group = GetGroup();
    if (!group || !m_layers[BODY])
        return FALSE;
    const bool grey = m_mah.disabled && GetGather() && GetGather()->mah.disabledMark.empty();
    // The first match wins: a disabled tile with both hints shows colourAlready4, and its grey
    // comes back once that hint ends.
    const DWORD colour = isBack()          ? kNone
                         : m_bHintAlready4 ? group->colourAlready4
                         : grey            ? group->colourDisable
                         : m_bHintExist    ? group->colourExist
                                           : kNone;
    for (Layer layer : {BODY, FACE, JOKER})
        m_layers[layer]->SetColor(colour);
    return TRUE;
}

BOOL MahUI::SetDisable(BOOL disabled)
{
    m_mah.disabled = disabled != 0;
    show();
    return GetGroup() != nullptr;
}

BOOL MahUI::SetJoker(BYTE joker)
{
    if (!GetGather())
        return FALSE;
    m_mah.joker = joker;
    show();
    return TRUE;
}

BOOL MahUI::SetHintExist(BOOL show)
{
    m_bHintExist = show != 0;
    return tint();
}

BOOL MahUI::SetHintAlready4(BOOL show)
{
    m_bHintAlready4 = show != 0;
    return tint();
}

LONG MahUI::GetDisWidth() const
{
    const tagMahGatherConfig* gather = GetGather();
    return gather ? gather->disWidth : 0;
}

LONG MahUI::GetDisHeight() const
{
    const tagMahGatherConfig* gather = GetGather();
    return gather ? gather->disHeight : 0;
}

// ---- Flights

UINT MahUI::FlyMah(UINT frames, LONG rise, LONG fade, UINT delay)
{
    // Ends a running move first, so that GetStartPos() gives the place it led to and not a point
    // on the way. With that place at y 100 and a rise of 30, the tile starts at y 70 and slows
    // down towards 100.
    StopMoving();
    FadeMah(frames, fade, delay);
    if (fade < 0)
        showLayer(JOKER, false, 0);
    const POINT place = GetStartPos();
    SetStartPos(place.x, place.y - rise);
    return AutoSlowDownMoveTo(place.x, place.y, frames, delay);
}

UINT MahUI::FlyMah(UINT frames, const POINT& target, UINT delay)
{
    if (!GetParent())
        return 0;
    // A move under way isn't finished here but replaced, so the flight begins where the tile is at
    // this moment.
    const POINT end = GetSprite()->worldToStart(target);
    const POINT from = GetStartPos();
    return AutoMoveTo(end.x + from.x, end.y + from.y, frames, delay);
}

void MahUI::FadeMah(UINT frames, LONG fade, UINT delay)
{
    SetRender(TRUE);
    show();
    if (fade == 0)
        return;
    for (GUI* picture : m_layers) {
        if (!picture || !picture->IsVisible())
            continue;
        picture->SetRender(TRUE); // an earlier fade would hide it in the end
        if (fade > 0) {
            picture->SetAlpha(0, FALSE);
            picture->AutoFaceIn(frames, delay, FALSE, TRUE);
        } else {
            picture->AutoFaceOut(frames, delay, FALSE, TRUE);
        }
    }
}

void MahUI::replaceMove(LONG x, LONG y)
{
    // The old action has to end before the new one starts, or both would move the tile.
    StopAction(m_nMoveID);
    m_ptTarget = {x, y};
}

UINT MahUI::AutoMoveTo(LONG x, LONG y, UINT frames, UINT delay)
{
    replaceMove(x, y);
    return m_nMoveID = GUI::AutoMoveTo(x, y, frames, delay);
}

UINT MahUI::AutoSpeedUpMoveTo(LONG x, LONG y, UINT frames, UINT delay)
{
    replaceMove(x, y);
    return m_nMoveID = GUI::AutoSpeedUpMoveTo(x, y, frames, delay);
}

UINT MahUI::AutoSlowDownMoveTo(LONG x, LONG y, UINT frames, UINT delay)
{
    replaceMove(x, y);
    return m_nMoveID = GUI::AutoSlowDownMoveTo(x, y, frames, delay);
}

BOOL MahUI::StopMoving()
{
    if (m_nMoveID == kNoAction)
        return FALSE;
    StopAction(std::exchange(m_nMoveID, kNoAction));
    SetStartPos(m_ptTarget);
    return TRUE;
}

LRESULT MahUI::OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam)
{
    // The pictures fade at the same time. Passing on only the end of the body's fade gives the
    // listener one command instead of one for each picture.
    if (sender == m_layers[BODY] && id == GCMD_FADE_FINISHED)
        SendChildCommand(id, wparam, lparam);
    return 0;
}

void MahUI::Recycle()
{
    m_mah.reset();
    m_bHintExist = m_bHintAlready4 = false;
    m_nMoveID = kNoAction;
    SetDragDrop(FALSE);
    SetScale(1);
    SetRotation(0);
    SetRender(TRUE);
    // Once hidden, a picture that the next tile needs counts as one coming back, so showLayer()
    // gives it full opacity again.
    for (GUI* picture : m_layers)
        if (picture)
            picture->SetRender(FALSE);
}
