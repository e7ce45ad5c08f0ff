/*
 * Sets up two showings of the practice windows with made-up data. Purse, offline gifts and store
 * are written before the open event goes out, because the window reads the models while it is
 * being built.
 */
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/guaJiPractice/GuajiEvents.h"
#include "gamecore/modules/guaJiPractice/GuajiModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(NpcActivityExpGetView) {
    PlayerFacts::getInstance().gold_bind = 150;  // enough for twice, not for three times
    GuajiModel::getInstance().offline = {.time = 7200, .giftnum = 2};
    GuajiModel::getInstance().told = {GuajiStore::kADay - 4000, 12345678};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUAJI_PRACTICE_VIEW, kOpen);
}
SHOW_VIEW(GuaJiParacticeView) {
    GuajiModel::getInstance().told = {GuajiStore::kADay - 4000, 12345678};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUAJIPARACTICE_VIEW, kOpen);
}
