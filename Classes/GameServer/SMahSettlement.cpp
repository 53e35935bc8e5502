/*
 * Works out how many points each seat wins or loses, for kongs and for wins, and books them in the
 * table's data. A payment takes from one seat what it gives to another, so the scores sum to zero.
 * resultfan settles each winner in a score list of his own, lets the liability rules shift it and
 * adds it to a total. Both paths end in resultex, which books the scores and adds the result text.
 */
#include "SMahSettlement.h"

#include <numeric>

namespace {

using Scores = CSMahSettlement::Scores;

void pay(Scores& scores, int16_t payer, int16_t winner, int32_t amount)
{
    scores[payer] -= amount;
    scores[winner] += amount;
}

// What a payment is multiplied by when the banker wins it, or when he pays it.
int32_t bankerFactor(const CMahData& data, int16_t winner, int16_t payer, int32_t wins,
                     int32_t pays)
{
    return winner == data.getbanker() ? wins : payer == data.getbanker() ? pays : 1;
}

// HU_WAITING passes this test too, so resultfan has to check for that type before it asks here.
bool isWinner(uint8_t huType)
{
    return huType != HU_NONE && huType != HU_DRAWN_HAND;
}

} // namespace

bool CSMahSettlement::resdata_resstr(const std::string& label, const Scores& scores,
                                     std::string& text) const
{
    text.clear();
    // resultex relies on this check before it indexes the scores by seat. On failure the text
    // stays empty.
    if (scores.size() != static_cast<std::size_t>(m_data.get_max_player()))
        return false;
    CMahBaseFunc::vntos(scores, "'", text);
    text = label + "," + text;
    return true;
}

void CSMahSettlement::resultex(const Scores& scores, const std::string& label)
{
    std::string text;
    if (!resdata_resstr(label, scores, text))
        return;
    for (const int16_t seat : m_data.seats())
        m_data.add_win_lost(seat, scores[seat]);
    if (!label.empty())
        m_data.addresult(text);
}

// --- Kongs -------------------------------------------------------------------------------------

void CSMahSettlement::resultmkong(int32_t unit, const std::string& label)
{
    settleKongs(unit, label, &CMahData::countmkong);
}

void CSMahSettlement::resultckong(int32_t unit, const std::string& label)
{
    settleKongs(unit, label, &CMahData::countckong);
}

void CSMahSettlement::resulttkong(int32_t unit, const std::string& label)
{
    settleKongs(unit, label, &CMahData::counttkong);
}

void CSMahSettlement::resultkong(int32_t unit, const std::string& label)
{
    settleKongs(unit, label, &CMahData::countkong);
}

// Every other seat pays one unit for each kong.
void CSMahSettlement::settleKongs(int32_t unit, const std::string& label,
                                  uint8_t (CMahData::*countKongs)(int16_t) const)
{
    Scores scores(m_data.get_max_player(), 0);
    // A seat also pays itself, which cancels out in pay. With four seats, a unit of 2 and a single
    // kong, its seat gets 6 and the others lose 2 each.
    for (const int16_t seat : m_data.seats())
        for (const int16_t payer : m_data.seats())
            pay(scores, payer, seat, unit * (m_data.*countKongs)(seat));
    resultex(scores, label);
}

// --- Wins --------------------------------------------------------------------------------------

void CSMahSettlement::resultfan(int32_t f1, int32_t f2, int32_t f3, int32_t f4, int32_t f5,
                                int32_t base, const std::string& label)
{
    // Both lists are emptied for all seats before the pairs are counted, so that no liability from
    // an earlier count reaches this one.
    for (const int16_t seat : m_data.seats()) {
        m_data.clearcbseats(seat);
        m_data.clearfcbseats(seat);
    }
    for (const int16_t seat : m_data.seats())
        for (int16_t later = seat + 1; later < m_data.get_max_player(); ++later) {
            m_judge.countchengbao(seat, later);
            m_judge.countfchengbao(later, seat);
        }

    Scores total(m_data.get_max_player(), 0);
    for (const int16_t seat : m_data.seats()) {
        Scores scores(m_data.get_max_player(), 0);
        const uint8_t type = m_data.get_hu_type(seat);
        if (type == HU_WAITING) {
            result_hu_wait(seat, f1, f4, f5, base, scores);
        } else if (isWinner(type)) {
            if (type == HU_SELF_DRAWN)
                result_self(seat, f1, f4, f5, base, scores);
            else
                result_discard(seat, f2, f3, f4, f5, base, scores);
            // The multiple has to come first: it reads what the seat itself pays, and reschengbao
            // then sets the payers anew, with the raised amount included.
            resfchengbao(seat, scores);
            reschengbao(seat, scores);
        }
        for (const int16_t other : m_data.seats())
            total[other] += scores[other];
    }
    resultex(total, label);
}

// Seats that have already won pay nothing.
void CSMahSettlement::result_self(int16_t seat, int32_t f1, int32_t f4, int32_t f5, int32_t base,
                                  Scores& scores)
{
    // Cleared before the type is checked, so a seat with another type comes back with zeros and
    // not with old scores.
    scores.assign(m_data.get_max_player(), 0);
    if (m_data.get_hu_type(seat) != HU_SELF_DRAWN)
        return;
    int32_t amount = base * m_data.get_hu_ftpoint(seat);
    if (m_data.iswaiting(seat))
        amount *= m_data.get_twait_mult();
    for (const int16_t payer : m_data.seats()) {
        // The order of the wins counts: with indexes 0 and 1, the second winner still pays the
        // first, but the first does not pay the second.
        const bool hasWon = isWinner(m_data.get_hu_type(payer)) &&
                            m_data.get_hu_idx(payer) < m_data.get_hu_idx(seat);
        if (payer == seat || hasWon)
            continue;
        pay(scores, payer, seat, bankerFactor(m_data, seat, payer, f1 * f4, f5) * amount);
    }
}

void CSMahSettlement::result_hu_wait(int16_t seat, int32_t f1, int32_t f4, int32_t f5, int32_t base,
                                     Scores& scores)
{
    scores.assign(m_data.get_max_player(), 0);
    if (m_data.get_hu_type(seat) != HU_WAITING)
        return;
    const int32_t amount = base * m_data.get_hu_ftpoint(seat);
    for (const int16_t payer : m_data.seats()) {
        // The waiting seat has type HU_WAITING itself, so this test also keeps it from paying.
        if (m_data.get_hu_type(payer) != HU_DRAWN_HAND)
            continue;
        pay(scores, payer, seat, bankerFactor(m_data, seat, payer, f1 * f4, f5) * amount);
    }
}

void CSMahSettlement::result_discard(int16_t seat, int32_t f2, int32_t f3, int32_t f4, int32_t f5,
                                     int32_t base, Scores& scores)
{
    scores.assign(m_data.get_max_player(), 0);
    const uint8_t type = m_data.get_hu_type(seat);
    if (type != HU_ON_DISCARD && type != HU_ROBBED_KONG && type != HU_ON_FLOWER)
        return;
    int32_t amount = base * m_data.get_hu_ftpoint(seat);
    if (m_data.iswaiting(seat))
        amount *= m_data.get_twait_mult();
    for (const int16_t payer : m_data.seats()) {
        if (payer == seat)
            continue;
        // The banker's factor comes on top of the share. With f2 = 2, f3 = 1, f4 = 2 and an amount
        // of 8, a winning banker gets 32 from the discarder and 16 from each other seat.
        const int32_t share = payer == m_data.getdiscard(seat) ? f2 : f3;
        pay(scores, payer, seat, bankerFactor(m_data, seat, payer, f4, f5) * share * amount);
    }
}

// --- Liability ---------------------------------------------------------------------------------

// The liable seats pay for everybody; the last of them also what does not divide.
void CSMahSettlement::reschengbao(int16_t seat, Scores& scores)
{
    std::vector<int16_t> liable;
    m_data.getcbseats(seat, liable);
    if (liable.empty())
        return;
    const int32_t won = scores[seat];
    const int32_t sum = std::accumulate(scores.begin(), scores.end(), -won);
    const auto count = static_cast<int32_t>(liable.size());
    std::fill(scores.begin(), scores.end(), 0);
    scores[seat] = won;
    for (const int16_t payer : liable)
        scores[payer] = sum / count;
    // Division rounds toward zero and the remainder keeps the minus sign. For a sum of -9 and two
    // liable seats, both get -4 and the last one another -1, so nothing is lost.
    scores[liable.back()] += sum % count;
}

// A seat that the winner is liable for pays a multiple.
void CSMahSettlement::resfchengbao(int16_t seat, Scores& scores)
{
    std::vector<int16_t> others;
    m_data.getfcbseats(seat, others);
    // The seat has already paid once, so only the rest is added. With a multiple of 3 and a score
    // of -4 it pays 8 more and ends at -12.
    for (const int16_t other : others)
        pay(scores, other, seat, -scores[other] * (m_data.get_fcb_mult() - 1));
}
