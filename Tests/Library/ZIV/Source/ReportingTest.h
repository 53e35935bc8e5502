/*
 * Lets a test listen to the controls of a layout and interfere at a chosen moment.
 * ReportingTest::show builds a layout and connects the shell, which turns each command into a line
 * of text that heard hands out and clears.
 */
#pragma once

#include "CommandName.h"
#include "LayoutTest.h"

#include "CfgUIEvent.h"

// Writes down what the controls of a layout report, and may act on one of their commands.
struct ReportingShell : IGameShell
{
    int Invoke(IClientUnknown*, UINT id, void* record, UINT) override
    {
        using namespace ClientInterface::EVENT;
        const auto& event = *static_cast<const BASIC::EventChildCmd*>(record);
        // The record is read only once the id says that it is a command; lower commands than a
        // click are left out.
        if (id != EVENT_CHILD_CMD || event.command < GCMD_BUTTON_CLICK)
            return 0;
        said.push_back(GetFormatString("%s %s %d %d", event.key, commandName(event.command).c_str(),
                                       event.wparam, event.lparam));
        // The action is taken out before it runs, so it runs once, even if it causes the same
        // command again, and it may itself call on.
        if (action && event.command == trigger)
            std::exchange(action, nullptr)();
        return 0;
    }
    void on(UINT command, std::function<void()> what)
    {
        trigger = command;
        action = std::move(what);
    }
    Log heard() { return std::exchange(said, {}); }

    Log said;
    UINT trigger = 0;
    std::function<void()> action;
};

// Layouts with a host that listens.
class ReportingTest : public LayoutTest
{
protected:
    void show(const std::string& elements, const std::string& attributes = "")
    {
        ASSERT_TRUE(build(elements, attributes));
        // The shell is connected before the update, so that reports made during it are heard too.
        layout->InitShell(&shell);
        ASSERT_TRUE(update());
    }
    template <class Control> Control& get(const std::string& key)
    {
        auto* found = dynamic_cast<Control*>(control(key));
        EXPECT_TRUE(found) << key;
        return *found;
    }
    void tap(GUI* node)
    {
        tagRECT rect;
        // The world rectangle includes position and scale of all parents, so the touch hits the
        // middle of nested controls.
        node->GetWorldRectInScale(rect);
        const auto x = static_cast<float>(rect.left + rect.right) / 2;
        const auto y = static_cast<float>(rect.top + rect.bottom) / 2;
        down(x, y);
        up(x, y);
    }

    ReportingShell shell;
};
