#pragma once

#include "Binder.h"
#include "GUI.h"
#include "GuiLink.h"

#include <vector>

// Moves the focus of a TV remote over the controls of one layout, and frames the control that has
// it. Where it can go follows from the weights that the layout gives: layer * 1000 + row * 100 +
// priority. Only the highest layer that is open can have the focus, as a dialog above a page.
//
// A control that wants the arrow keys for itself hears GCMD_TV_FOCUS, takes the keys with
// EnableTVKey(FALSE, TV_MOVE_NONE) and hands them back at its edge: see TVKeyBinder.h.
class uiTVTool : public GUI
{
public:
    // Below the root's control. Null when the picture of the ring is missing.
    static uiTVTool* CreateOneTVTool(CBinder* root);

    void SetRoot(CBinder* root) { m_root = root; }
    CBinder* GetRoot() const { return m_root; }
    void AppendTVGui(GUI* control, LONG weight);
    void RemoveTVGui(GUI* control);
    LONG GetTVWeight(const GUI* control) const; // 0 for a control that has none

    // The control that the keys start from and the one that is framed: the same, unless the program
    // sets them apart. Null for none.
    void SetKeyFocusGui(GUI* control, TV_MOVE move = TV_MOVE_NONE);
    GUI* GetKeyFocusGui() const { return m_keyFocus; }
    void SetCircleFocusGui(GUI* control);
    GUI* GetCircleFocusGui() const { return m_framed; }
    void ArrangeCircleFocus();
    void AutoChooseFocus();

    // Whether the keys are for this tool. move: a TV_MOVE, which it makes at once.
    void EnableTVKey(BOOL enable, LONG move);
    void EnableTVTool(BOOL enable);

    void OnKeyLeft();
    void OnKeyRight();
    void OnKeyUp(); // these two focus the present control anew when there is no other
    void OnKeyDown();
    void OnKeyOK(); // taps the framed control
    // Touches the control in its middle, as a finger would. The first step of a touch may close the
    // page and delete the control, so the link is read again for each step.
    static void Tap(const GuiLink& control);

    BOOL IsVisibleGUI(const GUI* control) const;
    BOOL IsCaptureGUI(const GUI* control) const;
    BOOL IsVisibleChanged(const GUI* control) const; // since the last frame
    bool IsCovered(const GUI* control) const;        // a higher layer is open

    using GUI::OnKeyUp;
    BOOL OnCreate(LONG parentW, LONG parentH) override;
    BOOL OnUpdate(FLOAT dt) override;
    void OnKeyDown(UINT key, UINT modifier) override;

private:
    struct Entry
    {
        GuiLink control;
        LONG weight;
        BOOL seen; // in the last frame
    };
    using Entries = std::vector<const Entry*>;

    // ---- Searches. Only controls that can be tapped are found; of equals, the first registered.

    template <class Test> Entries findGuis(Test test) const;
    Entries FindFaceLayerGuis() const;
    GUI* FindFaceLayerFocus() const;
    static Entries FindMaxTVGuis(Entries list); // those with the highest priority
    Entries FindSameRowGuis(LONG weight) const;
    // After the last row comes the first.
    Entries FindUpRowGuis(LONG weight) const { return findNextRow(weight, -1); }
    Entries FindDownRowGuis(LONG weight) const { return findNextRow(weight, 1); }
    Entries findNextRow(LONG weight, LONG dy) const;

    GUI* FindLeftGui() const { return findBeside(-1); }
    GUI* FindRightGui() const { return findBeside(1); }
    GUI* FindUpGui() const { return findBeyond(-1, FindUpRowGuis(GetTVWeight(m_keyFocus))); }
    GUI* FindDownGui() const { return findBeyond(1, FindDownRowGuis(GetTVWeight(m_keyFocus))); }
    GUI* findBeside(LONG dx) const;
    GUI* findBeyond(LONG dy, const Entries& nextRow) const;
    // Those whose middle is beyond the framed control's edges, sideways or up and down.
    Entries apart(bool sideways, Entries list) const;
    // The next of the list in this direction; with wrap, after the last comes the first.
    GUI* findNear(LONG dx, LONG dy, const Entries& list, bool wrap) const;

    bool isOpenAbove(const GUI* control) const;
    const Entry* findEntry(const GUI* control) const;
    void focus(GUI* control, TV_MOVE move = TV_MOVE_NONE);
    void chooseFocus();

    CBinder* m_root = nullptr;
    GuiLink m_ring;
    std::vector<Entry> m_entries;
    GuiLink m_keyFocus;
    GuiLink m_framed;
    BOOL m_enabled = TRUE;
};
