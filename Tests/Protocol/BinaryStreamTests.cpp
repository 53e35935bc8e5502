/*
 * Checks the byte streams under the protocol: widths, byte order, the length codes of texts and
 * the refusal of what does not fit. written() attaches a bostream to a buffer, lets a lambda write
 * and returns the bytes produced; fault() turns an exception into a short code that a table can
 * hold. The streams work on memory attached by the caller, which has to outlive them. Reading goes
 * the other way, from WireBytes attached to a bistream.
 */
#include "BinaryStream.h"
#include "WireBytes.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <vector>

namespace {

// What the writer leaves in a buffer of the given size.
WireBytes written(const std::function<void(bostream&)>& write, bool bigEndian = false)
{
    // Has to hold the longest text below with its code: 65534 + 7 bytes.
    std::vector<char> buffer(70000);
    bostream out(bigEndian);
    out.attach(buffer.data(), static_cast<int32_t>(buffer.size()));
    write(out);
    return WireBytes().raw({buffer.data(), static_cast<size_t>(out.length())});
}

// "b1" for a biosexception with code 1, "a2" for an agproexception with code 2, else "".
std::string fault(const std::function<void()>& act)
{
    // An exception of another type passes through and fails the test.
    try {
        act();
    } catch (const biosexception& error) {
        return "b" + std::to_string(error.code());
    } catch (const agproexception& error) {
        return "a" + std::to_string(error.code());
    }
    return "";
}

} // namespace

TEST(BinaryStream, writesEveryTypeInItsWidth)
{
    const WireBytes bytes = written([](bostream& out) {
        out << char(1) << int8_t(-2) << uint8_t(3) << true << short(-4) << uint16_t(0x1234);
        // long and unsigned long travel in four bytes even where the platform gives them eight;
        // long long takes eight.
        out << -5 << 0xfedcba98u << -6L << 7UL << -8LL << 0x1122334455667788ULL;
    });
    EXPECT_EQ(bytes, WireBytes()
                         .u8(1)
                         .u8(-2)
                         .u8(3)
                         .u8(1)
                         .u16(-4)
                         .u16(0x1234)
                         .u32(-5)
                         .u32(0xfedcba98)
                         .u32(-6)
                         .u32(7)
                         .u64(-8)
                         .u64(0x1122334455667788));
    // Big-endian order turns the number round but leaves the characters of the text as they are,
    // behind their length 02.
    EXPECT_EQ(written([](bostream& out) { out << uint16_t(0x1234) << "ab"; }, true),
              WireBytes::fromHex("1234026162"));
}

TEST(BinaryStream, readsWhatWasWritten)
{
    const WireBytes bytes = WireBytes().u8(-1).u8(7).u16(-2).u32(-3).u32(0xffffffff).u64(-5);
    for (const bool bigEndian : {false, true}) {
        // Reversing the whole message turns each number into its big-endian form and also puts the
        // last field first. That is why the big-endian branch below reads from large down to byte.
        std::string data = bytes.str();
        if (bigEndian)
            std::reverse(data.begin(), data.end());
        bistream in(bigEndian);
        in.attach(data.data(), static_cast<int32_t>(data.size()));
        signed char byte = 0;
        bool flag = false;
        short small = 0;
        long number = 0;
        unsigned long unsignedNumber = 0;
        long long large = 0;
        if (bigEndian)
            in >> large >> unsignedNumber >> number >> small >> flag >> byte;
        else
            in >> byte >> flag >> small >> number >> unsignedNumber >> large;
        EXPECT_EQ(byte, -1);
        EXPECT_TRUE(flag);
        EXPECT_EQ(small, -2);
        // Four bytes fill a long that may be wider, so the sign must be extended here, while the
        // unsigned number below must stay 0xffffffff.
        EXPECT_EQ(number, -3);
        EXPECT_EQ(unsignedNumber, 0xffffffffUL);
        EXPECT_EQ(large, -5);
        EXPECT_EQ(in.avail(), 0);
    }
}

TEST(BinaryStream, textLengthGrowsWithTheText)
{
    // Up to 254 the length is one byte. FF announces two bytes, so 255 is ff, ff 00. FF FF FF
    // announces four, so 65534 is ff, ff ff, fe ff 00 00. 65533 is the last for the short form, as
    // fffe and ffff are taken as marks.
    const struct
    {
        uint32_t length;
        const char* code;
    } cases[] = {
        {0, "00"}, {254, "fe"}, {255, "ffff00"}, {65533, "fffdff"}, {65534, "fffffffeff0000"},
    };
    for (const auto& row : cases) {
        const std::string text(row.length, 'x');
        const WireBytes bytes = written([&](bostream& out) { out << text.c_str(); });
        EXPECT_EQ(bytes, WireBytes::fromHex(row.code).raw(text)) << row.length;

        // The stream gets a bare pointer without a size, so the target must already be as long as
        // the text.
        std::string back(row.length, '?');
        bistream in;
        in.attach(bytes.data(), bytes.size());
        in >> back.data();
        EXPECT_EQ(back, text);
    }
    // 0xFFFE announces a length of four bytes like 0xFFFF.
    const WireBytes odd = WireBytes::fromHex("fffeff02000000").raw("ab");
    char field[3] = {};
    bistream in;
    in.attach(odd.data(), odd.size());
    in.readcstring(field, sizeof field);
    EXPECT_STREQ(field, "ab");
}

TEST(BinaryStream, refusesWhatDoesNotFit)
{
    char field[51];
    // A list is refused once it has as many elements as the array: four fit into these five
    // places, five do not.
    char list[5];
    uint8_t count = 0;
    // A pattern that shows, at the end, whether the refused read of three bytes changed its
    // target.
    uint32_t number = 0x5a5a5a5a;
    uint8_t byte = 0;
    // The length reads 0xffffffff, which would be -1 as a signed number and could slip past a
    // check for too large a value.
    const WireBytes hugeText = WireBytes::fromHex("ffffffffffffff").raw("abc");
    const struct
    {
        const char* name;
        WireBytes input;
        std::function<void(bistream&)> read;
        const char* fault;
    } cases[] = {
        {"byte", {}, [&](bistream& in) { in >> byte; }, "b1"},
        {"number", WireBytes().run(1, 3), [&](bistream& in) { in >> number; }, "b2"},
        {"seek", WireBytes().u8(1), [&](bistream& in) { in.seekg(-1, bios::SEEK_CURSOR); }, "b1"},
        {"no field", WireBytes().u8(0), [&](bistream& in) { in.readcstring(field, 0); }, "a2"},
        {"fits", WireBytes().text(std::string(50, 'x')),
         [&](bistream& in) { in.readcstring(field, 51); }, ""},
        {"too long", WireBytes().text(std::string(51, 'x')),
         [&](bistream& in) { in.readcstring(field, 51); }, "a2"},
        {"cut text", WireBytes().u8(5).raw("abc"), [&](bistream& in) { in.readcstring(field, 51); },
         "b1"},
        {"huge text", hugeText, [&](bistream& in) { in >> field; }, "b1"},
        {"list fits", WireBytes().text("abcd"),
         [&](bistream& in) { readCountedList(in, count, list); }, ""},
        {"list too long", WireBytes().text("abcde"),
         [&](bistream& in) { readCountedList(in, count, list); }, "a2"},
    };
    for (const auto& row : cases) {
        bistream in;
        in.attach(row.input.data(), row.input.size());
        EXPECT_EQ(fault([&] { row.read(in); }), row.fault) << row.name;
    }
    EXPECT_EQ(number, 0x5a5a5a5au);
    EXPECT_EQ(std::string(list, 4), "abcd");

    char buffer[4] = {};
    bostream out;
    out.attach(buffer, sizeof buffer);
    out << uint16_t(1);
    // Two of the four bytes are left, too few for an int. The cursor must stay at 2, as is checked
    // below.
    EXPECT_EQ(fault([&] { out << 1; }), "b2");
    EXPECT_EQ(fault([&] { out.seekp(1, bios::SEEK_FINISH); }), "b2");
    // A refused seek leaves the cursor, so that going on cannot leave the buffer.
    EXPECT_EQ(out.length(), 2);
    EXPECT_EQ(fault([&] { out.seekp(0, bios::SEEK_FINISH); }), "");
    EXPECT_EQ(out.avail(), 0);

    bistream nothing;
    EXPECT_EQ(fault([&] { nothing >> byte; }), "b1");
    // Reading zero bytes is no fault even without attached memory; an exception here would fail
    // the test.
    nothing.read(buffer, 0);
}
