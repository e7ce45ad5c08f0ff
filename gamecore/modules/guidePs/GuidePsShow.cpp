/*
 * Shows the guardian's windows in chosen states, without a server. The guild is filled in first,
 * because opening is refused to whoever has none or one of too low a level. The info follows after
 * the window is open and reaches it as a real answer would, through its observer.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/guidePs/GuidePsEvents.h"
#include "gamecore/modules/guidePs/GuidePsModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(const m_family_defensor_info_toc& info) {
    auto& guild = FamilyModel::getInstance();
    guild.family_info.family_id = 5, guild.family_info.level = 6;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_PS_VIEW, kOpen);
    GuidePsModel::getInstance().setModel(&GuidePsModel::info, info, true);
}
SHOW_VIEW(GuidePsView) { open({.level = 29, .is_active = true, .current_value = 342999}); }
// A default info is still an info: the window shows level 0 with the sign that he sleeps.
SHOW_VIEW(GuidePsViewAsleep) { open({}); }
SHOW_VIEW(GuidePsViewAtTheTop) { open({.level = 30, .is_active = true, .current_value = 400000}); }
SHOW_VIEW(DonateTipsView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DONATE_TIPS_VIEW, kOpen); }
SHOW_VIEW(GuidePsFinishView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_FINISH_VIEW, GuardianResult{kOpen, true});
}
