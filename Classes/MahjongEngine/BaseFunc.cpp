/*
 * Turns numbers and lists into text and back. stovs and vstos do the splitting and joining; the
 * md_ pair handles text that carries its separator in front and passes the rest on to them. The
 * list templates in the header build on the same two.
 */
#include "BaseFunc.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <cstdlib>
#include <cstring>

char* GetFormatString(const char* format, ...)
{
    static char buffer[2048];
    va_list arguments;
    va_start(arguments, format);
    std::vsnprintf(buffer, sizeof buffer, format, arguments);
    va_end(arguments);
    return buffer;
}

std::string percentOf(int64_t part, int64_t whole)
{
    // Rounds down: 2 of 3 gives 200 / 3 = 66. The lower bound of 1 keeps a whole of 0 from
    // dividing by zero.
    return std::to_string(part * 100 / std::max<int64_t>(whole, 1)) + "％";
}

int CBaseFunc::ston(const std::string& text)
{
    return std::atoi(text.c_str());
}

void CBaseFunc::stovs(const std::string& text, const std::string& sep,
                      std::vector<std::string>& out)
{
    out.clear();
    if (text.empty() || sep.empty())
        return;
    std::size_t begin = 0;
    for (std::size_t end; (end = text.find(sep, begin)) != std::string::npos;
         begin = end + sep.size())
        out.push_back(text.substr(begin, end - begin));
    // The rest counts even when it is empty, so "a,b," gives "a", "b" and "".
    out.push_back(text.substr(begin));
}

void CBaseFunc::vstos(const std::vector<std::string>& pieces, const std::string& sep,
                      std::string& out)
{
    out.clear();
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        if (i > 0)
            out += sep;
        out += pieces[i];
    }
}

void CBaseFunc::md_stovs(const std::string& text, std::vector<std::string>& out)
{
    if (!text.empty())
        stovs(text.substr(1), text.substr(0, 1), out);
}

void CBaseFunc::md_vstos(const std::vector<std::string>& pieces, const std::string& sep,
                         std::string& out)
{
    vstos(pieces, sep, out);
    // An empty list becomes the separator alone, which md_stovs reads back as no pieces.
    out.insert(0, sep);
}

std::string CBaseFunc::replace(std::string& text, const char* from, const char* to)
{
    const std::size_t length = std::strlen(from);
    // An empty text is found at every position, so the loop below would never end.
    if (length == 0)
        return text;
    const std::size_t inserted = std::strlen(to);
    for (std::size_t at = text.find(from); at != std::string::npos;
         at = text.find(from, at + inserted))
        text.replace(at, length, to);
    return text;
}
