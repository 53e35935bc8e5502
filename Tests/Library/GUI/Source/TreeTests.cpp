/*
 * Checks the tree of GUI nodes: attaching, owners, order, lookup, removal, updates and visibility,
 * with class info and the making of scenes at the end. Probe nodes write what their hooks are told
 * into a shared log, and heard() hands back what has come in since it was last called, so a test
 * compares exact sequences. Removal does not destroy a node at once. A node removed for good dies
 * during a later frame(), which is why many tests step frames between an action and its check.
 */
#include "CalledFrom.h"
#include "GuiTest.h"

#include "BaseWnd.h"

using testing::ElementsAre;
using testing::IsEmpty;

class TreeTest : public GuiTest
{
protected:
    // Made but not attached.
    Probe* lone(const char* name)
    {
        // Neither owner nor parent is given, so the node has to be attached before the next frame
        // or it dies there.
        auto* node = new Probe(log, name);
        node->Create(name, 10, 10, nullptr, nullptr);
        return node;
    }
    // Captions in the order of drawing.
    Log drawn(GUI* parent)
    {
        // Reads the children of the sprite, not the list of the GUI node. The two are separate
        // structures, and comparing this with captions() shows whether they have drifted apart.
        Log names;
        for (engine::Node* child : parent->GetBaseSprite()->children())
            names.push_back(static_cast<CBaseSprite*>(child)->GetCaption());
        return names;
    }
};

TEST_F(TreeTest, AttachingAsksPlacesAndGreetsInThisOrder)
{
    Probe* box = add(root, "box", 0, 0, 200, 100);
    // Switched on only after box has been placed itself, so its own placing stays out of the log.
    box->logsPlace = true;
    Probe* child = lone("child");
    child->logsPlace = true;
    EXPECT_TRUE(box->AppendChild(child, 5, 6));
    // The parent is asked first, then the place is proposed and taken, and create comes last. Its
    // 200,100 is the size of the box, not that of the child.
    EXPECT_THAT(heard(), ElementsAre("box attach child", "child moving 5,6", "child moved 5,6",
                                     "child create 200,100"));
    EXPECT_EQ(child->GetParent(), box);
    EXPECT_EQ(child->GetOwner(), box);

    box->acceptsChildren = FALSE;
    Probe* refused = lone("refused");
    // A refusal by the parent's hook still returns TRUE. Callers have to look at GetParent() to
    // learn whether the node was really attached.
    EXPECT_TRUE(box->AppendChild(refused, 0, 0));
    EXPECT_EQ(refused->GetParent(), nullptr);
    EXPECT_EQ(refused->GetOwner(), nullptr);
    EXPECT_EQ(box->GetChildTotal(), 1u);
    // FALSE is kept for nodes that cannot be attached at all: a null pointer, or a GUI on which
    // Create was not called.
    EXPECT_FALSE(box->AppendChild(nullptr, 0, 0));
    GUI raw;
    EXPECT_FALSE(box->AppendChild(&raw, 0, 0));
}

TEST_F(TreeTest, OwnerIsTheParentUnlessSet)
{
    Probe* box = add(root, "box", 0, 0, 200, 100);
    auto* child = new GUI;
    child->Create("child", 1, 1, root, nullptr);
    // The owner was given in Create, so attaching to box does not replace it, and commands go to
    // root past the parent.
    box->AppendChild(child, 0, 0);
    EXPECT_EQ(child->GetOwner(), root);
    child->SendChildCommand(544, 7, 0);
    EXPECT_THAT(heard(), ElementsAre("root hears child 544 7"));
    child->SetOwner(nullptr);
    // With no owner to ask, sending is not an error and gives 1.
    EXPECT_EQ(child->SendChildCommand(544, 0, 0), 1);
    EXPECT_EQ(child->SendNotifyEvent(1, 0, 0), 1);
    EXPECT_EQ(child->SendCommand(nullptr, 1, 0, 0), 1);
    // An owner that dies before the node hears nothing any more.
    Probe* owner = add(root, "owner", 0, 0, 1, 1);
    child->SetOwner(owner);
    owner->RemoveSelf(TRUE);
    frame();
    EXPECT_EQ(child->GetOwner(), nullptr);
}

TEST_F(TreeTest, ListAndDrawingOrderAgreeAfterEveryChange)
{
    Probe* box = add(root, "box", 0, 0, 200, 100);
    Probe* a = add(box, "A", 0, 0, 10, 10);
    Probe* b = add(box, "B", 0, 0, 10, 10);
    Probe* c = add(box, "C", 0, 0, 10, 10);
    const auto expect = [&](const Log& order, const CalledFrom& = {}) {
        EXPECT_EQ(captions(box), order);
        EXPECT_EQ(drawn(box), order);
    };
    // The flag TRUE puts the node behind the named one, FALSE before it: X comes after B, then Y
    // before A.
    box->InsertChild(lone("X"), 0, 0, b, TRUE);
    expect({"A", "B", "X", "C"});
    box->InsertChild(lone("Y"), 0, 0, a, FALSE);
    expect({"Y", "A", "B", "X", "C"});
    // Both are refused: root is no child of box, and with five children the last index is 4.
    EXPECT_FALSE(box->InsertChild(lone("no"), 0, 0, root, TRUE));
    EXPECT_FALSE(box->InsertChildByIndex(lone("no"), 0, 0, 5, FALSE));
    // Index 4 is C, so P lands between X and C.
    box->InsertChildByIndex(lone("P"), 0, 0, 4, FALSE);
    box->InsertChildByCaption(lone("Q"), 0, 0, "Y", FALSE);
    expect({"Q", "Y", "A", "B", "X", "P", "C"});
    for (const char* name : {"Q", "Y", "X", "P"})
        EXPECT_EQ(box->RemoveChildByCaption(name, FALSE, TRUE), 1u);
    expect({"A", "B", "C"});
    // The top is the end of the list, because what is drawn last covers the rest.
    a->BringToTop();
    expect({"B", "C", "A"});
    a->BringToBottom();
    expect({"A", "B", "C"});
    a->BringToBottom();
    expect({"A", "B", "C"});
    c->BringToPre(b);
    expect({"A", "C", "B"});
    // With no node to stand before, C goes to the end.
    c->BringToPre(nullptr);
    expect({"A", "B", "C"});
    box->ReverseChilds();
    expect({"C", "B", "A"});
    // New children of a list that has lost its first ones are drawn on top.
    box->RemoveChild(c, TRUE);
    // C and B were the first two after the reversal, so A is left alone with whatever drawing
    // position it had, and E must still come after it.
    box->RemoveChild(b, TRUE);
    add(box, "E", 0, 0, 10, 10);
    expect({"A", "E"});
    // A node that hangs elsewhere moves over, never below itself.
    EXPECT_TRUE(root->AppendChild(a, 0, 0));
    expect({"E"});
    EXPECT_EQ(a->GetParent(), root);
    // Moving to another parent keeps the old owner.
    EXPECT_EQ(a->GetOwner(), box);
    // Either call would close a loop in the tree: root is above box, and box cannot hold itself.
    EXPECT_FALSE(box->AppendChild(root, 0, 0));
    EXPECT_FALSE(box->AppendChild(box, 0, 0));
}

TEST_F(TreeTest, ChildrenAreFoundByPlaceNameAndDepth)
{
    Probe* box = add(root, "box", 0, 0, 200, 100);
    EXPECT_EQ(box->GetNextChild(nullptr), nullptr);
    EXPECT_EQ(box->GetPrevChild(nullptr), nullptr);
    Probe* a = add(box, "A", 0, 0, 10, 10);
    Probe* b = add(box, "B", 0, 0, 10, 10);
    Probe* deep = add(b, "deep", 0, 0, 10, 10);
    // Null starts a walk, at the first child going forward and at the last going back. The same
    // null comes out at the end, so a loop can feed each result into the next call.
    EXPECT_EQ(box->GetNextChild(nullptr), a);
    EXPECT_EQ(box->GetNextChild(a), b);
    EXPECT_EQ(box->GetNextChild(b), nullptr);
    EXPECT_EQ(box->GetNextChild(deep), nullptr);
    EXPECT_EQ(box->GetPrevChild(nullptr), b);
    EXPECT_EQ(box->GetPrevChild(b), a);
    EXPECT_EQ(box->GetPrevChild(a), nullptr);
    EXPECT_EQ(box->GetIndexByChild(b), 1);
    // A node that is no direct child gives 0 instead of an error, so the index alone does not
    // prove that it was found.
    EXPECT_EQ(box->GetIndexByChild(deep), 0);
    EXPECT_EQ(box->GetChildByCaption("B"), b);
    EXPECT_EQ(box->GetChildByCaption("deep"), nullptr);
    EXPECT_EQ(box->GetChildByIndex(2), nullptr);
    EXPECT_FALSE(box->FindChild(deep, FALSE));
    EXPECT_TRUE(box->FindChild(deep, TRUE));
    // The argument is the supposed ancestor, and the node it is called on is the descendant. A
    // node is not its own ancestor.
    EXPECT_TRUE(deep->TestAncestorOf(box));
    EXPECT_FALSE(deep->TestAncestorOf(a));
    EXPECT_FALSE(deep->TestAncestorOf(deep));
    EXPECT_FALSE(deep->TestAncestorOf(nullptr));
}

TEST_F(TreeTest, NodeWithoutParentDiesWithItsFrame)
{
    int destroyed = 0;
    lone("forgotten")->onDestroyed = [&] { ++destroyed; };
    Probe* attached = lone("attached");
    attached->onDestroyed = [&] { ++destroyed; };
    root->AppendChild(attached, 0, 0);
    frame();
    // Only the forgotten node has died; the attached one is held by the tree.
    EXPECT_EQ(destroyed, 1);
    // Once more created, it has a new sprite and the old one is gone with its children.
    add(attached, "child", 0, 0, 1, 1)->onDestroyed = [&] { destroyed += 10; };
    attached->RemoveSelf(FALSE);
    attached->Create("again", 5, 5, nullptr, nullptr);
    frame();
    // 1 from before, 10 for the child that went with the old sprite, and 1 for the node itself,
    // which was again without a parent when the frame ran.
    EXPECT_EQ(destroyed, 12);
}

TEST_F(TreeTest, RemovedNodesDieAtTheNextUpdateKeptOnesCanComeBack)
{
    int destroyed = 0;
    Probe* child = add(root, "child", 0, 0, 10, 10);
    child->onDestroyed = [&] { ++destroyed; };
    EXPECT_EQ(root->RemoveChild(child, FALSE), child);
    EXPECT_EQ(root->RemoveChild(child, FALSE), child); // no child any more
    EXPECT_EQ(child->GetParent(), nullptr);
    EXPECT_EQ(child->GetOwner(), nullptr);
    // Unlike a freshly created node, one removed with FALSE outlives the frames.
    frame(3);
    ASSERT_EQ(destroyed, 0);
    child->logsPlace = true;
    root->AppendChild(child, 1, 2);
    EXPECT_THAT(heard(),
                ElementsAre("child moving 1,2", "child moved 1,2", "child create 960,640"));
    // One reference means that keeping the node has left no second one behind, which would hold it
    // alive after the removal below.
    EXPECT_EQ(child->GetBaseSprite()->references(), 1u);
    // Nothing is handed back, since the node is now due to die, but the object still exists until
    // the frame.
    EXPECT_EQ(child->RemoveSelf(TRUE), nullptr);
    EXPECT_EQ(destroyed, 0);
    frame();
    EXPECT_EQ(destroyed, 1);

    // Kept nodes belong to whoever kept them; nodes in the tree may be deleted as well.
    child = add(root, "kept", 0, 0, 10, 10);
    child->onDestroyed = [&] { ++destroyed; };
    delete child->RemoveSelf(FALSE);
    child = add(root, "in the tree", 0, 0, 10, 10);
    child->onDestroyed = [&] { ++destroyed; };
    delete child;
    EXPECT_EQ(destroyed, 3);
    EXPECT_EQ(root->GetChildTotal(), 0u);

    // Indices 0, 2 and 4 are even and 1 and 3 are odd, hence 3 and then 2 removed.
    for (int i = 0; i < 5; ++i)
        add(root, i % 2 ? "odd" : "even", 0, 0, 1, 1);
    EXPECT_EQ(root->RemoveChildByCaption("even", TRUE, TRUE), 3u);
    EXPECT_EQ(root->RemoveAllChilds(TRUE), 2u);
}

TEST_F(TreeTest, UpdateReachesHiddenNodesAndStopsWhereAHookSaysSo)
{
    Probe* box = add(root, "box", 0, 0, 200, 100);
    Probe* child = add(box, "child", 0, 0, 10, 10);
    box->logsUpdates = child->logsUpdates = true;
    box->SetVisible(FALSE);
    // Throws away what has been logged so far, so that only the update is compared.
    heard();
    frame();
    EXPECT_THAT(heard(), ElementsAre("box update", "child update"));
    // The answer of the update hook decides whether the children are visited.
    box->updatesChildren = FALSE;
    frame();
    EXPECT_THAT(heard(), ElementsAre("box update"));
}

// A parent that goes during the update of its child lives until its own step is over.
TEST_F(TreeTest, NodesBeingUpdatedAreReleasedAfterwards)
{
    Probe* box = add(root, "box", 0, 0, 200, 100);
    Probe* child = add(box, "child", 0, 0, 10, 10);
    Probe* brother = add(box, "brother", 0, 0, 10, 10);
    int destroyed = 0;
    for (Probe* node : {box, child, brother})
        node->onDestroyed = [&] { ++destroyed; };
    // The child removes its own parent while the parent's children are being walked. The brother's
    // turn is still to come, and nothing may have been destroyed by then.
    child->on("update", [&] { box->RemoveSelf(TRUE); });
    brother->on("update", [&] {
        EXPECT_EQ(destroyed, 0);
        log.push_back("brother was there");
    });
    frame();
    EXPECT_THAT(heard(), ElementsAre("brother was there"));
    frame();
    EXPECT_EQ(destroyed, 3);
    // A destructor may remove more.
    Probe* next = add(root, "next", 0, 0, 10, 10);
    Probe* second = add(root, "second", 0, 0, 1, 1);
    second->onDestroyed = [&] { ++destroyed; };
    // The removal happens while the frame is already destroying nodes. Only second counts itself,
    // so going from 3 to 4 shows that it died in that same frame.
    next->onDestroyed = [&] { second->RemoveSelf(TRUE); };
    frame();
    next->RemoveSelf(TRUE);
    frame();
    EXPECT_EQ(destroyed, 4);
}

TEST_F(TreeTest, VisibilityIsToldToNodeAndParent)
{
    Probe* child = add(root, "child", 0, 0, 10, 10);
    child->logsPlace = root->logsPlace = true;
    child->SetVisible(FALSE);
    child->SetVisible(TRUE);
    // The node hears of the change before its parent does.
    EXPECT_THAT(heard(),
                ElementsAre("child hide", "root child hide", "child show", "root child show"));
    // SetCaption returns the old caption, and SetFilling tells whether anything changed.
    EXPECT_EQ(child->SetCaption("new"), "child");
    EXPECT_TRUE(child->SetFilling(TRUE));
    EXPECT_FALSE(child->SetFilling(TRUE));
}

namespace {

// Two levels below GUI are needed to tell a parent class from a grandparent.
class Derived : public GUI
{
    GUI_CLASS(Derived, GUI)
};
class Third : public Derived
{
    GUI_CLASS(Third, Derived)
};

} // namespace

TEST(ClassInfo, KindLooksOneClassUp)
{
    Third third;
    Derived derived;
    EXPECT_TRUE(third.TestClassInfo(Third::GetThisClassInfo()));
    EXPECT_FALSE(third.TestClassInfo(Derived::GetThisClassInfo()));
    EXPECT_TRUE(third.TestKindOf(Derived::GetThisClassInfo()));
    // GUI is two steps above Third. The test covers the class itself at most one step up, so it
    // cannot stand in for a dynamic_cast.
    EXPECT_FALSE(third.TestKindOf(GUI::GetThisClassInfo()));
    EXPECT_TRUE(derived.TestKindOf(GUI::GetThisClassInfo()));
    EXPECT_FALSE(derived.TestKindOf(nullptr));
    EXPECT_STREQ(third.GetRuntimeClassInfo()->GetClassName(), "Third");
}

TEST_F(TreeTest, SceneWithoutRootCannotBeMade)
{
    struct Rootless : CBaseScene
    {
        GUI* CreateRootGui() override { return nullptr; }
    };
    // make gives null rather than a scene without a root.
    EXPECT_EQ(CBaseScene::make<Rootless>(), nullptr);
}

TEST_F(TreeTest, FrameworkWindowPutsASceneUnderItsHost)
{
    struct Window : BaseWnd
    {
        // Keeps the node it is given, so the test can compare it with the root of the finished
        // scene.
        BOOL OnFrameworkInit(GUI* node) override { return root = node, TRUE; }
        GUI* root = nullptr;
    } window;
    // Without a host there is nothing to hang the scene under, and no scene is made.
    EXPECT_EQ(window.Create(nullptr), nullptr);
    const auto host = engine::Ref<engine::Node>::adopt(new engine::Node);
    CBaseScene* made = window.Create(host.get());
    ASSERT_NE(made, nullptr);
    EXPECT_EQ(made->parent(), host.get());
    EXPECT_EQ(window.root, made->GetRootGui());
    EXPECT_EQ(window.root->GetSize(), (SIZE{960, 640}));
}
