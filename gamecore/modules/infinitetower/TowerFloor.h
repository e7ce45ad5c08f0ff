#pragma once
#include "gameconfig/rune_tower.h"

/// A floor of the rune tower. Towers of ten floors follow each other; "cleared" is the highest floor that fell, with
/// all before it.
struct TowerFloor {
    static constexpr int kTop = 10;
    int type = 0, level = 0;  // tower and floor from 1; 0: none

    bool operator==(const TowerFloor&) const = default;

    static int towers() {
        int count = 0;
        while (gameconfig::rune_tower2(count + 1, 1)) ++count;
        return count;
    }
    /// An empty row where there is no such floor: it adds nothing.
    const rune_towerRow& config() const {
        static const rune_towerRow none{};
        const auto* row = type && level ? gameconfig::rune_tower2(type, level) : nullptr;
        return row ? *row : none;
    }
    /// What may be fought once this one is cleared; the last floor of all stays.
    TowerFloor next() const {
        if (!type || !level) return {1, 1};
        if (level < kTop) return {type, level + 1};
        return type >= towers() ? TowerFloor{towers(), kTop} : TowerFloor{type + 1, 1};
    }
    TowerFloor previous() const {
        if (level > 1) return {type, level - 1};
        return type > 1 ? TowerFloor{type - 1, kTop} : TowerFloor{};
    }
    bool isLast() const { return level == kTop && type == towers(); }
    bool holds(TowerFloor other) const {  // clearing this one meant clearing that
        return other.type < type || (other.type == type && other.level <= level);
    }
};
