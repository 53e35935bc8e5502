#pragma once

#include "GuiLink.h"
#include "MahUI.h"
#include "TickTimer.h"
#include "TileViewInterfaces.h"

// The tile that a seat has just played, enlarged until somebody claims it or it joins the discards.
// It hides itself when it has arrived there.
class ShowingMahjong : public TileView<>, public IShowingMahjong
{
    GUI_CLASS(ShowingMahjong, GUI)
public:
    BOOL SetMahjong(TMAH_C mah) override;
    TMAH_C GetMahjong() const { return m_lpMah ? m_lpMah->GetMah() : TMAH_C(); }
    // Whether the tile takes touches, until the next one is shown.
    void SetSubUICapture(BOOL capture);
    // The shadow that lies below the tile until that flies. FALSE without a tile or its appearance.
    BOOL UpdateShadow();
    // mode: a FLY_MAH_MODE. To the seat's newest meld when it claims the tile, to the seat itself
    // when it wins.
    void FlyMahjong(PlayerMahUI* seat, BYTE mode) override;
    // To the newest discard, after a moment.
    void FlyMahjong(OutMahUI* discards, BYTE mode) override;
    // A child that lies behind the tile and breathes while that lies still.
    void SetBlinkBack(GUI* back) { m_back = back; }
    GUI* GetBlinkBack() const { return m_back; }

    BOOL OnUpdate(FLOAT dt) override;
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    BOOL UpdateTiles() override;
    void ArrangeMahjongPosition() override;

private:
    void showShadow(bool show);
    void startBreath(bool in);
    void leaveGround();
    void flyTo(const GUI& target, UINT frames, UINT delay);
    void shrinkTo(const tagMahParam& param, UINT frames, UINT delay);
    void joinTarget();
    void hide();

    MahUI* m_lpMah = nullptr;  // a child
    GUI* m_lpShadow = nullptr; // the same, only where the appearance has one
    GuiLink m_back;
    UINT m_nBreath = 0; // the action
    CTickTimer m_timer{this};
    // Discards or a meld that hide their copy of the tile until it arrives.
    GuiLink m_target;
};
