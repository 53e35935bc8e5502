#pragma once

#include <string>
#include <vector>

// What the lobby asks of the screens' navigator.
namespace scenecalls {

// An account source of "SceneData.xml". Its kind is 101, 102, ... in the order of the file.
struct ExtraArea
{
    int userType = 0;
    std::string areaId;
};

std::vector<ExtraArea> extraAreas();

// In place of the current screen. The room list then reconnects the room session.
void showRoomList();

} // namespace scenecalls
