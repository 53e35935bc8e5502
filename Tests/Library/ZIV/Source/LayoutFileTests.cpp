/*
 * Checks how edits made to a layout are written back into its XML file. Each test gets a fresh
 * folder with "shipped" for the game's files and "own" for the writable ones, and source names the
 * file and the layout in it. SaveXMLToGUI changes the controls themselves, SaveXMLToUUI an update
 * set with a given ID. Both are held to the same rules: nothing but the edited attributes changes,
 * the old text is kept in a dated copy, and a failure leaves the file as it was.
 */
#include "LayoutFile.h"

#include "LayoutState.h"

#include "Files.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include <unistd.h>

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Edits go into a layout that ships with the game: "Layouts/Main.xml".
class LayoutFileTest : public testing::Test
{
protected:
    void SetUp() override
    {
        // mkdtemp writes the real name over the six X, so it needs a string of its own that may be
        // changed.
        std::string name = testing::TempDir() + "vodariro_layout_XXXXXX";
        folder = mkdtemp(name.data());
        fs::create_directories(shipped());
        engine::Files::setResourcePath(folder / "shipped");
        engine::Files::setWritablePath(folder / "own");
        write(kLayout);
    }
    void TearDown() override
    {
        // The mode is shared by the whole program and would otherwise reach into the next test.
        layout::tvMode = 0;
        fs::remove_all(folder);
    }

    fs::path shipped() const { return folder / "shipped/Layouts"; }
    void write(const std::string& text) const { std::ofstream(shipped() / "Main.xml") << text; }
    static std::string read(const fs::path& file)
    {
        std::ostringstream text;
        text << std::ifstream(file).rdbuf();
        return text.str();
    }
    std::string saved() const { return read(shipped() / "Main.xml"); }
    static std::vector<std::string> names(const fs::path& in)
    {
        std::vector<std::string> found;
        for (const fs::directory_entry& entry : fs::directory_iterator(in))
            found.push_back(entry.path().filename());
        // A directory is listed in no certain order, so the names are sorted before they are
        // compared.
        std::ranges::sort(found);
        return found;
    }

    // "ok" is there three times, with Key or Keyword, so a save must find the one in the right
    // section. The comment and the spacing are there to show that the rest of the text is kept.
    static constexpr const char* kLayout = R"(<?xml version="1.0" encoding="UTF-8" ?>
<!-- 牌桌 -->
<Layout TVMode="1">
    <GUI Key="Other">
        <GUI Type="Gui" Key="ok" />
    </GUI>
    <GUI Key="Main">
        <GUI Type="Gui" Key="panel">
            <GUI Type="Gui" Keyword="ok" Offset="1,1" TV="7" />
        </GUI>
    </GUI>
    <UUI Key="Main" ID="TV">
        <UUI Key="ok" TV="1101" />
    </UUI>
</Layout>
)";
    const LayoutEdits edits{{"gone", {{"Offset", "9,9"}}},
                            {"ok", {{"Offset", "5,-6"}, {"TV", "0"}}}};
    LayoutSource source{"Layouts/Main.xml", "Main", ""};
    fs::path folder;
};

// The expected text with one part exchanged.
static std::string changed(std::string text, const std::string& from, const std::string& to)
{
    // The part must occur in the text, or replace throws; the first place found is exchanged.
    return text.replace(text.find(from), from.size(), to);
}

TEST_F(LayoutFileTest, ChangesOnlyWhatWasEdited)
{
    ASSERT_TRUE(SaveXMLToGUI(source, edits));
    // "gone" is not in the layout and is passed over without a failure. The TV edit doesn't go
    // into this section either: the 7 stays.
    EXPECT_EQ(saved(), changed(kLayout, R"(Offset="1,1")", R"(Offset="5,-6")"));
    EXPECT_THAT(names(shipped()), ElementsAre("Main.xml", "Main_0-0-0_0-0-0.xml"));
    EXPECT_EQ(read(shipped() / "Main_0-0-0_0-0-0.xml"), kLayout);

    // No copy replaces an older one.
    ASSERT_TRUE(SaveXMLToGUI(source, {{"panel", {{"Offset", "1,2"}}}}));
    EXPECT_EQ(read(shipped() / "Main_0-0-0_0-0-0.xml"), kLayout);
    EXPECT_THAT(read(shipped() / "Main_0-0-0_0-0-0_2.xml"), HasSubstr("5,-6"));
}

TEST_F(LayoutFileTest, UpdateSetsGrow)
{
    ASSERT_TRUE(SaveXMLToUUI(source, edits, "TV"));
    const std::string set = R"(
        <UUI Key="ok" Offset="5,-6" />
        <UUI Keyword="gone" Offset="9,9" />)";
    // In an update set the unknown "gone" gets an entry of its own, and a TV of "0" takes the
    // attribute away.
    const std::string tv = changed(kLayout, R"(
        <UUI Key="ok" TV="1101" />)",
                                   set);
    // The set "TV" also decides on the mode of the file: with tvMode at 0, the attribute goes.
    EXPECT_EQ(saved(), changed(tv, R"( TVMode="1")", ""));

    write(kLayout);
    layout::tvMode = 1;
    ASSERT_TRUE(SaveXMLToUUI(source, {{"ok", {{"TV", "12"}}}}, "960-640"));
    // A set that doesn't exist yet is added at the end of the file.
    EXPECT_EQ(saved(), changed(kLayout, "</Layout>", R"(    <UUI Keyword="Main" ID="960-640">
        <UUI Keyword="ok" TV="12" />
    </UUI>
</Layout>)"));
    ASSERT_TRUE(SaveXMLToUUI(source, {{"ok", {{"TV", "12"}}}}, "TV"));
    EXPECT_THAT(saved(), HasSubstr(R"(<Layout TVMode="1">)"));
}

TEST_F(LayoutFileTest, WithoutEditsNothingIsWritten)
{
    EXPECT_FALSE(SaveXMLToUUI(source, {}, "TV"));
    EXPECT_FALSE(SaveXMLToGUI(source, {}));
    EXPECT_THAT(names(shipped()), ElementsAre("Main.xml"));
}

TEST_F(LayoutFileTest, FailuresLeaveTheFileAsItWas)
{
    source.key = "Nobody";
    EXPECT_FALSE(SaveXMLToGUI(source, edits));
    EXPECT_EQ(saved(), kLayout);

    source.key = "Main";
    // The name has 244 letters, and a copy adds 12 for "_0-0-0_0-0-0". That makes 256, one more
    // than the usual file systems take. Without a copy the save must not go on.
    source.file = std::string(240, 'a') + ".xml"; // no room for the date in a copy's name
    fs::copy_file(shipped() / "Main.xml", folder / "shipped" / source.file);
    EXPECT_FALSE(SaveXMLToGUI(source, edits));
    EXPECT_EQ(read(folder / "shipped" / source.file), kLayout);

    // The new text has no place to grow in.
    source.file = "Layouts/Main.xml";
    // The new text is first written beside the old file, under this name, and a folder in its
    // place makes that fail before the old file is touched.
    fs::create_directory(shipped() / "Main.xml.new");
    EXPECT_FALSE(SaveXMLToGUI(source, edits));
    EXPECT_EQ(saved(), kLayout);

    write("<Layout>");
    EXPECT_FALSE(SaveXMLToGUI(source, edits));
    source.file = "none.xml";
    EXPECT_FALSE(SaveXMLToGUI(source, edits));
}

// As on a phone. The game reads its own copy from then on, and so does the next edit.
TEST_F(LayoutFileTest, ShippedFilesMayBeReadOnly)
{
    fs::create_directories(folder / "own");
    // mkdtemp opens the folder to its owner alone, so the other user needs rights along the whole
    // way.
    for (const fs::path& open :
         {folder, folder / "own", folder / "shipped", shipped() / "Main.xml"})
        fs::permissions(open, fs::perms::all);
    fs::permissions(shipped(), fs::perms{0555});
    // Nothing is read-only for root.
    const uid_t user = geteuid();
    constexpr uid_t kNobody = 65534;
    ASSERT_EQ(seteuid(user == 0 ? kNobody : user), 0);
    // The results are just kept here, and checked after the user and the rights are back; TearDown
    // could not clear the folder otherwise.
    const bool first = SaveXMLToGUI(source, {{"panel", {{"Offset", "1,2"}}}});
    const bool second = SaveXMLToGUI(source, edits);
    ASSERT_EQ(seteuid(user), 0);
    fs::permissions(shipped(), fs::perms::owner_all);

    EXPECT_TRUE(first && second);
    EXPECT_EQ(saved(), kLayout);
    EXPECT_THAT(names(shipped()), ElementsAre("Main.xml"));
    const fs::path own = folder / "own/Resources/Layouts";
    EXPECT_EQ(engine::Files::fullPath(source.file), own / "Main.xml");
    // Both edits are there, so the second save started from the game's own copy, not from the
    // shipped file.
    EXPECT_THAT(read(own / "Main.xml"), AllOf(HasSubstr("1,2"), HasSubstr("5,-6")));
    EXPECT_EQ(read(own / "Main_0-0-0_0-0-0.xml"), kLayout);
}
