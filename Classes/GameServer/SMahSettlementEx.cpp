#include "SMahSettlementEx.h"

#include "FanTable.h"

#include <algorithm>
#include <numeric>

namespace {

bool hasFan(const std::vector<TFANCNT>& fans, int32_t id)
{
    return std::any_of(fans.begin(), fans.end(), [id](const TFANCNT& fan) { return fan.id == id; });
}

} // namespace

void CSMahSettlementEx::resultfan(int32_t, int32_t, int32_t, int32_t, int32_t, int32_t,
                                  const std::string& label)
{
    const int16_t winner = m_judge.getHuPlayerSeat();
    Scores scores(m_data.get_max_player(), 0);
    m_data.findChengbao(winner);
    switch (m_data.get_hu_type(winner)) {
    case HU_SELF_DRAWN:
    case HU_ON_DISCARD:
    case HU_ON_FLOWER:
        calculateWinLostScore(winner, scores);
        break;
    case HU_ROBBED_KONG: {
        // The robbed seat pays what it would have won itself.
        const int16_t robbed = m_data.getdiscard(winner);
        calculateWinLostScore(robbed, scores);
        const int32_t won = scores[robbed];
        std::fill(scores.begin(), scores.end(), 0);
        scores[winner] = won;
        scores[robbed] = -won;
    }
    }
    resultex(scores, label);
}

const std::vector<TFANCNT>& CSMahSettlementEx::fansOf(int16_t winner) const
{
    return m_data.player(winner)->hu_fancnts;
}

void CSMahSettlementEx::calculateWinLostScore(int16_t winner, Scores& scores)
{
    const int64_t winnerMult = calculateBeiShuNum(winner, winner);
    Scores payments(m_data.get_max_player(), 0);
    for (const int16_t seat : m_data.seats())
        if (seat != winner)
            payments[seat] = static_cast<int32_t>(
                std::min<int64_t>(calculateBaseScoreByFan(winner, seat) * winnerMult *
                                      calculateBeiShuNum(seat, winner),
                                  INT32_MAX));
    limitPayments(winner, payments);

    // What the winner gets from all the others has to fit, also when it is paid out by the table's
    // base score.
    const int32_t payers = m_data.get_max_player() - 1;
    const int32_t most = INT32_MAX / payers / std::max(m_data.get_base_score(), 1);
    for (int32_t& payment : payments)
        payment = std::min(payment, most);

    for (const int16_t seat : m_data.seats())
        scores[seat] = -payments[seat];
    scores[winner] = std::accumulate(payments.begin(), payments.end(), 0);
    reschengbao(winner, scores);
}

int32_t CSMahSettlementEx::calculateBaseScoreByFan(int16_t winner, int16_t payer) const
{
    const uint8_t type = m_data.get_hu_type(winner);
    const bool gaveTheTile =
        type == HU_SELF_DRAWN || (type == HU_ON_DISCARD && m_data.getdiscard(winner) == payer);
    return basePoints(fansOf(winner), m_data.play_mode, gaveTheTile);
}

// How the score of a seat, the winner or one who pays, is multiplied.
int32_t CSMahSettlementEx::calculateBeiShuNum(int16_t seat, int16_t winner) const
{
    const uint8_t type = m_data.get_hu_type(winner);
    int32_t mult = m_judge.countKongMult(seat, false);
    if (hasPlayMode())
        mult *= m_judge.countSeatMult(_IsSDFanTypeKaiKou::ID, seat);
    if (seat == winner && type != HU_NONE && hasFan(fansOf(winner), _IsSDFanTypeYingHu::ID))
        mult *= fanRow(_IsSDFanTypeYingHu::ID).factor;
    if (CSMahJudgeEx::isBigWin(fansOf(winner)))
        return mult;
    if (seat == m_data.getbanker())
        mult *= fanRow(_IsSDFanTypeZuoZhuang::ID).factor;
    if (seat == winner && type == HU_SELF_DRAWN)
        mult *= fanRow(_IsSDFanTypeZiMoPIHU::ID).factor;
    if (seat != winner && type == HU_ON_DISCARD && seat == m_data.getdiscard(winner))
        mult *= 2;
    return mult;
}

// A seat pays feng_ding at most. When all would pay that much the caps rise, most of all for seats
// without an exposed meld. An all-honours hand of the second mode gets the raised caps as well, but
// not when only some reach the first one.
void CSMahSettlementEx::limitPayments(int16_t winner, Scores& payments) const
{
    if (m_data.play_mode != 2 && m_data.play_mode != 3)
        return;
    const int32_t payers = m_data.get_max_player() - 1;
    int32_t capped = 0;
    int32_t closed = 0;
    for (const int16_t seat : m_data.seats()) {
        if (seat == winner)
            continue;
        capped += payments[seat] >= m_data.feng_ding;
        closed += !m_judge.isPlayerKaiKou(seat);
    }
    const bool allHonours = hasFan(fansOf(winner), _IsSDFanTypeFengYiSe::ID);
    const bool isRaised = capped == payers || (capped == 0 && allHonours && m_data.play_mode == 2);
    for (const int16_t seat : m_data.seats()) {
        if (seat == winner)
            continue;
        if (!isRaised)
            payments[seat] = std::min(payments[seat], m_data.feng_ding);
        else if (closed == payers)
            payments[seat] = m_data.zuan_shi_ding;
        else
            payments[seat] =
                m_judge.isPlayerKaiKou(seat) ? m_data.jin_ding : m_data.guang_ming_ding;
    }
}

void CSMahSettlementEx::reschengbao(int16_t winner, Scores& scores)
{
    std::vector<int16_t> liable;
    m_data.getcbseats(winner, liable);
    if (liable.empty())
        return;
    const int32_t won = scores[winner];
    std::fill(scores.begin(), scores.end(), 0);
    scores[winner] = won;
    scores[liable.back()] = -won;
}
