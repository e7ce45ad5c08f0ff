/*
 * Registers three views for showing, each opened by dispatching its own event, with sample data
 * where it needs some.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/godOfWar/GodOfWarEvents.h"
#include "gamecore/modules/godOfWar/GodOfWarModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(GodOfWarView) {
    // Level and record are set before the event: 1 to 3 have joined, 2 is out and can merge, three
    // free calls are left.
    myRole().attr.level = 80;
    GodOfWarModel::getInstance().setGodOfWarInfo(
        {.list = {1, 2, 3}, .zhanshen_id = 2, .state = 1, .use_num = 3, .timesec = 600});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_OF_WAR_VIEW, kOpen);
}
SHOW_VIEW(GodOfWarSkillTipView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_OF_WAR_SKILL_TIP_VIEW, CompanionSkill{{}, 707, false});
}
SHOW_VIEW(SummonZhanshenView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUMMON_ZHANSHEN_VIEW, kOpen); }
