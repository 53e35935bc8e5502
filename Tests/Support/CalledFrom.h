#pragma once

#include <gtest/gtest.h>

#include <source_location>

// The last parameter of a helper that checks something: what fails inside it also names the line
// that has called it.
//
//     void openPanel(const char* key, const CalledFrom& = {});
struct CalledFrom
{
    CalledFrom(std::source_location line = std::source_location::current())
        : trace(line.file_name(), static_cast<int>(line.line()), "called from here")
    {
    }
    testing::ScopedTrace trace;
};
