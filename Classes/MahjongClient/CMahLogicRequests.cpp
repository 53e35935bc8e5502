#include "CMahLogic.h"

// The player's requests. One that he may not make now is not sent. When the table carries a request
// out, it tells all players with a message.

bool CCMahLogic::mayAnswer(int32_t action) const
{
    return !IsSelfLooker() && HaveActionPower(action);
}

// Tells the table that this step has been shown, so that it can go on.
void CCMahLogic::SendEndWait()
{
    if (!IsSelfLooker() && check())
        SendStreamPacket(msgEndWait{.step = static_cast<uint8_t>(getmd()->get_game_step_id()),
                                    .seat = ownSeat()});
}

void CCMahLogic::SendTrust(bool trust)
{
    if (!IsSelfLooker())
        SendStreamPacket(msgTrust{.seat = ownSeat(), .trust = trust});
}

void CCMahLogic::SendPlay(MahCode mah)
{
    if (mayAnswer(ACT_PLAY))
        SendStreamPacket(msgPlay{.seat = ownSeat(), .tile = mah});
}

void CCMahLogic::SendReplace(MahCode mah)
{
    if (mayAnswer(ACT_REPLACE))
        SendStreamPacket(msgReplace{.seat = ownSeat(), .tile = mah});
}

void CCMahLogic::SendAction(const TCOMB& comb)
{
    if (IsSelfLooker() || !IsGameing())
        return;
    keepTurn();
    SendStreamPacket(msgAction{.seat = ownSeat(), .comb = Comb_Comb(comb)});
}

void CCMahLogic::SendCancel()
{
    if (mayAnswer(ACT_CANCEL))
        SendStreamPacket(msgCancel{.seat = ownSeat()});
}

void CCMahLogic::SendHu()
{
    if (!mayAnswer(ACT_HU))
        return;
    keepTurn();
    SendStreamPacket(msgHu{.seat = ownSeat()});
}

void CCMahLogic::SendTWait()
{
    if (mayAnswer(ACT_TWAIT))
        SendStreamPacket(msgTWait{.seat = ownSeat()});
}

void CCMahLogic::SendRobotLevel(uint8_t level)
{
    SendStreamPacket(msgRobotLevel{.level = level});
}
