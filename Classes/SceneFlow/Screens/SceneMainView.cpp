/*
 * Hosts the table's windows and passes calls between them, the lobby and the scene. Packets and
 * chat from the lobby go to each window in turn; what a window sends goes straight to the lobby.
 * OnCreate makes the windows, and the scene's first onEnter starts the play: offline with
 * UserEnter, online with startOnLine, which takes the place at the lobby. Later entries only pass
 * OnEnter on.
 */
#include "SceneMainView.h"

#include "Accounts.h"
#include "BaseFunc.h"
#include "DataAcq.h"
#include "GameDataCache.h"
#include "ServerText.h"
#include "SysFunc.h"

#include <utility>

// ---- The root

BOOL uiMainView::OnCreate(LONG width, LONG height)
{
    // The mode with a window for each seat exists offline only. If the window can't be made the
    // list stays empty, and the loops over it do nothing.
    if (!ISceneFlow::isMutiConsole())
        add(m_isOnline ? IMainView::createOnLine(width, height)
                       : IMainView::createConsole(width, height));
    else if (!m_isOnline)
        addWindowsOfAllSeats(width, height);
    return TRUE;
}

IMainView* uiMainView::add(IMainView* window)
{
    if (!window)
        return nullptr;
    window->SetMainScene(this);
    m_windows.push_back(window);
    AppendChild(window->getMainView(), 0, 0);
    return window;
}

// A grid of small windows around one table.
void uiMainView::addWindowsOfAllSeats(LONG width, LONG height)
{
    IMainView* first = add(IMainView::createMutiConsole(width, height, 0));
    // The number of seats comes from a window, so the first one has to exist before the others can
    // be counted. Without it the count is 0 and no more are made.
    const int count = first ? first->GetMaxUser() : 0;
    for (int seat = 1; seat < count; ++seat)
        add(IMainView::createMutiConsole(width, height, seat));
    for (int seat = 0; seat < static_cast<int>(m_windows.size()); ++seat) {
        GUI* window = m_windows[seat]->getMainView();
        window->SetScale(0.5f);
        // Offsets of a quarter suit windows of half the size: at 800 x 480 seats 0 to 3 come to
        // (-200, -120), (200, -120), (-200, 120) and (200, 120).
        window->SetStartPos(seat % 2 == 0 ? -width / 4 : width / 4,
                            seat < 2 ? -height / 4 : height / 4);
    }
    // In a loop of its own, so that the windows of all seats are there before the first user
    // enters.
    for (IMainView* window : m_windows)
        window->UserEnter(true);
}

void uiMainView::startOnLine()
{
    uint32_t areaId = 0, numberId = 0;
    ILobby::CreateLobby()->GetUserID(areaId, numberId);
    for (IMainView* window : m_windows) {
        window->SetMainSender(this);
        window->SetSelfUserID(static_cast<int32_t>(areaId), static_cast<int32_t>(numberId));
    }
    // Last, so that a packet from the lobby finds windows that know their sender and their own id.
    m_place.take(this);
}

int uiMainView::Recv(int id, char* data, int length)
{
    for (IMainView* window : m_windows)
        window->Recv(id, data, length);
    return 0;
}

int uiMainView::OnPlayerLeaveEx()
{
    for (IMainView* window : m_windows)
        window->OnPlayerLeaveEx();
    return 0;
}

int uiMainView::OnPacketChatMsg(char* data, int length)
{
    for (IMainView* window : m_windows)
        window->OnPacketChatMsg(data, length);
    return 0;
}

int uiMainView::SendPacketClientToServer(int id, const char* data, int length)
{
    return ILobby::CreateLobby()->SendPacket(id, data, length);
}

int uiMainView::Send(char* data, int length)
{
    return ILobby::CreateLobby()->Send(data, length);
}

int uiMainView::ChangeSeat()
{
    return ILobby::CreateLobby()->ChangeSeat();
}

int uiMainView::EnableAccelerometer()
{
    m_scene.setAccelerometerEnabled(true);
    return 0;
}

// Logs in as the player did the last time, or as a guest.
int uiMainView::ReqConsoleToOnline()
{
    ILobby* lobby = ILobby::CreateLobby();
    std::string kindText, name, password;
    if (SysFunc::LoadStringData(accounts::kCurrentKind, kindText) &&
        SysFunc::LoadStringData(accounts::kTypedName, name)) {
        const auto kind = static_cast<ILobby::USERTYPE>(CBaseFunc::ston(kindText));
        name = toServerText(name);
        // A guest needs no password. Another kind logs in only with a stored password and a name
        // that isn't empty.
        if (kind == ILobby::USER_GUEST)
            lobby->Login(name, "", kind);
        else if (SysFunc::LoadStringData(accounts::kTypedPassword, password) && !name.empty())
            lobby->Login(name, password, kind);
    } else {
        lobby->Login("", "", ILobby::USER_GUEST);
    }
    ISceneFlow::goScene(SCENE_OFFLINE_TABLE, SCENE_LOGGING_IN, 0);
    return 0;
}

int uiMainView::ReqConsoleResetGame()
{
    ISceneFlow::goScene(SCENE_OFFLINE_TABLE, SCENE_OFFLINE_TABLE, 0);
    return 0;
}

// ---- The scene

void SceneMainView::onEnter()
{
    SceneCommon::onEnter();
    const std::vector<IMainView*>& windows = root()->windows();
    const bool begins = !std::exchange(m_hasBegun, true);
    // With several windows OnCreate has called UserEnter already, and an online table begins with
    // startOnLine below.
    if (begins && !m_isOnline && !ISceneFlow::isMutiConsole() && !windows.empty())
        windows.front()->UserEnter(false);
    for (IMainView* window : windows)
        window->OnEnter();
    SysFunc::RemoveLoadingView();
    DataAcq::add_dataacq(14, m_isOnline ? 3 : 1);
    // After the windows' OnEnter, so that they have been entered before the lobby can bring them
    // packets.
    if (begins && m_isOnline)
        root()->startOnLine();
}

void SceneMainView::onExit()
{
    SceneCommon::onExit();
    for (IMainView* window : root()->windows())
        window->OnExit();
    if (m_isOnline)
        cache().keepFigures();
}

void SceneMainView::OnBackKey()
{
    // The scene doesn't leave by itself: the windows decide what the key means during a game.
    for (IMainView* window : root()->windows())
        window->OnKeyBackClickedInGame();
}

void SceneMainView::onShake()
{
    for (IMainView* window : root()->windows())
        window->OnShake();
}
