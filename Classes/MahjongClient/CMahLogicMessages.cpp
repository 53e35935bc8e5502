/*
 * Applies the table's messages to the client's own copy of the game and redraws what they change
 * on the screen. OnReceivePacket finds the message type by its id, decodes the body, checks the
 * seats in it and calls the handler; a packet that fails on the way is dropped silently. The
 * handlers share the data behind getmd() and getmj(), above all the turn history, whose newest
 * entry is getstate(0). Later handlers read there which end of the wall a tile comes from and
 * whether a discard still lies in the middle, so messages must be applied in the order in which
 * they arrive.
 */
#include "CMahLogic.h"
#include "DataCollect.h"
#include "PlayerMahUI.h"
#include "SysFunc.h"

#include <optional>

// What the table announces has already happened there. A handler applies it to the own copy of the
// game first, and then shows it.

namespace {

// Nothing when the body is cut short or has more in a list than the record can hold.
template <class Message> std::optional<Message> decode(const char* data, uint16_t length)
{
    // readRecord reports a bad body by an exception. These two kinds end here, so the caller has
    // just an empty result to test. Others pass through.
    try {
        return readRecord<Message>(data, length);
    } catch (const biosexception&) {
    } catch (const agproexception&) {
    }
    return {};
}

constexpr uint8_t NOBODY = 255; // the seat that a concealed meld was taken from

} // namespace

// Compiled for each message type with the tests that fit its fields. A seat is tested first. Of
// the groups below, the first one that the type has gives the answer, so a type with two of them
// would have the second unchecked. A message without such fields passes.
template <class Message> bool CCMahLogic::isSound(const Message& message) const
{
    const auto isSeat = [this](uint8_t seat) { return checkseat(seat); };
    const auto isComb = [&](const msgComb& comb) {
        // NOBODY is allowed here although it is no seat, or concealed melds would be refused.
        return comb.fromSeat == NOBODY || isSeat(comb.fromSeat);
    };
    if constexpr (requires { message.seat; })
        if (!isSeat(message.seat))
            return false;
    if constexpr (requires { message.combs; })
        return std::all_of(message.combs.begin(), message.combs.begin() + message.combCount,
                           isComb);
    if constexpr (requires { message.comb; })
        return isComb(message.comb);
    if constexpr (requires { message.seats; })
        return std::all_of(message.seats.items, message.seats.items + message.seats.count, isSeat);
    if constexpr (requires { message.banker; })
        return isSeat(message.banker) && isSeat(message.firstBanker);
    if constexpr (requires { message.whoPlay; })
        return isSeat(message.whoPlay) && isSeat(message.justSeat);
    return true;
}

void CCMahLogic::OnReceivePacket(uint16_t id, const char* data, uint16_t length)
{
    if (!check())
        return;
    // The handler's signature supplies both the class and the message type, so one line below is
    // enough to connect a message. The call goes through a member pointer and reaches the override
    // when the handler is virtual.
    const auto on = [&]<class Handler, class Message>(void (Handler::*handle)(const Message&)) {
        // Each line below compares its own id, so a packet with an unknown one runs past them all
        // without effect.
        if (id != Message::ID)
            return;
        // The record lives until this call ends. A handler that needs something for longer has to
        // copy it.
        const std::optional<Message> message = decode<Message>(data, length);
        if (!message || !isSound(*message))
            return;
        // The handlers of CCMahSpecf run on the member m_specf, the others on this object.
        if constexpr (std::is_same_v<Handler, CCMahSpecf>)
            (m_specf.*handle)(*message);
        else
            (this->*handle)(*message);
    };
    on(&CCMahLogic::OnMsgStartGame);
    on(&CCMahLogic::OnMsgEndGame);
    on(&CCMahLogic::OnMsgRelinkEnter);
    on(&CCMahLogic::OnMsgLookEnter);
    on(&CCMahLogic::OnMsgTrust);
    on(&CCMahLogic::OnMsgPower);
    on(&CCMahLogic::OnMsgGameStep);
    on(&CCMahLogic::OnMsgClock);
    on(&CCMahSpecf::OnMsgSpecfData);
    on(&CCMahSpecf::OnMsgSpecfPower);
    on(&CCMahSpecf::OnMsgSpecfEnd);
    on(&CCMahLogic::OnMsgWallMah);
    on(&CCMahLogic::OnMsgOpenWall);
    on(&CCMahLogic::OnMsgInvldWall);
    on(&CCMahLogic::OnMsgThrowChip);
    on(&CCMahLogic::OnMsgTakeFirst);
    on(&CCMahLogic::OnMsgPlayerMah);
    on(&CCMahLogic::OnMsgPlayerBack);
    on(&CCMahLogic::OnMsgJoker);
    on(&CCMahLogic::OnMsgReplace);
    on(&CCMahLogic::OnMsgTake);
    on(&CCMahLogic::OnMsgPlay);
    on(&CCMahLogic::OnMsgHu);
    on(&CCMahLogic::OnMsgHuEx);
    on(&CCMahLogic::OnMsgAction);
    on(&CCMahLogic::OnMsgPanData);
    on(&CCMahLogic::OnMsgTurnData);
    on(&CCMahLogic::OnMsgFlower);
    on(&CCMahLogic::OnMsgOutMah);
    on(&CCMahLogic::OnMsgFanCnt);
    on(&CCMahLogic::OnMsgEndResult);
    on(&CCMahLogic::OnMsgTWait);
    on(&CCMahLogic::OnMsgJustWaiting);
    on(&CCMahLogic::OnMsgWaiting);
    on(&CCMahLogic::OnMsgPlayLmts);
    on(&CCMahLogic::OnMsgResult);
    on(&CCMahLogic::OnMsgGameRule);
    on(&CCMahLogic::OnSynLaiZiPiData);
}

// --- The hand as a whole ---------------------------------------------------------------------

void CCMahLogic::OnMsgStartGame(const msgStartGame&)
{
    ClearTable();
    ShowPlayerReady(get_max_player(), false);
    m_hints.reset();
    getmj()->startgame();
    // CCMahLogicEx::SetTrust asks IsGameing whether the button for automatic play may be used, so
    // it follows startgame. OnMsgEndGame keeps the same order with endgame.
    SetTrust(false);
}

void CCMahLogic::OnMsgEndGame(const msgEndGame& message)
{
    CMahData& data = *getmd();
    // A win puts TURN_HU on top of the history, so the turn that led to it is found one entry
    // deeper. With TURN_HU above TURN_PLAY, index 1 is read; without a winner it is index 0.
    const bool hasWinner = data.getstate(0) == TURN_HU;
    ShowPlayerMahs(get_max_player(), true, PLAYER_MAHS_END);
    if (message.endType == HU_ON_DISCARD) {
        ShowShowingMah(false, FLY_TO_WINNER, data.get_hu_seat(1));
    } else if (data.getstate(hasWinner ? 1 : 0) == TURN_PLAY) {
        // The last tiles are dealt out without a message, so nobody has moved the discard.
        getmj()->leaveDiscard();
        ShowOutMahs(GetLocalBySeat(data.get_just_seat()), true, OUT_MAHS_NOW);
        ShowShowingMah(false, FLY_TO_OUTS, -1);
    }
    KillClock();
    // The branches above still read the turn history and the winner's seat, so the hand is closed
    // after them.
    getmj()->endgame();
    SetTrust(false);
}

void CCMahLogic::OnMsgRelinkEnter(const msgRelinkEnter&)
{
    redrawHand();
    // His hand was started before this client knew the step. Only now can he hand it over.
    SetTrust(getmd()->istrust(GetMySeatNo()));
    if (isAtStep(STEP_TAKE_FIRST)) // the others wait until he has seen how the deal ends
        OnDealEnd();
}

void CCMahLogic::OnMsgLookEnter(const msgLookerEnter&)
{
    redrawHand();
}

void CCMahLogic::redrawHand()
{
    if (!IsGameing())
        return;
    // A player who enters during the deal gets no message about turns.
    if (getmd()->get_game_step_id() >= STEP_TAKE_FIRST && getmd()->getstate(0) == TURN_NONE)
        beginTurns();
    // Used as a place, the number of players is one past the last place and stands for all of
    // them.
    const int16_t all = get_max_player();
    ShowWall(true);
    ShowPlayerMahs(all, true, PLAYER_MAHS_SHOW);
    ShowOutMahs(all, true, OUT_MAHS_SHOW);
    ShowFlowers(all, true);
    ShowMenFeng(true);
    ShowQuanFeng(true);
    // What may still be claimed lies in the middle, not among the discards.
    if (getmd()->getstate(0) == TURN_PLAY)
        ShowShowingMah(true, FLY_NONE, -1);
}

void CCMahLogic::OnMsgTrust(const msgTrust& message)
{
    if (message.seat == GetMySeatNo())
        SetTrust(message.trust == 1);
}

void CCMahLogic::OnMsgGameStep(const msgGameStep& message)
{
    // Stored before anything is drawn, because drawing asks for the step: CCMahLogicEx::ShowWall,
    // for one, decides by it whether to do anything.
    getmd()->set_game_step_id(message.step);
    dropOffers();
    if (message.step == STEP_START_GAME)
        ShowWall(false);
    else if (message.step == STEP_SPECF_MAH)
        PushMovingMsg("开始做牌......");
}

// When somebody else wins, the table doesn't take the own player's offers back. It only sends its
// next step.
void CCMahLogic::dropOffers()
{
    // An offer lives in three places: the stored power, the permission to discard and the buttons.
    // They are cleared together, so that none of them outlasts the step.
    getmd()->set_act_power(GetMySeatNo(), 0);
    enableDiscards(false);
    hideOffers();
}

void CCMahLogic::OnMsgPower(const msgPower& message)
{
    // Stored for each seat, but only the own one has buttons to show.
    getmd()->set_act_power(message.seat, message.power);
    if (message.seat != GetMySeatNo())
        return;
    // He may still be choosing a meld for the offer before, which has come to nothing.
    ShowCombList(false);
    // Redraws the own tiles, which may still be dimmed for a meld that the player was pointing at.
    endPreview();
    ShowActionPanel(true);
    // Starts the short rest in which isTooEarly holds back taps on the new buttons.
    restOffers();
    enableDiscards((message.power & ACT_PLAY) != 0); // not while others may rob his kong
    // An empty offer gives nothing to decide, and in automatic play the table decides.
    if (message.power != 0 && !getmd()->istrust(message.seat))
        SysFunc::QuakeOneTime();
}

void CCMahLogic::OnMsgClock(const msgClock& message)
{
    KillClock();
    ShowClock(GetLocalBySeat(message.seat), message.seconds);
}

// The table waits until the dice have been seen. OnNotifyMessage answers after their last frame.
void CCMahLogic::OnMsgThrowChip(const msgThrowChip& message)
{
    ThrowChip({.chips = message.dice.get(), .seat = message.seat});
    SetWaitAniKey("KW_CHIP_0");
}

void CCMahLogic::OnMsgPanData(const msgPanData& message)
{
    // All values are stored before the first Show call. ShowMenFeng, for example, works out the
    // signs from the banker and reads the base score.
    CMahData& data = *getmd();
    data.setpan(message.pan);
    data.setquan(message.quan);
    data.setju(message.ju);
    data.set_first_banker(message.firstBanker);
    data.set_quan_feng(message.quanFeng);
    data.setbanker(message.banker);
    data.set_lao_zhuang(message.laoZhuang);
    data.set_base_score(message.baseScore);
    ShowQuanFeng(true);
    ShowMenFeng(true);
    ShowLaoZhuang(true);
    ShowBaseScore(true);
}

void CCMahLogic::OnMsgTurnData(const msgTurnData& message)
{
    CMahData& data = *getmd();
    // Replaces the history that getstate reads. Nothing is drawn here; redrawHand later uses these
    // states to tell whether the turns have begun and whether a discard lies in the middle.
    data.setstates(message.states.get());
    data.set_just_replaced(message.justReplaced);
    data.set_just_played(message.justPlayed);
    data.set_just_took(message.justTook);
    data.set_just_kong(message.justKong);
    data.set_just_index(message.justIndex);
    data.set_just_seat(message.justSeat);
    data.set_who_play(message.whoPlay);
}

// --- The wall --------------------------------------------------------------------------------

void CCMahLogic::OnMsgWallMah(const msgWallMah& message)
{
    CMahData& data = *getmd();
    // A count beyond the full wall is refused before anything is stored.
    if (message.wallCount > data.get_wall_all())
        return;
    // Which tiles lie in the wall isn't known here, so it is filled with hidden ones and just
    // their number counts.
    data.setwalls(MahList(message.wallCount, MAH_HIDDEN));
    data.setasc(message.asc);
    data.setdesc(message.desc);
    data.set_first_asc(message.firstAsc);
    data.set_first_desc(message.firstDesc);
    if (message.show)
        ShowWall(true);
}

void CCMahLogic::OnMsgOpenWall(const msgOpenWall& message)
{
    getmd()->addopen({message.position, message.tile});
    // The opened tile no longer belongs to the wall. addopen and popwall must stay together, or
    // the number of tiles left that ShowWall prints would be wrong.
    getmd()->popwall();
    ShowWall(true);
}

void CCMahLogic::OnMsgInvldWall(const msgInvldWall& message)
{
    getmd()->addinvld({message.position, message.tile});
    // As with an opened tile, the record and the shorter wall belong together.
    getmd()->popwall();
    ShowWall(true);
}

void CCMahLogic::OnMsgJoker(const msgJoker& message)
{
    getmd()->setjokers(message.jokers.get());
    getmd()->setinstds(message.insteads.get());
    // Works without arguments on the stored lists, so both must be set before. The hand is sorted
    // after that, when it is known which tiles are jokers.
    getmj()->init_joker_groups();
    getmj()->orderhand(GetMySeatNo());
    ShowPlayerMahs(1, true, PLAYER_MAHS_JOKERS);
    ShowWall(true);
}

// --- A seat's tiles --------------------------------------------------------------------------

void CCMahLogic::setCombs(int16_t seat, std::span<const msgComb> records)
{
    std::vector<TCOMB> combs;
    for (const msgComb& record : records)
        combs.push_back(Comb_Comb(record));
    getmd()->setcombs(seat, combs);
}

void CCMahLogic::OnMsgPlayerMah(const msgPlayerMah& message)
{
    setCombs(message.seat, {message.combs.data(), message.combCount});
    getmd()->sethands(message.seat, message.hand.get());
    // The comparison serves as the length of the list: one tile if hasDanFang is 1, otherwise
    // none.
    getmd()->setdanfang(message.seat, MahList(message.hasDanFang == 1, message.danFangTile));
}

void CCMahLogic::OnMsgPlayerBack(const msgPlayerBack& message)
{
    // Here the hand is a bare number and no list, so decoding has no length to refuse. The limit
    // is the one that an open hand has in msgPlayerMah.
    if (message.handCount > decltype(msgPlayerMah::hand)::CAPACITY)
        return;
    setCombs(message.seat, {message.combs.data(), message.combCount});
    // Of this hand only the size is known, so hidden tiles stand for it.
    getmd()->sethands(message.seat, MahList(message.handCount, MAH_HIDDEN));
    getmd()->setdanfang(message.seat, MahList(message.danFangCount == 1, MAH_HIDDEN));
}

void CCMahLogic::OnMsgFlower(const msgFlower& message)
{
    getmd()->setflowers(message.seat, message.flowers.get());
}

void CCMahLogic::OnMsgOutMah(const msgOutMah& message)
{
    getmd()->setouts(message.seat, message.tiles.get());
}

void CCMahLogic::OnMsgPlayLmts(const msgPlayLmts& message)
{
    // Stored before the redraw, which shows the seat's tiles with the new limits.
    getmd()->set_play_lmts(message.seat, message.tiles.get());
    ShowPlayerMahs(GetLocalBySeat(message.seat), true, PLAYER_MAHS_DISABLED);
}

// --- Turns -----------------------------------------------------------------------------------

// The banker's first tile came with the deal, so his turn begins as if he had drawn it.
void CCMahLogic::beginTurns()
{
    // Adds an entry to the history, so it must run once in a hand. redrawHand therefore calls it
    // only while the newest state is TURN_NONE.
    getmd()->addstate(TURN_TAKE);
    getmd()->set_who_play(getmd()->getbanker());
}

void CCMahLogic::OnMsgTakeFirst(const msgTakeFirst&)
{
    beginTurns();
    // Drops the key that OnMsgThrowChip has set, so the dice are no longer waited for.
    ClearWaitAniKey();
    ShowPlayerMahs(get_max_player(), true, PLAYER_MAHS_DEAL);
    ShowWall(true);
}

// When a seat draws, nobody has claimed the last discard. It leaves the middle of the table and
// joins the other discards of its seat.
void CCMahLogic::OnMsgTake(const msgTake& message)
{
    CMahData& data = *getmd();
    // Kept in a local, because take moves the turn on and the discard in the middle is judged
    // below by the state before the draw.
    const uint8_t state = data.getstate(0);
    switch (state) {
    case TURN_REPLACE:
    case TURN_MKONG:
    case TURN_CKONG:
    case TURN_TKONG:
        // After a kong or a tile that was set aside, the new tile comes from the other end of the
        // wall than in a normal draw.
        data.takedesc();
        break;
    case TURN_PLAY:
    case TURN_HU:
        data.takeasc();
        break;
    default:
        // In other states nobody is due to draw, so the message is dropped before the wall or a
        // hand changes.
        return;
    }
    getmj()->take(message.seat, message.tile);
    ShowPlayerMahs(GetLocalBySeat(message.seat), true, PLAYER_MAHS_DRAW);
    ShowWall(true);

    const int16_t local = GetLocalBySeat(data.get_just_seat());
    ShowOutMahs(local, true, OUT_MAHS_NOW);
    if (state == TURN_PLAY || state == TURN_HU) // else it isn't there, or a kong has taken it
        ShowShowingMah(false, FLY_TO_OUTS, -1);
    m_hints.ShowHintMahsExist(local, true, CCMahHints::IN_OUTS);
    m_hints.noteDiscard();
    m_hints.ShowHintMahsAlready4(local, CCMahHints::IN_OUTS);
}

void CCMahLogic::OnMsgPlay(const msgPlay& message)
{
    const int16_t local = GetLocalBySeat(message.seat);
    // Comes before the drawing, which then shows the hand without the tile and the tile in the
    // middle.
    getmj()->play(message.seat, message.tile);
    ShowPlayerMahs(local, true, PLAYER_MAHS_SHOW);
    ShowShowingMah(true, FLY_NONE, -1);
    if (local == 1) {
        // The lock that OnSelfMahClick sets isn't enough, because a discard may also come from the
        // table in automatic play, without a click.
        enableDiscards(false);
        m_hints.dropHintMah();
        if (getfw()->IsOnlineGame())
            CDataCollect::sharedData()->pushTimePoint2("出牌的回应");
    }
    m_hints.ShowHintMahsAlready4(local, CCMahHints::IN_MELDS);
    m_effects.PlayMahSound(local, message.tile);
}

void CCMahLogic::OnMsgReplace(const msgReplace& message)
{
    const int16_t local = GetLocalBySeat(message.seat);
    getmj()->replace(message.seat, message.tile);
    ShowPlayerMahs(local, true, PLAYER_MAHS_SHOW);
    m_hints.ShowHintMahsAlready4(local, CCMahHints::IN_MELDS);
    ShowFlowers(local, true);
    m_effects.PlayMahSound(local, message.tile);
    m_effects.PlayActAni(local, ACT_MKONG); // a tile that is set aside counts as a kong
}

void CCMahLogic::OnMsgAction(const msgAction& message)
{
    // What differs between the melds: the judge's method, the action to be heard and seen, the way
    // the tiles are drawn, and whether the discard in the middle is used up.
    struct Claim
    {
        JudgeCode (CCMahJudge::*apply)(int16_t, const TCOMB&);
        uint8_t action;
        PLAYER_MAHS_MODE mode;
        bool takesDiscard;
    };
    // The row number is the flag of the meld, so the rows must keep the order of the COMB_ values.
    // A flag of 2, for example, picks the pung. The empty row fills index 0.
    static constexpr Claim claims[] = {
        {},
        {&CCMahJudge::chow, ACT_CHOW, PLAYER_MAHS_CLAIM, true},
        {&CCMahJudge::pung, ACT_PUNG, PLAYER_MAHS_CLAIM, true},
        {&CCMahJudge::mkong, ACT_MKONG, PLAYER_MAHS_KONG, true},
        {&CCMahJudge::ckong, ACT_CKONG, PLAYER_MAHS_KONG, false},
        {&CCMahJudge::tkong, ACT_TKONG, PLAYER_MAHS_KONG, false},
    };
    const TCOMB comb = Comb_Comb(message.comb);
    // Keeps the flag inside the table and away from its empty row, whose method pointer is null.
    if (comb.flag < COMB_CHOW || comb.flag > COMB_TKONG)
        return;
    const Claim& claim = claims[comb.flag];
    const int16_t local = GetLocalBySeat(message.seat);
    // A code of 0 means that the judge has accepted the meld. On any other the sound and the
    // animation are left out, but the tiles are still redrawn.
    if (!(getmj()->*claim.apply)(message.seat, comb)) {
        m_effects.PlayActSound(local, claim.action);
        m_effects.PlayActAni(local, claim.action);
    }
    ShowPlayerMahs(local, true, claim.mode);
    // A chow, a pung and the first kind of kong take the tile from the middle. The other two kongs
    // don't, so nothing may fly to the claimer.
    if (claim.takesDiscard)
        ShowShowingMah(false, FLY_TO_CLAIMER, message.seat);
    m_hints.ShowHintMahsExist(local, true, CCMahHints::IN_MELDS);
    m_hints.noteMeld(message.seat, comb);
    m_hints.ShowHintMahsAlready4(local, CCMahHints::IN_MELDS);
}

// --- Ready hands -----------------------------------------------------------------------------

void CCMahLogic::declareWait(int16_t seat, JudgeCode (CCMahJudge::*declare)(int16_t, bool),
                             uint8_t mode)
{
    if (!GetSelfPlayer())
        return;
    // Somebody who only watches doesn't count as the owner of the hand, even when his seat number
    // is the same.
    const bool isOwn = seat == GetMySeatNo() && !IsSelfLooker();
    // Any code but 0 is a refusal, and then neither the tiles nor the sign change.
    if ((getmj()->*declare)(seat, isOwn))
        return;
    const int16_t local = GetLocalBySeat(seat);
    ShowPlayerMahs(local, true, mode);
    ShowWaitSign(local, true);
}

void CCMahLogic::OnMsgTWait(const msgTWait& message)
{
    declareWait(message.seat, &CCMahJudge::twait, PLAYER_MAHS_DISABLED);
}

void CCMahLogic::OnMsgJustWaiting(const msgJustWaiting& message)
{
    // Makes the same call to the judge as OnMsgTWait and differs in how the tiles are drawn
    // afterwards.
    declareWait(message.seat, &CCMahJudge::twait, PLAYER_MAHS_SHOW);
}

void CCMahLogic::OnMsgWaiting(const msgWaiting& message)
{
    declareWait(message.seat, &CCMahJudge::waiting, PLAYER_MAHS_SHOW);
}

// --- Winning ---------------------------------------------------------------------------------

void CCMahLogic::applyWin(int16_t seat)
{
    // Counted before mahjong adds this winner. If one seat has won already, counthu gives 1 and
    // this seat gets place 2.
    const auto place = static_cast<uint8_t>(getmd()->counthu() + 1);
    getmj()->mahjong(seat);
    getmd()->set_hu_idx(seat, place);
}

void CCMahLogic::passTurnAfterWin()
{
    CMahData& data = *getmd();
    for (int16_t seat = 0; seat < get_max_player(); ++seat)
        data.set_just_hu(seat, false);
    // The turn moves on only if the seat that holds it has won. If another seat has won, it stays
    // where it is.
    if (data.get_hu_type(data.get_who_play()) != HU_NONE)
        data.set_who_play(getmj()->nextplaying(data.get_who_play()));
    // OnMsgTake accepts this state like a discard, so the next draw comes from the normal end of
    // the wall.
    data.addstate(TURN_HU);
}

void CCMahLogic::OnMsgHu(const msgHu& message)
{
    const int16_t local = GetLocalBySeat(message.seat);
    applyWin(message.seat);
    passTurnAfterWin();
    ShowPlayerMahs(local, true, PLAYER_MAHS_END);
    m_effects.PlayActSound(local, ACT_HU);
    m_effects.PlayActAni(local, ACT_HU);
}

void CCMahLogic::OnMsgHuEx(const msgHuEx& message)
{
    // The order of the list decides the places: of three first winners, they get 1, 2 and 3.
    for (const uint8_t seat : message.seats.get()) {
        applyWin(seat);
        ShowPlayerMahs(GetLocalBySeat(seat), true, PLAYER_MAHS_SHOW);
    }
    // Called once, after all winners are entered. Inside the loop, the turn could pass to a seat
    // that wins with the same message, and each winner would add another TURN_HU and push the
    // discard deeper than OnMsgEndGame looks.
    passTurnAfterWin();
}

// The points are counted from the announced fans. The own copy of the game can't count them itself,
// because it doesn't know the hidden tiles of other seats.
void CCMahLogic::OnMsgFanCnt(const msgFanCnt& message)
{
    std::vector<TFANCNT> fans;
    for (const msgFanData& fan : std::span(message.fans).first(message.fanCount))
        fans.push_back({fan.fanId, fan.times});
    getmd()->set_hu_fancnts(message.seat, fans);
    getmd()->set_hu_ftpoint(message.seat, getmf()->count_fan_point(fans));
}

void CCMahLogic::OnMsgEndResult(const msgEndResult& message)
{
    getmd()->setresult(message.text);
}
