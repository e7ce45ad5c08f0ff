#pragma once
#include <map>
#include <string>

#include "art/common/Atlas.h"
#include "art/sheets/Recipe.h"
#include "art/sheets/paint/Canvas.h"

namespace art {

struct Painted {
    Picture picture;
    Caps caps;
    Atlas::Border border = Atlas::Border::Trimmed;
};
using Kind = Painted (*)(const Entry&);

/// What the first word of a recipe line can be.
const std::map<std::string, Kind>& kinds();
/// The file that paints a kind, without its ending: a change there, or in what it includes, paints its pictures anew.
std::string sourceOf(const std::string& kind);

// by theme, one file each
using KindTable = std::map<std::string, Kind>;
KindTable frameKinds();     // panel, inset, plate, tab, rule …
KindTable buttonKinds();    // button, round, close, check …
KindTable itemKinds();      // slot, coin, star, arrow, badge …
KindTable absentKinds();    // absent
KindTable hoardKinds();     // hoard
KindTable textKinds();      // caption, digits, stamp …
KindTable honourKinds();    // honour
KindTable hudKinds();       // hud, skillslot, headplate, portrait …
KindTable iconKinds();      // goods, skillicon, bust
KindTable goodsKinds();     // goods-gem, goods-book …: items drawn large
KindTable sceneKinds();     // logo, flame, brazier
KindTable backdropKinds();  // scene, ink
KindTable roomKinds();      // chamber, stable, market
KindTable lairKinds();      // lair
KindTable pagodaKinds();    // storey
KindTable ascentKinds();    // ascent
KindTable deviceKinds();    // webscan, apptile
KindTable chartKinds();     // chart, site
KindTable titleKinds();     // keyart, dragoneye
KindTable duskKinds();      // dusk
KindTable chosenKinds();    // chosen
KindTable carvedKinds();    // carved
KindTable envelopeKinds();  // redpacket
KindTable patronKinds();    // patron
KindTable bladeKinds();     // dragonblade

}  // namespace art
