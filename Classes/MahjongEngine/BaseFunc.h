#pragma once

#include <cstdint>
#include <string>
#include <vector>

// printf-style into one shared buffer of 2048 bytes. The result is gone with the next call of
// this function or of CBaseFunc::ntos: copy it at once, never hold two.
char* GetFormatString(const char* format, ...) __attribute__((format(printf, 1, 2)));

// A share as players read it, "75％" for 3 of 4. Of nothing it is "0％".
std::string percentOf(int64_t part, int64_t whole);

// Numbers and lists as text. Root of the rules engine's class tree.
class CBaseFunc
{
public:
    virtual ~CBaseFunc() = default;

    // Decimal text in GetFormatString's buffer.
    template <class T> static char* ntos(T value)
    {
        return GetFormatString("%d", static_cast<int32_t>(value));
    }
    // Text without digits reads as 0; the number is cut to the target's width.
    static int ston(const std::string& text);
    template <class T> static void ston(const std::string& text, T& out)
    {
        out = static_cast<T>(ston(text));
    }

    // Splitting keeps empty pieces; only an empty text gives none.
    static void stovs(const std::string& text, const std::string& sep,
                      std::vector<std::string>& out);
    static void vstos(const std::vector<std::string>& pieces, const std::string& sep,
                      std::string& out);
    // The same with the separator as the text's first character.
    static void md_stovs(const std::string& text, std::vector<std::string>& out);
    static void md_vstos(const std::vector<std::string>& pieces, const std::string& sep,
                         std::string& out);

    template <class T>
    static void stovn(const std::string& text, const std::string& sep, std::vector<T>& out)
    {
        std::vector<std::string> pieces;
        stovs(text, sep, pieces);
        out.clear();
        out.reserve(pieces.size());
        for (const std::string& piece : pieces)
            out.push_back(static_cast<T>(ston(piece)));
    }
    template <class T>
    static void vntovs(const std::vector<T>& numbers, std::vector<std::string>& out)
    {
        out.clear();
        out.reserve(numbers.size());
        for (const T number : numbers)
            out.push_back(std::to_string(static_cast<int32_t>(number)));
    }
    template <class T>
    static void vntos(const std::vector<T>& numbers, const std::string& sep, std::string& out)
    {
        std::vector<std::string> pieces;
        vntovs(numbers, pieces);
        vstos(pieces, sep, out);
    }

    // In place; the result is a copy. Inserted text is not searched again.
    static std::string replace(std::string& text, const char* from, const char* to);

    // Between a list and a plain array whose size only the caller knows: clamp counts that come
    // from a message, and lists longer than the array, before the call.
    template <class C> static void arr_vct(const uint8_t* array, C count, std::vector<uint8_t>& out)
    {
        out.clear();
        if (count > 0)
            out.assign(array, array + count);
    }
    template <class C>
    static void vct_arr(const std::vector<uint8_t>& list, uint8_t* array, C& count)
    {
        for (std::size_t i = 0; i < list.size(); ++i)
            array[i] = list[i];
        count = static_cast<C>(list.size());
    }
};
