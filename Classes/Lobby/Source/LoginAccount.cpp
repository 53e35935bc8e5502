#include "LoginAccount.h"

#include "BaseFunc.h"
#include "GameDataCache.h"
#include "ISceneFlow.h"
#include "LobbyData.h"
#include "LobbyEngine.h"
#include "SysFunc.h"

#include <algorithm>
#include <string>

namespace {

constexpr const char* kKindKey = "KW_DATA_CUR_TYPE";
constexpr uint32_t kConfiguredArea = 0;

constexpr struct
{
    ILobby::USERTYPE kind;
    uint32_t areaId;
    bool isAnonymous;
} kAccounts[] = {
    {ILobby::USER_PASS, kConfiguredArea, false},
    {ILobby::USER_PLATFORM, 1, false},
    {ILobby::USER_MAKER, 10, false},
    {ILobby::USER_GUEST, 3, true},
    {ILobby::USER_PARTNER_100, 100, false},
    {ILobby::USER_PARTNER_1156, 1156, false},
    {ILobby::USER_PARTNER_22, 22, false},
    {ILobby::USER_PARTNER_1013, 1013, false},
    {ILobby::USER_ANONYMOUS, kConfiguredArea, true},
};

void enterArea(uint32_t areaId, bool isAnonymous)
{
    cache().set_brandID(areaId);
    cache().set_isAnony(isAnonymous);
}

} // namespace

void loginaccount::select(ILobby::USERTYPE kind)
{
    for (const auto& account : kAccounts) {
        if (account.kind == kind)
            enterArea(account.areaId == kConfiguredArea ? configuredArea() : account.areaId,
                      account.isAnonymous);
    }
    if (kind <= ILobby::USER_EXTRA)
        return;
    std::vector<ISceneFlow::ExtraAreaInfo> areas;
    ISceneFlow::getExtraAreaInfo(areas);
    const auto area = std::ranges::find(areas, kind, &ISceneFlow::ExtraAreaInfo::kind);
    if (area != areas.end())
        enterArea(CBaseFunc::ston(area->areaId), false);
}

uint32_t loginaccount::configuredArea()
{
    return CBaseFunc::ston(configured<&LobbyData::GetDefAreaID>());
}

bool loginaccount::isNameless()
{
    std::string kind;
    return LobbyEngine::getUserType() != ILobby::USER_GUEST &&
           SysFunc::LoadStringData(kKindKey, kind) &&
           kind == std::to_string(ILobby::USER_ANONYMOUS);
}

void loginaccount::becomeGuest()
{
    SysFunc::SaveStringData(kKindKey, std::to_string(ILobby::USER_GUEST).c_str());
    select(ILobby::USER_GUEST);
}
