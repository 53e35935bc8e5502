/*
 * Prepares the effects and the offer timer, and keeps names and ready signs in step with players
 * who enter, get ready, leave or start. The handlers look the user up among the seated players and
 * do nothing if he isn't found.
 */
#include "CMahLogic.h"

#include "FrameworkPlayer.h"

void CCMahLogic::init()
{
    m_effects.OnInit();
    m_offerRest.Init(getfw());
}

void CCMahLogic::OnPlayerData(uint64_t userId)
{
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    if (player && player->GetPlayState() == PLAYER_READY)
        ShowPlayerReady(GetLocalBySeat(player->getSeat()), true);
}

void CCMahLogic::OnPlayerEnter(uint64_t userId, bool)
{
    if (const GCFW::IPLAYER* const player = GetSeatedPlayer(userId))
        ShowPlayerName(GetLocalBySeat(player->getSeat()), true);
}

void CCMahLogic::OnPlayerLeave(uint64_t userId)
{
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    if (!player)
        return;
    const int16_t local = GetLocalBySeat(player->getSeat());
    ShowPlayerName(local, false);
    ShowPlayerReady(local, false);
    dropOffers(); // a running hand ends with him
    KillClock();
}

void CCMahLogic::OnPlayerStart(uint64_t userId)
{
    const GCFW::IPLAYER* const player = GetSeatedPlayer(userId);
    // Without the null test, an unknown user would match a missing own player and clear the table.
    if (player && player == GetSelfPlayer())
        ClearTable();
}
