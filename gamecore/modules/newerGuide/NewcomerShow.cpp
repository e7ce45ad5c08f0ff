/*
 * Puts up single views with made-up data, each under its own name. Some are reached by dispatching
 * the event that opens them, so the listener of that event does the work here too; the others are
 * built and added to a layer directly. What a view reads from the player is set before it is made.
 */
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/newerGuide/FakeMissionView.h"
#include "gamecore/modules/newerGuide/MissionGuideTip.h"
#include "gamecore/modules/newerGuide/PlotTalkView.h"
#include "gamecore/modules/newerGuide/WelcomePanel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Writes into the player's own role and does not restore it; JipinShowView reads category and skin
// from there.
static void hero() {
    myRole().base.role_name = "慕容长歌问天";
    myRole().attr.category = 1;
    myRole().attr.skin = {.weapon = 1011002, .clothes = 1021002};
}

SHOW_VIEW(WelcomePanel) {
    hero();
    LayerManager().topLayer->addChild(make<WelcomePanel>());
}
SHOW_VIEW(PKModeGuidePanel) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_PKMODE_GUIDE_PANEL, kOpen); }
SHOW_VIEW(JipinShowView) {
    hero();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIPIN_SHOW_VIEW, JipinShow{{}, 10000102});
}
SHOW_VIEW(JipinExpireView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIPIN_EXPIRE_VIEW,
                              JipinExpire{{}, {1021019, 1011019, 1230009, 1240009}});
}
SHOW_VIEW(MissionGuideTip) {
    DataGlobal().myCategory = 2;
    const Node* quest = LayerManager().uiLayer->addChild(make<FakeMissionView>());
    constexpr Size kTip{276, 60};
    const Rect row = quest->getBoxInParent();
    // Starts 4 beyond the right edge of the quest row; taking off half its own height, 30, centres
    // it on the row.
    LayerManager().topLayer->addChild(
        make<MissionGuideTip>(MissionGuideTip::Options{.say = "点击这里，继续你的任务", .csize = kTip}),
        {row.right() + 4, row.center().y - kTip.height / 2});
}
SHOW_VIEW(PlotTalkView) {
    DataGlobal().myCategory = 2;
    LayerManager().topLayer->addChild(make<PlotTalkView>(3, [] {}));
}
SHOW_VIEW(FakeMissionView) {
    DataGlobal().myCategory = 2;
    LayerManager().uiLayer->addChild(make<FakeMissionView>());
}
