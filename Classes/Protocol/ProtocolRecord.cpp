#include "ProtocolRecord.h"

// The length comes in one byte or, for fields that hold 255 and more, in two behind the byte 255.
void RecordReader::readBoundedText(char* text, uint32_t capacity)
{
    constexpr uint8_t kLongText = 255;
    std::fill_n(text, capacity, '\0');
    uint8_t first;
    m_in >> first;
    uint16_t length = first;
    if (first == kLongText && capacity > kLongText)
        m_in >> length;
    if (length >= capacity)
        throw agproexception(agproexception::FIELD_TOO_SHORT);
    m_in.read(text, length);
}
