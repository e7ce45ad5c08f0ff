#pragma once
#include "gamecore/manager/Event.h"

struct OpenShop : OpenClose {
    int typeId = 0;            // the page with this item; 0: the first
    bool isNeedGuide = false;  // an arrow points at it
};

namespace EventType {
inline constexpr Event<OpenShop> OPEN_CLOSE_SHOP_VIEW{"OPEN_CLOSE_SHOP_VIEW"};
}
