#pragma once

#include <optional>
#include <string>

// Its own copy of a C text. One that was never set, or set to null, reads as null.
class NullableText
{
public:
    void set(const char* text) { m_text = text ? std::optional<std::string>(text) : std::nullopt; }
    const char* get() const { return m_text ? m_text->c_str() : nullptr; }

private:
    std::optional<std::string> m_text;
};
