/*
 * Fills the models with sample figures and brings up the altar's windows, so that one can be
 * looked at by itself. The figures go into the same singletons that the game uses, and the windows
 * take them from there.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/tdBossFB/TDBossFBEntryView.h"
#include "gamecore/modules/tdBossFB/TDBossFBModel.h"
#include "gamecore/modules/tdBossFB/TDBossFBView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/util/VisibleRect.h"

SHOW_VIEW(TDBossFBEntryView) {
    myRole().attr.level = 80;
    DungeonModel::getInstance().saveCopyProgress({TDBossFBModel::kMap, 0, 0});
    Dispatcher::openByName("OPEN_CLOSE_TD_BOSS_ENTRY_VIEW", kOpen);
    TDBossFBModel::getInstance().changeData(0);
}
SHOW_VIEW(TDBossFBClaimView) {
    TDBossFBModel::getInstance().changeData(20984000);
    PanelManager::push(make<TDBossFBClaimView>());
}
SHOW_VIEW(TDBossFBView) {
    GameGlobal().map.mapId = TDBossFBModel::kMap;
    // Written straight into the field, which tells no listener; so it has to stand here before the
    // panel enters and refreshes.
    TDBossFBModel::getInstance().info = m_td_info_toc{TDBossFBModel::kMap, 12345678, 1200000, 12, 3};
    MapTime::set(GameGlobal().serverTime + 204);
    MapPanels::showFor(TDBossFBModel::kMap);
}
SHOW_VIEW(TDBossFBCatView) {
    // Id and position stay equal, 1 and 1, then 2 and 2: a braced list is evaluated from left to
    // right, so id is read before the increment.
    int position = 1;
    for (const auto& [guard, count] : {std::pair{1261317, 6}, {1261318, 2}})
        BagModel::getInstance().addGoods(
            {.id = position, .typeid_ = guard, .num = count, .bagid = 1, .position = position++}, {.quiet = true});
    LayerManager().uiLayer->addChild(make<TDBossFBCatView>(),
                                     Vec2{VisibleRect::panelRight(), VisibleRect::rightTop().y - 180});
}
