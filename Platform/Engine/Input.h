#pragma once

#include "Geometry.h"

#include <set>
#include <string>

namespace engine {

class Layer;

// One finger. Locations in the view: origin top left, y down; outside the window they are
// negative or beyond its size.
class Touch
{
public:
    Touch(Point location, Point previous) : m_location(location), m_previous(previous) {}
    Point location() const { return m_location; }
    Point previousLocation() const { return m_previous; }

private:
    Point m_location;
    Point m_previous;
};

using TouchSet = std::set<Touch*>;

class TouchReceiver
{
public:
    virtual ~TouchReceiver();
    virtual void touchesBegan(const TouchSet&) {}
    virtual void touchesMoved(const TouchSet&) {}
    virtual void touchesEnded(const TouchSet&) {}
    virtual void touchesCancelled(const TouchSet&) {}
};

enum Key : int {
    KeyBack = 4,
    KeyUp = 19,
    KeyDown = 20,
    KeyLeft = 21,
    KeyRight = 22,
    KeyCentre = 23,
    KeyEnter = 66,
    KeyMenu = 82,
};

class KeypadReceiver
{
public:
    virtual ~KeypadReceiver();
    // Every press comes as a key down; Back and Menu follow it with their own notice.
    virtual void onKeyDown(int, int /*modifier*/) {}
    virtual void onKeyUp(int, int /*modifier*/) {}
    virtual void onChar(int, int /*modifier*/) {}
    virtual void keyBackClicked() {}
    virtual void keyMenuClicked() {}
};

struct Acceleration
{
    double x = 0; // in g
    double y = 0;
    double z = 0;
    double timestamp = 0;
};

class AccelerometerReceiver
{
public:
    virtual ~AccelerometerReceiver();
    virtual void didAccelerate(const Acceleration&) {}
};

// Passes touches and keys to the layers that have registered for them, in the order of registering.
// Changes during a delivery take effect after it.
class Input
{
public:
    static void add(TouchReceiver* receiver);
    static void remove(TouchReceiver* receiver);
    static void add(KeypadReceiver* receiver);
    static void remove(KeypadReceiver* receiver);
    static void add(AccelerometerReceiver* receiver);
    static void remove(AccelerometerReceiver* receiver);

    // From now on only this layer gets touches and keys; Back and Menu reach it as ordinary keys. A
    // touch that has already begun elsewhere ends there, cancelled, as soon as the finger moves or
    // is lifted. Null: all layers again.
    static void setFront(Layer* layer);
    static bool hasFront();

    // The window calls these; tests and scripts may do so, too.
    enum class TouchPhase { Began, Moved, Ended, Cancelled };
    static void touch(TouchPhase phase, Point location);
    static void keyPressed(int code);
    static void keyReleased(int code);
    static void character(int code);
    static void accelerated(const Acceleration& sample);
};

// The text field that wants to hear the keyboard.
class TextInputDelegate
{
public:
    TextInputDelegate();
    TextInputDelegate(const TextInputDelegate&) = delete;
    TextInputDelegate& operator=(const TextInputDelegate&) = delete;
    virtual ~TextInputDelegate();

    // One delegate is attached at a time. Attaching asks canAttachWithIME of this one and
    // canDetachWithIME of the one attached before; false when either refuses.
    virtual bool attachWithIME();
    virtual bool detachWithIME();
    bool attached() const;

    virtual bool canAttachWithIME() { return false; }
    virtual bool canDetachWithIME() { return false; }
    virtual void didAttachWithIME() {}
    virtual void didDetachWithIME() {}
    // Only the attached delegate: typed bytes in UTF-8, Enter as "\n".
    virtual void insertText(const char* /*text*/, int /*length*/) {}
    virtual void deleteBackward() {}
    virtual const char* getContentText() { return ""; }
    // Where the next letter goes, in scene space.
    virtual Rect caret() const { return {}; }
    // Every living delegate, attached or not.
    virtual void keyboardWillShow(const Rect& /*keyboard*/) {}
    virtual void keyboardDidShow(const Rect& /*keyboard*/) {}
    virtual void keyboardWillHide(const Rect& /*keyboard*/) {}
    virtual void keyboardDidHide(const Rect& /*keyboard*/) {}
};

class TextInput
{
public:
    // Opening and closing raise the four notices.
    static void openKeyboard();
    static void closeKeyboard();
    static bool keyboardOpen();
    // The attached one, or null.
    static const TextInputDelegate* field();
    // What the window feeds in.
    static void type(const std::string& utf8);
    static void backspace();
};

} // namespace engine
