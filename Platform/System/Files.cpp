/*
 * Resolves file names against two folders, the shipped resources and the writable one, and reads
 * whole files. Both folders are process-wide strings, made from the environment or a default at
 * first use and replaceable by the setters. Reading and the check for existence both go through
 * fullPath, so a writable copy hides the shipped file for both.
 */
#include "Files.h"

#include "Log.h"

#include <cstdlib>
#include <dlfcn.h>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

namespace fs = std::filesystem;

std::string asFolder(std::string path)
{
    if (!path.ends_with('/'))
        path += '/';
    return path;
}

std::string environment(const char* name)
{
    const char* value = std::getenv(name);
    return value ? value : "";
}

// The folder that holds the library, or the program that it was linked into.
fs::path ownFolder()
{
    // dladdr tells which loaded image contains this very function, so the answer doesn't depend on
    // the working folder unless the look-up fails.
    Dl_info info;
    if (dladdr(reinterpret_cast<void*>(&ownFolder), &info) && info.dli_fname)
        return fs::absolute(info.dli_fname).parent_path();
    return fs::current_path();
}

std::string defaultResources()
{
    if (const std::string given = environment("VODARIRO_RESOURCES"); !given.empty())
        return asFolder(given);
    return asFolder((ownFolder() / "Resources").string());
}

std::string defaultWritable()
{
    if (const std::string given = environment("VODARIRO_DATA"); !given.empty())
        return asFolder(given);
    if (const std::string data = environment("XDG_DATA_HOME"); !data.empty())
        return asFolder(data) + "vodariro/";
    return asFolder(environment("HOME")) + ".local/share/vodariro/";
}

std::string& resources()
{
    // Made at the first call, not at program start: a later change of the environment has no
    // effect.
    static std::string folder = defaultResources();
    return folder;
}

std::string& writable()
{
    static std::string folder = defaultWritable();
    return folder;
}

bool noticeOn = true;

} // namespace

namespace engine {

std::string Files::fullPath(const std::string& name)
{
    if (name.starts_with('/'))
        return name;
    const std::string own = writable() + "Resources/" + name;
    // With an error code, exists reports failure as false instead of throwing. An empty name would
    // find the folder itself, hence the check.
    std::error_code error;
    if (!name.empty() && fs::exists(own, error))
        return own;
    return resources() + name;
}

bool Files::exists(const std::string& name)
{
    std::error_code error;
    return !name.empty() && fs::is_regular_file(fullPath(name), error);
}

std::string Files::writablePath()
{
    // A failure is ignored here and the path returned all the same; the caller notices when it
    // opens a file.
    std::error_code error;
    fs::create_directories(writable(), error);
    return writable();
}

void Files::setResourcePath(const std::string& folder)
{
    resources() = asFolder(folder);
}

void Files::setWritablePath(const std::string& folder)
{
    writable() = asFolder(folder);
}

// When the file can't be opened, content keeps what it held.
bool Files::read(const std::string& name, std::string& content)
{
    std::ifstream file(fullPath(name), std::ios::binary);
    if (!file) {
        if (noticeOn)
            log("no such file: " + name);
        return false;
    }
    std::ostringstream bytes;
    bytes << file.rdbuf();
    content = bytes.str();
    return true;
}

void Files::setMissingFileNotice(bool on)
{
    noticeOn = on;
}

bool Files::missingFileNotice()
{
    return noticeOn;
}

} // namespace engine
