/*
 * Passes requests to change the screen on to the registered navigator, and answers questions about
 * layouts, texts and pictures. The moves hold no state but the navigator. The answers come from
 * two fixed tables and from one settings object, which LoadSceneFlowXml fills and the getters copy
 * from. Until that has run, or when the first load fails, the lists are empty and the getters find
 * nothing.
 */
#include "ISceneFlow.h"

#include "MsgBoxInvoke.h"
#include "SysFunc.h"

#include "Files.h"
#include "Log.h"

#include <tinyxml.h>

#include <algorithm>
#include <iterator>
#include <set>

namespace {

SceneNavigator* navigator = nullptr;

// ---- Layouts

struct SceneNode
{
    int scene;
    const char* name;
};
// Both tables, online and offline, share one node. Several screens, such as SCENE_ACTIVITY and
// SCENE_SOUND, have no row here.
constexpr SceneNode kSceneNodes[] = {
    {SCENE_MAIN_MENU, "KW_MAINMENU"},
    {SCENE_LOGGING_IN, "KW_LOGINING"},
    {SCENE_HELP, "KW_HELP"},
    {SCENE_REGISTER, "KW_REGISTER"},
    {SCENE_SETTINGS, "KW_SET"},
    {SCENE_SITE, "KW_SITE"},
    {SCENE_ROOM, "KW_ROOM"},
    {SCENE_STORE, "KW_STORE"},
    {SCENE_LOADING, "KW_LOADING"},
    {SCENE_ONLINE_TABLE, "KW_FRAMEWORK"},
    {SCENE_OFFLINE_TABLE, "KW_FRAMEWORK"},
};

// The update sets of the layouts, by the least display that each is for.
struct DisplayFolder
{
    int width;
    int height;
    const char* name;
};
// The first row that fits wins, so larger displays must stand before smaller ones, and of equal
// widths the one with a least height comes first. The last row fits every display. For 1024 x 600
// the row of 1280 is too wide and 1024 x 768 too high, so the result is "1024-600".
constexpr DisplayFolder kFolders[] = {
    {1280, 0, "1280-800"}, {1024, 768, "1024-768"}, {1024, 0, "1024-600"}, {960, 640, "960-640"},
    {960, 0, "960-540"},   {854, 0, "854-480"},     {800, 0, "800-480"},   {0, 0, "480-320"}};

// ---- "SceneData.xml"

struct SceneSettings
{
    bool manyConsoles = false;
    std::vector<std::string> helpTexts;
    std::vector<std::string> tips;
    std::vector<std::string> firstResources; // by scene id
    std::vector<std::string> secondResources;
    std::vector<ISceneFlow::ExtraAreaInfo> areas;
};

SceneSettings& settings()
{
    static SceneSettings settings;
    return settings;
}

std::string attribute(const TiXmlElement& element, const char* name)
{
    const char* value = element.Attribute(name);
    return value ? value : "";
}

// Visits elements only; comments and plain text between them are passed over.
template <class Read> void forEachChild(const TiXmlNode& parent, Read read)
{
    for (const TiXmlElement* child = parent.FirstChildElement(); child;
         child = child->NextSiblingElement())
        read(*child);
}

// A child without a value is left out, so the texts after it move up by one index.
void readTexts(const TiXmlElement& parent, std::vector<std::string>& texts)
{
    forEachChild(parent, [&](const TiXmlElement& child) {
        if (const char* value = child.Attribute("value"))
            texts.push_back(value);
    });
}

// A missing attribute is reported to the player but doesn't stop the reading; the result is then
// empty.
std::string areaAttribute(const TiXmlElement& element, const char* name, const char* complaint)
{
    if (!element.Attribute(name))
        MsgBoxInvoke::SysMessageBox("", complaint);
    return attribute(element, name);
}

void readArea(const TiXmlElement& element)
{
    std::vector<ISceneFlow::ExtraAreaInfo>& areas = settings().areas;
    ISceneFlow::ExtraAreaInfo area;
    // Counted before the new area is added: the first gets 101, the second 102. The number
    // therefore depends on the order in the file. An area with missing attributes is added too and
    // takes up its number.
    area.kind = 101 + static_cast<int>(areas.size());
    area.areaId = areaAttribute(element, "AreaID", "添加平台错误:没有areaID");
    area.areaKey = areaAttribute(element, "AreaKey", "添加平台错误:没有AreaKey");
    // The key "ABC" gives "KW_GUI_ABC_LOGO", "KW_BTN_ABC" and "KW_GUI_REG_ABC". Without a key the
    // three names stay empty.
    if (!area.areaKey.empty()) {
        area.logoKey = "KW_GUI_" + area.areaKey + "_LOGO";
        area.buttonKey = "KW_BTN_" + area.areaKey;
        area.registerKey = "KW_GUI_REG_" + area.areaKey;
    }
    area.hint = areaAttribute(element, "HintText", "添加平台错误:没有HintText");
    areas.push_back(area);
}

// Sorts one element into the settings by its key. A key that isn't listed here is ignored.
void readSetting(const TiXmlElement& element)
{
    const std::string key = attribute(element, "key");
    if (key == "IS_MUTICONSOLE") {
        if (const char* value = element.Attribute("value"))
            settings().manyConsoles = std::string(value) == "T";
    } else if (key == "HELP_TEXT") {
        readTexts(element, settings().helpTexts);
    } else if (key == "TIP_TEXT") {
        readTexts(element, settings().tips);
    } else if (key == "RES_NAME") {
        // The place in the list is the scene id, so the first child stands for id 0. A missing
        // value is kept as an empty text; leaving it out would shift the pictures of all later
        // screens.
        forEachChild(element, [](const TiXmlElement& child) {
            settings().firstResources.push_back(attribute(child, "value1"));
            settings().secondResources.push_back(attribute(child, "value2"));
        });
    } else if (key == "EXTRA_AREA_INFO") {
        forEachChild(element, readArea);
    }
}

// Leaves the text untouched when the index is out of range, negative ones included.
bool take(const std::vector<std::string>& texts, int index, std::string& text)
{
    if (index < 0 || index >= static_cast<int>(texts.size()))
        return false;
    text = texts[index];
    return true;
}

} // namespace

// ---- Moves

void ISceneFlow::SetNavigator(SceneNavigator* value)
{
    navigator = value;
}

void ISceneFlow::goScene(int from, int to, int /*extra*/)
{
    if (navigator)
        navigator->goScene(from, to);
}

void ISceneFlow::preScene(int from, int to)
{
    if (navigator)
        navigator->preScene(from, to);
}

void ISceneFlow::removePreScene()
{
    if (navigator)
        navigator->removePreScene();
}

// ---- Layouts and settings

bool ISceneFlow::getSceneNode(int id, std::string& file, std::string& node, std::string& folder)
{
    file = "FrameworkConfig.xml";
    const int width = SysFunc::GetScreenWidth(), height = SysFunc::GetScreenHeight();
    for (const DisplayFolder& row : kFolders) {
        if (width >= row.width && height >= row.height) {
            folder = row.name;
            break;
        }
    }
    SysFunc::PrintLog(file.c_str());
    // For an id without a row the node stays as the caller passed it, though the result is still
    // true.
    const auto known = std::ranges::find(kSceneNodes, id, &SceneNode::scene);
    if (known != std::end(kSceneNodes))
        node = known->name;
    return true;
}

bool ISceneFlow::LoadSceneFlowXml()
{
    TiXmlDocument document;
    if (!document.LoadFile(engine::Files::fullPath("SceneData.xml").c_str())) {
        engine::logf("SceneData.xml can't be read (%s): the screens have no pictures",
                     document.ErrorDesc());
        return false;
    }
    // Lists are only appended to while reading, so a second load would double them without this.
    // It comes after the parsing: a file that can't be read leaves the earlier settings in place.
    settings() = {};
    // The settings are the top elements of the document itself, with no common root around them.
    forEachChild(document, readSetting);
    return true;
}

// The set drops names that several screens share and puts the result in alphabetical order. The
// pictures are known only after LoadSceneFlowXml; before it, just the two fixed files are checked.
std::vector<std::string> ISceneFlow::missingFiles()
{
    std::set<std::string> files = {"FrameworkConfig.xml", "SceneData.xml"};
    for (const auto* names : {&settings().firstResources, &settings().secondResources})
        files.insert(names->begin(), names->end());
    // An empty name stands for an attribute that wasn't given, not for a file.
    files.erase("");
    std::vector<std::string> missing;
    std::ranges::copy_if(files, std::back_inserter(missing),
                         [](const std::string& name) { return !engine::Files::exists(name); });
    return missing;
}

bool ISceneFlow::getHelpText(std::string& text, int index)
{
    return take(settings().helpTexts, index, text);
}

bool ISceneFlow::isMutiConsole()
{
    return settings().manyConsoles;
}

// An id out of range leaves both texts as they were, and the result is true all the same.
bool ISceneFlow::getSceneRes(int id, std::string& first, std::string& second)
{
    take(settings().firstResources, id, first);
    take(settings().secondResources, id, second);
    return true;
}

void ISceneFlow::getLoginingTips(std::vector<std::string>& tips)
{
    tips = settings().tips;
}

void ISceneFlow::getExtraAreaInfo(std::vector<ExtraAreaInfo>& areas)
{
    areas = settings().areas;
}
