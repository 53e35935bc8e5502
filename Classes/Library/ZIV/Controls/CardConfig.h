#pragma once

#include "GuiTypes.h"

#include <map>
#include <string>

// How the cards of one group look: animations, of which each may be missing.
struct uiCardProperty
{
    std::string shadows;
    std::string
        surface; // a frame for each card code from 1 on and one for the back; its size counts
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
// A group without an id ends the reading. Of two with one id the first counts.
std::map<BYTE, uiCardProperty> ReadCardGroups(const std::string& file);

// The appearance that ships with the game, CardConfig.xml. The first call reads it; without the
// file no card is drawn.
struct CardConfig
{
    // Null for an unknown group.
    static const uiCardProperty* GetCardProperty(BYTE group);
    // 0 x 0 for an unknown one, or one without a surface.
    static tagSIZE GetCardSize(BYTE group);
};
