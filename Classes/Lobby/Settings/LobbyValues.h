#pragma once

#include <cstdint>
#include <map>
#include <string>

// What the lobby tells the screens about players, tables, rooms, products and notices. Copies:
// they stay as they are when the lobby learns something new. Texts are UTF-8.

struct PlayerInfoX
{
    std::string name;
    int16_t state = 0;
    uint32_t face = 0; // the number of the face picture
    char sex = '1';
    int64_t points = 0;
    uint32_t areaId = 0;
    uint32_t numberId = 0;
    int32_t wins = 0;
    int32_t losses = 0;
    int32_t draws = 0;
    int32_t escapes = 0;
};

struct TableInfoX
{
    uint32_t status = 0;
};

struct ProductInfoX
{
    std::string description;
    std::string name;
    double price = 0;
    std::string priceText;
    std::string productId;
};

struct RoomInfoX
{
    std::string roomName;
    std::string caption;
    std::string keyword; // of the room's area
    int32_t playerCount = 0;
    int32_t maxPlayers = 0;
    int32_t area = 0; // counted from 0 over the areas that have a keyword
    // Everything else that the room list says of the room, such as "id", "ip" and "port".
    std::map<std::string, std::string> attributes;
};

struct cfgActivity
{
    char url[256] = "";
    char name[128] = "";
    char time[128] = "";
};

struct cfgMatch
{
    char url[256] = "";
    char name[256] = "";
};

// The notice of a match on a TV box.
struct cfgTVMatch
{
    std::string title;
    std::string basescore;
    std::string orderscore;
    std::string winner1;
    std::string winner2;
    std::string winner3;
    std::string winner4;
    std::string url;
};
