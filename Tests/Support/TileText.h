#pragma once

#include "MahTypes.h"

#include <cctype>
#include <ostream>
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

inline MahCode tile(const std::string& text, MahCode joker = 0)
{
    return tiles(text, joker).at(0);
}

// The way back, for tests that compare many tiles: "1155m 6z", and "2x" for one that is hidden.
inline std::string tileText(const MahList& mahs)
{
    std::string text;
    char suit = 0;
    for (const MahCode mah : mahs) {
        const char next = "?mspzz?x"[suitOf(mah) & 7];
        if (suit && next != suit)
            text += {suit, ' '};
        text += std::to_string(rankOf(mah) + (suitOf(mah) == SUIT_DRAGONS ? 4 : 0));
        suit = next;
    }
    return suit ? text + suit : text;
}

inline void PrintTo(const TCOMB& comb, std::ostream* out)
{
    *out << tileText(comb.mahs) << " as " << tileText(comb.patmahs) << ", "
         << tileText(comb.takemahs) << " from seat " << comb.seat << ", flag " << int{comb.flag};
}
