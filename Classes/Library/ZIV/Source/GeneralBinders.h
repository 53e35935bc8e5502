/*
 * Describes controls to the layout system in three steps: a table of attributes, a record type
 * built on that table, and a binder that joins the control to its record. An entry of a table has
 * the attribute's name, its default and mostly the setter through which the value reaches the
 * control; without a setter the value just stays in the record, for the binder to read. Binders
 * override only the steps in which their control differs, such as finding its parts or answering
 * the TV remote.
 */
#pragma once

#include "Buffer.h"
#include "ControlBinder.h"
#include "Crop.h"
#include "ListBox.h"
#include "MessageBox.h"
#include "MovingText.h"
#include "Number.h"
#include "PlayerFace.h"
#include "ScrollBar.h"
#include "TVKeyBinder.h"
#include "TurnClock.h"

// ---- Containers

inline constexpr std::tuple kBufferAttributes{
    attribute<"DisX">(LONG{0}, &uiBuffer::SetDistanceX),
    attribute<"DisY">(LONG{0}, &uiBuffer::SetDistanceY),
};
class CBufferCfg : public Record<CCfg, kBufferAttributes>
{
};
// Its children need "UnfixPos", or the layout puts them back.
class CCfgBuffer : public ControlBinder<uiBuffer, CBufferCfg>
{
public:
    // Both the buffer and the binder have an Arrange, so this one has to call the two itself.
    BOOL Arrange() override;
};

class CCropCfg : public Record<CCfg, kNoAttributes>
{
};
class CCfgCrop : public ControlBinder<uiCrop, CCropCfg>
{
protected:
    // Placing the control means ArrangeEx here, as it does for a plain container.
    void PlaceControl() override { ArrangeEx(); }
};

// ---- Numbers and texts

class CNumberCfg : public Record<CCfg, kNoAttributes>
{
};
// "Res" has the characters.
class CCfgNumber : public EmptyControlBinder<uiNumber, CNumberCfg>
{
protected:
    // Creates the control from "Res" before the shared set-up goes on.
    void SetUpControl() override;
};

// MoveWidth and MoveHeight are the two halves of one size. Each lambda reads the other half back
// and keeps it, so they can be set in either order: the defaults end as 0, -400 both ways. A plain
// setter for the pair would lose one of them.
inline constexpr std::tuple kMovingTextAttributes{
    attribute<"LineLimit">(UINT{512}, &uiMovingText::SetLineLimit),
    attribute<"TextColor">(WordValue{0xff0000ff}, &uiMovingText::SetTextColor),
    attribute<"FontName">("宋体", &uiMovingText::SetFontName),
    attribute<"FontSize">(LONG{16}, &uiMovingText::SetFontSize),
    attribute<"Delay">(WordValue{500}, &uiMovingText::SetDelay),
    attribute<"MoveWidth">(
        LONG{0},
        [](uiMovingText& text, LONG width) { text.SetMoveSize(width, text.GetMoveSize().cy); }),
    attribute<"MoveHeight">(
        LONG{-400},
        [](uiMovingText& text, LONG height) { text.SetMoveSize(text.GetMoveSize().cx, height); }),
    attribute<"MoveFrame">(LONG{400}, &uiMovingText::SetMoveFrame),
    // Every control has two attributes of these names, with other defaults. An update of the layout
    // changes those, never these.
    attribute<"FadeInFrame">(LONG{0}, &uiMovingText::SetMoveFadeInFrame),
    attribute<"FadeOutFrame">(LONG{100}, &uiMovingText::SetMoveFadeOutFrame),
    attribute<"DisX">(LONG{0}, &uiMovingText::SetDistanceX),
    attribute<"DisY">(LONG{0}, &uiMovingText::SetDistanceY),
    attribute<"DisType">(BYTE{uiMovingText::DIS_EDGES}, &uiMovingText::SetDisType),
};
class CMovingTextCfg : public Record<CCfg, kMovingTextAttributes>
{
};
// Needs no code of its own, because each attribute in the table has its setter.
class CCfgMovingText : public EmptyControlBinder<uiMovingText, CMovingTextCfg>
{
};

// ---- Controls with parts

inline constexpr std::tuple kClockAttributes{
    attribute<"EffectTime">(UINT{5}, &uiClock::SetEffectTime),
    attribute<"Effect">("", &uiClock::SetEffect),
};
class CClockCfg : public Record<CCfg, kClockAttributes>
{
};
// A layout has to give the clock's parts the keys that CreateChildren looks for, such as
// "KW_LEFT_NUM" and "KW_RIGHT_NUM".
class CCfgClock : public ControlBinder<uiClock, CClockCfg>
{
public:
    BOOL CreateChildren() override;
};

// OutTime goes through a lambda because SetOutTime wants a second argument, which is 0 for every
// box made from a layout.
inline constexpr std::tuple kMessageBoxAttributes{
    attribute<"ReverseCenter">(FALSE, &uiMessageBox::SetReverseCenter),
    attribute<"OutTime">(UINT{0},
                         [](uiMessageBox& box, UINT seconds) { box.SetOutTime(seconds, 0); }),
};
class CMessageBoxCfg : public Record<CCfg, kMessageBoxAttributes>
{
};
class CCfgMessageBox : public ControlBinder<uiMessageBox, CMessageBoxCfg>
{
public:
    BOOL CreateChildren() override;
    // Box and binder each handle commands of the children; this override passes every command to
    // both, the box first.
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;
};

// Line and page have no setter: the control takes them in one call together with the range, so
// applyRange reads them from the record. A new attribute without a setter needs the same care in
// CreateChildren and OnUpdateAttribute.
inline constexpr std::tuple kScrollBarAttributes{
    attribute<"ScrollLine">(LONG{1}),
    attribute<"ScrollPage">(LONG{10}),
    attribute<"Vertical">(FALSE, &uiScrollBar::SetVertical),
};
class CScrollBarCfg : public Record<CCfg, kScrollBarAttributes>
{
};
// The remote moves the thumb of this bar sideways only; up and down are left to TVKeyBinder.
class CCfgScrollBar : public TVKeyBinder<ControlBinder<uiScrollBar, CScrollBarCfg>>
{
public:
    BOOL OnUpdateAttribute(const std::string& name, BOOL arrange) override;
    BOOL CreateChildren() override;
    BOOL ArrangeChildren() override;

protected:
    // Steps of 20 in world coordinates, not in units of the scroll range.
    void OnKeyLeft() override { moveThumb(-20); }
    void OnKeyRight() override { moveThumb(20); }
    // Empty on purpose of the override: the OK key does nothing on the thumb.
    void OnKeyOK() override {}
    GUI* GetFocusGui() override { return GetThumb(); }

private:
    void applyRange();
    void moveThumb(LONG dx);
};

// The number of rows is no attribute. Once there are rows, ArrangeBinderEx has the list work out
// its size again after the layout has set it.
inline constexpr std::tuple kListBoxAttributes{
    attribute<"ResTop">("", &uiListBox::SetResTop),
    attribute<"ResCenter">("", &uiListBox::SetResCenter),
    attribute<"ResBottom">("", &uiListBox::SetResBottom),
    attribute<"DisX">(LONG{0}, &uiListBox::SetDistanceX),
    attribute<"DisY">(LONG{0}, &uiListBox::SetDistanceY),
};
class CListBoxCfg : public Record<CCfg, kListBoxAttributes>
{
};
// The TV remote walks along the rows and opens them.
class CCfgListBox : public TVKeyBinder<ControlBinder<uiListBox, CListBoxCfg>>
{
public:
    BOOL CreateChildren() override;
    BOOL ArrangeBinderEx() override;

protected:
    // The way in decides the first row: this one starts at the top, OnTVFocusFromBelow at the last
    // row.
    bool OnTVFocus() override;
    void OnTVFocusFromBelow() override;
    // At the first row, and for OnKeyDown at the last, the focus leaves the list instead of going
    // round to the other end.
    void OnKeyUp() override;
    void OnKeyDown() override;
    GUI* GetFocusGui() override;
};

inline constexpr std::tuple kPlayerFaceAttributes{
    attribute<"ElapseTime">(WordValue{1500}, &uiPlayerFace::SetElapseTime),
};
class CPlayerFaceCfg : public Record<CCfg, kPlayerFaceAttributes>
{
};
class CCfgPlayerFace : public ControlBinder<uiPlayerFace, CPlayerFaceCfg>
{
public:
    BOOL CreateChildren() override;

protected:
    // Returns the filled panel, or null when the panel, the face or one of the texts is missing;
    // then no text has been changed.
    GUI* FillInfoPanel() override;
};
