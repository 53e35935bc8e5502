#pragma once

#include "BinaryStream.h"

#include <algorithm>
#include <array>
#include <concepts>
#include <cstdint>
#include <iterator>
#include <type_traits>
#include <vector>

// How a message is described, whether a server or a table sends it: a plain record that names its
// fields once, in the order in which they travel. Writer, reader and size come from that one list:
//
//     struct msgPlay : ProtocolRecord<msgPlay, 539>
//     {
//         uint8_t seat = 0;
//         uint8_t tile = 0;
//         template <class S> constexpr void fields(S& s) { s(seat, tile); }
//     };
//
// A message that we only receive takes a RecordReader& in place of S&, one that we only send a
// RecordWriter&.
//
// The field's type says how it travels: a number in its own width, a char array as a text with its
// length in front, an array of bytes as it stands, a record field by field.

struct RecordBase
{
};

// A part of other records; has no message of its own.
template <class Self> struct SubRecord : RecordBase
{
    void reset() { static_cast<Self&>(*this) = Self(); }
};

template <class Self, uint16_t Id> struct ProtocolRecord : SubRecord<Self>
{
    static constexpr uint16_t ID = Id;
};

template <class T>
concept IsRecord = std::derived_from<T, RecordBase>;

// Up to N bytes with their number in front. Tile codes, dice and turn states are never 0, and a
// list ends at its first 0 when it is written.
template <std::size_t N> struct ByteList
{
    static constexpr std::size_t CAPACITY = N;
    uint8_t count = 0;
    uint8_t items[N + 1] = {}; // a full list still ends with a 0

    // What does not fit is left out.
    void set(const std::vector<uint8_t>& list)
    {
        *this = {};
        for (std::size_t i = 0; i < list.size() && i < N; ++i)
            items[count++] = list[i];
    }
    std::vector<uint8_t> get() const { return {items, items + count}; }
};

// The same for lists that may hold a 0, such as seats: the count decides.
template <std::size_t N> struct CountedList : ByteList<N>
{
};

class RecordReader
{
public:
    explicit RecordReader(bistream& in) : m_in(in) {}

    template <class... Fields> void operator()(Fields&... fields) { (one(fields), ...); }

    // Texts whose length may not come in a longer form than a text that fits can need.
    template <std::size_t... Sizes> void bounded(char (&... texts)[Sizes])
    {
        (readBoundedText(texts, Sizes), ...);
    }

    // The first bytes of an array. The caller has checked the count.
    template <std::size_t Size> void bytes(uint8_t (&array)[Size], uint32_t count)
    {
        m_in.read(reinterpret_cast<char*>(array), count);
    }

    // A count and that many rows; each array takes one column. More rows than the arrays hold
    // refuse the message.
    template <class... Columns> void list(uint8_t& count, Columns&... columns)
    {
        one(count);
        if (((count > std::size(columns)) || ...))
            throw agproexception(agproexception::FIELD_TOO_SHORT);
        for (std::size_t row = 0; row < count; ++row)
            (one(columns[row]), ...);
    }

    template <class... Fields> void when(bool present, Fields&... fields)
    {
        if (present)
            (one(fields), ...);
    }

    // Fields that shorter forms of a message leave out at its end. They keep their first value.
    template <class... Fields> void trailing(Fields&... fields)
    {
        (void)((more() && (one(fields), true)) && ...);
    }
    bool more() const { return m_in.avail() > 0; }

    // The same where a number that is cut short counts as left out, and does no harm.
    template <class... Fields> void optional(Fields&... fields)
    {
        (void)((hasRoomFor(fields) && (one(fields), true)) && ...);
    }

private:
    template <class T> bool hasRoomFor(const T&) const
    {
        const int needed = std::is_arithmetic_v<T> ? sizeof(T) : 1;
        return m_in.avail() >= needed;
    }

    template <class T> void one(T& field)
    {
        if constexpr (IsRecord<T>) {
            field.fields(*this);
        } else {
            static_assert(std::is_integral_v<T>);
            if constexpr (sizeof(T) == 1)
                m_in >> field;
            else // not >>, which takes an int64_t that is a long for a number of 4 bytes
                m_in.read_care_endian(reinterpret_cast<char*>(&field), sizeof field);
        }
    }
    template <std::size_t Size> void one(uint8_t (&array)[Size]) { bytes(array, Size); }
    template <std::size_t Size> void one(char (&text)[Size])
    {
        std::fill_n(text, Size, '\0'); // some texts have a first value
        m_in.readcstring(text, Size);
    }
    template <class T, std::size_t N> void one(std::array<T, N>& items)
    {
        for (T& item : items)
            one(item);
    }
    template <std::size_t N> void one(ByteList<N>& list)
    {
        readCountedList(m_in, list.count, list.items);
    }
    template <std::size_t N> void one(CountedList<N>& list)
    {
        one(static_cast<ByteList<N>&>(list));
    }
    void readBoundedText(char* text, uint32_t capacity);

    bistream& m_in;
};

class RecordWriter
{
public:
    explicit RecordWriter(bostream& out) : m_out(out) {}

    template <class... Fields> void operator()(const Fields&... fields) { (one(fields), ...); }

    template <std::size_t Size> void bytes(const uint8_t (&array)[Size], uint32_t count)
    {
        m_out.write(reinterpret_cast<const char*>(array), count);
    }
    template <class... Columns> void list(uint8_t count, const Columns&... columns)
    {
        one(count);
        for (std::size_t row = 0; row < count && ((row < std::size(columns)) && ...); ++row)
            (one(columns[row]), ...);
    }
    template <class... Fields> void when(bool present, const Fields&... fields)
    {
        if (present)
            (one(fields), ...);
    }
    template <class... Fields> void optional(const Fields&... fields) { (one(fields), ...); }

private:
    template <class T> void one(const T& field)
    {
        if constexpr (IsRecord<T>) {
            const_cast<T&>(field).fields(*this); // the writer changes nothing
        } else {
            static_assert(std::is_integral_v<T>);
            m_out.write_care_endian(reinterpret_cast<const char*>(&field), sizeof field);
        }
    }
    template <std::size_t Size> void one(const uint8_t (&array)[Size]) { bytes(array, Size); }
    template <std::size_t Size> void one(const char (&text)[Size])
    {
        m_out << static_cast<const char*>(text);
    }
    template <class T, std::size_t N> void one(const std::array<T, N>& items)
    {
        for (const T& item : items)
            one(item);
    }
    template <std::size_t N> void one(const ByteList<N>& list)
    {
        m_out << static_cast<const unsigned char*>(list.items);
    }
    template <std::size_t N> void one(const CountedList<N>& list)
    {
        one(list.count);
        bytes(list.items, list.count);
    }

    bostream& m_out;
};

// Adds up the widths of the fields. The sum is the room that a message may take when written.
class RecordSizer
{
public:
    constexpr std::size_t size() const { return m_size; }

    template <class... Fields> constexpr void operator()(const Fields&... fields)
    {
        (one(fields), ...);
    }
    template <class... Columns> constexpr void list(uint8_t count, const Columns&... columns)
    {
        one(count);
        (one(columns), ...);
    }
    template <class... Fields> constexpr void when(bool, const Fields&... fields)
    {
        (one(fields), ...);
    }
    template <class... Fields> constexpr void optional(const Fields&... fields)
    {
        (one(fields), ...);
    }

private:
    template <class T> constexpr void one(const T& field)
    {
        if constexpr (IsRecord<T>)
            T(field).fields(*this);
        else
            m_size += sizeof(T);
    }
    template <class T, std::size_t N> constexpr void one(const std::array<T, N>& items)
    {
        for (const T& item : items)
            one(item);
    }

    std::size_t m_size = 0;
};

template <IsRecord T> constexpr std::size_t recordSize()
{
    T record;
    RecordSizer sizer;
    record.fields(sizer);
    return sizer.size();
}

template <IsRecord T> bostream& operator<<(bostream& out, const T& record)
{
    RecordWriter writer(out);
    writer(record);
    return out;
}

template <IsRecord T> bistream& operator>>(bistream& in, T& record)
{
    record.reset();
    RecordReader reader(in);
    reader(record);
    return in;
}

// The body of a message, ready to be sent; its length is the answer. Throws like the stream when a
// text is too long to travel in a body of the record's size.
template <IsRecord T> int writeRecord(const T& record, char (&body)[recordSize<T>()])
{
    bostream out;
    out.attach(body, sizeof body);
    out << record;
    return out.length();
}
