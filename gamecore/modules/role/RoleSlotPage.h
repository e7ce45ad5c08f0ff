#pragma once
#include <memory>
#include <span>
#include <vector>

#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/ui/BaseLayer.h"

class RoleEquipItem;

/// A set of equipment slots around the figure.
class RoleSlotPage : public Node {
public:
    static constexpr int kAccessories[] = {111, 112, 113, 114, 115, 116, 117, 118, 119, 120};
    static constexpr int kGems[] = {128, 129, 130, 131, 132, 133, 134, 135, 136, 137};
    RoleSlotPage(std::span<const int> positions, const ShownRole& role);

private:
    std::vector<std::unique_ptr<GoodsModel>> others_;  // what somebody else wears
};
