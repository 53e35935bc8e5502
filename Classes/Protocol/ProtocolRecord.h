#pragma once

#include "BinaryStream.h"

#include <concepts>
#include <cstdint>
#include <cstring>
#include <type_traits>

// How a message of the server protocol is described: a plain record whose read or write names its
// fields in the order in which they travel.
//
//     struct ReqRoomInfo : Record<ReqRoomInfo, 11003>
//     {
//         uint32_t roomId = 0;
//         uint8_t flag = 0;
//         void write(FieldWriter& wire) const { wire(roomId, flag); }
//     };
//
// The field's type says how it travels: a number in its own width, a char array as a text with its
// length in front, an array of bytes as it stands, a record field by field.

namespace AGProtocol {

template <class Self, uint16_t Id> struct Record
{
    static constexpr uint16_t ID = Id;
    void reset() { static_cast<Self&>(*this) = Self(); }
};

class FieldReader
{
public:
    explicit FieldReader(bistream& in) : m_in(in) {}

    template <class... Fields> void operator()(Fields&... fields) { (one(fields), ...); }

    // Fields that shorter forms of a message leave out at its end.
    template <class... Fields> void trailing(Fields&... fields) { (oneTrailing(fields), ...); }
    bool more() const { return m_in.avail() > 0; }

    // Texts whose length may come in any of its three forms, however short they are.
    template <size_t... Sizes> void cstring(char (&... texts)[Sizes])
    {
        ((std::memset(texts, 0, Sizes), m_in.readcstring(texts, Sizes)), ...);
    }

    // The first bytes of an array. The caller has checked the count.
    template <size_t Size> void bytes(uint8_t (&array)[Size], uint32_t count)
    {
        m_in.read(reinterpret_cast<char*>(array), count);
    }

    // A count and that many rows; each array takes one column. More rows than the arrays hold
    // refuse the message.
    template <size_t Size, class... Columns> void list(uint8_t& count, Columns (&... columns)[Size])
    {
        one(count);
        if (count > Size)
            throw agproexception(agproexception::FIELD_TOO_SHORT);
        for (size_t row = 0; row < count; ++row)
            (one(columns[row]), ...);
    }

private:
    template <class T> void one(T& field)
    {
        if constexpr (std::is_integral_v<T> && sizeof(T) == 1)
            m_in >> field;
        else if constexpr (std::is_integral_v<T>)
            m_in.read_care_endian(reinterpret_cast<char*>(&field), sizeof field);
        else
            field.read(*this);
    }
    template <size_t Size> void one(uint8_t (&array)[Size]) { bytes(array, Size); }
    template <size_t Size> void one(char (&text)[Size])
    {
        std::memset(text, 0, Size);
        if constexpr (Size <= 255)
            readShortText(m_in, text);
        else
            readLongText(text, Size);
    }
    void readLongText(char* text, uint32_t capacity);

    template <class T> void oneTrailing(T& field)
    {
        if (more())
            one(field);
    }

    bistream& m_in;
};

class FieldWriter
{
public:
    explicit FieldWriter(bostream& out) : m_out(out) {}

    template <class... Fields> void operator()(const Fields&... fields) { (one(fields), ...); }

    template <size_t Size> void bytes(const uint8_t (&array)[Size], uint32_t count)
    {
        m_out.write(reinterpret_cast<const char*>(array), count);
    }

private:
    template <class T> void one(const T& field)
    {
        static_assert(std::is_integral_v<T>);
        m_out.write_care_endian(reinterpret_cast<const char*>(&field), sizeof field);
    }
    template <size_t Size> void one(const uint8_t (&array)[Size]) { bytes(array, Size); }
    template <size_t Size> void one(const char (&text)[Size])
    {
        m_out << static_cast<const char*>(text);
    }

    bostream& m_out;
};

} // namespace AGProtocol

template <class T>
requires requires(T& record, AGProtocol::FieldReader& wire)
{
    record.read(wire);
}
bistream& operator>>(bistream& in, T& record)
{
    record.reset();
    AGProtocol::FieldReader wire(in);
    record.read(wire);
    return in;
}

template <class T>
requires requires(const T& record, AGProtocol::FieldWriter& wire)
{
    record.write(wire);
}
bostream& operator<<(bostream& out, const T& record)
{
    AGProtocol::FieldWriter wire(out);
    record.write(wire);
    return out;
}
