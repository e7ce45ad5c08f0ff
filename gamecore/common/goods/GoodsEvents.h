#pragma once
#include <cstdint>

#include "gamecore/manager/Event.h"

/// What the buttons of an item's tooltip ask of the feature that it belongs to; the payload is the item's id. A button
/// shows as soon as somebody listens.
namespace EventType {
// role
inline constexpr Event<int64_t> REQUEST_LOAD_EQUIP{"REQUEST_LOAD_EQUIP"};
inline constexpr Event<int64_t> REQUEST_UNLOAD_EQUIP{"REQUEST_UNLOAD_EQUIP"};
// chat
inline constexpr Event<int64_t> REQUEST_SHOW_EQUIP{"REQUEST_SHOW_EQUIP"};
// depot and stalls
inline constexpr Event<int64_t> REQUSET_PUT_DEPOT{"REQUSET_PUT_DEPOT"};
inline constexpr Event<int64_t> REQUEST_PUT_BAG{"REQUEST_PUT_BAG"};
inline constexpr Event<int64_t> REQUEST_PUT_STALL_EQUIP{"REQUEST_PUT_STALL_EQUIP"};
// growth
inline constexpr Event<int64_t> WARDROBE_LOAD{"WARDROBE_LOAD"};
inline constexpr Event<int64_t> WARDROBE_UNLOAD{"WARDROBE_UNLOAD"};
inline constexpr Event<int64_t> M_HORCRUX_PUTON_PUTOUT{"M_HORCRUX_PUTON_PUTOUT"};
inline constexpr Event<int64_t> M_HORCRUX_SHARE{"M_HORCRUX_SHARE"};  // heard while artifacts are being shared
inline constexpr Event<int64_t> CHILDREN_EQUIP_LOAD{"CHILDREN_EQUIP_LOAD"};
inline constexpr Event<int64_t> CHILDREN_EQUIP_UNLOAD{"CHILDREN_EQUIP_UNLOAD"};
}  // namespace EventType
