#pragma once

#include "GUI.h"
#include "MahConfig.h"

#include <utility>

// What all tile views share. They draw with the appearance that their parameters name. However much
// is changed between two frames, a view lays itself out only once, before the next frame is drawn.
// Control is the base class: GUI, or another control that the view extends.
template <class Control = GUI> class TileView : public Control
{
public:
    // FALSE when it has these already.
    BOOL SetMahParam(const tagMahParam& param)
    {
        if (param == m_param)
            return FALSE;
        m_param = param;
        m_bChanged = true;
        return TRUE;
    }
    const tagMahParam& GetMahParam() const { return m_param; }
    BOOL SetGroupID(BYTE id) { return change(&tagMahParam::group, id); }
    BOOL SetGatherID(BYTE id) { return change(&tagMahParam::gather, id); }
    BOOL SetMahArr(BYTE column) { return change(&tagMahParam::arr, column); }
    BOOL SetMahOrder(BYTE first) { return change(&tagMahParam::order, first); }
    BYTE GetGroupID() const { return m_param.group; }
    BYTE GetGatherID() const { return m_param.gather; }
    BYTE GetMahArr() const { return m_param.arr; }
    BYTE GetMahOrder() const { return m_param.order; }

    // Lays out now what was changed, not in the next frame. FALSE when there is nothing to draw,
    // because the appearance is unknown or a single tile is missing.
    BOOL UpdateMahUI()
    {
        if (!std::exchange(m_bChanged, false))
            return TRUE;
        const BOOL shown = UpdateTiles();
        ArrangeMahjongPosition();
        OnArrange();
        return shown;
    }
    BOOL OnUpdate(FLOAT dt) override
    {
        UpdateMahUI();
        return Control::OnUpdate(dt);
    }
    // Actions run after the update; what they changed is laid out before anybody sees it.
    void OnBeforeRender(LONG x, LONG y, LONG w, LONG h) override
    {
        UpdateMahUI();
        Control::OnBeforeRender(x, y, w, h);
    }

protected:
    // The three steps of a layout: the parameters go to the views inside, everything gets its place
    // and the view its size, and the layout file places the view of this size (see the binders).
    virtual BOOL UpdateTiles() { return TRUE; }
    virtual void ArrangeMahjongPosition() {}
    virtual void OnArrange() {}

    // Null for an unknown appearance: nothing is drawn.
    const tagMahGatherConfig* GetGather() const
    {
        return MahConfig::GetMahGatherConfig(m_param.group, m_param.gather);
    }
    const tagMahGroupConfig* GetGroup() const
    {
        return MahConfig::GetmahGroupConfig(m_param.group);
    }
    void SetChanged() { m_bChanged = true; }

private:
    BOOL change(BYTE tagMahParam::*field, BYTE value)
    {
        tagMahParam param = m_param;
        param.*field = value;
        return SetMahParam(param);
    }

    tagMahParam m_param;
    bool m_bChanged = false;
};
