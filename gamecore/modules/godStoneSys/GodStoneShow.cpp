#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/godStoneSys/GodStoneEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void prepare(int stage) {
    myRole().attr = {.level = 80, .category = 1, .grade = 9};
    myRole().attr.red_elite = 90, myRole().attr.blue_elite = 12, myRole().attr.sun_elite = 4800;
    PlayerFacts::getInstance().silver_bind = 1'000'000;
    if (stage) myRole().loadEquip({.id = 7, .typeid_ = 860000 + stage, .num = 1, .loadposition = 133});
    myRole().updateEquipUpgradeInfos({{133, stage, 2150}});
}
SHOW_VIEW(GodStonePanel) {
    prepare(4);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen);
}
SHOW_VIEW(GodStonePanelAtTheTop) {
    prepare(9);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_STONE_VIEW, kOpen);
}
SHOW_VIEW(GodStoneExchangePanel) {
    prepare(9);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_EXCHANGE_STONE_VIEW, kOpen);
}
