#include "LayoutTest.h"

namespace {

template <class Value> struct Reading
{
    const char* text;
    Value expected; // the default where the text means nothing
    bool understood = true;
};

template <class Value, size_t Count>
void expectReadings(Value normal, const Reading<Value> (&readings)[Count])
{
    for (const Reading<Value>& reading : readings) {
        Value value{};
        const char* text = reading.text ? reading.text : "(none)";
        EXPECT_EQ(CCfg::Attribute(reading.text, value, normal), reading.understood) << text;
        EXPECT_TRUE(value == reading.expected) << text;
    }
}

} // namespace

TEST(CfgValueTest, TextsBecomeValues)
{
    constexpr Reading<BOOL> flags[] = {{"FALSE", FALSE}, {"F", FALSE},      {"0", FALSE},
                                       {"否", FALSE},    {"false", TRUE},   {"no", TRUE},
                                       {"", TRUE},       {"FALSE F", TRUE}, {nullptr, 5, false}};
    expectReadings<BOOL>(5, flags);
    constexpr Reading<WordValue> words[] = {
        {"0x1F", {31}},   {"0X1F", {0}}, {"-1", {0xffffffff}},        {"12 px", {12}},
        {"", {7}, false}, {"red", {7}},  {"0xffc0c0c0", {0xffc0c0c0}}};
    expectReadings<WordValue>({7}, words);
    constexpr Reading<LONG> numbers[] = {{" -12px", -12}, {"", 0}, {"x", 0}, {"0x10", 0}};
    expectReadings<LONG>(7, numbers);
    constexpr Reading<FLOAT> reals[] = {{"0.95", 0.95f}, {" +1.5x", 1.5f}, {"-2", -2}, {"x", 0}};
    expectReadings<FLOAT>(7, reals);
    constexpr Reading<tagPOINT> points[] = {
        {"12, 34ab", {12, 34}}, {"-1,-2", {-1, -2}}, {"5", {5, 0}}, {",6", {0, 6}}};
    expectReadings<tagPOINT>({7, 7}, points);
    constexpr Reading<HOR_ALIGN> hor[] = {
        {"CENTER", HOR_CENTER_LEFT},  {"CENTEREX", HOR_CENTER_CENTER},
        {"居中", HOR_CENTER_CENTER},  {"LEFTEX", HOR_LEFT_RIGHT},
        {"8", HOR_RIGHT_RIGHT},       {"centerex", HOR_RIGHT_CENTER, false},
        {"", HOR_RIGHT_CENTER, false}};
    expectReadings(HOR_RIGHT_CENTER, hor);
    constexpr Reading<VER_ALIGN> ver[] = {{"下上", VER_BOTTOM_TOP}, {"TB", VER_TOP_BOTTOM}};
    expectReadings(VER_TOP_TOP, ver);
    constexpr Reading<TextLayout> texts[] = {
        {"VC", TEXT_CENTER}, {"TOP", TEXT_NEAR}, {"1", TEXT_FAR}, {"居中", TEXT_FAR, false}};
    expectReadings(TEXT_FAR, texts);
}

using CfgFileTest = LayoutTest;

TEST_F(CfgFileTest, ElementsAreFoundByTheirKeys)
{
    const std::string name = file(R"(
<GUI/><GUI Keyword="Main" RefSize="800,480" FullScreenGUI="a,b">
  <GUI Type="Gui" Keyword="half" Scale="0.5" ScaleX="2" Size="1,2" EndHorAlign="L"/>
  <Note/>
  <GUI Type="Button" Key="open" EndHorAlign="L" PushScale="0.5"/>
</GUI><GUI Key="Main"/>)",
                                  R"(TVMode="1")");
    CCfg cfg;
    ASSERT_TRUE(cfg.Load(name, "Main"));
    EXPECT_EQ(layout::tvMode, 1);
    EXPECT_EQ(CCfg::GetRefSize(), (tagSIZE{800, 480}));
    EXPECT_EQ(CLCFG::ms_strFullScreenGUI, "a,b");
    ASSERT_EQ(cfg.GetChildren().size(), 2u);

    const CLCFG& half = *cfg.FindCfg("half")->GetLpCfg();
    EXPECT_FLOAT_EQ(half.m_fScaleX, 0.5f);
    EXPECT_FLOAT_EQ(half.m_fScaleY, 0.5f);
    EXPECT_FALSE(half.m_bUnfixSize);
    EXPECT_EQ(half.m_nEndHorAlign, HOR_RIGHT_LEFT);
    const CLCFG& open = *cfg.FindCfg("half")->FindGuiFromRoot("open")->GetLpCfg();
    EXPECT_TRUE(open.m_bUnfixSize);
    EXPECT_EQ(open.m_nEndHorAlign, HOR_LEFT_LEFT);
}

TEST_F(CfgFileTest, UpdateSetsScaleTheLayoutAndOverrideOnce)
{
    const std::string name = file(R"(
<UUI Key="Main"/><UUI ID="both"/>
<UUI Key="Main" ID="both" RootScale="1.5" RootScaleX="9"><UUI x="1"/><UUI Key="a" x="1"/><UUI Key="a" x="2"/></UUI>
<UUI Key="Main" ID="x" RootScaleX="2"/>
<UUI Key="Main" ID="y" RootScaleY="3"/>
<UUI Key="Main" ID="none"/>)");
    struct Set
    {
        const char* id;
        FLOAT x, y;
        BOOL automatic;
    };
    for (const Set& set : {Set{"both", 1.5f, 1.5f, FALSE},
                           {"lost", 1.5f, 1.5f, FALSE},
                           {"x", 2, 1, TRUE},
                           {"y", 1, 3, FALSE},
                           {"none", 1, 1, TRUE}}) {
        CCfg cfg;
        ASSERT_TRUE(cfg.Update(name, "Main", set.id));
        EXPECT_FLOAT_EQ(CLCFG::ms_fRootScaleX, set.x) << set.id;
        EXPECT_FLOAT_EQ(CLCFG::ms_fRootScaleY, set.y) << set.id;
        EXPECT_EQ(CLCFG::ms_bAutoScale, set.automatic) << set.id;
        ASSERT_EQ(cfg.GetUpdateMap().size(), set.id == std::string("both") ? 1u : 0u);
        for (const auto& [key, attributes] : cfg.GetUpdateMap())
            EXPECT_EQ(key + attributes[0].name + attributes[1].value, "aKey1");
    }
}
