/*
 * Opens the market window on invented stock, once for a player who may buy and once for one who
 * may not. The stock goes into the model first, so the window finds it on entering.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/blackmarket/BlackmarketController.h"
#include "gamecore/modules/blackmarket/BlackmarketModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(bool canBuy) {
    PlayerFacts::getInstance().gold = 1288666;
    // Both times hang on the server's clock, so the countdown starts at 2 days, 1 hour, 2 minutes
    // and 3 seconds (3723 = 3600 + 120 + 3).
    const int64_t now = GameGlobal().serverTime;
    BlackmarketModel::getInstance().updateInfo(
        {.start_time = now - 86400,
         .end_time = now + 2 * 86400 + 3723,
         .depict = "1. 黑市商人每日零点换一批货，售完为止。<br/>2. "
                   "当日充值任意金额，即可获得<font color='#ffdd67'>入场资格</font>。<br/>3. "
                   "只收不绑定的元宝，货物售出概不退换。",
         .can_buy = canBuy,
         .list = {{20000631, true, 5, 500, 1000, "5", 3, 20},
                  {20505003, true, 1, 198, 660, "3", 9, 10},
                  {20000628, false, 999, 9990, 99900, "1", 10, 10},
                  {20500101, true, 10, 60, 100, "6", 0, 99},
                  {23500101, true, 10, 280, 400, "7", 0, 50}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BLACKMARKET_VIEW, kOpen);
}
SHOW_VIEW(BlackmarketView) { open(true); }
SHOW_VIEW(BlackmarketBarred) { open(false); }
