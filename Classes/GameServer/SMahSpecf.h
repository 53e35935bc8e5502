#pragma once

#include "SMahJudge.h"
#include "TableMessages.h"

class CBaseLogic;
class CSMahSender;

// Arranged tiles, to try out what a dealt hand rarely shows: before the dice the seats choose their
// hands from the wall, one after another, and during play the rest of the wall. Only tables that
// allow it take these requests.
class CSMahSpecf
{
public:
    CSMahSpecf(const CBaseLogic& table, CSMahJudge& judge, CSMahSender& sender)
        : m_table(table), m_judge(judge), m_data(*judge.getmd()), m_sender(sender)
    {
    }

    // The first seat begins. True, here and below: all seats have chosen. Robots take what comes.
    bool Start();
    bool OnMsgSpecfEnd(const msgSpecfEnd& request);
    void OnMsgSpecfHand(const msgSpecfHand& request);
    void OnMsgSpecfDanFang(const msgSpecfDanFang& request);
    void OnMsgSpecfReq(const msgSpecfReq& request);
    void OnMsgSpecfWall(int16_t seat, const msgSpecfWall& request);

    // Asks the seat for its hand, again when its player comes back.
    void SendOffer(int16_t seat);
    int16_t GetNowSpecfSeat() const { return m_nowSeat; }

private:
    bool isAt(int32_t step) const;
    bool offerTo(int16_t seat);
    void refillPool();
    bool takeFromPool(const MahList& mahs);

    const CBaseLogic& m_table;
    CSMahJudge& m_judge;
    CMahData& m_data;
    CSMahSender& m_sender;
    int16_t m_nowSeat = 0;
};
