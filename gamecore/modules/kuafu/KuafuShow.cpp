/*
 * Opens the tomb's entrance panel through its event, and the panel inside the tomb with made-up
 * lords and a clock. The second needs the model filled and the map set, since its panel is chosen
 * by map.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/kuafu/KuafuEvents.h"
#include "gamecore/modules/kuafu/KuafuModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(KuafuBossCopyPanel) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KUA_FU_VIEW, kOpen); }
SHOW_VIEW(KuafuBossCopyView) {
    // The first number is the fallen, so these two lines read 2/3 and 1/3.
    KuafuModel::getInstance().lords = {{.monster_name = "守陵门将·石戈", .cur_num = 1, .max_num = 3},
                                       {.monster_name = "陪陵方士·玄丹", .cur_num = 2, .max_num = 3},
                                       {.monster_name = "镇陵统帅·俑王", .max_num = 3},
                                       {.monster_name = "皇陵之主", .max_num = 1}};
    ViewRegistry::standsAt = {40, 40};
    MapPanels::showFor(GameGlobal().map.mapId = KuafuModel::kMap);
    // 1804 seconds are 30 minutes and 4 seconds.
    MapTime::set(GameGlobal().serverTime + 1804);
}
