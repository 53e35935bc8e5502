/*
 * Tells users who enter a table where to log in to its video chat, and passes on the number by
 * which each player is found there. OnCreate reads the settings from the table's rule, while the
 * password is fetched from the host for each login message. Reported numbers stay in m_videoIDs
 * until they are cleared, so that whoever enters later gets those already known.
 */
#include "VideoChat.h"

#include "FrameworkLogic.h"

void CVideoChat::OnCreate(const std::string& rule)
{
    constexpr int32_t DEFAULT_PORT = 8906;
    m_isOn = m_table.GetLuaValue(rule, "IsVideoGame", "0") != "0";
    // The rule of the table comes first; the host's setting is the default.
    m_server = m_table.GetLuaValue(rule, "VideoSvrIP", hostValue("VideoSvrIP"));
    m_port = m_table.GetLuaValue(rule, "VideoSvrPort", DEFAULT_PORT);
    if (m_port < 1)
        m_port = DEFAULT_PORT;
}

void CVideoChat::OnUserEntered(RefPtr<IUser> user)
{
    if (!m_isOn || user->getState() == USER_WATCHER)
        return;
    SendVideoLogin(user);
    SendUserVideoID(user);
}

void CVideoChat::SendVideoLogin(RefPtr<IUser> user)
{
    // The host knows the password, and without one there is no video chat to log in to.
    const std::string password = hostValue("VideoSvrPassword");
    if (password.empty())
        return;
    msgVideoLoginData record;
    // Leaves four numbers in a row for a table: room 12, table 5 gives (1200 + 5) * 4 = 4820, and
    // seats 0 to 3 log in as 4820 to 4823. Tables stay apart while table numbers are below 100 and
    // seats below 4.
    record.videoRoom =
        (m_table.GetTable()->getRoomID() * 100 + m_table.GetTable()->getTableID()) * 4;
    record.port = m_port;
    setText(record.server, m_server);
    setText(record.loginName, std::to_string(record.videoRoom + user->getSeat()));
    setText(record.password, password);
    m_table.SendStreamPacket_OnePlayer(user, record);
}

void CVideoChat::OnMsgUserVideoID(RefPtr<IUser> user, const msgVideoID& record)
{
    // A player can report a number for himself alone; anything else is dropped without an answer.
    if (!m_isOn || user->getState() == USER_WATCHER || record.brandID != user->getBrandID() ||
        record.numberID != user->getNumberID())
        return;
    // A second report replaces the first.
    m_videoIDs[MakeUserID(record.brandID, record.numberID)] = record.videoID;
    m_table.SendStreamPacket_AllPlaying(record);
}

void CVideoChat::SendUserVideoID(RefPtr<IUser> to)
{
    for (const RefPtr<IUser>& player : m_table.players()) {
        const auto found = m_videoIDs.find(MakeUserID(player->getBrandID(), player->getNumberID()));
        if (found != m_videoIDs.end())
            m_table.SendStreamPacket_OnePlayer(to, msgVideoID{.brandID = player->getBrandID(),
                                                              .numberID = player->getNumberID(),
                                                              .videoID = found->second});
    }
}

void CVideoChat::ClearUserVideoID(RefPtr<IUser> user)
{
    m_videoIDs.erase(MakeUserID(user->getBrandID(), user->getNumberID()));
}

// A setting that the host keeps for all its tables; empty without one.
std::string CVideoChat::hostValue(const std::string& key) const
{
    const char* value = m_table.GetTable()->getStrValue(key);
    // A std::string must not be built from a null pointer.
    return value ? value : "";
}
