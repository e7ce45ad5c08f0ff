/*
 * Opens the card of the character's pill, the default of PillWindow, with seven uses. Grade 0 is
 * below the 1 it needs, so the red note shows too.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugEvents.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugModel.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(UpgradeDrugTip) {
    myRole().attr.grade = 0;
    UpgradeDrugModel::getInstance().uses = {{UpgradeDrugModel::kFoundation, 7}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_UPGRADE_DRUG_TIP, PillWindow{});
}
