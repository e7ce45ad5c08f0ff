#pragma once
#include "gamecore/manager/Event.h"
#include "proto/p_goods.h"

struct HorcruxCard : OpenClose {
    p_goods data;               // as its owner has it
    bool isBtnVisable = false;  // it may be taken off and shown in the chat
};

namespace EventType {
inline constexpr Event<HorcruxCard> OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW{"OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW"};
/// At one of HorcruxModel's tabs.
inline constexpr Event<OpenClose> OPEN_CLOSE_HORCRUX_VIEW{"OPEN_CLOSE_HORCRUX_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_LIE_HUN_VIEW{"OPEN_CLOSE_LIE_HUN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_LIAN_HUN_VIEW{"OPEN_CLOSE_LIAN_HUN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_HUN_CE_VIEW{"OPEN_CLOSE_HUN_CE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_WUHANGZH_view{"OPEN_CLOSE_WUHANGZH_view"};
inline constexpr Event<OpenClose> OPEN_CLOSE_BUY_LIE_HUN_VIEW{"OPEN_CLOSE_BUY_LIE_HUN_VIEW"};  // further trainings
/// The answers that a page plays: what was hunted has come; the element that the server has drawn.
inline constexpr Event<> HORCRUX_HUNTED{"HORCRUX_HUNTED"};
inline constexpr Event<int> HORCRUX_CONVERTED{"HORCRUX_CONVERTED"};
}  // namespace EventType
