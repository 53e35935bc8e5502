#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class LayoutCommands;
class uiSitePanel;
struct RoomInfoX;

// The rooms of the lobby's list: a page with a tab for each area, a card for each room.
class RoomPages
{
public:
    explicit RoomPages(LayoutCommands& layout) : m_layout(layout) {}

    // Once the layout is built. Opens the page of the last time, while there are rooms on it.
    void create();
    // Each frame. Asks for the numbers of players once a minute.
    void update();

    // The lobby knows how many play in the room. 0 when its page has no panel.
    int OnRoomInfo(int room);
    // Opens the page of a tab.
    void OnBtnRoomPage(const std::string& tab);
    // The area of the open page.
    int area() const { return static_cast<int>(m_page); }
    // The lobby's number of the room on this card of the panel. Nothing for controls that are no
    // cards.
    std::optional<int16_t> roomAt(const std::string& panel, int card) const;

private:
    struct Page
    {
        std::vector<int> rooms; // the number of each in the lobby's list
        uiSitePanel* panel = nullptr;

        bool hasRooms() const { return panel && !rooms.empty(); }
    };

    void createPages();
    void fillTab(size_t page);
    void fitTray();
    void fillCards(const Page& page, const std::vector<RoomInfoX>& rooms);
    void askForPlayers();

    LayoutCommands& m_layout;
    std::vector<Page> m_pages; // by area
    size_t m_page = 0;
    uint32_t m_askedAt = 0; // milliseconds
};
