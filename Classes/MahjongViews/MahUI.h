#pragma once

#include "TileRecords.h"
#include "TileView.h"

#include <array>

// One tile. Its pictures lie on each other: body, face, joker mark and the mark of a tile that
// can't be chosen. Sends GCMD_FADE_FINISHED when its body has faded; whoever shows it moves it.
class MahUI : public TileView<>, public MahConfig
{
    GUI_CLASS(MahUI, GUI)
public:
    // A code without a face keeps the picture that is there. FALSE for an unknown appearance.
    BOOL SetMah(const TMAH_C& mah);
    const TMAH_C& GetMah() const { return m_mah; }

    void SetChoose(BOOL chosen) { m_mah.chosen = chosen != 0; }
    BOOL IsChoose() const { return m_mah.chosen != 0; }
    BOOL IsDisable() const { return m_mah.disabled != 0; }
    BOOL IsJoker() const { return m_mah.joker != 0; }
    // Like SetMah, each of these is FALSE for an unknown appearance.
    BOOL SetDisable(BOOL disabled); // greyed, and takes no touch
    BOOL SetJoker(BYTE joker);
    // A hint colours the tile until the next SetMah.
    BOOL SetHintExist(BOOL show);
    BOOL SetHintAlready4(BOOL show);

    // Frames, as for all timed actions. fade: 1 in, -1 out, 0 neither. Each shows the tile first.
    // Falls onto its place from this height.
    UINT FlyMah(UINT frames, LONG rise, LONG fade, UINT delay);
    // Flies to a point of the window, or as far beside it as the tile lies from its parent's
    // corner. 0 without a parent.
    UINT FlyMah(UINT frames, const POINT& target, UINT delay);
    void FadeMah(UINT frames, LONG fade, UINT delay);
    // Ends a move where it leads to, without its command. FALSE when there is none.
    BOOL StopMoving();

    LONG GetDisWidth() const;
    LONG GetDisHeight() const;

    // Resets the view, so that it can be used again. Call it once the view has left the tree.
    void Recycle();

    UINT AutoMoveTo(LONG x, LONG y, UINT frames, UINT delay) override;
    UINT AutoSpeedUpMoveTo(LONG x, LONG y, UINT frames, UINT delay) override;
    UINT AutoSlowDownMoveTo(LONG x, LONG y, UINT frames, UINT delay) override;
    BOOL OnCreate(LONG parentW, LONG parentH) override;
    void OnAutoMoveFinish() override { m_nMoveID = kNoAction; }
    LRESULT OnChildCommand(GUI* sender, UINT id, WPARAM wparam, LPARAM lparam) override;

protected:
    BOOL UpdateTiles() override;

private:
    enum Layer { BODY, FACE, JOKER, MARK, LAYERS };

    bool isBack() const { return m_mah.mah == GetMahVal("MV_BACK"); }
    void addLayer(Layer layer);
    void show();
    void showLayer(Layer layer, bool shown, LONG frame);
    void showJoker();
    BOOL tint();
    void replaceMove(LONG x, LONG y);

    std::array<GUI*, LAYERS> m_layers{}; // children; without the mark where no gather needed it
    TMAH_C m_mah;
    bool m_bHintExist = false;
    bool m_bHintAlready4 = false;
    UINT m_nMoveID = kNoAction;
    POINT m_ptTarget; // of the move
};
