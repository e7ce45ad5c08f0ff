#pragma once
#include "gamecore/manager/Event.h"

struct OpenFlashSale : OpenClose {
    int icon = 0;  // the button of the main screen whose sale it is
};
namespace EventType {
inline constexpr Event<OpenFlashSale> OPEN_CLOSE_XIANSHIQIANGGOU_VIEW{"OPEN_CLOSE_XIANSHIQIANGGOU_VIEW"};
}
