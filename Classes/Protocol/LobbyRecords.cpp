#include "LobbyRecords.h"

#include "AgEncrypt.h"
#include "ServiceSettings.h"

namespace AGProtocol::V10::LobbyPH {

void PlayerConnect::fields(RecordWriter& s) const
{
    char buffer[300];
    bostream signedFields;
    signedFields.attach(buffer, sizeof buffer);
    signedFields << ServiceSettings::shared().lobbyCheckText().c_str() << userName << screenHeight
                 << identity;
    uint8_t check[16];
    CAgEncrypt::md5Data(reinterpret_cast<const uint8_t*>(buffer), signedFields.length(), check);

    s(kind, accountKind, areaId, userName, password, identity, osVersion, reserved1);
    s(reservedFlag, areaTypeId, screenWidth, screenHeight, reserved2, reserved3);
    s(text3, check, text2);
}

} // namespace AGProtocol::V10::LobbyPH
