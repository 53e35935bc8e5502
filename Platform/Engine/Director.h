#pragma once

#include "Geometry.h"
#include "Node.h"

#include <string>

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

    // Window. width and height in pixels; without GL everything works but drawing.
    enum class Display { Window, OffScreen, None };
    bool openWindow(int width, int height, Display display);
    void closeWindow();
    bool hasWindow() const;
    bool drawing() const; // a GL context is there
    Size windowSize() const;
    float contentScale() const { return 1.0f; }
    Point viewToScene(Point view) const { return {view.x, windowSize().height - view.y}; }
    // Whole window as drawn last, rows from the top, RGBA. Empty without GL.
    bool savePicture(const std::string& file);
    void resetGraphics(); // after the context was lost

    // Scenes. The change takes effect in the next frame, so the handler that asks for it may go
    // on using the scene it leaves. Popping the last scene ends the game.
    void runScene(Scene* scene);
    void replaceScene(Scene* scene);
    void pushScene(Scene* scene);
    void popScene();
    Scene* runningScene() const;

    // Loop. end lets the current handler finish.
    void setFrameInterval(double seconds);
    void pause();
    void resume();
    bool paused() const;
    void end();
    bool ended() const;

    // One frame: input, actions, updates, drawing, release pool.
    void frame(float dt);
    // Runs frames at the frame interval until end is called, or for so many frames.
    void run(int frames = 0);

    // Drops font data and every texture that only the caches hold.
    void purgeCachedData();

private:
    Director();
    ~Director();
    struct State;
    State* m_state;
};

} // namespace engine
