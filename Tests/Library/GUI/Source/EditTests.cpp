/*
 * Drives edit controls the way a player does, with touches and typed text, and checks their
 * content, what they show and what they report. Edits are children of root but send their commands
 * to a separate owner, which logs them; taking the reports empties that log, so an expectation
 * covers only what happened since the last one. The owner can also run an action in the middle of
 * a report, to destroy the edits at awkward moments. The last tests read the off-screen picture to
 * find the caret and the text.
 */
#include "EditCtrl.h"
#include "GuiTest.h"

#include "Input.h"

using engine::TextInput;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Writes down what edits report, and may run something in the middle of it.
class Owner : public GUI
{
public:
    Log log;
    std::map<UINT, std::function<void(GUI*)>> actions;

    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM w, LPARAM) override
    {
        // Lower command ids are of no interest here and stay out of the log.
        if (id < GCMD_EDIT_ATTACH_IME)
            return 0;
        EXPECT_EQ(w, reinterpret_cast<WPARAM>(sender));
        // The caption is read before the action runs, because the action may delete the sender.
        // Nothing below touches the sender again.
        log.push_back(sender->GetCaption() + " " + std::to_string(id));
        if (const auto action = actions.find(id); action != actions.end())
            action->second(sender);
        return 0;
    }
};

} // namespace

class EditTest : public GuiTest
{
protected:
    uiEditCtrl* edit(const char* name, LONG y, LONG w = 200)
    {
        auto* node = new uiEditCtrl;
        node->Create(name, w, 30, &owner, nullptr);
        root->AppendChild(node, 0, y);
        return node;
    }
    void click(float y)
    {
        down(10, y + 10);
        up(10, y + 10);
    }
    static std::string shown(const uiEditCtrl* edit)
    {
        // The qualified call asks the text sprite for the string it draws. That may be the
        // scrolled part, the mask or the place holder, while GetText gives the content.
        return edit->GetEditSprite()->CTextSprite::getString();
    }
    Log reports() { return std::exchange(owner.log, {}); }

    Owner owner;
};

TEST_F(EditTest, AnInputMethodFindsTheCaretBehindTheText)
{
    uiEditCtrl* name = edit("name", 100);
    root->SetScale(2);
    const CEditSprite* sprite = name->GetEditSprite();
    const engine::Rect empty = sprite->caret();
    EXPECT_TRUE(sprite->toWorld().apply(engine::Rect{0, 0, 200, 30}).contains({empty.x, empty.y}));
    name->InsertText("中中");
    const float width =
        sprite->getStringSize("中中", sprite->getFontName(), sprite->getFontSize()).width;
    // The caret is given in world coordinates, so under a root scaled by 2 it moves by twice the
    // width of the text.
    EXPECT_NEAR(sprite->caret().x - empty.x, 2 * width, 2);
}

TEST_F(EditTest, EnterPassesTheKeyboardOn)
{
    uiEditCtrl* first = edit("first", 0);
    uiEditCtrl* second = edit("second", 100);
    first->SetNextEditCtrl(root); // is no edit
    EXPECT_EQ(first->GetEditSprite()->getNextEditSprite(), nullptr);
    first->SetNextEditCtrl(second);

    click(0);
    EXPECT_THAT(reports(), ElementsAre("first 531", "first 529"));
    TextInput::type("a中");
    // The line break ends the input: b still goes into the first edit, and c goes into neither of
    // them.
    TextInput::type("b\nc");
    EXPECT_STREQ(first->GetText(), "a中b");
    EXPECT_THAT(reports(), ElementsAre("first 532", "first 530"));
    // The keyboard is closed at first and passes to the second edit with the next frame, which is
    // why its reports come only after frame().
    EXPECT_FALSE(TextInput::keyboardOpen());
    frame();
    EXPECT_THAT(reports(), ElementsAre("second 531", "second 529"));
    EXPECT_TRUE(second->IsFocus());
    TextInput::type("x");
    EXPECT_STREQ(second->GetText(), "x");
    EXPECT_STREQ(first->GetText(), "a中b");
    TextInput::type("\n");
    frame();
    EXPECT_THAT(reports(), ElementsAre("second 532")); // nobody is next

    first->SetFocus(); // the keyboard hears who wants it
    EXPECT_THAT(reports(), ElementsAre("first 531", "first 529"));
    // Moving the focus leaves the input with the first edit, so it can still be detached once; the
    // second call finds nothing to detach.
    root->SetFocus();
    EXPECT_TRUE(first->DetachWithIME());
    EXPECT_FALSE(first->DetachWithIME());
    EXPECT_THAT(reports(), IsEmpty()); // it is no longer the focused edit's

    // The first edit still names this one as its successor. The link has to be cleared when the
    // node goes, or the line break typed below would follow a dead pointer.
    root->RemoveChild(second, TRUE);
    frame();
    EXPECT_EQ(first->GetEditSprite()->getNextEditSprite(), nullptr);
    click(0);
    TextInput::type("\n");
    frame(2);
}

TEST_F(EditTest, EditsMayGoWhileTheKeyboardMoves)
{
    // Four commands with two ways of dying make eight cases. In each, the edit goes while it is
    // still reporting, and its successor goes with it, so the code behind the report may use
    // neither.
    for (const UINT command : {GCMD_KEYBOARD_WILL_SHOW, GCMD_EDIT_ATTACH_IME,
                               GCMD_KEYBOARD_WILL_HIDE, GCMD_KEYBOARD_DID_HIDE})
        for (const bool atOnce : {false, true}) {
            SCOPED_TRACE(testing::Message() << command << atOnce);
            GuiLink first = edit("first", 0);
            GuiLink second = edit("second", 100);
            static_cast<uiEditCtrl*>(&*first)->SetNextEditCtrl(second);
            owner.actions = {{command, [&](GUI* sender) {
                                  root->RemoveChild(second, TRUE);
                                  if (atOnce)
                                      delete sender;
                                  else
                                      root->RemoveChild(sender, TRUE);
                              }}};
            click(0);
            TextInput::type("a\n");
            endDoubleTouch();
            // The action holds references to variables of this loop pass, while the owner outlives
            // it, so it has to go before they do.
            owner.actions.clear();
            EXPECT_EQ(first, nullptr);
            EXPECT_EQ(second, nullptr);
        }
}

TEST_F(EditTest, ContentIsLimitedScrolledAndMasked)
{
    uiEditCtrl* node = edit("edit", 0, 80); // five characters of 16
    node->SetHolderText("请输入您的昵称");
    // The length counts the seven characters of the place holder that is shown, although the
    // content is empty.
    EXPECT_EQ(node->GetTextLength(), 7u);
    EXPECT_STREQ(node->GetText(), "");

    node->SetLineLimit(6);
    click(0);
    TextInput::type("一二三四五");
    EXPECT_EQ(shown(node), "一二三四五");
    TextInput::type("六七");
    // The limit of 6 drops the seventh character. Six are still one more than the box holds, so
    // the first one scrolls out of view.
    EXPECT_STREQ(node->GetText(), "一二三四五六");
    EXPECT_EQ(shown(node), "二三四五六");
    TextInput::backspace();
    EXPECT_STREQ(node->GetText(), "一二三四五");
    // An edit of one line cuts the text at the break and keeps one character. Unlike a typed
    // break, this leaves the keyboard open.
    EXPECT_EQ(node->SetText("二\n三", 0), 1u);
    EXPECT_TRUE(TextInput::keyboardOpen());
    TextInput::backspace();
    // The text is already empty here, and deleting once more must do no harm.
    TextInput::backspace();
    EXPECT_STREQ(node->GetText(), "");
    EXPECT_EQ(shown(node), "请输入您的昵称"); // the limit is for the content

    node->SetDimensions({300, 30});
    node->SetPasswordChar("*");
    EXPECT_TRUE(node->SetEncryption(TRUE));
    node->SetText("密码a", 0);
    EXPECT_STREQ(node->GetText(), "密码a");
    EXPECT_EQ(shown(node), "*******"); // one for each byte
    // Two characters of three bytes each plus a and b make 8.
    EXPECT_EQ(node->InsertText("b"), 8u);
    EXPECT_STREQ(node->GetText(), "密码ab");

    uiEditCtrl* boxless = edit("boxless", 100);
    boxless->SetDimensions({0, 0});
    boxless->SetText("九筒", 0);
    // A box without a size has no width to scroll in, so the text is shown whole.
    EXPECT_EQ(shown(boxless), "九筒");
}

TEST_F(EditTest, ADelegateMayForbid)
{
    // Answers true, which forbids the step, when the name of the step or the text in question
    // occurs in the forbidden string.
    struct Delegate : CEditDelegate
    {
        std::string forbidden;
        bool forbids(const char* what) { return forbidden.find(what) != forbidden.npos; }
        bool onAttachWithIME(CEditSprite*) override { return forbids("attach"); }
        bool onDetachWithIME(CEditSprite*) override { return forbids("detach"); }
        bool onInsertText(CEditSprite*, const char* text, UINT bytes) override
        {
            // The text is taken by its byte count and so need not end in a zero.
            return forbids(std::string(text, bytes).c_str());
        }
        bool onDeleteBackward(CEditSprite*, const char* text, UINT bytes) override
        {
            return onInsertText(nullptr, text, bytes);
        }
        bool onDraw(CEditSprite*) override { return forbids("draw"); }
    } delegate;
    uiEditCtrl* node = edit("edit", 0);
    node->GetEditSprite()->setDelegate(&delegate);

    delegate.forbidden = "attach";
    click(0);
    EXPECT_THAT(reports(), IsEmpty());
    delegate.forbidden = "7";
    click(0);
    TextInput::type("7\n"); // the line break goes with it
    EXPECT_TRUE(TextInput::keyboardOpen());
    TextInput::type("8中");
    delegate.forbidden = "中";
    TextInput::backspace();
    // Deleting asks with the character that would go, all three bytes of it, and a refusal keeps
    // it whole.
    EXPECT_STREQ(node->GetText(), "8中");
    delegate.forbidden = "detach";
    TextInput::type("\n");
    EXPECT_TRUE(TextInput::keyboardOpen());
    delegate.forbidden = "";
    TextInput::type("\n");
    EXPECT_FALSE(TextInput::keyboardOpen());
    // The delegate is a local variable and dies before the edit, which belongs to root.
    node->GetEditSprite()->setDelegate(nullptr);
}

// ---- What is drawn

class EditDrawTest : public EditTest
{
protected:
    EditDrawTest() { display = engine::Director::Display::OffScreen; }

    // The columns of a row that are not black, first and last, and the brightest colour there.
    struct Drawn
    {
        int first = -1, last = -1;
        DWORD colour = 0;
    };
    // Looks at columns from up to but not including to; first and last stay -1 when all are black.
    // It calls no frame() itself, so the tests decide how far the blinking gets.
    static Drawn row(int y, int from, int to)
    {
        const std::vector<uint8_t> picture = engine::Director::instance().picture();
        Drawn drawn;
        for (int x = from; x < to; ++x) {
            const uint8_t* pixel = &picture[static_cast<size_t>(y * 960 + x) * 4];
            const auto colour = static_cast<DWORD>(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
            if (!colour)
                continue;
            drawn.first = drawn.first < 0 ? x : drawn.first;
            drawn.last = x;
            // Colours are compared as whole numbers, so red outweighs green, and green outweighs
            // blue.
            drawn.colour = std::max(drawn.colour, colour);
        }
        return drawn;
    }
};

TEST_F(EditDrawTest, TheCaretStandsBehindTheTextAndBlinksOut)
{
    uiEditCtrl* node = edit("edit", 0);
    node->SetFontSize(20);
    node->SetCaretOffsetY(0);
    node->SetDimensions({200, 30});
    node->SetText("", 0);
    EXPECT_EQ(row(15, 0, 200).first, -1); // not touched
    click(0);
    const Drawn caret = row(15, 0, 200);
    EXPECT_EQ(caret.colour, 0x426BF2u);
    EXPECT_NEAR(caret.first, 2, 2);
    EXPECT_NEAR(caret.last, 2, 2);
    // Centred in the box, the caret covers about rows 5 to 24: rows 4 and 26 stay black, 6 and 23
    // do not.
    EXPECT_EQ(row(4, 0, 200).first, -1); // it is 20 high in the middle of 30
    EXPECT_NE(row(6, 0, 200).first, -1);
    EXPECT_NE(row(23, 0, 200).first, -1);
    EXPECT_EQ(row(26, 0, 200).first, -1);

    frame(15);
    EXPECT_NE(row(15, 0, 200).first, -1);
    frame(13);
    // The caret is still there after 15 frames, gone after 28 and back after 48.
    EXPECT_EQ(row(15, 0, 200).first, -1); // gone for a moment
    frame(20);
    EXPECT_EQ(row(15, 0, 200).colour, 0x426BF2u);

    node->SetTextColor(0xFF0000);
    TextInput::type("中中");
    // Two characters of 20 move the caret from column 2 to 42.
    EXPECT_NEAR(row(15, 41, 200).first, 42, 2);
    EXPECT_EQ(row(15, 0, 39).colour & 0xFFFF, 0u);
    node->SetHolderText("中中");
    node->SetHolderTextColor(0x00FF00);
    node->SetText("", 0);
    // Starting at column 5 leaves out the caret, so what remains is the green place holder.
    EXPECT_EQ(row(15, 5, 40).colour & 0xFF00FF, 0u);
    EXPECT_EQ(node->GetTextColor(), 0xFF0000u);
    EXPECT_NEAR(row(15, 0, 4).first, 2, 2); // before the place holder
}

TEST_F(EditDrawTest, SeveralLinesAreWrittenFromTheTop)
{
    uiEditCtrl* node = edit("edit", 0);
    node->SetMultiLine(TRUE);
    node->SetFontSize(20); // in lines of 25
    node->SetDimensions({100, 60});
    node->SetTextColor(0xFF0000);
    node->SetHolderText("中中");
    click(0);
    // The text is pure red, so a share of blue can only come from the caret.
    const auto caret = [](int line) {
        const Drawn drawn = row(line * 25 + 3, 0, 110); // above most characters
        return drawn.colour & 0xFF ? drawn.last : -1;
    };
    EXPECT_NEAR(row(3, 0, 110).first, 2, 2); // before the place holder
    TextInput::type("一一一一一一一");
    frame();
    EXPECT_EQ(caret(0), -1);
    // Five characters of 20 fit into a width of 100. Seven leave two on the second line, which
    // puts the caret at 2 + 40.
    EXPECT_NEAR(caret(1), 42, 2);
    TextInput::type("一一一一一一");
    frame();
    // Thirteen characters make lines of 5, 5 and 3, but a height of 60 holds two lines of 25. The
    // last two are shown, with the caret at 2 + 60, and the content keeps all thirteen.
    EXPECT_NEAR(caret(1), 62, 2); // the first line has left
    EXPECT_NE(row(12, 0, 20).first, -1);
    EXPECT_EQ(row(62, 0, 110).first, -1);
    EXPECT_EQ(utf8CharCount(node->GetText()), 13u);
    for (int i = 0; i < 13; ++i)
        TextInput::backspace();
    frame();
    EXPECT_NEAR(row(3, 0, 110).first, 2, 2); // before the place holder
}
