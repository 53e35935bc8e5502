#pragma once

#include "CMahFanPages.h"
#include "CMahTiles.h"

#include <array>

// The panel at the end of a hand: a row for each player with what he has won or lost and flags that
// tell how the hand ended, and the winner's fans beside them. Its rows are 0 for the own player, 1
// next, 2 opposite, 3 before.
class CCMahEndPanel
{
public:
    CCMahEndPanel(CCMahTable& table, CCMahTiles& tiles) : m_table(table), m_tiles(tiles) {}

    // Remembers who has played, and which tile has won: the panel may come later, and players
    // leave.
    void OnMsgResult(const msgResult& message);
    void SetHuDanFang(MahCode mah) { m_nHuDanFang = mah; }
    // The tile that won stands out in the winner's opened hand.
    void markHuDanFang();

    // Writes everything anew. The flags wait for comeIn.
    void fill();
    void SetEndInfo(int16_t seat); // the flags of a row
    void SetEndResult();           // names, scores and faces
    void SetEndMahs(int16_t seat); // for panels that show tiles
    // On the button to the next hand; 0: none.
    void showCountdown(uint32_t seconds, bool startsByItself);
    void comeIn(); // from below; GCMD_MOVE_FINISHED tells the end
    void hide();
    bool isOpen() const;
    bool covers(const std::string& key) const;

    int16_t EndSeatToLocal(int16_t seat) const; // its row
    int16_t lastWinner() const; // the one with the highest seat number, -1 for a drawn hand
    CCMahFanPages& fans() { return m_fans; }

private:
    std::string endKey(const char* prefix, int16_t seat) const; // of a control in the seat's row
    int64_t paymentOf(int16_t payer) const;
    int32_t capOf(int16_t payer) const;
    int32_t factorOf(int16_t payer) const;
    void addEndFlag(const char* prefix, int16_t seat);
    void popEndFlags(UINT delay);

    CCMahTable& m_table;
    CCMahTiles& m_tiles;
    CCMahFanPages m_fans{m_table};
    int16_t m_ownSeat = -1; // when the hand ended: he may have lost it since then
    std::array<std::string, 4> m_strEndNickName; // by row
    MahCode m_nHuDanFang = 0;                    // the tile that won the hand
    std::vector<std::string> m_endFlags;         // keys, in the order in which they pop up
    UINT m_entry = kNoAction;                    // the panel's move
};
