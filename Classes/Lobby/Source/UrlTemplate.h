#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

// One value for a web address.
class UrlValue
{
public:
    UrlValue(std::string text) : m_text(std::move(text)) {}
    UrlValue(const char* text) : m_text(text ? text : "") {}
    template <std::integral Number> UrlValue(Number number) : m_text(std::to_string(number)) {}

    const std::string& text() const { return m_text; }

private:
    std::string m_text;
};

// Puts the values in the places of "%s", "%d" and "%ld", in their order. Everything else is copied,
// also a place that has no value left. Addresses come from servers too, so they must never be a
// format of printf.
std::string fillUrl(std::string_view pattern, const std::vector<UrlValue>& values);
