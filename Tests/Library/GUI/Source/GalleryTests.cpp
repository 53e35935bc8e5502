/*
 * Builds one large scene of panels, texts, edits, tiles, an animation and particles, runs it for
 * 45 frames and saves the picture. Small helpers create a node, append it to its parent and so fix
 * the drawing order, since later children cover earlier ones. The pixels are kept once the picture
 * is taken. Running actions are then checked at their halfway point, and a few nodes without scale
 * or rotation are compared with their textures pixel by pixel.
 */
#include "PictureTest.h"

#include "BMText.h"
#include "BorderFont.h"
#include "EditCtrl.h"
#include "Particle.h"
#include "StyleCtrl.h"

#include <cmath>

// One scene with every kind of node, drawn as a player would see it. The picture stays in the
// build folder, to be looked at: gallery.png.
class GalleryTest : public PictureTest
{
protected:
    GalleryTest() { display = engine::Director::Display::OffScreen; }

    void SetUp() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        PictureTest::SetUp();
        // A fatal failure in SetUp keeps the test body from running, so the scene is never built
        // without its pictures.
        ASSERT_TRUE(GUI::LoadRes("../Tests/Resources/Pictures.xml"));
    }

    GUI* picture(GUI* parent, const char* animation, LONG x, LONG y, UINT frame = 0)
    {
        auto* node = new GUI;
        EXPECT_TRUE(node->FromAnimateEx("", animation, frame, 0, 0, 0, nullptr, nullptr));
        parent->AppendChild(node, x, y);
        return node;
    }
    GUI* tile(LONG x, LONG y, UINT face)
    {
        GUI* body = picture(root, "Mahjong.HandBody", x, y);
        // As a child at 0,0 the face follows its body, for instance when the whole tile moves.
        picture(body, "Mahjong.HandFace", 0, 0, face);
        return body;
    }
    uiStyleCtrl* skin(const char* animation, LONG x, LONG y, LONG w, LONG h)
    {
        auto* node = new uiStyleCtrl;
        EXPECT_TRUE(node->FromAnimate("", animation, 0, 0, nullptr, nullptr));
        root->AppendChild(node, x, y);
        // The size is set last, so that it replaces the one that comes with the animation.
        node->SetSize(w, h);
        return node;
    }
    template <class Text>
    Text* text(GUI* parent, LONG x, LONG y, LONG w, LONG h, UINT size, const char* content)
    {
        auto* node = new Text;
        node->Create("", w, h, nullptr, nullptr);
        node->SetFontSize(size);
        // Without a width there is no box to centre in, so the text starts at x. Button labels get
        // the width of their button, 168, and are centred.
        node->SetHorzLayout(w ? TEXT_CENTER : TEXT_NEAR);
        parent->AppendChild(node, x, y);
        node->SetText(content, 0);
        return node;
    }
    uiEditCtrl* edit(LONG x, LONG y, const char* content)
    {
        // The frame is appended first and so lies under the edit. Insets of 16 and 8 on both sides
        // turn 320 by 46 into the 288 by 30 set below.
        skin("Skin.Field", x, y, 320, 46);
        auto* node = new uiEditCtrl;
        node->Create("edit", 0, 0, nullptr, nullptr);
        root->AppendChild(node, x + 16, y + 8);
        node->SetFontSize(22);
        node->SetDimensions({288, 30});
        node->SetTextColor(0xfffaeb);
        node->SetHolderTextColor(0x9fc0b0);
        node->SetCaretColor(0xffd25e);
        node->SetText(content, 0);
        return node;
    }

    // Whether a node that covers its place shows its texture there, pixel by pixel.
    void expectDrawn(GUI* node)
    {
        // The node must stand where it stood when the picture was taken, inside the picture, with
        // nothing covering it. Its position is read now, while the pixels are older.
        const CBaseSprite& sprite = *node->GetBaseSprite();
        const engine::Rect part = sprite.textureRect();
        const engine::Texture& texture = *sprite.texture();
        const tagPOINT corner = node->GetWorldPos();
        int wrong = 0, compared = 0;
        for (int y = 0; y < part.height; ++y)
            for (int x = 0; x < part.width; ++x) {
                const uint8_t* given = &texture.pixels()[static_cast<size_t>(
                    ((int(part.y) + y) * texture.width() + int(part.x) + x) * 4)];
                const uint8_t* seen =
                    &seenPixels[static_cast<size_t>(((corner.y + y) * 960 + corner.x + x) * 4)];
                // Points that are not fully opaque are mixed with what lies behind them and cannot
                // be compared. The others may differ by 2 in a channel for rounding.
                if (given[3] < 255)
                    continue;
                ++compared;
                for (int channel = 0; channel < 3; ++channel)
                    wrong += std::abs(given[channel] - seen[channel]) > 2;
            }
        // Keeps a texture with hardly any opaque points from passing without a real comparison.
        EXPECT_GT(compared, 100);
        EXPECT_EQ(wrong, 0) << "at " << corner.x << "," << corner.y;
    }

    // The picture after 45 frames, four bytes to a point and 960 points to a row. It has to be
    // filled before expectDrawn is called.
    std::vector<uint8_t> seenPixels;
};

TEST_F(GalleryTest, EveryKindOfNodeAtOnce)
{
    skin("Skin.Panel", 16, 16, 928, 608);

    auto* title = new uiBorderFont;
    title->SetBorderStyle(uiBorderFont::BORDER_OUTLINE);
    title->SetDistanceX(2);
    title->SetDistanceY(2);
    title->Create("title", 0, 0, nullptr, nullptr);
    title->SetFontSize(44);
    root->AppendChild(title, 56, 44);
    title->SetText("清一色　自摸", 0);
    title->SetTextColor(0xffd25e);
    title->SetBorderColor(0x5a1a10);

    text<uiTextCtrl>(root, 56, 120, 0, 0, 24, "东风圈第一局，每人两万五千点")
        ->SetTextColor(0xf9efd8);
    auto* score = text<uiBMText>(root, 56, 162, 0, 0, 30, "+12,800 点");
    score->SetCharColor(0, 0x7fe0a8);

    GUI* start = picture(root, "Skin.Button", 56, 222);
    text<uiTextCtrl>(start, 0, 0, 168, 54, 26, "开始")->SetTextColor(0xfffaeb);
    // The second button shows frame 1 of its animation, and its label sits 3 points lower.
    text<uiTextCtrl>(picture(root, "Skin.Button", 236, 222, 1), 0, 3, 168, 54, 26, "开始");
    picture(root, "DragTool.PushButton", 420, 232, 1);
    picture(root, "DragTool.PushButton", 470, 232, 0);

    edit(56, 290, "东方不败")->SetFocus();
    uiEditCtrl* password = edit(56, 346, "");
    password->SetEncryption(TRUE);
    password->SetText("88888888", 0);
    edit(56, 402, "")->SetHolderText("请输入昵称");

    // The back of a tile turns up, with a click each time.
    load(
        R"(<Group name="Test"><animate resname="Turn" filename=""/></Group><A name="Test.Turn">)"
        R"(<F texresname="Mahjong.Tiles" texrange="206,0,96,128" alpha="255" effect="Test.Click"/>)"
        R"(<F texresname="Mahjong.Tiles" texrange="0,0,96,128" alpha="255" waittime="200"/></A>)");
    GUI* turned = picture(root, "Test.Turn", 360, 60);
    // Throws away what was counted so far, so that the next count holds only the click of the
    // frame PlayAni starts with.
    sounds();
    turned->PlayAni(-1, 1, FALSE, FALSE);
    EXPECT_EQ(sounds(), 1u);

    GUI* fading = tile(600, 60, 33);
    fading->AutoFaceOut(90, 0, TRUE, FALSE);
    picture(root, "Mahjong.HandBody", 730, 60, 1)->SetRotation(20);

    GUI* veil = picture(root, "DragTool.Back", 560, 220);
    veil->SetFilling(TRUE);
    // A filling picture repeats itself over the size it is given, here 320 by 160.
    veil->SetSize(320, 160);
    skin("DragTool.Circle", 580, 240, 80, 60);
    auto* sparks = new uiParticle;
    EXPECT_TRUE(sparks->FromFile("Particles", "Particle.Hu2", "Hu2.plist"));
    root->AppendChild(sparks, 840, 340);

    std::vector<GUI*> hand;
    for (UINT i = 0; i < 8; ++i)
        hand.push_back(tile(56 + 98 * static_cast<LONG>(i), 470, 9 + i));
    picture(hand[2], "Mahjong.HandJoker", 0, 0);
    hand[4]->AutoMoveTo(56 + 4 * 98, 410, 90, 0);
    skin("TV.TVFocus", 56 + 98 * 7, 470, 96, 128);

    // Half of the 90 frames that the fading and the moving take: alpha falls to about 128, and the
    // tile is halfway between 470 and 410, at 440.
    frame(45);
    ASSERT_TRUE(engine::Director::instance().savePicture("gallery.png"));
    seenPixels = engine::Director::instance().picture();

    EXPECT_NEAR(fading->GetAlpha(), 128, 5);
    EXPECT_NEAR(hand[4]->GetStartPosY(), 440, 2);
    // What is drawn by itself, without scale, is the same everywhere.
    expectDrawn(turned);
    expectDrawn(hand[4]->GetChildByIndex(0));
    // Index 1 is the joker, appended after the face at index 0. It is compared because it lies on
    // top.
    expectDrawn(hand[2]->GetChildByIndex(1));
    // This node is made after the picture was taken. It has the place and frame of the button
    // drawn earlier and only lends its texture and position to the comparison.
    expectDrawn(picture(root, "DragTool.PushButton", 420, 232, 1));
}
