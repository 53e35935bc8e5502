/*
 * Checks that a style control covers its size with the pieces of a skin, that a skin can be
 * exchanged under the control's other children, and that particle effects start, fill up and stop.
 * The tests first register pictures under a name with animate, then refer to them as "Test." plus
 * that name. Skin pieces are ordinary children of the control, so the tests find them by index.
 * Particle tests let frames pass until an effect is full or a limit is reached.
 */
#include "PictureTest.h"

#include "Particle.h"
#include "StyleCtrl.h"

namespace {

// What a piece covers on the screen.
tagRECT covered(GUI* piece)
{
    // The bounding box counts upwards from the parent's bottom, while the expected rectangles
    // count down from the top, so the vertical edges are swapped and subtracted from the parent's
    // height. In a parent 90 high, a piece of height 10 at y 80 covers 0 to 10. The sprite must
    // have a parent.
    const engine::Node& sprite = *piece->GetBaseSprite();
    const engine::Rect box = sprite.boundingBox();
    const float height = sprite.parent()->contentSize().height;
    return {static_cast<LONG>(std::lround(box.x)),
            static_cast<LONG>(std::lround(height - box.y - box.height)),
            static_cast<LONG>(std::lround(box.x + box.width)),
            static_cast<LONG>(std::lround(height - box.y))};
}

} // namespace

TEST_F(PictureTest, SkinCoversAnySizeWithItsBordersKept)
{
    // Each case gives the frame sizes, the size asked for, the size that results, and the place of
    // each piece in child order. A stretched part differs from its picture by an even number of
    // pixels, and the control grows by one where needed: in "Eight" the sides get 62 - 20 = 42,
    // which becomes 43 to match the odd 21, so the height is 63. The flag tells whether two or
    // three pieces stand below or beside each other. Six frames yield no pieces at all.
    struct
    {
        const char* name;
        std::vector<tagSIZE> pieces;
        bool vertical;
        tagSIZE asked;
        tagSIZE size;
        std::vector<tagRECT> covered;
    } const cases[] = {
        {"One", {{20, 20}}, true, {101, 20}, {102, 20}, {{0, 0, 102, 20}}},
        {"TwoDown",
         {{40, 10}, {40, 20}},
         true,
         {60, 90},
         {60, 90},
         {{0, 0, 60, 10}, {0, 10, 60, 90}}},
        {"TwoAcross",
         {{10, 30}, {20, 30}},
         false,
         {101, 30},
         {102, 30},
         {{0, 0, 10, 30}, {10, 0, 102, 30}}},
        {"ThreeDown",
         {{40, 10}, {40, 20}, {40, 10}},
         true,
         {40, 100},
         {40, 100},
         {{0, 0, 40, 10}, {0, 10, 40, 90}, {0, 90, 40, 100}}},
        {"ThreeAcross",
         {{10, 40}, {20, 40}, {10, 40}},
         false,
         {100, 40},
         {100, 40},
         {{0, 0, 10, 40}, {10, 0, 90, 40}, {90, 0, 100, 40}}},
        {"Four",
         {{10, 8}, {20, 8}, {10, 6}, {20, 6}},
         true,
         {50, 44},
         {50, 44},
         {{0, 0, 10, 8}, {10, 0, 50, 8}, {0, 8, 10, 44}, {10, 8, 50, 44}}},
        {"Eight",
         {{10, 10}, {21, 10}, {10, 10}, {10, 21}, {10, 21}, {10, 10}, {21, 10}, {10, 10}},
         true,
         {125, 62},
         {125, 63},
         {{0, 0, 10, 10},
          {10, 0, 115, 10},
          {115, 0, 125, 10},
          {0, 10, 10, 53},
          {115, 10, 125, 53},
          {0, 53, 10, 63},
          {10, 53, 115, 63},
          {115, 53, 125, 63}}},
        {"Nine",
         std::vector<tagSIZE>(9, {10, 10}),
         true,
         {101, 60},
         {102, 60},
         {{0, 0, 10, 10},
          {10, 0, 92, 10},
          {92, 0, 102, 10},
          {0, 10, 10, 50},
          {10, 10, 92, 50},
          {92, 10, 102, 50},
          {0, 50, 10, 60},
          {10, 50, 92, 60},
          {92, 50, 102, 60}}},
        {"Six", std::vector<tagSIZE>(6, {10, 10}), true, {5, 30}, {10, 30}, {}},
    };
    for (const auto& skin : cases) {
        SCOPED_TRACE(skin.name);
        std::vector<std::string> frames;
        for (const tagSIZE& size : skin.pieces)
            frames.push_back("texrange=\"0,0," + std::to_string(size.cx) + "," +
                             std::to_string(size.cy) + "\"");
        animate(skin.name, "", frames);
        auto* control = show<uiStyleCtrl>(skin.name, 30, 40);
        control->SetVertical(skin.vertical);
        for (int i = 0; i < 2; ++i) { // the second time from its own size
            // Zeros keep the present size. A size that was already rounded up must not grow again,
            // nor may a second set of pieces appear.
            control->SetSize(i ? 0 : skin.asked.cx, i ? 0 : skin.asked.cy);
            EXPECT_EQ(control->GetSize(), skin.size);
            // The loop below fetches children by index, so a wrong count has to end the test here.
            ASSERT_EQ(control->GetChildTotal(), skin.covered.size());
            for (UINT piece = 0; piece < skin.covered.size(); ++piece)
                EXPECT_EQ(covered(control->GetChildByIndex(piece)), skin.covered[piece]) << piece;
        }
    }
}

TEST_F(PictureTest, SkinChangesBelowTheContent)
{
    animate("Old", "", {R"(texrange="0,0,10,10")", R"(texrange="0,0,10,10")"});
    animate("New", "", {R"(texrange="0,0,20,20")"});
    animate("Bad", "", std::vector<std::string>(5));
    auto* control = show<uiStyleCtrl>("Old");
    EXPECT_EQ(control->GetResName(), "Test.Old");
    control->SetSize(50, 50);
    Probe* content = add(control, "content", 0, 0, 5, 5);
    // The new piece must go below the content that was added earlier, otherwise it would be drawn
    // over it. It also takes on the size of 50 by 50 that was set for the old skin.
    EXPECT_TRUE(control->AttachAnimate("Test.New", FALSE));
    frame();
    EXPECT_THAT(captions(control), testing::ElementsAre("Style", "content"));
    EXPECT_EQ(covered(control->GetChildByIndex(0)), (tagRECT{0, 0, 50, 50}));
    // Even without passing alpha on to the subtree, the skin follows its control, since it is the
    // control's own look; the content stays opaque.
    control->SetAlpha(128, FALSE);
    EXPECT_EQ(control->GetChildByIndex(0)->GetAlpha(), 128);
    EXPECT_EQ(content->GetAlpha(), 255);

    // Five frames fit no layout and "Test.None" is not registered. Both calls fail and leave the
    // present skin in place.
    EXPECT_FALSE(control->AttachAnimate("Test.Bad", FALSE));
    EXPECT_FALSE(control->AttachAnimate("Test.None", FALSE));
    EXPECT_EQ(control->GetChildTotal(), 2u);
    control->SetSize(60, 60);
    control->RemoveAllChilds(TRUE); // with the skin
    frame();
    // The control must have forgotten the removed pieces, or these two calls would reach into
    // freed nodes.
    control->SetSize(70, 70);
    control->SetAlpha(1, FALSE);

    EXPECT_FALSE(uiStyleCtrl().FromAnimate("", "Test.None", 0, 0, nullptr, nullptr));
}

// ---- Particles

class ParticleTest : public PictureTest
{
protected:
    bool fills(uiParticle* particles)
    {
        // The limit of 300 frames lets a test also show that an effect does not fill up.
        for (int i = 0; i < 300 && !particles->IsFull(); ++i)
            frame();
        return particles->IsFull();
    }
};

TEST_F(ParticleTest, ParticlesStartAtTheTopLeftCorner)
{
    auto* fire = new uiParticle;
    EXPECT_TRUE(fire->FromStyle("Particles", "Test.Strip", uiParticle::STYLE_FIRE, 5));
    root->AppendChild(fire, 100, 50);
    fire->SetSize(30, 20);
    engine::Node* system = fire->GetSprite()->children().front();
    // The effect's origin is the node's top left corner whatever its size. Counted from the bottom
    // of a window 640 high, 50 down becomes 590.
    EXPECT_EQ(system->toWorldSpace({}), (engine::Point{100, 640 - 50}));
    EXPECT_TRUE(fills(fire));
    fire->ResetSystem();
    // ResetSystem empties the effect and StopSystem keeps it from filling again.
    EXPECT_FALSE(fire->IsFull());
    fire->StopSystem();
    EXPECT_FALSE(fills(fire));

    auto* nothing = new uiParticle;
    EXPECT_TRUE(
        nothing->FromStyle("", "Test.Strip", static_cast<uiParticle::StyleParticle>(11), 1));
    root->AppendChild(nothing, 0, 0);
    nothing->ResetSystem();
    frame();
    EXPECT_FALSE(nothing->IsFull());
}

TEST_F(ParticleTest, ParticleFileNeedsItsTexture)
{
    // A maximum of one particle makes the effect full as soon as a single one lives, and in this
    // format a duration of -1 means without end.
    write("one.plist", "<plist><dict><key>maxParticles</key><real>1</real>"
                       "<key>particleLifespan</key><real>1</real>"
                       "<key>duration</key><real>-1</real></dict></plist>");
    for (const bool known : {true, false}) {
        auto* effect = new uiParticle;
        // FromFile succeeds with an unknown texture too; the difference shows only in that no
        // particles come.
        EXPECT_TRUE(effect->FromFile("Particles", known ? "Test.Strip" : "Test.None",
                                     path("one.plist").c_str()));
        root->AppendChild(effect, 0, 0);
        EXPECT_EQ(fills(effect), known);
    }
}
