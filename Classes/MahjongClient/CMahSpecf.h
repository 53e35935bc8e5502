#pragma once

#include "CMahTiles.h"

// Arranged tiles, as the player sees them: a test table lets him choose the tiles of his hand, the
// extra tile or the next tiles of the wall from a pool, one click each. CSMahSpecf offers them.
class CCMahSpecf
{
public:
    CCMahSpecf(CCMahTable& table, CCMahTiles& tiles) : m_table(table), m_tiles(tiles) {}

    // ---- What the table offers

    void OnMsgSpecfData(const msgSpecfData& message);
    void OnMsgSpecfPower(const msgSpecfPower& message);
    void OnMsgSpecfEnd(const msgSpecfEnd& message);

    // ---- The pool, the chosen tiles and the buttons

    void ShowToSpecfMahs();
    void ShowSpecfMahs();
    void HideToSpecfUIs();
    void HideSpecfUIs();
    void HideSpecfWallUIs();
    void hide(); // all of them

    // ---- What the player touches

    void OnToSpecfMahClick(MahCode mah);
    void OnSpecfMahClick(MahCode mah);
    void OnBtnSpecfHand();
    void OnBtnSpecfDF();
    void OnBtnSpecfWall();
    void OnBtnSpecfReq();
    void OnBtnSpecfEnd();

    // ---- His requests. What he may not ask for now is not sent.

    void SendSpecfReq();
    void SendSpecfHand(const MahList& mahs);
    void SendSpecfDf(MahCode mah);
    void SendSpecfWall(const MahList& mahs);
    void SendSpecfEnd();

private:
    bool mayAskAt(int32_t step) const;
    void close();
    MahList takeSpecfMahs();

    CCMahTable& m_table;
    CCMahTiles& m_tiles;
    MahList m_toSpecfMahs; // the pool
    MahList m_specfMahs;   // chosen from it
};
