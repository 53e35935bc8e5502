#pragma once

#include "Files.h"
#include "ServiceSettings.h"

// For programs whose tests use the development settings that ship with the source: one of their
// files includes this.
[[maybe_unused]] static const bool resourcesFound = [] {
    engine::Files::setResourcePath(SOURCE_FOLDER "/Resources");
    ServiceSettings::shared(); // read once, and a test may have other resources
    return true;
}();
