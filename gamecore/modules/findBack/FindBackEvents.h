/*
 * Carries a copy of one missed entry to the panel that offers ways to regain it.
 */
#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/modules/findBack/FindBackModel.h"

struct OpenFindBackTip : OpenClose {
    FindBackModel::Entry cfg;
};
namespace EventType {
inline constexpr Event<OpenFindBackTip> OPEN_CLOSE_FINDBACK_TIP_VIEW{"OPEN_CLOSE_FINDBACK_TIP_VIEW"};
}
