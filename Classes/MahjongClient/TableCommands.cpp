#include "TableCommands.h"

GUI* TableCommands::GetCfgGui(const std::string& key)
{
    return {};
}
bool TableCommands::SetRender(const std::string& key, bool show, bool fade)
{
    return {};
}
bool TableCommands::ReStartAni(const std::string& key, int32_t repeat, int32_t step, bool silent)
{
    return {};
}
bool TableCommands::SetGUIFrame(const std::string& key, int32_t frame)
{
    return {};
}
bool TableCommands::SetChipAni(const std::string& key, const std::string& animation, int32_t repeat)
{
    return {};
}
bool TableCommands::SetSize(const std::string& key, int32_t width, int32_t height)
{
    return {};
}
bool TableCommands::GetSize(const std::string& key, int32_t& width, int32_t& height)
{
    return {};
}
bool TableCommands::SetStartPos(const std::string& key, int32_t x, int32_t y)
{
    return {};
}
bool TableCommands::GetStartPos(const std::string& key, int32_t& x, int32_t& y)
{
    return {};
}
bool TableCommands::Arrange(const std::string& key)
{
    return {};
}
bool TableCommands::ArrangeEx(const std::string& key)
{
    return {};
}
bool TableCommands::SetTVKeyFocus(const std::string& key)
{
    return {};
}
bool TableCommands::SetEnabled(const std::string& key, bool enabled)
{
    return {};
}
bool TableCommands::SetMovingText(const std::string& key, const std::string& text)
{
    return {};
}
bool TableCommands::SetNumberUI(const std::string& key, int32_t number, bool isSigned,
                                uint8_t group)
{
    return {};
}
bool TableCommands::SetClock(const std::string& key, int16_t local, uint32_t mark, uint32_t seconds)
{
    return {};
}
bool TableCommands::KillClock(const std::string& key, uint32_t value)
{
    return {};
}
bool TableCommands::SetScrollBarRange(const std::string& key, int32_t range, int32_t page,
                                      int32_t line)
{
    return {};
}
bool TableCommands::SetScrollBarPos(const std::string& key, int32_t position)
{
    return {};
}
int32_t TableCommands::GetScrollBarRange(const std::string& key)
{
    return {};
}
int32_t TableCommands::GetScrollBarPage(const std::string& key)
{
    return {};
}
int32_t TableCommands::GetScrollBarLine(const std::string& key)
{
    return {};
}
int32_t TableCommands::GetScrollBarPos(const std::string& key)
{
    return {};
}
bool TableCommands::SetPlayerMahs(const std::string& key, const std::vector<TCOMB_C>& combs,
                                  const std::vector<TMAH_C>& hand,
                                  const std::vector<TMAH_C>& single, uint8_t mode)
{
    return {};
}
bool TableCommands::RequestPlayerMahsData(
    const std::string& key, ClientInterface::EVENT::BASIC::EventRequestPlayerMahsData& record)
{
    return {};
}
bool TableCommands::SetOutMahs(const std::string& key, const std::vector<TMAH_C>& mahs,
                               uint8_t mode)
{
    return {};
}
bool TableCommands::SetHandMahs(const std::string& key, const std::vector<TMAH_C>& mahs)
{
    return {};
}
bool TableCommands::SetMahWalls(const std::string& key, const std::vector<TMAH_C>& mahs)
{
    return {};
}
bool TableCommands::SetShowingMah(const std::string& key, const TMAH_C& mah)
{
    return {};
}
bool TableCommands::FlyShowingMah(const std::string& key, const std::string& target, uint8_t mode)
{
    return {};
}
bool TableCommands::SetEnableOut(const std::string& key, bool enable)
{
    return {};
}
bool TableCommands::OutChosenMahs()
{
    return {};
}
bool TableCommands::SetClearCombList(const std::string& key)
{
    return {};
}
bool TableCommands::SetAddCombListItem(const std::string& key, const TCOMB_C& comb, uint32_t value)
{
    return {};
}
bool TableCommands::SetHintMahExist(const std::string& key, uint8_t mah, bool show, uint8_t view)
{
    return {};
}
bool TableCommands::SetHintMahAlready4(const std::string& key, const ALREADY4DATA& data,
                                       uint8_t view)
{
    return {};
}
bool TableCommands::SetText(const std::string& key, const std::string& text, uint32_t value)
{
    return {};
}
