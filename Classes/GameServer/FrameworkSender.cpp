/*
 * Gathers the users of a table into lists and passes message bodies to chosen groups of them. Each
 * group send builds its receivers first and hands the finished list to deliver, so what a delivery
 * changes at the table doesn't disturb the loop. Without a table the lists are empty and the group
 * sends do nothing, but _SendToOnePlayer needs m_table to be set.
 */
#include "FrameworkSender.h"

std::vector<RefPtr<IUser>> CFrameworkSender::players() const
{
    std::vector<RefPtr<IUser>> found;
    // An empty cursor starts the walk; each call moves it to the next user until there is none.
    RefPtr<IUser> cursor;
    while (m_table && m_table->getNextPlayer(cursor))
        found.push_back(cursor);
    return found;
}

std::vector<RefPtr<IUser>> CFrameworkSender::lookers() const
{
    std::vector<RefPtr<IUser>> found;
    RefPtr<IUser> cursor;
    while (m_table && m_table->getNextSeeer(cursor))
        found.push_back(cursor);
    return found;
}

RefPtr<IUser> CFrameworkSender::GetPlayerUser(int16_t seat) const
{
    return m_table ? m_table->getPlayer(seat) : RefPtr<IUser>();
}

RefPtr<IUser> CFrameworkSender::GetPlayerUser(uint32_t brandID, uint32_t numberID) const
{
    for (const RefPtr<IUser>& user : players())
        if (user->getBrandID() == brandID && user->getNumberID() == numberID)
            return user;
    return {};
}

RefPtr<IUser> CFrameworkSender::GetLookerUser(uint32_t brandID, uint32_t numberID) const
{
    for (const RefPtr<IUser>& user : lookers())
        if (user->getBrandID() == brandID && user->getNumberID() == numberID)
            return user;
    return {};
}

// Works on a list of its own: a receiver may leave the table when he gets the message, and the
// others must get it all the same.
void CFrameworkSender::deliver(const std::vector<RefPtr<IUser>>& receivers, int16_t id,
                               const char* data, int16_t length)
{
    for (const RefPtr<IUser>& receiver : receivers)
        m_table->sendSocketMessage(receiver, id, data, length);
}

void CFrameworkSender::_SendToAllPlayer(int16_t id, const char* data, int16_t length)
{
    // Taken before the first delivery: a player who turned onlooker during it would otherwise get
    // the message twice.
    const auto watching = lookers();
    deliver(players(), id, data, length);
    deliver(watching, id, data, length);
}

void CFrameworkSender::_SendToAllPlaying(int16_t id, const char* data, int16_t length)
{
    deliver(players(), id, data, length);
}

void CFrameworkSender::_SendToAllLooker(int16_t id, const char* data, int16_t length)
{
    deliver(lookers(), id, data, length);
}

void CFrameworkSender::_SendToHisLooker(RefPtr<IUser> user, int16_t id, const char* data,
                                        int16_t length)
{
    auto watching = lookers();
    // What remains are onlookers at the user's own seat whose isClientEntered() is 2 or more.
    std::erase_if(watching, [&](const RefPtr<IUser>& looker) {
        return looker->isClientEntered() < 2 || looker->getSeat() != user->getSeat();
    });
    deliver(watching, id, data, length);
}

void CFrameworkSender::_SendToOnePlayer(RefPtr<IUser> user, int16_t id, const char* data,
                                        int16_t length)
{
    m_table->sendSocketMessage(user, id, data, length);
}

void CFrameworkSender::_SendToNoSelf(RefPtr<IUser> user, int16_t id, const char* data,
                                     int16_t length)
{
    const bool isLooker = user->getState() == USER_WATCHER;
    auto receivers = isLooker ? lookers() : players();
    const auto others = isLooker ? players() : lookers();
    // The user can only be in the list of his own kind, so the other list needs no such step. With
    // players A and B and onlooker C, a message that leaves out A goes to B, then C; one that
    // leaves out C goes to A, then B.
    std::erase(receivers, user);
    receivers.insert(receivers.end(), others.begin(), others.end());
    deliver(receivers, id, data, length);
}
