/*
 * Times a frame while a finger drags a chat panel of 200 entries. The layout goes through a
 * temporary file, from which CCfgUI builds the panel, and the panel is then found by its key and
 * filled. One touch begins before the loop; each pass moves it, runs a frame and walks the scene
 * for drawing.
 */
#include "AllBinders.h"
#include "BaseScene.h"
#include "CfgUI.h"

#include "Director.h"
#include "Files.h"
#include "Input.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>

namespace {

constexpr const char* kLayout = R"(
<Layout>
  <GUI Key="Main">
    <GUI Type="Crop" Size="600,480">
      <GUI Type="ChatPanel" Key="panel" Size="0,0" DragDrop="T" HorScroll="F" DisX="600" DisY="60">
        <GUI Type="Button" Key="KW_PANEL_BTN" Size="560,50"/>
        <GUI Type="BMText" Key="KW_CHAT_TEXT" Capture="F" Size="500,40"/>
      </GUI>
    </GUI>
  </GUI>
</Layout>)";

// A frame of a list of 200 entries under a moving finger, but for the pixels.
void dragPanelOf200Entries(benchmark::State& state)
{
    // SOURCE_FOLDER has to be a string literal, since it is joined to the next one at compile
    // time. The working folder doesn't matter for the resources.
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    engine::Director& director = engine::Director::instance();
    director.openWindow(800, 480, engine::Director::Display::None);
    CBaseScene* scene = CBaseScene::node();
    const auto host = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    host->addChild(scene);
    director.runScene(host.get());
    const std::string file = std::filesystem::temp_directory_path() / "vodariro_panel_bench.xml";
    std::ofstream(file) << kLayout;
    CCfgUI layout;
    layout.CreateCfgUI(file, "Main", scene->GetRootGui());
    layout.UpdateCfgUI(file, "Main", "");
    auto* panel = dynamic_cast<uiChatPanel*>(layout.GetBinder()->FindGui("panel"));
    for (int i = 0; i < 200; ++i)
        if (!panel->InsertChat("东风圈第一局，请大家准备"))
            state.SkipWithError("the panel was not filled");
    engine::Input::touch(engine::Input::TouchPhase::Began, {300, 400});
    float y = 400;
    for (auto _ : state) {
        // The finger goes from 400 to 100 in 100 steps of 3, then jumps back to 400 without being
        // lifted.
        y = y > 100 ? y - 3 : 400;
        engine::Input::touch(engine::Input::TouchPhase::Moved, {300, y});
        director.frame(1.0f / 60);
        scene->visit(); // a run without a display may leave it out
    }
    std::remove(file.c_str());
    // The controls hang in the scene, so they are released while the window is still open.
    layout.ReleaseCfgUI();
    director.closeWindow();
}
BENCHMARK(dragPanelOf200Entries)->Unit(benchmark::kMicrosecond);

} // namespace
