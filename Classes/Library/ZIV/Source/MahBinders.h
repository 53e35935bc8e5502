/*
 * Connects the tile controls with the attributes of their layout nodes. For each control a tuple
 * pairs attribute names with a typed value and the setter to call, a Record is built from that
 * tuple, and a TileBinder joins the record with the control. The side of the wall replaces two
 * steps of its binder; the others use them as they are.
 */
#pragma once

#include "HandMahUI.h"
#include "MahUI.h"
#include "OutMahUI.h"
#include "TileBinder.h"
#include "WallMahUI.h"

// ---- One tile

inline constexpr std::tuple kMahUIAttributes{
    attribute<"GroupID">(BYTE{1}, &MahUI::SetGroupID),
    attribute<"GatherID">(BYTE{1}, &MahUI::SetGatherID),
};
class CMahUICfg : public Record<CCfg, kMahUIAttributes>
{
};
class CCfgMahUI : public TileBinder<MahUI, CMahUICfg>
{
};

// ---- A line of tiles

inline constexpr std::tuple kHandMahUIAttributes{
    attribute<"GroupID">(BYTE{1}, &HandMahUI::SetGroupID),
    attribute<"GatherID">(BYTE{1}, &HandMahUI::SetGatherID),
    attribute<"VerArr">(FALSE, &HandMahUI::SetMahArr),
    attribute<"BackOrder">(FALSE, &HandMahUI::SetMahOrder),
};
class CHandMahUICfg : public Record<CCfg, kHandMahUIAttributes>
{
};
class CCfgHandMahUI : public TileBinder<HandMahUI, CHandMahUICfg>
{
};

// ---- Discards, and tiles that were set aside

inline constexpr std::tuple kOutMahUIAttributes{
    attribute<"GroupID">(BYTE{1}, &OutMahUI::SetGroupID),
    attribute<"Local">(BYTE{1}, &OutMahUI::SetLocal),
    attribute<"LineLimit">(BYTE{8}, &OutMahUI::SetLineLimit),
    attribute<"PutEffect">("", &OutMahUI::SetPutDownEffect),
};
class COutMahUICfg : public Record<CCfg, kOutMahUIAttributes>
{
};
class CCfgOutMahUI : public TileBinder<OutMahUI, COutMahUICfg>
{
};

// ---- One side of the wall

inline constexpr std::tuple kWallMahUIAttributes{
    attribute<"GroupID">(BYTE{1}, &WallMahUI::SetGroupID),
    attribute<"Local">(BYTE{1}, &WallMahUI::SetLocal),
};
class CWallMahUICfg : public Record<CCfg, kWallMahUIAttributes>
{
};
// Takes its attributes once, and of those that all controls have neither scale nor rotation.
class CCfgWallMahUI : public TileBinder<WallMahUI, CWallMahUICfg>
{
public:
    // Answers TRUE without applying anything, so an update of the layout is accepted and the wall
    // stays as it was set up.
    BOOL OnUpdateAttribute(const std::string& /*name*/, BOOL /*arrange*/) override { return TRUE; }

protected:
    void SetUpControl() override
    {
        // The node is used without a null check, so the configuration must be attached before the
        // control is set up.
        const CLCFG& node = *GetCfg()->GetLpCfg();
        SetRender(node.m_bRender);
        SetCapture(node.m_bCapture);
        SetDragDrop(node.m_bDragDrop);
        SetFilling(node.m_bFilling);
        ApplyOwnAttributes();
        // Placing comes last, when GroupID, Local and the flags have already been set.
        PlaceControl();
    }
};
