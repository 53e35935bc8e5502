#pragma once

#include <cstdint>
#include <string>

// The room list on its way from the lobby server: packed and in pieces.
class RoomListFile
{
public:
    // Forgets what has come so far and waits for a file of this size.
    void begin(uint32_t packedSize);
    // False when there is more than was announced: the rest can be dropped.
    bool append(const uint8_t* bytes, uint32_t length);
    bool isWhole() const { return m_packed.size() == m_packedSize; }

    // False for a damaged file, or one that is a lot larger inside than any room list.
    bool unpack(std::string& text) const;

private:
    uint32_t m_packedSize = 0;
    std::string m_packed;
};
