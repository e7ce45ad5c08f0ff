/*
 * Opens the view on chosen tabs with made-up player data. `open` sets class and gold before it
 * sends the event, because the pages read them while they are built.
 */
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/shop/HookShops.h"
#include "gamecore/modules/xinfutehui/XinFuTeHuiEvents.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int tab, int category) {
    DataGlobal().myCategory = category;
    PlayerFacts::getInstance().gold = 1288666;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_XINFUTEHUI_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(XinFuTeHuiView) { open(5, 1); }
SHOW_VIEW(XinFuTeHuiDays) {
    constexpr int kDays = 6, kFourDays = 4 * 86400;
    GameGlobal().openedTime = GameGlobal().serverTime - kFourDays;
    // Places 2 and 3 have nothing left and show as bought, while the others can still be had.
    HookShops::getInstance().setLeft(HookShops::kNewServer, kDays, {1, 0, 0, 1, 1, 1, 1});
    open(4, 2);
}
SHOW_VIEW(XinFuTeHuiWeapon) { open(3, 1); }
SHOW_VIEW(XinFuTeHuiClothes) { open(2, 3); }
SHOW_VIEW(XinFuTeHuiFashion) { open(1, 2); }
