/*
 * Passes touches, keys, characters, accelerometer samples and typed text on to whoever listens.
 * Touches and keys go to the lists of receivers, unless a front layer is set, which then gets them
 * alone; accelerometer samples go to their list in either case. Typed text takes another way, to
 * the one delegate that is attached. Receivers are held by plain pointers, so their destructors
 * take them out of the lists and clear the front layer or the attached delegate.
 */
#include "Input.h"

#include "Layer.h"
#include "ReceiverList.h"

namespace engine {

namespace {

// Never destroyed: layers may still leave while the program ends.
template <class Receiver> ReceiverList<Receiver>& receivers()
{
    // One list for each type of receiver, made at first use.
    static auto& list = *new ReceiverList<Receiver>;
    return list;
}

Layer* frontLayer = nullptr;

TextInputDelegate* attachedDelegate = nullptr;
bool keyboardIsOpen = false;

// Goes to the list of all delegates, which they join when constructed, not just to the attached
// one.
void tellKeyboard(void (TextInputDelegate::*notice)(const Rect&))
{
    // The keyboard of a desktop covers no part of the window.
    receivers<TextInputDelegate>().deliver(
        [notice](TextInputDelegate& delegate) { (delegate.*notice)({}); });
}

} // namespace

TouchReceiver::~TouchReceiver()
{
    receivers<TouchReceiver>().forget(this);
    // The Layer part is already gone by now, so the pointer is only compared and dropped.
    if (frontLayer == this)
        frontLayer = nullptr;
}

KeypadReceiver::~KeypadReceiver()
{
    receivers<KeypadReceiver>().forget(this);
}

AccelerometerReceiver::~AccelerometerReceiver()
{
    receivers<AccelerometerReceiver>().forget(this);
}

void Input::add(TouchReceiver* receiver)
{
    receivers<TouchReceiver>().add(receiver);
}

void Input::remove(TouchReceiver* receiver)
{
    receivers<TouchReceiver>().remove(receiver);
}

void Input::add(KeypadReceiver* receiver)
{
    receivers<KeypadReceiver>().add(receiver);
}

void Input::remove(KeypadReceiver* receiver)
{
    receivers<KeypadReceiver>().remove(receiver);
}

void Input::add(AccelerometerReceiver* receiver)
{
    receivers<AccelerometerReceiver>().add(receiver);
}

void Input::remove(AccelerometerReceiver* receiver)
{
    receivers<AccelerometerReceiver>().remove(receiver);
}

void Input::setFront(Layer* layer)
{
    frontLayer = layer;
}

bool Input::hasFront()
{
    return frontLayer != nullptr;
}

void Input::touch(TouchPhase phase, Point location)
{
    // Kept between calls, for one touch at a time: where it was last, and who it belongs to. Began
    // sets all three anew.
    static Point previous;
    static bool beganInFront = false, isTakenAway = false;
    if (phase == TouchPhase::Began) {
        previous = location;
        beganInFront = frontLayer != nullptr;
        isTakenAway = false;
    }
    if (isTakenAway)
        return;
    // A front layer that appears during a touch takes it from the others. They get Cancelled in
    // place of the next event, and the rest is dropped until another Began. If Began, setFront,
    // Moved, Ended come in, the receivers see Began and Cancelled.
    if (!beganInFront && frontLayer) {
        phase = TouchPhase::Cancelled;
        isTakenAway = true;
    }
    // For Began, previous was just set to location, so the touch starts without any movement. The
    // touch lives only for this call, so receivers mustn't keep its pointer.
    Touch touch(location, std::exchange(previous, location));
    const TouchSet touches{&touch};
    const auto tell = [&](TouchReceiver& receiver) {
        switch (phase) {
        case TouchPhase::Began:
            return receiver.touchesBegan(touches);
        case TouchPhase::Moved:
            return receiver.touchesMoved(touches);
        case TouchPhase::Ended:
            return receiver.touchesEnded(touches);
        case TouchPhase::Cancelled:
            return receiver.touchesCancelled(touches);
        }
    };
    // A touch that began in front stays there: once the front layer has gone, its remaining events
    // reach nobody.
    if (!beganInFront)
        receivers<TouchReceiver>().deliver(tell);
    else if (frontLayer)
        tell(*frontLayer);
}

void Input::keyPressed(int code)
{
    // The front layer gets the plain key only; the notices for back and menu below are not sent to
    // it from here.
    if (frontLayer)
        return frontLayer->onKeyDown(code, 0);
    auto& keypads = receivers<KeypadReceiver>();
    keypads.deliver([code](KeypadReceiver& receiver) { receiver.onKeyDown(code, 0); });
    // Sent after every receiver had onKeyDown, and still to the list if one of them has just set a
    // front layer.
    if (code == KeyBack)
        keypads.deliver([](KeypadReceiver& receiver) { receiver.keyBackClicked(); });
    if (code == KeyMenu)
        keypads.deliver([](KeypadReceiver& receiver) { receiver.keyMenuClicked(); });
}

void Input::keyReleased(int code)
{
    if (frontLayer)
        return frontLayer->onKeyUp(code, 0);
    receivers<KeypadReceiver>().deliver(
        [code](KeypadReceiver& receiver) { receiver.onKeyUp(code, 0); });
}

void Input::character(int code)
{
    if (frontLayer)
        return frontLayer->onChar(code, 0);
    receivers<KeypadReceiver>().deliver(
        [code](KeypadReceiver& receiver) { receiver.onChar(code, 0); });
}

void Input::accelerated(const Acceleration& sample)
{
    receivers<AccelerometerReceiver>().deliver(
        [&sample](AccelerometerReceiver& receiver) { receiver.didAccelerate(sample); });
}

// ---- Text

TextInputDelegate::TextInputDelegate()
{
    receivers<TextInputDelegate>().add(this);
}

TextInputDelegate::~TextInputDelegate()
{
    receivers<TextInputDelegate>().forget(this);
    // The delegate goes without being asked or told, so one that needs didDetachWithIME must
    // detach before it is destroyed.
    if (attachedDelegate == this)
        attachedDelegate = nullptr;
}

bool TextInputDelegate::attached() const
{
    return attachedDelegate == this;
}

bool TextInputDelegate::attachWithIME()
{
    if (attached())
        return true;
    if (!canAttachWithIME())
        return false;
    // Both sides are asked before anything changes, so a refusal leaves the old field attached.
    if (attachedDelegate && !attachedDelegate->canDetachWithIME())
        return false;
    // The pointer moves before the notices: while the old field hears that it is detached,
    // attached() is already false for it and true for the new one.
    if (TextInputDelegate* before = std::exchange(attachedDelegate, this))
        before->didDetachWithIME();
    didAttachWithIME();
    return true;
}

bool TextInputDelegate::detachWithIME()
{
    if (!attached() || !canDetachWithIME())
        return false;
    // Cleared before the notice, so a field attached from inside didDetachWithIME stays attached.
    attachedDelegate = nullptr;
    didDetachWithIME();
    return true;
}

// Also when it is open already: the field that listens now has a say in what kind it is.
void TextInput::openKeyboard()
{
    tellKeyboard(&TextInputDelegate::keyboardWillShow);
    // Changes between the two notices, so at the first opening keyboardOpen() is still false in
    // keyboardWillShow and true in keyboardDidShow.
    keyboardIsOpen = true;
    tellKeyboard(&TextInputDelegate::keyboardDidShow);
}

void TextInput::closeKeyboard()
{
    // Unlike opening, closing twice sends its notices once.
    if (!keyboardIsOpen)
        return;
    tellKeyboard(&TextInputDelegate::keyboardWillHide);
    keyboardIsOpen = false;
    tellKeyboard(&TextInputDelegate::keyboardDidHide);
}

bool TextInput::keyboardOpen()
{
    return keyboardIsOpen;
}

const TextInputDelegate* TextInput::field()
{
    return attachedDelegate;
}

void TextInput::type(const std::string& utf8)
{
    // Without an attached field the text is lost. The length is in bytes, so "é" counts as 2.
    if (attachedDelegate)
        attachedDelegate->insertText(utf8.c_str(), static_cast<int>(utf8.size()));
}

void TextInput::backspace()
{
    if (attachedDelegate)
        attachedDelegate->deleteBackward();
}

} // namespace engine
