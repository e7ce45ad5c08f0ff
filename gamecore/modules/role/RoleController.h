#pragma once
#include <cstdint>

class AskOnce;
class GoodsModel;

/// Keeps the role's record current, tells everybody what changed, and asks the server for what the role wants.
namespace RoleController {
/// The hero's life, or what a map says of it: his record, the bar over his head and all who watch it.
void setLife(int64_t hp);

void sendLoadEquipHandler(const GoodsModel& goods);
void sendUnloadEquipHandler(const GoodsModel& worn);

/// A god stone or the seal bead is being advanced: until the answer, nobody reads "穿戴成功" for what the server puts on.
void waitForGodStone(bool waits = true);

void sendLoadTitle(int id);
void sendUnloadTitle(int id);

void sendMountUp(int mountId);
void sendMountDown();

enum class AdvanceBy { Experience = 1, Gold };  // what was collected, or paying for the rest
void sendDoEquipUpgrade(int itemType, AdvanceBy how);
AskOnce& advancing();  // one step at a time, whatever advances: the next one has another price
}  // namespace RoleController
