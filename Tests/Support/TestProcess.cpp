#include <cstdlib>
#include <filesystem>

// What every program of the tests has.

#ifdef __SANITIZE_ADDRESS__
// When a library is loaded later, the sanitizer guesses where its thread-local variables lie. It
// guesses wrong if they happen to lie 16 bytes beyond the start of a page, and then the search for
// leaks crashes. Without the guess it still finds what they point to.
extern "C" const char* __asan_default_options()
{
    return "intercept_tls_get_addr=0";
}

// The virtual machine frees nothing at the end of the process, graphics drivers and the search for
// fonts not all.
extern "C" const char* __lsan_default_suppressions()
{
    return "leak:libjvm.so\nleak:libjli.so\nleak:libjava.so\nleak:libzip.so\nleak:libnet.so\n"
           "leak:libnio.so\nleak:libjimage.so\nleak:libgallium\nleak:libfontconfig\n";
}
#endif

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
