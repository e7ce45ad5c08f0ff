// What tells the player that a system can be led on: the red dots of the role window, and the reminder.
#include "engine/base/Singleton.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/SoulTraining.h"

MODULE(roleReminders) {
    for (const auto& system : RoleModel::kSystems) {
        const int position = system.position;
        Reminders::provide(position,
                           {.can = [=] { return myRole().isCanUpgradeByLoadPosition(position); },
                            .typeId = [=] { return RoleModel::getAdvanceKey(position, myRole().getOrder(position)); },
                            .open =
                                [=] {
                                    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW,
                                                              RoleWindow{.loadPositions = position});
                                }});
    }
    struct Watching {
        Scope scope;
    };
    Scope& scope = singleton<Watching>().scope;
    myRole().equip_upgrade_infos.connect(scope, [](int system) {
        if (system) Reminders::changed(system);  // god stone and seal bead, too
    });
    BagModel::getInstance()
        .getKindOfGoodsModelByTypeid(SoulTraining::kMaterial)
        .registerModelChanged(scope, &GoodsModel::p_goods, [] { HudEntries::noticeChanged("role"); });
    // some of it waits for a grade, or for a day of the server
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED, [] { HudEntries::noticeChanged("role"); });
    Dispatcher::addEventListener(EventType::NEW_DAY, [] { HudEntries::noticeChanged("role"); });
}
