/*
 * Hands touches, keys, accelerations and typed text to the static entries of Input and TextInput
 * and checks who hears them. Two layers in the running scene write to one shared string, "a"
 * before "b" as they were added; text goes to fields that need no scene. Delivery happens inside
 * the call and not in the next frame, so the string can be read right after it. The attached field
 * and the state of the keyboard are shared by all fields.
 */
#include "Director.h"
#include "Layer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string history;

class TestLayer : public Layer
{
public:
    explicit TestLayer(std::string name) : m_name(std::move(name))
    {
        initLayer();
        // Switched on before the layer is in a scene. The setting is kept, and the layer starts to
        // hear when it enters.
        setTouchEnabled(true);
        setKeypadEnabled(true);
    }

    void touchesBegan(const TouchSet& touches) override { note("began", touches); }
    void touchesMoved(const TouchSet& touches) override { note("moved", touches); }
    void touchesEnded(const TouchSet& touches) override { note("ended", touches); }
    void onKeyDown(int code, int) override
    {
        history += m_name + ".key" + std::to_string(code) + " ";
        if (onKey)
            onKey();
    }
    void keyBackClicked() override { history += m_name + ".back "; }
    void keyMenuClicked() override { history += m_name + ".menu "; }
    void didAccelerate(const Acceleration& sample) override
    {
        history += m_name + ".shaken" + std::to_string(static_cast<int>(sample.x)) + " ";
    }

    std::function<void()> onKey;

private:
    void note(const std::string& event, const TouchSet& touches)
    {
        ASSERT_EQ(touches.size(), 1u);
        const Touch& touch = **touches.begin();
        // Writes the place and the way since the last event, x alone: a move from 10 to 15 is
        // "15+5".
        const Point way = touch.location() - touch.previousLocation();
        history += m_name + "." + event + std::to_string(static_cast<int>(touch.location().x)) +
                   "+" + std::to_string(static_cast<int>(way.x)) + " ";
    }

    std::string m_name;
};

class InputTest : public ::testing::Test
{
protected:
    void SetUp() override
    {
        Director::instance().openWindow(100, 100, Director::Display::None);
        const auto scene = Ref<Scene>::adopt(new Scene);
        Director::instance().runScene(scene.get());
        for (const auto& layer : m_layers)
            scene->addChild(layer.get());
        // The scene and the layers in it enter in this frame; before it nobody would hear
        // anything.
        Director::instance().frame(0);
        history.clear();
    }

    void TearDown() override { Director::instance().closeWindow(); }

    static std::string press(int code)
    {
        history.clear();
        Input::keyPressed(code);
        return history;
    }

    // Made before SetUp runs. The test keeps its own references, so a layer can be used after it
    // has left the scene.
    const Ref<TestLayer> m_layers[2] = {Ref<TestLayer>::adopt(new TestLayer("a")),
                                        Ref<TestLayer>::adopt(new TestLayer("b"))};
};

} // namespace

TEST_F(InputTest, LayersHearWhatTheyAreSwitchedOnFor)
{
    TestLayer& first = *m_layers[0];
    m_layers[1]->setTouchEnabled(false);
    using Phase = Input::TouchPhase;
    Input::touch(Phase::Began, {10, 10});
    Input::touch(Phase::Moved, {15, 10});
    Input::touch(Phase::Ended, {-3, 10});
    // A new touch has made no way yet: it starts with +0, although the last one ended at -3.
    Input::touch(Phase::Began, {50, 10});
    EXPECT_EQ(history, "a.began10+0 a.moved15+5 a.ended-3+-18 a.began50+0 ");

    history.clear();
    Input::accelerated({1, 0, 0, 0});
    first.setAccelerometerEnabled(true);
    Input::accelerated({2, 0, 0, 0});
    // Out of the scene a layer hears neither shakes nor touches, though both are still switched
    // on. As "b" has its touches off, the last touch reaches nobody.
    first.removeFromParent();
    Input::accelerated({3, 0, 0, 0});
    Input::touch(Phase::Began, {10, 10});
    EXPECT_EQ(history, "a.shaken2 ");
}

// The key goes to both layers first, and the special notice for back or menu follows in a second
// round. Other keys have no second round.
TEST_F(InputTest, BackAndMenuAreKeysAndThenNotices)
{
    EXPECT_EQ(press(KeyEnter), "a.key66 b.key66 ");
    EXPECT_EQ(press(KeyBack), "a.key4 b.key4 a.back b.back ");
    EXPECT_EQ(press(KeyMenu), "a.key82 b.key82 a.menu b.menu ");
}

TEST_F(InputTest, ReceiversChangeAfterTheDelivery)
{
    const auto late = Ref<TestLayer>::adopt(new TestLayer("c"));
    // Runs in the middle of the first round. That round still reaches "b" and not yet "c"; the
    // change counts from the second round on, which gives c.back and no b.back.
    m_layers[0]->onKey = [&] {
        m_layers[1]->setKeypadEnabled(false);
        Director::instance().runningScene()->addChild(late.get());
    };
    EXPECT_EQ(press(KeyBack), "a.key4 b.key4 a.back c.back ");
}

TEST_F(InputTest, ADestroyedReceiverIsLeftOutAtOnce)
{
    struct Receiver : KeypadReceiver
    {
        void onKeyDown(int, int) override { history += "dead "; }
    };
    auto* receiver = new Receiver;
    // Signed on by hand after the two layers, so "a" deletes it before its turn comes. Unlike one
    // that was switched off, it must not get the rest of the running round.
    Input::add(receiver);
    m_layers[0]->onKey = [&] {
        delete receiver;
        m_layers[0]->onKey = nullptr;
    };
    EXPECT_EQ(press(KeyUp), "a.key19 b.key19 ");
    EXPECT_EQ(press(KeyUp), "a.key19 b.key19 ");
}

namespace {

class Field : public TextInputDelegate
{
public:
    // One flag answers both questions, so a test can make the field refuse to be attached or to
    // let go.
    bool canAttachWithIME() override { return willing; }
    bool canDetachWithIME() override { return willing; }
    void insertText(const char* text, int length) override { content.append(text, length); }
    void deleteBackward() override { content.pop_back(); }
    // The digits stand for the order in which the notices are due, so a full round reads "1234".
    void keyboardWillShow(const Rect&) override { notices += "1"; }
    void keyboardDidShow(const Rect&) override { notices += "2"; }
    void keyboardWillHide(const Rect&) override { notices += "3"; }
    void keyboardDidHide(const Rect&) override { notices += "4"; }

    bool willing = true;
    std::string content;
    std::string notices;
};

} // namespace

TEST_F(InputTest, TextGoesToTheOneAttachedField)
{
    Field first;
    Field second;
    TextInput::type("lost");
    EXPECT_TRUE(first.attachWithIME());
    TextInput::type("一二");
    // A field that will not let go keeps the text, and the attempt of the other one fails. Once it
    // is willing, attaching the second detaches the first without a call to detachWithIME.
    first.willing = false;
    EXPECT_FALSE(second.attachWithIME());
    first.willing = true;
    EXPECT_TRUE(second.attachWithIME());
    EXPECT_FALSE(first.attached());
    EXPECT_FALSE(first.detachWithIME());
    TextInput::type("ab");
    TextInput::backspace();
    EXPECT_EQ(first.content, "一二");
    EXPECT_EQ(second.content, "a");
    EXPECT_TRUE(second.detachWithIME());
    TextInput::type("lost");
    {
        // Destroyed while attached. The text typed after the block must neither reach it nor fall
        // back to an earlier field.
        Field third;
        third.attachWithIME();
    }
    TextInput::type("lost");
    EXPECT_EQ(second.content, "a");
}

TEST_F(InputTest, EveryFieldHearsTheKeyboardComeAndGo)
{
    Field first;
    Field second;
    // Closing a keyboard that is not open gives no notice, here or at the second of the two calls
    // below. Otherwise there would be more than one 3 and one 4.
    TextInput::closeKeyboard();
    first.attachWithIME();
    TextInput::openKeyboard();
    EXPECT_TRUE(TextInput::keyboardOpen());
    first.detachWithIME();
    TextInput::closeKeyboard();
    TextInput::closeKeyboard();
    EXPECT_EQ(first.notices, "1234");
    // This field was never attached and still hears the same four notices.
    EXPECT_EQ(second.notices, "1234");
}
