#pragma once
#include <string>
#include <vector>

#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "proto/p_goods.h"

class GoodsModel;
struct equip_fursuit_suitRow;

/// What the tables tell of beast-soul gear; what the hero has of it lies in bag and worn gear.
namespace ArsenalModel {
inline constexpr int kFirstSlot = 921, kLastSlot = 930, kTopGrade = 10;

/// Worn pieces first; of the own class alone.
std::vector<GoodsModel*> getGear(int lastGrade = kTopGrade);
std::vector<GoodsModel*> getCrystals();  // in the bag
bool isWorn(int slot);
PieceGrid::Wanted getWantedGear();      // for who has none: the first of his class
PieceGrid::Wanted getWantedCrystals();  // all of them lead to where they are made

std::vector<GrowthStep::Attribute> compare(int typeId, int next);

/// The set that a piece's crystal belongs to.
struct Set {
    const equip_fursuit_suitRow* row = nullptr;  // none: no crystal
    int pieces = 0, needed = 10;
    bool isAwake() const { return pieces >= needed; }
};
Set getSet(const p_goods& piece);
}  // namespace ArsenalModel
