/*
 * Puts together what sits on the neck, from skin and beard to hair, helmet or crown, by passing
 * one Bust to the makers of the parts. It also answers where a place on the head lies in the model
 * and where hair begins.
 */
#include "art/figures/model/Headgear.h"

#include <algorithm>

#include "art/figures/model/Cloth.h"
#include "art/figures/model/Crowns.h"
#include "art/figures/model/Hair.h"
#include "art/figures/model/Helmets.h"
#include "art/figures/model/Visage.h"

namespace art {

std::function<Vec(Vec)> placesOnHead(const Outfit& o, const Bones& b, const Pose& pose) {
    // Bust needs a sculpture, but this one stays empty. It ends with the call, so the function
    // returned must not refer to it.
    Sculpture none;
    return Bust(none, o, b, pose).places();
}

float hairlineOf(const Outfit& o, float around) { return Bust::hairline(o).at(around); }

// The order decides: a hood replaces everything, and shroud, shorn head and covering helmet each
// return before hair and crown. A beard is added before them, so it also shows below a helmet.
void addHead(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) {
    const Bust bust(s, o, b, pose);
    if (o.face == "djinn") return addHood(bust, pose);
    addSkin(bust);
    if (o.beard && !o.shaven) addBeard(bust);
    const std::string helm = o.wears("helm"), crown = o.wears("crown");
    if (helm == "linen") return addShroud(bust);
    if (o.wears("hair") == "shorn") return addVows(bust);
    if (bust.isCovered()) {
        addHelmet(bust, helm);
        if (o.female) addHairBelowHelmet(bust);
        return;
    }
    addHair(bust);
    if (helm == "band") addBand(bust, o.colour("plume", {0.72f, 0.12f, 0.08f}));
    if (!crown.empty()) addCrown(bust, crown);
}

void addBeard(Sculpture& s, const Outfit& o, const Bones& b, const Pose& pose) { addBeard(Bust(s, o, b, pose)); }

}  // namespace art
