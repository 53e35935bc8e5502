#pragma once

class GUI;
class uiStyleCtrl;
struct tagMahGatherConfig;

// The skin that lies below all tiles of a view, where their appearance has one.
class TileShadow
{
public:
    // Shows the shadow as large as the view is now, or hides it. Null: no appearance.
    void Show(GUI& view, const tagMahGatherConfig* gather, bool show);

private:
    uiStyleCtrl* m_skin = nullptr; // a child of the view
};
