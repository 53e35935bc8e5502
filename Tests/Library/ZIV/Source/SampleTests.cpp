#include "LayoutTest.h"

// A screen from a file that a designer could have written, drawn as a player would see it. The
// pictures stay in the build folder, to be looked at: layout.png and layouts.png.
class SampleTest : public PictureTest
{
protected:
    SampleTest() { display = engine::Director::Display::OffScreen; }

    void SetUp() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        PictureTest::SetUp();
        ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    }

    // Answers each click with the key of the control.
    struct Shell : IGameShell
    {
        int Invoke(IClientUnknown*, UINT, void* record, UINT) override
        {
            const auto* event =
                static_cast<const ClientInterface::EVENT::BASIC::EventChildCmd*>(record);
            if (event->command == GCMD_BUTTON_CLICK)
                clicked.push_back(event->key);
            return 0;
        }
        Log clicked;
    };

    struct Screen
    {
        std::unique_ptr<CCfgUI> layout{new CCfgUI};
        Shell shell;
    };
    void open(Screen& screen, LONG x, LONG y, LONG w, LONG h, const std::string& set)
    {
        const std::string file = SOURCE_FOLDER "/Tests/Library/ZIV/Source/Sample.xml";
        GUI* host = add(root, "host", x, y, w, h);
        ASSERT_TRUE(screen.layout->CreateCfgUI(file, "HandEnd", host));
        ASSERT_TRUE(screen.layout->UpdateCfgUI(file, "HandEnd", set));
        screen.layout->InitShell(&screen.shell);
    }
    void tap(Screen& screen, const std::string& key)
    {
        tagRECT rect;
        screen.layout->FindGui(key)->GetWorldRectInScale(rect);
        const auto x = static_cast<float>(rect.left + rect.right) / 2;
        const auto y = static_cast<float>(rect.top + rect.bottom) / 2;
        down(x, y);
        up(x, y);
        frame(5);
    }
};

TEST_F(SampleTest, AScreenFromAFile)
{
    Screen screen;
    open(screen, 0, 0, 960, 640, "960-640");
    ASSERT_TRUE(screen.layout->FindGui("medal"));
    frame(3);
    ASSERT_TRUE(engine::Director::instance().savePicture("layout.png"));
    tap(screen, "again");
    tap(screen, "leave");
    EXPECT_EQ(screen.shell.clicked, Log{"again"});
}

// The same layout on screens of other shapes: what is drawn is where it can be touched.
TEST_F(SampleTest, OnScreensOfEveryShape)
{
    Screen screens[4];
    open(screens[0], 0, 0, 480, 320, "480-320");
    open(screens[1], 500, 20, 400, 300, "960-640");
    open(screens[2], 0, 360, 480, 270, "960-640");
    open(screens[3], 600, 340, 200, 300, "480-320");
    frame(3);
    ASSERT_TRUE(engine::Director::instance().savePicture("layouts.png"));
    for (Screen& screen : screens) {
        tap(screen, "again");
        tap(screen, "leave");
        EXPECT_EQ(screen.shell.clicked, Log{"again"});
    }
}
