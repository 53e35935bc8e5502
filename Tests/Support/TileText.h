#pragma once

#include "MahTypes.h"

#include <cctype>
#include <string>

// Tiles as players write them down: ranks, then m for characters, s for bamboos, p for dots, z for
// the winds and dragons 1 to 7. A star is a joker. Blanks and other characters don't count.
inline MahList tiles(const std::string& text, MahCode joker = 0)
{
    MahList mahs;
    MahList ranks;
    for (const char c : text) {
        const std::size_t suit = std::string("?mspz").find(c);
        if (c == '*')
            ranks.push_back(0);
        else if (std::isdigit(c))
            ranks.push_back(static_cast<MahCode>(c - '0'));
        else if (suit != std::string::npos) {
            for (const MahCode rank : ranks)
                mahs.push_back(!rank               ? joker
                               : suit < SUIT_WINDS ? static_cast<MahCode>(suit << 4 | rank)
                               : rank <= 4         ? static_cast<MahCode>(0x40 | rank)
                                                   : static_cast<MahCode>(0x50 | (rank - 4)));
            ranks.clear();
        }
    }
    mahs.insert(mahs.end(), ranks.size(), joker);
    return mahs;
}
