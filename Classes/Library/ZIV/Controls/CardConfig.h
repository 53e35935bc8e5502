#pragma once

#include "GuiTypes.h"

#include <map>
#include <string>

// How the cards of one group look: animations, of which each may be missing.
struct uiCardProperty
{
    std::string shadows;
    // A frame for each card code from 1 on and one for the back. A card is as large as it.
    std::string surface;
    std::string checked; // on a card that the player has checked
    std::string overlay; // on one that his finger sweeps over
    std::string glowBox; // on the one under his finger
};

// All groups of an appearance file:
//
//     <Cards>
//       <CardGroup GroupID="0" ResSurface="Cards.Face" ResShadows="Cards.Shadow"
//                  ResChecked="Cards.Checked" ResOverlay="Cards.Mark" ResGlowBox="Cards.Glow"/>
//     </Cards>
//
// Adds them to those that are there already; of two with one id the first counts. FALSE when there
// is no such file, or a group has no id, which ends the reading.
BOOL ReadCardGroups(const std::string& file, std::map<BYTE, uiCardProperty>& groups);

// The looks of all cards. Their file is read with the first question, and only then. It doesn't
// ship, as this game has no cards; one without a look isn't drawn.
struct CardConfig
{
    // Reads CardConfig.xml, or says how that went.
    static BOOL LoadCardProp();
    // Null for an unknown group.
    static const uiCardProperty* GetCardProperty(BYTE group);
    // Counts in place of what the file says. Cards that are shown take it with their next update.
    static void SetCardProperty(BYTE group, const uiCardProperty& look);
    // 0 x 0 for an unknown one, or one without a surface.
    static tagSIZE GetCardSize(BYTE group);
};
