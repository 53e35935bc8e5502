/*
 * Joins the general table logic of CBaseLogic to the tile game run by CSMahLogicSwitch. onCreate
 * turns the rule string into settings and fills the data object behind getmdx(), which the later
 * methods share. Table events are passed on to the bases, with notices, checks and penalties added
 * around those calls. A game is settled in one of two ways: OnWinLostResult scales and limits the
 * points, shows them and gives a tally per player to EndGame, while OnExitForc charges only the
 * one who left.
 */
#include "GameLogic.h"

#include "BaseFunc.h"
#include "IConsoleServer.h"
#include "ServerText.h"
#include "TableMessages.h"

#include <algorithm>

namespace {

// The combinations of flags that are played as a game of their own.
struct PlayMode
{
    int32_t mode;
    bool hongZhongGang, faCaiGang, baiBanGang, qiPi, kouKouFan;
};
// A combination that isn't listed leaves play_mode as it was. The fallbacks of readVariant (1, 0,
// 0, 1, 0) match no row; the rule from GetGameRule (1, 1, 0, 0, 0) matches mode 2.
constexpr PlayMode PLAY_MODES[] = {
    {1, false, false, false, true, false},
    {2, true, true, false, false, false},
    {3, true, false, false, true, true},
};

} // namespace

// --- Settings

int CGameLogic::onCreate(ITable* table, const std::string& rule)
{
    CBaseLogic::onCreate(table, rule);
    CreateMahLogic();
    // Has to run before the setters below; called after them, it would put its own reading of the
    // rule back.
    CSMahLogicSwitch::onCreate(rule);

    // A negative value gives the fallback, not 0: EscapeTimes='-5' becomes 800.
    const auto notNegative = [&](const char* key, int32_t fallback) {
        const int32_t value = GetLuaValue(rule, key, fallback);
        return value < 0 ? fallback : value;
    };
    // Outside 1 to 255 the fallback is taken rather than the nearest limit: TimePlayMah='300'
    // becomes 20, not 255.
    const auto seconds = [&](const char* key, int32_t fallback) {
        const int32_t value = GetLuaValue(rule, key, fallback);
        return value < 1 || value > 255 ? fallback : value;
    };
    m_basePlayTypeScore = notNegative("BasePlayTypeScore", 1);
    m_servicePayStartPoint = notNegative("ServicePayStartPoint", 0);
    m_escapeTimes = notNegative("EscapeTimes", 800);
    readVariant(rule);

    // These replace what the game-running logic has read for itself.
    CSMahSettings& settings = GetLpLogic()->settings();
    settings.set_time_start_game(seconds("TimeWaitLast", 30));
    settings.set_time_play_mah(seconds("TimePlayMah", 20));
    settings.set_time_trust(seconds("TimeTrust", 3));
    settings.SetMaxTimeRobot(1);
    getmdx()->set_base_score(m_basePlayTypeScore);
    // Called last, when the data object already holds the variant and the base score.
    InitMahCfg(getmdx(), getmrx(), getmfx());
    return 0;
}

void CGameLogic::readVariant(const std::string& rule)
{
    CMahDataEx* data = getmdx();
    data->hong_zhong_gang = GetLuaValue(rule, "HongZhongGang", 1);
    data->fa_cai_gang = GetLuaValue(rule, "FaCaiGang", 0);
    data->bai_ban_gang = GetLuaValue(rule, "BaiBanGang", 0);
    data->qi_pi = GetLuaValue(rule, "QiPi", 1);
    data->kou_kou_fan = GetLuaValue(rule, "KouKouFan", 0);
    data->feng_ding = GetLuaValue(rule, "FengDing", 0);
    data->jin_ding = GetLuaValue(rule, "JinDing", 0);
    data->guang_ming_ding = GetLuaValue(rule, "GuangMingDing", 0);
    data->zuan_shi_ding = GetLuaValue(rule, "ZuanShiDing", 0);
    data->set_min_fan(GetLuaValue(rule, "FanHu", 32));
    // Any value other than 0 counts as a set flag here.
    for (const PlayMode& mode : PLAY_MODES)
        if (mode.hongZhongGang == (data->hong_zhong_gang != 0) &&
            mode.faCaiGang == (data->fa_cai_gang != 0) &&
            mode.baiBanGang == (data->bai_ban_gang != 0) && mode.qiPi == (data->qi_pi != 0) &&
            mode.kouKouFan == (data->kou_kou_fan != 0))
            data->play_mode = mode.mode;
}

void CGameLogic::GetPlayerShowItems(msgPlayerItem& items)
{
    // A table that hides names announces a single item, though all eleven places of both arrays
    // are filled.
    if (falseName() == 1) {
        items.itemCount = 1;
        std::fill_n(items.items, 11, 2);
        std::fill_n(items.itemValues, 11, static_cast<char>(200));
        return;
    }
    const bool isScoreTable = GetTable()->getPlayType() == 1;
    // Must agree with the strings below, which hold eleven bytes each; another item needs a byte
    // in both and a higher count.
    items.itemCount = 11;
    setText(items.items, isScoreTable ? "\x26\x25\x03\x02\x0F\x21\x07\x12\x13\x14\x1A"
                                      : "\x26\x25\x03\x02\x0E\x20\x07\x12\x13\x14\x15");
    setText(items.itemValues, "\x02\x02\x02\x46\x3C\x3C\x3C\x3C\x3C\x3C\x3C");
}

// --- What happens at the table

bool CGameLogic::onTestPlayerEnter(RefPtr<IUser> user, int16_t, bool, std::string&)
{
    if (!user || !user->isRobot())
        return true;
    // Robots only play along: at least one player has to be a person.
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat) {
        // An empty seat is enough, since a person may still take it. With four seats and robots on
        // 0, 1 and 2, a robot on seat 3 is refused; were seat 2 empty, he would be let in.
        const RefPtr<IUser> other = GetPlayerUser(seat);
        if (seat != user->getSeat() && (!other || !other->isRobot()))
            return true;
    }
    return false;
}

int CGameLogic::onReciveServerCommand(RefPtr<IUser> user, int command, const std::string& text)
{
    // When the host ends the game, a running hand ends with it.
    const bool endsHand =
        command == COMMAND_END_GAME && getmdx() && getmdx()->get_game_step_id() != STEP_NONE;
    // The hand is closed before the base class acts on the command. The condition was stored
    // beforehand because the step may have changed by the time it is needed again.
    if (endsHand)
        closeHand();
    CBaseLogic::onReciveServerCommand(user, command, text);
    // Goes straight to the game-running logic: this class's own OnExitForc would also charge the
    // user the escape penalty.
    if (endsHand)
        GetLpLogic()->OnExitForc(user);
    return 0;
}

// The end of the game is announced next. With no sub-step open, the hand ignores whatever players
// still answer.
void CGameLogic::closeHand()
{
    getmdx()->set_sub_step_id(SUB_NONE);
}

// Both bases have timer work of their own, and this method stands for both, so neither call can be
// dropped.
void CGameLogic::OnTimer()
{
    CBaseLogic::OnTimer();
    CSMahLogicSwitch::OnTimer();
}

// Who plays for points may not choose how well the robots play: only a table of one's own, which
// has no game number, takes that.
int CGameLogic::OnGamePacket(RefPtr<IUser> user, uint16_t id, const char* data, int length)
{
    if (id != msgRobotLevel::ID || GetTable()->getGameID() == 0)
        OnGameLogicMsg(user, id, data, length);
    return 0; // the host's log lists every request of the game
}

void CGameLogic::OnMessageBox(RefPtr<IUser> user, const msgMessageBox& box)
{
    // At a table without chat the message is dropped, and the sender gets no answer.
    if (canChat())
        CBaseLogic::OnMessageBox(user, box);
}

void CGameLogic::OnEnterGame(RefPtr<IUser> user, bool isLooker)
{
    // The table's name comes in the server's encoding and has to be converted before it joins the
    // UTF-8 text of the notice.
    SendHintInfo(user, "欢迎进入" + fromServerText(GetTable()->getTableName()) + ".", NOTICE_CHAT);
    CSMahLogicSwitch::OnEnterGame(user, isLooker);
}

void CGameLogic::OnStartGame()
{
    CSMahLogicSwitch::OnStartGame();
    SendHintInfo({}, GetFormatString("本局游戏开始 , 底:%d.", m_basePlayTypeScore), NOTICE_CHAT);
    if (m_servicePayStartPoint > 0)
        SendHintInfo({}, GetFormatString("本局游戏开始 , 对局费%d开心豆.", m_servicePayStartPoint),
                     NOTICE_DIALOG);
}

void CGameLogic::OnExitNormal(RefPtr<IUser> user)
{
    // lookers() returns a copy, so an onlooker may leave on receiving the message without
    // upsetting the loop.
    for (const RefPtr<IUser>& looker : lookers())
        if (looker->getSeat() == user->getSeat())
            SendStreamPacket_OnePlayer(looker, msgGameClose());
    CSMahLogicSwitch::OnExitNormal(user);
}

void CGameLogic::OnExitForc(RefPtr<IUser> user)
{
    // Comes before any send, because a client may answer inside one and the hand must not go on
    // from that.
    closeHand();
    // Widened before multiplying: 800 times a base of 5,000,000 is 4,000,000,000, too much for 32
    // bits.
    int64_t penalty = int64_t{m_escapeTimes} * m_basePlayTypeScore;
    // Where scores can't go below zero he pays at most what he has: of a penalty of 800, a score
    // of 300 leaves 300 and a score of -50 leaves 0.
    if (GetTable()->isTypeScoreLimitAboveZero())
        penalty = std::min(penalty, std::max<int64_t>(user->getPlayTypeScore(), 0));
    const std::string name = shownName(user);
    SendHintInfo({},
                 GetFormatString("%s逃跑,扣%lld开心豆.游戏结束!", name.c_str(),
                                 static_cast<long long>(-penalty)),
                 NOTICE_CHAT);

    TALLY tally{.brandID = user->getBrandID(),
                .numberID = user->getNumberID(),
                .result = TALLY::ESCAPED,
                .score = -penalty};
    // The game may have ended while the result was sent.
    if (!isGameStarted()) {
        // His tally is reported by itself here, so that the game isn't ended a second time.
        GetTable()->reportPlayerEnd(user, &tally);
        return;
    }
    // The only tally is that of the leaver; the others get no result for this game.
    EndGame(&tally, 1);
    Reset();
    CSMahLogicSwitch::OnExitForc(user);
}

// --- Settlement

// A self-drawn win is paid by everybody, another one by the discarder. These factors are those of
// the general rules: the wild-tile variant has a table of its own.
bool CGameLogic::OnWinLostResult()
{
    CSMahSettlement& settlement = GetLpLogic()->settlement();
    // After any other ending, such as a drawn hand, no factors are applied.
    const uint8_t endType = getmdx()->get_end_type();
    if (endType == HU_SELF_DRAWN)
        settlement.resultfan(1, 0, 0, 1, 1, 1, "FS");
    else if (endType == HU_ON_DISCARD || endType == HU_ROBBED_KONG)
        settlement.resultfan(0, 1, 0, 1, 1, 1, "FS");

    const Scores scores = payScores();
    sendResult(scores);
    // Made after the sends, since players may leave during them: whoever is marked as escaped by
    // now is left out.
    std::vector<TALLY> tallies = makeTallies(scores);
    return EndGame(tallies.data(), static_cast<int>(tallies.size()));
}

// Turns the hand's points into scores and shows them.
CGameLogic::Scores CGameLogic::payScores()
{
    CSMahSender& sender = GetLpLogic()->sender();
    CMahDataEx* data = getmdx();
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat)
        if (data->get_hu_idx(seat) != 0)
            sender.SendFanCnt(seat);

    Scores scores{};
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat) {
        // Multiplies in 64 bits and stores the product in place of the points: 48 points at a base
        // of 5 become 240. A second call for the same hand would multiply them again.
        data->set_win_lost(
            seat, static_cast<int32_t>(int64_t{data->get_win_lost(seat)} * m_basePlayTypeScore));
        scores[seat] = data->get_win_lost(seat);
    }
    // Sent when the scaled values are stored. The limits below change only the local scores, not
    // the shared data.
    sender.SendEndResult();

    if (GetTable()->isTypeScoreLimitAboveZero()) {
        Scores available{};
        for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat)
            if (const CLogicPlayer* player = GetLogicPlayer(seat))
                available[seat] = player->getPlayTypeScore() - m_servicePayStartPoint;
        limitScores(scores, available);
    }
    return scores;
}

// Caps each loss at what the loser has and shares what was really collected among the winners in
// proportion to their wins.
void CGameLogic::limitScores(Scores& scores, const Scores& available)
{
    int64_t collected = 0;
    int64_t won = 0;
    for (std::size_t seat = 0; seat < scores.size(); ++seat) {
        if (scores[seat] > 0) {
            won += scores[seat];
        } else {
            // A negative amount counts as 0, so a loser who has nothing pays nothing; a score of 0
            // stays 0.
            scores[seat] = std::max(scores[seat], -std::max<int64_t>(available[seat], 0));
            collected -= scores[seat];
        }
    }
    // With wins of 60 and 30 against a loss of 90 capped at 50, the winners get 50*60/90 = 33 and
    // 50*30/90 = 16; fractions are dropped. won can't be 0 where it divides, since a positive
    // score has been added to it.
    for (int64_t& score : scores)
        if (score > 0)
            score = static_cast<int64_t>(static_cast<double>(collected) * score) / won;
}

void CGameLogic::sendResult(const Scores& scores)
{
    const CMahDataEx* data = getmdx();
    const uint8_t endType = data->get_end_type();
    msgResult result;
    // Clients see the result with the fee already taken off, for winners too: a win of 10 with a
    // fee of 20 is shown as -10.
    for (std::size_t seat = 0; seat < scores.size(); ++seat)
        result.scores[seat] = scores[seat] - m_servicePayStartPoint;
    // The winning tile depends on how the hand ended; after a drawn hand the field keeps its
    // initial value.
    if (endType == HU_SELF_DRAWN)
        result.winTile = data->get_just_took();
    else if (endType == HU_ON_DISCARD)
        result.winTile = data->get_just_played();
    else if (endType == HU_ROBBED_KONG)
        result.winTile = data->get_just_kong();
    result.endTypeFive = endType == HU_DRAWN_HAND;
    SendStreamPacket_All(result);
}

std::vector<TALLY> CGameLogic::makeTallies(const Scores& scores) const
{
    std::vector<TALLY> tallies;
    for (int16_t seat = 0; seat < GetMaxPlayers(); ++seat) {
        const CLogicPlayer* player = GetLogicPlayer(seat);
        // Who escaped is charged by OnExitForc. Who left early with permission still gets his
        // tally.
        if (!player || player->GetPlayState() == PLAYER_ESCAPED)
            continue;
        const int64_t score = scores[seat];
        // Score and fee stay apart here, unlike in sendResult, and the result is judged before the
        // fee: a win of 10 with a fee of 20 still counts as won.
        tallies.push_back({.brandID = player->getBrandID(),
                           .numberID = player->getNumberID(),
                           .result = score > 0    ? TALLY::WON
                                     : score == 0 ? TALLY::DRAWN
                                                  : TALLY::LOST,
                           .score = score,
                           .fee = m_servicePayStartPoint});
    }
    return tallies;
}

// --- For the hosts

std::unique_ptr<IGameLogic> IConsoleServer::CreateGameLogic()
{
    return std::make_unique<CGameLogic>();
}

void IConsoleServer::GetGameRule(std::string& rule)
{
    // The pieces form one string, so each but the last has to end with a semicolon. Keys not named
    // here, such as EscapeTimes, get the fallbacks in onCreate.
    rule = "WaitLastReadyType='0';FalseName='0';CanChat='1';BasePlayTypeScore='1';IsSysTrust='0';"
           "IsVideoGame='0';HongZhongGang='1';FaCaiGang='1';BaiBanGang='0';QiPi='0';KouKouFan='0';"
           "FengDing='500';JinDing='600';GuangMingDing='700';ZuanShiDing='800';FanHu='16'";
}

int GetInterfaceVersion()
{
    return 0x01110505;
}

// The caller owns the object and gives it back through DestoryGameLogicObject, so that the module
// that allocated it also frees it.
IGameLogic* CreateGameLogicObject()
{
    return new CGameLogic;
}

void DestoryGameLogicObject(IGameLogic* logic)
{
    delete logic;
}
