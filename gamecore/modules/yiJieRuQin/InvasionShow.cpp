/*
 * Fills the invasion's model and global state with invented values and then brings up its views:
 * the list of maps, the panel of waves and the countdown. The data is set first, so that each view
 * finds it when it opens.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinEvents.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinModel.h"
#include "gamecore/modules/yiJieRuQin/YjrqCoutDownTimeView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/util/VisibleRect.h"

SHOW_VIEW(YiJieRuQinView) {
    myRole().attr.level = 80;
    std::map<int, YiJieRuQinModel::MapNews> maps;
    // Spreads the values over the eight maps: players wrap at 50, so `i` = 4 gives 2, and the
    // states run through 1, 2, 3.
    for (int i = 0; i < 8; ++i) maps[850001 + i] = {.players = i * 13 % 50, .state = i % 3 + 1};
    YiJieRuQinModel::getInstance().setModel(&YiJieRuQinModel::maps, maps);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_YIJIERUQIN_VIEW, kOpen);
}
SHOW_VIEW(YiJieRuQinInforView) {
    const int64_t now = GameGlobal().serverTime;
    auto& waves = YiJieRuQinModel::getInstance().waves;
    waves.clear();
    // Starts lie 300 seconds apart around now: wave 3 begins this second and is here, the two
    // before it are dead and escaped, the later ones are to come.
    for (int i = 0; i < 6; ++i)
        waves.push_back({.round = i + 1,
                         .typeid_ = 85000101 + i * 100,
                         .state = i < 1   ? 2
                                  : i < 2 ? 1
                                  : i < 3 ? 3
                                          : 4,
                         .start_time = now + (i - 2) * 300,
                         .end_time = now + (i - 2) * 300 + 270});
    // The assignment inside the call sets the current map as well, which the panel reads when it
    // asks the server.
    MapPanels::showFor(GameGlobal().map.mapId = 850001);
}
SHOW_VIEW(yjrqCoutDownTimeView) {
    LayerManager().uiLayer->addChild(make<yjrqCoutDownTimeView>(1, GameGlobal().serverTime + 128));
}
