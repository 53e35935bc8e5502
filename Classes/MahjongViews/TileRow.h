#pragma once

#include "MahUI.h"
#include "ViewPool.h"

#include <string>
#include <vector>

class uiStyleCtrl;

// What a hand and a meld have in common: tiles beside each other on a shadow.
class TileRow : public TileView<>
{
public:
    // Makes a tile that isn't shown yet, or takes one that was given back.
    MahUI* GetOneMahUI(GUI* owner) { return m_pool.Take("mah", owner); }
    void RecycleOneMahUI(MahUI* mah);
    void ClearSleepMahUIs() { m_pool.Clear(); } // frees those that were given back

    // Whether the tiles take touches, until they are set or drawn anew.
    void SetSubUICapture(BOOL capture);
    // The shadow below all tiles. Whenever they are laid out it is updated, and shown.
    void ShowShadow(BOOL show);
    BOOL UpdateShadow(); // FALSE for an unknown appearance

    // The sound of tiles that land here.
    void SetPutDownEffect(const std::string& name) { m_strPutDownEffect = name; }
    const std::string& GetPutDownEffect() const { return m_strPutDownEffect; }

protected:
    void playPutDown();

    std::vector<MahUI*> m_mahs; // children, from the left or the top; drawn in this order

private:
    ViewPool<MahUI> m_pool;
    uiStyleCtrl* m_shadow = nullptr; // a child, only where the appearance has one
    std::string m_strPutDownEffect;
};
