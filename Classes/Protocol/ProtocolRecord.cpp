#include "ProtocolRecord.h"

namespace AGProtocol {

// These fields know a length of one byte, or of two behind the byte 255, and nothing longer.
void FieldReader::readLongText(char* text, uint32_t capacity)
{
    uint8_t first;
    m_in >> first;
    uint16_t length = first;
    if (first == 255)
        m_in >> length;
    if (length >= capacity)
        throw agproexception(agproexception::FIELD_TOO_SHORT);
    m_in.read(text, length);
}

} // namespace AGProtocol
