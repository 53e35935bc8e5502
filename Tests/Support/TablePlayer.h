/*
 * Plays one seat of a table from its messages alone. Each message that reaches SendMsg goes
 * through note, which keeps a picture of the game: the own hand, open combinations, the last
 * discard, powers and pending duties. act turns that picture into replies, either inside the
 * delivery or when a test calls it. The hand changes only when the table reports a move, so
 * sending a reply moves no tile by itself. act needs a console, given by sit or SetConsole.
 */
#pragma once

#include "CMahJudge.h"
#include "FrameMessages.h"
#include "IConsoleClient.h"
#include "MahEx.h"
#include "TableMessages.h"

#include <algorithm>
#include <functional>
#include <random>
#include <utility>

// A player without a window: sits at a console and plays by what the table tells him. He wins when
// he may and discards what fits least; a random one does whatever his powers allow.
class TablePlayer : public IConsoleSender
{
public:
    struct Style
    {
        bool random = false;
        bool answersInside = false; // the delivery; otherwise in act()
    };

    TablePlayer() : TablePlayer(Style()) {}
    // The same seed makes the same choices for the same messages, so a random game can be
    // repeated. Seeds 0 and 1 start the same sequence of minstd_rand.
    explicit TablePlayer(Style style, uint32_t seed = 1) : m_style(style), m_random(seed)
    {
        m_judge.oncreate();
    }
    ~TablePlayer() override
    {
        // The console held at the end is released here; sit and SetConsole don't release the one
        // they replace.
        if (console)
            IConsoleClient::ReleaseConsoleClient(console);
    }

    // The seat must be the one that the table writes into its records, since the handlers compare
    // it to tell this player's moves from the others'.
    void sit(IConsoleClient* newConsole, int16_t seat)
    {
        console = newConsole;
        m_seat = seat;
    }
    // Gives the answers that the table waits for.
    void act()
    {
        // Each duty is taken off before its reply goes out. With answersInside, a message that
        // arrives during send calls act again, and a flag still set would be answered twice.
        if (std::exchange(m_mayStart, false))
            send(msgPlayerStart());
        if (std::exchange(m_shownStep, 0))
            send(msgEndWait{.step = m_step, .seat = seat()});
        // This flag isn't cleared here: it stays until a msgTrust with trust 0 arrives for this
        // seat, and each act before that asks again.
        if (m_isTrusted)
            send(msgTrust{.seat = seat(), .trust = 0});
        if (m_power)
            answerPower();
    }

    std::string fanName(int32_t fan) const { return m_judge.getmf()->get_ft_name(fan); }

    // Hears everything before this player does.
    std::function<void(int id, const char* data, int length)> onMessage;
    IConsoleClient* console = nullptr;

    template <class T> void send(const T& record)
    {
        char body[recordSize<T>()];
        console->ReceiveMessage(T::ID, body, writeRecord(record, body));
    }

    void SetConsole(IConsoleClient* newConsole) override { console = newConsole; }
    int SendMsg(int id, const char* data, int length) override
    {
        if (onMessage)
            onMessage(id, data, length);
        note(id, data, length);
        // Without a console messages are still noted, but they can't be answered.
        if (m_style.answersInside && console)
            act();
        return 0;
    }

private:
    // Single bits, combined in the power of msgPower. The highest is 1 << 11 = 2048, so a draw
    // from 12 bits reaches them all.
    enum Power {
        PASS = 1,
        PLAY = 2,
        CHOW = 4,
        PUNG = 8,
        HU = 16,
        MKONG = 32,
        CKONG = 64,
        TKONG = 128,
        TWAIT = 256,
        REPLACE = 2048
    };

    uint8_t seat() const { return static_cast<uint8_t>(m_seat); }
    CMahRule& rule() const { return *m_judge.getmr(); }
    // The count is the divisor and must not be 0; claim and discard return on an empty list before
    // they draw.
    uint32_t pick(std::size_t count) { return m_random() % static_cast<uint32_t>(count); }

    // --- What the table tells

    void note(int id, const char* data, int length)
    {
        // T is deduced from the handler's parameter: its ID selects the message and its type
        // decides how the bytes are read. A message that fits no handler changes nothing.
        const auto on = [&]<class T>(void (TablePlayer::*noteRecord)(const T&)) {
            if (id == T::ID)
                (this->*noteRecord)(readRecord<T>(data, length));
        };
        on(&TablePlayer::noteButtons);
        on(&TablePlayer::noteRule);
        on(&TablePlayer::noteStep);
        on(&TablePlayer::noteDice);
        on(&TablePlayer::noteDeal);
        on(&TablePlayer::noteHand);
        on(&TablePlayer::noteTake);
        on(&TablePlayer::notePlay);
        on(&TablePlayer::noteReplace);
        on(&TablePlayer::noteAction);
        on(&TablePlayer::noteLimits);
        on(&TablePlayer::notePower);
        on(&TablePlayer::noteTrust);
    }
    void noteButtons(const msgShowBtn& record) { m_mayStart = record.buttons & BUTTON_START; }
    void noteRule(const msgGameRule& record)
    {
        // The casts aren't checked at run time, so the judge has to hold the Ex types. The
        // record's values go into the data before InitMahCfg receives it, and initgroups comes
        // last.
        auto* data = static_cast<CMahDataEx*>(m_judge.getmd());
        data->hong_zhong_gang = record.hongZhongGang;
        data->fa_cai_gang = record.faCaiGang;
        data->bai_ban_gang = record.baiBanGang;
        data->qi_pi = record.qiPi;
        InitMahCfg(data, static_cast<CMahRuleEx*>(m_judge.getmr()),
                   static_cast<CMahFanEx*>(m_judge.getmf()));
        m_judge.initgroups();
    }
    void noteStep(const msgGameStep& record)
    {
        m_step = record.step;
        // Powers belong to one step; dropping them here keeps act from answering a question that
        // is over.
        m_power = 0;
    }
    void noteDice(const msgThrowChip&) { m_shownStep = m_step; }
    void noteDeal(const msgTakeFirst&) { m_shownStep = m_step; }
    void noteHand(const msgPlayerMah& record)
    {
        if (record.seat != m_seat)
            return;
        // Replaces the whole hand, so nothing of an earlier game remains in it or in the
        // combinations.
        m_hand = record.hand.get();
        if (record.hasDanFang)
            m_hand.push_back(record.danFangTile);
        m_combs.clear();
    }
    void noteTake(const msgTake& record)
    {
        if (record.seat == m_seat)
            m_hand.push_back(record.tile);
    }
    void notePlay(const msgPlay& record)
    {
        // Kept for every seat, because chow, pung and mkong are tested against this tile and
        // noteAction needs it too.
        m_played = record.tile;
        m_playedBy = record.seat;
        if (record.seat == m_seat)
            remove(record.tile);
    }
    void noteReplace(const msgReplace& record)
    {
        if (record.seat == m_seat)
            remove(record.tile);
    }
    void noteAction(const msgAction& record)
    {
        if (record.seat != m_seat)
            return;
        TCOMB comb;
        comb.flag = record.comb.combFlag;
        comb.seat = static_cast<int8_t>(record.comb.fromSeat);
        comb.mahs = comb.patmahs = record.comb.tiles.get();
        comb.takemahs = record.comb.claimedTiles.get();
        if (comb.flag == COMB_TKONG) { // three of its tiles lie there already
            // One tile leaves the hand and joins an open pung, whose entry goes because the kong
            // added below takes its place.
            remove(comb.mahs.front());
            std::erase_if(m_combs, [&](const TCOMB& pung) {
                return pung.flag == COMB_PUNG && pung.mahs.front() == comb.mahs.front();
            });
        } else {
            // The claimed tile was never in this hand, so one copy is left out: a pung costs two
            // tiles, and a chow of 3, 4, 5 on a discarded 4 costs the 3 and the 5. m_played must
            // therefore be among the tiles. A COMB_CKONG comes wholly from the hand.
            MahList own = comb.mahs;
            if (comb.flag != COMB_CKONG)
                own.erase(std::find(own.begin(), own.end(), m_played));
            for (const MahCode mah : own)
                remove(mah);
        }
        m_combs.push_back(comb);
    }
    void noteLimits(const msgPlayLmts& record) { m_limits = record.tiles.get(); }
    void notePower(const msgPower& record)
    {
        if (record.seat == m_seat)
            m_power = record.power;
    }
    void noteTrust(const msgTrust& record)
    {
        if (record.seat == m_seat)
            m_isTrusted = record.trust != 0;
    }
    void remove(MahCode mah)
    {
        // Takes out a single copy, as equal tiles are separate entries, and does nothing if there
        // is none.
        if (const auto found = std::find(m_hand.begin(), m_hand.end(), mah); found != m_hand.end())
            m_hand.erase(found);
    }

    // --- What he does

    std::vector<TCOMB> melds(int power) const
    {
        std::vector<TCOMB> found;
        if (power == CHOW)
            rule().testchow(m_hand, m_played, m_playedBy, found);
        else if (power == PUNG)
            rule().testpung(m_hand, m_played, m_playedBy, found);
        else if (power == MKONG)
            rule().testmkong(m_hand, m_played, m_playedBy, found);
        else if (power == CKONG)
            rule().testckong(m_hand, m_seat, found);
        else if (power == TKONG)
            rule().testtkong(m_combs, m_hand, found);
        return found;
    }
    bool claim(int power)
    {
        // False tells answerPower that no tiles fit this power, so that it tries the next kind.
        const std::vector<TCOMB> found = melds(power);
        if (found.empty())
            return false;
        const TCOMB& comb = found[m_style.random ? pick(found.size()) : 0];
        msgAction record{.seat = seat()};
        record.comb.combFlag = comb.flag;
        record.comb.fromSeat = static_cast<uint8_t>(comb.seat);
        record.comb.tiles.set(comb.mahs);
        record.comb.claimedTiles.set(comb.takemahs);
        send(record);
        return true;
    }
    void discard()
    {
        // Tiles in m_limits are barred: with 2, 5, 5 in hand and 5 barred, the 2 remains. If
        // nothing remains, nothing is sent.
        MahList allowed = m_hand;
        std::erase_if(allowed, [&](MahCode mah) {
            return std::find(m_limits.begin(), m_limits.end(), mah) != m_limits.end();
        });
        MahCode mah = 0;
        if (allowed.empty())
            return;
        // When get_ai_auto_play returns false, a random allowed tile is taken, whatever the style.
        if (m_style.random || !rule().get_ai_auto_play(allowed, mah))
            mah = allowed[pick(allowed.size())];
        send(msgPlay{.seat = seat(), .tile = mah});
    }
    void answerPower()
    {
        int power = std::exchange(m_power, 0);
        // A hit narrows power to one bit, and later draws can hit only that one. With PLAY and
        // PASS (3), the draws 7, 0, 4 leave PASS, since 1 << 0 = 1. After three misses the order
        // below decides among all powers.
        if (m_style.random) {
            // One of the powers, with the others as second thoughts.
            for (int tries = 0; tries < 3; ++tries)
                if (const int one = 1 << pick(12); power & one)
                    power = one;
        }
        if (power & HU)
            return send(msgHu{.seat = seat()});
        // Kongs come before a pung. Only the random style takes a chow.
        for (const int kind : {CKONG, TKONG, MKONG, PUNG, CHOW})
            if ((power & kind) && (m_style.random || kind != CHOW) && claim(kind))
                return;
        if (power & REPLACE)
            for (const MahCode mah : m_hand)
                if (rule().ishua(mah))
                    return send(msgReplace{.seat = seat(), .tile = mah});
        if (power & PLAY)
            return discard();
        if (power & PASS)
            return send(msgCancel{.seat = seat()});
        if (power & TWAIT)
            return send(msgTWait{.seat = seat()});
    }

    Style m_style;
    std::minstd_rand m_random;
    CCMahJudge m_judge;

    int16_t m_seat = 0;
    bool m_mayStart = false;
    bool m_isTrusted = false;
    uint8_t m_step = 0;
    uint8_t m_shownStep = 0; // what it had to show is shown
    int32_t m_power = 0;

    MahList m_hand;
    MahList m_limits;
    std::vector<TCOMB> m_combs;
    MahCode m_played = 0;
    int16_t m_playedBy = 0;
};
