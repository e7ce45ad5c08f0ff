/*
 * Puts an offer straight into the model, with no server message, then opens its window. The data
 * must come first, as opening is refused without time left.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/timerBuy/TimerBuyEvents.h"
#include "gamecore/modules/timerBuy/TimerBuyModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int offer, int64_t seconds) {
    TimerBuyModel::getInstance().data = {.show_id = offer, .over_time = GameGlobal().serverTime + seconds};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TIMERBUY_VIEW, kOpen);
}
SHOW_VIEW(TimerBuyView) { open(1, 7200); }
SHOW_VIEW(TimerBuyDear) { open(12, 100 * 3600); }
