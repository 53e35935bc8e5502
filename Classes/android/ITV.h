#pragma once

#include <string>

// The room that a TV box's own lobby hands over.
struct TVRoomData
{
    std::string roomName;
    int roomId = 0;
    std::string ip;
    int port = 0;
    int maxPlayer = 0;
    int tableCount = 0;
    int chairCount = 0;
    int tableStyle = 0;
    int playType = 0;
    int roomMode = 0;
    std::string roomRule;
};

class ITVListener
{
public:
    virtual ~ITVListener() = default;
    // The session has 16 bytes.
    virtual void onLoginData(int area, const char* userName, unsigned char* session) = 0;
    virtual void onRoomData(const TVRoomData& room) = 0;
};

// On a TV box another program logs the player in and starts the game with a room.
class ITV
{
public:
    static bool isTV();
    static void attachListener(ITVListener* listener);
};
