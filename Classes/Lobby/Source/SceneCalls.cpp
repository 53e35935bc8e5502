#include "SceneCalls.h"

// There is no navigator yet: its calls belong here when there is.
namespace scenecalls {

std::vector<ExtraArea> extraAreas()
{
    return {};
}

void showRoomList() {}

} // namespace scenecalls
