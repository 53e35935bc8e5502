#include "RoomPages.h"

#include "GameDataCache.h"
#include "HttpInvoke.h"
#include "ILobby.h"
#include "LayoutCommands.h"
#include "LobbyData.h"
#include "PanelBinders.h"
#include "PushButton.h"
#include "ScrollArrows.h"
#include "SysFunc.h"
#include "TickCount.h"

#include "Log.h"

#include <algorithm>
#include <memory>

namespace {

constexpr char kPageKey[] = "KW_DATA_ROOM_PAGE";
constexpr BYTE kWithoutRooms = 90; // the alpha of a tab that takes no touch

std::string tabKey(size_t page)
{
    return "KW_BTN_PANEL_" + std::to_string(page);
}

} // namespace

void RoomPages::create()
{
    createPages();
    askForPlayers();
    m_page = SysFunc::LoadIntData(kPageKey);
    if (m_page >= m_pages.size() || !m_pages[m_page].hasRooms()) {
        const auto first = std::ranges::find_if(m_pages, &Page::hasRooms);
        m_page = first == m_pages.end() ? 0 : first - m_pages.begin();
    }
    if (auto* tab = m_layout.find<uiPushButton>(tabKey(m_page)))
        tab->SetCheck(TRUE, TRUE);
    OnBtnRoomPage(tabKey(m_page));
}

void RoomPages::update()
{
    constexpr uint32_t kEachMs = 60'000;
    if (!m_pages.empty() && GetTickCount() - m_askedAt >= kEachMs) {
        engine::log("Update ObtainRoomInfo");
        askForPlayers();
    }
    if (m_page < m_pages.size() && m_pages[m_page].panel)
        showArrowsAcross(m_layout, *m_pages[m_page].panel, "KW_BTN_ROOM_LEFT", "KW_BTN_ROOM_RIGHT");
}

// ---- Pages

// A layout has a panel for each page, or a single one for the first page. A panel that names a game
// shows its rooms beside those of the configured one.
void RoomPages::createPages()
{
    const auto panelOf = [this](size_t page) {
        auto* panel = m_layout.find<CCfgSitePanel>("KW_SITE_PANEL_" + std::to_string(page));
        return panel || page > 0 ? panel : m_layout.find<CCfgSitePanel>("KW_SITE_PANEL");
    };
    const std::string ownGame = configured<&LobbyData::GetDefKeyword>();
    std::vector<RoomInfoX> rooms;
    ILobby::CreateLobby()->GetRoomInfos(rooms);
    for (size_t i = 0; i < rooms.size(); ++i) {
        const auto page = static_cast<size_t>(std::max(rooms[i].area, 0));
        std::string game = ownGame;
        if (const CCfgSitePanel* panel = panelOf(page))
            panel->GetGameKey(game);
        if (rooms[i].keyword != game && rooms[i].keyword != ownGame)
            continue;
        m_pages.resize(std::max(m_pages.size(), page + 1));
        m_pages[page].rooms.push_back(static_cast<int>(i));
    }
    if (m_pages.empty())
        engine::logf(
            "none of the %zu rooms in the list is for the KEYWORD of LobbyData.json, \"%s\"",
            rooms.size(), ownGame.c_str());
    for (size_t page = 0; page < m_pages.size(); ++page) {
        m_pages[page].panel = panelOf(page);
        fillTab(page);
        fillCards(m_pages[page], rooms);
    }
    for (size_t page = m_pages.size(); auto* tab = m_layout.find<uiPushButton>(tabKey(page));
         ++page) {
        tab->SetEnabled(FALSE);
        tab->SetRender(FALSE);
    }
    fitTray();
}

// The tray ends with the last tab. It stands in the middle, where the layout leaves room for that.
void RoomPages::fitTray()
{
    GUI* tray = m_layout.GetCfgGui("KW_SITE_TABS");
    const GUI* first = m_layout.GetCfgGui(tabKey(0));
    const GUI* last = m_layout.GetCfgGui(tabKey(std::max<size_t>(m_pages.size(), 1) - 1));
    if (!tray || !first || !last)
        return;
    const LONG width = first->GetStartPosX() + last->GetStartPosX() + last->GetGuiW();
    const LONG middle = (tray->GetParent()->GetGuiW() - width) / 2;
    tray->SetSize(width, tray->GetGuiH());
    tray->SetStartPos(std::max(tray->GetStartPosX(), middle), tray->GetStartPosY());
}

void RoomPages::fillTab(size_t page)
{
    auto* tab = m_layout.find<uiPushButton>(tabKey(page));
    if (!tab)
        return;
    tab->SetEnabled(m_pages[page].hasRooms());
    tab->SetAlpha(m_pages[page].hasRooms() ? 255 : kWithoutRooms, TRUE);
    // The room list may name a picture for the tab, which the lobby has downloaded. One that an
    // earlier list had named is still there.
    const auto isNamed = [page](const RoomCatalogue::RoomPage& named) {
        return named.area == static_cast<int>(page) && !named.url.empty();
    };
    if (std::ranges::none_of(GameDataCache::sharedCache()->roomPages(), isNamed))
        return;
    auto picture = std::make_unique<GUI>();
    if (!picture->FromTextureEx("rpgbtnpic", (tabKey(page) + ".png").c_str(), nullptr, nullptr))
        return;
    picture->SetCapture(FALSE);
    picture->SetAlpha(tab->GetAlpha(), TRUE);
    tab->AppendChild(picture.get(), 0, 0);
    picture.release()->SetReference(tab, HOR_CENTER_CENTER, VER_CENTER_CENTER, {});
}

void RoomPages::OnBtnRoomPage(const std::string& tab)
{
    for (size_t page = 0; page < m_pages.size(); ++page) {
        if (tabKey(page) != tab)
            continue;
        m_page = page;
        SysFunc::SaveIntData(kPageKey, static_cast<int>(page));
        for (const Page& other : m_pages)
            if (other.panel) {
                const bool isShown = &other == &m_pages[page];
                other.panel->SetRender(isShown);
                other.panel->ShowSignGuis(isShown);
            }
        // The list lies in front of all tabs but its own.
        for (const std::string& top : {std::string("KW_SITE_PANEL_BACK"), tab})
            if (GUI* control = m_layout.GetCfgGui(top))
                control->BringToTop();
    }
}

// ---- Cards

void RoomPages::fillCards(const Page& page, const std::vector<RoomInfoX>& rooms)
{
    if (!page.panel || page.rooms.empty())
        return;
    page.panel->SetRoomCount(static_cast<UINT>(page.rooms.size()));
    for (UINT card = 0; card < page.rooms.size(); ++card) {
        const RoomInfoX& room = rooms[page.rooms[card]];
        const std::pair<uiBMText*, std::string> texts[] = {
            {page.panel->GetTextCaption(card), room.roomName},
            {page.panel->GetTextName(card), room.caption},
            {page.panel->GetTextInfo(card), "..."}};
        for (const auto& [control, text] : texts)
            if (control)
                control->SetText(text.c_str(), 0);
        page.panel->ArrangeButton(card);
    }
    page.panel->CentreEntries();
}

void RoomPages::askForPlayers()
{
    m_askedAt = GetTickCount();
    HttpInvoke::ObtainRoomInfo();
}

int RoomPages::OnRoomInfo(int index)
{
    for (const Page& page : m_pages) {
        const auto found = std::ranges::find(page.rooms, index);
        if (found == page.rooms.end())
            continue;
        RoomInfoX room;
        if (!page.panel)
            return 0;
        if (!ILobby::CreateLobby()->GetRoomInfo(index, room) || room.playerCount < 0)
            return 1; // the service has left this one out
        const auto card = static_cast<UINT>(found - page.rooms.begin());
        if (uiBMText* players = page.panel->GetTextInfo(card))
            players->SetText(("(" + std::to_string(room.playerCount) + " 人)").c_str(), 0);
        if (GUI* full = page.panel->GetMaxLogo(card))
            full->SetRender(room.playerCount >= room.maxPlayers);
        page.panel->ArrangeButton(card);
    }
    return 1;
}

std::optional<int16_t> RoomPages::roomAt(const std::string& panel, int card) const
{
    const auto* touched = m_layout.find<uiSitePanel>(panel);
    const auto page = std::ranges::find(m_pages, touched, &Page::panel);
    if (!touched || page == m_pages.end() || card < 0 || card >= std::ssize(page->rooms))
        return {};
    return static_cast<int16_t>(page->rooms[card]);
}
