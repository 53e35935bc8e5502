#pragma once

#include "IUser.h"
#include "MahDataRecord.h"
#include "TableMessages.h"

class CFrameworkSender;
class CMahData;
class CSMahSettings;

// Tells players and watchers how the hand stands. A player sees his own tiles; everybody else,
// watchers included, gets their backs or their number. An empty user means everyone.
class CSMahSender
{
public:
    CSMahSender(CFrameworkSender& table, CMahData& data, const CSMahSettings& settings)
        : m_table(table), m_data(data), m_settings(settings)
    {
    }

    // The hand as a whole
    void SendStepStart(RefPtr<IUser> user = {});
    void SendStartGame(RefPtr<IUser> user = {});
    void SendEndGame(RefPtr<IUser> user = {});
    void SendRelinkEnter(RefPtr<IUser> user);
    void SendLookerEnter(RefPtr<IUser> user);
    void SendPanData(RefPtr<IUser> user = {});
    void SendThrowChip(int32_t number, RefPtr<IUser> user = {});
    void SendTakeFirst(RefPtr<IUser> user = {});
    void SendEndResult(RefPtr<IUser> user = {});

    // The wall
    void SendWallMah(bool show, RefPtr<IUser> user = {});
    void SendOpenWalls(RefPtr<IUser> user = {});
    void SendJokers(RefPtr<IUser> user = {});

    // Whose turn it is, and what he may do
    void SendPower(int16_t seat);
    void SendPlayLmts(int16_t seat);
    void SendClock(RefPtr<IUser> user = {});
    void SendTimeLeft(int16_t seat); // of an ordinary turn, to its player
    void SendTrust(int16_t seat, bool trust);
    void SendTurnData(RefPtr<IUser> user = {});

    // A seat's tiles
    void SendPlayerMah(int16_t seat, RefPtr<IUser> user = {}, bool showAll = false);
    void SendPlayerMahHu(int16_t seat, RefPtr<IUser> user = {});
    void SendFlower(int16_t seat, RefPtr<IUser> user = {});
    void SendOutMah(int16_t seat, RefPtr<IUser> user = {});

    // What a seat has done
    void SendReplace(int16_t seat, MahCode mah, RefPtr<IUser> user = {});
    void SendTake(int16_t seat, MahCode mah, RefPtr<IUser> user = {}, bool showAll = false);
    void SendPlay(int16_t seat, MahCode mah, RefPtr<IUser> user = {});
    void SendAction(int16_t seat, const TCOMB& comb, RefPtr<IUser> user = {}, bool showAll = false);
    void SendHu(int16_t seat, RefPtr<IUser> user = {});
    void SendHuEx(const std::vector<int16_t>& seats, RefPtr<IUser> user = {});
    void SendFanCnt(int16_t seat, RefPtr<IUser> user = {});
    void SendTWait(int16_t seat, RefPtr<IUser> user = {});
    void SendJustWaiting(int16_t seat, RefPtr<IUser> user = {});
    void SendWaiting(int16_t seat, RefPtr<IUser> user = {});

    // Arranged tiles
    void SendSpecfData(int16_t seat);
    void SendSpecfPower(int16_t seat, uint8_t rights);
    void SendSpecfEnd(int16_t seat);

private:
    msgClock clockFor(int16_t seat, int32_t time) const;
    template <class Record> void sendToSeat(int16_t seat, const Record& record);
    template <class Open, class Hidden>
    void sendHidden(int16_t seat, RefPtr<IUser> user, const Open& open, const Hidden& hidden);

    CFrameworkSender& m_table;
    CMahData& m_data;
    const CSMahSettings& m_settings;
};
