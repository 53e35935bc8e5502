#include "UrlTemplate.h"

#include <cctype>

namespace {

// The length of the place that the text begins with; 0 when it begins with something else. "%d6" is
// an encoded byte and no number.
size_t placeLength(std::string_view text)
{
    if (text.starts_with("%ld"))
        return 3;
    if (text.starts_with("%s"))
        return 2;
    const bool isByte = text.size() > 2 && std::isxdigit(static_cast<unsigned char>(text[2]));
    return text.starts_with("%d") && !isByte ? 2 : 0;
}

} // namespace

std::string fillUrl(std::string_view pattern, const std::vector<UrlValue>& values)
{
    std::string url;
    auto value = values.begin();
    for (size_t at = 0; at < pattern.size();) {
        const size_t length = value == values.end() ? 0 : placeLength(pattern.substr(at));
        if (length == 0) {
            url += pattern[at++];
        } else {
            url += (value++)->text();
            at += length;
        }
    }
    return url;
}
