/*
 * Opens the windows about newly opened functions, one to a block, by dispatching their events with
 * ready-made data; no block waits for the server or for a real rise in level.
 */
#include "gameconfig/levelNotice3.h"
#include "gameconfig/skillVO.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(SystemOpenDetailView) {
    // The level is written to the role itself before the window opens, and stays at 12 afterwards
    // for whatever reads it next.
    myRole().attr.level = 12;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW, kOpen);
}
SHOW_VIEW(SystemOpenAlertView) {
    Dispatcher::dispatchEvent(EventType::ALERT_SYSTEM_OPEN, SystemOpenAlert{kOpen, gameconfig::levelNotice3[10]});
}
SHOW_VIEW(SystemOpenShowView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW,
                              SystemOpenShow{kOpen, SystemOpenShow::RuneTower, 1, 4});
}
SHOW_VIEW(SystemOpenShowViewOfASkill) {
    // Only type and sid are named, the other fields keep their defaults. The skill is the first
    // row, so the table must not be empty.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW,
                              SystemOpenShow{.type = SystemOpenShow::Skill, .sid = gameconfig::skillVO.rows()[0].sid});
}
SHOW_VIEW(SystemOpenShowViewOfATowerSkill) {
    constexpr int kFirst = 3001;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW,
                              SystemOpenShow{.type = SystemOpenShow::Skill, .sid = kFirst});
}
SHOW_VIEW(SystemOpenShowViewOfTheLadder) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW,
                              SystemOpenShow{kOpen, SystemOpenShow::Ladder, 1, 5});
}
