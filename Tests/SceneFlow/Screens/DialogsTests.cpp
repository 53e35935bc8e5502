/*
 * Checks the boxes, the loading sign and the shaking that Dialogs puts over a running screen. A
 * test calls open for an off-screen window whose scene holds one Game layer, which writes down the
 * input that gets past the boxes. Boxes put up with ask append the index of the pressed button to
 * answers, so a test compares two records: what was answered and what leaked through. Input goes
 * in through Input at once, while time moves on with director.frame, and a box takes no input
 * until enough of it has passed.
 */
#include "Dialogs.h"

#include "BaseScene.h"
#include "GUI.h"

#include "Director.h"
#include "Files.h"
#include "Layer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

// GoogleTest makes a new fixture for each test, so answers starts empty and a test that opens
// several windows still collects them in one list.
class DialogsTest : public testing::Test
{
protected:
    // The screen below the boxes.
    struct Game : Layer
    {
        void touchesBegan(const TouchSet&) override { heard += "began "; }
        void touchesMoved(const TouchSet&) override { heard += "moved "; }
        void touchesEnded(const TouchSet&) override { heard += "ended "; }
        void touchesCancelled(const TouchSet&) override { heard += "cancelled "; }
        void onKeyDown(int code, int) override { heard += std::to_string(code) + " "; }
        void keyBackClicked() override { heard += "back "; }
        std::string heard;
    };

    void open(int width, int height, const char* resources = SOURCE_FOLDER "/Resources")
    {
        // The dummy driver lets the tests run on a machine without a sound device. It has to be
        // chosen before the window is opened, as SDL reads the variable when its audio starts.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        Files::setResourcePath(resources);
        ASSERT_TRUE(director.openWindow(width, height, Director::Display::OffScreen));
        const auto scene = Ref<Scene>::adopt(new Scene);
        game = Ref<Game>::adopt(new Game);
        game->setTouchEnabled(true);
        game->setKeypadEnabled(true);
        scene->addChild(game.get());
        director.runScene(scene.get());
        director.frame(0.1f);
    }
    void TearDown() override
    {
        director.closeWindow();
        // One test points the path at a folder that doesn't exist. The setting is static and would
        // outlast that test.
        Files::setResourcePath(SOURCE_FOLDER "/Resources");
    }

    void ask(const std::string& message, const std::vector<std::string>& buttons)
    {
        // The callback keeps a pointer to the fixture, so a box made here must not answer after
        // its test has ended.
        Dialogs::ask("", message, buttons, [this](int button) { answers.push_back(button); });
        if (director.hasWindow())
            director.frame(0.4f); // it takes no touch at first
    }
    static void touch(Input::TouchPhase phase, Point location) { Input::touch(phase, location); }
    static void tap(Point location)
    {
        touch(Input::TouchPhase::Began, location);
        touch(Input::TouchPhase::Ended, location);
    }

    static void expectInside(const Rect& window, const Node& part, const std::string& name)
    {
        // The node's own rectangle is carried into window coordinates and two opposite corners are
        // checked: a part of 100 x 50 at 10,20 is tested at 10,20 and 110,70. The children follow
        // by recursion, so one call covers the whole tree and the name tells which window failed.
        const Rect place =
            part.toWorld().apply(Rect{0, 0, part.contentSize().width, part.contentSize().height});
        EXPECT_TRUE(window.contains({place.x, place.y}) &&
                    window.contains({place.x + place.width, place.y + place.height}))
            << name << ": " << place.x << "," << place.y << " " << place.width << " x "
            << place.height;
        for (const Node* child : part.children())
            expectInside(window, *child, name);
    }

    // Of a box with one line and two buttons in a window of 960 x 640.
    static constexpr Point kFirst{576, 349}; // golden
    // The two buttons lie 96 to either side of the middle, 480, the first one on the right. That
    // is why KeyLeft leads from the first button to the next.
    static constexpr Point kSecond{384, 349};
    static constexpr Point kOutside{480, 600};

    Director& director = Director::instance();
    Ref<Game> game;
    std::vector<int> answers;
};

TEST_F(DialogsTest, TheNewestBoxHearsEverythingAlone)
{
    open(960, 640);
    touch(Input::TouchPhase::Began, kFirst);
    ask("one", {"yes", "no"});
    ask("two", {"yes", "no"});
    touch(Input::TouchPhase::Moved, kSecond);
    // The layer below had this touch and gets a cancel in place of the rest of it. The box doesn't
    // take it over either, although it ends on one of its buttons.
    touch(Input::TouchPhase::Ended, kSecond); // began before the boxes came
    EXPECT_THAT(answers, IsEmpty());
    EXPECT_EQ(game->heard, "began cancelled "); // what lies under it isn't pressed

    game->heard.clear();
    tap(kOutside);
    tap(kSecond);
    EXPECT_THAT(answers, ElementsAre(1));
    // A box that comes to light when the one above it closes ignores input for a moment, just as a
    // new one does.
    director.frame(0.4f);
    tap(kFirst);
    EXPECT_THAT(answers, ElementsAre(1, 0));
    EXPECT_EQ(game->heard, "");
    tap(kFirst);
    Input::keyPressed(KeyBack);
    // With both boxes gone the layer hears everything again. The Back key arrives twice, as key
    // code 4 and then as a click.
    EXPECT_EQ(game->heard, "began ended 4 back ");
}

TEST_F(DialogsTest, ASecondTouchAnswersNothing)
{
    open(960, 640);
    ask("one", {"yes", "no"});
    ask("two", {"yes", "no"});
    tap(kFirst);
    tap(kFirst); // on the box below
    EXPECT_THAT(answers, ElementsAre(0));
    director.frame(0.4f);
    // Called directly because ask would let 0.4 s pass, and this box has to be new when it is
    // tapped. It is ignored at 0 s and 0.2 s and answers at 0.4 s; the 3 tells its answer from a
    // button's index.
    Dialogs::ask("", "three", {"yes", "no"}, [this](int) { answers.push_back(3); });
    tap(kSecond);
    director.frame(0.2f);
    tap(kSecond);
    EXPECT_THAT(answers, ElementsAre(0));
    director.frame(0.2f);
    tap(kSecond);
    EXPECT_THAT(answers, ElementsAre(0, 3));
}

TEST_F(DialogsTest, ASecondKeyAnswersNothing)
{
    open(960, 640);
    for (const Key key : {KeyCentre, KeyEnter, KeyBack}) {
        ask("one", {"yes"});
        ask("two", {"yes"});
        Input::keyPressed(key);
        Input::keyPressed(key); // on the box below
        // The exchange empties the list, so each step sees just the answers given since the last
        // one.
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre(0));
        director.frame(0.4f);
        Dialogs::ask("", "three", {"yes"}, [this](int) { answers.push_back(3); });
        Input::keyPressed(key);
        EXPECT_THAT(answers, IsEmpty());
        director.frame(0.4f);
        Input::keyPressed(key);
        Input::keyPressed(key);
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre(3));
        director.frame(0.4f);
        // This is box "one", still open from the start of the round. It ignored the second press
        // after "two" closed and again after "three" did.
        Input::keyPressed(key);
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre(0));
        EXPECT_TRUE(CBaseScene::IsResting()) << "a double one would go on to the screen";
    }
}

TEST_F(DialogsTest, AFingerMayThinkBetter)
{
    // A button counts as pressed when the touch both begins and ends on it. Sliding from one
    // button to another, being cancelled on one and sliding in from outside all leave the box
    // open.
    open(960, 640);
    ask("", {"yes", "no"});
    touch(Input::TouchPhase::Began, kFirst);
    touch(Input::TouchPhase::Moved, kSecond);
    touch(Input::TouchPhase::Ended, kSecond);
    touch(Input::TouchPhase::Began, kSecond);
    touch(Input::TouchPhase::Cancelled, kSecond);
    touch(Input::TouchPhase::Began, kOutside);
    touch(Input::TouchPhase::Ended, kFirst);
    touch(Input::TouchPhase::Began, kOutside);
    touch(Input::TouchPhase::Ended, kSecond);
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(DialogsTest, KeysChooseAndPressAButton)
{
    open(960, 640);
    // The first button has the focus at the start, and answer is the index expected. In the
    // longest case Menu and Up change nothing, then Left, Left, Right lead 0, 1, 2, 1 and Enter
    // presses 1. Back goes to the last button, 2, without moving the focus there first.
    struct
    {
        std::vector<Key> keys;
        int answer;
    } const cases[] = {
        {{KeyEnter}, 0},           {{KeyBack}, 2},
        {{KeyLeft, KeyCentre}, 1}, {{KeyMenu, KeyUp, KeyLeft, KeyLeft, KeyRight, KeyEnter}, 1},
        {{KeyDown, KeyEnter}, 0},
    };
    for (const auto& [keys, answer] : cases) {
        ask("", {"a", "b", "c"});
        for (const Key key : keys)
            Input::keyPressed(key);
        EXPECT_THAT(std::exchange(answers, {}), ElementsAre(answer));
    }
    // A box that was given no buttons can still be closed, and reports 0.
    ask("", {});
    Input::keyPressed(KeyBack);
    EXPECT_THAT(std::exchange(answers, {}), ElementsAre(0));
}

TEST_F(DialogsTest, BackRefusesWhereverTheRefusalStands)
{
    // The caption 取消 decides, not the place: Back gives 0 when it comes first and 1 when it comes
    // second.
    open(960, 640);
    ask("", {"取消", "确定"});
    Input::keyPressed(KeyBack);
    ask("", {"确定", "取消"});
    Input::keyPressed(KeyBack);
    EXPECT_THAT(answers, ElementsAre(0, 1));
}

// The pictures stay in the build folder, to be looked at.
TEST_F(DialogsTest, FitIntoEveryWindow)
{
    const std::string sentence = "服务器正在维护，请您稍后再试。谢谢。";
    std::string story;
    for (int i = 0; i < 30; ++i)
        story += sentence;
    for (const Size size : {Size{960, 640}, Size{480, 320}, Size{400, 800}, Size{1920, 1080}}) {
        open(static_cast<int>(size.width), static_cast<int>(size.height));
        Dialogs::showLoading({size.width / 2, size.height / 8});
        Dialogs::ask("系统消息", sentence, {"重连", "取消"}, {});
        const std::string name = "dialog" + std::to_string(static_cast<int>(size.width));
        ASSERT_TRUE(director.savePicture(name + ".png"));
        Dialogs::ask("系统消息", story,
                     {"好的，我现在就去下载新的版本", "以后再说吧，先玩一局", "取消"}, {});
        Input::keyPressed(KeyDown);
        ASSERT_TRUE(director.savePicture(name + "full.png"));
        // The overlay's last child is the newest box, here the one with the long story and three
        // long captions, the hardest to fit. The shorter box and the loading sign are still open
        // below it.
        const auto* box = dynamic_cast<CBaseScene*>(director.overlay()->children().back());
        ASSERT_NE(box, nullptr);
        expectInside({0, 0, size.width, size.height}, *box->GetRootGui()->GetSprite(), name);
    }
}

TEST_F(DialogsTest, BoxesWorkWithoutTheirPictures)
{
    // Asking before there is a window must do no harm. The buttons of a box without pictures still
    // have to lie where the golden points expect them.
    ask("no window", {});
    open(960, 640, "/nowhere");
    ask("", {"yes", "no"});
    Dialogs::showLoading({10, 10});
    director.frame(0.1f);
    tap(kSecond);
    EXPECT_THAT(answers, ElementsAre(1));
}

TEST_F(DialogsTest, TheLoadingSignMovesAndGoes)
{
    open(960, 640);
    Dialogs::showLoading({10, 20});
    Dialogs::showLoading({30, 40});
    ASSERT_EQ(director.overlay()->children().size(), 1u);
    // The second call moves the one sign instead of adding another. Its place is given from the
    // top and a node's from the bottom: 640 - 40 = 600.
    EXPECT_EQ(director.overlay()->children()[0]->position(), (Point{30, 600}));
    tap(kFirst);
    EXPECT_EQ(game->heard, "began ended "); // it is only a sign
    Dialogs::hideLoading();
    Dialogs::hideLoading();
    EXPECT_TRUE(director.overlay()->children().empty());
}

TEST_F(DialogsTest, AShakenScreenComesToRest)
{
    open(960, 640);
    Dialogs::shake(0.5f);
    float highest = 0;
    // 31 frames of 1/60 s make about 0.517 s, just past the 0.5 s of shaking. The scene has to end
    // exactly at its origin, or every shake would leave it a little displaced.
    for (int i = 0; i < 31; ++i) {
        director.frame(1.0f / 60);
        highest = std::max(highest, director.runningScene()->position().y);
    }
    EXPECT_GT(highest, 4);
    EXPECT_EQ(director.runningScene()->position(), Point{});
}
