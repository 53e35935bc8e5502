/*
 * Reads small XML tables into MahTables and checks what comes out, then asks MahConfig for things
 * it does not know. The first two tests go through read, which writes the text to a file and
 * builds the tables from it. They compare the groups, the faces and the two flags that tell
 * whether each part was read to its end. The last test writes no table and uses the static calls
 * of MahConfig.
 */
#include "TileTest.h"

class MahConfigTest : public TileTest
{
protected:
    // XML allows one root element only, so the groups and faces of a test are wrapped in one. That
    // lets a test pass several of them side by side.
    static MahTables read(const std::string& xml)
    {
        write("tables.xml", "<Any>" + xml + "</Any>");
        return MahTables(path("tables.xml"));
    }
    static std::vector<int> ids(const MahTables& tables)
    {
        std::vector<int> found;
        for (const auto& [id, group] : tables.groups)
            found.push_back(id);
        return found;
    }
};

TEST_F(MahConfigTest, WhatAGatherLeavesOutIsThatOfTheOneBefore)
{
    const MahTables tables = read(R"(
<MahGroup GroupID="1" Keyword="a" ColorExist="" ColorDisable="0x00112233" ColorAlready4="255">
  <A GatherID="1" ResMahBlock="Test.Body1" ResMahFace="Test.Face" FaceOffset="3,4" SetCount="300"
     MahDisWidth="9" PopOffset="0,5" ResShadow="Test.Shadow"/>
  <A GatherID="2" ResMahBlock="Test.Unknown" FaceX="7"/>
  <A GatherID="2" ResMahFace="Test.Other"/>
</MahGroup>
<MahGroup GroupID="2" Keyword="b"><A GatherID="1" ResMahBlock="Test.Body2"/></MahGroup>
<MahGroup GroupID="2" Keyword="again"/>)");
    // An empty colour falls back to a default instead of becoming 0. Both hexadecimal and decimal
    // numbers are understood.
    const tagMahGroupConfig& group = tables.groups.at(1);
    EXPECT_EQ(group.colourExist, 0xffb0ffb0);
    EXPECT_EQ(group.colourDisable, 0x112233u);
    EXPECT_EQ(group.colourAlready4, 255u);

    // Gather 2 stands twice in this group and the first one is kept. It takes the face of gather
    // 1, and FaceX replaces only the x of the inherited offset 3,4, which gives 7,4.
    const tagMahGatherConfig& second = group.gathers.at(2);
    EXPECT_EQ(second.mah.face, "Test.Face");
    EXPECT_EQ(second.mah.faceOffset, (tagPOINT{7, 4}));
    // The count is kept in eight bits: 300 - 256 = 44.
    EXPECT_EQ(second.mah.setCount, 44);
    EXPECT_EQ(second.mah.blockWidth, 40); // of the last body that there was
    // Not everything is inherited: the width, shadow and pop offset given for gather 1 fall back
    // to their defaults here.
    EXPECT_EQ(second.disWidth, 0);
    EXPECT_EQ(second.shadow, "");
    EXPECT_EQ(second.popOffset, (tagPOINT{0, 18}));

    // The second group with ID 2 changes nothing. The gather before the first one was the dropped
    // duplicate, yet its Test.Other is still what this one inherits, even across the border of a
    // group.
    EXPECT_EQ(tables.groups.at(2).keyword, "b");
    EXPECT_EQ(tables.groups.at(2).gathers.at(1).mah.face, "Test.Other");
    EXPECT_EQ(tables.groups.at(2).gathers.at(1).mah.blockWidth, 30);
}

// What stood before the fault is used all the same.
TEST_F(MahConfigTest, AFaultEndsTheReading)
{
    struct Fault
    {
        std::string xml;
        const char* message;
        size_t faces;
        std::vector<int> groups;
        // Each part has its own flag, so a fault among the faces leaves the groups complete, even
        // if there are none.
        bool allFaces;
        bool allGroups;
    };
    const std::string face = R"(<MahFace ID="1" Key="" Val="2" Name="x"/>)";
    const std::string group = R"(<MahGroup GroupID="1" Keyword="a"/>)";
    // A comment between two entries counts as an entry without an ID and ends that part. A group
    // is kept only once its gathers are read, so group 2 with a faulty gather is missing although
    // its keyword is there.
    const Fault faults[] = {
        {"<MahFaces>" + face + R"(<MahFace ID="1" Val="2"/>)" + face + "</MahFaces>" + group,
         "No Key",
         1,
         {1},
         false,
         true},
        {"<MahFaces>" + face + "<!-- more -->" + face + "</MahFaces>", "No ID", 1, {}, false, true},
        {group + "<!-- more -->" + group, "No GroupID", 0, {1}, false, false},
        {group + R"(<MahGroup GroupID="2"/>)", "No KEYWORK", 0, {1}, false, false},
        {group + R"(<MahGroup GroupID="2" Keyword="b"><A/></MahGroup>)",
         "No GatherID",
         0,
         {1},
         false,
         false},
        {"<MahFaces>", "Error", 0, {}, false, false},
    };
    for (const Fault& fault : faults) {
        // The message is printed while the tables are being built, so the capture must start
        // before read.
        testing::internal::CaptureStdout();
        const MahTables tables = read(fault.xml);
        EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::HasSubstr(fault.message));
        EXPECT_EQ(tables.faces.size(), fault.faces) << fault.message;
        EXPECT_EQ(ids(tables), fault.groups) << fault.message;
        EXPECT_EQ(tables.hasAllFaces, fault.allFaces) << fault.message;
        EXPECT_EQ(tables.hasAllGroups, fault.allGroups) << fault.message;
    }
}

TEST_F(MahConfigTest, AnswersForUnknownThings)
{
    // Each lookup has its own answer for something unknown: 0 for a value or height, -1 for a
    // frame, an error word for a name, a zero point for an offset and null for a gather.
    EXPECT_EQ(MahConfig::GetMahVal("MV_BACK"), kBack);
    EXPECT_EQ(MahConfig::GetMahVal("MV_NOTHING"), 0);
    EXPECT_EQ(MahConfig::MahUIAniFrame({0x99, 0, 0, 0, {}}), -1);
    EXPECT_EQ(MahConfig::MahUIName({0x99, 0, 0, 0, {}}), "错误");
    EXPECT_EQ(MahConfig::MahUIHeight(1, 16), 34);
    EXPECT_EQ(MahConfig::MahUIHeight(1, 99), 0);
    EXPECT_EQ(MahConfig::MahUIPopOffset(1, 16), (tagPOINT{0, 18}));
    EXPECT_EQ(MahConfig::MahUIPopOffset(1, 99), tagPOINT{});
    EXPECT_EQ(MahConfig::GetMahGatherConfig(9, 1), nullptr);
    EXPECT_TRUE(MahConfig::LoadMahFace() && MahConfig::LoadMahjongConfig());
}
