#include "gamecore/modules/depot/DepotView.h"

#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/depot/DepotItem.h"
#include "gamecore/modules/depot/DepotModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/depot.h"

static DepotModel& depot() { return DepotModel::getInstance(); }
static BagModel& bag() { return BagModel::getInstance(); }

static Owned<TableView> newStore(BagItem::Place place, CellStore& store, const Event<int64_t>& move,
                                 std::function<GoodsModel*(int position)> goodsIn) {
    return ui::newSimpleTableview(
        {.viewSize = {430, 344}, .cellSize = {86, 86}, .columns = 5, .selected = 0, .scrollBar = true},
        [place, &store, &move] { return make<DepotItem>(place, store, move); },
        [goodsIn = std::move(goodsIn)](DepotItem& cell, int i) { cell.show(goodsIn(i), i); });
}

DepotView::DepotView() : BasePanel({.title = "仓 库"}), layout_("DepotView") {
    openClassName = "bb";
    for (const char* page : {"depotBack", "bagBack"}) layout_.add(this, ui::newPage({449, 388}), page, -1);
    layout_.add(this, ui::newCaption("我的仓库", 26), "depotTitle");
    layout_.add(this, ui::newCaption("我的背包", 26), "bagTitle");
    depot_ = layout_.add(this,
                         newStore(BagItem::Place::Cell, depot(), EventType::REQUEST_PUT_BAG,
                                  [](int position) { return &depot().getCell(position); }),
                         "depot");
    bag_ = layout_.add(
        this,
        newStore(BagItem::Place::Sorted, bag(), EventType::REQUSET_PUT_DEPOT,
                 [](int position) { return bag().getAllBagGoodsByBagPosition()[size_t(position) - 1].get(); }),
        "bag");
    layout_.add(this, ui::newLabel("点击道具放入/移出仓库", {.size = 20, .color = ui::color::green}), "hint",
                {0, 0.5f});
    layout_.add(this, ui::newRedButton("整理仓库", {150, 52}), "tidyBtn")->onClick([] {
        ProtoManager::send(m_depot_tidy_tos{});
    });
    fill();
}

void DepotView::onEnter() {
    BasePanel::onEnter();
    depot().registerModelChanged(scope, &DepotModel::openedNum, [this] { fill(); });
    bag().registerModelChanged(scope, &BagModel::bagOpenNum, [this] { fill(); });
}

void DepotView::fill() {
    depot_->flushView(DepotModel::DEPOT_MAX_GRID_NUM);
    bag_->flushView(std::min(bag().getBagGridNum(), int(bag().getAllBagGoodsByBagPosition().size())));
}
