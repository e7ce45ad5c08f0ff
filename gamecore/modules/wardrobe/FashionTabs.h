/*
 * Ties tab numbers, which count from 1, to kinds of garments and builds the bar for them; its
 * labels must keep the order of the kinds.
 */
#pragma once
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/Toggles.h"

/// The kinds in the order of their tabs.
namespace FashionTabs {
inline constexpr std::array kKinds{WardrobeModel::Clothes, WardrobeModel::Wings, WardrobeModel::Mount,
                                   WardrobeModel::Trail, WardrobeModel::Weapon};
// Tab 0 gives the first kind and tab 9 the last.
inline int kindOf(int tab) { return kKinds[size_t(std::clamp<int>(tab, 1, kKinds.size())) - 1]; }
inline Owned<UITabBar> newBar(int first) {
    return make<UITabBar>(UITabBar::Options{
        .labels = {"时装", "幻翼", "战骑", "身法", "天兵"}, .btnSize = {78, 44}, .end = 8, .defaultSelected = first});
}
}  // namespace FashionTabs
