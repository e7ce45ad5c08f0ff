/*
 * Opens the artifact windows on sample data. The hammer, weapon and discount entries first write
 * role, bag or offer data straight into the shared singletons, then dispatch the opening event or
 * push the panel, so the window's first refresh already finds it.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/shenqi/ShenQiModel.h"
#include "gamecore/modules/shenqi/ShenQiReinforceView.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(ShenQiOpenView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW,
                              SystemOpened{kOpen, SystemOpened::SoulTraining});
}

SHOW_VIEW(ShenQiZheKouView) {
    constexpr int kMounts = 6;
    // The key 8006 is the one ShenQiZheKouView computes for type 6. The offer with count 0 stands
    // second here to show that the window moves it to the end.
    DiscountOffers::getInstance().byShop[8000 + kMounts] = {{8006001, 20}, {8006002, 0}, {8006003, 2}, {8006004, 1}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, kMounts});
}

static void openHammer(int level) {
    GameGlobal().isMerge = true;
    myRole().attr = {.level = 100, .category = 1, .grade = 8, .gold = 3000};
    ShenQiModel::getInstance().level = level;
    // Level 0 gets 4 pieces, the other levels 680.
    BagModel::getInstance().getKindOfGoodsModelByTypeid(ShenQiModel::kIron).p_goods.num = level ? 680 : 4;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEM_VIEW, kOpen);
}
/// Each tap succeeds.
static void openWeapon(ShenQiReinforceView::Weapon weapon) {
    myRole().attr = {.level = 100, .category = 1, .grade = 8, .gold = 3000};
    PlayerFacts::getInstance().silver = 88000000;
    BagModel::getInstance().addGoods({.id = 1, .typeid_ = 2000055, .num = 640, .bagid = 1, .position = 1},
                                     {.quiet = true});
    // The callback raises its own mutable copy, so from {3, 10} the first call shows {3, 11} and
    // the second {3, 12}. The view is looked up when the callback runs, because it does not exist
    // yet when the lambda is made.
    PanelManager::push(make<ShenQiReinforceView>(weapon, [weapon](bool) mutable {
        ++weapon.reinforced;
        PanelManager::getView<ShenQiReinforceView>()->show(weapon);
    }));
}
SHOW_VIEW(ShenQiReinforceView) { openWeapon({3, 10}); }
SHOW_VIEW(ShenQiReinforceViewAtTheTop) { openWeapon({5, 20}); }
SHOW_VIEW(ShenQiView) { openHammer(15); }
SHOW_VIEW(ShenQiViewOfRawIron) { openHammer(0); }
SHOW_VIEW(ShenQiViewAtTheTop) { openHammer(20); }
