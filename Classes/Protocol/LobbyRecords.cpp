#include "LobbyRecords.h"

#include "AgEncrypt.h"
#include "ServiceSettings.h"

namespace AGProtocol::V10::LobbyPH {

void PlayerConnect::write(FieldWriter& wire) const
{
    char buffer[300];
    bostream signedFields;
    signedFields.attach(buffer, sizeof buffer);
    signedFields << ServiceSettings::shared().lobbyCheckText().c_str() << userName << screenHeight
                 << identity;
    uint8_t check[16];
    CAgEncrypt::md5Data(reinterpret_cast<const uint8_t*>(buffer), signedFields.length(), check);

    wire(kind, accountKind, areaId, userName, password, identity, osVersion, reserved1);
    wire(reservedFlag, areaTypeId, screenWidth, screenHeight, reserved2, reserved3);
    wire(text3, check, text2);
}

} // namespace AGProtocol::V10::LobbyPH
