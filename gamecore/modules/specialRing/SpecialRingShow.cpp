/*
 * Opens the special ring panel in set states for viewing. open() puts four rings on the role,
 * gives it coins and the wanted essence, and then sends the event with the index of the ring to
 * choose. The state must be there first, since the panel reads it when it is built.
 */
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/specialRing/SpecialRingEvents.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int index, int essence) {
    // An item's type is position * 10000 + level, so 141 at level 4 is 1410004. rests counts
    // seconds from now; 0 means no rest.
    const auto wear = [](int position, int level, int64_t rests = 0) {
        myRole().loadEquip({.id = position,
                            .typeid_ = position * 10000 + level,
                            .num = 1,
                            .loadposition = position,
                            .level = level,
                            .end_time = rests ? GameGlobal().serverTime + rests : 0});
    };
    wear(141, 4, 220), wear(149, 10), wear(720, 1), wear(151, 6, 60);
    PlayerFacts::getInstance().silver_bind = myRole().attr.silver_bind = 1'000'000;
    ExchangeShopModel::getInstance().setScore(ExchangeShopModel::RING_TYPE, essence);
    ItemWindow what;
    what.index = index;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIAL_RING_VIEW, what);
}
SHOW_VIEW(SpecialRingPanel) { open(1, 1280); }
SHOW_VIEW(SpecialRingPanelAtTheTop) { open(2, 0); }
SHOW_VIEW(SpecialRingPanelLocked) { open(11, 60); }
