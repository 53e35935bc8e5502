#include "Lobby.h"

#include "BaseFunc.h"
#include "GameDataCache.h"
#include "ServerText.h"
#include "WebInvoke.h"

#include <algorithm>

// What the screens ask the lobby about: all of it is read from the session cache.

namespace {

enum PlayType { FOR_POINTS = 1, FOR_SILVER = 2 };

// Where each kind of account has its player's name.
const char* userName(int kind)
{
    switch (kind) {
    case ILobby::USER_PASS:
        return cache().get_ptID();
    case ILobby::USER_PLATFORM:
    case ILobby::USER_GUEST:
        return cache().get_nickname();
    case ILobby::USER_MAKER:
    case ILobby::USER_PARTNER_100:
    case ILobby::USER_PARTNER_1156:
    case ILobby::USER_PARTNER_22:
    case ILobby::USER_PARTNER_1013:
    case ILobby::USER_ANONYMOUS:
        return cache().get_userID();
    default:
        return kind > ILobby::USER_EXTRA ? cache().get_userID() : nullptr;
    }
}

void copyRecord(const GameDataCache::PlayerInfo& record, PlayerInfoX& player)
{
    player.state = record.state;
    player.wins = record.wins;
    player.losses = record.losses;
    player.draws = record.draws;
    player.escapes = record.escapes;
}

template <class List, class Entry> int copyEntry(const List& list, int index, Entry& entry)
{
    if (index < 0 || index >= static_cast<int>(list.size()))
        return 0;
    entry = list[index];
    return 1;
}

void addMissing(std::string RoomCatalogue::SignUp::*text, std::vector<std::string>& texts)
{
    for (const RoomCatalogue::SignUp& signUp : cache().signUps()) {
        if (!std::ranges::count(texts, signUp.*text))
            texts.push_back(signUp.*text);
    }
}

} // namespace

int CLobby::GetUserType()
{
    return m_loginSession ? LobbyEngine::getUserType() : -1;
}

int CLobby::GetUserID(uint32_t& areaId, uint32_t& numberId)
{
    areaId = cache().get_brandID();
    numberId = cache().get_numericID();
    return 1;
}

int CLobby::GetUserInfo(PlayerInfoX& player)
{
    player.name = fromServerText(userName(LobbyEngine::getUserType()));
    player.sex = static_cast<char>(cache().get_sex());
    GetUserID(player.areaId, player.numberId);
    GameDataCache::PlayerInfo record;
    if (!cache().playerInfoForBrand(player.areaId, player.numberId, record))
        return 0;
    player.points = cache().get_playType() == FOR_POINTS ? record.points : record.silver;
    copyRecord(record, player);
    return 1;
}

int CLobby::GetPlayerInfo(int table, int seat, PlayerInfoX& player)
{
    GameDataCache::PlayerInfo record;
    cache().playerInfoInTableSeat(table + 1, seat, record);
    player.name = fromServerText(record.nickname);
    player.sex = static_cast<char>(record.sex);
    player.face = record.face;
    if (cache().get_playType() == FOR_POINTS)
        player.points = record.points;
    else if (cache().get_playType() == FOR_SILVER)
        player.points = record.silver;
    copyRecord(record, player);
    return GetUserID(player.areaId, player.numberId);
}

int CLobby::GetRoomCount()
{
    return static_cast<int>(cache().rooms().size());
}

int CLobby::GetRoomInfo(int index, RoomInfoX& room)
{
    if (index < 0 || index >= GetRoomCount())
        return 0;
    const RoomInfoX& known = cache().rooms()[index];
    room.roomName = known.roomName;
    room.caption = known.caption;
    room.maxPlayers = known.maxPlayers;
    room.attributes = known.attributes;
    std::vector<std::string> counts;
    cache().getRoomsNum(counts);
    room.playerCount =
        index < static_cast<int>(counts.size()) ? CBaseFunc::ston(counts[index]) : -1;
    return 1;
}

void CLobby::GetRoomInfos(std::vector<RoomInfoX>& rooms)
{
    cache().getRoomInfos(rooms);
}

int CLobby::GetSeatCount()
{
    return cache().GetFirtTableSeatCount();
}

int CLobby::GetTableCount()
{
    return cache().GetTableCount();
}

int CLobby::GetTableInfo(int index, TableInfoX& table)
{
    table.status = cache().tableInfoForIndex(index).state;
    return 1;
}

int CLobby::AddStoreList(const ProductInfoX& product)
{
    cache().addStoreList(product);
    return 1;
}

int CLobby::ClrStoreList()
{
    cache().clrStoreList();
    return 1;
}

int CLobby::GetCurOrderID(std::string& orderId)
{
    const char* known = cache().get_orderID();
    if (!known)
        return 0;
    orderId = known;
    return 1;
}

int CLobby::SetCurReceipt(const std::string& receipt)
{
    cache().set_receipt(receipt.c_str());
    return 1;
}

int CLobby::GetProductInfo(int index, ProductInfoX& product)
{
    product = cache().getProduct(index);
    return 1;
}

int CLobby::IsNeedSignCard(int16_t room)
{
    if (room < 0 || room >= GetRoomCount())
        return 0;
    cache().set_signCardIndex(room);
    return !cache().signUp(room).needSignUrl.empty();
}

int CLobby::IsMustSignCard(int16_t room)
{
    std::string url;
    return GetMustSignCardUrl(room, url);
}

int CLobby::GetMustSignCardUrl(int16_t room, std::string& url)
{
    if (room < 0 || room >= GetRoomCount())
        return 0;
    cache().set_signCardIndex(room);
    url = cache().mustSignUrl(room);
    return !url.empty();
}

int CLobby::GetActivityInfo(int index, cfgActivity& activity)
{
    return copyEntry(cache().activities(), index, activity);
}

int CLobby::GetMatchInfo(int index, cfgMatch& match)
{
    return copyEntry(cache().matches(), index, match);
}

int CLobby::GetTVMatchInfo(cfgTVMatch& match)
{
    return copyEntry(cache().tvMatches(), 0, match);
}

int CLobby::GetActivitiesSum()
{
    return static_cast<int>(cache().activities().size());
}

int CLobby::GetMatchSum()
{
    return static_cast<int>(cache().matches().size());
}

int CLobby::SetViewingActIndex(int index)
{
    if (index < 0 || index >= GetActivitiesSum())
        return 0;
    cache().set_viewingActIndex(index);
    return 1;
}

int CLobby::GetViewingActIndex()
{
    return cache().get_viewingActIndex();
}

std::string& CLobby::replaceUrlAttribute(std::string& url)
{
    return cache().replaceUrlAttribute(url);
}

void CLobby::SetReturnFromActFlag(bool returned)
{
    cache().set_returnFromAct(returned);
}

bool CLobby::GetReturnFromActFlag()
{
    return cache().get_returnFromAct();
}

int CLobby::GetIsHideShopBtnFlag()
{
    return cache().get_isHideShopBtn();
}

int CLobby::OpenMatchURL()
{
    cfgMatch match;
    if (!GetMatchInfo(0, match))
        return 0;
    WebInvoke::openURL(match.url);
    return 1;
}

int CLobby::GetMatchsNames(std::vector<std::string>& names)
{
    addMissing(&RoomCatalogue::SignUp::matchName, names);
    return GetRoomCount();
}

int CLobby::GetMatchsNum(std::vector<std::string>& ids)
{
    addMissing(&RoomCatalogue::SignUp::matchId, ids);
    return static_cast<int>(ids.size());
}

int CLobby::GetMatchIdByName(const std::string& name)
{
    const auto& signUps = cache().signUps();
    const auto found = std::ranges::find(signUps, name, &RoomCatalogue::SignUp::matchName);
    return found == signUps.end() ? -1 : CBaseFunc::ston(found->matchId);
}

std::string CLobby::GetMatchNameById(const std::string& id)
{
    const auto& signUps = cache().signUps();
    const auto found = std::ranges::find(signUps, id, &RoomCatalogue::SignUp::matchId);
    return found == signUps.end() ? "" : found->matchName;
}

void CLobby::GetHideGuis(std::vector<std::string>& names)
{
    names = cache().hiddenGuis();
}

void CLobby::SetTouchName(const std::string& name)
{
    cache().addTouchName(name);
}

int CLobby::GetTouchNames(std::vector<std::string>& names)
{
    const auto& known = cache().touchNames();
    names.insert(names.end(), known.begin(), known.end());
    return static_cast<int>(known.size());
}
