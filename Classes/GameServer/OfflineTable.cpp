/*
 * Keeps the users of one in-process table and stands between them and the game logic. The owner
 * calls CreateTable first, then InsertPlayer and LogicEnterPlayer for a user, and afterwards
 * passes on his messages and the timer. The logic can call back into the look-ups and reports
 * while such a call is still running. Its game reports move users between USER_SEATED and
 * USER_PLAYING, and its tallies change their books.
 */
#include "OfflineTable.h"

#include "BaseFunc.h"
#include "IConsoleServer.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace {

// The 1 has no quotes because getLuaIntValue hands a value on as it stands.
const std::string SHOW_START = "startbtn=1";

// True for USER_SEATED and USER_PLAYING. A user who is inserted but still outside is passed over
// by the walks and the count, although getUser and getPlayer do find him.
bool isSeated(const IUser* user)
{
    return user->getState() != USER_OUTSIDE && user->getState() != USER_WATCHER;
}

std::string_view nextPiece(std::string_view& text, char separator)
{
    const std::size_t end = text.find(separator);
    const std::string_view piece = text.substr(0, end);
    // Without a separator the rest is the piece and text becomes empty, which ends the loop in
    // findValue. There npos + 1 would be 0 and take nothing off.
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    return piece;
}

// Of the form key=value;key=value. What follows a second "=" doesn't count.
std::string_view findValue(std::string_view text, std::string_view key)
{
    while (!text.empty()) {
        std::string_view item = nextPiece(text, ';');
        // The first call cuts the key off item, the second takes the value from what is left. An
        // item without "=" is skipped, so a bare key is not taken for an empty value.
        if (item.find('=') != item.npos && nextPiece(item, '=') == key)
            return nextPiece(item, '=');
    }
    // A missing key and an empty value look the same to the caller.
    return {};
}

} // namespace

CPlayer::CPlayer(uint32_t numberID, int16_t seat, const std::string& nickName)
    : m_numberID(numberID), m_seat(seat), m_sex(seat % 2 == 0 ? '1' : '0'), m_nickName(nickName)
{
}

void CPlayer::Book(const TALLY& tally)
{
    // The fee comes off a win and a loss alike: score 8 with fee 1 adds 7, score -8 with fee 1
    // takes 9.
    m_books->score += tally.score - tally.fee;
    ++m_books->games.at(tally.result);
}

CCTable::~CCTable() = default;

bool CCTable::CreateTable(std::unique_ptr<IGameLogic> logic, const std::string& rule)
{
    // Deletes the earlier logic, also when the new one is null. The member is set before onCreate
    // because the logic may call this table from there.
    m_logic = std::move(logic);
    if (!m_logic)
        return false;
    m_logic->onCreate(this, rule);
    return true;
}

bool CCTable::InsertPlayer(RefPtr<CPlayer> player, bool isContinue)
{
    if (find(player) != m_users.end())
        return false;
    player->SetContinue(isContinue);
    m_users.push_back(player);
    return true;
}

bool CCTable::LogicEnterPlayer(RefPtr<CPlayer> player)
{
    if (!m_logic)
        return true;
    const bool isWatcher = player->getState() == USER_WATCHER;
    const bool isNewPlayer = !isWatcher && !player->isContinue();
    const int16_t seat = player->getSeat();
    std::string reason;
    // A watcher and a new player are tested differently, and a returning player not at all. The
    // state must therefore be set before this call if he is to come in as a watcher.
    if ((isWatcher && !m_logic->onTestSeeerEnter(player.get(), seat, reason)) ||
        (isNewPlayer && !m_logic->onTestPlayerEnter(player.get(), seat, false, reason))) {
        std::erase(m_users, player);
        return false;
    }
    m_logic->onUserEntered(player.get(), player->isContinue());
    if (isNewPlayer)
        m_logic->onReciveServerCommand(player.get(), COMMAND_SHOW_START, SHOW_START);
    return true;
}

void CCTable::AutoStart(RefPtr<CPlayer> player)
{
    if (m_logic)
        m_logic->onReciveServerCommand(player.get(), COMMAND_ROBOT_READY, SHOW_START);
}

void CCTable::ProcessPackage(RefPtr<CPlayer> player, int id, const char* data, int length)
{
    if (m_logic)
        m_logic->onSocketMessage(player.get(), static_cast<int16_t>(id), data,
                                 static_cast<uint16_t>(length));
}

void CCTable::OnTimer()
{
    if (m_logic)
        m_logic->OnTimer();
}

int16_t CCTable::getChairs() const
{
    return static_cast<int16_t>(IConsoleServer::GetMaxPlayerCount());
}

int32_t CCTable::getLuaIntValue(const std::string& text, const std::string& key)
{
    return CBaseFunc::ston(std::string(findValue(text, key)));
}

std::string CCTable::getLuaStrValue(const std::string& text, const std::string& key)
{
    std::string_view value = findValue(text, key);
    // A lone quote both starts and ends the value, so the size check leaves it as it is. 'abc'
    // becomes abc, and '' becomes empty.
    if (value.size() > 1 && value.starts_with('\'') && value.ends_with('\''))
        value = value.substr(1, value.size() - 2);
    return std::string(value);
}

CCTable::Users::const_iterator CCTable::find(const IUser* user) const
{
    return std::find_if(m_users.begin(), m_users.end(),
                        [&](const auto& player) { return player.get() == user; });
}

RefPtr<IUser> CCTable::getUser(uint32_t brand, uint32_t number)
{
    for (const RefPtr<CPlayer>& player : m_users)
        if (player->getState() != USER_WATCHER && player->getBrandID() == brand &&
            player->getNumberID() == number)
            return player.get();
    return {};
}

RefPtr<IUser> CCTable::getPlayer(int16_t seat)
{
    for (const RefPtr<CPlayer>& player : m_users)
        if (player->getState() != USER_WATCHER && player->getSeat() == seat)
            return player.get();
    return {};
}

// Nothing follows a user who has left the table meanwhile.
template <class Test> bool CCTable::nextUser(RefPtr<IUser>& cursor, Test isWanted) const
{
    auto next = m_users.begin();
    // The cursor's place is looked up again at each step, so users may come or go between two
    // steps. With a player, a watcher and a player in the list, the player walk gives the first,
    // then the third, then false.
    if (cursor) {
        next = find(cursor);
        if (next == m_users.end())
            return false;
        ++next;
    }
    next = std::find_if(next, m_users.end(), isWanted);
    if (next == m_users.end())
        return false;
    cursor = next->get();
    return true;
}

bool CCTable::getNextPlayer(RefPtr<IUser>& cursor)
{
    return nextUser(cursor, [](const auto& user) { return isSeated(user); });
}

bool CCTable::getNextSeeer(RefPtr<IUser>& cursor)
{
    return nextUser(cursor, [](const auto& user) { return user->getState() == USER_WATCHER; });
}

int32_t CCTable::getPlayerCount()
{
    return static_cast<int32_t>(std::count_if(m_users.begin(), m_users.end(),
                                              [](const auto& user) { return isSeated(user); }));
}

bool CCTable::reportGameStart(long long*)
{
    // Watchers and users still outside keep their state, and so reportGameEnd passes them over
    // later.
    for (const RefPtr<CPlayer>& player : m_users)
        if (player->getState() == USER_SEATED)
            player->SetStatus(USER_PLAYING);
    return true;
}

void CCTable::book(const TALLY& tally)
{
    // A tally is matched by account, not by seat, so numbers must differ within a table. One that
    // fits nobody is dropped.
    for (const RefPtr<CPlayer>& player : m_users)
        if (player->getBrandID() == tally.brandID && player->getNumberID() == tally.numberID)
            player->Book(tally);
}

bool CCTable::reportPlayerEnd(RefPtr<IUser>, TALLY* tally)
{
    book(*tally);
    return true;
}

bool CCTable::reportGameEnd(TALLY* tallies, int count)
{
    std::for_each(tallies, tallies + count, [this](const TALLY& tally) { book(tally); });
    // The commands below run the game logic, which may remove users from m_users inside the loop.
    // The copy keeps the loop valid and the users alive.
    const Users users = m_users;
    for (const RefPtr<CPlayer>& player : users) {
        if (player->getState() != USER_PLAYING)
            continue;
        // He must be seated again before the logic hears of him, since reportGameStart picks up
        // seated users and may be called from inside the command.
        player->SetStatus(USER_SEATED);
        if (player->isRobot())
            AutoStart(player);
        else if (m_logic)
            m_logic->onReciveServerCommand(player.get(), COMMAND_SHOW_START, SHOW_START);
    }
    return true;
}

bool CCTable::reqRemoveUser(RefPtr<IUser> user, int reason, int detail)
{
    // The logic is told first, while getUser and getPlayer can still find him.
    if (m_logic)
        m_logic->onUserWillLeave(user, reason, detail);
    std::erase(m_users, user);
    return true;
}

bool CCTable::xChangePlayerSeat(RefPtr<IUser> one, RefPtr<IUser> other)
{
    const auto first = find(one);
    const auto second = find(other);
    if (first == m_users.end() || second == m_users.end())
        return false;
    const int16_t seat = one->getSeat();
    (*first)->SetSeat(other->getSeat());
    (*second)->SetSeat(seat);
    return true;
}

int32_t CCTable::userFilterChatMsg(RefPtr<IUser> user, char* text, int16_t)
{
    if (text && m_logic)
        m_logic->onReciveServerCommand(user, COMMAND_MESSAGE, text);
    return 0;
}
