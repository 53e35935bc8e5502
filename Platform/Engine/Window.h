#pragma once

#include "Geometry.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct SDL_Window;
union SDL_Event;

namespace engine {

class TextInputDelegate;

// The game's window on a desktop, or a picture that nobody sees, with its GL context. The mouse
// is the finger, the keyboard has a phone's keys: Escape is Back, F1 is Menu.
class Window
{
public:
    enum class Notice { Hidden, Shown, Closed };

    // Null when there is no display or no OpenGL ES 2. No larger than the desktop has room for.
    static std::unique_ptr<Window> open(int width, int height, bool offScreen);
    // Needs nothing of the game's own; also in the log. Returns when the player has seen it.
    static void showMessage(const std::string& title, const std::string& text);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // As it was opened, which the game keeps to. The player may give the real one any other size.
    Size size() const { return {static_cast<float>(m_width), static_cast<float>(m_height)}; }
    // The part of the real one that shows the picture, in pixels.
    Rect shown() const;

    // What the player did since the last call goes to Input and TextInput, what happened to the
    // window to the caller.
    void deliverEvents(const std::function<void(Notice)>& tell);
    // Shows what was drawn.
    void present();
    // The part that shows the picture, as drawn and not presented yet: RGBA, rows from the top,
    // opaque.
    std::vector<uint8_t> picture() const;

private:
    Window() = default;
    Rect shownOnDesktop() const;
    Rect pictureIn(int width, int height) const;
    void followTextField();
    void windowEvent(int what, const std::function<void(Notice)>& tell);
    Point place(int x, int y) const;
    void press(Point location);
    void lift(Point location);
    void cancelTouch();
    void key(int code);

    int m_width = 0;
    int m_height = 0;
    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    std::optional<Point> m_finger;              // while it is down
    const TextInputDelegate* m_field = nullptr; // only compared
    uint32_t m_typedFrom = 0;                   // earlier text is left over from another field
    Rect m_caret;
};

} // namespace engine
