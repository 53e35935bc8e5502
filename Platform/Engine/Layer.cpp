/*
 * Registers a layer with Input for touches, keys and shakes while it is in the running scene. The
 * setters store a switch and apply it at once; onEnter applies the stored ones, and onExit
 * withdraws without clearing them.
 */
#include "Layer.h"

#include "Director.h"

namespace engine {

bool Layer::initLayer()
{
    setContentSize(Director::instance().windowSize());
    return true;
}

void Layer::setTouchEnabled(bool on)
{
    m_touch = on;
    listen<TouchReceiver>(on);
}

void Layer::setKeypadEnabled(bool on)
{
    m_keypad = on;
    listen<KeypadReceiver>(on);
}

void Layer::setAccelerometerEnabled(bool on)
{
    m_accelerometer = on;
    listen<AccelerometerReceiver>(on);
}

template <class Receiver> void Layer::listen(bool on)
{
    // Outside the running scene even a layer that is switched on lands in remove; onEnter
    // registers it later.
    if (on && running())
        Input::add(static_cast<Receiver*>(this));
    else
        Input::remove(static_cast<Receiver*>(this));
}

void Layer::onEnter()
{
    Node::onEnter();
    listen<TouchReceiver>(m_touch);
    listen<KeypadReceiver>(m_keypad);
    listen<AccelerometerReceiver>(m_accelerometer);
}

void Layer::onExit()
{
    listen<TouchReceiver>(false);
    listen<KeypadReceiver>(false);
    listen<AccelerometerReceiver>(false);
    Node::onExit();
}

} // namespace engine
