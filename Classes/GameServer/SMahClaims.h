#pragma once

#include "TableMessages.h"

#include <map>
#include <optional>
#include <string>
#include <variant>

class CMahData;

// What a player may answer when the table offers him something; nothing while he hasn't.
using ConActionBody =
    std::variant<std::monostate, msgReplace, msgPlay, msgCancel, msgHu, msgAction, msgTWait>;

// One action that a seat may take, with the seat's answer as soon as it has chosen this one.
struct CConAction
{
    int32_t power = 0; // ActPower
    int16_t seat = 0;
    int32_t weight = 0;
    ConActionBody body;

    bool isAnswered() const { return body.index() != 0; }
};

// Decides among the seats when several may act at once, such as on a discard. Every action open to
// a seat is an entry with a weight, and a seat's answer takes the place of its entries. As soon as
// nothing unanswered weighs as much as the best answer, that one is the decided claim.
class CSMahClaims
{
public:
    explicit CSMahClaims(CMahData& data) : m_data(data) {}
    virtual ~CSMahClaims() = default;

    // Offers every seat what it has the power to do. False when that is nothing.
    bool InitConActions();
    bool isOffered(int32_t power, int16_t seat) const;
    // Takes the answer of a seat. True when there is a decided claim now; nobody has any power
    // then.
    bool OnConAction(int32_t power, int16_t seat, const ConActionBody& body);
    bool HadRespConAction(int16_t seat) const;
    // May do something and hasn't answered.
    bool owesAnswer(int16_t seat) const;

    // The decided claim
    void ResetWaitConAction() { m_waitConAction = {}; }
    void SetWaitConAction(const CConAction& action) { m_waitConAction = action; }
    int32_t GetWaitConActionPowerID() const { return m_waitConAction.power; }
    int16_t GetWaitConActionSeat() const { return m_waitConAction.seat; }
    // Its request, when it is this action.
    template <class Request> std::optional<Request> GetWaitConAction(int32_t power) const
    {
        const auto* request = std::get_if<Request>(&m_waitConAction.body);
        return request && m_waitConAction.power == power ? std::optional(*request) : std::nullopt;
    }

    // What a seat needs to lay down such a meld; 0 for what is none.
    static int32_t GetPowerIDByCombFlag(uint8_t flag);
    int32_t GetConActionWeight(int16_t seat, int32_t power) const;

protected:
    // Whose win comes first on one discard; of equal ones that of the lowest seat. In the
    // wild-tile game all weigh the same (SMahLogicEx.cpp).
    virtual int32_t GetSeatWeight(int16_t seat) const;

private:
    CMahData& m_data;
    std::map<std::string, CConAction> m_conActions; // by "power'seat": the order settles ties
    CConAction m_waitConAction;
};
