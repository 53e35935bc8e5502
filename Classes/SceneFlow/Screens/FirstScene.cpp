/*
 * Builds one screen in code, with particles behind three tiles that drop in and a title that fades
 * in below them, and hands it to the director as the running scene. The positions come from the
 * size of the root control, and the delays make the parts appear in turn.
 */
#include "FirstScene.h"

#include "BaseScene.h"
#include "TextCtrl.h"

#include "Director.h"
#include "ParticleSystem.h"

namespace {

constexpr UINT kFirstDragon = 31; // of the faces

GUI* addPicture(GUI* parent, const char* animation, UINT frame, LONG x, LONG y)
{
    auto* picture = new GUI;
    picture->FromAnimateEx("", animation, frame, 0, 0, 0, nullptr, nullptr);
    parent->AppendChild(picture, x, y);
    return picture;
}

} // namespace

void openFirstScene()
{
    GUI::LoadRes("Pictures.xml");
    CBaseScene* screen = CBaseScene::node();
    GUI* root = screen->GetRootGui();
    const LONG middle = root->GetGuiW() / 2, height = root->GetGuiH();

    auto* sparks = engine::ParticleSystem::make(engine::ParticleKind::Galaxy);
    sparks->setPosition({middle * 1.0f, height / 2.0f});
    screen->addChild(sparks, -1);

    // The dragons drop into their places one after the other.
    for (UINT i = 0; i < 3; ++i) {
        // The tiles stand 100 apart: with a middle of 480 they get x = 332, 432 and 532. They
        // start at y = -128, above the window.
        const LONG x = middle - 148 + 100 * static_cast<LONG>(i);
        GUI* tile = addPicture(root, "Mahjong.HandBody", 0, x, -128);
        // The face is a child of its tile, so it falls along with it and needs no move of its own.
        addPicture(tile, "Mahjong.HandFace", kFirstDragon + i, 0, 0);
        // The delays are 0, 12 and 24 frames, so the last tile arrives at frame 54.
        tile->AutoSlowDownMoveTo(x, height / 2 - 64, 30, 12 * i);
    }

    auto* title = new uiTextCtrl;
    title->Create("", root->GetGuiW(), 60, nullptr, nullptr);
    title->SetFontSize(48);
    title->SetHorzLayout(TEXT_CENTER);
    root->AppendChild(title, 0, height / 2 + 110);
    title->SetText("四人麻将", 0);
    title->SetAlpha(0, FALSE);
    title->AutoFaceIn(30, 48, FALSE, FALSE);

    const auto scene = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    scene->addChild(screen);
    engine::Director::instance().runScene(scene.get());
}
