#pragma once

#include "GuiTypes.h"

#include <map>
#include <string>
#include <vector>

class CCfg;
class TiXmlElement;

// A number that a layout may also write as 0x...: colours.
struct WordValue
{
    DWORD value = 0;

    operator DWORD() const { return value; }
};

// "x,y" and "cx,cy"
struct PointStruct
{
    LONG x = 0;
    LONG y = 0;

    PointStruct() = default;
    explicit PointStruct(const char* text);
    operator tagPOINT() const { return {x, y}; }
};

struct SizeStruct
{
    LONG cx = 0;
    LONG cy = 0;

    SizeStruct() = default;
    explicit SizeStruct(const char* text);
    operator tagSIZE() const { return {cx, cy}; }
};

// The attributes that every control has, and where its node stands.
class CLCFG
{
public:
    CLCFG() = default;
    virtual ~CLCFG() = default;
    void Reset() { *this = CLCFG(); }

    // Null when the element is null or has no such attribute.
    static const char* GetAttribute(const TiXmlElement* element, const char* name);
    // The name of an element: its "Key", else its "Keyword".
    static const char* GetKey(const TiXmlElement* element);

    CCfg* m_lpRoot = nullptr;
    CCfg* m_lpParent = nullptr;
    LONG m_nID = 0;
    std::string m_strType;
    std::string m_strKey;
    std::string m_strCaption;
    BOOL m_bRender = TRUE;
    BOOL m_bCapture = TRUE;
    BOOL m_bDragDrop = FALSE;
    BOOL m_bFilling = FALSE;
    FLOAT m_fScaleX = 1;
    FLOAT m_fScaleY = 1;
    BOOL m_bFlipX = FALSE;
    BOOL m_bFlipY = FALSE;
    FLOAT m_fRotation = 0;
    BOOL m_bUnfixPos = FALSE; // the program places the control
    HOR_ALIGN m_nHorAlign = HOR_LEFT_LEFT;
    VER_ALIGN m_nVerAlign = VER_TOP_TOP;
    tagPOINT m_ptOffset;
    BOOL m_bUnfixSize = FALSE; // no size given: the control reaches to its end anchor
    tagSIZE m_szSize;
    HOR_ALIGN m_nEndHorAlign = HOR_RIGHT_LEFT;
    VER_ALIGN m_nEndVerAlign = VER_BOTTOM_TOP;
    tagPOINT m_ptEndOffset;
    std::string m_strRes;
    BOOL m_bSyncWndSize = FALSE;
    std::string m_strRef; // key of the control to stand on; empty: the parent
    std::string m_strTipText;
    std::string m_strTipKey;
    LONG m_nPlayAni = 0;
    BOOL m_bAutoRelease = FALSE; // made when first asked for
    LONG m_nTV = 0;              // weight for the TV remote's focus
    UINT m_nFadeInFrame = 30;
    UINT m_nFadeOutFrame = 30;
    const TiXmlElement* m_lpElement = nullptr; // only while a pass reads the file

    // One set for all layouts: those of the file read last.
    static tagSIZE ms_szRefSize;
    static std::string ms_strFullScreenGUI; // keys, separated by ","
    static FLOAT ms_fRootScaleX;
    static FLOAT ms_fRootScaleY;
    static BOOL ms_bAutoScale;
};

// One "GUI" element of a layout file with its children. Nodes come from the pools of their types
// (ControlTypes.h) and go back there.
class CCfg
{
public:
    struct CfgAttribute
    {
        std::string name;
        std::string value;
    };
    using UpdateMap = std::map<std::string, std::vector<CfgAttribute>>;

    CCfg() = default;
    CCfg(const CCfg&) = delete;
    CCfg& operator=(const CCfg&) = delete;
    virtual ~CCfg() = default;

    // Reads the layout with this key. After a failure the node may hold a part of it.
    bool Load(const std::string& file, const std::string& key);
    // Reads the overrides of one update set, and the scale that it gives to the whole layout. A set
    // that the file does not have changes nothing.
    bool Update(const std::string& file, const std::string& key, const std::string& id);

    // These read the current element of the file.
    bool LoadSelf();
    bool LoadChildren();
    virtual bool OnLoadAttribute() { return true; } // the type's own attributes
    bool LoadUpdate();
    // True for a common attribute; the others go to the hook.
    bool UpdateAttribute(const std::string& name, const std::string& value);
    virtual bool OnUpdateAttribute(const std::string& /*name*/, const std::string& /*value*/)
    {
        return true;
    }
    CCfg* FindCfg(const std::string& key);
    CCfg* FindGuiFromRoot(const std::string& key);
    // Hands all nodes below this one back to their pools.
    bool ReleaseChildren();
    void Reset() { m_cfg.Reset(); }

    CLCFG* GetLpCfg() { return &m_cfg; }
    const CLCFG* GetLpCfg() const { return &m_cfg; }
    std::vector<CCfg*>& GetChildren() { return m_vctChildren; }
    UpdateMap& GetUpdateMap() { return m_mapUpdate; }
    const std::string& GetType() const { return m_cfg.m_strType; }
    const std::string& GetKey() const { return m_cfg.m_strKey; }
    const std::string& GetCaption() const { return m_cfg.m_strCaption; }
    const std::string& GetRes() const { return m_cfg.m_strRes; }
    // What lists and panels ask of the templates for their entries.
    BOOL GetCapture() const { return m_cfg.m_bCapture; }
    FLOAT GetScaleX() const { return m_cfg.m_fScaleX; }
    FLOAT GetScaleY() const { return m_cfg.m_fScaleY; }
    HOR_ALIGN GetHorAlign() const { return m_cfg.m_nHorAlign; }
    VER_ALIGN GetVerAlign() const { return m_cfg.m_nVerAlign; }
    const tagPOINT& GetOffset() const { return m_cfg.m_ptOffset; }
    const tagSIZE& GetSize() const { return m_cfg.m_szSize; }
    static tagSIZE GetRefSize() { return CLCFG::ms_szRefSize; }

    // Text to value. False, with the default in out, for a null text or one that means nothing.
    static bool Attribute(const char* text, std::string& out, const std::string& normal);
    static bool Attribute(const char* text, BYTE& out, BYTE normal);
    static bool Attribute(const char* text, BOOL& out, BOOL normal);
    static bool Attribute(const char* text, WordValue& out, WordValue normal);
    static bool Attribute(const char* text, FLOAT& out, FLOAT normal);
    static bool Attribute(const char* text, LONG& out, LONG normal);
    static bool Attribute(const char* text, UINT& out, UINT normal);
    static bool Attribute(const char* text, tagPOINT& out, tagPOINT normal);
    static bool Attribute(const char* text, tagSIZE& out, tagSIZE normal);
    static bool Attribute(const char* text, HOR_ALIGN& out, HOR_ALIGN normal);
    static bool Attribute(const char* text, VER_ALIGN& out, VER_ALIGN normal);
    static bool Attribute(const char* text, TextLayout& out, TextLayout normal);
    static bool Attribute(const char* text, char& out, char normal);

    // The same for an attribute of the current element.
    const char* GetAttribute(const char* name) const
    {
        return CLCFG::GetAttribute(m_cfg.m_lpElement, name);
    }
    template <class Value> bool GetAttribute(const char* name, Value& out, Value normal) const
    {
        return Attribute(GetAttribute(name), out, normal);
    }

    static void WriteBinderLog(const std::string& text);
    // "key,type,caption,res", empty for no node.
    static std::string GetCfgInfo(const CCfg* node);
    std::string GetSelfInfo() const { return GetCfgInfo(this); }
    std::string GetParentInfo() const { return GetCfgInfo(m_cfg.m_lpParent); }

private:
    bool loadFrom(const TiXmlElement& element);
    // Logs why: the format gets what this node is called, and then the detail. Always false.
    bool fail(const char* format, const char* detail = "") const;

    CLCFG m_cfg;
    std::vector<CCfg*> m_vctChildren; // in the order of the file, not owned
    UpdateMap m_mapUpdate;
};
