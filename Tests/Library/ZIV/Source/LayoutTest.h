#pragma once

#include "PictureTest.h"

#include "Cfg.h"
#include "CfgUI.h"
#include "LayoutState.h"
#include "LayoutView.h"

#include "BaseFunc.h"

// Builds layouts that the test writes down, in a host that may have any size and scale. "Test.Dot"
// is a picture of 40 x 20.
class LayoutTest : public PictureTest
{
protected:
    void SetUp() override
    {
        PictureTest::SetUp();
        animate("Dot", R"(size="40,20")", {R"(texrange="0,0,40,20")", R"(texrange="40,0,40,20")"});
        host = add(root, "host", 0, 0, 960, 640);
    }
    void TearDown() override
    {
        layout.reset();
        layout::tvMode = 0;
        CLCFG::ms_bAutoScale =
            TRUE; // a layout without an update set would take over the last scale
        PictureTest::TearDown();
    }

    // The elements of a file, which gets a root with these attributes.
    static std::string file(const std::string& elements, const std::string& attributes = "")
    {
        write("layout.xml", "<Layout " + attributes + ">" + elements + "</Layout>");
        return path("layout.xml");
    }
    // The layout "Main" of the file.
    bool build(const std::string& elements, const std::string& attributes = "")
    {
        return layout->CreateCfgUI(file(elements, attributes), "Main", host);
    }
    bool update(const std::string& id = "")
    {
        return layout->UpdateCfgUI(path("layout.xml"), "Main", id);
    }

    GUI* control(const std::string& key) { return layout->GetBinder()->FindGui(key); }
    // Start position and size, as the layout's designer thinks of them.
    std::string place(const std::string& key)
    {
        const GUI* node = control(key);
        if (!node)
            return "none";
        return GetFormatString("%d,%d %dx%d", node->GetStartPosX(), node->GetStartPosY(),
                               node->GetGuiW(), node->GetGuiH());
    }
    // What the player sees, in pixels of the window.
    tagRECT seen(const std::string& key)
    {
        tagRECT rect;
        return control(key)->GetWorldRectInScale(rect);
    }

    Probe* host = nullptr;
    std::unique_ptr<CCfgUI> layout{new CCfgUI};
};
