#pragma once
#include "gamecore/manager/Event.h"

/// The card of one pill: what it has given so far.
struct PillWindow : OpenClose {
    int pill = 271;  // the character's own
};

namespace EventType {
inline constexpr Event<int> CREATE_UPGRADE_DRUG_ITEM{
    "CREATE_UPGRADE_DRUG_ITEM"};  // how often the role has used the drug
inline constexpr Event<PillWindow> OPEN_CLOSE_UPGRADE_DRUG_TIP{"OPEN_CLOSE_UPGRADE_DRUG_TIP"};
}  // namespace EventType
