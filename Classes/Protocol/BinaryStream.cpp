#include "BinaryStream.h"

#include <algorithm>
#include <cstring>

namespace {

// First byte of a text whose length does not fit one byte, and the largest length that the
// two bytes behind it may hold. Anything above announces a length of four bytes.
constexpr uint8_t kLongText = 255;
constexpr uint16_t kLongestTwoByteLength = 0xFFFD;
constexpr uint16_t kFourByteLength = 0xFFFF;

} // namespace

void bios::attach(char* buffer, int32_t size)
{
    m_begin = m_cursor = buffer;
    m_end = buffer + size;
}

bool bios::seek(int32_t offset, seek_dir from)
{
    const int64_t size = m_end - m_begin;
    int64_t position = m_cursor - m_begin;
    if (from == SEEK_BEGIN)
        position = offset;
    else if (from == SEEK_CURSOR)
        position += offset;
    else if (from == SEEK_FINISH)
        position = size + offset;
    if (position < 0 || position > size)
        return false;
    m_cursor = m_begin + position;
    return true;
}

void bistream::read(char* out, uint32_t size)
{
    if (!hasRoom(size))
        throw biosexception(biosexception::READ_PAST_END);
    std::copy_n(m_cursor, size, out);
    m_cursor += size;
}

void bistream::read_order(char* out, uint32_t size)
{
    if (!hasRoom(size))
        throw biosexception(biosexception::WRITE_PAST_END);
    read(out, size);
}

void bistream::read_opposite(char* out, uint32_t size)
{
    read_order(out, size);
    std::reverse(out, out + size);
}

void bistream::read_care_endian(char* out, uint32_t size)
{
    if (IS_SAME_ENDIAN(m_bigEndian))
        read_order(out, size);
    else
        read_opposite(out, size);
}

void bistream::seekg(int32_t offset, seek_dir from)
{
    if (!seek(offset, from))
        throw biosexception(biosexception::READ_PAST_END);
}

bistream& bistream::operator>>(bool& value)
{
    char byte;
    read(&byte, 1);
    value = byte != 0;
    return *this;
}

uint32_t bistream::readTextLength()
{
    uint8_t first;
    *this >> first;
    if (first != kLongText)
        return first;
    uint16_t second;
    *this >> second;
    if (second <= kLongestTwoByteLength)
        return second;
    uint32_t third;
    *this >> third;
    return third;
}

bistream& bistream::operator>>(char* text)
{
    read(text, readTextLength());
    return *this;
}

void bistream::readcstring(char* field, uint32_t capacity)
{
    if (capacity == 0)
        throw agproexception(agproexception::FIELD_TOO_SHORT);
    field[capacity - 1] = 0;
    const uint32_t length = readTextLength();
    if (length >= capacity)
        throw agproexception(agproexception::FIELD_TOO_SHORT);
    read(field, length);
}

void bostream::write(const char* data, uint32_t size)
{
    if (!hasRoom(size))
        throw biosexception(biosexception::WRITE_PAST_END);
    std::copy_n(data, size, m_cursor);
    m_cursor += size;
}

void bostream::write_opposite(const char* data, uint32_t size)
{
    write(data, size);
    std::reverse(m_cursor - size, m_cursor);
}

void bostream::write_care_endian(const char* data, uint32_t size)
{
    if (IS_SAME_ENDIAN(m_bigEndian))
        write_order(data, size);
    else
        write_opposite(data, size);
}

void bostream::seekp(int32_t offset, seek_dir from)
{
    if (!seek(offset, from))
        throw biosexception(biosexception::WRITE_PAST_END);
}

bostream& bostream::operator<<(const char* text)
{
    const auto length = static_cast<uint32_t>(std::strlen(text));
    if (length < kLongText) {
        *this << static_cast<uint8_t>(length);
    } else if (length <= kLongestTwoByteLength) {
        *this << kLongText << static_cast<uint16_t>(length);
    } else {
        *this << kLongText << kFourByteLength << length;
    }
    write(text, length);
    return *this;
}
