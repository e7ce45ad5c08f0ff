#pragma once
#include "gamecore/manager/Event.h"
#include "proto/p_goods.h"

struct HorcruxCard : OpenClose {
    p_goods data;  // as its owner has it
};

namespace EventType {
inline constexpr Event<HorcruxCard> OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW{"OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW"};
}
