/*
 * Times how a screen of 250 controls is built from an XML layout and then changed by an update
 * set. writeLayout generates the layout into a temporary file, and each pass makes a new CCfgUI
 * from it under a director without a display. Removing the controls again is kept out of the
 * measured time.
 */
#include "BaseScene.h"
#include "CfgUI.h"
#include "GUI.h"

#include "Director.h"

#include <benchmark/benchmark.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <string>

namespace {

// As many controls as the largest screen has, 250: panels with texts and skins that stand on each
// other, and an update set that moves each panel.
std::string writeLayout()
{
    std::string controls;
    std::string overrides;
    // Each panel brings itself and three rows of three controls, so 25 panels make 25 * 10 = 250.
    for (int panel = 0; panel < 25; ++panel) {
        const std::string key = "panel" + std::to_string(panel);
        controls += R"(<GUI Type="Gui" Key=")" + key +
                    R"(" Size="180,120" HorAlign="L" VerAlign="T" Offset="5,5")";
        // Each panel refers to the one before it, which makes a chain of 25.
        if (panel > 0)
            controls += R"( Ref="panel)" + std::to_string(panel - 1) + "\"";
        controls += ">";
        for (int row = 0; row < 3; ++row) {
            const std::string name = key + "_" + std::to_string(row);
            // The line refers to a text that comes after it in the file, so the layout has to
            // resolve references forwards as well.
            controls += R"(<GUI Type="Gui" Key="line)" + name + R"(" Ref="text)" + name +
                        R"(" VerAlign="B" EndVerAlign="B" EndOffset="0,2"/>)";
            controls += R"(<GUI Type="TextCtrl" Key="text)" + name +
                        R"(" Size="100,20" TextColor="0xfffaeb" Text="东风圈第一局"/>)";
            controls += R"(<GUI Type="Button" Key="button)" + name +
                        R"(" Size="40,20" HorAlign="RR" VerAlign="BB" Enable="T"/>)";
        }
        controls += "</GUI>";
        // Differs from the panel's own offset of 5,5 and size of 180,120, so the update has
        // something to change in each panel.
        overrides += R"(<UUI Key=")" + key + R"(" Offset="6,6" Size="170,110"/>)";
    }
    const std::string file = std::filesystem::temp_directory_path() / "vodariro_layout_bench.xml";
    // The stream is a temporary: it is flushed and closed at the end of this statement, before
    // anyone reads the file.
    std::ofstream(file) << R"(<Layout><GUI Key="Main" RefSize="960,640">)" << controls
                        << R"(</GUI><UUI Key="Main" ID="small">)" << overrides << "</UUI></Layout>";
    return file;
}

// What a screen does when it opens.
void openLayoutOf250Controls(benchmark::State& state)
{
    engine::Director& director = engine::Director::instance();
    director.openWindow(800, 480, engine::Director::Display::None);
    CBaseScene* scene = CBaseScene::node();
    const auto host = engine::Ref<engine::Scene>::adopt(new engine::Scene);
    host->addChild(scene);
    director.runScene(host.get());
    const std::string file = writeLayout();
    for (auto _ : state) {
        CCfgUI layout;
        if (!layout.CreateCfgUI(file, "Main", scene->GetRootGui()) ||
            !layout.UpdateCfgUI(file, "Main", "small"))
            state.SkipWithError("the layout was not built");
        // Without the release, each pass would add another 250 controls to the same scene, and
        // later passes would measure a fuller one.
        state.PauseTiming();
        layout.ReleaseCfgUI();
        director.frame(1.0f / 60);
        state.ResumeTiming();
    }
    std::remove(file.c_str());
    director.closeWindow();
}
BENCHMARK(openLayoutOf250Controls)->Unit(benchmark::kMillisecond);

} // namespace
