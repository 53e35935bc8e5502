/*
 * Reads the faces, groups and gathers of the tiles from MahjongConfig.xml at the first query and
 * answers later ones from memory. The MahTables constructor walks the document and hands each
 * element to a reader, which takes the attributes through CPXML. The static getters of MahConfig
 * then search the finished tables. These are const, so pointers into them stay good until the
 * program ends. An unknown id or code gives null or a fallback value.
 */
#include "MahConfig.h"

#include "GuiSystem.h"
#include "ResMgr.h"

#include <tinyxml.h>

#include <algorithm>
#include <cstdlib>
#include <string_view>

namespace {

// Returns false so that a reader can log and give up in one expression.
bool fail(const char* what)
{
    WriteLog(0, "[MAH_LOG]Load Mah Face Error : %s ! ", what);
    return false;
}

// The attributes of one element. Those that it leaves out keep their value. A comment has none.
class CPXML
{
public:
    explicit CPXML(const TiXmlNode& node) : m_element(node.ToElement()) {}

    bool read(const char* name, std::string& value) const
    {
        return given(name, [&](const char* text) { value = text; });
    }
    bool read(const char* name, BYTE& value) const
    {
        // Success means only that the attribute is there: text without a number counts as 0, and
        // only the low eight bits are kept, so "300" becomes 44.
        return given(name, [&](const char* text) { value = static_cast<BYTE>(std::atoi(text)); });
    }
    bool read(const char* name, LONG& value) const
    {
        return given(name, [&](const char* text) { value = std::atoi(text); });
    }
    // Hexadecimal after "0x".
    void readColour(const char* name, DWORD& value) const
    {
        given(name, [&](const char* text) {
            // A colour may use all 32 bits: "0xFF000000" is 4278190080, which strtol would clamp
            // where long has 32 bits. Empty text leaves the old colour.
            const bool hexadecimal = std::string_view(text).starts_with("0x");
            if (*text)
                value = static_cast<DWORD>(std::strtoll(text, nullptr, hexadecimal ? 16 : 10));
        });
    }
    // "x,y", or each in an attribute of its own.
    void read(const char* name, tagPOINT& value, const char* x = "", const char* y = "") const
    {
        // The joined form wins: once it is there, the single attributes aren't looked at.
        if (given(name, [&](const char* text) { CResMgr::convertToPoint(text, value); }))
            return;
        read(x, value.x);
        read(y, value.y);
    }

private:
    template <class Use> bool given(const char* name, Use use) const
    {
        const char* text = m_element ? m_element->Attribute(name) : nullptr;
        if (text)
            use(text);
        return text;
    }

    // Null when the node is no element, which given treats like a missing attribute. Belongs to
    // the document, so this object must not outlive it.
    const TiXmlElement* m_element;
};

bool readFace(const TiXmlNode& node, tagMahFace& face)
{
    const CPXML xml(node);
    // Stops at the first missing attribute. As all four are required, the caller can reuse one
    // face without old values showing through.
    return (xml.read("ID", face.id) || fail("No ID")) &&
           (xml.read("Key", face.key) || fail("No Key")) &&
           (xml.read("Val", face.value) || fail("No Val")) &&
           (xml.read("Name", face.name) || fail("No Name"));
}

// Only the id is required. The caller has filled gather.mah beforehand; what is left out there
// stays inherited, while the other members keep the defaults of a new gather.
bool readGather(const TiXmlNode& node, tagMahGatherConfig& gather)
{
    const CPXML xml(node);
    if (!xml.read("GatherID", gather.id))
        return fail("No GatherID");
    xml.read("Keyword", gather.keyword);

    tagMahConfig& mah = gather.mah;
    xml.read("ResMahBlock", mah.block);
    xml.read("ResMahFace", mah.face);
    xml.read("ResJoker", mah.joker);
    xml.read("ResMarkBack", mah.disabledMark);
    xml.read("FaceOffset", mah.faceOffset, "FaceX", "FaceY");
    xml.read("JokerOffset", mah.jokerOffset, "JokerX", "JokerY");
    xml.read("DisableOffset", mah.disabledOffset, "DisableX", "DisableY");
    xml.read("SetCount", mah.setCount);
    xml.read("PieceCount", mah.pieceCount);
    // Without an animation the inherited size stays. Each side must fit a BYTE, so at most 255.
    if (ResAniInfo* block = AnimateByResname(mah.block.c_str())) {
        mah.blockWidth = static_cast<BYTE>(block->GetAniSizeW());
        mah.blockHeight = static_cast<BYTE>(block->GetAniSizeH());
    }

    xml.read("ResShadow", gather.shadow);
    xml.read("MahDisWidth", gather.disWidth);
    xml.read("MahDisHeight", gather.disHeight);
    xml.read("MahDisOverlap", gather.disOverlap);
    xml.read("ShadowStartOffset", gather.shadowStart, "ShadowStartX", "ShadowStartY");
    xml.read("ShadowEndOffset", gather.shadowEnd, "ShadowEndX", "ShadowEndY");
    xml.read("PopOffset", gather.popOffset);
    xml.read("FromOffset", gather.fromOffset);
    return true;
}

// The pictures that a gather leaves out are those of the one before, whose are in mah.
bool readGroup(const TiXmlNode& node, tagMahGroupConfig& group, tagMahConfig& mah)
{
    const CPXML xml(node);
    if (!xml.read("GroupID", group.id))
        return fail("No GroupID");
    if (!xml.read("Keyword", group.keyword))
        return fail("No KEYWORK");
    xml.read("ResShadowShowingMah", group.showingShadow);
    xml.read("ShadowShowingMahOffset", group.showingShadowOffset, "ShadowShowingMahStartX",
             "ShadowShowingMahStartY");
    xml.read("ResCombListBack", group.combListBack);
    xml.read("ResCombFrom", group.combFrom);
    xml.readColour("ColorDisable", group.colourDisable);
    xml.readColour("ColorExist", group.colourExist);
    xml.readColour("ColorAlready4", group.colourAlready4);
    for (const TiXmlNode* child = node.FirstChild(); child; child = child->NextSibling()) {
        tagMahGatherConfig gather;
        gather.mah = mah;
        if (!readGather(*child, gather))
            return false;
        // Has to precede the move below, which may empty the strings. The caller keeps mah across
        // groups, so the first gather of a group can inherit from the last one of the group
        // before. A gather with a duplicate id isn't stored but still hands its pictures on.
        mah = gather.mah;
        group.gathers.emplace(gather.id, std::move(gather));
    }
    return true;
}

const MahTables& tables()
{
    // Built once, even when several threads ask first. A failed load is kept too: later calls
    // don't try the file again.
    static const MahTables shipped("MahjongConfig.xml");
    return shipped;
}

// Null for a code without a face.
const tagMahFace* findFace(BYTE mah)
{
    const auto& faces = tables().faces;
    const auto face = std::ranges::find(faces, mah, &tagMahFace::value);
    return face == faces.end() ? nullptr : &*face;
}

template <class Value> const Value* find(const std::map<BYTE, Value>& table, BYTE id)
{
    const auto entry = table.find(id);
    return entry == table.end() ? nullptr : &entry->second;
}

} // namespace

// Whatever can't be read ends its list: the entries before it stay. Of two with one id the first
// counts.
MahTables::MahTables(const std::string& file)
{
    TiXmlDocument document;
    if (!document.LoadFile(GetFullPath(file).c_str()) || !document.RootElement()) {
        fail(document.ErrorDesc());
        return;
    }
    const TiXmlElement& root = *document.RootElement();
    const TiXmlElement* list = root.FirstChildElement("MahFaces");
    const TiXmlNode* node = list ? list->FirstChildElement("MahFace") : nullptr;
    // On failure node stays at the element that couldn't be read; it is null only past the end,
    // which the flag below relies on.
    for (tagMahFace face; node && readFace(*node, face); node = node->NextSibling())
        faces.push_back(face);
    // A missing MahFaces counts as incomplete, an empty one as complete.
    hasAllFaces = list && !node;

    tagMahConfig mah;
    for (node = root.FirstChildElement("MahGroup"); node; node = node->NextSibling()) {
        tagMahGroupConfig group;
        // A group is stored whole or not at all: if its third gather fails, the first two are lost
        // with it.
        if (!readGroup(*node, group, mah))
            break;
        groups.emplace(group.id, std::move(group));
    }
    hasAllGroups = !node;
}

BOOL MahConfig::LoadMahFace()
{
    return tables().hasAllFaces;
}

BOOL MahConfig::LoadMahjongConfig()
{
    return tables().hasAllGroups;
}

const tagMahGroupConfig* MahConfig::GetmahGroupConfig(BYTE group)
{
    return find(tables().groups, group);
}

const tagMahGatherConfig* MahConfig::GetMahGatherConfig(BYTE group, BYTE gather)
{
    const tagMahGroupConfig* config = GetmahGroupConfig(group);
    return config ? find(config->gathers, gather) : nullptr;
}

LONG MahConfig::MahUIWidth(BYTE group, BYTE gather)
{
    const tagMahGatherConfig* config = GetMahGatherConfig(group, gather);
    return config ? config->mah.blockWidth : 0;
}

LONG MahConfig::MahUIHeight(BYTE group, BYTE gather)
{
    const tagMahGatherConfig* config = GetMahGatherConfig(group, gather);
    return config ? config->mah.blockHeight : 0;
}

POINT MahConfig::MahUIPopOffset(BYTE group, BYTE gather)
{
    const tagMahGatherConfig* config = GetMahGatherConfig(group, gather);
    // HandMahUI::placeOf subtracts the y of this for a chosen tile, so a positive y raises it.
    return config ? config->popOffset : POINT{};
}

BYTE MahConfig::GetMahVal(std::string_view key)
{
    const auto& faces = tables().faces;
    const auto face = std::ranges::find(faces, key, &tagMahFace::key);
    // An unknown key gives 0, the same as a face whose Val is 0.
    return face == faces.end() ? 0 : face->value;
}

LONG MahConfig::MahUIAniFrame(const TMAH_C& mah)
{
    const tagMahFace* face = findFace(mah.mah);
    // The frame is the ID from the file, not the place in the list.
    return face ? face->id : -1;
}

std::string MahConfig::MahUIName(const TMAH_C& mah)
{
    const tagMahFace* face = findFace(mah.mah);
    return face ? face->name : "错误";
}
