/*
 * Puts made-up numbers into the models and then opens the money tree's window, once ready to shake
 * and once at rest.
 */
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/caishen/CaishenEvents.h"
#include "gamecore/modules/caishen/CaishenModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int rest, int used) {
    PlayerFacts::getInstance().gold = 1288666;
    CaishenModel::getInstance().fallen = {.silver = 186000};
    CaishenModel::getInstance().setData({.cd = rest, .used_times = used, .max_times = 37, .force_cost_gold = 120});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CAISHEN_VIEW, kOpen);
}
SHOW_VIEW(CaishenView) { open(0, 4); }
// 118 seconds cost (118 + 59) / 60 = 2 gold to skip.
SHOW_VIEW(CaishenAtRest) { open(118, 5); }
