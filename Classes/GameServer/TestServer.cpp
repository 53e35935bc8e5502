#include "TestServer.h"

#include "BaseFunc.h"
#include "FrameworkPlayer.h"
#include "IConsoleServer.h"
#include "ServerText.h"
#include "TableClock.h"

#include <algorithm>
#include <map>
#include <utility>

namespace {

// Every call into the table holds it too, so it is deleted only when the last call has returned.
std::shared_ptr<CTestServer> s_host;

// By the player's number. They outlast the table: who leaves it finds them when he comes back.
std::map<uint32_t, std::shared_ptr<PlayerBooks>> s_books;

// Who leaves his hand to this table finds it played as a robot would, and without delay. Nobody
// opens the hand of who is only late.
constexpr const char* TRUST_RULE =
    ";TimeTrust='1';ClaimForLate='0';PlayerAutoOutAIPlayProp='1000';"
    "PlayerAutoOutAutoChowProp='1000';PlayerAutoOutAutoPungProp='1000';"
    "PlayerAutoOutAutoKongProp='1000';PlayerAutoOutAutoMakeMahjongProp='1000'";

} // namespace

IConsoleClient* IConsoleClient::CreateConsoleClient(IConsoleSender* sender, int seat, bool robot,
                                                    bool keep)
{
    if (s_host && !keep)
        std::exchange(s_host, nullptr)->ReleaseConsoles();
    if (!s_host) {
        s_host = std::make_shared<CTestServer>();
        std::string rule;
        IConsoleServer::GetGameRule(rule);
        s_host->CreateTable(IConsoleServer::CreateGameLogic(), rule + TRUST_RULE);
    }
    return s_host->CreateConsole(sender, static_cast<int16_t>(seat), robot);
}

void IConsoleClient::ReleaseConsoleClient(IConsoleClient* console)
{
    // A window may outlive its table. It must not end the next one.
    if (s_host && s_host->hasConsole(console))
        std::exchange(s_host, nullptr)->ForgetConsoles();
    delete console;
}

void CConsoleClient::UserEnter(bool noRobots)
{
    const auto host = m_host.lock();
    const RefPtr<CPlayer> player = m_player;
    if (!host)
        return;
    if (!noRobots)
        host->EnterRobots();
    if (player) {
        player->SetContinue(false);
        host->EnterPlayer(player);
    }
}

int32_t CConsoleClient::GetMyNumID() const
{
    return m_player ? m_player->getNumberID() : CTestServer::FIRST_NUMBER;
}

int CConsoleClient::ReceiveMessage(int id, const char* data, int length)
{
    const auto host = m_host.lock();
    if (host && m_player)
        host->ProcessPackage(m_player, id, data, length);
    return 0;
}

// A table that nobody ticks, because the game sleeps, stands still.
void CConsoleClient::OnTimer()
{
    const auto host = m_host.lock();
    if (!host || !m_player || m_player->getSeat() != 0)
        return;
    passTableSecond();
    host->OnTimer();
}

int CConsoleClient::SendMsg(int id, const char* data, int length)
{
    if (m_sender)
        m_sender->SendMsg(id, data, length);
    return 0;
}

CConsoleClient* CTestServer::CreateConsole(IConsoleSender* sender, int16_t seat, bool robot)
{
    m_consoles.push_back(new CConsoleClient(sender, weak_from_this(), MakeOnePlayer(seat, robot)));
    return m_consoles.back();
}

bool CTestServer::hasConsole(const IConsoleClient* console) const
{
    return std::find(m_consoles.begin(), m_consoles.end(), console) != m_consoles.end();
}

void CTestServer::ForgetConsoles()
{
    m_consoles.clear();
}

void CTestServer::ReleaseConsoles()
{
    for (CConsoleClient* console : std::exchange(m_consoles, {})) {
        if (IConsoleSender* sender = console->GetConsoleSender())
            sender->SetConsole(nullptr);
        delete console;
    }
}

RefPtr<CPlayer> CTestServer::MakeOnePlayer(int16_t seat, bool robot)
{
    const auto place = std::find(m_players.begin(), m_players.end(), nullptr);
    if (place == m_players.end())
        return {};
    *place = new CPlayer(FIRST_NUMBER + static_cast<uint32_t>(place - m_players.begin()), seat,
                         toServerText(GetFormatString("玩家%d号", seat)));
    std::shared_ptr<PlayerBooks>& books = s_books[(*place)->getNumberID()];
    if (!books)
        books = std::make_shared<PlayerBooks>();
    (*place)->SetBooks(books);
    InsertPlayer(*place, false);
    (*place)->SetStatus(USER_SEATED);
    (*place)->SetRobot(robot);
    return *place;
}

void CTestServer::EnterRobots()
{
    for (int16_t seat = 1; seat < getChairs(); ++seat)
        if (!getPlayer(seat))
            if (const RefPtr<CPlayer> robot = MakeOnePlayer(seat, true))
                EnterPlayer(robot);
}

void CTestServer::EnterPlayer(RefPtr<CPlayer> player)
{
    if (getPlayer(player->getSeat()) == player.get())
        LogicEnterPlayer(player);
    if (player->isRobot())
        AutoStart(player);
}

// Users without a window, such as robots, get no messages.
int32_t CTestServer::sendSocketMessage(RefPtr<IUser> user, int16_t id, const char* data,
                                       int16_t length)
{
    const auto found = std::find_if(m_consoles.begin(), m_consoles.end(),
                                    [&](auto* console) { return console->player() == user.get(); });
    if (found != m_consoles.end() && getPlayer(user->getSeat()) == user)
        (*found)->SendMsg(id, data, length);
    return 0;
}
