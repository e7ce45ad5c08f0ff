#include "gamecore/modules/wardrobe/FashionTrial.h"

#include <algorithm>

#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"

/// It spreads wings of its own, or rider and mount are one drawing.
bool FashionTrial::hidesWings(int mount) const {
    constexpr int kWinged[] = {5040016, 5040100};
    return mount && (std::ranges::count(kWinged, mount) || getFigureParts(sex_, {.mounts = mount}).mount.empty());
}

void FashionTrial::choose(int kind, int type) {
    using enum WardrobeModel::Kind;
    tried_[kind] = type;
    const auto mount = tried_.find(Mount);
    if (kind == Mount || kind == Trail || mount == tried_.end()) return;
    // in the saddle nobody holds a weapon, and one sees little of the clothes
    if (kind == Weapon || kind == Clothes || hidesWings(mount->second)) tried_.erase(mount);
}

p_skin FashionTrial::on(p_skin skin) const {
    skin.mounts = 0;
    for (const auto& [kind, type] : tried_) {
        if (kind == WardrobeModel::Weapon) skin.weapon = type;
        if (kind == WardrobeModel::Clothes) skin.clothes = type;
        if (kind == WardrobeModel::Trail) skin.footmark = type;
        if (kind == WardrobeModel::Mount) skin.mounts = type;
        if (kind == WardrobeModel::Wings) skin.fashion_wing = type;
    }
    if (hidesWings(skin.mounts)) skin.fashion_wing = 0;
    return skin;
}
