#include "gamecore/modules/wardrobe/FashionTrial.h"

#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"

/// Rider and mount are one drawing: nothing that he wears shows on it.
bool FashionTrial::isOneWithRider(int mount) const {
    return mount && getFigureParts(sex_, {.mounts = mount}).mount.empty();
}

void FashionTrial::choose(int kind, int type) {
    using enum WardrobeModel::Kind;
    tried_[kind] = type;
    const auto mount = tried_.find(Mount);
    if (kind == Mount || kind == Trail || mount == tried_.end()) return;
    // in the saddle nobody holds a weapon, and one sees little of the clothes
    if (kind == Weapon || kind == Clothes || isOneWithRider(mount->second)) tried_.erase(mount);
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
    return skin;
}
