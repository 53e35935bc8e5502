#pragma once

#include <algorithm>
#include <string_view>

// What a table has a use for and a layout may leave out, by the beginnings of the keys.
inline constexpr std::string_view kOptionalControls[] = {
    "BtnRobot",
    "KW_ACT_BUFFER",
    "KW_BASE_SCORE",
    "KW_BTN_LEAVE_GAME",
    "KW_BTN_LOCAL_LAN",
    "KW_BTN_ROBOT",
    "KW_BTN_SPECF_",
    "KW_CHAT_PANEL_BTN_EMOTION",
    "KW_CHAT_PANEL_TEXT_CHAT_TO",
    "KW_CROP_CHAT_EMOTION",
    "KW_END_FLAG_BACK_",
    "KW_END_FLOWER_",
    "KW_END_MAH_",
    "KW_END_REFPANEL",
    "KW_MY_SCORE",
    "KW_PLAYER_REFFACE_",
    "KW_ROBOT_",
    "KW_SIGN_MOBILE_",
    "KW_SPECF_MAH",
    "KW_TITLE_BAR_BTN_CLOSE",
    "KW_TO_SPECF_",
    "KW_WAIT_SIGN_",
};

constexpr bool isOptionalControl(std::string_view key)
{
    return std::ranges::any_of(
        kOptionalControls, [=](std::string_view beginning) { return key.starts_with(beginning); });
}
