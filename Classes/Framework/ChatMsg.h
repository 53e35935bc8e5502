#pragma once

#include "ProtocolRecord.h"

namespace AGProtocol::V10 {

// A line that was typed at an online table, on its way there and to the others.
struct ChatMsg : ProtocolRecord<ChatMsg, 107>
{
    enum Type : uint8_t { TO_ONE = 0, TO_ALL = 1 };

    uint8_t type = TO_ONE;
    uint32_t colour = 0;
    uint32_t brandId = 0; // of the one it is for; from the server: of the speaker
    uint32_t numberId = 0;
    char text[501] = "";
    void fields(RecordReader& s)
    {
        s(type, colour, brandId, numberId);
        s.bounded(text);
    }
    // Other clients refuse a text of more than 244 bytes whose length comes in a single byte.
    void fields(RecordWriter& s) const
    {
        constexpr uint8_t kLongForm = 255;
        const auto length = static_cast<uint16_t>(std::strlen(text));
        s(type, colour, brandId, numberId);
        if (length <= 244)
            return s(text);
        s(kLongForm, length);
        s.bytes(reinterpret_cast<const uint8_t(&)[sizeof text]>(text), length);
    }
};

} // namespace AGProtocol::V10
