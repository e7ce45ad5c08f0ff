#pragma once
#include "gamecore/manager/Event.h"

namespace EventType {
inline constexpr Event<> GOODS_NOT_BOUGHT{"GOODS_NOT_BOUGHT"};  // a shop refused; RECV_BUY_SHOP_SUCESS_TOC_1: it didn't
}
