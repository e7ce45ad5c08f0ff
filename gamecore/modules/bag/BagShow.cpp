// The bag's windows with things in it.
#include "gameconfig/equipRecycle.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/BoxSelectUseView.h"
#include "gamecore/modules/bag/EquipRecycleView.h"
#include "gamecore/modules/bag/MaintainEquipView.h"
#include "gamecore/modules/bag/QuickUsePanel.h"
#include "gamecore/modules/bag/SelectgitView.h"
#include "gamecore/modules/bag/ToFindPlayerView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static constexpr int kPotion = 601011, kSword = 1011003;

/// Some of everything; the names of the longest texts are among them.
static void fillBag(int opened, int goods) {
    BagModel& bag = BagModel::getInstance();
    myRole().attr.level = 30;
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = opened}});
    bag.addGoods({.id = 1, .typeid_ = kPotion, .num = 99, .bagid = 1, .position = 1, .name = "金创药"},
                 {.quiet = true});
    bag.addGoods({.id = 2,
                  .typeid_ = kSword,
                  .num = 1,
                  .bagid = 1,
                  .position = 2,
                  .name = "青锋长刀",
                  .current_endurance = 12,
                  .endurance = 30},
                 {.quiet = true});
    int i = 0, position = 2;
    for (const auto& row : gameconfig::itemVO.rows())
        if (++i % 7 == 0 && position < goods && !row.isAutoUse) {
            ++position;
            bag.addGoods({.id = 100 + i,
                          .typeid_ = row.typeid_,
                          .num = row.diejiaNum > 1 ? i : 1,
                          .bind = i % 3 == 0,
                          .bagid = 1,
                          .position = position,
                          .name = std::string(row.name)},
                         {.quiet = true});
        }
}

SHOW_VIEW(BagView) {
    fillBag(45, 26);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
}
SHOW_VIEW(BatchUseView) {
    fillBag(30, 3);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BATCH_USE_VIEW, ItemWindow{.id = 1});
}
SHOW_VIEW(SplitItemsView) {
    fillBag(30, 3);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPLIT_ITEMS_VIEW, ItemWindow{.id = 1});
}
SHOW_VIEW(QuickUseEquip) {
    fillBag(30, 3);
    QuickUsePanel::show(2);
}
SHOW_VIEW(QuickUseThings) {
    fillBag(30, 3);
    QuickUsePanel::show(1);
}
SHOW_VIEW(BoxSelectUseView) {
    constexpr int kBox = 29900101;
    fillBag(30, 3);
    BagModel::getInstance().addGoods({.id = 9, .typeid_ = kBox, .num = 3, .bagid = 1, .position = 9}, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOXSELECT_VIEW, ItemWindow{.id = 9, .typeid_ = kBox});
    PanelManager::getView<BoxSelectUseView>()->choose(1);
}
/// More than one page is open, and extension items reach further cells.
SHOW_VIEW(BagViewGlowing) {
    fillBag(33, 12);
    BagModel::getInstance().addGoods(
        {.id = 9, .typeid_ = BagModel::EXTEND_ITEM_TYPE, .num = 4, .bagid = 1, .position = 20}, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
}
static void chooseFrom(int box, int choice) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SELECTGIT_VIEW, ItemWindow{.id = 1, .typeid_ = box});
    for (auto& child : LayerManager().topLayer->getChildren())
        if (auto* view = dynamic_cast<SelectgitView*>(child.get())) view->choose(choice);
}
SHOW_VIEW(SelectgitView3) { chooseFrom(29900203, 1); }
SHOW_VIEW(SelectgitView7) { chooseFrom(29900201, 3); }
SHOW_VIEW(ToFindPlayerView) { ToFindPlayerView::open(1); }
SHOW_VIEW(ChangeNameView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHANGE_NAME_VIEW, ItemWindow{}); }
/// Day 9 of a server: all but two bands are open, and everybody left something.
SHOW_VIEW(EquipRecycleView) {
    fillBag(120, 2);
    GameGlobal().serverTime = GameGlobal().openedTime + 8 * 86400;
    int row = 0, position = 2;
    for (const auto& piece : gameconfig::equipRecycle.rows())
        if (++row % 5 == 0 && position < 120 && piece.reborn <= 6)
            BagModel::getInstance().addGoods(
                {.id = 500 + row, .typeid_ = piece.typeID, .num = 1, .bagid = 1, .position = ++position},
                {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_RECYCLE_VIEW, kOpen);
}
SHOW_VIEW(RecyleCanGetExpView) {
    fillBag(45, 26);
    BagModel& bag = BagModel::getInstance();
    for (const auto& [band, left] : {std::pair{1, 200}, {2, 120}, {3, 80}, {4, 36}, {5, 20}, {6, 0}})
        bag.recyleLeft[band] = left;
    PanelManager::push(make<RecyleCanGetExpView>(
        RecycleList{.goods = std::vector(26, bag.getBagGoodsByTypeid(kSword).front()), .exp = 1846000, .hun_exp = 3620},
        ""));
}
SHOW_VIEW(MaintainEquipView) {
    fillBag(45, 2);
    int position = 2;
    for (const int type :
         {1021003, 1031003, 1041003, 1051003, 1061003, 1071003, 1011005, 1021006, 1031009, 1041009, 1051009, 1061009,
          1012005, 1021012, 1031015, 1041015, 1051015, 1011014, 1021018, 1061015, 1071009, 1012003, 1013005, 1071015}) {
        ++position;
        BagModel::getInstance().addGoods({.id = position,
                                          .typeid_ = type,
                                          .num = 1,
                                          .bagid = 1,
                                          .position = position,
                                          .current_endurance = position * 11 % 28,
                                          .endurance = 30},
                                         {.quiet = true});
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIP_MAINTAIN_VIEW, kOpen);
    PanelManager::getView<MaintainEquipView>()->choose(1);
}
