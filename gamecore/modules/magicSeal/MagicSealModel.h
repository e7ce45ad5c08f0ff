#pragma once
#include <functional>
#include <vector>

#include "gameconfig/moyinVO.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "proto/p_goods.h"

class GoodsModel;

/// What the tables tell of magic seals; what the hero has of them lies in bag and worn gear.
namespace MagicSealModel {
inline constexpr int magicSealposition[] = {803, 804, 805, 806};
int getMaxUpgradeLv();
int getFirst(int slot);         // the seal that everybody begins with
PieceGrid::Wanted getWanted();  // for who has none

using Wanted = std::function<bool(const moyinVORow&)>;
std::vector<GoodsModel*> getSealsInBag(const Wanted& wanted = {});
std::vector<GoodsModel*> getSeals(const Wanted& wanted = {});  // the worn ones after those of the bag

/// The same seal at its next grade, with the same luck. Only for one that has a next grade.
p_goods getUpgraded(const p_goods& seal);
/// What the hero gains by it: for his class first, then by luck.
std::vector<GrowthStep::Attribute> compare(const p_goods& now, const p_goods& next);
}  // namespace MagicSealModel
