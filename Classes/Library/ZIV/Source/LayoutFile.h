#pragma once

#include <map>
#include <string>

// By control key: its changed attributes, with their new texts.
using LayoutEdits = std::map<std::string, std::map<std::string, std::string>>;

// Where a layout comes from.
struct LayoutSource
{
    std::string file;
    std::string key;
    std::string updateId; // of the update set that it shows
};

// These write edits into the layout's file. The old file stays beside it with the date in its name.
// Where the game's own files can't be written, the new one goes to the writable copy of the
// resources, which the game reads first. False when there are no edits, or when something could not
// be written: the file is then as it was.

// Into the update set with this id, which is made if there is none. The set "TV" also says whether
// the layout is for a TV.
bool SaveXMLToUUI(const LayoutSource& source, const LayoutEdits& edits, const std::string& id);
// Into the controls themselves, without their TV weights: those belong to the set "TV".
bool SaveXMLToGUI(const LayoutSource& source, const LayoutEdits& edits);
