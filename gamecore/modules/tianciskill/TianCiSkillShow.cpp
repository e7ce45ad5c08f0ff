/*
 * Opens the skill window through its event, without building it here.
 */
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/tianciskill/TianCiSkillEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(TianCiSkillView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TIANCISKILL_VIEW, kOpen); }
