#pragma once

#include "BinaryStream.h"

#include <array>
#include <concepts>
#include <cstdint>
#include <type_traits>
#include <vector>

// How a table message is described: a plain record that names its fields once, in the order in
// which they travel. Writer, reader and size come from that one list:
//
//     struct msgPlay : TableRecord<msgPlay, 539>
//     {
//         uint8_t seat = 0;
//         uint8_t tile = 0;
//         template <class S> constexpr void fields(S& s) { s(seat, tile); }
//     };

struct TableRecordBase
{
};

// A part of other records; has no message of its own.
template <class Self> struct SubRecord : TableRecordBase
{
    void reset() { static_cast<Self&>(*this) = Self(); }
};

template <class Self, uint16_t Id> struct TableRecord : SubRecord<Self>
{
    static constexpr uint16_t ID = Id;
};

template <class T>
concept IsTableRecord = std::derived_from<T, TableRecordBase>;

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

// Adds up the widths of the fields. The sum is the room that a message may take when written.
class RecordSizer
{
public:
    constexpr std::size_t size() const { return m_size; }

    template <class... Fields> constexpr void operator()(Fields&... fields) { (one(fields), ...); }
    template <class T, std::size_t N>
    constexpr void counted(uint8_t& count, std::array<T, N>& items)
    {
        one(count);
        for (T& item : items)
            one(item);
    }
    template <class Field> constexpr void when(bool, Field& field) { one(field); }
    template <class... Fields> constexpr void optional(Fields&... fields) { (one(fields), ...); }

private:
    template <class T> constexpr void one(T& field)
    {
        if constexpr (IsTableRecord<T>)
            field.fields(*this);
        else
            m_size += sizeof(T);
    }

    std::size_t m_size = 0;
};

template <IsTableRecord T> constexpr std::size_t recordSize()
{
    T record;
    RecordSizer sizer;
    record.fields(sizer);
    return sizer.size();
}

class RecordWriter
{
public:
    explicit RecordWriter(bostream& out) : m_out(out) {}

    template <class... Fields> void operator()(Fields&... fields) { (one(fields), ...); }
    template <class T, std::size_t N> void counted(uint8_t& count, std::array<T, N>& items)
    {
        one(count);
        for (std::size_t i = 0; i < count && i < N; ++i)
            one(items[i]);
    }
    template <class Field> void when(bool present, Field& field)
    {
        if (present)
            one(field);
    }
    template <class... Fields> void optional(Fields&... fields) { (one(fields), ...); }

private:
    template <class T> void one(T& field)
    {
        if constexpr (IsTableRecord<T>)
            field.fields(*this);
        else if constexpr (sizeof(T) == 8) // int64_t may be a long, which streams write short
            m_out << static_cast<long long>(field);
        else
            m_out << field;
    }
    template <std::size_t N> void one(char (&text)[N]) { m_out << static_cast<const char*>(text); }
    template <class T, std::size_t N> void one(std::array<T, N>& items)
    {
        for (T& item : items)
            one(item);
    }
    template <std::size_t N> void one(ByteList<N>& list)
    {
        m_out << static_cast<const unsigned char*>(list.items);
    }
    template <std::size_t N> void one(CountedList<N>& list)
    {
        m_out << list.count;
        m_out.write(reinterpret_cast<const char*>(list.items), list.count);
    }

    bostream& m_out;
};

class RecordReader
{
public:
    explicit RecordReader(bistream& in) : m_in(in) {}

    template <class... Fields> void operator()(Fields&... fields) { (one(fields), ...); }
    template <class T, std::size_t N> void counted(uint8_t& count, std::array<T, N>& items)
    {
        one(count);
        if (count > N)
            throw agproexception(agproexception::FIELD_TOO_SHORT);
        for (std::size_t i = 0; i < count; ++i)
            one(items[i]);
    }
    template <class Field> void when(bool present, Field& field)
    {
        if (present)
            one(field);
    }
    // Fields that an older table side leaves out: they stay 0 from the first one that is missing.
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
        if constexpr (IsTableRecord<T>) {
            field.fields(*this);
        } else if constexpr (sizeof(T) == 8) {
            long long value;
            m_in >> value;
            field = value;
        } else {
            m_in >> field;
        }
    }
    template <std::size_t N> void one(char (&text)[N]) { m_in.readcstring(text, N); }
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

    bistream& m_in;
};

template <IsTableRecord T> bostream& operator<<(bostream& out, const T& record)
{
    RecordWriter writer(out);
    const_cast<T&>(record).fields(writer); // the writer changes nothing
    return out;
}

template <IsTableRecord T> bistream& operator>>(bistream& in, T& record)
{
    record.reset();
    RecordReader reader(in);
    record.fields(reader);
    return in;
}

// The body of a message, ready to be sent; its length is the answer. Throws like the stream when a
// text is too long to travel in a body of the record's size.
template <IsTableRecord T> int writeRecord(const T& record, char (&body)[recordSize<T>()])
{
    bostream out;
    out.attach(body, sizeof body);
    out << record;
    return out.length();
}
