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
    virtual void SetMahParam(const tagMahParam& param)
    {
        if (param == m_param)
            return;
        m_param = param;
        m_bChanged = true;
    }
    const tagMahParam& GetMahParam() const { return m_param; }
    void SetGroupID(BYTE id) { change(&tagMahParam::group, id); }
    void SetGatherID(BYTE id) { change(&tagMahParam::gather, id); }
    void SetMahArr(BYTE column) { change(&tagMahParam::arr, column); }
    void SetMahOrder(BYTE first) { change(&tagMahParam::order, first); }
    BYTE GetGroupID() const { return m_param.group; }
    BYTE GetGatherID() const { return m_param.gather; }
    BYTE GetMahArr() const { return m_param.arr; }
    BYTE GetMahOrder() const { return m_param.order; }

    // Lays out now what was changed, not in the next frame.
    void UpdateMahUI()
    {
        if (!std::exchange(m_bChanged, false))
            return;
        UpdateTiles();
        ArrangeMahjongPosition();
        OnArrange();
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
    virtual void UpdateTiles() {}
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
    void change(BYTE tagMahParam::*field, BYTE value)
    {
        tagMahParam param = m_param;
        param.*field = value;
        SetMahParam(param);
    }

    tagMahParam m_param;
    bool m_bChanged = false;
};
