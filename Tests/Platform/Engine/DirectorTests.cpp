/*
 * Runs the director frame by frame and checks when scene changes take effect, in what order a
 * frame works, and how SDL events become touches, keys, text and background notices. The scenes,
 * layers and nodes made here add words to one shared string, and a test compares what a single
 * frame has written with the expected order. The helper frame() empties that string first, so
 * words written between two frames have to be read before it is called. The director is one
 * instance shared by the tests, which is why the window is opened before a test and closed after
 * it.
 */
#include "Director.h"

#include "Action.h"
#include "Application.h"
#include "Layer.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string history;

class Screen : public Layer
{
public:
    explicit Screen(std::string name) : m_name(std::move(name)) {}
    // Written from the destructor, so a test sees the moment at which the last reference to the
    // layer, and to the scene that holds it, was dropped.
    ~Screen() override { history += m_name + ".gone "; }
    void onEnter() override
    {
        Layer::onEnter();
        history += m_name + ".enter ";
    }
    void onEnterTransitionDidFinish() override
    {
        Layer::onEnterTransitionDidFinish();
        history += m_name + ".shown ";
    }
    void onExit() override
    {
        Layer::onExit();
        history += m_name + ".exit ";
    }

private:
    std::string m_name;
};

// Pooled, as the game's screens are made.
Scene* screen(const std::string& name)
{
    // An object starts with one reference. The layer's is given up once the scene holds the layer;
    // the scene's is left to the pool, so a scene that nobody else keeps dies when the pool is
    // next emptied.
    auto* scene = new Scene;
    auto* layer = new Screen(name);
    scene->addChild(layer);
    layer->release();
    scene->autorelease();
    return scene;
}

class DirectorTest : public ::testing::Test
{
protected:
    void SetUp() override { open(Director::Display::None); }
    void TearDown() override { m_director.closeWindow(); }

    void open(Director::Display display)
    {
        ASSERT_TRUE(m_director.openWindow(200, 100, display));
        m_director.runScene(screen("a"));
        // runScene takes effect in a frame, so one is needed before "a" is the running scene. Its
        // own words are then cleared and a test starts with an empty history.
        frame();
        history.clear();
    }

    std::string frame()
    {
        history.clear();
        m_director.frame(0.1f);
        return history;
    }

    Director& m_director = Director::instance();
};

} // namespace

// A change waits for the next frame: right after pushScene the old scene still runs and nobody has
// been told. Pushing keeps "a" alive below "b", so it leaves without being gone; replacing
// destroys "b", and popping "c" brings the same "a" back.
TEST_F(DirectorTest, ScenesChangeInTheNextFrame)
{
    Scene* first = m_director.runningScene();
    m_director.pushScene(screen("b"));
    EXPECT_EQ(m_director.runningScene(), first);
    EXPECT_EQ(history, "");
    EXPECT_EQ(frame(), "a.exit b.enter b.shown ");
    m_director.replaceScene(screen("c"));
    EXPECT_EQ(frame(), "b.exit b.gone c.enter c.shown ");
    m_director.popScene();
    EXPECT_EQ(frame(), "c.exit c.gone a.enter a.shown ");
    // The last scene cannot be popped and null scenes are refused: nothing is heard, the first
    // scene goes on and the game has not ended.
    m_director.popScene();
    m_director.pushScene(nullptr);
    m_director.replaceScene(nullptr);
    EXPECT_EQ(frame(), "");
    EXPECT_EQ(m_director.runningScene(), first);
    EXPECT_FALSE(m_director.ended());
}

// Changes made between two frames add up, and the frame shows the sum. The stack goes from a to b,
// to b c, to b d, so "a" leaves and "d" enters, while "b" waits below without having been entered.
// The words "c.gone" come last because the pool still held "c" until the end of the frame.
TEST_F(DirectorTest, OnlyTheLastOfSeveralChangesIsSeen)
{
    m_director.replaceScene(screen("b"));
    m_director.pushScene(screen("c"));
    m_director.replaceScene(screen("d"));
    EXPECT_EQ(frame(), "a.exit a.gone d.enter d.shown c.gone ");
    m_director.popScene();
    m_director.pushScene(screen("e"));
    m_director.popScene();
    EXPECT_EQ(frame(), "d.exit d.gone b.enter b.shown e.gone ");
}

TEST_F(DirectorTest, AHandlerGoesOnUsingTheSceneItLeaves)
{
    struct Leaver : Node
    {
        void update(float) override
        {
            Director::instance().replaceScene(screen("b"));
            Director::instance().end();
            // The parent is the scene that was just replaced. It must still be alive here, because
            // the handler runs inside one of its own nodes.
            parent()->setTag(7);
            history += "used ";
        }
    };
    const auto leaver = Ref<Leaver>::adopt(new Leaver);
    m_director.runningScene()->addChild(leaver.get());
    leaver->scheduleUpdate();
    EXPECT_EQ(frame(), "used ");
    // Ending does not cancel the change asked for before it: a further frame still swaps the
    // scenes.
    EXPECT_TRUE(m_director.ended());
    EXPECT_EQ(frame(), "a.exit a.gone b.enter b.shown ");
}

TEST_F(DirectorTest, AFrameHasItsOrder)
{
    struct Worker : Node
    {
        // The exact comparison works because frame() passes on the same literal, 0.1f.
        void update(float dt) override { history += dt == 0.1f ? "update " : "wrong dt "; }
        void draw() override
        {
            history += "draw ";
            // Made while drawing and left to the pool at once, so its destructor shows that the
            // pool is emptied after the drawing and within the same frame.
            struct Last : Object
            {
                ~Last() override { history += "pool "; }
            };
            (new Last)->autorelease();
        }
    };
    const auto worker = Ref<Worker>::adopt(new Worker);
    m_director.runningScene()->addChild(worker.get());
    worker->scheduleUpdate();
    // The delay of 0.05 is shorter than the frame of 0.1, so the callback comes in the first
    // frame. After that the sequence is over, and "action" is missing from the frame after resume.
    worker->runAction(sequence({delay(0.05f), callBack([](Node*) { history += "action "; })}));
    m_director.setFrameHook([] { history += "hook "; });
    EXPECT_EQ(frame(), "hook update action draw pool ");
    // A pause leaves out updates and actions, but the hook, the drawing and the pool go on.
    m_director.pause();
    EXPECT_EQ(frame(), "hook draw pool ");
    m_director.resume();
    EXPECT_EQ(frame(), "hook update draw pool ");
}

TEST_F(DirectorTest, RunsUntilTheEndOrForSoManyFrames)
{
    int frames = 0;
    m_director.setFrameInterval(0.001);
    m_director.setFrameHook([&] {
        if (++frames == 5)
            m_director.end();
    });
    // With a number, run returns after that many frames though nobody has ended the game. Without
    // one it goes on until end is called: the hook does so in frame 5, two frames later, and no
    // sixth begins.
    m_director.run(3);
    EXPECT_EQ(frames, 3);
    m_director.run();
    EXPECT_EQ(frames, 5);
}

// What the player does at a real window, without a display.
class WindowTest : public DirectorTest
{
protected:
    struct Ear : Layer
    {
        void touchesBegan(const TouchSet& touches) override { note("began", touches); }
        void touchesMoved(const TouchSet& touches) override { note("moved", touches); }
        void touchesEnded(const TouchSet& touches) override { note("ended", touches); }
        void touchesCancelled(const TouchSet& touches) override { note("cancelled", touches); }
        void onKeyDown(int code, int) override { history += std::to_string(code) + " "; }

        static void note(const std::string& event, const TouchSet& touches)
        {
            // Looks at the first touch of the set alone and cuts its place to whole numbers.
            const Point location = (*touches.begin())->location();
            history += event + std::to_string(static_cast<int>(location.x)) + "," +
                       std::to_string(static_cast<int>(location.y)) + " ";
        }
    };

    struct Field : TextInputDelegate
    {
        bool canAttachWithIME() override { return true; }
        void insertText(const char* text, int) override { history += text; }
        void deleteBackward() override { history += "<"; }
    };

    struct App : Application
    {
        bool applicationDidFinishLaunching() override { return true; }
        void applicationDidEnterBackground() override { history += "background "; }
        void applicationWillEnterForeground() override { history += "foreground "; }
    };

    // Stands in for the base's SetUp and does not call it, so the window is opened once, off
    // screen and able to receive events.
    void SetUp() override
    {
        open(Director::Display::OffScreen);
        const auto ear = Ref<Ear>::adopt(new Ear);
        m_director.runningScene()->addChild(ear.get());
        ear->setTouchEnabled(true);
        ear->setKeypadEnabled(true);
        // Takes whatever already waits in SDL's queue, so that the first frame of a test meets the
        // test's own events.
        frame();
    }

    // Queues an event that the next frame picks up. SDL_Event is a union, so just the part
    // belonging to the type is filled. The button state of a motion stays zero; a drag is
    // therefore known by the press before it.
    static void mouse(uint32_t type, int x, int y, uint8_t button = SDL_BUTTON_LEFT)
    {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = button;
            event.button.x = x;
            event.button.y = y;
        }
        SDL_PushEvent(&event);
    }

    static void key(SDL_Keycode code, bool repeated = false)
    {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        event.key.repeat = repeated;
        SDL_PushEvent(&event);
    }

    // Sends the notice alone; the window itself is neither minimized nor hidden by it.
    static void window(uint8_t what)
    {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
    }

    App m_application;
};

TEST_F(WindowTest, TheMouseIsOneFinger)
{
    // Motion without a press and the right button are ignored. A touch may end outside the picture
    // of 200 by 100, and its place is passed on as it is.
    mouse(SDL_MOUSEMOTION, 1, 1);
    mouse(SDL_MOUSEBUTTONDOWN, 9, 9, SDL_BUTTON_RIGHT);
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    mouse(SDL_MOUSEMOTION, 15, 25);
    mouse(SDL_MOUSEBUTTONUP, -5, 300);
    mouse(SDL_MOUSEMOTION, 2, 2);
    EXPECT_EQ(frame(), "began10,20 moved15,25 ended-5,300 ");
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    // The touch is cancelled at its place before the application hears of the background, and the
    // release that follows finds no touch to end.
    window(SDL_WINDOWEVENT_MINIMIZED);
    mouse(SDL_MOUSEBUTTONUP, 10, 20);
    EXPECT_EQ(frame(), "began10,20 cancelled10,20 background ");
    window(SDL_WINDOWEVENT_RESTORED);
    // Swallows the foreground notice, which would otherwise stand in the next comparison.
    frame();
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    window(SDL_WINDOWEVENT_FOCUS_LOST);
    mouse(SDL_MOUSEMOTION, 15, 25);
    EXPECT_EQ(frame(), "began10,20 cancelled10,20 ");
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    // A second press while the first is held cancels the first and begins anew. The release at
    // 30,40 ends the new touch, so the one at 10,20 says nothing.
    mouse(SDL_MOUSEBUTTONDOWN, 30, 40); // by a finger on the screen
    mouse(SDL_MOUSEBUTTONUP, 30, 40);
    mouse(SDL_MOUSEBUTTONUP, 10, 20);
    EXPECT_EQ(frame(), "began10,20 cancelled10,20 began30,40 ended30,40 ");
}

// Some desktops fill a part of the screen with it, or all.
TEST_F(WindowTest, TouchesHitThePictureInAWindowOfAnotherSize)
{
    // The picture of 200 by 100 is shown twice as large, 400 by 200, with strips of 100 above and
    // below. So 20,140 becomes 20/2 = 10 and (140-100)/2 = 20, while 20,60 lies in the upper strip
    // and touches nothing.
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 400, 400);
    mouse(SDL_MOUSEBUTTONDOWN, 20, 140);
    mouse(SDL_MOUSEBUTTONUP, 20, 140);
    mouse(SDL_MOUSEBUTTONDOWN, 20, 60);
    mouse(SDL_MOUSEBUTTONUP, 20, 60);
    EXPECT_EQ(frame(), "began10,20 ended10,20 ");
}

TEST_F(WindowTest, KeysAreThoseOfAPhone)
{
    for (const SDL_Keycode code : {SDLK_ESCAPE, SDLK_F1, SDLK_UP, SDLK_RETURN, SDLK_KP_5, SDLK_a})
        key(code);
    // Neither the letter nor the repeat of a held key is passed on, so six keys and a repeat give
    // five numbers.
    key(SDLK_ESCAPE, true);
    EXPECT_EQ(frame(), "4 82 19 66 23 ");

    SDL_version sdl;
    // Asks the library in use at run time, which may differ from the headers. Skipping leaves the
    // test here, after the key checks above have been made.
    SDL_GetVersion(&sdl);
    if (sdl.patch >= 50)
        GTEST_SKIP() << "SDL 2 on top of SDL 3 crashes when a program sends itself a text";
    Field field;
    field.attachWithIME();
    TextInput::openKeyboard();
    SDL_Event text{};
    text.type = SDL_TEXTINPUT;
    strcpy(text.text.text, "中5");
    SDL_PushEvent(&text);
    // Text that was already queued when the keyboard opened is dropped; the same event sent after
    // this frame reaches the field.
    EXPECT_EQ(frame(), "") << "it was half typed in another field";
    EXPECT_TRUE(SDL_IsTextInputActive());
    key(SDLK_a);
    SDL_PushEvent(&text);
    // While the keyboard is open, keys serve the field and the layer hears no numbers: Backspace
    // deletes, Return inserts a line break, Escape closes the keyboard instead of going back, and
    // the 5 of the number pad adds nothing since it comes as text.
    for (const SDL_Keycode code : {SDLK_KP_5, SDLK_BACKSPACE, SDLK_RETURN, SDLK_ESCAPE})
        key(code);
    EXPECT_EQ(frame(), "中5<\n");
    frame();
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(WindowTest, OnlyAHiddenWindowIsInTheBackground)
{
    struct Picture : Node
    {
        void draw() override { history += "drawn "; }
    };
    const auto picture = Ref<Picture>::adopt(new Picture);
    m_director.runningScene()->addChild(picture.get());

    // Without the focus the window is still visible, so it is drawn and takes clicks.
    window(SDL_WINDOWEVENT_FOCUS_LOST);
    mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    mouse(SDL_MOUSEBUTTONUP, 10, 20);
    EXPECT_EQ(frame(), "began10,20 ended10,20 drawn ");
    // Two notices of the same state give one word, and nothing is drawn while in the background.
    // The same holds for the way back, where drawing resumes in the frame of the notice.
    window(SDL_WINDOWEVENT_MINIMIZED);
    window(SDL_WINDOWEVENT_HIDDEN);
    EXPECT_EQ(frame(), "background ");
    window(SDL_WINDOWEVENT_RESTORED);
    window(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(frame(), "foreground drawn ");
}

TEST_F(WindowTest, ClosingTheWindowEndsTheGame)
{
    SDL_Event quit{};
    quit.type = SDL_QUIT;
    SDL_PushEvent(&quit);
    // The application hears of the background as it does when minimized, so what it does there
    // also happens on closing.
    EXPECT_EQ(frame(), "background ");
    EXPECT_TRUE(m_director.ended());
}
