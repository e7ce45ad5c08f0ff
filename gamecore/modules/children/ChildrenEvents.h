/*
 * Declares the window events of children, each a typed constant whose payload tells the window
 * what it is about. Plain windows take OpenClose, others a struct derived from it that adds an id.
 */
#pragma once
#include <cstdint>

#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagEvents.h"  // OPEN_CLOSE_CHILDREN_MAIN_VIEW

/// About one child.
struct ChildWindow : OpenClose {
    int64_t children_id = 0;
};
/// Boy or girl? Asked about one of those on offer.
struct ChildSexWindow : OpenClose {
    // At 0 no offer is meant, and the confirm button of the sex window sends nothing.
    int offer = 0;
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_CHILDREN_BORN_VIEW{"OPEN_CLOSE_CHILDREN_BORN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CHILDREN_BORN_DESC_VIEW{"OPEN_CLOSE_CHILDREN_BORN_DESC_VIEW"};
inline constexpr Event<ChildSexWindow> OPEN_CLOSE_CHILDREN_SEX_SELECT_VIEW{"OPEN_CLOSE_CHILDREN_SEX_SELECT_VIEW"};
inline constexpr Event<ChildWindow> OPEN_CLOSE_CHILDREN_CHANGE_NAME_VIEW{"OPEN_CLOSE_CHILDREN_CHANGE_NAME_VIEW"};
inline constexpr Event<ChildWindow> OPEN_CLOSE_CHILDREN_DISCARD_VIEW{"OPEN_CLOSE_CHILDREN_DISCARD_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_GOTO_GET_ITEM_VIEW{"OPEN_CLOSE_GOTO_GET_ITEM_VIEW"};
/// Its id is the piece to show first.
inline constexpr Event<ItemWindow> OPEN_CLOSE_CHILDREN_EQUIP_UPGRADE_VIEW{"OPEN_CLOSE_CHILDREN_EQUIP_UPGRADE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_CHILDREN_EQUIP_FENJIE_VIEW{"OPEN_CLOSE_CHILDREN_EQUIP_FENJIE_VIEW"};
// The index in the payload picks the tab, counted from 1; an ItemWindow made from kClose closes
// the window.
inline constexpr Event<ItemWindow> OPEN_CLOSE_CHILDREN_MAIN_VIEW{"OPEN_CLOSE_CHILDREN_MAIN_VIEW"};
}  // namespace EventType
