/*
 * Sets up scenes that show each window of dominator gear and god souls without a server. Every
 * scene first calls prepare(), which fills the role, the spirit values and the bag with made-up
 * goods, and then opens its window by an event or through the controller. The order matters, as
 * the windows read those models. Some scenes add souls, materials or a choice of their own.
 */
#include "gameconfig/compose.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinEvents.h"
#include "gamecore/modules/zhulin/ZhuLinFenJieView.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Grade 12 and a merged server let the soul scenes pass the check for GodSoul. The parameter is
// the size of each stack of stones in the bag.
static void prepare(int stones = 24) {
    myRole().attr = {.level = 80, .category = 1, .grade = 12};
    GameGlobal().isMerge = true;
    ZhuLinModel::getInstance().zhulinzhi = {{1, 5200}, {2, 150}, {3, 900}};
    // Each row is place, type and level. Place 191 is missing, so that one worn place is empty.
    constexpr int kWorn[][3] = {
        {188, 1880001, 1}, {189, 1890001, 1}, {190, 1900003, 2}, {192, 1920001, 2}, {193, 1930010, 99}};
    for (const auto& [slot, type, level] : kWorn)
        myRole().loadEquip({.id = slot,
                            .typeid_ = type,
                            .num = 1,
                            .loadposition = slot,
                            .fuling_level = slot % 4,
                            .fengling = p_level_value{.level = level == 99 ? 7 : level}});
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    const int inBag[] = {1880002, 1890001, 1900001, 1910002, 20000603, 20000638};
    int position = 0;
    for (const int type : inBag) {
        // The initializers run in order, so position is already raised when it is used below: the
        // first piece gets id 901 at position 1, the last 906 at 6.
        p_goods g{.id = 900 + ++position,
                  .typeid_ = type,
                  .num = type > 20000000 ? stones : 1,
                  .bagid = 1,
                  .position = position};
        // Gear gets a level and a total_value, so that its decomposition gives more than the base
        // yield.
        if (g.num == 1) g.fengling = p_level_value{.level = 1, .total_value = 200};
        bag.addGoods(g, {.quiet = true});
    }
}
// Worn pieces have their place as id, so 190 picks what is worn at 190.
static void open(int64_t id) {
    prepare();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_VIEW, ItemWindow{.id = id});
}
SHOW_VIEW(ZhuLingMainView) { open(190); }
SHOW_VIEW(ZhuLingMainViewPromotion) { open(192); }
SHOW_VIEW(ZhuLinFenJieView) {
    prepare();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_FENJIE_VIEW, kOpen);
    // 903 is the third piece in the bag, type 1900001. The window must exist as soon as the event
    // returns, since the pointer is used unchecked.
    PanelManager::getView<ZhuLinFenJieView>()->choose(903);
}
SHOW_VIEW(MingKeView) {
    prepare(8);  // as many as the first piece takes
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MINGKE_VIEW, kOpen);
}
SHOW_VIEW(ShenhunView) {
    prepare();
    myRole().base.sex = 1, myRole().attr.skin = {.weapon = 1011018, .clothes = 1021018};
    // Fills three of the five soul places, 907 to 911, and leaves 908 and 911 empty. The type
    // follows from the place: 907 gives 9071001.
    for (const int slot : {907, 909, 910})
        myRole().loadEquip({.id = slot, .typeid_ = slot * 10000 + 1001, .num = 1, .loadposition = slot});
    ItemWindow what;
    // The second tab, that of the souls.
    what.index = 2;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_VIEW, what);
}
SHOW_VIEW(ShenhunPreview) {
    prepare();
    myRole().base.sex = 1, myRole().attr.skin = {.weapon = 1011018, .clothes = 1021018};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENHUN_PREVIEW, kOpen);
}
SHOW_VIEW(ShenhunComposeView) {
    prepare();
    // Category 1 is the one prepare() gives the role. The first soul's materials are put in the
    // bag in just the amounts its recipe asks for.
    if (const auto* row = gameconfig::compose4[ZhuLinModel::getShenhunTypeListByCate(1).front()]) {
        // Starts well past the six positions that prepare() fills: these take 21 to 24, with ids
        // 971 to 974.
        int position = 20;
        for (const auto& [type, num] : {std::pair{row->material1, row->num1},
                                        {row->material2, row->num2},
                                        {row->material3, row->num3},
                                        {row->material4, row->num4}})
            BagModel::getInstance().addGoods(
                {.id = 950 + ++position, .typeid_ = type, .num = num, .bagid = 1, .position = position},
                {.quiet = true});
    }
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENHUN_COMPOSE_VIEW, kOpen);
}
SHOW_VIEW(ZhuLinView) {
    prepare();
    ZhuLinController::openAlone(190);
}
