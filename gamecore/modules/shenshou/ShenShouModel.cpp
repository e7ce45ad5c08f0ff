/*
 * Reads the beast table and judges by the one shared level which beasts are awake and which can be
 * ridden.
 */
#include "gamecore/modules/shenshou/ShenShouModel.h"

#include "gameconfig/shenshou.h"

const std::vector<const shenshouRow*>& ShenShouModel::getBeasts() {
    static const auto beasts = [] {
        std::vector<const shenshouRow*> first;
        for (const int type : gameconfig::shenshouByType.keys())
            first.push_back(*gameconfig::shenshouByType[type].begin());
        std::ranges::sort(first, {}, &shenshouRow::type);
        return first;
    }();
    return beasts;
}
const shenshouRow* ShenShouModel::getRow(int level) { return gameconfig::shenshouLv[level]; }
bool ShenShouModel::isActive(const shenshouRow& beast) const {
    // The beast with the lowest type is awake from the start, even at level 0.
    return info && (beast.type == getBeasts().front()->type || info->level >= beast.level);
}
bool ShenShouModel::canRide(const shenshouRow& beast) const {
    // isActive() must come first: it is false without info, which is dereferenced after it.
    return isActive(beast) && info->level >= beast.activation;
}
