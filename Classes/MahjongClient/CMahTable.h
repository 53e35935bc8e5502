#pragma once

#include "CMahJudgeEx.h"
#include "TableCommands.h"
#include "TableMessages.h"

#include <memory>
#include <ranges>
#include <string>

// A table as its own player sees it: his copy of the game (a judge with its data), who sits where,
// and the window that shows it. All parts of the table's logic work on it.
//
// Positions on the screen ("local", GamePact.h) go round from the own player's, which is 1. The
// number of players in place of a position means all of them.
class CCMahTable : public TableCommands
{
public:
    void oncreate(GCFW::uiFrameworkInterface* framework);
    bool check() const override;
    GCFW::uiFrameworkInterface* getfw() const override { return m_framework; }

    // Offline the answer comes inside this call.
    template <class Request> void SendStreamPacket(const Request& request)
    {
        char body[recordSize<Request>()];
        if (m_framework)
            m_framework->SendPacket(Request::ID, body,
                                    static_cast<uint16_t>(writeRecord(request, body)));
    }

    // ---- The own copy of the game

    CCMahJudge* getmj() const { return m_judge.get(); }
    CMahData* getmd() const { return m_judge ? m_judge->getmd() : nullptr; }
    CMahRule* getmr() const { return m_judge ? m_judge->getmr() : nullptr; }
    CMahFan* getmf() const { return m_judge ? m_judge->getmf() : nullptr; }
    // The same, with what the wild-tile variant adds
    CCMahJudgeEx* getmjx() const { return static_cast<CCMahJudgeEx*>(getmj()); }
    CMahDataEx* getmdx() const { return static_cast<CMahDataEx*>(getmd()); }
    CMahRuleEx* getmrx() const { return static_cast<CMahRuleEx*>(getmr()); }
    CMahFanEx* getmfx() const { return static_cast<CMahFanEx*>(getmf()); }
    // A fresh judge with nothing configured, as after oncreate. Keep no pointer to the old one.
    void renewJudge();

    bool IsGameing() const;
    bool isAtStep(int32_t step) const { return check() && getmd()->get_game_step_id() == step; }
    bool HaveActionPower(int32_t mask) const; // any of these actions is open to the player
    // The badge of the banker says for how many hands he has been that, up to the most it can show.
    void showBankerBadge(const std::string& key, int32_t most = 5);

    // ---- Seats and positions

    bool checkseat(int16_t seat) const;
    void set_max_player(int16_t count);
    int16_t get_max_player() const; // 4 before the logic is ready
    int16_t GetMySeatNo() const;    // -1 before the logic is ready, 0 without an own player
    uint8_t ownSeat() const { return static_cast<uint8_t>(GetMySeatNo()); } // in requests
    int16_t GetSeatByLocal(int16_t local) const;
    // The position of a seat as the reference seat sees it; -1: as the own player does.
    int16_t GetLocalBySeat(int16_t seat, int16_t reference = -1) const;
    // The one position, or all of them for the number of players. None before the logic is ready.
    std::ranges::iota_view<int16_t, int16_t> positions(int16_t local) const;

    // ---- Players

    GCFW::IPLAYER* GetSelfPlayer() const;
    bool IsSelfLooker() const;
    GCFW::IPLAYER* GetPlayerBySeat(int16_t seat) const; // no watchers
    GCFW::IPLAYER* GetPlayerByLocal(int16_t local) const;
    GCFW::IPLAYER* GetSeatedPlayer(uint64_t userId) const; // null also for watchers
    void GetNickName(int16_t seat, std::string& name) const;

private:
    std::unique_ptr<CCMahJudge, void (*)(CCMahJudge*)> m_judge{nullptr,
                                                               &CCMahJudge::release_mah_judge};
    GCFW::uiFrameworkInterface* m_framework = nullptr;
};
