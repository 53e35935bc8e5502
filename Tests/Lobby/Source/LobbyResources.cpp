#include "Files.h"

// The tests use the development settings that ship with the source.
[[maybe_unused]] static const bool resourcesFound = [] {
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    return true;
}();
