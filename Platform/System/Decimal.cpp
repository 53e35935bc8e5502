/*
 * Reads a leading number with std::from_chars, which ignores the locale but takes neither leading
 * blanks nor a plus sign.
 */
#include "Decimal.h"

#include <algorithm>
#include <charconv>

namespace engine {

double decimal(std::string_view text)
{
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    if (text.starts_with('+'))
        text.remove_prefix(1);
    double value = 0;
    // Without a number, from_chars leaves value at 0.
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

} // namespace engine
