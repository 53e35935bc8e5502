#include "Window.h"

#include "Gl.h"
#include "Input.h"
#include "Log.h"

#include <GLES2/gl2.h>
#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

namespace {

struct KeyPair
{
    SDL_Keycode desktop;
    Key phone;
};

constexpr KeyPair kKeys[] = {
    {SDLK_ESCAPE, KeyBack},    {SDLK_AC_BACK, KeyBack},     {SDLK_F1, KeyMenu},
    {SDLK_MENU, KeyMenu},      {SDLK_APPLICATION, KeyMenu}, {SDLK_UP, KeyUp},
    {SDLK_DOWN, KeyDown},      {SDLK_LEFT, KeyLeft},        {SDLK_RIGHT, KeyRight},
    {SDLK_KP_5, KeyCentre},    {SDLK_SELECT, KeyCentre},    {SDLK_RETURN, KeyEnter},
    {SDLK_KP_ENTER, KeyEnter},
};

// Some input methods still type what was half typed when its field has gone, and the next one would
// get it: at once, and without a key.
constexpr uint32_t kLeftOverMilliseconds = 100;

// Once for the whole run: graphics drivers keep some memory each time that they are loaded.
bool startVideo(bool offScreen)
{
    if (SDL_WasInit(SDL_INIT_VIDEO))
        return true;
    if (offScreen)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"); // it keeps pictures whole
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1"); // input methods show what is half typed
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return false;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    return SDL_GL_LoadLibrary(nullptr) == 0;
}

// What hangs over the edge of the desktop or lies under its panel is lost: with a small screen the
// player's own tiles.
SDL_Rect placeOnDesktop(int width, int height)
{
    constexpr int kTitleBar = 36;
    SDL_Rect desktop;
    const bool isSeen = std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen";
    if (!isSeen || SDL_GetDisplayUsableBounds(0, &desktop) != 0)
        return {SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height};
    desktop.h -= kTitleBar;
    width = std::min(width, desktop.w);
    height = std::min(height, desktop.h);
    return {desktop.x + (desktop.w - width) / 2, desktop.y + (desktop.h - height) / 2, width,
            height};
}

// Keys are for a text field, unless something stands before it.
bool typing()
{
    return TextInput::keyboardOpen() && !Input::hasFront();
}

} // namespace

std::unique_ptr<Window> Window::open(int width, int height, bool offScreen)
{
    std::unique_ptr<Window> window(new Window);
    if (startVideo(offScreen)) {
        const SDL_Rect place = placeOnDesktop(width, height);
        window->m_width = place.w;
        window->m_height = place.h;
        window->m_window =
            SDL_CreateWindow("Vodariro", place.x, place.y, place.w, place.h,
                             SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    }
    if (window->m_window)
        window->m_context = SDL_GL_CreateContext(window->m_window);
    if (!window->m_context) {
        log(std::string("no window: ") + SDL_GetError());
        return nullptr;
    }
    SDL_GL_SetSwapInterval(0); // the director keeps the time
    gl::openContext();
    return window;
}

void Window::showMessage(const std::string& title, const std::string& text)
{
    log(title + ": " + text);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

Window::~Window()
{
    if (m_context) {
        gl::closeContext();
        SDL_GL_DeleteContext(m_context);
    }
    if (m_window)
        SDL_DestroyWindow(m_window);
}

Rect Window::shown() const
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(m_window, &width, &height);
    return pictureIn(width, height);
}

// On a dense screen the desktop counts in larger units than pixels.
Rect Window::shownOnDesktop() const
{
    int width = 0, height = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    return pictureIn(width, height);
}

Rect Window::pictureIn(int width, int height) const
{
    const float scale = std::min(width / size().width, height / size().height);
    const Size picture{std::round(m_width * scale), std::round(m_height * scale)};
    return {std::floor((width - picture.width) / 2), std::floor((height - picture.height) / 2),
            picture.width, picture.height};
}

Point Window::place(int x, int y) const
{
    const Rect picture = shownOnDesktop();
    return {(x - picture.x) * m_width / picture.width, (y - picture.y) * m_height / picture.height};
}

void Window::deliverEvents(const std::function<void(Notice)>& tell)
{
    followTextField();
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                press(place(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION:
            if (m_finger) {
                m_finger = place(event.motion.x, event.motion.y);
                Input::touch(Input::TouchPhase::Moved, *m_finger);
            }
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                lift(place(event.button.x, event.button.y));
            break;
        case SDL_KEYDOWN:
            m_typedFrom = 0;
            if (typing() && event.key.keysym.sym == SDLK_BACKSPACE)
                TextInput::backspace();
            else if (event.key.repeat == 0)
                key(event.key.keysym.sym);
            break;
        case SDL_TEXTINPUT:
            if (typing() && event.text.timestamp >= m_typedFrom)
                TextInput::type(event.text.text);
            break;
        case SDL_WINDOWEVENT:
            windowEvent(event.window.event, tell);
            break;
        case SDL_QUIT:
            tell(Notice::Closed);
            break;
        }
    }
}

// An input method, as for Chinese, lists its candidates at the caret. What is half typed doesn't go
// along to the next field, which may be one for passwords.
void Window::followTextField()
{
    const TextInputDelegate* field = typing() ? TextInput::field() : nullptr;
    if (SDL_IsTextInputActive() && (!field || field != m_field))
        SDL_StopTextInput();
    m_field = field;
    if (!field)
        return;
    if (!SDL_IsTextInputActive()) {
        SDL_StartTextInput();
        m_typedFrom = SDL_GetTicks() + kLeftOverMilliseconds;
    }
    const Rect picture = shownOnDesktop();
    const float scale = picture.width / size().width;
    Rect caret = field->caret();
    caret = {picture.x + caret.x * scale,
             picture.y + (size().height - caret.y - caret.height) * scale, caret.width * scale,
             caret.height * scale};
    if (std::exchange(m_caret, caret) == caret)
        return;
    const SDL_Rect place{static_cast<int>(caret.x), static_cast<int>(caret.y),
                         static_cast<int>(caret.width), static_cast<int>(caret.height)};
    SDL_SetTextInputRect(&place);
}

// Only a window that nobody can see is in the background: who looks at another one beside it still
// plays.
void Window::windowEvent(int what, const std::function<void(Notice)>& tell)
{
    switch (what) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        cancelTouch();
        return tell(Notice::Hidden);
    case SDL_WINDOWEVENT_FOCUS_LOST: // another window has it, and may hear how the touch ends
        return cancelTouch();
    case SDL_WINDOWEVENT_SHOWN:
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
    case SDL_WINDOWEVENT_FOCUS_GAINED: // some desktops say no more when a window comes back
        return tell(Notice::Shown);
    }
}

// SDL itself follows the finger beyond the window's edges. SDL_CaptureMouse would take the end of
// the touch from a touch screen.
void Window::press(Point location)
{
    cancelTouch(); // by another pointer
    if (!Rect{0, 0, size().width, size().height}.contains(location))
        return; // beside the picture
    m_finger = location;
    Input::touch(Input::TouchPhase::Began, location);
}

void Window::lift(Point location)
{
    if (std::exchange(m_finger, {}))
        Input::touch(Input::TouchPhase::Ended, location);
}

void Window::cancelTouch()
{
    if (const auto finger = std::exchange(m_finger, {}))
        Input::touch(Input::TouchPhase::Cancelled, *finger);
}

void Window::key(int code)
{
    const auto* pair = std::ranges::find(kKeys, code, &KeyPair::desktop);
    if (pair == std::end(kKeys))
        return;
    if (typing() && pair->phone == KeyEnter)
        TextInput::type("\n");
    else if (typing() && pair->phone == KeyBack)
        TextInput::closeKeyboard();
    else if (!typing() || pair->phone != KeyCentre) // the same key types a 5
        Input::keyPressed(pair->phone);
}

void Window::present()
{
    SDL_GL_SwapWindow(m_window);
}

std::vector<uint8_t> Window::picture() const
{
    const Rect part = shown();
    const auto width = static_cast<GLsizei>(part.width), height = static_cast<GLsizei>(part.height);
    const size_t row = static_cast<size_t>(width) * 4;
    std::vector<uint8_t> pixels(row * height);
    glReadPixels(static_cast<GLint>(part.x), static_cast<GLint>(part.y), width, height, GL_RGBA,
                 GL_UNSIGNED_BYTE, pixels.data());
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&pixels[top * row], &pixels[top * row] + row, &pixels[bottom * row]);
    for (size_t alpha = 3; alpha < pixels.size(); alpha += 4)
        pixels[alpha] = 255;
    return pixels;
}

} // namespace engine
