/*
 * Stresses the GUI tree with random actions taken from inside its own hooks. Each hook of a Wild
 * node calls the shared Crowd, which may pick two nodes and move, remove, delete or change them,
 * and that in turn calls more hooks. The test drives this with touches, keys and frames under 60
 * seeds. There is little to compare: a run passes by surviving, by leaving the tree empty and by
 * having done enough. Random choices come from the crowd's generator, so a seed repeats its run.
 */
#include "PictureTest.h"

#include <array>
#include <random>

namespace {

// A node that may do anything to any node, itself included, whenever it is called.
class Wild : public GUI
{
public:
    // What all of them share. The seed makes a run that went wrong come again.
    struct Crowd
    {
        explicit Crowd(unsigned seed) : random(seed) {}
        // Gives 0 to count - 1, so count must be above zero.
        int pick(int count) { return static_cast<int>(random() % static_cast<unsigned>(count)); }
        // May return the root, or the very node whose hook is running. The list must not be empty.
        GUI* any() { return nodes[static_cast<size_t>(pick(static_cast<int>(nodes.size())))]; }
        void act();

        std::mt19937 random;
        std::vector<GUI*> nodes; // the first is the root of the scene
        int calls = 0;           // of act, in each other
        // Only ever grows, so the test can tell that a run really did something.
        int actions = 0;
    };

    // Registers before Create, so the first node made is nodes[0]. The destructor takes the node
    // out again, and so any() finds living nodes only.
    explicit Wild(Crowd& crowd) : m_crowd(crowd) { crowd.nodes.push_back(this); }
    ~Wild() override { std::erase(m_crowd.nodes, this); }

    BOOL OnCreate(LONG, LONG) override { return act(); }
    BOOL OnAttachChild(GUI*, LONG, LONG) override { return act(); }
    BOOL OnUpdate(FLOAT) override { return act(); }
    // The comma runs the action first and then answers FALSE, whatever the action did.
    BOOL OnMoving(LONG&, LONG&) override { return act(), FALSE; }
    void OnMove(LONG, LONG) override { act(); }
    BOOL OnSizing(LONG&, LONG&) override { return act(), FALSE; }
    void OnSize(LONG, LONG) override { act(); }
    void OnShow(BOOL) override { act(); }
    void OnChildShow(GUI*, BOOL) override { act(); }
    void OnAutoMoveFinish() override { act(); }
    void OnAniPlayFinish() override { act(); }
    void OnCursorEnter() override { act(); }
    void OnCursorLeave() override { act(); }
    void OnCursorDown(UINT, LONG, LONG) override { act(); }
    void OnCursorUp(UINT, LONG, LONG) override { act(); }
    void OnMouseEnter() override { act(); }
    void OnMouseLeave() override { act(); }
    void OnMouseMove(LONG, LONG) override { act(); }
    void OnMouseLButton(LONG, LONG, UINT) override { act(); }
    void OnDragTest(POINT*, const POINT&) override { act(); }
    void OnDragging() override { act(); }
    void OnDragDrop() override { act(); }
    void OnChildDragTest(GUI*, POINT*, const POINT&) override { act(); }
    void OnChildDragging(GUI*) override { act(); }
    void OnChildDragDrop(GUI*) override { act(); }
    void OnGoAniFrame(LONG, LONG) override { act(); }
    void OnAttachAnimate(const char*, UINT, UINT, BOOL) override { act(); }
    void OnDetachAnimate() override { act(); }
    void OnCapture(BOOL) override { act(); }
    BOOL OnRender(LONG, LONG, LONG, LONG) override { return act(); }
    void OnKeyDown(UINT, UINT) override { act(); }
    LRESULT OnChildCommand(GUI*, UINT, WPARAM, LPARAM) override { return act(); }

private:
    // Nothing of this node is touched behind the crowd's action.
    BOOL act() { return m_crowd.act(), TRUE; }

    // The action may delete this node. The reference is read before the call and the answer is a
    // constant, so nothing is read from the node afterwards. The crowd has to outlive its nodes,
    // whose destructors still use it.
    Crowd& m_crowd;
};

void Wild::Crowd::act()
{
    // Two of three calls do nothing, and actions nest at most four deep. Without that limit, hooks
    // that set off hooks could recurse without end.
    if (calls >= 4 || pick(3) != 0)
        return;
    ++calls;
    ++actions;
    GUI* node = any();
    GUI* other = any();
    // Worked out before the action, which may change the list. The root is spared from removal,
    // deletion and moving, so the crowd stays attached to the scene.
    const bool isRoot = node == nodes[0];
    const LONG x = pick(300), y = pick(200);
    const auto yes = static_cast<BOOL>(pick(2));
    switch (pick(24)) {
    case 0:
    case 1:
    case 2:
        // Three of the 24 choices make nodes, so the crowd needs a ceiling.
        if (nodes.size() < 60) {
            auto* child = new Wild(*this);
            child->Create("wild", x, y, nullptr, nullptr);
            child->SetDragDrop(yes);
            node->AppendChild(child, x, y);
        }
        break;
    case 3:
        if (!isRoot)
            node->RemoveSelf(TRUE);
        break;
    case 4:
        // The removed node stays in the crowd without a parent and can be hung up again by a later
        // action.
        if (!isRoot)
            node->RemoveSelf(FALSE);
        break;
    case 5:
        // Deletes at once instead of at the next update, even if a hook of that node is on the
        // call stack.
        if (!isRoot && pick(3) == 0)
            delete node;
        break;
    case 6:
        // other may be the node itself or one below it, which AppendChild has to refuse.
        if (!isRoot)
            other->AppendChild(node, x, y);
        break;
    case 7:
        if (!isRoot)
            other->InsertChildByIndex(node, x, y, 0, yes);
        break;
    case 8:
        yes ? node->BringToTop() : node->BringToPre(other);
        break;
    case 9:
        node->ReverseChilds();
        break;
    case 10:
        if (pick(4) == 0)
            node->RemoveAllChilds(yes);
        break;
    case 11:
        node->SetSize(x, y);
        break;
    case 12:
        if (!isRoot)
            yes ? node->SetWorldPos(x, y)
                : node->SetReference(other, HOR_CENTER_CENTER, VER_TOP_BOTTOM, {});
        break;
    case 13:
        node->SetRender(yes, pick(2), pick(2));
        break;
    case 14:
        node->AutoMoveTo(x, y, pick(5), pick(3));
        break;
    case 15:
        node->AutoFaceOut(pick(5), 0, yes, yes);
        break;
    case 16:
        node->StopAction(pick(8));
        break;
    case 17:
        node->AppendPathPoint(1, 1);
        break;
    case 18:
        yes ? node->SetDragging() : node->CancelDragging();
        break;
    case 19:
        node->SetKeyFocus();
        node->SetFocus();
        break;
    case 20:
        yes ? node->AttachAnimate("Test.Wild", 1, 0, FALSE) : node->DetachAnimate();
        break;
    case 21:
        node->PlayAni(pick(3), 1, yes, yes);
        break;
    case 22:
        node->SetOwner(other);
        break;
    case 23:
        yes ? node->SetVisible(TRUE) : node->SetCapture(TRUE);
        break;
    }
    // The count belongs to the crowd, so it can be lowered even if the calling node is gone.
    --calls;
}

} // namespace

TEST_F(PictureTest, AnythingMayHappenInAnyHook)
{
    // Provides the animation that the actions attach as Test.Wild.
    animate("Wild", "", {"", "", ""});
    using Phase = engine::Input::TouchPhase;
    int total = 0;
    for (unsigned seed = 0; seed < 60; ++seed) {
        // Names the seed in a failure message, which is all that is needed to repeat the run.
        SCOPED_TRACE(seed);
        Wild::Crowd crowd(seed);
        auto* top = new Wild(crowd);
        top->Create("top", 960, 640, nullptr, nullptr);
        root->AppendChild(top, 0, 0);
        for (int i = 0; i < 300; ++i) {
            const auto x = static_cast<float>(crowd.pick(400)),
                       y = static_cast<float>(crowd.pick(300));
            // One touch takes four rounds: began, moved twice, ended. 300 rounds make 75 touches.
            touch(std::array{Phase::Began, Phase::Moved, Phase::Moved, Phase::Ended}[i % 4], x, y);
            engine::Input::keyPressed(engine::KeyEnter);
            frame();
        }
        total += crowd.actions;
        // The kept ones are ours.
        crowd.calls = 100;
        // Deleting a node can take its children along, and they leave the list too. The loop
        // therefore asks for the last one anew each time.
        while (!crowd.nodes.empty())
            delete crowd.nodes.back();
        EXPECT_EQ(root->GetChildTotal(), 0u);
    }
    // Keeps the test from passing because hardly anything happened; it asks for about 167 actions
    // per seed.
    EXPECT_GT(total, 10000);
}
