// Beast-soul gear: recipes, next grades and crystals, and what they say to who has none.
#include "engine/drive/Drive.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/arsenal/ArsenalEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static constexpr int kHat = 20192101;

static void open(int page) {
    GameGlobal().isMerge = true;
    DataGlobal().myCategory = 1;
    myRole().attr = {.level = 140, .category = 1, .grade = 15};
    PlayerFacts::getInstance().silver = 6'000'000;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ARSENAL_VIEW, OpenClose{.index = page});
}
static void openFilled(int page, int crystals = 0, int tapped = 0) {
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    int id = 0;
    for (const auto& [type, count] : {std::pair{kHat + 205, 1},
                                      {kHat + 108, 1},
                                      {20041301, 3},
                                      {20041402, 1},
                                      {20041503, 2},
                                      {20041601, 6},
                                      {20041701, 4},
                                      {20000709, 230},
                                      {20000710, 2000}}) {
        ++id;
        bag.addGoods({.id = id, .typeid_ = type, .num = count, .bagid = 1, .position = id}, {.quiet = true});
    }
    for (int i = 0; i < 8; ++i) {
        p_goods worn{.id = 100 + i, .typeid_ = kHat + i * 100, .num = 1, .loadposition = 921 + i};
        const int grade = crystals == 10 ? 2 : 1;
        if (crystals) worn.fursuit_stone_list = {{.type_id = 20041300 + grade, .grade = grade, .kind = 413}};
        worn.fursuit_suit_attr_list = {{.kind = 413, .grade = grade, .cur_num = crystals, .max_num = 10}};
        myRole().loadEquip(worn);
    }
    open(page);
    auto* pieces = dynamic_cast<PieceGrid*>(Drive::find("ArsenalView/PieceGrid"));
    for (int i = 1; i <= tapped; ++i) pieces->tap(i);
}
SHOW_VIEW(ArsenalComposeView) { open(1); }
SHOW_VIEW(ArsenalComposeViewOfGear) {
    openFilled(1);
    Dispatcher::dispatchEvent(EventType::SHOW_RECIPE, kHat + 100);
}
SHOW_VIEW(ArsenalUpgradeView) { openFilled(2, 0, 1); }
SHOW_VIEW(ArsenalUpgradeViewEmpty) { open(2); }
SHOW_VIEW(ArsenalInlayView) { openFilled(3, 7, 1); }
SHOW_VIEW(ArsenalInlayViewAwake) { openFilled(3, 10, 1); }
SHOW_VIEW(ArsenalInlayViewPlain) { openFilled(3, 0, 1); }
SHOW_VIEW(ArsenalInlayViewEmpty) { open(3); }
