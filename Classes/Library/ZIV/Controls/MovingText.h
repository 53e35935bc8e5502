#pragma once

#include "BMText.h"
#include "ControlInterfaces.h"
#include "Part.h"
#include "TickTimer.h"

#include <deque>
#include <string>

// Texts that start in its middle one after the other, travel and fade away at the end. Each waits
// until the one before has made room.
class uiMovingText : public GUI, public IMovingText
{
    GUI_CLASS(uiMovingText, GUI)
public:
    BOOL PushOneText(const std::string& text) override;
    // What happens by itself after each delay: the next text starts, or waits until it has room.
    // FALSE without one.
    BOOL StartToMoveOneTextUI();
    // Whether the last text has made room for this one.
    BOOL CheckMovePos(const uiBMText* text);
    // Makes an empty text below this control.
    uiBMText* GetOneTextUI();

    // ---- All for the texts that start from now on.

    void SetLineLimit(UINT characters) { m_lineLimit = characters; }
    void SetTextColor(DWORD colour) { m_colour = colour; }
    void SetFontName(const char*) {} // there is one bitmap font
    void SetFontSize(LONG size) { m_fontSize = size; }
    void SetDelay(UINT ms) { m_delay = ms; } // between two starts
    void SetMoveSize(LONG width, LONG height) { m_way = {width, height}; }
    tagSIZE GetMoveSize() const { return {m_way.x, m_way.y}; }
    void SetMoveFrame(LONG frames);                             // at least 10
    void SetMoveFadeInFrame(LONG frames) { m_fadeIn = frames; } // kept only
    LONG GetMoveFadeInFrame() const { return m_fadeIn; }
    void SetMoveFadeOutFrame(LONG frames) { m_fadeOut = frames; } // the last ones of the way
    LONG GetMoveFadeOutFrame() const { return m_fadeOut; }
    // How far ahead the text before must be until the next one starts.
    void SetDistanceX(LONG distance) { m_room.x = distance; }
    void SetDistanceY(LONG distance) { m_room.y = distance; }
    enum DistanceType : BYTE { DIS_POSITIONS = 0, DIS_EDGES = 1 }; // others: no room is needed
    void SetDisType(BYTE type) { m_roomType = type; }

    BOOL OnCreate(LONG parentW, LONG parentH) override;
    BOOL OnUpdate(FLOAT dt) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

private:
    std::deque<std::string> m_texts; // that wait
    Part<uiBMText> m_last;           // that started, while it travels
    Part<uiBMText> m_held;           // made, but without room yet
    CTickTimer m_timer;
    UINT m_lineLimit = 512;
    DWORD m_colour = 0xffffffff;
    LONG m_fontSize = 16;
    UINT m_delay = 500;
    tagPOINT m_way{0, -400};
    LONG m_frames = 400;
    LONG m_fadeIn = 0;
    LONG m_fadeOut = 100;
    tagPOINT m_room;
    BYTE m_roomType = DIS_EDGES;
};
