/*
 * Maps each request kind to its row in one constant table and works out the address for it. find
 * checks the number and returns a pointer into that table. serviceAddress asks the row's function
 * for the configured address and then lets LoadStringData put a stored one in its place. Where a
 * setting doesn't hold the finished address, small functions here build it.
 */
#include "WebService.h"

#include "LobbyData.h"
#include "SysFunc.h"
#include "UrlTemplate.h"

#include <iterator>

namespace {

std::string registration()
{
    // GetRegisterURL fills three values at once. The rows want a function without parameters that
    // returns the address, so the other two are dropped here.
    std::string address, name;
    int type = 0;
    LobbyData::sharedLobbyData()->GetRegisterURL(address, type, name);
    return address;
}

// Players sign up for matches on the site that also describes them.
std::string matchSignUp()
{
    const std::string page = configured<&LobbyData::GetMatchInfoURL>();
    const size_t host = page.find("://");
    if (host == std::string::npos)
        return {};
    // The search starts behind the three characters of "://", or it would stop at the scheme's own
    // slashes: with "://" at 4 it starts at 7. If no slash follows, find gives npos and substr
    // keeps the whole text.
    return page.substr(0, page.find('/', host + 3)) +
           "/lfc/widget/index.php?c=match_sign_up&a=sign_up";
}

std::string quickRegistration()
{
    // The setting is a pattern with a place for the action. accountMessage fills the same pattern
    // with another word.
    return fillUrl(configured<&LobbyData::GetQuickRegisterURL>(), {"topt"});
}

std::string accountMessage()
{
    return fillUrl(configured<&LobbyData::GetQuickRegisterURL>(), {"send_msm"});
}

using enum WebService::Method;

// In the order of the kinds.
constexpr WebService kServices[] = {
    {GET, EREQ_GAMEINFO, configured<&LobbyData::GetGameInfoURL>, nullptr},
    {GET, EREQ_ROOMINFO, configured<&LobbyData::GetRoomInfoURL>, "KW_DATA_URL_ROOMINFO"},
    {POST, EREQ_PRODUCTSLIST, configured<&LobbyData::GetProductsListURL>, "KW_DATA_URL_PROLISTAND"},
    {POST, EREQ_PRODUCTSUBMITLOG, configured<&LobbyData::GetProductsListURL>,
     "KW_DATA_URL_PROLISTAND"},
    {POST, EREQ_PRODUCTDELLOG, configured<&LobbyData::GetProductsListURL>,
     "KW_DATA_URL_PROLISTAND"},
    {POST, EREQ_PAYPRODUCT, configured<&LobbyData::GetProductsListURL>, "KW_DATA_URL_PROLISTAND"},
    {GET, EREQ_FILLUP, configured<&LobbyData::GetFillUpURL>, "KW_DATA_URL_FILLUP"},
    {POST, EREQ_BEHAVIORDATA, nullptr, nullptr},
    {GET, EREQ_ANNOUNCEMENT, configured<&LobbyData::GetAnnounceURL>, "KW_DATA_URL_ANNOUNCE"},
    {POST, EREQ_REGISTERCHECK, registration, "KW_DATA_URL_REGISTER"},
    {POST, EREQ_REGISTERCHECK, registration, "KW_DATA_URL_REGISTER"},
    {POST, EREQ_DAILYPRESENT, configured<&LobbyData::GetDailyPresentURL>, "KW_DATA_URL_DAILYPRE"},
    {POST, EREQ_MATCHINFO, matchSignUp, nullptr},
    {POST, EREQ_SIGNIN, configured<&LobbyData::GetSignInURL>, "KW_DATA_URL_SIGNIN"},
    {GET, EREQ_LOGOPENAPP, configured<&LobbyData::GetLogOpenAppURL>, nullptr},
    {GET, EREQ_LOGLOGIN, configured<&LobbyData::GetLogLoginURL>, nullptr},
    {GET, EREQ_LOGANNOUNCE, configured<&LobbyData::GetLogAnnounceURL>, nullptr},
    {GET, EREQ_LOGAPPVERSION, configured<&LobbyData::GetLogAppVersionURL>, nullptr},
    {POST, EREQ_LOGDATACOLLECT, nullptr, nullptr},
    {GET, EREQ_LOGSUGGESTION, configured<&LobbyData::GetLogSuggestionURL>, nullptr},
    {POST, EREQ_TASKREWARD, configured<&LobbyData::GetTaskRewardURL>, nullptr},
    {GET, EREQ_SENDMSG, nullptr, nullptr},
    {GET, EREQ_SIGNCARD, nullptr, nullptr},
    {GET, EREQ_MATCHSIGN, nullptr, nullptr},
    {GET, EREQ_MATCHSIGN2, nullptr, nullptr},
    {GET, EREQ_ISSIGNUP, nullptr, nullptr},
    {POST, EREQ_FILLUPINFO, configured<&LobbyData::GetMatchURL>, nullptr},
    {GET, EREQ_ASHGROVEISSIGNED, nullptr, nullptr},
    {GET, EREQ_CLIENTURLEX, nullptr, nullptr},
    {POST, EREQ_QUICKREGISTER, quickRegistration, nullptr},
    {POST, EREQ_QUICKREGISTER, accountMessage, nullptr},
};
// The kind is the index into the table, so a new kind needs its row at the same position. This
// catches a missing or surplus row, but not two rows that are swapped.
static_assert(std::size(kServices) == EREQ_QUICKREGISTERSMG + 1);

} // namespace

const WebService* WebService::find(int kind)
{
    return kind >= 0 && kind < static_cast<int>(std::size(kServices)) ? &kServices[kind] : nullptr;
}

std::string serviceAddress(HTTPREQTYPES kind)
{
    // There is no range check here, so the kind must have a row. For a number of unknown origin,
    // ask find first.
    const WebService& service = kServices[kind];
    std::string address = service.configuredAddress ? service.configuredAddress() : "";
    const std::string keyword = configured<&LobbyData::GetDefKeyword>();
    // A stored address only takes the place of a configured one: an empty address stays empty.
    // With the keyword "x", the sign-in row looks under "KW_DATA_URL_SIGNIN_x".
    if (!address.empty() && !keyword.empty() && service.newerAddressKey)
        SysFunc::LoadStringData((std::string(service.newerAddressKey) + "_" + keyword).c_str(),
                                address);
    return address;
}
