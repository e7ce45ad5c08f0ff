#pragma once
#include "art/maps/models/Thing.h"

namespace art {

/// A beast of the art packages, all of one stuff, looks ahead.
Mesh madeOf(const Skin& stuff, const std::string& beast, float size);
/// Of old bronze, bare.
Mesh castHorse(float size);

// By what one knows a kingdom, a guild or a contest. As in Ceremony.h, each fits on a screen as a whole.
Thing goldenDeer();    // for which all heroes fight
Thing bronzeHorse();   // Zhao, whose riders nobody outruns
Thing chimeBells();    // Yan: nine bells of bronze below a beam
Thing greatBow();      // Han, whose crossbows shoot the farthest
Thing battleGong();    // it begins a fight: 战 on its face
Thing guildHall();     // 行会 over its door, 盟 on its banners
Thing divineArmour();  // of gold; it stands as if somebody wore it

}  // namespace art
