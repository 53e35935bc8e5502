/*
 * Checks how resource files are read and how nodes show, play and sound what they declare. Most
 * tests write a tiny animation, show it on a node and step through it frame by frame, comparing
 * the frame, position, scale or size after each step. Sounds are counted and reports logged, and
 * taking either starts it anew, so a bare sounds() call only clears the count. Declared keys live
 * in one shared manager for the whole run, which is why the tests use different names.
 */
#include "PictureTest.h"

using testing::ElementsAre;

// ---- Resource files

TEST_F(PictureTest, ValuesOfResourceFiles)
{
    // Text gives x, y, width and height, the result left, top, right and bottom: 1,2,30,40 ends at
    // 31 and 42. A width without a height counts for nothing, and text behind a number is ignored.
    // Numbers are held to 1000000000, so that the sum of two still fits into 32 bits. An empty
    // part or fewer than three parts are refused, and the rectangle is then empty.
    struct
    {
        const char* text;
        bool valid;
        tagRECT rect;
    } const cases[] = {
        {"1,2,30,40", true, {1, 2, 31, 42}},
        {"1,2,30", true, {1, 2, 1, 2}},
        {" 5, -6,7,8x", true, {5, -6, 12, 2}},
        {"99999999999,0,99999999999,1", true, {1000000000, 0, 2000000000, 1}},
        {",2,3,4", false, {}},
        {"1,,3,4", false, {}},
        {"1,2", false, {}},
        {"", false, {}},
        {nullptr, false, {}},
    };
    for (const auto& [text, valid, expected] : cases) {
        tagRECT rect;
        EXPECT_EQ(CResMgr::convertToRect(text, rect), valid) << text;
        EXPECT_EQ(rect, expected) << text;
    }
    tagPOINT point{8, 9};
    // Unlike a rectangle, a point keeps its old value when the text is refused.
    EXPECT_FALSE(CResMgr::convertToPoint("7", point));
    EXPECT_EQ(point, (tagPOINT{8, 9}));
    // An empty first part counts as 0 here, while a rectangle refuses it.
    EXPECT_TRUE(CResMgr::convertToPoint(",5", point));
    EXPECT_EQ(point, (tagPOINT{0, 5}));
}

TEST_F(PictureTest, ResourceFilesDeclareKeysForTheWholeRun)
{
    const CResMgr& resources = CResMgr::instance();
    load(R"(<A name="Keys"><texture resname="One" filename="first.png"/><texture resname="Two"/>
            <picture resname="Three" filename="x.png"/></A>
            <B><texture resname="Four" filename="x.png"/></B>
            <C name="More"><effect resname="One" filename="one.wav"/></C>)");
    load(R"(<A name="Keys"><texture resname="One" filename="second.png"/></A>)");
    // The first declaration of a texture key wins; the second load does not replace it.
    EXPECT_STREQ(resources.getTexPath("Keys.One"), "first.png");
    EXPECT_STREQ(resources.getSndPath("More.One"), "one.wav");
    // A key is the name of the group, a dot and the resname. These have no group, no file name,
    // another element, a group without a name, or belong to a sound.
    for (const char* key : {"One", "Keys.Two", "Keys.Three", ".Four", "More.One"})
        EXPECT_EQ(resources.getTexPath(key), nullptr) << key;

    EXPECT_FALSE(GUI::LoadRes(""));
    // A missing file counts as loaded, while an empty name does not.
    EXPECT_TRUE(GUI::LoadRes(path("missing.xml")));
    load("<A name=\"Keys\"><texture resname=");
    EXPECT_FALSE(GUI().FromAnimate("", "Keys.One", 0, 0, nullptr, nullptr));
    EXPECT_FALSE(GUI().FromTexture("", "Keys.One", nullptr, nullptr)); // there is no such picture
}

TEST_F(PictureTest, AnimationsComeFromTheirFileOrFromTheResourceFileItself)
{
    const CResMgr& resources = CResMgr::instance();
    write("walk.xml", R"(<Ani size="100,0" shift="5,5"><F texrange="0,0,64,32" offset="1,2"/>
                         <F texresname="T" alpha="256" scalex="0.5" waittime="3" effect="S"/></Ani>)");
    const std::string declared = R"(<G name="Own"><animate resname="Walk" filename="@walk.xml"/>
                                    <animate resname="Gone" filename="@gone.xml"/></G>)";
    load(declared);
    const Animate* walk = resources.getAnimate("Own.Walk");
    ASSERT_TRUE(walk);
    // The width is given as 100. The height is 0 and so comes from the first frame, which is 32
    // high.
    EXPECT_EQ(walk->m_szSize, (tagSIZE{100, 32}));
    const AniFrame& first = walk->m_vctFrames[0];
    // The shift of the animation is added to the offset of each frame: 5 + 1 and 5 + 2. A frame
    // without an offset gets the shift alone.
    EXPECT_EQ(first.m_ptOffset, (tagPOINT{6, 7}));
    EXPECT_EQ(first.m_nAlpha, 0);
    EXPECT_EQ(first.m_fScaleX, 1);
    const AniFrame& second = walk->m_vctFrames[1];
    EXPECT_EQ(second.m_ptOffset, (tagPOINT{5, 5}));
    EXPECT_EQ(second.m_fScaleX, 0.5f);
    EXPECT_EQ(second.m_nWaitTime, 3);
    EXPECT_EQ(second.m_strTexture + second.m_strEffect, "TS");
    EXPECT_EQ(resources.getAniFrame("Own.Walk", 2), nullptr);

    // A file that is missing is declared all the same.
    EXPECT_TRUE(resources.getAniPath("Own.Gone"));
    EXPECT_EQ(AnimateByResname("Own.Gone"), nullptr);

    // Read again, its own elements win over the file, and only behind the declaration.
    load(R"(<Own.Walk name="Own.Walk"><F/></Own.Walk>)" + declared);
    EXPECT_EQ(AnimateByResname("Own.Walk")->GetTotalFrames(), 2u);
    load(declared + R"(<Own.Walk name="Own.Walk"><F/></Own.Walk>)");
    EXPECT_EQ(AnimateByResname("Own.Walk")->GetTotalFrames(), 1u);
    EXPECT_EQ(AnimateByResname("Own.Walk")->AniUnitByIndex(1), nullptr);
}

// ---- Showing pictures

TEST_F(PictureTest, NodeTakesTheSizeAndTheFirstFrameOfItsAnimation)
{
    animate("Look", R"(size="50,40")",
            {R"(texrange="8,0,32,16" alpha="100" scalex="2" offset="9,9")",
             R"(texrange="40,0,10,12" effect="Test.Click")"});
    GUI* node = show("Look", 7, 8);
    const CBaseSprite& sprite = *node->GetBaseSprite();
    EXPECT_EQ(node->GetSize(), (tagSIZE{50, 40}));
    EXPECT_EQ(sprite.textureRect(), (engine::Rect{8, 0, 32, 16}));
    EXPECT_EQ(node->GetAlpha(), 100);
    EXPECT_EQ(node->GetScaleX(), 2);
    // The first frame has an offset of 9,9, but merely showing it does not move the node.
    EXPECT_EQ(node->GetStartPos(), (tagPOINT{7, 8}));
    EXPECT_EQ(node->GetResPath(), path("strip.ppm"));

    // Two frames make 0 and 1 the valid numbers. Others are refused, and the shown frame stays.
    for (const LONG refused : {2, -1})
        node->GoAniFrame(refused, FALSE, FALSE);
    EXPECT_EQ(node->GetAniFrameFocus(), 0u);
    sounds();
    node->GoAniFrame(1, FALSE, FALSE);
    node->GoAniFrame(1, FALSE, FALSE);
    // Going to the frame that is already shown does not play its effect a second time.
    EXPECT_EQ(sounds(), 1u);
    EXPECT_EQ(sprite.textureRect(), (engine::Rect{40, 0, 10, 12}));
    // The node keeps the size of the animation, 50 by 40, although this frame is only 10 by 12.
    EXPECT_EQ(node->GetSize(), (tagSIZE{50, 40}));
    EXPECT_EQ(node->GetAniW(FALSE), 10u);
    EXPECT_EQ(node->GetResEffectPath(0), path("click.wav"));

    EXPECT_FALSE(node->AttachTexture("Test.Unknown", 0, 0, 9, 9, 0, 0, 0, 0, FALSE));
    // A texture that is not found leaves the old animation in place, whereas ChangeAnimate with an
    // unknown key, at the end of this test, clears the picture.
    EXPECT_EQ(node->GetResName(), "Test.Look");
    EXPECT_TRUE(node->AttachTexture("Test.Strip", 1, 2, 30, 20, 0, 0, 0, 0, FALSE));
    EXPECT_EQ(sprite.textureRect(), (engine::Rect{1, 2, 30, 20}));
    EXPECT_EQ(node->GetSize(), (tagSIZE{30, 20}));
    EXPECT_EQ(node->GetAniFrameTotal(), 0u);

    node->AttachAnimate("Test.Look", 1, 0, FALSE);
    node->ChangeAnimate("Test.Look"); // it stays at its frame
    EXPECT_EQ(node->GetAniFrameFocus(), 1u);
    node->DetachAnimate();
    EXPECT_EQ(sprite.texture(), nullptr);
    node->ChangeAnimate("Test.Look");
    EXPECT_EQ(node->GetAniFrameTotal(), 2u);
    node->ChangeAnimate("Test.Unknown");
    EXPECT_EQ(sprite.texture(), nullptr);
}

TEST_F(PictureTest, TiledPictureFollowsTheSize)
{
    animate("Tile", "", {R"(texrange="0,0,64,64" effect="Test.Click")"});
    GUI* node = show("Tile");
    sounds();
    node->SetFilling(TRUE);
    node->SetSize(200, 70);
    frame();
    // The part of the texture grows past its 64 by 64, so that the picture repeats over the whole
    // node.
    EXPECT_EQ(node->GetBaseSprite()->textureRect(), (engine::Rect{0, 0, 200, 70}));
    EXPECT_EQ(node->GetSize(), (tagSIZE{200, 70}));
    // Filling and resizing show the same frame anew, which must not play its effect.
    EXPECT_EQ(sounds(), 0u);
}

TEST_F(PictureTest, PicturesAreScaledOnTopOfTheNodesOwnScale)
{
    animate("Pulse", "", {"", R"(scalex="2" scaley="0")"});
    animate("Small", "", {R"(scalex="0.5")"});
    GUI* node = show("Pulse");
    node->SetScale(3);
    const auto scale = [node] { return std::pair(node->GetScaleX(), node->GetScaleY()); };
    node->SetFilling(TRUE); // shows the frame anew
    frame();
    EXPECT_EQ(scale(), std::pair(3.0f, 3.0f));
    node->GoAniFrame(1, TRUE, FALSE);
    // The own scale of 3 is multiplied by that of the frame, 2 and 0. It has to be remembered
    // apart, since it cannot be worked out again from a product of 0.
    EXPECT_EQ(scale(), std::pair(6.0f, 0.0f));
    node->GoAniFrame(0, TRUE, FALSE);
    EXPECT_EQ(scale(), std::pair(3.0f, 3.0f));
    node->AttachAnimate("Test.Small", FALSE);
    EXPECT_EQ(node->GetScaleX(), 1.5f);
    node->DetachAnimate();
    EXPECT_EQ(node->GetScaleX(), 3);

    // What is set while a scaled frame is shown holds.
    node->AttachAnimate("Test.Pulse", 1, 0, FALSE);
    node->SetScale(1);
    // The new scale is taken as it stands, not multiplied by the frame, and it becomes the node's
    // own for the frames to come.
    EXPECT_EQ(scale(), std::pair(1.0f, 1.0f));
    node->GoAniFrame(0, TRUE, FALSE);
    EXPECT_EQ(scale(), std::pair(1.0f, 1.0f));
}

// ---- Playing

namespace {

class Player : public GUI
{
public:
    Log* log = nullptr;
    bool again = false;

    void OnGoAniFrame(LONG frame, LONG) override
    {
        // Frames may be shown before a test has set the log.
        if (log)
            log->push_back(std::to_string(frame));
    }
    void OnAniPlayFinish() override
    {
        log->push_back("finish");
        // The flag is cleared before playing again, or each end would start another pass without
        // end.
        if (std::exchange(again, false))
            PlayAni(1, 1, FALSE, FALSE);
    }
};

} // namespace

TEST_F(PictureTest, AnimationPlaysItsPassesHidesAndReports)
{
    animate("Play", "", {"effect=\"Test.Click\"", "", "waittime=\"1\""});
    auto* player = show<Player>("Play");
    player->log = &log;
    sounds();
    player->SetVisible(FALSE);
    player->PlayAni(2, 1, FALSE, FALSE);
    EXPECT_TRUE(player->IsVisible());
    // A pass takes 1 + 1 + 3 updates, so two passes end with the tenth. After nine the last frame
    // is still shown.
    frame(9); // the last frame stays for three updates
    EXPECT_THAT(heard(), ElementsAre("0", "1", "2", "0", "1", "2"));
    EXPECT_TRUE(player->IsVisible());
    frame();
    // The node hears of the end first, then its parent, and only then does it go back to frame 0.
    EXPECT_THAT(heard(), ElementsAre("finish", "root hears node 224 0", "0"));
    EXPECT_FALSE(player->IsVisible());
    EXPECT_EQ(sounds(), 2u); // none at the end
    frame(3);
    EXPECT_THAT(heard(), testing::IsEmpty());

    player->PlayAni(-1, 1, TRUE, FALSE);
    frame(100);
    EXPECT_TRUE(player->IsAniPlaying());
    EXPECT_EQ(sounds(), 0u); // silent for as long as it plays
    player->GoAniFrame(2, TRUE, FALSE);
    player->StopAni(FALSE);
    EXPECT_EQ(player->GetAniFrameFocus(), 0u);
    // Silence ends with the playing: stopping returns to frame 0, and its effect is heard again.
    EXPECT_EQ(sounds(), 1u);
}

TEST_F(PictureTest, AnimationStartedAgainAtItsEndPlaysAWholePass)
{
    animate("Again", "", {"", "", ""});
    auto* player = show<Player>("Again");
    player->log = &log;
    player->again = true;
    player->PlayAni(1, 1, FALSE, FALSE);
    frame(6);
    // The 2 after the first finish comes from PlayAni, called while the last frame is still shown.
    // The return to 0 follows, and the second pass then runs whole.
    EXPECT_THAT(heard(), ElementsAre("0", "1", "2", "finish", "2", "root hears node 224 0", "0",
                                     "1", "2", "finish", "root hears node 224 0", "0"));
}

TEST_F(PictureTest, PlayingNodeFadesEvenly)
{
    animate("Glow", "", {"", "", ""});
    GUI* node = show("Glow");
    node->PlayAni(-1, 1, FALSE, FALSE);
    node->AutoFaceOut(10, 0, FALSE, FALSE);
    for (int before = 256, i = 0; i < 10; ++i) {
        frame();
        // The frames change all the while, and none of them may set the alpha back.
        EXPECT_LT(node->GetAlpha(), before);
        before = node->GetAlpha();
    }
}

TEST_F(PictureTest, FrameOffsetHoldsWhileTheFrameIsShown)
{
    animate("Hop", "", {"", "offset=\"3,-4\"", ""});
    GUI* node = show("Hop", 20, 20);
    node->PlayAni(-1, 1, FALSE, FALSE);
    frame();
    // Frame 1 adds its offset to the place of the node: 20 + 3 and 20 - 4.
    EXPECT_EQ(node->GetStartPos(), (tagPOINT{23, 16}));
    node->SetOffset(10, 0);
    frame();
    EXPECT_EQ(node->GetStartPos(), (tagPOINT{30, 20}));
    // Fifty rounds of three frames lead back to the same frame. An offset that was not taken back
    // exactly would add up to a visible drift.
    frame(3 * 50);
    EXPECT_EQ(node->GetStartPos(), (tagPOINT{30, 20}));
    frame(2);
    // The node stands displaced on frame 1 here. When the animation moves on, that offset must not
    // be subtracted from the new place.
    node->SetStartPos(50, 60); // where it is put, it stays
    frame(2);
    EXPECT_EQ(node->GetStartPos(), (tagPOINT{50, 60}));
}

TEST_F(PictureTest, PausedChildrenPlayOn)
{
    animate("Both", "", {"", "", "", "", ""});
    GUI* parent = show("Both");
    GUI* child = show("Both");
    // FALSE keeps the child alive, so that it can be given to another parent.
    root->RemoveChild(child, FALSE);
    parent->AppendChild(child, 0, 0);
    parent->PlayAni(-1, 1, FALSE, TRUE);
    frame(2);
    parent->PauseAni(TRUE, TRUE);
    frame(2);
    EXPECT_EQ(child->GetAniFrameFocus(), 2u);
    // Only the parent goes on, from frame 2 to 3; without the second flag the child stays paused
    // at 2.
    parent->PauseAni(FALSE, FALSE);
    frame();
    EXPECT_EQ(parent->GetAniFrameFocus(), 3u);
    EXPECT_EQ(child->GetAniFrameFocus(), 2u);
}

// ---- Sound

TEST_F(PictureTest, SoundsAreFoundByKey)
{
    EXPECT_NE(root->PlayEffect("Test.Click", FALSE), 0u);
    // A key that is unknown or null is answered with 0, while a sound that plays has another
    // number.
    EXPECT_EQ(root->PlayEffect("Test.Unknown", FALSE), 0u);
    EXPECT_EQ(root->PlayEffect(nullptr, FALSE), 0u);
    EXPECT_EQ(root->PlayEffectFromPath(nullptr, FALSE), 0u);
    root->SetEffectsVolume(0);
    // The volume is set on root, yet a new node is silent too, so the setting is shared between
    // nodes.
    EXPECT_TRUE(add(root, "other", 0, 0, 1, 1)->IsSilentEffect());
    root->SetEffectsVolume(1);
    EXPECT_FALSE(root->IsSilentEffect());
}
