/*
 * Puts further layouts into one window and checks which of them a name and a key lead to. SetUp()
 * writes a file with two of them and opens the window, create() adds one under a name, and find()
 * and invoke() then look for its controls. The second test creates a layout under a name that is
 * already taken.
 */
#include "WindowTest.h"

// More layouts in one window.
class LayoutWindowTest : public WindowTest
{
protected:
    void SetUp() override
    {
        WindowTest::SetUp();
        // SHOP repeats a key of the window's own layout, so that a test can tell which of the two
        // was found.
        write("More.xml", R"(<Layout>
            <GUI Key="SHOP"><GUI Type="Gui" Key="KW_SHELF"/><GUI Type="Gui" Key="KW_MSGBOX_MAIN"/>
                <GUI Type="TextCtrl" Key="KW_PRICE" Size="0,0"/></GUI>
            <GUI Key="SHOP2"><GUI Type="Gui" Key="KW_SHELF2"/></GUI></Layout>)");
        open();
    }
    IGameView* create(const std::string& name, const std::string& node)
    {
        return window->CreateCfgWnd(name, "More.xml", node);
    }
    GUI* find(const std::string& layout, const std::string& key)
    {
        return window->GetCfgGui(layout, key);
    }
    int invoke(const std::string& layout, const std::string& key)
    {
        ClientInterface::EVENT::BASIC::EventSetRender record{.show = TRUE};
        putText(record.key, key);
        return window->Invoke(layout, ClientInterface::EVENT::EVENT_SET_RENDER, &record,
                              sizeof record);
    }
};

TEST_F(LayoutWindowTest, AreReachedByTheirNames)
{
    GUI* own = find("", "KW_MSGBOX_MAIN");
    ASSERT_TRUE(own);
    // For a lookup, even an unknown name leads to the window's own layout.
    for (const char* name : {"FW", "GV", "nobody"})
        EXPECT_EQ(find(name, "KW_MSGBOX_MAIN"), own) << name;
    EXPECT_FALSE(find("", "KW_SHELF"));

    IGameView* shop = create("shop", "SHOP");
    ASSERT_TRUE(shop);
    EXPECT_EQ(window->GetGameView("shop"), shop);
    EXPECT_EQ(window->GetGameView("GV"), window->GetGameView("FW"));
    EXPECT_FALSE(window->GetGameView(""));
    EXPECT_EQ(find("", "KW_MSGBOX_MAIN"), own); // the window's own comes first
    EXPECT_NE(find("shop", "KW_MSGBOX_MAIN"), own);
    EXPECT_TRUE(find("shop", "KW_SHELF"));
    EXPECT_FALSE(find("shop", "KW_BTN_CHAT"));
    EXPECT_FALSE(find("FW", "KW_SHELF"));
    EXPECT_TRUE(window->ArrangeCfgGui("shop", "KW_SHELF"));
    EXPECT_FALSE(window->ArrangeCfgGui("FW", "KW_SHELF"));

    EXPECT_EQ(invoke("shop", "KW_SHELF"), 0);
    // Without a name the other layouts are searched too; with FW only the window's own is.
    EXPECT_EQ(invoke("", "KW_SHELF"), 0);
    EXPECT_EQ(invoke("FW", "KW_SHELF"), -1);
    // Unlike the lookup above, Invoke() does not fall back on the window's own layout for an
    // unknown name.
    EXPECT_EQ(invoke("nobody", "KW_MSGBOX_MAIN"), -1);
    EXPECT_TRUE(window->SetText("", "KW_PRICE", "5", 0));
    EXPECT_EQ(text("KW_PRICE"), "5");
    EXPECT_TRUE(window->LoadCfgRes("a", "b", "c", "d"));
}

TEST_F(LayoutWindowTest, ANewOneTakesThePlaceOfItsName)
{
    ASSERT_TRUE(create("shop", "SHOP"));
    // Two steps up from the control is the node that holds the layout, and its children show
    // whether an old one stays behind.
    GUI* top = find("shop", "KW_SHELF")->GetParent()->GetParent();
    const UINT nodes = top->GetChildTotal();
    // A layout that cannot be created must leave the one of that name in place.
    EXPECT_FALSE(create("shop", "NOT THERE"));
    EXPECT_TRUE(find("shop", "KW_SHELF"));

    ASSERT_TRUE(create("shop", "SHOP2"));
    // Gives the replaced layout a frame to go before the nodes are counted.
    frame();
    EXPECT_FALSE(find("shop", "KW_SHELF"));
    EXPECT_TRUE(find("shop", "KW_SHELF2"));
    EXPECT_EQ(top->GetChildTotal(), nodes);
}
