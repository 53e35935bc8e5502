/*
 * Reads layouts from XML files into a tree of nodes and turns their attribute texts into typed
 * values. Load parses the file, picks one "GUI" element by its key and goes down from there:
 * loadFrom lends a node its element, LoadSelf reads the attributes with the help of tables of
 * names and fields, and LoadChildren makes the nodes below and does the same with them. Update
 * reads "UUI" elements instead and only keeps their attributes as texts by key; UpdateAttribute
 * writes such a text into a field. The design size and the root scale are static, so all nodes
 * share the values read last.
 */
#include "Cfg.h"

#include "ControlTypes.h"
#include "GuiSystem.h"
#include "LayoutState.h"
#include "ResMgr.h"

#include "BaseFunc.h"
#include "Decimal.h"

#include <tinyxml.h>

#include <cstdlib>
#include <cstring>
#include <string_view>
#include <tuple>
#include <utility>

tagSIZE CLCFG::ms_szRefSize;
std::string CLCFG::ms_strFullScreenGUI;
// Update writes the scales and the flag below only when it finds the set asked for; otherwise the
// values from before stay.
FLOAT CLCFG::ms_fRootScaleX = 1;
FLOAT CLCFG::ms_fRootScaleY = 1;
BOOL CLCFG::ms_bAutoScale = TRUE;

// ---- Texts to values

namespace {

// Reads the digits at the start of the text. Without digits it is 0.
template <class Integer> Integer toInteger(const char* text)
{
    // A number that does not fit loses its high bits: "300" read as a BYTE becomes 44, and "-1"
    // read as a UINT the largest value.
    return static_cast<Integer>(std::strtoll(text, nullptr, 10));
}

// "a,b"
std::pair<LONG, LONG> toPair(const char* text)
{
    // Reading a number stops at the comma by itself: "10,20" gives 10 and 20, and "10" alone gives
    // 10 and 0.
    const char* comma = std::strchr(text, ',');
    return {toInteger<LONG>(text), comma ? toInteger<LONG>(comma + 1) : 0};
}

// The words for one code, separated by blanks.
struct Keywords
{
    // A plain LONG, so that one row type serves all the tables; toCode casts it back.
    LONG code;
    std::string_view words;
};

// A bare word is not the symmetric case: RIGHT means RIGHT_LEFT, while RIGHTEX means RIGHT_RIGHT.
// The digit is three times the first part plus the second, counted from 0: CENTER_RIGHT is 3 * 1 +
// 2 = 5.
constexpr Keywords kHorAligns[] = {
    {HOR_LEFT_LEFT, "LEFT LEFT_LEFT L LL 0 左 左左"},
    {HOR_LEFT_CENTER, "LEFT_CENTER LC 1 左中"},
    {HOR_LEFT_RIGHT, "LEFTEX LEFT_RIGHT LX LR 2 居左 左右"},
    {HOR_CENTER_LEFT, "CENTER CENTER_LEFT C CL 3 中 中左"},
    {HOR_CENTER_CENTER, "CENTEREX CENTER_CENTER CX CC 4 居中 中中"},
    {HOR_CENTER_RIGHT, "CENTER_RIGHT CR 5 中右"},
    {HOR_RIGHT_LEFT, "RIGHT RIGHT_LEFT R RL 6 右 右左"},
    {HOR_RIGHT_CENTER, "RIGHT_CENTER RC 7 右中"},
    {HOR_RIGHT_RIGHT, "RIGHTEX RIGHT_RIGHT RX RR 8 居右 右右"},
};
constexpr Keywords kVerAligns[] = {
    {VER_TOP_TOP, "TOP TOP_TOP T TT 0 上 上上"},
    {VER_TOP_CENTER, "TOP_CENTER TC 1 上中"},
    {VER_TOP_BOTTOM, "TOPEX TOP_BOTTOM TX TB 2 居上 上下"},
    {VER_CENTER_TOP, "CENTER CENTER_TOP C CT 3 中 中上"},
    {VER_CENTER_CENTER, "CENTEREX CENTER_CENTER CX CC 4 居中 中中"},
    {VER_CENTER_BOTTOM, "CENTER_BOTTOM CB 5 中下"},
    {VER_BOTTOM_TOP, "BOTTOM BOTTOM_TOP B BT 6 下 下上"},
    {VER_BOTTOM_CENTER, "BOTTOM_CENTER BC 7 下中"},
    {VER_BOTTOM_BOTTOM, "BOTTOMEX BOTTOM_BOTTOM BX BB 8 居下 下下"},
};
// One table for both directions, so LEFT and TOP give the same code. Here "0" is the centre, but
// in the two tables above it is the first row.
constexpr Keywords kTextLayouts[] = {
    {TEXT_NEAR, "LEFT L -1 TOP T"},
    {TEXT_CENTER, "CENTER C HC 0 VCENTER VC"},
    {TEXT_FAR, "RIGHT R 1 BOTTOM B"},
};

// Compares whole words byte for byte: "left" does not find LEFT, and a text with a blank in it
// matches nothing, since the list is cut at the blanks.
bool hasWord(std::string_view words, std::string_view word)
{
    while (!words.empty()) {
        const size_t end = std::min(words.find(' '), words.size());
        if (words.substr(0, end) == word)
            return true;
        // Drops the blank too, but not after the last word, where remove_prefix would go past the
        // end: "T TT" loses 2 characters, then 2 and not 3.
        words.remove_prefix(std::min(end + 1, words.size()));
    }
    return false;
}

// The default is written first, so out is set on every path. An unknown word returns false like a
// null text.
template <class Code, size_t Count>
bool toCode(const char* text, Code& out, Code normal, const Keywords (&table)[Count])
{
    out = normal;
    if (!text)
        return false;
    for (const Keywords& row : table)
        if (hasWord(row.words, text)) {
            out = static_cast<Code>(row.code);
            return true;
        }
    return false;
}

// The default for a null text, else what read makes of the text.
template <class Value, class Read>
bool toValue(const char* text, Value& out, const Value& normal, Read read)
{
    // LoadSelf passes the same field as out and as normal; a null text then just assigns the field
    // to itself.
    out = text ? static_cast<Value>(read(text)) : normal;
    // An empty text counts as given: a LONG becomes 0 and not its default.
    return text != nullptr;
}

} // namespace

PointStruct::PointStruct(const char* text)
{
    std::tie(x, y) = toPair(text ? text : "");
}

SizeStruct::SizeStruct(const char* text)
{
    std::tie(cx, cy) = toPair(text ? text : "");
}

bool CCfg::Attribute(const char* text, std::string& out, const std::string& normal)
{
    return toValue(text, out, normal, [](const char* value) { return value; });
}

bool CCfg::Attribute(const char* text, BYTE& out, BYTE normal)
{
    return toValue(text, out, normal, toInteger<BYTE>);
}

bool CCfg::Attribute(const char* text, BOOL& out, BOOL normal)
{
    // Whatever is not in the list is TRUE, so "false" in small letters and an empty text both
    // switch the value on.
    return toValue(text, out, normal,
                   [](const char* value) { return !hasWord("FALSE F 0 否", value); });
}

bool CCfg::Attribute(const char* text, WordValue& out, WordValue normal)
{
    out = normal;
    if (!text || !*text)
        return false;
    // Only a small x selects base 16: "0x10" is 16, but "0X10" is read as decimal and stops after
    // the 0.
    const bool hexadecimal = std::strncmp(text, "0x", 2) == 0;
    char* end = nullptr;
    const long long value = std::strtoll(text, &end, hexadecimal ? 16 : 10);
    // Without digits strtoll leaves end at the start of the text, and the default from above
    // stays.
    if (end != text)
        out.value = static_cast<DWORD>(value);
    return true;
}

bool CCfg::Attribute(const char* text, FLOAT& out, FLOAT normal)
{
    return toValue(text, out, normal, engine::decimal);
}

bool CCfg::Attribute(const char* text, LONG& out, LONG normal)
{
    return toValue(text, out, normal, toInteger<LONG>);
}

bool CCfg::Attribute(const char* text, UINT& out, UINT normal)
{
    return toValue(text, out, normal, toInteger<UINT>);
}

bool CCfg::Attribute(const char* text, tagPOINT& out, tagPOINT normal)
{
    // The cast in toValue uses the conversion operator of PointStruct. A text with one number sets
    // y to 0, not to the y of the default.
    return toValue(text, out, normal, [](const char* value) { return PointStruct(value); });
}

bool CCfg::Attribute(const char* text, tagSIZE& out, tagSIZE normal)
{
    return toValue(text, out, normal, [](const char* value) { return SizeStruct(value); });
}

bool CCfg::Attribute(const char* text, HOR_ALIGN& out, HOR_ALIGN normal)
{
    return toCode(text, out, normal, kHorAligns);
}

bool CCfg::Attribute(const char* text, VER_ALIGN& out, VER_ALIGN normal)
{
    return toCode(text, out, normal, kVerAligns);
}

bool CCfg::Attribute(const char* text, TextLayout& out, TextLayout normal)
{
    return toCode(text, out, normal, kTextLayouts);
}

bool CCfg::Attribute(const char* text, char& out, char normal)
{
    // Only the first byte counts; the rest of a longer text is ignored.
    out = text && *text ? *text : normal;
    return text != nullptr;
}

// ---- The common attributes

namespace {

// The fields differ in type, so this is a tuple and not an array, and the type of the field picks
// the overload of Attribute. LoadSelf and UpdateAttribute both go through these rows, so a new
// common attribute needs its field in CLCFG and one row here.
constexpr std::tuple kCommonAttributes{
    std::pair{"Type", &CLCFG::m_strType},
    std::pair{"ID", &CLCFG::m_nID},
    std::pair{"Key", &CLCFG::m_strKey},
    std::pair{"Caption", &CLCFG::m_strCaption},
    std::pair{"Render", &CLCFG::m_bRender},
    std::pair{"Capture", &CLCFG::m_bCapture},
    std::pair{"DragDrop", &CLCFG::m_bDragDrop},
    std::pair{"Filling", &CLCFG::m_bFilling},
    std::pair{"ScaleX", &CLCFG::m_fScaleX},
    std::pair{"ScaleY", &CLCFG::m_fScaleY},
    std::pair{"FlipX", &CLCFG::m_bFlipX},
    std::pair{"FlipY", &CLCFG::m_bFlipY},
    std::pair{"Rotation", &CLCFG::m_fRotation},
    std::pair{"UnfixPos", &CLCFG::m_bUnfixPos},
    std::pair{"HorAlign", &CLCFG::m_nHorAlign},
    std::pair{"VerAlign", &CLCFG::m_nVerAlign},
    std::pair{"Offset", &CLCFG::m_ptOffset},
    std::pair{"SyncWndSize", &CLCFG::m_bSyncWndSize},
    std::pair{"Size", &CLCFG::m_szSize},
    std::pair{"Res", &CLCFG::m_strRes},
    std::pair{"Ref", &CLCFG::m_strRef},
    std::pair{"TipText", &CLCFG::m_strTipText},
    std::pair{"TipKey", &CLCFG::m_strTipKey},
    std::pair{"PlayAni", &CLCFG::m_nPlayAni},
    std::pair{"AutoRelease", &CLCFG::m_bAutoRelease},
    std::pair{"TV", &CLCFG::m_nTV},
    std::pair{"FadeInFrame", &CLCFG::m_nFadeInFrame},
    std::pair{"FadeOutFrame", &CLCFG::m_nFadeOutFrame},
};

// Of a control that is as large as the room between its two anchors.
constexpr std::tuple kEndAttributes{
    std::pair{"EndHorAlign", &CLCFG::m_nEndHorAlign},
    std::pair{"EndVerAlign", &CLCFG::m_nEndVerAlign},
    std::pair{"EndOffset", &CLCFG::m_ptEndOffset},
};

// Other names for what is above.
constexpr std::tuple kOtherNames{
    std::pair{"Keyword", &CLCFG::m_strKey},
    std::pair{"Scale", &CLCFG::m_fScaleX},
    std::pair{"Scale", &CLCFG::m_fScaleY},
};

// Calls once per row, in the order of the table. The callable must be generic, because the type of
// the field changes from row to row.
template <class Table, class Call> void eachRow(const Table& table, Call call)
{
    std::apply([&](const auto&... row) { (call(row.first, row.second), ...); }, table);
}

} // namespace

const char* CLCFG::GetAttribute(const TiXmlElement* element, const char* name)
{
    return element ? element->Attribute(name) : nullptr;
}

const char* CLCFG::GetKey(const TiXmlElement* element)
{
    const char* key = GetAttribute(element, "Key");
    return key ? key : GetAttribute(element, "Keyword");
}

bool CCfg::LoadSelf()
{
    // The present value of the field serves as its default, so an attribute that is absent leaves
    // the field as it was.
    const auto read = [this](const char* name, auto field) {
        GetAttribute(name, m_cfg.*field, m_cfg.*field);
    };
    eachRow(kCommonAttributes, read);
    // The table only knows "Key"; this also accepts "Keyword" when there is no "Key".
    CCfg::Attribute(CLCFG::GetKey(m_cfg.m_lpElement), m_cfg.m_strKey, m_cfg.m_strKey);
    // Read after ScaleX and ScaleY, so it wins over them: ScaleX="2" with Scale="0.5" ends as 0.5
    // in both fields.
    read("Scale", &CLCFG::m_fScaleX);
    read("Scale", &CLCFG::m_fScaleY);
    // End attributes that stand beside a "Size" are not read.
    m_cfg.m_bUnfixSize = !GetAttribute("Size");
    if (m_cfg.m_bUnfixSize)
        eachRow(kEndAttributes, read);
    return OnLoadAttribute();
}

bool CCfg::UpdateAttribute(const std::string& name, const std::string& value)
{
    // The search must not stop at the first match: "Scale" has two rows in kOtherNames and has to
    // reach both fields.
    bool common = false;
    const auto update = [&](const char* known, auto field) {
        if (name != known)
            return;
        Attribute(value.c_str(), m_cfg.*field, m_cfg.*field);
        common = true;
    };
    eachRow(kCommonAttributes, update);
    eachRow(kEndAttributes, update);
    eachRow(kOtherNames, update);
    if (!common)
        OnUpdateAttribute(name, value);
    return common;
}

// ---- Files

namespace {

// The root element, or null. All layouts of a file stand directly below it.
const TiXmlElement* open(TiXmlDocument& document, const std::string& file)
{
    // The element returned belongs to the document, so the caller has to keep the document alive
    // while it reads.
    if (!document.LoadFile(GetFullPath(file).c_str())) {
        CCfg::WriteBinderLog(GetFormatString("[%s] Load XML Failed ! %s (line %d)", file.c_str(),
                                             document.ErrorDesc(), document.ErrorRow()));
        return nullptr;
    }
    if (!document.RootElement())
        CCfg::WriteBinderLog(GetFormatString("[%s] RootNode is Null ! ", file.c_str()));
    return document.RootElement();
}

bool equals(const char* text, const std::string& other)
{
    // A null text equals nothing, so an element without a key is not found even by an empty one.
    return text && text == other;
}

// Null when the file does not have it. From now on its design size and what covers the screen hold:
// another layout may have been read meanwhile.
const TiXmlElement* findLayout(const TiXmlElement& root, const std::string& key)
{
    const TiXmlElement* element = root.FirstChildElement("GUI");
    while (element && !equals(CLCFG::GetKey(element), key))
        element = element->NextSiblingElement("GUI");
    if (element) {
        constexpr tagSIZE kRefSize{960, 640};
        // A layout without "RefSize" gets the default here and does not inherit the size of the
        // layout read before.
        CCfg::Attribute(element->Attribute("RefSize"), CLCFG::ms_szRefSize, kRefSize);
        CCfg::Attribute(element->Attribute("FullScreenGUI"), CLCFG::ms_strFullScreenGUI, "");
    }
    return element;
}

} // namespace

// The old children go first, so a failure does not bring the former tree back.
bool CCfg::Load(const std::string& file, const std::string& key)
{
    ReleaseChildren();
    TiXmlDocument document;
    const TiXmlElement* root = open(document, file);
    if (!root)
        return false;
    // This belongs to the whole file, so it changes even when the key is not found.
    Attribute(root->Attribute("TVMode"), layout::tvMode, 0);
    if (const TiXmlElement* element = findLayout(*root, key)) {
        // Must be set before reading, because LoadChildren hands the root on to each child.
        m_cfg.m_lpRoot = this;
        m_cfg.m_lpParent = nullptr;
        return loadFrom(*element);
    }
    WriteBinderLog(GetFormatString("[%s, %s] Can't Find the Key ! ", file.c_str(), key.c_str()));
    return false;
}

// The element dies with the document, so it is only set while the node reads it.
bool CCfg::loadFrom(const TiXmlElement& element)
{
    m_cfg.m_lpElement = &element;
    // When its own attributes fail, a node does not try its children. A failure deep in the tree
    // is logged again by each node above it, so the log shows the path from the inside out.
    const char* failure = !LoadSelf()       ? "[%s] Load Node Failed ! "
                          : !LoadChildren() ? "[%s] Load Child Node Failed ! "
                                            : nullptr;
    m_cfg.m_lpElement = nullptr;
    return !failure || fail(failure);
}

bool CCfg::LoadChildren()
{
    const TiXmlElement* self = m_cfg.m_lpElement;
    if (!self)
        return fail("[%s] pElem is Null ! ");
    for (const TiXmlElement* element = self->FirstChildElement("GUI"); element;
         element = element->NextSiblingElement("GUI")) {
        const char* type = element->Attribute("Type");
        if (!type)
            return fail("[%s] Child Node With Error Type ! No Type!");
        CCfg* child = CreateGUICfg(type);
        if (!child)
            return fail("[%s] Child Node CreateGUICfg Failed ! Error Type = \"%s\" ! ", type);
        // The child joins the list before it is read, so that ReleaseChildren can still hand it
        // back if reading fails.
        m_vctChildren.push_back(child);
        child->m_cfg.m_lpRoot = m_cfg.m_lpRoot;
        child->m_cfg.m_lpParent = this;
        if (!child->loadFrom(*element))
            return false;
    }
    return true;
}

bool CCfg::Update(const std::string& file, const std::string& key, const std::string& id)
{
    ReleaseChildren();
    TiXmlDocument document;
    const TiXmlElement* root = open(document, file);
    if (!root)
        return false;
    // Called only for the static values that it sets; a missing layout is no error here.
    findLayout(*root, key);
    for (const TiXmlElement* element = root->FirstChildElement("UUI"); element;
         element = element->NextSiblingElement("UUI")) {
        if (!equals(CLCFG::GetKey(element), key) || !equals(element->Attribute("ID"), id))
            continue;
        // "RootScale" goes before the other two: 0.8 sets both scales and turns automatic scaling
        // off. "RootScaleX" of 0.8 alone gives 0.8 and 1 and leaves it on.
        const char* both = element->Attribute("RootScale");
        const char* vertical = both ? both : element->Attribute("RootScaleY");
        Attribute(both ? both : element->Attribute("RootScaleX"), CLCFG::ms_fRootScaleX, 1);
        // The vertical one decides: without it the layout fills the screen by itself.
        CLCFG::ms_bAutoScale = !Attribute(vertical, CLCFG::ms_fRootScaleY, 1);
        m_cfg.m_lpElement = element;
        LoadUpdate();
        m_cfg.m_lpElement = nullptr;
        break;
    }
    return true;
}

bool CCfg::LoadUpdate()
{
    const TiXmlElement* self = m_cfg.m_lpElement;
    if (!self)
        return fail("[%s] pElem is Null ! ");
    for (const TiXmlElement* element = self->FirstChildElement("UUI"); element;
         element = element->NextSiblingElement("UUI")) {
        const char* key = CLCFG::GetKey(element);
        if (!key)
            continue;
        std::vector<CfgAttribute> attributes;
        for (const TiXmlAttribute* given = element->FirstAttribute(); given; given = given->Next())
            attributes.push_back({given->Name(), given->Value()});
        // The texts were copied, so they outlive the document. emplace keeps an entry that is
        // already there: a second element with the same key has no effect.
        m_mapUpdate.emplace(key, std::move(attributes));
    }
    return true;
}

// ---- The tree

CCfg* CCfg::FindCfg(const std::string& key)
{
    // The node itself comes first, then each child with all that is below it, so the first match
    // in file order wins when a key occurs twice.
    if (m_cfg.m_strKey == key)
        return this;
    for (CCfg* child : m_vctChildren)
        if (CCfg* found = child->FindCfg(key))
            return found;
    return nullptr;
}

CCfg* CCfg::FindGuiFromRoot(const std::string& key)
{
    return m_cfg.m_lpRoot ? m_cfg.m_lpRoot->FindCfg(key) : nullptr;
}

bool CCfg::ReleaseChildren()
{
    // The list is emptied before the nodes go back, so this node no longer points to them. Each
    // child gives up its own children first, or it would take the pointers along into the pool.
    for (CCfg* child : std::exchange(m_vctChildren, {})) {
        child->ReleaseChildren();
        ReleaseGUICfg(child);
    }
    return true;
}

// ---- Log

void CCfg::WriteBinderLog(const std::string& text)
{
    // The text is an argument and not the format, so a % in a key or file name stays as it is.
    WriteLog(0, "[XML_BINDER_LOG]%s ", text.c_str());
}

bool CCfg::fail(const char* format, const char* detail) const
{
    // A format with a single %s leaves the detail unused.
    WriteBinderLog(GetFormatString(format, GetSelfInfo().c_str(), detail));
    return false;
}

std::string CCfg::GetCfgInfo(const CCfg* node)
{
    // With key a, type b, no caption and resource c this is "a,b,,c".
    return node ? node->GetKey() + "," + node->GetType() + "," + node->GetCaption() + "," +
                      node->GetRes()
                : "";
}
