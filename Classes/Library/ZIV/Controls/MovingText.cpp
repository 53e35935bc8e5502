/*
 * Queues strings and sends each one out as a child text that moves, fades and is removed when it
 * reports the end of its way. OnUpdate makes an attempt whenever the delay timer isn't running and
 * something waits. A text without room is hidden in m_held and tried again before the next string
 * is taken, which keeps the order.
 */
#include "MovingText.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <utility>

namespace {

// GetOneTextUI gives this caption to its texts and OnCreate removes children by it, so both must
// use the same one.
constexpr const char* kCaption = "MovingText";

} // namespace

BOOL uiMovingText::PushOneText(const std::string& text)
{
    m_texts.push_back(text);
    return TRUE;
}

void uiMovingText::SetMoveFrame(LONG frames)
{
    m_frames = std::max(frames, 10);
}

// Texts that were on their way when the control left the tree stand still for ever.
BOOL uiMovingText::OnCreate(LONG /*parentW*/, LONG /*parentH*/)
{
    m_timer.Init(this);
    m_timer.StopTickCount();
    RemoveChildByCaption(kCaption, TRUE, TRUE);
    m_last = nullptr;
    m_held = nullptr;
    return TRUE;
}

BOOL uiMovingText::OnUpdate(FLOAT /*dt*/)
{
    if (!m_timer.IsRunning() && (m_held || !m_texts.empty())) {
        m_timer.StartTickCount(static_cast<LONG>(m_delay));
        StartToMoveOneTextUI();
    }
    return TRUE;
}

// The unique_ptr owns the text until AppendChild has succeeded, so a failure deletes it.
uiBMText* uiMovingText::GetOneTextUI()
{
    auto text = std::make_unique<uiBMText>();
    if (!text->Create(kCaption, 0, 0, this, nullptr) || !AppendChild(text.get(), 0, 0))
        return nullptr;
    return text.release();
}

BOOL uiMovingText::StartToMoveOneTextUI()
{
    uiBMText* text = std::exchange(m_held, nullptr);
    if (!text) {
        text = m_texts.empty() ? nullptr : GetOneTextUI();
        // The string is still in the queue here, so a text that couldn't be made is tried again
        // after the next delay.
        if (!text)
            return FALSE;
        text->SetFontSize(static_cast<UINT>(m_fontSize));
        text->SetLineLimit(m_lineLimit);
        text->SetTextColor(m_colour);
        text->SetHorzLayout(TEXT_CENTER);
        text->SetText(m_texts.front().c_str(), 0);
        m_texts.pop_front();
        // One that travels up or down would never show its ends.
        if (m_way.x == 0 && GetGuiW() > 0 && text->GetGuiW() > GetGuiW())
            text->SetDimensions({GetGuiW(), 0});
        text->SetCenter(this, 0, 0);
    }
    // CheckMovePos reads the start position and size, so the text must have its content and place
    // by now.
    const BOOL free = CheckMovePos(text);
    text->SetRender(free);
    if (!free) {
        m_held = text;
        return TRUE;
    }
    // With 400 frames and a fade of 100 the text waits 300 frames, then fades during the last 100.
    // A fade longer than the way is left out, as the unsigned difference would become huge.
    if (m_fadeOut <= m_frames)
        text->AutoFaceOut(static_cast<UINT>(m_fadeOut), static_cast<UINT>(m_frames - m_fadeOut),
                          FALSE, TRUE);
    const tagPOINT start = text->GetStartPos();
    text->AutoMoveTo(start.x + m_way.x, start.y + m_way.y, static_cast<UINT>(m_frames), 0);
    m_last = text;
    return TRUE;
}

namespace {

// Along one direction, in which the texts travel by way.
bool hasRoom(BYTE type, LONG way, LONG room, LONG last, LONG lastLength, LONG next, LONG nextLength)
{
    if (way == 0)
        return true;
    if (type == uiMovingText::DIS_POSITIONS)
        return std::abs(last - next) >= room;
    // Measures the gap between the facing edges. Going up, a last text at 60 with height 20 and a
    // next one at 100 leave 100 - 80 = 20; by positions it would be 40.
    return (way > 0 ? last - (next + nextLength) : next - (last + lastLength)) >= room;
}

} // namespace

BOOL uiMovingText::CheckMovePos(const uiBMText* text)
{
    if (!m_last || m_roomType > DIS_EDGES)
        return TRUE;
    if (!text)
        return FALSE;
    const tagPOINT last = m_last->GetStartPos(), next = text->GetStartPos();
    const tagSIZE lastSize = m_last->GetSize(), nextSize = text->GetSize();
    return hasRoom(m_roomType, m_way.x, m_room.x, last.x, lastSize.cx, next.x, nextSize.cx) &&
           hasRoom(m_roomType, m_way.y, m_room.y, last.y, lastSize.cy, next.y, nextSize.cy);
}

LRESULT uiMovingText::OnChildCommand(GUI* sender, UINT id, WPARAM /*wparam*/, LPARAM /*lparam*/)
{
    if (id != GCMD_MOVE_FINISHED || !sender->TestKindOf(uiBMText::GetThisClassInfo()))
        return 0;
    // Without a last text CheckMovePos lets the next one start, so a way shorter than the wanted
    // distance can't block the queue.
    if (sender == m_last)
        m_last = nullptr;
    RemoveChild(sender, TRUE);
    return 0;
}
