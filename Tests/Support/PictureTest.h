#pragma once

#include "GuiTest.h"
#include "ResMgr.h"

#include <cstdlib>
#include <fstream>

// Resource files are written on the fly. "Test.Strip" is a picture of 96 x 64 and "Test.Click" a
// sound; the manager keeps everything for the whole run, so each test names its animations anew.
class PictureTest : public GuiTest
{
protected:
    void SetUp() override
    {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        GuiTest::SetUp();
        write("strip.ppm", "P6 96 64 255\n" + std::string(96 * 64 * 3, '\x7f'));
        write("click.wav",
              std::string("RIFF\x2c\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x44\xac\0\0\x88\x58"
                          "\1\0\2\0\x10\0data\x08\0\0\0\0\0\0\0\0\0\0\0",
                          52));
        load(R"(<Group name="Test"><texture resname="Strip" filename="@strip.ppm"/>)"
             R"(<effect resname="Click" filename="@click.wav"/></Group>)");
    }

    static std::string path(const std::string& name) { return testing::TempDir() + name; }
    static void write(const std::string& name, const std::string& content)
    {
        std::ofstream(path(name), std::ios::binary) << content;
    }
    // "@" stands for the folder of the test's files.
    static void load(std::string xml, const std::string& name = "resources.xml")
    {
        for (size_t at = 0; (at = xml.find('@', at)) != std::string::npos;)
            xml.replace(at, 1, path(""));
        write(name, xml);
        EXPECT_TRUE(GUI::LoadRes(path(name)));
    }
    // Declares "Test.<name>" with these attributes and one frame for each text.
    static void animate(const std::string& name, const std::string& attributes,
                        const std::vector<std::string>& frames)
    {
        std::string xml = R"(<Group name="Test"><animate resname=")" + name +
                          R"(" filename="none"/></Group><Ani name="Test.)" + name + "\" " +
                          attributes + ">";
        for (const std::string& frame : frames)
            xml += "<Frame texresname=\"Test.Strip\" " + frame +
                   (frame.find("alpha") == std::string::npos ? " alpha=\"255\"/>" : "/>");
        load(xml + "</Ani>");
    }
    template <class Node = GUI> Node* show(const std::string& animation, LONG x = 0, LONG y = 0)
    {
        auto* node = new Node;
        EXPECT_TRUE(
            node->FromAnimate("node", ("Test." + animation).c_str(), 0, 0, nullptr, nullptr));
        root->AppendChild(node, x, y);
        return node;
    }
    // Sounds that were started since the last call: their numbers count up.
    UINT sounds()
    {
        const UINT now = root->PlayEffect("Test.Click", FALSE);
        return now - std::exchange(m_lastSound, now) - 1;
    }

private:
    UINT m_lastSound = 0;
};
