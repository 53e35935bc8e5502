/*
 * Builds and compares messages byte by byte. The writers append to one string and return the
 * object, so calls can be chained, and numbers go in with the lowest byte first. Printing gives
 * hex digits that fromHex can read back.
 */
#pragma once

#include <cstdint>
#include <ostream>
#include <string>
#include <string_view>

// Message bytes put together by hand, so that a test doesn't ask the code it checks.
class WireBytes
{
public:
    WireBytes() = default;
    static WireBytes fromHex(std::string_view digits)
    {
        WireBytes bytes;
        // Two digits make a byte, and an odd last digit is ignored: "0aff1" gives 0a ff.
        for (size_t i = 0; i + 1 < digits.size(); i += 2)
            bytes.m_data += static_cast<char>(std::stoi(std::string(digits.substr(i, 2)), 0, 16));
        return bytes;
    }

    WireBytes& u8(int value) { return number(value, 1); }
    WireBytes& u16(int value) { return number(value, 2); }
    WireBytes& u32(int64_t value) { return number(value, 4); }
    WireBytes& u64(int64_t value) { return number(value, 8); }
    WireBytes& raw(std::string_view bytes)
    {
        m_data += bytes;
        return *this;
    }
    // Count bytes that go up from the first.
    WireBytes& run(int first, int count)
    {
        // Values wrap after 255: run(254, 3) gives fe ff 00.
        for (int i = 0; i < count; ++i)
            u8(first + i);
        return *this;
    }
    WireBytes& text(std::string_view text)
    {
        // From 255 bytes on, the byte 255 announces a length of two bytes: 300 is written as ff 2c
        // 01.
        if (text.size() < 255)
            u8(static_cast<int>(text.size()));
        else
            u8(255).u16(static_cast<int>(text.size()));
        return raw(text);
    }

    const std::string& str() const { return m_data; }
    char* data() { return m_data.data(); }
    const char* data() const { return m_data.data(); }
    int size() const { return static_cast<int>(m_data.size()); }

    friend bool operator==(const WireBytes&, const WireBytes&) = default;
    friend std::ostream& operator<<(std::ostream& out, const WireBytes& bytes)
    {
        constexpr char digits[] = "0123456789abcdef";
        // Where char is signed, bytes from 80 up are negative; without the cast the shift would
        // give a negative index.
        for (const char c : bytes.m_data)
            out << digits[static_cast<uint8_t>(c) >> 4] << digits[c & 15];
        return out;
    }

private:
    WireBytes& number(int64_t value, int width)
    {
        for (int i = 0; i < width; ++i)
            m_data += static_cast<char>(value >> 8 * i);
        return *this;
    }

    std::string m_data;
};
