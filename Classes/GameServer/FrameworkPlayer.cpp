/*
 * Copies the host's user and table objects into the flat records that the clients get, and keeps a
 * play state and a list of admitted onlookers with each player. UpdatePlayer refreshes the
 * snapshot; comparing and naming then read that copy, so they are as current as the last refresh.
 * The player objects circulate: GetOneLogicPlayer wakes a sleeping one or makes a new one, and the
 * deleter of its Ptr brings it back through RecycleOneLogicPlayer, which resets it before it
 * sleeps.
 */
#include "FrameworkPlayer.h"

#include "BaseFunc.h"
#include "ServerText.h"

#include <algorithm>

// The brand fills the upper 32 bits and the number the lower ones: brand 2 and number 5 give
// 0x200000005. A number of more than 32 bits would run into the brand.
uint64_t MakeUserID(uint64_t brandID, uint64_t numberID)
{
    return brandID << 32 | numberID;
}

void GetTableMsg(msgTableData& record, const ITable* table)
{
    record.gameID = table->getGameID();
    record.roomID = table->getRoomID();
    record.tableID = static_cast<uint16_t>(table->getTableID());
    record.roomMode = static_cast<uint16_t>(table->getRoomMode());
    record.playType = static_cast<uint16_t>(table->getPlayType());
}

void GetPlayerMsg(msgPlayerData& record, RefPtr<IUser> user)
{
    record.brandID = user->getBrandID();
    record.numberID = user->getNumberID();
    setText(record.nickName, user->getNickName());
    setText(record.ptNumberID, user->getPTNumberID());
    record.sex = user->getSex();
    record.vipID = user->getVipID();
    record.bankRich = user->getBankRich();
    record.right = user->getRight();
    record.charm = user->getCharm();
    record.contribution = user->getContribution();
    record.yuanBao = user->getYuanBao();
    record.family = user->getFamily();
    record.familyDatePower = user->getFamilyDatePower();
    record.faceID = user->getFaceID();
    record.playTypeScore = user->getPlayTypeScore();
    record.gameRich = user->getGameRich();
    record.gameScore = user->getGameScore();
    record.gameDou = user->getGameDou();
    record.gameExp = user->getGameExp();
    record.win = user->getWin();
    record.lose = user->getLose();
    record.draw = user->getDraw();
    record.escape = user->getEscape();
    record.state = user->getState();
    record.seat = user->getSeat();
    record.ip = user->getIP();
    // The host may have no name for the address; the record then keeps the text it had.
    if (const char* ipName = user->getIPName())
        setText(record.ipName, ipName);
    record.netSpeed = static_cast<int16_t>(user->getNetSpeed());
    record.clientType = user->getClientType();
    record.hardWareFlag = user->getHardWareFlag();
    record.leftBreakCount = user->getLeftBreakCount();
    record.robot = user->isRobot();
    record.anonymity = user->isAnonymity();
}

std::string hiddenName(int16_t seat)
{
    return GetFormatString("玩家%d号", seat);
}

void CFrameworkPlayer::reset()
{
    m_data.reset();
    m_ex.reset();
}

int CFrameworkPlayer::UpdatePlayer(RefPtr<IUser> user, int hideNames)
{
    if (!user)
        return 0;
    // The play state in m_ex isn't touched, so a refresh in the middle of a hand doesn't lose it.
    GetPlayerMsg(m_data, user);
    m_ex.brandID = m_data.brandID;
    m_ex.numberID = m_data.numberID;
    // Has to follow GetPlayerMsg, which writes the real name and the seat that the substitute is
    // made of.
    if (hideNames == 1)
        setText(m_data.nickName, toServerText(hiddenName(m_data.seat)));
    return 0;
}

bool CFrameworkPlayer::ComparePlayer(uint32_t brandID, uint32_t numberID) const
{
    return m_data.brandID == brandID && m_data.numberID == numberID;
}

// Never destroyed: the last table may end later than any other object of the process.
CLogicPlayer::Pool& CLogicPlayer::sleepers()
{
    static Pool& pool = *new Pool;
    return pool;
}

CLogicPlayer::Ptr CLogicPlayer::GetOneLogicPlayer()
{
    if (sleepers().empty())
        return Ptr(new CLogicPlayer);
    // release() moves the object from the pool's plain pointer to one that recycles; the slot left
    // empty is then dropped.
    Ptr player(sleepers().back().release());
    sleepers().pop_back();
    return player;
}

void CLogicPlayer::RecycleOneLogicPlayer(CLogicPlayer* player)
{
    if (!player)
        return;
    player->reset(); // lets go of his onlookers
    sleepers().emplace_back(player);
}

// Deletes the sleepers alone. Players in use belong to their Ptr and join the pool again later.
void CLogicPlayer::ClearSleepLogicPlayers()
{
    sleepers().clear();
}

void CLogicPlayer::reset()
{
    CFrameworkPlayer::reset();
    m_watchAllowType = WATCH_ASK;
    m_watchLookers.clear();
}

bool CLogicPlayer::SetWatchAllowType(uint8_t type)
{
    if (type > WATCH_ALLOW)
        return false;
    // The list of onlookers stays, so going from WATCH_REFUSE back to WATCH_ASK admits the earlier
    // ones again.
    m_watchAllowType = type;
    return true;
}

bool CLogicPlayer::AppendWatchLooker(RefPtr<IUser> looker)
{
    // Compares with the seat in the snapshot, so the player must have been updated since he sat
    // down.
    if (!looker || looker->getSeat() != getSeat())
        return false;
    m_watchLookers.push_back(looker);
    return true;
}

bool CLogicPlayer::RemoveWatchLooker(RefPtr<IUser> looker)
{
    const auto found = std::find(m_watchLookers.begin(), m_watchLookers.end(), looker);
    if (!looker || found == m_watchLookers.end())
        return false;
    m_watchLookers.erase(found);
    return true;
}

// WATCH_REFUSE overrules the list and WATCH_ALLOW needs no entry in it; the list decides only
// under WATCH_ASK.
bool CLogicPlayer::IsWatchLooker(RefPtr<IUser> looker) const
{
    if (!looker || m_watchAllowType == WATCH_REFUSE)
        return false;
    return m_watchAllowType == WATCH_ALLOW ||
           std::find(m_watchLookers.begin(), m_watchLookers.end(), looker) != m_watchLookers.end();
}
