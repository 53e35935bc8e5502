#pragma once

#include "SMahRobots.h"

// In the wild-tile variant a hand needs a pair of 2s, 5s or 8s, and jokers are worth more than a
// meld.
class CSMahRobotsEx : public CSMahRobots
{
public:
    using CSMahRobots::CSMahRobots;

    bool GetAIAutoAction(int16_t seat, TCOMB& comb) const override;
    bool GetAIAutoPlay(int16_t seat, MahCode& mah) const override;

private:
    bool findHindrance(int16_t seat, MahCode& mah) const;
};
