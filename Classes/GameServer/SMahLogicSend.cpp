/*
 * Turns the state of the hand into message records and sends them. In sendHidden and SendClock a
 * null user stands for the whole table, while a given user gets the record for himself. Where a
 * tile is secret, two records are built, and sendHidden decides who gets which. SendPlayLmts also
 * clears the flag in the data that asked for it. An answer may come back inside a send, so callers
 * must have the state ready beforehand.
 */
#include "SMahLogic.h"

#include <algorithm>

// What the players and watchers are told. A player sees his own tiles; everybody else, watchers
// included, gets their backs or their number.

namespace {

// Keeps the low eight bits, so a value must lie in 0 to 255 to arrive unchanged: 300 would go out
// as 44, and a seat of -1 as 255.
uint8_t byte(int32_t value)
{
    return static_cast<uint8_t>(value);
}

bool sitsAt(const RefPtr<IUser>& user, int16_t seat)
{
    // The seat number alone doesn't settle it: a watcher whose number matches must still get the
    // hidden record.
    return user->getSeat() == seat && user->getState() != USER_WATCHER;
}

template <std::size_t N>
void setCombs(uint8_t& count, std::array<msgComb, N>& records, const std::vector<TCOMB>& combs)
{
    // The count is capped first, because the copy below runs by it and the array has no room
    // beyond N. With N at 5 and 7 combs, count is 5 and the last two are left out.
    count = byte(static_cast<int32_t>(std::min(N, combs.size())));
    std::transform(combs.begin(), combs.begin() + count, records.begin(),
                   [](const TCOMB& comb) { return CSMahLogic::Comb_Comb(comb); });
}

// Others learn that it is a concealed kong, not of which tile.
TCOMB hidden(TCOMB comb)
{
    // Only the tile codes are overwritten. The flag and the number of tiles stay, so a kong of
    // four still arrives as four tiles. The comb is a copy, so the caller's own keeps its codes.
    if (comb.flag == COMB_CKONG)
        comb.mahs.assign(comb.mahs.size(), MAH_HIDDEN);
    return comb;
}

} // namespace

// The open record to the seat's own player, the hidden one to all others.
template <class Open, class Hidden>
void CSMahLogic::sendHidden(int16_t seat, RefPtr<IUser> user, const Open& open,
                            const Hidden& hidden)
{
    if (!user) {
        const RefPtr<IUser> owner = m_base->GetPlayerUser(seat);
        m_base->SendStreamPacket_OnePlayer(owner, open);
        m_base->SendStreamPacket_NoSelf(owner, hidden);
    } else if (sitsAt(user, seat)) {
        m_base->SendStreamPacket_OnePlayer(user, open);
    } else {
        m_base->SendStreamPacket_OnePlayer(user, hidden);
    }
}

// --- The hand as a whole

void CSMahLogic::SendStepStart(RefPtr<IUser> user)
{
    SendTo(user, msgGameStep{.step = byte(getmd()->get_game_step_id())});
}

void CSMahLogic::SendStartGame(RefPtr<IUser> user)
{
    SendTo(user, msgStartGame());
}

void CSMahLogic::SendEndGame(RefPtr<IUser> user)
{
    SendTo(user, msgEndGame{.endType = getmd()->get_end_type()});
}

void CSMahLogic::SendRelinkEnter(RefPtr<IUser> user)
{
    SendTo(user, msgRelinkEnter());
}

void CSMahLogic::SendLookerEnter(RefPtr<IUser> user)
{
    SendTo(user, msgLookerEnter());
}

void CSMahLogic::SendPanData(RefPtr<IUser> user)
{
    const CMahData& data = *getmd();
    SendTo(user, msgPanData{.pan = data.getpan(),
                            .quan = data.getquan(),
                            .ju = data.getju(),
                            .firstBanker = byte(data.get_first_banker()),
                            .quanFeng = data.get_quan_feng(),
                            .banker = byte(data.getbanker()),
                            .laoZhuang = data.get_lao_zhuang(),
                            .baseScore = data.get_base_score()});
}

void CSMahLogic::SendThrowChip(int32_t number, RefPtr<IUser> user)
{
    TCHIPGROUP chips;
    msgThrowChip record;
    if (!getmd()->getchips(number, chips) || chips.chips.size() > record.dice.CAPACITY)
        return;
    record.seat = byte(chips.seat);
    record.dice.set(chips.chips);
    SendTo(user, record);
}

void CSMahLogic::SendTakeFirst(RefPtr<IUser> user)
{
    SendTo(user, msgTakeFirst());
}

void CSMahLogic::SendEndResult(RefPtr<IUser> user)
{
    std::string text;
    getmd()->getresult(text);
    msgEndResult record;
    setText(record.text, text);
    SendTo(user, record);
}

// --- The wall

// The count includes the opened tiles: a client takes each of them out with its msgOpenWall.
void CSMahLogic::SendWallMah(bool show, RefPtr<IUser> user)
{
    const CMahData& data = *getmd();
    // With 100 tiles left and one opened, wallCount is 101. The sum has to stay below 256 to fit
    // its byte.
    SendTo(user, msgWallMah{.wallCount = byte(data.countwalls() + data.countopens()),
                            .asc = byte(data.getasc()),
                            .desc = byte(data.getdesc()),
                            .firstAsc = byte(data.get_first_asc()),
                            .firstDesc = byte(data.get_first_desc()),
                            .show = show});
}

void CSMahLogic::SendOpenWalls(RefPtr<IUser> user)
{
    std::vector<TWALLMAH> opens;
    getmd()->getopens(opens);
    for (const TWALLMAH& open : opens)
        SendTo(user, msgOpenWall{.position = byte(open.index), .tile = open.mah});
}

void CSMahLogic::SendJokers(RefPtr<IUser> user)
{
    const TJOKERDATA& data = getmd()->getgdd().jokerdata;
    if (data.jokers.empty())
        return;
    msgJoker record;
    record.jokers.set(data.jokers);
    record.insteads.set(data.instds);
    SendTo(user, record);
}

// --- Whose turn it is, and what he may do

void CSMahLogic::SendPower(int16_t seat)
{
    // The limits go first: the player may answer as soon as he has the power, and by then his
    // client has to know the limits on his discard.
    if (HaveActionPower(seat, ACT_PLAY))
        SendPlayLmts(seat);
    int32_t power = 0;
    getmd()->get_act_power(seat, power);
    m_base->SendStreamPacket_OnePlayer(m_base->GetPlayerUser(seat),
                                       msgPower{.seat = byte(seat), .power = power});
}

void CSMahLogic::SendPlayLmts(int16_t seat)
{
    // Without a change since the last time there is nothing to tell. The flag is cleared before
    // the send, so that a change made by an answer arriving inside the send isn't wiped out
    // afterwards.
    if (!getmd()->is_update_play_lmt(seat))
        return;
    getmd()->set_update_play_lmt(seat, false);
    MahList limits;
    getmd()->get_play_lmts(seat, limits);
    msgPlayLmts record{.seat = byte(seat)};
    record.tiles.set(limits);
    m_base->SendStreamPacket_OnePlayer(m_base->GetPlayerUser(seat), record);
}

// A player in trust sees how soon the table plays for him. The others see an ordinary turn.
void CSMahLogic::SendClock(RefPtr<IUser> user)
{
    const int16_t seat = getmd()->get_who_play();
    const bool isTrusted = getmd()->istrust(seat);
    const msgClock clock{.seat = byte(seat), .seconds = byte(GetStepTimeLen())};
    const msgClock trusted{.seat = byte(seat), .seconds = byte(get_time_trust())};
    if (user) {
        m_base->SendStreamPacket_OnePlayer(user, isTrusted ? trusted : clock);
        return;
    }
    const RefPtr<IUser> owner = m_base->GetPlayerUser(seat);
    if (!owner)
        return;
    // In trust the table gets two different times, so one broadcast won't do: the owner is left
    // out of the first send and gets his own record in the second.
    if (isTrusted) {
        m_base->SendStreamPacket_NoSelf(owner, clock);
        m_base->SendStreamPacket_OnePlayer(owner, trusted);
    } else {
        m_base->SendStreamPacket_All(clock);
    }
}

void CSMahLogic::SendTrust(int16_t seat, bool trust)
{
    m_base->SendStreamPacket_OnePlayer(m_base->GetPlayerUser(seat),
                                       msgTrust{.seat = byte(seat), .trust = trust});
}

void CSMahLogic::SendTurnData(RefPtr<IUser> user)
{
    const TACTIONDATA& data = getmd()->getgdd().actiondata;
    // One record serves whoever receives it, the seat's own player included, so the drawn tile and
    // the kong go out as MAH_HIDDEN. The owner learns his tile from SendTake or SendPlayerMah.
    msgTurnData record{.justReplaced = data.just_replaced,
                       .justPlayed = data.just_played,
                       .justTook = MAH_HIDDEN,
                       .justKong = MAH_HIDDEN,
                       .justIndex = byte(data.just_index),
                       .justSeat = byte(data.just_seat),
                       .whoPlay = byte(data.who_play)};
    record.states.set(data.states);
    SendTo(user, record);
}

// --- A seat's tiles

void CSMahLogic::SendPlayerMah(int16_t seat, RefPtr<IUser> user, bool showAll)
{
    const TPLAYERMAHDATA* const player = getmd()->player(seat);
    if (!player)
        return;
    msgPlayerMah open{.seat = byte(seat)};
    setCombs(open.combCount, open.combs, player->combs);
    open.hand.set(player->hands);
    if (player->danfang.size() == 1) {
        open.hasDanFang = 1;
        open.danFangTile = player->danfang.front();
    }
    if (showAll) {
        SendTo(user, open);
        return;
    }
    // The concealed kongs are hidden in a copy, because player->combs belongs to the live data and
    // must keep its tiles.
    std::vector<TCOMB> combs = player->combs;
    std::transform(combs.begin(), combs.end(), combs.begin(), hidden);
    // For the tiles outside the combs the back carries counts alone, so their codes aren't in the
    // record at all: 13 tiles in hand go out as the number 13.
    msgPlayerBack back{.seat = byte(seat),
                       .handCount = getmd()->counthands(seat),
                       .danFangCount = getmd()->countdanfang(seat)};
    setCombs(back.combCount, back.combs, combs);
    sendHidden(seat, user, open, back);
}

void CSMahLogic::SendPlayerMahHu(int16_t seat, RefPtr<IUser> user)
{
    // The groups must be in the data already: win() calls the judge's mahjong() first, and
    // showHand() stores the hand and the last tile as groups of their own. That is why the
    // record's hand stays empty.
    std::vector<TCOMB> groups;
    getmd()->get_hu_combs(seat, groups);
    msgPlayerMah record{.seat = byte(seat)};
    setCombs(record.combCount, record.combs, groups);
    SendTo(user, record);
}

void CSMahLogic::SendFlower(int16_t seat, RefPtr<IUser> user)
{
    MahList flowers;
    getmd()->getflowers(seat, flowers);
    if (flowers.empty())
        return;
    msgFlower record{.seat = byte(seat)};
    record.flowers.set(flowers);
    SendTo(user, record);
}

void CSMahLogic::SendOutMah(int16_t seat, RefPtr<IUser> user)
{
    MahList outs;
    getmd()->getouts(seat, outs);
    if (outs.empty())
        return;
    msgOutMah record{.seat = byte(seat)};
    record.tiles.set(outs);
    SendTo(user, record);
}

// --- What a seat has done

void CSMahLogic::SendReplace(int16_t seat, MahCode mah, RefPtr<IUser> user)
{
    SendTo(user, msgReplace{.seat = byte(seat), .tile = mah});
}

void CSMahLogic::SendTake(int16_t seat, MahCode mah, RefPtr<IUser> user, bool showAll)
{
    const msgTake open{.seat = byte(seat), .tile = mah};
    // A draw is secret unless showAll is set. The others still get a record, with MAH_HIDDEN as
    // its tile, so that they see the seat has drawn.
    if (showAll)
        SendTo(user, open);
    else
        sendHidden(seat, user, open, msgTake{.seat = byte(seat), .tile = MAH_HIDDEN});
}

void CSMahLogic::SendPlay(int16_t seat, MahCode mah, RefPtr<IUser> user)
{
    SendTo(user, msgPlay{.seat = byte(seat), .tile = mah});
}

void CSMahLogic::SendAction(int16_t seat, const TCOMB& comb, RefPtr<IUser> user, bool showAll)
{
    const msgAction open{.seat = byte(seat), .comb = Comb_Comb(comb)};
    // The tiles of other melds are open to everybody, so only a concealed kong needs two records.
    // Its comb must already name its seat, which claim() sees to, or the others' clients drop it.
    if (showAll || comb.flag != COMB_CKONG)
        SendTo(user, open);
    else
        sendHidden(seat, user, open,
                   msgAction{.seat = byte(seat), .comb = Comb_Comb(hidden(comb))});
}

void CSMahLogic::SendHu(int16_t seat, RefPtr<IUser> user)
{
    SendTo(user, msgHu{.seat = byte(seat)});
}

void CSMahLogic::SendHuEx(const std::vector<int16_t>& seats, RefPtr<IUser> user)
{
    msgHuEx record;
    record.seats.set({seats.begin(), seats.end()});
    SendTo(user, record);
}

void CSMahLogic::SendFanCnt(int16_t seat, RefPtr<IUser> user)
{
    std::vector<TFANCNT> fans;
    getmd()->get_hu_fancnts(seat, fans);
    msgFanCnt record{.seat = byte(seat)};
    // fanCount is both the number so far and the next free index: the third fan goes to index 2
    // and leaves 3. Once the record is full, further fans are skipped, so the first ones in the
    // list take precedence.
    for (const TFANCNT& fan : fans)
        if (record.fanCount < record.fans.size())
            record.fans[record.fanCount++] = {.fanId = static_cast<int16_t>(fan.id),
                                              .times = byte(fan.count)};
    SendTo(user, record);
}

void CSMahLogic::SendTWait(int16_t seat, RefPtr<IUser> user)
{
    SendTo(user, msgTWait{.seat = byte(seat)});
}

void CSMahLogic::SendJustWaiting(int16_t seat, RefPtr<IUser> user)
{
    if (getmd()->is_just_waiting(seat))
        SendTo(user, msgJustWaiting{.seat = byte(seat)});
}

void CSMahLogic::SendWaiting(int16_t seat, RefPtr<IUser> user)
{
    if (getmd()->iswaiting(seat))
        SendTo(user, msgWaiting{.seat = byte(seat)});
}

// --- Arranged tiles

void CSMahLogic::SendSpecfData(int16_t seat)
{
    if (!getmd()->canspecf())
        return;
    MahList tiles;
    getmd()->get_to_specfs(tiles);
    msgSpecfData record;
    record.tiles.set(tiles);
    m_base->SendStreamPacket_OnePlayer(m_base->GetPlayerUser(seat), record);
}

void CSMahLogic::SendSpecfPower(int16_t seat, uint8_t rights)
{
    // runStep() calls this at STEP_PLAY_MAH without asking whether tiles can be arranged, so this
    // check keeps the message from ordinary tables.
    if (getmd()->canspecf())
        m_base->SendStreamPacket_OnePlayer(m_base->GetPlayerUser(seat),
                                           msgSpecfPower{.seat = byte(seat), .rights = rights});
}

void CSMahLogic::SendSpecfEnd(int16_t seat)
{
    if (getmd()->canspecf())
        m_base->SendStreamPacket_OnePlayer(m_base->GetPlayerUser(seat),
                                           msgSpecfEnd{.seat = byte(seat)});
}
