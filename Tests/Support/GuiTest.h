/*
 * Runs a scene in the engine and records as text what its nodes are told. Each hook of a probe
 * hands a line to note(), which appends it to the log that the probes of a test share and then may
 * run an action set by on(). The fixture owns this log, sends touches to the engine's input and
 * lets time pass only when frame() is called. The log is emptied at the end of SetUp(), so a test
 * reads only what it has caused itself.
 */
#pragma once

#include "BaseScene.h"
#include "GUI.h"

#include "Director.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

using Log = std::vector<std::string>;

// A plain node that writes down its touches and the commands it hears, and may run something in
// the middle of one of its hooks.
class Probe : public GUI
{
public:
    // The log is held by reference and must outlive the node, which may still write to it late in
    // its life.
    Probe(Log& log, const char* name) : m_log(log), m_name(name) {}
    ~Probe() override
    {
        if (onDestroyed)
            onDestroyed();
    }

    // hook: a word of the log, without the name.
    void on(const std::string& hook, std::function<void()> action)
    {
        // There is one pending action: a second call replaces the first. The hook is compared as a
        // prefix, so "move" also matches "moved 3,4", while "cursor up" leaves "cursor down 3,4"
        // alone.
        m_hook = hook;
        m_action = std::move(action);
    }
    std::function<void()> onDestroyed;
    bool logsCursors = false;
    bool logsPlace = false;

    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM w, LPARAM) override
    {
        // For a sender with the caption "ok", id 7 and w 2, a probe called "root" logs "root hears
        // ok 7 2". The last parameter isn't logged.
        note("hears " + sender->GetCaption() + " " + std::to_string(id) + " " + std::to_string(w));
        return 0;
    }
    void OnMouseEnter() override { note("enter"); }
    void OnMouseLeave() override { note("leave"); }
    void OnMouseMove(LONG x, LONG y) override { note("move" + at(x, y)); }
    void OnToucheMove(const POINT& from, const POINT&) override
    {
        note("from" + at(from.x, from.y));
    }
    void OnMouseLButton(LONG x, LONG y, UINT state) override
    {
        note("button" + std::to_string(state) + at(x, y));
    }
    void OnDragTest(POINT* to, const POINT&) override { note("drag test" + at(to->x, to->y)); }
    void OnDragging() override { note("dragging"); }
    void OnDragDrop() override { note("drop"); }
    void OnChildDragTest(GUI*, POINT* to, const POINT&) override
    {
        // The limit is applied before the note, so the log shows the changed place: with
        // clampDragX = 50, a drag to 80,10 is logged as "child drag test 50,10". A negative value
        // leaves the place as it is.
        if (clampDragX >= 0)
            to->x = clampDragX;
        note("child drag test" + at(to->x, to->y));
    }
    void OnChildDragging(GUI*) override { note("child dragging"); }
    void OnChildDragDrop(GUI*) override { note("child drop"); }
    void OnCursorEnter() override { note("cursor enter", logsCursors); }
    void OnCursorLeave() override { note("cursor leave", logsCursors); }
    void OnCursorRelease(UINT, LONG, LONG) override { note("cursor release", logsCursors); }
    void OnCursorDown(UINT, LONG x, LONG y) override
    {
        note("cursor down" + at(x, y), logsCursors);
    }
    void OnCursorUp(UINT, LONG x, LONG y) override { note("cursor up" + at(x, y), logsCursors); }
    void OnCursorCancel(UINT, LONG x, LONG y) override
    {
        note("cursor cancel" + at(x, y), logsCursors);
    }
    BOOL OnAttachChild(GUI*, LONG, LONG) override
    {
        const BOOL accepts = acceptsChildren; // the node may be gone after the note
        note("attach child", logsPlace);
        return accepts;
    }
    BOOL OnCreate(LONG w, LONG h) override
    {
        note("create" + at(w, h), logsPlace);
        return TRUE;
    }
    BOOL OnMoving(LONG& x, LONG& y) override
    {
        note("moving" + at(x, y), logsPlace);
        return FALSE;
    }
    void OnMove(LONG x, LONG y) override { note("moved" + at(x, y), logsPlace); }
    BOOL OnSizing(LONG& w, LONG& h) override
    {
        note("sizing" + at(w, h), logsPlace);
        return FALSE;
    }
    void OnSize(LONG w, LONG h) override { note("sized" + at(w, h), logsPlace); }
    void OnShow(BOOL show) override { note(show ? "show" : "hide", logsPlace); }
    void OnChildShow(GUI*, BOOL show) override
    {
        note(show ? "child show" : "child hide", logsPlace);
    }
    BOOL OnUpdate(FLOAT) override
    {
        // Read before the note for the same reason as in OnAttachChild: the action may delete this
        // node, and its members can't be read after that.
        const BOOL children = updatesChildren;
        note("update", logsUpdates);
        return children;
    }
    void OnKeyDown(UINT key, UINT) override { note("key " + std::to_string(key)); }

    BOOL acceptsChildren = TRUE;
    BOOL updatesChildren = TRUE;
    bool logsUpdates = false;
    // Negative means no limit, so a limit can only be 0 or more.
    LONG clampDragX = -1;

private:
    static std::string at(LONG x, LONG y)
    {
        return " " + std::to_string(x) + "," + std::to_string(y);
    }
    void note(const std::string& what, bool logged = true)
    {
        // The flag silences only the log. An action waiting for this hook runs even when the line
        // isn't written.
        if (logged)
            m_log.push_back(m_name + " " + what);
        // The exchange empties m_action before the call, so the action runs once, and hooks that
        // it causes itself don't start it again. The function then lives in a temporary outside
        // the node, so it may delete the node; for this reason nothing here touches a member
        // afterwards.
        if (m_action && what.starts_with(m_hook))
            std::exchange(m_action, nullptr)();
    }

    Log& m_log;
    std::string m_name;
    std::string m_hook;
    std::function<void()> m_action;
};

// A running scene of 960 x 640 without a window. Its root is a Probe called "root".
class GuiTest : public testing::Test
{
protected:
    void SetUp() override
    {
        engine::Director& director = engine::Director::instance();
        // The display is read here, so a derived fixture that wants another one has to set it
        // before this runs, for example in its constructor.
        ASSERT_TRUE(director.openWindow(960, 640, display));
        scene = CBaseScene::make<ProbeScene>(log);
        // The cast holds because ProbeScene::CreateRootGui() makes a Probe.
        root = static_cast<Probe*>(scene->GetRootGui());
        const auto host = engine::Ref<engine::Scene>::adopt(new engine::Scene);
        host->addChild(scene);
        director.runScene(host.get());
        frame();
        director.frame(1); // it rests at first
        // Drops what the start of the scene has written down.
        log.clear();
    }
    void TearDown() override
    {
        frame(); // what was removed in the end is released by an update
        engine::Director::instance().closeWindow();
    }

    void frame(int count = 1)
    {
        // Each round is a sixtieth of a second, so frame(20) lets a third of a second pass; a
        // count of 0 plays nothing.
        for (; count > 0; --count)
            engine::Director::instance().frame(1.0f / 60);
    }
    Probe* add(GUI* parent, const char* name, LONG x, LONG y, LONG w, LONG h)
    {
        // The place flags are still off while the node is created and attached, so its own
        // "create" or "moved" lines don't appear; a test that wants later ones sets logsPlace on
        // the returned node. A parent with logsPlace set does log "attach child".
        auto* node = new Probe(log, name);
        node->Create(name, w, h, nullptr, nullptr);
        parent->AppendChild(node, x, y);
        return node;
    }
    void touch(engine::Input::TouchPhase phase, float x, float y)
    {
        // The touch goes straight to the input and no frame is played, so a test that needs time
        // to pass calls frame() itself.
        engine::Input::touch(phase, {x, y});
    }
    void down(float x, float y) { touch(engine::Input::TouchPhase::Began, x, y); }
    void move(float x, float y) { touch(engine::Input::TouchPhase::Moved, x, y); }
    void up(float x, float y) { touch(engine::Input::TouchPhase::Ended, x, y); }
    // The second touch of a double one presses nothing that has only just come there. After this
    // the next touch is a first one again.
    void endDoubleTouch() { frame(20); }
    // What was written down since the last call.
    Log heard() { return std::exchange(log, {}); }
    Log captions(GUI* parent)
    {
        Log names;
        // A null argument asks for the first child and a null result ends the walk, so a parent
        // without children gives an empty list.
        for (GUI* child = parent->GetNextChild(nullptr); child; child = parent->GetNextChild(child))
            names.push_back(child->GetCaption());
        return names;
    }

    engine::Director::Display display = engine::Director::Display::None;
    Log log;
    CBaseScene* scene = nullptr;
    Probe* root = nullptr;

private:
    // The scene carries the log because CreateRootGui() takes no arguments and the root needs it.
    struct ProbeScene : CBaseScene
    {
        explicit ProbeScene(Log& log) : m_log(log) {}
        GUI* CreateRootGui() override { return new Probe(m_log, "root"); }
        Log& m_log;
    };
};
