/*
 * Checks what is heard and seen beside the tiles: voices for tiles and actions, particles, the
 * arrow with its bubble, and the tips. The voice tests need just the logic and a recorded window.
 * EffectTest adds real nodes and the phone's key store, because positions, hops and settings can't
 * be seen without them. Its table finds a node through window.nodes, so a test has to register the
 * node before the call that uses it.
 */
#include "LogicTest.h"

#include "GuiTest.h"
#include "JavaShell.h"
#include "OutMahUI.h"
#include "SysFunc.h"
#include "TileText.h"

#include <optional>

// Voices, animations, particles, and the arrow at a hinted tile.

namespace {

using testing::AnyOf;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(LogicTest, TilesThatAreSetAsideAreCalledLikeKongs)
{
    msgGameRule rule;
    rule.hongZhongGang = rule.faCaiGang = rule.baiBanGang = 1;
    tell(rule);
    data().setjokers(tiles("4s"));
    guests[1].male = false;
    const struct
    {
        const char* mah;
        std::string men, women;
    } cases[] = {{"4s", "Game.snd_M_LaiZiGang", "Game.snd_W_LaiZiGang"},
                 {"5z", "Game.snd_M_HongZhongGang", "Game.snd_W_HongZhongGang"},
                 {"6z", "Game.snd_M_Kong", "Game.snd_W_Kong"}};
    for (const auto& each : cases) {
        window.forget();
        // Sounds take the seat counted from 1: 1 is guests[0], a man, and 2 is guests[1], made a
        // woman above.
        logic->effects().PlayMahSound(1, tile(each.mah));
        logic->effects().PlayMahSound(2, tile(each.mah));
        EXPECT_THAT(window.sounds, ElementsAre(each.men, each.women));
    }
    window.forget();
    logic->effects().PlayMahSound(1, MAH_WHITE);
    EXPECT_THAT(window.sounds, IsEmpty());
}

TEST_F(LogicTest, EverySecondDiscardHasAVoice)
{
    // A fixed seed keeps the drawn sequence the same on each run.
    srand48(1);
    for (const auto& [mah, name] :
         {std::pair{"7s", "Game.snd_M_Tiao7"}, {"3z", "Game.snd_M_XiFeng"}}) {
        window.forget();
        for (int i = 0; i < 1000; ++i)
            logic->effects().PlayMahSound(1, tile(mah));
        EXPECT_THAT(window.sounds, Each(AnyOf("Game.snd_Out", name)));
        // With 1000 discards, 400 to 600 voices pass, which leaves room for chance around one
        // half.
        EXPECT_NEAR(std::ranges::count(window.sounds, name), 500, 100);
    }

    // An empty seat has no voice, neither for a tile nor for an action.
    window.guests[1] = nullptr;
    window.forget();
    logic->effects().PlayMahSound(2, 0x27);
    logic->effects().PlayActSound(2, ACT_PUNG);
    EXPECT_THAT(window.sounds, IsEmpty());
}

TEST_F(LogicTest, ANameIsDrawnFromTheNewOnes)
{
    CCLML names;
    std::string name;
    names.AppendMahSound(0x11, true, "old");
    names.ClearMahSound();
    EXPECT_FALSE(names.GetMahSound(0x11, true, name));
    names.AppendMahSound(0x11, true, "new");
    EXPECT_TRUE(names.GetMahSound(0x11, true, name));
    EXPECT_EQ(name, "new");
    EXPECT_FALSE(names.GetMahSound(0x11, false, name));
    // A failed search empties the string; it held "new" before.
    EXPECT_EQ(name, "");
}

// With nodes and the store of the phone.
class EffectTest : public GuiTest
{
protected:
    // The class of the store is registered before the table is made, so that the table can already
    // read settings.
    void SetUp() override
    {
        GuiTest::SetUp();
        JavaShell::instance().registerClass("com/cv/vodariro/SysFunc");
        table.emplace();
    }
    // Empties the settings that the tests write while the class is still registered, so that the
    // next test starts without them. The table goes before the nodes, since its window holds plain
    // pointers to them.
    void TearDown() override
    {
        for (const char* key : {"KW_DATA_ANIMATE", "KW_DATA_LOCAL_LAN", "KW_DATA_TEST",
                                "KW_DATA_HINT_MAH_EXIST", "KW_DATA_HINT_REPLACE"})
            SysFunc::SaveStringData(key, "");
        table.reset();
        JavaShell::instance().unregister();
        GuiTest::TearDown();
    }
    // Adds a node below the root and enters it in the window's map under the same key, which is
    // how the logic gets to it.
    GUI* node(const char* key, LONG x, LONG y, LONG w, LONG h)
    {
        return table->window.nodes[key] = add(root, key, x, y, w, h);
    }

    // Optional, so that it can be made after the GUI in SetUp and destroyed before it in TearDown.
    std::optional<LogicTable> table;
};

TEST_F(EffectTest, ParticlesPlayOnTheirHostsUntilThePanelGoes)
{
    table->logic->effects().PlayActAni(2, ACT_PUNG); // nowhere to play
    GUI* const host = node("KW_PARTICLE_CPK_2", 0, 0, 10, 10);
    frame();
    table->logic->effects().PlayActAni(2, ACT_PUNG);
    table->logic->effects().PlayActAni(2, ACT_CHOW);
    // Two actions on one host leave one child: the second takes the place of the first.
    EXPECT_EQ(host->GetChildTotal(), 1u);
    EXPECT_THAT(table->window.shown("ANITYPE_"), ElementsAre("ANITYPE_CHOW_2"));
    table->logic->effects().PlayActAni(3, ACT_PUNG); // only the last call is news
    EXPECT_THAT(table->window.shown("ANITYPE_"), ElementsAre("ANITYPE_PUNG_3"));
    EXPECT_FALSE(host->GetNextChild(nullptr)->IsRender());
    table->logic->MoveEndPanelII(1);
    // The child is gone after the next frame, so one has to pass before counting.
    frame();
    EXPECT_EQ(host->GetChildTotal(), 0u);
    table->logic->effects().PlayActAni(2, ACT_PUNG);
    EXPECT_EQ(host->GetChildTotal(), 1u);
}

TEST_F(EffectTest, WithoutAnimationsOnlyVoicesAreLeft)
{
    SysFunc::SaveStringData("KW_DATA_ANIMATE", "0");
    GUI* const host = node("KW_PARTICLE_CPK_2", 0, 0, 10, 10);
    table->logic->effects().PlayActAni(2, ACT_PUNG);
    table->logic->effects().PlayActSound(2, ACT_PUNG);
    EXPECT_EQ(host->GetChildTotal(), 0u);
    EXPECT_THAT(table->window.shown("ANITYPE_"), IsEmpty());
    EXPECT_THAT(table->window.sounds, ElementsAre("Game.snd_M_Pung"));

    table->data().set_hu_idx(0, 1);
    // There is a winner, but no animation whose end could be awaited, so the panel opens with the
    // result itself.
    table->tell(msgResult());
    EXPECT_TRUE(table->window.isShown("KW_END_PANEL"));
}

TEST_F(EffectTest, VoicesFollowTheLanguage)
{
    EXPECT_FALSE(table->logic->effects().IsLanChange());
    SysFunc::SaveStringData("KW_DATA_LOCAL_LAN", "0");
    EXPECT_TRUE(table->logic->effects().IsLanChange());
    // Roughly every second discard is voiced, so fifty tries make sure that one of them is.
    for (int i = 0; i < 50; ++i)
        table->logic->effects().PlayMahSound(1, 0x27);
    EXPECT_FALSE(table->logic->effects().IsLanChange());
    EXPECT_THAT(table->window.sounds, Contains("Game.snd_M_Tiao7"));
}

TEST_F(EffectTest, TheArrowStopsAtTheEdgeOfATile)
{
    GUI* const arrow = node("Arrow", 0, 0, 20, 40);
    GUI* const bubble = node("Bubble", 500, 300, 200, 60);
    TileGuide guide(*table->logic, "Arrow", "Bubble", "KW_DATA_TEST");
    guide.hide();

    guide.pointAt(*add(root, "low", 900, 400, 40, 60));
    // Centred over the tile: 900 + (40 - 20) / 2 = 910. The hop begins 20 above the place where
    // the arrow touches: 400 - 40 - 20 = 340, and it ends at 360.
    EXPECT_EQ(arrow->GetStartPos(), (POINT{910, 340}));
    EXPECT_EQ(bubble->GetStartPos(), (POINT{500, 300})); // where the layout has room
    frame(90);
    EXPECT_EQ(arrow->GetStartPosY(), 360);
    guide.hopAgain();
    EXPECT_EQ(arrow->GetStartPosY(), 340);

    guide.pointAt(*add(root, "high", 300, 20, 40, 60));
    // At y 20 there is no room for an arrow 40 high, so it comes from below and is turned round.
    // The tile ends at 20 + 60 = 80; the hop starts at 100 and stops there.
    EXPECT_EQ(arrow->GetStartPos(), (POINT{310, 100}));
    EXPECT_EQ(arrow->GetRotation(), 180);
    frame(90);
    EXPECT_EQ(arrow->GetStartPosY(), 80);
}

// A quick player never sees the end of a hop, a slow one sees it hop again.
TEST_F(EffectTest, TheArrowHopsFiveTimesInALife)
{
    GUI* const arrow = node("Arrow", 0, 0, 20, 40);
    GUI* const bubble = node("Bubble", 500, 300, 200, 60);
    const GUI* const tile = add(root, "tile", 900, 400, 40, 60);
    TileGuide guide(*table->logic, "Arrow", "Bubble", "KW_DATA_TEST");
    for (const bool isQuick : {true, false}) {
        // The number of hops is kept in the store under this key, so emptying it gives the second
        // pass a new life.
        SysFunc::SaveStringData("KW_DATA_TEST", "");
        guide.hide();
        guide.pointAt(*tile);
        // Pointing elsewhere while the arrow is shown doesn't use up a hop; otherwise the fifth
        // one below would be missing.
        guide.pointAt(*bubble); // the same hint, another tile
        // The first pointAt was hop 1, so the loop covers 2 to 5.
        for (int hops = 2; hops <= 5; ++hops) {
            if (isQuick) {
                guide.hide();
                guide.pointAt(*tile);
            } else {
                guide.hopAgain();
            }
            EXPECT_TRUE(arrow->IsVisible() && bubble->IsVisible()) << hops;
        }
        if (isQuick)
            guide.hide();
        else
            guide.hopAgain();
        EXPECT_FALSE(arrow->IsVisible() || bubble->IsVisible());
        // After hide() the arrow is gone in any case; that it stays away now shows that the count
        // has run out.
        guide.pointAt(*tile);
        EXPECT_FALSE(arrow->IsVisible());
    }
}

// They are explained at one place.
TEST_F(EffectTest, ATipTakesThePlaceOfTheLast)
{
    // All start hidden, so whatever is rendered later was shown by the call under test.
    for (const char* tip :
         {"GuiderArrowExist", "GuiderHintMahExist", "GuiderArrowReplace", "GuiderHintReplace"})
        node(tip, 0, 0, 20, 20)->SetRender(FALSE);
    auto* const discards = new OutMahUI;
    discards->Create("discards", 100, 100, nullptr, nullptr);
    root->AppendChild(discards, 300, 300);
    // The hint for 0x15 needs such a tile on the table to point at, and this discard is it.
    std::vector<TMAH_C> played{{0x15, 0, 0, 0, {}}};
    discards->SetMahs(played, 0);
    table->window.nodes["KW_OUT_MAH_2"] = discards;

    CCMahHints& hints = table->logic->hints();
    hints.explainReplace(*root);
    EXPECT_TRUE(table->window.nodes["GuiderHintReplace"]->IsRender());
    hints.OnHintMahExist(true, 0x15);
    EXPECT_TRUE(table->window.nodes["GuiderHintMahExist"]->IsRender());
    EXPECT_FALSE(table->window.nodes["GuiderHintReplace"]->IsRender());
    EXPECT_FALSE(table->window.nodes["GuiderArrowReplace"]->IsRender());

    hints.explainReplace(*root);
    table->logic->ShowActionPanel(false);
    EXPECT_FALSE(table->window.nodes["GuiderArrowReplace"]->IsRender()) << "its button is gone";
}

} // namespace
