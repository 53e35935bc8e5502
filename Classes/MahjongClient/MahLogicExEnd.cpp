/*
 * Runs the end of a hand, from the result message until the end panel has gone. OnMsgResult stores
 * scores, names and the winning tile, then opens the panel at once or leaves that to the end of
 * the winner's animation. ShowEndPanel fills one row per seat from the stored data and collects
 * the marks in m_endFlags, which popEndFlags uses up as the panel comes in. MoveEndPanelII
 * remembers the direction, and OnEndPanelMoveFinish acts on it when the move is over.
 */
#include "MahLogicEx.h"

#include "FanTypes.h"
#include "GameArea.h"
#include "TextCtrl.h"

#include <algorithm>

namespace {

constexpr const char* kRowNames[] = {"自家", "下家", "对家", "上家"};

// The most that a seat can lose in a game, by play mode, and the badge that the panel shows for it.
// Some tables add ten points.
struct Cap
{
    int32_t playMode;
    int32_t points;
    int32_t badge;
};
// Within a play mode the limits lie at least 100 apart, so the ten extra points can't make one
// loss fit two entries.
constexpr Cap kCaps[] = {
    {2, 500, 0}, {2, 600, 0},  {2, 700, 1},  {2, 800, 2},
    {3, 800, 0}, {3, 1000, 0}, {3, 1200, 1}, {3, 1500, 2},
};

// What a seat has won, and what it has not.
constexpr DWORD kGold = 0xf3c765;
constexpr DWORD kMist = 0xa9c7b8;

// The marks in a seat's row. They are hidden at first; SetEndInfo shows those that fit the hand.
constexpr const char* kFlags[] = {
    "KW_END_FLAG_HU_",       "KW_END_FLAG_FQ_",        "KW_END_FLAG_CB_", "KW_END_FLAG_LJ_",
    "KW_END_FLAG_BACK_RED_", "KW_END_FLAG_BACK_GREY_", "KW_END_FLAG_LZ_",
};

} // namespace

int16_t CCMahLogicEx::EndSeatToLocal(int16_t seat) const
{
    const int16_t count = get_max_player();
    // Local places begin with the player before, rows with the own player: local 1 becomes row 0,
    // and local 0 becomes row 3 of four.
    return (GetLocalBySeat(seat) + count - 1) % count;
}

std::string CCMahLogicEx::endKey(const char* prefix, int16_t seat) const
{
    return prefix + std::to_string(EndSeatToLocal(seat));
}

// The winner with the highest seat number, -1 for a drawn hand.
int16_t CCMahLogicEx::lastWinner() const
{
    int16_t seat = get_max_player() - 1;
    while (seat >= 0 && !getmd()->get_hu_idx(seat))
        --seat;
    return seat;
}

void CCMahLogicEx::OnMsgResult(const msgResult& message)
{
    for (int16_t seat = 0; seat < get_max_player(); ++seat) {
        GetNickName(seat, m_strEndNickName[EndSeatToLocal(seat)]);
        // The score must be stored before showCap, which reads it back.
        getmd()->set_win_lost(seat, static_cast<int32_t>(message.scores[seat]));
        showCap(seat);
    }
    // A watcher has no score of his own to add.
    if (!IsSelfLooker())
        m_nTotalScore += getmd()->get_win_lost(GetMySeatNo());
    ShowHistory(true);
    SetHuDanFang(message.winTile);

    const int16_t winner = lastWinner();
    getfw()->PlayEffect(winner < 0 ? "Game.snd_Drawn" : "Game.snd_Face", FALSE);
    // The end of the winner's animation opens the panel.
    const bool isCelebrated = winner >= 0 && effects().celebrate(GetLocalBySeat(winner));
    SetEndState(isCelebrated ? END_CELEBRATING : END_IDLE);
    // No panel yet in this case, only a note that the start button is due once the panel has come
    // and gone.
    if (isCelebrated)
        SetWillShowBtnStart(true);
    else
        ShowEndPanel(true);
}

void CCMahLogicEx::showCap(int16_t seat)
{
    // Widened before the sign is changed, so even the lowest 32-bit score can't overflow. A win
    // turns negative and fits no entry. In play mode 2 a score of -710 gives 710, which fits 700
    // and badge 1.
    const int64_t lost = -int64_t{getmd()->get_win_lost(seat)};
    const auto cap = std::find_if(std::begin(kCaps), std::end(kCaps), [&](const Cap& each) {
        return each.playMode == getmdx()->play_mode &&
               (lost == each.points || lost == each.points + 10);
    });
    const std::string key = endKey("KW_END_DING_", seat);
    if (cap != std::end(kCaps))
        SetGUIFrame(key, cap->badge);
    // Set in both cases, so that a badge from an earlier hand disappears.
    SetRender(key, cap != std::end(kCaps));
}

// --- The panel ---------------------------------------------------------------------------------

// Shows only what was stored when the hand ended. The table has gone on since then.
void CCMahLogicEx::ShowEndPanel(bool show)
{
    if (!show) {
        SetRender("KW_END_PANEL", false);
        return;
    }
    m_endFlags.clear();
    for (int16_t seat = 0; seat < get_max_player(); ++seat) {
        for (const char* flag : kFlags)
            SetRender(endKey(flag, seat), false);
        SetRender(endKey("KW_END_PLAYER_BACK_", seat), true);
        SetRender(endKey("KW_END_PLAYER_", seat), true);
        SetRender(endKey("KW_END_ZHUANG_", seat), seat == getmd()->getbanker());
    }

    const int16_t winner = lastWinner();
    // After a drawn hand the list of fans starts with seat 0.
    SetFanInfo(std::max<int16_t>(winner, 0));
    // Needs a loop of its own after the hiding: SetEndInfo also marks the rows of other seats, and
    // hiding a later row would wipe those marks out.
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        SetEndInfo(seat);
    if (winner < 0) {
        SetRender("KW_END_FLAG_BACK_RED_0", true);
        m_endFlags.push_back("KW_END_FLAG_LJ_0");
    }
    SetEndResult();
    SetRender("KW_END_PANEL", true);
    // Comes last, because the collected marks are set falling from here.
    MoveEndPanelII(0);
}

void CCMahLogicEx::SetEndInfo(int16_t seat)
{
    SetRender(endKey("KW_END_FLAG_", seat), true);
    if (seat == getmd()->getbanker()) {
        const std::string key = endKey("KW_END_FLAG_LZ_", seat);
        // Three frames exist for the count: 1 gives frame 0, and 3 or more gives frame 2.
        SetGUIFrame(key, std::clamp(getmd()->get_lao_zhuang(), 1, 3) - 1);
        SetRender(key, true);
    }

    std::vector<TFANCNT> fans;
    getmd()->get_hu_fancnts(seat, fans);
    const bool isLastDraw = std::any_of(fans.begin(), fans.end(), [](const TFANCNT& fan) {
        return fan.id == _IsSDFanTypeHaiDiLaoYue::ID;
    });
    // This fan overrides the stored type, so such a hand is shown as self-drawn and no discarder
    // is marked.
    const uint8_t type = isLastDraw ? uint8_t(HU_SELF_DRAWN) : getmd()->get_hu_type(seat);
    // A seat that hasn't won ends here; marks in its row can still come from a winner's turn.
    if (type != HU_SELF_DRAWN && type != HU_ON_DISCARD && type != HU_ROBBED_KONG)
        return;
    addEndFlag("KW_END_FLAG_HU_", seat);
    if (type != HU_SELF_DRAWN) {
        const int16_t giver = getmd()->getdiscard(seat);
        SetGUIFrame(endKey("KW_END_FLAG_FQ_", giver), 1);
        addEndFlag("KW_END_FLAG_FQ_", giver);
    }
    getmdx()->findChengbao(seat);
    std::vector<int16_t> liable;
    getmd()->getcbseats(seat, liable);
    for (const int16_t payer : liable)
        addEndFlag("KW_END_FLAG_CB_", payer);
}

void CCMahLogicEx::addEndFlag(const char* prefix, int16_t seat)
{
    // The grey back shows at once, while the mark itself waits in the list for its turn to fall.
    SetRender(endKey("KW_END_FLAG_BACK_GREY_", seat), true);
    const std::string key = endKey(prefix, seat);
    // Two winners on one discard mark its player only once.
    if (std::find(m_endFlags.begin(), m_endFlags.end(), key) == m_endFlags.end())
        m_endFlags.push_back(key);
}

TPLAYERMAHDATA CCMahLogicEx::standing(TPLAYERMAHDATA player)
{
    // Works on a copy, so the stored hand keeps its groups. Kinds of group outside the condition
    // give their tiles back to the hand.
    std::vector<TCOMB> melds;
    for (const TCOMB& comb : player.combs)
        if (comb.flag <= COMB_TKONG || comb.flag == COMB_LKONG)
            melds.push_back(comb);
        else
            addmahs(player.hands, comb.mahs);
    player.combs = melds;
    return player;
}

// The winning tile lies apart from the hand.
void CCMahLogicEx::SetEndMahs(int16_t seat)
{
    TPLAYERMAHDATA player;
    getmd()->get_player_data(seat, player);
    player = standing(player);
    // Must follow standing(), since the winning tile may have lain in one of the groups. If the
    // hand doesn't hold it, nothing is set apart.
    if (player.hu_idx && delmah(player.hands, m_nHuDanFang))
        player.danfang.push_back(m_nHuDanFang);
    tiles().ShowPlayerMahs(endKey("KW_END_MAH_", seat), player.combs, player.hands, player.danfang);
    tiles().ShowOutMahs(endKey("KW_END_FLOWER_", seat), player.flowers);
}

void CCMahLogicEx::SetEndResult()
{
    for (int16_t seat = 0; seat < get_max_player(); ++seat) {
        const int16_t row = EndSeatToLocal(seat);
        const int32_t points = getmd()->get_win_lost(seat);
        const std::string score = endKey("KW_END_SCORE_", seat);
        SetText(score, std::to_string(points));
        if (auto* const text = find<uiTextCtrl>(score))
            text->SetTextColor(points > 0 ? kGold : kMist);
        // The name comes from the copy made with the result, so it is right even when the player
        // has left. The face needs the player himself and otherwise keeps its last frame.
        SetText(endKey("KW_END_NAME_", seat),
                std::string(kRowNames[row]) + "：" + m_strEndNickName[row]);
        if (const GCFW::IPLAYER* const player = GetPlayerBySeat(seat))
            SetGUIFrame(endKey("KW_END_FACE_", seat), player->IsMale());
    }
}

// --- In and out --------------------------------------------------------------------------------

void CCMahLogicEx::MoveEndPanelII(int direction)
{
    // Kept for OnEndPanelMoveFinish, which has to know which way the panel went.
    m_nEndPanelMove = direction;
    if (direction == 0)
        bringEndPanel();
    else if (direction == 1)
        takeEndPanel();
}

void CCMahLogicEx::bringEndPanel()
{
    if (GUI* const panel = GetCfgGui("KW_END_PANEL")) {
        const GUI* const place = GetCfgGui("KW_END_REFPANEL");
        // Without the reference control the panel's own start position serves.
        const POINT to = (place ? place : panel)->GetStartPos();
        panel->SetStartPos(to);
        // The panel is already in its place. It moves all the same, because others wait for the end
        // of its move.
        panel->AutoMoveTo(to.x, to.y, 1, 0);
    }
    popEndFlags();
    m_existGuide.hide();
    m_already4Guide.hide();
    SetRender("KW_ACT_PANEL", false);
    isOnEndPanel = true;
}

// The marks fall onto the panel, one after the other.
void CCMahLogicEx::popEndFlags()
{
    constexpr UINT kFirst = 60, kNext = 20, kFall = 10; // frames
    constexpr FLOAT kHeight = 5.52f;
    UINT delay = kFirst;
    // Taking the list empties it, so a second call drops nothing. The marks start after 60, 80,
    // 100 frames and so on.
    for (const std::string& key : std::exchange(m_endFlags, {})) {
        if (GUI* const flag = GetCfgGui(key)) {
            // Hidden until its delay is over, or it would stand there enlarged while it waits.
            SetRender(key, false);
            flag->SetScale(kHeight);
            flag->AutoScaleTo(kFall, 1, 1, delay);
            DelayObj::pushDelayObj(flag, static_cast<int32_t>(delay), DelayObj::SHOW);
        }
        // A key without a control still uses up its turn.
        delay += kNext;
    }
}

void CCMahLogicEx::takeEndPanel()
{
    effects().removeParticles();
    isOnEndPanel = false;
    ClearTable();
    // Reset for all tables of the program, as the value is shared.
    haveSomeOneHu = -1;
}

void CCMahLogicEx::OnEndPanelMoveFinish()
{
    ShowMyScore();
    // After the move in, only the score is refreshed; the rest belongs to the way out.
    if (m_nEndPanelMove != 1)
        return;
    ClearTable();
    if (std::exchange(m_bWillShowBtnStart, false))
        Show("KW_BTN_START_GAME");
    // The flag is cleared first, even when the automatic start would be enough, so it counts for
    // one hand only.
    if (std::exchange(m_bStartFromEndPanel, false) || IsAutoStart())
        getfw()->SetReadyStart();
}
