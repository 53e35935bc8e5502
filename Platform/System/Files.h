#pragma once

#include <string>

namespace engine {

// Where the files are that ship with the game, and where it may write.
class Files
{
public:
    // The full path of a shipped file. A file in the writable copy of the resources hides the
    // shipped one; absolute paths and names that exist nowhere come back resolved against the
    // resource folder, so that opening them fails with a sensible name.
    static std::string fullPath(const std::string& name);
    static bool exists(const std::string& name);

    // Ends with "/": callers join by plain concatenation.
    static std::string writablePath();

    // Both end with "/" whatever was given. VODARIRO_RESOURCES and VODARIRO_DATA in the
    // environment are the start values; else "Resources/" beside the library and the user's
    // data folder.
    static void setResourcePath(const std::string& folder);
    static void setWritablePath(const std::string& folder);

    // Whole content; false when the file cannot be read.
    static bool read(const std::string& name, std::string& content);

    // Off: missing files aren't logged. For look-ups that may fail.
    static void setMissingFileNotice(bool on);
    static bool missingFileNotice();
};

} // namespace engine
