#pragma once

#include "Input.h"
#include "Node.h"

namespace engine {

// A node as large as the window that takes touches, keys and shakes. Each of them can be switched
// on; the layer then gets them while it is in the running scene.
class Layer : public Node, public TouchReceiver, public KeypadReceiver, public AccelerometerReceiver
{
public:
    virtual bool initLayer();

    void setTouchEnabled(bool on);
    void setKeypadEnabled(bool on);
    void setAccelerometerEnabled(bool on);

    void onEnter() override;
    void onExit() override;

private:
    template <class Receiver> void listen(bool on);

    bool m_touch = false;
    bool m_keypad = false;
    bool m_accelerometer = false;
};

} // namespace engine
