/*
 * Reads the layouts, resource lists and source code that ship and checks that each name used in
 * one is declared in another. The helpers at the top walk the XML files and collect keys and names
 * into sets, and the tests look up in these what layouts, tables of names or quoted texts in the
 * code ask for. One test also builds each screen for real, from the resource files that
 * SceneData.xml lists for it. Tests that search the code count what they find, so that a search
 * that matches nothing fails too.
 */
#include "PictureTest.h"

#include "CfgUI.h"

#include "BaseFunc.h"

#include <tinyxml.h>

#include <filesystem>
#include <map>
#include <set>
#include <sstream>
#include <vector>

// The screens that ship: nothing that a layout or the code asks for may be missing.
namespace {

const std::string kLayouts = SOURCE_FOLDER "/Resources/FrameworkConfig.xml";

std::string resource(const std::string& name)
{
    return SOURCE_FOLDER "/Resources/" + name;
}

// A missing attribute and an empty one both give an empty text, so callers needn't check for null.
std::string attribute(const TiXmlElement& element, const char* name)
{
    const char* value = element.Attribute(name);
    return value ? value : "";
}

// Calls visit for each element below the given one, in the order of the file.
template <class Visit> void eachBelow(const TiXmlElement& element, Visit visit)
{
    for (const TiXmlElement* child = element.FirstChildElement(); child;
         child = child->NextSiblingElement()) {
        // A parent comes before its children. The visitor is handed down by copy, so whatever it
        // collects has to lie outside it, captured by reference.
        visit(*child);
        eachBelow(*child, visit);
    }
}

template <class Visit> void eachIn(const std::string& file, Visit visit)
{
    TiXmlDocument document;
    // On failure this leaves only the helper. The test is marked as failed but goes on with what
    // it has collected so far.
    ASSERT_TRUE(document.LoadFile(resource(file).c_str())) << file << ": " << document.ErrorDesc();
    // A file may have several elements at the top, and these are visited as well, unlike the root
    // in eachOf.
    for (const TiXmlElement* top = document.FirstChildElement(); top;
         top = top->NextSiblingElement()) {
        visit(*top);
        eachBelow(*top, visit);
    }
}

// Each control of a layout.
template <class Visit> void eachOf(const std::string& layout, Visit visit)
{
    TiXmlDocument document;
    ASSERT_TRUE(document.LoadFile(kLayouts.c_str())) << document.ErrorDesc();
    const TiXmlElement* root = document.RootElement()->FirstChildElement();
    // The first element with this key is taken, so a layout has to stand before any update sets
    // that share its key.
    while (root && attribute(*root, "Key") != layout)
        root = root->NextSiblingElement();
    ASSERT_TRUE(root) << layout;
    eachBelow(*root, visit);
}

// The resource files of each screen, by its number.
std::vector<std::set<std::string>> resourceFiles()
{
    std::vector<std::set<std::string>> files;
    eachIn("SceneData.xml", [&](const TiXmlElement& element) {
        // The position in the result is the number of the screen. Each element with value1 takes
        // the next number, so their order in the file matters.
        if (element.Attribute("value1"))
            files.push_back({attribute(element, "value1"), attribute(element, "value2")});
    });
    // A screen with only one file leaves an empty name from the missing value2, which nobody could
    // open.
    for (auto& pair : files)
        pair.erase("");
    return files;
}

// The names that layouts and code use for what a file declares.
void addNames(const std::string& file, std::set<std::string>& names)
{
    // An animation goes by its own name. Anything else with a resname is called after its parent
    // too: snd_Out below an element named Game becomes "Game.snd_Out".
    eachIn(file, [&](const TiXmlElement& element) {
        if (element.ValueStr() == "Animation")
            names.insert(attribute(element, "name"));
        else if (element.Attribute("resname"))
            names.insert(attribute(*element.Parent()->ToElement(), "name") + "." +
                         attribute(element, "resname"));
    });
}

// "a{12}" is "a1" and "a2".
std::vector<std::string> expand(const std::string& words)
{
    std::vector<std::string> found;
    CBaseFunc::stovs(words, " ", found);
    // The size is read anew each time, because the words appended below may still have braces.
    // "a{MW}_{12}" first becomes "aM_{12}" and "aW_{12}", and in the end "aM_1", "aW_1", "aM_2"
    // and "aW_2".
    for (size_t i = 0; i < found.size(); ++i)
        for (size_t open; (open = found[i].find('{')) != std::string::npos;) {
            // A copy, since found[i] is overwritten and the vector may move its elements while the
            // choices are still being read.
            const std::string word = found[i];
            const size_t close = word.find('}');
            // Each pair of braces has to be closed and hold at least one character. The first
            // choice replaces the word, which is what brings the loop over the braces to its end.
            for (size_t choice = open + 1; choice < close; ++choice) {
                std::string one = word.substr(0, open) + word[choice] + word.substr(close + 1);
                if (choice == open + 1)
                    found[i] = std::move(one);
                else
                    found.push_back(std::move(one));
            }
        }
    return found;
}

struct Screen
{
    int number;
    const char* layout;
};
// Ordered by number, because the last entry is taken for the highest one. Numbers may be left out,
// but SceneData.xml has to have an element for these too. The screens 11 and 12 share a layout and
// may differ in their resource files.
constexpr Screen kScreens[] = {{1, "KW_MAINMENU"},  {2, "KW_LOGINING"},   {3, "KW_HELP"},
                               {4, "KW_REGISTER"},  {5, "KW_ACTIVITY"},   {6, "KW_SET"},
                               {7, "KW_SITE"},      {8, "KW_ROOM"},       {9, "KW_STORE"},
                               {10, "KW_LOADING"},  {11, "KW_FRAMEWORK"}, {12, "KW_FRAMEWORK"},
                               {15, "KW_USERINFO"}, {16, "KW_SETSOUND"}};

// What the table looks for. {0123} stands for each of the four seats.
struct Control
{
    const char* type;
    const char* keys;
};
// Both have to agree, the key and the type of the control that has it. The layout may hold more
// controls than these.
constexpr Control kTable[] = {
    {"Gui",
     "KW_GAME_AREA KW_WIFI_NET_PANEL KW_BATTERY_PANEL KW_HAND_CARDS_1 KW_ACT_PANEL "
     "KW_QUAN_FENG KW_CHIP_0 KW_CHIP_1 KW_TIME_0 KW_TIME_1 KW_TIME_2 KW_TIME_3 GAME_WALL_X "
     "GAME_LAOZHUANG_{0123} KW_LAO_ZHUANG_{0123} KW_PLAYER_READY_{0123} KW_PARTICLE_CPK_{0123} "
     "KW_PARTICLE_HU_{0123} PlayerFaceParticle_{0123} ANITYPE_CHOW_{0123} ANITYPE_PUNG_{0123} "
     "ANITYPE_KONG_{0123} ANITYPE_MJJ_{0123} KW_EMOTION_CHAT_BUBBLE_{0123} KW_GUI_SET_MUSIC "
     "KW_GUI_SET_EFFECT GuiderArrowExist GuiderArrowAlready4 GuiderArrowReplace RobotScrollBack "
     "KW_END_PLAYER_{0123} KW_END_FACE_{0123} KW_END_ZHUANG_{0123} KW_END_FLAG_{0123} "
     "KW_END_FLAG_HU_{0123} KW_END_FLAG_FQ_{0123} KW_END_FLAG_CB_{0123} KW_END_FLAG_LJ_0 "
     "KW_END_DING_{0123} KW_TURN_{0123} KW_SIGN_MOBILE_{0123}"},
    {"StyleCtrl",
     "KW_GUI_CHAT_BACK KW_GUI_EMOTION_BACK KW_GUI_SET_INGAME KW_END_PANEL KW_MSGBOX_MAIN "
     "KW_GUI_DIALOG_HINT KW_TRUST_PANEL KW_CHAT_BUBBLE_BACK_{0123} GuiderHintMahExist "
     "GuiderHintMahAlready4 GuiderHintReplace KW_END_FANS_0 KW_END_PLAYER_BACK_{0123} "
     "KW_TURN_HAND"},
    {"Button", "KW_BTN_START_GAME KW_BTN_CHANGE_SEAT KW_BTN_EXIT_MENU KW_BTN_LEAVE KW_BACKLOGIN "
               "KW_BTN_SET KW_BTN_SET_INGAME KW_BTN_CHAT KW_BTN_EMOTION KW_CHAT_PANEL_BTN_SEND "
               "KW_BTN_OUT KW_BTN_TRUST KW_BTN_NOT_TRUST KW_ACT_BTN_CANCEL KW_ACT_BTN_CHOW "
               "KW_ACT_BTN_PUNG KW_ACT_BTN_KONG KW_ACT_BTN_HU KW_ACT_BTN_WAIT KW_ACT_BTN_REPLACE "
               "KW_BTN_COMB_LIST_CANCEL KW_END_BTN_START KW_END_BTN_RETURN KW_FAN_PAGES_PRE "
               "KW_FAN_PAGES_NEXT KW_MESSAGE_BOX_OK"},
    {"PushButton", "KW_BTN_ANIMATE KW_BTN_LESS_ELEC KW_BTN_AUTO_START "
                   "KW_BTN_QUAKE_ALARM KW_CHAT_PANEL_BTN_HISTORY KW_CHAT_PANEL_BTN_COMMON"},
    {"TextCtrl", "KW_PLAYER_NAME_{0123} KW_TEXT_CHAT_BUBBLE_{0123} GAME_BASE_TEXT GAME_TOTAL_NUM "
                 "KW_TEXT_MAIN KW_TEXT_DIALOG_HINT RobotText KW_END_NAME_{0123} "
                 "KW_END_SCORE_{0123} KW_END_TIMES_{0123} KW_END_FAN_0_{0123} "
                 "KW_END_FAN_0_4 KW_END_FAN_0_5 KW_END_FAN_0_6 KW_END_FAN_0_7 KW_END_FAN_CNT_0"},
    {"Buffer", "KW_BUFFER_ENTER_BTNS KW_BUFFER_EXIT_BTNS"},
    {"ScrollBar", "KW_SCROLLBAR_MUSIC KW_SCROLLBAR_EFFECT ScrollBarRobot"},
    {"Crop", "KW_CROP_SET_MUSIC KW_CROP_SET_EFFECT KW_CROP_CHAT_HISTORY KW_CROP_CHAT_COMMON "
             "KW_CROP_BATTERY CropRobot"},
    {"ChatPanel", "KW_CHAT_HISTORY_PANEL KW_CHAT_COMMON_PANEL"},
    {"EmotionPanel", "KW_CHAT_EMOTION_PANEL"},
    {"EditCtrl", "KW_EDIT_CHAT"},
    {"PlayerFace", "KW_PLAYER_FACE_{0123}"},
    {"MovingText", "KW_MATCH_MOVING_TEXT"},
    {"MessageBox", "MessageClose"},
    {"Number", "WALL_MAH_NUM"},
    {"Clock", "KW_MAH_CLOCK"},
    {"PlayerMah", "KW_PLAYER_MAH_{0123}"},
    {"OutMah", "KW_OUT_MAH_{0123} KW_FLOWER_{0123}"},
    {"ShowingMah", "KW_SHOWING_MAH_{0123}"},
    {"CombMahList", "KW_COMB_LIST"},
    {"WallMah", "GAME_WALL_MAH"},
};

// What a table has a use for and a layout may leave out, by the beginnings of the keys.
constexpr std::string_view kOptionalControls[] = {
    "BtnRobot",
    "KW_ACT_BUFFER",
    "KW_BASE_SCORE",
    "KW_BTN_LEAVE_GAME",
    "KW_BTN_LOCAL_LAN",
    "KW_BTN_ROBOT",
    "KW_BTN_SPECF_",
    "KW_CHAT_PANEL_BTN_EMOTION",
    "KW_CHAT_PANEL_TEXT_CHAT_TO",
    "KW_CROP_CHAT_EMOTION",
    "KW_END_FLAG_BACK_",
    "KW_END_FLAG_LZ_",
    "KW_END_FLOWER_",
    "KW_END_MAH_",
    "KW_END_REFPANEL",
    "KW_MY_SCORE",
    "KW_PLAYER_REFFACE_",
    "KW_ROBOT_",
    "KW_SPECF_MAH",
    "KW_TITLE_BAR_BTN_CLOSE",
    "KW_TO_SPECF_",
    "KW_WAIT_SIGN_",
};

// A beginning covers all longer keys, so "KW_ROBOT_" excuses whatever follows it. A short entry in
// the list could hide a key that is really missing.
constexpr bool isOptionalControl(std::string_view key)
{
    return std::ranges::any_of(
        kOptionalControls, [=](std::string_view beginning) { return key.starts_with(beginning); });
}

// What the table plays and shows by name.
constexpr const char* kNamedByTable =
    "Game.Chip{123456} Ui.Dice Game.snd_{MW}_Wan{123456789} Game.snd_{MW}_Tiao{123456789} "
    "Game.snd_{MW}_Tong{123456789} Game.snd_{MW}_DongFeng Game.snd_{MW}_NanFeng "
    "Game.snd_{MW}_XiFeng Game.snd_{MW}_BeiFeng Game.snd_{MW}_HongZhong Game.snd_{MW}_FaCai "
    "Game.snd_{MW}_BaiBan Game.snd_{MW}_Chow Game.snd_{MW}_Pung Game.snd_{MW}_Kong "
    "Game.snd_{MW}_Hu Game.snd_{MW}_LaiZiGang Game.snd_{MW}_HongZhongGang Game.snd_CombList "
    "Game.snd_Drawn Game.snd_Face Game.snd_Out Game.snd_Start Game.snd_Take MainMenu.LiangZhu1 "
    "Particle.Pen Particle.Hu2 Particle.Pin Particle.Pout";

/// What stands in quotes from \p from to the end of that statement.
std::vector<std::string> textsOfCall(const std::string& code, size_t from)
{
    std::vector<std::string> texts;
    // The statement ends at the first semicolon, even one within a text. Without any, the rest of
    // the code is taken.
    std::istringstream call(code.substr(from, code.find(';', from) - from));
    std::string text;
    // The first read skips to an opening quote and the second takes the text up to the closing
    // one. For f(a ? "x" : "y") this gives x and y; after the last quote the second read finds
    // nothing and the loop ends.
    while (std::getline(call, text, '"') && std::getline(call, text, '"'))
        texts.push_back(text);
    return texts;
}

} // namespace

class ShippedLayoutTest : public PictureTest
{
protected:
    void SetUp() override
    {
        engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
        PictureTest::SetUp();
    }
};

// Gathers the files of all screens in a set, so that one shared by several screens is read once.
// Pictures, sounds and the two spoken versions of a talk are all named by attributes.
TEST_F(ShippedLayoutTest, EveryFileThatIsNamedIsThere)
{
    std::set<std::string> resources;
    for (const auto& files : resourceFiles())
        resources.insert(files.begin(), files.end());
    // No screen lists this one, so it is added by hand.
    resources.insert("TalkList.xml");
    for (const std::string& file : resources)
        eachIn(file, [&](const TiXmlElement& element) {
            for (const char* name : {"filename", "talkm", "talkw"})
                if (const std::string named = attribute(element, name); !named.empty()) {
                    EXPECT_TRUE(engine::Files::exists(named)) << file << " names " << named;
                }
        });
}

TEST_F(ShippedLayoutTest, EveryScreenCanBeBuiltOfWhatItLoads)
{
    const auto files = resourceFiles();
    // The numbers serve as indexes below. With 16 as the highest, there have to be 17 entries,
    // counted from 0.
    ASSERT_EQ(files.size(), std::rbegin(kScreens)->number + 1u) << "SceneData.xml, kScreens";
    for (const auto& [number, key] : kScreens) {
        // Starts empty for each screen, so a name counts only if one of the screen's own files
        // declares it, whatever earlier screens have loaded.
        std::set<std::string> names;
        for (const std::string& file : files[number]) {
            // The resources have to be loaded before the layout is created, as its controls look
            // for their pictures by name.
            GUI::LoadRes(file);
            addNames(file, names);
        }
        const std::unique_ptr<CCfgUI> layout(CCfgUI::CreateOneCfgUI());
        EXPECT_TRUE(layout->CreateCfgUI(kLayouts, key, root)) << key;
        EXPECT_TRUE(layout->UpdateCfgUI(kLayouts, key, "")) << key;
        // The key is copied into the lambda by name, because not every compiler lets a structured
        // binding be captured implicitly.
        eachOf(key, [&, key = key](const TiXmlElement& control) {
            for (const char* use : {"Res", "ResCenter", "SelEffect", "PutEffect", "Effect"})
                if (const std::string name = attribute(control, use); !name.empty()) {
                    EXPECT_TRUE(names.contains(name)) << key << " has no " << name;
                }
            if (const std::string font = attribute(control, "FontFile"); !font.empty()) {
                EXPECT_TRUE(engine::Files::exists(font)) << font;
            }
        });
    }
}

// A wrong key would only show as something that never happens.
TEST_F(ShippedLayoutTest, TheTableHasWhatItsCodeLooksFor)
{
    std::map<std::string, std::string> types; // by key; the first control of a key is the one found
    eachOf("KW_FRAMEWORK", [&](const TiXmlElement& control) {
        // insert leaves an existing entry alone, which is what makes the first control of a key
        // win.
        types.insert({attribute(control, "Key"), attribute(control, "Type")});
    });
    for (const auto& [type, keys] : kTable)
        for (const std::string& key : expand(keys))
            EXPECT_EQ(types[key], type) << key;

    std::set<std::string> names;
    // Copied, because the vector that the function returns is gone at the end of this line.
    const std::set<std::string> files = resourceFiles().at(12);
    for (const std::string& file : files)
        addNames(file, names);
    // The braces multiply: "Game.snd_{MW}_Wan{123456789}" alone stands for 18 names.
    for (const std::string& name : expand(kNamedByTable))
        EXPECT_TRUE(names.contains(name)) << name;
}

// A text of the code that begins as keys do is one, or with a "_" at its end the beginning of some.
TEST_F(ShippedLayoutTest, EveryControlThatTheTableNamesIsThere)
{
    std::set<std::string> keys;
    eachOf("KW_FRAMEWORK",
           [&](const TiXmlElement& control) { keys.insert(attribute(control, "Key")); });
    const auto isThere = [&](const std::string& name) {
        // The first key that isn't less than the name. If any key begins with the name, this one
        // does, so "KW_TIME_" is satisfied by "KW_TIME_0"; without the "_" at the end the key has
        // to be equal.
        const auto key = keys.lower_bound(name);
        return key != keys.end() && (name.ends_with('_') ? key->starts_with(name) : *key == name);
    };
    int found = 0;
    for (const char* folder : {"Framework", "MahjongClient"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(
                 std::string(SOURCE_FOLDER "/Classes/") + folder)) {
            std::string code;
            ASSERT_TRUE(engine::Files::read(file.path(), code)) << file.path();
            for (size_t at = 0; (at = code.find("\"KW_", at)) != std::string::npos;) {
                // Steps over the opening quote, so that the search finds the closing one.
                const size_t end = code.find('"', ++at);
                const std::string name = code.substr(at, end - at);
                // Goes on behind the closing quote, which could otherwise be taken for an opening
                // one.
                at = end + 1;
                // Texts with KW_DATA_ aren't looked up as controls, and optional ones may be
                // missing. Neither is counted.
                if (name.starts_with("KW_DATA_") || isOptionalControl(name))
                    continue;
                EXPECT_TRUE(isThere(name)) << file.path() << ' ' << name;
                ++found;
            }
        }
    // Guards against a search that finds next to nothing, for instance after the folders or the
    // way of writing keys have changed.
    EXPECT_GT(found, 100);
}

// A long line of the player's own reaches as far as the buttons of his turn, one of the player
// opposite as far as that of automatic play. Only the others' lines have to be read.
TEST_F(ShippedLayoutTest, OnlyWhatTheOthersSayLiesAboveTheButtonsOfTheTable)
{
    bool button = false; // the later a control comes, the higher it lies
    eachOf("KW_FRAMEWORK", [&](const TiXmlElement& control) {
        const std::string key = attribute(control, "Key");
        if (key.find("_CHAT_BUBBLE_") != key.npos) {
            // Keys that end in 1 are the player's own and have to come before the first button.
            // Those of the other seats have to come after one.
            EXPECT_EQ(button, !key.ends_with('1')) << key;
        }
        // Set after the check and never reset, so it tells whether any button came before this
        // control.
        button |= attribute(control, "Type") == "Button";
    });
    // Without a button in the layout the order above would prove nothing.
    EXPECT_TRUE(button);
}

// A phone shows pages over the game's own panel, other devices only the panel.
TEST_F(ShippedLayoutTest, ThePagesOfTheHelpSayWhatItsPanelSays)
{
    std::set<std::string> texts;
    eachOf("KW_HELP",
           [&](const TiXmlElement& control) { texts.insert(attribute(control, "Text")); });
    // Some of the texts stand in the scene data instead of the layout, so both count as said by
    // the panel.
    eachIn("SceneData.xml",
           [&](const TiXmlElement& element) { texts.insert(attribute(element, "value")); });
    for (const std::string page : {"Help/Help1.html", "Help/Help2.html", "Help/Help4.html"}) {
        std::string html;
        ASSERT_TRUE(engine::Files::read(resource(page), html)) << page;
        // Skips the head, whose title and styles are no text of the page. Each page has to contain
        // this tag exactly as written.
        std::istringstream body(html.substr(html.find("<body>")));
        std::string tag, text;
        // Reads a tag and the text behind it in turn. "<body><p>Hi</p>" gives "<body" with
        // nothing, then "p" with "Hi". The text between two tags is compared whole, spaces and
        // line breaks included.
        while (std::getline(body, tag, '>') && std::getline(body, text, '<'))
            if (text.find_first_not_of(" \n") != text.npos) {
                EXPECT_TRUE(texts.contains(text)) << page << ": " << text;
            }
    }
}

// An unknown one would only leave the default.
TEST_F(ShippedLayoutTest, EveryAttributeIsKnown)
{
    std::string code;
    // All code of the library goes into one string, which is searched for each attribute. That
    // shows that the name is known somewhere, not that this type of control reads it.
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/Classes/Library/ZIV"))
        if (std::string text; file.is_regular_file() && engine::Files::read(file.path(), text))
            code += text;
    eachIn("FrameworkConfig.xml", [&](const TiXmlElement& element) {
        for (const auto* each = element.FirstAttribute(); each; each = each->Next())
            EXPECT_NE(code.find('"' + each->NameTStr() + '"'), code.npos)
                << each->Name() << " in line " << each->Row();
    });
}

// A score without its last digits would be another one.
TEST_F(ShippedLayoutTest, AScoreThatIsTooLongEndsInDots)
{
    eachIn("FrameworkConfig.xml", [](const TiXmlElement& element) {
        // Entries of update sets are visited too, so one for a score has to repeat the attribute.
        if (attribute(element, "Key").find("_SCORE") != std::string::npos) {
            EXPECT_EQ(attribute(element, "EndEllipsis"), "T") << "line " << element.Row();
        }
    });
}

// An unknown sound is only silence.
TEST_F(ShippedLayoutTest, EverySoundThatTheCodeNamesIsDeclared)
{
    std::set<std::string> names;
    // Only this file counts, so a sound that another resource file declares would be reported
    // here.
    addNames("Effects.xml", names);
    int found = 0;
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(SOURCE_FOLDER "/Classes")) {
        std::string code;
        if (file.path().extension() != ".cpp" || !engine::Files::read(file.path(), code))
            continue;
        for (const std::string call : {"PlayEffect(", "PlayBackGroundMusic("})
            for (size_t at = code.find(call); at != std::string::npos; at = code.find(call, at + 1))
                for (const std::string& name : textsOfCall(code, at)) {
                    EXPECT_TRUE(names.contains(name)) << file.path() << ' ' << name;
                    ++found;
                }
    }
    // If the functions were renamed, the loops above would find nothing and pass.
    EXPECT_GT(found, 10);
}

TEST_F(ShippedLayoutTest, ARemoteIsLedOnlyToControlsThatExist)
{
    TiXmlDocument document;
    ASSERT_TRUE(document.LoadFile(kLayouts.c_str()));
    const TiXmlElement* set = document.RootElement()->FirstChildElement("UUI");
    // Without any set the loop below would check nothing.
    ASSERT_TRUE(set);
    for (; set; set = set->NextSiblingElement("UUI")) {
        const std::string layout = attribute(*set, "Key");
        std::set<std::string> keys;
        // The set has the key of the layout that it belongs to, and its entries may only name
        // controls of that layout.
        eachOf(layout,
               [&](const TiXmlElement& control) { keys.insert(attribute(control, "Key")); });
        eachBelow(*set, [&](const TiXmlElement& led) {
            EXPECT_TRUE(keys.contains(attribute(led, "Key")))
                << layout << ' ' << attribute(led, "Key");
        });
    }
}
