// A trade before anybody has locked, and one that both sides have locked.
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/deal/DealEvents.h"
#include "gamecore/modules/deal/DealModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Ids equal bag positions, 1 up to goods, so callers can write them straight into slots. With 14
// goods, i % 6 is 0 at 6 and 12: those two are stacks of 99, the others single pieces.
static DealModel& begin(int goods) {
    constexpr int kTypes[] = {601011, 1011107, 1021019, 801034, 1012105, 20041303};
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    for (int i = 1; i <= goods; ++i)
        bag.addGoods({.id = i, .typeid_ = kTypes[i % 6], .num = i % 6 ? 1 : 99, .bagid = 1, .position = i},
                     {.quiet = true});
    myRole().attr.gold = 1288666, myRole().attr.silver = 98000000;
    DealModel& deal = DealModel::getInstance();
    // This clears slots, locks and offer, so callers set theirs afterwards.
    deal.begin({5, "慕容剑心无极"});
    return deal;
}

SHOW_VIEW(DealView) {
    // The 0 leaves a gap between chosen goods, and id 6 is one of the stacks.
    begin(14).slots = {1, 2, 0, 6};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DEAL_VIEW, kOpen);
}
SHOW_VIEW(DealViewLocked) {
    DealModel& deal = begin(14);
    deal.slots = {1, 2, 6};
    deal.own = {.isLocked = true};
    deal.other = {.isLocked = true, .isConfirmed = true};
    // These ids are not in the bag: the partner's strip draws the goods given here and looks
    // nothing up.
    deal.offered = {
        {{.id = 90, .typeid_ = 1012105, .num = 1}, {.id = 91, .typeid_ = 601011, .num = 20}}, 999999, 999999};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DEAL_VIEW, kOpen);
}
SHOW_VIEW(DealViewEmpty) {
    begin(0);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DEAL_VIEW, kOpen);
}
