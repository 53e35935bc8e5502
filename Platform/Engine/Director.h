#pragma once

#include "Geometry.h"
#include "Node.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// An empty node that fills the window; its first child is the screen.
class Scene : public Node
{
public:
    Scene();
};

// The frame loop, the stack of scenes and the window.
class Director
{
public:
    static Director& instance();

    // Window. width and height in pixels, less on a small desktop; without GL everything works but
    // drawing. False when there is no display.
    enum class Display { Window, OffScreen, None };
    bool openWindow(int width, int height, Display display);
    // Also leaves every scene and forgets all settings: the next window starts afresh.
    void closeWindow();
    bool hasWindow() const;
    bool drawing() const; // a GL context is there
    Size windowSize() const;
    Point viewToScene(Point view) const { return {view.x, windowSize().height - view.y}; }
    // The running scene as it would be drawn now, as large as the player sees it: RGBA, rows from
    // the top. Empty without GL.
    std::vector<uint8_t> picture();
    // The same as a PNG file.
    bool savePicture(const std::string& file);
    // Off, for programs that only look at pictures now and then: frames pass faster.
    void setDrawsFrames(bool draws);
    void resetGraphics(); // after the context was lost

    // Scenes. The change takes effect in the next frame, so the handler that asks for it may go
    // on using the scene it leaves. The last scene can't be popped; null changes nothing.
    void runScene(Scene* scene);
    void replaceScene(Scene* scene);
    void pushScene(Scene* scene);
    void popScene();
    Scene* runningScene() const;

    // Stands above every scene for as long as the window is open; null before.
    Node* overlay() const;

    // Loop. end lets the current handler finish.
    void setFrameInterval(double seconds);
    // Actions and updates stand still. The frame hook goes on, so connections stay alive.
    void pause();
    void resume();
    bool paused() const;
    void end();
    bool ended() const;

    // Runs in each frame after the input and before the updates, on the main thread.
    void setFrameHook(std::function<void()> hook);

    // One frame: input, updates, actions, drawing, release pool.
    void frame(float dt);
    uint32_t frameCount() const { return m_frameCount; } // this one included
    double time() const { return m_time; }               // seconds of all frames, this one included
    // Runs frames at the frame interval until end is called, or for so many frames.
    void run(int frames = 0);

    // Drops font data and every texture that only the caches hold.
    void purgeCachedData();

private:
    Director();
    void showNextScene();
    void drawScene();
    void goToBackground();
    void comeToForeground();

    struct State;
    std::unique_ptr<State> m_state;
    uint32_t m_frameCount = 0;
    double m_time = 0;
};

} // namespace engine
