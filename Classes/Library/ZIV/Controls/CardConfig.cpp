/*
 * Keeps the looks of all card groups in one map and answers from there. GetCardSize asks
 * GetCardProperty, which goes through LoadCardProp, so the file is read before the first look is
 * sought. SetCardProperty writes to the same map without reading the file.
 */
#include "CardConfig.h"

#include "GuiSystem.h"
#include "ResMgr.h"

#include <tinyxml.h>

#include <cstdlib>
#include <utility>

namespace {

constexpr std::pair<const char*, std::string uiCardProperty::*> kPictures[] = {
    {"ResShadows", &uiCardProperty::shadows}, {"ResSurface", &uiCardProperty::surface},
    {"ResChecked", &uiCardProperty::checked}, {"ResOverlay", &uiCardProperty::overlay},
    {"ResGlowBox", &uiCardProperty::glowBox},
};

std::map<BYTE, uiCardProperty> looks; // by group

void logFailure(const char* what)
{
    WriteLog(0, "[CARD_LOG]Load Card Prop Error : %s ! ", what);
}

uiCardProperty readGroup(const TiXmlElement& node)
{
    uiCardProperty group;
    for (const auto& [name, picture] : kPictures)
        if (const char* animation = node.Attribute(name))
            group.*picture = animation;
    return group;
}

} // namespace

BOOL ReadCardGroups(const std::string& file, std::map<BYTE, uiCardProperty>& groups)
{
    TiXmlDocument document;
    if (!document.LoadFile(GetFullPath(file).c_str()) || !document.RootElement()) {
        logFailure(document.ErrorDesc());
        return FALSE;
    }
    const TiXmlElement* node = document.RootElement()->FirstChildElement("CardGroup");
    for (; node; node = node->NextSiblingElement()) {
        const char* id = node->Attribute("GroupID");
        if (!id || !*id) {
            logFailure("No GroupID");
            return FALSE;
        }
        // emplace leaves an entry that is there already, so a look given by SetCardProperty before
        // the file is read still counts afterwards. Groups read before one without an id stay in
        // the map.
        groups.emplace(static_cast<BYTE>(std::atoi(id)), readGroup(*node));
    }
    return TRUE;
}

BOOL CardConfig::LoadCardProp()
{
    // The static keeps the result too: after a failure, later calls give FALSE without trying the
    // file again.
    static const BOOL read = ReadCardGroups("CardConfig.xml", looks);
    return read;
}

const uiCardProperty* CardConfig::GetCardProperty(BYTE group)
{
    LoadCardProp();
    const auto found = looks.find(group);
    // The pointer leads into the map, whose entries don't move when others are added.
    // SetCardProperty changes the look behind it in place.
    return found == looks.end() ? nullptr : &found->second;
}

void CardConfig::SetCardProperty(BYTE group, const uiCardProperty& look)
{
    looks[group] = look;
}

tagSIZE CardConfig::GetCardSize(BYTE group)
{
    const uiCardProperty* look = GetCardProperty(group);
    ResAniInfo* surface = look ? AnimateByResname(look->surface.c_str()) : nullptr;
    if (!surface)
        return {};
    return {static_cast<LONG>(surface->GetAniSizeW()), static_cast<LONG>(surface->GetAniSizeH())};
}
