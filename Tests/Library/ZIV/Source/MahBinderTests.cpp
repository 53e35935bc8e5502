/*
 * Builds tile views from layout attributes and checks the arrangement they end up with, before and
 * after an update set changes it. Then it fills views with different numbers of tiles and checks
 * that their aligned edges stay put. The views are reached by key through view(), and override()
 * swaps the written file for one that holds a single update set.
 */
#include "LayoutTest.h"

#include "MahBinders.h"

// Tile views from a layout, with the tiles that ship: 60 x 80 in the own discards.
class MahBinderTest : public LayoutTest
{
protected:
    // The resource path comes first, because Table.xml is looked up relative to it.
    void SetUp() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        LayoutTest::SetUp();
        ASSERT_TRUE(GUI::LoadRes("Table.xml"));
    }
    // The key must exist, as the pointer is followed unchecked. A control of another class makes
    // the cast throw std::bad_cast, which fails the test.
    template <class View> View& view(const std::string& key)
    {
        return dynamic_cast<View&>(*control(key));
    }
    // Overwrites layout.xml with just the set "now" and applies it to the controls that are
    // already built.
    void override(const std::string& key, const std::string& attributes)
    {
        file("<UUI Key=\"Main\" ID=\"now\"><UUI Key=\"" + key + "\" " + attributes + "/></UUI>");
        ASSERT_TRUE(update("now"));
    }
    // The same tile count times, since these tests depend on the number and not on the faces.
    static std::vector<TMAH_C> mahs(size_t count)
    {
        return std::vector<TMAH_C>(count, {0x11, 0, 0, 0, {}});
    }
};

TEST_F(MahBinderTest, AttributesSayHowTilesLie)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main" RefSize="960,640">
  <GUI Type="Mah" Key="tile"/>
  <GUI Type="HandMah" Key="plain"/>
  <GUI Type="HandMah" Key="column" GatherID="6" VerArr="T" BackOrder="T"/>
  <GUI Type="OutMah" Key="discards"/>
  <GUI Type="OutMah" Key="far" Local="7"/>
  <GUI Type="WallMah" Key="wall" Local="0" Scale="2" Rotation="90" Render="F"/>
</GUI>)"));
    // In the four numbers the second follows GatherID, the third VerArr and the fourth BackOrder:
    // "column" gives 6, 1, 1.
    EXPECT_EQ(view<MahUI>("tile").GetMahParam(), (tagMahParam{1, 1, 0, 0}));
    EXPECT_EQ(view<HandMahUI>("plain").GetMahParam(), (tagMahParam{1, 1, 0, 0}));
    EXPECT_EQ(view<HandMahUI>("column").GetMahParam(), (tagMahParam{1, 6, 1, 1}));
    EXPECT_EQ(view<OutMahUI>("discards").GetMahParam(), (tagMahParam{1, 3, 0, 0}));
    EXPECT_EQ(view<OutMahUI>("far").GetMahParam(), (tagMahParam{1, 0, 0, 0}));
    // A wall takes its arrangement from Local. Its Scale of 2 and Rotation of 90 have no effect
    // here, while Render does.
    auto& wall = view<WallMahUI>("wall");
    EXPECT_EQ(wall.GetMahParam(), (tagMahParam{1, 7, 1, 0}));
    EXPECT_EQ(wall.GetScaleX(), 1);
    EXPECT_EQ(wall.GetRotation(), 0);
    EXPECT_FALSE(wall.IsRender());

    view<OutMahUI>("discards").SetMahs(mahs(9), 0);
    EXPECT_EQ(view<OutMahUI>("discards").GetMahUIs().size(), 2u);

    // Changes only what it names: 2 and vertical arrive, the order stays 0.
    override("plain", R"(VerArr="T" GatherID="2")");
    EXPECT_EQ(view<HandMahUI>("plain").GetMahParam(), (tagMahParam{1, 2, 1, 0}));
    override("far", R"(Local="3")");
    EXPECT_EQ(view<OutMahUI>("far").GetGatherID(), 12);
    override("wall", R"(Local="1")");
    EXPECT_EQ(wall.GetGatherID(), 7);
}

// However many tiles they hold.
TEST_F(MahBinderTest, ViewsStayWhereTheLayoutPutsThem)
{
    ASSERT_TRUE(build(R"(
<GUI Key="Main" RefSize="960,640">
  <GUI Type="HandMah" Key="hand" HorAlign="CX" VerAlign="BX" Offset="0,-10"/>
  <GUI Type="OutMah" Key="discards" VerAlign="BX" Offset="40,-200"/>
</GUI>)"));
    ASSERT_TRUE(update());
    // Grows and then shrinks, so a view that keeps an old size is caught. The hand gets at most 7
    // tiles.
    for (const size_t count : {1, 7, 9, 2}) {
        view<HandMahUI>("hand").SetMahs(mahs(std::min<size_t>(count, 7)));
        view<OutMahUI>("discards").SetMahs(mahs(count), 0);
        frame();
        const tagRECT hand = seen("hand");
        // Centred means left + right = 960. The bottoms follow from the offsets: 640 - 10 = 630
        // and 640 - 200 = 440.
        EXPECT_EQ(hand.left + hand.right, 960) << count;
        EXPECT_EQ(hand.bottom, 630);
        const tagRECT discards = seen("discards");
        EXPECT_EQ(discards.left, 40);
        EXPECT_EQ(discards.bottom, 440);
        // The second row adds 77 and grows upwards: the top goes from 440 - 88 = 352 to 440 - 165
        // = 275.
        EXPECT_EQ(discards.bottom - discards.top, count > 8 ? 165 : 88);
    }
}
