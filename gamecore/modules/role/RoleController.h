#pragma once
#include <cstdint>

class GoodsModel;

/// Keeps the role's record current and tells everybody what changed.
namespace RoleController {
void sendLoadEquipHandler(const GoodsModel& goods);
void sendUnloadEquipHandler(const GoodsModel& worn);
}  // namespace RoleController

#include "gamecore/manager/Event.h"
namespace EventType {
inline constexpr Event<> ROLE_EQUIP_CHANGED{"ROLE_EQUIP_CHANGED"};
}
