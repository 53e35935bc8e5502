#include "RoomListFile.h"

#include <zlib.h>

namespace {

// Real lists have some ten kilobytes, so this stops only what would keep the game busy for long.
constexpr uint32_t kLargest = 1 << 20;

} // namespace

void RoomListFile::begin(uint32_t packedSize)
{
    m_packedSize = packedSize;
    m_packed.clear();
}

bool RoomListFile::append(const uint8_t* bytes, uint32_t length)
{
    if (m_packedSize > kLargest || length > m_packedSize - m_packed.size())
        return false;
    m_packed.append(reinterpret_cast<const char*>(bytes), length);
    return true;
}

bool RoomListFile::unpack(std::string& text) const
{
    // The file doesn't say how large it is inside.
    for (uLongf size = 64 << 10; size <= kLargest; size *= 4) {
        text.resize(size);
        uLongf unpacked = size;
        const int result =
            uncompress(reinterpret_cast<Bytef*>(text.data()), &unpacked,
                       reinterpret_cast<const Bytef*>(m_packed.data()), m_packed.size());
        if (result == Z_OK) {
            text.resize(unpacked);
            return true;
        }
        if (result != Z_BUF_ERROR)
            break;
    }
    text.clear();
    return false;
}
