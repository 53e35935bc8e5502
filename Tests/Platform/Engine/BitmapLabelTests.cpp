/*
 * Checks how a label places the glyphs of a bitmap font, breaks lines and lets a subclass end the
 * text early. SetUp writes a small font in which every character advances by 10 and a line is 20
 * high, so expected places can be worked out by hand. The x of a glyph in the atlas is its
 * character code, which lets lines() read the laid-out text back from the sprites. A few tests use
 * the program's own fonts instead.
 */
#include "BitmapLabel.h"

#include "Files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace engine;

namespace {

constexpr float kStep = 10; // of every character

// Answers the ellipsis question and remembers what was asked.
class TestLabel : public BitmapLabel
{
public:
    bool endsThere = false;
    std::vector<std::u32string> asked;

    using BitmapLabel::layOut;

protected:
    // The label passes the line it is about to break. The hook may change it in place, and true
    // makes it the last line. The line is recorded before the dots are added.
    bool updateEndEllipsis(std::u32string& line) override
    {
        asked.push_back(line);
        if (endsThere)
            line += U"...";
        return endsThere;
    }
};

class BitmapLabelTest : public ::testing::Test
{
protected:
    void SetUp() override
    {
        Files::setResourcePath(SOURCE_FOLDER "/Resources");
        const auto folder = std::filesystem::path(::testing::TempDir()) / "BitmapLabelTest";
        std::filesystem::create_directories(folder);
        // The copy gets a name with a blank, so that reading the page line has to respect the
        // quotes.
        std::filesystem::copy_file(SOURCE_FOLDER "/Resources/Particles/Spark.png",
                                   folder / "my atlas.png",
                                   std::filesystem::copy_options::overwrite_existing);
        m_font = (folder / "test.fnt").string();
        std::ofstream file(m_font);
        file << "info face=\"A B\" size=-16 bold=0\r\n"
                "common lineHeight=20 base=15 pages=1\r\n"
                "page id=0 file=\"my atlas.png\"\r\n"
                "chars count=7\r\n"
                "char id=32 x=0 y=0 width=0 height=0 xoffset=0 yoffset=0 xadvance=10 page=0\r\n";
        // The character code serves as x: the picture of 'a' begins at 97.
        for (const char id : {'a', 'b', 'c', '.', '0', '2'})
            file << "char id=" << int{id} << " x=" << int{id}
                 << " y=3 width=8 height=11 xoffset=1 yoffset=4 xadvance=10 page=0 chnl=15\r\n";
        // Only an "a" right after a "c" moves, 3 to the left.
        file << "kernings count=1\r\nkerning first=99 second=97 amount=-3\r\n";
        file.close();
        // The file is written anew for each test, so fonts loaded earlier are dropped before init
        // reads it.
        BitmapFont::purge();
        ASSERT_TRUE(m_label->init("", m_font.c_str(), TextAlign::Left, 0));
    }

    // The characters of each line, "ab|c". In the test font x names the letter.
    std::string lines(const std::string& text, float width)
    {
        m_label->setWidth(width);
        // Cleared after setWidth, which may lay out the previous text again and ask about that.
        m_label->asked.clear();
        m_label->setString(text.c_str());
        std::string result;
        float y = -1;
        for (const Node* glyph : m_label->children()) {
            // All glyphs have the same height and offset, so another y means another line. Blanks
            // leave no sprite and don't appear in the result.
            if (y >= 0 && glyph->position().y != y)
                result += '|';
            y = glyph->position().y;
            result += static_cast<char>(static_cast<const Sprite*>(glyph)->textureRect().x);
        }
        return result;
    }

    std::string m_font;
    Ref<TestLabel> m_label = Ref<TestLabel>::adopt(new TestLabel);
};

} // namespace

TEST_F(BitmapLabelTest, GlyphsStandWhereTheFontSays)
{
    m_label->setString("ab\nca");
    // The first line is the wider one: "ca" takes only 17 because of the kerning.
    EXPECT_EQ(m_label->contentSize(), (Size{2 * kStep, 40}));
    const Sprite* b = m_label->glyph(1);
    ASSERT_NE(b, nullptr);
    EXPECT_EQ(b->textureRect(), (Rect{'b', 3, 8, 11}));
    // The box counts from the bottom: 40 less the offset of 4 and the height of 11 puts its lower
    // edge at 25.
    EXPECT_EQ(b->boundingBox(), (Rect{kStep + 1, 40 - 4 - 11, 8, 11}));
    // glyph() counts the characters of the string, line breaks included, so "c" is 3 and the last
    // "a" is 4.
    EXPECT_EQ(m_label->glyph(2), nullptr) << "a line break";
    EXPECT_EQ(m_label->glyph(4)->boundingBox().x, kStep - 3 + 1) << "kerning";
    EXPECT_EQ(m_label->glyph(5), nullptr);
    EXPECT_EQ(m_label->glyph(-1), nullptr);

    m_label->setAlign(TextAlign::Right);
    // The line of 17 moves right by the 3 that it lacks to 20; the glyph's own offset adds 1.
    EXPECT_EQ(m_label->glyph(3)->boundingBox().x, 3 + 1);
}

TEST_F(BitmapLabelTest, BreaksLines)
{
    EXPECT_EQ(lines("abc abc", 0), "abcabc");
    EXPECT_EQ(lines("ab abc b", 35), "ab|abc|b") << "at blanks";
    EXPECT_EQ(lines("abcab", 35), "abc|ab") << "a word wider than the line is cut";
    // Without character wrap the hook isn't asked, although lines were broken.
    EXPECT_TRUE(m_label->asked.empty());

    m_label->setCharacterWrap(true);
    EXPECT_EQ(lines("abcab", 30), "abc|ab");
    EXPECT_EQ(lines("ab cab", 30), "ab|cab") << "between any two";
    EXPECT_EQ(m_label->asked, std::vector<std::u32string>{U"ab"}) << "without the blank";
    EXPECT_EQ(lines("abc  ", 30), "abc");
    EXPECT_EQ(lines("abc", 5), "a|b|c") << "one character a line at least";
    // Five characters would fit, but that would cut the number after "20", so all of it moves to
    // the next line.
    EXPECT_EQ(lines("abc2000", 50), "abc|2000") << "a number stays whole";
    EXPECT_EQ(lines("abcabc", 0), "abcabc");
    EXPECT_TRUE(m_label->asked.empty());
}

TEST_F(BitmapLabelTest, EndsWhereTheHookSays)
{
    m_label->setCharacterWrap(true);
    m_label->endsThere = true;
    // The first line ends by itself and raises no question. The second is cut after four
    // characters and ended by the hook, which drops the third as well. The dots may reach beyond
    // the width.
    EXPECT_EQ(lines("b\nabcabc\nabc", 40), "b|abca...");
    EXPECT_EQ(m_label->contentSize().height, 40);
    EXPECT_EQ(lines("b\nabca", 40), "b|abca") << "fits";
    // With no next line to move to, the number is cut where the width ends.
    EXPECT_EQ(lines("abc2000", 50), "abc20...") << "a number doesn't leave the line";
}

TEST_F(BitmapLabelTest, TakesAnotherFontIfThereIsOne)
{
    m_label->setString("ab\nca");
    m_label->setFont("Fonts/missing.fnt");
    // A font that can't be loaded leaves the label with its old one and its old layout.
    EXPECT_EQ(m_label->contentSize(), (Size{2 * kStep, 40}));
    m_label->setFont("Fonts/bold.fnt");
    EXPECT_EQ(m_label->contentSize().height, 2 * 60);
}

TEST_F(BitmapLabelTest, ColourAndOpacityHoldForEveryGlyph)
{
    const Colour red{255, 0, 0};
    m_label->setString("ab");
    m_label->setColour(red);
    m_label->setOpacity(100);
    EXPECT_EQ(m_label->glyph(1)->colour(), red);
    EXPECT_EQ(m_label->glyph(1)->opacity(), 100);
    // Another text brings other glyphs, which have to take over the colour and opacity set before.
    m_label->setString("c");
    EXPECT_EQ(m_label->glyph(0)->colour(), red);
    EXPECT_EQ(m_label->glyph(0)->opacity(), 100);
}

TEST_F(BitmapLabelTest, CharactersOutsideTheFontAreSeen)
{
    m_label->setString("a鹏a");
    ASSERT_NE(m_label->glyph(1), nullptr);
    EXPECT_GT(m_label->glyph(1)->contentSize().width, 10);
    // The substitute glyph mustn't be entered in the font itself.
    EXPECT_FALSE(m_label->font()->glyphs.contains(U'鹏'));
    // This character lies beyond 16 bits and takes four bytes in UTF-8, but has to count as one.
    m_label->setString("a𠮷a"); // names have rare ones, too
    EXPECT_EQ(m_label->children().size(), 3u);
    // The last "a" stands further right than two steps of the font, so the substitute's own width
    // is used for the advance.
    EXPECT_GT(m_label->glyph(2)->boundingBox().x, 2 * kStep);
}

TEST_F(BitmapLabelTest, MissingOrBrokenFontsAreRefused)
{
    const auto label = Ref<BitmapLabel>::adopt(new BitmapLabel);
    EXPECT_FALSE(label->init("a", "Fonts/nowhere.fnt", TextAlign::Left, 0));
    EXPECT_FALSE(label->init("a", "Particles/Spark.png", TextAlign::Left, 0));
    // After a failed init the label has no font, and setting a text must still do no harm.
    label->setString("a");
    EXPECT_EQ(label->glyph(0), nullptr);
}

TEST_F(BitmapLabelTest, TheGamesFontHasTheGamesCharacters)
{
    const auto font = BitmapFont::load("Fonts/font.fnt");
    ASSERT_NE(font, nullptr);
    // The number after a failure is the code point of the character that the font lacks.
    for (const char32_t character : std::u32string(U"0aZ~.麻将胡碰杠吃番東發萬％：（）【】，。！"))
        EXPECT_TRUE(font->glyphs.contains(character)) << uint32_t{character};
}
