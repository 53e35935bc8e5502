/*
 * Turns the state of the hand into message records and hands them to the table for sending. Most
 * methods take a user, who then is the only receiver. Records with secret tiles are built twice,
 * open and hidden, and sendHidden decides who gets which; powers, discard limits, trust and
 * arranged tiles go to the seat's own player alone. The hand data is only read, except that
 * SendPlayLmts clears the seat's update mark, so a second call sends nothing until the mark is set
 * again.
 */
#include "SMahSender.h"

#include "FrameworkSender.h"
#include "MahData.h"
#include "SMahSettings.h"
#include "TableClock.h"

#include <algorithm>

namespace {

// Keeps the low eight bits: 256 becomes 0, and a seat of -1 goes out as 255.
uint8_t byte(int32_t value)
{
    return static_cast<uint8_t>(value);
}

bool sitsAt(const RefPtr<IUser>& user, int16_t seat)
{
    // The seat number alone is not enough: a watcher who carries the same number would otherwise
    // get the open tiles. The user must not be empty, which sendHidden tests first.
    return user->getSeat() == seat && user->getState() != USER_WATCHER;
}

template <std::size_t N>
void setCombs(uint8_t& count, std::array<msgComb, N>& records, const std::vector<TCOMB>& combs)
{
    // Combs beyond the record's room are dropped: 6 combs for an array of 5 give a count of 5. The
    // count is set first because it also ends the copying below.
    count = byte(static_cast<int32_t>(std::min(N, combs.size())));
    std::transform(combs.begin(), combs.begin() + count, records.begin(),
                   [](const TCOMB& comb) { return Comb_Comb(comb); });
}

// Others learn that it is a concealed kong, not of which tile.
TCOMB hidden(TCOMB comb)
{
    // The comb is a copy, so the caller's tiles stay as they are. The number of tiles is kept, and
    // combs of other kinds pass unchanged.
    if (comb.flag == COMB_CKONG)
        comb.mahs.assign(comb.mahs.size(), MAH_HIDDEN);
    return comb;
}

} // namespace

template <class Record> void CSMahSender::sendToSeat(int16_t seat, const Record& record)
{
    m_table.SendStreamPacket_OnePlayer(m_table.GetPlayerUser(seat), record);
}

// The open record to the seat's own player, the hidden one to all others.
template <class Open, class Hidden>
void CSMahSender::sendHidden(int16_t seat, RefPtr<IUser> user, const Open& open,
                             const Hidden& hidden)
{
    // For everyone, two sends are needed, one to the owner and one to the rest. For a single user,
    // his seat and state choose the record.
    if (!user) {
        const RefPtr<IUser> owner = m_table.GetPlayerUser(seat);
        m_table.SendStreamPacket_OnePlayer(owner, open);
        m_table.SendStreamPacket_NoSelf(owner, hidden);
    } else if (sitsAt(user, seat)) {
        m_table.SendStreamPacket_OnePlayer(user, open);
    } else {
        m_table.SendStreamPacket_OnePlayer(user, hidden);
    }
}

// --- The hand as a whole

void CSMahSender::SendStepStart(RefPtr<IUser> user)
{
    m_table.SendTo(user, msgGameStep{.step = byte(m_data.get_game_step_id())});
}

void CSMahSender::SendStartGame(RefPtr<IUser> user)
{
    m_table.SendTo(user, msgStartGame());
}

void CSMahSender::SendEndGame(RefPtr<IUser> user)
{
    m_table.SendTo(user, msgEndGame{.endType = m_data.get_end_type()});
}

void CSMahSender::SendRelinkEnter(RefPtr<IUser> user)
{
    m_table.SendTo(user, msgRelinkEnter());
}

void CSMahSender::SendLookerEnter(RefPtr<IUser> user)
{
    m_table.SendTo(user, msgLookerEnter());
}

void CSMahSender::SendPanData(RefPtr<IUser> user)
{
    m_table.SendTo(user, msgPanData{.pan = m_data.getpan(),
                                    .quan = m_data.getquan(),
                                    .ju = m_data.getju(),
                                    .firstBanker = byte(m_data.get_first_banker()),
                                    .quanFeng = m_data.get_quan_feng(),
                                    .banker = byte(m_data.getbanker()),
                                    .laoZhuang = m_data.get_lao_zhuang(),
                                    .baseScore = m_data.get_base_score()});
}

void CSMahSender::SendThrowChip(int32_t number, RefPtr<IUser> user)
{
    TCHIPGROUP chips;
    msgThrowChip record;
    // A throw that is not known, or has more dice than the record can hold, is not sent at all
    // rather than cut short.
    if (!m_data.getchips(number, chips) || chips.chips.size() > record.dice.CAPACITY)
        return;
    record.seat = byte(chips.seat);
    record.dice.set(chips.chips);
    m_table.SendTo(user, record);
}

void CSMahSender::SendTakeFirst(RefPtr<IUser> user)
{
    m_table.SendTo(user, msgTakeFirst());
}

void CSMahSender::SendEndResult(RefPtr<IUser> user)
{
    std::string text;
    m_data.getresult(text);
    msgEndResult record;
    setText(record.text, text);
    m_table.SendTo(user, record);
}

// --- The wall

// The count includes the opened tiles: a client takes each of them out with its msgOpenWall.
void CSMahSender::SendWallMah(bool show, RefPtr<IUser> user)
{
    // With 83 tiles in the wall and 1 opened, 84 goes out, and the one msgOpenWall brings the
    // client back to 83.
    m_table.SendTo(user, msgWallMah{.wallCount = byte(m_data.countwalls() + m_data.countopens()),
                                    .asc = byte(m_data.getasc()),
                                    .desc = byte(m_data.getdesc()),
                                    .firstAsc = byte(m_data.get_first_asc()),
                                    .firstDesc = byte(m_data.get_first_desc()),
                                    .show = show});
}

void CSMahSender::SendOpenWalls(RefPtr<IUser> user)
{
    std::vector<TWALLMAH> opens;
    m_data.getopens(opens);
    for (const TWALLMAH& open : opens)
        m_table.SendTo(user, msgOpenWall{.position = byte(open.index), .tile = open.mah});
}

void CSMahSender::SendJokers(RefPtr<IUser> user)
{
    const TJOKERDATA& data = m_data.getgdd().jokerdata;
    // A hand without jokers sends no record, not an empty one.
    if (data.jokers.empty())
        return;
    msgJoker record;
    record.jokers.set(data.jokers);
    record.insteads.set(data.instds);
    m_table.SendTo(user, record);
}

// --- Whose turn it is, and what he may do

void CSMahSender::SendPower(int16_t seat)
{
    // The limits go out ahead of the power, so the client has the barred tiles before it learns
    // that the seat may discard.
    if (m_data.is_act_power(seat, ACT_PLAY))
        SendPlayLmts(seat);
    int32_t power = 0;
    m_data.get_act_power(seat, power);
    sendToSeat(seat, msgPower{.seat = byte(seat), .power = power});
}

void CSMahSender::SendPlayLmts(int16_t seat)
{
    // SendPower comes here whenever the seat may discard, but the limits go out only after they
    // were marked as changed. An empty list is sent too, unlike in SendFlower or SendOutMah.
    if (!m_data.is_update_play_lmt(seat))
        return;
    m_data.set_update_play_lmt(seat, false);
    MahList limits;
    m_data.get_play_lmts(seat, limits);
    msgPlayLmts record{.seat = byte(seat)};
    record.tiles.set(limits);
    sendToSeat(seat, record);
}

// What is left of a turn that lasts so long. At least a second: 0 would start no clock.
msgClock CSMahSender::clockFor(int16_t seat, int32_t time) const
{
    // A step of 20 seconds that began 7 seconds ago leaves 13. After 25 seconds the rest would be
    // -5, and 1 is sent.
    const int32_t passed = tableTime() - m_data.get_game_step_time();
    return {.seat = byte(seat), .seconds = byte(std::max(time - passed, 1))};
}

// A player in trust sees how soon the table plays for him. The others see an ordinary turn.
void CSMahSender::SendClock(RefPtr<IUser> user)
{
    const int16_t seat = m_data.get_who_play();
    const bool isTrusted = m_data.istrust(seat);
    // Both clocks count from the start of the same step. One second into a turn of 20 seconds with
    // a trust time of 3, the ordinary clock shows 19 and the trusted one 2.
    const msgClock clock = clockFor(seat, m_settings.GetStepTimeLen(m_data));
    const msgClock trusted = clockFor(seat, m_settings.get_time_trust());
    if (user) {
        m_table.SendStreamPacket_OnePlayer(user, isTrusted ? trusted : clock);
        return;
    }
    const RefPtr<IUser> owner = m_table.GetPlayerUser(seat);
    // If the seat has no user, a clock meant for everyone is not sent to anyone.
    if (!owner)
        return;
    if (isTrusted) {
        m_table.SendStreamPacket_NoSelf(owner, clock);
        m_table.SendStreamPacket_OnePlayer(owner, trusted);
    } else {
        m_table.SendStreamPacket_All(clock);
    }
}

void CSMahSender::SendTimeLeft(int16_t seat)
{
    sendToSeat(seat, clockFor(seat, m_settings.GetStepTimeLen(m_data)));
}

void CSMahSender::SendTrust(int16_t seat, bool trust)
{
    sendToSeat(seat, msgTrust{.seat = byte(seat), .trust = trust});
}

void CSMahSender::SendTurnData(RefPtr<IUser> user)
{
    const TACTIONDATA& data = m_data.getgdd().actiondata;
    // All receivers get the same record, so the tile just taken and the kong tile are masked for
    // everybody, the seat's own player included.
    msgTurnData record{.justReplaced = data.just_replaced,
                       .justPlayed = data.just_played,
                       .justTook = MAH_HIDDEN,
                       .justKong = MAH_HIDDEN,
                       .justIndex = byte(data.just_index),
                       .justSeat = byte(data.just_seat),
                       .whoPlay = byte(data.who_play)};
    record.states.set(data.states);
    m_table.SendTo(user, record);
}

// --- A seat's tiles

void CSMahSender::SendPlayerMah(int16_t seat, RefPtr<IUser> user, bool showAll)
{
    const TPLAYERMAHDATA* const player = m_data.player(seat);
    if (!player)
        return;
    msgPlayerMah open{.seat = byte(seat)};
    setCombs(open.combCount, open.combs, player->combs);
    open.hand.set(player->hands);
    // Only a danfang of exactly one tile is shown in the open record; otherwise both fields keep
    // their defaults. The hidden record carries just the count.
    if (player->danfang.size() == 1) {
        open.hasDanFang = 1;
        open.danFangTile = player->danfang.front();
    }
    // This skips the split between owner and others, so a caller may set showAll only when
    // everybody addressed may see the hand and the concealed kongs.
    if (showAll) {
        m_table.SendTo(user, open);
        return;
    }
    // Masking works on a copy, since player points at the hand's own data, which must keep the
    // real tiles.
    std::vector<TCOMB> combs = player->combs;
    std::transform(combs.begin(), combs.end(), combs.begin(), hidden);
    msgPlayerBack back{.seat = byte(seat),
                       .handCount = m_data.counthands(seat),
                       .danFangCount = m_data.countdanfang(seat)};
    setCombs(back.combCount, back.combs, combs);
    sendHidden(seat, user, open, back);
}

void CSMahSender::SendPlayerMahHu(int16_t seat, RefPtr<IUser> user)
{
    // The winner's tiles go out as the groups of the winning hand, concealed kongs unmasked, and
    // the same to all receivers. The record's hand field is left unset.
    std::vector<TCOMB> groups;
    m_data.get_hu_combs(seat, groups);
    msgPlayerMah record{.seat = byte(seat)};
    setCombs(record.combCount, record.combs, groups);
    m_table.SendTo(user, record);
}

void CSMahSender::SendFlower(int16_t seat, RefPtr<IUser> user)
{
    MahList flowers;
    m_data.getflowers(seat, flowers);
    // Without flowers no record goes out, so a caller may go through all seats without asking
    // first.
    if (flowers.empty())
        return;
    msgFlower record{.seat = byte(seat)};
    record.flowers.set(flowers);
    m_table.SendTo(user, record);
}

void CSMahSender::SendOutMah(int16_t seat, RefPtr<IUser> user)
{
    MahList outs;
    m_data.getouts(seat, outs);
    if (outs.empty())
        return;
    msgOutMah record{.seat = byte(seat)};
    record.tiles.set(outs);
    m_table.SendTo(user, record);
}

// --- What a seat has done

void CSMahSender::SendReplace(int16_t seat, MahCode mah, RefPtr<IUser> user)
{
    m_table.SendTo(user, msgReplace{.seat = byte(seat), .tile = mah});
}

void CSMahSender::SendTake(int16_t seat, MahCode mah, RefPtr<IUser> user, bool showAll)
{
    const msgTake open{.seat = byte(seat), .tile = mah};
    // Unless showAll is set, the others still learn that the seat took a tile, but get MAH_HIDDEN
    // in its place.
    if (showAll)
        m_table.SendTo(user, open);
    else
        sendHidden(seat, user, open, msgTake{.seat = byte(seat), .tile = MAH_HIDDEN});
}

void CSMahSender::SendPlay(int16_t seat, MahCode mah, RefPtr<IUser> user)
{
    m_table.SendTo(user, msgPlay{.seat = byte(seat), .tile = mah});
}

void CSMahSender::SendAction(int16_t seat, const TCOMB& comb, RefPtr<IUser> user, bool showAll)
{
    const msgAction open{.seat = byte(seat), .comb = Comb_Comb(comb)};
    // Only a concealed kong has something to hide. A chow, a pung or another kong goes to
    // everybody in the same form.
    if (showAll || comb.flag != COMB_CKONG)
        m_table.SendTo(user, open);
    else
        sendHidden(seat, user, open,
                   msgAction{.seat = byte(seat), .comb = Comb_Comb(hidden(comb))});
}

void CSMahSender::SendHu(int16_t seat, RefPtr<IUser> user)
{
    m_table.SendTo(user, msgHu{.seat = byte(seat)});
}

void CSMahSender::SendHuEx(const std::vector<int16_t>& seats, RefPtr<IUser> user)
{
    msgHuEx record;
    record.seats.set({seats.begin(), seats.end()});
    m_table.SendTo(user, record);
}

void CSMahSender::SendFanCnt(int16_t seat, RefPtr<IUser> user)
{
    std::vector<TFANCNT> fans;
    m_data.get_hu_fancnts(seat, fans);
    msgFanCnt record{.seat = byte(seat)};
    for (const TFANCNT& fan : fans)
        if (record.fanCount < record.fans.size())
            record.fans[record.fanCount++] = {.fanId = static_cast<int16_t>(fan.id),
                                              .times = byte(fan.count)};
    m_table.SendTo(user, record);
}

void CSMahSender::SendTWait(int16_t seat, RefPtr<IUser> user)
{
    m_table.SendTo(user, msgTWait{.seat = byte(seat)});
}

void CSMahSender::SendJustWaiting(int16_t seat, RefPtr<IUser> user)
{
    // The state is tested here, so a call for a seat that is not in it does nothing. SendWaiting
    // works the same way.
    if (m_data.is_just_waiting(seat))
        m_table.SendTo(user, msgJustWaiting{.seat = byte(seat)});
}

void CSMahSender::SendWaiting(int16_t seat, RefPtr<IUser> user)
{
    if (m_data.iswaiting(seat))
        m_table.SendTo(user, msgWaiting{.seat = byte(seat)});
}

// --- Arranged tiles

void CSMahSender::SendSpecfData(int16_t seat)
{
    if (!m_data.canspecf())
        return;
    MahList tiles;
    // The tiles do not depend on the seat, which only chooses the receiver.
    m_data.get_to_specfs(tiles);
    msgSpecfData record;
    record.tiles.set(tiles);
    sendToSeat(seat, record);
}

void CSMahSender::SendSpecfPower(int16_t seat, uint8_t rights)
{
    // The rights are passed on as they come. Like the other two methods for arranged tiles, this
    // one stays silent when the hand does not allow arranging.
    if (m_data.canspecf())
        sendToSeat(seat, msgSpecfPower{.seat = byte(seat), .rights = rights});
}

void CSMahSender::SendSpecfEnd(int16_t seat)
{
    if (m_data.canspecf())
        sendToSeat(seat, msgSpecfEnd{.seat = byte(seat)});
}
