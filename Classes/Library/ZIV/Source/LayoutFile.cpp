/*
 * Writes edited attributes back into a layout's XML file. Both public functions pass save a step
 * that changes the root element. save loads the file, keeps a copy of it, runs that step on the
 * document in memory and only then replaces the file on disk. The copy comes first because making
 * it also finds out where writing is possible: beside the file, or in the writable resources. A
 * step that returns false ends the save before the layout is replaced.
 */
#include "LayoutFile.h"

#include "BaseFunc.h"
#include "Cfg.h"
#include "GuiSystem.h"
#include "LayoutState.h"
#include "ResMgr.h"
#include "SysFunc.h"

#include "Files.h"

#include <tinyxml.h>

#include <filesystem>
#include <fstream>

namespace {

namespace fs = std::filesystem;

// ---- Writing

// Never that of an older copy.
fs::path backupName(const fs::path& file)
{
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
    SysFunc::GetCurCalendar(year, month, day, hour, minute, second);
    // The numbers are not padded: main.xml saved at 9:07:03 on 5 March 2024 becomes
    // main_2024-3-5_9-7-3.
    const std::string name =
        fs::path(file).replace_extension().string() +
        GetFormatString("_%d-%d-%d_%d-%d-%d", year, month, day, hour, minute, second);
    fs::path free = name + ".xml";
    std::error_code error;
    // A second save within the same second gets "_2", the next "_3". The search is needed because
    // copy_file without options refuses to overwrite an existing file.
    for (int copy = 2; fs::exists(free, error); ++copy)
        free = name + "_" + std::to_string(copy) + ".xml";
    return free;
}

// Keeps the old file beside the place where the new one goes. Gives that place, or an empty path.
fs::path backUp(const fs::path& file, const fs::path& name)
{
    std::error_code error;
    // A successful copy also shows that new files can be made in this directory, so the layout can
    // be replaced in place.
    if (fs::copy_file(file, backupName(file), error))
        return file;
    // Joining a directory with an absolute path yields the absolute path alone, so such a name
    // could not be moved below the writable directory.
    if (name.is_absolute())
        return {};
    const fs::path own = fs::path(engine::Files::writablePath()) / "Resources" / name;
    fs::create_directories(own.parent_path(), error);
    // The copy is taken from the file that was loaded, but named after its new place. If the
    // directories could not be made, this copy fails too, so their error needs no check of its
    // own.
    return fs::copy_file(file, backupName(own), error) ? own : fs::path();
}

// The old file stays whole until the new one is.
bool replaceFile(const fs::path& file, const TiXmlDocument& document)
{
    TiXmlPrinter printer;
    document.Accept(&printer);
    // The new text is written in the same directory, so the rename stays within one file system
    // and can take the place of the old file in one step.
    const fs::path next = file.string() + ".new";
    std::ofstream stream(next, std::ios::binary);
    stream << printer.Str();
    // Buffered text may reach the disk only here, so the stream is tested after closing. Windows
    // also refuses to rename a file that is still open.
    stream.close();
    std::error_code error;
    if (stream)
        fs::rename(next, file, error);
    if (stream && !error)
        return true;
    // Removes a half-written file. Its own error is ignored, since the save has already failed.
    fs::remove(next, error);
    return false;
}

// change gets the root element and says whether it could do its work.
template <class Change>
bool save(const LayoutSource& source, const LayoutEdits& edits, Change change)
{
    // Logs the reason and gives false, so that each early exit can return it directly.
    const auto fail = [&source](const char* reason) {
        WriteLog(0, "[%s] is not saved: %s", source.file.c_str(), reason);
        return false;
    };
    if (edits.empty())
        return fail("nothing was changed");
    const fs::path file = GetFullPath(source.file);
    TiXmlDocument document;
    if (!document.LoadFile(file.string()))
        return fail(document.ErrorDesc());
    const fs::path target = backUp(file, source.file);
    if (target.empty())
        return fail("no room for a copy of the old file");
    TiXmlElement* root = document.RootElement();
    if (!root || !change(*root))
        return fail("it does not have this layout");
    // fail runs only when replaceFile gives false, so a successful save logs nothing.
    return replaceFile(target, document) || fail("it can't be written");
}

// ---- Elements

bool isCalled(const TiXmlElement& element, const std::string& key)
{
    // An element without a key gives null here, which must not reach the comparison with a string.
    const char* name = CLCFG::GetKey(&element);
    return name && name == key;
}

// The "UUI" child with this key, and update id if there is one. Made when it is missing.
TiXmlElement& updateElement(TiXmlElement& parent, const std::string& key,
                            const std::string* id = nullptr)
{
    for (TiXmlElement* child = parent.FirstChildElement("UUI"); child;
         child = child->NextSiblingElement("UUI")) {
        const std::string* given = child->Attribute(std::string("ID"));
        // Without id the key alone decides. With id both must match, so sets with the same key and
        // different IDs stay apart. A missing ID is compared as an empty text.
        if (isCalled(*child, key) && (!id || (given ? *given : "") == *id))
            return *child;
    }
    TiXmlElement made("UUI");
    made.SetAttribute("Keyword", key);
    if (id)
        made.SetAttribute("ID", *id);
    // InsertEndChild stores a copy of made and returns that copy. The reference therefore points
    // into the document and outlives the local element.
    return *parent.InsertEndChild(made)->ToElement();
}

// The element itself or the first below it.
TiXmlElement* FindSubGUIElem(TiXmlElement* element, const std::string& key)
{
    // Searches depth first in document order, so of several elements with the same key the first
    // one gets the edits.
    if (isCalled(*element, key))
        return element;
    for (TiXmlElement* child = element->FirstChildElement("GUI"); child;
         child = child->NextSiblingElement("GUI"))
        if (TiXmlElement* found = FindSubGUIElem(child, key))
            return found;
    return nullptr;
}

} // namespace

bool SaveXMLToUUI(const LayoutSource& source, const LayoutEdits& edits, const std::string& id)
{
    return save(source, edits, [&](TiXmlElement& root) {
        // Only the set "TV" touches this attribute of the root. It is written for mode 1 and
        // removed for other modes; saving another set leaves it as it was.
        if (id == "TV" && layout::tvMode == 1)
            root.SetAttribute("TVMode", layout::tvMode);
        else if (id == "TV")
            root.RemoveAttribute("TVMode");
        TiXmlElement& set = updateElement(root, source.key, &id);
        for (const auto& [key, attributes] : edits) {
            // The set is found by key and ID below the root, its controls by key alone below the
            // set.
            TiXmlElement& element = updateElement(set, key);
            // A TV weight of 0 is stored by leaving the attribute out. The edits TV="0" and X="12"
            // remove TV from the element and write X.
            for (const auto& [name, text] : attributes)
                if (name == "TV" && text == "0")
                    element.RemoveAttribute(name);
                else
                    element.SetAttribute(name, text);
        }
        return true;
    });
}

bool SaveXMLToGUI(const LayoutSource& source, const LayoutEdits& edits)
{
    return save(source, edits, [&](TiXmlElement& root) {
        // The layout itself must be a direct child of the root. Only the controls are searched for
        // at any depth, and the search starts with main, so edits to the layout's own element are
        // found too.
        TiXmlElement* main = root.FirstChildElement("GUI");
        while (main && !isCalled(*main, source.key))
            main = main->NextSiblingElement("GUI");
        if (!main)
            return false;
        // A key without an element is passed over, and the other edits are still written.
        for (const auto& [key, attributes] : edits)
            if (TiXmlElement* element = FindSubGUIElem(main, key))
                for (const auto& [name, text] : attributes)
                    if (name != "TV")
                        element->SetAttribute(name, text);
        return true;
    });
}
