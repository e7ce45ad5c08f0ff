#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<int> CREATE_UPGRADE_DRUG_ITEM{
    "CREATE_UPGRADE_DRUG_ITEM"};  // how often the role has used the drug
inline constexpr Event<OpenClose> OPEN_CLOSE_UPGRADE_DRUG_TIP{"OPEN_CLOSE_UPGRADE_DRUG_TIP"};
}  // namespace EventType
