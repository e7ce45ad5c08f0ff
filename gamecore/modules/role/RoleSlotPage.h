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
    RoleSlotPage(std::span<const int> positions, const ShownRole& role);

private:
    std::vector<std::unique_ptr<GoodsModel>> others_;  // what somebody else wears
};
