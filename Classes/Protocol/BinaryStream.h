#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <type_traits>

// Every binary message of the game is written and read through these streams: a cursor over a
// buffer that the caller owns. They never allocate, and they never pass the buffer's end.

// Thrown by value when a read, a write or a seek would leave the buffer.
class biosexception
{
public:
    enum BIOSEXCEPTION_CODE : int32_t {
        READ_PAST_END = 1,
        WRITE_PAST_END = 2, // also a number of several bytes that is cut short
        LIST_TOO_LONG = 3,  // a received count exceeds the array that it counts
    };

    explicit biosexception(BIOSEXCEPTION_CODE code) : m_code(code) {}
    BIOSEXCEPTION_CODE code() const { return m_code; }

private:
    BIOSEXCEPTION_CODE m_code;
};

// Thrown by value when a received text or list is longer than its field.
class agproexception
{
public:
    enum AGPROEXCEPTION_CODE : int32_t { FIELD_TOO_SHORT = 2 };

    explicit agproexception(AGPROEXCEPTION_CODE code) : m_code(code) {}
    AGPROEXCEPTION_CODE code() const { return m_code; }

private:
    AGPROEXCEPTION_CODE m_code;
};

constexpr bool IS_BIGENDIAN()
{
    return std::endian::native == std::endian::big;
}

constexpr bool IS_SAME_ENDIAN(bool bigEndian)
{
    return bigEndian == IS_BIGENDIAN();
}

class bios
{
public:
    enum seek_dir { SEEK_BEGIN = 0, SEEK_CURSOR = 1, SEEK_FINISH = 2 };

    explicit bios(bool bigEndian) : bios(0, bigEndian) {}

    // The buffer is not copied and has to outlive the stream.
    void attach(char* buffer, int32_t size);

    // What is left to read, or the room left to write.
    int32_t avail() const { return static_cast<int32_t>(m_end - m_cursor); }
    // What was read or written so far.
    int32_t length() const { return static_cast<int32_t>(m_cursor - m_begin); }

protected:
    bios(int32_t mode, bool bigEndian) : m_mode(mode), m_bigEndian(bigEndian) {}

    bool hasRoom(uint32_t size) const { return m_end - m_cursor >= static_cast<int64_t>(size); }
    // False, with the cursor where it was, when the target is outside the buffer.
    bool seek(int32_t offset, seek_dir from);

    char* m_begin = nullptr;
    char* m_cursor = nullptr;
    char* m_end = nullptr;
    int32_t m_mode; // 0 bare, 1 reads, 2 writes
    bool m_bigEndian;
};

// A `long` has 4 bytes in every message, whatever it has in memory. So a field of 8 bytes has
// to be declared `long long`: int64_t is another name for `long` on some systems.
class bistream : public bios
{
public:
    explicit bistream(bool bigEndian = false) : bios(1, bigEndian) {}

    using bios::attach;
    void attach(const char* buffer, int32_t size) { bios::attach(const_cast<char*>(buffer), size); }

    void read(char* out, uint32_t size);
    void read_order(char* out, uint32_t size);
    void read_opposite(char* out, uint32_t size);
    void read_care_endian(char* out, uint32_t size);
    void seekg(int32_t offset, seek_dir from);

    bistream& operator>>(char& value) { return readByte(value); }
    bistream& operator>>(signed char& value) { return readByte(value); }
    bistream& operator>>(unsigned char& value) { return readByte(value); }
    bistream& operator>>(bool& value);
    bistream& operator>>(short& value) { return readNumber(value); }
    bistream& operator>>(unsigned short& value) { return readNumber(value); }
    bistream& operator>>(int& value) { return readNumber(value); }
    bistream& operator>>(unsigned int& value) { return readNumber(value); }
    bistream& operator>>(long& value) { return readLong<int32_t>(value); }
    bistream& operator>>(unsigned long& value) { return readLong<uint32_t>(value); }
    bistream& operator>>(long long& value) { return readNumber(value); }
    bistream& operator>>(unsigned long long& value) { return readNumber(value); }

    // Text without a closing zero. These don't know the size of their destination: only for
    // texts whose length was checked before. All others go through readcstring.
    bistream& operator>>(char* text);
    bistream& operator>>(unsigned char* text) { return *this >> reinterpret_cast<char*>(text); }

    // Text into a field of the given size, which has to keep one byte for the closing zero.
    void readcstring(char* field, uint32_t capacity);

    // The length in front of a text, in its form of 1, 3 or 7 bytes.
    uint32_t readTextLength();

private:
    template <class T> bistream& readByte(T& value)
    {
        read(reinterpret_cast<char*>(&value), 1);
        return *this;
    }
    template <class T> bistream& readNumber(T& value)
    {
        read_care_endian(reinterpret_cast<char*>(&value), sizeof value);
        return *this;
    }
    template <class Wire, class T> bistream& readLong(T& value)
    {
        Wire wire;
        readNumber(wire);
        value = wire;
        return *this;
    }
};

class bostream : public bios
{
public:
    explicit bostream(bool bigEndian = false) : bios(2, bigEndian) {}

    void write(const char* data, uint32_t size);
    void write_order(const char* data, uint32_t size) { write(data, size); }
    void write_opposite(const char* data, uint32_t size);
    void write_care_endian(const char* data, uint32_t size);
    void seekp(int32_t offset, seek_dir from = SEEK_BEGIN);

    bostream& operator<<(char value) { return writeByte(value); }
    bostream& operator<<(signed char value) { return writeByte(value); }
    bostream& operator<<(unsigned char value) { return writeByte(value); }
    bostream& operator<<(bool value) { return writeByte(static_cast<char>(value)); }
    bostream& operator<<(short value) { return writeNumber(value); }
    bostream& operator<<(unsigned short value) { return writeNumber(value); }
    bostream& operator<<(int value) { return writeNumber(value); }
    bostream& operator<<(unsigned int value) { return writeNumber(value); }
    bostream& operator<<(long value) { return writeNumber(static_cast<int32_t>(value)); }
    bostream& operator<<(unsigned long value) { return writeNumber(static_cast<uint32_t>(value)); }
    bostream& operator<<(long long value) { return writeNumber(value); }
    bostream& operator<<(unsigned long long value) { return writeNumber(value); }

    // The length, then the bytes up to the first zero, which stays behind. Tile lists travel
    // this way too: no tile code is zero.
    bostream& operator<<(const char* text);
    bostream& operator<<(const unsigned char* text)
    {
        return *this << reinterpret_cast<const char*>(text);
    }

private:
    template <class T> bostream& writeByte(T value)
    {
        write(reinterpret_cast<const char*>(&value), 1);
        return *this;
    }
    template <class T> bostream& writeNumber(T value)
    {
        write_care_endian(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
};

// A received body as its record. Throws like the stream when the body is damaged.
template <class Record> Record readRecord(const char* body, int length)
{
    bistream in;
    in.attach(body, length);
    Record record;
    in >> record;
    return record;
}

// Text into a field, cut to what it holds. Clears the rest: some fields are signed with their
// memory.
template <size_t Size> void setText(char (&field)[Size], std::string_view text)
{
    std::memset(field, 0, Size);
    text.copy(field, Size - 1);
}

// A list of bytes whose length is kept in a field of its own. It may fill its array but for one
// byte and is never 255 bytes or longer.
template <class Count, class Byte, size_t Size>
void readCountedList(bistream& in, Count& count, Byte (&list)[Size])
{
    static_assert(std::is_integral_v<Count> && sizeof(Byte) == 1 && Size <= 255);
    uint8_t length;
    in >> length;
    count = static_cast<Count>(length);
    if (length > Size - 1)
        throw agproexception(agproexception::FIELD_TOO_SHORT);
    in.read(reinterpret_cast<char*>(list), length);
}
