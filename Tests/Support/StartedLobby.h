#pragma once

#include "GameDataCache.h"
#include "Lobby.h"
#include "MutableHttpWrap.h"
#include "NativeHttpWrap.h"
#include "PaidOrders.h"

#include <json/json.h>

#include <memory>

// The one lobby, as it is when the game starts: without the user, the orders and the requests that
// an earlier test of the program has left.
inline ILobby& startedLobby()
{
    auto& lobby = static_cast<CLobby&>(*ILobby::CreateLobby());
    std::destroy_at(&lobby);
    for (int kind = EREQ_GAMEINFO; kind <= EREQ_QUICKREGISTERSMG; ++kind) {
        NativeHttpWrap::Release(kind);
        MutableHttpWrap::Release(kind);
    }
    std::construct_at(&lobby);
    constexpr int kNobodyYet = -1;
    LobbyEngine("", "", static_cast<ILobby::USERTYPE>(kNobodyYet)); // keeps the last login's kind
    cache().init();
    paidorders::takeVerdict({}, nullptr); // ends a claim that no service has answered
    paidorders::onLogin();
    return lobby;
}
