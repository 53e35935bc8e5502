#include <cstdlib>
#include <filesystem>

namespace {

// Tests run side by side, each in a process of its own: every one gets a folder for its temporary
// files, so that none reads what another is writing.
struct OwnFolder
{
    OwnFolder()
    {
        std::string name = std::filesystem::temp_directory_path() / "vodariro-test-XXXXXX";
        if (!mkdtemp(name.data()))
            return;
        std::filesystem::permissions(name, std::filesystem::perms(0755)); // some tests change user
        folder = name;
        setenv("TMPDIR", name.c_str(), 1);
        setenv("TEST_TMPDIR", name.c_str(), 1);
    }
    ~OwnFolder()
    {
        std::error_code error;
        if (!folder.empty())
            std::filesystem::remove_all(folder, error);
    }
    std::filesystem::path folder;
} ownFolder;

} // namespace
