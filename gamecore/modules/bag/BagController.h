#pragma once
#include <cstdint>
#include <string>
#include <vector>

class GoodsModel;
struct itemVORow;

/// Keeps the bag in step with the server and leads every use of an item to whoever it belongs to.
namespace BagController {
struct Use {
    bool wholeStack = false;
    int count = 1;
};
/// Minds the role's state, then opens the item's window, puts it on, or uses it up.
void useGoods(const GoodsModel& goods, Use how = {});
/// Before somebody pays for what he lacks: uses things in the bag until they have given as much, the great ones first.
/// False: none of them gives it.
bool useFor(int64_t missing, int64_t (*gives)(const itemVORow&));
/// The request itself; things outside the bag are left alone.
void sendUseGoodsHandler(const GoodsModel& goods, int count = 1, std::vector<int64_t> effectIds = {});
/// While items must not be used, with the reason the player reads.
void setUseGoodsEnabled(bool enabled, const std::string& message = {});

void sendTidyBag();
void sendSwapGoodsHandler(int64_t id, int position);
void sendSplitGoods(int64_t id, int num);
void sendOpenBagGridHandler(int cells);
enum class Repair { InBag, Worn };
void requestMaintainEquip(Repair which, int64_t id = 0);  // 0: all of them
void sendEquipsHandler(std::vector<int64_t> ids);         // to be recycled
}  // namespace BagController
