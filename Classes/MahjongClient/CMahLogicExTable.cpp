/*
 * Shows what surrounds the hands: automatic play, the clock, the wall, the banker signs, the
 * action buttons, the players' plates and the scores. The methods read the game data and write to
 * controls that they look up by key. SetTrust is the one that also changes the game data, and it
 * works hand in hand with ShowActionPanel: it stores the flag first, and the panel then reads it
 * to decide whether buttons may appear. ShowMenFeng passes its work on to SetLaoZhuangNum and
 * SetCurrentBase.
 */
#include "CMahLogicEx.h"
#include "DelayObj.h"
#include "TurnClock.h"

// --- Around the tiles --------------------------------------------------------------------------

void CCMahLogicEx::SetTrust(bool trust)
{
    constexpr UINT kWarning = 5; // the last seconds, in which the clock ticks
    if (IsSelfLooker())
        return;
    // Read before settrust overwrites it, because the panel is touched only on a change.
    const bool wasTrusted = getmd()->istrust(GetMySeatNo());
    getmd()->settrust(GetMySeatNo(), trust);
    if (trust)
        ShowCombList(false);
    // The argument is true in both directions. ShowActionPanel reads the new flag, hides the
    // buttons when automatic play begins and offers them again when it ends. A repeated call with
    // the same value leaves the panel alone.
    if (trust != wasTrusted)
        ShowActionPanel(true);
    showTurn();
    if (auto* const clock = find<uiClock>("KW_MAH_CLOCK"))
        clock->SetEffectTime(trust ? 0 : kWarning);
    const bool isOn = trust && IsGameing();
    SetRender("KW_TRUST_PANEL", isOn);
    SetRender("KW_BTN_NOT_TRUST", isOn);
    SetEnabled("KW_BTN_TRUST", !trust && IsGameing());
}

void CCMahLogicEx::ShowClock(int16_t local, uint32_t seconds)
{
    // In the steps between STEP_NONE and STEP_PLAY_MAH the call is dropped.
    const int32_t step = getmd()->get_game_step_id();
    if (step == STEP_NONE || step >= STEP_PLAY_MAH)
        CCMahLogic::ShowClock(local, seconds);
}

void CCMahLogicEx::ClearTable()
{
    for (const char* key : {"KW_ACT_BTN_HU", "GAME_WALL_MAH_NUM", "GAME_WALL_MAH"})
        SetRender(key, false);
    hints().hideGuides();
    CCMahLogic::ClearTable();
}

// One short strip stands for the whole wall: three stacks, with the opened tile in the middle and
// behind it the joker that follows from it.
void CCMahLogicEx::ShowWall(bool show)
{
    // Up to this step a call changes nothing, also one that hides.
    if (getmd()->get_game_step_id() <= STEP_THROW_CHIP3)
        return;
    if (!show) {
        SetRender("GAME_WALL_MAH", false);
        return;
    }
    std::vector<TWALLMAH> opens;
    getmd()->getopens(opens);
    const MahCode opened = opens.empty() ? MAH_HIDDEN : opens.front().mah;
    MahList jokers;
    getmd()->getjokers(jokers);
    const MahCode joker = jokers.empty() ? 0 : jokers.front();
    // The six entries are three stacks of two: hidden and hidden, hidden and opened, hidden and
    // joker. Before a tile is opened, a hidden one takes its place.
    SetMahWalls("GAME_WALL_MAH", tiles().MAHS_MAHCS({MAH_HIDDEN, MAH_HIDDEN, MAH_HIDDEN, opened,
                                                     MAH_HIDDEN, joker}));

    // From the last draw on the wall has only the tiles that nobody draws.
    const CMahDataEx& data = *getmdx();
    const int left = data.isLastDraw() ? data.get_drawn_cnt() : data.countwalls();
    SetNumberUI("WALL_MAH_NUM", left, false, 0);
    for (const char* key : {"GAME_WALL_MAH", "WALL_MAH_NUM", "GAME_WALL_X", "GAME_WALL_MAH_NUM"})
        Show(key);
}

void CCMahLogicEx::ShowMenFeng(bool show)
{
    for (const int16_t position : positions(get_max_player()))
        SetLaoZhuangNum(position, show);
    // Hiding works through the number: a base of 0 is below 1, so SetCurrentBase hides the text
    // although it is told to show it.
    SetCurrentBase(show ? getmd()->get_base_score() : 0, true);
}

void CCMahLogicEx::SetCurrentBase(int32_t base, bool show)
{
    if (base >= 1)
        SetText("GAME_BASE_TEXT", "底: " + std::to_string(base));
    Show("GAME_BASE_TEXT", show && base >= 1);
}

void CCMahLogicEx::SetLaoZhuangNum(int16_t local, bool show)
{
    constexpr int32_t kFrames[] = {0, 2, 1, 3}; // by the distance from the banker
    if (local < 0 || local >= get_max_player())
        return;
    const std::string key = "GAME_LAOZHUANG_" + std::to_string(local);
    const int banker = GetLocalBySeat(getmd()->getbanker());
    // The 4 keeps the remainder from going negative. With the banker at place 3, place 1 gives (1
    // - 3 + 4) % 4 = 2 and so frame 1, and place 0 gives 1 and so frame 2.
    SetGUIFrame(key, kFrames[(local - banker + 4) % 4]);
    Show(key, show);
}

// Places the buttons that are shown, from the left. The one to pass stands apart from the others.
// In automatic play the table answers, so there is nothing to choose.
void CCMahLogicEx::ShowActionPanel(bool show)
{
    constexpr LONG kGap = 6, kGapAfterPass = 40, kHeight = 182;
    CCMahLogic::ShowActionPanel(show && !getmd()->istrust(GetMySeatNo()));
    offersChanged();
    hints().endReplaceGuide();
    GUI* const panel = GetCfgGui("KW_ACT_PANEL");
    if (!panel || !panel->IsRender())
        return;
    const GUI* const pass = GetCfgGui("KW_ACT_BTN_CANCEL");
    LONG x = 0;
    for (GUI* button = panel->GetNextChild(nullptr); button; button = panel->GetNextChild(button))
        if (button->IsRender()) {
            button->SetStartPos(x, 0);
            // If the pass button comes first and is 100 wide, the next one starts at 100 + 6 + 40
            // = 146. Hidden buttons take no room.
            x += button->GetGuiW() + kGap + (button == pass ? kGapAfterPass : 0);
        }
    // The gap after the last button is taken off again. The size is set before Arrange places the
    // panel.
    panel->SetSize(x - kGap, kHeight);
    Arrange("KW_ACT_PANEL");
    if (const GUI* const replace = GetCfgGui("KW_ACT_BTN_REPLACE"); replace && replace->IsRender())
        hints().explainReplace(*replace);
}

void CCMahLogicEx::MovePlayerFace(bool playing)
{
    const std::string placeKey = playing ? "KW_PLAYER_REFFACE_" : "KW_PLAYER_REFFACE_ORI_";
    // The moves are collected first, so that one missing control leaves all the plates where they
    // are. Place 1, the own player, has no part in this.
    std::vector<std::pair<GUI*, POINT>> moves;
    for (const char* position : {"0", "2", "3"}) {
        GUI* const plate = GetCfgGui(std::string("PlayerFaceBack") + position);
        const GUI* const place = GetCfgGui(placeKey + position);
        if (!plate || !place)
            return;
        moves.emplace_back(plate, place->GetStartPos());
    }
    for (const auto& [plate, place] : moves)
        if (playing) {
            plate->AutoSlowDownMoveTo(place.x, place.y, 60, 0);
            // Puts the plate there even if something has stopped the move.
            DelayObj::pushDelayObj(plate, 70, DelayObj::MOVE, place.x, place.y);
        } else if (plate->GetStartPosX() != place.x)
            plate->SetStartPos(place);
}

void CCMahLogicEx::ShowHistory(bool show)
{
    SetText("GAME_TOTAL_NUM", "总输赢: " + std::to_string(m_nTotalScore));
    Show("GAME_TOTAL_NUM", show);
}

void CCMahLogicEx::ShowMyScore()
{
    if (const GCFW::IPLAYER* const player = GetPlayerBySeat(GetMySeatNo()))
        SetText("KW_MY_SCORE", "开心豆: " + std::to_string(player->getPlayTypeScore()));
}

bool CCMahLogicEx::CheckGUIInScene(GUI* control) const
{
    if (!control)
        return false;
    RECT window, seen;
    getfw()->GetWorldRectInScale(window);
    control->GetWorldRectInScale(seen);
    // In a window from 0 to 1000, a control from 950 to 1050 is held at 1000 - 100 = 900. One that
    // is wider than the window keeps its right edge inside, because the outer min decides.
    const LONG left =
        std::min(std::max(seen.left, window.left), window.right - (seen.right - seen.left));
    const LONG top =
        std::min(std::max(seen.top, window.top), window.bottom - (seen.bottom - seen.top));
    const POINT from = control->GetWorldPos();
    // Shifts the position by the distance between the wanted and the present rectangle, so it
    // needn't be the rectangle's own corner.
    control->SetWorldPos(from.x + left - seen.left, from.y + top - seen.top);
    return true;
}
