/*
 * Owns the window, the stack of scenes and the frame loop. The calls that change scenes only touch
 * the stack; at the start of the next frame its top is compared with the running scene, and only
 * then is one left and the other entered. After that a frame delivers events, calls the hook,
 * updates, draws and drains the release pool, in this order. Closing the window runs the same
 * scene change with an empty stack and then puts a fresh state in place of the old one.
 */
#include "Director.h"

#include "Application.h"
#include "BitmapLabel.h"
#include "Font.h"
#include "Gl.h"
#include "Log.h"
#include "Scheduler.h"
#include "Texture.h"
#include "Window.h"

#include <SDL_image.h>

#include <algorithm>
#include <chrono>
#include <thread>
#include <utility>

namespace engine {

namespace {

// After a long halt the game goes on where it was instead of jumping ahead.
constexpr double kLongestStep = 0.1;

} // namespace

// All that closeWindow forgets with a single assignment. The frame count and the time are members
// of Director instead, and go on counting from one window to the next.
struct Director::State
{
    Size size;
    std::unique_ptr<Window> window; // null without GL

    std::vector<Ref<Scene>> scenes; // the last is to be shown
    Ref<Scene> running;             // is shown, perhaps for the last frame
    Ref<Node> overlay;              // null while no window is open

    std::function<void()> frameHook;
    double interval = 1.0 / 60;
    bool isPaused = false;
    bool inBackground = false;
    bool drawsFrames = true;
    bool hasEnded = false;
};

Scene::Scene()
{
    // Taken once: a scene made before openWindow doesn't learn the size set there.
    setContentSize(Director::instance().windowSize());
}

Director::Director() : m_state(new State) {}

// Never destroyed: nodes may still ask for it while the program ends.
Director& Director::instance()
{
    static Director& director = *new Director;
    return director;
}

// ---- Window

bool Director::openWindow(int width, int height, Display display)
{
    // This resets the frame interval, the hook and the other settings too, so they have to be set
    // after the window is opened.
    closeWindow();
    m_state->size = {static_cast<float>(width), static_cast<float>(height)};
    if (display != Display::None) {
        m_state->window = Window::open(width, height, display == Display::OffScreen);
        // No overlay exists yet, so hasWindow stays false after a failure.
        if (!m_state->window)
            return false;
        m_state->size = m_state->window->size();
    }
    // The overlay has no parent to pass these calls on, so it is entered here and left by
    // closeWindow.
    m_state->overlay = Ref<Node>::adopt(new Node);
    m_state->overlay->onEnter();
    return true;
}

void Director::closeWindow()
{
    // With an empty stack showNextScene leaves the running scene and enters none.
    m_state->scenes.clear();
    showNextScene();
    // Taken out of the state first, so that children which ask for the overlay while they leave
    // find null.
    if (const Ref<Node> overlay = std::exchange(m_state->overlay, {})) {
        overlay->onExit();
        overlay->cleanUp();
    }
    // What the pool still holds is released while the window exists; the assignment after it
    // destroys the window.
    ReleasePool::drain();
    *m_state = {};
}

bool Director::hasWindow() const
{
    // The overlay tells, not the window, because Display::None opens without one.
    return m_state->overlay.get() != nullptr;
}

bool Director::drawing() const
{
    return m_state->window != nullptr;
}

Size Director::windowSize() const
{
    return m_state->size;
}

std::vector<uint8_t> Director::picture()
{
    if (!drawing())
        return {};
    // Drawn anew but not presented, so the picture has the latest changes even when frames aren't
    // drawn.
    drawScene();
    return m_state->window->picture();
}

bool Director::savePicture(const std::string& file)
{
    std::vector<uint8_t> pixels = picture();
    if (pixels.empty())
        return false;
    const Rect shown = m_state->window->shown();
    const int width = static_cast<int>(shown.width);
    // The surface borrows the pixels instead of copying them, so the vector must outlive it. A row
    // is width * 4 bytes without padding.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, static_cast<int>(shown.height), 32,
                                           width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool saved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    if (!saved)
        log("can't write the picture " + file + ": " + SDL_GetError());
    SDL_FreeSurface(surface);
    return saved;
}

void Director::resetGraphics()
{
    if (drawing())
        gl::openContext();
}

// ---- Scenes

void Director::runScene(Scene* scene)
{
    const Ref<Scene> next(scene); // which may be on the stack
    // The scene on show survives this, as State::running holds it until the next frame.
    if (scene)
        m_state->scenes.clear();
    pushScene(scene);
}

void Director::replaceScene(Scene* scene)
{
    const Ref<Scene> next(scene); // which may be the one that is replaced
    if (scene && !m_state->scenes.empty())
        m_state->scenes.pop_back();
    pushScene(scene);
}

void Director::pushScene(Scene* scene)
{
    if (scene)
        m_state->scenes.push_back(scene);
}

void Director::popScene()
{
    // The check keeps one scene on the stack; only closeWindow leaves it empty.
    if (m_state->scenes.size() > 1)
        m_state->scenes.pop_back();
}

Scene* Director::runningScene() const
{
    return m_state->running.get();
}

Node* Director::overlay() const
{
    return m_state->overlay.get();
}

// The scene that is left and no longer waits on the stack is gone before the next one enters.
void Director::showNextScene()
{
    // Only the top at this moment counts. When a scene is pushed and replaced within one frame, it
    // never enters.
    const Ref<Scene> next = m_state->scenes.empty() ? Ref<Scene>() : m_state->scenes.back();
    if (next.get() == runningScene())
        return;
    if (Ref<Scene> old = m_state->running) {
        old->onExit();
        // A scene that waits under another one only exits; without cleanUp it can enter again
        // later.
        if (std::ranges::find(m_state->scenes, old.get(), &Ref<Scene>::get) ==
            m_state->scenes.end())
            old->cleanUp();
        m_state->running = {};
    }
    if (!next)
        return;
    // Set before onEnter, so that a scene which asks for the running scene while entering finds
    // itself.
    m_state->running = next;
    next->onEnter();
    next->onEnterTransitionDidFinish();
}

// ---- Loop

void Director::setFrameInterval(double seconds)
{
    m_state->interval = seconds;
}

void Director::pause()
{
    m_state->isPaused = true;
}

void Director::resume()
{
    m_state->isPaused = false;
}

bool Director::paused() const
{
    return m_state->isPaused;
}

void Director::end()
{
    // Stays set until closeWindow makes a fresh state; until then run returns at once.
    m_state->hasEnded = true;
}

bool Director::ended() const
{
    return m_state->hasEnded;
}

void Director::setFrameHook(std::function<void()> hook)
{
    m_state->frameHook = std::move(hook);
}

void Director::goToBackground()
{
    // The exchange gives the former value, so repeated notices reach the application once.
    if (!std::exchange(m_state->inBackground, true) && Application::instance())
        Application::instance()->applicationDidEnterBackground();
}

void Director::comeToForeground()
{
    if (std::exchange(m_state->inBackground, false) && Application::instance())
        Application::instance()->applicationWillEnterForeground();
}

void Director::setDrawsFrames(bool draws)
{
    m_state->drawsFrames = draws;
}

void Director::drawScene()
{
    gl::beginFrame(m_state->size, m_state->window ? m_state->window->shown() : Rect());
    if (const Ref<Scene> scene = m_state->running)
        scene->visit();
    if (const Ref<Node> overlay = m_state->overlay)
        overlay->visit();
    gl::flush();
}

void Director::frame(float dt)
{
    // Counted before anything else runs, so all handlers of this frame see it included. The time
    // also grows while the game is paused.
    ++m_frameCount;
    m_time += dt;
    showNextScene();
    if (m_state->window) {
        // Each notice but Shown sends the game to the background, and Closed ends the loop as
        // well.
        m_state->window->deliverEvents([this](Window::Notice notice) {
            if (notice == Window::Notice::Shown)
                return comeToForeground();
            goToBackground();
            if (notice == Window::Notice::Closed)
                end();
        });
    }
    // Called through a copy, so the hook may set another one without destroying the function that
    // is running.
    if (const auto hook = m_state->frameHook)
        hook();
    if (!paused()) {
        // Actions run after the updates: an update may change the picture of a node that fades, and
        // must not undo the fade.
        Scheduler::instance().update(dt);
        Scheduler::instance().stepActions(dt);
    }
    // The background only stops the drawing; updates go on unless pause was called.
    if (!m_state->inBackground && m_state->drawsFrames) {
        drawScene();
        if (m_state->window)
            m_state->window->present();
    }
    ReleasePool::drain();
}

void Director::run(int frames)
{
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    // The first frame gets the interval, each later one the measured length of the one before,
    // sleep included. After a frame of 0.5 seconds the next step is 0.1, and 0.4 seconds are left
    // out.
    double step = m_state->interval;
    for (int count = 0; (frames == 0 || count < frames) && !ended(); ++count) {
        const auto begin = Clock::now();
        frame(static_cast<float>(std::min(step, kLongestStep)));
        std::this_thread::sleep_until(begin + Seconds(m_state->interval));
        step = Seconds(Clock::now() - begin).count();
    }
}

void Director::purgeCachedData()
{
    // Fonts go first: a BitmapFont holds a reference to its atlas, and a texture that is still
    // held doesn't count as unused.
    BitmapFont::purge();
    Font::trim();
    TextureCache::removeUnused();
}

} // namespace engine
