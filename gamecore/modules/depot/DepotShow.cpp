// The warehouse beside a bag whose extension items open some more of its cells.
#include "gameconfig/itemVO.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/depot/DepotEvents.h"
#include "gamecore/modules/depot/DepotModel.h"
#include "gamecore/ui/ViewRegistry.h"

static std::vector<p_goods> some(int bag, int count, int every) {
    std::vector<p_goods> all;
    int i = 0;
    for (const auto& row : gameconfig::itemVO.rows())
        if (++i % every == 0 && !row.isAutoUse && int(all.size()) < count)
            all.push_back({.id = bag * 1000 + i,
                           .typeid_ = row.typeid_,
                           .num = row.diejiaNum > 1 ? i % 99 + 1 : 1,
                           .bind = i % 3 == 0,
                           .bagid = bag,
                           .position = int(all.size()) + 1 + int(all.size()) / 6,
                           .name = std::string(row.name)});
    return all;
}

SHOW_VIEW(DepotView) {
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    for (const auto& goods : some(BagModel::kBag, 14, 11)) bag.addGoods(goods, {.quiet = true});
    bag.addGoods({.id = 9, .typeid_ = DepotModel::EXTEND_ITEM_TYPE, .num = 2, .bagid = BagModel::kBag, .position = 20},
                 {.quiet = true});
    DepotModel::getInstance().setAll(16, some(DepotModel::kDepot, 12, 17));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DEPOT_VIEW, kOpen);
}
