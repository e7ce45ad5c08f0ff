#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/systemGlobal/SystemOpenPanel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(RoleFeedback) {
    myRole().attr.category = 1;
    for (const auto& event : {EventType::ROLE_GOLD_CHANGED, EventType::ROLE_BSILVER_CHANGED})
        Dispatcher::dispatchEvent(event, RoleChange{"", 1880, 600});
    Dispatcher::dispatchEvent(EventType::ROLE_EXP_CHANGED, ExpChange{35000, 0});
    Dispatcher::dispatchEvent(EventType::ROLE_SUB_HP_CHANGED, RoleChange{"hp", 100, 480});
    Dispatcher::dispatchEvent(EventType::ROLE_COMBAT_POWER_CHANGED, RoleChange{"", 7305, 5000});
    p_role_fight stronger = myRole().fight;
    stronger.max_attack += 25, stronger.max_hp += 120, stronger.crit += 8, stronger.defence -= 4;
    myRole().setModel(&RoleModel::fight, stronger);
}
SHOW_VIEW(SystemOpenPanel) { SystemOpenPanel::show({.img = "wings.png", .words = "11.png"}); }
