/*
 * Writes the room login record, with an MD5 digest over its whole memory image placed among the
 * fields.
 */
#include "RoomRecords.h"

#include "AgEncrypt.h"

namespace AGProtocol::V10::Game::RoomClient {

static_assert(sizeof(PlayerConnect) == 376 && offsetof(PlayerConnect, userId) == 12 &&
                  offsetof(PlayerConnect, roomSession) == 114 &&
                  offsetof(PlayerConnect, nickname) == 331 &&
                  offsetof(PlayerConnect, osVersion) == 356 &&
                  offsetof(PlayerConnect, digest) == 360,
              "the server signs the same image");

void PlayerConnect::fields(RecordWriter& s) const
{
    // The digest is taken with its own 16 bytes zeroed, on a copy because this method is const.
    PlayerConnect image = *this;
    std::fill(std::begin(image.digest), std::end(image.digest), 0);
    uint8_t check[16];
    CAgEncrypt::md5Data(reinterpret_cast<const uint8_t*>(&image), sizeof image, check);

    s(anonymous, areaId, numberId, userId, text2, roomSession, check, text3, nickname);
    s(kind, osVersion);
}

} // namespace AGProtocol::V10::Game::RoomClient
