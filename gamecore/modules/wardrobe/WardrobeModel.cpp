#include "gamecore/modules/wardrobe/WardrobeModel.h"

#include <algorithm>

#include "gameconfig/fashions_activate.h"
#include "proto/p_clothes.h"

void WardrobeModel::setClothes(const std::vector<p_clothes>& all) {
    clothes.clear();
    change(all, {});
}
void WardrobeModel::change(const std::vector<p_clothes>& gained, const std::vector<p_clothes>& lost) {
    auto now = clothes;
    for (const p_clothes& g : gained) now[g.type_id] = std::clamp(g.fashion_level, 1, kMost);
    for (const p_clothes& l : lost) now.erase(l.type_id);
    setModel(&WardrobeModel::clothes, now, true);
}

int WardrobeModel::getOneClothesState(int type) const {
    const auto it = clothes.find(type);
    return it == clothes.end() ? 0 : it->second;
}
int WardrobeModel::getOneClothesPower(int type) const {
    const auto* row = getOneTypeFashion(type, std::max(1, getOneClothesState(type)));
    return row ? row->combat_power : 0;
}
const fashions_activateRow* WardrobeModel::getOneTypeFashion(int type, int times) {
    return gameconfig::fashions_activate2(type, times);
}
