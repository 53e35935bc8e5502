/*
 * Drives a game view the way a shell does: with numbered events, each carrying a record that is
 * passed by address and size. SetUp creates the view on the host of the layout fixture, invoke
 * sends records in, and Shell keeps what comes back out. Nodes cross this border as numbers
 * instead of pointers, so find turns the number in an answer back into a node. The tests follow
 * one screen from its XML to its commands, then look at reference counts, node numbers and the
 * values of the event constants.
 */
#include "LayoutTest.h"

#include "Binder.h"
#include "LayoutEvents.h"

using namespace ClientInterface::EVENT;

// A screen as the layout sees it: it writes down what it hears.
class ViewTest : public LayoutTest
{
protected:
    struct Shell : IGameShell
    {
        // Every record is read as if it began with a null-terminated key, so this shell suits just
        // the events whose records do.
        int Invoke(IClientUnknown* from, UINT id, void* record, UINT length) override
        {
            sender = from;
            heard.push_back(std::to_string(id) + " " + std::to_string(length) + " " +
                            std::string(static_cast<const char*>(record)));
            if (id == EVENT_CHILD_CMD) {
                last = *static_cast<const BASIC::EventChildCmd*>(record);
                // Looked up during the call, because the number stands for the pointer no longer
                // than that; the test finds it void afterwards.
                pointer = PointerFromId(last.lparam);
            }
            // The answer travels back inside the record, which is how OnWindowProcess gets its
            // handled flag.
            if (id == EVENT_WINDOW_PROCESS)
                static_cast<BASIC::EventWindowProcess*>(record)->handled = TRUE;
            return 0;
        }
        IClientUnknown* sender = nullptr;
        Log heard;
        BASIC::EventChildCmd last;
        const void* pointer = nullptr; // that came with it
    };

    void SetUp() override
    {
        LayoutTest::SetUp();
        ASSERT_EQ(CreateClientInterfaceEx(&view), 0);
        ASSERT_EQ(view->Create(host), 1);
    }
    void TearDown() override
    {
        // Null if creation failed or the test has given up its reference itself.
        if (view)
            view->Release();
        LayoutTest::TearDown();
    }

    template <class Record> int invoke(UINT id, Record& record)
    {
        return view->Invoke(&shell, id, &record, sizeof record);
    }
    // Asks the view for a node by key. The 77 set beforehand shows whether a failed search clears
    // the number: if it stayed, -1 would not match the expected 0. An empty key is answered with 0
    // and no node.
    GUI* find(const std::string& key)
    {
        BASIC::EventGetCfgGui record;
        putText(record.key, key);
        record.control = 77;
        const int answer = invoke(EVENT_GET_CFG_GUI, record);
        EXPECT_EQ(answer, record.control || key.empty() ? 0 : -1);
        return GuiFromId(record.control);
    }

    Shell shell;
    IGameView* view = nullptr;
};

TEST_F(ViewTest, ScreensBuildAskAndHearThroughEvents)
{
    // Longer than a key in a record can be: of the 70 characters 63 arrive, which the test checks
    // below.
    const std::string longKey(70, 'k');
    BASIC::EventCreateCfgGui create;
    putText(
        create.file,
        file(R"(<GUI Key="Main"><GUI Type="Gui" Key="panel" Size="9,9">
        <GUI Type="Gui" Key="button" Size="5,5"/><GUI Type="Gui" Key=")" +
             longKey +
             R"("/></GUI></GUI><UUI Key="Main" ID="now"><UUI Key="button" Offset="3,4"/></UUI>)"));
    putText(create.key, "Other");
    EXPECT_EQ(invoke(EVENT_CREATE_CFG_GUI, create), -1);
    EXPECT_FALSE(find("panel"));
    putText(create.key, "Main");
    // Without a shell or a record nothing may be built, so the proper call afterwards still
    // succeeds.
    EXPECT_EQ(view->Invoke(nullptr, EVENT_CREATE_CFG_GUI, &create, sizeof create), -1);
    EXPECT_EQ(view->Invoke(&shell, EVENT_CREATE_CFG_GUI, nullptr, 0), -1);
    ASSERT_EQ(invoke(EVENT_CREATE_CFG_GUI, create), 0);

    BASIC::EventUpdateCfgGui update;
    putText(update.file, create.file);
    putText(update.key, "Main");
    putText(update.id, "now");
    ASSERT_EQ(invoke(EVENT_UPDATE_CFG_GUI, update), 0);
    GUI* button = find("button");
    ASSERT_TRUE(button);
    EXPECT_EQ(button->GetStartPos(), (tagPOINT{3, 4}));
    EXPECT_FALSE(find(""));

    EXPECT_TRUE(shell.heard.empty());
    button->SendChildCommand(GCMD_BUTTON_CLICK, 0x1234567890, 7);
    EXPECT_EQ(shell.heard, Log{"1 76 button"});
    EXPECT_EQ(shell.sender, view);
    // The first parameter is cut to its low 32 bits: 0x1234567890 becomes 0x34567890.
    EXPECT_EQ(shell.last.wparam, 0x34567890u);
    EXPECT_EQ(shell.last.lparam, 7u);
    EXPECT_FALSE(shell.pointer);

    // The meld that a player chooses can be read while the command runs.
    const int meld = 0;
    button->SendChildCommand(GCMD_COMB_CHOSEN, 36, reinterpret_cast<LPARAM>(&meld));
    EXPECT_EQ(shell.pointer, &meld);
    EXPECT_EQ(shell.last.wparam, 36u);
    EXPECT_FALSE(PointerFromId(shell.last.lparam));

    find("panel")->GetChildByIndex(1)->SendChildCommand(1, 0, 0);
    EXPECT_EQ(shell.heard.back(), "1 76 " + longKey.substr(0, 63));

    auto* binder = dynamic_cast<CBinder*>(button);
    BOOL handled = FALSE;
    binder->OnWindowProcess(1, 2, 3, handled);
    EXPECT_TRUE(handled);
    // The qualified name runs CBinder's own OnSize, whatever the button's class does with it.
    binder->CBinder::OnSize(UINT{1}, UINT{2});
    EXPECT_EQ(shell.heard.back(), "11 64 button");

    // Value-initialised, so that apart from the key nothing is set, which hides the node.
    BASIC::EventSetRender hide{};
    putText(hide.key, "button");
    EXPECT_EQ(invoke(EVENT_SET_RENDER, hide), 0);
    EXPECT_FALSE(button->IsRender());

    BASIC::EventLoadRes resources;
    EXPECT_EQ(invoke(EVENT_LOAD_RES, resources), 0);
    EXPECT_EQ(invoke(12345, resources), -1);
}

TEST_F(ViewTest, LivesAsLongAsItIsReferredTo)
{
    EXPECT_EQ(CreateClientInterfaceEx(nullptr), -4);
    EXPECT_EQ(view->QueryInterface(nullptr), -4);
    EXPECT_EQ(view->Create(nullptr), 0);
    IClientUnknown* again = nullptr;
    // A successful query adds a reference: the two releases leave 1 and then 0.
    EXPECT_EQ(view->QueryInterface(&again), 0);
    EXPECT_EQ(again->Release(), 1);
    // The exchange empties the member first, or TearDown would release the view a second time.
    EXPECT_EQ(std::exchange(view, nullptr)->Release(), 0);
}

// A number names one node, for as long as it lives.
TEST_F(ViewTest, NodesHaveNumbers)
{
    GUI* node = add(root, "node", 0, 0, 1, 1);
    const UINT id = GuiToId(node);
    EXPECT_EQ(GuiToId(node), id);
    EXPECT_EQ(GuiFromId(id), node);
    EXPECT_NE(GuiToId(host), id);
    node->RemoveSelf(TRUE);
    // The number is checked after a frame, when the removed node is gone.
    frame();
    EXPECT_FALSE(GuiFromId(id));
    EXPECT_EQ(GuiToId(nullptr), 0u);
    EXPECT_FALSE(GuiFromId(0));
}

// CommandTests has the numbers of the commands for controls.
TEST(LayoutEvents, HaveTheirNumbers)
{
    // Written out as literals, so that inserting or moving a constant makes the test fail.
    EXPECT_THAT(
        (std::vector<UINT>{EVENT_CHILD_CMD, EVENT_LOAD_RES, EVENT_CREATE_CFG_GUI, EVENT_GET_CFG_GUI,
                           EVENT_UPDATE_CFG_GUI, EVENT_ON_SIZE, EVENT_WINDOW_PROCESS, EVENT_ARRANGE,
                           EVENT_ARRANGE_EX, EVENT_SET_TV_KEY_FOCUS}),
        testing::ElementsAre(1, 7, 8, 9, 10, 11, 12, 15, 17, 361));
}
