#pragma once

#include "Binder.h"
#include "DialogHost.h"
#include "GameViewNatives.h"
#include "JavaShell.h"

#include "BaseSprite.h"
#include "Director.h"
#include "GUI.h"
#include "Input.h"

#include <SDL.h>

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

// Plays the whole game as a player does: looks at what is on the screen and touches it. Controls
// are named by their keys in the layout.
class GamePlayer
{
public:
    // The window stays open until this one is gone.
    GamePlayer(int width, int height)
    {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Java_com_cv_vodariro_GameView_init(JavaShell::instance().env(), nullptr, width, height);
        if (JavaShell::instance().env()->ExceptionCheck()) {
            JavaShell::instance().env()->ExceptionDescribe();
            std::exit(1);
        }
        engine::Director::instance().setDrawsFrames(false);
    }
    ~GamePlayer()
    {
        // Else the next game would open them again. The last button of a question refuses.
        while (!DialogHost::openBoxes().empty()) {
            const DialogBox box = DialogHost::openBoxes().back();
            DialogHost::answer(box.number, static_cast<int>(box.buttons.size()) - 1);
            drainShellEvents();
        }
        Java_com_cv_vodariro_GameView_run(nullptr, nullptr, 1, nullptr);
    }

    void frame()
    {
        engine::Director::instance().frame(1.0f / 60);
        if (onFrame)
            onFrame();
    }
    void wait(double seconds)
    {
        for (int frames = static_cast<int>(seconds * 60); frames > 0; --frames)
            frame();
    }

    // What the player can see and touch now, by key; the uppermost last.
    std::vector<GUI*> shown() const
    {
        std::vector<GUI*> found;
        if (const engine::Scene* scene = engine::Director::instance().runningScene())
            collect(*scene, found);
        return found;
    }
    GUI* find(const std::string& key) const
    {
        for (GUI* control : shown())
            if (keyOf(*control) == key)
                return control;
        return nullptr;
    }
    template <class Control> Control& at(const std::string& key) const
    {
        auto* const control = dynamic_cast<Control*>(find(key));
        if (!control)
            throw std::runtime_error("no " + key);
        return *control;
    }
    static std::string keyOf(const GUI& control)
    {
        const auto* binder = dynamic_cast<const CBinder*>(&control);
        return binder && binder->GetCfg() ? binder->GetKey() : "";
    }

    // It comes within the frame, as from the window: the rest of that frame still belongs to the
    // screen that it leaves.
    void touch(engine::Input::TouchPhase phase, int x, int y)
    {
        SDL_Event event{};
        if (phase == engine::Input::TouchPhase::Moved) {
            event.motion = {.type = SDL_MOUSEMOTION, .x = x, .y = y};
        } else {
            const bool begins = phase == engine::Input::TouchPhase::Began;
            event.button = {.type = begins ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP,
                            .button = SDL_BUTTON_LEFT,
                            .x = x,
                            .y = y};
        }
        SDL_PushEvent(&event);
        frame();
    }
    void tap(int x, int y)
    {
        wait(pause);
        touch(engine::Input::TouchPhase::Began, x, y);
        wait(0.05);
        touch(engine::Input::TouchPhase::Ended, x, y);
    }
    void tap(const GUI& control)
    {
        RECT seen;
        control.GetWorldRectInScale(seen);
        tap((seen.left + seen.right) / 2, (seen.top + seen.bottom) / 2);
    }
    // False when there is no such control to be seen.
    bool tap(const std::string& key)
    {
        const GUI* control = find(key);
        if (control)
            tap(*control);
        return control;
    }
    void drag(int fromX, int fromY, int toX, int toY, int frames = 10)
    {
        wait(pause);
        touch(engine::Input::TouchPhase::Began, fromX, fromY);
        for (int i = 1; i <= frames; ++i)
            touch(engine::Input::TouchPhase::Moved, fromX + (toX - fromX) * i / frames,
                  fromY + (toY - fromY) * i / frames);
        touch(engine::Input::TouchPhase::Ended, toX, toY);
    }

    void press(engine::Key key)
    {
        wait(pause);
        engine::Input::keyPressed(key);
        engine::Input::keyReleased(key);
        frame();
    }

    std::function<void()> onFrame;
    double pause = 0.35; // before each touch and key, in seconds: what has just appeared takes none

private:
    static void collect(const engine::Node& node, std::vector<GUI*>& found)
    {
        const auto* sprite = dynamic_cast<const CBaseSprite*>(&node);
        GUI* control = sprite ? sprite->GetGui() : nullptr;
        if (!node.visible() || (control && !control->IsRender()))
            return;
        if (control)
            found.push_back(control);
        for (const engine::Node* child : node.children())
            collect(*child, found);
    }
};
